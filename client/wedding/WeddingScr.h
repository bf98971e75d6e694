#pragma once
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"
#include "client/wedding/Ceremony.h"
#include "client/world/Show.h"

class Mirel;
class WeddingStage;

// A ceremony, which each client plays by itself from the same script: the couple walks and acts, cameras film
// it to music, people speak, and the guests do what they like. Then all are in a room to dance.
class WeddingScr : public MyScreen {
 public:
  static WeddingScr& gI() { return engine::single<WeddingScr>(); }
  WeddingScr();
  ~WeddingScr() override;

  void startWedding(WeddingScript script);
  void beginIfCoupleIsThere();
  void endWedding();
  void doOnOffName();
  void showPlate(const std::string& groom, const std::string& bride) const;  // whose wedding it is

  void show() override;
  void update() override;
  void updateKey() override;
  bool goBack() override { return true; }  // it comes to its end
  bool isFreeChatGuest() const;            // who watches may type a line
  void onChatFromMe(const std::string& text) override;

 private:
  void build();
  void borrow();
  void film();
  void perform(const Ceremony::News& news);
  void beginCut();
  void endCut();
  void seatMusicians() const;
  void startNextStep(const WeddingInfo& step);
  void walk(const WeddingInfo& step, Mirel& groom, Mirel& bride);
  void slowDown(Mirel& who, int16_t vMove);
  void speedUp();
  void doOnChat(const WeddingChatInfo& line) const;
  void showNamesOfCouple() const;
  Ceremony::Couple couple() const;

  WeddingScript script_;
  std::unique_ptr<Ceremony> ceremony_;
  std::unique_ptr<WeddingStage> stage_;
  std::vector<std::pair<engine::Ref<Mirel>, float>> speeds_;  // the couple's own
  std::optional<Show> show_;                                  // while it goes on
  bool isLoadCamComplete_ = false, isSetListTavoer_ = false, showName_ = true;
  bool isAwaited_ = false;  // the script is there, but not yet the couple

 public:  // bound from the template
  MyButton btnChat, btnEmo, btnName, btnShoot;
  engine::Ref<engine::Object> plate;
  engine::Ref<engine::Label> txtCouple;
  engine::Ref<engine::Picture> dark;  // between two steps
};
