/*
 * Shows the friends in the profile screen, with search, invitation, chat and removal. Opening the
 * tab asks the server for the list and meanwhile shows the one already known; the answer arrives
 * through onNewList(). The view draws from shown_, its own copy of FriendList's list, so a change
 * to one has to be carried to the other. MakeListFriend() redraws after a change of list or
 * selection, and fill() sets up one cell from the selection and the editing mode.
 */
#include "client/social/FriendsView.h"

#include <algorithm>

#include "client/base/Res.h"
#include "client/characters/Mirel.h"
#include "client/chat/ChatScreen.h"
#include "client/data/GameData.h"
#include "client/data/tables/EmotionTable.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/social/EditPopup.h"
#include "client/social/MirelPicture.h"
#include "client/social/ProfileImageManager.h"
#include "client/social/ProfileScr.h"
#include "client/social/outfits.h"
#include "client/social/questions.h"
#include "client/texts/captions.h"
#include "client/texts/social.h"
#include "client/ui/Showcase.h"
#include "client/ui/longest.h"
#include "client/ui/parts/onSwitch.h"
#include "client/ui/parts/showList.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Binding<FriendsView> parts({"NewUI/Prefabs/VX2/Scrs/ProfileScr"},
                                        {part("FriendList/ScrollListFriend", &FriendsView::list),
                                         part("FriendList/Bot/InputField", &FriendsView::input),
                                         part("FriendList/Bot/BtnSearch", &FriendsView::btnSearch),
                                         part("FriendList/Bot/BtnInvite", &FriendsView::btnInvite),
                                         part("FriendList/Bot/BtnEditFriend", &FriendsView::btnEditFriend)});

static const ProfileScr::Actions tab{{ProfileScr::FRIENDS,
                                      [] {
                                        ParkService::gI().requestFriendList();
                                        ProfileScr::gI().setView(ProfileScr::FRIENDLIST);
                                        FriendsView::gI().show();
                                      },
                                      ProfileScr::isOwn}};

// Does its work once: a list that is set means the parts are bound. Before the screen's object
// exists it returns with nothing bound, so a later call can still do it.
void FriendsView::bind() {
  Object* const screen = ProfileScr::gI().objScreen.get();
  if (list || !screen) return;
  parts.bind(*this, *screen);
  btnSearch.SetActionOnClick([this] { GlobalService::gI().searchFriend(input->text()); });
  btnInvite.SetActionOnClick([this] { inviteHome(selected_); });
  onSwitch(btnEditFriend, [this] { editFriends(); });
}

// Starts afresh, with no text, selection or editing. The profile screen has to exist by now, since
// the parts that bind() fills are used right after it.
void FriendsView::show() {
  bind();
  input->setText("");
  input->setPlaceholder(MyTT::TimBan);
  btnInvite.SetText(MyTT::invite);
  shown_ = FriendList::gI().friendList;
  selected_ = 0;
  isEditing_ = false;
  MakeListFriend();
  list->scrollToRow(0);
}

// Until the view has been bound there is nothing to redraw, and show() will copy the list itself.
// Selection, editing mode and search text are kept, unlike in show().
void FriendsView::onNewList() {
  if (!list) return;
  shown_ = FriendList::gI().friendList;
  MakeListFriend();
}

void FriendsView::MakeListFriend() {
  // The invitation needs a selected friend who is still in the list. It goes away when that friend
  // is removed or missing from a new list, though selected_ keeps the id.
  btnInvite.SetActive(std::ranges::count(shown_, selected_, &Friend::id) > 0);
  showList(
      *list, shown_, &Friend::id, [this](Object& cell, const Friend& one) { fill(cell, one); },
      MyTT::emptyFriends);
}

// The friends stay the same and only the buttons in the cells change, so a refresh is enough.
void FriendsView::editFriends() {
  isEditing_ = !isEditing_;
  list->refresh();
}

// Offline comes before sex, so an offline friend is grey whatever the sex. The parts are given
// from 0 to 255 and divided: 133 becomes about 0.52.
static Color backgroundOf(const Friend& one) {
  const Vec3 color = !one.isOnline          ? Vec3(133)
                     : one.sex == Base::BOY ? Vec3(50, 171, 228)
                                            : Vec3(255, 118, 193);
  return {color / 255.f, 1};
}

// Cells are used again for other friends, so each state is set both ways, on and off, and each
// handler is replaced. Otherwise a cell would keep what its last friend left.
void FriendsView::fill(Object& cell, const Friend& one) {
  cell.find("Unfocus")->setActive(one.id != selected_);
  cell.find("Focus")->setActive(one.id == selected_);
  // Redraws the whole list, because the cell that had the focus must lose it and the invitation
  // button depends on the selection.
  cell.need<Button>().setOnClick([this, id = one.id] {
    selected_ = id;
    MakeListFriend();
  });
  auto& name = cell.find("TxtName")->need<Label>();
  name.setText(oneLine(one.name));
  name.setColor(Res::hexToColor(one.isOnline ? "0x12855A" : "0x0A6EAA"));
  cell.find("TxtOnline")->setActive(one.isOnline);
  // A status without an entry in the table clears the text.
  const auto mood = GameData::gI().emotions->getEmotionInfo(one.status);
  cell.find("TxtEmotion")->need<Label>().setText(mood ? mood->name : "");
  Object& picture = *cell.find("BtnMirel");
  picture.need<Picture>().setColor(backgroundOf(one));
  picture.need<Button>().setOnClick([id = one.id] { EditPopup::gI().startOpenImg(id); });
  picture.find("Mask/Mirel")->need<MirelPicture>().SetMirel(one.id);
  // Chat and removal are alternatives: the editing mode decides which of the two is active.
  Object &chat = *cell.find("BtnChat"), &remove = *cell.find("BtnDelete");
  chat.setActive(!isEditing_);
  remove.setActive(isEditing_);
  chat.need<Button>().setOnClick(
      [id = one.id, name = one.name] { ChatScreen::gI().openChatScreenWithPlayer(id, name); });
  // Takes a copy of the friend, as shown_ may be replaced before the click.
  remove.need<Button>().setOnClick([this, one] { DeleteFriend(one); });
}

// By the id: another list may have come before the answer.
void FriendsView::DeleteFriend(const Friend& one) {
  InfoPopup::gI().ask(MyTT::bancomuonxoa + " " + one.name + " " + MyTT::rakhoidanhsach, [this, id = one.id] {
    const auto isThat = [id](const Friend& each) { return each.id == id; };
    // The friend is taken out here at once, without waiting for an answer from the server. Both
    // lists must lose the entry: left in shown_ it would stay visible, left in FriendList
    // checkFriend() would still find it.
    ParkService::gI().removeFriend(id);
    std::erase_if(FriendList::gI().friendList, isThat);
    ProfileImageManager::gI().forget(id);
    std::erase_if(shown_, isThat);
    MakeListFriend();
  });
}

// Sets the tab and the view by hand instead of running the tab's action, which would also ask the
// server for the list, and the answer would replace these samples. They cover both sexes, online
// and offline, and a very long name.
static const Showcase showcase("ProfileScr.friends", [] {
  Profile shown;
  if (const Mirel* const own = Mirel::own()) shown.id = own->ID, shown.gender = own->gender;
  shown.parts = outfitOf(shown.gender);
  ProfileScr::gI().GetProfileMirel(std::move(shown));
  FriendList::gI().friendList = {{1014, longestName(), Base::GIRL, true, 1},
                                 {1015, "Nam", Base::BOY, true, 4},
                                 {1016, "Hoa", Base::GIRL, false, 2},
                                 {1017, "Khoa", Base::BOY, false, 0}};
  ProfileScr::gI().markTab(ProfileScr::FRIENDS);
  ProfileScr::gI().setView(ProfileScr::FRIENDLIST);
  FriendsView::gI().show();
});
