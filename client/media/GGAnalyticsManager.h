#pragma once
#include <cstdint>
#include <string_view>

// Where the client would tell an analytics service what players do. Nothing is sent.
struct GGAnalyticsManager {
  static constexpr const char *CATA_DANCE = "CATA_DANCE", *CATA_SHOP_HOUSE_ITEM = "CATA_SHOP_HOUSE_ITEM",
                              *ACTION_BUY = "ACT_BUY", *ACTION_NEXT_ROOM = "ACT_NEXT_ROOM",
                              *ACTION_KICK_OUT = "ACT_KICH_OUT", *ACTION_REPLAY = "ACT_REPLAY",
                              *ACTION_RECORD = "ACT_RCORD";

  static void StartAnalytics() {}
  static void LogScreen(std::string_view /*screenName*/) {}
  static void LogEvent(std::string_view /*category*/, std::string_view /*action*/, std::string_view /*label*/,
                       int64_t /*value*/) {}
};
