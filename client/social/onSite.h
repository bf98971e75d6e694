#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/world/CameraPlayer.h"
#include "engine/core/math.h"

class Borrowed;
class Figure;
class Mirel;
struct PetOnShow;
struct WornPart;

// Screens that show somebody in the world: nobody else is in the way, and the camera stands before them.
std::unique_ptr<Mirel> makePerson(int32_t id, const std::string& name, int8_t gender,
                                  const std::vector<WornPart>& parts);
void borrowSite(Borrowed& by);
int towardsCamera();  // the angle of somebody who looks into it
// Where nothing hides him, also while the camera stands as far away as it will at most.
std::unique_ptr<Figure> standBeforeCamera(std::unique_ptr<Mirel> who, engine::Vec3 place,
                                          const std::optional<PetOnShow>& pet, bool hasCar = false,
                                          float farthest = CameraPlayer::kFromFigure);
void showPetBeside(engine::Vec3 place, const std::optional<PetOnShow>& pet);  // none: nobody is there
void showCarBeside(const Mirel& who);                                         // once it has come
