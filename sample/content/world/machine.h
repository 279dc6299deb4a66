// A kit for the world's models: a body, and parts that turn on it. As for all figures y is down and the front is -z;
// one unit is 15.2 of the world's, so a person is 30 high and a cell 67 wide.
#pragma once

#include "sample/figure.h"
#include "sample/game.h"

namespace sample::world {

struct Machine {
    MeshGroup body;

    // It turns about its pivot: by `spin` degrees in each cycle, and to and fro by `swing`.
    struct Part {
        Point3 pivot;
        Point3 spin = {}, swing = {};
        MeshGroup shape = {};
    };
    std::vector<Part> parts = {};
    float bob = 0;
    int frames = 1;

    MeshGroup& part(Point3 pivot, Point3 spin, Point3 swing = {}) {
        return parts.emplace_back(Part{pivot, spin, swing}).shape;
    }
};

Figure machine_figure(const Machine& machine);
Pose machine_pose(const Machine& machine, float phase);

// The game lights only the party and the wild bird. All others have their light in their colours.
Figure with_daylight(Figure figure);

std::string model_name(int model);
void add_model(Game& game, const std::string& name, const Figure& figure, const std::vector<Bytes>& animations);
void add_machine(Game& game, const std::string& name, const Machine& machine);  // lit, and with its one animation

// Shapes that several use
void add_block(MeshGroup& group, Point3 low, Point3 high, uint32_t colour);
void add_pole(MeshGroup& group, Point3 from, Point3 to, float radius, uint32_t colour);
void add_hull(MeshGroup& group, Point3 middle, Point3 half_size, uint32_t colour, uint32_t deck_colour);  // flat on top
void add_propeller(Machine& machine, Point3 hub, float radius, uint32_t colour, int turns = 2);

}  // namespace sample::world
