// Every window of the client as it opens, in four shapes of the screen: pictures to look at.
#include <cstdio>
#include <filesystem>
#include <stdexcept>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/app/inStep.h"
#include "client/shell/Canvas.h"
#include "client/ui/Dialog.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Popup.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Object.h"
#include "engine/driver/Driver.h"
#include "engine/driver/widgetCommands.h"
#include "engine/files/files.h"
#include "engine/render/Window.h"
#include "engine/resources/images.h"
#include "engine/ui/Label.h"
#include "server/Server.h"

using namespace engine;

namespace {

constexpr const char* kUsage =
    "windows FOLDER [LANGUAGE [NAME]]\n"
    "Opens every window, or only those with NAME in theirs, and takes a picture of it in four shapes of the\n"
    "screen. Says which texts are cut there.\n";

struct Shape {
  int width, height;
};
constexpr Shape kShapes[]{{1280, 720}, {1024, 768}, {2340, 1080}, {1280, 576}};

void tell(const std::string& line) {
  const std::string answer = driver().answer(line);
  if (!answer.starts_with("ok")) throw std::runtime_error(line + ": " + answer);
}

void enter(const server::Server& server, const std::filesystem::path& data, const std::string& language) {
  Options options;
  options.gamePort = server.gamePort();
  options.dataPort = server.dataPort();
  options.billingPort = server.billingPort();
  options.language = language;
  keepAllIn(data);
  addWidgetCommands(driver());
  startGame(options);
  keepInStep();
  for (const char* line :
       {"pace fast", "create Lan", "go 13", "wait 60 room=13", "wait 60 popup=none", "frame 200"})
    tell(line);
}

void closeAll(MyScreen* here) {
  Canvas& canvas = Canvas::gI();
  MsgPopup::gI().endNoWait();
  if (canvas.currentPopup) canvas.currentPopup->close();
  AutoHidePopup::gI().close();
  if (canvas.currentDialog) canvas.currentDialog->done();
  canvas.currentMenu = nullptr;
  if (canvas.currentScreen() != here) here->SetCurrent();
}

void nameCutTexts() {
  for (Label* label : scene().find("/Canvas")->getBelow<Label>(false))
    for (auto& line : label->placed().lines())
      if (line.dots) std::printf("  %s: %s\n", label->object().path().c_str(), label->text().c_str());
}

void lookAround(const std::filesystem::path& folder, const std::string& language, const std::string& wanted) {
  server::Server server;
  enter(server, folder / ("data " + language), language);
  MyScreen* const here = Canvas::gI().currentScreen();
  for (const Showcase& each : Showcase::all()) {
    if (each.name.find(wanted) == std::string::npos) continue;
    std::puts(each.name.c_str());
    std::fflush(stdout);
    for (const Shape& shape : kShapes) {
      window().resize(shape.width, shape.height);
      driver().runFrames(2);
      each.open();
      driver().runFrames(150);  // pictures come, it has faded in, and a selfie's arm is stretched
      nameCutTexts();
      const std::string name = each.name + ' ' + language + ' ' + std::to_string(shape.width) + 'x' +
                               std::to_string(shape.height) + ".png";
      replaceFile(folder / name, encodePng(window().shot()));
      closeAll(here);
      driver().runFrames(30);
    }
  }
}

}  // namespace

int main(int count, char** words) {
  if (count < 2 || words[1][0] == '-') return std::puts(kUsage), 2;
  int result = 0;
  try {
    lookAround(words[1], count > 2 ? words[2] : "en", count > 3 ? words[3] : "");
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    result = 1;
  }
  endSingles();
  return result;
}
