#pragma once
#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/resources/Texture.h"

union SDL_Event;
struct SDL_Window;

namespace engine {

class RenderTarget;
class SpareTime;

// The window, or without a display its headless twin: the same size and the same pictures, but drawn only
// when one is asked for.
class Window {
 public:
  Window();
  ~Window();
  // Without this call it stays headless. Throws what a person should read where nothing could be shown.
  void open(const std::string& title);
  bool headless() const { return !shown_; }
  void fitScreen();  // smaller, in the same shape, until all of it can be seen

  // In pixels. UI and cameras ask each time, since a person may resize the window.
  int width() const { return width_; }
  int height() const { return height_; }
  void resize(int width, int height);

  // Events of the window come to all who asked, in that order, in Phase::Input.
  void onEvent(std::function<void(const SDL_Event&)> handler) { handlers_.push_back(std::move(handler)); }
  void send(const SDL_Event& event);

  // Draws the scene and the UI as they are now, and returns what a person would see.
  Image shot();

  void useContext();  // whoever draws calls this first; the context is made with the first picture
  void swap();
  SDL_Window* handle() const { return window_; }  // for text input

 private:
  void makeWindow(const std::string& title, uint32_t flags);
  void pump();
  void draw();

  int width_ = 1920, height_ = 1080;
  bool shown_ = false;
  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  std::unique_ptr<RenderTarget> smooth_;  // what the window shows, with smooth edges
  std::unique_ptr<SpareTime> spare_;      // for those, where the processor draws
  std::chrono::steady_clock::time_point frameBegan_;
  std::vector<std::function<void(const SDL_Event&)>> handlers_;
};

inline Window& window() { return single<Window>(); }

}  // namespace engine
