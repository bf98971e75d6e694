/*
 * Shows the boards of a room as a grid of cells and sends the player to the one he taps. The
 * server's list arrives as Boards, whose apply hands it to start; start builds the cells anew, and
 * a cell's button calls click with its index. That index is the board's number throughout: it is
 * shown, compared with the current board and sent to the server.
 */
#include "client/world/SelectSection.h"

#include <algorithm>
#include <vector>

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/texts/buttons.h"
#include "client/texts/places.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "client/ui/templates.h"
#include "client/world/GameScr.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Theme.h"

using namespace engine;

static const Window<SelectSection> window("/Vok/ZoneScr",
                                          {part("Bg/KhuvucUI", &SelectSection::KhuvucUI),
                                           part("Bg/Key", &SelectSection::txtKey),
                                           part("Bg/ScrollViewZone/Content", &SelectSection::Content),
                                           part("Bg/BgBot/HuyBtn", &SelectSection::HuyBtn)});

void SelectSection::SetNewUI() {
  if (!build(window, Main::gI().panelDialog.get())) return;
  const auto leave = [this] { OutsidePanelClick(objPopup, Beside::Popup); };
  objPopup->need<Button>().setOnClick(leave);
  HuyBtn.SetActionOnClick(leave);
}

void SelectSection::start(std::span<const Status> boards) {
  constexpr int kInRow = 6;
  constexpr float kWidth = 130, kHeight = 108;
  if (!objPopup) return;
  Canvas::gI().isPointerClick = false;
  KhuvucUI->setText(toUpper(MyTT::khuvuc));
  HuyBtn.SetText(MyTT::huybo);
  txtKey->setText(MyTT::boardsKey);
  // The popup is a single one and is filled again at each start, so the cells of the last list
  // have to go first.
  Content->destroyChildren();
  for (int i = 0; i < int(boards.size()); ++i) {
    Object* const cell = instantiate(newUI("/ObjZone"), Content.get());
    if (!cell) return;
    cell->name = "ObjZone" + std::to_string(i);
    const int inRow =
        std::min(int(boards.size()) - i / kInRow * kInRow, kInRow);  // a short one in the middle
    // With 8 boards, the last row has 2. Cell 7 is the second of them: x = 130 * (1 + (6 - 2) / 2)
    // = 390 and y = -108. The division by 2 is in floats, so an odd gap shifts the row by half a
    // cell.
    cell->rect()->setAnchored(
        {kWidth * (float(i % kInRow) + float(kInRow - inRow) / 2), -kHeight * float(i / kInRow)});
    cell->find("Plate")->need<Picture>().setSprite(
        loadSprite("NewUI/VX2/image/Zone/Zone_" + std::to_string(boards[size_t(i)])));
    auto& number = cell->find("numberTxt")->need<Label>();
    number.setText(std::to_string(i));
    number.setColor(boards[size_t(i)] == MEDIUM ? rgb(0x5a3600) : theme::kPaper);
    cell->find("Here")->setActive(i == GameScr::gI().boardID);
    cell->need<Button>().setOnClick([this, i] { click(i); });
  }
  // Rounds up to whole rows: 8 boards give (8 + 5) / 6 = 2 rows, a height of 216.
  Content->rect()->setHeight(kHeight * float((boards.size() + kInRow - 1) / kInRow));
  Content->parent()->need<ScrollView>().scrollTo(Vec2(0));
  show();
}

// Joins the same room again with another board, at the place where the own character stands, or at
// zero without one. The inner braces end touch right after the join is sent, before the popup
// closes.
void SelectSection::click(int board) {
  GameScr& world = GameScr::gI();
  world.isChangeArea = true;
  const auto& own = Canvas::gI().mirel;
  {
    const TouchCheck touch;
    ParkService::gI().doJoin(world.roomID, board, own ? own->GetPosition() : Vec3(0));
  }
  OutsidePanelClick(objPopup, Beside::Popup);
}

namespace {

struct Boards {
  explicit Boards(myReader& in) {
    constexpr int kBest = 2;
    // The message counts the other way round than Status: 2 becomes GOOD, 1 MEDIUM and 0 FULL, and
    // what lies outside is clamped to the nearer end. A count of 0 or less reads nothing more and
    // gives an empty list.
    for (int left = in.ReadSByte(); left > 0; --left)
      all.push_back(SelectSection::Status(std::clamp(kBest - in.ReadSByte(), 0, kBest)));
  }
  void apply() const { SelectSection::gI().start(all); }
  std::vector<SelectSection::Status> all;
};

const ParkMessageHandler::Rows rows{{Cmd_Message::CHANGE_AREA, reads<Boards>}};

using enum SelectSection::Status;
const Showcase showcase("SelectSection", [] {
  const SelectSection::Status some[]{GOOD, GOOD, MEDIUM, FULL, GOOD,   MEDIUM,
                                     GOOD, GOOD, FULL,   GOOD, MEDIUM, GOOD};
  SelectSection::gI().start(some);
});

}  // namespace
