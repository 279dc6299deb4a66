#include "field/script/variables.h"

#include <algorithm>

#include "field/globals.h"
#include "state/game_clock.h"
#include "state/save_vars.h"

namespace {

enum : int8_t { NO_BANK = -2, TEMPORARY = -1 };

struct BankId {
    int8_t bank;
    bool words;
};
constexpr BankId BANK_IDS[16] = {
    {NO_BANK}, {0, false}, {0, true}, {1, false}, {1, true}, {TEMPORARY, false}, {TEMPORARY, true}, {4, true},
    {NO_BANK}, {NO_BANK},  {NO_BANK}, {2, false}, {2, true}, {3, false},         {3, true},         {4, false},
};

uint8_t* variable(const VariableBank& bank, int index) {
    int at = bank.start + index;
    return at >= 0 && at < std::ssize(bank.array) ? &bank.array[at] : nullptr;
}

uint8_t get(const VariableBank& bank, int index) {
    uint8_t* byte = variable(bank, index);
    return byte ? *byte : 0;
}

void set(const VariableBank& bank, int index, int value) {
    if (uint8_t* byte = variable(bank, index)) *byte = value;
}

enum { HOURS, MINUTES, SECONDS, FRAMES };

// Answers whether a new second has begun.
bool show_time(std::span<uint8_t> clock, uint32_t seconds) {
    bool new_second = clock[SECONDS] != seconds % 60;
    clock[HOURS] = std::min(seconds / 3600, 255u);
    clock[MINUTES] = seconds % 3600 / 60;
    clock[SECONDS] = seconds % 60;
    return new_second;
}

}  // namespace

VariableBank fld_bank(int id) {
    if (id < 0 || id >= std::ssize(BANK_IDS)) return {};
    auto [bank, words] = BANK_IDS[id];
    if (bank == NO_BANK) return {};
    if (bank == TEMPORARY) return {fld.temp_vars, 0, words};
    return {save_record.banks, bank * int{SAVE_BANK_SIZE}, words};
}

uint8_t fld_var_get8(int bank, int index) { return get(fld_bank(bank), index); }

void fld_var_set8(int bank, int index, int value) { set(fld_bank(bank), index, value); }

uint16_t fld_var_get16(int id, int index) {
    VariableBank bank = fld_bank(id);
    return get(bank, index) | (bank.words ? get(bank, index + 1) << 8 : 0);
}

void fld_var_set16(int id, int index, int value) {
    VariableBank bank = fld_bank(id);
    set(bank, index, value);
    if (bank.words) set(bank, index + 1, value >> 8);
}

void fld_clock_vars_update() {
    auto lock = app_clock_lock();
    auto play = save_var_bytes(VAR_PLAY_CLOCK);
    play[FRAMES] = show_time(play, save_record.play_time) ? 0 : play[FRAMES] + 1;
    auto countdown = save_var_bytes(VAR_COUNTDOWN_CLOCK);
    countdown[FRAMES] = show_time(countdown, save_record.countdown_time) ? 30 : std::max(countdown[FRAMES] - 1, 0);
}
