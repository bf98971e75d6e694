/*
 * Loads the player's settings from two stored records, applies the graphics level and writes the
 * records back. Both are plain runs of bytes without names, so reading and writing must keep the
 * same order. The constructor measures the device first, since a graphics level of 0 is looked up
 * by DevicePower. Privacy has its own record, and saving it also sends it to the server.
 */
#include "client/shell/StoredSettings.h"

#include "client/base/RMS.h"
#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "engine/audio/Audio.h"
#include "engine/core/log.h"
#include "engine/device/Device.h"
#include "engine/render/Quality.h"

static const At start(Moment::StartImages, [] { StoredSettings::gI(); });
static const At frame(Moment::FrameSound, [] { engine::audio().hearEffects(StoredSettings::gI().sfx != 0); });

static constexpr const char* kSettings = "DataSetting";
static constexpr const char* kPrivacy = "PrivateSetting";
static constexpr int kLevels = 5;

StoredSettings::StoredSettings() {
  checkDevicePower();
  const auto record = RMS::loadRMS(kSettings);
  // A short record leaves the rest as it was.
  if (record) engine::guarded("the stored settings", [&] { readSettings(*record); });
  // A level above 5 falls back to 0, the device's choice. The record is then written anew, as it
  // is when there was none.
  const bool isKnown = indexGraphic <= kLevels;
  if (!isKnown) indexGraphic = 0;
  applyGraphics();
  if (!record || !isKnown) saveRmsData();
  if (const auto privacy = RMS::loadRMS(kPrivacy)) readPrivacy(*privacy);
}

// --- Graphics

void StoredSettings::checkDevicePower() {
  struct Class {
    int power, memory, processors;  // megabytes
  };
  // From the strongest down; the first class whose two minimums are both met wins. With 2000
  // megabytes and 2 processors the first fails on processors and the second fits, so the power is
  // 3. A device that meets none keeps 0.
  constexpr Class kClasses[] = {{4, 1801, 4}, {3, 1201, 2}, {2, 601, 2}, {1, 501, 0}};
  const engine::Device& device = engine::device();
  DevicePower = 0;
  for (const Class& each : kClasses) {
    if (device.memory < each.memory || device.processors < each.processors) continue;
    DevicePower = each.power;
    return;
  }
}

void StoredSettings::setGraphics(int level) {
  constexpr int kMedium = 3, kHigh = 4;
  intEff = level >= kMedium;
  intEffDanceMap = level >= kHigh;
  realLevelGraphics = level;
  // Levels count from 1 here and from 0 in the engine: level 3 turns on the dances' effects,
  // leaves the stage show off and sets quality 2.
  engine::quality().setLevel(level - 1);
}

void StoredSettings::applyGraphics() { indexGraphic == 0 ? setDefaultGraphics() : setGraphics(indexGraphic); }

void StoredSettings::setDefaultGraphics() {
  // Powers 0 and 1 share level 2. The table has one entry for each power, so a new class in
  // checkDevicePower needs one here as well.
  constexpr std::array<int, 5> kLevelOf{2, 2, 3, 4, 5};  // by DevicePower
  setGraphics(kLevelOf[size_t(DevicePower)]);
}

// --- The records

void StoredSettings::readSettings(BytesView record) {
  myReader in(record);
  // Bytes that aren't kept must still be read, or all that follow would shift.
  in.ReadByte(), in.ReadByte();  // the music's volumes, which begin anew
  sfx = in.ReadByte();
  typeControl_ = in.ReadByte();
  in.ReadByte(), in.ReadByte();  // the effects, which follow from the level
  indexGraphic = in.ReadByte();
  // This byte may be absent at the end of a record; the default number of people then stays.
  if (in.available() > 0) indexPlayer = in.ReadByte();
}

void StoredSettings::saveRmsData() const {
  myWriter record;
  // The order is the one that readSettings expects. Values that it skips are written all the same,
  // to hold their places.
  for (int each :
       {nhacnen, nhacsan, sfx, typeControl_, int(intEff), int(intEffDanceMap), indexGraphic, indexPlayer})
    record.writeByte(each);
  RMS::saveRMS(kSettings, record.getData());
}

void StoredSettings::readPrivacy(BytesView record) {
  constexpr size_t kCamera = 6;
  // Number 0 is unused and not stored, so byte 0 belongs to number 1. A shorter record leaves the
  // remaining numbers as they are.
  for (size_t i = 1; i < indexPriv.size() && i <= record.size(); ++i) indexPriv[i] = record[i - 1] != 0;
  // Whatever was stored, this one is off after loading.
  indexPriv[kCamera] = false;
}

void StoredSettings::savechange() {
  myWriter record;
  for (size_t i = 1; i < indexPriv.size(); ++i) record.writeBoolean(indexPriv[i]);
  RMS::saveRMS(kPrivacy, record.getData());
  const auto& on = indexPriv;
  // The camera's number 6 is left out: it is stored on the device but not sent.
  GlobalService::gI().sendPrivateSetting({on[1], on[2], on[3], on[4], on[5], on[7], on[8], on[9]});
}
