#include "client/data/OpenRequests.h"

#include <algorithm>

#include "client/data/AssetFile.h"
#include "client/data/AssetVersions.h"
#include "client/data/kinds.h"
#include "engine/core/Loop.h"

using Cmd = Cmd_Message;

// Tables and lists, which come without a number.
static bool isWhole(int8_t kind) {
  constexpr int8_t kWhole[]{Cmd::DATA_TYPE_DEFAULT_ACTION, Cmd::DATA_TYPE_FARM_TREE,
                            Cmd::DATA_TYPE_FARM_PRODUCT, Cmd::DATA_TYPE_FARM_DECORATE,
                            Cmd::DATA_TYPE_LIST_MUSIC_INFO};
  return std::ranges::count(kWhole, kind) > 0;
}

// Empty: nobody answers it.
static std::string subjectOf(int8_t command, BytesView data) {
  myReader in(data);
  const std::string number = std::to_string(command);
  if (command == Cmd::GET_DIVICE_TYPE) return {};
  if (command == Cmd::GET_VERSION_DATA_ANIM_MUSIC) return number + ' ' + std::to_string(in.ReadSByte());
  if (command != Cmd::GET_OBJECT && command != Cmd::GET_MUSIC_DATA) return number;
  int8_t kind = in.ReadSByte();
  if (command == Cmd::GET_MUSIC_DATA && isWhole(kind)) return number + ' ' + std::to_string(kind);
  if (kind == assetKinds::Missing) kind = in.ReadSByte();
  return AssetVersions::key(kind, AssetFile::isNamed(kind) ? in.ReadUTF() : std::to_string(in.ReadShort()));
}

void OpenRequests::add(const Message& request) {
  std::string subject = subjectOf(request.command, request.getData());
  if (subject.empty() || refused_.contains(subject)) return;
  const double now = engine::loop().seconds();
  const auto known = std::ranges::find(all_, subject, &Each::subject);
  if (known == all_.end())
    all_.push_back({std::move(subject), request, now});
  else
    known->since = now;
}

void OpenRequests::answered(const Message& answer) {
  const std::string subject = subjectOf(answer.command, answer.r.getData());
  refused_.erase(subject);
  all_.remove_if([&](const Each& each) { return each.subject == subject; });
}

// The first one may be what ends it.
std::list<OpenRequests::Each> OpenRequests::takeRefused(double longSince) {
  std::list<Each> refused;
  for (auto each = all_.begin(); each != all_.end();) {
    const auto next = std::next(each);
    if (each == all_.begin() || each->since <= longSince) ++each->lines;
    if (each->lines > 1) refused.splice(refused.end(), all_, each);
    each = next;
  }
  for (const Each& each : refused) refused_.insert(each.subject);
  return refused;
}
