#pragma once
#include <cstdint>
#include <string>

// Questions between people. Each sends its request when the player agrees.
void startRequestAddFriend(int32_t id, const std::string& name);
void startReportBadImg(const std::string& question, int32_t id);
void createClan(const std::string& question);
void confirmLeaveClan(const std::string& question);
void confirmDestroyClan(const std::string& question);
