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
//
// Nothing else is to be done: what somebody got to change is written before anybody is told. Who only looks
// at a `const Player` costs nothing. What a player begins with is empty, or made by the second argument.
template <class T>
class Kept {
 public:
  using Begin = T (*)(const Player&);
  explicit Kept(const char* name, Begin begin = nullptr) : place_(placeOfPart(name, read)), begin_(begin) {}
  T& operator()(Player& player) const {
    mayChange(player);
    return of(player);
  }
  const T& operator()(const Player& player) const { return of(player); }
  // For what changes all the time: it is written with the next thing that differs.
  T& unwritten(Player& player) const { return of(player); }

 private:
  struct Part : KeptPart {
    explicit Part(T&& value) : value(std::move(value)) {}
    std::string text() const override {
      return nlohmann::json(value).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    }
    T value;
  };
  static std::unique_ptr<KeptPart> read(std::string_view text) {
    return std::make_unique<Part>(nlohmann::json::parse(text).template get<T>());
  }
  void mayChange(const Player& player) const {
    if (player.changes) player.changes->emplace(player.id, int(place_));
  }
  T& of(const Player& player) const {
    if (player.kept.size() <= place_) player.kept.resize(place_ + 1);
    if (!player.kept[place_]) {
      auto made = std::make_unique<Part>(begin_ ? begin_(player) : T());
      // Made now, and not anew at the next start: by then the player may be another.
      if (begin_) mayChange(player);
      player.kept[place_] = std::move(made);  // `begin_` may have made other parts
    }
    return static_cast<Part&>(*player.kept[place_]).value;
  }

  const size_t place_;
  const Begin begin_;
};

}  // namespace server
