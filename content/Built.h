#pragma once
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/data/tables/SongTable.h"
#include "client/data/tables/tables.h"
#include "content/AssetList.h"
#include "content/Dictionary.h"
#include "engine/core/Bytes.h"

namespace content {

// What the build made of this folder, for the server:
//
//   const auto& world = engine::single<content::Built>();
//   send(world.version(TableId::Parts), world.table(TableId::Parts));
//   if (auto hat = world.file(AssetKind::Part, "601")) send(*hat);
class Built {
 public:
  explicit Built(const std::filesystem::path& folder = folderOfPrograms());  // throws when nothing is there

  // From 0 to 32767; another one when the content is another.
  int16_t version(TableId table, Language language = Language::English) const;
  // As it is sent, behind the reply's command and type.
  engine::Bytes table(TableId table, Language language = Language::English) const;
  // What can be told about each song; its audio, its lyrics and its beat map are assets of their own.
  const std::vector<SongTable::Answer>& songs() const { return songs_; }
  // How characters stand and move: what the reply -15 of kind 1 sends from its sub-type 0 on.
  engine::Bytes defaultPoses() const;
  // What the reply -5 of kind 1 sends behind its kind.
  engine::Bytes houseTypes() const;

  const Dictionary& dictionary() const { return dictionary_; }  // of what the tables say
  const AssetList& assets() const { return assets_; }
  std::optional<engine::Bytes> file(AssetKind kind,
                                    const std::string& id) const;  // none when there is no such

 private:
  std::string fileOf(TableId table, Language language) const;
  static std::filesystem::path folderOfPrograms();

  std::filesystem::path folder_;
  std::map<std::string, int16_t> versions_;  // by their files
  Dictionary dictionary_;
  AssetList assets_;
  std::vector<SongTable::Answer> songs_;
};

}  // namespace content
