// The command that tells an enemy's level, HP, MP and weaknesses.
#include "battle/rules/action.h"
#include "battle/rules/events.h"
#include "battle/rules/scene_file.h"

namespace {

constexpr uint32_t HP_BEYOND_STUDY = 30'000;
constexpr int FRAMES_FOR_ONE = 60, FRAMES_FOR_SEVERAL = 90, FEWEST_FRAMES = 4;

unsigned weaknesses_of(int row) {
    unsigned elements = 0;
    for (int element = 0; element < ELEMENT_COUNT; element++)
        if (btl_affinity_class(row, 1 << element) < AFFINITY_NONE) elements |= 1u << element;
    return elements;
}

bool is_first_of_its_kind(int row, RowMask rows) {
    for (int other : RowsOf{rows})
        if (btl_enemy_record(other) == btl_enemy_record(row)) return other == row;
    return false;
}

void report(int row, unsigned weaknesses, int frames) {
    auto tell = [=](int message, std::initializer_list<int> values) {
        ResultEntry& line = btl_message_post(row, message, values);
        line.duration = frames;
        line.cue = true;
    };
    const BattleStatusRecord& record = btl_record(row);
    int hp = record.hp, max_hp = record.max_hp;
    btl_event_post(EVENT_STUDIED, row);
    tell(MESSAGE_LEVEL, {row, btl_timing(row).letter, record.level});
    tell(record.max_mp ? MESSAGE_HP_AND_MP : MESSAGE_HP, {hp, max_hp, record.mp, record.max_mp});
    for (int element = 0; element < ELEMENT_COUNT; element++)
        if (weaknesses >> element & 1) tell(MESSAGE_WEAK_TO, {MESSAGE_FIRST_ELEMENT + element});
}

}  // namespace

void step_sense() {
    RowMask rows = 0;
    for (int row : RowsOf{btl_act.targets})
        if (btl_record(row).max_hp < HP_BEYOND_STUDY) rows |= row_bit(row);
    if (!rows) return btl_message_post_id(MESSAGE_NOTHING_STUDIED);

    std::array<unsigned, BATTLE_ROWS> weaknesses{};
    int lines = 0;
    for (int row : RowsOf{rows}) {
        if (is_first_of_its_kind(row, rows)) weaknesses[row] = weaknesses_of(row);
        lines += 2 + std::popcount(weaknesses[row]);
    }
    int frames = (std::has_single_bit(rows) ? FRAMES_FOR_ONE : FRAMES_FOR_SEVERAL) / lines;
    for (int row : RowsOf{rows}) report(row, weaknesses[row], std::max(frames, FEWEST_FRAMES));
}
