// What walls and floors are covered with; the numbers are those of furniture.xml.
#include "content/Workshop.h"
#include "engine/resources/images.h"

using namespace engine;

namespace content {
namespace {

constexpr int kSide = 128;

engine::Bytes paint(const std::function<Vec3(int x, int y)>& color) {
  Image image(kSide, kSide);
  for (int y = 0; y < kSide; ++y)
    for (int x = 0; x < kSide; ++x) {
      const Vec3 here = glm::clamp(color(x, y), 0.f, 1.f);
      auto* pixel = &image.rgba[(size_t(y) * kSide + size_t(x)) * 4];
      for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(here[i] * 255);
      pixel[3] = 255;
    }
  return encodePng(image);
}

Vec3 clouds(int x, int y) {
  const float a = float(x) / kSide * 2 * glm::pi<float>(), b = float(y) / kSide * 2 * glm::pi<float>();
  const float soft = glm::smoothstep(0.5f, 1.1f, std::sin(a) * std::sin(b * 2) + 0.4f * std::cos(a * 3 + b));
  return glm::mix(Vec3(0.76f, 0.9f, 1), Vec3(1), soft);
}
Vec3 dots(int x, int y) {
  const int row = y / 16, dx = (x + (row % 2) * 16) % 32 - 16, dy = y % 16 - 8;
  return dx * dx + dy * dy < 12 ? Vec3(1, 0.78f, 0.66f) : Vec3(1, 0.92f, 0.86f);
}
Vec3 stripes(int x, int) { return x / 16 % 2 ? Vec3(0.78f, 0.93f, 0.86f) : Vec3(0.9f, 0.98f, 0.95f); }
Vec3 planks(int x, int y) {
  const int board = x / 16, joint = (y + board * 37) % 64;
  if (x % 16 == 0 || joint == 0) return {0.55f, 0.38f, 0.25f};
  const float grain = 0.03f * std::sin(float(x) * 1.9f + std::sin(float(y) * 0.16f) * 2);
  return Vec3(0.8f, 0.61f, 0.42f) + grain + 0.035f * float((board * 5 + (y + board * 37) / 64) % 3);
}
Vec3 chess(int x, int y) {
  return (x / 32 + y / 32) % 2 ? Vec3(0.95f, 0.94f, 0.91f) : Vec3(0.74f, 0.72f, 0.82f);
}
Vec3 carpet(int x, int y) { return Vec3(0.95f, 0.68f, 0.75f) + 0.04f * float((x * 7 + y * 13) % 5) / 4.f; }

const Adds patterns([](Workshop& shop) {
  for (auto [id, color] : std::initializer_list<std::pair<int, Vec3 (*)(int, int)>>{
           {401, clouds}, {402, dots}, {403, stripes}, {411, planks}, {412, chess}, {413, carpet}})
    shop.addFile(AssetKind::Picture, id, [color] { return paint(color); });
});

}  // namespace
}  // namespace content
