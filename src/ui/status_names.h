// What the screens call the statuses.
#pragma once

#include <array>
#include <string_view>

// By status bit, for text_from_ascii.
constexpr std::array<std::string_view, 27> STATUS_NAMES = {
    "Fallen",   "Failing", "Drowsy", "Venom",  "Gloom",   "Wrath",  "Muddled",   "Hushed", "Quick",
    "Sluggish", "Halted",  "Frog",   "Small",  "Stiffen", "Stone",  "Mending",   "Shield", "Veil",
    "Mirror",   "Marked",  "Warded", "Doomed", "Coaxed",  "Frenzy", "Untouched", "Numb",   "Dazzled"};
