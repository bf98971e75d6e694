#pragma once
#include <functional>
#include <vector>

// What a screen has taken of the world for a while: the camera, the people who are hidden, the music. Each
// taking says how it is put back; at the end all of it is, the last one first. Every screen has one
// (MyScreen::borrowed), which ends when another screen shows, when another map comes, at a restart, and
// before the program does: what that tells the server still goes out. How to take things stands in
// client/world/borrow.h.
class Borrowed {
 public:
  Borrowed() = default;
  Borrowed(const Borrowed&) = delete;
  Borrowed& operator=(const Borrowed&) = delete;
  ~Borrowed();

  void onReturn(std::function<void()> putBack);
  bool isAny() const { return !putBack_.empty(); }
  void giveBack();

  static void endAll(const Borrowed* but = nullptr);

 private:
  std::vector<std::function<void()>> putBack_;
};
