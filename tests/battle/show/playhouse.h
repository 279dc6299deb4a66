// A battlefield on which the real scripts and the result player run, undrawn and without the rules' decisions.
// A member in row 1 stands at (0, 0, 1700), and faces enemies in rows 4 and 5 at (0, 0, -1700) and (1000, 0, -1700).
#pragma once

#include <vector>

#include "arena/action.h"
#include "arena/actor.h"
#include "battle/show/show.h"
#include "tests/arena/fixture/battlefield.h"

constexpr int HERO = 1, FOE = 4, OTHER_FOE = 5;
constexpr int OWN_SCRIPT = 20;  // where the tests put theirs

struct Playhouse {
    explicit Playhouse(BattlefieldSetup setup = {.foes = {{0, 0}, {1, 1000}}});

    void reset();  // everybody idle and at home
    void give_script(int row, int index, const Bytes& code);
    void give_animation(int row, int number, int frames);

    // Appends to the result list: an action of OWN_SCRIPT unless it names another, with a hit of 10 x row on each.
    void list(ResultEntry entry, RowMask targets = 0, uint16_t flags = EFFECT_HIT, int reaction = REACTION_NONE);

    bool frame();  // true when the list has been played
    // Without scenery the actors are still posed, and have their places on the screen.
    bool drawn_frame(bool scenery);
    void frames(int count);
    int play_list(int most_frames = 2000);  // answers the frames that it took, or -1

    Battlefield field;
    std::vector<int> sounds;
};
