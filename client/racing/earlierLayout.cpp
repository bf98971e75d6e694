/*
 * Ties the templates of the race room list and of the window for a new room to their classes. Most
 * fields and operations are those of the base classes, registered for the derived type; the list
 * adds practice and its own quick play. Once created, it also wires the two buttons that open the
 * search and login panels.
 */
#include "client/racing/earlierLayout.h"

#include "client/racing/RaceScr.h"
#include "client/racing/RaceService.h"
#include "client/texts/racing.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Button.h"

using namespace engine;

static const Registered<RaceFindRoomController> list(
    "RaceFindRoomController",
    {field("quickPlay", &FindRoomCotroller::quickPlay), field("createRoom", &FindRoomCotroller::createRoom),
     field("practice", &RaceFindRoomController::practice),
     field("acceptSearch", &FindRoomCotroller::acceptSearch),
     field("acceptLogin", &FindRoomCotroller::acceptLogin), field("number", &FindRoomCotroller::number),
     field("password", &FindRoomCotroller::password), operation("back_Click", &FindRoomCotroller::back_Click),
     operation("CREATEROOM", &FindRoomCotroller::CREATEROOM),
     operation("QUICKPLAY", &RaceFindRoomController::QUICKPLAY),
     operation("PRACTICE", &RaceFindRoomController::PRACTICE)});
static const Registered<RaceCreateRoomSrc> window("RaceCreateRoomSrc",
                                                  {operation("end", &CreateRoomSrc::end)});

void RaceFindRoomController::created() {
  FindRoomCotroller::created();
  // The practice button may be missing from a template.
  if (practice) practice->setText(MyTT::pratice);
  opens("Bg/BGbottom/SearchBtn", "SearchRoomScr");
  opens("Bg/BGbottom/SortBtn", "LoginRoomScr");
}

// With empty fields. A tap beside the panel closes it.
void RaceFindRoomController::opens(const char* button, const char* panel) {
  Object *const key = object().find(button), *const found = object().find(panel);
  // Without the button or the panel nothing is wired, and the rest of the screen still works.
  if (!key || !found) return;
  // The panel is itself the button here, so a tap on it is what gets checked for being beside the
  // popup.
  found->need<Button>().setOnClick([panel = Ref(found)] { OutsidePanelClick(panel, Beside::Popup); });
  key->need<Button>().setOnClick([panel = Ref(found)] {
    // Cleared before it is shown, so a number or password typed earlier does not come back.
    panel->visit([](Object& each) {
      if (auto* const field = each.get<InputField>()) field->setText("");
    });
    panel->setActive(true);
  });
}

void RaceFindRoomController::QUICKPLAY() { RaceService::gI().doQuickPlayRace(); }
// Practice goes straight to the race screen, while quick play goes through RaceService.
void RaceFindRoomController::PRACTICE() { RaceScr::gI().OnClickPractice(); }
