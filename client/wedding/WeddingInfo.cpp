/*
 * Turns the server's message into a WeddingScript. The constructor reads the head, then the
 * musicians, then the steps, each through readStep(), which uses the smaller readers for lines,
 * items and guests. The fields carry no marks of their own, so every read must keep its place and
 * width: one out of order shifts all that follow.
 */
#include "client/wedding/WeddingInfo.h"

#include "client/base/myReader.h"

using namespace engine;

static constexpr float kTenths = 0.1f;  // times are told in tenths of a second

template <class Read>
static auto readList(myReader& in, Read read) {
  std::vector<decltype(read())> all;
  // The count is a signed byte, so a list holds at most 127 entries; zero or less gives an empty
  // one.
  for (int left = in.ReadSByte(); left > 0; --left) all.push_back(read());
  return all;
}

static std::vector<int16_t> readShorts(myReader& in) {
  return readList(in, [&] { return in.ReadShort(); });
}

static WeddingChatInfo readLine(myReader& in) {
  WeddingChatInfo line;
  line.idPlayer = in.ReadInt();
  // 25 becomes 2.5 seconds.
  line.timeChat = float(in.ReadShort()) * kTenths;
  line.actionFace = in.ReadShort();
  line.infoChat = in.ReadUTF();
  return line;
}

static WeddingItemMap readItem(myReader& in) {
  WeddingItemMap item;
  item.idItemMap = in.ReadInt();
  item.idModel = in.ReadShort();
  item.angleItem = in.ReadShort();
  item.posItem = in.ReadShort3();
  item.timePlay = float(in.ReadShort()) * kTenths;
  return item;
}

static WeddingCustomGuest readGuest(myReader& in) {
  WeddingCustomGuest guest;
  guest.idGuest = in.ReadInt();
  guest.actionGuest = in.ReadShort();
  guest.angleGuest = in.ReadShort();
  guest.posGuest = in.ReadShort3();
  return guest;
}

static WeddingInfo readStep(myReader& in) {
  WeddingInfo step;
  // Fields come in pairs, groom before bride: both actions, then both angles and so on, not one
  // partner after the other.
  const auto both = [&step](auto read) { read(step.groom), read(step.bride); };
  step.stepID = in.ReadShort();
  step.typeCutScene = in.ReadSByte();
  step.typeEffect = in.ReadSByte();
  step.typeFilter = in.ReadSByte();
  // Whole seconds, unlike the tenths of lines and items.
  step.timeEndStep = in.ReadShort();
  both([&](auto& who) { who.action = in.ReadShort(); });
  both([&](auto& who) { who.angle = in.ReadShort(); });
  both([&](auto& who) { who.posFrom = in.ReadShort3(); });
  both([&](auto& who) { who.posTo = in.ReadShort3(); });
  both([&](auto& who) { who.vMove = in.ReadShort(); });
  step.actionFollow = in.ReadShort();
  step.listCameraID = readShorts(in);
  step.MusicID = in.ReadShort();
  step.angleCam = in.ReadShort();
  step.posCam = in.ReadShort3();
  step.listChatInfo = readList(in, [&] { return readLine(in); });
  step.listWeddingItemMap = readList(in, [&] { return readItem(in); });
  step.isFreeActionGuest = in.ReadBool();
  step.isFreeChatGuest = in.ReadBool();
  step.listWeddingActionGuest = readShorts(in);
  step.listRandomPosMapObj = readList(in, [&] {
    // Needs a statement of its own: the order in which the arguments of one call are evaluated
    // isn't fixed, and x comes first in the message.
    const float x = in.ReadShort();
    return Vec2(x, in.ReadShort());
  });
  step.listWeddingCustomGuest = readList(in, [&] { return readGuest(in); });
  return step;
}

// These two are read in the order in which the struct declares them, so idGroom must stay before
// idBride there. idMC, declared next to them, comes only after the camera and the music.
WeddingScript::WeddingScript(myReader& in) : idGroom(in.ReadInt()), idBride(in.ReadInt()) {
  idCamera = in.ReadShort();
  idMusic = in.ReadShort();
  idMC = in.ReadInt();
  listTavoer = readList(in, [&] {
    const int32_t who = in.ReadInt();
    return tavoerInfo{who, in.ReadInt()};
  });
  listWeddingInfo = readList(in, [&] { return readStep(in); });
}
