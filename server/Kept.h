#pragma once
#include <nlohmann/json.hpp>

#include "server/Player.h"

namespace server {

// What a feature keeps of each player, in a type of its own, saved under its name:
//
//   struct Pets {
//     std::vector<Pet> all;
//   };
//   NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Pets, all)
//   static const Kept<Pets> pets("pets");
//
//   pets(player).all.push_back(pet);
//   world.changed();
//
// What a player begins with is empty, or made by the second argument.
template <class T>
class Kept {
 public:
  using Begin = T (*)(const Player&);
  explicit Kept(const char* name, Begin begin = nullptr) : place_(placeOfPart(name)), begin_(begin) {}
  // Whoever gets it to change it may do so: it is written with the next `world.changed()`.
  T& operator()(Player& player) const {
    player.mayChange(int(place_));
    return of(player);
  }
  const T& operator()(const Player& player) const { return of(player); }

 private:
  struct Part : KeptPart {
    explicit Part(T&& value) : value(std::move(value)) {}
    std::string text() const override {
      return nlohmann::json(value).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    }
    T value;
  };
  // Read when it is first asked for.
  T& of(const Player& player) const {
    if (player.kept.size() <= place_) player.kept.resize(place_ + 1);
    auto& part = player.kept[place_];
    if (auto* known = dynamic_cast<Part*>(part.get())) return known->value;
    auto made = std::make_unique<Part>(part ? nlohmann::json::parse(part->text()).template get<T>() : T());
    // Made now, and not anew at the next start: by then the player may be another.
    if (!part && begin_) {
      made->value = begin_(player);
      player.mayChange(int(place_));
      if (player.changes) player.changes->due = true;
    }
    T& value = made->value;
    player.kept[place_] = std::move(made);  // `begin_` may have made other parts
    return value;
  }

  const size_t place_;
  const Begin begin_;
};

}  // namespace server
