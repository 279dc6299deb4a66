// A battlefield on which programs are cast through the real dispatch, with the little of the battle that answers them.
// Nobody moves but the attacker and the creature. Only the frames that are asked for are rasterised.
#pragma once

#include <map>
#include <set>

#include "effects/events.h"
#include "tests/arena/fixture/battlefield.h"
#include "tests/arena/fixture/sheets.h"
#include "tests/effects/gallery/rows.h"

constexpr int LONE_FOE = 5;
constexpr RowMask THREE_FOES = 0x070;

// Three friends and six foes in the clearing, at 320x240.
BattlefieldSetup studio_setup();

enum class Drawing {
    Off,     // as in a frame that the battle catches up with
    Queued,  // the tasks draw, but the actors keep their first pose
    Posed,
};

struct Shot {
    Cast cast;
    bool several_results = false;
    RowMask reflecting = 0;
    Drawing drawing = Drawing::Posed;
    std::set<int> pictures = {};       // the frames that are shown
    int crowded_for = 0;               // so many frames the main pool is full of other tasks
    std::optional<int> stop_at = {};   // the pools are reset in that frame
    std::optional<int> pause_at = {};  // three paused frames come before that one
};

struct Posted {
    int frame;
    EffectEvent event;
    bool operator==(const Posted&) const = default;
};

struct Outcome {
    std::vector<Posted> hits;      // of all kinds
    std::vector<Posted> creature;  // its entrance and its exit
    std::vector<Heard> sounds;
    int runs = 0;  // -1: it doesn't end
    std::map<int, VideoPicture> pictures;
    std::optional<VideoPicture> paused_picture;
    std::set<int> captures;  // the frames in which it asked for one

    std::vector<int> hit_frames() const;
};

class Studio {
public:
    explicit Studio(const BattlefieldSetup& setup = studio_setup());
    ~Studio();

    // From the preload until all pools are empty. It starts from the field as it is.
    Outcome cast(const Shot& shot, const GalleryRow& row = {});
    // Everything as when it was loaded.
    void reset();
    // What is not: "actor 4's place", "the stage's fade".
    std::vector<std::string> changes(int differs = 0) const;

    // One frame, whose events and sounds go into `outcome`.
    void frame(Drawing drawing, bool shown);
    VideoPicture view();  // of one more frame

    Battlefield field;
    Outcome outcome;
    int now = 0;                      // the frame's number
    std::function<void()> on_queued;  // after the pools of each frame
    // For measuring: all frames are drawn but not presented, and this is called to run each.
    std::function<void()> timed_frame;

private:
    void play(const Shot& shot, const GalleryRow& row);

    std::array<BattleActor, BATTLE_ROWS> actors_;
    Xyz eye_, focus_;
    std::function<void()> script_step_;
    std::vector<EffectEvent> creature_events_;
    Drawing drawing_ = Drawing::Posed;
};

// The share of the pixels that differ by more than a little.
double difference(const VideoPicture& a, const VideoPicture& b);
