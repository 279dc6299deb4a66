// Scripts that ask for the two mini-games which the system doesn't have.
#include "sample/content/content.h"
#include "sample/content/rooms/room_kit.h"
#include "sample/content/rooms/room_pictures.h"
#include "state/save_vars.h"
#include "tests/road/rooms.h"

namespace {

using namespace sample;

constexpr Operand STARTS = saved(2, 0x50), WENT_ON = saved(2, 0x51);
constexpr SaveBytes<2> COUNTS = 0xCF0;  // the same two

// A square that asks for the game at its first start.
sample::Bytes rooms_with_game(int type) {
    FieldMap map = square_room();
    ScriptBlock block;
    add_party_entities(block, map, "Here");
    const Script game = Script().wait(20).minigame(type, MAP_SQUARE).inc_u8_sat(WENT_ON);
    block.entities[ENTITY_DIRECTOR].base = Script().inc_u8_sat(STARTS).if_u8(STARTS, EQUALS, 1, game);
    block.model_count = int(map.people.size());
    map.scripts = encode_scripts(block);
    map.pictures = {blank_sections().palettes, blank_sections().background};

    Game files;
    add_hand_pictures(files);
    add_members(files, FIELD_MAPS_ARCHIVE, map_lists());
    add_member(files, FIELD_MAPS_ARCHIVE, map_name(MAP_SQUARE), encode_field(map));
    return encode_lgp(files.archives[FIELD_MAPS_ARCHIVE]);
}

TEST(AbsentGames, TheScriptsGoOnAndTheLeaderWalks) {
    const struct {
        int type;
        const char* name;
        MainMode mode;
        std::array<uint8_t, 2> starts_and_went_on;
    } cases[] = {{0, "motorbike chase", MAIN_MODE_BIKE, {2, 0}},
                 {2, "snowboard game", MAIN_MODE_SNOWBOARD, {2, 0}},
                 {6, "snowboard game", MAIN_MODE_SNOWBOARD_ALT, {1, 1}}};
    for (const auto& test : cases) {
        Road road(GRAPHICS_MODE_LOW);
        road.put_file(FIELD_MAPS_ARCHIVE, rooms_with_game(test.type));
        skip_to_new_game(road).patience(200).log(test.name + std::string(" is not part of this system"));
        road.log("Field Start").check([&] { return app_current_mode == test.mode; });
        road.hold_until(Right, [] { return fld_player_place().x > 100; });
        road.then([&] { EXPECT_EQ(save_var(COUNTS), test.starts_and_went_on) << test.type; }).play();
    }
}

}  // namespace
