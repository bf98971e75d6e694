#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

namespace server {

// The game server, on a thread of its own. Tests start it in-process.
class Server {
 public:
  // Port 0 picks a free one; the third is for the page to which purchases are reported, by programs of this
  // machine unless it is public. Players are kept in the file, if one is named, and else in memory alone.
  // Tables and assets come from the folder of a build, this program's own if none is named. Throws when a
  // port is taken.
  explicit Server(int gamePort = 0, int dataPort = 0, const std::string& keptIn = {},
                  const std::filesystem::path& built = {}, int billingPort = 0, bool isBillingPublic = false);
  ~Server();

  int gamePort() const;
  int dataPort() const;
  int billingPort() const;
  // A line of the console, as `help` lists them: "popup 0 Hello". Gives the answer, or throws for a bad line.
  std::string command(std::string_view line);
  double processorSeconds();  // that it has used

 private:
  struct Running;
  std::unique_ptr<Running> running_;
};

}  // namespace server
