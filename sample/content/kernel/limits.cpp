// Who has which limit, and what it is called. What a limit does is in the program (src/party/limits.cpp), but for the
// abilities that some of them lead to.
#include "sample/content/battle/battlefield.h"
#include "sample/content/kernel/deeds.h"
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {
using namespace deeds;

struct Technique {
    const char *name, *description;
};

struct Repertoire {
    CharacterId character;
    int first_id;
    std::vector<int> slots;  // three to a limit level
    std::vector<Technique> techniques;
};

const std::vector<int> SEVEN = {0, 1, 3, 4, 6, 7, 9};

const Repertoire REPERTOIRES[] = {
    {MAREN,
     0,
     SEVEN,
     {{"Last Light", "One blow with all that is left"},
      {"Ferry Mark", "Three strokes that may numb"},
      {"Skimming Stone", "Hits one foe, then the others"},
      {"High Water", "One long and heavy swing"},
      {"Harbour Fires", "Four fireballs"},
      {"Waterspout", "Lifts all foes, and drops them"},
      {"Long Crossing", "Fifteen strikes"}}},
    {TOBRIK,
     7,
     SEVEN,
     {{"Forge Ball", "A slowly gathered shot"},
      {"Flour Blast", "A bang that hushes a foe"},
      {"Mill Wheel", "Grinds all foes"},
      {"Send Packing", "Knocks a foe off its stride"},
      {"Dead Reckoning", "A ray for every foe"},
      {"Hailstones", "Eighteen shots"},
      {"Millrace", "A ray that sweeps ten times"}}},
    {CORVIN,
     14,
     SEVEN,
     {{"Kind Letter", "Restores half of everyone's HP"},
      {"Full Stop", "Halts and hushes all foes"},
      {"Clean Page", "Cures the party's ailments"},
      {"Three Strokes", "Lightning that numbs all foes"},
      {"Stirring Tale", "Fills the others' limit gauges"},
      {"Happy Ending", "Restores and raises everybody"},
      {"Soft Rain", "Heals all, and keeps all harm off"}}},
    {ILSA,
     21,
     SEVEN,
     {{"Quick Hands", "A rattle of knocks"},
      {"Cartwheel", "Two sweeping kicks"},
      {"Low Sweep", "Takes the legs away"},
      {"Throw Down", "Slams a foe to the ground"},
      {"Wellspring", "A spout from below"},
      {"Stooping Hawk", "A dive from on high"},
      {"Break of Day", "The ground itself erupts"}}},
    {PELL,
     28,
     SEVEN,
     {{"Gravel Ring", "A blow that scatters stones"},
      {"Grass Snake", "Calls up a serpent"},
      {"Glasshouse", "A dome that bursts"},
      {"Firecracker", "A bang among all foes"},
      {"Swallow Flight", "Six swoops"},
      {"Dust-Up", "Eight blows in a brawl"},
      {"Rocket Night", "Eighteen rockets"}}},
    {ODILE,
     35,
     SEVEN,
     {{"Blue Ribbons", "A dash through one foe"},
      {"Quick March", "Hastens the party"},
      {"Red Ribbons", "A fierce dash through one foe"},
      {"Evening Peal", "Ten falling stars"},
      {"Ringing Rings", "Heals and guards the party"},
      {"Bell Metal", "Five molten strikes"},
      {"Great Orrery", "The heavens fall on all foes"}}},
    {HOLLIS, 42, {0, 3}, {{"Knucklebones", "The dice say how hard it hits"}, {"Fair Wheels", "Three reels decide"}}},
    {JUNIA,
     45,
     {0, 3, 6, 9},
     {{"Hound Shape", "Turns into something swift"},
      {"Ox Shape", "Turns into something huge"},
      {"Owl Shape", "Turns into something wary"},
      {"Night Shape", "Turns into something dreadful"}}},
    {WICK,
     49,
     SEVEN,
     {{"Two Lamps", "A double burst"},
      {"Rain Globe", "A sphere of water"},
      {"Ground Swell", "The floor heaves under all foes"},
      {"Lamplighting", "Ten strikes"},
      {"Will-o'-Wisp", "A shape rises from all foes"},
      {"Midwinter Eve", "Fifteen strikes"},
      {"Last Candle", "A column of fire on all foes"}}},
};

struct Ability {
    int id, program;
    const char* name;
    Deed deed;
    CameraSelector camera = CAMERA_LIMIT;
};

constexpr int ONE_FOE = FOE | ONLY;
constexpr int NIGHT_SHAPES_FALL = 124;

constexpr Ability ABILITIES[] = {
    // What the slots give. They bear the names of the limits whose programs they show.
    {98, 21, "Quick Hands", blow(ONE_FOE, 20), CAMERA_STRIKE},
    {99, 22, "Cartwheel", blow(ONE_FOE, 22), CAMERA_STRIKE},
    {100, 23, "Low Sweep", blow(ONE_FOE, 24), CAMERA_STRIKE},
    {101, 24, "Throw Down", blow(ONE_FOE, 26), CAMERA_HIGH_STRIKE},
    {102, 25, "Wellspring", blow(ONE_FOE, 28), CAMERA_HIGH_STRIKE},
    {103, 26, "Stooping Hawk", blow(ONE_FOE, 30), CAMERA_HIGH_STRIKE},
    {104, 27, "Break of Day", blow(ONE_FOE, 40), CAMERA_HIGH_STRIKE},
    // What the reels give
    {105, 56, "All in One", deed(SELF, FOR_CERTAIN).adding(MERGES_THE_PARTY)},
    {106, 57, "Round Dance", healing(ALL_FRIENDS, FULL_RECOVERY, 1)},
    {107, 58, "Tin Parade", blow(ALL_FOES, 80)},
    {108, 59, "Lucky Charm", granting(ALL_FRIENDS, KEEN)},
    {109, 60, "Bad Penny", deed(ALL_FRIENDS, ALL_BUT_ONE_HP, 1)},
    {110, 61, "Closing Time", deed(ALL_FOES).inflicts(FALLEN).with(PAST_ALL_GUARDS)},
    {111, 70, "Odds and Ends", blow(ONE_FOE, 32).adding(RANDOM_OBJECT), CAMERA_TALL_LIMIT},
    // What the four shapes do
    {112, 62, "Snap", blow(ONE_FOE, 24)},
    {113, 63, "Howl", spell(ALL_FOES, 30).of(FIRE)},
    {114, 64, "Trample", blow(ONE_FOE, 40)},
    {115, 65, "Bellow", spell(ALL_FOES, 40).of(LIGHTNING)},
    {116, 66, "Talons", blow(ONE_FOE, 36)},
    {117, 67, "Night Wind", deed(ONE_FOE).inflicts(DROWSY | VENOM | MUDDLED | HUSHED)},
    {118, 68, "Dark Wing", blow(ALL_FOES, 56)},
    // The crag's show turns the camera at once, and until then the view stays.
    {119, 69, "Dread Crag", spell(ALL_FOES, 60).adding(THEN_SAME_TARGETS, NIGHT_SHAPES_FALL), CAMERA_SECOND_HALF},
    {120, 65, "Stamp", blow(ALL_FOES, 24).of(EARTH)},
    {121, 68, "Dark Claw", blow(ONE_FOE, 80)},
    {122, 66, "Swoop", blow(ONE_FOE, 28).with(DRAINING)},
    // Second halves
    {123, 77, "Waterspout", blow(ALL_FOES, 40), CAMERA_SECOND_HALF},
    {NIGHT_SHAPES_FALL, 78, "Dread Crag", spell(ALL_FOES, 40), CAMERA_SECOND_HALF},
    {125, 79, "Skimming Stone", blow(ALL_FOES, 20), CAMERA_SECOND_HALF},
};

// Transformed, she is not told what to do, but picks among the abilities of her shape.
AiScript shape_turn() {
    constexpr int LIMIT_COMMAND = 20;
    const std::vector<int> ABILITIES_OF_SHAPE[] = {{112, 113}, {114, 115, 120}, {116, 117, 122}, {118, 119, 121}};
    constexpr AiVariable CHOICE = ai_local(0);
    AiScript turn;
    for (int shape = 0; shape < std::ssize(ABILITIES_OF_SHAPE); shape++) {
        const std::vector<int>& abilities = ABILITIES_OF_SHAPE[shape];
        AiScript choose = AiScript().set(CHOICE, random_word() % int(abilities.size()));
        for (int index = 0; index < std::ssize(abilities); index++)
            choose.when(equal(CHOICE, index), AiScript().act(LIMIT_COMMAND, abilities[index]));
        turn.when(equal(AI_SHAPE, shape), choose);
    }
    return turn;
}

}  // namespace

void add_limits(Kernel& kernel) {
    for (const Repertoire& repertoire : REPERTOIRES) {
        for (size_t index = 0; index < repertoire.slots.size(); index++) {
            int id = FIRST_LIMIT + repertoire.first_id + index, slot = repertoire.slots[index];
            describe(kernel, ATTACKS, id, repertoire.techniques[index].name, repertoire.techniques[index].description);
            kernel.growth[repertoire.character].limits[slot] = id;
            kernel.new_game.characters[repertoire.character].learned_limits |= 1 << slot;
        }
    }
    for (const Ability& ability : ABILITIES) {
        describe(kernel, ATTACKS, ability.id, ability.name, "");
        kernel.attacks[ability.id] = attack_of(ability.deed, ability.program, ability.camera);
    }

    // Maren has hers still to learn, and the last one of each of these two is in a manual.
    kernel.new_game.characters[MAREN].learned_limits = 1 << 0 | 1 << 3;
    kernel.growth[MAREN].kill_thresholds = {NEVER, 8};
    kernel.growth[MAREN].use_thresholds = {2, NEVER, 2, NEVER, 2, NEVER};
    kernel.new_game.characters[TOBRIK].learned_limits &= ~(1 << 9);
    kernel.new_game.characters[HOLLIS].limit_level = 2;  // which opens the reels
    kernel.character_minds[JUNIA] = {{AI_TURN, shape_turn()}};
}

}  // namespace sample
