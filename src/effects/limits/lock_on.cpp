// The view turns red while sights close on one target after the other. Then six rays come down among thinner ones.
#include "arena/screen.h"
#include "effects/kit/axial.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

// Numbers the entries of lock_on_files below in their order there.
enum { CORNER, RAY, OUTER_BLAST, RING, LOCK_MARK, ROCK, INNER_BLAST, CORE, SHOCK_WAVE };
EffectFiles lock_on_files("LIMIT/LB11", {solid_model("SITE.RSD", 100).two_sided(), glow_model("LBXI.RSD", 100),
                                         glow_model("IMPULSE1.RSD", 100), glow_model("IMPULSE2.RSD", 100),
                                         sprites("LB1100.TIM", "LOCK_ON.SPT"), sprites("LB1100.TIM", "ROCKS.SPT"),
                                         glow_model("LB11.RSD", 100), glow_model("CSBOMBER.RSD", 100),
                                         glow_model("NEKKOU.RSD", 100)});

namespace {

EffectFiles& files = lock_on_files;

// ---- The sights

constexpr int SCAN_FRAMES = 65, CLOSING = 5;

// Over a point of the field and moved by units of the screen, at the distance at which a texel is such a unit.
Placement on_glass(Xyz point, int right, int down, int scale) {
    // Scaling by TEXEL * distance / z moves the point along its line of sight to a depth of 8
    // distances, where it still covers the same spot of the screen. There 8 units of the field
    // project to one of the screen, so a shift of 16 becomes 128 units.
    constexpr int TEXEL = 8;
    const Xyz seen = eff_point_to_camera(point);
    const Xyz spot = seen.scaled(TEXEL * btl_projection_distance, seen.z);
    return {.at = spot + Xyz(right, down, 0) * TEXEL, .scale = scale, .in = in_camera()};
}

void draw_crosshair(const ScreenSpot& spot, int reach) {
    const Pen pen = Pen::on_screen();
    const int x = int(spot.x), y = int(spot.y);
    // Clips to the view first. An arm wholly outside ends up with its edges crossed and is
    // dropped.
    const auto line = [&](int left, int top, int right, int bottom) {
        left = std::max(left, 0), top = std::max(top, 0);
        right = std::min(right, BTL_VIEW_WIDTH - 1), bottom = std::min(bottom, BTL_VIEW_HEIGHT - 1);
        if (left <= right && top <= bottom) pen.rectangle(left, top, right - left + 1, bottom - top + 1, 255);
    };
    line(x, y - reach, x, y + reach);
    line(x - reach, y, x + reach, y);
}

void draw_corners(Xyz point, Frame frame) {
    // Leaves out three single frames, so the corners blink after they have closed.
    if (frame.at(8, 10, 12)) return;
    // Falls from 5 to 0, so each corner starts 80 across and 60 down or up from the point and
    // slides in from its own side.
    const int open = std::max(CLOSING - frame, 0);
    for (int mirror : {0, MIRROR_X, MIRROR_Y, MIRROR_X | MIRROR_Y}) {
        Placement place =
            on_glass(point, (mirror & MIRROR_X ? -16 : 16) * open, (mirror & MIRROR_Y ? 12 : -12) * open, 512);
        place.mirror = mirror;
        eff_draw_model({files.model(CORNER)}, place);
    }
}

// Its two halves curve in from opposite sides.
void draw_lock_mark(Xyz point, Xyz from, int frame) {
    // The mark closes in 5 frames while it shrinks to half its size. The sine is 0 at both ends of
    // the way and largest in the middle, which bends the path without moving its end.
    const int progress = std::min(frame, CLOSING) * PSX_ONE / CLOSING;
    const Xyz apart = from.scaled(PSX_ONE - progress) - Xyz(eff_sin(progress / 2, 50), 0, 0);
    for (int half : {0, 1}) {
        const Xyz own = half ? -apart : apart;
        eff_draw_sprite({files.sprite(LOCK_MARK), half}, on_glass(point, own.x, own.y, PSX_ONE - progress / 2));
    }
}

void lock_on(Xyz point, int frames) {
    constexpr Ramp REACH = {{CLOSING, BTL_VIEW_WIDTH}, {2 * CLOSING, 16}};
    const Xyz mark_from = {rand_from(80, 40), rand_from(60, 30), 0};
    eff_show(frames, [=, cross = eff_world_point(in_camera(), {0, 0, 5000})](Frame frame) mutable {
        // Each frame mixes from where the cross already is, by 0, 1/5, 2/5 and so on. The share of
        // the way that is left is thus 1, 0.8, 0.48, 0.19, 0.04 and then 0, from which frame on it
        // sits on the point.
        cross = eff_mix(cross, point, std::min<int>(frame, CLOSING) * PSX_ONE / CLOSING);
        const std::optional<ScreenSpot> spot = eff_project(cross);
        // A point that cannot be projected costs only this frame's drawing; the cross has moved on
        // already.
        if (!spot) return;
        draw_crosshair(*spot, REACH(frame));
        if (frame < CLOSING) return;
        draw_corners(point, {frame - CLOSING});
        draw_lock_mark(point, mark_from, frame - CLOSING);
    });
}

void scan(RowMask targets) {
    eff_show(SCAN_FRAMES + 1, [](Frame) {
        Pen::on_screen().rectangle(0, 0, BTL_VIEW_WIDTH, BTL_VIEW_HEIGHT, {192, 0, 0});
    });
    // All sights go out together.
    eff_fan_out(targets, CLOSING, [left = SCAN_FRAMES](int row) mutable {
        // The third target starts 10 frames after the first and gets 55 frames instead of 65, so
        // both end at once. This relies on the rows being called in turn.
        lock_on(eff_hit_point(row), left);
        left -= CLOSING;
    });
}

// ---- The rays

struct RayKind {
    // wave_scale is the size that the shock wave reaches, and push is handed to the space in which
    // the ray is drawn.
    int width, frames, push, wave_scale;
};
constexpr RayKind THIN_RAY = {512, 10, 300, 2048}, THICK_RAY = {2048, 15, 1000, 8192};

void send_ray(const RayKind& kind, Xyz at, int tilt) {
    eff_show(kind.frames, [=](Frame frame) {
        // Keeps the full width until five frames before the end: a thick ray narrows from frame 10
        // to nothing at 15.
        const int width = Ramp{{kind.frames - 5, kind.width}, {kind.frames, 0}}(frame);
        eff_draw_model({files.model(RAY)},
                       {.scale = {width, 2048, width},
                        .in = eff_axial_space(at, eff_turned({0, PSX_ONE, 0}, {tilt, 0, 0}), kind.push)});
    });
}

Prop shock_wave(const RayKind& kind, Xyz at) {
    return {.look = files.model(SHOCK_WAVE),
            .at = at,
            .life = 10,
            .scale = {{0, kind.wave_scale / 8}, {10, kind.wave_scale}},
            .brightness = dimming(0, 10)};
}

// The throw starts out level and is tilted up by 512 to 1024, or 45 to 90 degrees, before it is
// turned to a random side.
Puff rock(Xyz at) {
    return {.look = files.sprite(ROCK),
            .at = at,
            .velocity = eff_turned({rand_from(500, 300), 0, 0}, {0, rand_angle(), -rand_from(512, 512)}),
            .gravity = {0, 60, 0},
            .drag = 256,
            .life = 15,
            .playing = still(0),
            .brightness = dimming(10, 5),
            .spin = {rand_below(64), rand_below(64), 0},
            .facing = Facing::Free};
}

void explode(Xyz at) {
    for (auto [part, scale] : {std::pair(CORE, 4096), {INNER_BLAST, 4096}, {OUTER_BLAST, 8192}})
        eff_task_add(Prop{.look = files.model(part),
                          .at = at,
                          .life = 20,
                          .scale = {{0, 0}, {20, scale}},
                          .fade = fading_out(5, 15)});
    eff_task_add(shock_wave(THICK_RAY, at));
    const Swarm<Puff> rocks;
    for (int n = 0; n < 15; n++) rocks.add(rock(at));
    // The last two rings start late in their lives, so that all go out together.
    eff_show(13, [=](Frame frame) {
        // Rings start on frames 0 to 12. Those of 11 and 12 are 1 and 2 frames old at birth, so
        // they live 2 frames and 1, and begin their fade as far along as the ring of frame 10.
        const int age = std::max(frame - 10, 0);
        eff_task_add(Prop{.look = files.model(RING),
                          .at = at.with_y(-100 * frame),
                          .life = 3 - age,
                          .scale = 1024 + frame * 3072 / 13,
                          .fade = growing(age * PSX_ONE / 3, PSX_ONE / 3)});
    });
}

Xyz somewhere_near(Xyz centre) { return centre + rand_in_box({3000, 0, 3000}); }

// There is a ray for each of the enemies' rows, taken or not. A member of the party gets that of the same place.
void rain_rays(RowMask targets, Xyz centre, int tilt) {
    eff_fan_out(ENEMY_SIDE, 5, [=](int row) {
        // The party's row is the enemy row less FIRST_ENEMY_ROW. The mask with PARTY_SIDE drops
        // differences that are no party row. With no target in either place the ray falls at
        // random near the centre and hits nobody.
        const Cast struck = {RowMask(targets & (row_bit(row) | (row_bit(row - FIRST_ENEMY_ROW) & PARTY_SIDE)))};
        const Xyz at = struck.targets ? eff_hit_point(struck.first_target()).on_floor() : somewhere_near(centre);
        send_ray(THICK_RAY, at, tilt);
        eff_after(1, [=] {
            explode(at);
            eff_hit_all(struck.targets);
        });
    });
    // One thin ray every third frame from 0 to 30 makes eleven. They deal no hits.
    eff_show(33, [=](Frame frame) {
        if (frame % 3 != 0) return;
        const Xyz at = somewhere_near(centre);
        send_ray(THIN_RAY, at, tilt);
        eff_task_add(shock_wave(THIN_RAY, at));
    });
}

}  // namespace

void eff_limit11_start(const Cast& cast) {
    const Xyz centre = eff_targets_centre(cast.targets);
    // The rays lean by 256, a sixteenth of a turn, one way or the other according to the
    // attacker's facing.
    const int tilt = eff_facing(cast.attacker) >= 1024 ? 256 : -256;
    eff_timeline(91, [=](Frame frame) {
        if (frame.at(18)) {
            scan(cast.targets);
            eff_sound_play(582);
        }
        // The last frame of the timeline. The rays run on afterwards in their own tasks, which
        // hold copies of the targets, centre and tilt. The sights, begun on frame 18, are over by
        // then.
        if (frame.at(90)) rain_rays(cast.targets, centre, tilt);
    });
}
