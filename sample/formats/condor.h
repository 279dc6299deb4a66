// Encoders of the four data files of the battle for the pass. Places are on its map of 512 x 1024.
#pragma once

#include <array>
#include <map>

#include "sample/formats/bytes.h"
#include "sample/picture.h"

namespace sample {

struct PassAnimation {
    struct Frame {
        int model, hold;
    };
    std::vector<Frame> frames;
    bool loops = false;
};

struct PassUnitType {
    int price = 0, hp = 0, attack = 0, kind = 0;
    int range = 0, sight = 0;  // in steps of 16
    int period = 0;
    int width = 0, depth = 0;
    int reload_after_shot = 0, reload_after_search = 0;
    std::map<int, PassAnimation> animations = {};
};

struct PassWave {
    int type;
    Point place;  // on multiples of 16, like all waypoints
    int route, time, target_mode;
};

struct PassRules {
    std::array<PassUnitType, 28> types = {};
    std::vector<std::vector<Point>> routes = {};
    std::array<std::vector<PassWave>, 7> stages = {};
    std::array<std::array<uint8_t, 20>, 20> damage_percents = {};  // [attacker][target]
    int heal_amount = 0;
};

// The corners go clockwise on the screen. Triangles that share two corners are neighbours.
using PassTriangle = std::array<Point, 3>;

Bytes encode_pass_rules(const PassRules& rules);                            // data.bin
Bytes encode_pass_camera(int turn_about_x, int shift_y, int distance);      // camera.bin; 4096 is a full turn
Bytes encode_pass_ids(size_t triangle_count);                               // id.bin
Bytes encode_pass_mesh(const std::vector<PassTriangle>& mesh, int tilt_x);  // vert.bin

}  // namespace sample
