#pragma once
#include <cstdint>
#include <vector>

class myReader;

// One map of a house: the yard, or some of its rooms.
struct AreaInfo {
  int16_t IDmodelD = 0, IDmodelN = 0;         // maps by day and by night; 0 or less: none of its own
  int16_t IDmodelOutD = 0, IDmodelOutN = 0;   // what lies around them
  std::vector<std::vector<int8_t>> DataInfo;  // [row][column]: what HouseGrid knows of each cell

  int getLoadMapIDNow() const;
  int getOutMapIDNow() const;
};

// The houses that there are, as the server tells them after the login. Numbers below 0 are models of parks.
struct HouseInfo {
  int8_t type = 0;
  std::vector<AreaInfo> listAreaInfo;  // the yard first

  const AreaInfo* getAreaInfo(int area) const;
  static std::vector<HouseInfo> read(myReader& in);

  static std::vector<HouseInfo>& listHouseInfo();
  static const HouseInfo* getHouseInfo(int type);
  static int getMapInfo(int type);  // the model of a park at this hour; 0: the client has its own
};
