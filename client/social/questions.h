#pragma once
#include <cstdint>
#include <string>

// The player asks somebody. The client says that it was sent, if the server has no words for it.
void askForFriendship(int32_t id);
void inviteHome(int32_t id);
void askToVisit(int32_t id);
void askToJoinClan(int clan);

// Questions between people. Each sends its request when the player agrees.
void startRequestAddFriend(int32_t id, const std::string& name);
void startReportBadImg(const std::string& question, int32_t id);
void createClan(const std::string& question);
void confirmLeaveClan(const std::string& question);
void confirmDestroyClan(const std::string& question);
