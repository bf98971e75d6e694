/*
 * Shows somebody's profile: the character in the world and a panel with tabs, wealth, mood,
 * introduction and buttons. GetProfileMirel takes the server's answer into `profile`, and show()
 * then makes the figure and lets InitUI fill the panel from it. Tabs and bottom buttons are rows
 * of one table to which other source files add theirs; doActionButton runs a row, and a row's
 * condition is asked against the profile on view. For the player's own profile, update() refreshes
 * money and levels from the running game. Changes to text and mood go into `profile` first,
 * because sendIntro sends what stands there.
 */
#include "client/social/ProfileScr.h"

#include <algorithm>

#include "client/base/amounts.h"
#include "client/characters/Mirel.h"
#include "client/chat/ChatScreen.h"
#include "client/chat/EmotionPopup.h"
#include "client/chat/showEmotion.h"
#include "client/data/GameData.h"
#include "client/data/ItemPart.h"
#include "client/data/LatePicture.h"
#include "client/data/ResGame.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/NickNameTable.h"
#include "client/family/Family.h"
#include "client/home/HouseScr.h"
#include "client/home/kinds.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/media/ScreenshotManager.h"
#include "client/net/ParkService.h"
#include "client/people/MenuChar.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/social/EditPopup.h"
#include "client/social/FriendList.h"
#include "client/social/MirelPicture.h"
#include "client/social/ProfileImageManager.h"
#include "client/social/onSite.h"
#include "client/social/outfits.h"
#include "client/social/questions.h"
#include "client/texts/social.h"
#include "client/ui/Showcase.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/Hud.h"
#include "client/ui/longest.h"
#include "client/ui/parts/ObjTitleCs.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"

using namespace engine;

// The paths follow the object names in the template level by level, so an object that is renamed
// or moved there needs the same change here.
static const Window<ProfileScr> window(
    "/Scrs/ProfileScr", {part("BtnBack", &ProfileScr::btnBack),
                         part("MenuChucNang/ListBtnTab/Content", &ProfileScr::listBtnTab),
                         part("View", &ProfileScr::objView),
                         part("View/Top/BtnMirel", &ProfileScr::btnMirel),
                         part("View/Top/BtnMirel/Mask/Mirel", &ProfileScr::rimgMirel),
                         part("View/Top/BtnChangeEmotion", &ProfileScr::btnChangeEmotion),
                         part("View/Top/BtnChangeEmotion/Image", &ProfileScr::imgEmotion),
                         part("View/Top/VIP", &ProfileScr::imgVip),
                         part("View/Top/Zodiac", &ProfileScr::imgZodiac),
                         part("View/Top/TxtName", &ProfileScr::txtName),
                         part("View/Top/TxtClan", &ProfileScr::txtClan),
                         part("View/Top/TxtEmotion", &ProfileScr::txtEmotion),
                         part("View/Default", &ProfileScr::objDefault),
                         part("View/Default/BtnChangeDanhHieu", &ProfileScr::btnChangeDanhHieu),
                         part("View/Default/DanhHieu", &ProfileScr::danhHieu),
                         part("View/Default/NoTitle", &ProfileScr::txtNoTitle),
                         part("View/Default/Coin/Text", &ProfileScr::txtCoin),
                         part("View/Default/Gem/Text", &ProfileScr::txtGem),
                         part("View/Default/GemKhoa/Text", &ProfileScr::txtGemKhoa),
                         part("View/Default/Dance/Text", &ProfileScr::txtDance),
                         part("View/Default/Farm/Text", &ProfileScr::txtFarm),
                         part("View/Default/Trophy/Text", &ProfileScr::txtTrophy),
                         part("View/Default/Address/Text", &ProfileScr::txtAddress),
                         part("View/Default/GioiThieuBanThan", &ProfileScr::objIntro),
                         part("View/Default/GioiThieuBanThan/BtnChangeInfo", &ProfileScr::btnChangeInfo),
                         part("View/Default/GioiThieuBanThan/TextMesh", &ProfileScr::txtIntro),
                         part("View/Default/GioiThieuBanThan/InputField", &ProfileScr::inputIntro),
                         part("View/Health", &ProfileScr::objHealth),
                         part("View/Health/TextTitle", &ProfileScr::txtHealth),
                         part("View/Health/List/Content", &ProfileScr::listHealth),
                         part("View/Bot", &ProfileScr::objBot),
                         part("View/Bot/BtnBot", &ProfileScr::listBtnBot),
                         part("FriendList", &ProfileScr::objFriendList),
                         part("MarriedView", &ProfileScr::objMarried)});

// Zero means that no place was given, see makeFigure. A place kept over a restart would put the
// next character where somebody stood before it.
static const At restart(Moment::RestartPictures, [] { ProfileScr::gI().posMirel = Vec3(0); });

ProfileScr::ProfileScr() {
  IDscreen = 4;
  SetNewUI();
}

// Defined here and not in the header, where Figure is only declared: destroying the unique_ptr
// needs the complete type.
ProfileScr::~ProfileScr() = default;

// Runs once, from the constructor. The handlers therefore capture the screen and read `profile`
// when clicked, whoever is shown by then.
void ProfileScr::SetNewUI() {
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  // Without the template none of the handlers below are set, as there is nothing to bind them to.
  if (!objScreen) return;
  btnBack.SetActionOnClick([this] { BtnBack_Click(); });
  btnMirel.SetActionOnClick([this] { openPicture(); });
  btnChangeDanhHieu.SetActionOnClick([] { EditPopup::gI().startSelectTitle(EditPopup::PROFILE); });
  // The button is also visible on somebody else's profile when there is a mood to show, so the
  // click has to ask whose it is.
  btnChangeEmotion.SetActionOnClick([this] {
    if (!isOwn()) return;
    EmotionPopup::gI().startSelectEmoProfile([this](int16_t chosen) {
      SetEmotion(chosen);
      sendIntro();
    });
  });
  // The text is stored before sendIntro, which takes it from the profile and not from the input
  // field.
  intro_.begin(*txtIntro, *inputIntro, btnChangeInfo, MyTT::gioihankytu160, [this](const std::string& text) {
    profile.sIntro = text;
    sendIntro();
  });
}

// --- Opening and closing

void ProfileScr::GetProfileMirel(Profile shown) {
  // When this is refused nothing has been touched yet: the old profile, its figure and the genders
  // stay as they were.
  if (!rememberLast()) return;
  profile = std::move(shown);
  // Told before show(), which sets the picture of this id. The married partner's gender is noted
  // too, since this answer carries it.
  auto& genders = ProfileImageManager::gI().genders;
  genders[profile.id] = profile.gender;
  if (profile.marriage) genders[profile.marriage->idMarriedPlayer] = profile.marriage->sexMarriedPlayer;
  show();
  // show() has already opened the first tab; the inventory then opens on top of it. In that case
  // the two flags stay set, so that it can still be told for whom it was opened. On somebody
  // else's profile, or with no inventory row, they are cleared at once and the first tab stays.
  const bool isFor = isFoodPet || isChangeClothesBaby;
  if (isFor && isOwn() && ShowInventory()) return;
  isFoodPet = isChangeClothesBaby = false;
}

void ProfileScr::show() {
  GGAnalyticsManager::LogScreen("PROFILE SCREEN");
  showNoResetMirel();
  Load::gI().hideArrowTarget();
  BackgroundMusic::gI().isEnableMusic = true;
  // A figure that still stands is kept; the onReturn step in makeFigure is what drops it. It is
  // made before InitUI because that opens a tab, and a tab's action may want the character.
  if (!figure) makeFigure(makeWho());
  InitUI();
}

// The own clothes may be others by now.
void ProfileScr::takeAgain() {
  // The copy comes from the character in the world and so wears what that one wears now. For
  // somebody else, or while the player has no character, the parts that came with the profile are
  // used.
  makeFigure(isOwn() && Mirel::own() ? Figure::copyOf(*Mirel::own()) : makeWho());
  if (typeView == MARRIED_VIEW) doActionButton(MARRIAGE);  // the family stands beside it
}

void ProfileScr::close() { backToLast(); }

void ProfileScr::BtnBack_Click() {
  if (Canvas::gI().currentPopup) return;
  // The first step back leads from another tab to the first one, the next step closes the profile.
  // With a popup open neither happens.
  tabRow_.marked() == 0 ? close() : SetCurrentTabSelected(0);
}

bool ProfileScr::goBack() {
  // The step counts as handled even when a popup kept everything as it was.
  BtnBack_Click();
  return true;
}

// --- The character

Mirel* ProfileScr::mirelTarget() const { return figure ? &figure->mirel() : nullptr; }

std::unique_ptr<Mirel> ProfileScr::makeWho() const {
  return makePerson(profile.id, profile.name, profile.gender, profile.parts);
}

// Chooses the place in this order: where the person stands on the map, else `posMirel` if one was
// given, else where the player stands. With neither the person nor the player in the world there
// is no place, and no figure is made.
void ProfileScr::makeFigure(std::unique_ptr<Mirel> who) {
  const Mirel* const present = Load::gI().getMirel(profile.id);
  const Mirel* const nearby = present ? present : Mirel::own();
  if (!nearby) return;
  // A given place counts just for those who are not on the map. With `posMirel` at (3, 0, 5) and
  // the person still present, the figure stands at the person's current position instead.
  const bool isElsewhere = !present && posMirel != Vec3(0);
  const Vec3 place = isElsewhere ? posMirel : nearby->GetPosition();
  // Whatever ends the profile, also another map beneath it.
  borrowed.onReturn([this] {
    figure.reset();
    // Set back so that the next profile, opened from somewhere else, doesn't inherit this place.
    posMirel = Vec3(0);
    // Asks for the picture manager only if there already is one, as there is no point in making it
    // just to clear it.
    if (auto* const pictures = singleIfMade<ProfileImageManager>()) pictures->clearTempData();
  });
  borrowSite(borrowed);
  // Has to be read before the next line, which moves `who` away.
  const bool hasCar = bool(who->clothes.getSeriByZorder(ItemPart::XE_HOI));
  figure = standBeforeCamera(std::move(who), place, profile.pet, hasCar, Family::distanceTo(profile));
  // `nearby` is the person shown only if that one is on the map or is the player. Otherwise it is
  // the player standing in for a place, and his car would end up with a stranger.
  if (figure && (present || isOwn())) figure->mirel().SetInfoCar(nearby->carInfo());
}

// In the water, in the air, as that player does just now. Who sits in a car stands beside it here.
void ProfileScr::standLikePlayer() {
  // Called on each update, but it acts only when the standing action differs. Without that
  // comparison the animation would begin again with every frame.
  const Mirel* const player = Load::gI().getMirel(profile.id);
  Mirel* const shown = mirelTarget();
  if (!player || !shown || player->isIncar || shown->standAction == player->standAction) return;
  shown->SetDefaultAction(player->standAction, player->moveAction, player->v);
  shown->playAction(player->standAction);
}

void ProfileScr::playActionMirel(int16_t action) {
  if (Mirel* const shown = mirelTarget()) shown->playAction(action);
}

void ProfileScr::update() {
  MyScreen::update();
  if (figure) {
    figure->update();
    // The car is left alone while the figure is acting, and is looked after again on the first
    // update after that.
    if (!figure->isActing) showCarBeside(figure->mirel());
  }
  standLikePlayer();
  // Money and levels can change while the profile is open, so the own ones are read anew each
  // time. Those of others stay as the server told them.
  if (isOwn()) showGains();
  if (mood_) showEmotion(*mood_, *imgEmotion);
}

void ProfileScr::updateKey() {
  MyScreen::updateKey();
  // These are the two views in which setView keeps `objView` active. In the others the keys are
  // not passed to the character.
  if (figure && (typeView == DEFAULT_VIEW || typeView == HEALTH_VIEW)) figure->updateKey();
}

// --- Tabs and buttons

static RowTable<int, void (*)()>& table() {
  // Made at the first call. Rows are added by static objects in several source files, whose order
  // of construction isn't fixed, so a plain static table might not exist yet when the first row
  // arrives.
  static RowTable<int, void (*)()> rows;
  return rows;
}

// The condition of a row is stored with it, so what the table finds can change with the profile.
// That is why InitUI builds tabs and buttons anew instead of keeping them.
ProfileScr::Actions::Actions(std::initializer_list<Row> rows) {
  for (const Row& row : rows)
    table().add(row.type, "what a profile offers: " + std::to_string(row.type), row.act, row.when);
}

bool ProfileScr::isOwn() { return gI().profile.isOwn(); }

void ProfileScr::markTab(int type) {
  // The position in the row isn't the type, since tabs without a row are left out. With no health
  // to show, INVENTORY directly follows INFO at index 1 instead of 2. A type that is no tab leaves
  // the mark where it is.
  const auto tab = std::ranges::find(tabs_, type);
  if (tab != tabs_.end()) tabRow_.mark(size_t(tab - tabs_.begin()));
}

void ProfileScr::doActionButton(int type) {
  // What the last tab put into the world goes back before the new action can put something there.
  // This also happens for the buttons at the bottom, and for a type that has no row.
  ofView.giveBack();
  if (const auto act = table().find(type)) (*act)();
}

bool ProfileScr::ShowInventory() {
  // Runs the row directly, not through doActionButton, so `ofView` is not given back here.
  // GetProfileMirel calls it right after the first tab has been opened, which has done that.
  const auto open = table().find(INVENTORY);
  if (open) (*open)();
  return open;
}

void ProfileScr::InitUI() {
  // Tabs come first because the last line looks the first of them up, and the tab is opened last,
  // when the panel is filled.
  addTabs();
  addButtons();
  showPerson();
  showWealth();
  showHealth();
  SetCurrentTabSelected(0);
}

void ProfileScr::addTabs() {
  struct Picture {
    Action tab;
    const char* name;
  };
  static constexpr Picture kTabs[]{{INFO, "Menu_icn_0"},
                                   {HEALTH, "bt_TabInfo_2"},
                                   {INVENTORY, "bt_TabInfo_4"},
                                   {MARRIAGE, "bt_TabInfo_11"},
                                   {FRIENDS, "bt_TabInfo_5"}};
  std::vector<TabRow::Tab> row;
  tabs_.clear();
  for (const Picture& each : kTabs) {
    // `row` and `tabs_` grow together. The index that the tab row reports is used to look into
    // `tabs_`, so skipping in one and not in the other would open the wrong tab.
    if (!table().find(each.tab)) continue;
    // The name gets a last digit for each of its two pictures: "bt_TabInfo_2" becomes
    // "bt_TabInfo_20" and "bt_TabInfo_21".
    const std::string path = "NewUI/VX2/image/MenuLogProfile/" + std::string(each.name);
    row.push_back({"", loadSprite(path + "0"), loadSprite(path + "1")});
    tabs_.push_back(each.tab);
  }
  tabRow_.show(*listBtnTab, row, [this](size_t index) {
    if (!Canvas::gI().currentPopup) SetCurrentTabSelected(index);
  });
}

void ProfileScr::SetCurrentTabSelected(size_t index) {
  // The mark is set before the action runs, so an action that calls markTab has the last word.
  tabRow_.mark(index);
  doActionButton(tabs_.at(index));
}

void ProfileScr::addButtons() {
  listBtnBot->destroyChildren();
  int picture = 0;
  for (const Action each : {ADD_FRIEND, CHAT, GIFT, VISIT, INVITE}) {
    // Counted before anything is skipped, so an action keeps its picture. For a friend ADD_FRIEND
    // is left out, and CHAT still gets "Bt_2".
    ++picture;
    if (isOwn() || !table().find(each)) continue;
    Object* const made = instantiate(newUI("/BtnBotProfile"), listBtnBot.get());
    if (!made) return;
    made->name = "BtnBot_" + std::to_string(each);
    made->need<Picture>().setSprite(
        loadSprite("NewUI/VX2/image/Profile/MenuLogProfile/Bt_" + std::to_string(picture)));
    // `each` is captured by value, as the loop variable is gone by the time of the click.
    made->need<Button>().setOnClick([this, each] { doActionButton(each); });
  }
}

static bool isStranger() {
  return ProfileScr::isOther() && !FriendList::gI().checkFriend(ProfileScr::gI().profile.id);
}
static bool hasHealth() { return ProfileScr::gI().profile.health.isAny(); }

static bool isElsewhere() {
  const ProfileScr& screen = ProfileScr::gI();
  const HouseScr& home = HouseScr::gI();
  // A visit is pointless only when the profile was opened from the house screen and that house
  // belongs to the person shown. In somebody else's house the button stays.
  return ProfileScr::isOther() && (screen.lastScr != &home || home.HouseOnwer != screen.profile.id);
}

// INFO has no condition, which matters: InitUI opens the tab at index 0, and so at least one has
// to be there for everybody.
static const ProfileScr::Actions actions{
    {ProfileScr::INFO, [] { ProfileScr::gI().setView(ProfileScr::DEFAULT_VIEW); }},
    {ProfileScr::HEALTH, [] { ProfileScr::gI().setView(ProfileScr::HEALTH_VIEW); }, hasHealth},
    {ProfileScr::ADD_FRIEND, [] { askForFriendship(ProfileScr::gI().profile.id); }, isStranger},
    {ProfileScr::CHAT,
     [] {
       const Profile& partner = ProfileScr::gI().profile;
       ChatScreen::gI().openChatScreenWithPlayer(partner.id, partner.name);
     },
     ProfileScr::isOther},
    // The panel stays as it is until the way there begins: it may be refused.
    {ProfileScr::VISIT,
     [] {
       ParkService::gI().askToHome(ProfileScr::gI().profile.id, visitKinds::Visit, visitKinds::Asks);
       addQuickMsg(MyTT::DaGuiXinDenThamNha);
     },
     isElsewhere},
    {ProfileScr::INVITE,
     [] {
       // Unlike a visit, an invitation closes the profile at once, as the player stays where he
       // is.
       inviteHome(ProfileScr::gI().profile.id);
       ProfileScr::gI().close();
     },
     ProfileScr::isOther}};

static const Hud::Buttons button{{MyScreen::BT_PROFILE, [] {
                                    ProfileScr& screen = ProfileScr::gI();
                                    // From this button the profile opens on its first tab, so a
                                    // wish for the inventory that an earlier request left behind
                                    // is dropped.
                                    screen.isFoodPet = screen.isChangeClothesBaby = false;
                                    if (Mirel::own()) ParkService::gI().requestProfileMirel(Mirel::own()->ID);
                                  }}};

static const MenuChar::Entries entry{{4, "hd/menuIcon/ic_40", [](Mirel& who) {
                                        // Noted now because the person may have left the map when
                                        // the answer comes. makeFigure then still has a place for
                                        // the character.
                                        ProfileScr::gI().posMirel = who.GetPosition();
                                        ParkService::gI().requestProfileMirel(who.ID);
                                      }}};

// --- The panel

void ProfileScr::setView(View shown) {
  typeView = shown;
  // The default and the health view share the frame with name and mood; the friend list and the
  // married view replace it.
  objView->setActive(shown == DEFAULT_VIEW || shown == HEALTH_VIEW);
  objDefault->setActive(shown == DEFAULT_VIEW);
  objHealth->setActive(shown == HEALTH_VIEW);
  objFriendList->setActive(shown == FRIENDLIST);
  objMarried->setActive(shown == MARRIED_VIEW);
  showIntro();
}

void ProfileScr::showPerson() {
  constexpr float kUp = 20;  // with a clan's name below
  rimgMirel->SetMirel(profile.id);
  txtName->setText(profile.name);
  txtClan->setText(profile.nameClan);
  txtClan->object().setActive(!profile.nameClan.empty());
  const float raised = profile.nameClan.empty() ? 0 : kUp;
  // Moves by the difference to the last time, as the positions in the template aren't stored. The
  // first profile with a clan moves them by 20 - 0, a second one by 20 - 20, and one without a
  // clan by 0 - 20, back to where they began.
  for (Rect* const each : {&txtName->rect(), &txtEmotion->rect(), &btnChangeEmotion.button->rect()})
    each->setAnchoredY(each->anchored().y + raised - raised_);
  raised_ = raised;
  // Sets `mood_`, which the height of the clan's name below depends on.
  SetEmotion(profile.idStatus);
  constexpr float kBelowMood = -176, kBelowName = -104;
  txtClan->rect().setAnchoredY(mood_ || isOwn() ? kBelowMood : kBelowName);
  // The pictures are numbered one lower than what CalZodiac returns.
  imgZodiac->setSprite(loadSprite("hd/ResImg/Profile/img_zodiac_" +
                                  std::to_string(CalZodiac(profile.day, profile.month) - 1)));
  // The id is captured by value, so the function doesn't depend on `profile`, which may be
  // somebody else's when it is called. An id of 0 or less gives no picture.
  imgVip->SetImage(
      [id = profile.idImgVip]() -> ImagePtr { return id > 0 ? ResGame::getImgOnNameChar(id) : nullptr; });
}

// Stores the id even if no mood belongs to it, since sendIntro sends it as it stands here.
void ProfileScr::SetEmotion(int16_t idStatus) {
  profile.idStatus = idStatus;
  mood_ = GameData::gI().emotions->getEmotionInfo(idStatus);
  txtEmotion->setText(mood_ ? mood_->name : "");
  // update() stops drawing once there is no mood, and the last picture would stay visible.
  if (!mood_) imgEmotion->setOpacity(0);
  // The player's own button stays without a mood and shows a plus to choose one; on somebody
  // else's profile it disappears.
  btnChangeEmotion.SetText(mood_ ? "" : "+");
  btnChangeEmotion.SetActive(mood_ || isOwn());
}

void ProfileScr::SetAppellation(int8_t title) {
  profile.appellation = title;
  const auto info = GameData::gI().nickNames->getNickNameInfo(title);
  danhHieu->object().setActive(info != nullptr);
  // A remark in place of the title appears just for the player, who can choose one. For others the
  // row stays empty and closeGaps takes it away.
  txtNoTitle->object().setActive(!info && isOwn());
  txtNoTitle->setText(MyTT::danhhieu);
  if (info) danhHieu->SetInfo(0, info, nullptr);
}

static std::string level(int level, int percent) {
  // Level 24 with 60 percent reads "Lv 24 + 60%".
  return "Lv " + std::to_string(level) + " + " + std::to_string(percent) + "%";
}

// The player's own are known better than when the profile came.
void ProfileScr::showGains() {
  // The values are written into `profile`, so the lines below serve both cases. Without a
  // character of the player, or for others, they show what came with the profile.
  if (const Mirel* const own = isOwn() ? Mirel::own() : nullptr) {
    const Purse& purse = Canvas::gI().purse;
    profile.money1 = purse.money1, profile.money2 = purse.money2, profile.money3 = purse.money3;
    profile.danceLevel = own->myDanceLevel, profile.dancePercent = own->myDancePercentLevel;
    profile.farmLevel = own->myFarmLevel, profile.farmPercent = own->myFarmPercentLevel;
  }
  txtDance->setText(level(profile.danceLevel, profile.dancePercent));
  txtFarm->setText(level(profile.farmLevel, profile.farmPercent));
  txtCoin->setText(ResGame::convertMoneyToString(profile.money1));
  txtGem->setText(ResGame::convertMoneyToString(profile.money2));
  txtGemKhoa->setText(ResGame::convertMoneyToString(profile.money3));
}

void ProfileScr::showWealth() {
  SetAppellation(profile.appellation);
  btnChangeDanhHieu.SetActive(isOwn());
  showGains();
  txtTrophy->setText(amountInFull(profile.numberCup));
  // The text "0" stands for no address. The parent is switched off, so that the whole row goes and
  // not just its text.
  txtAddress->object().parent()->setActive(profile.Address != "0");
  txtAddress->setText(profile.Address);
  // Comes last because it reads which of the title and the address are active.
  closeGaps();
}

// Of a title or an address that there isn't. The introduction gets the room.
void ProfileScr::closeGaps() {
  // An own profile with an address has its rows at 320, 404 and 488, the address at 572, and 1032
  // - 656 - 24 = 352 left for the introduction. Somebody else's with neither title nor address
  // begins at 236, ends at 488, and leaves 1032 - 488 - 144 = 400.
  constexpr float kRow = 84, kFirst = 320, kBelow = 24, kWithButtons = 144, kWhole = 1032;
  // The own profile keeps the row even without a title, because the remark and the button to
  // choose one stand there.
  const bool hasTitle = isOwn() || danhHieu->object().activeSelf();
  float top = kFirst - (hasTitle ? 0 : kRow);
  for (const auto& [left, right] :
       {std::pair(txtDance, txtFarm), {txtCoin, txtGem}, {txtGemKhoa, txtTrophy}}) {
    for (const Ref<Label>& each : {left, right}) each->object().parent()->rect()->setAnchoredY(-top);
    top += kRow;
  }
  Object& address = *txtAddress->object().parent();
  address.rect()->setAnchoredY(-top);
  if (address.activeSelf()) top += kRow;
  const float bottom = isOwn() ? kBelow : kWithButtons;
  objIntro->rect()->setAnchoredY(bottom);
  objIntro->rect()->setHeight(kWhole - top - bottom);
}

// --- The introduction

void ProfileScr::showIntro() {
  objBot->setActive(!isOwn());
  intro_.show(profile.sIntro, isOwn());
}

void ProfileScr::sendIntro() const {
  // Text, title and mood travel in one request, so whoever changes one of them sends the other two
  // along unchanged.
  ParkService::gI().requestEditIntroProfile(profile.sIntro, profile.appellation, profile.idStatus);
}

void ProfileScr::openPicture() {
  if (!figure) return;
  // With a picture, it is opened for anybody. Without one, the player gets to choose it from the
  // gallery, and for others there is just a notice.
  if (ProfileImageManager::gI().checkProfileImage(profile.id, ProfileImageManager::kSmall))
    EditPopup::gI().startOpenImg(profile.id);
  else if (isOwn())
    ScreenshotManager::gI().GetImageFromGallery(ScreenshotManager::T_PROFILE);
  else
    InfoPopup::gI().startOK(MyTT::chuacapnhathinhanh);
}

// --- How it feels

void ProfileScr::setHealth(Profile::Health health) {
  profile.health = std::move(health);
  // While another screen is current the news is only stored; showHealth draws it when InitUI runs
  // next.
  if (IsCurrent()) showHealth();
}

void ProfileScr::showHealth() {
  txtHealth->setText(profile.health.sTitle);
  listHealth->destroyChildren();
  for (const HealthInfo& each : profile.health.listHealth) {
    Object* const made = instantiate(newUI("/ProfileSliderInfo"), listHealth.get());
    // Without the template for a row the list stays empty.
    if (!made) return;
    made->name = "Slider_" + std::to_string(made->index());
    made->find("Text")->need<Label>().setText(each.sInfo);
    made->find("TxtPercent")->need<Label>().setText(each.value());
    made->find("Slider")->need<Slider>().setValue(each.CalPerNum());
    made->find("Icon")->need<LatePicture>().SetImage(
        [id = each.idIcon]() -> ImagePtr { return id > 0 ? IconTables::getTexturePar(id) : nullptr; });
  }
}

// Uses the longest name and text and a clan, so that the raised name and the tightest layout can
// be seen.
static const Showcase showcase("ProfileScr", [] {
  Profile somebody;
  somebody.id = 1004, somebody.name = longestName(), somebody.gender = Base::GIRL;
  somebody.parts = outfitOf(Base::GIRL);
  somebody.sIntro = longestText(
      160,
      "Collects shells, songs and bad jokes. Always late, never in a hurry. Knows the best bench for a "
      "sunset, and who bakes the best cake.");
  somebody.nameClan = longestName("Cloud Nine");
  somebody.day = 14, somebody.month = 2, somebody.appellation = 4, somebody.idStatus = 1;
  somebody.danceLevel = 24, somebody.dancePercent = 60, somebody.farmLevel = 11, somebody.farmPercent = 35;
  somebody.money1 = 128'500, somebody.money2 = 940, somebody.money3 = 60, somebody.numberCup = 312;
  somebody.health = {"How I feel", {{}, {}, {}}, {}};
  ProfileScr::gI().GetProfileMirel(std::move(somebody));
});
