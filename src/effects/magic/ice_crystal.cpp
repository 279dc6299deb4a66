// Spikes of ice rush in from six sides, the view flashes, and a crystal stands there and bursts. Round a group, bands
// of cold swirl first. The great form also grows a dais, glares at the eye, and drops its crystal onto that in a cloud.
#include "arena/camera/view.h"
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"
#include "effects/kit/shards.h"
#include "effects/magic/dish.h"
#include "effects/magic/ice_bands.h"

enum { SPIKE, CRYSTAL, SKIN = CRYSTAL, GLARE_LARGE, GLARE_SMALL, SMOKE, SHOCK_WAVE };
EffectFiles ice_crystal_files("MAGIC/FLOE", {glow_model("SPIKE.RSD"), glow_model("CRYSTAL.RSD", 50)});
EffectFiles great_crystal_files("MAGIC/FLOE2", {glow_model("SPIKE.RSD"), packet_picture("ICE.TIM"),
                                                picture("GLARE_1.TIM"), picture("GLARE_2.TIM"),
                                                sprites("SMOKE_1.TIM", "SMOKE1.SPT"), glow_model("SONIC.RSD", 100)});

namespace {

// A faceted ball, drawn out to two points.
EffectMesh mesh_crystal(Rgb shade, Rgb lit) {
    const std::vector<OutlinePoint> outline = {{0, -1369},  {330, -1010}, {700, -760}, {1000, -440}, {1130, -120},
                                               {1090, 200}, {900, 500},   {600, 740},  {280, 900},   {0, 1140}};
    return sunlit(triangulated(mesh_lathe(outline, 8)), shade, lit);
}

const EffectMesh ONE_SKIN = mesh_crystal({0, 6, 34}, {22, 54, 96});
const EffectMesh TWO_SKINS = joined(ONE_SKIN, ONE_SKIN);
const EffectMesh GREAT_CRYSTAL =
    turned(joined(textured(mesh_crystal(120, 255), {0, 0, 127, 127}, 0x7800), ONE_SKIN), {2048, 0, 0});
const EffectMesh DAIS = mesh_dish({4, 14, 50}, {20, 60, 120});

constexpr int FLASH = 24, CLOSED = 26;  // from the spikes' start

// ---- The spikes

struct Wave {
    int frame, least_flight;
    Xyz tilt;
    bool fades;  // as it arrives; else it stays until the flash
};
constexpr Wave WAVES[] = {{1, 4, {0, 256, 0}, true}, {2, 5, {384, -256, 0}, true},  {3, 6, {-384, 512, 0}, true},
                          {7, 4, {0, 0, 0}, false},  {9, 5, {512, -512, 0}, false}, {10, 6, {512, 512, 0}, false}};
constexpr Xyz SIDES[] = {{0, 0, 0}, {2048, 0, 0}, {3072, 0, 0}, {1024, 0, 0}, {1024, 1024, 0}, {1024, 3072, 0}};

void shoot_spike(ModelLook spike, const Wave& wave, const Placement& side) {
    const int distance = rand_from(4000, 2000), flight = wave.least_flight + distance % 4;
    const Ramp left = {{0, distance}, {flight, 0}}, brightness = wave.fades ? dimming(flight, 6) : FULL_TINT;
    eff_show((wave.fades ? flight + 6 : FLASH - wave.frame) + 1, [=](Frame frame) {
        Placement place = side;
        place.at += eff_turned({0, -left(frame), 0}, side.angles);
        eff_draw_model({spike, Brightness{brightness(frame)}}, place);
    });
}

void close_in(EffectFiles& files, Xyz heart, int size) {
    const int scale = eff_scale_for(std::min(size, 1000), 1250);
    eff_timeline(CLOSED + 1, [=, spike = files.model(SPIKE)](Frame frame) {
        for (const Wave& wave : WAVES)
            for (Xyz side : SIDES)
                if (frame.at(wave.frame)) shoot_spike(spike, wave, {heart, side + wave.tilt, scale});
        if (frame.at(FLASH)) eff_flash_fade_start(1);
        if (frame.at(CLOSED)) eff_flash_fade_back(4);
    });
}

void darken_until(int frame) { eff_stage_tint({.level = {{0, 0}, {10, 2048}, {frame, 2048}, {frame + 10, 0}}}); }

// ---- The crystal

void form_crystal(Xyz heart, int scale, int frames, int fade_frames) {
    eff_task_add(Prop{.look = ice_crystal_files.model(CRYSTAL),
                      .at = heart,
                      .life = frames,
                      .scale = scale,
                      .fade = {{0, 4096}, {fade_frames, 0}}});
}

// From the top down, and the later the faster.
Shards rising_shards(Xyz heart, int scale) {
    const EffectMesh mesh = reshaped(TWO_SKINS, [=](Xyz at) { return at.scaled(scale); });
    return Shards(mesh, {.life = 10, .fade = fading_out(3, 7)}, {.at = heart}, [](Shard& shard) {
        const int depth = TWO_SKINS.centre_of(TWO_SKINS.faces[shard.number]).y + 2200;
        const int lateness = depth * depth / 484000;
        shard.delay = lateness - 5;
        shard.velocity = {0, -(lateness + 12) * rand_from(2, 4), 0};
        shard.spin = {12 * rand_from(-7, 15), 0, 12 * rand_from(-7, 15)};
    });
}

Shards bursting_shards(Xyz heart, int scale) {
    return Shards(TWO_SKINS, {.life = 14, .fade = fading_out(6, 8)}, {.at = heart, .scale = scale}, [](Shard& shard) {
        shard.velocity = shard.normal.scaled(rand_from(280, 120));
        shard.gravity = -shard.normal.scaled(rand_from(9, 12));
    });
}

void freeze_one(int row) {
    const Xyz heart = eff_hit_point(row);
    const int size = eff_capped_size(row, 256, 1644), scale = eff_scale_for(size, 1000);
    darken_until(CLOSED + 23);
    close_in(ice_crystal_files, heart, size);
    eff_timeline(CLOSED + 16, [=](Frame frame) {
        if (frame.at(CLOSED)) form_crystal(heart, scale, 11, 8);
        if (frame.at(CLOSED + 11))
            eff_show(23, [shards = rising_shards(heart, scale)](Frame age) mutable { return shards.run(age); });
        if (frame.at(CLOSED + 15)) eff_hit_post(row);
    });
    eff_sound_play(121, eff_sound_pan_targets(row_bit(row)));
}

void freeze_group(RowMask targets) {
    constexpr int SIZE = 1792, SCALE = eff_scale_for(SIZE, 1000), SPIKES = 20, FORMED = SPIKES + CLOSED;
    const Xyz heart = Xyz(eff_targets_centre(targets)).with_y(-1280);
    darken_until(FORMED + 23);
    ice_bands_swirl(IceBands::Narrow, heart);
    eff_timeline(FORMED + 9, [=](Frame frame) {
        if (frame.at(SPIKES)) {
            close_in(ice_crystal_files, heart, SIZE);
            eff_sound_play_on(1, 121, eff_sound_pan_targets(targets));
        }
        if (frame.at(FORMED)) form_crystal(heart, SCALE, 2, 2);
        if (frame.at(FORMED + 2)) eff_task_add(bursting_shards(heart, SCALE));
        if (frame.at(FORMED + 8)) eff_hit_all(targets);
    });
    eff_sound_play_on(2, 163, eff_sound_pan_targets(targets));
}

// ---- The great form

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
        shard.spin = {16 * rand_from(-7, 15), 0, 16 * rand_from(-7, 15)};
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

void eff_magic32_start(const Cast& cast) {
    if (eff_mask_count(cast.targets) == 1) return freeze_one(cast.first_target());
    freeze_group(cast.targets);
}

void eff_magic32_alt_start(const Cast& cast) {
    const Xyz ground = eff_targets_centre(cast.targets), heart = ground.with_y(-1536);
    const auto growing_dais = [=](int frame) {
        return Placement{.at = ground, .scale = eff_scale_for(GREAT_SIZE, 550) * std::min(frame, 18) / 18};
    };
    const auto dropping_crystal = [=](int frame) {
        return Placement{.at = heart + Xyz(0, 3000 * frame - 6350, 0), .scale = eff_scale_for(GREAT_SIZE, 1100)};
    };
    darken_until(60);
    ice_bands_swirl(IceBands::Wide, heart);
    eff_timeline(63, [=, cloud = Swarm<Puff>()](Frame frame) {
        if (frame.at(18)) {
            stand_and_shatter(DAIS, 36, 300, growing_dais);
            eff_sound_play_on(1, 479, eff_sound_pan_at(ground));
        }
        if (frame.at(20)) close_in(great_crystal_files, heart, GREAT_SIZE);
        if (frame.at(28)) glare(heart);
        if (frame.at(52)) stand_and_shatter(GREAT_CRYSTAL, 2, 900, dropping_crystal);
        if (frame.at(54)) eff_task_add(shock_wave(ground));
        for (int n = 0; frame >= 54 && n < 8; n++) cloud.add(smoke(ground));
        if (frame.at(62)) eff_hit_all(cast.targets);
    });
    eff_sound_play_on(2, 163, eff_sound_pan_at(ground));
}
