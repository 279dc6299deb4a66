#include "sample/content/minigames/coaster_track.h"

#include <algorithm>

#include "sample/jobs.h"
#include "sample/shading.h"

namespace sample::flyer {
namespace {

// ---- The curve

constexpr float POINT_SPACING = 40, BANK_PER_TURNING = 46;

// With these the track heads for the origin over the lake and for the fountain at the summit, and clears itself
// wherever it crosses.
constexpr Point3 START = {2500, 0, 7800};
constexpr float START_HEADING = 121;

// The track is level at each of these.
struct Level {
    int point;
    float height;
};
constexpr Level LEVELS[] = {{0, 900},     {70, 900},          {380, 3000},        {620, 800},       {820, 2200},
                            {1020, 900},  {1280, 2700},       {LAKE_BEGINS, 650}, {LAKE_ENDS, 650}, {2200, 1900},
                            {2380, 1000}, {2600, 1000},       {3130, 7400},       {3290, 7400},     {3600, 750},
                            {3850, 3200}, {4080, 800},        {4290, 2600},       {4480, 800},      {4640, 1700},
                            {4780, 900},  {TRACK_POINTS, 900}};

// The game hardly interpolates the heading, so a bend takes at least two points for each degree.
struct Bend {
    int from, to;
    float degrees;
};
constexpr Bend BENDS[] = {{200, 560, -92},    {700, 1060, -120}, {1200, 1620, -78}, {2040, 2390, -104},
                          {2620, 3120, -118}, {3560, 3960, -96}, {4040, 4400, 97},  {4440, 4780, 126}};

float height_at(float point) {
    const Level* next = std::ranges::find_if(LEVELS, [=](const Level& level) { return level.point > point; });
    if (next == std::begin(LEVELS) || next == std::end(LEVELS)) return LEVELS[0].height;
    const float share = (point - next[-1].point) / (next->point - next[-1].point);
    return std::lerp(next[-1].height, next->height, (1 - std::cos(180 * DEGREE * share)) / 2);
}

// Degrees for each point. A bend is eased into over its first quarter, and out of over its last.
float turning_at(float point) {
    float turning = 0;
    for (const auto& [from, to, degrees] : BENDS) {
        const float share = (point - from) / (to - from);
        turning += ramp(0, 0.25f, share) * ramp(1, 0.75f, share) * degrees / (0.75f * (to - from));
    }
    return turning;
}

Turn turn_of(const TrackPoint& at) {
    const float pitch = at.pitch * DEGREE, bank = at.bank * DEGREE;
    const Turn banked = {{std::cos(bank), std::sin(bank), 0}, {-std::sin(bank), std::cos(bank), 0}, {0, 0, 1}};
    const Turn pitched = {{1, 0, 0}, {0, std::cos(pitch), std::sin(pitch)}, {0, -std::sin(pitch), std::cos(pitch)}};
    return banked * pitched * heading(at.heading);
}

std::vector<TrackPoint> lay_track() {
    std::vector<TrackPoint> track;
    TrackPoint at = {.place = START, .heading = START_HEADING};
    for (int point = 0; point < TRACK_POINTS; point++) {
        at.place.y = -height_at(point);
        at.pitch = std::asin((height_at(point + 0.5f) - height_at(point - 0.5f)) / POINT_SPACING) / DEGREE;
        at.bank = BANK_PER_TURNING * turning_at(point);
        at.turn = turn_of(at);
        track.push_back(at);
        at.place = at.place + at.turn.z * POINT_SPACING;
        at.heading += turning_at(point + 0.5f);
    }
    return track;
}

// ---- The windows

constexpr float EYE_HEIGHT = 100, FOG_END = 14300;
constexpr float FURTHEST_TRACK = 11000;  // it is drawn over the sky, and the fog would make it a black line there

// Of something that may be drawn. `outwards` is 0 where it counts from both sides.
struct Outline {
    std::vector<Point3> corners;
    Point3 outwards = {};
    float furthest = FOG_END;
    float reach = 0;  // from its first corner
};

// Which sides of the picture, taken a little too large, a point lies beyond.
int sides_passed(Point3 seen, float furthest) {
    return (seen.x > 0.6f * seen.z) | (seen.x < -0.6f * seen.z) << 1 | (seen.y > 0.33f * seen.z) << 2 |
           (seen.y < -0.6f * seen.z) << 3 | (seen.z > furthest) << 4;
}

struct Eye {
    Point3 place;
    Turn to_view;

    explicit Eye(int point) : place(track_at(point).beside(0, EYE_HEIGHT)), to_view(inverse(track_at(point).turn)) {}

    bool is_far_from(const Outline& outline) const {
        const Point3 seen = (outline.corners[0] - place) * to_view;
        return seen.z - outline.reach > FOG_END + 500 || std::abs(seen.x) - 1.3f * outline.reach > 0.7f * seen.z + 500;
    }
    bool sees(const Outline& outline) const {
        if (dot(outline.outwards, place - outline.corners[0]) < 0) return false;
        int all_beyond = ~0;
        for (Point3 corner : outline.corners) all_beyond &= sides_passed((corner - place) * to_view, outline.furthest);
        return all_beyond == 0;
    }
};

// For each block, whether each outline is seen from its beginning or its end.
std::vector<std::vector<bool>> look_out(std::vector<Outline> outlines) {
    for (Outline& outline : outlines)
        for (Point3 corner : outline.corners)
            outline.reach = std::max(outline.reach, length(corner - outline.corners[0]));
    std::vector<std::vector<bool>> seen(TRACK_POINTS / BLOCK_POINTS, std::vector<bool>(outlines.size()));
    in_parallel(seen.size(), [&](int block) {
        // The blocks are counted a point ahead of the car, and the eye follows up to two steps behind it.
        const Eye first(block * BLOCK_POINTS - 4), last(block * BLOCK_POINTS + 3);
        for (size_t i = 0; i < outlines.size(); i++)
            if (!first.is_far_from(outlines[i]) && (first.sees(outlines[i]) || last.sees(outlines[i])))
                seen[block][i] = true;
    });
    return seen;
}

// Outline i has the index first_index + i * stride.
void list_changes(const std::vector<Outline>& outlines, int first_block, int first_index, int stride, RideLists& added,
                  RideLists& removed) {
    const std::vector<std::vector<bool>> seen = look_out(outlines);
    for (int block = first_block; block < std::ssize(seen); block++) {
        added.emplace_back();
        removed.emplace_back();
        for (int i = 0; i < std::ssize(outlines); i++) {
            const bool before = block > first_block && seen[block - 1][i];
            if (seen[block][i] != before) (before ? removed : added).back().push_back(first_index + i * stride);
        }
    }
}

}  // namespace

const TrackPoint& track_at(int point) {
    static const std::vector<TrackPoint> track = lay_track();
    return track[std::clamp(point, 0, TRACK_POINTS - 1)];
}

// The game reads the right rail a point ahead of the left one, so that one lags, and the sleepers lie square.
void add_rails(Ride& ride) {
    constexpr float PER_DEGREE = 4096 / 360.0f;
    for (int point = 0; point < TRACK_POINTS; point++) {
        const TrackPoint& at = track_at(point);
        ride.left_rail.push_back(rounded(at.beside(-HALF_GAUGE, 0)));
        ride.right_rail.push_back(rounded(track_at(point - 1).beside(HALF_GAUGE, 0)));
        ride.angles.push_back(rounded(Point3{at.pitch, -at.heading, at.bank} * PER_DEGREE));
    }
}

// The track's lists begin with the first block that is entered, the scenery's with the one that the ride starts in.
void add_windows(Ride& ride, const Faces& scenery) {
    std::vector<Outline> pieces, triangles;
    for (int point = 0; point + PIECE_POINTS + 1 < TRACK_POINTS; point += PIECE_POINTS) {
        const TrackPoint &near = track_at(point), &far = track_at(point + PIECE_POINTS);
        pieces.push_back({.corners = {near.beside(-HALF_GAUGE, 0), near.beside(HALF_GAUGE, 0),
                                      far.beside(-HALF_GAUGE, 0), far.beside(HALF_GAUGE, 0)},
                          .furthest = FURTHEST_TRACK});
    }
    list_changes(pieces, 1, 0, PIECE_POINTS, ride.track_added, ride.track_removed);

    int first_index = 0;
    for (const RideModel& model : ride.models) first_index += int(model.triangles.size());
    for (const Face& face : scenery)
        triangles.push_back({{face.corners[0].place, face.corners[1].place, face.corners[2].place}, outwards(face)});
    list_changes(triangles, 0, first_index, 1, ride.scenery_added, ride.scenery_removed);
}

}  // namespace sample::flyer
