// The trail that a script lets a weapon or a limb leave behind.
#include <algorithm>

#include "arena/tasks.h"
#include "effects/actor_tasks.h"
#include "effects/kit/pen.h"

namespace {

struct Edge {
    Xyz base, tip;
    Rgb colour;
};

struct BoneTrail {
    Space bone;
    int length = 0, frames = 0;
    bool smooth = false;
    Rgb colour, fade_step;
    std::vector<Edge> edges = {};  // the oldest first
    Edge last = {};

    bool run(int frame) {
        if (frame < frames) follow_bone(frame);
        const Pen pen({});
        for (size_t i = 1; i < edges.size(); i++) {
            const Edge &older = edges[i - 1], &newer = edges[i];
            pen.quad({older.base, older.colour}, {older.tip, older.colour}, {newer.base, newer.colour},
                     {newer.tip, newer.colour});
        }
        std::erase_if(edges, [](const Edge& edge) { return edge.colour == Rgb{}; });
        for (Edge& edge : edges) age(edge);
        return frame + 1 < frames || !edges.empty();
    }

    void follow_bone(int frame) {
        const Edge now = {eff_world_point(bone), eff_world_point(bone, {0, 0, -length}), colour};
        if (smooth && frame >= 2)
            edges.push_back({last.base + (now.base - last.base) / 4, last.tip + (now.tip - last.tip) / 4, colour});
        edges.push_back(last = now);
    }

    void age(Edge& edge) const {
        const Rgb old = edge.colour;
        edge.colour = {std::max(old.r - fade_step.r, 0), std::max(old.g - fade_step.g, 0),
                       std::max(old.b - fade_step.b, 0)};
        edge.base += (edge.tip - edge.base) >> 3;
    }
};

}  // namespace

void eff_bone_trail_start(int row, int bone, int length, Rgb colour, int fade_frames, int frames, bool smooth) {
    const Rgb share = colour.scaled(1, fade_frames);
    const Rgb fade_step = {std::max(share.r, 1), std::max(share.g, 1), std::max(share.b, 1)};
    eff_task_add_second(BoneTrail{on_bone(row, bone), length, std::max(frames, 1), smooth, colour, fade_step});
}
