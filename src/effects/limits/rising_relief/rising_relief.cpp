// The floor under the targets rises as a crag, and two hollows in it glint. In the second half a cleft opens, five
// shots fly out and circle, and the crag breaks up. When nobody has survived the first half it breaks up at once.
#include "effects/kit/camera_path.h"
#include "effects/kit/ground_picture.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/shards.h"
#include "effects/limits/rising_relief/crag.h"
#include "effects/limits/rising_relief/shots.h"
#include "effects/limits/shared/two_halves.h"

namespace rising_relief {
namespace {

constexpr int RISES = 15, STANDS = 31, OPENS = 63, SECOND_HIT = 97, BREAKS = 149;
constexpr int BREAKING = 35, BRIGHTENING = 8;
constexpr int RISE_STEP = 219, FULL_HEIGHT = 3510;

using namespace camera_tracks;
// clang-format off
const CameraPath SHOTS = {
    focus.set({}),                      eye.set({3000, -500, -7000}),
    focus.move(50, {0, 0, -1000}),      eye.move_relative(45, {-6000, -12000, -6000}),
    focus.move(30, {0, 0, -1000}),      eye.move_relative(30, {10000, -4000, -3000}),
    focus.move(50, {}),                 eye.move(70, {8000, -3000, -8000}),
    focus.move(70, {0, -3000, 0}),      eye.move(70, {6000, -2000, -8000}),
};
// clang-format on

// The crag looks at the attacker.
PsxMatrix base_of(const Cast& cast) {
    const bool turned = psx_cos(eff_facing(cast.attacker)) > 0;
    return eff_matrix({0, turned ? HALF_TURN : 0, 0}, eff_targets_centre(cast.targets));
}

// It comes apart from the top down.
void fly_off(Shard& shard) {
    const int from_top = shard.centre.y + 2254, lateness = from_top * from_top / 317532;
    const auto spin = [] { return 12 * rand_below(8) * rand_sign(); };
    shard.delay = std::max(lateness - 5, 0);
    shard.velocity.y = -(lateness / 2 + 28) * rand_from(2, 8);
    shard.spin = {spin(), 0, spin()};
}

class Relief {
public:
    explicit Relief(const Cast& cast)
        : targets_(cast.targets),
          base_(base_of(cast)),
          floor_(eff_transform(base_, {}), CRAG_REACH),
          floor_as_light_(eff_transform(base_, {}), CRAG_REACH, Blend::Add),
          mesh_(shaded(floor_.mapped(crag_mesh(), {.in = in_frame(base_)}))),
          shapes_{mesh_.vertices, with_cleft_open(mesh_.vertices)},
          camera_{SHOTS, {.frame = base_}} {
        held_.take_screen();
    }

    bool first_half_done = false;

    bool take_over(RowMask survivors) {
        if (now_ >= SECOND_HIT) return false;
        targets_ = survivors;
        if (!survivors && now_ < OPENS) breaks_ = OPENS;
        return true;
    }

    // It makes way, having neither the camera nor the stage to itself any more.
    void other_program_started() { cut_short_ = true; }

    bool run(int frame) {
        now_ = frame;
        const int end = breaks_ + BREAKING + BRIGHTENING;
        const Ramp dimming = {{16, 0}, {32, 2048}, {end - BRIGHTENING, 2048}, {end, 0}};
        if (cut_short_ || frame == end) {
            eff_stage_fade_level = 0;
            return false;
        }
        eff_stage_fade_set(dimming(frame), {});

        act({frame});
        if (frame >= breaks_)
            break_up(frame - breaks_);
        else if (frame >= RISES)
            stand(frame);
        camera_.run(frame);
        return true;
    }

private:
    void act(Frame frame) {
        const auto sound = [&](int id) { eff_sound_play(id, eff_transform(base_, {})); };
        if (frame.at(RISES)) sound(332);
        if (frame.at(35)) {
            glint_in_hollows(base_);
            sound(393);
        }
        if (frame.at(41, SECOND_HIT)) eff_hit_all(targets_);
        if (frame.at(52)) first_half_done = true;
        if (frame.at(breaks_)) sound(338);
        if (frame >= breaks_) return;
        if (frame.at(OPENS)) sound(331);
        if (frame.during(OPENS, OPENS + 15)) eff_morph(mesh_, shapes_[0], shapes_[1], (frame - OPENS + 1) * 256);
        if (frame.at(78)) sound(421);
        if (frame.at(84)) launch_shots(base_);
    }

    Placement placed(int height) const { return {.scale = {PSX_ONE, height, PSX_ONE}, .in = in_frame(base_)}; }

    // It takes on its shading as it rises, and the riders are a step ahead of it.
    void stand(int frame) {
        const auto height = [&](int lead) { return frame < STANDS ? (frame - RISES + lead) * RISE_STEP : FULL_HEIGHT; };
        const Ramp flatness = {{RISES, PSX_ONE}, {STANDS, 0}};
        eff_draw_mesh(mesh_, {.texture = floor_.texture(), .fade = flatness(frame), .far_colour = FULL_TINT},
                      placed(height(0)));
        riders_->lift(mesh_, base_, height(1));
    }

    // Each piece is solid for its first moves, and then its twin of light takes over and fades.
    void break_up(int frame) {
        if (frame == 0) {
            pieces_.assign(
                2, Shards(mesh_, {.life = 4, .draw = {.texture = floor_.texture()}}, placed(FULL_HEIGHT), fly_off));
            pieces_[1].look = {.life = 12,
                               .seen_in_delay = false,
                               .fade = fading_out(3, 8),
                               .scale = {{3, 0}, {4, PSX_ONE}},
                               .draw = {.texture = floor_as_light_.texture()}};
        }
        for (Shards& pieces : pieces_) pieces.run(frame);
        riders_->lift(mesh_, base_, std::max(FULL_HEIGHT - (frame + 2) * 109, 0));
    }

    RowMask targets_;
    PsxMatrix base_;
    GroundPicture floor_, floor_as_light_;
    EffectMesh mesh_;
    std::array<MeshPose, 2> shapes_;
    CameraPathRun camera_;
    std::vector<Shards> pieces_;
    std::unique_ptr<Riders> riders_ = std::make_unique<Riders>();
    Held held_;
    int now_ = -1, breaks_ = BREAKS;
    bool cut_short_ = false;
};

}  // namespace
}  // namespace rising_relief

void eff_limit69_start(const Cast& cast) { eff_first_half<rising_relief::Relief>(cast); }
void eff_limit78_start(const Cast& cast) { eff_second_half<rising_relief::Relief>(cast); }
