#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "client/base/Bytes.h"

// Stored settings: small values that the next run finds again. Main thread only.
namespace RMS {

// An empty record reads as none, like one that was never saved.
void saveRMS(std::string_view key, BytesView record);
std::optional<Bytes> loadRMS(std::string_view key);
// In the encoding of earlier versions; throws when it is none.
std::optional<Bytes> loadRMSOld(std::string_view key);

void saveRMSString(std::string_view key, std::string_view text);
std::string loadRMSString(std::string_view key);  // empty when missing

void Set(std::string_view key, int16_t value);
int16_t Get(std::string_view key);  // -1 when missing

void deleteKey(std::string_view key);
void deleteAll();  // those of every part of the client

// A record as text: one character a byte, its code one more than the byte, so that none is 0. The old form
// has two hexadecimal digits a byte.
std::string BytesToString(BytesView bytes);
Bytes StringToBytes(std::string_view text, bool isOld);

}  // namespace RMS
