#include "client/net/Orders.h"

#include <algorithm>
#include <vector>

#include "client/net/Cmd_Message.h"
#include "client/net/Session.h"
#include "engine/core/Clock.h"

namespace {

// A request that takes money or things, or turns something around, by its first bytes.
struct Row {
  int8_t command;
  std::vector<uint8_t> begin;
  enum Tail { Plain, Touch } tail = Plain;  // which is another each time
};
using Cmd = Cmd_Message;
const Row kRows[]{
    {Cmd::VOUCHER, {1}},
    {Cmd::GIFT_CLOTH, {}},
    {Cmd::CUSTOM_SHOP_GIFT, {}},
    {Cmd::SHOP_SUPITEM, {2}},
    {Cmd::SUPORT_SHOP, {}, Row::Touch},
    {Cmd::MIREL_CAR, {1}},
    {Cmd::MIREL_CAR, {2}},
    {Cmd::UPGRADE_ITEM, {10}},
    {Cmd::UPGRADE_ITEM, {11}},
    {Cmd::UPGRADE_ITEM, {12}},
    {Cmd::UPGRADE_ITEM, {14}},
    {Cmd::SHOP_TRADE, {3}},
    {Cmd::SHOP_TRADE, {6}},
    {Cmd::OPEN_GIFT, {0}},
    {Cmd::USE_ITEM_INVENTORY, {2}},
    {Cmd::GET_INFO_ROTATE_GIFT, {4}},
    {Cmd::ROULET, {2, 1}},
    {Cmd::ADD_MONEY, {1}},
    {Cmd::ADD_MONEY, {2}},
    {Cmd::PET, {20}},
    {Cmd::PET, {21}},
    {Cmd::PET_ARENA, {2}},
    {Cmd::REQUEST_CLAN, {0}},
    {Cmd::REQUEST_CLAN, {4}},
    {Cmd::JOB, {3}},
    {Cmd::GET_QUEST, {2}},
    {Cmd::NHAPHO, {2}},
    // Homes: plants and plots, things for the yard and the rooms, more room, animals and their food
    {Cmd::SUB_FARM, {Cmd::TREE_MSG, Cmd::SUB_TREE_PLANT}, Row::Touch},
    {Cmd::SUB_FARM, {Cmd::TREE_MSG, Cmd::SUB_TREE_BUY}, Row::Touch},
    {Cmd::SUB_FARM, {Cmd::TREE_MSG, Cmd::SUB_TREE_PLUS}, Row::Touch},
    {Cmd::SUB_FARM, {Cmd::ITEM_OUTSIDE_MSG, Cmd::SUB_ITEM_BUY}},
    {Cmd::SUB_FARM, {Cmd::ITEM_OUTSIDE_MSG, Cmd::SUB_ITEM_BUY_GIFT}},
    {Cmd::SUB_FARM, {Cmd::ITEM_INSIDE_MSG, Cmd::SUB_ITEM_BUY}},
    {Cmd::SUB_FARM, {Cmd::ITEM_INSIDE_MSG, Cmd::SUB_ITEM_BUY_GIFT}},
    {Cmd::SUB_FARM, {Cmd::ITEM_INSIDE_MSG, Cmd::SUB_WALL_BUY}},
    {Cmd::SUB_FARM, {Cmd::STORE_OUTSIDE_MSG, Cmd::SUB_FARM_CAPACITY}},
    {Cmd::SUB_FARM, {Cmd::STABLE, 1}, Row::Touch},
    {Cmd::SUB_FARM, {Cmd::STABLE, 2}, Row::Touch},
    {Cmd::SUB_FARM, {Cmd::STABLE, 4}, Row::Touch},
    {Cmd::SUB_FARM, {Cmd::STABLE, 6}, Row::Touch}};

const Row* rowOf(const Message& request) {
  const auto found = std::ranges::find_if(kRows, [&](const Row& each) {
    const Bytes& bytes = request.getData();
    return each.command == request.command && bytes.size() >= each.begin.size() &&
           std::equal(each.begin.begin(), each.begin.end(), bytes.begin());
  });
  return found == std::end(kRows) ? nullptr : found;
}

// What is asked for, without the touch check and its time.
BytesView askedBy(const Message& order) {
  constexpr size_t kTouch = 5;
  const BytesView all = order.getData();
  const Row* const row = rowOf(order);
  return row && row->tail == Row::Touch ? all.first(all.size() - std::min(kTouch, all.size())) : all;
}

}  // namespace

bool Orders::isOne(const Message& request) { return rowOf(request) != nullptr; }

void Orders::add(Message&& order) {
  const auto isSame = [&](const Message& each) {
    return each.command == order.command && std::ranges::equal(askedBy(each), askedBy(order));
  };
  if (std::ranges::any_of(all_, isSame)) {
    tellAt_ = 0;
    return;
  }
  all_.push_back(std::move(order));
  if (all_.size() == 1) sendFirst();
}

void Orders::sendFirst() {
  constexpr int kLong = 700;
  tellAt_ = engine::gameClock().milliseconds() + kLong;
  session_.send(Message(all_.front()));
  session_.mark([this] { answered(); });
}

void Orders::answered() {
  all_.pop_front();
  if (!all_.empty()) sendFirst();
}

void Orders::clear() { all_.clear(); }

bool Orders::needWords() {
  constexpr int kAgain = 2500;
  const int64_t now = engine::gameClock().milliseconds();
  if (all_.empty() || now < tellAt_) return false;
  tellAt_ = now + kAgain;
  return true;
}
