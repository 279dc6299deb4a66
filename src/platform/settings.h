// The player's settings: one readable text file, named by $VELMORA_SETTINGS or else
// $XDG_CONFIG_HOME/velmora/settings.ini. It is read once and kept. Thread-safe.
//
//     # a comment
//     [Software\Orrindale\Velmora]        a key; the values below belong to it
//     AppPath = "/home/me/velmora/"       text: all between the first and the last quote, no escapes
//     Sound = OFF                         without quotes it is taken as it stands
//     FullInstall = 1                     32-bit number: decimal, also negative, or 0x...
//     DD_GUID = hex 00 1f a0              bytes
//     Sound_GUID =                        empty, which is not the same as missing
//
// Keys and names are found in any letter case. What can't be read as the type asked for counts as missing.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/bytes.h"

inline constexpr const char* SETTINGS_VARIABLE = "VELMORA_SETTINGS";

bool settings_key_exists(std::string_view key);
std::optional<std::string> settings_text(std::string_view key, std::string_view name);
std::optional<uint32_t> settings_number(std::string_view key, std::string_view name);
std::optional<Bytes> settings_bytes(std::string_view key, std::string_view name);

// These write the file at once and leave its other lines as they are. False when it could not be written.
bool settings_set_text(std::string_view key, std::string_view name, std::string_view text);
bool settings_set_number(std::string_view key, std::string_view name, uint32_t number);
bool settings_set_bytes(std::string_view key, std::string_view name, ByteView bytes);

std::string settings_path();
void settings_reload();                           // after another program has written the file
void settings_use_file(const std::string& path);  // for this process and those that it starts
