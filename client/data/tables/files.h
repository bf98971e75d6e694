/*
 * Turns one description of a row's columns into both directions, so that the reader takes back
 * what the writer put out, in the same order. A call with a row reaches Row::columns, which calls
 * the file again with the fields, and so on down to numbers and texts, where bytes move. The
 * overload that fits a column's type decides how many bytes it takes. Optional sections carry no
 * mark of their own: the reader goes by whether bytes are left, which is why the writer refuses a
 * gap between them.
 */
#pragma once
#include <array>
#include <cmath>
#include <limits>
#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "client/data/tables/columns.h"

// An optional column or list is there if the file goes on.
class TableReader {
 public:
  explicit TableReader(BytesView bytes) : in_(bytes) {}

  // The fold over the comma runs from left to right, so the order of the arguments is the order of
  // the bytes.
  template <class... Columns>
  void operator()(Columns&&... columns) {
    (read(columns), ...);
  }
  // Later sections may be missing.
  bool hasMore(size_t bytes = 1) const { return in_.available() >= bytes; }

 private:
  void read(bool& value) { value = in_.ReadBool(); }
  void read(int8_t& value) { value = in_.ReadSByte(); }
  void read(uint8_t& value) { value = in_.ReadByte(); }
  void read(int16_t& value) { value = in_.ReadShort(); }
  void read(int32_t& value) { value = in_.ReadInt(); }
  void read(std::string& text);
  void read(Trimmed<std::string>& column) {
    read(column.text);
    column.text = trim(column.text);
  }

  template <class Row>
  requires requires(TableReader& file, Row& row) { Row::columns(file, row); }
  void read(Row& row) { Row::columns(*this, row); }

  template <class Wire, class Field>
  void read(As<Wire, Field>& column) {
    // A byte of 30 with 20 parts gives 1.5. A field that is no real number isn't divided here,
    // though write() multiplies it, so its parts must stay 1.
    Wire value{};
    read(value);
    column.field = Field(value);
    if constexpr (std::is_floating_point_v<Field>) column.field /= Field(column.parts);
  }

  template <class T, size_t count>
  void read(std::array<T, count>& values) {
    for (T& value : values) read(value);
  }
  template <class T>
  void read(std::vector<T>& list) {
    readList(list, in_.ReadShort(), PlainEntry());
  }
  template <class Count, class List, class Columns>
  void read(Counted<Count, List, Columns>& column) {
    Count count = 0;
    read(count);
    readList(column.list, count, column.entry);
  }
  template <class List>
  void read(Exactly<List>& column) {
    readList(column.list, int(column.count), PlainEntry());
  }
  template <class T>
  void read(std::optional<T>& column) {
    // With no bytes left the column stays as it was, which is empty in a fresh row.
    if (hasMore()) read(*(column = T()));
  }

  // A length below 0 means none.
  template <class List, class Columns>
  void readList(List& list, int count, const Columns& columns) {
    // Reading into a used list replaces its entries instead of adding to them.
    list.clear();
    for (int i = 0; i < count; ++i) columns(*this, list.emplace_back());
  }

  myReader in_;
};

// Throws when a value or a list is too large for its column.
class TableWriter {
 public:
  template <class... Columns>
  void operator()(const Columns&... columns) {
    (write(columns), ...);
  }
  // A description that asks hasMore() before its later sections gets them all written.
  bool hasMore(size_t = 1) const { return true; }
  Bytes takeData() { return out_.takeData(); }

 private:
  void write(bool value) { out_.writeBoolean(value); }
  void write(int8_t value) { out_.writeByte(value); }
  void write(uint8_t value) { out_.writeByte(value); }
  void write(int16_t value) { out_.writeShort(value); }
  void write(int32_t value) { out_.writeInt(value); }
  void write(const std::string& text) { out_.writeUTF(text); }
  // The row is const while it is written, so trimmed() wraps a const text here. Its spaces are
  // written as they are.
  void write(const Trimmed<const std::string>& column) { write(column.text); }

  template <class Row>
  requires requires(TableWriter& file, const Row& row) { Row::columns(file, row); }
  void write(const Row& row) { Row::columns(*this, row); }

  template <class Wire, class Field>
  void write(const As<Wire, Field>& column) {
    // 1.5 with 20 parts becomes 30. 6.4 becomes 128, which is too much for an int8_t, so narrow()
    // throws.
    write(narrow<Wire>(std::llround(double(column.field) * column.parts)));
  }

  template <class T, size_t count>
  void write(const std::array<T, count>& values) {
    for (const T& value : values) write(value);
  }
  template <class T>
  void write(const std::vector<T>& list) {
    // By way of Counted the length is checked too: more than 32767 entries throw.
    write(counted<int16_t>(list));
  }
  template <class Count, class List, class Columns>
  void write(const Counted<Count, List, Columns>& column) {
    write(narrow<Count>(int64_t(column.list.size())));
    for (const auto& entry : column.list) column.entry(*this, entry);
  }
  template <class List>
  void write(const Exactly<List>& column) {
    // The count itself stands in another column. With a list of another size the reader would take
    // all that follows from the wrong place.
    if (column.list.size() != column.count)
      throw std::out_of_range("a list of " + std::to_string(column.list.size()) + " where " +
                              std::to_string(column.count) + " belong");
    for (const auto& entry : column.list) write(entry);
  }
  template <class T>
  void write(const std::optional<T>& column) {
    // If the first of two sections were missing and the second written, the reader would take the
    // second one's bytes for the first.
    if (column && hasEnded_) throw std::logic_error("a section after one that is missing");
    hasEnded_ = !column;
    if (column) write(*column);
  }

  template <class Wire>
  static Wire narrow(int64_t value) {
    using Limits = std::numeric_limits<Wire>;
    // Compared in 64 bits, before the cast can wrap: 200 for an int8_t throws instead of becoming
    // -56.
    if (value < Limits::min() || value > Limits::max())
      throw std::out_of_range(std::to_string(value) + " in a column of " + std::to_string(sizeof(Wire)) +
                              " bytes");
    return Wire(value);
  }

  myWriter out_;
  bool hasEnded_ = false;
};

// Throws when the table is cut short.
template <class File>
File readTable(BytesView bytes) {
  File file;
  TableReader reader(bytes);
  reader(file);
  return file;
}
template <class File>
Bytes writeTable(const File& file) {
  TableWriter writer;
  writer(file);
  return writer.takeData();
}
