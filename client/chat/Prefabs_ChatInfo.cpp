/*
 * Shows one line over the world, either as text or as a voice message with a button to play it.
 * created binds the parts and has to run before SetInfo, which picks the view by IDvoice. showText
 * also fits the item to its text, while step keeps the caption of a voice message current.
 */
#include "client/chat/Prefabs_ChatInfo.h"

#include <algorithm>
#include <cmath>

#include "client/base/HDFont.h"
#include "client/chat/coloured.h"
#include "client/media/VoiceRecordManager.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/text/richText.h"

using namespace engine;

static const Registered<Prefabs_ChatInfo> registered("Prefabs_ChatInfo", {}, {"Rect"});
static const Binding<Prefabs_ChatInfo> parts({part("Vip", &Prefabs_ChatInfo::imgVip),
                                              part("Text", &Prefabs_ChatInfo::ObjText),
                                              part("Text/Content", &Prefabs_ChatInfo::Text_Content),
                                              part("Voice", &Prefabs_ChatInfo::ObjVoice),
                                              part("Voice/Name", &Prefabs_ChatInfo::Voice_Name),
                                              part("Voice/Content", &Prefabs_ChatInfo::Voice_Content),
                                              part("Voice/BtnVoice", &Prefabs_ChatInfo::BtnVoice)});

void Prefabs_ChatInfo::created() {
  parts.bind(*this, object());
  // The id is read at the click, so this one handler serves whichever message the item shows by
  // then.
  BtnVoice->setOnClick([this] { VoiceRecordManager::gI().playVoiceRecord(IDvoice_); });
}

void Prefabs_ChatInfo::SetInfo(const TabChat::ChatInfo& info) {
  imgVip->object().setActive(info.imgVip != nullptr);
  if (info.imgVip) {
    imgVip->setSprite(MyImage::createSprite(info.imgVip));
    imgVip->useNativeSize();
  }
  IDvoice_ = info.IDvoice;
  const bool isVoice = IDvoice_ != -1;
  // Both views are switched each time, as TabChat uses an item again and it may have shown the
  // other kind before.
  ObjText->setActive(!isVoice);
  ObjVoice->setActive(isVoice);
  isVoice ? showVoice(info) : showText(info);
}

void Prefabs_ChatInfo::step() {
  if (IDvoice_ != -1) Voice_Content->setText(VoiceRecordManager::gI().caption(IDvoice_));
}

void Prefabs_ChatInfo::showText(const TabChat::ChatInfo& info) {
  constexpr int32_t kName = 0xFFE066, kText = 0xFFFFFF;
  constexpr float dy = 52, hLine = 73, kOneRow = 40, kBeside = 48, kHighest = 219;
  // The name comes as plain text and is made harmless here; the content is rich text already and
  // keeps its markup.
  const std::string name = info.namePlayer.empty() ? "" : harmless(info.namePlayer) + ": ";
  Text_Content->setText(coloured(name, info.cl_name == -1 ? kName : info.cl_name) +
                        coloured(info.content, info.cl_text == -1 ? kText : info.cl_text));
  Rect& item = *object().rect();
  // The item must hang directly under the TabChat, which sets the limits for its width and height.
  const TabChat& all = object().parent()->need<TabChat>();
  const float widest = all.object().rect()->width();
  // The width is set before the height is asked for, since the height depends on where the text
  // wraps.
  item.setWidth(std::min(std::ceil(Text_Content->preferredWidth()) + kBeside, widest));
  const float height = Text_Content->preferredHeight();
  // A text 80 high gives 80 + 52 = 132, but only 73 where highest() leaves room for a single row.
  // A text up to 40 high gets 73 anyway.
  item.setHeight(height > kOneRow ? std::min({height + dy, kHighest, all.highest()}) : hLine);
}

// The button right of the name, and what it says of itself right of the button.
void Prefabs_ChatInfo::showVoice(const TabChat::ChatInfo& info) {
  constexpr float dx = 20;
  Voice_Name->setText(info.namePlayer + ": ");
  Voice_Content->setText("");
  if (info.cl_name != -1) Voice_Name->setColor(HDFont::getColor(info.cl_name));
  if (info.cl_text != -1) Voice_Content->setColor(HDFont::getColor(info.cl_text));
  Rect& button = BtnVoice->rect();
  Rect& state = Voice_Content->rect();
  // With the name at 10 and 100 wide, the button comes to 10 + 100 + 20 = 130; if that is 40 wide,
  // the caption starts at 190.
  button.setAnchoredX(Voice_Name->rect().anchored().x + Voice_Name->preferredWidth() + dx);
  state.setAnchoredX(button.anchored().x + button.width() + dx);
  state.setWidth(object().rect()->width() - Voice_Name->preferredWidth() - button.width() - 3 * dx);
}
