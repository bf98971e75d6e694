// Turns assets/texts.tsv, the table of all texts, into the fields of the class Texts.
//   makeTexts TABLE FOLDER   writes FOLDER/Texts.h and FOLDER/Texts.cpp
#include <cctype>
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

std::vector<Row> readTable(const std::string& path) {
  std::ifstream file(path);
  if (!file) throw std::runtime_error(path + ": can't be read");
  std::vector<Row> rows;
  std::set<std::string> known;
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
  return rows;
}

std::string header(const std::vector<Row>& rows) {
  std::map<std::string, int> lists;  // their lengths
  for (const Row& row : rows)
    if (const size_t end = row.field.find('['); end != std::string::npos) ++lists[row.field.substr(0, end)];
  std::string code = "#pragma once\n#include <string>\n\nstruct Texts {\n";
  for (const Row& row : rows)
    if (row.field.find('[') == std::string::npos) code += "  static std::string " + row.field + ";\n";
  for (const auto& [name, length] : lists)
    code += "  static std::string " + name + "[" + std::to_string(length) + "];\n";
  return code +
         "\n  struct Row {\n    const char* name;\n    std::string* field;\n"
         "    const char* texts[5];  // vi, en, id, pt, es; none where a language leaves one out\n  };\n"
         "  static const Row rows[" +
         std::to_string(rows.size()) + "];\n};\n";
}

std::string source(const std::vector<Row>& rows) {
  std::string fields, table;
  for (const Row& row : rows) {
    const size_t end = row.field.find('[');
    if (end == std::string::npos) fields += "std::string Texts::" + row.field + ";\n";
    if (row.field.ends_with("[0]")) fields += "std::string Texts::" + row.field.substr(0, end) + "[];\n";
    table += "    {\"" + row.field + "\", &" + row.field + ", {";
    for (const std::string& text : row.texts) table += text + ", ";
    table += "}},\n";
  }
  return "#include \"client/base/Texts.h\"\n\n" + fields + "\nconst Texts::Row Texts::rows[] = {\n" + table +
         "};\n";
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
  if (count != 3) {
    std::cerr << "usage: makeTexts TABLE FOLDER\n";
    return 2;
  }
  try {
    const std::vector<Row> rows = readTable(words[1]);
    writeIfNew(words[2] + std::string("/Texts.h"), header(rows));
    writeIfNew(words[2] + std::string("/Texts.cpp"), source(rows));
  } catch (const std::exception& e) {
    std::cerr << e.what() << "\n";
    return 1;
  }
}
