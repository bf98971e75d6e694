// Turns the tables of texts into code: racing.tsv becomes racing.h, which declares its texts.
//   makeTexts FOLDER TABLE ...   writes a header for each table and one source, texts.cpp, for all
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

const std::vector<std::string> kColumns{"field", "vi", "en", "id", "pt", "es"};

struct Row {
  std::string field;               // or one entry of a list: "list[2]"
  std::vector<std::string> texts;  // C++ literals, one a language
};

struct Table {
  std::string name;
  std::vector<Row> rows;
};

// A cell may stand in quotes, which make spaces at its ends visible; a quote inside is then doubled.
std::string unquoted(const std::string& cell) {
  if (cell.size() < 2 || cell.front() != '"' || cell.back() != '"') return cell;
  std::string text;
  for (size_t i = 1; i + 1 < cell.size(); ++i) {
    text += cell[i];
    if (cell[i] == '"') ++i;
  }
  return text;
}

std::vector<std::string> cellsOf(std::string line) {
  if (!line.empty() && line.back() == '\r') line.pop_back();
  std::vector<std::string> cells;
  std::istringstream stream(line + '\t');
  for (std::string cell; std::getline(stream, cell, '\t');) cells.push_back(unquoted(cell));
  return cells;
}

// "\n" is written as it is in C++.
std::string literal(const std::string& text) {
  if (text == "-") return "nullptr";
  std::string quoted = "\"";
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '"' || (text[i] == '\\' && text.substr(i, 2) != "\\n")) quoted += '\\';
    quoted += text[i];
  }
  return quoted + '"';
}

bool isField(const std::string& name) {
  const size_t end = name.find('[');
  if (name.empty() || std::isdigit(uint8_t(name[0])) || end == 0) return false;
  for (char c : name.substr(0, end))
    if (!std::isalnum(uint8_t(c)) && c != '_') return false;
  return end == std::string::npos || name.back() == ']';
}

Row rowOf(const std::vector<std::string>& cells) {
  if (!isField(cells[0])) throw std::runtime_error("\"" + cells[0] + "\" can't name a field");
  if (cells.size() != kColumns.size())
    throw std::runtime_error(cells[0] + " has " + std::to_string(cells.size() - 1) + " texts, not " +
                             std::to_string(kColumns.size() - 1));
  Row row{cells[0], {}};
  for (size_t i = 1; i < cells.size(); ++i) {
    if (cells[i].empty()) throw std::runtime_error(cells[0] + " has no text in \"" + kColumns[i] + "\"");
    row.texts.push_back(literal(cells[i]));
  }
  return row;
}

// A field stands in one table only, for all share one namespace.
Table readTable(const std::string& path, std::set<std::string>& known) {
  std::ifstream file(path);
  if (!file) throw std::runtime_error(path + ": can't be read");
  std::vector<Row> rows;
  int number = 0;
  bool failed = false;
  for (std::string line; std::getline(file, line);) {
    ++number;
    try {
      const std::vector<std::string> cells = cellsOf(line);
      if (number == 1) {
        if (cells != kColumns) throw std::runtime_error("the columns must be: field vi en id pt es");
      } else if (!cells[0].empty() && cells[0][0] != '#') {
        rows.push_back(rowOf(cells));
        if (!known.insert(cells[0]).second) throw std::runtime_error(cells[0] + " stands here a second time");
      }
    } catch (const std::exception& e) {
      std::cerr << path << ":" << number << ": error: " << e.what() << "\n";
      failed = true;
    }
  }
  if (failed) throw std::runtime_error(path + ": see above");
  return {std::filesystem::path(path).stem(), std::move(rows)};
}

std::string header(const std::vector<Row>& rows) {
  std::map<std::string, int> lists;  // their lengths
  for (const Row& row : rows)
    if (const size_t end = row.field.find('['); end != std::string::npos) ++lists[row.field.substr(0, end)];
  std::string code = "#pragma once\n#include <string>\n\nnamespace MyTT {\n";
  for (const Row& row : rows)
    if (row.field.find('[') == std::string::npos) code += "extern std::string " + row.field + ";\n";
  for (const auto& [name, length] : lists)
    code += "extern std::string " + name + "[" + std::to_string(length) + "];\n";
  return code + "}\n";
}

std::string source(const std::vector<Table>& tables) {
  std::string includes, fields, list;
  for (const Table& table : tables) {
    includes += "#include \"client/texts/" + table.name + ".h\"\n";
    for (const Row& row : table.rows) {
      const size_t end = row.field.find('[');
      if (end == std::string::npos) fields += "std::string " + row.field + ";\n";
      if (row.field.ends_with("[0]"))
        fields += "decltype(" + row.field.substr(0, end) + ") " + row.field.substr(0, end) + ";\n";
      list += "    {\"" + row.field + "\", &" + row.field + ", {";
      for (const std::string& text : row.texts) list += text + ", ";
      list += "}},\n";
    }
  }
  return "#include \"client/base/MyTT.h\"\n" + includes + "\nnamespace MyTT {\n" + fields +
         "\nstatic constexpr Row kRows[] = {\n" + list + "};\nconst std::span<const Row> rows(kRows);\n}\n";
}

// A header that stays the same keeps its time, so that a new text doesn't rebuild all who include it.
void writeIfNew(const std::string& path, const std::string& text) {
  std::stringstream old;
  old << std::ifstream(path).rdbuf();
  if (old.str() == text) return;
  std::ofstream file(path, std::ios::binary);
  file << text << std::flush;
  if (!file) throw std::runtime_error(path + ": can't be written");
}

}  // namespace

int main(int count, char** words) {
  if (count < 3) {
    std::cerr << "usage: makeTexts FOLDER TABLE ...\n";
    return 2;
  }
  try {
    const std::string folder = words[1] + std::string("/");
    std::set<std::string> known;
    std::vector<Table> tables;
    for (int i = 2; i < count; ++i) tables.push_back(readTable(words[i], known));
    for (const Table& table : tables) writeIfNew(folder + table.name + ".h", header(table.rows));
    writeIfNew(folder + "texts.cpp", source(tables));
  } catch (const std::exception& e) {
    std::cerr << e.what() << "\n";
    return 1;
  }
}
