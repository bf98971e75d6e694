// Turns this folder into what the server serves and the client finds built in.
//   makeContent SOURCES BUILD   writes BUILD/content and BUILD/assets/Data
#include <iostream>

#include "content/Building.h"
#include "content/versions.h"
#include "engine/files/files.h"

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "usage: makeContent SOURCES BUILD\n";
    return 2;
  }
  try {
    const auto program = engine::readFile("/proc/self/exe");
    content::Workshop shop(arguments[1], arguments[2]);
    const auto problems = content::Building(arguments[2], content::checksum(program.value())).run(shop);
    for (const std::string& each : problems) std::cerr << "content/" << each << '\n';
    return problems.empty() ? 0 : 1;
  } catch (const std::exception& e) {
    std::cerr << e.what() << '\n';
    return 1;
  }
}
