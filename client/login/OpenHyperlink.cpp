/*
 * Serves the label of a button whose text carries a link to the terms of use. Taps land on the
 * label, which hands presses and releases to the button on its parent. A click opens the terms if
 * the pointer is over a link, and otherwise goes to the button as well.
 */
#include "client/login/OpenHyperlink.h"

#include "client/base/MyTT.h"
#include "client/texts/login.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/resources/Library.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Registered<OpenHyperlink> registered("OpenHyperlink", {});

std::string OpenHyperlink::hyperlink() {
  constexpr int kVietnamese = 0;
  const auto link = [](const std::string& text) {
    return "<link=https://example.org/terms>" + text + "</link>";
  };
  // Only the Vietnamese sentence links two of its words; elsewhere the whole text is the link.
  if (MyTT::gI().curLange != kVietnamese) return link(MyTT::dongYDieuKhoan);
  return "ĐỒNG Ý với các " + link("điều khoản") + " sử dụng";
}

std::string OpenHyperlink::readEULA() {
  const auto all = resources().load<std::string>("EULA");
  if (!all) return "";
  // Each language has its title, and its terms between the next two empty lines.
  const std::string title = MyTT::termsOfUse + "\n\n";
  const size_t place = all->find(title);
  if (place == std::string::npos) return *all;
  const size_t begin = place + title.size();
  // If no empty line follows, find gives npos, and the oversized count makes substr run to the
  // end.
  return all->substr(begin, all->find("\n\n", begin) - begin);
}

static Button& below(const Object& label) { return label.parent()->need<Button>(); }

void OpenHyperlink::started() { object().need<Label>().setTakesTaps(true); }
void OpenHyperlink::pointerDown(const Pointer& pointer) { below(object()).pointerDown(pointer); }
void OpenHyperlink::pointerUp(const Pointer& pointer) { below(object()).pointerUp(pointer); }

void OpenHyperlink::click(const Pointer& pointer) {
  if (object().need<Label>().linkAt(pointer.position).empty()) return below(object()).click(pointer);
  InfoPopup::gI().startEULA(readEULA());
}
