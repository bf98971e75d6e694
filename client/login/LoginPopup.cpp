/*
 * Runs a dialog with two panels, one to log in and one to register, of which showPanel leaves one
 * active. The name and password are typed on the login panel and used by both ways: LogIn_click
 * takes them for an account check or for the character screen, and Register_click sends them with
 * the e-mail field. isAllTyped guards the step into either way. Both panels are made together at
 * the first show, and the methods count on both being there.
 */
#include "client/login/LoginPopup.h"

#include "client/login/CreateCharScr.h"
#include "client/login/kinds.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/texts/captions.h"
#include "client/texts/login.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/templates.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"

using namespace engine;

static const Binding<LoginPopup> loginParts({"NewUI/Prefabs/VX2/Vok/LoginPopup"},
                                            {part("Bg/Title", &LoginPopup::txtTitle),
                                             part("Bg/NameUI", &LoginPopup::tfName),
                                             part("Bg/PassUI", &LoginPopup::tfPass),
                                             part("Bg/BgBot/LogInBtn", &LoginPopup::btnLogin),
                                             part("Bg/RegisterBtn", &LoginPopup::btnToRegister)});
static const Binding<LoginPopup> registerParts({"NewUI/Prefabs/VX2/Vok/RegisterPopup"},
                                               {part("Bg/Title", &LoginPopup::txtTitleRegister),
                                                part("Bg/Account", &LoginPopup::txtAccount),
                                                part("Bg/EmailUI", &LoginPopup::tfEmail),
                                                part("Bg/BgBot/LogInBtn", &LoginPopup::btnBack),
                                                part("Bg/BgBot/RegisterBtn", &LoginPopup::btnRegister)});

void LoginPopup::SetNewUI() {
  objDialog = instantiate(newUI("/Vok/LoginPopup"), Main::gI().panelDialog.get());
  RegisterScr = instantiate(newUI("/Vok/RegisterPopup"), Main::gI().panelDialog.get());
  // One panel without the other is not enough: nothing is bound then, and show opens nothing.
  if (!objDialog || !RegisterScr) return;
  loginParts.bind(*this, *objDialog);
  registerParts.bind(*this, *RegisterScr);
  for (auto& panel : {objDialog, RegisterScr})
    panel->need<Button>().setOnClick([panel] { OutsidePanelClick(panel, Beside::Dialog); });
  tfName->setOnEnd([this](bool submitted) {
    // An end of typing without submitting moves nothing, so leaving the field for another one
    // stays possible.
    if (submitted) tfPass->select();
  });
  tfPass->setOnEnd([this](bool submitted) {
    if (submitted) LogIn_click();
  });
  btnLogin.SetActionOnClick([this] { LogIn_click(); });
  btnToRegister.SetActionOnClick([this] { RegisterBack_click(); });
  btnBack.SetActionOnClick([this] { LogInBack_click(); });
  btnRegister.SetActionOnClick([this] { Register_click(); });
}

void LoginPopup::show() {
  if (!objDialog) SetNewUI();
  if (objDialog && RegisterScr) Dialog::show();
}

void LoginPopup::InitUI() {
  txtTitle->setText(toUpper(MyTT::DANGNHAP));
  txtTitleRegister->setText(toUpper(MyTT::register_));
  tfName->setPlaceholder(MyTT::tenDangNhap);
  tfPass->setPlaceholder(MyTT::matkhau);
  tfEmail->setPlaceholder(MyTT::EmailSDT);
  btnLogin.SetText(MyTT::dangnhap);
  btnToRegister.SetText(MyTT::register_);
  btnBack.SetText(MyTT::trove);
  btnRegister.SetText(MyTT::register_);
  // Clears what was typed last time, then the login panel is put in front, even if the dialog was
  // left on the other one.
  for (auto& field : {tfName, tfPass, tfEmail}) field->setText("");
  LogInBack_click();
}

// From the register panel this goes one step back to the login panel; from there it closes the
// dialog.
void LoginPopup::goBack() { RegisterScr->active() ? LogInBack_click() : done(); }

void LoginPopup::showPanel(const Ref<Object>& panel) {
  for (auto& each : {objDialog, RegisterScr}) each->setActive(each == panel);
  preObjDialog() = panel;  // which hides with the dialog, however that ends
}

// --- Buttons

bool LoginPopup::isAllTyped() {
  // Only an empty field counts as missing; spaces pass as typed.
  const bool hasName = !tfName->text().empty(), hasPass = !tfPass->text().empty();
  if (hasName && hasPass) return true;
  // At least one of the two is empty here. With a name the password is missing, with a password
  // the name, and with neither both are listed, separated by a comma.
  const std::string missing = hasName   ? MyTT::matkhau
                              : hasPass ? MyTT::tenDangNhap
                                        : MyTT::tenDangNhap + ", " + MyTT::matkhau;
  // The field to return to is picked now, not when the message is closed: the password if there is
  // a name, otherwise the name, also when both are missing.
  InfoPopup::gI().startOK(MyTT::stillMissing + missing, [field = hasName ? tfPass : tfName] {
    InfoPopup::gI().close();
    field->select();
  });
  return false;
}

void LoginPopup::LogIn_click() {
  const std::string typedName = tfName->text(), typedPass = tfPass->text();
  // Two empty fields just close the dialog. With only one empty, isAllTyped tells what is missing
  // and the dialog stays.
  if (typedName.empty() && typedPass.empty()) return done();
  if (!isAllTyped()) return;
  done();
  // While a character is being created, the typed account goes this way instead, and the name and
  // pass members are not set here.
  if (CreateCharScr::gI().isOpen()) return loginWithAccZendri(typedName, typedPass);
  name = typedName;
  pass = typedPass;
  GlobalService::gI().linkAccount(name, pass, linkKinds::Check);
  InfoPopup::gI().startWaitingWithTime();
}

void LoginPopup::RegisterBack_click() {
  // Needed before the change of panel, since Register_click sends both fields without checking
  // them again.
  if (!isAllTyped()) return;
  txtAccount->setText(MyTT::taikhoan + ": " + tfName->text());
  showPanel(RegisterScr);
}

void LoginPopup::LogInBack_click() { showPanel(objDialog); }

void LoginPopup::Register_click() {
  // For the question whether to link the character to it, which follows when there is one.
  if (!CreateCharScr::gI().isOpen()) name = tfName->text(), pass = tfPass->text();
  // The name and password still come from the fields of the login panel, which is hidden by now.
  GlobalService::gI().doRegister(tfName->text(), tfPass->text(), tfEmail->text());
  InfoPopup::gI().startWaitingWithTime();
}

static const Showcase showcases[]{{"LoginPopup", [] { LoginPopup::gI().show(); }},
                                  {"LoginPopup.register", [] {
                                     // The order matters: show binds the fields, and both must be
                                     // filled before RegisterBack_click, or isAllTyped would stop
                                     // it with a message.
                                     LoginPopup::gI().show();
                                     LoginPopup::gI().tfName->setText("Lan");
                                     LoginPopup::gI().tfPass->setText("secret");
                                     LoginPopup::gI().RegisterBack_click();
                                   }}};
