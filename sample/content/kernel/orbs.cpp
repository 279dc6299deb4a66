// The orbs: one or more of every kind that the rules know.
#include <algorithm>
#include <bit>

#include "sample/content/kernel/deeds.h"
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {
using namespace deeds;

// The kind, with its sub-type in the high half.
enum Kind {
    FLAG = 0x00,
    PERCENTAGE = 0x20,
    KNACK = 0x30,
    BEST_PERCENTAGE = 0x40,
    RATE = 0x21,
    BEST_RATE = 0x41,
    OTHER_ATTACK = 0x12,
    UPGRADE = 0x03,
    BOOST = 0x04,
    SUPPORT = 0x25,
    COUNTED_SUPPORT = 0x35,
    COMMAND = 0x06,
    SKILLS = 0x07,
    ALL_COMMANDS = 0x08,
    MAGIC = 0x09,
    ALL_MAGIC = 0x0A,
    SUMMON = 0x0B,
    ALL_SUMMONS = 0x0C,
};

enum Subject { WIT = 2, SPEED = 4, LUCK = 5, MAX_HP = 8, MAX_MP, EXPERIENCE, COVER };
enum RateSubject { MONEY, BATTLES, RARE_BATTLES, FIRST_STRIKES };

struct OrbRow {
    int id;
    const char *name, *description;
    Kind kind;
    int levels;
    std::vector<int> data;
    int stat_row = NONE;
    int element = 0;  // as a mask
    int statuses = 0;
};

std::vector<int> by_level(int subject, int step) { return {subject, step, 2 * step, 3 * step, 4 * step, 5 * step}; }

const OrbRow ORB_LIST[] = {
    {ORB_STOUT_HEART, "Stout Heart", "Raises max HP", PERCENTAGE, 5, by_level(MAX_HP, 10)},
    {ORB_DEEP_WELL, "Deep Well", "Raises max MP", PERCENTAGE, 5, by_level(MAX_MP, 20)},
    {2, "Fleet Foot", "Raises speed", PERCENTAGE, 5, by_level(SPEED, 10)},
    {3, "Bright Mind", "Raises wit", PERCENTAGE, 5, by_level(WIT, 10)},
    {4, "Horseshoe", "Raises luck", PERCENTAGE, 5, by_level(LUCK, 10)},
    {5, "Old Hand", "More experience from battles", BEST_PERCENTAGE, 3, {EXPERIENCE, 24, 32}, 7},
    {6, "Magpie", "More coins from battles", BEST_RATE, 3, {MONEY, 8, 16}, 7},
    {ORB_SOFT_STEP, "Soft Step", "Fewer battles", BEST_RATE, 3, {BATTLES, 8, 12}, 8},
    {8, "Cowbell", "More battles", BEST_RATE, 3, {BATTLES, 8, 16}, 8},
    {9, "Birdcall", "Lures rare creatures", BEST_RATE, 4, {RARE_BATTLES, 8, 12, 16}, 7},
    {10, "Early Bird", "More first strikes", RATE, 5, by_level(FIRST_STRIKES, 6), 10},
    {ORB_LONG_ARM, "Long Arm", "Blows reach any foe, from any row", KNACK, 2, {}},
    {ORB_BREADTH, "Breadth", "All one does can take a whole side", BOOST, 5, {}},
    {ORB_RIPOSTE, "Riposte", "May answer a hit with a blow", PERCENTAGE, 5, by_level(0, 20)},
    {ORB_SWEEP, "Scythe", "Attack becomes Sweep, then Reap", OTHER_ATTACK, 3, {24, 26}},
    {ORB_FLURRY, "Flail", "Attack becomes Twice, then Flurry", OTHER_ATTACK, 3, {25, 27}, 10},
    {ORB_SHELTER, "Shelter", "May take a blow for a friend", PERCENTAGE, 5, by_level(COVER, 20), 6},
    {17, "Far Lore", "The world takes note of its wearer", FLAG, 1, {12}},
    {18, "Seesaw", "Swaps max HP and max MP", FLAG, 2, {0x62}},
    {ORB_DUET, "Duet", "Magic becomes Duet", UPGRADE, 2, {21}},
    {ORB_CHORUS, "Chorus", "Summon becomes Chorus", UPGRADE, 2, {22}},
    {ORB_RUMMAGE, "Deep Pocket", "Item becomes Delve", UPGRADE, 2, {23}},

    {ORB_WIDE, "Wide", "Linked spells can take a whole side", COUNTED_SUPPORT, 5, {0x51}},
    {ORB_RETORT, "Retort", "Answers with the linked command", SUPPORT, 5, by_level(0x54, 20)},
    {ORB_ANSWER, "Answer", "Answers with the linked magic", SUPPORT, 5, by_level(0x55, 20)},
    {ORB_FERVOUR, "Fervour", "Linked magic is stronger and dearer", SUPPORT, 5, {0x58}},
    {ORB_SIPHON, "Siphon", "Linked attacks win back MP", SUPPORT, 2, {0x59}},
    {ORB_LEECH, "Leech", "Linked attacks win back HP", SUPPORT, 2, {0x5A}},
    {ORB_TEMPER, "Temper", "Lends the linked element to gear", SUPPORT, 4, {0x5E}},
    {ORB_TAINT, "Taint", "Lends the linked ailment to gear", SUPPORT, 2, {0x5F}},
    {ORB_HEAD_START, "Head Start", "May open with what is linked", SUPPORT, 5, by_level(0x56, 20)},
    {ORB_LAST_WORD, "Last Word", "Uses what is linked on falling", COUNTED_SUPPORT, 5, by_level(0x57, 1)},
    {ORB_FOLLOW_UP, "Follow-Up", "A blow follows what is linked", SUPPORT, 2, {0x5C}},
    {ORB_LIGHT_FINGERS, "Sticky Hand", "What is linked also pilfers", SUPPORT, 2, {0x5D}},
    {ORB_HAIL, "Hail", "Linked magic is cast four times", COUNTED_SUPPORT, 5, {0x63}},

    {ORB_PILFER, "Jackdaw", "Gives Pilfer, then Filch", COMMAND, 3, {5, 17}, 10},
    {ORB_STUDY, "Spyglass", "Gives Study", COMMAND, 2, {6}},
    {ORB_HURL, "Good Arm", "Gives Hurl, then Strew", COMMAND, 3, {8, 7}, 6},
    {ORB_WHITTLE, "Penknife", "Gives Pare", COMMAND, 2, {9}},
    {ORB_GAMBLE, "Long Odds", "Gives Risk", COMMAND, 2, {10}, 7},
    {ORB_COAX, "Sugar Lump", "Gives Coax", COMMAND, 2, {11}},
    {ORB_ECHO, "Starling", "Gives Echo", COMMAND, 2, {12}},
    {ORB_LESSONS, "Lessons", "Learns the skills that foes use", SKILLS, 1, {}},
    {ORB_ALL_COMMANDS, "All Trades", "Gives seven commands", ALL_COMMANDS, 1, {}},

    {ORB_HEARTH, "Hearth", "Holds the spells of fire", MAGIC, 4, {27, 28, 29}, 11, FIRE},
    {ORB_WINTER, "Winter", "Holds the spells of frost", MAGIC, 4, {30, 31, 32}, 11, FROST},
    {ORB_QUARRY, "Quarry", "Holds the spells of earth", MAGIC, 4, {36, 37, 38}, 11, EARTH},
    {ORB_THUNDER, "Thunder", "Holds the spells of lightning", MAGIC, 4, {33, 34, 35}, 11, LIGHTNING},
    {ORB_SPRING, "Spring", "Holds the spells that heal", MAGIC, 5, {0, 1, 2, 51}, 11, HEALING},
    {ORB_DAWN, "Dawn", "Holds the spells that revive", MAGIC, 3, {7, 8}, 1, SUNLIGHT},
    {ORB_HOURS, "Hours", "Holds the spells of time", MAGIC, 4, {19, 20, 21}, 1, 0, SLUGGISH},
    {56, "Marsh", "Holds the spells of venom", MAGIC, 4, {39, 40, 41}, 11, POISON, VENOM},
    {ORB_ALL_MAGIC, "All Spells", "Holds every spell", ALL_MAGIC, 1, {}},

    {ORB_FIRST_SUMMON, "Dashfowl", "Calls the Dashfowl", SUMMON, 5, {56}, 12, WIND},
    {ORB_FIRST_SUMMON + 1, "Snow Wife", "Calls the Snow Wife", SUMMON, 5, {57}, 13, FROST},
    {ORB_ALL_SUMMONS, "All Helpers", "Calls any helper, as often as asked", ALL_SUMMONS, 1, {}},
};

Orb orb_of(const OrbRow& row) {
    constexpr int AP_HUNDREDS[] = {1, 4, 10, 20};
    Orb orb = {.stat_row = row.stat_row,
               .statuses = row.statuses,
               .element = row.element ? std::countr_zero(unsigned(row.element)) : NONE,
               .kind = row.kind};
    std::copy_n(AP_HUNDREDS, row.levels - 1, orb.ap_levels.begin());
    std::ranges::copy(row.data, orb.data.begin());
    return orb;
}

}  // namespace

std::vector<int> orb_ids() {
    std::vector<int> ids;
    for (const OrbRow& row : ORB_LIST) ids.push_back(row.id);
    return ids;
}

void add_orbs(Kernel& kernel) {
    for (const OrbRow& row : ORB_LIST) {
        describe(kernel, ORBS, row.id, row.name, row.description);
        kernel.orbs[row.id] = orb_of(row);
    }
}

}  // namespace sample
