#pragma once
#include <span>

#include "client/net/IMessageHandler.h"
#include "client/net/MessageControler.h"

struct TableInfo;

// Asks for tables and assets, and reads them. The data and the music connection each have one as their
// reader; the third writes on the game connection, whose reader is another.
class DataDownloader : public MessageControler, public IMessageHandler {
 public:
  static DataDownloader& game();
  static DataDownloader& data();
  static DataDownloader& music();

  explicit DataDownloader(Session& session) : MessageControler(session) {}

  void Connect();
  void getVersionData();
  void getTable(const TableInfo& table);
  void GetMusicData(int8_t kind, std::span<const int16_t> ids);  // what is known about these songs

  void onMessage(Message& message) override;
  void onConnectOK() override;
  void onDisconnected() override;

 private:
  double upSince_ = 0;  // 0 while the line is not up
  float pause_ = 0;     // seconds before the next try
};
