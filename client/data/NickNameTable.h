/*
 * Describes the titles and finds them by their ID. File takes them in through columns(), and
 * publish() then makes them the table in use.
 */
#pragma once
#include "client/data/Records.h"
#include "client/data/columns.h"

// A title that a player can carry, with an animated picture.
struct NickNameInfo {
  int8_t ID = 0;
  std::string name;
  int16_t IDImageInfo = 0;  // the first of its pictures
  int8_t countFrameImageInfo = 0;
  int16_t IDImageName = 0;
  int8_t countFrameImageName = 0;

  static void columns(auto& file, auto& title) {
    // This order is the order of the values in the file.
    file(title.ID, title.name, title.IDImageInfo, title.countFrameImageInfo, title.IDImageName,
         title.countFrameImageName);
  }
};

class NickNameTable {
 public:
  std::shared_ptr<NickNameInfo> getNickNameInfo(int32_t ID) const {
    // The ID is cut to eight bits, so it has to lie within -128..127: 300 would look for 44.
    return listNickNameInfo.find(int8_t(ID));
  }

  Records<&NickNameInfo::ID> listNickNameInfo;

  struct File {
    std::vector<NickNameInfo> titles;
    static void columns(auto& file, auto& table) { file(counted<int8_t>(table.titles)); }
    void publish();
  };
};
