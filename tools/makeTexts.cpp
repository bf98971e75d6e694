// Turns the tables of texts into code: racing.tsv becomes racing.h, which declares its texts, and all
// together become texts.cpp.
//   makeTexts client FOLDER TABLE ...    fields that change with the language
//   makeTexts server FOLDER TABLE ...    constants that know all languages; {0} and {1} are places for names
#include <cctype>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <set>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace {

// Reads tables with one text per row and language, checks them, and writes C++ from them. Each
// line is cut into cells, rowOf() turns these into a field with ready literals, and the client's
// or the server's pair of functions puts the rows into headers and one source. The order of these
// columns is also the order of the texts in a row, so vi is text 0 and en text 1.
const std::vector<std::string> kColumns{"field", "vi", "en", "id", "pt", "es"};

enum Kind { Client, Server };

struct Row {
  std::string field;               // or one entry of a list: "list[2]"
  std::vector<std::string> texts;  // C++ literals, one a language
  size_t places = 0;               // {0}, {1}
};

struct Table {
  std::string name;
  std::vector<Row> rows;
};

// A cell may stand in quotes, which make spaces at its ends visible; a quote inside is then doubled.
std::string unquoted(const std::string& cell) {
  if (cell.size() < 2 || cell.front() != '"' || cell.back() != '"') return cell;
  std::string text;
  // Leaves out the outer quotes, and after each quote inside skips its double: "say ""hi"""
  // becomes say "hi". A cell of just two quotes becomes empty, which rowOf() refuses.
  for (size_t i = 1; i + 1 < cell.size(); ++i) {
    text += cell[i];
    if (cell[i] == '"') ++i;
  }
  return text;
}

std::vector<std::string> cellsOf(std::string line) {
  if (!line.empty() && line.back() == '\r') line.pop_back();
  std::vector<std::string> cells;
  // The added tab closes the last cell. Without it an empty cell at the end of a line would be
  // lost, and an empty line would have no cells, though readTable() looks at the first one.
  std::istringstream stream(line + '\t');
  for (std::string cell; std::getline(stream, cell, '\t');) cells.push_back(unquoted(cell));
  return cells;
}

// "\n" is written as it is in C++.
std::string literal(const std::string& text) {
  // A lone dash stands for no text. Only the client's tables get this far with one, since rowOf()
  // refuses it for the server.
  if (text == "-") return "nullptr";
  std::string quoted = "\"";
  for (size_t i = 0; i < text.size(); ++i) {
    // Quotes and backslashes are escaped, except a backslash before an n: a\nb stays as it is,
    // while a\b becomes a\\b.
    if (text[i] == '"' || (text[i] == '\\' && text.substr(i, 2) != "\\n")) quoted += '\\';
    quoted += text[i];
  }
  return quoted + '"';
}

// Takes letters, digits and underscores, with an index in brackets if there is one: title and
// list[2] pass, but 2nd, [0] and list[2 don't.
bool isField(const std::string& name) {
  const size_t end = name.find('[');
  if (name.empty() || std::isdigit(uint8_t(name[0])) || end == 0) return false;
  for (char c : name.substr(0, end))
    if (!std::isalnum(uint8_t(c)) && c != '_') return false;
  return end == std::string::npos || name.back() == ']';
}

// Counts upwards from {0} and stops at the first number that is missing, in whatever order they
// stand: "{1} beats {0}" has 2 places, "{0} and {2}" only 1.
size_t placesIn(const std::string& text) {
  size_t places = 0;
  while (text.find('{' + std::to_string(places) + '}') != text.npos) ++places;
  return places;
}

Row rowOf(const std::vector<std::string>& cells, Kind kind) {
  // The name is checked first because the other messages begin with it. The number of cells comes
  // next, as the loop below uses it to look up the columns.
  if (!isField(cells[0])) throw std::runtime_error("\"" + cells[0] + "\" can't name a field");
  if (cells.size() != kColumns.size())
    throw std::runtime_error(cells[0] + " has " + std::to_string(cells.size() - 1) + " texts, not " +
                             std::to_string(kColumns.size() - 1));
  Row row{cells[0], {}};
  for (size_t i = 1; i < cells.size(); ++i) {
    const bool isLeftOut = kind != Client && cells[i] == "-";
    if (cells[i].empty() || isLeftOut)
      throw std::runtime_error(cells[0] + " has no text in \"" + kColumns[i] + "\"");
    row.texts.push_back(literal(cells[i]));
    // The first text, vi, sets the number of places. For the server all others must have as many,
    // because a row has one count for all its languages.
    if (i == 1) row.places = placesIn(cells[i]);
    if (kind == Server && placesIn(cells[i]) != row.places)
      throw std::runtime_error(cells[0] + " has other places in \"" + kColumns[i] + "\" than in \"vi\"");
  }
  return row;
}

// A field stands in one table only, for all share one namespace.
Table readTable(const std::string& path, Kind kind, std::set<std::string>& known) {
  std::ifstream file(path);
  if (!file) throw std::runtime_error(path + ": can't be read");
  std::vector<Row> rows;
  int number = 0;
  bool failed = false;
  for (std::string line; std::getline(file, line);) {
    ++number;
    // Each line is tried by itself, so one run reports all the lines that are wrong. The table as
    // a whole fails only after the last.
    try {
      const std::vector<std::string> cells = cellsOf(line);
      if (number == 1) {
        if (cells != kColumns) throw std::runtime_error("the columns must be: field vi en id pt es");
      } else if (!cells[0].empty() && cells[0][0] != '#') {
        rows.push_back(rowOf(cells, kind));
        // The set is shared by all tables of a run, which is how a name that another table has is
        // found.
        if (!known.insert(cells[0]).second)
          throw std::runtime_error(cells[0] + " has a row already, here or in another table");
      }
    } catch (const std::exception& e) {
      std::cerr << path << ":" << number << ": error: " << e.what() << "\n";
      failed = true;
    }
  }
  if (failed) throw std::runtime_error(path + ": see above");
  // The name without folder and ending becomes the name of the header: texts/racing.tsv gives
  // racing.
  return {std::filesystem::path(path).stem(), std::move(rows)};
}

// --- What the client says

// Many fields have Vietnamese names, so each says in English what it is.
std::string header(const std::vector<Row>& rows) {
  struct List {
    int length = 0;
    std::string texts;
  };
  std::map<std::string, List> lists;
  std::string code = "#pragma once\n#include <string>\n\nnamespace MyTT {\n";
  for (const Row& row : rows) {
    // This is the finished literal, so the comment it goes into ends with a quote or with nullptr,
    // and not with a backslash that would draw in the next line.
    const std::string& english = row.texts[1];
    if (const size_t end = row.field.find('['); end != std::string::npos) {
      // The length is the number of rows seen: list[0], list[1] and list[2] become one declaration
      // of list[3]. Lists are written after the single fields, sorted by name.
      List& list = lists[row.field.substr(0, end)];
      ++list.length;
      list.texts += " " + english;
    } else {
      code += "extern std::string " + row.field + ";  // " + english + "\n";
    }
  }
  for (const auto& [name, list] : lists)
    code += "extern std::string " + name + "[" + std::to_string(list.length) + "];  //" + list.texts + "\n";
  return code + "}\n";
}

std::string source(const std::vector<Table>& tables) {
  std::string includes, fields, list;
  for (const Table& table : tables) {
    includes += "#include \"client/texts/" + table.name + ".h\"\n";
    for (const Row& row : table.rows) {
      const size_t end = row.field.find('[');
      if (end == std::string::npos) fields += "std::string " + row.field + ";\n";
      // A list is defined once, at its entry 0, and decltype takes the length from the header's
      // declaration. A list without a row for [0] would be declared but not defined.
      if (row.field.ends_with("[0]"))
        fields += "decltype(" + row.field.substr(0, end) + ") " + row.field.substr(0, end) + ";\n";
      // Each row ties a name to the address of its field and to its texts in the order of the
      // columns.
      list += "    {\"" + row.field + "\", &" + row.field + ", {";
      for (const std::string& text : row.texts) list += text + ", ";
      list += "}},\n";
    }
  }
  return "#include \"client/base/MyTT.h\"\n" + includes + "\nnamespace MyTT {\n" + fields +
         "\nstatic constexpr Row kRows[] = {\n" + list + "};\nconst std::span<const Row> rows(kRows);\n}\n";
}

// --- What the server says

std::string serverHeader(const std::vector<Row>& rows) {
  std::string code = "#pragma once\n#include \"server/Text.h\"\n\nnamespace server::words {\n";
  for (const Row& row : rows)
    code += "extern const Words<" + std::to_string(row.places) + "> " + row.field + ";\n";
  return code + "}\n";
}

std::string listOf(const Row& row) {
  std::string list = "{";
  for (const std::string& text : row.texts) list += text + ", ";
  return list + "}";
}

std::string serverSource(const std::vector<Table>& tables) {
  std::string includes, texts;
  for (const Table& table : tables) {
    includes += "#include \"server/texts/" + table.name + ".h\"\n";
    for (const Row& row : table.rows)
      texts +=
          "constexpr Words<" + std::to_string(row.places) + "> " + row.field + "{" + listOf(row) + "};\n";
  }
  // The headers have to come first: a constexpr variable is visible to other sources only if it
  // was declared extern before.
  return includes + "\nnamespace server::words {\n" + texts + "}\n";
}

// A header that stays the same keeps its time, so that a new text doesn't rebuild all who include it.
void writeIfNew(const std::string& path, const std::string& text) {
  std::stringstream old;
  // A file that doesn't exist yet reads as empty, which differs from any generated text, so it
  // gets written.
  old << std::ifstream(path).rdbuf();
  if (old.str() == text) return;
  std::ofstream file(path, std::ios::binary);
  // Flushed before the check, so that a failure such as a full disk is noticed here.
  file << text << std::flush;
  if (!file) throw std::runtime_error(path + ": can't be written");
}

}  // namespace

int main(int count, char** words) {
  const std::map<std::string, Kind> kinds{{"client", Client}, {"server", Server}};
  // With too few words this looks for an empty name, which isn't among the kinds, so that case and
  // a wrong kind both end in the usage.
  const auto kind = kinds.find(count > 3 ? words[1] : "");
  if (kind == kinds.end()) {
    std::cerr << "usage: makeTexts client|server FOLDER TABLE ...\n";
    return 2;
  }
  try {
    const std::string folder = words[2] + std::string("/");
    std::set<std::string> known;
    std::vector<Table> tables;
    // All tables are read before anything is written, so a mistake in one of them leaves the old
    // files as they were.
    for (int i = 3; i < count; ++i) tables.push_back(readTable(words[i], kind->second, known));
    for (const Table& table : tables)
      writeIfNew(folder + table.name + ".h",
                 kind->second == Client ? header(table.rows) : serverHeader(table.rows));
    writeIfNew(folder + "texts.cpp", kind->second == Client ? source(tables) : serverSource(tables));
  } catch (const std::exception& e) {
    std::cerr << e.what() << "\n";
    return 1;
  }
}
