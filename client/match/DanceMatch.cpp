#include "client/match/DanceMatch.h"

#include <algorithm>

#include "client/dance/danceNames.h"
#include "client/data/AssetManager.h"
#include "client/data/AssetVersions.h"
#include "client/data/GameData.h"
#include "client/data/tables/SongTable.h"
#include "client/match/ChangeColorScript.h"
#include "client/match/DanceScr.h"
#include "client/match/RecordKeyCurrent.h"
#include "client/match/bubbleScale.h"
#include "client/net/Cmd_Message.h"
#include "client/pets/PetManager.h"
#include "client/shell/StoredSettings.h"
#include "client/wedding/Wedding.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "engine/animation/Animation.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Clock.h"
#include "engine/ui/Picture.h"

using namespace engine;

static constexpr float kBubbleRadius = 70;  // pixels

DanceMatch::DanceMatch(DanceStart started, BeatMap beatMap, bool isReplay, std::vector<Ref<Mirel>> dancers)
    : start(std::move(started)),
      map(std::move(beatMap)),
      isREPLAY(isReplay),
      listDancer(std::move(dancers)),
      show({.placesPeople = true,
            .keeps = [this](int32_t id) { return keepDancer(id); },
            .onAction = [](int32_t id, int16_t action) { DanceScr::gI().onAction(id, action); },
            .hasEffects = StoredSettings::gI().intEffDanceMap}),
      schedule(map, start.DanceStyle, isReplay),
      bubbles(map, kBubbleRadius * bubbleScale(map.screen.y)),
      couples(start.idUser),
      camera(map.cameraList),
      models(map) {
  if (const auto about = GameData::gI().songs->getMusicInfo(start.idM)) {
    nameMusic = about->name;
    nameSinger = about->nameSinger;
    bpmMusic = about->bmp;
  }
  // The people stay, although their place goes, and find their waiting room again. Only a wedding is danced
  // where it was.
  const int32_t place = Load::gI().mapCurrent;
  if (!Wedding::gI().isOnWedding) MapLoader::gI().clearData();
  if (!isREPLAY) Load::gI().mapCurrent = place;
  MapLoader::gI().bpmMusic = bpmMusic;
  if (!isREPLAY) takeDancers();
  prepareDancers();
  hideOthers();
  listClips();
  RecordKeyCurrent::gI().clearAllRecord();
  if (!isREPLAY) beginRecord();
}

DanceMatch::~DanceMatch() {
  DetroyMusic();
  models.show(0, listDancer);
  for (auto& each : lineList)
    if (each) each->remove();
  for (Mirel* const each : Load::gI().everybody()) {
    each->tag.destroyCircleDance();
    each->body.showModel();
  }
  for (auto& each : listDancer) {  // the usual clips come back by themselves
    if (!each) continue;
    each->body.removeAllAnim();
    each->clips.animPlaying.clear();
  }
  PetManager::gI().showHideAllModelPet(true);
}

// --- Who dances

bool DanceMatch::keepDancer(int32_t idUser) const {
  if (!getMirelDance(idUser)) return false;
  DanceScr::gI().onPlayerLeave(idUser);
  return true;
}

void DanceMatch::takeDancers() {
  constexpr Vec3 kAside{0, 100, 0};
  for (Mirel* const each : Load::gI().everybody()) {
    each->score = each->scoreHeart = 0;
    each->resetAction();
    each->removeAction();
    if (std::ranges::count(start.idUser, each->ID) > 0) {
      each->isReady = false;
      listDancer.emplace_back(each);
    } else {
      each->setPosition(kAside);
    }
  }
  // Everybody sees them in the same order, also when the match is shown again.
  std::ranges::sort(listDancer, {}, [this](const Ref<Mirel>& each) {
    return std::ranges::find(start.idUser, each->ID) - start.idUser.begin();
  });
}

void DanceMatch::addTrails() {
  constexpr int kWithTrails = 3;
  if (StoredSettings::gI().realLevelGraphics < kWithTrails) return;
  for (auto& each : listDancer) {
    if (!each || !each->gameObj) continue;
    LineRender& trails = each->gameObj->add<LineRender>();
    trails.AddLineToObj();
    lineList.emplace_back(trails);
  }
}

void DanceMatch::hideOthers() const {
  for (Mirel* const each : Load::gI().everybody())
    if (each->isShowModel && !getMirelDance(each->ID)) each->body.hideModel();
  PetManager::gI().showHideAllModelPet(false);
}

void DanceMatch::prepareDancers() {
  for (auto& each : listDancer) {
    isPlay = isPlay || each->isOwn();
    each->body.showModel();
    each->body.removeAllAnim();
    each->resetMove();
    each->isReady = false;
    each->tag.destroyCircleWaitRoom();
    if (isREPLAY) lightRing(*each);  // otherwise when he has loaded, so that one sees who is missing
    each->state = 0;
    ScorePlayer& score = scores.scoreList.emplace_back();
    score.id = each->ID;
    score.name = each->name;
    score.gender = each->gender;
    score.team = isGroup() ? each->team : -1;
  }
}

void DanceMatch::lightRing(Mirel& dancer) const {
  dancer.tag.createCirleDance();
  const Ref<Object>& ring = dancer.tag.circleDance;
  auto* const colors = ring ? ring->get<ChangeColorScript>() : nullptr;
  if (colors && isGroup()) colors->showTeam(dancer.team);
}

Mirel* DanceMatch::getMirelDance(int32_t idUser) const {
  const auto found = std::ranges::find_if(listDancer, [&](auto& each) { return each && each->ID == idUser; });
  return found == listDancer.end() ? nullptr : found->get();
}

bool DanceMatch::isIdle(const Mirel& dancer) {
  const Animation* const clips = dancer.clips.GetAnimation();
  return !clips || !clips->isPlaying() || clips->isPlaying(std::to_string(Dance::kIdle));
}

void DanceMatch::PlayAnim(Mirel& dancer, int16_t clip) {
  constexpr float kFade = 0.15f;
  Animation* const clips = dancer.clips.GetAnimation();
  const std::string name = std::to_string(clip);
  if (!clips || !clips->clip(name)) return;
  clips->rewind(name);
  clips->crossFade(name, kFade);
}

void DanceMatch::playDefaultAnimIdle() const {
  for (auto& each : listDancer) {
    const Animation* const clips = each ? each->clips.GetAnimation() : nullptr;
    if (clips && !clips->isPlaying()) PlayAnim(*each, Dance::kIdle);
  }
}

// A move for which there is no clip leaves its dancer standing.
void DanceMatch::startMove(Mirel& dancer, const AnimateClip& measure) const {
  constexpr int kUsual = 8;
  Animation* const clips = dancer.clips.GetAnimation();
  ClipState* const move = clips ? clips->clip(std::to_string(measure.id)) : nullptr;
  if (!move) return PlayAnim(dancer, Dance::kIdle);
  if (measure.beat > kUsual) move->setSpeed(move->length() / measure.resultLength);
  PlayAnim(dancer, measure.id);
}

bool DanceMatch::isFinishCouble() const {
  const AnimateClip* const before = map.find(schedule.curAniPlayer - 1);
  return isCouple() && before && before->isKeyFn;
}

// --- The record

static std::string titleOf(const std::string& song, const DanceStart& start) {
  const std::tm now = gameClock().localTime();
  const auto number = [](int value) { return std::to_string(value); };
  return song + " (" + danceLevels()[size_t(start.level)] + ") (" + danceModes()[size_t(start.DanceMode)] +
         ") (" + danceStyles()[size_t(start.DanceStyle)] + ") " + number(now.tm_hour) + ":" +
         number(now.tm_min) + " " + number(now.tm_mday) + "-" + number(now.tm_mon + 1) + "-" +
         number(now.tm_year + 1900);
}

void DanceMatch::beginRecord() {
  myRecord.musicName = titleOf(nameMusic, start);
  myRecord.level = start.level;
  myRecord.idM = start.idM;
  myRecord.arr = start.arr;
  myRecord.command = Cmd_Message::START_DANCE;
  myRecord.msg = start.msg;
  myRecord.danceMapIndex = start.danceMapIndex;
  myRecord.waitMapIndex = start.waitMapIndex;
  myRecord.isBeachMap = start.isBeachMap;
  myRecord.screen = map.screen;
  myRecord.DanceStyle = start.DanceStyle;
  myRecord.DanceMode = start.DanceMode;
  for (size_t i = 0; i < start.idUser.size(); ++i) {
    const Mirel* const who = getMirelDance(start.idUser[i]);
    RecordDance::Dancer& dancer = myRecord.dancers.emplace_back();
    dancer.idUser = start.idUser[i];
    dancer.genderUser = who ? who->gender : int8_t(i % 2 == 0 ? Base::BOY : Base::GIRL);
    dancer.nameUser = who ? who->name : "Noname";
    if (const Mirel* const dressed = who ? who : Mirel::own())
      for (const auto& part : dressed->clothes.listPart) dancer.listPart.push_back(part->idPart);
    myRecord.name += (i == 0 ? "Player: " : ", ") + dancer.nameUser;
  }
  if (!isGroup()) return;
  std::vector<int32_t>& red = myRecord.listCoupleInfo.emplace_back().idCoupleChange;
  for (const auto& each : listDancer)
    if (each->team == 0) red.push_back(each->ID);
}

// --- The song

float DanceMatch::songTime() const { return song_ ? float(song_->seconds()) : 0; }
int32_t DanceMatch::songSamples() const { return song_ ? int32_t(song_->samples()) : 0; }
float DanceMatch::songLength() const {
  return song_ && song_->sound() ? float(song_->sound()->seconds()) : 0;
}

void DanceMatch::DetroyMusic() {
  if (tavo_) tavo_->destroy();
}

void DanceMatch::reloadMusic() {
  AssetManager& assets = AssetManager::gI();
  const std::string id = std::to_string(start.idM);
  assets.RemoveAssetBundle(AssetVersions::key(int8_t(AssetKind::Song), id));
  musicTemp_ = assets.GetAsset(AssetKind::Song, id, true);
  needReloadMusic_ = song_ != nullptr;
}

void DanceMatch::UpdateReloadMusic() {
  const TemplatePtr asset = needReloadMusic_ ? musicTemp_->GetAsset() : nullptr;
  if (!asset) return;
  needReloadMusic_ = false;
  const Ref<Object> old = tavo_;
  const Ref<SoundSource> before = song_;
  takeSong(*asset);
  if (!song_) {  // the old one goes on
    tavo_ = old;
    song_ = before;
    return;
  }
  song_->setSeconds(before->seconds());
  if (before->playing()) song_->play();
  old->destroy();
}
