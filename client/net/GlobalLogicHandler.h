#pragma once
#include <cstdint>
#include <initializer_list>

#include "client/base/RowTable.h"
#include "engine/core/Singles.h"

// The server decides who reads the game connection next; whoever asked for that reader then goes on. Features
// say so in their own source files, with the condition under which it is their turn:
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
