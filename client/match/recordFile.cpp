/*
 * Turns a list of kept dances into one run of bytes and back. A count comes first, then each
 * record whole, then the screen sizes of all of them. No field is tagged, so every write function
 * has a reading twin that must take the same fields in the same order and width. The version is
 * not among the bytes: the caller passes it to the reader, which uses it to leave out what older
 * layouts lacked.
 */
#include "client/match/recordFile.h"

#include <algorithm>

#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "client/match/Dance.h"
#include "engine/core/log.h"

namespace {

// --- Writing

void writeDancer(myWriter& out, const RecordDance::Dancer& dancer) {
  out.writeInt(dancer.idUser);
  out.writeByte(dancer.genderUser);
  out.writeUTF(dancer.nameUser);
  out.writeByte(int(dancer.listPart.size()));
  for (const int16_t part : dancer.listPart) out.writeShort(part);
}

// Always writes the bonus fields, as the writing side knows only the newest layout.
void writeResults(myWriter& out, const std::vector<RecordKey>& results) {
  out.writeShort(int(results.size()));
  for (const RecordKey& each : results) {
    out.writeInt(each.IDuser);
    out.writeByte(each.State);
    out.writeShort(each.Key);
    out.writeInt(each.score);
    out.writeShort(each.numPerfect);
    out.writeInt(each.scoreHeart);
    out.writeShort(each.idBonusImg);
    out.writeShort(each.numberBonus);
    out.writeByte(each.typeBonus);
  }
}

void writeKeys(myWriter& out, const RecordDance& record) {
  out.writeShort(int(record.listKeyMainChar.size()));
  for (const RecordKeyMain& each : record.listKeyMainChar) {
    out.writeInt(each.timeKey);
    out.writeByte(each.keyState);
    // Only this style stores a place, a finger, a result and a direction: 13 bytes for a key
    // instead of 5. The reader decides by the same style, so the style has to be written before
    // the keys.
    if (record.DanceStyle != Dance::STYLE_BUBBLE) continue;
    out.writeShort(each.x);
    out.writeShort(each.y);
    out.writeShort(each.fingerId);
    out.writeByte(each.result);
    out.writeByte(each.dir);
  }
}

void writeCouple(myWriter& out, const RecordCouple& couple) {
  // Each list has a count of its own; the reader does not expect the two to be equally long.
  for (const auto* list : {&couple.idCoupleChange, &couple.heartScore}) {
    out.writeByte(int(list->size()));
    for (const int32_t each : *list) out.writeInt(each);
  }
  out.writeByte(int(couple.idInviteDance.size()));
  for (const auto& [inviter, invited] : couple.idInviteDance) {
    out.writeInt(inviter);
    out.writeInt(invited);
  }
}

void writeFinish(myWriter& out, const DetailDanceInfo& each) {
  out.writeInt(each.idUser);
  // Ends after the id, 4 bytes instead of 35; readFinish stops at the same place by asking the
  // same question.
  if (each.hasLeft()) return;
  for (const int32_t number : {each.price, each.exp, each.xu, each.tropy}) out.writeInt(number);
  out.writeByte(each.rankReputation);
  for (const int16_t number : {each.perfect, each.good, each.bad, each.miss, each.combo})
    out.writeShort(number);
  // Stored with its player, unlike in the server's message, where the hearts follow after all
  // players.
  out.writeInt(each.scoreHeart);
}

void writeRecord(myWriter& out, const RecordDance& record) {
  out.writeUTF(record.musicName);
  out.writeUTF(record.name);
  out.writeInt(record.DanceMode);
  out.writeInt(record.DanceStyle);
  out.writeInt(record.level);
  out.writeShort(record.idM);
  out.writeInt(record.danceMapIndex);
  out.writeBoolean(record.isBeachMap);
  out.writeByte(int(record.dancers.size()));
  for (const auto& each : record.dancers) writeDancer(out, each);
  out.writeInt(int32_t(record.arr.size()));
  out.write(record.arr);
  out.writeByte(record.command);
  out.writeInt(int32_t(record.msg.size()));
  out.write(record.msg);
  // One list for each dancer, in the order of the dancers above. How many lists there are is not
  // written again, so the reader must have all dancers before it gets here.
  for (const auto& each : record.dancers) writeResults(out, each.listResut);
  writeKeys(out, record);
  out.writeShort(int(record.listRecordAction.size()));
  for (const RecordAction& each : record.listRecordAction) {
    out.writeInt(each.IDUser);
    out.writeInt(each.timeKey);
    out.writeShort(each.action);
  }
  out.writeByte(int(record.listCoupleInfo.size()));
  for (const RecordCouple& each : record.listCoupleInfo) writeCouple(out, each);
  out.writeUTF(record.infoFinish);
  out.writeByte(int(record.finishDetail.size()));
  for (const DetailDanceInfo& each : record.finishDetail) writeFinish(out, each);
}

// Behind all records, where earlier versions don't look.
void writeScreens(myWriter& out, const std::vector<RecordDance>& records) {
  // Two shorts for each record, in the order of the records; a fraction is cut off, so 1080.5 is
  // kept as 1080.
  for (const RecordDance& each : records)
    for (const float size : {each.screen.x, each.screen.y}) out.writeShort(int(size));
}

// --- Reading

RecordDance::Dancer readDancer(myReader& in) {
  RecordDance::Dancer dancer;
  dancer.idUser = in.ReadInt();
  dancer.genderUser = in.ReadSByte();
  dancer.nameUser = in.ReadUTF();
  for (int left = in.ReadByte(); left > 0; --left) dancer.listPart.push_back(in.ReadShort());
  return dancer;
}

std::vector<RecordKey> readResults(myReader& in, int version) {
  constexpr int kWithBonus = 2;
  std::vector<RecordKey> results;
  for (int left = in.ReadShort(); left > 0; --left) {
    RecordKey& each = results.emplace_back();
    each.IDuser = in.ReadInt();
    each.State = in.ReadSByte();
    each.Key = in.ReadShort();
    each.score = in.ReadInt();
    each.numPerfect = in.ReadShort();
    each.scoreHeart = in.ReadInt();
    // Below version 2 an entry ends here after 17 bytes; from then on it has 22. Reading the bonus
    // regardless would shift everything that follows.
    if (version < kWithBonus) continue;
    each.idBonusImg = in.ReadShort();
    each.numberBonus = in.ReadShort();
    each.typeBonus = in.ReadSByte();
  }
  return results;
}

std::vector<RecordKeyMain> readKeys(myReader& in, int danceStyle, int version) {
  constexpr int kWithDirection = 81;
  std::vector<RecordKeyMain> keys;
  for (int left = in.ReadShort(); left > 0; --left) {
    RecordKeyMain& each = keys.emplace_back();
    each.timeKey = in.ReadInt();
    each.keyState = in.ReadSByte();
    if (danceStyle != Dance::STYLE_BUBBLE) continue;
    each.x = in.ReadShort();
    each.y = in.ReadShort();
    each.fingerId = in.ReadShort();
    each.result = in.ReadSByte();
    // Not among the stored bytes, so it is set here.
    each.curAnim = -1;
    // A bubble key of version 80 has 12 bytes, one of version 81 has 13. Without a stored
    // direction the field keeps its default.
    if (version >= kWithDirection) each.dir = in.ReadSByte();
  }
  return keys;
}

RecordCouple readCouple(myReader& in) {
  RecordCouple couple;
  for (auto* list : {&couple.idCoupleChange, &couple.heartScore})
    for (int left = in.ReadByte(); left > 0; --left) list->push_back(in.ReadInt());
  for (int left = in.ReadByte(); left > 0; --left) {
    // Read ahead of the call, because the order in which arguments are evaluated is not fixed and
    // the two ids could change places.
    const int32_t inviter = in.ReadInt();
    couple.idInviteDance.emplace_back(inviter, in.ReadInt());
  }
  return couple;
}

DetailDanceInfo readFinish(myReader& in) {
  DetailDanceInfo finish;
  finish.idUser = in.ReadInt();
  // Asked when only the id is known; all other fields keep their defaults.
  if (finish.hasLeft()) return finish;
  for (int32_t* number : {&finish.price, &finish.exp, &finish.xu, &finish.tropy}) *number = in.ReadInt();
  finish.rankReputation = in.ReadSByte();
  for (int16_t* number : {&finish.perfect, &finish.good, &finish.bad, &finish.miss, &finish.combo})
    *number = in.ReadShort();
  finish.scoreHeart = in.ReadInt();
  return finish;
}

// Mirrors writeRecord step by step. A change of layout needs both, and a new version number if
// older bytes are still to be read.
RecordDance readRecord(myReader& in, int version) {
  constexpr int kWithLongActions = 74, kHardest = 2;
  RecordDance record;
  record.musicName = in.ReadUTF();
  record.name = in.ReadUTF();
  record.DanceMode = in.ReadInt();
  record.DanceStyle = in.ReadInt();
  record.level = in.ReadInt();
  // Both ends count as within: a level of 0, 1 or 2 passes, while -1 or 3 ends the reading before
  // the longer parts are touched.
  const auto isWithin = [](int value, int last) { return value >= 0 && value <= last; };
  if (!isWithin(record.DanceMode, Dance::MODE_GROUP) || !isWithin(record.DanceStyle, Dance::STYLE_BUBBLE) ||
      !isWithin(record.level, kHardest))
    throw BadRecord("no such match");
  record.idM = in.ReadShort();
  record.danceMapIndex = in.ReadInt();
  record.isBeachMap = in.ReadBool();
  for (int left = in.ReadByte(); left > 0; --left) record.dancers.push_back(readDancer(in));
  record.arr = in.ReadBytes(in.ReadInt());
  record.command = in.ReadSByte();
  record.msg = in.ReadBytes(in.ReadInt());
  for (auto& each : record.dancers) each.listResut = readResults(in, version);
  record.listKeyMainChar = readKeys(in, record.DanceStyle, version);
  for (int left = in.ReadShort(); left > 0; --left) {
    RecordAction& each = record.listRecordAction.emplace_back();
    each.IDUser = in.ReadInt();
    each.timeKey = in.ReadInt();
    // Before version 74 an action was a single signed byte; -1 comes out as -1 in either width.
    each.action = version >= kWithLongActions ? in.ReadShort() : in.ReadSByte();
  }
  for (int left = in.ReadByte(); left > 0; --left) record.listCoupleInfo.push_back(readCouple(in));
  record.infoFinish = in.ReadUTF();
  for (int left = in.ReadByte(); left > 0; --left) record.finishDetail.push_back(readFinish(in));
  return record;
}

void readScreens(myReader& in, std::vector<RecordDance>& records) {
  // A negative size becomes 0.
  for (RecordDance& each : records)
    for (float* size : {&each.screen.x, &each.screen.y}) *size = std::max<float>(in.ReadShort(), 0);
}

}  // namespace

// The layout written here is that of kVersion, so this number has to be kept beside the bytes and
// given to read later.
Bytes recordFile::write(const std::vector<RecordDance>& records) {
  myWriter out;
  out.writeShort(int(records.size()));
  for (const RecordDance& each : records) writeRecord(out, each);
  writeScreens(out, records);
  return out.takeData();
}

recordFile::Contents recordFile::read(BytesView bytes, int version) {
  Contents contents;
  // Records are gathered outside the guarded part, so those finished before a failure stay in the
  // result.
  contents.isWhole = engine::guarded("kept dances", [&] {
    myReader in(bytes);
    // A record is added only once it has been read to its end; a half-read one never gets into the
    // list.
    for (int left = in.ReadShort(); left > 0; --left) contents.records.push_back(readRecord(in, version));
    // Older bytes end with the last record; their screens then keep the default size.
    if (in.available() > 0) readScreens(in, contents.records);
  });
  return contents;
}
