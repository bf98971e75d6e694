#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::SHOP_SUPITEM`.
namespace usefulKinds {
enum : int8_t { Open = 1, Buy = 2 };
}

// Of `Cmd_Message::VOUCHER`.
namespace voucherKinds {
enum : int8_t { All = 0, Buy = 1 };
}

// Of `Cmd_Message::SUPORT_SHOP`.
namespace basketKinds {
enum : int8_t { Open = 0 };
}
