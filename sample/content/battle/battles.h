// The numbers of the sample's battles. Four in a row share a scene, and with it at most three kinds of enemy.
#pragma once

namespace sample {

enum BattleId {
    // They stand still and take 29,999 HP: run away, or use Flit.
    BATTLE_STRAW_MEN = 1,  // weak to fire, absorbing it, and ignoring it
    BATTLE_STRAW_MAN = 2,
    BATTLE_STRAW_CROWD = 3,  // six

    BATTLE_WOOD = 4,  // to 7; the first is won by blows alone

    BATTLE_FIRST_LAYOUT = 8,  // + layout 0-8
    BATTLE_COVER = 17,        // two rows, and one foe out of reach
    BATTLE_KEPT_HP = 18,      // asks after every fallen foe whether to fall back; they keep their wounds
    BATTLE_LIMITS_ONLY = 19,
    BATTLE_THIEF = 20,
    BATTLE_ALL_LIMITS = 21,   // teaches Maren all of hers
    BATTLE_TALLYMAN = 22,     // counts its meetings in a story byte, and has every odd trick
    BATTLE_TEACHERS = 24,     // they show the 24 skills to whoever stands in the first row
    BATTLE_WINGED_KING = 25,  // ends with his breaking up
    BATTLE_CHAIN = 28,
    BATTLE_WARDEN = 29,        // the chain's second half
    BATTLE_SERIES_FIRST = 32,  // to 35; to be fought with the option of a series
    BATTLE_FIRST_MUMMER = 36,  // see mummer_battle
    BATTLE_SWELLING_SUN = 56,
    BATTLE_SAND_PIT = 57,  // it takes a member out of the battle
    BATTLE_ROOTS = 60,
    BATTLE_DOWNS = 64,  // the wood's four again, on other ground
    BATTLE_MOOR = 68,
    BATTLE_WASTE = 72,
    BATTLE_SNOW = 76,
    BATTLE_WAGON = 80,
    BATTLE_FIRST_FREE = 84,
};

constexpr int LAYOUT_BATTLES = 9, MUMMER_COUNT = 10;

// Mummer n plays the enemy attacks from 16 n on, and two of them fill a scene.
constexpr int mummer_battle(int mummer) { return BATTLE_FIRST_MUMMER + mummer / 2 * 4 + mummer % 2; }

// Where the tallyman counts: byte 0x30 of the second bank.
constexpr int TALLY_STORY_BYTE = 0x130;

}  // namespace sample
