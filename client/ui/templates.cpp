/*
 * Joins the fixed root, `Canvas::pathVX` and a path that brings its own leading slash.
 */
#include "client/ui/templates.h"

#include "client/shell/Canvas.h"

std::string newUI(std::string_view path) {
  return "NewUI/Prefabs/" + std::string(Canvas::pathVX) + std::string(path);
}
