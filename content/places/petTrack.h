#pragma once

// The track on which pets race, seen from the middle of its map: they run towards smaller x.
namespace content::petTrack {

constexpr int kLanes = 6;
constexpr float kStart = 420, kFinish = -420, kWide = 20;  // kWide: a lane

constexpr float middleOf(int lane) { return -50 + kWide * float(lane); }  // its z

}  // namespace content::petTrack
