#pragma once
#include <cstdint>
#include <list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// One asset that has to be on the device before the login.
struct DownloadObject {
  int8_t type = 0;
  std::string ID;
  bool isHere = false;                       // and is being written
  int misses = 0;                            // the server did not have it
  int64_t askedAt = 0;                       // bytes that had arrived by then, of all assets and tables
  std::optional<int64_t> unansweredAt = {};  // the same, when nothing came of it
};

// The way to the login: the tables first, then the assets on the server's list, one after another. It ends
// with the login, and begins anew whenever the data connection was lost.
class LoginDownloads {
 public:
  void startOver();
  void onCheckVersionData(std::span<const int16_t> vers);
  void onAssetList(std::vector<DownloadObject> assets);
  void begin();   // their size is known
  void update();  // each physics step

  // What has come of an asset, whoever asked for it.
  void received(int8_t kind, std::string_view id);
  void checkListDownload(int8_t kind, std::string_view id);  // it lies on the device
  void missed(int8_t kind, std::string_view id);

  // The first one is under way, or those before it are being written.
  std::list<DownloadObject> listDownloadObject;
  bool isWaitCheck = false;   // they are being worked off
  int64_t timeWaitCheck = 0;  // ms of the game: when something last came in

 private:
  using Job = std::list<DownloadObject>::iterator;
  Job find(int8_t kind, std::string_view id);
  void startNext();
  void startDownload(DownloadObject& job);
  void drop(Job job);

  void watch();
  void passOver();
  void goOnWithout();  // what was asked for and won't come
  bool waitsForServer() const;
  void findMissing();
  void Login();

  std::optional<std::vector<DownloadObject>> wanted_;  // the server's list, until the tables are read
  DownloadObject* underWay_ = nullptr;
  bool isDoubted_ = false;            // whether the server will still answer: it was asked for something else
  int64_t received_ = 0, shown_ = 0;  // bytes, of all lines
  int unanswered_ = 0;                // assets in a row, while nothing at all arrived
};
