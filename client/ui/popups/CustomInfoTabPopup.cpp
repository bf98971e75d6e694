/*
 * Shows a CustomInfo as a scrolling body with up to three buttons and sends the player's choice
 * back to the server. A message goes through read() to start(), which keeps it in info_; InitUI()
 * builds the title, the buttons and the rows from that, and answer() sends the button together
 * with the panel's idTab. index_ and image_ hold what has been chosen so far and are reset by
 * start(). A picked picture arrives in onLoadImage(), which builds the body again.
 */
#include "client/ui/popups/CustomInfoTabPopup.h"

#include <algorithm>

#include "client/base/mSystem.h"
#include "client/data/MyImage.h"
#include "client/data/tables/IconTables.h"
#include "client/media/ScreenshotManager.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/endTap.h"
#include "client/texts/answers.h"
#include "client/texts/buttons.h"
#include "client/texts/captions.h"
#include "client/texts/gallery.h"
#include "client/texts/money.h"
#include "client/texts/social.h"
#include "client/texts/typing.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/templates.h"
#include "engine/core/Task.h"
#include "engine/resources/images.h"
#include "engine/resources/scaling.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static const Window<CustomInfoTabPopup> window(
    "/Popups/CustomInfoTabPopup",
    {part("Bg/TextTitle", &CustomInfoTabPopup::txtTitle), part("Bg/ScrollView", &CustomInfoTabPopup::scroll),
     part("Bg/ScrollView/Content", &CustomInfoTabPopup::tabContent),
     part("Bg/BtnLeft", &CustomInfoTabPopup::btnLeft), part("Bg/BtnRight", &CustomInfoTabPopup::btnRight),
     part("Bg/BtnCenter", &CustomInfoTabPopup::btnCenter)});

static constexpr float kWidth = 900;  // of the body
// It is also the index of a third button, so on a picture panel with three captions from the
// server the last one ends the panel without sending.
static constexpr int kClose = 2;      // the button that sends no picture

void CustomInfoTabPopup::SetNewUI() {
  if (!build(window)) return;
}

void CustomInfoTabPopup::start(CustomInfo info) {
  // A table that arrives while MsgPopup is open is dropped, not kept for later. The other kinds
  // don't look at MsgPopup.
  if (!objDialog || (info.type == CustomInfo::LIST && MsgPopup::gI().isOpen)) return;
  endTap();
  // All three are replaced before show(), so that no row or picture chosen in the last panel can
  // go out with the answer to this one.
  info_ = std::move(info);
  index_ = 0;
  image_ = nullptr;
  show();
}

// --- The body

void CustomInfoTabPopup::InitUI() {
  txtTitle->setText(toUpper(info_.title));
  setButtons();
  // onLoadImage() comes through here again for the same panel, so the old rows have to go first.
  tabContent->destroyChildren();
  // A table gets no text above its rows, because clickCell() takes the position of a child in
  // tabContent for the index of its row.
  if (info_.type == CustomInfo::IMAGE || info_.type == CustomInfo::ITEM) addText(info_.textInfo);
  if (info_.type == CustomInfo::IMAGE) addPictureArea();
  for (size_t i = 0; i < info_.rows.size(); ++i) addRow(info_.rows[i], int(i));
  if (info_.timeLeft > 0) {
    addText("", "strong");
    auto* label = tabContent->children().back()->getFirstBelow<Label>();
    // The end is fixed as a moment on the clock, so slow frames don't stretch the countdown.
    run(label->object(), countDown(label, mSystem::currentTimeSecond() + info_.timeLeft));
  }
  scroll->scrollTo(Vec2(0));
}

// Fills one cell and returns the height it needs; the caller grows the line to that. Text 100 high
// needs 132 with its margin, text 20 high gets the least, 84.
static float fill(Object& cell, const CustomInfo::Cell& from, float width) {
  constexpr float kAround = 32, kLeast = 84, kEnlarged = 2.5f, kTallest = 240;
  cell.rect()->setWidth(width);
  auto& text = cell.find("Text")->need<Label>();
  auto& picture = cell.find("RawImage")->need<Picture>();
  picture.object().setActive(from.image != nullptr);
  text.setText(from.text);
  float height = std::max(kLeast, text.preferredHeight() + kAround);
  if (from.image) {
    const Vec2 size(from.image->width(), from.image->height());
    picture.setTexture(from.image);
    // A picture of the catalogue is limited to a height of 240, one sent inline to 2.5 times its
    // size, and both to the cell's width. A catalogue picture of 100 x 200 in a cell 900 wide may
    // grow by 2.5, 8.68 or 1.2; the least wins and it shows as 120 x 240.
    const float tallest = from.idImage > 0 ? kTallest / size.y : kEnlarged;
    picture.rect().setSize(size * std::min({kEnlarged, (width - kAround) / size.x, tallest}));
    height = picture.rect().height();
  } else if (from.idImage > 0) {
    height = kTallest;  // so that no button moves away below a finger once the picture is there
  }
  return height;
}

// A line only gets higher here, never lower, and its cells all take its height. Cells added
// earlier therefore follow when a later one turns out higher.
static void grow(Object& line, float height) {
  height = std::max(height, line.rect()->height());
  line.rect()->setHeight(height);
  for (auto& cell : line.children()) cell->rect()->setHeight(height);
}

// Its picture may still have to be loaded.
static Task fillLate(Object& cell, CustomInfo::Cell from, float width) {
  const auto look = from.isOfHome ? IconTables::getTextureIconHouse : IconTables::getTexturePar;
  ImagePtr picture;
  while (!(picture = look(from.idImage))) co_await nextFrame();
  from.image = picture->texture;
  // A catalogue picture comes out at most 240 high, which is what fill() kept free for it, so the
  // rows below stay where they are.
  grow(*cell.parent(), fill(cell, from, width));
}

void CustomInfoTabPopup::addText(const std::string& text, const std::string& style) {
  // The index -1 only goes into the object's name. The text is a row with one cell across the
  // whole width.
  addRow({{text, -1, nullptr}}, -1);
  auto* label = tabContent->children().back()->getFirstBelow<Label>();
  label->setStyle(style);
  label->setAlign(Label::Across::Center, Label::Down::Middle);
}

void CustomInfoTabPopup::addRow(const CustomInfo::Row& row, int index) {
  Object& line = Object::make("Item: " + std::to_string(index), tabContent.get());
  line.add<Row>();
  // Only the rows of a table can be tapped. The Picture added here is also what clickCell() needs
  // on each child to mark the chosen row.
  const bool chooses = info_.type == CustomInfo::LIST;
  if (chooses) {
    line.add<Picture>().setStyle("cell");
    line.add<Button>().setOnClick([this, index] { clickCell(index); });
  }
  // grow() never lowers a line, so it has to start from nothing to end at the height of its
  // highest cell.
  line.rect()->setHeight(0);
  // Cells share the width evenly: three of them get 300 each.
  const float width = kWidth / float(row.size());
  for (auto& each : row)
    if (Object* cell = instantiate(newUI("/ObjMemCustom"), &line)) {
      grow(line, fill(*cell, each, width));
      // What is cut out stands in the park where it has a line for itself.
      cell->find("Park")->setActive(info_.type == CustomInfo::INFO && each.idImage > 0);
      if (each.idImage > 0) run(*cell, fillLate(*cell, each, width));
    }
}

Task CustomInfoTabPopup::countDown(Ref<Label> label, int64_t end) {
  // Zero is still shown; one second later the task ends, and the panel stays as it is.
  for (int64_t left; (left = end - mSystem::currentTimeSecond()) >= 0; co_await nextFrame())
    label->setText(mSystem::convertTimeToString(left * 1000, "hh':'mm':'ss"));
}

// --- A picture of the player's

void CustomInfoTabPopup::addPictureArea() {
  constexpr float kMostHeight = 420;
  // A side of zero or less becomes 1, as the next line divides by it. A request for 512 x 256 then
  // grows by the smaller of 1.76 and 1.64 and fills an area of 840 x 420.
  const Vec2 asked = glm::max(Vec2(info_.wImageLoad, info_.hImageLoad), Vec2(1));
  const Vec2 size = asked * std::min(kWidth / asked.x, kMostHeight / asked.y);
  Object& line = Object::make("Picture", tabContent.get());
  line.add<Rect>().setHeight(size.y);
  Object& area = Object::make("RawImage", &line);
  auto& picture = area.add<Picture>();
  picture.setStyle("input");
  picture.rect().setSize(size);
  area.add<Button>().setOnClick([this] { doSelectImage(); });
  if (image_)
    picture.setTexture(image_);
  else if (const Object* const ask = instantiate(newUI("/AskForPicture"), &area))
    ask->find("Text")->need<Label>().setText(MyTT::choosePhoto);
}

void CustomInfoTabPopup::doSelectImage() {
  ScreenshotManager::gI().GetImageFromGallery(ScreenshotManager::T_IMAGE_CUSTOM);
}

// The middle of the picture in the shape that was asked for, so that nothing is squeezed.
static Image cutOut(const Image& from, int width, int height) {
  // The larger of the two scales makes the picture cover the whole shape. For 512 x 256 a picture
  // of 1000 x 1000 shrinks to 512 x 512, and the rows 128 to 383 are kept.
  const float scale = std::max(float(width) / float(from.width), float(height) / float(from.height));
  // The cast to int rounds down and could end one pixel short. Without std::max the offsets below
  // would then go negative and wrap round in size_t.
  const int across = std::max(width, int(float(from.width) * scale)),
            down = std::max(height, int(float(from.height) * scale));
  const Image whole = scaled(from, across, down);
  Image part(width, height);
  const size_t left = size_t(across - width) / 2, top = size_t(down - height) / 2, bytes = size_t(width) * 4;
  // Copied row by row, as a row of the whole picture may be longer than one of the part. A pixel
  // takes four bytes.
  for (size_t y = 0; y < size_t(height); ++y)
    std::copy_n(&whole.rgba[((top + y) * size_t(across) + left) * 4], bytes, &part.rgba[y * bytes]);
  return part;
}

void CustomInfoTabPopup::onLoadImage(const Image& picked) {
  constexpr int kMost = 2048;
  // The player may take a while in the gallery. If the panel has closed or made way for another
  // kind meanwhile, the picture is dropped.
  if (info_.type != CustomInfo::IMAGE || !isCurrent()) return;
  // The sides come from the server: the lower bound keeps the picture from being empty, the upper
  // one limits the memory for it.
  image_ = std::make_shared<Texture>(cutOut(picked, std::clamp<int>(info_.wImageLoad, 1, kMost),
                                            std::clamp<int>(info_.hImageLoad, 1, kMost)));
  // Building it all again shows the picture in its area and makes the sending button ready.
  InitUI();
}

// --- Answers

void CustomInfoTabPopup::setButtons() {
  constexpr size_t kMost = 3;
  std::vector<std::string> captions = info_.buttons;
  captions.resize(std::min(captions.size(), kMost));
  // Counted before the closing button is added, so that this one can be told from the server's
  // own. With the single caption "Send", the right button answers 0 and the added left one answers
  // kClose.
  const size_t sent = captions.size();
  if (info_.type == CustomInfo::IMAGE && sent > 0 && sent < kMost) captions.push_back(MyTT::dong);

  // Indexed by the number of captions. The first caption goes to the right, or to the centre when
  // it is alone. The last entry names all three buttons and so also serves to hide them.
  const std::array<std::vector<MyButton*>, kMost + 1> places{
      {{}, {&btnCenter}, {&btnRight, &btnLeft}, {&btnRight, &btnCenter, &btnLeft}}};
  for (MyButton* each : places[kMost]) each->SetActive(false);
  const auto& buttons = places[captions.size()];
  for (size_t i = 0; i < buttons.size(); ++i) {
    buttons[i]->SetActive(true);
    buttons[i]->SetText(captions[i]);
    buttons[i]->SetActionOnClick([this, index = i < sent ? int(i) : kClose] { answer(index); });
  }
  btnCenter.button->object().need<Picture>().setStyle(buttons.size() == kMost ? "button.secondary"
                                                                              : "button.primary");
  // A picture panel that has buttons has two or three of them, so the right one holds the server's
  // first caption. It isn't ready until a picture has been picked.
  btnRight.SetReady(info_.type != CustomInfo::IMAGE || image_);
  const float beside = buttons.size() == 2 ? 165 : 310;
  btnLeft.button->rect().setAnchoredX(-beside);
  btnRight.button->rect().setAnchoredX(beside);

  Rect& body = *scroll->object().rect();
  // Only the lower margin changes, to make room for the buttons; the other three are written back
  // as they were.
  const Vec4 margins = body.offsets();
  body.setOffsets({margins.x, buttons.empty() ? 40 : 150, margins.z, margins.w});
}

void CustomInfoTabPopup::answer(int button) {
  GlobalService& service = GlobalService::gI();
  if (info_.type == CustomInfo::LIST) {
    // The row goes along with the button. Before any tap index_ is 0, which stands for the first
    // row.
    service.requestCustomMenuList(info_.type, info_.idTab, button, index_);
  } else if (info_.type != CustomInfo::IMAGE) {
    service.requestCustomMenu(info_.type, info_.idTab, button);
  } else if (button != kClose) {
    // Returns before done(), so the panel isn't ended and the player can still pick a picture.
    if (!image_) return InfoPopup::gI().startOK(MyTT::doNotSelectImage);
    service.sendCustomImage(info_.idTab, button, encodeJpeg(image_->image()));
  }
  done();
}

void CustomInfoTabPopup::clickCell(int row) {
  Canvas::gI().isPointerClick = false;
  index_ = row;
  for (size_t i = 0; i < tabContent->children().size(); ++i)
    tabContent->child(i).need<Picture>().setStyle(int(i) == row ? "cell.selected" : "cell");
  // Such a table answers as if its first button had been pressed. index_ has to be set by now,
  // because answer() sends it.
  if (info_.isAbleClick) answer(0);
}

// --- From the server

static void read(Message& message) {
  const int8_t type = message.r.ReadSByte();
  if (type < CustomInfo::INFO || type > CustomInfo::ITEM) return;
  // The whole message is read before start() is called, so one that is cut short throws without
  // touching the panel on show.
  CustomInfoTabPopup::gI().start(CustomInfo::read(type, message.r));
}

static const GlobalMessageHandler::Rows rows{{Cmd_Message::CUSTOM_MENNU, read}};

// --- To see it without a server

static void showNews() {
  constexpr int16_t kPenguin = 6006;
  // The type stays INFO by default, and each line is a row with one cell, just as readLines()
  // would make it.
  CustomInfo info;
  info.title = "News";
  const auto add = [&](const std::string& text, int16_t picture = -1) {
    info.rows.push_back({{text, picture, nullptr}});
  };
  add("A new friend waddles through the park. Whoever comes first may take it home!");
  add("", kPenguin);
  add("On Sunday at eight, the fastest six race for the golden cup. Rooms open half an hour before.");
  add("The lake has new benches for two.");
  info.buttons = {MyTT::OK};
  CustomInfoTabPopup::gI().start(std::move(info));
}

static void askForPicture() {
  CustomInfo info;
  info.type = CustomInfo::IMAGE;
  info.title = "Your picture";
  info.textInfo = "Show us your most beautiful room!";
  // With one caption, setButtons() adds the closing button itself.
  info.buttons = {MyTT::send};
  info.wImageLoad = 512, info.hImageLoad = 256;
  CustomInfoTabPopup::gI().start(std::move(info));
}

static const Showcase showcases[]{{"CustomInfoTabPopup", showNews},
                                  {"CustomInfoTabPopup.picture", askForPicture}};
