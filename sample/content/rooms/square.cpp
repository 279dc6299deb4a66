// Tallow Green, where a new game begins. Berrit the lamplighter shows what a script can do: read this file first if
// you want to write a room.
#include "sample/content/kernel/kernel.h"
#include "sample/content/people/people.h"
#include "sample/content/rooms/pedlar.h"
#include "sample/content/rooms/square_ways.h"
#include "sample/content/rooms/yard.h"
#include "sample/content/sound/songs.h"

namespace sample {
namespace {

// Scripts that other entities call. 0 starts an entity, and 1 and 2 belong to events.
enum { SHOW_GIFT = 3, EVENING_FALLS };      // of the director
enum { FRIEND_COMES_OUT = 3, GROWS_DARK };  // of the friend, and the second of everybody

constexpr Operand POINTER_OPTION = saved(4, 0x1E);

constexpr int GREETING_WINDOW = 1, GIFT_WINDOW = 2;
constexpr int SOUND_LATCH = 54, SOUND_BELL = 208;
constexpr int GIFT_COINS = 30;
constexpr int PRACTICE_FORMATION = 4;

const std::string BERRIT = speaker("Berrit");

// In texts {EA} and {EB} are the names of characters 0 and 1, and {A9} is three dots.
Script greeting(ScriptBlock& block) {
    int words = block.text(BERRIT + "Good evening, {EA}! Come up here\nwhile there is light to talk by.");
    Script first_visit = Script().set_u8(HAS_BEEN_HERE, 1).wait(20);
    first_visit.window(GREETING_WINDOW, 24, 161, 272, 57).message(GREETING_WINDOW, words);
    // Only afterwards: the exits' arrows show through a window that leaves the player free to walk.
    Script marks_on = Script().set_u8(MARKS_SWITCHED_ON, 1).bit_set(POINTER_OPTION, 0);
    return Script().if_u8(HAS_BEEN_HERE, EQUALS, 0, first_visit).if_u8(MARKS_SWITCHED_ON, EQUALS, 0, marks_on);
}

// A message holds its script until the window closes, so a second window needs a second entity.
Script gift_window(ScriptBlock& block) {
    return Script()
        .window(GIFT_WINDOW, 188, 112, 108, 45)
        .window_flags(GIFT_WINDOW, 0, WINDOW_STAYS_OPEN)
        .window_mode(GIFT_WINDOW, EXTRA_NUMBER, 38, 20)
        .window_number(GIFT_WINDOW, GIFT_COINS, 2)
        .message(GIFT_WINDOW, block.text("Coins for you"));
}

// {FE DE} prints the window's next variable.
Script gift(ScriptBlock& block) {
    return Script()
        .item_add(ITEM_SALVE, 1)
        .money_add(GIFT_COINS)
        .inc_u8_sat(GIFTS)
        .sound(SOUND_COINS)
        .call_entity(ENTITY_DIRECTOR, CALL_LEVEL, SHOW_GIFT)
        .msg_var8(0, 0, GIFTS)
        .then(say(block, BERRIT + "A " + highlight("Salve") +
                             ", and something for the road.\n"
                             "That makes {FE DE}. Not that I count."))
        .window_close(GIFT_WINDOW);
}

Script bell(ScriptBlock& block) {
    return say(block, BERRIT + "Hold on to your hat.")
        .sound(SOUND_BELL)
        .shake(6, 3, 2)
        .fade(BRIGHTEN_IN, 255, 220, 150, 8, 255)
        .fade_wait()
        .shake(0, 0, 2)
        .call_entity_wait_end(ENTITY_DIRECTOR, CALL_LEVEL, EVENING_FALLS)
        .then(say(block, BERRIT + "Cast from nine kettles and an anchor.\nThe hens have never forgiven me."));
}

// People are lit anew, by light from above, which suits them however they turn.
Script growing_dark() {
    Script dusk;
    for (int day = 100; day >= 0; day -= 10) dusk.light({100 + day, 105 + 2 * day / 3, 145}, {85, 80, 95}).wait(10);
    return dusk;
}

// The picture has a second one at dusk, which is added to it: its colours rise while those of the day sink, red last.
// `temp` is cleared when a map starts, so whoever comes back finds the sun again.
void add_evening(ScriptBlock& block) {
    constexpr Operand IT_IS_LATE = temp(6);
    constexpr int BEFORE_ALL_ELSE = 0;  // Berrit is in the middle of a talk
    constexpr int MIXED = 3;            // a copy of colours, after those of the three rows
    Script falling = Script().set_u8(IT_IS_LATE, 1).bg_on(GROUP_DUSK, 0);
    for (int person = ENTITY_LEADER; person < std::ssize(block.entities); person++) {
        block.entities[person].scripts[GROWS_DARK] = growing_dark();
        falling.call_entity(person, BEFORE_ALL_ELSE, GROWS_DARK);
    }
    for (int row : {COLOURS_BY_DAY, COLOURS_OF_OPEN_DOOR, COLOURS_OF_DUSK}) falling.pal_store(row, row);
    for (int dusk = 2; dusk <= 64; dusk += 2) {
        const int day = 64 - dusk;
        for (int row : {COLOURS_BY_DAY, COLOURS_OF_OPEN_DOOR})
            falling.pal_mul(row, MIXED, day + day * dusk / 128, day - day * dusk / 256, day).pal_load(MIXED, row);
        falling.pal_mul(COLOURS_OF_DUSK, MIXED, dusk, dusk, dusk).pal_load(MIXED, COLOURS_THAT_RISE).wait(3);
    }
    block.entities[ENTITY_DIRECTOR].scripts[EVENING_FALLS] = Script().if_u8(IT_IS_LATE, EQUALS, 0, falling);
}

Script friend_comes_out(ScriptBlock& block, const FieldMap& map) {
    return Script()
        .sound(SOUND_LATCH)
        .bg_on(GROUP_DOOR, 0)
        .place_xyi(-200, 210, triangle_at(map.floor, -200, 210))
        .dir_set(SOUTH)
        .visible(true)
        .wait(10)
        .move_to_member(0)
        .bg_off(GROUP_DOOR, 0)
        .then(say(block, speaker("{EB}") + "A walk? At this hour? In that wood?\n{A9}I'll bring the sandwiches."));
}

// Berrit steps out of the way: a walk that can't arrive would wait for ever.
Script friend_joins(ScriptBlock& block) {
    Script joining = say(block, BERRIT + "{EB}! Boots on, you're wanted!")
                         .call_entity_wait_end(ENTITY_FRIEND, CALL_LEVEL, FRIEND_COMES_OUT)
                         .party_add(TOBRIK)
                         .party_join(15)
                         .sound(SOUND_FANFARE)
                         .then(say(block, highlight("{EB}") + " joins the party."));
    // He may be the party's second or third. Nobody else who steps out has a model here.
    constexpr Standing BESIDE_HER = {-85, 105, EAST - 20};
    Script joined = say(block, BERRIT + "He is right behind you, eating.")
                        .party_split(BESIDE_HER, BESIDE_HER, 20)
                        .then(say(block, speaker("{EB}") + "Mmpf? {A9}Yours has more mustard."))
                        .party_join(15);

    constexpr Operand PARTY[] = {temp(3), temp(4), temp(5)};
    Script company = joining;
    for (Operand member : PARTY) company = Script().if_u8(member, EQUALS, TOBRIK, joined, company);
    return Script().party_get(PARTY[0], PARTY[1], PARTY[2]).solid(false).then(company).solid(true);
}

Script fight(ScriptBlock& block) {
    return say(block, BERRIT + "There's life in the rain barrel.\nDo be gentle with it.")
        .then(fight_after_talk(PRACTICE_FORMATION))
        .party_restore()
        .then(say(block, BERRIT + "Well fought! Tea mends the rest."));
}

Script to_the_wood(ScriptBlock& block, const FieldExit& path) {
    return say(block, BERRIT + "East, past my lamp. Mind the mist." + NEXT_PAGE + BERRIT + "And be civil to the moss.")
        .map_change(path.map, path.x, path.y, path.triangle, path.direction);
}

ScriptEntity berrit(ScriptBlock& block, const FieldMap& map) {
    Script questions = choose(block, highlight("Berrit") + "  What will it be?",
                              {{"A little something", gift(block)},
                               {"Ring the evening bell", bell(block)},
                               {"Some company", friend_joins(block)},
                               {"A fight, for practice", fight(block)},
                               {"The way to Hushwood", to_the_wood(block, map.exits[0])},
                               {"Nothing, thank you"}});
    return {.start = Script().model_assign(2).place_xyi(0, 200, triangle_at(map.floor, 0, 200)).dir_set(SOUTH),
            .scripts = {{SCRIPT_TALK, conversation(Script().window_close(GREETING_WINDOW).then(questions))}}};
}

ScriptEntity lamp() {
    return {.base = Script().loop(Script().bg_on(GROUP_LAMP, 0).wait(20).bg_off(GROUP_LAMP, 0).wait(10))};
}

}  // namespace

std::vector<FloorTriangle> square_floor() {
    return floor_of(-350, 250,
                    {
                        ".......",  //
                        "......#",  // the lamp
                        "...S...",  //
                        ".#.....",  // the tree
                        ".......",  //
                        "#..#..#",  // to the yard and to the fair
                    });
}

FieldMap square_room() {
    FieldMap map;
    map.camera = ROOM_CAMERA;
    map.floor = square_floor();
    map.switches = {{{-250, 230}, {-150, 230}, GROUP_DOOR, 0, OPEN_WHILE_NEAR, SWITCH_SOUND_LATCH}};

    ScriptBlock block;
    add_party_entities(block, map, "Tallow Green");
    block.entities[ENTITY_DIRECTOR].start.then(yard_company_goes_home());
    // On the first map the game only notes a script's song, for after a battle. So it is also started outright.
    constexpr int PLAY_MUSIC = 0x10;
    Script music = Script().music(block.song(SONG_FIELD)).sound_command(PLAY_MUSIC, SONG_FIELD);
    block.entities[ENTITY_DIRECTOR].base = music.battle_music(block.song(SONG_BATTLE)).then(greeting(block));
    block.entities[ENTITY_DIRECTOR].scripts[SHOW_GIFT] = gift_window(block);
    block.entities[ENTITY_FRIEND].scripts[FRIEND_COMES_OUT] = friend_comes_out(block, map);
    add_square_ways(map);
    block.entities.push_back(berrit(block, map));
    map.people.push_back(room_person("lamplighter", GREETER_HIERARCHY));
    add_pedlar(block, map);
    add_evening(block);  // for those who are there by now
    block.entities.push_back(lamp());

    block.model_count = static_cast<int>(map.people.size());
    map.scripts = encode_scripts(block);
    return map;
}

}  // namespace sample
