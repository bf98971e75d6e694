#pragma once
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// A word that the search of the inventory knows, and the parts that it stands for.
struct HashtagInventory {
  std::string Hashtag;
  std::vector<int16_t> IDitem;
  static void columns(auto& file, auto& tag) { file(tag.Hashtag, tag.IDitem); }
};

// A newer table changes and adds words, and takes none away.
class HashtagTable {
 public:
  Records<&HashtagInventory::Hashtag> listHashtag;

  struct File {
    std::vector<HashtagInventory> tags;
    static void columns(auto& file, auto& table) { file(table.tags); }
    void publish();
  };
};
