#pragma once

namespace engine {

class Driver;

// Real input, and what the widgets show: tap, hold, press, move, release, wheel, key, type, submit, text,
// exists, active, children, rect, find; and `wait` and `shot`.
void addWidgetCommands(Driver& driver);

}  // namespace engine
