#pragma once
#include <string>
#include <string_view>

#include "client/shell/Canvas.h"
#include "engine/core/Object.h"
#include "engine/templates/Template.h"

// The path of a template of the interface: newUI("/Popups/InfoPopup").
inline std::string newUI(std::string_view path) {
  return "NewUI/Prefabs/" + std::string(Canvas::pathVX) + std::string(path);
}
