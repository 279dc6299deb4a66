// The ride's script: what there is to shoot at, and what starts, holds and ends the ride.
#include <algorithm>

#include "sample/content/minigames/coaster.h"
#include "sample/content/minigames/coaster_track.h"

namespace sample::flyer {
namespace {

// These values go into the spawns as they stand, so the gaps between them must be kept.
enum Kind {
    ON_PATH = 0,
    FACING_ALONG_PATH = 1,
    SWAYING = 2,
    FALLING = 4,
    SPINNING = 5,
    SWINGING_UP = 7,
    FIREWORK_ROCKET = 8,
    THE_CART = 10,
    FOUNTAIN_BURST = 11,
    SWINGING_UP_TOO = 13,
    LEAPING = 14,
    SETTING_OFF = 17,
    HOMING = 100,
    SMOKE = 201,
    AT_THE_ORIGIN = 230,
    SCORE_GATE = 250,
    RIDE_START = 252,
    RIDE_END = 253,
    HOLD_AND_GO = 254,
    BRAKE = 255,
};
// Counted on from 1, so SHATTERS is 5; a new one in the middle would renumber those after it.
enum Reaction { SPARKS = 1, CHIPS, TILTS, GOES_QUIETLY, SHATTERS };
enum Sound { SOUND_POP = 24, SOUND_CHIME = 118, SOUND_HOOT = 133, SOUND_SHATTER = 191, SOUND_PAPER = 271 };

// Fractions are whole-number divisions: POINT / 4 moves a quarter of a path point at a time, and
// POINT / 1000 comes out as 65.
constexpr int POINT = 0x10000;       // of a path, as a speed
constexpr int OUT_OF_THE_FOG = 320;  // how many rail points ahead a thing can appear unseen
constexpr int LAST_BLOCK = TRACK_POINTS / BLOCK_POINTS;
// A full turn is 4096, so 90 degrees become 1024.
constexpr float PER_DEGREE = 4096 / 360.0f;

struct Worth {
    int points = 0, strength = 0;
    Reaction reaction = SPARKS;
    int sound = 0;
};

// Many calls below fill this by position, so the order of the fields matters.
struct Thing {
    Kind kind;
    int model;
    Worth worth = {};
    std::vector<Point3> path = {};
    int speed = 0;
    // The first lands in parameters[3]. There is room for seven before put writes its own value
    // into parameters[10].
    std::vector<int> own = {};  // the kind's parameters, from the fourth on
    bool loops = false;
    int lead = OUT_OF_THE_FOG;
    int call = 0;  // a sound when it appears
};

// One block early, so that a thing is there before the car reaches its point: two and a half
// blocks along gives block 1. Anything before the start falls into block 0.
int block_of(int point) { return std::max(point / BLOCK_POINTS - 1, 0); }

void command(Ride& ride, int point, Kind kind, std::array<int, 20> parameters = {}, int model = NO_MODEL) {
    // at() throws for a block beyond the list, so add_things has to size it first.
    ride.spawns.at(block_of(point)).push_back({kind, model, 0, 0, parameters});
}

// It ends soon after the car has passed `point`.
void put(Ride& ride, int point, const Thing& thing) {
    // The path's index is taken before the path is added below, so it names the one about to be
    // appended. The third parameter is the block in which the thing ends.
    RideSpawn spawn = {thing.kind,
                       thing.model,
                       int(ride.paths.size()),
                       thing.speed,
                       {thing.worth.points, thing.loops, point / BLOCK_POINTS + 3}};
    std::ranges::copy(thing.own, spawn.parameters.begin() + 3);
    spawn.parameters[10] = thing.worth.reaction;
    spawn.parameters[11] = 160;  // how far a hit tilts it
    spawn.parameters[13] = thing.worth.strength;
    spawn.parameters[17] = thing.call;
    spawn.parameters[18] = thing.worth.sound;
    // The lead is taken off before block_of steps back one more block. A balloon at 260 gives 260
    // - 320 = -60, so it is there from block 0.
    ride.spawns.at(block_of(point - thing.lead)).push_back(spawn);
    if (thing.path.empty()) return;
    ride.paths.emplace_back();
    for (Point3 place : thing.path) ride.paths.back().push_back(rounded(place));
}

Point3 beside(int point, float right, float up) { return track_at(point).beside(right, up); }
Point3 above(Point3 place, float up) { return {place.x, place.y - up, place.z}; }
// Uses the track's direction 40 points earlier, where the car is when the target is in view, so
// that it faces the car even on a bend.
int facing_the_car(int point) { return int(track_at(point - 40).heading * PER_DEGREE); }

// Closed: the last point is the first again.
std::vector<Point3> circle(Point3 middle, Point3 first, Point3 second) {
    // 37 places make 36 steps, and the first and last coincide so that a looping path doesn't
    // jump.
    std::vector<Point3> path;
    for (int degrees = 0; degrees <= 360; degrees += 10)
        path.push_back(middle + first * std::cos(degrees * DEGREE) + second * std::sin(degrees * DEGREE));
    return path;
}

// ---- The targets

void lanterns(Ride& ride, int from, int to) {
    // i counts on from `from`, so runs start at different places in the pattern. For i = 150 the
    // lantern hangs on the left, 430 out and 300 + 2 * 110 = 520 up.
    for (int point = from, i = from; point < to; point += 52, i++) {
        const Point3 place = beside(point, (i % 2 ? 1 : -1) * (430 + 130 * (i % 3)), 300 + 110 * (i % 4));
        put(ride, point,
            {ON_PATH,
             LANTERN + i % 5,
             {20, 0, SPARKS, SOUND_PAPER},
             circle(place, {0, 45, 0}, {25, 0, 0}),
             POINT / 4,
             {0, 9},
             true});
    }
}

void balloons(Ride& ride, int point, float side) {
    for (int i = 0; i < 3; i++) {
        // Each is 22 points farther on, nearer and higher: 1150 out and 380 up, then 960 and 640,
        // then 770 and 900. It drifts from 500 below that place to 1000 above it.
        const Point3 place = beside(point + 22 * i, side * (1150 - 190 * i), 380 + 260 * i);
        put(ride, point + 22 * i,
            {SWAYING,
             BALLOON + (point + i) % 5,
             {50, 4, CHIPS, SOUND_POP},
             {above(place, -500), above(place, 1000)},
             POINT / 1000,
             {140, 7}});
    }
}

// Two that wait for the car, and then flee across its way.
void kites(Ride& ride, int point) {
    for (int i = 0; i < 2; i++) {
        const float side = i ? 1 : -1;
        std::vector<Point3> path;
        for (int step = 0; step < 24; step++)
            path.push_back(beside(point + 30 * i + 2 * step, side * 850 * std::cos(step * 0.2f),
                                  800 + 160 * std::sin(step * 0.7f)));
        // The path reaches 46 points ahead, so the kite is booked at its far end to keep it from
        // ending too early. The longer lead makes up for most of that shift. Both wait for the
        // same block before they move.
        put(ride, point + 30 * i + 48,
            {SETTING_OFF,
             KITE + i,
             {100, 7, CHIPS, SOUND_PAPER},
             path,
             POINT / 8,
             {block_of(point - 130)},
             false,
             OUT_OF_THE_FOG + 40});
    }
}

void owl(Ride& ride, int point) {
    // The circle lies in the track's own plane, 1200 to the sides and 900 along it, and so tilts
    // with it.
    const Turn& turn = track_at(point).turn;
    put(ride, point + 30,
        {.kind = FACING_ALONG_PATH,
         .model = OWL,
         .worth = {150, 10, GOES_QUIETLY, SOUND_HOOT},
         .path = circle(beside(point, 0, 950), turn.x * 1200, turn.z * 900),
         .speed = POINT / 7,
         .loops = true,
         .call = SOUND_HOOT});
}

// It lies flat until the car is near.
void swinging_up(Ride& ride, int point, float right, Kind kind, int model, Worth worth) {
    // -1024 is a quarter turn back from upright. The block is the one at which it starts to rise,
    // with the car some 130 points away; it has been standing there since the usual lead.
    put(ride, point,
        {kind,
         model,
         worth,
         {beside(point, right, 330)},
         0,
         {-1024, facing_the_car(point), block_of(point - 130), 64, 16}});
}

void gong(Ride& ride, int point, float right) { swinging_up(ride, point, right, SWINGING_UP, GONG, {3, 0, TILTS}); }

void moon_sign(Ride& ride, int point, float right) {
    swinging_up(ride, point, right, SWINGING_UP_TOO, MOON_SIGN, {80, 4, GOES_QUIETLY, SOUND_CHIME});
}

void pinwheel(Ride& ride, int point, float right) {
    put(ride, point,
        {SPINNING,
         PINWHEEL,
         {60, 4, CHIPS, SOUND_PAPER},
         {beside(point, right, 560)},
         0,
         {0, facing_the_car(point), 0, 0, 0, 70}});
}

// It is in place from the usual lead on, but its own block lets it go only when the car is about
// 85 points away.
void falling_star(Ride& ride, int point, float right) {
    put(ride, point,
        {FALLING,
         FALLING_STAR,
         {120, 0, SPARKS, SOUND_CHIME},
         {beside(point, right, 1500)},
         0,
         {block_of(point - 85)}});
}

// It climbs 3080 in about a second.
void rocket(Ride& ride, int point, float right) {
    const TrackPoint& from = track_at(point - 40);
    // The burst is set straight ahead of the car as it looks 40 points before `point`, and the
    // rocket starts as far below as it climbs. It appears around point - 100, that is, 200 before
    // the point + 100 given here.
    const Point3 bursts = from.beside(right, 1900) + from.turn.z * 7000;
    put(ride, point + 100,
        {.kind = FIREWORK_ROCKET, .model = ROCKET, .path = {above(bursts, -3080)}, .own = {110, 2}, .lead = 200});
}

// ---- The stretches

void over_the_hills(Ride& ride) {
    // The calls may come in any order, here and in the other stretches, because put files each
    // thing under the block of its own point.
    lanterns(ride, 150, LAKE_BEGINS);
    for (int point : {260, 740, 1130}) balloons(ride, point, point == 740 ? 1 : -1);
    for (int point : {330, 1220}) kites(ride, point);
    owl(ride, 930);
    gong(ride, 560, 760);
    moon_sign(ride, 1100, 700);
    pinwheel(ride, 860, -800);
    falling_star(ride, 1560, -600);
    for (int point : {150, 700}) rocket(ride, point, 900);
}

void across_the_lake(Ride& ride) {
    for (int i = 0; i < 4; i++) {
        const int point = LAKE_BEGINS + 170 + 85 * i;
        Point3 water = beside(point, i % 2 ? 1100 : -1250, 0);
        // Brings the fish down to the lake's surface, whatever the height of the track there.
        water.y = 0;
        put(ride, point,
            {.kind = LEAPING,
             .model = FISH,
             .worth = {100, 4, SPARKS, SOUND_POP},
             .path = {water},
             .own = {7},
             .lead = 165});
    }
    // The game puts these three kinds at the origin.
    put(ride, PASSES_THE_ORIGIN, {AT_THE_ORIGIN, BUOY, {200, 24, CHIPS, SOUND_SHATTER}});
    command(ride, PASSES_THE_ORIGIN - 150, SMOKE);
    // All three end together but appear about 40 points apart, so they come one after another.
    for (int lead : {250, 210, 170})
        put(ride, PASSES_THE_ORIGIN, {.kind = HOMING, .model = WISP, .worth = {.sound = SOUND_CHIME}, .lead = lead});

    lanterns(ride, LAKE_ENDS + 40, HALF_WAY - 30);
    balloons(ride, 2120, -1);
    owl(ride, 2330);
    command(ride, HALF_WAY, SCORE_GATE, {COASTER_GATE_SCORE});
}

// At the top the car waits three seconds before the sun wheel, which only a standing car can harm.
void up_to_the_summit(Ride& ride) {
    lanterns(ride, HALF_WAY + 170, SUMMIT - 100);
    for (int point : {2680, 2960}) kites(ride, point);
    balloons(ride, 2820, 1);
    moon_sign(ride, 2560, -700);
    falling_star(ride, 2900, -700);
    // Only 2760 divides by 3, so that one rises on the left and the others on the right.
    for (int point : {2620, 2760, 2900, 3020}) rocket(ride, point, point % 3 ? 1500 : -600);

    // The brake comes 36 points before the hold, so the car is already slowing when it gets there.
    command(ride, SUMMIT - 36, BRAKE, {400, 90, 9000});
    command(ride, SUMMIT, HOLD_AND_GO, {120, 700, 70});
    for (int point : {SUMMIT - 90, SUMMIT}) command(ride, point, FOUNTAIN_BURST, {0, 0, 0, 45});
    // Ahead of the place where the car is held, so it stands in full view. With the usual lead it
    // appears well before the brake.
    const int wheel = SUMMIT + 66;
    put(ride, wheel,
        {SPINNING,
         SUN_WHEEL,
         {500, 60, SHATTERS, SOUND_SHATTER},
         {beside(wheel, 0, 720)},
         0,
         {0, facing_the_car(wheel), 0, 0, 0, 30}});
}

void down_and_home(Ride& ride) {
    lanterns(ride, 3420, HOME_STRAIGHT);
    for (int point : {3740, 4180, 4560}) balloons(ride, point, point == 3740 ? 1 : -1);
    for (int point : {3790, 4230}) kites(ride, point);
    for (int point : {3700, 4060, 4430}) pinwheel(ride, point, point == 4060 ? 850 : -850);
    owl(ride, 4120);
    gong(ride, HOME_STRAIGHT + 50, -700);
    falling_star(ride, 4600, 500);
    // 3720, 4560 and 4780 divide by 20 and go up on the left, the other two on the right.
    for (int point : {3720, 4150, 4560, 4780, 4830}) rocket(ride, point, point % 20 ? 1400 : -1200);

    command(ride, HOME_STRAIGHT, BRAKE, {600, 200, 12000});
    command(ride, HOME_STRAIGHT + 104, RIDE_END);
}

}  // namespace

void add_things(Ride& ride) {
    // Has to come first: every call below files into these blocks with at().
    ride.spawns.resize(LAST_BLOCK);
    command(ride, 0, RIDE_START);
    // The third parameter is the ending block, as in put, so the cart lasts to the end of the
    // track.
    command(ride, 0, THE_CART, {0, 0, LAST_BLOCK}, CART);
    command(ride, 0, HOLD_AND_GO, {60, 400, 90});  // lets go as the picture has faded in
    over_the_hills(ride);
    across_the_lake(ride);
    up_to_the_summit(ride);
    down_and_home(ride);
}

}  // namespace sample::flyer
