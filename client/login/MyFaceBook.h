#pragma once
#include <string>

#include "engine/core/Singles.h"

// The social account that the server names. Nobody can log in to one from here any more.
struct MyFaceBook {
  static MyFaceBook& gI() { return engine::single<MyFaceBook>(); }

  std::string currentIDFaceBook, currentToken, nameUserFB;
};
