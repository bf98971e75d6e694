#include "client/shell/Canvas.h"

#include "client/base/RMS.h"
#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "engine/core/Clock.h"

std::string Canvas::getSubIMEI() {
  static constexpr const char* kKey = "W3DsubIMEI";
  if (!subIMEI.empty()) return subIMEI;
  if (auto record = RMS::loadRMS(kKey)) return subIMEI = myReader(*record).ReadUTF();
  subIMEI = std::to_string(engine::gameClock().random(1'000'000'000, 2'000'000'000));
  myWriter record;
  record.writeUTF(subIMEI);
  RMS::saveRMS(kKey, record.getData());
  return subIMEI;
}
