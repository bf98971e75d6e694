/*
 * Runs the first that is set of callback, action and screen command; with none, nothing happens.
 */
#include "client/ui/Command.h"

#include "client/ui/BaseScr.h"

void Command::perform() {
  if (act)
    act();
  else if (action)
    action->perform();
  else if (pointer)
    pointer->commandAction(indexMenu);
}
