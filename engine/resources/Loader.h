#pragma once
#include <memory>
#include <string>

namespace engine {

class Library;

// How a kind of resource is read. Whoever owns the kind specializes this beside it:
//
//   template <> struct Loader<Sound> {
//     // None when there is no such file; a damaged one throws.
//     static std::shared_ptr<Sound> load(Library& library, const std::string& path);
//   };
template <class T>
struct Loader;

}  // namespace engine
