// The scorched floor blows up: a flash and shards of light, a dome with rubble, and fire all over the screen.
#include "effects/kit/shapes.h"
#include "effects/summons/scorching_beams/scenes.h"
#include "effects/summons/shared/flipbook.h"

namespace scorching_beams {
namespace {

// A blade of light that stands on the origin.
void add_shard(const Show& show, int direction) {
    // Built once and shared, since the shards differ only in placement, width and fade.
    static const EffectMesh blade =
        mesh_lathe({{0, -9000, 0}, {260, -5000, {60, 34, 10}}, {130, -1500, {110, 80, 40}}, {0, 0, 128}}, 4);
    // The blade leans over by 512 to 768, which is 45 to 67 degrees.
    const Xyz angles = {-rand_from(512, 256), direction, 0};
    // The final width is drawn once, when the shard is added, so it widens steadily for five
    // frames and then keeps it. Its length never changes.
    eff_show(10, [=, width = Ramp{{0, 0}, {5, rand_from(4096, 4096)}}](Frame age) {
        eff_draw_mesh(blade, {.fade = fading_out(5, 5)(age)},
                      {.at = TARGETS + eff_on_ring(direction, 1000),
                       .angles = angles,
                       .scale = {width(age), PSX_ONE, PSX_ONE},
                       .in = show.in});
    });
}

void raise_dome(const Show& show) {
    eff_show(25, [=](Frame age) {
        const int progress = age * PSX_ONE / 25;
        // The rise is five eighths linear and three eighths eased, as 1536 / 4096 is 3 / 8.
        const int risen = eff_mix(progress, eff_camscript_ease_counted(progress, 4), 1536);
        eff_draw_model({files.model(DOME), Fade{fading_out(15, 10)(age)}},
                       {.at = TARGETS, .scale = {9472, eff_mix(0, 13568, risen), 9472}, .in = show.in});
    });
}

// It is flung up, slows, and goes on rising by 30.
struct Rubble {
    Clod clod;

    bool run(int age) {
        const bool goes_on = clod.run(age);
        // Goes straight into the position and not into the velocity, so the drag can't wear it
        // down.
        clod.at.y -= 30;
        return goes_on;
    }
};

Xyz near_the_targets() { return TARGETS + rand_on_ring(rand_from(500, 4500)); }

void crack_the_floor(const Show& show) {
    EffectMesh cracks;
    for (int n = 0; n < 100; n++) {
        // The angle only grows from corner to corner, so the corners of each face go round its
        // centre in one sense.
        int angle = rand_angle();
        const Xyz centre = TARGETS + eff_on_ring(angle, rand_from(500, 4500));
        for (MeshCorner& corner : cracks.faces.emplace_back().used()) {
            // The index is taken before the vertex is appended, so it names the one that the next
            // line adds.
            corner = {int(cracks.vertices.size()), 0};
            cracks.vertices.push_back(centre + eff_on_ring(angle += rand_from(512, 1280), 1000, -12));
        }
    }
    // Blown up at frame 250, the cracks last through frame 290, up to the hit at 291.
    eff_show(41, [=](Frame) { eff_draw_mesh(cracks, {.blend = Blend::Opaque}, {.in = show.in}); });
}

}  // namespace

void ignite(const Show& show) {
    eff_task_add(Prop{.look = files.model(FLASH),
                      .at = TARGETS,
                      .life = 5,
                      .scale = {{0, 1280}, {5, 24576}},
                      .facing = Facing::Eye,
                      .in = show.in});
    eff_show(3, [=](Frame) {
        // Each frame adds one shard to each of three adjoining sectors, which start at -256, 938
        // and 2133. Together they cover 3584 of 4096, so an eighth of the circle stays free.
        for (int third = 0; third < 3; third++) add_shard(show, rand_from(third * 3584 / 3 - 256, 1194));
    });
}

void blow_up(const Show& show, const SharedSoil& soil) {
    raise_dome(show);
    const Swarm<Rubble> rubble;
    // Each clod's life of 14 is 8 frames in full and 6 of fading.
    for (int n = 0; n < 40; n++)
        rubble.add({{.soil = soil,
                     .at = near_the_targets(),
                     .velocity = {0, -rand_from(200, 600), 0},
                     .drag = 768,
                     .life = 14,
                     .scale = rand_from(80, 512),
                     .fade = fading_out(8, 6),
                     .spin = Xyz(4, 8, 21) * 16,
                     .order = Order::Xyz,
                     .in = show.in}});
    crack_the_floor(show);
}

// It hangs before the camera, so it fills the view from either path. Its life is one frame for
// each explosion entry.
void fill_the_screen_with_fire() {
    eff_task_add(Flipbook({.look = files.sprite(FIRST_EXPLOSION),
                           .at = {0, -296, 4096},
                           .life = EXPLOSION_FRAMES,
                           .scale = 10240,
                           .in = in_camera()}));
}

}  // namespace scorching_beams
