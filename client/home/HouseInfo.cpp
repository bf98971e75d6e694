/*
 * Holds the houses that the server describes and picks their maps by the hour. A message is read
 * as a whole into Houses, whose apply then replaces the one shared list. getHouseInfo and
 * getMapInfo search that list, and getAreaInfo goes on from a house to one of its maps. The
 * pointers they return lead into the list and don't outlive its next replacement.
 */
#include "client/home/HouseInfo.h"

#include <algorithm>

#include "client/base/mSystem.h"
#include "client/base/myReader.h"
#include "client/home/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"

static bool isDay() {
  constexpr int kMorning = 6, kEvening = 18;
  const int hour = mSystem::currentHour();
  // The whole of hour 18 is still day, so night is from 19 to 5.
  return hour >= kMorning && hour <= kEvening;
}

int AreaInfo::getLoadMapIDNow() const { return isDay() || IDmodelN <= 0 ? IDmodelD : IDmodelN; }
int AreaInfo::getOutMapIDNow() const { return isDay() || IDmodelOutN <= 0 ? IDmodelOutD : IDmodelOutN; }

const AreaInfo* HouseInfo::getAreaInfo(int area) const {
  return area >= 0 && size_t(area) < listAreaInfo.size() ? &listAreaInfo[size_t(area)] : nullptr;
}

std::vector<HouseInfo>& HouseInfo::listHouseInfo() {
  struct All {
    std::vector<HouseInfo> list;
  };
  return engine::single<All>().list;
}

static const HouseInfo* find(int type) {
  const auto& all = HouseInfo::listHouseInfo();
  const auto found = std::ranges::find(all, type, &HouseInfo::type);
  return found == all.end() ? nullptr : &*found;
}

const HouseInfo* HouseInfo::getHouseInfo(int type) { return type < 0 ? nullptr : find(type); }

int HouseInfo::getMapInfo(int type) {
  // Parks are listed under negative numbers: type 3 looks for -3.
  const HouseInfo* const park = type < 0 ? nullptr : find(-type);
  const AreaInfo* const area = park ? park->getAreaInfo(0) : nullptr;
  return area ? area->getLoadMapIDNow() : 0;
}

namespace {

AreaInfo readArea(myReader& in) {
  AreaInfo area;
  for (int16_t* each : {&area.IDmodelD, &area.IDmodelN, &area.IDmodelOutD, &area.IDmodelOutN})
    *each = in.ReadShort();
  const int columns = in.ReadShort(), rows = in.ReadShort();
  for (int row = 0; row < rows; ++row) {
    const BytesView cells = in.ReadView(columns);
    // HouseGrid takes its width from the first row, so a shorter one must not get in.
    if (cells.size() < size_t(columns)) throw BadRecord("the houses end within a row of cells");
    area.DataInfo.emplace_back(cells.begin(), cells.end());
  }
  return area;
}

struct Houses {
  explicit Houses(myReader& in) : all(HouseInfo::read(in)) {}
  void apply() { HouseInfo::listHouseInfo() = std::move(all); }
  std::vector<HouseInfo> all;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::ADMIN_HOUSE, sampleKinds::Types, reads<Houses>}};

}  // namespace

std::vector<HouseInfo> HouseInfo::read(myReader& in) {
  std::vector<HouseInfo> all;
  // A count of zero or less gives no houses, and apply then empties the list.
  for (int left = in.ReadSByte(); left > 0; --left) {
    HouseInfo& house = all.emplace_back();
    house.type = in.ReadSByte();
    for (int areas = in.ReadSByte(); areas > 0; --areas) house.listAreaInfo.push_back(readArea(in));
  }
  return all;
}
