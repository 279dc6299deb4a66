// The battle's menu by itself: a frame's four steps and its drawing, with a full list of spells open at 640x480.
#include <malloc.h>

#include "battle/menu/menu.h"
#include "battle/menu/windows.h"
#include "bench/timing.h"
#include "engine/input.h"
#include "engine/lgp.h"
#include "graphics/draw.h"
#include "state/party_battle_record.h"
#include "tests/battle/driver/driver.h"
#include "tests/support/screen.h"

namespace {

// Advances the menu by a whole frame's steps but lets only the last of them draw, so the layers
// receive one set of drawings. Without a scene no step is taken at all.
void menu_frame(EngineContext& ctx) {
    gfx_frame_pools_reset(ctx);
    if (!gfx_begin_scene(RenderPass::Scene3d, ctx)) return;
    for (int step = 1; step <= BMENU_STEPS_A_FRAME; step++) {
        menu_set_draw_enabled(step == BMENU_STEPS_A_FRAME);
        bmenu_frame();
    }
    bmenu_draw_layers();
    gfx_end_scene(ctx);
}

// Loads and frees the textures the given number of times, then answers the bytes that malloc has
// in use.
size_t heap_after_visits(int visits) {
    while (visits-- > 0) {
        bmenu_textures_load();
        bmenu_textures_free();
    }
    return mallinfo2().uordblks;
}

void measure(DriverType driver, const char* what) {
    TestScreen screen({.driver = driver});
    load_sample_new_game();
    save_record.party = {6, 0, 1};
    lgp_open(build_path("sample-game/data/menu/menu_us.lgp"), LGP_MENU);
    input_start(screen.ctx);
    menu_batches_create();

    bmenu_textures_load();
    bmenu_start();
    // Gives the first member every spell, so that the window has its longest list to show.
    for (uint8_t spell = 0; spell < SPELL_COUNT; spell++) party_battle_records[0].abilities[spell] = {spell, 10};
    while (!bmenu_is_open(BMWIN_BASE)) menu_frame(screen.ctx);
    bmenu_window_focus(BMWIN_MAGIC);
    bench_print(what, bench_time(300, [&] { menu_frame(screen.ctx); }));

    // One visit comes before the first reading, so whatever is allocated once and kept isn't
    // counted against the 50 that follow.
    const size_t heap = heap_after_visits(1);
    // The signed type lets a heap that has shrunk print as a negative number.
    std::printf("    50 further battles keep %td KB (one picture has 64)\n",
                std::ptrdiff_t(heap_after_visits(50) - heap) / 1024);
    menu_textures_free();
    input_stop();
    lgp_close_all();
}

}  // namespace

int main() {
    measure(DriverType::Direct3D, "menu frame, Direct3D (goal: under 1 ms)");
    measure(DriverType::Software, "menu frame, software");
    measure(DriverType::OpenGL, "menu frame, OpenGL");
}
