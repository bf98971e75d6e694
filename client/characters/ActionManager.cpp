/*
 * Takes the server's defaults for how characters stand, move and look, and passes them on. A
 * message is read whole into a Change, which is then applied: it replaces lists of the manager or
 * calls one setter for each character named. The setters reach the character through whenThere.
 * The lists answer later questions: which actions are selfies, and which clothes give way to plain
 * ones.
 */
#include "client/characters/ActionManager.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/characters/whenThere.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/data/tables/PartTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalLogicHandler.h"
#include "client/net/GlobalMessageHandler.h"

void ActionManager::setStateDefault(int32_t useID, int16_t state) {
  whenThere(useID, [=](Mirel& mirel) { mirel.SetDefaultAction(state); });
}

void ActionManager::setStateDefault(int32_t useID, int16_t stand, int16_t move, uint8_t speed) {
  // The speed comes in tenths: 15 means 1.5.
  whenThere(useID, [=](Mirel& mirel) { mirel.SetDefaultAction(stand, move, float(speed) / 10); });
}

void ActionManager::setSizePlayer(int32_t useID, engine::Vec3 size) {
  whenThere(useID, [=](Mirel& mirel) { mirel.body.setSizePlayer(size); });
}

void ActionManager::setFaceDefault(int32_t useID, int16_t state, int16_t idTexture) {
  whenThere(useID, [=](Mirel& mirel) { mirel.face.changeFace(state, idTexture); });
}

bool ActionManager::checkActionSelfie(int16_t action) const {
  // ACTION_SEFTFIE counts even while the server's list is empty.
  return action == ActionInfo::ACTION_SEFTFIE || std::ranges::count(listActionSelfie, action);
}

int16_t ActionManager::checkHideClothes(int16_t ID) const {
  // An id that is not to be hidden passes unchanged, as does one whose part is not there.
  if (!std::ranges::count(listClothesHide, ID)) return ID;
  const auto part = GameData::gI().parts->getPart(ID);
  if (!part) return ID;
  // A hidden part gives way to the plain one of its slot and gender: a girl's AO becomes 213. A
  // slot without a plain part gives -1.
  return plainPart(part->zOrder, part->gender == Mirel::GIRL);
}

int16_t ActionManager::plainPart(int8_t slot, bool isGirl) {
  switch (slot) {
    case ItemPart::DAU:
    case ItemPart::MAT:
      return isGirl ? 10 : 1;
    case ItemPart::TOC:
      return isGirl ? 260 : 341;
    case ItemPart::AO:
      return isGirl ? 213 : 342;
    case ItemPart::QUAN:
      return isGirl ? 218 : 343;
    case ItemPart::GIAY:
      return isGirl ? 219 : 344;
    case ItemPart::DOBO:
      return isGirl ? 142 : 184;
    default:
      return -1;
  }
}

// --- What the server sends: the defaults as a whole, or what has changed for some characters

struct ActionManager::Change {
  enum Kind { Everything, Set, Face, Size, HiddenClothes, OwnSet, Many = 10 };
  struct Entry {
    int32_t player;
    // What they hold depends on the kind. Set has the state in a; Face has state and texture; Size
    // has x, y and z; OwnSet has standing, moving and speed.
    int16_t a, b = 0, c = 0;
  };

  explicit Change(myReader& in) : kind(in.ReadSByte()) {
    if (kind == Everything) {
      readEverything(in);
      return;
    }
    if (kind == HiddenClothes) {
      // The end of the message stops the list, even if the count promised more.
      for (int left = in.ReadShort(); left > 0 && in.available(); --left) ids.push_back(in.ReadShort());
      return;
    }
    // Above Many a count comes first and the rest is the plain kind: 13 reads the count and
    // becomes 3, Size. The count must be read before the kind is reduced, as both lines test the
    // same value.
    int left = kind > Many ? in.ReadShort() : 1;
    if (kind > Many) kind -= Many;
    // An unknown kind leaves the entries empty, so apply changes nothing.
    if (kind < Set || kind > OwnSet) return;
    for (; left > 0; --left) entries.push_back(readEntry(in));
  }

  Entry readEntry(myReader& in) const {
    Entry entry{in.ReadInt(), 0};
    // A Set entry has one more byte before its state; without this read the state and all entries
    // after it would be read shifted.
    if (kind == Set) in.ReadSByte();
    entry.a = in.ReadShort();
    if (kind != Set) entry.b = in.ReadShort();
    if (kind == Size) entry.c = in.ReadShort();
    if (kind == OwnSet) entry.c = in.ReadByte();
    return entry;
  }

  void readEverything(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) {
      ActionDefault& set = sets.emplace_back();
      set.actionMove_type = in.ReadShort();
      set.actionIdle = in.ReadShort();
      set.v = float(in.ReadSByte()) / 10;
    }
    // Nothing is kept, but the reader has to pass these to reach the selfie actions.
    for (int left = in.ReadShort(); left > 0; --left) in.ReadInt();  // which action belongs to which set
    // The rest is optional. A message that ends here leaves `ids` empty, and apply then empties
    // the selfie list too.
    if (in.available()) in.ReadShort();
    if (in.available())
      for (int left = in.ReadByte(); left > 0; --left) ids.push_back(in.ReadShort());
  }

  void apply() const {
    ActionManager& manager = gI();
    if (kind == Everything) {
      manager.listActionDefault = sets;
      manager.listActionSelfie = ids;
    }
    if (kind == HiddenClothes) manager.listClothesHide = ids;
    for (const Entry& each : entries) {
      if (kind == Set) manager.setStateDefault(each.player, each.a);
      if (kind == Face) manager.setFaceDefault(each.player, each.a, each.b);
      // Sizes come in hundredths: 100, 120, 100 gives 1, 1.2, 1.
      if (kind == Size) manager.setSizePlayer(each.player, engine::Vec3(each.a, each.b, each.c) / 100.f);
      if (kind == OwnSet) manager.setStateDefault(each.player, each.a, each.b, uint8_t(each.c));
    }
  }

  int kind;
  std::vector<ActionDefault> sets;
  std::vector<int16_t> ids;
  std::vector<Entry> entries;
};

// Reading is finished before anything is applied, so the setters never run in the middle of a
// message.
void ActionManager::read(myReader& in) { Change(in).apply(); }

static const GlobalMessageHandler::Rows rows{{Cmd_Message::GET_MUSIC_DATA,
                                              Cmd_Message::DATA_TYPE_DEFAULT_ACTION,
                                              [](Message& message) { ActionManager::gI().read(message.r); }}};
