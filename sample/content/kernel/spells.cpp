// Spells, summons and enemy skills. Each shows the effect program of its place in its table.
#include "sample/content/battle/battlefield.h"
#include "sample/content/kernel/deeds.h"
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {
using namespace deeds;

struct Art {
    const char *name, *description;
    int mp_cost;
    Deed deed;
};

constexpr int FRIENDS = FRIEND | OR_ALL, FOES = FOE | OR_ALL;

// The name of a spell that can take a whole side leaves room for the list's marker.
constexpr Art SPELLS[] = {
    // 0: restoring
    {"Mend", "Closes wounds", 5, healing(FRIENDS, RESTORING, 5)},
    {"Knit", "Closes deep wounds", 12, healing(FRIENDS, RESTORING, 30)},
    {"Renew", "Closes the worst of wounds", 24, healing(FRIENDS, RESTORING, 80)},
    {"Purge", "Draws out venom", 3, curing(FRIENDS, VENOM)},
    {"Soothe", "Cures most ailments", 10, curing(FRIENDS, AILMENTS)},
    {"Steady", "Keeps a friend just as they are", 20, granting(FRIEND, STEADFAST)},
    {"Thrive", "Wounds close by themselves", 14, granting(FRIENDS, MENDING)},
    {"Rouse", "Brings a fallen friend round", 16, reviving(FRIENDS, 8)},
    {"Recall", "Brings a fallen friend back whole", 30, reviving(FRIENDS, 32)},
    // 9: meddling
    {"Shrink", "Makes small, or big again", 6, deed(FOES).toggles(SMALL, 72)},
    {"Croak", "Turns into a frog, or back", 8, deed(FOES).toggles(FROG, 72)},
    {"Lull", "Sends to sleep", 5, deed(FOES).inflicts(DROWSY, 80)},
    {"Addle", "Mixes up friend and foe", 9, deed(FOES).inflicts(MUDDLED, 72)},
    {"Hush", "Seals off all magic", 8, deed(FOES).inflicts(HUSHED, 80)},
    {"Rile", "Drives into a frenzy", 10, deed(FOES).inflicts(FRENZY, 80)},
    {"Brace", "Halves the harm of blows", 8, granting(FRIENDS, BLOW_GUARD)},
    {"Veil", "Halves the harm of spells", 10, granting(FRIENDS, SPELL_GUARD)},
    {"Mirror", "Throws spells back", 14, granting(FRIENDS, MIRROR)},
    {"Hedge", "Halves all harm", 22, granting(FRIENDS, BLOW_GUARD | SPELL_GUARD)},
    {"Hasten", "Time runs twice as fast", 9, granting(FRIENDS, QUICK)},
    {"Dawdle", "Time runs half as fast", 9, deed(FOES).inflicts(SLUGGISH, 100)},
    {"Halt", "Stops a foe's clock", 15, deed(FOES).inflicts(HALTED, 72)},
    {"Breach", "Breaks all wards", 6, deed(FOES).removes(GUARDS)},
    {"Undo", "Takes away every blessing", 10,
     deed(FOES).removes(GUARDS | QUICK | SLUGGISH | HALTED | MENDING | DEATHLESS | STEADFAST).with(PAST_ALL_GUARDS)},
    {"Knell", "May fell a foe outright", 18, deed(FOES).inflicts(FALLEN, 48)},
    {"Flit", "Whisks the party out of battle", 8, deed(ALL_FRIENDS, FOR_CERTAIN).adding(ENDS_THE_BATTLE)},
    {"Engulf", "A whirlpool that leaves no spoils", 30, deed(ALL_FOES).inflicts(FALLEN, 72).adding(DRIVES_OFF)},
    // 27: attacking
    {"Kindle", "Sets a foe alight", 4, spell(FOES, 8).of(FIRE)},
    {"Blaze", "A pillar of fire", 11, spell(FOES, 20).of(FIRE)},
    {"Pyre", "A great burst of fire", 24, spell(FOES, 64).of(FIRE)},
    {"Rime", "Coats a foe in frost", 4, spell(FOES, 8).of(FROST)},
    {"Sleet", "A burst of ice", 11, spell(FOES, 20).of(FROST)},
    {"Floe", "Shuts in a crystal, and breaks it", 24, spell(FOES, 64).of(FROST)},
    {"Spark", "A small bolt from the sky", 4, spell(FOES, 8).of(LIGHTNING)},
    {"Levin", "A bolt from the sky", 11, spell(FOES, 20).of(LIGHTNING)},
    {"Storm", "Lightning that splits the ground", 24, spell(FOES, 64).of(LIGHTNING)},
    {"Spur", "A spike from the ground", 5, spell(FOES, 11).of(EARTH)},
    {"Heave", "A rock bursts underfoot", 13, spell(FOES, 24).of(EARTH)},
    {"Crag", "A crag shoots up and shatters", 27, spell(FOES, 70).of(EARTH)},
    {"Fume", "A whiff of marsh gas", 6, spell(FOES, 10).of(POISON).inflicts(VENOM, 48)},
    {"Reek", "A cloud of marsh gas", 14, spell(FOES, 21).of(POISON).inflicts(VENOM, 60)},
    {"Blight", "A seething mass of venom", 28, spell(FOES, 68).of(POISON).inflicts(VENOM, 72)},
    {"Burden", "Takes a quarter of the HP", 8, deed(FOES, SHARE_OF_CURRENT, 8).of(WEIGHT)},
    {"Crush", "Takes half of the HP", 16, deed(FOES, SHARE_OF_CURRENT, 16).of(WEIGHT)},
    {"Abyss", "Takes three quarters of the HP", 26, deed(FOES, SHARE_OF_CURRENT, 24).of(WEIGHT)},
    // 45: the great ones
    {"Starshot", "A falling star", 22, spell(FOE, 80)},
    {"Starhail", "Four falling stars", 30, spell(ALL_FOES | AT_RANDOM, 30).adding(RANDOM_HITS, 4)},
    {"Icebind", "Cold that may stop the clock", 26, spell(FOE, 95).of(FROST).inflicts(HALTED, 68)},
    {"Cairn", "Stones that may turn to stone", 27, spell(FOE, 100).of(EARTH).inflicts(STONE, 32)},
    {"Twister", "A wind that may muddle a foe", 28, spell(FOE, 105).of(WIND).inflicts(MUDDLED, 32)},
    {"Noonday", "All the heat of noon at once", 29, spell(FOE, 115).of(FIRE)},
    {"Hale", "Restores all HP", 28, healing(FRIEND, SHARE_OF_MAXIMUM, 32)},
    {"Daybreak", "A light that nothing withstands", 30, spell(ALL_FOES, 105).of(SUNLIGHT)},
    {"Cocoon", "Wards off the elements", 30, granting(FRIEND, WARDED)},
};
constexpr int SPELL_GROUP_STARTS[] = {0, 27, 9, 45};  // as the menu's setting knows them

// Cast by whoever's countdown has run out.
constexpr int SPELL_OF_THE_DOOMED = 54, PROGRAM_OF_KNELL = 24;

struct Summon {
    Art art;
    const char* attack;
};
constexpr Summon SUMMONS[] = {
    {{"Dashfowl", "Bowls the foes over", 8, spell(ALL_FOES, 16).inflicts(HALTED, 40).adding(SOMETIMES_ABILITY_96, 64)},
     "Headlong"},
    {{"Snow Wife", "Buries the foes in ice", 12, spell(ALL_FOES, 24).of(FROST)}, "Long Winter"},
    {{"Cinderjack", "Dives on the foes in flames", 13, spell(ALL_FOES, 27).of(FIRE)}, "Bonfire Leap"},
    {{"Old Rumble", "Throws lightning from a rock", 14, spell(ALL_FOES, 30).of(LIGHTNING)}, "Eight Bolts"},
    {{"Delver", "Tips the ground over", 15, spell(ALL_FOES, 33).of(EARTH)}, "Turn the Sod"},
    {{"Grey Rider", "Cuts the foes in two", 22, deed(ALL_FOES).inflicts(FALLEN, 92).adding(OR_ELSE_ABILITY_97)},
     "Clean Cut"},
    {{"Tide Worm", "Brings the sea along", 20, spell(ALL_FOES, 75).of(WATER)}, "Spring Tide"},
    {{"Cloud Drake", "Breathes from on high", 22, spell(ALL_FOES, 65).with(PAST_DEFENCE)}, "Sky Breath"},
    {{"Three Horns", "Frost, fire and lightning", 23, spell(ALL_FOES, 100).of(FIRE | FROST | LIGHTNING)},
     "Rough Weather"},
    {{"Iron Hall", "Scorches the field with light", 24, spell(ALL_FOES, 120).of(SUNLIGHT)}, "Beacon Fire"},
    {{"Emberwing", "Burns foes and raises friends", 28, spell(ALL_FOES, 60).of(FIRE).adding(RAISES_THE_FALLEN)},
     "New Morning"},
    {{"High Drake", "Lifts the foes into the clouds", 26, spell(ALL_FOES, 80).with(PAST_DEFENCE)}, "Long Drop"},
    {{"Ash Cook", "Serves up every ailment", 25,
      spell(ALL_FOES, 90).inflicts(DROWSY | VENOM | MUDDLED | HUSHED | SLUGGISH | NUMB, 100)},
     "Bitter Broth"},
    {{"Gale Glutton", "Blows the foes off the earth", 27, deed(ALL_FOES).inflicts(FALLEN).adding(LEAVES_NO_SPOILS)},
     "Topsy-Turvy"},
    {{"Star Drake", "Fires from beyond the sky", 29, spell(ALL_FOES, 120).with(PAST_DEFENCE)}, "Far Ray"},
    {{"The Thirteen", "Each of them strikes once", 30, spell(ALL_FOES, 30).adding(RANDOM_HITS, 13)}, "Baker's Dozen"},
};
constexpr int SUMMON_ATTACK_TEXTS = 17;

// None is bound to a side, so that a teacher can aim them all at a pupil.
constexpr int SIDE = 0x04;
constexpr Art SKILLS[] = {
    {"Pond Song", "A tune that makes frogs", 5, deed(FOE).toggles(FROG, 72)},
    {"Slow Match", "Strikes whoever's level is even", 10, deed(FOE | SIDE, MAGICAL_BY_LEVEL, 60).hitting(2)},
    {"Tinker's Tap", "Knocks out MP, and keeps them", 3, deed(FOE, TWENTY_TIMES, 1).with(ON_MP | DRAINING)},
    {"Fair Breeze", "Heals as much as the user has", 17, healing(FRIEND | SIDE, OWN_HP, 1).removes(AILMENTS)},
    {"Stout Stand", "Raises both defences", 12, deed(FRIEND).adding(DEFENCES_BY, 150)},
    {"Kind Word", "Heals and raises anybody", 25,
     healing(FRIEND, FULL_RECOVERY, 1).removes(FALLEN | AILMENTS).adding(ALSO_THE_FALLEN)},
    {"Four Tokens", "Nothing can fell outright", 3, granting(FRIEND, DEATHLESS)},
    {"Heat Haze", "A shimmer that scorches", 10, spell(FOE, 14).of(FIRE)},
    {"Oven Breath", "Flames over a whole side", 16, spell(FOE | SIDE, 30).of(FIRE).with(PAST_DEFENCE)},
    {"Wisp Chase", "Takes half of the HP", 16, deed(FOE, SHARE_OF_CURRENT, 16).of(WEIGHT)},
    {"Hornet Lights", "Eight bolts for every foe", 8, spell(FOE | SIDE, 11)},
    {"Foul Air", "Brings on many ailments", 28, deed(FOE | SIDE).inflicts(DROWSY | VENOM | HUSHED | SMALL, 80)},
    {"Dust Devil", "Whirling motes that bite", 18, spell(FOE | SIDE, 54).of(WIND)},
    {"Bubble Bath", "Water over a whole side", 17, spell(FOE | SIDE, 52).of(WATER)},
    {"Twin Globes", "Lightning over a whole side", 12, spell(FOE | SIDE, 34).of(LIGHTNING)},
    {"Marsh Lights", "Drifting lights that dazzle", 14, spell(FOE | SIDE, 20).inflicts(DAZZLED, 80)},
    {"Dead Weight", "Does what the user has suffered", 3, deed(FOE, OWN_WOUNDS, 1)},
    {"Fisticuffs", "Hardest on the user's own level", 0, blow(FOE, 12).adding(HARD_ON_EQUALS)},
    {"Hare's Hop", "Counts the times you ran away", 3, deed(FOE, TIMES_RUN_AWAY, 1)},
    {"Ill Omen", "Fells at every third level", 22, deed(FOE | SIDE, MAGICAL_BY_LEVEL).hitting(3).inflicts(FALLEN)},
    {"Imp's Count", "A fall, when the count runs out", 10, deed(FOE).inflicts(DOOMED)},
    {"Imp's Wheel", "Fells somebody, anybody", 6, deed(EVERYONE | AT_RANDOM).inflicts(FALLEN)},
    {"White Night", "A blast of darkened light", 28, spell(FOE, 125)},
    {"Skyfall", "Brings the stars down", 30, spell(FOE | SIDE, 100).with(PAST_DEFENCE)},
};

// Those whose show reaches high above the target.
constexpr std::string_view TALL_ARTS[] = {
    "Rouse",   "Recall", "Addle",        "Floe",      "Crag",       "Starshot", "Starhail",   "Icebind",
    "Twister", "Hale",   "Tinker's Tap", "Kind Word", "Hare's Hop", "Knell",    "Last Knell", "Imp's Count"};

void add_art(Kernel& kernel, int id, int program, const Art& art) {
    bool at_many = (art.deed.effect.targets & OR_ALL) == SIDE;
    describe(kernel, ATTACKS, id, art.name, art.description);
    kernel.attacks[id] = attack_of(art.deed, program, at_many ? CAMERA_SPELL_ON_ALL : CAMERA_SPELL_ON_ONE, art.mp_cost);
    kernel.attacks[id].camera_for_several = CAMERA_SPELL_ON_ALL;
    if (std::ranges::count(TALL_ARTS, art.name) > 0)
        kernel.attacks[id].camera = kernel.attacks[id].camera_for_several = CAMERA_TALL_SPELL;
    if ((art.deed.effect.targets & EVERYONE) == EVERYONE)
        kernel.attacks[id].camera = kernel.attacks[id].camera_for_several = CAMERA_WHOLE_FIELD;
}

uint8_t place_in_the_menu(int spell) {
    int group = 0;
    for (int other = 0; other < std::ssize(SPELL_GROUP_STARTS); other++)
        if (SPELL_GROUP_STARTS[other] <= spell && SPELL_GROUP_STARTS[other] > SPELL_GROUP_STARTS[group]) group = other;
    return group << 5 | (spell - SPELL_GROUP_STARTS[group]);
}

// What gets past a mirror is what could break it, and what takes a whole side or no one in particular.
Art reflected_if_aimed(Art art) {
    const Effect& effect = art.deed.effect;
    bool breaks_mirror = effect.statuses & MIRROR;
    if (!breaks_mirror && !(effect.targets & ONLY)) art.deed = art.deed.with(REFLECTED);
    return art;
}

}  // namespace

void add_spells(Kernel& kernel) {
    for (int spell = 0; spell < std::ssize(SPELLS); spell++) {
        add_art(kernel, spell, spell, reflected_if_aimed(SPELLS[spell]));
        kernel.magic_layout[spell] = place_in_the_menu(spell);
    }
    add_art(kernel, SPELL_OF_THE_DOOMED, PROGRAM_OF_KNELL,
            {"Last Knell", "", 0, deed(SELF, FOR_CERTAIN).inflicts(FALLEN)});

    for (int summon = 0; summon < std::ssize(SUMMONS); summon++) {
        add_art(kernel, FIRST_SUMMON_ATTACK + summon, summon, SUMMONS[summon].art);
        add_text(kernel, SUMMON_ATTACK_TEXTS, summon, SUMMONS[summon].attack);
    }
    add_art(kernel, FIRST_ABILITY, 16, {"Plump Fowl", "", 0, spell(ALL_FOES, 20)});
    add_art(kernel, FIRST_ABILITY + 1, 17, {"Sky Spear", "", 0, spell(FOE | ONLY, 78)});

    for (int skill = 0; skill < std::ssize(SKILLS); skill++)
        add_art(kernel, FIRST_SKILL_ATTACK + skill, skill, SKILLS[skill]);
}

}  // namespace sample
