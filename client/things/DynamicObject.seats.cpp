// The places that a thing of the map offers.
#include "client/things/DynamicObject.h"

#include "client/characters/Mirel.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"

using namespace engine;

namespace {

// The tag of a model or of one of its parts picks the row, which says how many can sit and what
// they do there.
struct Kind {
  const char* tag;
  int places;      // 0: as many as it has points
  int16_t action;  // -1: the thing's own
};
constexpr Kind kKinds[]{
    {"chairForward", 2, Base::SIT},   {"ghe2", 2, Base::SIT},      {"ghe3", 2, Base::SIT},
    {"ghebar", 0, Base::GHE_CAO},     {"chair", 0, Base::GHE_CAO}, {"giuong1", 0, Base::NAM_GIUONG},
    {"giuong2", 2, Base::NAM_GIUONG}, {"ActionItem", 0, -1},       {"sofa", 0, Base::SIT}};

const Kind* kindOf(const std::string& tag) {
  // Compares the text and not the pointers, since the sought tag is a std::string. An unknown tag
  // gives null, and the callers then make no seat.
  const auto found = std::ranges::find(kKinds, tag, &Kind::tag);
  return found == std::end(kKinds) ? nullptr : found;
}

}  // namespace

void DynamicObject::addChair() {
  Object& model = *gameObj;
  const bool isUsed = type == DynamicRecord::Type_ActionInteract || type == DynamicRecord::Type_CollectItem ||
                      type == DynamicRecord::Type_ActionInteractOffline;
  if (isUsed) model.tag = "ActionItem";
  if (!isUsed && ID >= kFirstToUse) {
    model.tag = "Interact";
    // Such a thing has seats only through the parts below its "chair"; without that child idChair
    // stays as it is.
    if (Object* const parts = model.find("chair")) addParts(*parts);
    return;
  }
  const int16_t own = info.actionInteract > 0 ? info.actionInteract : Base::SIT;
  const bool isAsked = !info.askInfo.empty() && (model.find("AnimObj/posS0") || model.find("posJ"));
  // Overrides the model's own tag, so the row with the thing's own action is taken, which is SIT
  // if the record names none.
  if (isAsked) model.tag = "ActionItem";
  const Kind* const kind = kindOf(model.tag);
  if (!kind) return;
  // A number from an earlier model is kept, so a rebuild doesn't use up another one.
  if (idChair == -1) idChair = Load::gI().freeChair(Load::kSeatsOfThings);
  ChairObj& seats = Load::gI().addChair(idChair, kind->places, isAsked ? "Dynamic_Chair" : model.tag,
                                        kind->action == -1 ? own : kind->action, kind->places, model);
  seats.dynamicObj = *this;
  seats.isActionItem = isAsked;
}

// A table with its chairs: each part is a place with an action of its own.
void DynamicObject::addParts(Object& parts) {
  if (idChair == -1) idChair = Load::gI().freeChair(Load::kSeatsOfThings);
  const std::string id = std::to_string(idChair);
  if (gameObj->tag != "stableItem") gameObj->name = gameObj->tag + "_" + id + "_" + gameObj->name;
  auto seats = std::make_unique<ChairObj>(idChair, 0, 0, gameObj.get());
  seats->name = gameObj->tag;
  seats->IDItemDynamic = ID;
  seats->action = Base::SIT;

  int16_t action = Base::SIT;
  for (size_t i = 0; i < parts.children().size(); ++i) {
    Object& part = parts.child(i);
    const Kind* const kind = kindOf(part.tag);
    if (!kind) continue;
    // Rows with two places, except the NAM_GIUONG one, leave action alone. After a "ghebar" a
    // "ghe2" gets GHE_CAO too; as the first part it gets SIT.
    if (kind->places != 2 || kind->action == Base::NAM_GIUONG)  // benches do as what stands before them
      action = kind->action == -1 ? info.actionInteract : kind->action;
    // i also counts parts that were skipped, so the number is the index of the child: the third
    // one, tagged "chair" on seat 40, becomes "chair_40_2".
    part.name = part.tag + "_" + id + "_" + std::to_string(i);
    seats->addPosJoin(int(i), &part, action);
  }
  Load::gI().addChair(std::move(seats));
}
