// What stands along the ride: a lake among wooded hills, the track's trestles and lights, tents, a wheel and a tower.
#include <algorithm>

#include "sample/content/minigames/coaster_track.h"
#include "sample/shading.h"

namespace sample::flyer {
namespace {

// Up is minus y throughout: a place 300 above the water has y = -300.
constexpr Point3 UP = {0, -1, 0};
constexpr float CELL = 2000, WORLD_EDGE = 32000;
constexpr Colour TIMBER = rgb(0x8C5C78), DARK_TIMBER = rgb(0x241C48);

// Seen from above.
float distance_to_track(Point3 place, int from = 0, int to = TRACK_POINTS) {
    // An empty range returns 1e6, the root of this start value, so it counts as far away;
    // add_trestle relies on that near both ends of the ride. Only every 16th point is measured,
    // and height is ignored, so a result can be slightly too large.
    float least = 1e12f;
    for (int point = from; point < to; point += 16) {
        const Point3 way = track_at(point).place - place;
        least = std::min(least, way.x * way.x + way.z * way.z);
    }
    return std::sqrt(least);
}

// ---- The ground

// Of a corner of the grid; below 0 is water. Near the track the land stays low.
float land_height(Point3 place) {
    // Where shore is 0 the noise drops out and the height is -40, which keeps the lake open. Away
    // from it, rough = 0.5 gives 0.14 * 300 = 42 beside the track, and 42 + 4200 * 0.25 = 1092
    // where the last ramp reaches 1.
    const float rough = rough_noise(place.x / 7000 + 20, place.z / 7000 + 31), away = distance_to_track(place);
    const float shore = ramp(3000, 6500, distance_to_track(place, LAKE_BEGINS, LAKE_ENDS));
    return (rough - 0.36f) * 300 * shore - 40 * (1 - shore) + 4200 * rough * rough * ramp(2800, 9000, away) * shore;
}

// Up to four cells ask for the same corner separately, so the result must depend on x and z alone,
// or the ground would tear and its colours jump at the seams.
Corner ground_corner(float x, float z) {
    const float height = land_height({x, 0, z}), luck = chance(int(x), int(z));
    const Colour water = mix(rgb(0x142868), rgb(0x3060B0), luck), grass = mix(rgb(0x14403C), rgb(0x2C6850), luck);
    Colour colour = height <= 0 ? water : mix(grass, rgb(0x484C8C), ramp(300, 2200, height));
    colour = mix(colour, rgb(0x886848), height <= 0 ? 0 : 0.3f * ramp(2200, 400, distance_to_track({x, 0, z})));
    // Depths are flattened to y = 0, so water is level; its colour was already chosen from the
    // unclamped height.
    return {{x, -std::max(height, 0.0f), z}, colour};
}

void add_ground(Faces& faces) {
    for (float x = -WORLD_EDGE; x < WORLD_EDGE; x += CELL) {
        for (float z = -WORLD_EDGE; z < WORLD_EDGE; z += CELL) {
            // Tested at the middle of the cell, so a corner can lie some 1400 farther out than
            // this limit.
            if (distance_to_track({x + CELL / 2, 0, z + CELL / 2}) > 11000) continue;
            add_quad(faces,
                     {ground_corner(x, z), ground_corner(x + CELL, z), ground_corner(x + CELL, z + CELL),
                      ground_corner(x, z + CELL)},
                     UP);
        }
    }
}

Faces fir(Colour colour) {
    const Colour shade = dimmed(colour, 0.35f);
    // The lower cone's tip starts inside the upper one, and its four sides are turned by 45
    // degrees so that the edges of the two don't line up. The skirt reaches 60 below the foot.
    return turned({{-1000, 0, colour}, {-450, 230, shade}}, 4) +
           moved(turned({{-720, 0, colour}, {60, 370, shade}}, 4), {}, heading(45));
}

Faces tent(Colour colour) {
    const Colour lit = rgb(0xFFD890);
    return turned({{-800, 0, dimmed(colour, 0.6f), dimmed(CREAM, 0.6f)},
                   {-360, 520, colour, CREAM},
                   {40, 470, mix(colour, lit, 0.4f), lit}},
                  8);
}

// Firs and tents on the land, floating lights on the water.
void add_scatter(Faces& faces) {
    // The start is fixed, and each draw shifts those after it: adding, dropping or reordering one
    // rearranges everything placed later.
    Dice dice = {55};
    int firs = 0, tents = 0, lights = 0;
    for (int attempt = 0; attempt < 1500; attempt++) {
        const TrackPoint& at = track_at(int(dice.between(0, TRACK_POINTS)));
        Point3 foot = at.place + Point3{dice.between(-5200, 5200), 0, 0} * heading(at.heading);
        const float height = land_height(foot), away = distance_to_track(foot), size = dice.between(0.9f, 1.7f);
        const Turn turn = heading(dice.between(0, 360));
        // The ground is drawn flat between corners 2000 apart and can lie lower than land_height
        // says, so things are sunk by up to 60 to keep them from hovering.
        foot.y = -std::max(height - 60, 0.0f);
        // The order of the branches matters: a place that fails as a tent, say on an even attempt,
        // can still get a fir. Heights from -12 to 5 stay bare, which keeps the waterline clear.
        if (height < -12 && lights < 190) {
            const Colour colour = FESTIVE[lights++ % 2];
            faces = std::move(faces) + moved(turned({{-130, 0, CREAM}, {0, 85, colour}}, 3), foot, turn);
        } else if (height > 15 && away > 1300 && away < 2600 && tents < 30 && attempt % 2) {
            faces = std::move(faces) + moved(tent(FESTIVE[tents++ % 5]), foot, turn, size);
        } else if (height > 5 && away > 950 && firs++ < 235) {
            faces = std::move(faces) +
                    moonlit(moved(fir(mix(rgb(0x309078), rgb(0x5078B0), dice.between(0, 1))), foot, turn, size));
        }
    }
}

// ---- The track's own

void add_keel(Faces& faces, int from, int to) {
    const TrackPoint &near = track_at(from), &far = track_at(to);
    for (float side : {-1, 1}) {
        auto top = [=](const TrackPoint& at) { return Corner{at.beside(side * HALF_GAUGE, -16), rgb(0xF08858)}; };
        auto bottom = [](const TrackPoint& at) { return Corner{at.beside(0, -130), rgb(0x582858)}; };
        add_quad(faces, {top(near), top(far), bottom(far), bottom(near)}, Point3{side, 0.5f, 0} * near.turn);
    }
}

void add_pennants(Faces& faces, int point) {
    const TrackPoint& at = track_at(point);
    // Seen only from behind along the ride, that is, by the car as it comes: the side given is
    // minus the track's forward direction.
    const Colour colour = FESTIVE[point / PIECE_POINTS % 5];
    for (float side : {-1, 1}) {
        add_face(faces,
                 {{Corner{at.beside(side * HALF_GAUGE, 0), dimmed(colour, 0.5f)},
                   {at.beside(side * 104, 44), CREAM},
                   {at.beside(side * 122, 14), colour}}},
                 at.turn.z * -1);
    }
}

// None stands where it would be in the way of another stretch.
void add_trestle(Faces& faces, int point) {
    const TrackPoint& at = track_at(point);
    const Point3 top = at.beside(0, -40);
    // The 80 points on either side are left out, since the trestle's own stretch would always be
    // too near. The clearance grows with height as the legs spread: with the top 1400 up it is 900
    // + 200 = 1100, and each foot stands 120 + 200 = 320 out.
    if (std::min(distance_to_track(top, 0, point - 80), distance_to_track(top, point + 80)) < 900 - top.y / 7) return;
    for (float side : {-1, 1}) {
        const Point3 foot = Point3{top.x, 0, top.z} + Point3{side * (120 - top.y / 7), 0, 0} * heading(at.heading);
        // The leg is built upright, then slanted by sending its upper ring to the top and shifting
        // its lower ring to the foot; -1 tells the two rings apart. Shading has to wait until
        // then, as it depends on the final direction of the faces.
        Faces leg = turned({{top.y, 0, TIMBER}, {0, 50 - top.y / 60, DARK_TIMBER}}, 3);
        for (Face& face : leg)
            for (Corner& corner : face.corners) corner.place = corner.place.y < -1 ? top : corner.place + foot;
        faces = std::move(faces) + moonlit(leg);
    }
}

// A hoop of lights to ride through.
void add_hoop(Faces& faces, int point, Colour colour) {
    constexpr int BULBS = 10;
    const TrackPoint& at = track_at(point);
    auto corner = [&](float step, float radius, Colour tint) {
        // Step 0 is at the bottom, 330 - 440 = -110, so the hoop passes beneath the rails.
        // Fractions of a step are allowed: 0.1 is 3.6 degrees, which makes each bulb a narrow
        // diamond.
        const float angle = 360 * DEGREE * step / BULBS;
        return Corner{at.beside(radius * std::sin(angle), 330 - radius * std::cos(angle)), tint};
    };
    for (int bulb = 0; bulb < BULBS; bulb++) {
        const Colour dark = dimmed(colour, 0.45f);
        add_quad(faces,
                 {corner(bulb, 440, colour), corner(bulb + 1, 440, colour), corner(bulb + 1, 470, dark),
                  corner(bulb, 470, dark)},
                 at.turn.z * -1);
        add_quad(faces,
                 {corner(bulb, 465, CREAM), corner(bulb - 0.1f, 505, colour), corner(bulb, 570, CREAM),
                  corner(bulb + 0.1f, 505, colour)},
                 at.turn.z * -1);
    }
}

void add_trackside(Faces& faces) {
    // The bound keeps the keel's far end on the track. The keel has no gaps only as long as
    // PIECE_POINTS divides 16.
    for (int point = 0; point + 16 < TRACK_POINTS; point += PIECE_POINTS) {
        add_pennants(faces, point);
        if (point % 16 == 0) add_keel(faces, point, point + 16);
        if (point % 32 == 0) add_trestle(faces, point);
    }
    // They come in runs: at the start, in the dips, at half-way, and on the way home.
    for (int first : {36, 600, 1000, HALF_WAY - 16, 3580, 4470, HOME_STRAIGHT + 70})
        for (int hoop = 0; hoop < 4; hoop++) add_hoop(faces, first + 24 * hoop, FESTIVE[(first + hoop) % 5]);
}

// ---- Landmarks

Faces tower() {
    const Colour stone = rgb(0x8888C8), dark = rgb(0x403C80);
    const float top = FOUNTAIN.y;
    // The shaft begins inside the crown's lower rim, and the crown ends inside the shaft, so no
    // gap shows. The fixed offsets need a top more than 6500 up, or the rings would no longer run
    // downwards.
    Faces shaft =
        turned({{top + 1100, 330, stone}, {top + 3500, 380, dark}, {top + 6500, 480, stone}, {0, 750, dark}}, 8);
    Faces crown = turned({{top, 0, CREAM},
                          {top + 450, 620, AZURE, MINT},
                          {top + 500, 420, AMBER, CREAM},
                          {top + 950, 420, ROSE, AMBER},
                          {top + 1000, 680, stone},
                          {top + 1250, 300, dark}},
                         8);
    // Only the shaft is shaded; the crown keeps its full colours and so looks lit.
    return moved(moonlit(shaft) + crown, {FOUNTAIN.x, 0, FOUNTAIN.z});
}

Faces big_wheel() {
    constexpr int CARS = 12;
    constexpr float RADIUS = 1900, HUB = -2500;
    Faces faces = moved(star(4, 330, 0.5f, CREAM, AMBER), {0, HUB, 0});
    auto rim = [&](float step, float radius) {
        // Step 0 is the lowest place, at y = -600. A car hangs 330 below its place on the rim, so
        // the lowest one ends 270 above the foot.
        const float angle = 360 * DEGREE * step / CARS;
        return Point3{radius * std::sin(angle), HUB + radius * std::cos(angle), 0};
    };
    for (int car = 0; car < CARS; car++) {
        const Colour colour = FESTIVE[car % 4];
        add_leaf(
            faces,
            {{Corner{rim(car, 330), CREAM}, {rim(car - 0.05f, RADIUS), colour}, {rim(car + 0.05f, RADIUS), colour}}});
        add_leaf(
            faces,
            {{Corner{rim(car, RADIUS), AMBER}, {rim(car + 1, RADIUS), AMBER}, {rim(car + 0.5f, RADIUS + 70), CREAM}}});
        faces = std::move(faces) + moved(turned({{0, 0, CREAM}, {330, 220, colour}}, 4), rim(car, RADIUS));
    }
    for (float side : {-1, 1})
        add_leaf(faces, {{Corner{{0, HUB, 200}, TIMBER},
                          {{side * 900, 0, 200}, DARK_TIMBER},
                          {{side * 1200, 0, 200}, DARK_TIMBER}}});
    return faces;
}

// At the first place ahead of that point where it is clear of the track.
void add_big_wheel(Faces& faces, int point) {
    const TrackPoint& at = track_at(point);
    // The nearest distance is tried first, and right before left. If none of the 48 places is
    // clear, no wheel is added.
    for (float ahead = 7000; ahead < 13000; ahead += 500) {
        for (float right : {2000, -2000, 3500, -3500}) {
            const Point3 foot = Point3{at.place.x, 0, at.place.z} + Point3{right, 0, ahead} * heading(at.heading);
            if (distance_to_track(foot) < 2700) continue;
            faces = std::move(faces) + moved(big_wheel(), foot, heading(at.heading));
            return;
        }
    }
}

}  // namespace

Faces scenery() {
    Faces faces = tower();
    add_ground(faces);
    add_scatter(faces);
    add_trackside(faces);
    for (int point : {40, 4080}) add_big_wheel(faces, point);
    return faces;
}

}  // namespace sample::flyer
