/*
 * Lets the player type one line over the current screen and hands it to that screen. showTF builds
 * the popup anew and starts closeWithScreen, which closes it once another screen is current and
 * keeps the text in interrupted_ for the next showTF. Enter and the button both lead to
 * BtnChat_Click, which reads, closes and then delivers. startChat looks at the pressed keys and
 * may open the field by itself, or pass the letters to ChatScreen.
 */
#include "client/chat/ChatTextField.h"

#include <utility>

#include "client/characters/Mirel.h"
#include "client/chat/ChatScreen.h"
#include "client/pets/PetRacingScr.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shell/endTap.h"
#include "client/texts/chat.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Showcase.h"
#include "client/ui/display/Hud.h"
#include "client/ui/templates.h"
#include "client/wedding/WeddingScr.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/InputField.h"
#include "engine/ui/spaces.h"

using namespace engine;

static const Binding<ChatTextField> parts({"NewUI/Prefabs/VX2/Popups/ChatTextField"},
                                          {part("Bg/InputField", &ChatTextField::inputChat),
                                           part("Bg/BtnChat", &ChatTextField::btnChat)});

static const At restart(Moment::RestartScreens, [] { ChatTextField::gI().forget(); });
static const Hud::Buttons button{{MyScreen::BT_CHAT, [] { ChatTextField::gI().showTF(); }}};

// It goes with the screen that it was opened on. Nobody has closed it: so what was typed stands there again
// the next time.
Task ChatTextField::closeWithScreen() {
  while (Canvas::gI().currentScreen() == parentMyScreen_) co_await nextFrame();
  // Has to be read before close(), which destroys the field.
  interrupted_ = inputChat->text();
  close();
}

void ChatTextField::showTF() {
  close();
  parentMyScreen_ = Canvas::gI().currentScreen();
  objBase = instantiate(newUI("/Popups/ChatTextField"), Main::gI().panelPopup.get());
  if (!objBase) return;
  parts.bind(*this, *objBase);
  objBase->need<Button>().setOnClick([this] { close(); });
  btnChat.SetActionOnClick([this] { BtnChat_Click(); });
  inputChat->setPlaceholder(MyTT::chat);
  // The exchange also empties interrupted_, so kept text comes back once.
  inputChat->setText(std::exchange(interrupted_, {}));
  inputChat->setOnEnd([this](bool submitted) {
    if (submitted) BtnChat_Click();
  });
  objBase->setActive(true);
  endTap();
  inputChat->select();
  run(objBase, closeWithScreen());
}

float ChatTextField::coveredBelow() const {
  // Pixels divided by pixels per unit: an upper edge at 300 with 2 pixels per unit gives 150. A
  // hidden field covers 0.
  return objBase && objBase->active() ? objBase->find("Bg")->rect()->onScreen().max.y / pixelsPerUnit() : 0;
}

void ChatTextField::BtnChat_Click() {
  if (!objBase) return;
  const std::string text = withoutTags(inputChat->text());
  close();
  if (parentMyScreen_) parentMyScreen_->onChatFromMe(text);
}

void ChatTextField::close() {
  if (objBase) objBase->destroy();
}

void ChatTextField::forget() {
  close();
  interrupted_.clear();
}

// --- Letters and Enter begin a line

// Where people are seen to talk. In a wedding its script says when the guests may.
static bool takesLetters(const MyScreen& screen) {
  // When the wedding is the current screen its answer is final, whatever showsBubbles says.
  if (const auto* const wedding = singleIfMade<WeddingScr>(); wedding == &screen)
    return wedding->isFreeChatGuest();
  const auto* const race = singleIfMade<PetRacingScr>();
  return screen.showsBubbles || (race == &screen && race->btnChat.activeSelf());
}

static bool mayOpen() {
  const Canvas& canvas = Canvas::gI();
  const MyScreen* const screen = canvas.currentScreen();
  return screen && takesLetters(*screen) && !canvas.currentDialog && !canvas.currentMenu && Mirel::own() &&
         !ChatTextField::gI().isShow();
}

static void startChat() {
  if (input().typing.editor()) return;
  bool opens = false;
  std::string line;  // a fast player types more than one letter in a frame
  for (const auto& [key, control, shift] : input().keyPresses()) {
    // With Control held, a key is no letter. A space counts only behind a letter of the same
    // frame, so it can't open the field alone.
    const bool isLetter = key >= Key::A && key <= Key::Z && !control;
    if (isLetter) line += char((shift ? 'A' : 'a') + int(key) - int(Key::A));
    if (key == Key::Space && !line.empty()) line += ' ';
    opens = opens || isLetter || key == Key::Enter;
  }
  if (!opens) return;
  // The line is empty here when Enter alone was pressed.
  if (ChatScreen::gI().IsCurrent()) return ChatScreen::gI().beginLine(line);
  if (!mayOpen()) return;
  ChatTextField::gI().showTF();
  InputField& field = *ChatTextField::gI().inputChat;
  // Appended, because showTF may have put kept text back: "ab" and a typed c give "abc".
  field.setText(field.text() + line);
}
static const At frame(Moment::ScreenFrame, startChat);

// The shortest run from a "<" to a ">" with something in between.
std::string withoutTags(std::string text) {
  for (size_t open = text.find('<'); open != std::string::npos; open = text.find('<', open)) {
    // Starting at open + 2 demands a character in between, so a lone "<>" stays. In "<b>hi" open
    // is 0 and end is 2: three characters go and "hi" is left. The next search starts at open
    // again, where the rest has moved to.
    const size_t end = text.find('>', open + 2);
    if (end == std::string::npos) break;
    text.erase(open, end + 1 - open);
  }
  return text;
}

static const Showcase showcase("ChatTextField", [] {
  if (!Canvas::gI().currentScreen()) ChatScreen::gI().start();  // it belongs to one
  ChatTextField::gI().showTF();
  ChatTextField::gI().inputChat->setText("Chào cả nhà :)");
});
