#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "client/media/Thumbnails.h"
#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"
#include "engine/core/Task.h"
#include "engine/device/Gallery.h"

namespace engine {
class RecycledList;
}

// The player chooses one of his own pictures, sees it large, and agrees before anybody else does.
class GalleryPopup : public Popup {
 public:
  static GalleryPopup& gI() { return engine::single<GalleryPopup>(); }
  GalleryPopup() { SetNewUI(); }

  void start(engine::Gallery::Chosen chosen);
  void SetNewUI() override;
  void InitUI() override;
  void close() override;

 private:
  engine::Task search();
  void showAll();
  engine::Task showOne(std::filesystem::path photo);
  void agree();

  engine::Gallery::Chosen chosen_;
  std::filesystem::path one_;  // the one shown large
  Thumbnails thumbnails_;

 public:  // bound from the template
  engine::Ref<engine::Label> title, note;
  engine::Ref<engine::RecycledList> all;
  engine::Ref<engine::Object> large;
  engine::Ref<engine::Picture> picture;
  MyButton btnAnother, btnTake;
};
