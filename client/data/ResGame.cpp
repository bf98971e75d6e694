/*
 * Shows the player's money in two bars and holds pictures that are shared across the game. The At
 * entries drive it: the object is made first, which loads textures and builds the bars, then the
 * shared pictures are loaded, and loaded anew at a restart. In each money step update() fades the
 * bars where windows cover them and writes the purse into the one that the current screen asks
 * for. The conversions of amounts and letters use nothing of the object's state.
 */
#include "client/data/ResGame.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "client/base/MyTT.h"
#include "client/base/amounts.h"
#include "client/data/AssetManager.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shell/ScreenManager.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/FreeSpot.h"
#include "client/ui/templates.h"
#include "engine/core/utf8.h"
#include "engine/resources/Library.h"
#include "engine/ui/Group.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Binding<ResGame> parts({newUI("/Scrs/ResGame")},
                                    {part("ResMoney", &ResGame::objResMoney),
                                     part("ResMoney/BtnCoin/Text", &ResGame::BtnCoin),
                                     part("ResMoney/BtnGem", &ResGame::BtnGem),
                                     part("ResMoneyExtend", &ResGame::objResMoneyExt),
                                     part("ResMoneyExtend/BtnCoin/Text", &ResGame::BtnCoinExt),
                                     part("ResMoneyExtend/BtnGem", &ResGame::BtnGemExt),
                                     part("ResMoneyExtend/BtnGemLock", &ResGame::BtnGemLock)});

// The first call of gI() makes the object, so the later entries find it with its bars in place.
static const At start(Moment::StartObjects, [] { ResGame::gI(); });
static const At pictures(Moment::StartImages, [] { ResGame::gI().loadImageGlobal(); });
static const At restart(Moment::RestartPictures, [] { ResGame::gI().loadImageGlobal(); });
static const At step(Moment::StepMoney, [] { ResGame::gI().update(); });

ResGame::ResGame() {
  LoadUsedTextures();
  SetNewUI();
}

// --- The money bar

void ResGame::SetNewUI() {
  Object* bar = instantiate(newUI("/Scrs/ResGame"), Main::gI().panelMoney.get());
  // Without the bar the references stay empty, which is why show(), giveWay() and the coin texts
  // test them.
  if (!bar) return;
  // Binding comes before the hiding and the buttons, since these work on the fields that it fills.
  parts.bind(*this, *bar);
  HideResMoney();
  HideResMoneyExt();
  const auto askForOffers = [] { ParkService::gI().getListMoney(); };
  for (MyButton* each : {&BtnGem, &BtnGemExt, &BtnGemLock}) each->SetActionOnClick(askForOffers);
}

static void show(const Ref<Object>& bar, bool shown) {
  if (bar) bar->setActive(shown);
}

// The two bars exclude each other: showing one always hides the other first.
void ResGame::ShowResMoney() {
  HideResMoneyExt();
  show(objResMoney, true);
}

void ResGame::ShowResMoneyExt() {
  HideResMoney();
  show(objResMoneyExt, true);
}

void ResGame::HideResMoney() { show(objResMoney, false); }
void ResGame::HideResMoneyExt() { show(objResMoneyExt, false); }

// Half of a number tells nothing: below the edge of a window the bar is not seen at all.
static void giveWay(const Ref<Object>& bar) {
  if (!bar || !bar->active()) return;
  const Area area = bar->rect()->onScreen();
  const auto covers = [&](const Area& card) { return !card.shared(area).empty(); };
  const Main& main = Main::gI();
  const bool isCovered = std::ranges::any_of(cardsIn({&main.panelDialog, &main.panelPopup}), covers);
  // Opacity is used and not setActive(): an inactive bar is skipped at the top, so it would never
  // come back once the window had gone.
  bar->need<GroupOpacity>().setOpacity(isCovered ? 0 : 1);
}

void ResGame::update() {
  giveWay(objResMoney);
  giveWay(objResMoneyExt);
  const MyScreen* screen = ScreenManager::gI().GetCurrent();
  // Between screens there is nobody to ask, and the texts stay as they were.
  if (!screen) return;
  if (screen->isPaintMoney)
    SetTextMoney();
  else if (screen->isPaintMoneyExtend)
    SetTextMoneyExt();
}

void ResGame::SetTextMoney() {
  const Purse& purse = Canvas::gI().purse;
  if (BtnCoin) BtnCoin->setText(convertMoneyToString(purse.money1, BILLION));
  // Both kinds of gems are shown as one sum here, added in 64 bits: two amounts of 1,500,000,000
  // would not fit into 32. The extended bar shows them apart.
  BtnGem.SetText(convertMoneyToString(int64_t(purse.money2) + purse.money3, BILLION));
}

void ResGame::SetTextMoneyExt() {
  const Purse& purse = Canvas::gI().purse;
  if (BtnCoinExt) BtnCoinExt->setText(convertMoneyToString(purse.money1, BILLION));
  // Gems are shortened from a lower limit than coins, as this bar holds three amounts.
  BtnGemExt.SetText(convertMoneyToString(purse.money2, MILLION));
  BtnGemLock.SetText(convertMoneyToString(purse.money3, MILLION));
}

// --- Amounts

std::string ResGame::convertMoneyToString(int64_t val, int32_t valueConvert) {
  // In single precision, so that a few coins above a billion still show in full.
  if (std::abs(float(val)) <= float(valueConvert)) return convertMoneyToString(val);
  // The division cuts and doesn't round: 2,345,678,901 is shown as 2,345,678 thousand.
  return convertMoneyToString(val / 1000) + "K";
}

std::string ResGame::convertMoneyToString(int64_t val) { return amountInFull(val); }

// Reads an amount as it is displayed. Dots and the K are only removed, nothing is multiplied:
// "12.500K" gives 12500. Empty text, other characters and numbers beyond int32_t throw, so callers
// with typed input have to catch that.
int32_t ResGame::convertStringToMoney(std::string_view text) {
  std::string digits(text);
  std::erase_if(digits, [](char each) { return each == '.' || each == 'K' || each == 'k'; });
  int32_t amount = 0;
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), amount);
  // from_chars stops without an error at the first character that is no digit. Only the comparison
  // of the end finds the rest in "12x".
  if (error != std::errc() || end != digits.data() + digits.size())
    throw std::invalid_argument("\"" + digits + "\" is no amount of money");
  return amount;
}

// Replaces Vietnamese letters by their plain ones, so "Đường" becomes "Duong". Case is kept, and
// characters that are not in the table pass unchanged, among them accents that are stored as
// characters of their own.
std::string ResGame::ConvertVN(std::string_view text) {
  struct Letter {
    char plain;
    std::u32string_view marked;
  };
  static constexpr Letter kLetters[] = {{'a', U"àáảãạăằắẳẵặâầấẩẫậ"},
                                        {'A', U"ÀÁẢÃẠĂẰẮẲẴẶÂẦẤẨẪẬ"},
                                        {'e', U"èéẻẽẹêềếểễệ"},
                                        {'E', U"ÈÉẺẼẸÊỀẾỂỄỆ"},
                                        {'i', U"ìíỉĩị"},
                                        {'I', U"ÌÍỈĨỊ"},
                                        {'o', U"òóỏõọôồốổỗộơờớởỡợ"},
                                        {'O', U"ÒÓỎÕỌÔỒỐỔỖỘƠỜỚỞỠỢ"},
                                        {'u', U"ùúủũụưừứửữự"},
                                        {'U', U"ÙÚỦŨỤƯỪỨỬỮỰ"},
                                        {'y', U"ỳýỷỹỵ"},
                                        {'Y', U"ỲÝỶỸỴ"},
                                        {'d', U"đ"},
                                        {'D', U"Đ"}};
  // The marked letters take several bytes in UTF-8, so the search works on whole characters. A
  // byte-wise one could match parts of a letter.
  std::u32string characters = toCharacters(text);
  for (char32_t& each : characters)
    for (const Letter& letter : kLetters)
      if (letter.marked.find(each) != letter.marked.npos) each = char32_t(letter.plain);
  return fromCharacters(characters);
}

// --- Pictures

void ResGame::LoadUsedTextures() {
  const auto load = [](const std::string& path) { return resources().load<Texture>(path); };
  const std::string folder = "NewUI/" + std::string(Canvas::pathVX) + "/image/";
  texLoading = load(MyTT::gI().getPath() + "Other/iconLoading");
  texCoin = load(folder + "Main/icnCoin_B");
  texGem = load(folder + "Main/icnRuby_B");
  texGemLock = load(folder + "Main/icnRubyLock_B");
  texExp = load("hd/ResImg/Profile/Text_EXP");
  // The size of the array decides how many backgrounds are loaded, numbered from 0: a larger one
  // needs further files.
  for (size_t i = 0; i < texBgItem.size(); ++i)
    texBgItem[i] = load(folder + "Popup - Store/Item_BG_" + std::to_string(i));
}

// Fills the fields for shared pictures from the list in sharedImages.inc. Each entry there expands
// to an assignment through one of the three macros, so its name has to be a field of this class.
// Calling it again replaces the pictures, but whoever holds an old ImagePtr keeps that one.
void ResGame::loadImageGlobal() {
  const std::string folder = MyTT::gI().getPath(), language = MyTT::gI().getPathLange();
#define IMAGE(name, path) name = MyImage::createImagePNG(folder + path);
#define IMAGES(name, path, count) name = CreateArrayImage(folder + path, count);
// The language stands between the path and the number of the picture.
#define LANGUAGE_IMAGES(name, path, count) name = CreateArrayImage(folder + path + language, count);
#include "client/data/sharedImages.inc"
#undef IMAGE
#undef IMAGES
#undef LANGUAGE_IMAGES
}

// For n = 3 the files are path0, path1 and path2. A picture that is missing leaves a null in its
// place, so the index still equals the number of the file.
std::vector<ImagePtr> ResGame::CreateArrayImage(const std::string& path, int n) {
  std::vector<ImagePtr> images;
  for (int i = 0; i < n; ++i) images.push_back(MyImage::createImagePNG(path + std::to_string(i)));
  return images;
}

// Null until the picture has been fetched and decoded, so it is asked for again at each drawing
// and the result tested.
ImagePtr ResGame::getImgOnNameChar(int16_t id) {
  return AssetManager::gI().GetAsset(AssetKind::Picture, id, true)->GetImage();
}
