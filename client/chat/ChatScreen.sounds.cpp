// Stickers and buzzes are heard one after the other, while the screen is open.
#include "client/chat/ChatScreen.h"

#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/tables/EmotionTable.h"
#include "client/data/tables/ParticleTable.h"
#include "engine/audio/SoundSource.h"
#include "engine/templates/Template.h"

using namespace engine;

// Each slot holds one sound, so a newer sticker replaces one that still waits there. A tab that
// the table doesn't know leaves the slots as they are.
void ChatScreen::queueSound(const EmotionInfo& sticker, int32_t conversation) {
  const auto tab = GameData::gI().emotions->getEmotionTab(sticker.tabID);
  if (!tab) return;
  nextIDBuzz_ = tab->idSound;
  if (conversation == currentIdChatPlayer_) priorityIDBuzz_ = tab->idSound;
}

// An id moves from nextIDBuzz_ through priorityIDBuzz_ to idSoundProcess_, each time only into an
// empty slot, and waits in the last one while the previous sound plays.
void ChatScreen::updateLoadSound() {
  if (priorityIDBuzz_ == kNoSound) priorityIDBuzz_ = std::exchange(nextIDBuzz_, kNoSound);
  if (idSoundProcess_ == kNoSound) idSoundProcess_ = std::exchange(priorityIDBuzz_, kNoSound);
  if (idSoundProcess_ == kNoSound || (curBuzzAudio_ && curBuzzAudio_->playing())) return;
  const AssetPtr asset = GameData::gI().particles->getParticalInfo(idSoundProcess_)
                             ? AssetManager::gI().GetAsset(AssetKind::Scene, idSoundProcess_, true)
                             : nullptr;
  const TemplatePtr sound = asset ? asset->GetAsset() : nullptr;
  // idSoundProcess_ stays set, so the next call asks for the same asset again. One that ended in
  // an error goes on and is dropped, so it can't hold up the others.
  if (asset && !sound && !asset->error) return;  // on its way
  idSoundProcess_ = kNoSound;
  if (curBuzzAudio_) curBuzzAudio_->object().destroy();
  if (!sound) return;
  Object& made = instantiate(*sound, objScreen.get());
  curBuzzAudio_ = made.getFirstBelow<SoundSource>();
  if (curBuzzAudio_) curBuzzAudio_->play();
}
