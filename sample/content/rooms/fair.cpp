// The fairground: four booths, whose attendants start the mini-games.
#include "sample/content/rooms/fair.h"

#include <algorithm>

#include "sample/content/content.h"
#include "sample/content/minigames/booths.h"
#include "sample/content/rooms/square_ways.h"
#include "sample/content/sound/songs.h"

namespace sample {
namespace {

constexpr Booth (*BOOTHS[])() = {
    zandrel_booth,
    condor_booth,
    submarine_booth,
    coaster_booth,
};

enum { TELL_RESULT = 3 };  // of an attendant

constexpr int ATTENDANT_Y = 70;

// An attendant stands beside the counter, on the side of the gate.
int attendant_x(FairGame game) {
    const int x = BOOTH_X[std::ranges::find(FAIR_GAMES, game) - FAIR_GAMES];
    return x < 0 ? x + 40 : x - 40;
}

std::string model_name(const Booth& booth) { return "fai" + std::to_string(int(booth.game)); }

void add_booth(const Booth& booth, ScriptBlock& block, FieldMap& map) {
    const int type = int(booth.game), x = attendant_x(booth.game), entity = int(block.entities.size());
    const Place back = before_booth(booth.game);
    Script leave = Script().fade(DARKEN_OUT, 0, 0, 0, 16, 0).fade_wait().set_u8(GAME_PLAYED, type);
    const Attendant attendant = {block, booth.name,
                                 leave.minigame(type, MAP_FAIR, back.x, back.y, back.triangle, back.direction)};

    Script start = Script().model_assign(int(map.people.size()));
    block.entities.push_back(
        {.start = start.place_xyi(x, ATTENDANT_Y, triangle_at(map.floor, x, ATTENDANT_Y)).dir_set(SOUTH),
         .scripts = {{SCRIPT_TALK, conversation(booth.talk(attendant))},
                     {TELL_RESULT, conversation(Script().fade_wait().then(booth.result(attendant)))}}});
    block.entities[ENTITY_DIRECTOR].base.if_u8(
        GAME_PLAYED, EQUALS, type, Script().set_u8(GAME_PLAYED, 0).call_entity(entity, CALL_LEVEL, TELL_RESULT));
    map.people.push_back(room_person(model_name(booth), model_name(booth) + ".HRC"));
}

}  // namespace

Script Attendant::say(const std::string& words) const {
    std::string pages = speaker(name) + words;
    for (size_t at = 0; (at = pages.find(NEXT_PAGE, at)) != pages.npos;)
        pages.insert(at += std::string_view(NEXT_PAGE).size(), speaker(name));
    return sample::say(block, pages);
}

Script Attendant::choose(const std::string& question, const std::vector<Answer>& answers) const {
    return sample::choose(block, highlight(name) + "  " + question, answers);
}

std::vector<FloorTriangle> fair_floor() {
    return floor_of(-400, 300,
                    {
                        "###..###",  // the way to the square
                        "###S.###",  // booths on either side
                        "........",  //
                        "........",  //
                        "#......#",  //
                    });
}

Place fair_arrival() { return place_on(MAP_FAIR, fair_floor(), 10, 40, SOUTH); }

Place before_booth(FairGame game) {
    return place_on(MAP_FAIR, fair_floor(), attendant_x(game), ATTENDANT_Y - TALKING_DISTANCE, NORTH);
}

FieldMap fair_room() {
    FieldMap map;
    map.camera = ROOM_CAMERA;
    map.floor = fair_floor();
    map.exits = {exit_to({-100, 225}, {100, 225}, square_arrival(Way::Fair))};

    ScriptBlock block;
    add_party_entities(block, map, "Lantern Fair");
    block.entities[ENTITY_DIRECTOR].base = Script().music(block.song(SONG_FAIR));
    for (auto booth : BOOTHS) add_booth(booth(), block, map);

    block.model_count = static_cast<int>(map.people.size());
    map.scripts = encode_scripts(block);
    return map;
}

void add_attendants(Game& game) {
    for (auto booth : BOOTHS) add_members(game, FIELD_MODELS_ARCHIVE, person_files(model_name(booth()), booth().look));
}

}  // namespace sample
