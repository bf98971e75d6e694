/*
 * Keeps the buttons that the server adds to the top row. A message is read into a MenuSV, and
 * setMenuShopSV makes its button and asks for its pictures. From then on update() polls for the
 * pictures and fits place and visibility to the current screen in each step, until a second kind
 * of message removes the button by its id.
 */
#include "client/ui/display/ServerMenu.h"

#include <algorithm>

#include "client/data/AssetManager.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/people/kinds.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/ui/MyScreen.h"
#include "client/ui/display/Hud.h"
#include "client/ui/kinds.h"
#include "engine/ui/Button.h"

using namespace engine;

static const At step(Moment::ScreenStep, [] { ServerMenu::gI().update(); });

bool ServerMenu::checkListBtnSV(int32_t id) const {
  return std::ranges::find(listBtnSv, id, &MenuSV::ID) != listBtnSv.end();
}

void ServerMenu::setMenuShopSV(MenuSV button) {
  // The first button with an id wins: a repeated message changes nothing, not even the pictures.
  // To replace one, it has to be removed first.
  if (checkListBtnSV(button.ID)) return;
  Button& made = Hud::gI().addToTopRow("BtnSV_" + std::to_string(button.ID));
  // Only the id is captured, because the entry itself is moved into the vector and may move again
  // as that grows.
  made.setOnClick([id = button.ID] { GlobalService::gI().getInfoNPC(id, menuKinds::Thing); });
  button.btnSV = MyButton(&made.object());
  button.assetImg = AssetManager::gI().GetAsset(AssetKind::HouseIcon, button.idImg, true);
  button.assetImgFocus = AssetManager::gI().GetAsset(AssetKind::HouseIcon, button.idImgFocus, true);
  listBtnSv.push_back(std::move(button));
}

void ServerMenu::delMenuShopSV(int32_t id) {
  // The button is closed before its entry is erased, as the entry holds the handle to it.
  for (auto& each : listBtnSv)
    if (each.ID == id) each.btnSV.close();
  std::erase_if(listBtnSv, [id](auto& each) { return each.ID == id; });
}

static void showPictures(MenuSV& button) {
  const auto take = [](std::shared_ptr<MyAsset>& asset) {
    TexturePtr texture = asset ? asset->GetTexture() : nullptr;
    // Dropping the asset once its texture is there makes each picture be set only once; later
    // steps find nothing to take.
    if (texture) asset = nullptr;
    return texture;
  };
  if (const TexturePtr normal = take(button.assetImg))
    button.btnSV.button->object().need<Picture>().setTexture(normal);
  if (const TexturePtr pressed = take(button.assetImgFocus)) button.btnSV.button->setSprites(pressed, {});
}

void ServerMenu::update() {
  using enum MyScreen::Kind;
  const MyScreen* screen = Canvas::gI().currentScreen();
  const auto kind = screen ? screen->kind : World;
  // Dance can only come from an existing screen, so the pointer needs no further test. If no row
  // is found the buttons keep their parent.
  Object* const row = kind == Dance && screen->objScreen ? screen->objScreen->find("Top/MenuSV")
                                                         : Hud::gI().ObjMenuHouseScr.get();
  for (auto& each : listBtnSv) {
    showPictures(each);
    Object& button = each.btnSV.button->object();
    if (row && button.parent() != row) button.setParent(row, Keep::Local);
    // At Home only isFarm counts. Elsewhere isMap is enough, and isDance adds the Dance screen.
    each.btnSV.SetActive(kind == Home ? each.isFarm : each.isMap || (each.isDance && kind == Dance));
  }
}

// --- From the server

namespace {

struct AddButton {
  explicit AddButton(myReader& in) {
    // The reads must follow the order of the message: an int, two shorts, then four bools in the
    // order listed.
    button.ID = in.ReadInt();
    button.idImg = in.ReadShort();
    button.idImgFocus = in.ReadShort();
    for (bool MenuSV::*where : {&MenuSV::isMap, &MenuSV::isCity, &MenuSV::isDance, &MenuSV::isFarm})
      button.*where = in.ReadBool();
  }
  void apply() const { ServerMenu::gI().setMenuShopSV(button); }
  MenuSV button;
};

struct RemoveButton {
  explicit RemoveButton(myReader& in) : id(in.ReadInt()) {}
  void apply() const { ServerMenu::gI().delMenuShopSV(id); }
  int32_t id;
};

const GlobalMessageHandler::Rows rows{
    {Cmd_Message::ADD_MORE_MAIN_MENU, menuButtonKinds::Add, reads<AddButton>},
    {Cmd_Message::ADD_MORE_MAIN_MENU, menuButtonKinds::Remove, reads<RemoveButton>}};

}  // namespace
