#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/ui/MenuMain.h"
#include "engine/resources/Texture.h"
#include "engine/ui/Area.h"

class OverObject;

// A menu in the world: round buttons about somebody or something, and a grid of pictures beside it. It stays
// where it opened: whoever it is about may walk on, and fingers would miss it.
class RingMenu : public MenuMain {
 public:
  struct Entry {
    std::function<engine::TexturePtr()> picture;  // none until it has been loaded: it is asked again
    std::function<void()> act;
    std::string caption;
  };

  void update() override;     // closes it when what it stands around is gone
  void updateKey() override;  // a tap elsewhere closes it, and still acts on the world
  void InitUI() override;
  void close();
  bool isCurrent() const;

 protected:
  explicit RingMenu(std::string name) : name_(std::move(name)) {}
  // The first button stands above, the others follow anticlockwise.
  void open(engine::Object& around, std::vector<Entry> entries, float raise = 0);
  void showGrid(const std::vector<Entry>& cells);

 private:
  struct Waiting {
    engine::Ref<engine::Object> button;
    std::function<engine::TexturePtr()> picture;
  };
  void build();
  void add(engine::Object& button, const Entry& entry);
  void showPictures();

  const std::string name_;
  std::vector<Entry> entries_;
  std::vector<Waiting> waiting_;  // pictures that are still to come
  engine::Ref<engine::Object> around_;
  engine::Ref<OverObject> place_;
  engine::Area ring_;  // what the buttons take up about it
};
