#pragma once
#include "engine/core/Object.h"

enum class Beside { Popup, Dialog, Menu };

// A tap beside a window: hides its panel and closes what it shows.
void OutsidePanelClick(engine::Ref<engine::Object> panel, Beside kind);
