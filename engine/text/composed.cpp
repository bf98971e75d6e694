/*
 * Takes letters apart into bases and marks with HarfBuzz's Unicode functions. composed() then
 * sorts the marks and joins what has a common character; plain() lowers the case and drops the
 * marks.
 */
#include <hb.h>

#include <algorithm>

#include "engine/core/utf8.h"
#include "engine/text/letters.h"

namespace engine {

static hb_unicode_funcs_t* unicode() { return hb_unicode_funcs_get_default(); }
static int placeOf(char32_t letter) { return int(hb_unicode_combining_class(unicode(), letter)); }

static void takeApart(std::u32string& to, char32_t letter) {
  hb_codepoint_t base = 0, mark = 0;
  // A letter that can't be split ends the recursion; a base may itself come apart again.
  if (!hb_unicode_decompose(unicode(), letter, &base, &mark)) return to.push_back(letter);
  takeApart(to, base);
  if (mark) to.push_back(mark);
}

// Marks of different places, above and below a letter, may come in any order.
static void order(std::u32string& text) {
  for (auto from = text.begin(); from != text.end();) {
    const auto end = std::find_if(from, text.end(), [](char32_t each) { return placeOf(each) == 0; });
    // Stable, since marks of the same place must keep their order.
    std::stable_sort(from, end, [](char32_t one, char32_t other) { return placeOf(one) < placeOf(other); });
    from = end == text.end() ? end : end + 1;
  }
}

std::u32string composed(std::u32string_view text) {
  std::u32string parts, whole;
  for (const char32_t letter : text) takeApart(parts, letter);
  order(parts);
  size_t base = std::u32string::npos;
  int last = 0;  // the place of the mark before
  for (const char32_t letter : parts) {
    const int place = placeOf(letter);
    // A mark is blocked when one of the same or a higher place was left standing before it. The
    // second condition lets neighbours of place 0 join, as in Hangul. For a, dot below,
    // circumflex, the results are ạ, then ậ.
    const bool isNext = base != std::u32string::npos && (last < place || base + 1 == whole.size());
    hb_codepoint_t both = 0;
    if (isNext && hb_unicode_compose(unicode(), whole[base], letter, &both)) {
      whole[base] = both;
      continue;
    }
    if (place == 0) base = whole.size();
    last = place;
    whole.push_back(letter);
  }
  return whole;
}

std::u32string plain(std::string_view text) {
  std::u32string parts;
  for (const char32_t letter : toCharacters(text)) takeApart(parts, toLower(letter));
  std::erase_if(parts, [](char32_t each) { return placeOf(each) != 0; });
  std::ranges::replace(parts, U'đ', U'd');  // its stroke is no mark of its own
  return parts;
}

}  // namespace engine
