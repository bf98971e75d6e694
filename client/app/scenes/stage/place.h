#pragma once

namespace stage {

inline constexpr float kPodium = 78, kPodiumHeight = 4, kPlaza = 165, kRoad = 250, kRoadWidth = 44;

float heightAt(float x, float z);  // of the ground, without the podium
void makePlace();                  // ground, podium, trees, light

}  // namespace stage
