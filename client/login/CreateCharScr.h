#pragma once
#include <memory>
#include <vector>

#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
class Picture;
}  // namespace engine

struct ItemPart;
class Figure;
class Mirel;
class MyAsset;

// A new player's first screen: a character that turns on a small stage, and what it is to look like.
class CreateCharScr : public MyScreen {
 public:
  static CreateCharScr& gI() { return engine::single<CreateCharScr>(); }
  CreateCharScr();
  ~CreateCharScr() override;

  void show() override;
  void update() override;
  void updateKey() override;

  Mirel* player() const;  // none before the clothes are known, and while the screen is not in use
  void removePlayer();
  bool isOpen() const { return (isBegin_ || figure_) && IsCurrent(); }

  void onAccountWithoutCharacter();  // the login went well
  void onWrongPass();                // of the account that was to be used instead

  bool isCheckDieuKhoan = true;  // the terms are agreed to
  bool showDefaultInfo = false;  // the server wants something to stand where nobody is asked

 private:
  struct Choice {
    std::vector<std::shared_ptr<ItemPart>> parts;
    size_t index = 0;
  };
  void build();
  void waitForParts();
  void leaveView();
  void writeTexts();
  void changeGender(int8_t gender);
  void setList();
  void next(Choice& choice);
  void wear(const Choice& choice);
  void BtnDieuKhoan_Click();
  void CreatePlayer_Click();
  void createChar();

  std::unique_ptr<Figure> figure_;
  Choice hair_, shirt_, trousers_, shoes_;
  std::vector<std::shared_ptr<MyAsset>> models_;  // of all that is offered, so that each tap shows at once
  bool isBegin_ = false;                          // the character has to be built
  double askedForParts_ = 0, shownSince_ = 0;     // seconds of the game
  bool isBehindView_ = false;

 public:  // bound from the template
  MyButton btnBoy, btnGirl, btnHair, btnShirt, btnTrousers, btnShoes, btnTerms, btnCreate, btnLogin;
  engine::Ref<engine::InputField> tfName, tfDay, tfMonth, tfYear;
  engine::Ref<engine::Label> txtTitle;
  engine::Ref<engine::Picture> imgBoy, imgGirl, imgTerms;
};
