// The name plate of a house.
#include "client/home/HouseScr.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Reader.h"
#include "engine/text/letters.h"

using namespace engine;

namespace {

class updateNameOwner : public Behaviour {
 public:
  void frame() override {
    const auto* const home = singleIfMade<HouseScr>();
    if (home && home->nameOwer != shown_)
      object().need<WorldText>().setText(oneLine(shown_ = home->nameOwer));
  }

 private:
  std::string shown_;
};

const Registered<updateNameOwner> registered("UpdateNameOwner", {});

}  // namespace
