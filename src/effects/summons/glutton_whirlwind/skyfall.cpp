// The world is turned over. Rocks and targets fall up to a ceiling of cloud, and bounce on it once.
#include "arena/camera/view.h"
#include "arena/overlays.h"
#include "effects/summons/glutton_whirlwind/scenes.h"

namespace glutton_whirlwind {
namespace {

constexpr int TURNING_FRAMES = 10, SHUDDERING_FRAMES = 10, UPSIDE_DOWN_FRAMES = 120, PULL = -50;

int roll_at(int age) {
    if (age < TURNING_FRAMES) {
        const int progress = (age + 1) * PSX_ONE / TURNING_FRAMES;
        return eff_mix(progress, PSX_ONE - eff_camscript_ease_fixed(PSX_ONE - progress, 0), 2560) / 2;
    }
    const int since = age - TURNING_FRAMES, shudder = since < SHUDDERING_FRAMES ? Ramp{{0, 31}, {15, 0}}(since) : 0;
    return HALF_TURN + (age % 2 ? shudder : -shudder);
}

void add_burst(const Fallers& fallers, Xyz at, const Space& in = {}) {
    Puff burst = {.look = files.sprite(BURST),
                  .at = at.with_y(CEILING),
                  .scale = rand_from(12288, 20480),
                  .push = -1000,
                  .in = in};
    fallers.add({[burst](int age) mutable { return burst.run(age); }});
}

void add_rock(const Fallers& fallers, Clod rock) {
    fallers.add({[=, bounced = false](int age) mutable {
        rock.run(age);
        if (rock.at.y > CEILING) return true;
        add_burst(fallers, rock.at, rock.in);
        rock.at.y = CEILING;
        rock.velocity.y = rand_from(100, 200);
        return !std::exchange(bounced, true);
    }});
}

using Hole = std::array<Xyz, 6>;

Hole hole_under(const Clod& rock) {
    Hole hole;
    for (int n = 0; Xyz & corner : hole)
        corner = rock.at + eff_on_ring(rand_from(682 * n++, 512), eff_mix(0, 5000, rock.scale), -12);
    return hole;
}

void draw_hole(const Pen& pen, const Hole& hole) {
    pen.quad({hole[0], 0}, {hole[1], 0}, {hole[3], 0}, {hole[2], 0});
    pen.quad({hole[3], 0}, {hole[4], 0}, {hole[0], 0}, {hole[5], 0});
}

}  // namespace

// The camera looks along x meanwhile, so a roll turns the world about that axis. The glutton is turned back as much
// round the focus, and so stays as it was.
void turn_the_view(const Show& show) {
    const std::shared_ptr<void> rights_it_at_the_end(nullptr, [](void*) { btl_camera_angles = {}; });
    const Xyz place = show.local(show.creature().position);
    eff_timeline(UPSIDE_DOWN_FRAMES + 1, [show, place, rights_it_at_the_end](Frame age) {
        const int roll = age < UPSIDE_DOWN_FRAMES ? roll_at(age) : 0;
        const Xyz focus = show.local(bcam_focus);
        btl_camera_angles.z = int16_t(-roll);
        show.creature().rotation.x = int16_t(-roll);
        show.move_creature(focus + eff_turned(place - focus, {roll, 0, 0}));
    });
}

void spread_ceiling(const Show& show) {
    eff_task_add(Prop{.look = files.model(SKY),
                      .at = TARGETS.with_y(CEILING),
                      .life = 120,
                      .scale = 16384,
                      .spin = {0, 16, 0},
                      .in = show.in});
}

void whiten_backdrop(const Show& show) {
    constexpr int FRAMES = 20;
    eff_timeline(FRAMES + 1, [=](Frame age) {
        if (age.at(FRAMES)) return show.held.hide_stage(STAGE_HIDE_BACKDROP);
        const int grey = 255 * age / FRAMES;
        eff_screen_quad(grey, grey, grey, ScreenQuadMode::Add, 0.9999f);
    });
}

// Each leaves a hole, even if there is no room for the rock.
void drop_rocks(const Show& show, const SharedSoil& soil, const Fallers& fallers) {
    eff_show(50, [=, holes = std::vector<Hole>()](Frame age) mutable {
        for (int n = 0; n < 5; n++) {
            const Clod rock = {.soil = soil,
                               .at = TARGETS + rand_on_ring(rand_from(3000, 7000)),
                               .gravity = {0, PULL, 0},
                               .drag = 128,
                               .scale = rand_from(256, 1536),
                               .spin = Xyz(1, 8, 16) * 16,
                               .in = show.in};
            add_rock(fallers, rock);
            holes.push_back(hole_under(rock));
        }
        if (age >= 45) return;
        const Pen pen({.in = show.in}, {.blend = Blend::Opaque});
        for (const Hole& hole : holes) draw_hole(pen, hole);
    });
}

// It is hit when it lands for the second time, and stays up there.
void drop_target(const Show& show, int row, const Fallers& fallers) {
    eff_timeline(ENDLESS, [=, speed = 0, bounced = false](Frame) mutable {
        constexpr int BURSTS = 5, SHARE = PSX_TURN / BURSTS;
        BattleActor& actor = show.held.actor(row, HOLD_PLACE);
        const int height = actor.position.y + (speed += PULL), landed = CEILING + actor.size;
        actor.position.y = int16_t(std::max(height, landed));
        if (height > landed) return true;

        for (int n = 0; n < BURSTS; n++)
            add_burst(fallers, Xyz(actor.position) + eff_on_ring(rand_from(n * SHARE, SHARE), actor.size));
        speed = rand_from(200, 200);
        if (bounced) eff_hit_post(row);
        return !std::exchange(bounced, true);
    });
}

}  // namespace glutton_whirlwind
