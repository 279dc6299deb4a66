// The disc of floor that is cut out, rises with the enemies and flies apart.
#include "effects/kit/shapes.h"
#include "effects/kit/shards.h"
#include "effects/kit/spawning.h"
#include "effects/summons/lifted_floor/scenes.h"

namespace lifted_floor {
namespace {

constexpr int SIDES = 24, RINGS = 10;

// By the age of the floor's task, and of the enemies'. At each cut it starts from the ground again.
constexpr int FIRST_CUT = 45, SECOND_CUT = 145, QUAKES_AT = 420, BREAKS_AT = 465, LAST_CUT = 495;

// Its last vertices are its ragged rim.
const EffectMesh& disc() {
    static const EffectMesh mesh =
        reshaped(triangulated(mesh_disc(FLOOR_RADIUS, SIDES, RINGS)), [n = 0](Xyz at) mutable {
            const int spoke = n++ % SIDES;
            return at.scaled(PSX_ONE - spoke * spoke % 7 * 130).with_y(-4);
        });
    return mesh;
}

Xyz point_on_the_rim() {
    const std::span<const Xyz> rim = std::span(disc().vertices).last(SIDES);
    const int first = rand_below(SIDES);
    return eff_mix(rim[first], rim[(first + 1) % SIDES], rand_below(PSX_ONE));
}

int height_at(int age) {
    return age < FIRST_CUT ? -111 * (age + 1) : age < SECOND_CUT ? -200 * (age + 1 - FIRST_CUT) : 0;
}

// It comes out of the stage's gloom as it rises.
void draw_whole(const Show& show, const EffectMesh& floor, EffectTexture texture, int age) {
    const PsxColor& far = eff_stage_fade_colour;
    const int quake = age < QUAKES_AT ? 0 : age % 2 ? -30 : 30;
    eff_draw_mesh(floor,
                  {.texture = texture,
                   .fade = Ramp{{0, eff_stage_fade_level}, {FIRST_CUT, 0}}(age),
                   .far_colour = {far.r, far.g, far.b}},
                  {.at = {quake, height_at(age), 0}, .in = show.in});
}

// The breath takes the pieces that are nearest to the drake first, and sweeps them along z.
void blow_apart(const Show& show, const EffectMesh& floor, const GroundPicture& picture) {
    constexpr int FRAMES = 75, OUT_OF_SIGHT = 25000;
    Shards pieces(
        floor, {.life = FRAMES, .order = Order::Yxz, .draw = {.texture = picture.texture()}}, {}, [](Shard& shard) {
            shard.delay = (shard.centre.z + FLOOR_RADIUS) * 45 / (2 * FLOOR_RADIUS);
            shard.velocity =
                Xyz(shard.centre.x, shard.centre.y - 1000, 0).scaled(rand_from(512, 256)) + Xyz(0, 0, rand_below(100));
            shard.gravity = {0, 0, 50};
            shard.drag = 128;
            shard.spin = {18, 564, 1110};
        });
    eff_show(FRAMES, [show, picture, pieces](Frame age) mutable {
        constexpr int NEAR_FRAMES = LAST_CUT - BREAKS_AT;
        pieces.placement = age < NEAR_FRAMES ? Placement{.at = {age % 2 ? 50 : -50, 30 * age, 30 * age},
                                                         .angles = Xyz(-64, 0, 128).scaled(age, NEAR_FRAMES),
                                                         .in = show.in}
                                             : Placement{.at = FAR_ABOVE, .scale = 256, .in = show.in};
        pieces.run(age);
        for (Shard& shard : pieces.shards)
            if (shard.at.z >= OUT_OF_SIGHT) shard.age = FRAMES;
    });
}

void lift_enemy(const Show& show, int row) {
    constexpr int FRAMES = 535;
    eff_timeline(FRAMES + 1, [=, home = show.held.place(row), speed = 0](Frame age) mutable {
        constexpr Ramp FIRST_RISE = {{0, 0}, {FIRST_CUT, -5000}},
                       SECOND_RISE = {{FIRST_CUT, 0}, {SECOND_CUT, SKY_HEIGHT}};
        if (age.at(FRAMES)) return show.held.give_back(row_bit(row), HOLD_PLACE);
        PsxSVector& position = btl_actor(row).position;
        if (age <= SECOND_CUT)
            position.y = int16_t(age < FIRST_CUT ? FIRST_RISE(age) : age < SECOND_CUT ? SECOND_RISE(age) : 0);
        if (age < LAST_CUT) return;

        const int before = position.y + (age.at(LAST_CUT) ? SKY_HEIGHT : 0), height = before + speed;
        if (before < 0) position = home.with_y(height) + eff_rotate(show.matrix, drift_at(height));
        if (before >= 0) position.y = 0;
        speed = speed * 4032 / PSX_ONE + 60;
    });
}

}  // namespace

void lift_floor(const Show& show, const GroundPicture& picture) {
    eff_show(BREAKS_AT + 1, [=, floor = picture.mapped(disc(), {.in = show.in})](Frame age) {
        age < BREAKS_AT ? draw_whole(show, floor, picture.texture(), age) : blow_apart(show, floor, picture);
    });
}

// All of them, whoever the targets are.
void lift_enemies(const Show& show) {
    for (int row : RowsOf{ENEMY_SIDE}) lift_enemy(show, row);
}

void strike_the_rim(const Show& show) {
    constexpr int FRAMES = 45;
    eff_show(FRAMES, [=](Frame age) {
        if (!eff_due_at_rate(Ramp{{0, 128}, {20, 256}}(age), age)) return;
        const Xyz at = point_on_the_rim();
        const int scale = rand_from(12288, 4096), life = std::min(files.sprite(BOLT_HALO).frames(), FRAMES - age);
        for (Entry layer : {BOLT_HALO, BOLT_CORE})
            eff_task_add(Puff{
                .look = files.sprite(layer), .at = at, .life = life, .scale = scale, .push = -1000, .in = show.in});
    });
}

void raise_dust(const Show& show) {
    eff_show(4, [=](Frame) {
        for (int n = 0; n < 4; n++)
            eff_task_add(Puff{.look = files.sprite(DUST).with_palette(512),
                              .at = point_on_the_rim(),
                              .scale = rand_from(20480, 12288),
                              .in = show.in});
    });
}

}  // namespace lifted_floor
