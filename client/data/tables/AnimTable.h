#pragma once
#include "client/data/AnimPlayer.h"
#include "client/data/IconPartInfo.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

namespace engine {
class Object;
}
struct ActionInfo;

// The animation archives, and the clips in them that characters can play. A boy's clip is called "b@" and the
// name of the animation, a girl's "g@"; numbered variants add "_1" to "_9".
class AnimTable {
 public:
  std::shared_ptr<IconPartInfo> getAnimInfo(const std::string& fileName) const {
    return listAnimInfo.find(fileName);
  }
  static bool isAnimDownload(const std::string& fileName, int8_t type);

  // Lists the clips of all actions. Nothing is loaded yet.
  void AddAnim(bool loadAnimWedding, bool loadFullAnim);
  std::shared_ptr<AnimPlayer> DoAddAnim(bool isAnimWedding, const std::string& name, const std::string& ID,
                                        int8_t sub, bool loop);
  // By the name without its beginning. One that is not listed yet is there at the next call.
  std::shared_ptr<AnimPlayer> GetAnim(const std::string& nameAnim, int8_t gender);
  std::shared_ptr<AnimPlayer> GetAnim(const std::string& name) const { return listAnim.find(name); }

  // Gives a character the clip, as soon as that is loaded. False until then, and when it cannot be had.
  bool AddAnimTo(engine::Object& obj, const std::string& aname, int8_t gender);
  // The same for a pet. Its clips are for either gender.
  static void getAnimForPet(engine::Object& modelObj, const std::string& nameAnim, bool isLoop);

  void updateLoadAnim();  // looks after the clips that a wedding waits for

  Records<&IconPartInfo::fileName> listAnimInfo;
  Records<&AnimPlayer::name> listAnim;
  bool isStartLoadFullAnim = false, isStartLoadWeddingAnim = false;
  bool isLoadAllAnim = false, isLoadWeddingAnim = false;
  int32_t numAnimLoad = 0;  // clips that a wedding still waits for

  struct File {
    std::vector<IconPartInfo> files;

    static void columns(auto& file, auto& table) {
      file(counted<int16_t>(table.files,
                            [](auto& file, auto& anim) { file(anim.fileName, anim.versionNew); }));
      if (table.files.empty() || !file.hasMore()) return;
      for (auto& anim : table.files) file(anim.TypeData, anim.sizeData);
    }
    void publish();
  };

 private:
  void addClips(ActionInfo& action);
};
