// The mummers, who play the enemy attacks' effect programs one after the other, for 20 HP a blow.
#include <algorithm>

#include "sample/content/battle/enemies.h"
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {
using namespace deeds;

constexpr int PROGRAMS_OF_A_MUMMER = 16;

// By program. Those without a name need a stage or a cast of their own.
constexpr const char* NAMES[] = {
    // 0
    "Spit", "Splinters", "Nip", "Cuff", "Glare", "Hiss", "Lash", "Prod", "Snarl", "Sting", "Shards", "Kick", "Peck",
    "Claw", "Butt", "Swipe",
    // 16
    "Shriek", "Thump", "Bloom", "Pinch", "Scratch", "Shove", "Trip", "Leech Light", "Whip", "Jab", "Stare", "Rattle",
    "Clout", "Corkscrew", "Scorch", "Wallop",
    // 32
    "Tweak", "Crockery", "Snap", "Buffet", "Clatter", "Drub", "Fillip", "Gnash", "Hack", "Singe", "Dome Shot",
    "Ball Lightning", "Jolt", "Flare Up", "Spade Card", "Heart Card",
    // 48
    "Club Card", "Coin Card", "Moon Card", "Two Spades", "Well Card", "Two Clubs", "Dice Card", "Sun Card", "Lunge",
    "Dribble", "Chaff", "Maul", "Nudge", "Pelt", "Rake", "Slap",
    // 64
    "Smite", "Moth Light", "Grit", "Swat", "Auger", "Blue Comet", "Exhaust", "Hot Breath", "Flood Tide", "Ebb Tide",
    "Water Jet", "Thrash", "Cinders", "Tussle", "Conk", "Twinge",
    // 80
    "Whack", "Fountain", "Geyser", "Wrench", "Yank", "Bash", "Chop", "Stone Stare", "Drizzle", "Downpour", "Dig",
    "Elbow", "Flick", "Gouge", "Hurtle", "Potsherds",
    // 96
    "Blue Breath", "Long Breath", "Toadstool", "Jostle", "Knuckle", "Great Dome", "Larrup", "Whirligig", "Mangle",
    "Twin Rockets", "Eight Domes", "Rocket", "Sawdust", "Ember Comet", "Rose Comet", "Pink Powder",
    // 112
    "Sand Ribbon", "Pummel", "Glitter", "Ram", "Scuff", "Field Blast", "Sock", "Stomp", "Three Cuts", "Tackle",
    "Thwack", "Trounce", "Clump", "Strafe", "Search Beams", "Flying Shield",
    // 128
    "Two Shields", "Flying Fist", "Two Fists", "Ash Breath", "Blue Tune", "Ground Spike", "Rock Burst", "Rock Spout",
    "Sky Bolt", "Green Tune", "Forge Breath", "Kiln Breath", "Fan of Beams", "Great Comet", "Long Ray", nullptr,
    // 144
    "Bright Guest", "Spray", "Cast Stone", nullptr, "Tinsel", nullptr, nullptr, nullptr, "Orb Shower", "Flat Beam",
    "Upheaval", "Big Shot", "Amber Beam", "Trapdoor"};

// Whom it pulls in is not seen again, so it takes a member out of the bout, and comes last in its mummer's part.
constexpr int WELL_CARD = 52;

// These are made for a whole side.
constexpr int AT_ALL[] = {18,  23,  65,  71,  72,  73,  96,  97,  98,  106, 112, 117,
                          125, 131, 132, 137, 138, 139, 140, 141, 142, 152, 154, 155};

// From and to: those whose shows make no sound, so that the blow has to.
constexpr std::pair<int, int> SILENT[] = {{0, 29},    {31, 40},   {44, 44},   {56, 68},   {75, 86},   {88, 91},
                                          {93, 93},   {95, 95},   {98, 100},  {102, 104}, {108, 108}, {113, 113},
                                          {115, 116}, {118, 119}, {121, 124}, {145, 145}, {157, 157}};

// He buries the pair, raises it, and strikes a blow himself. Under the ground it takes no part, and if he falls
// meanwhile it stays there. The shows move both, so they end when one has fallen. That may happen below, and the fallen
// are not to be targets again.
AiScript buries_and_raises(const Enemy& caller) {
    enum { DIG_DOWN, BURST_FORTH, STRIKE, STEPS };
    constexpr int ROOTS_ROWS = 0x60;
    constexpr AiVariable LIVING = {AI_WORD, 0}, STEP = ai_local(2), HAS_FALLEN = ai_status(std::countr_zero(FALLEN));
    const auto take_part = [&](bool on) {
        return AiScript()
            .set(LIVING, equal(among(ROOTS_ROWS, HAS_FALLEN), 0))
            .set_for(LIVING, AI_TARGETABLE, on)
            .set_for(LIVING, AI_TAKES_TURNS, on);
    };
    const AiScript dig =
        AiScript().when(equal(AI_FRIENDS & ROOTS_ROWS, ROOTS_ROWS),
                        uses(caller, DIG_DOWN, AI_SELF).then(take_part(false)), AiScript().set(STEP, STRIKE));
    return AiScript()
        .when(equal(STEP, DIG_DOWN), dig)
        .when(equal(STEP, BURST_FORTH), uses(caller, BURST_FORTH, AI_SELF).then(take_part(true)))
        .when(equal(STEP, STRIKE), uses(caller, STRIKE, any_of(AI_FOES)))
        .set(STEP, (STEP + 1) % STEPS);
}

}  // namespace

Creature mummer(int number) {
    constexpr const char* PARTS[MUMMER_COUNT] = {"Herald", "Knight", "Doctor", "Gamester", "Dragon",
                                                 "Giant",  "Gunner", "Fool",   "Piper",    "King"};
    Enemy it = {.id = FIRST_MUMMER + number, .name = std::string("Mummer ") + PARTS[number], .level = 5, .hp = 2000};
    it.dexterity = 120;
    it.exp = it.ap = it.money = 5;

    int first = number * PROGRAMS_OF_A_MUMMER, end = std::min<int>(first + PROGRAMS_OF_A_MUMMER, std::size(NAMES));
    for (int program = first; program < end; program++) {
        if (!NAMES[program] || program == WELL_CARD) continue;
        const int targets = std::ranges::count(AT_ALL, program) ? ALL_FOES : FOE;
        add_show(it, NAMES[program], deed(targets, TWENTY_TIMES, 1), program);
        if (std::ranges::any_of(SILENT, [=](auto row) { return program >= row.first && program <= row.second; }))
            it.attacks.back().attack.impact_presentation = SOUND_THUMP;
    }
    if (WELL_CARD >= first && WELL_CARD < end)
        add_show(it, NAMES[WELL_CARD], deed(FOE).inflicts(FALLEN).adding(SWALLOWS_A_MEMBER), WELL_CARD);
    it.mind = {{AI_TURN, uses_all_in_turn(it)}};
    if (it.id == PAGEANT_KING) return {it};
    return {it, NONE, number % int(std::size(CHARACTER_NAMES)), 70.0f + 25 * number};
}

std::vector<Creature> great_players() {
    const auto player = [](int id, const char* name, int hp) {
        return Enemy{.id = id, .name = name, .level = 5, .hp = hp, .strength = 10, .dexterity = 120, .exp = 5, .ap = 5};
    };
    // These two have their great attack once, and only strike from then on.
    const auto with_one_show = [](Enemy it, const char* show, const Deed& does, int program, const char* its_blow) {
        constexpr AiVariable HAS_SHOWN = ai_local(0);
        add_show(it, show, does, program);
        add_blow(it, its_blow, blow(FOE, 16));
        it.mind = {{AI_TURN, AiScript().when(equal(HAS_SHOWN, 0), uses(it, 0, AI_FOES).set(HAS_SHOWN, 1),
                                             uses(it, 1, any_of(AI_FOES)))}};
        return it;
    };
    const Enemy stargazer = with_one_show(player(STARGAZER, "Stargazer", 600), "Swelling Sun",
                                          deed(ALL_FOES, SHARE_OF_CURRENT, 16), 143, "Rap");
    const Enemy moth = with_one_show(player(SAND_MOTH, "Sand Moth", 600), "Sand Pit",
                                     deed(FOE, TWENTY_TIMES, 1).adding(SWALLOWS_A_MEMBER), 149, "Flutter");

    Enemy caller = player(ROOT_CALLER, "Root Caller", 600), root = player(GIANT_ROOT, "Root", 600);
    add_show(caller, "Dig Down", deed(SELF, STATUS_ONLY, 0), 151);
    add_show(caller, "Burst Forth", deed(SELF, STATUS_ONLY, 0), 150);
    add_blow(caller, "Clout", blow(FOE, 16));
    caller.mind = {{AI_TURN, buries_and_raises(caller)}};
    caller.proof_against = root.proof_against = COAXED | FRENZY;  // or the pair would act, or be aimed at, down there
    add_blow(root, "Lash", blow(FOE, 16));
    return {{stargazer, NONE, WICK, 200}, {moth, DUSKMOTH, NONE, 170}, {caller, NONE, ODILE, 110}, {root}};
}

}  // namespace sample
