/*
 * Gives tests a library whose files are texts in a map, handed out as copies; a name that isn't in
 * the map gives no file.
 */
#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/core/Bytes.h"
#include "engine/resources/Library.h"

// Resources that a test writes in place.
struct Files : engine::Library {
  std::map<std::string, std::string> all;
  std::optional<engine::Bytes> file(const std::string& name) const override {
    auto found = all.find(name);
    if (found == all.end()) return {};
    auto bytes = engine::bytesOf(found->second);
    return engine::Bytes(bytes.begin(), bytes.end());
  }
};
