/*
 * Lays out a test pair for each shader in rows of five before a fixed camera, over a wide ground
 * that takes the default material. One checked texture is shared by all of them, while each shader
 * gets a material of its own, so differences in the picture come from the shader.
 */
#include "client/app/scenes/DeveloperScene.h"
#include "engine/core/Object.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/WorldText.h"
#include "engine/render/shaders.h"

using namespace engine;

// Every shader that a material can name, each on a ball and a box with the same picture.
namespace {

TexturePtr checks() {
  Image image(64, 64);
  for (int y = 0; y < 64; ++y) {
    for (int x = 0; x < 64; ++x) {
      // Squares of 8 pixels: at x 8, y 0 the sum is 1, so light; at x 8, y 8 it is 2, so dark.
      bool light = (x / 8 + y / 8) % 2;
      // A round hole in the middle of each 32 pixel tile: 6 pixels from the centre gives 36,
      // inside; 7 gives 49, outside. Alpha is 0 there, which shows whether a shader heeds it.
      bool hole = (x % 32 - 16) * (x % 32 - 16) + (y % 32 - 16) * (y % 32 - 16) < 40;
      uint8_t* pixel = &image.rgba[size_t(y * 64 + x) * 4];
      pixel[0] = light ? 255 : 250;
      pixel[1] = light ? 250 : 205;
      pixel[2] = light ? 235 : 150;
      pixel[3] = hole ? 0 : 255;
    }
  }
  auto texture = std::make_shared<Texture>(std::move(image), "checks");
  texture->repeat = texture->mipmaps = true;
  return texture;
}

void show(const Shader& shader, Vec3 place, const TexturePtr& texture) {
  auto material = std::make_shared<Material>(shader.name);
  material->set("_MainTex", texture);
  material->set("_Color", Color(0.75f, 0.9f, 1, 0.75f));
  material->set("_TintColor", Color(0.3f, 0.4f, 0.5f, 0.4f));
  material->set("_Color2", Color(1, 0.75f, 0.85f, 1));
  material->set("_PixelCountU", 16.f);
  material->set("_PixelCountV", 16.f);
  // Ball and box share the one material, so a value set on it changes both.
  for (auto& [mesh, side] : {std::pair(sphereMesh(), -7.f), std::pair(boxMesh(), 7.f)}) {
    Object& thing = Object::make(shader.name);
    thing.setPosition(place + Vec3(side, 7, 0));
    thing.setEuler({0, 35, 0});
    thing.setLocalScale(11);
    auto& renderer = thing.add<MeshRenderer>();
    renderer.setMesh(mesh);
    renderer.setMaterial(material);
  }
  auto& name = Object::make("Name").add<WorldText>();
  name.object().setPosition(place + Vec3(0, 2, -12));
  name.object().setEuler({35, 0, 0});
  name.setText(shader.name);
  name.setSize(2.4f);
  name.setColor(Color(1));
}

void open() {
  Object& eye = Object::make("Camera");
  eye.setPosition({0, 150, -140});
  eye.setEuler({47, 0, 0});
  eye.add<Camera>().fieldOfView = 42;
  Object::make("Sun").add<Light>().object().setEuler({50, -40, 0});
  Object& ground = Object::make("Ground");
  ground.setPosition({0, -1, 200});
  ground.setLocalScale({2000, 1, 1000});
  auto& floor = ground.add<MeshRenderer>();
  floor.setMesh(boxMesh());
  floor.setMaterial(std::make_shared<Material>());
  floor.material()->set("_Color", Color(0.40f, 0.44f, 0.62f, 1));

  constexpr int kInRow = 5;
  auto texture = checks();
  // Columns are centred on x 0 and rows go away from z 50 towards the camera: shader 7 has column
  // 2 and row 1, so it stands at x 0, z 14.
  for (int i = 0; i < int(allShaders().size()); ++i)
    show(allShaders()[size_t(i)], Vec3(float(i % kInRow - 2) * 34, 0, 50 - float(i / kInRow) * 36), texture);
}

const DeveloperScene looks("looks", open);

}  // namespace
