// The battle's menu by itself: three members with every kind of command, three enemies, and rules that only take what
// is pushed. It starts with the base window open and nobody ready.
#pragma once

#include <gtest/gtest.h>

#include "battle/menu/choice.h"
#include "battle/menu/menu.h"
#include "battle/rules/items.h"
#include "battle/rules/queues.h"
#include "engine/config.h"
#include "state/battle_formation.h"
#include "state/party_battle_record.h"

// The commands, column by column. The last column has one.
//
//     Attack   Skill     Duet      Limit
//     Magic    Hurl      Chorus    -
//     Summon   Scatter   Rummage   -
//     Item     Study     (barred)  -
//
// The items: one of id 0, five of id 3, two of a weapon, an empty place, none of id 7.
constexpr int DESK_WEAPON = 130;

class Desk {
public:
    explicit Desk(GraphicsMode mode = GRAPHICS_MODE_HIGH, Party party = {0, 1, 3});
    ~Desk();

    // A confirm, B cancel, u d l r, N next member, W whole side, P pause, T markers, H caption; '.' presses nothing.
    // Each is one step, and then enough of them for a window to open. Spaces don't count.
    void keys(std::string_view keys);
    void steps(int count, uint32_t buttons = 0);
    void ready(int actor);  // and waits for his window

    // As "actor command sub-id targets", the last in hexadecimal, with ", " between them.
    static std::string pushed();

    std::vector<int> sounds;  // since `ready`
};
