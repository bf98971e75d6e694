/*
 * Reads a player's profile from a message, field by field in the order in which they were written.
 * Nothing in the stream names a field, so a read that is left out, added or moved shifts all that
 * follows. The constructor reads the plain fields, then hands the stream to readHealth(),
 * readMarriage() and PetOnShow::read() for the nested parts; a marriage in turn reads its
 * children.
 */
#include "client/characters/Profile.h"

#include <array>

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/texts/social.h"

static constexpr float kSizes = 20;  // are told in twentieths

// The type must be set before, as it decides how many bytes follow: LEVEL has a level and a
// percentage, PERCENT the percentage alone, OF_MOST two shorts. Other types read nothing.
void HealthInfo::readBar(myReader& in) {
  if (type == LEVEL) lvl = in.ReadByte();
  if (type == LEVEL || type == PERCENT) percentHealth = in.ReadSByte();
  if (type == OF_MOST) curHealth = in.ReadShort(), maxHealth = in.ReadShort();
}

static Profile::Health readHealth(myReader& in) {
  Profile::Health health;
  health.sTitle = in.ReadUTF();
  for (int left = in.ReadSByte(); left > 0; --left) {
    HealthInfo& bar = health.listHealth.emplace_back();
    bar.idIcon = in.ReadShort();
    bar.sInfo = in.ReadUTF();
    bar.type = in.ReadSByte();
    bar.readBar(in);
  }
  for (int left = in.ReadSByte(); left > 0; --left) {
    HealthInfo& effect = health.listAffect.emplace_back();
    effect.idIcon = in.ReadShort();
    effect.sInfo = in.ReadUTF();
  }
  return health;
}

Profile::Child Profile::Child::read(myReader& in) {
  Child child;
  child.IDpet = in.ReadShort();
  child.IDinfo = in.ReadShort();
  child.name = in.ReadUTF();
  // 20 gives the size 1, 30 gives 1.5.
  child.size = float(in.ReadSByte()) / kSizes;
  for (int left = in.ReadSByte(); left > 0; --left) {
    HealthInfo status;
    status.idIcon = in.ReadShort();
    status.sInfo = in.ReadUTF();
    status.type = in.ReadSByte();
    // The two shorts are used up here and become a text; readBar() would take single bytes for
    // them, hence the continue.
    if (status.type == HealthInfo::LEVEL) {  // other numbers than a character's own
      const int level = in.ReadShort(), percent = in.ReadShort();
      child.curlevel = MyTT::levelOfBaby + std::to_string(level) + " + " + std::to_string(percent) + "%";
      continue;
    }
    status.readBar(in);
    child.listStatus.push_back(std::move(status));
  }
  for (int left = in.ReadSByte(); left > 0; --left) {
    const int16_t part = in.ReadShort();
    const int32_t owner = in.ReadInt();
    // An entry of -1 is dropped only after its owner was read, which keeps the stream in step.
    if (part != -1) child.parts.emplace_back(part, owner);
  }
  child.IDPlayer = in.ReadInt();
  child.typeStatus = in.ReadSByte();
  return child;
}

static Profile::Marriage readMarriage(myReader& in, int32_t spouse) {
  Profile::Marriage marriage;
  marriage.idMarriedPlayer = spouse;
  marriage.nameMarriedPlayer = in.ReadUTF();
  marriage.sexMarriedPlayer = in.ReadSByte();
  marriage.idImgFirstDay = in.ReadShort();
  marriage.firstDay = in.ReadUTF();
  marriage.idImgRing = in.ReadShort();
  marriage.idImgAppellation = in.ReadShort();
  marriage.textLevel = in.ReadUTF();
  marriage.percentLevel = std::clamp<int8_t>(in.ReadSByte(), 0, 100);
  marriage.utfTitlecouple = in.ReadUTF();
  for (int left = in.ReadSByte(); left > 0; --left) {
    // Read in a statement of its own, because the order in which the arguments of a call are
    // evaluated isn't fixed, and the text could be read first.
    const int16_t picture = in.ReadShort();
    marriage.listInfoMarryNew.emplace_back(picture, in.ReadUTF());
  }
  marriage.parts = WornPart::readList(in);
  for (int left = in.ReadSByte(); left > 0; --left) marriage.listChild.push_back(Profile::Child::read(in));
  marriage.coupleAction = in.ReadShort();
  return marriage;
}

// Members are initialised in the order of their declaration, so id, name and gender must stay
// declared in this order to be read in it.
Profile::Profile(myReader& in) : id(in.ReadInt()), name(in.ReadUTF()), gender(in.ReadSByte()) {
  day = in.ReadSByte();
  month = in.ReadSByte();
  year = in.ReadShort();
  appellation = in.ReadSByte();
  sIntro = in.ReadUTF();
  numberCup = in.ReadInt();
  parts = WornPart::readList(in);
  danceLevel = in.ReadShort();
  dancePercent = in.ReadSByte();
  money1 = in.ReadInt();
  money2 = in.ReadInt();
  money3 = in.ReadInt();
  farmLevel = in.ReadShort();
  farmPercent = in.ReadSByte();
  distanceFromMe = in.ReadInt();
  Address = in.ReadUTF();
  idStatus = in.ReadShort();
  // The message may end before a group that is guarded like this; its fields then keep their
  // defaults.
  if (in.available() > 0) {
    vipLevel = in.ReadSByte();
    nameClan = in.ReadUTF();
  }
  if (in.available() > 0) health = readHealth(in);
  if (const int32_t spouse = in.ReadInt(); spouse > 0) marriage = readMarriage(in, spouse);
  if (in.available() > 0) idImgVip = in.ReadShort();
  if (in.available() > 0) idImgBGVip = in.ReadShort();
  if (in.available() > 0) pet = PetOnShow::read(in);
}

bool Profile::isOwn() const { return Mirel::own() && Mirel::own()->ID == id; }

// The table has the last day of the sign that a month begins with: 19 January gives 1, 20 January
// 2, and 22 December wraps round to 1. Dates that it refuses give 1 as well.
int CalZodiac(int day, int month) {
  constexpr std::array kLastDay{19, 18, 20, 20, 20, 21, 22, 22, 22, 22, 21, 21};
  if (day < 1 || month < 1 || month > 12) return 1;
  return day <= kLastDay[size_t(month - 1)] ? month : month % 12 + 1;
}
