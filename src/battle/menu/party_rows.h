// What moves in the party's rows: HP and MP, which roll towards their true values, and the status that is named.
#pragma once

#include <optional>

#include "state/battle_statuses.h"
#include "state/save_record.h"

// In 256ths of a point.
struct RollingPoints {
    int shown = 0, target = 0;
};

struct BattleMenuRolling {
    struct Row {
        RollingPoints hp, mp;
        int status_index = 0;
    };
    std::array<Row, PARTY_ROWS> rows;
    int pulse = 0, pulse_step = 4;  // the glow of the full gauge whose turn it is
};
inline BattleMenuRolling btlmenu_rolling;

void bmenu_rolling_settle(int row);  // shows the true values at once
void bmenu_rolling_step();

void bmenu_status_names_step();
std::optional<int> bmenu_status_named(int row);  // its bit

uint16_t bmenu_hp_share_of(int character);  // 0-65535; 0 for one who is not in the party
