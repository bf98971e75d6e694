/*
 * Turns a material and a place in the world into the GL state for one draw. Pen::use() and
 * Pen::useForQuads() first choose a shader program, then hand it the material and the matrices;
 * setMaterial() and setPlace() write to program_, so useProgram() has to come before them.
 * Programs are built on first need from a string of switches and shared by all pens, while each
 * pen remembers which of them already know its view.
 */
#include "engine/render/Pen.h"

#include <glm/gtc/matrix_transform.hpp>
#include <map>
#include <sstream>
#include <stdexcept>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/render/Light.h"
#include "engine/render/ShadowMap.h"
#include "engine/render/shaders.h"
#include "engine/resources/Library.h"

namespace engine {

namespace {

// The values serve twice: as the texture unit to bind to and as the number the shader's sampler is
// given in setScene().
enum Unit { Main, Second, Bump, Reflection, Shadow };

// A map leaves its entries where they are when it grows, so the Program pointers that pens hold
// stay good.
struct Programs {
  std::map<std::string, Program> bySwitches;
};

}  // namespace

// Each word becomes a define ahead of the shader's text: "LIT PICTURE" gives "#define LIT" and
// "#define PICTURE". Throws if the file is not there.
static std::string source(const std::string& name, const std::string& switches) {
  auto bytes = resources().file(name);
  if (!bytes) throw std::runtime_error(name + " is missing");
  std::string defines;
  std::istringstream words(switches);
  for (std::string word; words >> word;) defines += "#define " + word + "\n";
  return defines.append(textOf(*bytes));
}

// The whole string is the key, so the same words in another order would build a second program.
static Program& programFor(const std::string& switches) {
  auto& all = single<Programs>().bySwitches;
  auto found = all.find(switches);
  if (found == all.end())
    found = all.emplace(switches, Program("surface " + switches, source("shaders/surface.vert", switches),
                                          source("shaders/surface.frag", switches)))
                .first;
  return found->second;
}

// What holds for the whole view. useProgram() calls this once for each program a pen meets, so
// none of it may depend on a material or an object.
static void setScene(Program& program, const View& view) {
  program.set("mainPicture", int(Main));
  program.set("secondPicture", int(Second));
  program.set("bumpPicture", int(Bump));
  program.set("reflectionPicture", int(Reflection));
  program.set("toClip", view.both);
  program.set("eye", view.eye);
  program.set("time", float(loop().seconds()));

  if (view.shadows) {
    program.set("shadowPicture", int(Shadow));
    program.set("toShadow", view.shadows->fromWorld());
    view.shadows->bind(Shadow);
  }

  program.set("haze", view.haze);

  auto& around = surroundings();
  const Vec3 plain(0.80f, 0.78f, 0.85f), blue(0.75f, 0.80f, 0.95f);  // what the sun does not reach
  program.set("ambient", view.ownLight ? Vec3(1) : Vec3(around.ambientColor * around.air));
  program.set("moon", normalized(Vec3(-around.moon.x, around.moon.y, -1)));
  program.set("night", view.ownLight ? 0 : around.night);
  program.set("sky", lerp(plain, blue, around.ambientIntensity));
  constexpr Vec3 kSun(0.28f, 0.30f, 0.22f);
  Light* light = Surroundings::light();
  program.set("sunColor", light ? Vec3(light->color) * light->intensity * kSun : Vec3(0));
  const Vec3 besideEye = normalized(view.up - view.forward - view.right * 0.5f);
  // Points towards the light, hence the minus. Without a light the sun's colour is already zero,
  // and kUp merely keeps the direction valid.
  program.set("sunDirection", view.ownLight ? besideEye : light ? -light->object().forward() : kUp);
}

Color tintOf(const Material& material) {
  // Half grey is the neutral tint.
  if (material.has("_TintColor")) return glm::min(material.color("_TintColor") * 2.f, Color(4, 4, 4, 1));
  return material.color();
}

// Which texture stirs the surface, if any.
static const char* bumpOf(const Material& material) {
  // The first name with a texture wins, so _BumpMap goes before _NoiseTex.
  for (const char* name : {"_BumpMap", "_NoiseTex"})
    if (material.has(name) && material.texture(name)) return name;
  return nullptr;
}

static float fadedPart(const Material& material) { return material.number("_Faded"); }

// A solid material counts too as soon as it begins to fade.
bool seeThrough(const Material& material) {
  const Blend blend = material.kind().blend;
  return blend == Blend::Alpha || blend == Blend::Add || fadedPart(material) > 0;
}

// Words are added in a fixed order, as the string is the key for programFor(). A solid "LIT"
// material with a picture, in a view with plain shadows and haze, gets "LIT PICTURE SHADOW HAZE
// SOLID".
std::string Pen::switchesFor(const Material& material, bool hasPicture) const {
  const Shader& shader = material.kind();
  // Depth needs no colours; just cut-out materials need a variant of their own.
  if (depthOnly_) return shader.blend == Blend::CutOut ? "DEPTH CUT_OUT" : "DEPTH";
  std::string switches = shader.switches;
  // By day it costs nothing.
  const bool isDay = switches == "LIT NIGHT" && material.color().a == 0 && surroundings().night == 0;
  if (isDay) switches = "LIT DAY";
  if (hasPicture) switches += " PICTURE";
  if (!isDay && material.texture("_MainTex2") && material.has("_MainTex2")) switches += " SECOND";
  if (material.texture("_ReflectionTex") && material.has("_ReflectionTex")) switches += " REFLECTION";
  if (bumpOf(material)) switches += " BUMP";
  if (fadedPart(material) > 0) switches += " FADED";
  const bool isClear = shader.blend == Blend::Alpha || shader.blend == Blend::Add;
  // Looks at how the shader's own switches begin: clear surfaces take shadows only with "LIT
  // SHADE", solid ones with any "LIT".
  if (view_.shadows && switches.starts_with(isClear ? "LIT SHADE" : "LIT"))
    switches += view_.fine ? " SHADOW FINE" : " SHADOW";
  if (isClear) return switches;
  if (view_.haze.a > 0 && shader.name != "Sky") switches += " HAZE";
  if (shader.name == "Sky" && material.number("_CExposure") < 0.6f) switches += " STARS";
  if (shader.name == "Sea" && surroundings().night > 0) switches += " MOONLIT";
  return switches + " SOLID";
}

// Programs keep their values, so the scene is set just the first time this pen uses one. Another
// pen may have another view and sets it anew.
void Pen::useProgram(const Material& material, bool hasPicture) {
  Program& program = programFor(switchesFor(material, hasPicture));
  if (&program == program_) return;
  program_ = &program;
  program.use();
  if (prepared_.insert(&program).second) setScene(program, view_);
}

static void setPicture(Program& program, const Material& material, Unit unit, std::string_view name,
                       const char* place) {
  auto* picture = material.picture(name);
  // Tiling in the first two numbers, offset in the last two; 1, 1, 0, 0 leaves the coordinates as
  // they are.
  program.set(place, picture ? Vec4(picture->tiling, picture->offset) : Vec4(1, 1, 0, 0));
  bindTexture(unit, picture ? picture->texture.get() : nullptr);
}

// The plain numbers that a shader reads, in the order of its row.
static Vec4 numbersOf(const Material& material) {
  Vec4 numbers(0);
  int count = 0;
  // Names the material lacks leave no gap: with just _GlowIntensity and _Exposure, these land in x
  // and y. After four the rest is dropped.
  for (const char* name :
       {"_PixelCountU", "_PixelCountV", "_GlitchIntensity", "_GlowIntensity", "_Exposure", "_CExposure"})
    if (material.has(name) && count < 4) numbers[count++] = material.number(name);
  return numbers;
}

void Pen::setMaterial(const Material& material) {
  const Shader& shader = material.kind();
  setPicture(*program_, material, Main, "_MainTex", "mainPlace");
  if (material.has("_MainTex2")) setPicture(*program_, material, Second, "_MainTex2", "secondPlace");
  if (auto* name = bumpOf(material)) setPicture(*program_, material, Bump, name, "bumpPlace");
  if (material.has("_ReflectionTex")) bindTexture(Reflection, material.texture("_ReflectionTex").get());

  program_->set("secondTint", material.color("_Color2"));
  const float faded = fadedPart(material);
  if (faded > 0) program_->set("faded", faded);
  program_->set("numbers", numbersOf(material));

  const bool isThin = shader.blend == Blend::Alpha || shader.blend == Blend::Add;
  glDepthMask(!isThin);  // of what fades away one doesn't see the inside
  isThin || faded > 0 ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
  // Adding keeps all of what is behind. Alpha has its own factors, so that coverage builds up: 0.5
  // over 0.5 gives 0.75.
  glBlendFuncSeparate(GL_SRC_ALPHA, shader.blend == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
                      GL_ONE_MINUS_SRC_ALPHA);
  shader.twoSided ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
}

void Pen::setPlace(const Material& material, const Mat4& toWorld) {
  glm::mat3 turn(toWorld);
  // Negative if the matrix mirrors, zero if it flattens. A flat one has no inverse, so normals
  // then stay unturned.
  float volume = glm::determinant(turn);
  program_->set("toWorld", toWorld);
  // The inverse transpose keeps normals upright on unevenly scaled surfaces: a scale of 2 along x
  // halves their x.
  program_->set("normalToWorld", volume == 0 ? Mat4(1) : Mat4(glm::transpose(glm::inverse(turn))));
  if (material.texture("_ReflectionTex") && material.has("_ReflectionTex")) {
    // The matrix is for places in the object's units, but as large as in the world.
    Vec3 scale(glm::length(turn[0]), glm::length(turn[1]), glm::length(turn[2]));
    program_->set("toReflection", material.matrix("_ProjMatrix") * glm::scale(Mat4(1), scale));
  }
  // A mirrored object shows its triangles the other way round, and so does a mirrored picture.
  glFrontFace((volume < 0) != view_.flipped ? GL_CCW : GL_CW);
}

// Materials are compared by address, so a change to one between two calls in a row is not passed
// on. Place and shadeless belong to the object and are set each time.
void Pen::use(const Material& material, const Mat4& toWorld, float shadeless) {
  if (&material != material_) {
    useProgram(material, material.texture() != nullptr);
    setMaterial(material);
    program_->set("tint", tintOf(material));
    material_ = &material;
  }
  if (view_.shadows) program_->set("shadeless", shadeless);
  setPlace(material, toWorld);
}

void Pen::useForQuads(const Material& material, const Texture* texture) {
  useProgram(material, texture || material.texture());
  setMaterial(material);
  program_->set("tint", Color(1));
  // Has to follow setMaterial(), which binds the material's own picture to the same unit.
  if (texture) bindTexture(Main, texture);
  setPlace(material, Mat4(1));
  // Also after setMaterial(), which may have switched culling on.
  glDisable(GL_CULL_FACE);
  // Tint, texture and culling no longer match any material, so the next use() must set everything
  // again.
  material_ = nullptr;
}

}  // namespace engine
