// One frame of the wood at 640 x 480 with twenty walking people: logic and drawing, without the present. The aim is
// 4 ms on eight cores.
#include "bench/timing.h"
#include "engine/input.h"
#include "engine/lgp.h"
#include "field/people/models.h"
#include "field/service.h"
#include "graphics/draw.h"
#include "sample/content/people/people.h"
#include "sample/content/rooms/room_kit.h"
#include "state/field_words.h"
#include "state/modes.h"
#include "tests/support/rooms.h"
#include "tests/support/screen.h"

namespace {

using namespace sample;

constexpr int COLUMNS = 5, WARM_UP_FRAMES = 30, RUNS = 500;

// The first is the player, whom the view follows.
ScriptEntity walker(int number, const FieldMap& map) {
    // Fills rows of five, shifted by two columns so that the player, number 0, stands in the
    // middle one at (-40, -120). Number 7 gets (180, -40).
    int x = -260 + (number + 2) % COLUMNS * 110, y = -120 + number / COLUMNS * 80;
    Script start = Script().model_assign(number).solid(false).place_xyi(x, y, triangle_at(map.floor, x, y));
    // Walks 80 to the right and back for ever. Columns are 110 apart, so nobody reaches the next
    // one's place.
    return {.start = start.control_lock(true), .base = Script().loop(Script().move(x + 80, y).move(x, y))};
}

// Fills the wood with as many people as a room may have. The map must come first, since each
// walker looks up the floor triangle under his place.
Bytes crowded_wood() {
    FieldMap map = wood_room();
    auto [palettes, background] = wood_sections();
    map.pictures = {palettes, background};
    map.people.assign(FIELD_MAX_MODELS, room_person("walker", LEADER_HIERARCHY));

    ScriptBlock block = {.model_count = FIELD_MAX_MODELS};
    for (int i = 0; i < FIELD_MAX_MODELS; i++) block.entities.push_back(walker(i, map));
    // One more entity, without a model, which is why model_count leaves it out. It only switches
    // on the mist.
    block.entities.push_back({.start = Script().bg_on(GROUP_MIST, 0)});
    map.scripts = encode_scripts(block);
    return encode_field(map);
}

void open_archives(const TempFolder& folder) {
    Game game;
    // Puts in the two archives that are read below; at() would throw without them.
    add_people(game);
    std::vector<ArchiveMember> beside_the_map = map_lists();
    // The crowded map shares its archive with the lists and the members that the people need
    // there.
    std::ranges::copy(game.archives.at("data/field/flevel.lgp"), std::back_inserter(beside_the_map));
    write_file(folder / "char.lgp", encode_lgp(game.archives.at("data/field/char.lgp")));
    write_file(folder / "flevel.lgp", field_archive({{MAP_WOOD, crowded_wood()}}, beside_the_map));
    lgp_open(folder / "char.lgp", LGP_FIELD_MODELS);
    lgp_open(folder / "flevel.lgp", LGP_FIELD_MAPS);
}

}  // namespace

int main() {
    TestScreen screen;  // on the virtual clock, so the pacer's waits take no time
    EngineContext& ctx = screen.ctx;
    // The room is loaded from these archives, so they must be open before fld_begin.
    open_archives(screen.folder);
    input_start(ctx);
    fld_display_setup(false, GRAPHICS_MODE_HIGH);
    fld_setup("", ctx);
    fld_current_map_id = MAP_WOOD;
    app_current_mode = MAIN_MODE_NONE;
    bench_print("load the room", bench_time(1, [&] { fld_begin(ctx); }));

    auto frame = [&] {
        fld_frame(ctx);
        if (gfx_lock_surface(SurfaceIndex::Back)) gfx_unlock_surface(SurfaceIndex::Back);  // waits for the last pixel
    };
    // Lets the first frames pass untimed, so that one-time work doesn't count and the people are
    // on their way.
    for (int i = 0; i < WARM_UP_FRAMES; i++) frame();
    bench_print("a frame of the wood (goal: 4 ms)", bench_time(RUNS, frame));
    // Shows what the time stands for: it would look too good if few of the people were in view.
    std::printf("%td people drawn, %td walking\n", std::ranges::count(fent_models, true, &FieldModelRender::drawn),
                std::ranges::count(fld.models, MOVE_WALK, &FieldModel::move_state));
    gfx_present(ctx);
    screen.save("bench_field");

    // Closes in the reverse order of the start: the room, the field, then the input.
    fld_quit(ctx);
    fld_shutdown();
    input_stop();
}
