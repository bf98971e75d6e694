#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/ui/Popup.h"

namespace engine {
class Label;
class Picture;
}  // namespace engine
class MyImage;
struct PetInfo;

// Describes one thing that the player looks at: clothes, furniture, a prize, a pet. A tap closes it.
class InfoItemPopup : public Popup {
 public:
  static InfoItemPopup& gI() { return engine::single<InfoItemPopup>(); }
  InfoItemPopup() { SetNewUI(); }

  // Its picture may still be on its way: it is asked for until it is there.
  using Icon = std::function<std::shared_ptr<MyImage>()>;

  void startClothInfo(const std::string& name, const std::string& time, const std::string& des, Icon icon);
  void startHouseInfo(const std::string& name, Icon icon);
  // A count of -1 isn't told.
  void startBoxItemInfo(const std::string& name, const std::string& time, Icon icon, int count,
                        const std::string& info);
  void startItemRotateInfo(const std::string& name, const std::string& time, Icon icon);
  void startSuportItemInfo(const std::string& name, const std::string& time, Icon icon, int val, int valSale);
  void startUpdateItemInfo(int id, const std::string& des, const std::string& expire);  // a material
  void startGiftItemInfo(int id, const std::string& des, const std::string& expire);    // a gift box
  void startBoxItemInfoPet(const std::string& name, const std::string& time, Icon icon, int count,
                           const std::string& info);
  void startBoxItemInfoPet(const std::string& name, const PetInfo& pet, const std::vector<std::string>& info);
  void startBoxInfoList(const std::string& name, const std::vector<std::string>& info);

  // What grows or lives in the yard; times are seconds. Without a life time it is a tree.
  struct Growing {
    float time = 0, timeLife = 0;
    int level = 0, exp = 0, sellPrice = 0;
  };
  void StartTreeStableInfo(const std::string& name, Icon icon, const Growing& growing);

  // Lines of text, and facts with a name each. What is told first stands above. What is empty is left out.
  struct About {
    std::string text;
    std::vector<std::pair<std::string, std::string>> facts;
    bool beginsWithFacts = false;
    About& line(const std::string& line);
    About& fact(const std::string& name, const std::string& value);
    About& fact(const std::string& name, int value);
  };

  void follow(std::function<std::string()> text);  // it changes while one reads it

  void update() override;
  void SetNewUI() override;
  void End();

 private:
  void open(const std::string& name, Icon icon, const About& about);
  Icon icon_;
  bool isIconReady_ = false;
  std::function<std::string()> text_;

 public:  // bound from the template
  engine::Ref<engine::Picture> rimgIcon, rtBg;
  engine::Ref<engine::Label> txtName, txtInfo;
  engine::Ref<engine::Object> objBot, objFacts;
};
