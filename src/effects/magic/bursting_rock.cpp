// Blades of light wheel over the ground, it flashes, and a rock grows out of it in a spray of chips. The lesser spell's
// sinks back under one target, and under several flies apart upwards. The greater's shoots up, twists and falls to
// pieces.
#include "effects/kit/kit.h"
#include "effects/kit/morph.h"
#include "effects/kit/scales.h"
#include "effects/kit/shapes.h"
#include "effects/kit/shards.h"

// The greater spell has four blades, where the lesser has one, its solid chips and its rock.
enum { SKIN, SKIN_FADING, FLASH, CHIPS_FADING, BLADE, CHIPS, ROCK, SMOKE = BLADE + 4 };
EffectFiles bursting_rock_files("MAGIC/HEAVE",
                                {solid_packet_picture("SKIN.TIM"), packet_picture("SKIN.TIM"),
                                 packet_picture("LIGHT_5.TIM"), picture("STONE.TIM"), glow_model("LIGHT_1.RSD"),
                                 solid_sprites("STONE.TIM", nullptr), solid_model("ROCK.RSD", 28)});
EffectFiles twisting_rock_files("MAGIC/CRAG",
                                {solid_packet_picture("SKIN.TIM"), packet_picture("SKIN.TIM"),
                                 packet_picture("CHIPS.TIM"), picture("CHIPS.TIM"), glow_model("LIGHT_1.RSD"),
                                 glow_model("LIGHT_2.RSD"), glow_model("LIGHT_3.RSD"), glow_model("LIGHT_4.RSD"),
                                 glow_model("SMOKE.RSD")},
                                {{88, 89}});

namespace {

constexpr int BLADE_LENGTH = 2500;

// ---- What both have

// A heap on y = 0, of 96 faces.
EffectMesh rough_heap(int radius, int height) {
    uint32_t state = uint32_t(radius);
    return reshaped(mesh_dome(radius, height, 12, 8), [&](Xyz at) {
        state = state * 1664525 + 1013904223;
        const int roughness = int(state >> 16) % 1900;
        return at.scaled(PSX_ONE - roughness / 3).with_y(at.y * (PSX_ONE - roughness) / PSX_ONE);
    });
}

EffectMesh in_stone(EffectMesh mesh) { return textured(sunlit(std::move(mesh), 90, 255), {0, 0, 127, 127}, 0x7800); }

Xyz tumbling() { return {16 * rand_from(-7, 15), 0, 16 * rand_from(-7, 15)}; }

ShardLook stone_shards(EffectFiles& files, int solid_frames, int life) {
    return {.life = life,
            .fade = fading_out(solid_frames, life - solid_frames),
            .draw = {.texture = files.texture(SKIN)},
            .fading = files.texture(SKIN_FADING)};
}

void flash_ground(EffectTexture texture, int palette, Xyz at, int frames) {
    eff_show(frames, [=](Frame frame) {
        constexpr Ramp SCALE = {{1, PSX_ONE}, {3, 0}};
        Pen({.at = at, .scale = SCALE(frame), .facing = Facing::Floor}, {.texture = texture, .palette = palette})
            .rectangle(-2560, -2560, 5120, 5120, FULL_TINT, {0, 128, 128, 127});
    });
}

struct ChipKind {
    EffectFiles& files;
    int entry, v, palette;
};

struct Chip {
    const ChipKind* kind;
    int column, scale;
    Xyz at, velocity, gravity;

    bool run(int age) {
        const TextureCell cell = {.y = -32, .u = 128, .v = kind->v, .palette = kind->palette};
        const EffectTexture texture = kind->files.texture(age < 4 ? kind->entry : CHIPS_FADING);
        eff_draw_sprite({strip(texture, cell), column, dimming(4, 4)(age)}, eff_point_matrix(at, scale, -scale / 16));
        eff_fly(at, velocity, gravity);
        return age < 7;
    }
};

// The later in the rock's growth, the less high they get.
void spray_chips(const ChipKind& kind, Xyz ground, int reach, int frame, int count = 4, int least_scale = 2048) {
    for (int column = rand_below(4); count-- > 0; column = (column + 1) % 4) {
        eff_task_add(Chip{&kind,
                          column,
                          least_scale + 1365 * rand_below(4),
                          ground + Xyz(rand_about(reach), -rand_below(reach / 8), rand_about(reach)),
                          {0, 32 * column + 2 * frame - 384, 0},
                          {0, rand_from(frame + 12, 12), 0}});
    }
}

// ---- The lesser spell

namespace lesser {

EffectFiles& files = bursting_rock_files;
constexpr int ROCK_RADIUS = 1900;
const ChipKind CHIP = {files, CHIPS, 0, 0x78C8};
const EffectMesh FRAGMENTS = in_stone(rough_heap(ROCK_RADIUS, 852));

void raise_blade(Xyz ground, int hold, int angle, int size, int rise) {
    eff_task_add(Prop{.look = files.model(BLADE),
                      .at = ground,
                      .life = hold + 9,
                      .scale = eff_scale_for(size, BLADE_LENGTH),
                      .scale_y = Ramp{{0, 0}, {PSX_ONE / rise, PSX_ONE}},
                      .brightness = dimming(hold, 8),
                      .angles = {0, angle, 0},
                      .spin = {0, -32, 0}});
}

// From its middle outwards.
void fly_up(Shard& shard) {
    const int lateness = (shard.centre.x * shard.centre.x + shard.centre.z * shard.centre.z) / 150416;
    shard.delay = lateness - 3;
    shard.velocity = {0, -(28 - lateness) * rand_from(3, 2), 0};
    shard.spin = tumbling();
}

void under_one(int row) {
    const Xyz ground = eff_hit_point(row).on_floor();
    const int size = eff_capped_size(row, 224, ROCK_RADIUS), scale = eff_scale_for(size, ROCK_RADIUS);
    const Prop rock = {
        .look = files.model(ROCK), .at = ground, .life = 25, .scale = {{0, 0}, {6, scale}, {18, scale}, {24, 0}}};
    eff_timeline(37, [=](Frame frame) {
        if (frame.at(1)) raise_blade(ground, 23, 256, size, 186);
        if (frame.at(5)) raise_blade(ground, 26, 2304, size, 195);
        if (frame.at(18)) eff_task_add(rock);
        if (frame.at(36)) eff_hit_post(row);
    });
}

void under_several(RowMask targets) {
    constexpr int SIZE = 1120, GROWS = 31, BURSTS = 63, GROWTH = 84;
    const Xyz ground = eff_targets_centre(targets);
    const auto flash = [=](int x, int z) { flash_ground(files.texture(FLASH), 0x7888, ground + Xyz(x, 0, z), 4); };
    const Prop rock = {
        .look = files.model(ROCK), .at = ground, .life = BURSTS - GROWS, .scale = {{0, 0}, {23, PSX_ONE}}};
    eff_timeline(106, [=, fragments = Shards(FRAGMENTS, stone_shards(files, 7, 29), {.at = ground}, fly_up)](
                          Frame frame) mutable {
        if (frame.at(1)) raise_blade(ground, 23, 256, 2 * SIZE, 186);
        if (frame.at(5)) raise_blade(ground, 25, 2304, 2 * SIZE, 195);
        if (frame.at(10)) raise_blade(ground, 26, 256, SIZE, 273);
        if (frame.at(14)) raise_blade(ground, 27, 2304, SIZE, 315);
        if (frame.at(20)) flash(1120, 840);
        if (frame.at(26)) flash(-1400, 980);
        if (frame.at(30)) flash(560, -1260);
        if (frame.at(GROWS)) eff_task_add(rock);
        if (const int grown = frame + 1 - GROWS; grown >= 1 && grown <= 23)
            spray_chips(CHIP, ground, GROWTH * grown, grown);
        if (frame.at(BURSTS)) eff_hit_all(targets);
        if (frame >= BURSTS) fragments.run(frame - BURSTS);
    });
}

}  // namespace lesser

// ---- The greater spell

namespace greater {

EffectFiles& files = twisting_rock_files;
constexpr int ROCK_RADIUS = 1450, ROCK_HEIGHT = 732;
const ChipKind CHIP = {files, CHIPS_FADING, 128, 0x7AC8};
const EffectMesh HEAP = in_stone(rough_heap(ROCK_RADIUS, ROCK_HEIGHT));
const EffectMesh TWISTED = reshaped(HEAP, [](Xyz at) {
    return eff_turned(at.scaled(PSX_ONE + 2 * at.y).with_y(at.y), {0, at.y, 0});
});

struct Blade {
    int frame, angle, scale;
};
struct Flash {
    int frame;
    Xyz offset;
};
struct Eruption {
    int grows, lasts;  // the rock's first frame, and those for which it stays whole
    int chips, least_chip_scale;
    int fall;
    bool smokes;
    std::vector<Blade> blades;
    std::vector<Flash> flashes;
};

// clang-format off
const Eruption UNDER_ONE = {
    .grows = 8, .lasts = 24, .chips = 3, .least_chip_scale = 1024, .fall = 8, .smokes = false,
    .blades = {{1, 256, 4096}, {3, 3200, 3072}, {5, 1024, 4096}, {8, 2200, 2600}, {11, 3980, 3600}, {13, 1600, 4096},
               {16, 2680, 2200}, {18, 768, 3800}},
    .flashes = {}};
const Eruption UNDER_SEVERAL = {
    .grows = 12, .lasts = 26, .chips = 4, .least_chip_scale = 2048, .fall = 16, .smokes = true,
    .blades = {{1, 256, 4096}, {2, 2600, 3072}, {4, 1024, 2400}, {5, 1800, 2900}, {7, 3980, 3600}, {8, 1600, 4096},
               {9, 3100, 2200}, {11, 500, 3800}, {12, 1100, 3000}, {15, 2400, 4096}, {17, 3800, 2800}, {19, 1900, 4096}},
    .flashes = {{5, {-1400, 0, 1000}}, {6, {-400, 0, -1400}}, {7, {900, 0, 800}}, {8, {-850, 0, -700}},
                {9, {-550, 0, 600}}, {13, {450, 0, 900}}, {15, {1200, 0, -950}}}};
// clang-format on

void open_blade(Xyz ground, int number, int angle, int scale) {
    eff_task_add(Prop{.look = files.model(BLADE + number % 4),
                      .at = ground,
                      .life = 16,
                      .scale = {{0, 0}, {7, scale}, {9, scale}, {16, 0}},
                      .scale_y = PSX_ONE,
                      .scale_z = scale,
                      .angles = {0, angle, 0},
                      .spin = {0, -64, 0}});
}

Prop smoke_ring(Xyz ground, int growth) {
    const int scale = eff_scale_for(growth, 2 * ROCK_RADIUS);
    return {.look = files.model(SMOKE),
            .at = ground,
            .life = 13,
            .scale = growing(scale, scale * 3 / 2),
            .scale_y = growing(PSX_ONE, -341)};
}

// It spreads flat for 12 frames, shoots up in 4, and twists in 4 more.
void grow_rock(const Eruption& eruption, Xyz ground, int size) {
    constexpr int SPREAD = 12;
    const int scale = eff_scale_for(size, ROCK_RADIUS);
    const Ramp across = {{0, 0}, {SPREAD, scale}}, up = {{SPREAD, 16}, {16, scale}}, twist = {{16, 0}, {20, PSX_ONE}};
    eff_show(eruption.lasts, [=, &eruption, rock = HEAP](Frame frame) mutable {
        eff_morph(rock, HEAP.vertices, TWISTED.vertices, twist(frame));
        eff_draw_mesh(rock, {.texture = files.texture(SKIN)},
                      {.at = ground.with_y(-12), .scale = {across(frame), up(frame), across(frame)}});
        if (frame < SPREAD)
            spray_chips(CHIP, ground, size / SPREAD * (frame + 1) / 2, frame, eruption.chips,
                        eruption.least_chip_scale);
    });
}

Shards falling_pieces(const Eruption& eruption, Xyz ground, int size) {
    const EffectMesh rock = reshaped(TWISTED, [=](Xyz at) { return at.scaled(size, ROCK_RADIUS); });
    return Shards(rock, stone_shards(files, 3, 16), {.at = ground}, [&](Shard& shard) {
        shard.delay = 1;
        shard.velocity = {0, eruption.fall * rand_from(3, 2), 0};
        shard.spin = tumbling();
    });
}

void erupt(const Eruption& eruption, RowMask targets, Xyz ground, int size) {
    const int bursts = eruption.grows + eruption.lasts;
    eff_timeline(bursts + 20, [=, &eruption](Frame frame) {
        for (int number = 0; const Blade& blade : eruption.blades) {
            if (frame.at(blade.frame)) open_blade(ground, number, blade.angle, size * blade.scale / BLADE_LENGTH);
            number++;
        }
        for (const Flash& flash : eruption.flashes)
            if (frame.at(flash.frame)) flash_ground(files.texture(FLASH), 0x7A88, ground + flash.offset, 1);
        if (frame.at(eruption.grows)) grow_rock(eruption, ground, size);
        if (frame.at(eruption.grows) && eruption.smokes) eff_task_add(smoke_ring(ground, size / 12));
        if (frame.at(bursts)) {
            eff_task_add(falling_pieces(eruption, ground, size));
            eff_hit_all(targets);
        }
    });
}

}  // namespace greater
}  // namespace

void eff_magic37_start(const Cast& cast) {
    const bool one = eff_mask_count(cast.targets) == 1;
    if (one)
        lesser::under_one(cast.first_target());
    else
        lesser::under_several(cast.targets);
    eff_sound_play(one ? 64 : 212, eff_sound_pan_targets(cast.targets));
}

void eff_magic38_start(const Cast& cast) {
    using namespace greater;
    const int pan = eff_sound_pan_targets(cast.targets), row = cast.first_target();
    if (eff_mask_count(cast.targets) == 1) {
        erupt(UNDER_ONE, cast.targets, eff_hit_point(row).on_floor(), eff_capped_size(row, 512, 1900));
        eff_sound_play(88, pan);
    } else {
        erupt(UNDER_SEVERAL, cast.targets, eff_targets_centre(cast.targets), 2048);
        eff_sound_play_list(0, pan);
    }
}
