/*
 * Writes the title of a window's card and passes a tap on its cross to the button around the head.
 */
#include "client/ui/parts/CardHead.h"

#include "engine/templates/Reader.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Registered<CardHead> registered("CardHead",
                                             {operation("BtnClose_Click", &CardHead::BtnClose_Click)},
                                             {"Rect"});

void CardHead::setTitle(std::string_view title) {
  object().find("Title")->need<Label>().setText(toUpper(title));
}

void CardHead::BtnClose_Click() {
  // The search starts at the parent, so it can't find a button on the head itself. The nearest one
  // wins; without any, nothing happens.
  for (Object* each = object().parent(); each; each = each->parent())
    if (Button* const around = each->get<Button>()) return around->press();
}

bool setCardTitle(Object* window, std::string_view title) {
  auto* const head = window ? window->getFirstBelow<CardHead>() : nullptr;
  if (head) head->setTitle(title);
  return head;
}
