/*
 * Builds climbing roses by hand, triangle by triangle, as flat rosettes that face +z. make lays a
 * ring of leaves, puts blossoms before them and hands the mesh over as finished; leaves and petals
 * both go through addTriangle. The two meshes are made once and then shared by whoever asks.
 */
#include "content/places/roses.h"

#include <cmath>

#include "content/models.h"

using namespace engine;

namespace content::things {

static Vec3 around(Vec3 middle, float a, float out, float up) {
  return middle + Vec3(std::cos(a) * out, std::sin(a) * out, up);
}

static void addTriangle(Mesh& mesh, const Vec3 (&corners)[3], const Color (&colors)[3]) {
  // The order of the corners decides where the normal points, and corners on one line would give
  // none. Vertices aren't shared, so each triangle keeps its own shade.
  const Vec3 side = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
  for (int i = 0; i < 3; ++i) {
    mesh.indices.push_back(uint32_t(mesh.positions.size()));
    mesh.positions.push_back(corners[i]);
    mesh.normals.push_back(glm::normalize(glm::normalize(side) + kForward));  // not too different
    mesh.colors.push_back(colors[i]);
  }
}

// Folded along its middle.
static void addLeaf(Mesh& mesh, float a, float length, float up, Color color) {
  const Vec3 foot = around(Vec3(0), a, 0.1f, up), tip = around(Vec3(0), a, length, up - 0.1f);
  const Color dark(Vec3(color) * 0.82f, 1);
  addTriangle(mesh, {foot, around(Vec3(0), a - 0.42f, length * 0.66f, up + 0.16f), tip},
              {dark, color, color});
  addTriangle(mesh, {foot, tip, around(Vec3(0), a + 0.42f, length * 0.66f, up + 0.16f)}, {dark, dark, dark});
}

// Petals around petals, darker towards the middle.
static void addBlossom(Mesh& mesh, Vec3 middle, float radius) {
  const Color outside{1, 0.68f, 0.76f, 0.9f}, inside{0.9f, 0.32f, 0.48f, 0.9f};
  for (const auto& [size, petals, up] : {std::tuple(1.f, 6, 0.f), {0.56f, 4, 0.2f}})
    for (int i = 0; i < 2 * petals; ++i) {
      // Even corners lie on the full radius, odd ones at 0.84 of it, which notches the petals.
      // Corner 12 of the outer ring falls on corner 0 and closes it.
      const auto corner = [&, size = size, up = up, petals = petals](int number) {
        const float a = glm::pi<float>() * float(number) / float(petals) + up * 2;
        return around(middle, a, radius * size * (number % 2 ? 0.84f : 1), up * radius);
      };
      addTriangle(mesh, {middle + Vec3(0, 0, (up + 0.12f) * radius), corner(i), corner(i + 1)},
                  {inside, outside, outside});
    }
}

static MeshPtr make(int blossoms) {
  Mesh mesh;
  constexpr int kLeaves = 7;
  for (int i = 0; i < kLeaves; ++i)
    addLeaf(mesh, float(i) * kTurn / kLeaves, i % 2 ? 1.f : 0.86f, i % 2 ? 0.1f : 0.2f,
            i % 2 ? Color(0.36f, 0.66f, 0.38f, 1) : Color(0.47f, 0.76f, 0.42f, 1));
  if (blossoms == 1) addBlossom(mesh, {0, 0, 0.4f}, 0.5f);
  if (blossoms == 3) {
    addBlossom(mesh, {-0.3f, 0.22f, 0.45f}, 0.42f);
    addBlossom(mesh, {0.38f, 0.12f, 0.4f}, 0.34f);
    addBlossom(mesh, {0, -0.42f, 0.4f}, 0.28f);
  }
  return finished(std::move(mesh));
}

const MeshPtr& roses(int blossoms) {
  // Both are built on the first call and stay, so the reference remains valid. Any number but 1
  // gives three blossoms.
  static const MeshPtr one = make(1), three = make(3);
  return blossoms == 1 ? one : three;
}

}  // namespace content::things
