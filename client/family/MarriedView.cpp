/*
 * Fills the marriage tab from the open profile and keeps it up to date with news from the server.
 * News is written into the profile first and drawn only if the tab is showing, so a later show()
 * finds it there. The cells of the babies follow the order of listChild, which is how a changed
 * child finds its cell. The models in the world are left to Family, which is told to show them
 * with the tab and to hide them when the view is given back. Everything that takes news relies on
 * the profile having a marriage.
 */
#include "client/family/MarriedView.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/NickNameTable.h"
#include "client/family/Family.h"
#include "client/family/kinds.h"
#include "client/net/ParkService.h"
#include "client/social/EditPopup.h"
#include "client/social/MirelPicture.h"
#include "client/social/ProfileScr.h"
#include "client/texts/social.h"
#include "client/ui/Showcase.h"
#include "client/ui/longest.h"
#include "client/ui/parts/ObjTitleCs.h"
#include "engine/text/letters.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"

using namespace engine;

// Adjacent literals are joined, so TOP "Slider" becomes one path below the top part of the tab.
#define TOP "MarriedView/BgMarried/Top/"
#define INFO "MarriedView/BgMarried/BgBot/ScrollView/Content/Info/"
static const Binding<MarriedView> parts(
    {"NewUI/Prefabs/VX2/Scrs/ProfileScr"},
    {part(TOP "Heart", &MarriedView::heart), part(TOP "ObjName1", &MarriedView::one),
     part(TOP "ObjName2", &MarriedView::other),
     part("MarriedView/BgMarried/BgBot/ScrollView/Content/Info", &MarriedView::info),
     part(TOP "ObjName1/Bg/Text", &MarriedView::txtName1),
     part(TOP "ObjName2/Bg/Text", &MarriedView::txtName2),
     part(TOP "ObjName1/Mirel1/Mask/Mirel", &MarriedView::mirel1),
     part(TOP "ObjName2/Mirel2/Mask/Mirel", &MarriedView::mirel2), part(TOP "TxtDate", &MarriedView::txtDate),
     part(TOP "Slider", &MarriedView::slider), part(TOP "Slider/TxtPercent", &MarriedView::txtLevel),
     part("MarriedView/BgMarried/BgBot/ScrollView/Content", &MarriedView::content),
     part(INFO "BtnChangeDanhHieu", &MarriedView::btnChangeTitle), part(INFO "DanhHieu1", &MarriedView::ring),
     part(INFO "DanhHieu2", &MarriedView::title),
     part(INFO "GioiThieu/BtnChangeInfo", &MarriedView::btnChangeText),
     part(INFO "GioiThieu/TextMesh", &MarriedView::txtText),
     part(INFO "GioiThieu/InputField", &MarriedView::inputText)});
#undef TOP
#undef INFO

static Profile& profile() { return ProfileScr::gI().profile; }

// The last function answers whether there is a marriage, which show() relies on.
static const ProfileScr::Actions tab{{ProfileScr::MARRIAGE,
                                      [] {
                                        ProfileScr::gI().setView(ProfileScr::MARRIED_VIEW);
                                        MarriedView::gI().show();
                                      },
                                      [] { return profile().marriage.has_value(); }}};

void MarriedView::bind() {
  Object* const screen = ProfileScr::gI().objScreen.get();
  // A bound content is the sign that this was done before, so the handlers are set once and not at
  // each show().
  if (content || !screen) return;
  parts.bind(*this, *screen);
  btnChangeTitle.SetActionOnClick([] { EditPopup::gI().startSelectTitle(EditPopup::MARRIAGE); });
  text_.begin(*txtText, *inputText, btnChangeText, MyTT::aboutCouple, [](const std::string& text) {
    ParkService::gI().requestMarriedTextProfile(text, marriageKinds::Note, 0);
  });
}

bool MarriedView::isShown() const {
  return ProfileScr::gI().typeView == ProfileScr::MARRIED_VIEW && profile().marriage;
}

void MarriedView::show() {
  bind();
  const Profile::Marriage& marriage = *profile().marriage;
  txtName1->setText(oneLine(profile().name));
  txtName2->setText(oneLine(marriage.nameMarriedPlayer));
  mirel1->SetMirel(profile().id);
  mirel2->SetMirel(marriage.idMarriedPlayer);
  txtDate->setText(marriage.firstDay);
  txtLevel->setText(marriage.textLevel);
  slider->setValue(marriage.percentLevel);
  text_.show(marriage.utfTitlecouple, ProfileScr::isOwn());
  SetMarryAppellation();
  MakeListBaby();
  // For a profile that is alone, all that concerns two is hidden and the one picture moves to the
  // middle, from 36 to 270. The babies stay listed.
  const std::initializer_list<Object*> ofCouple{heart.get(), other.get(), info.get(), &txtDate->object(),
                                                &slider->object()};
  for (Object* const each : ofCouple) each->setActive(!profile().isAlone());
  constexpr float kLeft = 36, kMiddle = 270;
  one->rect()->setAnchoredX(profile().isAlone() ? kMiddle : kLeft);

  Family::gI().showHideModelMarry(true);
  // Ties the hiding to the view, so leaving the tab ends the pose without a call from here.
  ProfileScr::gI().ofView.onReturn([] { Family::gI().showHideModelMarry(false); });
}

void MarriedView::SetMarryAppellation() {
  const Profile::Marriage& marriage = *profile().marriage;
  // The id is copied into the function, so asking for the picture later doesn't depend on the
  // marriage, which end() may have removed.
  ring->SetImage(
      [id = marriage.idImgRing]() -> ImagePtr { return id != 0 ? IconTables::getTexturePar(id) : nullptr; });
  btnChangeTitle.SetActive(marriage.idImgAppellation != 0 && ProfileScr::isOwn());
  title->object().setActive(marriage.idImgAppellation != 0);
  constexpr float kText = 206, kTitle = 124;
  // 206 for the text alone, 330 as soon as there is a ring or a title.
  info->rect()->setHeight(marriage.idImgAppellation != 0 || marriage.idImgRing != 0 ? kText + kTitle : kText);
  // This info is that of the title and hides the member of the same name, whose height was set
  // just above.
  if (auto info = GameData::gI().nickNames->getNickNameInfo(marriage.idImgAppellation))
    title->SetInfo(0, std::move(info), nullptr);
}

// Builds all cells anew. Cell and child must have the same index, since refresh() counts on it; if
// a cell can't be made, the list ends there and later children have none.
void MarriedView::MakeListBaby() {
  for (const auto& each : listBaby_)
    if (each) each->object().destroy();
  listBaby_.clear();
  for (const Profile::Child& child : profile().marriage->listChild) {
    Object* const cell = instantiate(newUI("/Baby"), content.get());
    if (!cell) return;
    cell->name = "Baby: " + std::to_string(listBaby_.size());
    listBaby_.push_back(cell->need<BabyCs>());
    listBaby_.back()->SetInfo(child);
  }
}

// --- News of the couple

void MarriedView::setText(std::string text) {
  // Stored even if the tab isn't showing, so that the next show() has the new text.
  profile().marriage->utfTitlecouple = std::move(text);
  if (isShown()) text_.change(profile().marriage->utfTitlecouple, ProfileScr::isOwn());
}

void MarriedView::setTitle(int16_t title, int16_t ring) {
  profile().marriage->idImgAppellation = title;
  profile().marriage->idImgRing = ring;
  if (isShown()) SetMarryAppellation();
}

void MarriedView::refresh(const Profile::Child& child) {
  // The index comes from the address, so child must be the element of listChild itself and not a
  // copy: the third one gives 2. The check of the size covers children without a cell.
  const auto index = size_t(&child - profile().marriage->listChild.data());
  if (isShown() && index < listBaby_.size() && listBaby_[index]) listBaby_[index]->SetInfo(child);
}

void MarriedView::ChangeBaby(int16_t id, int32_t player) {
  auto& all = profile().marriage->listChild;
  const auto child = std::ranges::find(all, id, &Profile::Child::IDpet);
  // A baby that isn't in the list is passed over.
  if (child == all.end()) return;
  child->IDPlayer = player;
  refresh(*child);
  Family::gI().ChangeBaby(*child);
}

void MarriedView::evolve(Profile::Child told) {
  auto& all = profile().marriage->listChild;
  auto child = std::ranges::find(all, told.IDpet, &Profile::Child::IDpet);
  const bool isNew = child == all.end();
  // Growing the list may move all children, so the iterator is taken anew and earlier references
  // to them are no longer valid. Family is not affected, as it goes by the id.
  if (isNew) child = all.emplace(all.end());
  *child = std::move(told);
  Family::gI().evolve(*child);
  // A new child has no cell yet, so the whole list is rebuilt; for a known one its cell is enough.
  if (isNew && isShown())
    MakeListBaby();
  else
    refresh(*child);
}

void MarriedView::end() {
  // Has to come before clear(): hiding the couple puts the player back into the standing pose, but
  // does nothing once clear() has reset isShown_. The marriage goes after that, and the tabs are
  // set up last, when the profile no longer has one.
  ProfileScr::gI().ofView.giveBack();
  Family::gI().clear();
  profile().marriage.reset();
  ProfileScr::gI().InitUI();
}

// Level and health counts are the same in all sample bars; only name, kind and percentage differ.
static HealthInfo bar(const std::string& name, int8_t type, int8_t percent) {
  HealthInfo bar;
  bar.sInfo = name, bar.type = type, bar.percentHealth = percent;
  bar.lvl = 3, bar.curHealth = 2, bar.maxHealth = 3;
  return bar;
}

// In what they have married in.
static const std::vector<WornPart> kBride{{10, {}}, {412, {}}, {493, {}}, {475, {}}, {506, {}}},
    kGroom{{1, {}}, {341, {}}, {483, {}}, {465, {}}};

// Builds a couple with one baby and opens the tab as a press on its button would. The status 2 of
// the baby makes the button to evolve it visible, and the long name and text show whether they
// fit.
static const Showcase showcase("MarriedView", [] {
  Profile somebody;
  somebody.id = 1004, somebody.name = "Thảo Vy", somebody.gender = Base::GIRL;
  somebody.parts = kBride;
  auto& marriage = *(somebody.marriage = Profile::Marriage());
  marriage.idMarriedPlayer = 1000, marriage.nameMarriedPlayer = longestName();
  marriage.sexMarriedPlayer = Base::BOY, marriage.parts = kGroom, marriage.coupleAction = 148;
  marriage.firstDay = "14.02.2026", marriage.textLevel = "Love level 3", marriage.percentLevel = 40;
  marriage.idImgRing = 4901, marriage.idImgAppellation = 12;
  marriage.utfTitlecouple =
      longestText(160, "We met at the bus stop, in the rain. Both of us had missed the bus.");
  Profile::Child& child = marriage.listChild.emplace_back();
  child.IDpet = 1, child.IDinfo = 22, child.name = "Bean", child.typeStatus = 2;
  child.curlevel = MyTT::levelOfBaby + "3 + 66%";
  child.listStatus = {bar("Level", HealthInfo::LEVEL, 66), bar("Games", HealthInfo::OF_MOST, 0),
                      bar("Mood", HealthInfo::PERCENT, 70)};
  // The references to marriage and child point into this profile, so all filling is done before it
  // is moved away.
  ProfileScr::gI().GetProfileMirel(std::move(somebody));
  ProfileScr::gI().markTab(ProfileScr::MARRIAGE);
  ProfileScr::gI().doActionButton(ProfileScr::MARRIAGE);
});
