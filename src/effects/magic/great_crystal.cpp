// Bands of cold swirl round a group, a dais of ice grows under it, and spikes meet above it in a glare. Then a crystal
// drops onto the dais, and both shatter in a cloud.
#include "arena/camera/view.h"
#include "effects/kit/aim.h"
#include "effects/kit/dish.h"
#include "effects/kit/ice_bands.h"
#include "effects/kit/ice_spikes.h"
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"
#include "effects/kit/shards.h"

enum { SPIKE, SKIN, GLARE_LARGE, GLARE_SMALL, SMOKE, SHOCK_WAVE };
EffectFiles great_crystal_files("MAGIC/FLOE2", {glow_model("SPIKE.RSD"), packet_picture("ICE.TIM"),
                                                picture("GLARE_1.TIM"), picture("GLARE_2.TIM"),
                                                sprites("SMOKE_1.TIM", "SMOKE1.SPT"), glow_model("SONIC.RSD", 100)});

namespace {

const EffectMesh GREAT_CRYSTAL =
    turned(joined(textured(ice_crystal_mesh(120, 255), {0, 0, 127, 127}, 0x7800), ice_crystal_mesh()), {2048, 0, 0});
const EffectMesh DAIS = mesh_dish({4, 14, 50}, {20, 60, 120});

constexpr int GREAT_SIZE = 2304;

// It stands whole where `place` says for so many frames, and then flies apart from a point under its middle.
void stand_and_shatter(const EffectMesh& mesh, int whole_frames, int burst_y,
                       std::function<Placement(int frame)> place) {
    const EffectTexture skin = great_crystal_files.texture(SKIN);
    Shards shards(mesh, {.life = 15, .draw = {.texture = skin, .tint = 104}}, place(whole_frames), [=](Shard& shard) {
        const Xyz away = shard.centre - Xyz(0, burst_y, 0);
        const int distance = eff_length(away);
        shard.velocity = eff_with_length(away, distance * distance / PSX_ONE + rand_from(132, 160));
        shard.gravity = {0, rand_from(72, 100), 0};
        shard.spin = rand_tumble(16);
    });
    eff_show(whole_frames + shards.look.life, [=](Frame frame) mutable {
        if (frame < whole_frames) return eff_draw_mesh(shards.mesh, {.texture = skin}, place(frame));
        shards.run(frame - whole_frames);
        for (Shard& shard : shards.shards) shard.gravity.y += shard.gravity.y / 16;
    });
}

// Like the flare in a lens: spots along a line that swings towards the eye.
void glare(Xyz heart) {
    struct Spot {
        int cell, share, scale;
    };
    static constexpr Spot SPOTS[] = {{0, 704, 4736},  {1, 784, 4352},  {2, 2560, 3584}, {3, 3072, 4608},
                                     {4, 2048, 4096}, {5, 1984, 4352}, {5, 1792, 4096}, {5, 1664, 3584},
                                     {6, 1600, 4640}, {7, 512, 4096}};
    static constexpr TextureCell CELLS[] = {
        {-64, -64, 0, 0, 127, 127, 0x7908},   {-64, -64, 128, 0, 127, 127, 0x7B48},
        {-64, -64, 0, 128, 127, 127, 0x7AC8}, {-64, -64, 128, 128, 127, 127, 0x7A88},
        {-32, -32, 0, 0, 63, 63, 0x7B08},     {-32, -32, 64, 0, 63, 63, 0x78C8},
        {-32, -32, 128, 0, 63, 63, 0x7A08},   {-80, -80, 192, 0, 63, 63, 0x7A48}};
    eff_show(19, [=](Frame frame) {
        constexpr Ramp TINT = {{0, 0}, {6, FULL_TINT}, {10, FULL_TINT}, {18, 0}};
        const Xyz to_eye = (bcam_eye - heart).on_floor().scaled(2, 3);
        const Xyz line = eff_turned(to_eye, {0, -4 * frame - 20, 0}).with_y(224 - 18 * frame);
        for (const Spot& spot : SPOTS) {
            const EffectTexture texture = great_crystal_files.texture(spot.cell < 4 ? GLARE_LARGE : GLARE_SMALL);
            eff_draw_sprite_quad({texture, CELLS[spot.cell], TINT(frame)},
                                 eff_point_matrix(heart + line.scaled(spot.share), spot.scale, -spot.scale / 16));
        }
    });
}

// Its top points the way that it flies.
Puff smoke(Xyz ground) {
    const Xyz way = {rand_about(2048), -rand_below(2048), rand_about(2048)};
    return {.look = great_crystal_files.sprite(SMOKE),
            .at = {0, -rand_from(GREAT_SIZE / 2, GREAT_SIZE / 4), 0},
            .velocity = {0, -rand_from(130, 210), 0},
            .life = 8,
            .scale = 11200 * rand_from(2560, 4352) / PSX_ONE,
            .facing = Facing::Free,
            .in = Aim{ground, ground + way}.space({0, -1, 0})};
}

Prop shock_wave(Xyz ground) {
    return {.look = great_crystal_files.model(SHOCK_WAVE),
            .at = ground,
            .life = 13,
            .scale = growing(0, eff_scale_for(GREAT_SIZE, 1200) / 3),
            .fade = fading_out(4, 8),
            .facing = Facing::Floor};
}

}  // namespace

void eff_magic32_alt_start(const Cast& cast) {
    const Xyz ground = eff_targets_centre(cast.targets), heart = ground.with_y(-1536);
    const auto growing_dais = [=](int frame) {
        return Placement{.at = ground, .scale = eff_scale_for(GREAT_SIZE, 550) * std::min(frame, 18) / 18};
    };
    const auto dropping_crystal = [=](int frame) {
        return Placement{.at = heart + Xyz(0, 3000 * frame - 6350, 0), .scale = eff_scale_for(GREAT_SIZE, 1100)};
    };
    ice_darken_until(60);
    ice_bands_swirl(IceBands::Wide, heart);
    eff_timeline(63, [=, cloud = Swarm<Puff>()](Frame frame) {
        if (frame.at(18)) {
            stand_and_shatter(DAIS, 36, 300, growing_dais);
            eff_sound_play_on(1, 479, eff_sound_pan_at(ground));
        }
        if (frame.at(20)) ice_spikes_close_in(great_crystal_files.model(SPIKE), heart, GREAT_SIZE);
        if (frame.at(28)) glare(heart);
        if (frame.at(52)) stand_and_shatter(GREAT_CRYSTAL, 2, 900, dropping_crystal);
        if (frame.at(54)) eff_task_add(shock_wave(ground));
        for (int n = 0; frame >= 54 && n < 8; n++) cloud.add(smoke(ground));
        if (frame.at(62)) eff_hit_all(cast.targets);
    });
    eff_sound_play_on(2, 163, eff_sound_pan_at(ground));
}
