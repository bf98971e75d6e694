#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/resources/Library.h"

namespace engine {

class Pack;
using PackPtr = std::shared_ptr<Pack>;

// A downloaded archive: a zip with a template, what that names, and entries of any other kind. What is not in
// it is looked for among the built-in resources.
//
//   PackPtr pack = openPack(bytes);                  // none when it is damaged
//   TemplatePtr car = pack->load<Template>("2090");  // lives on when the pack is gone
//   std::optional<Bytes> grid = pack->file("map9");  // an entry as it is
class Pack : public Library {
 public:
  // Unpacks and decodes all of it, so that taking things is quick. Throws when it is damaged, or larger than
  // any honest one. Any thread; from then on, the main thread.
  explicit Pack(BytesView zip);

  using Library::file;
  std::optional<Bytes> file(const std::string& name) const override;
  size_t size() const { return size_; }  // of all that was unpacked and decoded

 protected:
  Library* outer() const override;

 private:
  void unpack(BytesView zip);
  std::map<std::string, Bytes, std::less<>> entries_;
  size_t size_ = 0;
  bool ready_ = false;
};

PackPtr openPack(BytesView zip);

// One entry, with the others left as they are. None when there is no such; throws when it is damaged.
std::optional<Bytes> readEntry(BytesView zip, const std::string& name);

// Makes packs: the same entries give the same bytes.
class PackWriter {
 public:
  void add(std::string name, Bytes content) { entries_[std::move(name)] = std::move(content); }
  Bytes write() const;

 private:
  std::map<std::string, Bytes> entries_;
};

}  // namespace engine
