#include "tests/world/stage.h"

#include "engine/lgp.h"
#include "sample/content/world/tiles.h"
#include "state/played_game.h"
#include "state/save_vars.h"
#include "state/world_words.h"
#include "tests/support/fresh_start.h"
#include "world/camera.h"
#include "world/encounters.h"
#include "world/entities/boarding.h"
#include "world/entities/placing.h"
#include "world/files.h"
#include "world/light_zones.h"
#include "world/mode.h"
#include "world/music.h"
#include "world/script/calls.h"
#include "world/script/machine.h"
#include "world/service.h"
#include "world/steps.h"
#include "world/terrain/streaming.h"
#include "world/view/passes.h"
#include "world/view/sky.h"

// What a visit begins with, for the tests that use the map's parts without one.
static const bool renewed = before_each_test([] {
    wm_mode = {};
    wm_camera = {};
    wm_boarding = {};
    wm_encounters = {};
    wm_entity_pool_reset();
    wm_sounds_stop();
    wm_zones_reset();
    wm_sky_reset();
});

Stage::Stage(GraphicsMode mode, DriverType driver) : screen({.mode = mode, .driver = driver}) {
    app_paths.data_path = build_path("sample-game/data/");
    lgp_open(app_paths.data_path + "wm/world_us.lgp", LGP_WORLD);
    rsd_build_mode_set(false);
    input_start(screen.ctx);
    save_record = {.party = {0, NO_CHARACTER, NO_CHARACTER}};
    played_game.encounters_off = true;
}

Stage::~Stage() {
    wm_in_menu = false;
    wm_end(screen.ctx);
    input_stop();
    lgp_close_all();
}

void Stage::use_land(const island::Land& land) {
    island::TileSet tiles;
    const Bytes block = island::land_block(land, 0, 0, tiles);
    sample::Writer file;
    for (int i = 0; i < 63; i++) file.append(block);
    app_paths.data_path = screen.folder / "data/";
    write_file(app_paths.data_path + "wm/wm0.map", file.bytes);
}

void Stage::enter(int entry, int chapter) {
    save_var_set(VAR_STORY_PROGRESS, chapter);
    wm_entry = {WM_FROM_FIELD, entry};
    wm_begin(screen.ctx);
    update(40);
}

void Stage::start(const island::Script& script) {
    wm_files.script = island::encode_script(script);
    wm_files.script.resize(0x7000);
    wm_entity_pool_reset();
    wm_script_init();
    wm_call_system(SYSTEM_START);
    wm_script_run_all();
}

void Stage::play_as(int model, const WmVector& position, int facing) {
    start({});
    wm_entities.player = wm_entity_create(model);
    wm_entity_turn_at_once(facing, player());
    travel(position);
}

void Stage::travel(const WmVector& position) {
    wm_entities.climb_frames = 0;
    player().ground = {};
    wm_player_place(position);
    wm_terrain_reset();
    wm_start_blocks_load(position);
    update(2);
}

void Stage::update(int count, uint32_t buttons) {
    wm_mode.draw_enabled = false;
    for (int i = 0; i < count; i++) {
        input_override(buttons);
        if (wm_update() != UpdateOutcome::Stay) return;
    }
}

VideoPicture Stage::picture(const std::string& name, uint32_t buttons) {
    wm_mode.draw_enabled = true;
    input_override(buttons);
    auto draw = [&] {
        wm_update();
        wm_draw_passes(screen.ctx);
    };
    screen.frame(draw, {});
    return name.empty() ? screen.picture() : screen.save("world_" + name);
}

island::Land flat_land(island::Terrain type) {
    island::Land land = {island::BLOCK_CELLS, island::BLOCK_CELLS};
    std::ranges::fill(land.points, island::GroundPoint{0, island::Surface::Grass, type});
    return land;
}
