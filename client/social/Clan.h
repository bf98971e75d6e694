#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class myReader;

struct MemberClan {
  static constexpr int8_t OWNER = 9, DEPUTY = 8;
  int32_t id = 0;
  std::string name;
  int8_t pos = 0;
  int32_t lvlDance = 0, lvlFarm = 0;
  int64_t addCoin = 0, addGem = 0;  // what it has given
  int32_t addCup = 0;
  bool isOnline = false;
  std::string utfNotice;  // while it is offline
};

struct Clan {
  int16_t idClan = -1, idLogo = -1, level = 0;
  std::string nameClan, nameOwner;
  int16_t curMember = 0, maxMember = 0;
  int64_t coinClan = 0, gemClan = 0;
  int32_t cupClan = 0;
  std::string notiClan;
  std::vector<MemberClan> listMember;  // told with the details only

  std::string members() const { return std::to_string(curMember) + "/" + std::to_string(maxMember); }
  static Clan readDetails(myReader& in);  // behind the id
  static Clan readRank(myReader& in);
};

// All clans, as far as they have been told.
class ClanRanking {
 public:
  enum Filter { LEVEL, COIN, GEM, CUP };

  std::vector<Clan> listClan;
  // Who is there already keeps its name and its badge.
  void add(std::vector<Clan> page);
  void sort(int filter);                     // the best first
  bool findFirst(std::string_view keyword);  // those whose name has it; false: none has
};
