// What a match shows beside its stage: keys in pictures of the server, and stars around the dancers.
#include "content/Workshop.h"
#include "content/tables/modelIds.h"
#include "content/tables/pictureIds.h"
#include "content/xml.h"
#include "engine/resources/Pictures.h"

namespace content {

static void addKey(Workshop& shop, int id, decltype(engine::PictureRow::look) look) {
  engine::PictureRow row;
  row.width = row.height = 50;
  row.look = std::move(look);
  shop.addPicture(AssetKind::Picture, id, row);
}

static void makeStars(AssetPack& pack) {
  pack.setTemplate(xml(R"(<Object name="{}">
    <Particles name="Stars" position="0 1 0" rate="16" duration="60" lifetime="0.9 1.5" speed="14 22" size="1.2 2.2" shape="cone" extent="9" angle="8" spin="-200 200" color="#ffe27a" otherColor="#ff9ae0" colors="#ffffff00, #ffffff, #ffffff00"/>
  </Object>)",
                       pack.id()));
}

static const Adds danceEffects([](Workshop& shop) {
  constexpr const char* kArrows[] = {"f062", "f063", "f060", "f061"};  // up, down, left, right
  for (int arrow = 0; arrow < 4; ++arrow)
    addKey(shop, kDanceKeys + 1 + arrow,
           {{"shape", "circle"}, {"color", "orange"}, {"symbol", kArrows[arrow]}, {"scale", "60"}});
  // A hand that points to where one presses.
  for (const int hand : {0, 10})
    addKey(shop, kDanceChecks + hand,
           {{"shape", "box"}, {"round", "34"}, {"color", "red"}, {"symbol", "f0a6"}, {"scale", "78"}});
  addKey(shop, kDanceChecks + 11, {{"shape", "ring"}, {"flat", "1"}, {"color", "gold"}});
  shop.addPack(AssetKind::Scene, kShowTimeStars, makeStars);
});

}  // namespace content
