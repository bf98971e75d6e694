#pragma once
#include <cstdint>
#include <string>

#include "client/ui/Dialog.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
class Task;
}  // namespace engine

// Who the player is to the server, and the dialog for an account: to log in with it, to link the character to
// it, or to register one.
class LoginPopup : public Dialog {
 public:
  static LoginPopup& gI() { return engine::single<LoginPopup>(); }
  LoginPopup();

  static constexpr int8_t IMEI = 0, ZENDRI_ACCOUNT = 1, FACEBOOK = 2;  // the device; an account; a social one
  int8_t currentTypeLogin = IMEI;
  std::string name, pass;    // of the account that was typed, loaded or confirmed last
  std::string idUser;        // whom the settings name
  bool isloginAcc = false;   // with an account
  bool isFailLogin = false;  // the saved account was refused, and the device logs in instead

  // --- Logging in. The answer comes as a message; where none comes, the player hears of it.
  void loadLogin();  // as last time, else with the device's identity
  void loginWithAccZendri(const std::string& nameX, const std::string& passX);
  void loginWithEmei();
  void answered();  // whatever the answer
  void refused();   // forgets the saved login, and goes on with the device's identity unless that was refused
  void useAccount();  // the server has taken it
  void useSocialAccount();

  // --- The login that is saved, encrypted on the disk. Without a name and a password nothing is.
  void saveLogin() { saveLogin(currentTypeLogin, currentTypeLogin == FACEBOOK, idUser); }
  void saveLogin(int8_t type);
  void deleteLogin();

  // --- The dialog
  void show() override;
  void goBack() override;  // from the registration to the login, with what was typed
  void SetNewUI() override;
  void InitUI() override;
  void LogIn_click();
  void RegisterBack_click();  // to the registration
  void LogInBack_click();
  void Register_click();

  engine::Ref<engine::Object> RegisterScr;

 private:
  void showPanel(const engine::Ref<engine::Object>& panel);  // the other one hides
  bool isAllTyped();                                         // else it says what is missing
  bool readLogin(bool isOld);
  void saveLogin(int8_t type, bool withSocial, const std::string& socialName);
  void expectAnswer(bool isDevice);
  engine::Task waitForAnswer(int login);

  bool isWithDevice_ = false;  // the last request
  int logins_ = 0;             // one more with each request and each answer

 public:  // bound from the templates
  engine::Ref<engine::InputField> tfName, tfPass, tfEmail;
  engine::Ref<engine::Label> txtTitle, txtTitleRegister, txtAccount;
  MyButton btnLogin, btnToRegister, btnBack, btnRegister;
};
