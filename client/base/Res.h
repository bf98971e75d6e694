#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "client/base/Bytes.h"
#include "engine/core/math.h"

// The files that the client downloaded, and behind them the built-in ones. A cache name begins with "/",
// which may be left out. Names and ids come from the server: one that could leave the folder names no file.
// Any thread may use this; whoever reads while another writes gets the old file or the new one.
namespace Res {

// The cache name of a data item. Empty, which names no file, for a kind without files or a bad id.
std::string GetPath(std::string_view id, int8_t kind);

bool CheckData(std::string_view id, int8_t kind);
bool HasData(std::string_view id, int8_t kind);  // a built-in one counts too; nothing is read
std::optional<Bytes> ReadData(std::string_view id, int8_t kind);
void WriteData(std::string_view id, int8_t kind, BytesView data);
void DeleteData(std::string_view id, int8_t kind);

std::optional<Bytes> ReadFile(std::string_view name);
// Returns once the file is safe on the disk, and throws if that failed; the old file then stays.
void WriteFile(std::string_view name, BytesView data, bool isDecode = true);
void DeleteFile(std::string_view name);
void DeleteAll();

// Whether a built-in file of that name is stored scrambled, as cached ones are.
bool checkFileDecode(std::string_view name);
void encodeData(std::span<uint8_t> data);
void decodeData(std::span<uint8_t> data);

// "RRGGBB" or "RRGGBBAA", with or without "0x". Throws on anything else.
engine::Color hexToColor(std::string_view text);
engine::Color intToColor(int32_t argb);

}  // namespace Res
