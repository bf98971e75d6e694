/*
 * Turns the rows of actions.xml into the table of actions and into the answer with the default
 * poses. Each row goes by its kind: poses and selfies are collected, and the rest become actions
 * together with their effects, icons and clips. The answer is written at once, whereas the table
 * waits for the list of assets, because the versions of the icons come from there. What rows refer
 * to is announced with need, and each action with define under the same word, "action".
 */
#include "client/data/tables/ActionTable.h"
#include "client/data/tables/files.h"
#include "content/AssetList.h"
#include "content/Workshop.h"
#include "content/folders.h"
#include "content/tables/prices.h"

namespace content {
namespace {

// The words for "type" in the xml and the number each stands for in the table. Two words with one
// number would be told apart nowhere later.
const Row::Choices<int8_t> kTypes{{"other", ActionInfo::Type_Other},
                                  {"pose", ActionInfo::Type_Move_Stand},
                                  {"item", ActionInfo::Type_TT_Item},
                                  {"face", ActionInfo::Type_Face},
                                  {"gesture", ActionInfo::Type_Anim},
                                  {"together", ActionInfo::Type_TT_Stand},
                                  {"onSeat", ActionInfo::Type_TT_Ghe1},
                                  {"onSeatForTwo", ActionInfo::Type_TT_Ghe2},
                                  {"inBed", ActionInfo::Type_TT_Giuong1},
                                  {"inBedForTwo", ActionInfo::Type_TT_Giuong2},
                                  {"food", ActionInfo::Type_Quest},
                                  {"gift", ActionInfo::Type_Action_Gift},
                                  {"follow", ActionInfo::Type_Follow},
                                  {"inCar", ActionInfo::Type_SIT_INCAR},
                                  {"withResident", ActionInfo::Type_TT_NPC},
                                  {"always", ActionInfo::Type_TT_NEW},
                                  {"alwaysGiven", ActionInfo::Type_TT_SV},
                                  {"swimming", ActionInfo::Type_Anim_Swim},
                                  {"swimmingTogether", ActionInfo::Type_TT_Swim},
                                  {"flying", ActionInfo::Type_Anim_Fly},
                                  {"flyingTogether", ActionInfo::Type_TT_Fly},
                                  {"wedding", ActionInfo::Type_Wedding},
                                  {"beforeWedding", ActionInfo::Type_BG_Wedding},
                                  {"afterWedding", ActionInfo::Type_BG_Wedding2},
                                  {"atWedding", ActionInfo::Type_TT_Wedding}};
const Row::Choices<std::string> kGenders{{"different", "1"}, {"same", "2"}};

// Both a boy and a girl have every clip.
void needClip(Workshop& shop, const std::string& clip, const Row& row) {
  // An action may have one clip, two or none; a missing one arrives here as an empty text.
  if (clip.empty()) return;
  for (const char* gender : {"b@", "g@"}) shop.need(AssetKind::Clip, gender + clip, row);
}

void readAction(Workshop& shop, const Row& row, ActionTable::File& file) {
  ActionInfo& action = file.actions.emplace_back();
  // The icon has the number of its action, so the number has to be free among the action icons as
  // well.
  action.ID = action.IDIcon = row.get<int16_t>("id");
  action.name = row.say("name");
  action.type = row.choice("type", kTypes);
  action.IDAnim = row.get("clip", "");
  action.IDAnim2 = row.get("otherClip", "");
  action.loop = row.get<int8_t>("loop", 0);
  action.checkGender = row.choice<std::string>("genders", kGenders, "");
  action.IDTextureBefore = row.get<int16_t>("face", 0);
  action.IDActionMove = row.get<int16_t>("walking", -1);
  action.actionSpeed = row.get("speed", 0.f);
  const Price price = priceOf(row);
  action.moneyType = int8_t(price.money);  // 2: everybody can do it
  action.price = price.amount;
  if (row.has("effect")) {
    // One action can put two entries into this list, one for "effect" and one for "held".
    file.effects.push_back({action.ID, row.get<int16_t>("effect")});
    shop.need(AssetKind::Scene, file.effects.back().IDParticleNew, row);
  }
  if (row.has("held")) {  // a part that is worn as long as the action lasts
    // Worn parts share the list with effects and are told apart by this offset: part 15 is written
    // as 20015. The sum has to fit 16 bits, so parts go up to 12767. What is asked for below is
    // the part without the offset.
    constexpr int16_t kWorn = 20000;
    const auto part = row.get<int16_t>("held");
    file.effects.push_back({action.ID, int16_t(kWorn + part)});
    shop.need(AssetKind::Part, part, row);
  }
  shop.define("action", action.ID, row);
  // Without "walking" this is -1, and neither that nor 0 refers to another action.
  if (action.IDActionMove > 0) shop.need("action", action.IDActionMove, row);
  shop.addPicture(AssetKind::ActionIcon, action.IDIcon, row);
  shop.loadFirst(AssetKind::ActionIcon, action.IDIcon);
  needClip(shop, action.IDAnim, row);
  needClip(shop, action.IDAnim2, row);
}

// How one walks, swims and flies, in this order, and the poses for selfies.
engine::Bytes writePoses(Workshop& shop, const std::vector<Row>& poses, const Row& selfies) {
  // The order and width of what is written here is the format itself: a reader takes the values
  // one after the other without names, so a change has to be made on both sides.
  myWriter out;
  out.writeByte(0);
  out.writeShort(int16_t(poses.size()));
  for (const Row& row : poses) {
    for (const char* name : {"move", "stand"}) {
      const auto action = row.get<int16_t>(name);
      shop.need("action", action, row);
      out.writeShort(action);
    }
    // Speed goes out in tenths, rounded: 3.5 becomes 35. One byte holds at most 127, so speeds end
    // at about 12.7.
    out.writeByte(int8_t(std::lround(row.get<float>("speed") * 10)));
  }
  out.writeShort(0);
  out.writeShort(0);
  const auto actions = selfies.list<int16_t>("actions");
  // The count is a single signed byte, so there is room for 127 actions.
  out.writeByte(int8_t(actions.size()));
  for (int16_t action : actions) {
    shop.need("action", action, selfies);
    out.writeShort(action);
  }
  return out.takeData();
}

const Adds actions([](Workshop& shop) {
  ActionTable::File file;
  std::vector<Row> poses, selfies;
  // The order of the poses in the xml is kept, and it gives them their meaning. A row of any other
  // kind is read as an action.
  for (const Row& row : shop.rows("tables/actions.xml"))
    if (row.kind() == "pose")
      poses.push_back(row);
    else if (row.kind() == "selfies")
      selfies.push_back(row);
    else
      readAction(shop, row, file);
  // Only the first row of selfies counts, and at throws if there is none. The bytes are made once,
  // here, and every request gets the same ones.
  shop.addAnswer(kDefaultPoses, [bytes = writePoses(shop, poses, selfies.at(0))](auto&) { return bytes; });
  // Mutable because it fills the versions into its own copy of the file. The result of find is
  // used as it is, which relies on readAction adding a picture for each action.
  shop.addTable(TableId::Actions, [file](const AssetList& assets) mutable {
    for (auto& action : file.actions)
      action.imgVersion = assets.find(AssetKind::ActionIcon, std::to_string(action.IDIcon))->version;
    return writeTable(file);
  });
});

}  // namespace
}  // namespace content
