#pragma once
#include "engine/core/Object.h"

enum class Beside { Popup, Dialog, Menu };

// A tap beside a window: hides its panel and closes what it shows.
void OutsidePanelClick(engine::Ref<engine::Object> panel, Beside kind);

// The same for a window that lies in another one. False: none is open there.
bool tapBesideInner(engine::Object* window);
