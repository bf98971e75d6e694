#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "content/Workshop.h"

namespace content {

// Makes all that a workshop has taken down, and writes it for the server (see Built) and the client. What was
// made from the same things by the last build stays.
class Building {
 public:
  // `program` stands for the code that makes things.
  Building(std::filesystem::path folder, uint32_t program) : folder_(std::move(folder)), program_(program) {}

  std::vector<std::string> run(Workshop& shop);  // returns what is wrong; nothing has changed then

 private:
  struct Item {              // one file to make
    std::string file, name;  // the name is for people
    const Workshop::Source* source;
    const Workshop::AssetName* asset = nullptr;  // none for a built-in resource
    bool isNew = true;
    engine::Bytes bytes = {};  // only of a new one
    int16_t version = 0;
    int32_t size = 0;
  };

  void readLast();
  std::vector<Item> list(const Workshop& shop) const;
  void takeOver(std::vector<Item>& items) const;
  static std::vector<std::string> make(std::vector<Item>& items);
  static AssetList listed(const std::vector<Item>& items, const Workshop& shop);
  void removeOthers(const std::vector<Item>& items) const;
  void writeIndex(const std::vector<Item>& items, const AssetList& assets,
                  const std::map<std::string, engine::Bytes>& tables) const;

  std::filesystem::path folder_;
  uint32_t program_;
  struct Last {
    uint32_t recipe = 0;
    int16_t version = 0;
  };
  std::map<std::string, Last> last_;  // by file
};

}  // namespace content
