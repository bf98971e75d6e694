/*
 * Describes achievements and their rewards as the table file lays them out. The columns functions
 * name the fields in file order, so changing that order changes the format that is read.
 */
#pragma once
#include <vector>

#include "client/data/tables/columns.h"

struct QuaThanhTuu {  // a reward
  int8_t typeQ = 0;
  int16_t imgQ = 0;
  std::string infoQ;
  static void columns(auto& file, auto& reward) { file(reward.typeQ, reward.imgQ, reward.infoQ); }
};

struct ItemThanhTuu {
  int16_t ID = 0, img = 0;
  std::string name, info;
  std::vector<QuaThanhTuu> listQ;

  // How far the player has come; an answer of its own tells.
  std::string progress;
  // This and its neighbours progress and status are not among the columns, so a freshly read table
  // has their defaults.
  float value = 0;
  int8_t status = 0;

  static void columns(auto& file, auto& achievement) {
    // The number of rewards is stored in one byte, which allows at most 255 for an achievement.
    file(achievement.ID, achievement.img, achievement.name, achievement.info,
         counted<uint8_t>(achievement.listQ));
  }
};

class AchievementTable {
 public:
  std::vector<ItemThanhTuu> listItemThanhTuu;

  struct File {
    std::vector<ItemThanhTuu> achievements;
    static void columns(auto& file, auto& table) { file(table.achievements); }
    void publish();
  };
};
