#include "sample/painter.h"

#include <array>
#include <limits>

#include "sample/jobs.h"

namespace sample {
namespace {

constexpr float MISS = std::numeric_limits<float>::infinity();
constexpr int FINE = 2;  // rays across and down a pixel

// ---- Rays and solids

struct Ray {
    Triple from, way;
    Triple at(float distance) const { return from + way * distance; }
};

// Each shape is met at the size where it reaches from -1 to 1.
float meet_box(Ray ray) {
    Triple low = (Triple(-1, -1, -1) - ray.from) / ray.way, high = (Triple(1, 1, 1) - ray.from) / ray.way;
    float in = std::max({std::min(low.x, high.x), std::min(low.y, high.y), std::min(low.z, high.z)});
    float out = std::min({std::max(low.x, high.x), std::max(low.y, high.y), std::max(low.z, high.z)});
    return in <= out ? in : MISS;
}

// Where a t^2 + 2 b t + c falls through 0.
float entering_root(double a, double b, double c) {
    double square = b * b - a * c;
    return square < 0 || a == 0 ? MISS : float((-b - std::sqrt(square)) / a);
}

float meet_ball(Ray ray) {
    // From its nearest point, which keeps small balls far away round.
    float nearest = -dot(ray.from, ray.way) / dot(ray.way, ray.way);
    Triple point = ray.at(nearest);
    return nearest + entering_root(dot(ray.way, ray.way), 0, dot(point, point) - 1);
}

// Eye and sun both look down, so a post is entered through its top or its side.
float meet_post(Ray ray, float taper) {
    float to_top = (1 - ray.from.z) / ray.way.z;
    Triple top = ray.at(to_top), way = ray.way;
    float outside = top.x * top.x + top.y * top.y - taper * taper;
    if (outside <= 0) return to_top;
    float widening = (taper - 1) / 2 * way.z;
    float further = entering_root(way.x * way.x + way.y * way.y - widening * widening,
                                  top.x * way.x + top.y * way.y - taper * widening, outside);
    return further >= 0 && top.z + further * way.z >= -1 ? to_top + further : MISS;
}

float meet(const Solid& solid, Ray ray) {
    ray = {(ray.from - solid.centre) / solid.reach, ray.way / solid.reach};
    return solid.shape == Shape::Box    ? meet_box(ray)
           : solid.shape == Shape::Ball ? meet_ball(ray)
                                        : meet_post(ray, solid.taper);
}

Triple normal_of(const Solid& solid, Triple place) {
    Triple own = (place - solid.centre) / solid.reach;
    if (solid.shape == Shape::Box) {
        float x = std::abs(own.x), y = std::abs(own.y), z = std::abs(own.z);
        own = z >= x && z >= y ? Triple(0, 0, own.z) : y >= x ? Triple(0, own.y, 0) : Triple(own.x, 0, 0);
    } else if (solid.shape == Shape::Post) {
        own = own.z > 0.999f ? Triple(0, 0, 1) : Triple(own.x, own.y, std::hypot(own.x, own.y) * (1 - solid.taper) / 2);
    }
    return unit(unit(own / solid.reach) + solid.lean);
}

// ---- What the eye and the sun see

struct Hit {
    float distance = MISS;
    const Solid* solid = nullptr;
};

// A grid of rays. Each solid is tried only on those that pass its bounds, so thousands of leaves cost little.
struct Sight {
    int width, height;
    std::vector<Hit> hits = std::vector<Hit>(width * height);

    const Hit& at(int x, int y) const {
        return hits[std::clamp(y, 0, height - 1) * width + std::clamp(x, 0, width - 1)];
    }
};

void cast(const Solid& solid, const auto& viewer, Sight& sight) {
    int left = sight.width, right = -1, top = sight.height, bottom = -1;
    for (int corner = 0; corner < 8; corner++) {
        Triple side(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
        Point cell = viewer.cell(solid.centre + solid.reach * side);
        left = std::min(left, cell.x), right = std::max(right, cell.x);
        top = std::min(top, cell.y), bottom = std::max(bottom, cell.y);
    }
    for (int y = std::max(top, 0); y <= std::min(bottom, sight.height - 1); y++) {
        for (int x = std::max(left, 0); x <= std::min(right, sight.width - 1); x++) {
            Hit& hit = sight.hits[y * sight.width + x];
            float distance = meet(solid, viewer.ray(x, y));
            if (distance < hit.distance) hit = {distance, &solid};
        }
    }
}

Triple camera_row(const MovieCamera& camera, int row) {
    return Triple(camera.rotation[3 * row], camera.rotation[3 * row + 1], camera.rotation[3 * row + 2]) * (1.0f / 4096);
}

Triple camera_shift(const MovieCamera& camera) {
    return {camera.translation[0], camera.translation[1], camera.translation[2]};
}

// Along its rays, distance is depth.
struct Eye {
    const MovieCamera& camera;
    Rect area;
    Triple right = camera_row(camera, 0), down = camera_row(camera, 1), ahead = camera_row(camera, 2);
    Triple place = turned(camera_shift(camera)) * -1;

    Triple turned(Triple view) const { return right * view.x + down * view.y + ahead * view.z; }
    Ray ray(int x, int y) const {
        float step = 1.0f / (FINE * camera.distance);
        return {place, turned({(area.x * FINE + x + 0.5f) * step, (area.y * FINE + y + 0.5f) * step, 1})};
    }
    Point cell(Triple point) const {
        Triple seen = seen_at(camera, point);
        return {cell_of((seen.x - area.x) * FINE), cell_of((seen.y - area.y) * FINE)};
    }
};

// Its rays are named by where they meet the ground, and distance along them is minus the height.
struct Sun {
    static constexpr float GRAIN = 2.5f;
    Triple way, corner;

    Triple aimed_at(Triple point) const { return point + way * point.z; }
    Ray ray(int x, int y) const { return {corner + Triple(x + 0.5f, y + 0.5f, 0) * GRAIN, way}; }
    Point cell(Triple point) const {
        Triple from_corner = aimed_at(point) - corner;
        return {cell_of(from_corner.x / GRAIN), cell_of(from_corner.y / GRAIN)};
    }
};

Triple on_ground(Ray ray) { return ray.at(-ray.from.z / ray.way.z); }

struct Views {
    Eye eye;
    Sight seen;
    Sun sun;
    Sight sunlit;

    Triple place(int x, int y) const { return eye.ray(x, y).at(seen.at(x, y).distance); }
};

Views look_at(const Scene& scene, Rect area) {
    Eye eye{scene.camera, area};
    Sight seen{area.width * FINE, area.height * FINE};
    for (int y = 0; y < seen.height; y++)
        for (int x = 0; x < seen.width; x++)
            seen.hits[y * seen.width + x].distance = -eye.place.z / eye.ray(x, y).way.z;

    // The far corners of the ground in view lie widest apart; high things are lit by beams aimed beyond them.
    constexpr Triple MARGIN = {200, 200, 0};
    Triple near = on_ground(eye.ray(0, seen.height));
    Sun sun{scene.sunlight * (-1 / scene.sunlight.z), Triple(on_ground(eye.ray(0, 0)).x, near.y, 0) - MARGIN};
    Point size = sun.cell(on_ground(eye.ray(seen.width, 0)) + MARGIN);
    Sight sunlit{size.x, size.y};

    for (const Solid& solid : scene.solids) {
        cast(solid, eye, seen);
        if (solid.casts_shadow) cast(solid, sun, sunlit);
    }
    return {eye, std::move(seen), sun, std::move(sunlit)};
}

// ---- Light

// Points that fill a disc evenly. Each of a pixel's rays takes its own few of them.
constexpr int TAPS = 4;
using Taps = std::array<Triple, TAPS>;

const Taps& taps_of_ray(int x, int y) {
    static const auto disc = [] {
        std::array<Taps, FINE * FINE> all;
        for (int i = 0; i < FINE * FINE * TAPS; i++) {
            float radius = std::sqrt((i + 0.5f) / (FINE * FINE * TAPS)), angle = i * 2.4f;
            all[i % all.size()][i / all.size()] = {radius * std::cos(angle), radius * std::sin(angle), 0};
        }
        return all;
    }();
    return disc[y % FINE * FINE + x % FINE];
}

float sunshine(const Views& views, const Spot& spot, bool is_ground, const Taps& taps) {
    // Lifted off its own solid, or that would shade it.
    float softness = is_ground ? 6 : 3;
    Triple place = is_ground ? spot.place : spot.place + spot.normal * 4.5f;
    int lit = 0;
    for (Triple tap : taps) {
        Point cell = views.sun.cell(place + tap * softness);
        lit += -views.sunlit.at(cell.x, cell.y).distance < place.z + 2;
    }
    return float(lit) / TAPS;
}

// Less of the sky reaches into corners, which are known by what is seen close by.
float openness(const Views& views, const Spot& spot, int x, int y) {
    constexpr float SEARCH = 7 * FINE, NEAR = 30, FAR = 70;
    float closed = 0;
    for (Triple tap : taps_of_ray(x, y)) {
        Point other = {x + int(tap.x * SEARCH), y + int(tap.y * SEARCH)};
        if (other.x < 0 || other.y < 0 || other.x >= views.seen.width || other.y >= views.seen.height) continue;
        Triple way = views.place(other.x, other.y) - spot.place;
        float distance = length(way) + 1;
        closed += std::max(dot(way, spot.normal) / distance - 0.1f, 0.0f) * ramp(FAR, NEAR, distance);
    }
    return std::max(1 - 1.7f * closed / TAPS, 0.15f);
}

Light lamplight(const Lamp& lamp, const Spot& spot) {
    Triple way = lamp.place - spot.place;
    if (dot(way, way) >= lamp.range * lamp.range) return {};
    float distance = length(way) + 1, left = std::max(1 - distance / lamp.range, 0.0f);
    return lamp.light * (left * left * std::max(0.25f + 0.75f * dot(way, spot.normal) / distance, 0.0f));
}

Light light_of_ray(const Scene& scene, const Views& views, int x, int y) {
    const Solid* solid = views.seen.at(x, y).solid;
    Spot spot = {views.place(x, y), {0, 0, 1}};
    if (solid) spot = {spot.place, normal_of(*solid, spot.place), solid->colour};
    float open = openness(views, spot, x, y);
    float sun = sunshine(views, spot, !solid, taps_of_ray(x, y));
    if (Finish finish = solid ? solid->finish : scene.ground) finish(spot);

    sun *= std::max(-dot(spot.normal, unit(scene.sunlight)), 0.0f) * (0.5f + 0.5f * open);
    if (Triple aim = views.sun.aimed_at(spot.place); scene.canopy && sun > 0) sun *= scene.canopy(aim.x, aim.y);
    Light light = scene.sun * sun + scene.sky * (open * (0.7f + 0.3f * spot.normal.z));
    for (const Lamp& lamp : scene.lamps) light = light + lamplight(lamp, spot) * open;
    return spot.colour * light + spot.glow;
}

// Bright light is pressed together, not cut off.
Colour screen_colour(Light light) {
    auto channel = [](float amount) {
        amount = std::max(amount, 0.0f);
        return uint8_t(255 * std::sqrt(amount / std::sqrt(1 + amount * amount)));
    };
    return {channel(light.x), channel(light.y), channel(light.z)};
}

}  // namespace

Triple seen_at(const MovieCamera& camera, Triple place) {
    Triple view = Triple(dot(camera_row(camera, 0), place), dot(camera_row(camera, 1), place),
                         dot(camera_row(camera, 2), place)) +
                  camera_shift(camera);
    return {camera.distance * view.x / view.z, camera.distance * view.y / view.z, view.z};
}

Painting paint_scene(const Scene& scene, Rect area) {
    const Views views = look_at(scene, area);
    const size_t pixels = area.width * area.height;
    Painting painting = {Picture(area.width, area.height), std::vector<int>(pixels), std::vector<float>(pixels)};
    in_parallel(area.height, [&](int y) {
        for (int x = 0; x < area.width; x++) {
            Light sum;
            for (int ray = 0; ray < FINE * FINE; ray++)
                sum = sum + light_of_ray(scene, views, x * FINE + ray % FINE, y * FINE + ray / FINE);
            Light light = sum * (1.0f / (FINE * FINE));
            if (scene.air) light = scene.air(light, views.place(x * FINE, y * FINE));
            painting.picture.set(x, y, screen_colour(light));

            const Hit& hit = views.seen.at(x * FINE, y * FINE);
            painting.objects[y * area.width + x] = hit.solid ? hit.solid->object : 0;
            painting.depths[y * area.width + x] = hit.solid && hit.solid->depth ? hit.solid->depth : hit.distance;
        }
    });
    return painting;
}

}  // namespace sample
