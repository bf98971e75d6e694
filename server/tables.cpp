// The data and music connections: which tables there are, in which version.
#include "server/World.h"
#include "server/features.h"

namespace server {

void addTables(World& world) {
  world.onData(Cmd::GET_DIVICE_TYPE, [](Peer&, Request& in) {
    // The fields are read in the order in which they come, and dropped. No answer is sent.
    in.b("kind"), in.u("version"), in.u("model"), in.u("provider"), in.u("agent");
  });
  world.onData(Cmd::GET_HANDLER, [](Peer& peer, Request& in) {
    const int kind = in.b("kind");
    in.secret("device"), in.u("installation"), in.u("text"), in.touch();
    // Only the kind goes back; the other fields are just read past.
    peer.send(Reply(Cmd::GET_HANDLER).b(kind));
  });
  world.onData(Cmd::GET_VERSION_DATA, [](Peer& peer, Request& in) {
    static constexpr int kTables = 25;
    in.b("zero");
    Reply versions(Cmd::GET_VERSION_DATA);
    // Every table gets version 0, one number for each of the 25.
    for (int table = 0; table < kTables; ++table) versions.s(0);
    peer.send(versions);
  });
}

}  // namespace server
