/*
 * Shows one conversation in the list and passes clicks on to ChatScreen. created binds the parts,
 * then SetInfo fills them and stores the conversation's id, by which both click handlers name it.
 * A conversation with a player shows his picture and can be deleted; another kind shows the sign
 * of its tab and has no delete button.
 */
#include "client/chat/TabInboxCs.h"

#include "client/chat/ChatScreen.h"
#include "client/social/MirelPicture.h"
#include "engine/resources/Library.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/text/richText.h"

using namespace engine;

static const Registered<TabInboxCs> registered("TabInboxCs",
                                               {operation("Click", &TabInboxCs::Click),
                                                operation("BtnDelete_Click", &TabInboxCs::BtnDelete_Click)},
                                               {"Rect"});
static const Binding<TabInboxCs> parts({part("Text", &TabInboxCs::text), part("Sign/Icon", &TabInboxCs::sign),
                                        part("Sign/Mask/Mirel", &TabInboxCs::speaker),
                                        part("Sign/Unread", &TabInboxCs::unread),
                                        part("BtnDelete", &TabInboxCs::btnDelete)});

void TabInboxCs::created() { parts.bind(*this, object()); }

void TabInboxCs::SetInfo(const ElementPlayer& conversation) {
  const bool isPlayer = conversation.focusTab == ChatScreen::PLAYER;
  id_ = conversation.IDPlayer;
  // Without a line to show, the name stands in brackets. It is plain text and is made harmless,
  // while subText is rich already.
  text->setText(conversation.subText.empty() ? "[" + harmless(conversation.name) + "]"
                                             : conversation.subText);
  // The picture's parent is the mask, which is switched together with it.
  speaker->object().parent()->setActive(isPlayer);
  if (isPlayer)
    speaker->SetMirel(conversation.IDPlayer);
  else
    sign->setTexture(
        resources().load<Texture>("NewUI/VX2/image/Chat/sign_" + std::to_string(conversation.focusTab)));
  // Unread messages show twice, as bold text and as a number; at 0 both go.
  text->setBold(conversation.numMess > 0);
  unread->setActive(conversation.numMess > 0);
  unread->find("Text")->need<Label>().setText(std::to_string(conversation.numMess));
  btnDelete->setActive(isPlayer);
}

void TabInboxCs::Click() { ChatScreen::gI().openDetailTabByIDPlayer(id_); }
void TabInboxCs::BtnDelete_Click() { ChatScreen::gI().delMess(id_); }
