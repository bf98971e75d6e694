/*
 * Keeps the list of actions the player may use: those that the server gave, together with the free
 * ones that suit the present way to move. setMyAction() builds it and notes that way in way_;
 * getListMyAction() compares way_ with the present one and rebuilds the list when they differ.
 * Messages of the server come in through the rows at the end, which replace, extend or reduce what
 * is kept. A change also resets a flag of the menu, if there is one, so that it fetches its icons
 * anew.
 */
#include "client/characters/OwnActions.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/characters/kinds.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/people/MenuIcon.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"

static constexpr int16_t kUnlimited = MyActionInfo::kUnlimited;

// Without a character it counts as walking.
static int16_t wayToMove() {
  return Canvas::gI().mirel ? Canvas::gI().mirel->defaultActionType : Base::TYPE_WALK;
}

// Those on land, in water or in the air, as the own character is now.
static bool isForNow(const ActionInfo& action) {
  const int16_t way = wayToMove();
  switch (action.type) {
    case ActionInfo::Type_Anim:
      return way == Base::TYPE_WALK;
    case ActionInfo::Type_Anim_Swim:
      return way == Base::TYPE_SWIM;
    case ActionInfo::Type_Anim_Fly:
      return way == Base::TYPE_FLY;
    default:
      // Types other than these three don't depend on the way to move.
      return true;
  }
}

// A gift is free unless its moneyType is -1; then it leaves the switch and fails the last test
// too, since -1 isn't 2. The three _SV types are refused before moneyType is looked at.
static bool isFree(const ActionInfo& action) {
  constexpr int8_t kNotSold = -1, kGivenAway = 2;
  switch (action.type) {
    case ActionInfo::Type_Face_SV:
    case ActionInfo::Type_Anim_SV:
    case ActionInfo::Type_TT_SV:
      return false;
    case ActionInfo::Type_Action_Gift:
      if (action.moneyType != kNotSold) return true;
  }
  return action.moneyType == kGivenAway && action.type >= 1;
}

// A new object takes the place of the old one, so neither the list nor way_ outlasts a restart.
static const At restart(Moment::RestartPlayers, [] { OwnActions::gI() = {}; });

// The menu shows them anew when it is seen next.
static void changed() {
  if (auto* const menu = engine::singleIfMade<MenuIcon>()) menu->isGetIconAction = false;
}

void OwnActions::setMyAction(MyVector<MyActionInfo> list) {
  changed();
  way_ = wayToMove();
  listMyAction_ = std::move(list);
  for (const auto& action : GameData::gI().actions->listActionInfo)
    if (isFree(*action) && isForNow(*action)) listMyAction_.addElement(MyActionInfo(*action, kUnlimited));
}

// A message with nothing but unknown ids arrives here empty as well, and the old list stays. To
// clear it, the None row calls setMyAction() directly.
void OwnActions::onListMyAction(MyVector<MyActionInfo> list) {
  if (!list.empty()) setMyAction(std::move(list));
}

MyVector<MyActionInfo>& OwnActions::getListMyAction() {
  if (!listMyAction_.empty() && way_ == wayToMove()) return listMyAction_;
  auto given = std::exchange(listMyAction_, {});
  // Drops what is free both here and in the catalogue, because setMyAction() adds those that suit
  // the new way. An unlimited action that the catalogue doesn't call free stays.
  std::erase_if(given, [](const MyActionInfo& each) {
    const auto action = GameData::gI().actions->getActionInfo(each.IDAction);
    return each.isFree && action && isFree(*action);
  });
  setMyAction(std::move(given));
  return listMyAction_;
}

// Searches the list as it was last built, without a rebuild. The pointer holds only until the list
// changes.
const MyActionInfo* OwnActions::getMyAction(int16_t ID) const {
  const auto found = std::ranges::find(listMyAction_, ID, &MyActionInfo::IDAction);
  return found == listMyAction_.end() ? nullptr : &*found;
}

void OwnActions::addListMyAction(const MyVector<MyActionInfo>& list) {
  changed();
  auto& own = getListMyAction();
  for (const MyActionInfo& more : list) {
    const auto known = std::ranges::find(own, more.IDAction, &MyActionInfo::IDAction);
    if (known == own.end()) {
      own.insertElementAt(more, 0);
    } else if (more.count == kUnlimited) {
      known->count = kUnlimited;
      known->isFree = true;
    } else if (more.count > 0 && !known->isFree) {
      // The sum is made as an int and capped before it is narrowed: 32760 + 20 gives 32767, not a
      // negative count.
      known->count = int16_t(std::min(known->count + more.count, INT16_MAX));
    }
  }
}

void OwnActions::removeListMyAction(const MyVector<MyActionInfo>& list) {
  changed();
  for (const MyActionInfo& used : list) {
    const auto known = std::ranges::find(listMyAction_, used.IDAction, &MyActionInfo::IDAction);
    if (known == listMyAction_.end()) continue;
    // Of 5, a use of 2 leaves 3; a further use of 3 leaves 0, and the entry goes. A used.count of
    // kUnlimited removes the entry whatever it held, even a free one.
    if (used.count > 0 && !known->isFree) known->count = int16_t(known->count - used.count);
    if (used.count == kUnlimited || (!known->isFree && known->count < 1)) listMyAction_.erase(known);
  }
}

// --- What the server gives

MyVector<MyActionInfo> OwnActions::readList(myReader& in) {
  MyVector<MyActionInfo> list;
  for (int left = in.ReadShort(); left > 0; --left) {
    // Both numbers are read before the lookup: an unknown id must use up its count too, or the
    // next pair would be read from the wrong place.
    const int16_t id = in.ReadShort(), count = in.ReadShort();
    if (const auto action = GameData::gI().actions->getActionInfo(id))
      list.addElement(MyActionInfo(*action, count));
  }
  return list;
}

static const GlobalMessageHandler::Rows rows{
    {Cmd_Message::MY_ACTION_INFO, ownActionKinds::All,
     [](Message& all) { OwnActions::gI().onListMyAction(OwnActions::readList(all.r)); }},
    {Cmd_Message::MY_ACTION_INFO, ownActionKinds::Used,
     [](Message& used) { OwnActions::gI().removeListMyAction(OwnActions::readList(used.r)); }},
    {Cmd_Message::MY_ACTION_INFO, ownActionKinds::More,
     [](Message& more) { OwnActions::gI().addListMyAction(OwnActions::readList(more.r)); }},
    {Cmd_Message::MY_ACTION_INFO, ownActionKinds::None, [](Message&) { OwnActions::gI().setMyAction({}); }},
    {Cmd_Message::MY_ACTION_INFO, ownActionKinds::Menu, [](Message&) {}},  // a menu that nobody shows
};
