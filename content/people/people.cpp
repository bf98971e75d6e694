// The models of all that people wear, from the rows of tables/parts.xml: look="hair.bob" colors="#5a3825".
#include <algorithm>
#include <set>
#include <string>

#include "content/Workshop.h"
#include "content/models.h"
#include "content/people/Skeleton.h"
#include "content/people/babies.h"
#include "content/people/looks.h"
#include "content/photo.h"
#include "engine/resources/images.h"
#include "engine/ui/Theme.h"

using namespace engine;

namespace content {
namespace {

Colors colorsOf(const Row& row) {
  Colors colors{Color(1), Color(1), Color(1)};
  const auto given = row.list<std::string>("colors");
  if (given.empty() || given.size() > colors.size()) row.fail("one to three colors");
  for (size_t i = 0; i < colors.size(); ++i) {
    const std::string& text = given[std::min(i, given.size() - 1)];
    if (text.size() != 7 || text.find_first_not_of("0123456789abcdef", 1) != text.npos)
      row.fail("no color: " + text);
    colors[i] = rgb(uint32_t(std::stoul(text.substr(1), nullptr, 16)));
  }
  return colors;
}

struct Piece {
  std::string look;
  Colors colors;
};

// One sees the inside of skirts and veils too.
Model::Material clothOf(const std::string& look) {
  static const std::set<std::string> open{"legs.pleated", "legs.tartan",    "legs.tutu", "outfit.dress",
                                          "outfit.gown",  "outfit.wedding", "head.veil"};
  return {.name = "figure", .shader = open.contains(look) ? "Figure/TwoSided" : "Figure"};
}

// The hand closes around it: the client knows it by the name of its mesh.
bool hasHandle(const std::string& look) {
  return look.starts_with("hand.") && look != "hand.tray" && look != "hand.ring";
}

// It bends with the wearer: the client gives its mesh the wearer's own bones.
void addSkinned(Workshop& shop, int id, Look look, const Piece& piece, bool isBaby) {
  shop.addPack(AssetKind::Part, id, [=](AssetPack& pack) {
    const bool isHair = hairLooks().contains(piece.look);
    Sculptor it(skeleton());
    look(it, piece.colors);
    if (isHair) omitBelowSkin(it);
    if (isHair && !isBaby) addFlatShape(it);
    const MeshPtr mesh = isBaby ? babySized(it.finish()) : it.finish();
    pack.add(skinnedModel(mesh, isBaby ? babySkeleton() : skeleton(),
                          hasHandle(piece.look) ? "handle" : "piece", clothOf(piece.look)));
  });
}

// Hair is open below, and a head is bare above: each is shown with one of the other. The picture ends at the
// neck.
void addPhotoOfHead(Workshop& shop, int id, const Piece& head, const Piece& hair) {
  shop.addFile(AssetKind::PartIcon, id, [=] {
    constexpr float kShoulders = 17.4f;
    Sculptor it(skeleton());
    headLooks().at(head.look)(it, head.colors);
    it.omit([](Vec3 p) { return p.y < kShoulders; });
    hairLooks().at(hair.look)(it, hair.colors);
    return encodePng(photograph(modelOf(it.finish())));
  });
}

void addPhotoOfHair(Workshop& shop, int id, const Piece& hair, bool isBoys) {
  addPhotoOfHead(shop, id, {isBoys ? "head.boy" : "head.girl", {rgb(0xffdcc4), rgb(0x5a4a6a), Color(1)}},
                 hair);
}

void addPhotoOfFace(Workshop& shop, int id, const Piece& head, bool isBoys) {
  addPhotoOfHead(shop, id, head, {isBoys ? "hair.short" : "hair.bob", {rgb(0x6a4228), Color(1), Color(1)}});
}

// It hangs on the bone whose name its holder has. Hair lies flat below a hat, whose mesh is called "cover".
void addHanging(Workshop& shop, int id, Look look, const Colors& colors, const std::string& name) {
  const bool isHat =
      name == "head.cap" || name == "head.beanie" || name == "head.straw" || name == "head.veil";
  const std::string bone = name.substr(0, name.find('.'));
  shop.addPack(AssetKind::Part, id, [=](AssetPack& pack) {
    Sculptor it;
    look(it, colors);
    Model model = modelOf(it.finish(), isHat ? "cover" : "piece", clothOf(name));
    Model::Node holder;
    holder.name = bone;
    model.nodes.insert(model.nodes.begin(), holder);
    model.nodes[1].parent = 0;
    pack.add(model);
  });
}

// In warm light two pale colours are one: from behind somebody would look bare, and from the front bald.
void compareWithSkins(Workshop& shop) {
  constexpr float kAlike = 0.15f;
  const auto slotIs = [](const Row& row, std::initializer_list<std::string_view> slots) {
    return row.has("look") && std::ranges::count(slots, row.get<std::string>("slot"));
  };
  const auto rows = shop.rows("tables/parts.xml");
  for (const Row& worn : rows)
    for (const Row& face : rows)
      if (slotIs(worn, {"hair", "shirt", "trousers", "outfit"}) && slotIs(face, {"head", "face"}) &&
          worn.get<std::string>("gender") == face.get<std::string>("gender") &&
          glm::distance(colorsOf(worn)[0], colorsOf(face)[0]) < kAlike)
        worn.fail("it has the colour of skin: of " + face.get<std::string>("name"));
}

const Adds models([](Workshop& shop) {
  compareWithSkins(shop);
  for (const Row& row : shop.rows("tables/parts.xml")) {
    if (!row.has("look")) continue;
    const std::string name = row.get<std::string>("look");
    const int id = row.get<int>("id");
    const Colors colors = colorsOf(row);
    if (auto found = hangingLooks().find(name); found != hangingLooks().end()) {
      addHanging(shop, id, found->second, colors, name);
      continue;
    }
    Look look = nullptr;
    for (const Looks* each :
         {&headLooks(), &hairLooks(), &clothesLooks(), &outfitLooks(), &shoesLooks(), &smallLooks()})
      if (auto found = each->find(name); found != each->end()) look = found->second;
    if (!look) row.fail("nobody knows how to make " + name);
    const bool isHair = hairLooks().contains(name);
    addSkinned(shop, id, look, {name, colors}, row.get<std::string>("slot").starts_with("baby"));
    const bool isBoys = row.get<std::string>("gender") == "boy";
    if (isHair) addPhotoOfHair(shop, id, {name, colors}, isBoys);
    if (headLooks().contains(name)) addPhotoOfFace(shop, id, {name, colors}, isBoys);
  }
});

}  // namespace
}  // namespace content
