/*
 * Makes the picture objects that a match adds and finds the sprite of a digit by its cell in a
 * sheet.
 */
#include "client/match/pictures.h"

#include "engine/resources/Pictures.h"
#include "engine/ui/Picture.h"

using namespace engine;

Picture& addPicture(Object& parent, const std::string& name, Sprite sprite) {
  constexpr float kScale = 1.5f;
  auto& picture = Object::make(name, &parent).add<Picture>();
  picture.setTakesTaps(false);
  picture.setSprite(std::move(sprite));
  if (picture.sprite()) picture.useNativeSize();
  picture.rect().setSize(picture.rect().size() * kScale);
  return picture;
}

// '1' gives (1 + 9) % 10 = 0, '9' gives 8 and '0' gives 9.
int cellOfDigit(char digit) { return (digit - '0' + 9) % 10; }

Sprite spriteOfDigit(char digit) {
  return loadSprite("hd/ResImg/BoardDance/imgNumber#" + std::to_string(cellOfDigit(digit)));
}
