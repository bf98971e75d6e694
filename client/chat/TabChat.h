#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "client/data/MyImage.h"
#include "engine/core/Object.h"

class MyScreen;
class Prefabs_ChatInfo;

// The latest lines that people around have said, over the world. They go when nobody says anything.
class TabChat : public engine::Behaviour {
 public:
  struct ChatInfo {
    int32_t idUser = 0;
    std::string namePlayer, content;  // the name as it is, the line as rich text
    ImagePtr imgVip = nullptr;
    int32_t IDvoice = -1;                // -1: a text
    int32_t cl_name = -1, cl_text = -1;  // 0xRRGGBB; -1: as usual
  };
  static void DoChat(const ChatInfo& line);
  static float coveredBelow();  // so high do they reach from the lower edge

  void created() override;
  void late() override;
  void clear();
  float highest() const { return highest_; }  // all lines together

 private:
  void add(const ChatInfo& line);
  void SetSize();
  void followScreen();
  void place(const MyScreen& screen);

  std::array<engine::Ref<Prefabs_ChatInfo>, 4> lines_;  // the latest last
  engine::Vec2 basePosMenuChat_{0};
  static constexpr float kRow = 73;  // a line of one row
  float highest_ = 4 * kRow;
  float typing_ = 0;        // so high is the line to type into
  float countDestroy_ = 0;  // seconds since the last line
  bool isHidden_ = false;   // another view stands before the world
};
