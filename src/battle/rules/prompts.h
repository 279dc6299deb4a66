// The battle's two questions, and the series of bouts.
#pragma once

#include <cstdint>
#include <optional>

// The menu's answer to the host's open_prompt.
void btl_prompt_answer_set(bool yes);

// What the roulette has drawn for the next bout; the menu's series_bout_apply writes it.
enum : uint8_t {
    HANDICAP_SHOWN_ONLY = 0x01,
    HANDICAP_SMALL = 0x02,
    HANDICAP_VENOM = 0x04,
    HANDICAP_FROG = 0x08,
    HANDICAP_HEAL = 0x10,
    HANDICAP_NO_ITEMS = 0x20,
};
inline uint8_t series_handicap_flags = 0;

// The rest is for the rules themselves. Each of these is a frame, and answers nothing until it is done.

std::optional<bool> btl_midbattle_prompt();  // whether the party falls back
std::optional<int> btl_series_next();        // the next bout, or NO_BATTLE
int btl_series_bouts_won();
void btl_prompts_clear();
