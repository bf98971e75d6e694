#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"
#include "engine/core/Task.h"

namespace engine {
class InputField;
class Label;
}  // namespace engine

// Narrows the inventory: by a word or hashtag, or by a rock that is inlaid in a thing.
class SearchPopup : public Popup {
 public:
  static SearchPopup& gI() { return engine::single<SearchPopup>(); }
  SearchPopup() { SetNewUI(); }

  struct Inventory {
    std::vector<int16_t> rocks;  // inlaid in its things; the same may stand there several times
    std::function<void(const std::string& text)> searchItem;
    std::function<void(int16_t idMaterial)> filterItem;
  };
  void start(Inventory inventory);
  void setTextSearch(const std::string& text);
  void openPage(bool filter);  // by a rock, or by a word

  void SetNewUI() override;
  void InitUI() override;

 private:
  void addTags();
  void addMaterials();
  void choose(int16_t material, engine::Object& item);
  engine::Task lookAt(int16_t material);
  void BtnSearch_Click();
  void BtnFilter_Click();

  Inventory inventory_;
  int16_t matFilter_ = -1;

 public:  // bound from the template
  engine::Ref<engine::Object> objSearchKey, objFilter, listTag, contentTag, contentFilter;
  engine::Ref<engine::Label> title;
  engine::Ref<engine::InputField> textSearch;
  MyButton btnSearch, btnFilterBox, btnSearchKey, btnFilter;
};
