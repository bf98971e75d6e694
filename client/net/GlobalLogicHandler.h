#pragma once
#include <cstdint>
#include <initializer_list>

#include "client/base/RowTable.h"
#include "engine/core/Singles.h"

// The park and the home have a reader each for what the server says there. Before the player goes to one of
// them, or leaves both, the client asks for the next reader (MessageControler::doGetHandler). Once the server
// has agreed, whoever has asked goes on. Features say in their own source files how, and how they know that
// it was them:
//
//   static const GlobalLogicHandler::GoesOn way{
//       {Canvas::PARK_TYPE, [] { ShopScr::gI().exit(); }, [] { return ShopScr::gI().IsCurrent(); }}};
class GlobalLogicHandler {
 public:
  static GlobalLogicHandler& gI() { return engine::single<GlobalLogicHandler>(); }

  struct Row {
    int8_t handler;
    void (*goOn)();
    When when;
  };
  struct GoesOn {
    GoesOn(std::initializer_list<Row> rows);
  };
  // Canvas::GLOBAL_TYPE, PARK_TYPE or HOUSE_TYPE; any other kind is only noted.
  void onHandler(int8_t handler);
};
