#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "engine/device/Service.h"
#include "engine/resources/Texture.h"

namespace engine {

// The phone's photos: here a folder among the user's pictures.
class Gallery : public Service {
 public:
  // Under a plain name that ends in .jpg or .png. `done` hears whether it worked.
  void save(const std::string& album, const std::string& name, Image picture,
            std::function<void(bool saved)> done = {});
  // The user picks one; it comes with its longer side at most so long, or none when the user would not.
  void pick(int mostPixels, std::function<void(std::optional<Image>)> picked);

  // The page on which a person chooses one, sees it and agrees. It tells the path, or an empty one.
  using Chosen = std::function<void(const std::filesystem::path& path)>;
  std::function<void(Chosen chosen)> page;

  // The path of the picture that will be picked, "cancel", or "newest" in the gallery, as without a script;
  // "person": on the page.
  void prepare(const std::string& answer) override;
  bool asksPerson() const { return answer_ == "person"; }

 private:
  std::string answer_ = "newest";
};

inline Gallery& gallery() { return single<Gallery>(); }

}  // namespace engine
