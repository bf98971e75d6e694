#pragma once
#include <algorithm>
#include <string>

#include "client/base/myReader.h"
#include "client/net/Cmd_Message.h"

// A file that the server sends. It names them by numbers, but for the archives of clips.
struct AssetFile {
  explicit AssetFile(myReader& in)
      : kind(in.ReadSByte()),
        id(isNamed(kind) ? in.ReadUTF() : std::to_string(in.ReadShort())),
        data(whole(in)) {}

  static bool isNamed(int8_t kind) { return kind == Cmd_Message::DATA_TYPE_ANIM_NEW; }
  // Behind its length; throws when it is cut short. An empty one counts as none.
  static Bytes whole(myReader& in) {
    const int32_t size = std::max(in.ReadInt(), 0);
    Bytes data = in.ReadBytes(size);
    if (data.size() != size_t(size)) throw BadRecord("the file is cut short");
    return data;
  }

  int8_t kind;
  std::string id;
  Bytes data;
};
