// The nine characters. Each has a grade for every stat; the grade picks a growth curve, and the curve gives the values
// that the character begins with.
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {

constexpr int GRADES = 5;
enum FirstCurve { STAT_CURVES = 0, HP_CURVES = GRADES, MP_CURVES = 2 * GRADES, EXP_CURVE = 3 * GRADES };

struct Profile {
    int level;
    std::array<int, 6> stats;  // attack, defence, magic attack, magic defence, speed, luck
    int hp, mp;
};

constexpr Profile PROFILES[] = {
    {6, {3, 3, 3, 2, 2, 2}, 3, 2},  // Maren
    {6, {4, 4, 0, 1, 1, 2}, 4, 0},  // Tobrik
    {5, {2, 1, 3, 3, 4, 2}, 1, 3},  // Ilsa
    {7, {2, 2, 3, 2, 3, 1}, 2, 3},  // Corvin
    {4, {1, 1, 2, 2, 4, 4}, 1, 2},  // Pell
    {7, {0, 1, 4, 4, 2, 2}, 0, 4},  // Odile
    {8, {4, 3, 1, 1, 1, 3}, 4, 1},  // Hollis
    {6, {3, 2, 2, 2, 3, 2}, 2, 2},  // Junia
    {5, {1, 2, 4, 3, 2, 3}, 2, 4},  // Wick
};

// Maren's are the story's. Among them, the six who are not in it have all that orbs can give, for the yard. Each
// support works on the orb that it shares a pair of slots with.
struct Outfit {
    CharacterId character;
    std::vector<uint32_t> orbs;
};
const Outfit OUTFITS[] = {
    {MAREN, {ORB_HEARTH, ORB_SPRING}},
    {CORVIN, {ORB_ALL_SUMMONS, ORB_LEECH, mastered(ORB_LESSONS), ORB_FLURRY, ORB_HEARTH, ORB_HAIL}},
    {PELL, {ORB_ALL_COMMANDS, ORB_HURL, mastered(ORB_FLURRY), ORB_LONG_ARM}},
    {ODILE, {ORB_ALL_MAGIC, ORB_WIDE, mastered(ORB_BREADTH), mastered(ORB_DEEP_WELL)}},
    {HOLLIS, {ORB_GAMBLE, ORB_RETORT, mastered(ORB_PILFER), mastered(ORB_SWEEP), mastered(ORB_SHELTER), ORB_RIPOSTE}},
    {JUNIA, {ORB_WINTER, ORB_ANSWER, ORB_HOURS, ORB_HEAD_START, ORB_DAWN, ORB_LAST_WORD, ORB_RUMMAGE, ORB_STUDY}},
    {WICK, {ORB_ALL_MAGIC, ORB_FERVOUR, ORB_ALL_SUMMONS, ORB_SIPHON, ORB_DUET, ORB_CHORUS, mastered(ORB_DEEP_WELL)}},
};

void add_curves(Kernel& kernel) {
    for (int grade = 0; grade < GRADES; grade++) {
        kernel.curves[STAT_CURVES + grade] = {60 + 6 * grade, 8 + 2 * grade};
        kernel.curves[HP_CURVES + grade] = {26 + 3 * grade, 3};
        kernel.curves[MP_CURVES + grade] = {40 + 8 * grade, 8 + grade};
    }
    kernel.curves[EXP_CURVE] = {68};
    kernel.stat_gains = {0, 0, 0, 0, 1, 1, 1, 2, 2, 2, 3, 3};
    kernel.hp_gains = {50, 60, 70, 80, 90, 100, 100, 110, 120, 130, 140, 150};
    kernel.mp_gains = kernel.hp_gains;
}

int exp_to_leave(int level, const Kernel& kernel) {
    int exp = 0;
    for (int step = 1; step <= level; step++) exp += kernel.curves[EXP_CURVE].gradient * step * step / 10;
    return exp;
}

void add_character(Kernel& kernel, int id) {
    const Profile& profile = PROFILES[id];
    Growth& growth = kernel.growth[id];
    Character& character = kernel.new_game.characters[id];
    character.name = CHARACTER_NAMES[id];
    character.level = profile.level;
    character.weapon = FIRST_WEAPON_OF[id];

    for (size_t stat = 0; stat < profile.stats.size(); stat++) {
        growth.curves[stat] = STAT_CURVES + profile.stats[stat];
        Curve curve = kernel.curves[growth.curves[stat]];
        character.stats[stat] = curve.gradient * profile.level / 100 + curve.base;
    }
    Curve hp = kernel.curves[growth.curves[6] = HP_CURVES + profile.hp];
    Curve mp = kernel.curves[growth.curves[7] = MP_CURVES + profile.mp];
    growth.curves[8] = EXP_CURVE;
    character.hp = hp.gradient * profile.level + hp.base * 40;
    character.mp = mp.gradient * profile.level / 10 + mp.base * 2;
    character.exp = exp_to_leave(profile.level - 1, kernel);
    character.exp_to_next = exp_to_leave(profile.level, kernel) - character.exp;
}

}  // namespace

void add_party(Kernel& kernel) {
    add_curves(kernel);
    for (int id = MAREN; id <= WICK; id++) add_character(kernel, id);

    NewGame& game = kernel.new_game;
    for (const Outfit& outfit : OUTFITS) game.characters[outfit.character].weapon_orbs = outfit.orbs;
    game.party = {MAREN, TOBRIK, ILSA};
    game.items = {{ITEM_SALVE, 5},
                  {ITEM_DEWDROP, 2},
                  {ITEM_WAKEROOT, 1},
                  {FIRST_ARMOUR + ARMOUR_SCALE, 1},
                  {FIRST_ACCESSORY + ACCESSORY_KNOT, 1}};
    game.orbs = {ORB_WINTER};
    game.money = 250;
}

}  // namespace sample
