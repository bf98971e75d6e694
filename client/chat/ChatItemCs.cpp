/*
 * Builds the bubbles of a conversation and stacks them downwards. SetInfo shows one of three
 * backgrounds, for voice, sticker or text, and sizes the bubble; addItem then reads that height to
 * place the next one. MakeListChatItem builds the whole list anew, while addChatItem appends the
 * latest line and drops the oldest item at the limit. Both end by scrolling to the end.
 */
#include "client/chat/ChatItemCs.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/chat/ChatScreen.h"
#include "client/chat/showEmotion.h"
#include "client/media/VoiceRecordManager.h"
#include "client/social/MirelPicture.h"
#include "client/texts/chat.h"
#include "client/ui/templates.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static const Registered<ChatItemCs> registered("ChatItemCs", {}, {"Rect"});
static const Binding<ChatItemCs> parts(
    {part("Bg", &ChatItemCs::BgText), part("Bg/TextMesh", &ChatItemCs::txt),
     part("BgSticker", &ChatItemCs::BgSticker), part("BgSticker/imgSticker", &ChatItemCs::rimgEmotion),
     part("BgVoice", &ChatItemCs::BgVoice), part("BgVoice/BtnVoice", &ChatItemCs::BtnVoice)});

void ChatItemCs::created() { parts.bind(*this, object()); }

float ChatItemCs::GetHeight() const { return object().rect()->height(); }

void ChatItemCs::SetInfo(const TextChat& line) {
  Rect& bubble = *object().rect();
  emo_ = line.sticker;
  // Voice goes before sticker, and text is what remains, so exactly one background is active.
  const bool isVoice = line.IDvoice != 0;
  BgVoice->setActive(isVoice);
  BgSticker->setActive(!isVoice && emo_);
  BgText->setActive(!isVoice && !emo_);
  if (isVoice) {
    constexpr float kWidth = 400;
    bubble.setWidth(kWidth);
    IDvoice_ = line.IDvoice;
    speaker_ = line.content;
    BtnVoice->setOnClick([id = line.IDvoice] { VoiceRecordManager::gI().playVoiceRecord(id); });
  } else if (emo_) {
    const ImagePtr picture = emo_->GetImgPaint();
    const Vec2 size = picture ? Vec2(picture->w, picture->h) : Vec2(0);
    // A picture of 200 by 200 gives 452 by 288; one of 100 by 100 would give 352 by 188 and is
    // raised to 380 by 216.
    bubble.setSize({std::max(size.x + 252, 380.f), std::max(size.y + 88, 216.f)});
  } else {
    constexpr float kBeside = 220, kAround = 55;
    txt->setText(line.content);
    const float width = std::ceil(txt->preferredWidth()) + kBeside;  // emoticons included
    // Text can only make the bubble narrower than it was, never wider. The height is asked for
    // after that, since it can depend on the width.
    if (width < bubble.width()) bubble.setWidth(width);
    bubble.setHeight(txt->preferredHeight() + kAround);
  }
}

void ChatItemCs::frame() {
  if (emo_) showEmotion(*emo_, *rimgEmotion);
  if (IDvoice_ == 0) return;
  const std::string state = VoiceRecordManager::gI().caption(IDvoice_);
  // The caption is set anew in each frame, as the state of a recording changes while it is in
  // sight. An empty state shows the usual word.
  BtnVoice->setCaption(speaker_ + (state.empty() ? MyTT::Chatvoice : state));
}

// --- The lines of a conversation, the latest in sight

static constexpr float kBetween = 20;

// Who goes on speaking shows once.
static void addItem(Object& content, const TextChat& line, const TextChat* before) {
  Object* const made = instantiate(newUI(line.isOwner ? "/Chat_Me" : "/Chat_Other"), &content);
  if (!made) return;
  made->name = "Chat item: " + std::to_string(made->index());
  Rect& all = *content.rect();
  // The height of the content is where the next item begins: at 300 the item goes to -300, and one
  // 80 high makes it 400 with the gap. So SetInfo has to size the item before it is added up.
  made->rect()->setAnchoredY(-all.height());
  auto& item = made->need<ChatItemCs>();
  item.SetInfo(line);
  const bool goesOn = before && before->speaker == line.speaker && before->isOwner == line.isOwner;
  made->find("Mirel")->setActive(!goesOn);
  made->find("Mirel/Mask/Mirel")->need<MirelPicture>().SetMirel(line.speaker);
  all.setHeight(all.height() + item.GetHeight() + kBetween);
}

static void dropOldestItem(Object& content) {
  Object& oldest = content.child(0);
  // Taken before the item is destroyed; the others move up by it and are numbered from 0 again.
  const float height = oldest.need<ChatItemCs>().GetHeight() + kBetween;
  oldest.destroy();
  for (size_t i = 0; i < content.children().size(); ++i) {
    Object& each = content.child(i);
    each.name = "Chat item: " + std::to_string(i);
    each.rect()->setAnchoredY(each.rect()->anchored().y + height);
  }
  content.rect()->setHeight(content.rect()->height() - height);
}

void ElementPlayer::MakeListChatItem() const {
  const ChatScreen& screen = ChatScreen::gI();
  screen.contentList->destroyChildren();
  screen.contentList->rect()->setHeight(0);
  const TextChat* before = nullptr;
  // exchange hands over the line before and remembers this one; the first gets null.
  for (const TextChat& line : listTextContent)
    addItem(*screen.contentList, line, std::exchange(before, &line));
  screen.scrollList->scrollToEnd();
}

void ElementPlayer::addChatItem() const {
  const ChatScreen& screen = ChatScreen::gI();
  Object& content = *screen.contentList;
  if (content.children().size() >= kMostLines) dropOldestItem(content);
  const size_t count = listTextContent.size();
  // The new line is already the last in the list, so the one before it is at count - 2.
  addItem(content, listTextContent.back(), count > 1 ? &listTextContent[count - 2] : nullptr);
  screen.scrollList->scrollToEnd();
}
