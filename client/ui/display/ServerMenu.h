#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "client/ui/parts/MyButton.h"
#include "engine/core/Singles.h"

class MyAsset;

// A button that the server has put into the top row. Its pictures are downloaded.
struct MenuSV {
  int32_t ID = 0;
  int16_t idImg = 0, idImgFocus = 0;                                    // the second one while it is pressed
  bool isMap = false, isCity = false, isDance = false, isFarm = false;  // where it shows
  MyButton btnSV;
  std::shared_ptr<MyAsset> assetImg, assetImgFocus;  // until it shows them
};

// They stay until the server takes them back, also over a restart of the client.
class ServerMenu {
 public:
  static ServerMenu& gI() { return engine::single<ServerMenu>(); }

  void setMenuShopSV(MenuSV button);  // unless there is one with its id
  void delMenuShopSV(int32_t id);
  bool checkListBtnSV(int32_t id) const;
  void update();  // each physics step

  std::vector<MenuSV> listBtnSv;
};
