#pragma once
#include <string>
#include <string_view>

#include "engine/core/Object.h"
#include "engine/templates/Template.h"

// The path of a template of the interface: newUI("/Popups/InfoPopup").
std::string newUI(std::string_view path);
