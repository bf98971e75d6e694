#pragma once

struct Message;

// What a connection tells its reader; all but the last on the main thread.
class IMessageHandler {
 public:
  virtual ~IMessageHandler() = default;
  virtual void onMessage(Message& message) = 0;
  virtual void onConnectionFail() {}  // nobody calls it: a failed attempt is a disconnection too
  virtual void onDisconnected() = 0;
  virtual void onConnectOK() = 0;
  virtual void onDownloadCount(int /*size*/) {}  // on the read thread, for every piece of a payload
};

// The reader of the place where the player is: park, home.
class IMiniGameMsgHandler {
 public:
  virtual ~IMiniGameMsgHandler() = default;
  virtual void onMessage(Message& message) = 0;
};
