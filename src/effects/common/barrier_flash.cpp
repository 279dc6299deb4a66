#include "effects/common/barrier_flash.h"

#include "effects/kit/kit.h"

namespace {

// Each is a quarter of its shell.
enum { BARRIER, MAGIC_BARRIER, REFLECTION };
EffectFiles files("EFFECT/BARRIER", {glow_model("BARRIER.RSD", 50), glow_model("MBARRIER.RSD", 50).two_sided(),
                                     glow_model("REFLECT.RSD")});

void eff_barrier_flash_spawn(int row, int entry) {
    eff_files_load(files, FilesKept::ForTheFight);
    const auto draw = [=](Frame frame) {
        constexpr Ramp FADE = {{0, 4096}, {4, 0}, {12, 0}, {16, 4096}};
        const BattleActor& actor = btl_actor(row);
        const Xyz at = eff_hit_point(row) + eff_ahead(row, actor.size + 100).scaled(actor.scale);
        eff_draw_model_mirrored({.model = files.model(entry), .light = Fade{FADE(frame)}},
                                {.at = at, .angles = actor.rotation, .scale = actor.scale}, MIRROR_X, MIRROR_Y);
    };
    eff_show(16, draw, eff_second_pool);
}

}  // namespace

void eff_barrier_flash_start0(int row) { eff_barrier_flash_spawn(row, BARRIER); }
void eff_barrier_flash_start1(int row) { eff_barrier_flash_spawn(row, MAGIC_BARRIER); }
void eff_barrier_flash_start2(int row) { eff_barrier_flash_spawn(row, REFLECTION); }
