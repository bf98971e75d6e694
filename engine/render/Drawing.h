#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/render/Material.h"
#include "engine/resources/Texture.h"

namespace engine {

class Camera;
class ShadowMap;

// Draws the cameras and all else that has a depth, the lowest first: the world's camera at -1, the loading
// view at 0, the UI at 1.
class Drawing {
 public:
  Drawing();
  ~Drawing();
  // `draw` is called with the context current and the whole picture as viewport, without depth test, and may
  // leave any state behind. `hidesAll` is asked before: whether it will fill the picture, so that nothing
  // below is worth drawing.
  void add(float depth, std::function<void()> draw, std::function<bool()> hidesAll = {});

  // The whole picture, into the target in use. Its size is the window's. Fine ones take longer.
  void draw(bool fine = true);
  // Edges of what cameras see, afterwards: for targets that have one sample a pixel. Fine pictures have more.
  bool smoothsWorld = false;

  // With the next picture, the driver gets all that lies hidden below what fills it, wherever the cameras
  // look: it takes long over programs, pictures and meshes that are new to it.
  void prepareHidden() { preparesHidden_ = true; }

 private:
  void draw(const Camera& camera, bool fine, bool all = false);
  const Texture& beforeEffect();
  void showSeen(const Camera& camera, const Material& effect);
  struct Drawer {
    float depth;
    std::function<void()> draw;
    std::function<bool()> hidesAll;
  };
  struct Turn {
    float depth;
    const Camera* camera;  // or else
    const Drawer* drawer;
    bool isHidden = false;
  };
  std::vector<Turn> turnsToDraw();  // from the lowest that anybody sees
  void drawTargets(const std::vector<Turn>& turns, bool fine);
  std::vector<Drawer> drawers_;
  std::unique_ptr<ShadowMap> shadows_;
  TexturePtr seen_;  // what a camera has drawn, for effects
  bool preparesHidden_ = false;
};

inline Drawing& drawing() { return single<Drawing>(); }

}  // namespace engine
