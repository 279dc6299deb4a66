// The main world's script: who stands where in each chapter, the doors and signs, and how each vehicle is boarded.
#include "sample/content/battle/battles.h"
#include "sample/content/world/phrases.h"

namespace sample::world {
namespace {

// The script's own variables lie in the world map's part of the saved game.
const Value PROGRESS = saved_word(0), LEVEL_BATTLES_ON = saved_bit(389, 0), LAST_CHAPTER = saved_bit(902, 4);
// BEEN_OUTSIDE is bit 0 of byte 904, and the byte after it holds BIRD_LEVEL. The bits that
// KEYS_TOLD_AT hands out must therefore stay between 1 and 7.
const Value BIRD_LEVEL = saved_byte(905), BEEN_OUTSIDE = saved_bit(904, 0);
const Value VIEW_BEFORE_TRIP = saved_byte(906);    // trips have views of their own
const Value CAME_FROM_ISLAND = saved_byte(0x134);  // told to Hushwood (room_kit.h), whose path leads back here then
// These carry state between scripts and not into the saved game. BIRD_RUNS_OFF is how the script
// for a found track answers the dismounting script that waits for it.
const Value BIRD_RUNS_OFF = scratch_byte(0), STRUCK = scratch_byte(1), DRIVER_TOLD = scratch_byte(2);
constexpr int KEYS_TOLD_AT = 904;  // a bit for each vehicle, from bit 1 on

constexpr int VIEW_FROM_BEHIND = 2, TRACK_WILD_BIRD = 3;
constexpr int EFFECT_BURST = 1, EFFECT_DEBRIS = 2, EFFECT_SMOKE = 3, EFFECT_RING = 6, EFFECT_ALARM = 20;
constexpr int SOUND_THUNDER = 11, SOUND_STRIKE = 433;

struct Vehicle {
    Model model;
    Spot home;
    int facing;
    const char* keys;
};
constexpr const char* AIRSHIP_KEYS =
    "{FE D8}Airship{FE D9}  Confirm boards it, and flies.\nLeft, right: steer. Down, up: climb, sink.\n"
    "Hold Switch to glide sideways.\nCancel lands, but only on grass.";
// The order matters to saved games: add_boarding numbers the bits by position, so the wild bird
// has bit 1 and the submarine bit 6. Add new vehicles at the end, or old saves will mix up whose
// keys were told.
constexpr Vehicle VEHICLES[] = {
    {WILD_BIRD, WILD_BIRD_HOME, TO_WEST,
     "{FE D8}A wild zandrel{FE D9}  Confirm mounts it.\nStand still and tap Cancel to get off.\nIt won't wait for "
     "you."},
    {TAME_BIRD, TAME_BIRD_HOME, TO_WEST,
     "{FE D8}A tame zandrel{FE D9}  Confirm mounts it.\nStand still and tap Cancel to get off.\n"
     "It will even go aboard the airship."},
    {BUGGY, BUGGY_HOME, TO_EAST,
     "{FE D8}Buggy{FE D9}  Confirm gets in, Cancel out.\nIt can cross the ford, north of here."},
    {PLANE, PLANE_HOME, TO_EAST,
     "{FE D8}Seaplane{FE D9}  Confirm boards it. Face a\nbeach and tap Cancel to go ashore.\n"
     "It takes off between the buoys. Aloft,\nConfirm flies; Cancel lands in shallows."},
    {AIRSHIP, AIRSHIP_HOME, TO_NORTH, AIRSHIP_KEYS},
    {SUBMARINE, SUBMARINE_HOME, TO_SOUTH,
     "{FE D8}Submarine{FE D9}  Confirm boards it. At sea,\nCancel dives and surfaces. Below,\n"
     "Confirm drives. To dock in the harbour,\nface the quay and tap Cancel."},
};

Code create(const std::vector<int>& models) {
    Code code;
    for (int model : models) code.run(Op::Create, {model});
    return code;
}

// Beside a door's ground, never on it.
Code arrivals() {
    // Half a cell in and one and a half cells south of the plot's corner: a sign at 10, 20 gives
    // 10.5, 21.5, the middle of the cell below it. Arriving on the sign's own ground could set it
    // off again.
    const auto before = [](const Door& sign) { return put({sign.plot.x + 0.5f, sign.plot.z + 1.5f}, TO_SOUTH); };
    // Puts back the view that trip() stored before the fade, since the trip may have changed it.
    const auto back_at = [&](const Door& sign) { return before(sign).run(Op::View, {VIEW_BEFORE_TRIP}); };
    const std::pair<Entry, Code> places[] = {{ENTRY_WOOD, put(WOOD_ARRIVAL, TO_WEST)},
                                             {ENTRY_SIGNPOST, before(CHAPTER_SIGN)},
                                             {ENTRY_PASS, back_at(PASS_SIGN)},
                                             {ENTRY_QUAY, back_at(VOYAGE_SIGN)}};
    // The village is the default. It is put first, and a matching entry then puts the party
    // somewhere else, so an entry number without a row still arrives at a valid place.
    Code code = put(VILLAGE_ARRIVAL, TO_WEST);
    for (const auto& [entry, place] : places) code.when(equal(special(ENTRY), entry), place);
    return code;
}

// It must not yield: the game goes on to board the saved vehicle.
Code start() {
    const Code wheels = create({PLANE, BUGGY, CANNON, DOME});
    const Code wings = create({CANNON, DOME, STONE_WALKER});
    // The long cannon replaces the ordinary one here, as both stand on the same spot. In the last
    // chapter the crab takes the place of both the dome and the ray.
    const Code comet =
        create({LONG_CANNON}).run(Op::SkySprite, {1}).when(LAST_CHAPTER, create({SAND_CRAB}), create({DOME, SKY_RAY}));
    // Shared by the chapters from CHAPTER_WINGS on. BIRD_LEVEL is applied again at each start,
    // because feeding the bird changes both the saved value and the bird that is there.
    const Code later = create({TAME_BIRD, AIRSHIP, SUBMARINE})
                           .run(Op::BirdLevel, {BIRD_LEVEL})
                           .run(Op::SwapLevel, {1})
                           .when(PROGRESS < CHAPTER_COMET, wings, comet);

    // The party is placed by arrivals() only if ENTRY_KIND is zero and ENTRY is not. In other
    // cases this script chooses no place for it.
    Code island = Code()
                      .set(CAME_FROM_ISLAND, 1)
                      .then(party_on_foot())
                      .when(both(!special(ENTRY_KIND), special(ENTRY)), arrivals());
    // Runs once in a saved game, as BEEN_OUTSIDE is set in the same step. Later starts thus leave
    // the player's own choice of view and battles alone.
    island.when(!BEEN_OUTSIDE, Code().set(BEEN_OUTSIDE, 1).set(LEVEL_BATTLES_ON, 1).run(Op::View, {VIEW_FROM_BEHIND}));
    island.then(create({WILD_BIRD, EYRIE, BIG_WHEEL, ROCKET, GANTRY, MENHIR}))
        .when(PROGRESS < CHAPTER_WINGS, wheels, later);
    island.then(light_zone(0, DESERT_MIDDLE, 13, {255, 228, 180}, {96, 120, 192}, {255, 216, 160}));
    island.then(light_zone(1, MARSH_MIDDLE, 6, {130, 160, 150}, {64, 80, 104}, {144, 168, 152})).run(Op::Chaser);

    // The ship becomes the player and control is off, so her own START script in add_voyage does
    // the steering.
    const Code voyage =
        create({CANNON, WARSHIP}).then(put(WARSHIP_HOME, TO_SOUTH)).run(Op::MakePlayer).run(Op::Control, {0});
    // The voyage excludes the whole island branch: no party, no vehicles and no change to
    // CAME_FROM_ISLAND. The quay entry at its end runs this script again and builds the island.
    return Code().when(both(!special(ENTRY_KIND), equal(special(ENTRY), ENTRY_VOYAGE)), voyage, island);
}

void add_boarding(Script& script, Texts& texts) {
    int bit = 0;
    for (const Vehicle& vehicle : VEHICLES) {
        // The counter goes up before it is used, which keeps bit 0 free for BEEN_OUTSIDE.
        const Value told = saved_bit(KEYS_TOLD_AT, ++bit);
        // The sum serves as an "or": the airship takes a walker, or a rider on the tame bird. The
        // other vehicles take walkers only.
        const Value may_board =
            vehicle.model == AIRSHIP ? on_foot() + equal(special(PLAYER_MODEL), TAME_BIRD) : on_foot();
        script.model(vehicle.model, START) = put_unless_saved(vehicle.home, vehicle.facing);
        // The keys are told at the first touch that could lead to boarding. The bit is set before
        // the text opens, so that a further touch does not begin it again.
        script.model(vehicle.model, TOUCHED)
            .when(both(may_board, !told), Code().set(told, 1).then(say(texts, vehicle.keys)));
        // Boarding does not ask whether the keys were told.
        script.model(vehicle.model, CONFIRMED).when(may_board, Code().run(Op::Board));
    }
    script.system(AIRSHIP_MENU) = say(texts, AIRSHIP_KEYS);
    // The runway works for the plane alone. Its switch is on just for the Board between the two
    // calls and must go back to 0 afterwards.
    add_door(script, RUNWAY,
             Code().when(equal(special(PLAYER_MODEL), PLANE),
                         Code().run(Op::PlaneSwitch, {1}).run(Op::Board).run(Op::PlaneSwitch, {0})));
}

// The game leaves the rider in the saddle, without control. The wild bird runs off if it finds a way.
void add_dismounting(Script& script) {
    // Alight comes first, so PLAYER_MODEL is read once the rider has got off, and the animation
    // goes to whoever is the player then.
    const Code step_down = Code().run(Op::Alight).run(Op::Focus, {special(PLAYER_MODEL)}).run(Op::Animate, {0, 1});
    script.model(TAME_BIRD, LEFT).then(step_down).run(Op::Control, {1});
    // The flag is cleared before the search can answer. After the search and a short wait, it is
    // still 0 if no track was found, and the bird accepts calls; if it is 1, the bird is leaving
    // and must not. Control comes back last, so the player cannot interfere meanwhile.
    script.model(WILD_BIRD, LEFT)
        .set(BIRD_RUNS_OFF, 0)
        .then(step_down)
        .run(Op::WaitForSearch)
        .wait(3)
        .run(Op::AcceptCalls, {!BIRD_RUNS_OFF})
        .run(Op::Control, {1});
    // Setting the flag comes first, because the dismounting script reads it after only a short
    // wait. The steps after Focus then act on the wild bird.
    script.system(TRACK_FOUND)
        .set(BIRD_RUNS_OFF, 1)
        .run(Op::Focus, {WILD_BIRD})
        .run(Op::RunOff)
        .run(Op::Effect, {EFFECT_ALARM})
        .run(Op::TrackPlace, {TRACK_WILD_BIRD})
        .run(Op::WaitForTrack)
        .run(Op::Orbit, {0});
}

void add_ways_into_fields(Script& script) {
    // Only this way out clears CAME_FROM_ISLAND. The wood door leaves it at 1, as start() set it.
    const Code to_the_village = Code().set(CAME_FROM_ISLAND, 0).run(Op::Leave, {LOCATION_VILLAGE, 0});
    add_door(script, VILLAGE_DOOR, Code().when(on_foot(), to_the_village));
    add_door(script, WOOD_DOOR, Code().when(on_foot(), Code().run(Op::Leave, {LOCATION_WOOD, 0})));
}

void add_signs(Script& script, Texts& texts) {
    // Entering the map again makes start() create the models of the new chapter. As last is false
    // by default, choosing another chapter also ends that of the crab, which shares its progress
    // value with the comet.
    auto chapter = [](int progress, bool last = false) {
        return Code().set(PROGRESS, progress).set(LAST_CHAPTER, last).then(fade_and_reenter(ENTRY_SIGNPOST));
    };
    // The level is saved for later starts and also applied at once, as the map is not entered
    // again here. Focus moves to the bird so that the ring appears on it.
    auto feed = [&](int level, const std::string& ways) {
        return Code()
            .set(BIRD_LEVEL, level)
            .run(Op::BirdLevel, {level})
            .run(Op::Focus, {TAME_BIRD})
            .run(Op::Effect, {EFFECT_RING})
            .then(say(texts, "The tame zandrel eats it up and changes\ncolour. Now it " + ways + "."));
    };
    // The view must be stored before the fade, while it is still the player's own.
    auto trip = [](Entry entry) { return Code().set(VIEW_BEFORE_TRIP, special(VIEW)).then(fade_and_reenter(entry)); };
    // Each first answer has no code, so declining just closes the sign.
    const std::pair<Door, Code> signs[] = {
        {CHAPTER_SIGN, choose(texts, "The signpost points to other days.",
                              {{"Stay in this one"},
                               {"Of wheels: buggy and seaplane", chapter(CHAPTER_WHEELS)},
                               {"Of wings: airship and submarine", chapter(CHAPTER_WINGS)},
                               {"Of the comet: the ship has jets", chapter(CHAPTER_COMET)},
                               {"Of the crab", chapter(CHAPTER_COMET, true)}})},
        {BIRD_SIGN, Code().when(PROGRESS < CHAPTER_WINGS,
                                say(texts, "Zandrel feed. Tame birds only.\nCome back in the days of wings."),
                                choose(texts, "Zandrel feed. What shall it have?",
                                       {{"Nothing now"},
                                        {"Oats: for the plains", feed(0, "keeps to the plains")},
                                        {"Lichen: for mountains", feed(1, "climbs mountains")},
                                        {"Cress: for rivers and shallows", feed(2, "wades")},
                                        {"Soot cake: for both", feed(3, "climbs and wades")},
                                        {"Saffron: for the open sea too", feed(4, "swims as well")}}))},
        {PASS_SIGN, choose(texts,
                           "Sledges to the Hoarfrost Bowl. One way!\nGusts turn you about there, and only the\ntrack "
                           "to the hut leads home.",
                           {{"Too cold"}, {"Take one", trip(ENTRY_SNOWFIELD)}})},
        {VOYAGE_SIGN, choose(texts, "Trips round the bay on the Indignant.",
                             {{"Another time"}, {"All aboard", trip(ENTRY_VOYAGE)}})},
    };
    static_assert(std::size(signs) == std::size(SIGNPOSTS), "each signpost has its words here");

    // The buggy drives through a sign, which must not look like a fault.
    const Code for_walkers =
        Code().set(DRIVER_TOLD, 1).then(say(texts, "This sign is for walkers.\nPlease park beside it."));
    for (const auto& [sign, code] : signs) {
        // One flag serves all the signs: a driver who was told at one is not stopped at the next.
        const Value drives = both(equal(special(PLAYER_MODEL), BUGGY), !DRIVER_TOLD);
        // Walkers get the sign's own code and a buggy driver the short notice. Anyone else passes
        // without a word.
        add_door(script, sign, Code().when(on_foot(), code, Code().when(drives, for_walkers)));
    }
}

void add_voyage(Script& script) {
    // Follows the voyage branch of start(), which has already placed the ship and made her the
    // player. The reference lets the lines below add to this same script.
    Code& voyage = script.model(WARSHIP, START)
                       .run(Op::View, {VIEW_FROM_BEHIND})
                       .run(Op::CameraAngle, {16})
                       .run(Op::Emitter, {0, EFFECT_SMOKE, 6});
    voyage.run(Op::Speed, {70}).wait(110).run(Op::CameraTurnTo, {240});
    // The loop runs while the script is built and leaves one Face and one wait for every step of
    // 4, so she swings round gradually instead of jumping to her new course.
    for (int facing = 4; facing <= TO_EAST; facing += 4) voyage.run(Op::Face, {facing}).wait(5);
    voyage.wait(70).then(fade_and_reenter(ENTRY_QUAY));
}

void add_sights(Script& script) {
    add_sight(script, BIG_WHEEL, {203.6f, 156});
    add_sight(script, CANNON, {191.3f, 162.4f});
    // The same spot as the cannon above, which works because start() creates only one of them at a
    // time.
    add_sight(script, LONG_CANNON, {191.3f, 162.4f});
    add_sight(script, EYRIE, {222, 122});
    add_sight(script, ROCKET, {191, 131});
    add_sight(script, GANTRY, {190.3f, 131});
    add_sight(script, MENHIR, {231, 138});
    add_sight(script, DOME, CRATER_MIDDLE);
    // The giants can share a starting place, three cells west of the desert's middle, since each
    // belongs to a different chapter.
    for (int giant : {STONE_WALKER, SKY_RAY, SAND_CRAB}) {
        script.model(giant, START) = put_unless_saved({DESERT_MIDDLE.x - 3, DESERT_MIDDLE.z}, TO_SOUTH);
        script.model(giant, IDLE) = circling(20, 8);
    }
    // Must follow the loop, whose assignment would otherwise replace this step.
    script.model(SKY_RAY, START).run(Op::Height, {1400});
}

void add_events(Script& script, Texts& texts) {
    // The game calls it in every frame for as long as the serpent is there.
    const Code strike =
        Code().set(STRUCK, 1).run(Op::Control, {0}).run(Op::Sound, {SOUND_STRIKE}).run(Op::Shake, {1}).wait(15);
    // STRUCK is set first within the strike, so the calls in the following frames do nothing and
    // the battle starts once. The strike is copied because adding the battle changes the code it
    // is added to.
    script.system(CAUGHT).when(!STRUCK, Code(strike).run(Op::Battle, {BATTLE_MOOR + 3}));

    Code& crater =
        script.system(OVER_THE_CRATER).run(Op::Control, {0}).run(Op::Shake, {1}).run(Op::Sound, {SOUND_THUNDER});
    // The player is focused anew for each effect, and the debris is listed twice to throw up more
    // of it.
    for (int effect : {EFFECT_BURST, EFFECT_DEBRIS, EFFECT_DEBRIS})
        crater.run(Op::Focus, {special(PLAYER_MODEL)}).run(Op::Effect, {effect});
    crater.wait(30).run(Op::Shake, {0}).then(say(texts, "The crater grumbles.\nBetter not land on that."));
}

}  // namespace

void add_island_script(Script& script, Texts& texts) {
    // This and the START scripts of the vehicles and giants are assigned, which replaces what was
    // there. Steps that add to such a script have to come after its assignment.
    script.system(START) = start();
    add_boarding(script, texts);
    add_dismounting(script);
    add_ways_into_fields(script);
    add_signs(script, texts);
    add_voyage(script);
    add_sights(script);
    add_events(script, texts);
}

}  // namespace sample::world
