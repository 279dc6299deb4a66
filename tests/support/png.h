// Saves pictures for a person to look at, as pictures/<name>.png below the build folder.
#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string_view>

// `pixels` are 5-6-5, row after row without gaps. Answers where the picture went.
std::filesystem::path save_picture(std::string_view name, int width, int height, std::span<const uint16_t> pixels);
