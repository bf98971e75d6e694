/*
 * Gives a template's clan page its captions and the operations its buttons call. The static
 * registration lists the operations by name, and created() binds the labels, the popup and the
 * search field before it writes the captions. A donation is built up in Coinval and Gemval and
 * goes out only when the popup is agreed to. The other buttons mostly turn into one clan request
 * through send(), with ClanScr supplying the clan in focus and the length of the ranking.
 */
#include "client/social/Clancontroller.h"

#include "client/base/amounts.h"
#include "client/net/GlobalService.h"
#include "client/social/ClanScr.h"
#include "client/social/kinds.h"
#include "client/texts/buttons.h"
#include "client/texts/captions.h"
#include "client/texts/clans.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/text/letters.h"
#include "engine/ui/InputField.h"

using namespace engine;

// The operation's name is the method's own spelling, so renaming a method also changes the name it
// is registered under.
#define CLICK(name) operation(#name, &Clancontroller::name)
static const Registered<Clancontroller> registered(
    "Clancontroller",
    {CLICK(addCoin_click), CLICK(subCoin_click), CLICK(addGem_click), CLICK(subGem_click),
     CLICK(DonatePopup_click), CLICK(HuyDonatePopup_click), CLICK(DongYDonatePopup_click),
     CLICK(SearchBtnRank_click), CLICK(CreateClan_click), CLICK(JoinFam_Click), CLICK(DaleteFam_Click),
     CLICK(LeaveFam_Click), CLICK(ManageFam_Click), CLICK(Task_Click), CLICK(Back_click)},
    {"Rect"});
#undef CLICK

static const Binding<Clancontroller> parts({part("PopupDonate", &Clancontroller::popupDonate),
                                            part("PopupDonate/Coin", &Clancontroller::txtCoin),
                                            part("PopupDonate/Gem", &Clancontroller::txtGem),
                                            part("Search", &Clancontroller::inputSearch)});

void Clancontroller::created() {
  parts.bind(*this, object());
  const std::string captions[]{
      MyTT::myClan,   MyTT::myClan,     MyTT::rankClan,         MyTT::rankClan,     MyTT::chuataoclan,
      MyTT::tao,      MyTT::searchClan, MyTT::clanName,         MyTT::clanName,     MyTT::chuClan,
      MyTT::chuClan,  MyTT::thanhvien,  MyTT::thanhvien,        MyTT::thongbaoclan, MyTT::thongbaoclan,
      MyTT::donggop,  MyTT::quanly,     MyTT::nhiemvu,          MyTT::huyclan,      MyTT::roiclan,
      MyTT::joinClan, MyTT::clanName,   toUpper(MyTT::donggop), MyTT::agree,        MyTT::huybo};
  // The position in the array is the number in the child's name, so a caption put in the middle
  // would shift those after it. Children that the template lacks are skipped.
  for (size_t i = 0; i < std::size(captions); ++i)
    if (Object* const found = object().find("Caption_" + std::to_string(i)))
      found->need<Label>().setText(captions[i]);
}

// The amount is Coinval or Gemval itself, changed in place, so both labels are written without
// asking which one it was.
void Clancontroller::change(int32_t& amount, int32_t by) {
  amount += by;
  txtCoin->setText(amountInFull(Coinval));
  txtGem->setText(amountInFull(Gemval));
}

void Clancontroller::showDonation(bool isShown) { popupDonate->setActive(isShown); }

// Coins and gems go as two requests, each with 0 for the other: 30 coins and 10 gems are sent as
// (30, 0), then (0, 10).
void Clancontroller::DongYDonatePopup_click() {
  showDonation(false);
  GlobalService::gI().addMoneyToClan(clanKinds::Give, Coinval, 0);
  GlobalService::gI().addMoneyToClan(clanKinds::Give, 0, Gemval);
}

static void send(int kind, int clan = 0, int start = 0) {
  GlobalService::gI().requestClan(kind, 0, clan, start);
}

// The length is read after sortKeyWord(), so the start counts the list as that call leaves it:
// with 20 clans there, it is 20.
void Clancontroller::SearchBtnRank_click() {
  ClanScr& screen = ClanScr::gI();
  screen.sortKeyWord(inputSearch->text());
  send(2, 0, int(screen.ranking.listClan.size()));
}

void Clancontroller::CreateClan_click() { send(0); }
void Clancontroller::JoinFam_Click() { send(5, ClanScr::gI().clanFocus.idClan); }
void Clancontroller::DaleteFam_Click() { send(9); }
void Clancontroller::LeaveFam_Click() { send(6); }
void Clancontroller::ManageFam_Click() { send(3); }
void Clancontroller::Task_Click() { GlobalService::gI().getQuest(questKinds::All, 0, 0); }

void Clancontroller::Back_click() { ClanScr::gI().backToLast(); }
