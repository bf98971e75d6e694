#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/characters/HealthInfo.h"
#include "client/characters/PetOnShow.h"
#include "client/characters/WornPart.h"

// What the server tells about one player.
struct Profile {
  struct Health {
    std::string sTitle;
    std::vector<HealthInfo> listHealth, listAffect;  // bars, effects
    bool isAny() const { return !listHealth.empty() || !listAffect.empty(); }
  };
  struct Child {
    static Child read(myReader& in);
    int16_t IDpet = 0, IDinfo = 0;
    std::string name;
    float size = 1;
    std::vector<HealthInfo> listStatus;
    std::string curlevel;
    std::vector<std::pair<int16_t, int32_t>> parts;  // with their owners
    int32_t IDPlayer = 0;                            // with whom it goes; 0: nobody
    int8_t typeStatus = 0;                           // 0 not shown, 1 shown, 2 it can also evolve
  };
  struct Marriage {
    int32_t idMarriedPlayer = 0;
    std::string nameMarriedPlayer;
    int8_t sexMarriedPlayer = 0;
    int16_t idImgFirstDay = 0, idImgRing = 0, idImgAppellation = 0;
    std::string firstDay, textLevel, utfTitlecouple;
    int8_t percentLevel = 0;
    std::vector<std::pair<int16_t, std::string>> listInfoMarryNew;  // pictures and texts
    std::vector<WornPart> parts;
    std::vector<Child> listChild;
    int16_t coupleAction = 0;
  };

  Profile() = default;
  explicit Profile(myReader& in);
  bool isOwn() const;
  // Who brings up babies alone has a marriage too: with himself.
  bool isAlone() const { return marriage && marriage->idMarriedPlayer == id; }

  int32_t id = 0;
  std::string name;
  int8_t gender = 0;
  int8_t day = 0, month = 0;
  int16_t year = 0;
  int8_t appellation = -1;  // the title; -1: none
  std::string sIntro;
  int32_t numberCup = 0;
  std::vector<WornPart> parts;
  int16_t danceLevel = 0, farmLevel = 0;
  int8_t dancePercent = 0, farmPercent = 0;
  int32_t money1 = 0, money2 = 0, money3 = 0;
  int32_t distanceFromMe = 0;
  std::string Address = "0";  // "0": none
  int16_t idStatus = -1;      // the mood, an emoticon
  int8_t vipLevel = 0;
  std::string nameClan;
  Health health;
  std::optional<Marriage> marriage;
  int16_t idImgVip = 0, idImgBGVip = 0;
  std::optional<PetOnShow> pet;
};

// 1 Capricorn to 12 Sagittarius.
int CalZodiac(int day, int month);
