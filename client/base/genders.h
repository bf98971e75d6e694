#pragma once
#include <cstdint>

// Of people, as the client, the server and the tables write them; 0 is for both. Animations and bones have
// numbers of their own (`GameData::BOY`), and so have babies.
namespace genders {
constexpr int8_t Boy = 1, Girl = 2;
}
