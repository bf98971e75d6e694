/*
 * Draws a model into an image without a graphics card. Nodes are placed under their parents in the
 * pose asked for, triangles are turned to the viewer and scaled to fit, and a Film keeps the
 * nearest lit dot at each place until develop averages dots into pixels. photographOfThing lays a
 * shadow and an edge for pale parts under that picture. Triangles point to the model's materials,
 * so the model must live until the last one is exposed.
 */
#include "content/photo.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "engine/resources/scaling.h"
#include "engine/text/Painting.h"

using namespace engine;

namespace content {
namespace {

struct Corner {
  Vec3 position, normal;
  Color color;
  Vec2 uv;
};

struct Triangle {
  std::array<Corner, 3> corners;
  const Model::Material* material;
};

// --- What is to be seen

Quat poseOf(const Model::Node& node, const Viewpoint& from) {
  // For these three names the pose replaces the node's own rotation, even with an angle of 0. With
  // a yaw of 25 and looksBack at 0.5 the head turns by -12.5 degrees.
  if (node.name == "head") return fromEuler({0, -from.yaw * from.looksBack, 0});
  if (node.name == "Left_Arm") return fromEuler({0, 0, from.armsDown});
  if (node.name == "Right_Arm") return fromEuler({0, 0, -from.armsDown});
  return node.rotation;
}

std::vector<Mat4> placesOf(const Model& model, const Viewpoint& from) {
  std::vector<Mat4> places;
  for (auto& node : model.nodes) {
    const Mat4 own = glm::translate(Mat4(1), node.position) * glm::mat4_cast(poseOf(node, from)) *
                     glm::scale(Mat4(1), node.scale);
    // Parents must stand before their children in nodes, or their place isn't there yet.
    places.push_back(node.parent < 0 ? own : places[size_t(node.parent)] * own);
  }
  return places;
}

Mat4 placeOfVertex(const Model::Node& node, const std::vector<Mat4>& places, size_t own, size_t vertex) {
  if (node.bones.empty()) return places[own];
  // A vertex with bones goes where they carry it, and the place of its node plays no part. Weights
  // are taken as they are, so they must add up to 1 to keep size and position.
  Mat4 mixed(0);
  for (int i = 0; i < 4; ++i) {
    const size_t bone = node.mesh->joints[vertex][size_t(i)];
    if (const float weight = node.mesh->weights[vertex][i])
      mixed += places[size_t(node.bones[bone])] * node.mesh->bindPoses[bone] * weight;
  }
  return mixed;
}

std::vector<Triangle> trianglesOf(const Model& model, const Viewpoint& from, const Mat4& view) {
  std::vector<Triangle> all;
  const auto places = placesOf(model, from);
  for (size_t i = 0; i < model.nodes.size(); ++i) {
    auto& node = model.nodes[i];
    if (!node.mesh || (!from.part.empty() && node.name != from.part)) continue;
    const Mesh& mesh = *node.mesh;
    for (size_t part = 0; part < mesh.parts.size(); ++part) {
      // Triangles keep its address, so it has to outlast this call.
      static const Model::Material kPlain;
      const int index = part < node.materials.size() ? node.materials[part] : -1;
      auto& material = index < 0 ? kPlain : model.materials[size_t(index)];
      const auto corner = [&](uint32_t vertex) {
        const Mat4 place = view * placeOfVertex(node, places, i, vertex);
        return Corner{Vec3(place * Vec4(mesh.positions[vertex], 1)),
                      normalized(Vec3(place * Vec4(mesh.normals[vertex], 0))),
                      material.color * (mesh.colors.empty() ? Color(1) : mesh.colors[vertex]),
                      mesh.uvs.empty() ? Vec2(0) : mesh.uvs[vertex]};
      };
      const auto* indices = &mesh.indices[mesh.parts[part].firstIndex];
      // Written as a sum, since indexCount - 2 would wrap around for an empty part. Indices left
      // over are dropped: 7 give two triangles.
      for (uint32_t at = 0; at + 2 < mesh.parts[part].indexCount; at += 3)
        all.push_back({{corner(indices[at]), corner(indices[at + 1]), corner(indices[at + 2])}, &material});
    }
  }
  return all;
}

// --- The film

class Film {
 public:
  static constexpr int kFine = 3;  // so many dots make one pixel, each way

  Film(int size, float gloss) : side_(size * kFine), gloss_(gloss), dots_(size_t(side_) * size_t(side_)) {}

  void expose(const Triangle& triangle) {
    auto& [a, b, c] = triangle.corners;
    const auto cross = [](Vec3 p, Vec3 q, float x, float y) {
      return (q.x - p.x) * (y - p.y) - (q.y - p.y) * (x - p.x);
    };
    // Twice the area, its sign telling which way round the corners go. Slivers are left out, as it
    // is a divisor below.
    const float area = cross(a.position, b.position, c.position.x, c.position.y);
    if (std::abs(area) < 1e-6f) return;
    const auto [left, right] = std::minmax({a.position.x, b.position.x, c.position.x});
    const auto [bottom, top] = std::minmax({a.position.y, b.position.y, c.position.y});
    for (int y = std::max(int(bottom), 0); y <= std::min(int(top), side_ - 1); ++y)
      for (int x = std::max(int(left), 0); x <= std::min(int(right), side_ - 1); ++x) {
        const float px = float(x) + 0.5f, py = float(y) + 0.5f;
        // How much each corner counts; together they make 1. Dividing by the signed area makes
        // them positive inside whichever way round the corners go, so both sides of a triangle are
        // drawn. With corners (0, 0), (4, 0) and (0, 4) the dot (1, 1), with its middle at (1.5,
        // 1.5), gets 0.25, 0.375 and 0.375.
        const Vec3 parts = Vec3(cross(b.position, c.position, px, py), cross(c.position, a.position, px, py),
                                cross(a.position, b.position, px, py)) /
                           area;
        if (std::min({parts.x, parts.y, parts.z}) < 0) continue;
        const float depth = parts.x * a.position.z + parts.y * b.position.z + parts.z * c.position.z;
        // Rows count downwards, but y goes up.
        Dot& dot = dots_[size_t(side_ - 1 - y) * size_t(side_) + size_t(x)];
        if (depth >= dot.depth) continue;
        const Color color = lit(triangle, parts, area > 0);
        // Leaves before depth is written, so that what lies behind a clear spot can still show.
        // From half opaque on, a dot covers fully.
        if (color.w < 0.5f) continue;
        dot = {depth, color};
      }
  }

  Image develop() const {
    Image image(side_ / kFine, side_ / kFine);
    for (int y = 0; y < image.height; ++y)
      for (int x = 0; x < image.width; ++x) {
        Vec4 sum(0);
        for (int i = 0; i < kFine * kFine; ++i) {
          const Dot& dot =
              dots_[size_t(y * kFine + i / kFine) * size_t(side_) + size_t(x * kFine + i % kFine)];
          if (dot.depth < kNothing) sum += Vec4(Vec3(dot.color), 1);
        }
        auto* pixel = &image.rgba[(size_t(y) * size_t(image.width) + size_t(x)) * 4];
        // Colours are divided by the number of dots that were hit, not by all, so that an empty
        // background doesn't darken edges: 3 of 9 give their own average, with an alpha of 85.
        for (int i = 0; i < 3 && sum.w > 0; ++i)
          pixel[i] = uint8_t(std::lround(std::clamp(sum[i] / sum.w, 0.f, 1.f) * 255));
        pixel[3] = uint8_t(std::lround(sum.w * 255 / (kFine * kFine)));
      }
    return withBorder(image, 0);
  }

 private:
  static constexpr float kNothing = std::numeric_limits<float>::max();
  struct Dot {
    float depth = kNothing;
    Color color{0};
  };

  // Soft light from above and from the left, as in the client, and a little from the viewer: into faces.
  // Skin has warm shades.
  Color lit(const Triangle& triangle, Vec3 parts, bool isInside) const {
    auto& [a, b, c] = triangle.corners;
    Color color = parts.x * a.color + parts.y * b.color + parts.z * c.color;
    if (auto& texture = triangle.material->texture) {
      const Vec2 uv = parts.x * a.uv + parts.y * b.uv + parts.z * c.uv;
      color *= texture->sample(uv.x, uv.y);
    }
    if (triangle.material->unlit || triangle.material->shader.ends_with("NoLight")) return color;
    Vec3 normal = normalized(parts.x * a.normal + parts.y * b.normal + parts.z * c.normal);
    if (isInside) normal = -normal;  // of something open
    static const Vec3 kSun = glm::normalize(Vec3(-0.45f, 0.75f, -0.6f));
    const float sun = std::max(glm::dot(normal, kSun), 0.f), sky = 0.5f + 0.5f * normal.y,
                front = std::max(-normal.z, 0.f);
    Vec3 light = Vec3(0.68f, 0.64f, 0.67f) + Vec3(0.1f, 0.12f, 0.12f) * sky + Vec3(0.32f, 0.3f, 0.23f) * sun +
                 Vec3(0.16f) * front +
                 Vec3(0.6f, 0.25f, 0) * (1 - sky) * std::clamp(color.r - color.b, 0.f, 0.3f);
    // What is white keeps its shape: only its brightest parts are as bright as can be, and its shades are
    // cool.
    const float white = glm::smoothstep(0.74f, 0.94f, std::min({color.r, color.g, color.b}));
    // Takes most from red and least from blue, and only where light is below 1.14: on pure white
    // 0.84 falls to 0.71 in red, but to 0.81 in blue.
    light -= white * Vec3(0.42f, 0.34f, 0.1f) * glm::max(Vec3(1.14f) - light, Vec3(0));
    static const Vec3 kBetween = glm::normalize(kSun - kForward);  // the sun and the viewer
    // It is added and not multiplied with the colour, so dark things shine too; the high power
    // keeps the spot small.
    const float mirrored = gloss_ * std::pow(std::max(glm::dot(normal, kBetween), 0.f), 40.f);
    return {Vec3(color) * light + mirrored, color.w};
  }

  int side_;
  float gloss_;
  std::vector<Dot> dots_;
};

}  // namespace

Image photograph(const Model& model, const Viewpoint& from) {
  // The viewer looks along +z, at something whose front is +z.
  const Mat4 view = glm::mat4_cast(fromEuler({-from.pitch, 0, 0}) * fromEuler({0, 180 + from.yaw, 0}));
  auto triangles = trianglesOf(model, from, view);
  if (triangles.empty()) throw std::runtime_error("nothing to see");
  Bounds bounds{triangles[0].corners[0].position, triangles[0].corners[0].position};
  for (auto& triangle : triangles)
    for (auto& corner : triangle.corners) bounds.add(corner.position);
  // A fixed frame shows models of different sizes at one scale. What reaches beyond the picture is
  // cut off in expose.
  if (from.frame > 0) bounds = {Vec3(-from.frame / 2), Vec3(from.frame / 2)};

  Film film(from.size, from.gloss);
  const float side = float(from.size * Film::kFine);
  // Dots for one unit: at size 128 and fills 0.94, something 2 wide and 4 high gets 384 * 0.94 / 4
  // = 90.24. The 1e-3 is for a model without any extent, which would divide by 0.
  const float scale = from.fills * side / std::max({bounds.size().x, bounds.size().y, 1e-3f});
  for (auto& triangle : triangles) {
    for (auto& corner : triangle.corners)
      corner.position = (corner.position - bounds.center()) * scale + Vec3(side / 2, side / 2, 0);
    film.expose(triangle);
  }
  return film.develop();
}

// What is white can be told from a white card by its edge; skin can without one.
static Painting edgeOfPale(Painting thing) {
  for (int y = 0; y < thing.height(); ++y)
    for (int x = 0; x < thing.width(); ++x) {
      Vec4& pixel = thing.at(x, y);
      const Vec3 color = Vec3(pixel) / std::max(pixel.w, 0.01f);
      // A pixel stays if its weakest channel is high and red hardly exceeds blue: (0.9, 0.9, 0.9)
      // stays whole, but (0.95, 0.8, 0.7) goes, as 0.25 is over 0.22.
      pixel *= glm::smoothstep(0.66f, 0.84f, std::min({color.r, color.g, color.b})) *
               glm::smoothstep(0.22f, 0.14f, color.r - color.b);
    }
  return thing.silhouette(rgb(0x8d8aa6, 0.6f), float(thing.height()) * 0.013f);
}

Image photographOfThing(const Model& model, const Viewpoint& from) {
  const Image photo = photograph(model, from);
  const Painting thing(photo);
  Painting whole(photo.width, photo.height);
  const int drop = std::max(photo.height * 3 / 100, 1), blur = std::max(drop * 6 / 10, 1);
  const Painting shadow = thing.silhouette(rgb(0x1d1440, 0.34f), 0, blur);
  // A silhouette may differ in size from the photo, so it is centred on it. The thing itself is
  // put last, over shadow and edge.
  whole.put(shadow, (photo.width - shadow.width()) / 2, (photo.height - shadow.height()) / 2 + drop);
  const Painting edge = edgeOfPale(thing);
  whole.put(edge, (photo.width - edge.width()) / 2, (photo.height - edge.height()) / 2);
  whole.put(thing, 0, 0);
  return whole.image();
}

}  // namespace content
