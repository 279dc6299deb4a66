#include "minigames/visit.h"

#include <gtest/gtest.h>

#include "graphics/draw.h"
#include "graphics/state.h"
#include "model/geometry_state.h"
#include "model/pose.h"
#include "model/projection.h"
#include "sound/sound.h"
#include "tests/support/screen.h"

namespace {

TEST(Visit, StepsFallDueByTheClockAndAStallIsMadeUpOnlyInPart) {
    clock_use_virtual();
    FrameSchedule schedule = minigame_schedule(50);
    const Ticks start = clock_ticks();
    const struct {
        int busy_ms, steps, now_ms;
    } frames[] = {{0, 1, 0}, {5, 1, 20}, {19, 1, 40}, {45, 2, 85}, {0, 1, 100}, {1010, 4, 1110}, {0, 1, 1120}};
    for (auto [busy_ms, steps, now_ms] : frames) {
        clock_sleep_ms(busy_ms);
        EXPECT_EQ(minigame_steps_due(schedule, 4), steps) << now_ms;
        EXPECT_NEAR(double(clock_ticks() - start) / TICKS_PER_MS, now_ms, 0.5);
    }
}

TEST(Visit, AGameLeavesThingsAsItFoundThem) {
    TestScreen screen({.driver = DriverType::Software});
    EngineContext& ctx = screen.ctx;
    auto surroundings = [&] {
        return std::tuple(ctx.gfx->device_matrix, ctx.gfx->model_matrix, ctx.near_plane, ctx.projection_offset_y,
                          psx_geom.column_vectors, psx_geom.offset_x, psx_geom.shift_y, anm_get_rotation_flags(),
                          ctx.gfx->state_blocks->switches.on);
    };
    const auto before = surroundings();
    minigame_arrive(ctx);
    gfx_set_viewport(10, 10, 100, 100, ctx);
    mat_projection_set(30, 1, 100, 0, 0, 100, 100, ctx);
    psx_apply_projection_offset(3, 40);
    mat_model_set(mat_uniform_scale(2), ctx);
    mat_view_set(mat_rotation_x(20), ctx);
    psx_set_column_vector_mode(true);
    psx_set_geom_offset(160, 120);
    anm_set_rotation_flags(0);
    gfx_set_render_state(STATE_NO_CULLING, true, ctx);

    std::vector<SoundRequest> requests;
    snd_command_listen([&](const SoundRequest& request) { requests.push_back(request); });
    minigame_put_back(ctx);
    snd_command_listen(nullptr);
    EXPECT_TRUE(surroundings() == before);
    for (SoundRequest needed : {SoundRequest{SOUND_RESUME_ALL},
                                {SOUND_EFFECTS_STOP},
                                {SOUND_ALL_VOLUME, {127}},
                                {SOUND_ALL_PITCH},
                                {SOUND_MUSIC_VOLUME, {127}}})
        EXPECT_EQ(std::ranges::count(requests, needed), 1) << needed.op;
}

}  // namespace
