// What is stored on the device, as a start of the client reads it.
#include "client/base/MyTT.h"
#include "client/data/GameData.h"
#include "client/data/TableStore.h"
#include "client/login/LoginPopup.h"
#include "client/shell/StoredSettings.h"
#include "client/shell/deviceId.h"
#include "engine/files/Preferences.h"
#include "tools/fuzz/Playing.h"

// Fuzzes the stored preferences: each input replaces the file, and then the readers of language,
// settings, table versions, login and device id run as at a start. The seed is a file that the
// same classes have saved. The file must be in place before the first of them reads.
static std::filesystem::path file() { return engine::folders().settings / "preferences.json"; }

void addSeeds(const Seeds& seeds) {
  const Outside<Device> device;
  MyTT::gI().saveLange(MyTT::LANGE_ENG);
  StoredSettings::gI().savechange();
  LoginPopup& login = LoginPopup::gI();
  login.name = login.pass = "Lan";
  login.saveLogin();
  deviceId();
  engine::preferences().save();
  seeds.add(*engine::readFile(file()));
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  [[maybe_unused]] static const auto& device = *new Outside<Device>;
  engine::replaceFile(file(), {data, size});
  engine::guarded("a start", [] {
    MyTT::gI().init();
    StoredSettings::gI();
    GameData::gI().tables->LoadInfoVersion();
    LoginPopup::gI().loadLogin();
    deviceId();
  });
  // Ends what this input has set up, so that the next one is a start of its own.
  engine::endSingles();
  return 0;
}
