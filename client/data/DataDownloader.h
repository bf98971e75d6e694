#pragma once
#include <atomic>
#include <list>
#include <span>
#include <string_view>

#include "client/data/OpenRequests.h"
#include "client/net/IMessageHandler.h"
#include "client/net/MessageControler.h"
#include "client/net/MessageRows.h"

struct DownloadObject;
struct TableInfo;

// Asks for tables and assets, and reads them. The data and the music connection each have one as their
// reader; the third writes on the game connection, whose reader is another.
class DataDownloader : public MessageControler, public IMessageHandler {
 public:
  static DataDownloader& game();
  static DataDownloader& data();
  static DataDownloader& music();

  explicit DataDownloader(Session& session) : MessageControler(session) {}
  void readAnswers();  // and knows which are missing

  void Connect();
  void watch();  // each physics step: loses the line when it owes an answer and nothing comes
  bool owesAnswer() const;
  int64_t due() const { return open_.due(); }  // requests that may still be answered

  // --- Requests
  void Download(int8_t kind, std::string_view id);  // a file; nothing without such files on the server
  void getVersionData();
  void getTable(const TableInfo& table);
  void getDataDownBegin();  // which assets to have before the login
  void getDownloadSize(const std::list<DownloadObject>& listDownload);
  void getMusicData(int8_t kind, int id);
  void GetMusicData(int8_t kind, std::span<const int16_t> ids);  // what is known about these songs
  void giveUp(int8_t kind, std::string_view id);                 // nobody waits for this file any more

  // --- Replies, by rows like those of the game connection
  struct Rows {
    Rows(std::initializer_list<MessageRows::Row> rows) { table().add(rows); }
  };
  void onMessage(Message& message) override;
  void onConnectOK() override;
  void onDisconnected() override;
  void onDownloadCount(int size) override { received_ += size; }
  int64_t received() const { return received_; }  // bytes of replies, also of those that are not whole yet

 private:
  static MessageRows& table();
  void askAgain();
  void passOver(bool wasSilent);
  bool isSilent() const;  // for too long, though it owes an answer

  OpenRequests open_;
  std::atomic<int64_t> received_ = 0;
  int64_t seen_ = 0;    // of them, at the last look
  double heardAt_ = 0;  // seconds of the game; while nothing is open, now
  double upSince_ = 0;  // 0 while the line has not been up
  float pause_ = 0;     // seconds before the next try
};
