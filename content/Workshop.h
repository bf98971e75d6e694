#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "client/data/AssetKind.h"
#include "content/AssetPack.h"
#include "content/Language.h"
#include "content/Row.h"

enum class TableId : int8_t;
namespace engine {
struct PictureRow;
}

namespace content {

class AssetList;
class Dictionary;
class SourceFile;
struct Viewpoint;

// Takes down what is to be made. Any source file in this folder can add to it:
//
//   static const Adds hats([](Workshop& shop) {
//     shop.addPack(AssetKind::Part, 601, [](AssetPack& pack) {
//       engine::Sculptor it(skeleton());
//       it.follow({"head"}).paint({1, 0.8f, 0.3f, 1}).ball({0, 29, 0}, {7, 3, 7});
//       pack.add(skinnedModel(it.finish(), skeleton()));
//     });
//   });
//
// The functions that make the files run at the same time, on many threads, and only when something has
// changed that they may depend on: this program, or a source file that was opened in the same `Adds`.
class Workshop {
 public:
  Workshop(std::filesystem::path sources, std::filesystem::path build, Language language = Language::English);
  ~Workshop();

  const Language language;  // of the texts of tables, and of those in pictures

  struct Id {  // a number, or a name for clips
    Id(int number) : text(std::to_string(number)) {}
    Id(std::string name) : text(std::move(name)) {}
    Id(const char* name) : text(name) {}
    std::string text;
  };
  using Make = std::function<engine::Bytes()>;

  void addPack(AssetKind kind, const Id& id, std::function<void(AssetPack&)> make);
  void addFile(AssetKind kind, const Id& id, Make make);
  // Draws what the row says by emoji="🎁", symbol="heart", shape="circle" and so on: all that
  // engine/text/drawPicture.h knows, and size="64" or "160 40" in units; or takes the photograph of a thing
  // by its look="cotton", see content/goods/.
  void addPicture(AssetKind kind, const Id& id, const Row& row);
  void addPicture(AssetKind kind, const Id& id, const engine::PictureRow& look);
  static engine::PictureRow lookOf(const Row& row);
  // The same, or by picture="mittens" such a thing, or without any of that a photograph of the asset's model;
  // view="25 12" says from where.
  void addPicture(AssetKind kind, const Id& id, const Row& row, AssetKind ofKind, const Id& ofId);
  void addPicture(AssetKind kind, const Id& id, const Row& row, AssetKind ofKind, const Id& ofId,
                  Viewpoint from);
  // A resource of the client, by its file: "Data/Android/ImgMap15.bytes", "Sound/click_a.ogg".
  void addBuiltIn(const std::string& name, Make make);
  // One that is the same as this asset, whoever adds that.
  void addBuiltIn(const std::string& name, AssetKind kind, const Id& id) { same_[name] = {kind, id.text}; }
  // The client has it before the first login.
  void loadFirst(AssetKind kind, const Id& id);

  // The rows of an XML file below this folder.
  std::vector<Row> rows(const std::string& file);

  // Any other file of this folder, or one that an earlier step of the build has made.
  engine::Bytes file(const std::string& name);

  // What others refer to by a number. Each exists once, and everything needed exists, or the build fails.
  void define(const std::string& what, const Id& id, const Row& row);
  void need(const std::string& what, const Id& id, const Row& row);
  void need(AssetKind kind, const Id& id, const Row& row);

  // A table is written when all assets are made.
  using Write = std::function<engine::Bytes(const AssetList& assets)>;
  void addTable(TableId id, Write write);
  // What else the server answers; Built knows the names.
  void addAnswer(const std::string& name, Write write) { answers_[name] = std::move(write); }

 private:
  friend class Building;
  struct Source {
    Make make;
    uint32_t recipe = 0;  // a checksum of what it is made from
  };
  using AssetName = std::pair<AssetKind, std::string>;
  struct Link {
    std::string what, id;
    Row row;
  };
  void add(AssetKind kind, const Id& id, Make make, uint32_t recipe);
  void addPhotoOfGood(AssetKind kind, const Id& id, const Row& row, const std::string& name);
  void addPhoto(const AssetName& picture, const AssetName& of, const Viewpoint& from);
  std::vector<std::string> takeDown();  // from all `Adds`; returns what is wrong

  std::filesystem::path sources_, build_;
  const std::unique_ptr<const Dictionary> dictionary_;
  std::map<std::string, std::shared_ptr<SourceFile>> files_;
  uint32_t recipe_ = 0;  // of the `Adds` that is running
  std::map<AssetName, Source> assets_;
  std::map<std::string, Source> builtIn_;
  std::map<std::string, AssetName> same_;
  std::set<AssetName> first_;
  std::map<std::pair<std::string, std::string>, Row> defined_;
  std::vector<Link> needed_;
  std::vector<std::pair<AssetName, Row>> neededAssets_;
  std::vector<std::function<void()>> photos_;  // taken when all assets are known
  std::map<TableId, Write> tables_;
  std::map<std::string, Write> answers_;
};

// What addPicture draws; on any thread.
engine::Image draw(const engine::PictureRow& row);

struct Adds {
  explicit Adds(void (*add)(Workshop&));
};

}  // namespace content
