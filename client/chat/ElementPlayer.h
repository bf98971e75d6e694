#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <string>

#include "client/chat/TextChat.h"

// A conversation: one of the shared ones, or with another player.
class ElementPlayer {
 public:
  ElementPlayer(int32_t IDPlayer, std::string name, int32_t focusTab)
      : IDPlayer(IDPlayer), name(std::move(name)), focusTab(focusTab) {}

  const int32_t IDPlayer;
  const std::string name;
  const int32_t focusTab;  // its kind: ChatScreen::CHUNG and so on
  std::string subText;     // of its last line
  std::deque<TextChat> listTextContent;
  int32_t numMess = 0;  // unread

  static constexpr size_t kMostLines = 50;
  void addText(const std::string& text, bool isOwner, int32_t speaker = 0);  // rich text; a blank one is none
  bool takeBack(const std::string& text);  // the last own line that says so; false: there is none
  bool takeBackVoice(int32_t IDvoice);
  void addVoiceChat(int32_t speaker, const std::string& speakerName, int32_t IDvoice, int16_t length,
                    int32_t size, bool isOwner);

  // What players type for emoticons becomes what messages carry. A sticker or buzz has to be all there is.
  static std::string exportText(const std::string& content);

  void MakeListChatItem() const;  // shows its lines on the chat screen
  void addChatItem() const;       // and there its last one, which is new

 private:
  bool takeOut(const std::function<bool(const TextChat&)>& isMeant);
  TextChat importText(const std::string& content) const;
  void add(TextChat line);
};
