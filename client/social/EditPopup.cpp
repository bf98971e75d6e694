/*
 * Runs one popup in two modes, a large picture of a player or a list of titles to choose from.
 * startOpenImg() and startSelectTitle() store the mode and its subject, then show the popup, and
 * InitUI() lays it out from those fields. In picture mode update() keeps the frame fitted to the
 * picture. In title mode a click on a row closes the popup and sends the choice, by one way for
 * the couple and another for the player.
 */
#include "client/social/EditPopup.h"

#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/NickNameTable.h"
#include "client/family/kinds.h"
#include "client/media/ScreenshotManager.h"
#include "client/net/ParkService.h"
#include "client/social/MirelPicture.h"
#include "client/social/ProfileImageManager.h"
#include "client/social/ProfileScr.h"
#include "client/social/questions.h"
#include "client/texts/social.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/ObjTitleCs.h"
#include "engine/ui/Button.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

// Bg/ScrollView is bound twice: as an object to switch on and off, and as the list to fill.
static const Window<EditPopup> window(
    "/Popups/EditPopup",
    {part("Bg", &EditPopup::rtBg), part("Bg/ScrollView", &EditPopup::goScroll),
     part("Bg/ScrollView", &EditPopup::tabContent), part("Bg/Type2", &EditPopup::goType2),
     part("Bg/Type2/RawImage", &EditPopup::rimg), part("Bg/Type2/BtnScreenShot", &EditPopup::btnScreenShot),
     part("Bg/Type2/BtnReport", &EditPopup::btnReport), part("Bg/Head", &EditPopup::rtHead)});

void EditPopup::SetNewUI() {
  if (!build(window)) return;
  btnScreenShot.SetActionOnClick([this] {
    end();
    ScreenshotManager::gI().GetImageFromGallery(ScreenshotManager::T_PROFILE);
  });
  // The id is read at the click, not here, so this one handler serves whichever picture was opened
  // last.
  btnReport.SetActionOnClick([this] {
    end();
    startReportBadImg(MyTT::reporthinhanhxau, idMirel_);
  });
}

// The fields are set before show() because InitUI() chooses the layout from them.
void EditPopup::startOpenImg(int32_t id) {
  isPicture_ = true;
  idMirel_ = id;
  show();
}

void EditPopup::startSelectTitle(int8_t type) {
  isPicture_ = false;
  typeTitle_ = type;
  show();
}

void EditPopup::InitUI() {
  goType2->setActive(isPicture_);
  goScroll->setActive(!isPicture_);
  setTitle(isPicture_ ? "" : MyTT::chooseTitle);
  rtHead->rect()->setAnchored(Vec2(isPicture_ ? 28 : 0));  // its button lies on the corner
  if (!isPicture_) return showTitles();
  // While there is no own player, each picture counts as somebody else's and gets the report
  // button.
  const bool isOwn = Mirel::own() && Mirel::own()->ID == idMirel_;
  btnScreenShot.SetActive(isOwn);
  btnReport.SetActive(!isOwn);
  rimg->SetMirel(idMirel_, ProfileImageManager::kBig);
  fitPicture();
}

// Fitted again on each update, as hasPicture() may change its answer while the popup is open.
void EditPopup::update() {
  if (isPicture_) fitPicture();
}

// The background is 50 larger than the picture: 768 gives 818, and without a picture 490 gives
// 540.
void EditPopup::fitPicture() {
  constexpr float kSide = 768, kDefaultSide = 490, kAround = 50;
  const float side = rimg->hasPicture() ? kSide : kDefaultSide;
  rimg->object().rect()->setSize(Vec2(side));
  rtBg->rect()->setSize(Vec2(side + kAround));
}

// --- Titles

static std::vector<std::shared_ptr<NickNameInfo>> ownTitles(int8_t type) {
  // Stays empty without an own player. Ids that the title table doesn't know are left out, so the
  // list can be shorter than the player's ids.
  std::vector<std::shared_ptr<NickNameInfo>> titles;
  const Mirel* const own = Mirel::own();
  if (!own) return titles;
  for (const int8_t id : type == EditPopup::MARRIAGE ? own->idTitleMarry : own->idTitle)
    if (auto title = GameData::gI().nickNames->getNickNameInfo(id)) titles.push_back(std::move(title));
  return titles;
}

void EditPopup::showTitles() {
  rtBg->rect()->setSize({700, 800});
  const Profile& profile = ProfileScr::gI().profile;
  // Without a marriage the id is -1, so a row is marked only if a title has that ID.
  const int ofCouple = profile.marriage ? profile.marriage->idImgAppellation : -1;
  const int inUse = typeTitle_ == MARRIAGE ? ofCouple : profile.appellation;
  const auto fill = [this, inUse](Object& cell, const std::shared_ptr<NickNameInfo>& title, int row) {
    cell.need<Picture>().setStyle(title->ID == inUse ? "cell.selected" : "cell");
    cell.find("Title")->need<ObjTitleCs>().SetInfo(row, title, {});
    // The id is copied into the handler, which therefore needs neither the cell nor the list of
    // titles later on.
    cell.need<Button>().setOnClick([this, id = title->ID] { Title_Click(id); });
  };
  tabContent->show(ownTitles(typeTitle_), &NickNameInfo::ID, fill);
  tabContent->scrollToRow(0);
}

// The couple's title goes out as a request of its own. The player's is put into the profile first,
// because sendIntro() is handed no id.
void EditPopup::Title_Click(int8_t id) {
  end();
  if (typeTitle_ == MARRIAGE)
    return ParkService::gI().requestMarriedTextProfile("", marriageKinds::Title, id);
  ProfileScr::gI().SetAppellation(id);
  ProfileScr::gI().sendIntro();
}

static const Showcase showcases[]{{"EditPopup",
                                   [] {
                                     // Takes the first owned title as the one in use, so that the
                                     // list has a marked row to show.
                                     const Mirel* const own = Mirel::own();
                                     if (own && !own->idTitle.empty())
                                       ProfileScr::gI().profile.appellation = own->idTitle.front();
                                     EditPopup::gI().startSelectTitle(EditPopup::PROFILE);
                                   }},
                                  {"EditPopup.picture", [] {
                                     ProfileImageManager::gI().genders[1002] = Base::GIRL;
                                     EditPopup::gI().startOpenImg(1002);
                                   }}};
