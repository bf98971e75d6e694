#pragma once
#include <map>
#include <nlohmann/json.hpp>

#include "client/data/tables/ParticleTable.h"
#include "client/data/tables/files.h"
#include "content/folders.h"
#include "content/versions.h"
#include "engine/files/files.h"

// The few tables and assets that a test wants the server to have, in place of the whole world.
struct SmallContent {
  struct Asset {
    Bytes file;
    bool isFirst = true;     // wanted before the login
    bool isMissing = false;  // listed all the same
  };
  std::map<TableId, Bytes> tables;  // the others are empty
  std::map<int, Asset> scenes;      // kind 3, by id

  // Whatever starts a server on the folder then finds it as it is now.
  void write(const std::filesystem::path& folder) {
    VersionFile list;
    nlohmann::json index;
    for (auto& [id, asset] : scenes) {
      const int16_t version = content::versionOf(asset.file);
      const std::string name = std::to_string(id);
      list.assets.push_back({int16_t(id), version});
      index["assets"].push_back({AssetKind::Scene, name, version, asset.file.size(), asset.isFirst});
      const auto place = folder / content::fileOf(AssetKind::Scene, name);
      asset.isMissing ? void(std::filesystem::remove(place)) : engine::replaceFile(place, asset.file);
    }
    if (scenes.empty()) index["assets"] = nlohmann::json::array();
    tables[TableId::Particles] = writeTable(list);
    for (size_t i = 0; i < size_t(TableId::Count); ++i) {
      const Bytes& table = tables.try_emplace(TableId(i), 20).first->second;
      index["tables"][content::tableFile(TableId(i))] = content::versionOf(table);
      engine::replaceFile(folder / content::tableFile(TableId(i)), table);
    }
    for (auto& answer : {content::kSongAnswers, content::kDefaultPoses, content::kHouseTypes})
      engine::replaceFile(folder / (content::kTables + answer), Bytes(9));
    const std::string text = index.dump();
    engine::replaceFile(folder / content::kIndex, engine::bytesOf(text));
  }
};
