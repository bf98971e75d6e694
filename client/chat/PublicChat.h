#pragma once
#include <cstdint>
#include <string>

// What players say to everybody around them.
namespace PublicChat {

// What the player typed. It shows when the server sends it back.
void onChatFromMe(const std::string& text);
bool checkcommandAdmin(const std::string& text);  // a developer's code: whether that is all there is to it

// Rich text. Whoever is not on the map has no bubble, and needs `name` and badge to be told.
void onChatPublic(int32_t idUser, const std::string& text, const std::string& name = {},
                  int16_t IDimgVip = 0);
void onChatVoicePublic(int32_t idUser, int32_t IDvoice);

}  // namespace PublicChat
