// The tables that say which files of a kind there are, and in which version.
#include "client/data/tables/AnimTable.h"
#include "client/data/tables/ParticleTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/AssetList.h"
#include "content/Workshop.h"

namespace content {
namespace {

// Only the kind is kept here; the files are gone through when the table is written, from the list
// handed over then.
void addVersions(Workshop& shop, TableId table, AssetKind kind) {
  shop.addTable(table, [kind](const AssetList& assets) {
    VersionFile file;
    // The id is a text there and has to be a number for these kinds: stoi throws on anything else,
    // and above 32767 it would no longer fit the 16 bits.
    for (auto& [id, about] : assets.of(kind)) file.assets.push_back({int16_t(std::stoi(id)), about.version});
    return writeTable(file);
  });
}

// Each of these tables pairs with one kind of asset, and a swapped pair would still compile.
const Adds versions([](Workshop& shop) {
  addVersions(shop, TableId::Particles, AssetKind::Scene);
  addVersions(shop, TableId::PartIcons, AssetKind::PartIcon);
  addVersions(shop, TableId::HouseIcons, AssetKind::HouseIcon);
  addVersions(shop, TableId::HouseModels, AssetKind::HouseModel);
  addVersions(shop, TableId::FaceTextures, AssetKind::Face);
  addVersions(shop, TableId::ParticleTextures, AssetKind::Picture);
  addVersions(shop, TableId::ClanIcons, AssetKind::ClanIcon);

  for (const Row& row : shop.rows("tables/clanIcons.xml"))
    shop.addPicture(AssetKind::ClanIcon, row.get<int>("id"), row);

  // Clips go by name instead of number and carry their size too, so addVersions can't write them.
  shop.addTable(TableId::Animations, [](const AssetList& assets) {
    AnimTable::File file;
    for (auto& [name, about] : assets.of(AssetKind::Clip)) {
      IconPartInfo& clip = file.files.emplace_back();
      clip.fileName = name;
      clip.versionNew = about.version;
      clip.sizeData = about.size;
    }
    return writeTable(file);
  });
});

}  // namespace
}  // namespace content
