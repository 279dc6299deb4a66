// What a command leads to. The numbers are those of the kernel's command records.
#pragma once

#include <cstdint>

enum BattleMenuKind : uint8_t {
    BMK_TARGET,
    BMK_MAGIC,
    BMK_SUMMON,
    BMK_ITEM,
    BMK_ENEMY_SKILL,
    BMK_THROW,
    BMK_LIMIT,
    BMK_TARGET_REACH,  // not at those who are covered
    BMK_DOUBLE_MAGIC,
    BMK_DOUBLE_SUMMON,
    BMK_DOUBLE_ITEM,
    BMK_MONEY_OR_THROW,
};
