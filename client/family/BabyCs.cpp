/*
 * Shows one baby in a cell and sends the player's wishes for it to the server. The controls are
 * wired once, when the cell is made; filling it can be repeated, and the handlers use the id and
 * owner kept from the last filling. Nothing is changed here on a click: the cell waits to be
 * filled again with what the server tells.
 */
#include "client/family/BabyCs.h"

#include "client/characters/Mirel.h"
#include "client/family/kinds.h"
#include "client/net/ParkService.h"
#include "client/social/ProfileScr.h"
#include "client/texts/social.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/templates/Reader.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

using namespace engine;

static const Registered<BabyCs> registered("BabyCs", {}, {"Rect"});

static const Binding<BabyCs> parts({part("TxtNameBaby", &BabyCs::txtNameBaby),
                                    part("Toggle", &BabyCs::toggle), part("BtnUpgrade", &BabyCs::btnUpgrade),
                                    part("Slider_{}", &BabyCs::sliders),
                                    part("Slider_{}/Text", &BabyCs::txtTitles),
                                    part("Slider_{}/TxtPercent", &BabyCs::txtPercents)});

void BabyCs::created() {
  parts.bind(*this, object());
  toggle->setOnChange([this](bool) { OnToggleClick(); });
  btnUpgrade.SetActionOnClick([this] {
    // The id is copied when the question is asked, so the answer still means this baby if the cell
    // is refilled or destroyed meanwhile.
    InfoPopup::gI().ask(MyTT::BanCoMuonTienHoa + name_ + "?", [id = id_] {
      ParkService::gI().requestMarriedTextProfile("", marriageKinds::Grow, id);
    });
  });
}

void BabyCs::SetInfo(const Profile::Child& child) {
  constexpr int8_t kCanEvolve = 2;
  id_ = child.IDpet;
  IDPlayer_ = child.IDPlayer;
  name_ = oneLine(child.name);
  const bool hasLevel = child.typeStatus != 0 && !child.curlevel.empty();
  txtNameBaby->setText(hasLevel ? name_ + ": " + child.curlevel : name_);
  btnUpgrade.SetActive(child.typeStatus == kCanEvolve);
  showStatus(child.listStatus);
  updateToggle();
}

void BabyCs::showStatus(const std::vector<HealthInfo>& list) {
  constexpr float kHead = 92, kRow = 48;
  // Two entries give 92 + 48 * 2 = 188. Entries beyond the three sliders are left out.
  object().rect()->setHeight(kHead + kRow * float(std::min(list.size(), sliders.size())));
  for (size_t i = 0; i < sliders.size(); ++i) {
    sliders[i]->object().setActive(i < list.size());
    if (i >= list.size()) continue;
    txtTitles[i]->setText(list[i].sInfo);
    txtPercents[i]->setText(list[i].value());
    sliders[i]->setValue(list[i].CalPerNum());
  }
}

// The server decides with whom it goes.
void BabyCs::updateToggle() {
  toggle->object().setActive(ProfileScr::isOwn());
  toggle->setOn(Mirel::own() && IDPlayer_ == Mirel::own()->ID);
}

void BabyCs::OnToggleClick() {
  // Puts the toggle back to the known state first, so on() tells how it was before the click. A
  // baby that is with the player is let go (0), one with nobody is taken along (1), and for one
  // with somebody else nothing is sent.
  updateToggle();
  const bool isWithMe = toggle->on();
  if (IDPlayer_ == 0 || isWithMe) ParkService::gI().requestMarriedChangeBaby(id_, isWithMe ? 0 : 1);
}
