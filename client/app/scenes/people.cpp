/*
 * Dresses characters for the scenes: makeBody sets the gender, creates the body and adds five
 * default parts, and tryOn then adds one random part to what is worn.
 */
#include "client/app/scenes/people.h"

#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "engine/core/Clock.h"

void makeBody(Mirel& person, int8_t gender) {
  person.gender = gender;
  person.body.createBody(false);
  for (int8_t slot : {ItemPart::DAU, ItemPart::TOC, ItemPart::AO, ItemPart::QUAN, ItemPart::GIAY})
    person.clothes.addDefaultPart(slot);
}

void tryOn(Mirel& person) {
  const auto& all = GameData::gI().parts->listPart;
  // Gives up after 50 draws, so a person for whom little fits may stay unchanged.
  for (int tries = 0; tries < 50; ++tries) {
    const auto& part = all[size_t(engine::gameClock().random(0, int(all.size())))];
    // For gender 1 this turns down parts of gender 2, and the other way round; a part with another
    // value, such as 0, passes.
    const bool fits = part->gender != 3 - person.gender && part->zOrder < ItemPart::FL_END &&
                      part->zOrder != ItemPart::XE_HOI && part->zOrder != ItemPart::XE_HOI_DECAL &&
                      part->zOrder != ItemPart::XE_HOI_COLOR && part->zOrder != ItemPart::BABY_DOBO &&
                      part->zOrder != ItemPart::BABY_TOC && !person.clothes.getSeriByID(part->ID);
    if (fits) return person.clothes.addNewSeriPart(*part);
  }
}
