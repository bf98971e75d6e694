/*
 * Turns a server message about a panel into a CustomInfo. read() takes what every kind shares,
 * then hands the same reader to the method for that kind, which fills rows, buttons and the rest.
 * The reader moves forward only, so the order of the reads is the order of the message, and a
 * field that nothing uses still has to be taken.
 */
#include "client/ui/popups/CustomInfo.h"

#include "client/base/myReader.h"
#include "client/data/tables/files.h"
#include "engine/core/log.h"
#include "engine/resources/images.h"

// The caller has already taken the kind from the message. With a value outside the four kinds,
// only the tab and the title are filled.
CustomInfo CustomInfo::read(int8_t type, myReader& in) {
  CustomInfo info;
  info.type = type;
  info.idTab = in.ReadShort();
  info.title = in.ReadUTF();
  if (type == INFO) info.readLines(in);
  if (type == LIST) info.readTable(in);
  if (type == IMAGE) info.readPicture(in);
  if (type == ITEM) info.readOffer(in);
  return info;
}

void CustomInfo::readButtons(myReader& in) {
  for (int left = in.ReadSByte(); left > 0; --left) buttons.push_back(in.ReadUTF());
}

// Nothing, when it is no picture.
static engine::TexturePtr readImage(myReader& in) {
  engine::TexturePtr image;
  const int32_t size = in.ReadInt();
  if (size < 1) return image;
  // The bytes are taken before the decoding, so a picture that can't be decoded still leaves the
  // reader at the next field.
  const Bytes bytes = in.ReadBytes(size);
  engine::guarded("a picture from the server", [&] { image = engine::decodeTexture(bytes); });
  return image;
}

void CustomInfo::readLines(myReader& in) {
  constexpr int kText = 0, kPicture = 1, kOfCatalogue = 0, kInline = 1;
  for (int left = in.ReadSByte(); left > 0; --left) {
    // A line is a row with a single cell. One of an unknown kind stays as an empty cell.
    Cell& line = rows.emplace_back(1).front();
    const int kind = in.ReadSByte();
    in.ReadSByte();  // its anchor, which shows nowhere, nor do the colour and the font of a text
    if (kind == kText) {
      in.ReadInt(), in.ReadSByte();
      line.text = in.ReadUTF();
    } else if (kind == kPicture) {
      const int source = in.ReadSByte();
      if (source == kOfCatalogue) line.idImage = in.ReadShort();
      if (source == kInline) line.image = readImage(in);
    }
  }
  readButtons(in);
}

void CustomInfo::readTable(myReader& in) {
  textInfo = in.ReadUTF();
  std::vector<bool> isPicture;
  // One flag for each column comes first and rules how every row is read: flags 1, 0 mean a short
  // and then a string.
  for (int left = in.ReadSByte(); left > 0; --left) isPicture.push_back(in.ReadSByte() != 0);
  for (int left = in.ReadShort(); left > 0; --left) {
    Row row(isPicture.size());
    for (size_t i = 0; i < row.size(); ++i)
      isPicture[i] ? void(row[i].idImage = in.ReadShort()) : void(row[i].text = in.ReadUTF());
    // The popup divides its width by the number of cells, so a row without any must not get in.
    if (!row.empty()) rows.push_back(std::move(row));
  }
  readButtons(in);
  in.ReadBool();  // whether it may be closed: it always may
  isAbleClick = in.ReadBool();
}

void CustomInfo::readPicture(myReader& in) {
  textInfo = in.ReadUTF();
  wImageLoad = in.ReadShort();
  hImageLoad = in.ReadShort();
  readButtons(in);
}

void CustomInfo::readOffer(myReader& in) {
  constexpr int kOfHome = 2;
  textInfo = in.ReadUTF();
  readButtons(in);
  timeLeft = in.ReadInt();
  in.ReadShort();  // a picture behind it all
  const int kind = in.ReadSByte();
  const int16_t main = in.ReadShort();
  if (kind > 0 && main > 0) rows.push_back({{"", main, nullptr, kind == kOfHome}});
  for (int left = in.ReadSByte(); left > 0; --left) {
    const bool isOfHome = in.ReadSByte() == kOfHome;
    const int16_t image = in.ReadShort();
    // A row of two cells, picture and then text, while the main picture above has a row to itself.
    rows.push_back({{"", image, nullptr, isOfHome}, {in.ReadUTF(), -1, nullptr}});
  }
}
