// The pedestals of the champions in the park, and what their statues are made of.
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/Grounds.h"
#include "content/places/parkThings.h"
#include "content/tables/modelIds.h"
#include "content/tables/pictureIds.h"
#include "content/xml.h"
#include "engine/resources/images.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Makes three pedestals of different heights and metals, and for each a small picture in a paler
// tone of its metal. One index ties it together: entry i of the table gives the pack kPedestals +
// i and the picture kMetals + i, so its order must not change alone. The park's blocked spots are
// declared separately, for the same number of places.
struct Place {
  float high;
  Color metal;
};
const Place kPlaces[]{
    {19, {1, 0.8f, 0.32f, 1}}, {14, {0.8f, 0.84f, 0.92f, 1}}, {11, {0.85f, 0.55f, 0.35f, 1}}};

Image plain(Color color) {
  Image image(4, 4);
  // The bytes run red, green, blue, alpha, so i % 4 picks the channel. Channels must lie between 0
  // and 1; fractions are cut off, so 0.9 becomes 229.
  for (size_t i = 0; i < image.rgba.size(); ++i) image.rgba[i] = uint8_t(color[int(i % 4)] * 255);
  return image;
}

MeshPtr pedestal(const Place& place) {
  const float top = place.high;
  Sculptor it;
  it.paint(kStone).lathe({{0, 2.4f}, {14, 2.4f}, {14.8f, 1.6f}, {14.8f, 0}}, 36);
  // The shaft ends at 2, inside the stone step that is 2.4 high, so no gap shows between them.
  it.paint(kWhite).lathe({{0, top}, {10.4f, top}, {11, top - 0.6f}, {11, top - 2}, {10, top - 2.8f}, {10, 2}},
                         36);
  it.paint(place.metal).lathe({{11.1f, top - 0.6f}, {11.5f, top - 1.3f}, {11.1f, top - 2}}, 36);
  // The plate takes the metal painted last. Its face is at 10 + 1.4 = 11.4, and the caption in the
  // template lies 0.2 before it.
  return it.box({0, 5.4f, 10}, {11, 2.8f, 1.4f}, 0.8f).finish();
}

const Grounds::Blocks pedestals{{maps::kPark, park::kChampionsAt[0], 12},
                                {maps::kPark, park::kChampionsAt[1], 12},
                                {maps::kPark, park::kChampionsAt[2], 12}};

const Adds statues([](Workshop& shop) {
  for (int i = 0; i < 3; ++i) {
    const Place& place = kPlaces[i];
    // The lambda keeps a reference to an entry of kPlaces, which lives as long as the program; a
    // local copy of the entry would be gone once the loop goes on.
    shop.addPack(AssetKind::HouseModel, kPedestals + i, [&place](AssetPack& pack) {
      pack.add(modelOf(pedestal(place)), "pedestal");
      const std::string high = std::to_string(place.high);
      pack.setTemplate(xml(
          R"(<Object name="{}"><BoxCollider center="0 {} 0" size="22 {} 22"/><Model file="pedestal" name="pedestal"/>
    <WorldText name="caption" position="0 5.4 11.6" rotation="0 180 0" size="4" longest="20" bold="true" color="#4a3a2a"/></Object>)",
          pack.id(), high, high));
    });
    shop.addFile(AssetKind::Picture, kMetals + i,
                 [&place] { return encodePng(plain(glm::mix(Color(1), place.metal, 0.5f))); });
  }
});

}  // namespace
}  // namespace content
