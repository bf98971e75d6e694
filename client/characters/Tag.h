#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Object.h"

class Mirel;
class MyImage;
class NameScript;
class UIAddMoney;

// What stands around a character: its name with badges, what it says, its shadow, rings and effects.
class Tag {
 public:
  explicit Tag(Mirel& who) : who_(who) {}

  void loadName(float offsetH);
  void loadNameImg();
  void showName(bool isShow);
  void setNameColor(int32_t color);
  std::shared_ptr<MyImage> GetVipImg() const;

  void ShowChatPopup(int type, const std::string& content, int32_t color, int IDvoice, int time,
                     bool isFullChat);
  void ChatPopup(int time, const std::string& chat, bool isFullChat = false) {
    ShowChatPopup(0, chat, 0, -1, time, isFullChat);
  }

  // Lines that it says by itself, with the seconds between them and after the last one.
  void setAutoChat(std::vector<std::string> lines, int32_t timeChat, int32_t timeWaitChat);
  void AutoChat();                                // each physics step
  int32_t timeChat() const { return timeChat_; }  // as long stays what it says

  void AddMoney(int8_t typeMoney, int32_t addMoney);
  void addInfoFly(const std::string& info);  // a text that flies up in the same way
  engine::Ref<Mirel> figure;                 // who is seen in its place, so that it flies up there
  // A level-up of this kind is seen again with onOff 0, and forgotten with 1.
  void CreateLevelUpParticle(int8_t type, int8_t onOff);

  void loadShadow();
  void clearShadow();
  void createCirleDance();
  void destroyCircleDance();
  void createCircleWaitRoom();
  void destroyCircleWaitRoom();
  void setTeamCircle(int32_t type);
  engine::Ref<engine::Object> circleDance, circleWaitRoom;
  engine::Ref<engine::Object> oSS, oHost, oWatch, oChangeCloth, oLoading, oDownload, oTeam;

 private:
  void paintName(engine::Color color);
  void hideForPictures();
  void fly(const std::string& name, const std::function<void(UIAddMoney& label, engine::Vec2 pixel)>& fill);

  Mirel& who_;
  engine::Ref<engine::Object> nameObj_, shadow_;
  engine::Ref<NameScript> nScript_;
  std::set<int8_t> listParticleExp_;

  std::vector<std::string> autoChatText_;
  size_t autoChatIndex_ = 0;
  int32_t timeChat_ = 5, timeWaitChat_ = 10;
  float autoChatWait_ = 0;
};
