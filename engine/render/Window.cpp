/*
 * Keeps an SDL window with its OpenGL context and ties both to the loop: events are read in
 * Phase::Input, pictures drawn in Phase::Draw. Both do nothing until open() has succeeded. Without
 * it, useContext() makes a hidden window when something is first drawn, and shot() still gives
 * pictures. width_ and height_ are the size that all of them share, and frameBegan_, set when
 * events are read, lets draw() measure the whole frame.
 */
#include "engine/render/Window.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <stdexcept>

#include "engine/core/Loop.h"
#include "engine/core/log.h"
#include "engine/core/memory.h"
#include "engine/render/Drawing.h"
#include "engine/render/Quality.h"
#include "engine/render/SpareTime.h"
#include "engine/render/gl.h"

namespace engine {

using namespace std::chrono_literals;

// Each context gets a number of its own, from 1 on; 0 means that there is none, and then no GlName
// can be made.
static uint32_t currentContext = 0, contextCount = 0;
uint32_t glContext() { return currentContext; }

Window::Window() : spare_(std::make_unique<SpareTime>()) {
  loop().on(Phase::Input, [this] { pump(); });
  loop().on(Phase::Draw, [this] {
    if (shown_) draw();
  });
}

Window::~Window() {
  // The target's names are given back while their context still exists; the context goes before
  // its window, and the video system last.
  smooth_.reset();
  currentContext = 0;
  if (context_) SDL_GL_DeleteContext(context_);
  if (window_) SDL_DestroyWindow(window_);
  if (window_) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::makeWindow(const std::string& title, uint32_t flags) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
    throw std::runtime_error(std::string("There can be no window here: ") + SDL_GetError());
  // SDL reads these when it makes the window and the context, so they must be set before. Version
  // 3.3 core is what the shaders' first line asks for.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width_, height_,
                             flags | SDL_WINDOW_OPENGL);
  if (!window_) throw std::runtime_error(std::string("There can be no window here: ") + SDL_GetError());
}

// What SDL takes where it reaches no display, without a word.
static bool drawsUnseen() {
  // To be asked after makeWindow(), since SDL names no driver before video has started.
  const std::string driver = SDL_GetCurrentVideoDriver();
  return driver == "offscreen" || driver == "dummy" || driver == "evdev";
}

void Window::open(const std::string& title) {
  // The hidden window counts too: after useContext() has made one, open() throws.
  if (window_) throw std::logic_error("the window is open");
  makeWindow(title, SDL_WINDOW_RESIZABLE);
  if (drawsUnseen()) throw std::runtime_error("The display can't be reached, so there is no window.");
  useContext();
  shown_ = true;
  SDL_GetWindowSize(window_, &width_, &height_);
}

void Window::fitScreen() {
  SDL_Rect free;
  int top = 0, left = 0, bottom = 0, right = 0;  // the frame around it
  if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window_), &free) != 0) return;
  // Waits at most 20 times 10 ms. A top border of 0 is taken as not told yet, so a window without
  // a frame waits for the full time.
  for (int tries = 0; tries < 20 && top == 0; ++tries) {  // it is told a moment after the window stands
    SDL_Delay(10);
    SDL_PumpEvents();
    SDL_GetWindowBordersSize(window_, &top, &left, &bottom, &right);
  }
  const int width = free.w - left - right, height = free.h - top - bottom;
  // The smaller ratio keeps the shape. For 1920 x 1080 with 960 x 570 free inside the frame it is
  // min(0.5, 0.53): the window becomes 960 x 540 and stands 15 pixels below the top of the free
  // part.
  const float scale = std::min(float(width) / float(width_), float(height) / float(height_));
  if (scale >= 1) return;
  width_ = int(float(width_) * scale);
  height_ = int(float(height_) * scale);
  SDL_SetWindowSize(window_, width_, height_);
  SDL_SetWindowPosition(window_, free.x + left + (width - width_) / 2, free.y + top + (height - height_) / 2);
}

void Window::resize(int width, int height) {
  width_ = width;
  height_ = height;
  // Without a shown window the new size just counts for the next picture.
  if (shown_) SDL_SetWindowSize(window_, width, height);
}

void Window::useContext() {
  if (context_) return;
  if (!window_) {
    // Hints must come before makeWindow(), where SDL starts video and chooses its driver.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody would read the event that Ctrl+C becomes
    makeWindow("", SDL_WINDOW_HIDDEN);
  }
  keepMemory();
  context_ = SDL_GL_CreateContext(window_);
  if (!context_)
    throw std::runtime_error("The graphics driver lacks OpenGL 3.3, without which nothing can be drawn (" +
                             std::string(SDL_GetError()) + ").");
  currentContext = ++contextCount;
  SDL_GL_SetSwapInterval(0);  // the loop keeps the time
}

void Window::draw() {
  if (SDL_GetWindowFlags(window_) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) return;
  useContext();
  if (processorDraws()) {
    // Several samples a pixel would double its work: edges are smoothed afterwards, as long as frames have
    // time left.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    // What earlier frames took decides whether this one is smoothed; its own time is told below,
    // after the swap, as a share of the frame length: 1 is a full frame.
    drawing().smoothsWorld = spare_->isThere() && quality().samples() > 1;
    drawing().draw(false);
    swap();
    spare_->frameTook(float((std::chrono::steady_clock::now() - frameBegan_) / 1ns) /
                      float(kFrameLength / 1ns));
  } else {
    const int samples = quality().samples();
    // The target is kept from frame to frame and made anew when the size or the number of samples
    // differs.
    if (!smooth_ || smooth_->width() != width_ || smooth_->height() != height_ ||
        smooth_->samples() != samples)
      smooth_ = std::make_unique<RenderTarget>(width_, height_, samples);
    smooth_->use();
    drawing().draw();
    smooth_->copyTo(0);
    swap();
  }
}

void Window::swap() { SDL_GL_SwapWindow(window_); }

Image Window::shot() {
  useContext();
  // A target of its own, so a shot does not depend on what the window shows or whether it is
  // shown.
  RenderTarget target(width_, height_, quality().samples());
  target.use();
  drawing().draw();
  return target.read();
}

void Window::pump() {
  if (!shown_) return;
  frameBegan_ = std::chrono::steady_clock::now();
  SDL_Event event;
  while (SDL_PollEvent(&event)) send(event);
}

void Window::send(const SDL_Event& event) {
  if (event.type == SDL_QUIT) loop().quit();
  if (event.type == SDL_WINDOWEVENT) {
    switch (event.window.event) {
      case SDL_WINDOWEVENT_SIZE_CHANGED:
        // SDL sends this for a person's resizing as well as for SDL_SetWindowSize, so the size
        // follows both.
        width_ = event.window.data1;
        height_ = event.window.data2;
        break;
      case SDL_WINDOWEVENT_MINIMIZED:
        loop().pause(true);
        break;
      case SDL_WINDOWEVENT_RESTORED:
        loop().pause(false);
        break;
    }
  }
  // Handlers come after the window's own part, so they already find the new size.
  for (size_t i = 0; i < handlers_.size(); ++i) guarded("a window event", [&] { handlers_[i](event); });
}

}  // namespace engine
