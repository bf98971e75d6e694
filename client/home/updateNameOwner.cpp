// The name plate of a house.
#include "client/home/HouseScr.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

class updateNameOwner : public Behaviour {
 public:
  void frame() override {
    const std::string& name = HouseScr::gI().nameOwer;
    if (name != shown_) object().need<WorldText>().setText(shown_ = name);
  }

 private:
  std::string shown_;
};

const Registered<updateNameOwner> registered("UpdateNameOwner", {});

}  // namespace
