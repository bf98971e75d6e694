/*
 * Plays the background music and the sounds of the world frame by frame, and checks what is
 * running or how loud it is. MusicTest stores small silent songs, opens the music panel and looks
 * up the playing source in the scene; SongMenu adds the player's list on top of it. Sounds
 * measures the mixed output instead, but borrows MusicTest's lookup for the own song. The music,
 * the song table and the list are singletons shared by all of them, so songs have to be added
 * before the list is gathered, and settings changed on the way matter to what follows.
 */
#include <algorithm>
#include <cmath>
#include <set>

#include "client/base/RMS.h"
#include "client/base/Res.h"
#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/chat/ChatScreen.h"
#include "client/dance/MenuMusic.h"
#include "client/data/AssetVersions.h"
#include "client/data/GameData.h"
#include "client/data/tables/SongTable.h"
#include "client/media/VideoPopup.h"
#include "client/shell/StoredSettings.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/Borrowed.h"
#include "client/ui/MyScreen.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/borrow.h"
#include "content/tables/modelIds.h"
#include "engine/audio/Audio.h"
#include "engine/audio/SoundSource.h"
#include "engine/resources/Pack.h"
#include "engine/ui/Button.h"
#include "engine/ui/RecycledList.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

const std::string kPanel = "/Canvas/PanelGeneral/MainScr/MenuMusic";

// Ten seconds of silence.
Bytes silence() {
  // One byte holds one sample, so ten seconds at 8000 samples a second are 80,000 bytes.
  constexpr uint32_t kRate = 8000, kLength = 10 * kRate;
  // Writes the lowest byte first, as WAV wants it: 8000 in four bytes becomes 64, 31, 0, 0.
  const auto number = [](uint32_t value, int bytes) {
    std::string written;
    for (int i = 0; i < bytes; ++i) written += char(value >> (8 * i));
    return written;
  };
  // Plain samples, one channel, 8 bits. Bytes per second equal the rate, as every sample is a
  // single byte.
  const std::string format =
      number(1, 2) + number(1, 2) + number(kRate, 4) + number(kRate, 4) + number(1, 2) + number(8, 2);
  // The first size leaves out the eight bytes up to and including itself: 36 of header and 80,000
  // of sound make 80,036. Samples of 8 bits have no sign, so silence is 128 and not 0.
  const std::string wav = "RIFF" + number(36 + kLength, 4) + "WAVEfmt " + number(16, 4) + format + "data" +
                          number(kLength, 4) + std::string(kLength, char(128));
  return Bytes(wav.begin(), wav.end());
}

struct MusicTest : Play {
  struct World : MyScreen {
    World() { objScreen = Hud::gI().objMainScr; }
  };
  std::unique_ptr<World> world = std::make_unique<World>();
  BackgroundMusic& music = BackgroundMusic::gI();

  // The songs and their files are there before the world is shown, and the panel is opened last,
  // when the menu has had its frames and no message covers the button.
  MusicTest() {
    GameData::gI().songs->listMusicInfo = {};
    for (int16_t id : {3, 4}) addSong(id, id == 4 ? "A long title that does not fit" : "Short");
    music.isEnableMusic = true;
    world->show();
    MsgPopup::gI().endNoWait();
    expect("frame 2");
    expect("tap " + kPanel + "/BtnMusic");
  }
  // Members are destroyed only after this body, so the singletons end while the world's screen
  // still exists.
  ~MusicTest() override { endSingles(); }

  static void addSong(int16_t id, const char* name) {
    MusicInfo song(id);
    song.name = name;
    GameData::gI().songs->listMusicInfo.add(song);
    addFile(id, "<SoundSource sound=\"song\"/>");
  }
  // Packs a sound and an object that may use it. With nothing inside, the object has no sound
  // source, which makes a file that loads but cannot be played. The same 2 and key name it in the
  // store and in the versions.
  static void addFile(int16_t id, const std::string& inside) {
    const std::string key = std::to_string(id),
                      object = "<Object name=\"" + key + "\">" + inside + "</Object>";
    PackWriter pack;
    pack.add("song.wav", silence());
    pack.add(key + ".xml", Bytes(object.begin(), object.end()));
    Res::WriteData(key, 2, pack.write());
    GameData::gI().versions->SetNewVersion(2, key, 1);
    GameData::gI().versions->UpdateVersion(2, key);
  }

  std::string title() { return expect("text " + kPanel + "/PanelMusic/Song/Text"); }
  // Looked up anew each time and null when there is no such object. A kept pointer would not
  // survive the music being switched off.
  static SoundSource* song() {
    Object* found = scene().findByName("Nhac Nen");
    return found ? found->get<SoundSource>() : nullptr;
  }
  static bool isPlaying() { return song() && song()->playing(); }
};

TEST_F(MusicTest, aChosenSongLoadsAndPlaysUntilItIsPaused) {
  music.idMusic = 3;
  music.doActionMusic(BackgroundMusic::LOAD);
  // 100 frames are about 1.7 seconds, still within the two in which the title shows the loading.
  expect("frame 100");
  EXPECT_EQ(title(), "Short (Loading...)") << "for two seconds it may be passed over";
  waitFor("the song", isPlaying);
  expect("frame 2");
  EXPECT_EQ(title(), "Short");
  EXPECT_FLOAT_EQ(song()->volume(), 0.8f);
  expect("tap " + kPanel + "/PanelMusic/BtnPause");
  expect("frame 5");
  EXPECT_FALSE(isPlaying());
  expect("tap " + kPanel + "/PanelMusic/BtnPlay");
  expect("frame 5");
  EXPECT_TRUE(isPlaying());
  music.isEnableMusic = false;  // as the dance does
  expect("frame 2");
  // Switching the music off removes the object altogether, where a pause only stops it.
  EXPECT_EQ(song(), nullptr);
}

TEST_F(MusicTest, playWithoutAChoiceTakesTheSecondSong) {
  // Nothing has been chosen yet, and this button starts the music. The table holds 3 and 4, and
  // the second is taken.
  expect("tap " + kPanel + "/PanelMusic/BtnPause");
  waitFor("the song", isPlaying);
  EXPECT_EQ(music.idMusic, 4);
}

TEST_F(MusicTest, aVoiceMessagePausesItForAWhile) {
  music.idMusic = 3;
  music.doActionMusic(BackgroundMusic::LOAD);
  waitFor("the song", isPlaying);
  // The pauses add up: 4 and 1 seconds are 300 frames. After 295 it is still quiet, after 305 it
  // plays.
  music.playPauseMusic(false, 4);
  music.playPauseMusic(false, 1);
  expect("frame 295");
  EXPECT_FALSE(isPlaying());
  expect("frame 10");
  EXPECT_TRUE(isPlaying());

  music.playPauseMusic(false, 4);
  expect("frame 10");
  // Ends the pause at once, after 10 frames of the 240 it was given.
  music.playPauseMusic(true);  // it has ended
  expect("frame 2");
  EXPECT_TRUE(isPlaying());

  // The player's own pause outranks the message's. Neither the end of the message nor 200 frames,
  // well past its one second, may start the song again.
  music.doActionMusic(BackgroundMusic::PLAYMUSIC);  // the player wants silence
  music.playPauseMusic(false, 1);
  music.playPauseMusic(true);
  expect("frame 200");
  EXPECT_FALSE(isPlaying());
}

TEST_F(MusicTest, aFileWithoutASongIsLeftOutAndReplaced) {
  addFile(3, "");
  // The stored bytes are kept to see afterwards that the useless file is no longer there as it
  // was.
  const auto broken = Res::ReadData("3", 2);
  music.idMusic = 3;
  music.doActionMusic(BackgroundMusic::LOAD);
  waitFor("the next one", isPlaying);
  EXPECT_EQ(music.idMusic, 4);
  EXPECT_NE(Res::ReadData("3", 2), broken);
}

TEST_F(MusicTest, restsUnderAClipAndGoesOnBehindAMessage) {
  music.idMusic = 3;
  music.doActionMusic(BackgroundMusic::LOAD);
  waitFor("the song", isPlaying);
  music.playPauseMusic(false, 1);
  expect("open VideoPopup");
  // The voice pause is over after 60 frames, the clip is not. Both hold the music independently,
  // and it may go on only when neither does.
  expect("frame 150");
  EXPECT_FALSE(isPlaying()) << "also when the voice message before it has ended";
  Borrowed::endAll();
  expect("frame 3");
  EXPECT_FALSE(isPlaying()) << "also when another place comes meanwhile";
  VideoPopup::gI().close();
  expect("frame 2");
  EXPECT_TRUE(isPlaying());

  InfoPopup::gI().startOK("Hello");
  // The song lasts ten seconds, so it ends by itself 0.2 seconds from here. The next must start
  // while the message stays open.
  song()->setSeconds(9.8);
  waitFor("the next song", [&] { return music.idMusic == 4 && isPlaying(); });
  EXPECT_TRUE(InfoPopup::gI().isCurrent());
}

// The first one comes to be played, and others follow it quietly.
TEST_F(Play, aNewDeviceSoonHasMoreThanOneSong) {
  create("Lan");
  EXPECT_TRUE(runUntil([] { return MenuMusic::gI().listMusicDownload.size() >= 5; }, 20'000));
  std::set<int16_t> heard;
  for (int i = 0; i < 5; ++i) {
    BackgroundMusic::gI().doActionMusic(BackgroundMusic::NEXTMUSIC);
    heard.insert(BackgroundMusic::gI().idMusic);
  }
  // Five steps forward have to give five different songs; a repeated one would make the set
  // smaller.
  EXPECT_EQ(heard.size(), 5u);
}

// --- The sounds of the world

struct Sounds : Play {
  Sounds() { create("Lan"); }
  // In the next seconds, in decibels.
  float heard(int seconds = 1) {
    // Not zero, because its logarithm would be infinite: complete silence comes out as -90
    // decibels.
    double power = 1e-9;
    for (int frame = 0; frame < 60 * seconds; ++frame) {
      expect("frame 1");
      // Divides by the samples of both channels over the whole time, which gives the mean square.
      // A steady 0.1 makes 0.01, or -20 decibels.
      for (const float each : audio().lastFrame()) power += double(each * each) / Audio::kRate / 2 / seconds;
    }
    return float(10 * std::log10(power));
  }
  // Returns a reference into DynamicObjects, good until the thing is removed there. The model has
  // to be loaded before the animation starts, and the last id stays in lastId for the removal.
  DynamicObject& put(int model) {
    DynamicRecord record;
    record.ID = ++lastId;
    record.IDmodel = int16_t(model);
    if (!isParty(model)) record.type = DynamicRecord::Type_ActionInteract;
    DynamicObjects::gI().addDynamicObj(std::make_unique<DynamicObject>(record));
    DynamicObject& thing = *DynamicObjects::gI().getDynamicObj(lastId);
    waitFor("the model", [&] { return thing.gameObj != nullptr; });
    if (!isParty(model)) thing.playAnim();
    return thing;
  }
  static bool isParty(int model) { return model == content::kPartyMusic || model == content::kPartyLights; }
  BackgroundMusic& music = BackgroundMusic::gI();
  int32_t lastId = 20'000;
};

TEST_F(Sounds, fadeWithTheWayAndTheOwnSongRestsBesideATune) {
  constexpr float kSilence = -70;
  waitFor("the own song", MusicTest::isPlaying);
  const Vec3 own = Mirel::own()->GetPosition();
  for (const int model :
       {content::kPartyMusic, content::kPartyLights, content::kCarousel, content::kWeddingPiano}) {
    DynamicObject& thing = put(model);
    const auto stand = [&](float away) {
      // The thing is moved and the player stays. The second of frames afterwards lets the loudness
      // settle before it is judged.
      thing.gameObj->setPosition(own + Vec3(0, 0, away));
      expect("frame 60");
    };
    stand(1000);
    EXPECT_TRUE(MusicTest::isPlaying()) << model;
    EXPECT_FLOAT_EQ(MusicTest::song()->volume(), 0.8f) << model;
    stand(20);
    EXPECT_FALSE(MusicTest::isPlaying()) << model;
    // The own song is switched off before measuring, so that only the thing itself is heard.
    music.isPlayMusic = false;
    expect("frame 3");
    const float beside = heard();
    EXPECT_GT(beside, -28) << model;
    stand(170);
    // Six decibels less is about half the amplitude.
    EXPECT_LT(heard(), beside - 6) << model;
    stand(1000);
    EXPECT_LT(heard(), kSilence) << model;
    stand(20);
    Borrowed clip;
    pauseMusic(clip);
    expect("frame 3");
    EXPECT_LT(heard(), kSilence) << model << " under a clip";
    clip.giveBack();
    // Music and effects are now both off. A party, which is heard while either is on, has to be
    // silent as well.
    StoredSettings::gI().sfx = 0;
    expect("frame 3");
    EXPECT_LT(heard(), kSilence) << model << " without effects and the own song";
    music.isPlayMusic = true;
    expect("frame 60");
    // Music is on again, effects are still off. A party's tune counts as music and keeps the own
    // song resting; the other things are mute, so the own song plays. Something is heard either
    // way.
    EXPECT_EQ(MusicTest::isPlaying(), !isParty(model)) << model << ": a party has music, and no effects";
    EXPECT_GT(heard(), -28) << model;
    // Effects and place are cleared for the next model, which would otherwise be measured together
    // with this one.
    StoredSettings::gI().sfx = 60;
    DynamicObjects::gI().removeDynamicObj(lastId);
  }
}

TEST_F(Sounds, ofTwoPartiesAreHeardOneAtATime) {
  // Both measurements cover a whole round, so that loud and quiet parts of the song weigh the same
  // in each.
  constexpr int kRound = 13;  // seconds of their song
  music.isPlayMusic = false;
  const Vec3 own = Mirel::own()->GetPosition();
  put(content::kPartyMusic).gameObj->setPosition(own);
  expect("frame 60");
  const float one = heard(kRound);
  put(content::kPartyLights).gameObj->setPosition(own);
  expect("frame 60");
  // Two equally loud tunes at once would add about 3 decibels, so a difference of at most 1 shows
  // that only one is playing.
  EXPECT_NEAR(heard(kRound), one, 1);
}

TEST_F(Sounds, ofABuzzNeedEffects) {
  constexpr int kBuzz = 2;
  Bot minh{"Minh"};
  minh.enter(server->gamePort());
  ChatScreen::gI().openChatScreenWithPlayer(minh.id, "Minh");
  music.isPlayMusic = false;
  expect("frame 5");
  for (const int effects : {60, 0}) {
    StoredSettings::gI().sfx = effects;
    // The number of messages is noted before the buzz is sent, so the wait ends with this one and
    // not with an older one.
    const size_t before = ChatScreen::gI().chatPlayer->listTextContent.size();
    minh.park.requestChatToPlayer(Mirel::own()->ID, "", "[e120]", kBuzz);
    waitFor("the buzz", [&] { return ChatScreen::gI().chatPlayer->listTextContent.size() > before; });
    bool isHeard = false;  // its file may still be on its way
    // Listens second by second and stops at the first sound. With effects on it has up to 60
    // seconds, without them six quiet ones are enough.
    for (int second = 0; second < (effects ? 60 : 6) && !isHeard; ++second) isHeard = heard() > -40;
    EXPECT_EQ(isHeard, effects != 0);
    expect("frame 200");
  }
}

TEST_F(Sounds, ofTheSeaNeverStop) {
  goTo(maps::kBeach);
  music.isPlayMusic = false;
  // Ten seconds for the sounds of the beach to load and begin before they are measured.
  expect("frame 600");
  std::vector<float> all;
  for (int second = 0; second < 9; ++second) all.push_back(heard());
  EXPECT_GT(std::ranges::min(all), -40);
  // A gap between two rounds of the sea would show as one second far quieter than the rest.
  EXPECT_LT(std::ranges::max(all) - std::ranges::min(all), 15);
}

// --- The player's own list

struct SongMenu : MusicTest {
  // Can be bound here because the base constructor has already shown the world and opened the
  // panel.
  RecycledList& rows = scene().find(kPanel + "/PanelSong/ScrollView")->need<RecycledList>();
  int16_t next() {
    music.doActionMusic(BackgroundMusic::NEXTMUSIC);
    return music.idMusic;
  }
  void open() {
    MenuMusic::gI().getListMusic();
    music.doActionMusic(BackgroundMusic::BACKMUSIC);
    expect("frame 2");
  }
};

TEST_F(SongMenu, playsOnFromTheChosenSongAndKeepsTheFavourites) {
  open();
  // Row 0 is song 4 and row 1 is song 3. From 3 the next one is 4, and after it the list begins
  // again.
  rows.cellOf(1)->need<Button>().press();
  EXPECT_EQ(music.idMusic, 3) << "the newest stands first";
  EXPECT_EQ(next(), 4);
  EXPECT_EQ(next(), 3);

  rows.cellOf(1)->find("BtnStar")->need<Button>().press();
  expect("tap " + kPanel + "/PanelConfig/BtnUnFavorites");
  EXPECT_EQ(rows.count(), 1);
  // Only one favourite is left in the list, so going on twice stays with it.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(next(), 3);
  expect("tap " + kPanel + "/PanelConfig/BtnUnRandom");
  expect("tap 1500 900");
  EXPECT_EQ(expect("active " + kPanel + "/PanelSong"), "false") << "a tap beside it closes it";

  // A second list reads what the first has saved: the favourites, the narrowed list and the play
  // style.
  const MenuMusic later;  // of the next run
  EXPECT_EQ(later.listIDFavorites, std::vector<int16_t>{3});
  EXPECT_EQ(later.list.size(), 1);
  EXPECT_EQ(later.typePlayStyle, 1);

  // The stored data ends too early. The favourite that is complete must be kept, and the play
  // style falls back to 0.
  RMS::saveRMS("W3DPlaylist", Bytes{0, 2, 0, 3, 0});
  const MenuMusic cut;
  EXPECT_EQ(cut.listIDFavorites, std::vector<int16_t>{3});
  EXPECT_EQ(cut.typePlayStyle, 0);
}

TEST_F(SongMenu, shufflesSoThatEachSongPlaysOnce) {
  // 5000 is added just like the others, yet must not turn up in the shuffled rounds.
  for (int16_t id : {5, 6, 7, 5000}) addSong(id, "Song");
  open();
  expect("tap " + kPanel + "/PanelConfig/BtnUnRandom");
  // Every five steps have to bring all five songs, also in the second and third round, so none
  // repeats before the others have had their turn.
  for (int round = 0; round < 3; ++round) {
    std::set<int16_t> played;
    for (int i = 0; i < 5; ++i) played.insert(next());
    EXPECT_EQ(played, (std::set<int16_t>{3, 4, 5, 6, 7}));
  }
}

}  // namespace
