#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct hb_font_t;

namespace engine {

// One font file.
struct Face {
  Face(FT_LibraryRec_* library, const std::filesystem::path& file);
  ~Face();
  Face(const Face&) = delete;
  Face& operator=(const Face&) = delete;

  bool has(char32_t character) const;

  FT_FaceRec_* drawing = nullptr;
  hb_font_t* shaping = nullptr;  // measures in font units
  float unit = 0;                // one font unit, in ems
  int digit = 0;                 // the width of its 0, in font units
  bool pictures = false;         // of fixed size and colour
};

// The fonts of this machine that texts are set in. One family serves for all; where it lacks a character,
// others help out.
class Fonts {
 public:
  Fonts();
  ~Fonts();

  // Where `character` is drawn from: the place of its font in the list, for face().
  uint8_t faceFor(char32_t character, bool bold, bool asEmoji = false);
  const Face& face(uint8_t index) { return *load(index); }

  // The character of a menu symbol, by its name in the icon font ("heart") or its code ("f004"); 0 for none.
  char32_t symbol(std::string_view name);

  // In ems.
  static constexpr float kAscent = 1, kDescent = 0.25f, kCapital = 0.7f;

 private:
  struct Entry {
    std::vector<std::string> files;  // the first that exists serves
    std::unique_ptr<Face> face;
    bool missing = false;
  };
  Face* load(uint8_t index);  // none when no file of it exists

  FT_LibraryRec_* library_ = nullptr;
  std::map<std::string, std::filesystem::path> found_;  // by file name
  std::vector<Entry> entries_;
};

Fonts& fonts();  // each thread has its own: nothing can be drawn with one from two threads

}  // namespace engine
