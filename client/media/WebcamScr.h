#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

class EffectStrip;
class Pet;
struct PetItem;
namespace engine {
class Picture;
}

// Somebody stands before the picture of the phone's camera: a wild pet, which the player catches with things
// that he throws, or the own character.
class WebcamScr : public MyScreen {
 public:
  static WebcamScr& gI() { return engine::single<WebcamScr>(); }
  WebcamScr();

  // --- A wild pet. The server knows how each throw ends.
  struct Offer {
    int32_t IDpet = 0;
    int16_t IDinfo = 0;
    std::string name = {};
    int16_t IDtexture = 0, IDParticle = 0;
    float size = 1;
    int16_t standAction = 0, distance = 0, angle = 0;
  };
  void loadWebcamPet(const Offer& offer);
  struct Result {
    enum : int8_t { MISSED, CAUGHT, GONE };
    int8_t typeCatch = MISSED;
    int16_t action = 0, effect = 0;  // of the pet; 0: none
    std::string message;
    int16_t IDitem = 0;
    int16_t IDpet = 0;  // among the player's own
    std::vector<std::string> infoPet;
  };
  void onCatchPet(const Result& result);

  // --- The own character
  void loadWebcam();
  void scale(float dir);  // below 0 it grows

  void update() override;
  void updateKey() override;
  bool goBack() override;
  void InitUI() override {}  // the display of the world is hidden

 private:
  void loadWebcamPetNOW(const Offer& offer);
  void loadWebcamNow();
  void begin(engine::Vec3 place, engine::Vec3 angles);
  void end();
  void loadGyro();
  void unloadGyro();
  void changeLens();
  void lookAtOwn(bool isFront);
  void onOffAR();
  void showAR();

  // --- Catching
  const PetItem* curItem() const;
  void getNextItemCatchPet(bool isNext);
  void showItem(engine::Vec2 at);  // in units of the older interface
  void checkShowItemPet(engine::Vec2 at);
  void flyItem();
  void showResult();
  void showInfoPetCatch();
  void clearShowItemPet();
  static engine::Ref<engine::Object> modelOf(const PetItem& item);

  engine::Ref<engine::Object> camObj_;  // the world's camera hangs there
  bool enableAR_ = true, isShowPet_ = false;

  int32_t IDpet_ = 0;
  float petAngle_ = 0;  // where one looked first
  engine::Ref<Pet> focusPet_;
  int16_t curIDItemPet_ = 0;  // in the player's list; 0: there is none to throw
  bool wasDown_ = false, isMoveItemPet_ = false, isShowItemPetModel_ = false;
  engine::Ref<engine::Object> curItemPetModel_, curParticlePet_, ground_;
  Result result_;
  bool isShowCatchPet_ = false, isShowInfoPetCatch_ = false;  // it shows; it has ended
  float timeShowCatchPet_ = 0;

 public:  // bound from the template
  MyButton btnBack, btnTakePic, btnNext, btnPrevious, btnLens, btnAR;
  engine::Ref<engine::Object> catching;
  engine::Ref<engine::Picture> item;
  engine::Ref<engine::Label> count;
  engine::Ref<EffectStrip> effects;
};
