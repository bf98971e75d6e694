#pragma once
#include "client/data/MyImage.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// A title that a player can carry, with an animated picture.
struct NickNameInfo {
  int8_t ID = 0;
  std::string name;
  int16_t IDImageInfo = 0;  // the first of its pictures
  int8_t countFrameImageInfo = 0;
  int16_t IDImageName = 0;
  int8_t countFrameImageName = 0;

  void loadImageProfile();          // what is missing of the pictures; to be called until they are there
  ImagePtr GetNickNameImg() const;  // the one to show now; none while it is missing

  static void columns(auto& file, auto& title) {
    file(title.ID, title.name, title.IDImageInfo, title.countFrameImageInfo, title.IDImageName,
         title.countFrameImageName);
  }

 private:
  std::vector<ImagePtr> imgProfile_;
};

class NickNameTable {
 public:
  std::shared_ptr<NickNameInfo> getNickNameInfo(int32_t ID) const {
    return listNickNameInfo.find(int8_t(ID));
  }

  Records<&NickNameInfo::ID> listNickNameInfo;

  struct File {
    std::vector<NickNameInfo> titles;
    static void columns(auto& file, auto& table) { file(counted<int8_t>(table.titles)); }
    void publish();
  };
};
