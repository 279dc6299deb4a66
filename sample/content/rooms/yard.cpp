// Nessa keeps the yard. She lends company, hands out supplies, explains orbs and calls the bouts: a new one is a row in
// a table below.
#include "sample/content/rooms/yard.h"

#include "sample/content/battle/battles.h"
#include "sample/content/content.h"
#include "sample/content/kernel/kernel.h"
#include "sample/content/people/people.h"
#include "sample/content/rooms/room_scenes.h"
#include "sample/content/rooms/square_ways.h"
#include "sample/content/sound/songs.h"
#include "sample/formats/tutorial.h"

namespace sample {
namespace {

enum Option { TIMED = 0x02, SERIES = 0x40 };

struct Bout {
    std::string name;
    int battle;
    std::string advice = "";  // two lines
    int options = 0;
};

const std::vector<Bout> STRAW_BOUTS = {
    {"Three", BATTLE_STRAW_MEN, "Each takes fire in his own way.\nTo leave, hold both page keys."},
    {"One", BATTLE_STRAW_MAN},
    {"Six", BATTLE_STRAW_CROWD},
};

const std::vector<Bout> LAYOUT_BOUTS = {
    {"Face to face", BATTLE_FIRST_LAYOUT},
    {"You strike first", BATTLE_FIRST_LAYOUT + 1},
    {"An ambush", BATTLE_FIRST_LAYOUT + 2},
    {"You surround them", BATTLE_FIRST_LAYOUT + 3},
    {"They surround you", BATTLE_FIRST_LAYOUT + 4},
    {"A wider ring", BATTLE_FIRST_LAYOUT + 5},
    {"The widest ring", BATTLE_FIRST_LAYOUT + 6},
    {"The ring reversed", BATTLE_FIRST_LAYOUT + 7},
    {"All in front", BATTLE_FIRST_LAYOUT + 8},
    {"On a wagon", BATTLE_WAGON, "It has lost its brake. Hold on,\nand don't look down."},
};

const std::vector<Bout> GUEST_BOUTS = {
    {"The thief", BATTLE_THIEF, "Mind your purse. Or take his,\nbut be quick: he won't stay."},
    {"The teachers", BATTLE_TEACHERS, "Whoever stands first is the pupil,\nand needs the orb of Lessons."},
    {"The tallyman", BATTLE_TALLYMAN, "He knows every low trick."},
    {"The chain", BATTLE_CHAIN, "First the hounds, then their master.\nThere's no running from these."},
    {"The Winged King", BATTLE_WINGED_KING, "The last of them all. He takes\nhis time over dying."},
};

const std::vector<Bout> RULE_BOUTS = {
    {"Against the clock", BATTLE_WOOD + 3, "One minute. I'm counting.", TIMED},
    {"Wounds that last", BATTLE_KEPT_HP, "Their wounds last if you fall back.\nMind: I ask, and the hand is on Yes."},
    {"Limits only", BATTLE_LIMITS_ONLY,
     "Wait for your gauge. One limit decides.\nMissed? Hold both page keys, and run."},
    {name_of(MAREN) + "'s lesson", BATTLE_ALL_LIMITS, "Win, and you'll know all your limits."},
    {"Rows and cover", BATTLE_COVER, "Blows don't reach those behind,\nnor the one up in the air."},
};

std::vector<Bout> mummers_bouts() {
    constexpr int ATTACKS = 16, LAST_ATTACK = 157;
    std::vector<Bout> bouts;
    for (int mummer = 0; mummer < MUMMER_COUNT; mummer++) {
        const int first = ATTACKS * mummer, last = std::min(first + ATTACKS - 1, LAST_ATTACK);
        bouts.push_back({"Attacks " + std::to_string(first) + " to " + std::to_string(last), mummer_battle(mummer)});
    }
    bouts.push_back(
        {"The swelling sun", BATTLE_SWELLING_SUN, "Their longest play. Sit it out,\nit takes two minutes."});
    bouts.push_back({"The sand pit", BATTLE_SAND_PIT, "Whoever it swallows, I'll dig out\nafterwards."});
    bouts.push_back({"The roots", BATTLE_ROOTS});
    return bouts;
}

const struct {
    CharacterId first, second;
    std::string gifts;
} PAIRS[] = {
    {TOBRIK, ILSA, "Plain fighters, both. Ilsa's limit\nis a row of slots to stop."},
    {ODILE, WICK, "Both know every spell. Wick has\ntwo spells or two helpers a turn."},
    {CORVIN, PELL, "Corvin has all helpers and skills.\nPell throws, coaxes and pilfers."},
    {HOLLIS, JUNIA, name_of(HOLLIS) + " has reels for a limit.\nJunia uses two things at once."},
};

// The hand changes what is in the first slot for the first of the spare orbs. Doing so twice leaves all of them where
// they were, whatever they are.
const std::vector<LessonStep> ORB_LESSON = {
    {"All magic comes from orbs. Follow me.", {PRESS_DOWN, PRESS_DOWN, PRESS_CONFIRM, PRESS_CONFIRM}},
    {"These rings are slots. An orb works while it's in one.", {PRESS_CONFIRM}},
    {"Confirm shows spare orbs, and what each one gives."},
    {"Battles fill its stars, and then it gives more.", {PRESS_CONFIRM}},
    {"Confirm again: in it goes, and what was there comes out.", {PRESS_CONFIRM, PRESS_CONFIRM}},
    {"And back again. To empty a slot, press the menu key.", {PRESS_RIGHT}},
    {"A bar links two slots: an orb can help its neighbour."},
    {"Put Wide next to healing, and you can heal everybody.", {PRESS_CANCEL, PRESS_CANCEL}},
};

constexpr Look NESSA = {.skin = rgb(0xD8A078),
                        .hair = rgb(0xE8C060),
                        .eyes = rgb(0x3C7048),
                        .shirt = rgb(0xC04838),
                        .scarf = rgb(0xFFF4E4),
                        .trousers = rgb(0x3C4C78),
                        .boots = rgb(0x45342C)};

constexpr Operand SERIES_POINTS = wide(saved(1, 0x70)), SERIES_POINTS_HIGH = wide(saved(1, 0x72));

enum { CLIMB_UP = 3, CLIMB_DOWN };  // scripts of the leader

constexpr Operand OUTCOME = temp(2);
enum { WAS_LOST, TIME_RAN_OUT };  // bits of the battle's result
constexpr int NESSA_Y = -30;      // the exit's arrow stays clear of whoever arrives
constexpr int MOST_ANSWERS = 6;   // more might not fit one page of a window

std::vector<FloorTriangle> yard_floor() {
    return floor_of(-350, 350,
                    {
                        "###.###",  // the gate
                        "##...##",  // the straw men, the stage
                        ".......",  //
                        "#..S...",  // the rick with the ladder
                        ".......",  //
                        "#.....#",  // another, the cart
                    });
}

Script nessa_says(ScriptBlock& block, const std::string& words) { return say(block, speaker("Nessa") + words); }

// A list that is too long goes on behind its last answer.
Script nessa_asks(ScriptBlock& block, const std::string& question, std::vector<Answer> answers) {
    Answer last = {"Never mind"};
    if (std::ssize(answers) >= MOST_ANSWERS) {
        last = {"More{A9}", nessa_asks(block, question, {answers.begin() + MOST_ANSWERS - 1, answers.end()})};
        answers.resize(MOST_ANSWERS - 1);
    }
    answers.push_back(last);
    return choose(block, highlight("Nessa") + "  " + question, answers);
}

Script party_kept_in(const Operand (&places)[3]) { return Script().party_get(places[0], places[1], places[2]); }

// Emptied first, or somebody would stay on in a place that was empty.
Script party_from(const Operand (&places)[3]) {
    return Script().party_set(NOBODY, NOBODY, NOBODY).party_set(places[0], places[1], places[2]);
}

Script company(ScriptBlock& block) {
    std::vector<Answer> answers;
    for (const auto& pair : PAIRS) {
        Script joining = Script().if_u8(HAS_COMPANY, EQUALS, 0, party_kept_in(OWN_PARTY).set_u8(HAS_COMPANY, 1));
        joining.party_set(NOBODY, NOBODY, NOBODY).party_set(MAREN, pair.first, pair.second).all_restore();
        answers.push_back({name_of(pair.first) + " and " + name_of(pair.second),
                           joining.sound(SOUND_FANFARE).then(nessa_says(block, pair.gifts))});
    }
    return nessa_asks(block, "Who's it to be?", answers);
}

// The orbs only once: there is room for no more than 200.
Script supplies(ScriptBlock& block) {
    constexpr int OF_EACH = 9, COINS = 100000;
    Script handing = Script().money_add(COINS), orbs = Script().set_u8(HAS_ORBS, 1);
    for (int item = 0; item < BATTLE_ITEM_COUNT; item++) handing.item_add(item, OF_EACH);
    for (int weapon : WEAPONS_TO_THROW) handing.item_add(FIRST_WEAPON + weapon, OF_EACH);
    for (int accessory = 0; accessory < ACCESSORY_COUNT; accessory++) handing.item_add(FIRST_ACCESSORY + accessory, 1);
    for (int orb : orb_ids()) orbs.orb_add(orb);
    orbs.then(orbs_left_over(block, speaker("Nessa")));
    return handing.if_u8(HAS_ORBS, EQUALS, 0, orbs)
        .sound(SOUND_COINS)
        .then(nessa_says(block,
                         "Some of everything. The " + highlight("Rally Horn") + "\nfills the others' limit gauges."));
}

// Nobody comes to harm here, and no option outlasts its bout.
Script fight(int battle, int options) {
    Script fighting = options & TIMED ? Script().timer_set(0, 1, 0) : Script();
    return fighting.battle_options(options, true).then(fight_after_talk(battle)).battle_options(0, false).all_restore();
}

// It closes the game. Whoever would rather save first is asked again before the next fight with the king.
Script offer_the_ending(ScriptBlock& block) {
    constexpr int ENDING = 5, STOP_MUSIC = 0xF0;
    return choose(block, highlight("Nessa") + "  Shall it end here?",
                  {{"Not yet"}, {"Yes, my game is saved", Script().sound_command(STOP_MUSIC, 0).menu(ENDING, 0)}});
}

// There is no running from him, so who hasn't lost has felled him.
Script after_the_king(ScriptBlock& block) {
    const Script felled = Script()
                              .set_u8(KING_FELLED, 1)
                              .then(nessa_says(block, "That was the last of them all.\nI'm clean out of kings."))
                              .then(offer_the_ending(block));
    return Script().battle_result(OUTCOME).if_u8(OUTCOME, LACKS_BIT, WAS_LOST, felled);
}

Script bouts(ScriptBlock& block, const std::string& question, const std::vector<Bout>& list) {
    std::vector<Answer> answers;
    for (const Bout& bout : list) {
        Script advice = bout.advice.empty() ? Script() : nessa_says(block, bout.advice);
        Script fighting = fight(bout.battle, bout.options);
        if (bout.battle == BATTLE_WINGED_KING) {
            advice = Script().if_u8(KING_FELLED, EQUALS, 1, offer_the_ending(block)).then(advice);
            fighting = Script().battle_music(block.song(SONG_LAST_BATTLE)).then(fighting);
            fighting.battle_music(block.song(SONG_BATTLE)).then(after_the_king(block));
        }
        if (bout.options & TIMED)
            fighting.battle_result(OUTCOME).if_u8(OUTCOME, HAS_BIT, TIME_RAN_OUT,
                                                  nessa_says(block, "And time! A minute is shorter\nthan it sounds."));
        answers.push_back({bout.name, advice.then(fighting)});
    }
    return nessa_asks(block, question, answers);
}

// Emptied first here too, for her to stand in the menu's first row.
Script with_maren_alone(const Script& body) {
    Script alone = party_kept_in(ONLOOKERS).party_set(NOBODY, NOBODY, NOBODY).party_set(MAREN, NOBODY, NOBODY);
    return alone.then(body).then(party_from(ONLOOKERS));
}

// {FE DE} prints the window's next variable.
Script series(ScriptBlock& block) {
    return nessa_says(block, "Up to eight bouts, you alone. The\nwheel takes something after each.")
        .set_u16(SERIES_POINTS, 0)
        .set_u16(SERIES_POINTS_HIGH, 0)
        .then(with_maren_alone(fight(BATTLE_SERIES_FIRST, SERIES)))
        .msg_var16(0, 0, SERIES_POINTS)
        .then(nessa_says(block, "That makes {FE DE} points. And here's\nall that the wheel took from you."));
}

// With Maren, since every weapon of hers has a slot. Orbs change the most HP and MP one can have, even for a moment, so
// she is restored. The gift sees to it that there is a spare orb to show.
Script lesson(ScriptBlock& block) {
    Script gift = Script().set_u8(HAS_WIDE, 1).orb_add(ORB_WIDE).sound(SOUND_FANFARE);
    gift.then(
        nessa_says(block, "Take this one first: " + highlight("Wide") + ". It's no\nuse alone, like most of us."));
    return Script()
        .if_u8(HAS_WIDE, EQUALS, 0, gift.then(orbs_left_over(block, speaker("Nessa"))))
        .then(nessa_says(block, "Now lend me your hand. The white one.\nPress a key when you've read a line."))
        .then(with_maren_alone(Script().tutorial(1).party_restore()));
}

ScriptEntity nessa(ScriptBlock& block, const FieldMap& map) {
    Script a_bout = nessa_asks(block, "What sort?",
                               {{"Straw men", bouts(block, "How many?", STRAW_BOUTS)},
                                {"Ways to stand", bouts(block, "Which way?", LAYOUT_BOUTS)},
                                {"Guests", bouts(block, "Which of them?", GUEST_BOUTS)},
                                {"Odd rules", bouts(block, "Which rules?", RULE_BOUTS)},
                                {"The series", series(block)}});
    Script offers = nessa_asks(block, "Come to practise?",
                               {{"Company", company(block)},
                                {"Supplies", supplies(block)},
                                {"A bout", a_bout},
                                {"The mummers", bouts(block, "Which play?", mummers_bouts())},
                                {"How do orbs work?", lesson(block)}});
    return {.start = Script().model_assign(2).place_xyi(0, NESSA_Y, triangle_at(map.floor, 0, NESSA_Y)).dir_set(SOUTH),
            .scripts = {{SCRIPT_TALK, conversation(offers)}}};
}

// The top of the rick is a floor of its own, and a ladder leads there.
void add_ladder(ScriptBlock& block, FieldMap& map) {
    constexpr int X = YARD_RICK.x, Y = YARD_RICK.y, HEIGHT = YARD_RICK_HEIGHT;
    constexpr FieldPoint NEAR_LEFT = {X - 44, Y - 50, HEIGHT}, FAR_LEFT = {X - 44, Y + 46, HEIGHT};
    constexpr FieldPoint NEAR_RIGHT = {X + 44, Y - 50, HEIGHT}, FAR_RIGHT = {X + 44, Y + 46, HEIGHT};
    map.floor.push_back({{NEAR_LEFT, FAR_LEFT, FAR_RIGHT}});
    map.floor.push_back({{NEAR_LEFT, FAR_RIGHT, NEAR_RIGHT}});
    join_triangles(map.floor);

    std::vector<std::string>& leaders_animations = map.people.front().animations;
    const int climbing = std::ssize(leaders_animations);
    leaders_animations.push_back(PERSON_CLIMB);

    // Each end has a line, and the key that leads from it to the other end. Whoever arrives with that key held, or only
    // walks past, isn't caught. The menu stays shut meanwhile, or a game could be saved in the air.
    struct End {
        int y, height, line;
        Button key;
    };
    constexpr End FOOT = {Y - 84, 0, Y - 55, BUTTON_UP}, TOP = {Y - 12, HEIGHT, Y - 44, BUTTON_DOWN};
    auto add_climb = [&](int script, const End& from, const End& to) {
        block.entities[ENTITY_LEADER].scripts[script] =
            Script()
                .menu_lock(true)
                .move(X, from.y)
                .ladder(X, to.y, to.height, triangle_at(map.floor, X, to.y), to.height > 0, climbing, NORTH)
                .menu_lock(false);
        const Script climb = Script().call_entity(ENTITY_LEADER, CALL_LEVEL, script);
        block.entities.push_back({.start = Script().line(X - 25, from.line, X + 25, from.line, from.height),
                                  .scripts = {{SCRIPT_LINE_APPROACH, Script().if_held(from.key, climb)}}});
    };
    add_climb(CLIMB_UP, FOOT, TOP);
    add_climb(CLIMB_DOWN, TOP, FOOT);
}

}  // namespace

Place yard_arrival() { return place_on(MAP_YARD, yard_floor(), 0, NESSA_Y + TALKING_DISTANCE, SOUTH); }

Script yard_company_goes_home() {
    return Script().if_u8(HAS_COMPANY, EQUALS, 1, party_from(OWN_PARTY).set_u8(HAS_COMPANY, 0));
}

FieldMap yard_room() {
    FieldMap map;
    map.camera = ROOM_CAMERA;
    map.floor = yard_floor();
    map.exits = {exit_to({-60, 245}, {60, 245}, square_arrival(Way::Yard))};

    ScriptBlock block;
    add_party_entities(block, map, "Threshing Yard");
    block.entities[ENTITY_DIRECTOR].base = Script().music(block.song(SONG_FIELD)).battle_music(block.song(SONG_BATTLE));
    block.entities.push_back(nessa(block, map));
    map.people.push_back(room_person("keeper", "NESS.HRC"));
    add_ladder(block, map);

    block.model_count = static_cast<int>(map.people.size());
    map.scripts = encode_scripts(block);
    return map;
}

FieldMap old_yard_room() {
    const Place yard = yard_arrival();
    const Script on = Script().map_change(yard.map, yard.x, yard.y, yard.triangle, yard.direction);
    return {.scripts = encode_scripts({.entities = {{.base = on}}}), .camera = ROOM_CAMERA, .floor = yard_floor()};
}

void add_yard_keeper(Game& game) {
    add_members(game, FIELD_MODELS_ARCHIVE, person_files("ness", NESSA));
    add_member(game, FIELD_MAPS_ARCHIVE, "party.tut", encode_tutorials({encode_lesson(ORB_LESSON)}));
}

}  // namespace sample
