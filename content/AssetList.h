#pragma once
#include <cstdint>
#include <map>
#include <stdexcept>
#include <string>

#include "client/data/AssetKind.h"

namespace content {

// All downloadable files, by kind and id.
class AssetList {
 public:
  struct Asset {
    int16_t version = 0;
    int32_t size = 0;
    bool isFirst = false;  // belongs to what the client loads before its first login
  };
  using Kind = std::map<std::string, Asset>;

  void add(AssetKind kind, const std::string& id, const Asset& asset) { kinds_[kind][id] = asset; }

  const Kind& of(AssetKind kind) const {
    static const Kind none;
    const auto found = kinds_.find(kind);
    return found == kinds_.end() ? none : found->second;
  }
  const Asset* find(AssetKind kind, const std::string& id) const {  // none when there is no such
    const auto found = of(kind).find(id);
    return found == of(kind).end() ? nullptr : &found->second;
  }

 private:
  std::map<AssetKind, Kind> kinds_;
};

}  // namespace content
