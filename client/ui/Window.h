#pragma once
#include <string>
#include <vector>

#include "client/ui/templates.h"
#include "engine/templates/Binding.h"

// The template of a screen, popup or dialog, and the parts of it that its class works with:
//
//   static const Window<SearchPopup> window("/Popups/SearchPopup", {part("Bg/Title", &SearchPopup::title)});
//   void SearchPopup::SetNewUI() {
//     if (build(window)) btnSearch.SetActionOnClick([this] { search(); });
//   }
template <class T>
class Window {
 public:
  Window(std::string path, std::vector<engine::Part<T>> parts)
      : path_(newUI(path)), parts_({path_}, std::move(parts)) {}

  // Hidden, in one of the layers of Main; none when the template is missing.
  engine::Object* make(T& owner, engine::Object* layer) const {
    engine::Object* const made = engine::instantiate(path_, layer);
    if (!made) return nullptr;
    parts_.bind(owner, *made);
    made->setActive(false);
    return made;
  }

 private:
  std::string path_;
  engine::Binding<T> parts_;
};
