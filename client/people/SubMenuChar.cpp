/*
 * Keeps the bubbles over people's heads in one shared map by player id and carries each from the
 * server's message to the tap. A message makes the bubble anew and may put an entry in; each world
 * step then retries a missing picture and counts the time down. A tap takes the entry off first
 * and then sends the request that fits its type. A displaced quest waits in a second slot until
 * the newer entry ends. Friend requests and invitations cut short by another entry or by leaving
 * are asked in another way.
 */
#include "client/people/SubMenuChar.h"

#include <map>

#include "client/characters/Mirel.h"
#include "client/characters/whenThere.h"
#include "client/data/AssetManager.h"
#include "client/data/ResGame.h"
#include "client/home/kinds.h"
#include "client/home/visits.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/social/questions.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/OverObject.h"
#include "client/ui/templates.h"
#include "client/world/Load.h"
#include "client/world/Show.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"

using namespace engine;

// --- Whose they are

namespace {
struct Bubbles {
  std::map<int32_t, SubMenuChar> all;
};
}  // namespace

SubMenuChar* SubMenuChar::find(int32_t id) {
  auto& all = single<Bubbles>().all;
  const auto found = all.find(id);
  return found == all.end() ? nullptr : &found->second;
}

float SubMenuChar::topOver(const Object& hip) {
  for (const auto& [id, bubble] : single<Bubbles>().all) {
    const Mirel* const who = bubble.isShowMenu() ? Load::gI().getMirel(id) : nullptr;
    if (who && who->hipObj.get() == &hip) return bubble.btn.button->rect().onScreen().max.y;
  }
  return 0;
}

static constexpr float kAboveHead = 20;

// With the bubble over the head, below the buttons.
static bool isInPicture(const Mirel& who) {
  constexpr float kBubble = 124;
  const Main& main = Main::gI();
  if (!main.camera || !main.panelWorld || !who.headObj || !who.gameObj->active()) return false;
  const Vec3 at = main.camera->toScreen(who.headObj->position() + kUp * kAboveHead);
  const Rect& layer = *main.panelWorld->rect();
  Area free = OverObject::inside(layer);
  // The point over the head is the bubble's lower edge, so its height of 124 is taken off the top:
  // with the free area reaching up to 600, the point may lie at 476 at most.
  free.max.y -= kBubble;
  return at.z > 0 && free.contains(layer.fromScreen(Vec2(at)));
}

const Mirel* SubMenuChar::whoIsSeen(int32_t id) {
  const MyScreen* const screen = Canvas::gI().currentScreen();
  const Mirel* const who =
      screen && screen->showsBubbles && !Show::isOn() ? Load::gI().getMirel(id) : nullptr;
  return who && isInPicture(*who) ? who : nullptr;
}

SubMenuChar::SubMenuChar(const Mirel& owner) : owner_(owner.ID), name_(owner.name) {}

SubMenuChar& SubMenuChar::of(const Mirel& who) {
  // Builds a bubble only when the id has none; one that exists comes back with its entry
  // untouched.
  return single<Bubbles>().all.try_emplace(who.ID, who).first->second;
}

static void remove(int32_t id) {
  // Asks before erasing, because the entry it asks about goes with the bubble.
  if (const SubMenuChar* const bubble = SubMenuChar::find(id)) bubble->askOtherwise();
  single<Bubbles>().all.erase(id);
}

SubMenuChar& SubMenuChar::renew(const Mirel& who) {
  remove(who.ID);
  return of(who);
}

static const At restart(Moment::RestartPlayers, [] { single<Bubbles>().all.clear(); });
static const At left(Moment::PlaceLeft, [] {
  // The map is emptied before anybody is asked, so what the questions set off finds no bubble of
  // the place that was left and can't disturb this loop.
  for (const auto& [id, bubble] : std::exchange(single<Bubbles>().all, {})) bubble.askOtherwise();
});
static const At gone(Moment::PlayerGone, remove);
static const At step(Moment::WorldThings, [] {
  for (auto& [id, bubble] : single<Bubbles>().all) bubble.update();
});

// --- What it shows

void SubMenuChar::addElementMenu(int8_t type, int32_t idImg, int32_t idPlayerAction) {
  addElementMenu({.type = type, .idImg = idImg, .idPlayerAction = idPlayerAction});
}

void SubMenuChar::addElementMenu(ActionMenu entry, bool removeAll) {
  constexpr float kUsual = 10;
  if (entry.type < TYPE_FOOD || entry.type > TYPE_OTHER_ACTION) return;
  // Another kind cuts the old question short; the same kind takes its place without asking.
  if (curAction_ && curAction_->type != entry.type) askOtherwise();
  const bool isQuest = entry.type == TYPE_CAREER_QUEST;
  // Has to come before the next line, which drops the waiting quest again if the new entry is a
  // quest too or clears everything. With a quest shown, food moves it to the second slot; a friend
  // request after that displaces only the food.
  if (curAction_ && curAction_->type == TYPE_CAREER_QUEST) QuestAction_ = std::move(curAction_);
  if (isQuest || removeAll) QuestAction_ = nullptr;
  // Without a time of its own, a quest or food gets 99, which isn't counted down, and the rest get
  // 10 seconds.
  if (entry.timeShow <= 0) entry.timeShow = isQuest || entry.type == TYPE_FOOD ? kForEver : kUsual;
  if (Mirel* const who = Load::gI().getMirel(owner_); who && entry.type == TYPE_FOOD)
    who->food.isOrderFood = true;
  curAction_ = std::make_unique<ActionMenu>(entry);
  InitUI();
}

void SubMenuChar::InitUI() {
  const Mirel* const owner = Load::gI().getMirel(owner_);
  // The button is made once, at the first entry that finds the owner here. Without it, for an NPC
  // for example, the entry is kept but nothing is shown.
  if (!btn && owner && !owner->isNPC()) SetNewUI(*owner);
  if (!btn) return;
  const int8_t type = curAction_->type;
  const bool isBuiltIn = type == TYPE_INVITE_HOME || type == TYPE_ADD_FRIEND;
  asset_ =
      isBuiltIn ? nullptr : AssetManager::gI().GetAssetAsync(AssetKind::Picture, curAction_->idImg, true);
  hasPicture_ = false;
  showPicture();
  btn.SetActive(true);
}

void SubMenuChar::SetNewUI(const Mirel& owner) {
  Object* const made = instantiate(newUI("/BtnActionFan"), Main::gI().panelWorld.get());
  if (!made || !owner.headObj) return;
  made->name = "Sub_" + owner.name;
  made->rect()->setPivot({0.5f, 0});  // the name below it can be read
  auto& place = made->add<OverObject>();
  place.target = owner.headObj;
  place.raise = kAboveHead;
  place.place();
  btn = MyButton(made);
  // Holds the id and looks the bubble up at the tap, since a pointer to it could outlive it.
  btn.SetActionOnClick([id = owner_] {
    if (SubMenuChar* const bubble = find(id)) bubble->SubMenu_Click();
  });
}

// Sets the loading picture as long as there is no image; hasPicture_ then stays false and update()
// tries again at each step.
void SubMenuChar::showPicture() {
  const bool isFriend = curAction_->type == TYPE_ADD_FRIEND;
  const ImagePtr image = asset_
                             ? asset_->GetImage()
                             : MyImage::createImagePNG(isFriend ? "hd/menuIcon/ic_00" : "hd/menuIcon/ic_20");
  hasPicture_ = image != nullptr;
  btn.button->object()
      .find("RawImage")
      ->need<Picture>()
      .setTexture((image ? image : ResGame::gI().imgLoading)->texture);
}

void SubMenuChar::update() {
  if (!curAction_ || !btn) return;
  if (!hasPicture_) showPicture();
  if (curAction_->timeShow == kForEver) return;
  curAction_->timeShow -= kStepSeconds;
  if (curAction_->timeShow <= 0) takeBackQuest();
}

// He has left, or something else is shown over him. Whoever has let the time pass isn't asked once more.
void SubMenuChar::askOtherwise() const {
  if (!curAction_) return;
  const ActionMenu& asked = *curAction_;
  if (asked.type == TYPE_INVITE_HOME) askWhetherToVisit(asked.idPlayerAction, name_, asked.takesNo);
  if (asked.type == TYPE_ADD_FRIEND) startRequestAddFriend(asked.idPlayerAction, name_);
}

// Moving empties the second slot, so a quest comes back once, with the time it had left. Without
// one the bubble is empty and its button hidden.
void SubMenuChar::takeBackQuest() {
  curAction_ = std::move(QuestAction_);
  curAction_ ? InitUI() : btn.SetActive(false);
}

void SubMenuChar::removeElementMenu(int8_t type, int16_t idAction, bool removeAllAction) {
  if (removeAllAction) QuestAction_ = nullptr;
  if (!curAction_) return;
  // A quest goes only by its action id, the rest also by type: food.cpp passes -1 as the id and
  // matches its entry by type.
  const bool isMeant =
      curAction_->idAction == idAction || (curAction_->type != TYPE_CAREER_QUEST && curAction_->type == type);
  if (!isMeant && !removeAllAction) return;
  if (QuestAction_ && QuestAction_->idAction == idAction) QuestAction_ = nullptr;
  takeBackQuest();
}

// --- The tap

void SubMenuChar::SubMenu_Click() {
  const Mirel* const own = Mirel::own();
  if (!curAction_ || !own || (curAction_->type == TYPE_FOOD && !own->food.isFoodSer)) return;
  // A copy, because takeBackQuest() destroys the entry. Taking it off before acting also keeps a
  // second tap from sending it again.
  const ActionMenu entry = *curAction_;
  takeBackQuest();
  doAction(entry);
}

void SubMenuChar::doAction(const ActionMenu& entry) {
  const TouchCheck touch;
  const int32_t id = entry.idPlayerAction;
  const Mirel* const who = Load::gI().getMirel(id);
  switch (entry.type) {
    case TYPE_FOOD:
      if (who && who->isSitOnSomeThing()) GlobalService::gI().deliverFood(id, 1, 0);
      break;
    case TYPE_INVITE_HOME:
      if (who && who->isOwn()) break;
      ParkService::gI().askToHome(id, visitKinds::Invite, visitKinds::Comes);
      doGoHome(id);
      break;
    case TYPE_ADD_FRIEND:
      ParkService::gI().confirmAddFriend(id, true);
      ParkService::gI().requestFriendList();
      break;
    default:
      if (entry.idAction != 0)
        GlobalService::gI().doActionSubMenu(id, entry.type, entry.idAction, entry.indexAction);
  }
}

// --- From the server

namespace {

struct Bubble {
  explicit Bubble(myReader& in) {
    entry.idPlayerAction = in.ReadInt();
    kind = in.ReadSByte();
    if (kind != kAdd && kind != kRemove) return;
    entry.type = in.ReadSByte();
    if (kind == kAdd) entry.idImg = in.ReadInt();
    entry.idAction = in.ReadShort();
    if (kind == kAdd) {
      entry.indexAction = in.ReadShort();
      entry.timeShow = in.ReadShort();
    }
    isAll = in.ReadBool();
  }
  void apply() const {
    whenThere(entry.idPlayerAction, [news = *this](Mirel& who) {
      // Cleared first, because adding a food entry sets isOrderFood again. A message that removes
      // needs no more than this and the empty bubble.
      who.food = {};
      SubMenuChar& bubble = SubMenuChar::renew(who);
      if (news.kind == kAdd) bubble.addElementMenu(news.entry, news.isAll);
    });
  }
  static constexpr int8_t kAdd = 1, kRemove = 2;
  SubMenuChar::ActionMenu entry;
  int8_t kind;
  bool isAll = false;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::SUB_MENU_CHAR, reads<Bubble>}};

}  // namespace
