#include <iostream>

#include "client/data/ActionTable.h"
#include "content/Workshop.h"
#include "content/tables/prices.h"

namespace content {
namespace {

const Row::Choices<int8_t> kTypes{
    {"other", ActionInfo::Type_Other},        {"pose", ActionInfo::Type_Move_Stand},
    {"item", ActionInfo::Type_TT_Item},       {"face", ActionInfo::Type_Face},
    {"gesture", ActionInfo::Type_Anim},       {"together", ActionInfo::Type_TT_Stand},
    {"onSeat", ActionInfo::Type_TT_Ghe1},     {"onSeatForTwo", ActionInfo::Type_TT_Ghe2},
    {"inBed", ActionInfo::Type_TT_Giuong1},   {"inBedForTwo", ActionInfo::Type_TT_Giuong2},
    {"food", ActionInfo::Type_Quest},         {"gift", ActionInfo::Type_Action_Gift},
    {"follow", ActionInfo::Type_Follow},      {"inCar", ActionInfo::Type_SIT_INCAR},
    {"swimming", ActionInfo::Type_Anim_Swim}, {"swimmingTogether", ActionInfo::Type_TT_Swim},
    {"flying", ActionInfo::Type_Anim_Fly},    {"flyingTogether", ActionInfo::Type_TT_Fly},
    {"wedding", ActionInfo::Type_Wedding}};
const Row::Choices<std::string> kGenders{{"different", "1"}, {"same", "2"}};

// Both a boy and a girl have every clip.
bool hasClip(const AssetList& assets, const std::string& clip) {
  return clip.empty() ||
         (assets.find(AssetKind::Clip, "b@" + clip) && assets.find(AssetKind::Clip, "g@" + clip));
}

// Until all clips are made, what lacks its own is left out.
void leaveOut(ActionTable::File& file, const AssetList& assets) {
  const auto lacksClips = [&](const ActionInfo& action) {
    return !hasClip(assets, action.IDAnim) || !hasClip(assets, action.IDAnim2);
  };
  if (const size_t count = std::erase_if(file.actions, lacksClips))
    std::cerr << "content: " << count << " actions wait for their clips\n";
}

void readAction(Workshop& shop, const Row& row, ActionTable::File& file) {
  ActionInfo& action = file.actions.emplace_back();
  action.ID = action.IDIcon = row.get<int16_t>("id");
  action.name = row.get<std::string>("name");
  action.type = row.choice("type", kTypes);
  action.IDAnim = row.get("clip", "");
  action.IDAnim2 = row.get("otherClip", "");
  action.loop = row.get<int8_t>("loop", 0);
  action.checkGender = row.choice<std::string>("genders", kGenders, "");
  action.IDTextureBefore = row.get<int16_t>("face", 0);
  action.IDActionMove = row.get<int16_t>("walking", -1);
  action.actionSpeed = row.get("speed", 0.f);
  const Price price = priceOf(row);
  action.moneyType = price.money == Price::Gems;
  action.price = price.amount;
  if (row.has("effect")) {
    file.effects.push_back({action.ID, row.get<int16_t>("effect")});
    shop.need(AssetKind::Scene, file.effects.back().IDParticleNew, row);
  }
  shop.define("action", action.ID, row);
  if (action.IDActionMove > 0) shop.need("action", action.IDActionMove, row);
  shop.addPicture(AssetKind::ActionIcon, action.IDIcon, row);
}

const Adds actions([](Workshop& shop) {
  ActionTable::File file;
  for (const Row& row : shop.rows("tables/actions.xml")) readAction(shop, row, file);
  shop.addTable(TableId::Actions, [file](const AssetList& assets) mutable {
    leaveOut(file, assets);
    for (auto& action : file.actions)
      action.imgVersion = assets.find(AssetKind::ActionIcon, std::to_string(action.IDIcon))->version;
    return writeTable(file);
  });
});

}  // namespace
}  // namespace content
