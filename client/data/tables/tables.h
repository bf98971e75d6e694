#pragma once
#include <functional>
#include <span>

#include "client/base/Bytes.h"

// The tables that the server defines, in the order of its version list. The last two have no version: they
// come with every login.
enum class TableId : int8_t {
  Parts,
  Animations,
  Songs,
  Particles,
  PartIcons,
  Trees,
  Products,
  HouseItems,
  HouseIcons,
  HouseModels,
  Actions,
  FaceTextures,
  ParticleTextures,
  Items,
  Emoticons,
  Shop,
  Nicknames,
  ClanIcons,
  SupportShops,
  Upgrades,
  Gifts,
  Pets,
  CarStyles,
  RaceCars,
  Hashtags,
  Versioned,  // so many
  Jobs = Versioned,
  Achievements,
  Count
};

struct TableInfo {
  // Reads a whole table, on any thread; throws when it is cut short. What it returns makes that the
  // catalogue's, on the main thread.
  using Read = std::function<void()> (*)(BytesView);

  int8_t command, type;  // of the request and of the reply; the type is kNoType where the command is enough
  enum { Plain, WithZero } request;  // whether a 0 follows in the request
  enum { Now, InBackground } reading;
  const char* file;        // its name in the cache
  const char* versionKey;  // among the stored settings
  Read read;
  Read readReply = nullptr;  // where the server sends something else than what is cached; it also saves that

  static constexpr int8_t kNoType = -1;
};

std::span<const TableInfo> tableInfos();  // by TableId
