#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/data/MyImage.h"
#include "client/ui/parts/MyButton.h"
#include "engine/core/Singles.h"

// What many screens share: the money bar, pictures, and amounts of money as text.
class ResGame {
 public:
  static ResGame& gI() { return engine::single<ResGame>(); }
  ResGame();

  // --- The money bar. The longer one tells gems that can be given away from those that cannot.
  void ShowResMoney();
  void ShowResMoneyExt();
  void HideResMoney();
  void HideResMoneyExt();
  void SetTextMoney();
  void SetTextMoneyExt();
  void update();  // each physics step

  // --- Amounts: 1.234.567, and from somewhat above `valueConvert` on in thousands: 1.234K
  static constexpr int32_t MILLION = 1'000'000, BILLION = 1'000'000'000;  // for gems and cups; for coins
  static std::string convertMoneyToString(int64_t val, int32_t valueConvert);
  static std::string convertMoneyToString(int64_t val);
  static int32_t convertStringToMoney(std::string_view text);  // throws when it is none
  static constexpr engine::Color COINS_COLOR{254.f / 255, 189.f / 255, 51.f / 255, 1},
      GEM_COLOR{19.f / 255, 205.f / 255, 55.f / 255, 1},
      QUANTITY_COLOR{37.f / 255, 167.f / 255, 225.f / 255, 1};

  static std::string ConvertVN(std::string_view text);  // without the marks on its letters, for searches

  // --- Pictures
  void loadImageGlobal();  // again whenever the language has changed
  static std::vector<ImagePtr> CreateArrayImage(const std::string& path, int n);
  static ImagePtr getImgOnNameChar(int16_t id);  // none until it has been loaded

#define IMAGE(name, path) ImagePtr name;
#define IMAGES(name, path, count) std::vector<ImagePtr> name;
#define LANGUAGE_IMAGES IMAGES
#include "client/data/sharedImages.inc"
#undef IMAGE
#undef IMAGES
#undef LANGUAGE_IMAGES
  engine::TexturePtr texLoading;  // stands for a picture that is on its way
  engine::TexturePtr texCoin, texGem, texGemLock, texExp;
  std::array<engine::TexturePtr, 5> texBgItem;  // behind things in the store

 private:
  void SetNewUI();
  void LoadUsedTextures();

 public:  // bound from the template
  engine::Ref<engine::Object> objResMoney, objResMoneyExt;
  engine::Ref<engine::Label> BtnCoin, BtnCoinExt;  // they only tell
  MyButton BtnGem, BtnGemExt, BtnGemLock;
};
