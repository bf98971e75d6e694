#pragma once
#include "engine/core/Singles.h"

// A tester's switches, which hold over a restart: the test servers (Canvas::isSVTest) and the on-device log.
class Out {
 public:
  static Out& gI() { return engine::single<Out>(); }

  bool showPhoneLog = false;
  bool isLoadAdnimCommand = false;  // the stored ones have been read

  // Only the first call reads them: a restart of the client within one run keeps what was set since.
  void loadAdminCommnad();
  void saveAdminCommand();
};
