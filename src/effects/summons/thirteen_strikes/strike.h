// One champion's turn: it flies in, strikes, and flies off. Its frames count from its start.
#pragma once

#include <map>

#include "effects/creature.h"
#include "effects/kit/eased.h"
#include "effects/kit/trail.h"
#include "effects/summons/thirteen_strikes/scenes.h"

namespace thirteen_strikes {

constexpr int STRIKE_COUNT = 13;
constexpr int CHEST = 3, HAND = 30;  // bones of every figure

struct StrikeView {
    Xyz focus, eye;
};

// In the space of the strike's view, whose z runs from its eye to its focus. The figure is at `centre`, plus a point of
// a plane that is turned by `plane`: `reach` away at `angle`, and moved by x, y and z.
struct Flight {
    bool follows_camera = false;  // it is in the real camera's space instead
    Xyz centre = {}, plane = {};
    Eased angle = 0, reach = 0;
    Eased roundness = PSX_ONE;  // of that circle: what is left of its y
    Eased x = 0, y = 0, z = 0;

    // It looks at the centre up to this frame, and keeps that heading afterwards. Then come its own turns.
    int faces_centre_until = NEVER;
    Eased turn_x = 0, turn_y = 0, turn_z = 0;
    bool upside_down_beyond_centre = false;

    Eased size = PSX_ONE;
    std::optional<Eased> paleness = {};  // else as much as its size lacks

    Xyz place(int frame) const;
    int fade(int frame) const { return paleness ? (*paleness)(frame) : PSX_ONE - size(frame); }
};

class Strike;

struct StrikePlan {
    int start;  // the director's frame
    int last, hit;
    int weapon_bone;
    std::vector<int> blades;                        // how far each reaches along the bone's z
    void (*blow)(const Strike& strike, Frame age);  // in every frame
    StrikeView view;
    Flight flight;
    int trails_from = 0;
    Ramp pose = growing(0, 1);  // the frame of its animation
};
const StrikePlan& strike_plan(int number);  // from 1

class Strike {
public:
    Strike(const Show& show, int number);
    void run(Frame age);  // in any frame, also before and after its own

    const StrikePlan& plan() const { return *plan_; }
    Xyz world_point(int bone) const;  // of ACTOR_BASE, the chest, the hand or the weapon

    Show show;

private:
    struct Glint {
        Xyz at;
        int angle;
        bool run(int age);
    };

    void place_figure(int frame);
    void draw_figure(int age, int fade);
    void sweep_blades(bool draws);
    Space on_its(int bone) const;

    const StrikePlan* plan_;
    std::shared_ptr<B3dModel> model_;
    Space stage_;
    Placement placement_;
    std::map<int, MATRIX> bones_;  // within the placement; row 3's are those of whichever figure was drawn last
    std::vector<Trail::Edge> blades_;
    Swarm<Glint> glints_;
};

// blows.cpp
using Blow = void(const Strike& strike, Frame age);
Blow star_blow, long_star_blow, fire_blast, ring_blow, crescent_blow, crossed_rings, ice_blast, slow_star_blow,
    rock_fall, still_crescent_blow, whirling_blow, crossed_crescents, last_blow;

}  // namespace thirteen_strikes
