// A charm glows over the attacker. A comet of its shape leaves it and weaves across the view, and a heart throbs on
// each target.
#include <deque>

#include "effects/kit/kit.h"

// The order is that of the file list below.
enum { CHARM, HEART };
EffectFiles charm_comet_files("limit/lb59", {sprites("lucky00.tim", "lucky.SPT"), sprites("heart01.tim", "heart.SPT")});

namespace {

EffectFiles& files = charm_comet_files;

// It moves in camera space, counted from the charm.
struct FlyingCharm {
    Xyz charm;
    // `path` is the straight course and `offset` the place drawn, which adds the sway. `offset`
    // starts from `path`, so it must be declared after it.
    Xyz path = {230, -270, -600}, offset = path;
    int speed = 60, amplitude = 200;
    std::deque<Xyz> copies = {};  // the latest first

    void draw(int level, int scale, Xyz where) const {
        eff_draw_sprite({.look = files.sprite(CHARM), .tint = level},
                        {.at = charm, .scale = scale, .facing = Facing::Eye, .nudge = where});
    }

    bool run(int frame) {
        constexpr Ramp LEVEL = {{0, 0}, {6, 128}, {14, 128}, {20, 2}}, PHASE = damped(2048, 500, 3840);
        int level = LEVEL(frame), scale = 409 * (frame + 1);
        // The nudge in z grows with the charm, by an eighth of its scale. The copies are drawn
        // without it.
        draw(level, scale, offset - Xyz(0, 0, scale >> 3));
        for (Xyz copy : copies) {
            // Each copy has two thirds of the one before it, in whole numbers: a level of 128 goes
            // to 84, 56, 36 and 24.
            level = level / 3 * 2;
            scale = scale / 3 * 2;
            draw(level, scale, copy);
        }

        // Stored after the drawing, so the copies hold only earlier places, four at most.
        copies.push_front(offset);
        if (copies.size() > 4) copies.pop_back();
        path += {-eff_sin(1300, speed), eff_cos(1300, speed), 0};
        // The sway goes into `offset` alone; added to `path` it would pile up from frame to frame.
        offset = path + Xyz(0, eff_sin(PHASE(frame), amplitude), 0);
        // A sixteenth more in each frame, rounded down: 60, 63, 66, 70. The sway widens in the
        // same way.
        speed += speed >> 4;
        amplitude += amplitude >> 4;
        // Frame 20 is still drawn, which makes 21 frames.
        return frame < 20;
    }
};

void throb(Xyz at) {
    eff_show(13, [=](Frame frame) {
        constexpr Ramp PHASE = damped(350, 350, 3413), LEVEL = {{6, 128}, {12, 2}};
        // The phase is read a frame late, so that frame 0 can start from a scale of 0.
        const int scale = frame.at(0) ? 0 : eff_sin(PHASE(frame - 1), 19200);
        eff_draw_sprite({.look = files.sprite(HEART), .tint = LEVEL(frame)},
                        eff_point_matrix(at, scale, -(scale >> 3)));
    });
}

}  // namespace

void eff_limit59_start(const Cast& cast) {
    // The place is fixed at the start, so the glow and the comet share it even if the attacker
    // moves.
    eff_timeline(61, [cast, charm = eff_hit_point(cast.attacker) - Xyz(0, 800, 0)](Frame frame) {
        if (frame.at(6))
            eff_task_add(Puff{.look = files.sprite(CHARM),
                              .at = charm,
                              .life = 51,
                              .playing = still(0),
                              .scale = 3072,
                              .brightness = {{0, 0}, {8, 128}, {42, 128}, {50, 0}},
                              .push = -384});
        // The comet flies in frames 14 to 34, while the charm it leaves, added at frame 6, glows
        // on for 51 frames.
        if (frame.at(14)) {
            eff_task_add(FlyingCharm{charm});
            eff_sound_play(269, charm);
        }
        if (frame.at(30)) {
            for (int row : RowsOf{cast.targets}) throb(eff_hit_point(row));
            eff_sound_play(284, eff_sound_pan_targets(cast.targets));
        }
        if (frame.at(55)) eff_hit_all(cast.targets);
    });
}
