// Ten forked bolts grow down from one point in the sky, and writhe until they fly apart into the cage.
#include "effects/kit/pen.h"
#include "effects/summons/lightning_cage/scenes.h"

namespace lightning_cage {
namespace {

// Grows the bolts as trees of nodes and draws each node as a ribbon from its parent. The timeline
// keeps the bolts between frames and lets each one writhe, then draw, then grow by two nodes. On
// its last frame it draws nothing, but collects where the nodes were drawn and hands them to
// close_cage, which lays two triangles of its shell on each. Ten bolts of 14 steps make the 140
// pieces that its 280 triangles need, so BOLTS and STEPS can't change alone.
constexpr int BOLTS = 10, STEPS = 14, STEPS_TO_THE_GROUND = 10, WRITHING_FRAMES = 45;
constexpr int NO_NODE = -1;
constexpr int TILE = 64, VARIANTS = 16, MIRRORED = 4, FLIPPED = 8;

// What a root makes up anew in each frame, and hands down its bolt by one node a frame.
struct Writhe {
    int angle_a = 0, angle_b = 0;
    int radius = rand_below(500), width = rand_from(1200, 300);
    int variant = rand_below(VARIANTS);
};

struct Node {
    int parent;
    Xyz place;
    Writhe writhe = {};
    bool is_tip = true;
    std::optional<int> sparking_for = {};  // where it meets the ground

    // The two offsets have the same length, so they may cancel out or add up to twice the radius.
    // The place itself stays as it was grown.
    Xyz drawn_at() const {
        return place + eff_on_ring(writhe.angle_a, writhe.radius) + eff_on_ring(writhe.angle_b, writhe.radius);
    }
};

// The slow chance behind a root's writhing. All are angles.
struct Drift {
    int turn_a = 0, turn_b = 0, radius = 0, radius_pace = 0, width = 0, width_pace = 0;

    // The turns and paces wander at random, but only their sines are used, so the writhing stays
    // bounded: the angles change by at most 256 a frame, the radius keeps within 0 to 500 and the
    // width within 1200 to 1500.
    void move(Writhe& writhe) {
        for (int* angle : {&turn_a, &turn_b, &radius_pace}) *angle += rand_about(256);
        width_pace += rand_about(16);
        radius += psx_sin(radius_pace) / 16;
        width += psx_sin(width_pace) / 16;
        writhe = {writhe.angle_a + psx_sin(turn_a) / 16, writhe.angle_b + psx_sin(turn_b) / 16,
                  250 + eff_sin(radius, 250), 1350 + eff_sin(width, 150), rand_below(VARIANTS)};
    }
};

class Bolt {
public:
    explicit Bolt(int angle) : velocity_(eff_on_ring(angle, rand_from(100, 700), 1000)) {}

    void grow() {
        if (steps() == STEPS) return;
        nodes_[last_].is_tip = false;
        nodes_.push_back({last_, nodes_[last_].place + velocity_});
        last_ = steps();
        // Only the sideways part shrinks. The first run keeps falling 1000 a step, and so gets
        // from -10000 to the ground in its 10 steps.
        velocity_ = velocity_.scaled(7, 8).with_y(velocity_.y);
        if (--steps_to_fork_ == 0) fork();
    }

    void writhe() {
        // It goes from the newest node to the oldest, as a parent always has the lower index. Each
        // node thus takes what its parent had in the last frame; the other way round, the root's
        // writhe would run down the whole bolt at once.
        for (int n = steps(); n > 0; n--) {
            nodes_[n].writhe = nodes_[nodes_[n].parent].writhe;
            nodes_[n].writhe.radius += 100;
        }
        drift_.move(nodes_[0].writhe);
    }

    void draw(const Show& show) {
        const Pen pen({.in = show.in}, {.texture = files.texture(BOLT_TEXTURE)});
        for (Node& node : std::span(nodes_).subspan(1)) {
            draw_ribbon(pen, nodes_[node.parent], node);
            if (node.sparking_for && (*node.sparking_for)++ % 3 == 0)
                eff_task_add(Puff{.look = files.sprite(SPARK),
                                  .at = node.drawn_at(),
                                  .scale = rand_from(24576, 4096),
                                  .push = -1000,
                                  .in = show.in});
        }
    }

    void add_pieces(std::vector<BoltPiece>& pieces) const {
        for (const Node& node : std::span(nodes_).subspan(1)) pieces.push_back({node.drawn_at(), node.writhe.variant});
    }

private:
    int steps() const { return int(nodes_.size()) - 1; }

    // It goes on from further up, bent outwards.
    void fork() {
        if (steps() == STEPS_TO_THE_GROUND) {
            nodes_[last_].is_tip = false;
            nodes_[last_].sparking_for = 0;
        }
        const int climbed = rand_from(2, STEPS - steps());
        // It stops at a node whose parent is the root, since the next line needs a parent to
        // measure from.
        for (int n = 0; n < climbed && nodes_[last_].parent > 0; n++) last_ = nodes_[last_].parent;
        const Xyz way = nodes_[last_].place - nodes_[nodes_[last_].parent].place;
        velocity_ = eff_turned(way, {0, 0, rand_from(128, 384) * (way.x < 0 ? -1 : 1)});
        // One step fewer than it climbed. From node 10, on the ground, a climb of 4 leads back to
        // node 6, and the branch forks again after 3 steps, before it gets down to the floor.
        steps_to_fork_ = climbed - 1;
    }

    static void draw_ribbon(const Pen& pen, const Node& from, const Node& to) {
        const int variant = to.writhe.variant;
        const auto corner = [&](bool right, bool far) {
            const Node& node = far ? to : from;
            // Tips are never mirrored or flipped, so their picture keeps its direction. For other
            // nodes variant 6 is 4 + 2: column 2, mirrored, so the left edge gets u = 128 + 63 =
            // 191.
            const bool last_column = right != (!to.is_tip && variant & MIRRORED);
            const bool last_row = far != (!to.is_tip && variant & FLIPPED);
            return Corner{node.drawn_at() + Xyz(right ? node.writhe.width : -node.writhe.width, 0, 0), FULL_TINT,
                          variant % 4 * TILE + last_column * (TILE - 1), to.is_tip * TILE + last_row * (TILE - 1)};
        };
        pen.quad(corner(false, false), corner(true, false), corner(false, true), corner(true, true));
    }

    std::vector<Node> nodes_ = {{NO_NODE, {0, -10000, 0}}};
    int last_ = 0;
    Xyz velocity_;
    int steps_to_fork_ = STEPS_TO_THE_GROUND;
    Drift drift_;
};

}  // namespace

void strike_bolts(const Show& show) {
    eff_timeline(WRITHING_FRAMES + 1, [=, bolts = std::vector<Bolt>(), angle = 0](Frame age) mutable {
        if (age.at(WRITHING_FRAMES)) {
            std::vector<BoltPiece> pieces;
            for (const Bolt& bolt : bolts) bolt.add_pieces(pieces);
            return close_cage(show, pieces);
        }
        // Two bolts a frame, so all ten are there after five frames, each an eighth to three
        // eighths of a turn on from the one before.
        for (int n = 0; n < 2 && bolts.size() < BOLTS; n++) bolts.emplace_back(angle += rand_from(512, 1024));
        for (Bolt& bolt : bolts) {
            bolt.writhe();
            bolt.draw(show);
            bolt.grow();
            bolt.grow();
        }
    });
}

void flash_on_the_screen() {
    eff_task_add(Prop{.look = files.model(FLASH),
                      .at = {rand_about(200), rand_about(200), 512},
                      .life = 3,
                      .scale = {{0, 0}, {1, rand_from(32, 96)}},
                      .fade = fading_out(1, 2),
                      .in = in_camera()});
}

}  // namespace lightning_cage
