// Parts that any body may have. Points are the figure's own; what comes in pairs is given for the left side, at +x.
#pragma once

#include "sample/effects/summons/creature.h"

namespace sample {

constexpr Point3 on_side(Point3 left, float sign) { return {left.x * sign, left.y, left.z}; }

// A flat, pointed leaf: a feather, a fin, a tongue of flame. `across` is half its width.
void add_feather(MeshGroup& group, Point3 base, Point3 tip, Point3 across, Colour colour);
// It tapers along the points.
void add_horn(MeshGroup& group, const std::vector<Point3>& points, float radius, Colour colour);
// Slanted, and as bright in the dark.
void add_glowing_eyes(Figure& figure, const std::string& limb, Point3 left_eye, float radius, Colour colour);

// Limbs "<name>0", "<name>1", ... through the points, from the tip of `parent` on: a neck, a tail, a whole serpent.
struct Chain {
    std::string name, parent;
    std::vector<Point3> points;
    float first_radius, last_radius;
    Colour colour;
    Colour belly = CLEAR, spines = CLEAR;  // CLEAR: it has none
    Point3 back = {0, -0.7f, 0.7f};        // roughly where the spines point
};
void add_chain(Figure& figure, const Chain& chain);
// A wave that runs along such limbs. `degrees` is how far each turns.
Pose winding(const std::string& name, int links, Point3 degrees, int frame, float period);

// "l_wing" and "l_wingtip", and the same with "r_", spread out. A negative z raises them, a negative y folds them back.
struct Wings {
    Point3 shoulder;
    float span;  // of one
    Colour colour, tips;
    bool leathern = false;
    Point3 trailing = {0, 0.9f, 0.4f};  // the way from the bones to the rear edge
    std::string prefix = "";            // for a second pair: "l_<prefix>wing"
};
void add_wings(Figure& figure, const std::string& parent, const Wings& wings);
Pose beating(int frame, float period, float degrees, const std::string& prefix = "");

// "head" and "jaw", from the tip of `parent` on and `length` along -z. A positive x opens the jaw.
struct Muzzle {
    float length;
    Colour colour, chin, eyes;
    Colour horns = CLEAR, frill = CLEAR;
    bool fangs = true;
};
void add_muzzle(Figure& figure, const std::string& parent, const Muzzle& muzzle);

// "<side><name>" and "<side><name>_low", on both sides. The foot is a hoof, or has claws.
struct Legs {
    std::string name;
    Point3 hip, knee, foot;
    float radius;
    Colour colour, feet;
    bool claws = false;
};
void add_legs(Figure& figure, const std::string& parent, const Legs& legs);

}  // namespace sample
