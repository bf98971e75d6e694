/*
 * Runs the ring of buttons around a tapped character, and the grid of shared actions that can take
 * its place. The ring is built from a table that static Entries objects fill; the grid joins the
 * player's own actions with those the server has sent for that person. Both keep the person in
 * Load::gI().focusPlayer and look there again when something is chosen. isAction_ tells ring from
 * grid, so that late additions from the server reach only an open grid.
 */
#include "client/people/MenuChar.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/characters/OwnActions.h"
#include "client/characters/kinds.h"
#include "client/chat/ChatScreen.h"
#include "client/data/ActionInfo.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/people/MenuNPC.h"
#include "client/people/actionsWith.h"
#include "client/people/kinds.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/social/questions.h"
#include "client/world/Load.h"
#include "client/world/Taps.h"

using namespace engine;

static RowTable<int, MenuChar::Row>& table() {
  // Made at the first call, so that Entries objects in other source files can add rows during
  // static initialization, in whatever order they are built.
  static RowTable<int, MenuChar::Row> rows;
  return rows;
}

MenuChar::Entries::Entries(std::initializer_list<Row> rows) {
  for (const Row& row : rows)
    table().add(row.type, "button " + std::to_string(row.type) + " around a person", row, row.when);
}

// --- The ring

static void act(const MenuChar::Row& row) {
  const Ref<Mirel> who = Load::gI().focusPlayer;
  // Closing comes before the act, so that it cannot close what the act opens. The person is copied
  // first, in case focusPlayer changes on the way.
  if (!row.stays) MenuChar::gI().close();
  if (who) row.act(*who);
}

void MenuChar::startAt(Mirel& who) {
  constexpr int kMost = 6;
  if (!who.hipObj) return;
  Load::gI().focusPlayer = who;
  isAction_ = false;
  std::vector<Entry> entries;
  for (int type = 0; type < kMost; ++type)
    if (const Row* const row = table().find(type)) {
      const ImagePtr picture = MyImage::createImagePNG(row->picture);
      entries.push_back(
          {[picture] { return picture ? picture->texture : nullptr; }, [row] { ::act(*row); }, ""});
    }
  IDmenu = 1;
  open(*who.hipObj, std::move(entries));
}

static void doSelectedPlayer(const Taps::Tapped& tapped) {
  Mirel* const who = Load::gI().getMirel(tapped.number(1));
  if (!who || who->isOwn()) return;
  Load::gI().focusPlayer = *who;
  // Characters numbered from kFirstWithMenu up have their choices from the server; those below get
  // the ring built here.
  who->ID < kFirstWithMenu ? MenuChar::gI().startAt(*who) : MenuNPC::gI().startInteractNPC(*who);
}

static const Taps::ByName people{{"mirel", doSelectedPlayer}};

static void writeTo(Mirel& who) {
  ChatScreen::gI().start();
  ChatScreen::gI().openChatScreenWithPlayer(who.ID, who.name);
}

// Whoever serves takes the food there by the bubble over the guest's head.
static bool isWaitedFor() {
  const Ref<Mirel>& who = Load::gI().focusPlayer;
  return who && Mirel::own() && Mirel::own()->food.isFoodSer && who->food.isOrderFood;
}

// The two rows of type 3 share one place, and the second counts only while isWaitedFor() holds.
// The first stays because setInfoListAction() turns this same menu into the grid.
static const MenuChar::Entries entries{
    {1, "hd/menuIcon/ic_10", writeTo},
    {2, "hd/menuIcon/ic_20", [](Mirel& who) { inviteHome(who.ID); }},
    {3, "hd/menuIcon/ic_30", [](Mirel&) { MenuChar::gI().setInfoListAction(); }, nullptr, true},
    {3, "hd/menuIcon/ic_SendFood0", [](Mirel&) {}, isWaitedFor, true}};

// --- What two can do together

static bool isBusy(const Mirel& who) {
  return who.food.isFoodSer || who.food.isOrderFood || who.isOnActionQuest();
}

void MenuChar::setInfoListAction(bool isGiftAction) {
  const Ref<Mirel>& who = Load::gI().focusPlayer;
  Mirel* const own = Mirel::own();
  if (!who || !own || isBusy(*own) || isBusy(*who)) return;
  if (!isGiftAction) GlobalService::gI().getActionChar(who->ID);
  const auto& owned = OwnActions::gI().getListMyAction();
  listAction_.clear();
  if (isGiftAction)
    std::ranges::copy_if(owned, std::back_inserter(listAction_),
                         [](const auto& each) { return each.type == ActionInfo::Type_Action_Gift; });
  else
    listAction_ = actionsWith(*own, *who, owned);
  if (const auto more = more_.find(who->ID); more != more_.end())
    for (const MyActionInfo& each : more->second) listAction_.addElement(each);
  isAction_ = true;
  note(Listed);
  SetListAction();
}

void MenuChar::SetListAction() {
  std::vector<Entry> cells;
  // Each cell gets a copy of its action, so listAction_ can be cleared or extended while cells
  // made earlier still exist.
  for (MyActionInfo action : listAction_) {
    const auto show = [action]() mutable {
      const ImagePtr picture = action.image();
      return picture ? picture->texture : nullptr;
    };
    cells.push_back({show,
                     [this, id = action.IDAction] {
                       // The person is looked up at the tap; if there is none by then, the grid
                       // closes without a request.
                       const Ref<Mirel> who = Load::gI().focusPlayer;
                       if (who && Mirel::own()) Mirel::own()->RequestActionWith(*who, id);
                       note(Closed);
                       close();
                     },
                     ""});
  }
  showGrid(cells);
}

// --- What the server adds

// Behind the others, which stay where a finger may be on its way to.
static void addNew(MyVector<MyActionInfo>& to, const MyVector<MyActionInfo>& list) {
  // The test runs against the list as it grows, so repeats within the new one are dropped too: 5,
  // 7 and then 7, 9, 9 give 5, 7, 9.
  for (const MyActionInfo& each : list)
    if (std::ranges::count(to, each.IDAction, &MyActionInfo::IDAction) == 0) to.addElement(each);
}

void MenuChar::addActionDynamic(int32_t playerId, const MyVector<MyActionInfo>& list) {
  const Ref<Mirel>& who = Load::gI().focusPlayer;
  // An answer can come after the player has closed the grid, gone back to a ring or tapped
  // somebody else; it is dropped then.
  if (!isCurrent() || !isAction_ || !who || who->ID != playerId || list.empty()) return;
  addNew(listAction_, list);
  SetListAction();
}

void MenuChar::addListActionChar(int32_t playerId, const MyVector<MyActionInfo>& list) {
  // This does not touch an open grid: setInfoListAction() reads more_ the next time it runs.
  // Nothing is kept for somebody who is not here, and forget() removes the rest when they go.
  if (Load::gI().getMirel(playerId)) addNew(more_[playerId], list);
}

static const At gone(Moment::PlayerGone, [](int32_t id) { MenuChar::gI().forget(id); });

namespace {

template <auto add>
struct Added {
  // Members are initialized in the order of their declaration, and the message has the list before
  // the player. Swapping the two declarations would misread it.
  explicit Added(myReader& in) : list(OwnActions::readList(in)), player(in.ReadInt()) {}
  void apply() const { (MenuChar::gI().*add)(player, list); }
  MyVector<MyActionInfo> list;
  int32_t player;
};

const GlobalMessageHandler::Rows rows{
    {Cmd_Message::MY_ACTION_INFO, ownActionKinds::WithSomebody, reads<Added<&MenuChar::addActionDynamic>>},
    {Cmd_Message::MY_ACTION_INFO, ownActionKinds::OfSomebody, reads<Added<&MenuChar::addListActionChar>>}};

}  // namespace
