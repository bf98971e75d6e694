// Performs the songs of songs.xml. That takes a while, so it is done apart from all else, and only when the
// notes or the instruments have changed.
//   makeMusic SOURCES FOLDER   writes FOLDER/1.ogg and so on
#include <fstream>
#include <future>
#include <iostream>

#include "content/SourceFile.h"
#include "content/music/perform.h"
#include "content/versions.h"
#include "engine/files/files.h"

using namespace content;

static void write(const std::filesystem::path& file, engine::BytesView bytes) {
  std::ofstream out(file, std::ios::binary);
  out.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
  if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
}

static void performAll(const std::filesystem::path& sources, const std::filesystem::path& folder) {
  const auto notes = std::make_shared<SourceFile>(sources, kSongs);
  const auto program = engine::readFile("/proc/self/exe");
  const std::string madeFrom = std::to_string(checksum(notes->bytes(), checksum(program.value())));
  const auto last = engine::readFile(folder / "made-from");
  if (last && engine::textOf(*last) == madeFrom) return;

  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  std::vector<std::future<void>> songs;
  for (auto& [row, score] : readSongs(Row(notes, notes->top()).rows()))
    songs.push_back(std::async(std::launch::async, [&folder, score, id = row.get<std::string>("id")] {
      write(folder / (id + ".ogg"), perform(*score));
    }));
  for (auto& song : songs) song.get();
  write(folder / "made-from", engine::bytesOf(madeFrom));
}

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "usage: makeMusic SOURCES FOLDER\n";
    return 2;
  }
  try {
    performAll(arguments[1], arguments[2]);
    return 0;
  } catch (const std::exception& e) {
    std::cerr << "content/" << e.what() << '\n';
    return 1;
  }
}
