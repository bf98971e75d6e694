#pragma once
#include <initializer_list>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Object.h"

// What the build made of the folder content/, as files: the developer's scenes show it without a server.
struct BuiltAsset {
  int kind = 0;
  std::string id;

  std::string name() const { return std::to_string(kind) + "/" + id; }
  // Both throw when there is no such asset.
  engine::Bytes bytes() const;
  engine::Object& make() const;  // what its template describes
};

std::vector<BuiltAsset> builtAssets(std::initializer_list<int> kinds);  // by kind, then by number or name

// Fills the catalogue and the device's cache with it, as if it had all been downloaded.
void useBuiltContent(std::initializer_list<int> kinds);
