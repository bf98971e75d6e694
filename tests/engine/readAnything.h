#pragma once
#include <string>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/core/log.h"
#include "engine/files/files.h"
#include "engine/resources/Model.h"
#include "engine/resources/Pack.h"
#include "engine/resources/images.h"
#include "engine/templates/Template.h"
#include "tests/engine/Files.h"

// Gives bytes from a stranger to the reader that they are meant for, by how they begin. It may refuse them,
// but not crash, hang or eat the memory.
inline void readAnything(engine::BytesView bytes) {
  using namespace engine;
  std::string text(textOf(bytes));
  if (text.starts_with("PK")) {
    if (auto pack = openPack(bytes))
      if (auto thing = pack->load<Template>("thing")) instantiate(*thing);
  } else if (text.starts_with("<")) {
    Files files;
    files.all["thing.xml"] = text;
    files.all["other.xml"] = "<Object><Include template='thing'/></Object>";
    if (auto thing = files.load<Template>("thing")) instantiate(*thing);
  } else if (text.starts_with("glTF")) {
    guarded("a model", [&] { writeGlb(readGlb(bytes)); });
  } else {
    guarded("a picture", [&] { decodeImage(bytes); });
  }
  for (int i = 0; i < 3; ++i) loop().runFrame(false);  // what was made of it must also live
  scene().clear();
}
