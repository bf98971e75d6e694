/*
 * Asks the server for the menu of a tapped person, object or piece of furniture, and opens a ring
 * when the answer arrives. ask() keeps one target and the object to open around; startAt() takes
 * an answer only if it names that target, and each choice goes back to the server with the
 * target's numbers. Taps on things also send the own character there, and a job starts at once,
 * without a menu.
 */
#include "client/people/MenuNPC.h"

#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/home/HouseItem.h"
#include "client/home/HouseScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/world/Taps.h"
#include "client/world/freePlace.h"

using namespace engine;

void MenuNPC::ask(Target target, Ref<Object> around) {
  target_ = target;
  around_ = around;
  Canvas::gI().isPointerClick = false;
  if (target.kind == menuKinds::Furniture)
    GlobalService::gI().getInfoHouseItem(target.id, target.item, target.info);
  else
    GlobalService::gI().getInfoNPC(target.id, target.kind);
}

void MenuNPC::startInteractNPC(Mirel& npc) { ask({npc.ID, menuKinds::Person}, npc.hipObj); }

void MenuNPC::startInteractObj(int id, Object& obj) { ask({id, menuKinds::Thing}, obj); }

void MenuNPC::startInteractHouseItem(const HouseItem& item) {
  // The number of the seats is the target's id, so the answer has to carry that one to pass the
  // test in startAt().
  ask({item.idChair, menuKinds::Furniture, item.ID, item.IDInfo}, item.obj);
}

// One of the server's, named by its number, perhaps behind that of its seats.
static void useObject(const Taps::Tapped& tapped) {
  constexpr float kThere = 2;
  Mirel& own = *Mirel::own();
  // The last part of the name counts: "Interact_7" and "Interact_3_7" both give 7.
  DynamicObject* const thing = DynamicObjects::gI().getDynamicObj(tapped.number(tapped.parts.size() - 1));
  if (!thing || !thing->gameObj || thing->ID < DynamicObject::kFirstToUse) return;
  const bool isJob = thing->type == DynamicRecord::Type_CollectJob;
  if (!isJob) MenuNPC::gI().startInteractObj(thing->ID, *thing->gameObj);
  const Object* const point = thing->gameObj->find("posJ");
  Vec3 place = own.GetPosition();
  // Within 2 units the character stays where it is, and place remains its own position. Farther
  // off, place becomes the spot it walks to, which is also where a job begins.
  if (point && glm::distance(point->position(), place) > kThere) {
    place = freePlace(point->position(), own);
    own.SetMoveTo(place, -1, true);
  }
  if (!isJob) return;
  own.SetNextAction(thing->info.actionInteract, -1);
  thing->job.begin(place);
}

// Furniture, as "Interact_12_3": its seats and its number.
static void useThing(const Taps::Tapped& tapped) {
  if (tapped.object.layer != layers::UsedThing) return useObject(tapped);
  if (const Object* const point = tapped.object.find("posJ"))
    Mirel::own()->PrepairMove(freePlace(point->position(), *Mirel::own()));
  if (const HouseItem* const item = HouseScr::gI().getHouseItem(tapped.number(2)))
    MenuNPC::gI().startInteractHouseItem(*item);
}

static const Taps::ByTag things{{"Interact", useThing}};

static std::function<TexturePtr()> pictureOf(int16_t id) {
  // Without a number the entry still gets a function to call, one that yields no picture.
  if (id < 1) return [] { return nullptr; };
  return
      [asset = AssetManager::gI().GetAsset(AssetKind::HouseIcon, id, true)] { return asset->GetTexture(); };
}

void MenuNPC::startAt(int32_t idNPC, const std::vector<FanMenu>& listMenu, int8_t menuID) {
  if (idNPC != target_.id || !around_) return;
  std::vector<Entry> entries;
  // Each choice copies the target, as a later tap may change target_ while the ring is open. The
  // server is told the place in the list, from 0, and not the entry's id.
  for (const FanMenu& each : listMenu)
    entries.push_back({pictureOf(each.id),
                       [this, target = target_, menuID, index = int(entries.size())] {
                         close();
                         GlobalService::gI().actionWithNPC(target.id, menuID, index, target.kind, target.item,
                                                           target.info);
                       },
                       each.caption});
  IDmenu = 5;
  open(*around_, std::move(entries));
  Canvas::gI().isPointerClick = false;
}

namespace {

struct Menu {
  explicit Menu(myReader& in) : target(in.ReadInt()), menu(in.ReadSByte()) {
    // Unused, but it has to be read, or the count below would be taken from the wrong byte.
    in.ReadSByte();  // what kind of menu; all are alike
    // The count is signed; 0 or less leaves the list empty.
    for (int left = in.ReadSByte(); left > 0; --left) {
      const int16_t id = in.ReadShort();
      entries.push_back({id, in.ReadUTF()});
    }
  }
  void apply() const { MenuNPC::gI().startAt(target, entries, menu); }
  int32_t target;
  int8_t menu;
  std::vector<MenuNPC::FanMenu> entries;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::ACTION_NPC, reads<Menu>}};

}  // namespace
