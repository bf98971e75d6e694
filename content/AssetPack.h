#pragma once
#include <string>

#include "engine/resources/Pack.h"

namespace engine {
struct Image;
struct Model;
}  // namespace engine

namespace content {

// The archive of one asset while it is made. The client takes the object out of it that has the asset's id:
//
//   pack.add(model);                          the object is that model
//   pack.add(wheel, "wheel");                 one more, for the template to name
//   pack.setTemplate("<Model file=...");      the object is what this says
//   pack.addGrid(13, grid);                   where one can walk on map 13
//   pack.addEntry("song.ogg", song);          bytes as they are
//
// How templates are written says engine/templates/Template.h. What has no name goes by the asset's id.
class AssetPack {
 public:
  explicit AssetPack(std::string id) : id_(std::move(id)) {}

  const std::string& id() const { return id_; }

  void setTemplate(std::string xml, const std::string& name = {});
  void add(const engine::Model& model, const std::string& name = {});
  void add(const engine::Image& picture, const std::string& name);
  void addGrid(int map, engine::Bytes grid);
  void addEntry(const std::string& name, engine::Bytes bytes) { writer_.add(name, std::move(bytes)); }

  engine::Bytes write();

 private:
  const std::string& nameOr(const std::string& name) const { return name.empty() ? id_ : name; }

  std::string id_;
  bool hasTemplate_ = false;
  engine::PackWriter writer_;
};

}  // namespace content
