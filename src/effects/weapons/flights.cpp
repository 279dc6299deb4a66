#include "effects/weapons/flights.h"

#include "effects/kit/aim.h"

namespace {

int lift(const Flight& flight, int frame) {
    const FlightPath& path = flight.path;
    const int beyond = frame - path.pace_divisor - 1;
    if (path.afterwards == Afterwards::Rebounds && beyond >= 0) return flight.rebound * beyond;
    if (path.afterwards == Afterwards::Climbs) return damped(0, 12, 6144)(std::max(beyond + 1, 0));
    const int steps = path.afterwards == Afterwards::ArcsAgain && beyond >= 0 ? beyond : path.steps(frame) + 1;
    return eff_sin(path.arc_turn * steps, path.arc_height) * flight.arc_factor;
}

Placement placement_of(const Flight& flight, Xyz at, int frame) {
    const auto along = [&](Xyz way, Xyz angles) {
        return Placement{.angles = angles, .scale = flight.path.scale, .in = Aim{at, at + way}.space()};
    };
    const int spin = flight.spin + flight.spin_step * flight.path.steps(frame);
    switch (flight.path.turning) {
    case Turning::Tumbles: return {.at = at, .angles = flight.tumble * (frame + 1), .order = Order::Xyz};
    case Turning::Whirls: return along(flight.velocity, {0, 800 * frame, 0});
    case Turning::WhirlsFlat: return along(flight.velocity, {0, 700 * frame, -1024});
    case Turning::WhirlsUpright: return along(flight.velocity, {spin, 0, 0});
    case Turning::LiesFlat: return along(flight.velocity, {0, 0, 1024});
    default: return along(flight.heading, {});
    }
}

}  // namespace

Xyz Flight::place(int frame) const { return from + velocity * path.steps(frame) - Xyz(0, lift(*this, frame), 0); }

bool Flight::run(int frame) {
    const Xyz at = place(frame);
    if (at != last_place) heading = at - std::exchange(last_place, at);
    const bool blended = !path.fades_solid && path.fade(frame) > 0;
    eff_draw_model({.model = blended ? look.fading : look.solid,
                    .light = Fade{path.fade(frame)},
                    .offset = Xyz(0, 0, path.offset)},
                   placement_of(*this, at, frame));
    return frame + 1 < path.life;
}

Flight flight_to(Xyz to, int attacker, const ThrownLook& look, const FlightPath& path) {
    const Xyz from = eff_hit_point(attacker);
    Xyz axis;
    // A throw backwards so arcs eleven times as high.
    const int aside = eff_vector_angle_axis(eff_ahead(attacker, PSX_ONE), eff_with_length(to - from), axis);
    return {look, path, from, (to - from).scaled(path.pace, path.pace_divisor), aside / 190 + 1};
}
