#pragma once
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>

#include "engine/core/Bytes.h"
#include "engine/resources/Loader.h"

namespace engine {

// Named resources: the built-in ones or those of a pack. A path has no ending; the kind follows from the
// request:
//
//   TexturePtr coin = resources().load<Texture>("hd/coin");
//
// What was read is kept as long as somebody holds it or asks for it now and then; see `unloadUnused`. Main
// thread only.
class Library {
 public:
  Library() = default;
  virtual ~Library() = default;
  Library(const Library&) = delete;
  Library& operator=(const Library&) = delete;

  // None when there is no such thing, or when it is damaged; that is logged once.
  template <class T>
  std::shared_ptr<T> load(std::string_view path) {
    return std::static_pointer_cast<T>(find(typeid(T), path, &read<T>, true));
  }
  // The same for use inside a Loader: what is damaged throws, so that the whole is refused.
  template <class T>
  std::shared_ptr<T> need(std::string_view path) {
    return std::static_pointer_cast<T>(find(typeid(T), path, &read<T>, false));
  }

  // The bytes of one file by its whole name.
  virtual std::optional<Bytes> file(const std::string& name) const = 0;
  // The first that exists of path + ending.
  std::optional<Bytes> file(const std::string& path, std::initializer_list<const char*> endings) const;

  // Drops what nobody else holds and nobody has asked for since the last call.
  void unloadUnused();

 protected:
  virtual Library* outer() const { return nullptr; }  // who is asked for what is not here

 private:
  using Read = std::shared_ptr<void> (*)(Library&, const std::string& path);
  using Key = std::pair<std::type_index, std::string>;
  template <class T>
  static std::shared_ptr<void> read(Library& library, const std::string& path) {
    return Loader<T>::load(library, path);
  }
  std::shared_ptr<void> find(std::type_index kind, std::string_view path, Read read, bool quiet);
  std::shared_ptr<void> findHere(const Key& key, Read read);

  struct Kept {
    std::shared_ptr<void> thing;  // none too, so that a missing file is looked for once
    bool asked = true;
  };
  std::map<Key, Kept> kept_;
};

// Splits "car#Body" into the file's path and the part of it that is meant.
std::pair<std::string, std::string> splitPart(const std::string& path);

Library& resources();  // what comes with the program

template <>
struct Loader<std::string> {  // a text: "name.txt"
  static std::shared_ptr<std::string> load(Library& library, const std::string& path);
};
template <>
struct Loader<Bytes> {  // "name.bytes"
  static std::shared_ptr<Bytes> load(Library& library, const std::string& path);
};

}  // namespace engine
