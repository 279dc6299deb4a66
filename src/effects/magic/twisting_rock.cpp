// Blades of light open over the ground, it flashes, and a rock spreads there in a spray of chips. It shoots up, twists
// into a spire, and falls to pieces.
#include "effects/kit/eruption.h"
#include "effects/kit/kit.h"
#include "effects/kit/morph.h"
#include "effects/kit/scales.h"
#include "effects/kit/shapes.h"

// Throws up one rock, under a lone target or amid several, driven by a table of frames, chips and
// flashes. The main timeline opens the blades, sets off the flashes and starts the rock; when the
// rock's frames run out it swaps in falling pieces and posts the hits. The rock morphs between two
// meshes made at start-up from one heap, and the pieces are cut from the second, so the shapes
// match at the swap. The first entries of the file list serve the eruption kit and must stay ahead
// of the blades.
enum { BLADE = ERUPTION_ENTRIES, SMOKE = BLADE + 4 };
EffectFiles twisting_rock_files("MAGIC/CRAG",
                                {solid_packet_picture("SKIN.TIM"), packet_picture("SKIN.TIM"),
                                 packet_picture("CHIPS.TIM"), picture("CHIPS.TIM"), glow_model("LIGHT_1.RSD"),
                                 glow_model("LIGHT_2.RSD"), glow_model("LIGHT_3.RSD"), glow_model("LIGHT_4.RSD"),
                                 glow_model("SMOKE.RSD")},
                                {{88, 89}});

namespace {

EffectFiles& files = twisting_rock_files;
constexpr int ROCK_RADIUS = 1450, ROCK_HEIGHT = 732;
const ChipKind CHIP = {files, CHIPS_FADING, 128, 0x7AC8};
const EffectMesh HEAP = eruption_heap(ROCK_RADIUS, ROCK_HEIGHT);
// Up is negative, so the higher a point is, the more it is drawn in and turned. The foot keeps
// 3400 of 4096 of its width and does not turn; a point 732 up keeps 1204, moves to 2928 up and
// turns by 1464. Only positions change, so the vertices still pair with those of the heap.
const EffectMesh TWISTED = reshaped(HEAP, [](Xyz at) {
    return eff_turned(at.scaled(3400 + 3 * at.y).with_y(4 * at.y), {0, 2 * at.y, 0});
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
    // The width opens by age 7 and closes at 16, while the other two scales are fixed from the
    // start. The number picks one of the four blade models in turn.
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
    // The ring flattens as it spreads: after 12 steps of 341 its height scale is down from 4096 to
    // 4, and its width is 19 times what it was at first.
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
    // A ramp keeps its first value before its first key, so the rock's height scale stays at 16
    // until frame 12, and it is untwisted until frame 16.
    const Ramp across = {{0, 0}, {SPREAD, scale}}, up = {{SPREAD, 16}, {16, scale}}, twist = {{16, 0}, {20, PSX_ONE}};
    // The lambda changes its own copy of the heap, so both source meshes stay whole for the next
    // frame and the next cast. The table is captured by reference and must outlast the show, as
    // the two constants do.
    eff_show(eruption.lasts, [=, &eruption, rock = HEAP](Frame frame) mutable {
        eff_morph(rock, HEAP.vertices, TWISTED.vertices, twist(frame));
        eff_draw_mesh(rock, {.texture = files.texture(ROCK_SKIN)},
                      {.at = ground.with_y(-12), .scale = {across(frame), up(frame), across(frame)}});
        if (frame < SPREAD)
            eruption_spray_chips(CHIP, ground, size / SPREAD * (frame + 1) / 2, frame, eruption.chips,
                                 eruption.least_chip_scale);
    });
}

// From the foot upwards, and the higher a piece stood, the faster.
Shards falling_pieces(const Eruption& eruption, Xyz ground, int size) {
    // The pieces are placed without a scale, so the size is worked into the mesh here.
    const EffectMesh rock = reshaped(TWISTED, [=](Xyz at) { return at.scaled(size, ROCK_RADIUS); });
    return Shards(rock, eruption_shards(files, 3, 16), {.at = ground}, [&](Shard& shard) {
        // Dividing the size out again gives a big rock and a small one the same timing; the size
        // must not be zero. A piece 2000 up has a lateness of 4: it waits 5 frames, and under one
        // target its speed factor is 4 + 8 = 12, against 8 at the foot.
        const int height = shard.centre.y * ROCK_RADIUS / size, lateness = height * height / 960227;
        shard.delay = 1 + lateness;
        shard.velocity = {0, (lateness + eruption.fall) * rand_from(3, 2), 0};
        shard.spin = rand_tumble(16);
    });
}

void erupt(const Eruption& eruption, RowMask targets, Xyz ground, int size) {
    // This is the first frame in which the whole rock is no longer drawn: 8 + 24 = 32 under one
    // target. The 20 frames after it are those of the falling pieces.
    const int bursts = eruption.grows + eruption.lasts;
    eff_timeline(bursts + 20, [=, &eruption](Frame frame) {
        for (int number = 0; const Blade& blade : eruption.blades) {
            if (frame.at(blade.frame)) open_blade(ground, number, blade.angle, size * blade.scale / LIGHT_BLADE_LENGTH);
            // The count also goes up for blades that do not open in this frame, so a blade's model
            // depends on its place in the table.
            number++;
        }
        for (const Flash& flash : eruption.flashes)
            if (frame.at(flash.frame)) eruption_flash(files, 0x7A88, ground + flash.offset, 1);
        if (frame.at(eruption.grows)) grow_rock(eruption, ground, size);
        if (frame.at(eruption.grows) && eruption.smokes) eff_task_add(smoke_ring(ground, size / 12));
        if (frame.at(bursts)) {
            // The pieces are made once, in the burst frame. The lambda owns them and is mutable
            // because running them changes their state.
            eff_show(20,
                     [pieces = falling_pieces(eruption, ground, size)](Frame age) mutable { return pieces.run(age); });
            eff_hit_all(targets);
        }
    });
}

}  // namespace

void eff_magic38_start(const Cast& cast) {
    const int pan = eff_sound_pan_targets(cast.targets), row = cast.first_target();
    if (eff_mask_count(cast.targets) == 1) {
        erupt(UNDER_ONE, cast.targets, eff_hit_point(row).on_floor(), eff_capped_size(row, 512, 1900));
        eff_sound_play(88, pan);
    } else {
        // Several targets share one rock of fixed size at their centre, while a lone target gets
        // one fitted to it between 512 and 1900.
        erupt(UNDER_SEVERAL, cast.targets, eff_targets_centre(cast.targets), 2048);
        eff_sound_play_list(0, pan);
    }
}
