/*
 * Finds the installed fonts by file name and decides which of them draws a character. The
 * constructor indexes the font folders and fills entries_ in the order of kFiles. Choosing a font,
 * fetching a face and looking up a symbol all go through `load`, which opens a file on first
 * demand and remembers when there is none. A Face opens the same bytes twice, for HarfBuzz to
 * measure and for FreeType to draw.
 */
#include "engine/text/Fonts.h"

#include <ft2build.h>
#include <hb.h>

#include <charconv>
#include <cstdlib>
#include <stdexcept>
#include <thread>

#include "engine/core/Singles.h"
#include "engine/core/log.h"
#include FT_FREETYPE_H

namespace engine {

namespace fs = std::filesystem;

// --- One font file

Face::Face(FT_Library library, const fs::path& file) {
  hb_blob_t* bytes = hb_blob_create_from_file(file.c_str());
  hb_face_t* face = hb_face_create(bytes, 0);
  shaping = hb_font_create(face);  // keeps the bytes for both
  unit = 1.f / float(hb_face_get_upem(face));
  unsigned length = 0;
  auto* data = reinterpret_cast<const FT_Byte*>(hb_blob_get_data(bytes, &length));
  const bool failed = FT_New_Memory_Face(library, data, FT_Long(length), 0, &drawing) != 0;
  hb_face_destroy(face);
  hb_blob_destroy(bytes);
  if (failed) {
    // The destructor does not run when a constructor throws, so this must be released by hand.
    hb_font_destroy(shaping);
    throw std::runtime_error("cannot read the font " + file.filename().string());
  }
  pictures = !FT_IS_SCALABLE(drawing) && drawing->num_fixed_sizes > 0;
  // Fixed-size pictures cannot be scaled by FreeType, so one of the stored sizes has to be chosen;
  // the first is taken.
  if (pictures) FT_Select_Size(drawing, 0);
  if (hb_codepoint_t zero; hb_font_get_nominal_glyph(shaping, '0', &zero))
    digit = hb_font_get_glyph_h_advance(shaping, zero);
}

Face::~Face() {
  // FreeType reads from the font's bytes without a copy, and `shaping` is what keeps them alive,
  // so the drawing face has to go first.
  FT_Done_Face(drawing);
  hb_font_destroy(shaping);
}

bool Face::has(char32_t character) const {
  hb_codepoint_t glyph;
  return hb_font_get_nominal_glyph(shaping, character, &glyph);
}

// --- All of them

static const std::thread::id kMainThread = std::this_thread::get_id();

Fonts& fonts() {
  // The main thread uses the shared one. Another thread builds its own at its first call, which
  // scans the folders again, and loses it when it ends.
  if (std::this_thread::get_id() == kMainThread) return single<Fonts>();
  thread_local Fonts own;
  return own;
}

namespace {

// These are places in kFiles and entries_, so the order must be the same there. From FirstHelper
// on, fonts are tried in turn.
enum : uint8_t { Regular, Bold, OtherRegular, OtherBold, Emoji, Menu, FirstHelper };

const std::vector<std::vector<std::string>> kFiles = {
    {"Quicksand-Medium.ttf", "Quicksand-Regular.ttf", "NotoSans-Regular.ttf", "DejaVuSans.ttf"},
    {"Quicksand-Bold.ttf", "NotoSans-Bold.ttf", "DejaVuSans-Bold.ttf"},
    {"NotoSans-Regular.ttf", "DejaVuSans.ttf"},
    {"NotoSans-Bold.ttf", "DejaVuSans-Bold.ttf"},
    {"NotoColorEmoji.ttf"},
    {"fontawesome-webfont.ttf", "FontAwesome.otf"},
    {"NotoSansSymbols2-Regular.ttf"},
    {"NotoSansSymbols-Regular.ttf"},
    {"NotoSansMath-Regular.ttf"},
    {"NotoSansCJK-Regular.ttc"},
};

std::vector<fs::path> fontFolders() {
  std::vector<fs::path> folders;
  const char* home = std::getenv("HOME");
  const char* data = std::getenv("XDG_DATA_HOME");
  if (data && *data) folders.push_back(fs::path(data) / "fonts");
  if (home) folders.insert(folders.end(), {fs::path(home) / ".local/share/fonts", fs::path(home) / ".fonts"});
  folders.insert(folders.end(), {"/usr/local/share/fonts", "/usr/share/fonts"});
  return folders;
}

bool isPrivateUse(char32_t character) { return character >= 0xE000 && character < 0xF900; }

}  // namespace

Fonts::Fonts() {
  FT_Init_FreeType(&library_);
  for (auto& folder : fontFolders()) {
    std::error_code error;
    // emplace keeps the first path found for a file name, so the user's folders, which are listed
    // first, win over the system's. A folder that does not exist sets `error` and is passed over.
    for (fs::recursive_directory_iterator each(folder, fs::directory_options::skip_permission_denied, error),
         end;
         !error && each != end; each.increment(error))
      found_.emplace(each->path().filename().string(), each->path());
  }
  for (auto& files : kFiles) entries_.push_back({files, nullptr, false});
  // This one must load, because faceFor falls back to it without asking again.
  if (!load(Regular)) throw std::runtime_error("no font for texts is installed: fonts-quicksand is missing");
}

Fonts::~Fonts() {
  // The faces belong to the library and must be gone before it.
  entries_.clear();
  FT_Done_FreeType(library_);
}

Face* Fonts::load(uint8_t index) {
  Entry& entry = entries_[index];
  if (entry.face || entry.missing) return entry.face.get();
  for (auto& name : entry.files) {
    auto file = found_.find(name);
    if (file == found_.end()) continue;
    guarded("a font", [&] { entry.face = std::make_unique<Face>(library_, file->second); });
    // If this file gave no face, the next name is tried.
    if (entry.face) return entry.face.get();
  }
  entry.missing = true;
  return nullptr;
}

// Goes from the closest font outwards and returns `own` when none has the character, so the result
// can be given to face() in either case.
uint8_t Fonts::faceFor(char32_t character, bool bold, bool asEmoji) {
  const uint8_t own = bold && load(Bold) ? Bold : Regular;
  auto helps = [&](uint8_t index) { return load(index) && face(index).has(character); };
  if (asEmoji && helps(Emoji)) return Emoji;
  if (face(own).has(character)) return own;
  // Private-use characters mean something different in each font, so a general helper might show
  // an unrelated sign; only the menu font is asked.
  if (isPrivateUse(character)) return helps(Menu) ? uint8_t(Menu) : own;
  const uint8_t other = bold ? OtherBold : OtherRegular;
  if (helps(other)) return other;
  if (helps(Emoji)) return Emoji;
  for (uint8_t index = FirstHelper; index < entries_.size(); ++index)
    if (helps(index)) return index;
  return own;
}

char32_t Fonts::symbol(std::string_view name) {
  if (!load(Menu)) return 0;
  uint32_t code = 0;
  const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), code, 16);
  // Names that happen to be hexadecimal fall through: "bed" reads as 0xBED, which is below 0xE000,
  // and is then looked up as a name.
  if (error == std::errc() && end == name.data() + name.size() && isPrivateUse(code) && face(Menu).has(code))
    return code;
  FT_UInt wanted = FT_Get_Name_Index(face(Menu).drawing, std::string(name).c_str()), glyph = 0;
  if (!wanted) return 0;
  // FreeType leads from characters to glyphs and not back, so the whole character map is walked
  // until the glyph turns up; `glyph` becomes 0 at its end.
  for (FT_ULong each = FT_Get_First_Char(face(Menu).drawing, &glyph); glyph;
       each = FT_Get_Next_Char(face(Menu).drawing, each, &glyph))
    if (glyph == wanted) return char32_t(each);
  return 0;
}

}  // namespace engine
