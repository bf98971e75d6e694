/*
 * On Android the message opens in the phone's composer, filled in. Elsewhere a dialog shows the
 * text and the number, and nothing is sent.
 */
#include "client/shell/sendSMS.h"

#include "client/texts/chat.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/device/Device.h"
#include "engine/device/Sms.h"

void sendSMS(const std::string& data, std::string to) {
  constexpr std::string_view kScheme = "sms://";
  if (to.find(kScheme) != to.npos) to.erase(0, kScheme.size());
  if (engine::device().platform == "Android")
    engine::sms().compose(to, data);
  else
    InfoPopup::gI().startOK(MyTT::SoanTinNhan + data + MyTT::GuiDen + to);
}
