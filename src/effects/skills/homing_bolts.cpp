// Bolts leave the caster sideways, turn, weave towards a target with a tube of light behind them, and burst: eight with
// a head for every target, or twelve red ones for the first, of which some fly past.
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"
#include "effects/kit/rounds.h"
#include "effects/kit/scales.h"
#include "effects/kit/trail.h"

// Both sets of files use these places, but the second has no HEAD, so its kind must keep has_head
// false.
enum { BURST, HEAD };
EffectFiles homing_darts_files("BLUE/HORNETS", {sprites("BURST.TIM", "BURST.SPT"), solid_model("HEAD.RSD", 250)});
EffectFiles homing_wisps_files("BLUE/WISPS", {sprites("BURST.TIM", "BURST.SPT")});

namespace {

struct BoltKind {
    EffectFiles& files;
    int target_margin, launch_margin;  // added to the two actors' sizes
    int launch_frames, launch_divisor, launch_turn;
    int speed, least_speeding;
    // `least_widening` and `widenings` go to rand_from as a pair; `least_slowing` is the least of
    // its own draw.
    int least_widening, widenings, extra_swing, least_slowing;
    int trail_length;
    Rgb tail_colour, head_colour;
    bool has_head;
    int burst_frames, longest_life;
};
const BoltKind DART = {.files = homing_darts_files,
                       .target_margin = 140,
                       .launch_margin = 500,
                       .launch_frames = 12,
                       .launch_divisor = 10,
                       .launch_turn = 170,
                       .speed = 603,
                       .least_speeding = 16,
                       .least_widening = 12,
                       .widenings = 12,
                       .extra_swing = 0,
                       .least_slowing = 6,
                       .trail_length = 5,
                       .tail_colour = 12,
                       .head_colour = 96,
                       .has_head = true,
                       .burst_frames = 12,
                       .longest_life = 56};
// Its life has no limit of its own: a wisp ends when its trail has run out after a burst or a
// flight past the goal.
const BoltKind WISP = {.files = homing_wisps_files,
                       .target_margin = 170,
                       .launch_margin = 300,
                       .launch_frames = 8,
                       .launch_divisor = 8,
                       .launch_turn = 256,
                       .speed = 507,
                       .least_speeding = 12,
                       .least_widening = 8,
                       .widenings = 8,
                       .extra_swing = 64,
                       .least_slowing = 4,
                       .trail_length = 23,
                       .tail_colour = {16, 0, 0},
                       .head_colour = {104, 40, 40},
                       .has_head = false,
                       .burst_frames = 18,
                       .longest_life = ENDLESS};

// What the sender says when a bolt has come to its goal.
struct Arrival {
    bool flies_past = false, is_heard = false;
};

// A bolt is launched sideways, aims once, weaves to its goal, and then lets its trail run out.
// `at_` moves along the middle line, and the weaving is added just to the points of the trail, so
// it does not disturb the way or the distance.
class Bolt {
public:
    Bolt(const BoltKind& kind, int attacker, int row, std::function<Arrival()> arrive)
        : kind_(kind),
          arrive_(std::move(arrive)),
          size_(eff_capped_size(row, kind.target_margin, 1266)),
          launch_size_(eff_capped_size(attacker, kind.launch_margin, 1900)),
          at_(eff_hit_point(attacker)),
          goal_(eff_hit_point(row) + rand_in_box(size_)),
          way_(eff_with_length(goal_ - at_)) {
        // This mix of the parts of way_ is at right angles to it, as its dot product with way_ is
        // zero. Turned about way_ by a random angle, it lets the bolts leave to all sides.
        const Xyz across = eff_with_length({-way_.z - way_.y, way_.x - way_.z, way_.x + way_.y});
        aside_ = eff_rotate(eff_matrix_axis_angle(rand_angle(), way_), across);
    }

    bool run(int frame) {
        // Must come before the first fly(), which needs the new way, the swing and a distance to
        // compare with.
        if (frame == kind_.launch_frames) aim();
        if (frame < kind_.launch_frames)
            launch(frame);
        else if (flying_)
            fly();
        // In flight the trail is held to its length. Afterwards no point is added and one goes
        // each frame, so the tail catches up with the end. The task stops with the last point, so
        // there is one to erase here.
        if (!flying_ || std::ssize(trail_) > kind_.trail_length) trail_.erase(trail_.begin());
        draw();
        return !trail_.empty() && frame + 1 < kind_.longest_life;
    }

private:
    static constexpr int FRAMES_PAST = 11;

    // Sideways, in a loop that swings back behind the caster.
    void launch(int frame) {
        at_ += aside_.scaled(launch_size_ / kind_.launch_divisor);
        // The sine runs through about half a turn (12 * 170 = 2040, or 8 * 256 = 2048), so the
        // loop is deepest halfway, at one and a half launch sizes behind, and closes as the launch
        // ends.
        trail_.push_back(at_ - way_.scaled(eff_sin((frame + 1) * kind_.launch_turn, launch_size_ * 3 / 2)));
    }

    // The further it has to turn, the wider it weaves.
    void aim() {
        // The old way is kept for the angle between the two. Turning aside_ by that same angle
        // keeps it at right angles to the new way.
        const Xyz first_way = std::exchange(way_, eff_with_length(goal_ - at_));
        Xyz axis;
        const int turn = eff_vector_angle_axis(first_way, way_, axis);
        aside_ = eff_rotate(eff_matrix_axis_angle(turn, axis), aside_);
        // A turn of 400 gives a swing of 1000, before the random extra.
        swing_ = turn * 5 / 2 + rand_below(kind_.extra_swing);
        distance_ = eff_length(goal_ - at_);
    }

    void fly() {
        at_ += way_.scaled(speed_);
        trail_.push_back(at_ + aside_.scaled(eff_sin(phase_, swing_)));
        speed_ += speeding_;
        swing_ += widening_;
        // The phase moves on by the old step, and the step then shrinks, so the weaving gets
        // slower while it widens.
        phase_ += std::exchange(phase_step_, phase_step_ - slowing_);
        // A bolt that flies past no longer looks for its goal and does not burst: it goes on for
        // 11 more frames, and the last of them ends the flight.
        if (frames_past_ > 0) {
            flying_ = frames_past_++ < FRAMES_PAST;
            return;
        }
        const int before = std::exchange(distance_, eff_length(goal_ - at_));
        // It has arrived when it is within half the size of the goal or when the distance has
        // grown. The second test is needed because a fast bolt can step over that small space
        // within one frame.
        if (distance_ >= size_ / 2 && distance_ <= before) return;
        const Arrival arrival = arrive_();
        // Each bolt asks its sender once: a burst ends the flight, and after a fly-past the check
        // above is not reached again.
        if (!arrival.flies_past) return burst(arrival.is_heard);
        speeding_ *= 2;
        frames_past_ = 1;
    }

    void burst(bool is_heard) {
        const int scale = eff_scale_for(size_, 300);
        // At the last point of the trail, where the weaving bolt is seen, and not at at_.
        eff_task_add(Puff{.look = kind_.files.sprite(BURST),
                          .at = trail_.back(),
                          .life = kind_.burst_frames,
                          .scale = scale,
                          .push = -scale / 8});
        if (is_heard) eff_sound_play_on(2, 250, eff_sound_pan_at(trail_.back()));
        flying_ = false;
    }

    void draw() const {
        const int pieces = int(trail_.size()) - 1;
        // A single point gives no direction for the tip or the head.
        if (pieces < 1) return;
        std::vector<TubePoint> tube;
        // The oldest point is thin and has the tail's colour; towards the newest the colour goes
        // over to the head's.
        for (int n = 0; n <= pieces; n++)
            tube.push_back(
                {trail_[n], n > 0 ? 48 : 12, eff_mix(kind_.tail_colour, kind_.head_colour, n * PSX_ONE / pieces)});
        const Xyz last_piece = trail_[pieces] - trail_[pieces - 1], tip = trail_[pieces] + last_piece / 4;
        // Without a head, the tube closes in a point a quarter of a piece further on.
        if (!kind_.has_head) tube.push_back({tip, 26, tube[pieces - 1].colour});
        eff_draw_tube(tube, 4);
        // The head looks along the last piece, so it follows the weaving; it goes as soon as the
        // flight ends, while the tube still runs out.
        if (kind_.has_head && flying_)
            eff_draw_model({kind_.files.model(HEAD)}, {.scale = 1024, .in = Aim{tip, tip + last_piece}.space()});
    }

    const BoltKind& kind_;
    // Called in the task of the bolt, maybe long after the sender has ended, so it must own or
    // share what it uses.
    std::function<Arrival()> arrive_;
    int size_, launch_size_;
    // These are set up in the order of declaration: goal_ needs size_, and way_ needs goal_ and
    // at_, so keep them in this order.
    Xyz at_, goal_, way_, aside_;
    int speed_ = kind_.speed, speeding_ = rand_from(kind_.least_speeding, 14);
    int swing_ = 0, widening_ = rand_from(kind_.least_widening, kind_.widenings);
    int phase_step_ = PSX_TURN / rand_from(10, 8), phase_ = phase_step_, slowing_ = rand_from(kind_.least_slowing, 8);
    int distance_ = 0, frames_past_ = 0;
    bool flying_ = true;
    std::vector<Xyz> trail_;  // the oldest first
};

// The hit falls 15 frames after the call.
void hit_soon(RowMask targets) {
    eff_timeline(20, [=](Frame frame) {
        if (frame.at(15)) eff_hit_all(targets);
    });
}

struct WispCount {
    int arrived = 0, flown_past = 0;

    // Four at most fly past, but any number of those that come back to their caster.
    Arrival arrive(bool at_its_caster) {
        // The chance is one in 16, or one in 4 for a bolt that comes back to its caster.
        const bool flies_past = at_its_caster ? rand_below(4) == 2 : flown_past < 4 && rand_below(16) == 2;
        flown_past += flies_past;
        // Those that fly past count as arrived too. Every third is marked as heard, from the first
        // on (1, 4, 7, 10), which matters just for those that burst.
        return {flies_past, ++arrived % 3 == 1};
    }
};

}  // namespace

// One in each frame, unless 28 are in the air.
void eff_eskill10_start(const Cast& cast) {
    constexpr int FOR_EACH = 8;
    const int count = eff_mask_count(cast.targets);
    if (count == 0) return;
    std::array<TaskHandle<>, 28> in_the_air;
    eff_timeline(ENDLESS, [=, rounds = ShuffledRounds(cast.targets), sent = 0](Frame) mutable {
        TaskHandle<>& bolt = in_the_air[sent % in_the_air.size()];
        // This slot holds the bolt sent 28 before this one. While that still flies, nothing is
        // sent, and the next frame tries again.
        if (bolt) return true;
        // With 3 targets the bolts 0 to 2 are round 0 and 9 to 11 are round 3, the two rounds
        // whose bursts are heard.
        const int round = sent++ / count;
        const auto arrive = [=] { return Arrival{.is_heard = round == 0 || round == 3}; };
        bolt = eff_task_add_essential(Bolt(DART, cast.attacker, rounds.next(), arrive));
        // Goes by the last bolt sent, not by arrivals; the timeline ends in this same frame.
        if (sent == FOR_EACH * count) hit_soon(cast.targets);
        return sent < FOR_EACH * count;
    });
    eff_sound_play_on(1, 130, eff_sound_pan_targets(cast.targets));
}

void eff_eskill09_start(const Cast& cast) {
    // The frames of the twelve launches; a frame listed more than once sends that many bolts.
    static constexpr int LAUNCHES[] = {1, 1, 1, 2, 3, 3, 5, 6, 8, 9, 10, 11};
    const int row = cast.first_target();
    if (row == NO_ACTOR) return;
    // The count is shared, because bolts still in the air report to it after this timeline has
    // ended.
    eff_timeline(ENDLESS, [=, count = std::make_shared<WispCount>()](Frame frame) {
        const auto arrive = [=] { return count->arrive(row == cast.attacker); };
        for (int launch : LAUNCHES)
            if (frame.at(launch)) eff_task_add_essential(Bolt(WISP, cast.attacker, row, arrive));
        // The eighth arrival brings on the hit, and the other four may still be on their way.
        if (count->arrived < 8) return true;
        hit_soon(row_bit(row));
        return false;
    });
    eff_sound_play_on(1, 98, eff_sound_pan_targets(cast.targets));
}
