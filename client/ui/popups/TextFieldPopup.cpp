/*
 * Shows a form described by the server and sends back what was typed. Form reads the message and
 * calls start(), which keeps the description; InitUI() makes one input field for each entry from
 * it. OK sends the texts in the order of the fields, and Cancel sends the same ids without texts.
 * typed_ holds the texts last sent, so that the same form can come back filled in.
 */
#include "client/ui/popups/TextFieldPopup.h"

#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/texts/buttons.h"
#include "client/texts/captions.h"
#include "client/texts/typing.h"
#include "client/texts/waiting.h"
#include "client/ui/Showcase.h"
#include "client/ui/templates.h"
#include "engine/ui/InputField.h"

using namespace engine;

static const Window<TextFieldPopup> window(
    "/Vok/QuatangPopup",
    {part("Bg", &TextFieldPopup::rtBg), part("Bg/Info", &TextFieldPopup::txtInfo),
     part("Bg/TFPos", &TextFieldPopup::tfPos), part("BgBot", &TextFieldPopup::rtBot),
     part("BgBot/AcceptBtn", &TextFieldPopup::Ok), part("BgBot/CancelBtn", &TextFieldPopup::Cancel)});

void TextFieldPopup::SetNewUI() {
  if (!build(window)) return;
  Ok.SetActionOnClick([this] { OK_click(); });
  Cancel.SetActionOnClick([this] { Cancel_click(); });
}

void TextFieldPopup::start(const std::string& info, int32_t id, int8_t subId, std::vector<Field> fields) {
  // The same form once more may mean that something was wrong with it: then nothing is typed anew.
  if (id != id_ || subId != subId_ || fields != fields_) typed_.clear();
  // The old form is overwritten from here on, so the comparison has to stand before this.
  info_ = info;
  id_ = id;
  subId_ = subId;
  fields_ = std::move(fields);
  show();
}

// ALL, TEXT and numbers that Kind does not have all give a plain text field.
static InputField::Kind kindOf(int8_t kind) {
  return kind == TextFieldPopup::NUMBER ? InputField::Kind::Number
         : kind == TextFieldPopup::PASS ? InputField::Kind::Password
                                        : InputField::Kind::Text;
}

void TextFieldPopup::InitUI() {
  if (!objPopup) return;
  constexpr float kFieldHeight = 100, kOtherHeight = 370, kAboveBottom = 92;
  txtInfo->setText(info_);
  Ok.SetText(MyTT::chapnhan);  // the language may have changed
  Cancel.SetText(MyTT::huybo);
  // The objects and the references to them go together. The size of inputFields_ serves below as
  // the index of the next field, so it must start at zero.
  tfPos->destroyChildren();
  inputFields_.clear();
  for (auto& [name, kind] : fields_) {
    Object* made = instantiate(newUI("/Button/InputField"), tfPos.get());
    if (!made) return;
    made->name = "Tf: " + std::to_string(inputFields_.size());
    // Each field stands 100 below the one before: the third is at -200.
    made->rect()->setAnchored({0, -kFieldHeight * float(inputFields_.size())});
    auto& field = made->need<InputField>();
    field.setPlaceholder(name);
    field.setKind(kindOf(kind));
    // A password has to be typed anew each time. typed_ is empty for a form that is new or was
    // cancelled, hence the check of the index.
    if (const size_t index = inputFields_.size(); index < typed_.size() && kind != PASS)
      field.setText(typed_[index]);
    inputFields_.push_back(field);
  }
  // Two fields give 2 * 100 + 370 = 570, and the lower part then stands at 92 - 285 = -193, moving
  // down as the form grows.
  const float height = kFieldHeight * float(fields_.size()) + kOtherHeight;
  rtBg->rect()->setHeight(height);
  rtBot->rect()->setAnchoredY(kAboveBottom - height / 2);
}

void TextFieldPopup::OK_click() {
  typed_.clear();
  // Kept as well as sent: start() leaves them alone if the server answers with the same form.
  for (auto& field : inputFields_) typed_.push_back(field->text());
  close();
  GlobalService::gI().requestTextFieldPopup(id_, subId_, typed_);
}

void TextFieldPopup::Cancel_click() {
  typed_.clear();
  close();
  // No list at all, which is written as a count of -1. An empty list would mean a form without
  // fields that was accepted.
  GlobalService::gI().requestTextFieldPopup(id_, subId_, std::nullopt);
}

// --- From the server

namespace {

struct Form {
  explicit Form(myReader& in) : id(in.ReadInt()), subId(in.ReadSByte()), info(in.ReadUTF()) {
    // The count is signed; zero or less gives a form with only its text.
    for (int left = in.ReadSByte(); left > 0; --left) {
      const std::string name = in.ReadUTF();
      fields.push_back({name, in.ReadSByte()});
    }
  }
  void apply() const { TextFieldPopup::gI().start(info, id, subId, fields); }
  int32_t id;
  int8_t subId;
  std::string info;
  std::vector<TextFieldPopup::Field> fields;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::TEXTFIELD_POPUP, reads<Form>}};

}  // namespace

static const Showcase showcase("TextFieldPopup", [] {
  TextFieldPopup::gI().start("🎁 Have you got a code? Here it becomes a present.", 1, 1,
                             {{"Code"}, {"Year of birth", TextFieldPopup::NUMBER}});
});
