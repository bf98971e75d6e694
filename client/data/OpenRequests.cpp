/*
 * Matches answers with the requests for data that are still open. Both are reduced to the same
 * subject, a string made of the command or of the kind and name of a file. Requests queue up in
 * all_ in the order they were made; an answer removes its own and marks those before it as
 * overtaken. When a line fails, takeRefused() charges requests with it, and one that is charged a
 * second time leaves the queue. refused_ remembers these, so that they start out as owed if they
 * are asked again.
 */
#include "client/data/OpenRequests.h"

#include <algorithm>
#include <utility>

#include "client/data/AssetFile.h"
#include "client/data/AssetVersions.h"
#include "client/data/kinds.h"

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
  // An answer that a file is missing carries the real kind after this mark. Reading on gives it
  // the same subject as the request.
  if (kind == assetKinds::Missing) kind = in.ReadSByte();
  return AssetVersions::key(kind, AssetFile::isNamed(kind) ? in.ReadUTF() : std::to_string(in.ReadShort()));
}

// Of a file, "3"; all else is one of its own.
static std::string kindOf(const std::string& subject) { return subject.substr(0, subject.find(',')); }

void OpenRequests::add(const Message& request) {
  std::string subject = subjectOf(request.command, request.getData());
  if (subject.empty()) return;
  missed_.remove_if([&](const Each& each) { return each.subject == subject; });
  if (const auto known = std::ranges::find(all_, subject, &Each::subject); known != all_.end()) {
    // The request keeps its place in the queue; only its message is renewed.
    known->message = request;  // a list may be longer now
    known->isOvertaken = false;
    return;
  }
  const bool isOwed = refused_.contains(subject) || refused_.contains(kindOf(subject));
  all_.push_back({std::move(subject), request, isOwed});
}

void OpenRequests::answered(const Message& answer) {
  const std::string subject = subjectOf(answer.command, answer.r.getData()), kind = kindOf(subject);
  // A kind that was answered once is never put into refused_ again by takeRefused(); only its
  // single files can be.
  given_.insert(kind);
  refused_.erase(kind);
  refused_.erase(subject);
  const auto request = std::ranges::find(all_, subject, &Each::subject);
  // An answer to something that isn't open says nothing about the order, so it marks none.
  if (request != all_.end())
    for (Each& earlier : std::ranges::subrange(all_.begin(), request)) earlier.isOvertaken = true;
  forget([&](const Each& each) { return each.subject == subject; });
}

std::list<OpenRequests::Each> OpenRequests::takeRefused(bool wasSilent) {
  std::list<Each> refused;
  // After a long silence all are charged, after a closed line only the first. The test for empty
  // is needed because std::next must not go past the end.
  const auto end = wasSilent || all_.empty() ? all_.end() : std::next(all_.begin());
  for (auto each = all_.begin(); each != end;) {
    // Taken before the splice, which moves the element into the other list: going on from it
    // afterwards would leave all_.
    const auto next = std::next(each);
    // The first failure only sets the mark, the second takes the request out. If a line closes
    // twice with A and B open, A is marked, then returned, and B has not been charged yet.
    if (std::exchange(each->isOwed, true)) refused.splice(refused.end(), all_, each);
    each = next;
  }
  for (const Each& each : refused) {
    const bool isFirst = refused_.insert(each.subject).second;
    // Only the first refusal of a subject is kept for another try; otherwise one that silences
    // each line would come back forever.
    if (wasSilent && isFirst) missed_.push_back(each);
    if (const std::string kind = kindOf(each.subject); !given_.contains(kind)) refused_.insert(kind);
  }
  return refused;
}
