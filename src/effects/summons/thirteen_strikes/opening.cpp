// The floor sinks into a dark bowl and takes the targets along, and a tube of light carries them further down.
#include "effects/kit/eased.h"
#include "effects/kit/ground_picture.h"
#include "effects/kit/shapes.h"
#include "effects/summons/thirteen_strikes/scenes.h"

namespace thirteen_strikes {
namespace {

constexpr int RINGS = 16, RING_WIDTH = 288, BOWL_RADIUS = 4560, BOWL_FRAMES = 40;
constexpr Eased DEPTH = {{0, 0}, {10, 1000, 767}, {BOWL_FRAMES, 1500}};

// From 0 in the middle to 4096 at the rim.
int wall_at(int ring) { return eff_eased(ring, RINGS - 1, -1023); }

int depth_at(int radius, int age) {
    const auto of_ring = [&](int ring) { return eff_mix(DEPTH(age), 0, wall_at(ring)); };
    const int ring = radius / RING_WIDTH;
    return eff_mix(of_ring(ring), of_ring(ring + 1), radius % RING_WIDTH * PSX_ONE / RING_WIDTH);
}

int grey_of(int ring, int age) {
    constexpr Eased MIDDLE = {{0, 128}, {10, 96, 767}, {BOWL_FRAMES, 0}},
                    WALL = {{0, 128}, {10, 32, 767}, {BOWL_FRAMES, 0}};
    return ring == RINGS ? FULL_TINT : eff_mix(MIDDLE(age), WALL(age), DEPTH(age) * wall_at(ring) / 2500);
}

EffectMesh flat_bowl() {
    std::vector<OutlinePoint> outline;
    for (int ring = 0; ring <= RINGS; ring++) outline.push_back({std::min(ring * RING_WIDTH, BOWL_RADIUS), 0});
    return mesh_lathe(outline, 32);
}

EffectMesh sunk(const EffectMesh& flat, int age) {
    const auto ring_of = [](Xyz at) { return (eff_length(at.on_floor()) + RING_WIDTH / 2) / RING_WIDTH; };
    return coloured(reshaped(flat, [&](Xyz at) { return at.with_y(depth_at(ring_of(at) * RING_WIDTH, age)); }),
                    [&](Xyz at) { return Rgb(grey_of(ring_of(at), age)); });
}

// A speck of the floor's picture, one or two units of the screen across.
struct Chip {
    GroundPicture ground;
    Xyz from, at, velocity;
    int size = rand_from(1, 2);

    bool run(int age) {
        const Corner texel = ground.corner({}, from);
        if (const std::optional<ScreenSpot> spot = eff_project(at))
            Pen::on_screen({.texture = ground.texture()}, *spot)
                .rectangle(0, 0, size, size, dimming(5, 5)(age), {texel.u, texel.v});
        eff_fly(at, velocity, {}, 768);
        return age < 9;
    }
};

Chip chip(const Show& show, const GroundPicture& ground, int age) {
    const int radius = eff_mix(2304, 4608, eff_camscript_ease_a(rand_below(PSX_ONE), 511));
    const Xyz own = eff_on_ring(rand_below(HALF_TURN), radius, depth_at(radius, age));
    const Xyz velocity = eff_rotate(show.matrix, (own >> 6).with_y(-rand_from(200, 100)));
    return {ground, show.world(own), show.world(own), velocity};
}

Xyz spot_of(int row) { return Xyz(btl_actor(row).home).on_floor(); }

}  // namespace

void sink_floor(const Show& show) {
    const GroundPicture ground(show.world({}), RINGS * RING_WIDTH);
    eff_show(BOWL_FRAMES, [=, flat = ground.mapped(flat_bowl(), {.in = show.in}), chips = Swarm<Chip>()](Frame frame) {
        constexpr Ramp CHIP_RATE = {{10, 1792}, {BOWL_FRAMES, 0}};
        if (frame > 0) eff_draw_mesh(sunk(flat, frame), {.texture = ground.texture()}, {.in = show.in});
        for (int n = CHIP_RATE(frame) / 256; n > 0; n--) chips.add(chip(show, ground, frame));
    });
}

// It grows out of the bowl. Then three lengths of it slide by, every other one upside down so that their pictures meet.
void raise_tube(const Show& show) {
    eff_show(58, [=](Frame frame) {
        constexpr int WIDTH = 12114, LENGTH = 8000;
        Placement tube = {.angles = {0, 32 * frame, 0}, .scale = {WIDTH, PSX_ONE, WIDTH}, .in = show.in};
        EffectModelDraw draw = {files.model(TUBE), Fade{fading_out(48, 10)(frame)}};
        if (frame < 30) {
            tube.scale.y = 2 * (frame * PSX_ONE / 30);
            return eff_draw_model(draw, tube);
        }
        const int slid = 2 * LENGTH - 500 * frame % (2 * LENGTH);
        const bool first_is_turned = slid >= LENGTH;
        for (int copy = 0; copy < 3; copy++) {
            tube.at.y = slid - LENGTH * (copy + first_is_turned);
            draw.mirror_v = first_is_turned != copy % 2 ? std::optional(TURNED_PICTURE) : std::nullopt;
            eff_draw_model(draw, tube);
        }
    });
}

// They will float with their hit points at the height of the floor. All on one target's spot move as that does.
void Fall::begin(const Show& show, RowMask rows) {
    for (int row : RowsOf{rows}) {
        BattleActor& actor = show.held.actor(row, HOLD_PLACE | HOLD_FLAGS);
        if (!std::exchange(actor.flags.no_shadow, true)) with_shadows_ |= row_bit(row);
        floating_[row] = {actor.position.y - eff_hit_point(row).y, rand_angle()};
    }
    for (int target : RowsOf{show.cast.targets})
        for (int row : RowsOf{rows})
            if (spot_of(row) == spot_of(target)) floating_[row] = floating_[target];
}

void Fall::step(const Show& show, RowMask rows, Frame age) {
    constexpr int DROPS_AT = 39, FLOATS_AT = 69, HIDDEN_AT = 1024, BACK_AT = 1099;
    if (age.at(0)) begin(show, rows);
    if (age.at(HIDDEN_AT)) show.held.hide(rows);
    if (age.at(BACK_AT)) show.held.give_back(rows);
    for (int row : RowsOf{age <= HIDDEN_AT ? rows : 0u}) {
        BattleActor& actor = btl_actor(row);
        const Xyz kept = show.held.place(row);
        const int floor = depth_at(eff_length(show.local(kept).on_floor()), std::min<int>(age, DROPS_AT - 1));
        const int dropped = growing(0, 0, 50)(std::max(age + 1 - DROPS_AT, 0));
        const int bob = age < HIDDEN_AT ? eff_sin(128 * (age - FLOATS_AT) + floating_[row].phase, 50) : 0;
        actor.position.y =
            int16_t(age < FLOATS_AT ? std::min(kept.y + floor + dropped, 25000) : floating_[row].level + bob);
        if (age < DROPS_AT && row_in(with_shadows_, row))
            eff_draw_model({SHADOW_MODEL}, {.at = kept.with_y(floor - 10),
                                            .angles = actor.rotation,
                                            .scale = {actor.shadow.width, PSX_ONE, actor.shadow.depth}});
    }
}

}  // namespace thirteen_strikes
