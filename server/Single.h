#pragma once
#include <memory>

#include "server/World.h"

namespace server {

// What a feature has once in each world, where more than the rows of its own Feature need it:
//
//   static const Single<Weddings> weddings;
//
//   weddings(world).prepare(one, other);
//
// It is made when it is first asked for. Other features get a function in a header, as in wedding/weddings.h.
template <class T>
class Single {
 public:
  T& operator()(World& world) const {
    std::shared_ptr<void>& single = world.singles[this];
    if (!single) single = std::make_shared<T>(world);
    return *static_cast<T*>(single.get());
  }
};

}  // namespace server
