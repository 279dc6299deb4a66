// What lies round a course. A polygon that reaches behind the eye vanishes whole, so all near the track are small.
#include "sample/content/minigames/zandrel_parts.h"
#include "sample/shading.h"

namespace sample::race {
namespace {

constexpr int STRIP_POINTS = 3;
constexpr float KERB = HALF_WIDTH + 60, FENCE = KERB + 70, VERGE = 1500, CREST = 2150, FAR_SIDE = 2750;
constexpr Colour MUD = rgb(0x684830), WATER = rgb(0x4890C8), FOAM = rgb(0xA8D8F0), RED = rgb(0xD84038);
constexpr Colour TIMBER = rgb(0x806048);
constexpr Point3 TO_THE_SUN = {0.45f, 0.8f, -0.4f};
constexpr float SIDES[] = {-1, 1};

// The land, by track points and by the way to the right of the middle line.
struct Land {
    const CoursePlan& plan;
    RaceCourse& course;

    Point3 at(int point, float right, float up = 0) const {
        const RacePoint& line = course.points[point % plan.points];
        return (line.left + line.right) * 0.5f + (line.right - line.left) * (right / (2 * HALF_WIDTH)) +
               Point3{0, up, 0};
    }

    // Level as far as the cameras roam, and open where the stream passes.
    Point3 ground(int point, float right) const {
        const float valley = ramp(20, 60, std::abs(float(point) - float(plan.ford.first + plan.ford.last) / 2));
        const Point3 flat = at(point, right);
        const float hill = (60 + 620 * noise(flat.x / 1700, flat.z / 1700)) * valley;
        return at(point, right,
                  hill * ramp(VERGE, CREST, std::abs(right)) - (hill + 250) * ramp(CREST, FAR_SIDE, std::abs(right)));
    }

    RaceCorner corner(int point, float right, Colour colour, Colour mottle) const {
        const Point3 place = ground(point, right);
        return {place, mix(colour, mottle, rough_noise(place.x / 330, place.z / 330))};
    }
};

Colour darker(Colour colour, float share) { return mix(colour, BLACK, share); }

RaceTriangle sunlit(RaceTriangle triangle) {
    Point3 normal = unit(cross(triangle[1].place - triangle[0].place, triangle[2].place - triangle[0].place));
    if (normal.y < 0) normal = normal * -1;
    for (RaceCorner& corner : triangle)
        corner.colour = darker(corner.colour, 0.4f * ramp(0.85f, -0.3f, dot(normal, TO_THE_SUN)));
    return triangle;
}

void add_band(const Land& land, int from, int to, float inner, float outer, Colour colour, Colour mottle) {
    land.course.points[from].quads.push_back(
        {land.corner(from, inner, colour, mottle), land.corner(from, outer, colour, mottle),
         land.corner(to, inner, colour, mottle), land.corner(to, outer, colour, mottle)});
}

void add_track(const Land& land, int from, int to) {
    const CoursePlan& plan = land.plan;
    if (Stretch{from, to - 1}.holds(plan.finish())) {
        constexpr int SQUARES = 18;
        for (int point = from; point < to; point++) {
            for (int square = 0; square < SQUARES; square++) {
                const Colour colour = (point + square) % 2 ? CREAM : INK;
                const float width = 2 * HALF_WIDTH / SQUARES, left = width * float(square) - HALF_WIDTH;
                add_band(land, point, point + 1, left, left + width, colour, colour);
            }
        }
        return;
    }
    const Colour colour = plan.mud.holds(from) ? MUD : plan.ford.holds(from) ? WATER : plan.season.sand;
    const Colour mottle = plan.ford.holds(from) ? FOAM : darker(colour, plan.mud.holds(from) ? 0.5f : 0.22f);
    for (float lane : {-2, -1, 0, 1})
        add_band(land, from, to, lane * HALF_WIDTH / 2, (lane + 1) * HALF_WIDTH / 2, colour, mottle);
}

void add_verge_and_hills(const Land& land, int from, int to, float side) {
    const Season& season = land.plan.season;
    const bool wet = land.plan.ford.holds(from), odd = from / STRIP_POINTS % 2;
    const Colour kerb = wet ? FOAM : odd ? CREAM : RED, grass = wet ? WATER : darker(season.grass, odd ? 0.06f : 0);
    const Colour mottle = wet ? FOAM : season.hill;
    add_band(land, from, to, side * HALF_WIDTH, side * KERB, kerb, kerb);
    add_band(land, from, to, side * KERB, side * (KERB + VERGE) / 2, grass, mottle);
    add_band(land, from, to, side * (KERB + VERGE) / 2, side * VERGE, grass, mottle);

    for (auto [inner, outer] : {std::pair{VERGE, CREST}, {CREST, FAR_SIDE}}) {
        const auto corner = [&](int point, float right) {
            return land.corner(point, side * right, wet ? WATER : season.grass, mottle);
        };
        land.course.points[from].triangles.push_back(
            sunlit({corner(from, inner), corner(from, outer), corner(to, inner)}));
        land.course.points[from].triangles.push_back(
            sunlit({corner(to, inner), corner(from, outer), corner(to, outer)}));
    }
}

// An upright rectangle between two places on its lower edge.
void add_board(RacePoint& point, Point3 from, Point3 to, float height, Colour colour) {
    const Point3 up = {0, height, 0};
    const Colour below = darker(colour, 0.2f);
    point.triangles.push_back({{{from, below}, {to, below}, {from + up, colour}}});
    point.triangles.push_back({{{to, below}, {to + up, colour}, {from + up, colour}}});
}

void add_fence(const Land& land, int from, int to, float side) {
    RacePoint& point = land.course.points[from];
    const Point3 foot = land.at(from, side * FENCE), along = land.at(to, side * FENCE) - foot;
    add_board(point, foot + Point3{0, 70, 0}, foot + along + Point3{0, 70, 0}, 20, CREAM);
    if (from / STRIP_POINTS % 2 == 0)
        add_board(point, foot, foot + along * 0.12f + (land.at(from, side * (FENCE + 14)) - foot), 105, CREAM);
}

void add_cone(RacePoint& point, Point3 foot, float radius, float height, int sides, Colour colour) {
    const auto rim = [&](int side) {
        const float angle = 360 * DEGREE * float(side) / float(sides);
        return RaceCorner{foot + Point3{std::cos(angle), 0, std::sin(angle)} * radius, darker(colour, 0.2f)};
    };
    for (int side = 0; side < sides; side++)
        point.triangles.push_back(
            sunlit({rim(side), rim(side + 1), {foot + Point3{0, height, 0}, mix(colour, CREAM, 0.15f)}}));
}

void add_fir(const Land& land, int point, float side, Dice& dice) {
    const Season& season = land.plan.season;
    const Point3 foot = land.ground(point, side * dice.between(VERGE + 200, CREST));
    const float height = dice.between(520, 900);
    const Colour colour = mix(season.leaves, season.other_leaves, dice.between(0, 1));
    RacePoint& near = land.course.points[point];
    add_cone(near, foot - Point3{0, 120, 0}, 55, height, 3, TIMBER);
    add_cone(near, foot + Point3{0, height * 0.16f, 0}, height * 0.32f, height * 0.6f, 5, colour);
    add_cone(near, foot + Point3{0, height * 0.48f, 0}, height * 0.23f, height * 0.52f, 5, colour);
}

// The flags hang above the camera that circles the winner.
void add_gate(const Land& land) {
    const int finish = land.plan.finish();
    RacePoint& point = land.course.points[finish];
    for (float side : SIDES) add_cone(point, land.at(finish, side * (FENCE + 90)), 45, 1300, 5, CREAM);
    for (int flag = -7; flag < 7; flag++) {
        const auto on_the_line = [&](float place, float drop) {
            return land.at(finish, place * 110, 1000 + 2.5f * place * place - drop);
        };
        const Colour colour = PLUMAGES[(flag + 7) % std::size(PLUMAGES)];
        point.triangles.push_back({{{on_the_line(flag, 0), colour},
                                    {on_the_line(flag + 1, 0), colour},
                                    {on_the_line(flag + 0.5f, 120), colour}}});
    }
}

struct MotifSize {
    float width, height, beside, above;
};
constexpr MotifSize SIZE_OF_MOTIF[] = {{300, 220, 950, 0}, {760, 820, 1480, 0}, {380, 1000, 1450, 0},
                                       {220, 520, 780, 0}, {360, 270, 900, 0},  {260, 260, 1000, 120}};

void add_sprites(const Land& land, const SpriteRow& row) {
    const auto [width, height, beside, above] = SIZE_OF_MOTIF[int(row.motif)];
    const auto [first, last] = row.numbers;
    for (int number = first; number <= last; number++) {
        const int point =
            row.stretch.first + (row.stretch.last - row.stretch.first) * (number - first) / (last - first);
        const Point3 base = land.at(point, SIDES[number % 2] * beside, above + (row.standing ? 0 : height));
        land.course.points[point].sprites.push_back({number, base, width, row.standing ? -height : height});
    }
}

// The camera that circles the winner sees further back than the points that the game draws for it.
void extend_the_winners_view(RaceCourse& course) {
    constexpr int FIRST_DRAWN = 20, WANTED = 44;  // before the lap's end
    RacePoint& first = course.points.end()[-FIRST_DRAWN];
    for (const RacePoint& point : std::span(course.points).last(WANTED).first(WANTED - FIRST_DRAWN)) {
        first.triangles.insert(first.triangles.end(), point.triangles.begin(), point.triangles.end());
        first.quads.insert(first.quads.end(), point.quads.begin(), point.quads.end());
    }
}

// The land goes on below the horizon, since only the nearest of it is drawn.
std::vector<RaceTriangle> dome(const Season& season) {
    constexpr int SECTORS = 23, PEAKS = 5;
    static constexpr float RADIUS = 30000, DEGREES_UP[] = {-90, -55, -25, -4, 0.5f, 0, 15, 32, 58, 90};
    const Colour land = mix(season.grass, season.hill, 0.6f), haze = mix(land, season.mountains, 0.6f);
    const Colour low_sky = mix(season.horizon, season.sky, 0.5f), high_sky = mix(season.horizon, season.sky, 0.85f);
    const std::pair<Colour, Colour> bands[] = {{land, land},
                                               {land, land},
                                               {land, land},
                                               {land, haze},
                                               {haze, season.mountains},
                                               {season.horizon, low_sky},
                                               {low_sky, high_sky},
                                               {high_sky, season.sky},
                                               {season.sky, season.sky}};

    const auto corner = [](int ring, int sector, Colour colour) {
        const float round = 360 * DEGREE * float(sector % SECTORS) / SECTORS;
        const float up = DEGREE * (ring == PEAKS ? 2 + 3 * float(sector % SECTORS % 2) + 3 * chance(sector % SECTORS)
                                                 : DEGREES_UP[ring]);
        return RaceCorner{Point3{std::cos(round) * std::cos(up), std::sin(up), std::sin(round) * std::cos(up)} * RADIUS,
                          colour};
    };
    std::vector<RaceTriangle> triangles;
    for (int ring = 0; auto [low, high] : bands) {
        for (int sector = 0; sector < SECTORS; sector++) {
            triangles.push_back(
                {corner(ring, sector, low), corner(ring, sector + 1, low), corner(ring + 1, sector, high)});
            triangles.push_back(
                {corner(ring, sector + 1, low), corner(ring + 1, sector + 1, high), corner(ring + 1, sector, high)});
        }
        ring++;
    }
    return triangles;
}

}  // namespace

void add_scenery(const CoursePlan& plan, RaceCourse& course) {
    const Land land = {plan, course};
    Dice dice = {plan.points};
    for (int from = 0; from < plan.points; from += STRIP_POINTS) {
        const int to = std::min(from + STRIP_POINTS, plan.points);
        add_track(land, from, to);
        for (float side : SIDES) {
            add_verge_and_hills(land, from, to, side);
            add_fence(land, from, to, side);
            if (dice.between(0, 1) < 0.3f && !plan.ford.holds(from)) add_fir(land, from, side, dice);
        }
    }
    extend_the_winners_view(course);
    if (!plan.has_arch) add_gate(land);
    for (const SpriteRow& row : plan.sprites) add_sprites(land, row);
    course.dome = dome(plan.season);
}

}  // namespace sample::race
