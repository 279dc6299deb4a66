// What no action reaches by itself.
#include "effects/actor_tasks.h"
#include "effects/common/barrier_flash.h"
#include "effects/common/casting_glow.h"
#include "effects/common/glitter.h"
#include "effects/common/hit_marks.h"
#include "effects/kit/aim.h"
#include "effects/kit/camera_path.h"
#include "effects/kit/cards.h"
#include "effects/kit/ground_picture.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/morph.h"
#include "effects/kit/moving_models.h"
#include "effects/kit/rocks.h"
#include "effects/kit/shake.h"
#include "effects/kit/shapes.h"
#include "effects/kit/shards.h"
#include "effects/kit/trail.h"
#include "sample/content/battle/moves.h"
#include "tests/effects/gallery/rows.h"

namespace {

// Twelve frames, one step apart and starting half a step in: a step of 8 gives 4, 12, 20 and so on
// to 92, and a step of 1 gives 0 to 11, as 1 / 2 is 0.
std::vector<int> every(int step) {
    std::vector<int> frames;
    for (int n = 0; n < 12; n++) frames.push_back(n * step + step / 2);
    return frames;
}

// With start set, Studio calls that function and neither preloads nor starts the cast's own
// action. As start is a plain pointer, only functions and lambdas without captures fit.
GalleryRow routine(const char* name, int step, EffectStart* start) {
    return {.name = name, .sheet = every(step), .who = WhoIsHit::Nobody, .start = start};
}

// Each row of the field shows another.
void show_styles(int first, int step) {
    // The style rises by step from row to row, and % and * bind before |, so odd rows are
    // mirrored: with first 36 and step 3, row 4 shows style 48 and row 5 shows 51 mirrored.
    for (int row : RowsOf{MEMBER_ROWS | ENEMY_SIDE})
        eff_hitmark_show(row, (first + step * row) | row % 2 * HITMARK_MIRROR);
}

void show_barriers(const Cast&) {
    eff_barrier_flash_start0(0);
    eff_barrier_flash_start1(1);
    eff_barrier_flash_start2(2);
    eff_barrier_flash_start2(6);
}

void show_glows(const Cast&) {
    eff_magic_limit_start(0, GLOW_RIPPLES);
    eff_magic_limit_start(2, GLOW_COLUMNS);
    eff_magic_limit_start(4, GLOW_INRUSH);
}

// The shared routines borrow their models from the block of ice.
enum { SNOW, CRYSTAL, CRYSTAL_FADING, BREEZE, RING };
// The enum above indexes these entries, so both must keep the same order. CRYSTAL and
// CRYSTAL_FADING read one model file, first as a solid model and then as a glowing one.
EffectFiles borrowed("MAGIC/FREEZE",
                     {sprites("FREEZE02.TIM", "SNOW_1.SPT"), solid_model("ICE_1.RSD", 20), glow_model("ICE_1.RSD", 20),
                      glow_model("BREEZE_1.RSD", 40), glow_model("RING_2.RSD", 40)});
const SpriteLook STAR = glitter_strip(0, 0x7887), FIRE = strip(shared_sheet(2), {.u = 64, .palette = 0x7AC0});

// Loads the files before it looks the entry up, so shows that get their models here needn't load
// them. show_debris takes sprites instead and loads for itself.
ModelLook model(int entry) {
    eff_files_load(borrowed);
    return borrowed.model(entry);
}

Aim aim_of(const Cast& cast) { return {eff_hit_point(cast.attacker), eff_hit_point(cast.first_target())}; }

void twinkle(Xyz at) { eff_task_add(Puff{.look = STAR, .at = at, .scale = 8192}); }

void show_debris(const Cast& cast) {
    eff_files_load(borrowed);
    const Aim aim = aim_of(cast);
    for (int n = 0; n < 8; n++) {
        eff_task_add(eff_debris_sprite_task(DEBRIS_MIXED, FIRE, n % 5, aim.to, eff_random_point_near(-150, 50)));
        eff_task_add(
            eff_falling_sprite_task(borrowed.sprite(SNOW), STAR, n, aim.at(1, 2), eff_random_point_near(-200, 50)));
        eff_task_add(eff_tumble_sprite_task(borrowed.sprite(SNOW), aim.from, rand_on_ball(60)));
    }
}

void show_model_trail(const Cast& cast) {
    const Aim aim = aim_of(cast);
    eff_model_trail_task({.models = {model(CRYSTAL_FADING), model(BREEZE), model(RING)},
                          .glare = STAR,
                          .debris = FIRE,
                          .at = aim.from,
                          .velocity = aim.step(16),
                          .orientation = eff_matrix_from_direction(aim.to - aim.from),
                          .trail = twinkle,
                          .dust = twinkle});
}

void show_spiral_and_whirl(const Cast& cast) {
    eff_spiral_model_task(
        {.model = model(CRYSTAL), .centre = aim_of(cast).to - Xyz(0, 3990, 0), .radius = 600, .landed = twinkle});
    eff_whirl_model_task(model(BREEZE), model(RING), aim_of(cast).from);
}

// Whatever entries follow the first serve as its skins and links.
void show_blast_and_chain(const Cast& cast) {
    // Static, so that both sets of files outlast this call, whose tasks go on running after it
    // returns. One entry is repeated ten and thirteen times, so the entries that follow the first
    // are of the same kind.
    static EffectFiles rings("MAGIC/FREEZE", std::vector(10, glow_model("RING_2.RSD", 40)));
    static EffectFiles flakes("MAGIC/FREEZE", std::vector(13, sprites("FREEZE02.TIM", "SNOW_1.SPT")));
    eff_files_load(rings);
    eff_files_load(flakes);
    const Aim aim = aim_of(cast);
    eff_growing_model_task({model(CRYSTAL_FADING), rings.model(0), STAR, aim.to});
    eff_sprite_chain_task(flakes, 0, aim.from, aim.step(20));
}

void show_glow_model(const Cast& cast) {
    const Aim aim = aim_of(cast);
    eff_glow_model_task(
        {model(CRYSTAL_FADING), STAR, aim.from, aim.step(20), [](Xyz at, int) { twinkle(at); }, {twinkle, twinkle}});
}

void show_rocks(const Cast&) {
    for (int n = 0; n < 8; n++) {
        // The rock comes back as a value, so its shadow can still be set before eff_task_add takes
        // it.
        Rock rock = eff_bouncing_model_task(model(CRYSTAL), model(CRYSTAL_FADING), {}, rand_on_ring(90, -380),
                                            rand_in_box(200), PSX_ONE);
        rock.shadow_scale = 3000;
        eff_task_add(rock);
    }
}

// The floor swells into a hill, which bursts.
void show_ground(const Cast&) {
    const GroundPicture ground({}, 1500);
    const EffectMesh flat = ground.mapped(mesh_disc(1500, 16, 5));
    // Half a cosine wave over the disc's radius, with 2048 as half a turn: the centre rises to y =
    // -500 - 500 = -1000, a point 750 out to -500, and the rim at 1500 stays at -500 + 500 = 0,
    // level with the floor.
    const EffectMesh hill =
        reshaped(flat, [](Xyz at) { return at.with_y(-500 - eff_cos(eff_length(at) * 2048 / 1500, 500)); });
    // The lambda outlives this function and so holds copies. Its mesh starts as the flat disc and
    // is reshaped in place, from flat at frame 3 to the full hill at frame 15.
    eff_timeline(16, [=, mesh = flat](Frame frame) mutable {
        eff_morph(mesh, flat.vertices, hill.vertices, Ramp{{3, 0}, {15, PSX_ONE}}(frame));
        eff_draw_mesh(mesh, {.texture = ground.texture()}, {});
        // Frame 15 is the last of the 16, when mesh has the hill's full shape, so the shards below
        // are made from the hill and not from the flat floor.
        if (!frame.at(15)) return;
        eff_shake({.runs = 12, .amplitude = 60, .what = Shaken::ViewDown});
        // The body doesn't use ground; the capture keeps a copy of the picture for as long as the
        // shards draw with its texture.
        eff_timeline(20, [ground, shards = Shards(mesh, {.life = 20, .draw = {.texture = ground.texture()}}, {},
                                                  [](Shard& shard) {
                                                      shard.velocity = shard.normal.scaled(rand_from(100, 100));
                                                      shard.gravity = {0, 20, 0};
                                                      shard.spin = rand_in_box(100);
                                                  })](Frame age) mutable { shards.run(age); });
    });
}

void show_halved_actor(const Cast& cast) {
    const Held held;
    eff_timeline(24, [=, picture = ActorPicture(cast.first_target())](Frame frame) {
        constexpr int HALF = ActorPicture::SIDE / 2;
        // The actor is hidden anew on each frame, so that its picture stands in for it. The upper
        // half drifts off while the lower stays: at frame 20 it has moved by 20 in x and -10 in y.
        held.hide(row_bit(cast.first_target()));
        picture.draw(-HALF, -HALF, 2 * HALF, HALF, {frame, -frame / 2, 0});
        picture.draw(-HALF, 0, 2 * HALF, HALF);
    });
}

void show_bands(const Cast& cast) {
    eff_show(24, [aim = aim_of(cast), trail = Trail(10)](Frame frame) mutable {
        std::vector<TubePoint> points;
        // Thirteen points along the aim. The phase grows by 400 a point, 4800 over the whole band,
        // so with 4096 to a turn the band holds a little more than one wave, which moves on by 200
        // a frame.
        for (int n = 0; n <= 12; n++)
            points.push_back({aim.at(n, 12) + Xyz(0, eff_sin(400 * n + 200 * frame, 200), 0), 100, {200, 40, 200}});
        eff_draw_tube(points, 6, inside({.at = {0, -700, 0}}), {.blend = Blend::AddQuarter});
        trail.add_upright(aim.to + eff_on_ring(300 * frame, 900), 80);
        trail.draw(Pen({}), {40, 120, 255});
        Pen({.in = aim.space()}).line({{}, 255}, {{0, 0, -aim.length()}, {255, 0, 0}});
    });
}

void show_camera_path(const Cast& cast) {
    using namespace camera_tracks;
    eff_camscript_start({focus.attach(), focus.set({0, -400, 0}), eye.set({0, -1200, -5000}), focus.wait(24),
                         eye.move_relative(24, {6000, -2000, 1700}), focus.detach(), focus.set({0, -400, 1700}),
                         focus.ease(12, 511, {0, 0, -1700}), eye.arc(12, 511, 1024, {3000, -5000, 6000})},
                        {.frame = psx_matrix_identity(), .actor = cast.attacker});
}

// The step of 8 has no effect, as the sheet is replaced below by chosen frames. The last of them,
// 86, and the last sound, at 82, both fall within the run of 93 frames.
GalleryRow card_throw() {
    GalleryRow row = routine("card_throw", 8, [](const Cast& cast) {
        eff_card_director_task({model(CRYSTAL), model(CRYSTAL_FADING), cast.attacker, cast.first_target()});
    });
    row.sounds = {{2, 469}, {24, 470}, {72, 471}, {82, 472}};
    row.runs = 93;
    row.sheet = {2, 6, 10, 14, 28, 40, 52, 68, 76, 80, 83, 86};
    return row;
}

void show_bone_trail(const Cast& cast) {
    // Studio's run_script plays an ordinary actor's animation only if its number isn't 0. The
    // assignment also sets the other fields to their defaults, so nothing is left of an earlier
    // animation.
    btl_actor(cast.attacker).animation = {.number = sample::MOVE_STRIKE};
    eff_bone_trail_start(cast.attacker, WEAPON_BONE, 800, {60, 140, 255}, 6, 8);
}

}  // namespace

GalleryRows routine_rows() {
    return {
        routine("hit_mark_slashes", 1, [](const Cast&) { show_styles(0, 3); }),
        routine("hit_mark_bursts", 1, [](const Cast&) { show_styles(36, 3); }),
        routine("hit_mark_large", 2, [](const Cast& cast) { eff_hitmark_show(cast.first_target(), 8); }),
        routine("barrier_flash", 1, show_barriers),
        routine("casting_glow", 2, show_glows),
        routine("casting_sparkles", 2,
                [](const Cast& cast) { eff_magic_limit_start(cast.attacker, GLOW_RIPPLES_AND_SPARKLES); }),
        routine("bone_trail", 1, show_bone_trail),
        routine("debris", 2, show_debris),
        routine("fountain", 7, [](const Cast& cast) { eff_fountain_task(FIRE, aim_of(cast).from); }),
        routine("model_trail", 2, show_model_trail),
        routine("spiral_and_whirl", 3, show_spiral_and_whirl),
        routine("blast_and_chain", 3, show_blast_and_chain),
        routine("glow_model", 8, show_glow_model),
        routine("rocks", 2, show_rocks),
        card_throw(),
        routine("ground_picture", 3, show_ground),
        routine("actor_picture", 2, show_halved_actor),
        routine("bands", 2, show_bands),
        routine("camera_path", 3, show_camera_path),
    };
}
