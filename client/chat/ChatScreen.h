#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/chat/ElementPlayer.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"
#include "client/ui/parts/TabRow.h"

namespace engine {
class InputField;
class Label;
class RecycledList;
class ScrollView;
class SoundSource;
}  // namespace engine

// All conversations: a list of them, and each with its lines. They are kept until the client starts over.
class ChatScreen : public MyScreen {
 public:
  static ChatScreen& gI() { return engine::single<ChatScreen>(); }
  ChatScreen();

  void start();  // on the list
  void openChatScreenWithPlayer(int32_t idPlayer, const std::string& name);
  void quitScreenIfFinishDance();
  void clearData();

  // --- Conversations, found by their ids only: a player may have any name
  static constexpr int32_t TIN_DEN = 0, CHUNG = 1, ADMIN = 2, CLAN = 3, PLAYER = 4;  // kinds
  static constexpr int32_t ID_TIN_DEN = -1, ID_CHUNG = -12, ID_ADMIN = 0, ID_CLAN = -11;
  using Conversation = std::shared_ptr<ElementPlayer>;

  // A line of rich text from `name`, who is a private partner or writes to the clan. `typeMess`: 0 text,
  // 1 sticker, 2 buzz. A blank line only begins a private conversation. One's own are read.
  void addPlayer(int32_t ID, const std::string& name, const std::string& text, bool isOwner, int typeMess,
                 int32_t speaker = 0);
  void addVoiceChat(int32_t ID, const std::string& name, int32_t IDvoice, int16_t length, int32_t size,
                    bool isOwner, int typeMess);

  std::vector<Conversation> listChildPlayer;  // the shared ones, then the private ones, the latest first
  std::vector<Conversation> listPlayer;       // the tabs, at most one of them private
  Conversation getPlayerChild(int32_t id) const;
  Conversation chatPlayer;  // the open one

  void openDetailTabByIDPlayer(int32_t id);
  void delMess(int32_t id);

  // --- Tabs
  size_t indexTab = 0;
  void SetTabSelect(size_t index);
  int32_t GetFocusTabIdPlayer() const { return listPlayer[indexTab]->IDPlayer; }
  void lineAdded(const ElementPlayer& to);  // shows it where that is in sight

  // --- Writing
  void addText(const std::string& text);    // to what is being typed
  void beginLine(const std::string& text);  // typed while no field was chosen
  void BtnChat_Click();
  void BtnRecord_Click();                                  // a voice message
  void sendSpecial(const std::string& key, int typeMess);  // a sticker or buzz, by the key of its emoticon
  void addOwnLine(int32_t to, const std::string& name, const std::string& converted);
  // One that didn't go out: it can be sent again.
  void takeBack(int32_t to, const std::string& typed, const std::string& converted);
  void takeBackVoice(int32_t IDvoice);

  void onClanChanged();  // the own one

  void BtnBack_Click() override;
  bool goBack() override;
  void OnShow() override;
  void update() override;
  void updateFunction() override;
  void queueSound(const EmotionInfo& sticker, int32_t conversation);

 private:
  int32_t kindOf(int32_t id) const;
  Conversation begin(int32_t ID, const std::string& name);
  Conversation toTop(int32_t ID);
  void countUnread(ElementPlayer& conversation);
  void read(ElementPlayer& conversation);
  bool isRead(const ElementPlayer& conversation) const;

  void createDefaultTab();
  void forgetClan();
  void InitTabMenu();
  void fitTabs();
  void open(const Conversation& conversation);
  void linesChanged();
  void showLines();
  void MakeListAllMess();
  void leave();

  void updateLoadSound();
  static constexpr int16_t kNoSound = -1;
  int16_t nextIDBuzz_ = kNoSound, priorityIDBuzz_ = kNoSound, idSoundProcess_ = kNoSound;
  int32_t currentIdChatPlayer_ = 0;  // who buzzed last while the conversation was open
  engine::Ref<engine::SoundSource> curBuzzAudio_;

  bool missedLines_ = false;  // some came while another screen was current
  TabRow tabs_;

 public:  // bound from the template
  engine::Ref<engine::ScrollView> scrollTab, scrollList;
  engine::Ref<engine::RecycledList> inbox;
  engine::Ref<engine::Label> txtEmpty;
  engine::Ref<engine::Object> contentTab, contentList, objBot;
  engine::Ref<engine::InputField> inputChat;
  MyButton btnBack, btnChat, btnIcon, btnRecord;
};
