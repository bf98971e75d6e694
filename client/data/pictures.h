#pragma once
#include <cstdint>
#include <functional>
#include <memory>

#include "engine/resources/Pictures.h"

class MyImage;

// Pictures of what players own, by its number in the catalogue. They give none until they have come: ask
// again whenever they are to show. What the catalogue lacks has no picture at all.
using PictureOf = std::function<std::shared_ptr<MyImage>()>;

PictureOf pictureOfPart(int16_t id);
PictureOf pictureOfItem(int16_t id);
PictureOf pictureOfMaterial(int16_t id);  // of a rock, or of what else upgrades need

engine::Sprite coverOf(int16_t song);  // one of a few, which are there at once
