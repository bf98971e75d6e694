#pragma once
#include <array>
#include <string>

#include "client/texts/dance.h"

// What the choices for a dance are called, in the current language.
inline std::array<std::string, 3> danceModes() { return {MyTT::nhaydon, MyTT::nhaycapdoi, MyTT::nhaynhom}; }
inline std::array<std::string, 2> danceStyles() { return {MyTT::k4, MyTT::bongbong}; }
inline std::array<std::string, 3> danceLevels() { return {MyTT::de, MyTT::kho, MyTT::ratkho}; }
