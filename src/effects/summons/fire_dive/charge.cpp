// The cone of fire round the diving salamander, and what it leaves in its track.
#include "arena/screen.h"
#include "effects/kit/shapes.h"
#include "effects/summons/fire_dive/scenes.h"
#include "effects/summons/shared/flipbook.h"

namespace fire_dive {
namespace {

// Its point leads along -z, and it burns out towards its open end.
const EffectMesh& flame_cone() {
    // Built on the first call and shared after that. The outline runs along y, and the quarter
    // turn lays it along z, so that a placement's scale.z stretches the cone's length and its
    // angles.z rolls it about its own axis. Both callers depend on that.
    static const EffectMesh cone = turned(textured(mesh_lathe({{0, -3000, 255},
                                                               {1500, -2600, 255},
                                                               {2900, -1600, 240},
                                                               {4000, 0, 220},
                                                               {4700, 2000, 190},
                                                               {5100, 4000, 150},
                                                               {5300, 6000, 100},
                                                               {5400, 8000, 50},
                                                               {5400, 10000, 0}},
                                                              17),
                                                   {0, 0, 127, 127}),
                                          {QUARTER_TURN, 0, 0});
    return cone;
}

// A fade of 0 shows the cone at full strength, and 4096 takes it away.
void draw_cone(const Placement& placement, int fade = 0) {
    eff_draw_mesh(flame_cone(), {.texture = files.texture(CONE_TEXTURE), .fade = fade}, placement);
}

// A flickering dot of battle space, which goes out when it leaves the view.
struct Spark {
    Xyz at, velocity;

    bool run(int age) {
        const std::optional<ScreenSpot> spot = eff_project(at);
        // The empty result has to be tested first, because the other tests read through it.
        if (!spot || spot->x < 0 || spot->x >= BTL_VIEW_WIDTH || spot->y < 0 || spot->y >= BTL_VIEW_HEIGHT)
            return false;
        Pen::on_screen({.blend = Blend::Opaque}, *spot).rectangle(0, 0, 1, 1, {255, rand_below(256), 0});
        // It moves after it is drawn, so its first dot lies exactly where it was set off.
        eff_fly(at, velocity, {}, 512);
        return age + 1 < 15;
    }
};

// The velocity is the difference between two points of the cone taken into battle space, so it
// gets the cone's turn and scale but not its position. A vertex 4000 from the axis is thrown 2000
// outwards in the cone's own measure, which a scale of 768 makes 375. Vertices on the axis only go
// along it.
Spark spark_from(const Space& cone) {
    const std::vector<Xyz>& vertices = flame_cone().vertices;
    const Xyz own = vertices[rand_below(int(vertices.size()))], at = eff_world_point(cone, own);
    return {at, eff_world_point(cone, own + Xyz(own.x / 2, own.y / 2, rand_below(50))) - at};
}

// The end sizes are drawn when the ring is built, so rings differ from each other but each grows
// evenly.
Prop ring(const Show& show, Xyz at) {
    return {.look = files.model(RING),
            .at = at,
            .life = 10,
            .scale = {{0, 768}, {10, rand_from(768, 256)}},
            .scale_z = Ramp{{0, 768}, {10, rand_from(1024, 512)}},
            .fade = fading_out(5, 5),
            .in = show.in};
}

}  // namespace

// It flickers as it comes, turns ever faster, and goes with the creature's dive.
void wind_up_vortex(const Show& show) {
    Placement cone = {.at = {0, -2500, 1500}, .angles = {256, HALF_TURN, 0}, .in = show.in};
    // The lambda is mutable because the cone's place and roll add up from frame to frame.
    eff_show(18, [=](Frame age) mutable {
        const bool dives = age >= 15;
        // These steps are those of the creature in creature_place: -10 and -20 a frame while it
        // draws back, then 1000 and 2000 in the three frames of the dive. Started in frame 144,
        // age 15 is frame 159, the first of the dive. If either side changes, the cone slides off
        // the creature.
        cone.at += dives ? Xyz(0, 1000, 2000) : Xyz(0, -10, -20);
        cone.scale = {1024, 1024, 256 + age * 1792 / 15};
        // The two targets make the flicker: at age 10 the fade is about 2731, at age 11 about
        // 1092.
        draw_cone(cone, dives ? 0 : Ramp{{0, 4096}, {15, age % 2 ? 0 : 2048}}(age));
        // The roll grows from 18 at age 0 to 64 at age 17.
        cone.angles.z += 16 + (age + 1) * 48 / 18;
    });
}

void drive_fire_column(const Show& show) {
    const Swarm<Spark> sparks;
    eff_show(CHARGE_FRAMES, [=](Frame age) {
        constexpr Ramp LENGTH = {{0, 768}, {CHARGE_FRAMES, 6144}};
        // The half turn points the cone along +z, the way CHARGE_Z runs.
        const Placement column = {.at = {0, -1000, CHARGE_Z(age)},
                                  .angles = {0, HALF_TURN, 0},
                                  .scale = {768, 768, LENGTH(age)},
                                  .in = show.in};
        draw_cone(column);
        // As the column moves towards +z, the ring is left 1000 behind its place.
        if (age % 2 == 0) eff_task_add(ring(show, column.at - Xyz(0, 0, 1000)));
        // The sparks start from the column as it is in this frame, and do not follow it
        // afterwards.
        for (int n = 0; n < 15; n++) sparks.add(spark_from(inside(column)));
    });
}

// They stand along the track.
void raise_flame_sheets(const Show& show) {
    eff_show(6, [=](Frame) {
        // Six frames of three make 18 sheets.
        for (int n = 0; n < 3; n++)
            eff_task_add(Flipbook({.look = files.sprite(FIRST_FLAME_SHEET),
                                   .at = {rand_about(3000), 0, rand_below(10000)},
                                   .life = FLAME_SHEET_FRAMES,
                                   .scale = rand_from(6144, 4096),
                                   .scale_y = rand_from(6144, 4096),
                                   .angles = {0, -QUARTER_TURN, 0},
                                   .facing = Facing::Free,
                                   .in = show.in}));
    });
}

}  // namespace fire_dive
