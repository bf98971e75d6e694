#pragma once
#include <cstddef>
#include <string>
#include <string_view>

// The files of tables are read and written (files.h) by one description of their columns:
//
//   struct ProductInfo {
//     int16_t IDProduct = 0;
//     std::string name;
//     int32_t price = 0;
//     static void columns(auto& file, auto& product) {
//       file(product.IDProduct, trimmed(product.name), product.price);
//     }
//   };
//   Bytes bytes = writeTable(product);
//   auto product = readTable<ProductInfo>(bytes);
//
// A column is as wide as its field: one, two or four bytes, the highest first. Texts and lists stand behind
// their length, two bytes. What differs from that says so:

// Another width than the field's; a real number counts in parts: as<int8_t>(speed, 20) in twentieths.
template <class Wire, class Field>
struct As {
  Field& field;
  int parts;
};
template <class Wire, class Field>
As<Wire, Field> as(Field& field, int parts = 1) {
  return {field, parts};
}

// Loses the spaces around it when it is read.
template <class Text>
struct Trimmed {
  Text& text;
};
template <class Text>
Trimmed<Text> trimmed(Text& text) {
  return {text};
}

// A list whose length is no two bytes, or whose entries have columns of their own here:
// counted<int8_t>(list, [](auto& file, auto& entry) { file(entry.ID); }).
struct PlainEntry {
  void operator()(auto& file, auto& entry) const { file(entry); }
};
template <class Count, class List, class Columns>
struct Counted {
  List& list;
  Columns entry;
};
template <class Count, class List, class Columns = PlainEntry>
Counted<Count, List, Columns> counted(List& list, Columns columns = {}) {
  return {list, columns};
}

// A list whose length another column gives.
template <class List>
struct Exactly {
  List& list;
  size_t count;
};
template <class List>
Exactly<List> exactly(size_t count, List& list) {
  return {list, count};
}

std::string trim(std::string_view text);
