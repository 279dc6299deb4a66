// The view is narrow, and its focus lies low in the picture: shots stand well back and look at the feet. All keep to
// the side of +x, where the home view is, so that left and right never change places. They look at a row
// from a corner, since from its end those who stand in it hide each other.
#include "sample/content/battle/cameras.h"

#include "sample/content/battle/battlefield.h"
#include "sample/formats/battle_camera.h"
#include "sample/space.h"

namespace sample {
namespace {

// Frames from an action's start. The camera leaves the attacker so as to be with the target when the effect begins.
constexpr int BLOW_ARRIVES = 8, SPELL_LEAVES = 15, ITEM_LEAVES = 4, LIMIT_LEAVES = 22, VICTORY_FRAMES = 90;
constexpr int EAST = 1024;

struct Field {
    float party_z;
    float towards_party;  // along z, from the enemies
    float breadth;        // of all who stand on it, against the usual
};

// Offsets are written for a party at +z.
Point3 on(const Field& field, Point3 offset) { return {offset.x, offset.y, offset.z * field.towards_party}; }

Bytes focus_passes_to_target(int wait, int frames) {
    return FocusScript().place(ON_ATTACKER, {}).wait(wait).move(ON_TARGET, {}, frames).stop();
}

// From a look at the attacker to one at the target.
CameraShot handing_over(Point3 at_attacker, int wait, Point3 at_target, int frames) {
    return {PositionScript().place(ON_ATTACKER, at_attacker).wait(wait).move(ON_TARGET, at_target, frames).stop(),
            focus_passes_to_target(wait, frames)};
}

CameraShot closing_in(Point3 at_target, int wait, int frames) {
    return {PositionScript().from_view().wait(wait).move(ON_TARGET, at_target, frames).stop(),
            FocusScript().from_view().wait(wait).move(ON_TARGET, {}, frames).stop()};
}

// It ends at the target also when the attacker stays where it is.
CameraShot running_along(Point3 beside) {
    constexpr int HALF = BLOW_ARRIVES / 2;
    return {PositionScript().follow(ON_ATTACKER, beside, HALF).wait(HALF).move(ON_TARGET, beside, HALF + 1).stop(),
            FocusScript().follow(ON_ATTACKER, {}, HALF).wait(HALF).move(ON_TARGET, {}, HALF + 1).stop()};
}

// Round the front of the attacker, by so many 4096ths of a turn a frame.
PositionScript round_the_attacker(const Field& field, int step, int frames) {
    constexpr int LAST_ANGLE = 340;  // ahead of the row's end
    const int turn = int(field.towards_party);
    frames++;  // in the first, the focus is placed
    // Following for one frame gives the height. A place would be seen before the way round begins.
    PositionScript position = PositionScript().follow(ON_ATTACKER, {0, -1700, 0}, 1);
    return position.orbit(EAST + turn * (LAST_ANGLE + step * frames), -turn * step, 6000, 16, 15, frames).wait(frames);
}

CameraShot circling(const Field& field, int step, int frames, Point3 at_target) {
    return {round_the_attacker(field, step, frames).move(ON_TARGET, at_target, 7).stop(),
            focus_passes_to_target(frames, 7)};
}

// Offsets to the two corners: the one that sees the party's faces, and the one that sees the enemies'.
Point3 from_the_front(const Field& field, float distance, float height) {
    return on(field, {0.78f * distance, -height, -0.62f * distance});
}
Point3 from_behind(const Field& field, float distance, float height) {
    return on(field, {0.76f * distance, -height, 0.65f * distance});
}

// Between the rows, so that no enemy stands in the way of a close look at a member.
Point3 close_up(const Field& field, float distance, float height) {
    return on(field, {0.88f * distance, -height, -0.47f * distance});
}

CameraShots blows(const Field& field) {
    return {closing_in(from_behind(field, 7200, 1700), 0, BLOW_ARRIVES + 2),
            running_along(on(field, {6100, -3000, -3500})),
            handing_over(from_behind(field, 7000, 1500), 0, from_behind(field, 7400, 2700), BLOW_ARRIVES - 2)};
}

CameraShots spells(const Field& field, float distance) {
    return {handing_over(close_up(field, 6200, 900), SPELL_LEAVES, from_behind(field, distance, 0.26f * distance), 9),
            circling(field, 16, SPELL_LEAVES, from_the_front(field, distance, 0.34f * distance)),
            closing_in(from_behind(field, distance, 0.38f * distance), SPELL_LEAVES - 5, 14)};
}

CameraShots items(const Field& field) {
    return {handing_over(close_up(field, 6400, 1100), ITEM_LEAVES, from_the_front(field, 7600, 1900), 6),
            closing_in(from_behind(field, 7400, 1900), 0, 11),
            circling(field, 30, ITEM_LEAVES, from_the_front(field, 7200, 2500))};
}

// For what hovers over its target, falls on it or towers above it.
CameraShots tall_spells(const Field& field) {
    constexpr int WAIT = 6, FRAMES = 14;
    const auto from = [](Point3 at_target) {
        return CameraShot{PositionScript().from_view().wait(WAIT).move(ON_TARGET, at_target, FRAMES).stop(),
                          FocusScript().from_view().wait(WAIT).move(ON_TARGET, {0, -550, 0}, FRAMES).stop()};
    };
    return {from(from_behind(field, 10400, 2600)), from(from_the_front(field, 10400, 3200)),
            from(from_behind(field, 10400, 3800))};
}

CameraShots monster_attacks(const Field& field) {
    return {closing_in(from_behind(field, 8600, 2200), 0, 12),
            handing_over(from_behind(field, 7600, 1600), 0, on(field, {7400, -3100, -3400}), BLOW_ARRIVES),
            running_along(on(field, {7700, -2300, 3300}))};
}

// For what passes from the attacker to its targets or from one of them to the next, and often rises above them.
CameraShots whole_field(const Field& field) {
    auto from = [&](Point3 eye) {
        constexpr int FRAMES = 10;
        return CameraShot{PositionScript().from_view().move(on(field, eye), FRAMES).stop(),
                          FocusScript().from_view().move({200, -450, 0}, FRAMES).stop()};
    };
    return {from(WIDE_VIEW.eye), from({11000, -3800, 5400}), from({12200, -4200, 900})};
}

// These end on the whole field, since the attacker strikes from where it stands. For a tall show they end at
// the one place so far back that the stages keep clear, and look higher.
CameraShots limits(const Field& field, bool tall) {
    auto drawing_back = [&](PositionScript opening, Point3 eye) {
        constexpr int FRAMES = 10;
        return CameraShot{
            opening.move(tall ? WIDE_VIEW.eye : eye * field.breadth, FRAMES).stop(),
            FocusScript().place(ON_ATTACKER, {}).wait(LIMIT_LEAVES).move({200, tall ? -600.0f : 0, 0}, FRAMES).stop()};
    };
    auto holding = [](Point3 at_attacker) {
        return PositionScript().place(ON_ATTACKER, at_attacker).wait(LIMIT_LEAVES);
    };
    return {drawing_back(round_the_attacker(field, 12, LIMIT_LEAVES), on(field, {10800, -4400, -900})),
            drawing_back(holding(close_up(field, 7200, 1500)), on(field, {9600, -3000, 4400})),
            drawing_back(holding(from_behind(field, 7000, 2600)), from_behind(field, 10500, 3700))};
}

// For a show that is small, and all on its targets: a blow from close by, or a blessing on the party.
CameraShots near_limits(const Field& field, bool on_the_party) {
    constexpr int FRAMES = 8;
    const auto at_target = [&](float height) {
        return on_the_party ? from_the_front(field, 8200, height) : from_behind(field, 6800, height);
    };
    return {circling(field, 12, LIMIT_LEAVES, at_target(2600)),
            handing_over(from_the_front(field, 7200, 1500), LIMIT_LEAVES, at_target(1700), FRAMES),
            handing_over(from_behind(field, 7000, 2600), LIMIT_LEAVES, at_target(2200), FRAMES)};
}

// The view goes up with the targets, and stays there for the second half.
CameraShots whirlwinds(const Field& field) {
    constexpr int SETS_OUT = 42, TRAVELS = 14, RISES = 72, RISING = 18;
    constexpr Point3 LOW = {0, -500, 0}, HIGH = {0, -10600, 0};
    const Bytes focus = FocusScript()
                            .place(ON_ATTACKER, {})
                            .wait(SETS_OUT)
                            .move(ON_TARGET, LOW, TRAVELS)
                            .wait(RISES - SETS_OUT)
                            .move(HIGH + Point3{0, 0, -field.party_z}, RISING)
                            .stop();
    auto from = [&](Point3 eye) {
        return CameraShot{PositionScript()
                              .place(ON_ATTACKER, from_the_front(field, 7800, 3200))
                              .wait(SETS_OUT)
                              .move(on(field, eye) * field.breadth, TRAVELS)
                              .stop(),
                          focus};
    };
    return {from({10500, -5500, 4000}), from({11500, -6000, 0}), from({9000, -5000, 6500})};
}

// They go on from wherever the first half has left the view, to the enemies' side of the field.
CameraShots second_halves(const Field& field) {
    constexpr int WAIT = 3, FRAMES = 8;
    const CameraShot shot = {PositionScript().from_view().stop(),
                             FocusScript().from_view().wait(WAIT).move({0, -300, -field.party_z / 2}, FRAMES).stop()};
    return {shot, shot, shot};
}

// They cut to the target when the attacker is there too, and look at her however high she leaps.
CameraShots strikes(const Field& field, float distance, float above) {
    constexpr int ARRIVES = 1, FRAMES = 130;
    const Bytes focus =
        FocusScript().from_view().wait(ARRIVES).follow(ON_ATTACKER, {0, -above, 0}, FRAMES).wait(FRAMES).stop();
    auto from = [&](Point3 way) {
        const Point3 eye = on(field, way * distance);
        return CameraShot{PositionScript().from_view().wait(ARRIVES).place(ON_TARGET, eye).stop(), focus};
    };
    return {from({0.78f, -0.25f, 0.58f}), from({0.82f, -0.38f, 0.42f}), from({0.7f, -0.3f, 0.65f})};
}

// Who struck last is of no use here, so these go by where the party stands.
CameraShots victories(const Field& field) {
    const Point3 party = {0, -150, field.party_z};
    const float far = 7600 * field.breadth;
    const int turn = int(field.towards_party), front = 2 * EAST * (turn > 0);
    const Bytes looking = FocusScript().place(party).stop();
    auto at = [&](Point3 way) { return party + on(field, way * far); };
    return {CameraShot{PositionScript()
                           .place(at({0, -0.2f, 0}))
                           .orbit(front - 760 * turn, 7 * turn, int(far), 0, -4, VICTORY_FRAMES)
                           .stop(),
                       looking},
            {PositionScript().from_view().move(at({0.55f, -0.22f, -0.85f}), 24).stop(),
             FocusScript().from_view().move(party, 24).stop()},
            {PositionScript().place(at({0.15f, -0.1f, -0.95f})).move(at({0.5f, -0.36f, -0.9f}), VICTORY_FRAMES).stop(),
             looking}};
}

Bytes camera_file(const Field& field) {
    // In the order of CameraSelector.
    return encode_camera_file(
        {blows(field), spells(field, 7400), spells(field, 9200), items(field), monster_attacks(field),
         limits(field, false), whirlwinds(field), second_halves(field), limits(field, true), strikes(field, 7400, 0),
         strikes(field, 10500, 700), near_limits(field, false), near_limits(field, true), tall_spells(field),
         whole_field(field)},
        victories(field));
}

}  // namespace

void add_battle_cameras(Game& game) {
    game.files["data/battle/camdat0.bin"] = camera_file({1800, 1, 1});
    game.files["data/battle/camdat1.bin"] = camera_file({-1800, -1, 1});
    game.files["data/battle/camdat2.bin"] = camera_file({0, 1, 1.35f});
}

}  // namespace sample
