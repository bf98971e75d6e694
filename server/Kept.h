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
  explicit Kept(
      const char* name, Begin begin = [](const Player&) { return T(); })
      : name_(name), begin_(begin) {
    claimName(name);
  }
  T& operator()(Player& player) const { return of(player); }
  const T& operator()(const Player& player) const { return of(player); }

 private:
  struct Part : KeptPart {
    explicit Part(T&& value) : value(std::move(value)) {}
    nlohmann::json json() const override { return value; }
    T value;
  };
  // Read from the file when it is first asked for.
  T& of(const Player& player) const {
    auto& part = player.kept[name_];
    if (auto* known = dynamic_cast<Part*>(part.get())) return known->value;
    auto made = std::make_unique<Part>(part ? part->json().template get<T>() : begin_(player));
    T& value = made->value;
    part = std::move(made);
    return value;
  }

  const char* const name_;
  const Begin begin_;
};

}  // namespace server
