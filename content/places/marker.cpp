// What stands where the own character is going.
#include "content/Workshop.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "engine/modelling/Sculptor.h"
#include "engine/resources/Model.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// A pin whose tip is at the ground.
Bytes makePin() {
  Sculptor it;
  it.paint({0.2f, 0.66f, 1, 1})
      .lathe({{0, 16}, {3.4f, 14.8f}, {4.9f, 11.6f}, {4.5f, 8.6f}, {2.6f, 4.6f}, {0.5f, 0.2f}, {0, 0}}, 20);
  it.paint(kWhite).ball({0, 11.4f, 0}, {2.6f, 2.6f, 5.6f}, 14).ball({0, 11.4f, 0}, {5.6f, 2.6f, 2.6f}, 14);
  return writeGlb(modelOf(it.finish()));
}

const Adds pin([](Workshop& shop) { shop.addBuiltIn("Data/pin.glb", makePin); });

}  // namespace
}  // namespace content
