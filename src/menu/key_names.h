// What the configuration screen calls the keys and buttons.
#pragma once

#include <cstdint>
#include <string_view>

std::string_view key_source_name(uint32_t source);  // "NONE" for one that it doesn't know
