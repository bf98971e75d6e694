// What the server tells of pets and babies.
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/characters/whenThere.h"
#include "client/chat/trace.h"
#include "client/data/ActionInfo.h"
#include "client/data/GameData.h"
#include "client/data/tables/PetTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/pets/kinds.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/world/Load.h"

using namespace engine;

using Kind = PetManager::Kind;

static PetManager& all() { return PetManager::gI(); }

namespace {

// How it looks and moves.
struct Look {
  // The fields are read in the order in which the class declares them, so moving a member below
  // changes how the bytes are taken. Size and speed come as twentieths: a byte of 30 gives 1.5.
  explicit Look(myReader& in)
      : size(float(in.ReadByte()) / 20),
        v(float(in.ReadByte()) / 20),
        typeMove(in.ReadSByte()),
        stand(in.ReadShort()),
        move(in.ReadShort()) {}
  void apply(Pet& pet) const {
    pet.setSize(size);
    pet.v = v;
    pet.typeMove = typeMove;
    // The running action is compared with the known one before that is overwritten. A pet that
    // stands or moves right now thus changes over at once, while one busy with some other action
    // keeps it and finds the new numbers later.
    for (auto& [known, now] : {std::pair(&pet.standAction, stand), {&pet.moveAction, move}}) {
      if (pet.action == *known) pet.action = now;
      *known = now;
    }
  }
  float size, v;
  int8_t typeMove;
  int16_t stand, move;
};

// One pet or baby as a list tells it. Pets alone carry a texture and a particle, babies alone
// carry clothes; the bytes differ accordingly, so the kind must be known before reading.
struct Record {
  Record(myReader& in, Kind kind) : kind(kind), id(in.ReadShort()), info(in.ReadShort()), name(in.ReadUTF()) {
    if (kind == Kind::Pets) {
      texture = in.ReadShort();
      particle = in.ReadShort();
    }
    // It is optional only because it cannot be read in the initializer list: for pets, two more
    // shorts come before it.
    look.emplace(in);
    isUse = in.ReadBool();
    position = in.ReadShort3();
    if (kind != Kind::Babies) return;
    for (int left = in.ReadByte(); left > 0; --left) {
      auto part = std::make_shared<SeriPart>(in.ReadShort());
      // The owner is read even for a part of -1, which is then dropped; otherwise the next part
      // would start in the middle of this one.
      part->idOwner = in.ReadInt();
      if (part->idPart != -1) parts.push_back(std::move(part));
    }
  }
  void apply(int32_t player) const {
    Pet* const pet = all().add(player, id);
    // Without a pet from the manager the whole record is passed over.
    if (!pet) return;
    pet->deleteData();
    pet->IDinfo = info;
    pet->name = name;
    pet->IDtexture = texture;
    pet->IDParticle = particle;
    pet->isUse = isUse;
    pet->position = position;
    // The message carries no type. It is taken from the pet's info, and stays as it was where
    // there is none.
    if (const auto what = pet->info()) pet->type = what->type;
    look->apply(*pet);
    pet->clothes.setParts(parts);
  }
  Kind kind;
  int16_t id, info;
  std::string name;
  int16_t texture = 0, particle = 0;
  std::optional<Look> look;
  bool isUse = false;
  Vec3 position{0};
  std::vector<SeriPartPtr> parts;
};

// The distances at which pets follow, stop and interact, and the player's whole stock of pet
// items.
struct Settings {
  explicit Settings(myReader& in) {
    in.ReadSByte(), in.ReadSByte();  // how many may be at home and out: the server sees to that
    follow = in.ReadByte();
    stop = in.ReadByte();
    interact = in.ReadByte();
    for (int left = in.ReadShort(); left > 0; --left) items.push_back(readItem(in));
  }
  static PetItem readItem(myReader& in) {
    // Braces evaluate from left to right, so the three shorts are taken in the order of the
    // fields. The text follows them and is read apart.
    PetItem item{in.ReadShort(), in.ReadShort(), in.ReadShort(), {}};
    item.timeExp = in.ReadUTF();
    return item;
  }
  // It hands its list over by moving it, so it can be applied only once. The former list is
  // replaced, not added to.
  void apply() {
    all().distanceFollow = float(follow);
    all().distanceStop = float(stop);
    all().distanceInteract = float(interact);
    all().listItemMainChar = std::move(items);
  }
  int follow, stop, interact;
  MyVector<PetItem> items;
};

// A single item in the same layout as in the list of Settings; here the manager updates one entry
// instead of getting a new list.
struct OwnedItem {
  explicit OwnedItem(myReader& in) : item(Settings::readItem(in)) {}
  void apply() const { all().updateItemMainChar(item); }
  PetItem item;
};

// For messages that begin with the player's id. T reads its part while the lambda is being made,
// so the callback holds finished values and needs the message no more, whenever it runs. The
// lambda is not mutable, therefore T::apply must be const.
template <class T>
void ofPlayer(Message& message) {
  const int32_t player = message.r.ReadInt();
  whenThere(player, [told = T(message.r)](Mirel& owner) { told.apply(owner.ID); });
}

// The same as ofPlayer, with the command noted in the trace before anything is read.
template <class T>
void traced(Message& message) {
  trace("ON MSG: " + std::to_string(message.command));
  ofPlayer<T>(message);
}

// All that a player has.
template <Kind kind>
struct Everyone {
  explicit Everyone(myReader& in) {
    const int count = in.ReadShort();
    for (int k = 0; k < count; ++k) records.emplace_back(in, kind);
    // The main one's id is sent only behind a list that is not empty; otherwise it stays 0.
    if (count > 0) main = in.ReadShort();
  }
  void apply(int32_t player) const {
    all().deletePet(player, kind);
    // An empty list of pets ends here, after the deletion. An empty list of babies goes on and
    // sets the main baby to 0.
    if (records.empty() && kind == Kind::Pets) return;
    std::vector<int16_t> ids;
    int16_t first = 0;
    for (const Record& each : records) {
      each.apply(player);
      ids.push_back(each.id);
      if (first == 0 && each.isUse) first = each.id;
    }
    // Babies are told after the pets: these stay.
    if (kind == Kind::Pets) all().deleteOldPet(player, ids);
    // Where no main one is named, the first in use takes its place: with main 0, 4 not in use, 7
    // and 9 in use, it is 7. For pets, anything but 0 is a name, even a negative id; for babies it
    // must be at least 1.
    const bool isNamed = kind == Kind::Pets ? main != 0 : main >= 1;
    all().setMainPet(player, isNamed ? main : first, kind);
  }
  std::vector<Record> records;
  int16_t main = 0;
};

// One takes the place of another.
template <Kind kind>
struct Replaced {
  explicit Replaced(myReader& in) : record(in, kind), old(in.ReadShort()) {}
  void apply(int32_t player) const {
    const Mirel* const owner = Load::gI().getMirel(player);
    if (!owner) return;
    // Asked before the old one is hidden or deleted, so that the answer does not depend on what
    // this does to the owner.
    const bool wasMain = old == (kind == Kind::Babies ? owner->IDmainBaby : owner->IDmainPet);
    // The same id on both sides means that the pet is only told anew, and nothing is taken away.
    // Otherwise the player's own old pet is just hidden, since it is still owned, while that of
    // somebody else is deleted.
    if (old != record.id) {
      if (owner->isOwn())
        all().showHidePet(player, old, false, kind);
      else
        all().deletePet(player, old, kind);
    }
    record.apply(player);
    // The new one becomes main only after its record has been applied, when the manager has been
    // told of it.
    if (wasMain) all().setMainPet(player, record.id, kind);
  }
  Record record;
  int16_t old;
};

// The lines of text about one pet. They are kept with the pet in any case, but the popup opens
// only if the pet has an info, whose name stands in for an empty one.
struct Condition {
  explicit Condition(myReader& in) : pet(in.ReadShort()) {
    for (int left = in.ReadByte(); left > 0; --left) lines.push_back(in.ReadUTF());
  }
  void apply(int32_t player) const {
    Pet* const known = all().getPet(player, pet);
    if (!known) return;
    known->listInfo = lines;
    if (const auto what = known->info())
      InfoItemPopup::gI().startBoxItemInfoPet(known->name.empty() ? what->name : known->name, *what, lines);
  }
  int16_t pet;
  std::vector<std::string> lines;
};

struct NewLook {
  explicit NewLook(myReader& in) : pet(in.ReadShort()), look(in) {}
  void apply(int32_t player) const {
    if (Pet* const known = all().getPet(player, pet)) look.apply(*known);
  }
  int16_t pet;
  Look look;
};

// Shows or hides models without touching who owns what. Kinds 21 and 22 concern everybody and
// carry no more bytes; 1 and 2 hide and show one pet, 11 and 12 do so for a player without naming
// the pet, though its id is read.
struct Shown {
  explicit Shown(myReader& in) : kind(in.ReadSByte()) {
    if (kind == kNobody || kind == kEverybody) return;
    player = in.ReadInt();
    pet = in.ReadShort();
  }
  void apply() const {
    if (kind == kNobody || kind == kEverybody) {
      // Hiding everybody also stops the updates of pets, and showing everybody lets them go on.
      all().stopUpdatePet = kind == kNobody;
      all().showHideAllModelPet(kind == kEverybody);
    }
    if (kind == 1 || kind == 2) all().showModelPet(player, kind == 2, pet);
    if (kind == 11 || kind == 12) all().showModelPet(player, kind == 12);
  }
  static constexpr int8_t kNobody = 21, kEverybody = 22;
  int8_t kind;
  int32_t player = 0;
  int16_t pet = 0;
};

struct Out {
  explicit Out(myReader& in) {
    for (int left = in.ReadByte(); left > 0; --left) pets.push_back(in.ReadShort());
    main = in.ReadShort();
  }
  void apply(int32_t player) const {
    // Pets neither listed nor main are hidden first, then the listed ones shown, and the main one
    // set last. With 3, 5 and 8 known, 5 listed and 8 main, 3 is hidden, 5 shown, and 8 left to
    // setMainPet.
    for (Pet* each : all().petsOf(player, Kind::Pets))
      if (std::ranges::count(pets, each->IDpet) == 0 && each->IDpet != main)
        all().showHidePet(player, each->IDpet, false, Kind::Pets);
    for (const int16_t id : pets) all().showHidePet(player, id, true, Kind::Pets);
    all().setMainPet(player, main, Kind::Pets);
  }
  std::vector<int16_t> pets;
  int16_t main;
};

struct Gone {
  explicit Gone(myReader& in) : pet(in.ReadShort()) {}
  void apply(int32_t player) const { all().deletePet(player, pet, Kind::Pets); }
  int16_t pet;
};

// A person, another pet or nobody takes part.
template <void (PetManager::*begin)(const PetManager::Act&), bool isAlone = false>
struct Acts {
  explicit Acts(myReader& in) {
    act.IDpet = in.ReadShort();
    // The server counts the actions of pets from 0; here they lie behind FIRST_OF_PETS in the
    // common numbering.
    act.action = int16_t(in.ReadShort() + ActionInfo::FIRST_OF_PETS);
    act.angle = in.ReadShort();
    act.pos = in.ReadShort3();
    // An act done alone ends here: reading on would go past its fields.
    if (isAlone) return;
    act.idUser2 = in.ReadInt();
    act.IDpet2 = in.ReadShort();
  }
  void apply(int32_t player) const {
    // A copy, because apply is const; the player's id comes from ofPlayer and not from the fields
    // read above.
    auto told = act;
    told.idUser = player;
    (all().*begin)(told);
  }
  PetManager::Act act;
};

// Ends an act or a following, as the given method of the manager decides. Both messages have the
// same layout.
template <void (PetManager::*end)(int32_t, int16_t, int32_t, int16_t)>
struct Ends {
  explicit Ends(myReader& in) : pet(in.ReadShort()), other(in.ReadInt()), otherPet(in.ReadShort()) {}
  void apply(int32_t player) const { (all().*end)(player, pet, other, otherPet); }
  int16_t pet;
  int32_t other;
  int16_t otherPet;
};

struct Moves {
  explicit Moves(myReader& in)
      : pet(in.ReadShort()), kind(in.ReadSByte()), angle(in.ReadShort()), pos(in.ReadShort3()) {}
  void apply(int32_t player) const {
    if (Pet* const known = all().getPet(player, pet)) known->onMove(kind, angle, pos);
  }
  int16_t pet;
  int8_t kind;
  int16_t angle;
  Vec3 pos;
};

template <bool isPet>
struct Follows {
  // The 0 holds the place of the player, whom apply fills in. Only a pet that follows another pet
  // has one more short, that pet's id.
  explicit Follows(myReader& in)
      : follow{0, in.ReadShort(), in.ReadSByte(), in.ReadShort(), in.ReadShort(), in.ReadInt()} {
    if (isPet) follow.idPetFollow = in.ReadShort();
  }
  void apply(int32_t player) const {
    auto told = follow;
    told.idUser = player;
    all().onFollow(told);
  }
  PetManager::FollowCommand follow;
};

// The clothes of one baby. A part of -1 is an empty place: it is read but not kept, and no owner
// follows it, unlike in Record.
struct Dressed {
  explicit Dressed(myReader& in) : baby(in.ReadShort()) {
    for (int left = in.ReadByte(); left > 0; --left)
      if (const int16_t id = in.ReadShort(); id != -1) parts.push_back(std::make_shared<SeriPart>(id));
  }
  void apply(int32_t player) const {
    if (Pet* const known = all().getPet(player, baby)) known->clothes.setParts(parts);
  }
  int16_t baby;
  std::vector<SeriPartPtr> parts;
};

constexpr int8_t kPet = Cmd_Message::PET;
// Each row ties a command and its first byte to a reader. Those that begin with a player's id need
// ofPlayer or traced; with plain reads, that id would be taken for the first fields of the type.
const GlobalMessageHandler::Rows rows{
    {kPet, petKinds::Settings, reads<Settings>},
    {kPet, petKinds::All, ofPlayer<Everyone<Kind::Pets>>},
    {kPet, petKinds::Replaced, ofPlayer<Replaced<Kind::Pets>>},
    {kPet, petKinds::Condition, ofPlayer<Condition>},
    {kPet, petKinds::NewLook, ofPlayer<NewLook>},
    {kPet, petKinds::Shown, reads<Shown>},
    {kPet, petKinds::TakenOut, ofPlayer<Out>},
    {kPet, petKinds::Gone, ofPlayer<Gone>},
    {kPet, petKinds::HasActed, traced<Acts<&PetManager::onActionPet>>},
    {kPet, petKinds::Act, traced<Acts<&PetManager::onSetActionPet>>},
    {kPet, petKinds::EndAct, traced<Ends<&PetManager::clearInteract>>},
    {kPet, petKinds::Move, ofPlayer<Moves>},
    {kPet, petKinds::Follow, ofPlayer<Follows<false>>},
    {kPet, petKinds::FollowOther, ofPlayer<Follows<true>>},
    {kPet, petKinds::EndFollowing, ofPlayer<Ends<&PetManager::clearFollow>>},
    {kPet, petKinds::Call, ofPlayer<Acts<&PetManager::onActionPetAlone, true>>},
    {kPet, petKinds::Food, reads<OwnedItem>},
    {kPet, petKinds::AllBabies, ofPlayer<Everyone<Kind::Babies>>},
    {kPet, petKinds::BabyReplaced, ofPlayer<Replaced<Kind::Babies>>},
    {kPet, petKinds::BabyDressed, ofPlayer<Dressed>}};

}  // namespace
