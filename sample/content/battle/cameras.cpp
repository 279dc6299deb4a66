// The view is narrow, and its focus lies low in the picture: shots stand well back and look at the feet. All keep to
// the side of +x, where the home view is, so that left and right never change places.
#include "sample/content/battle/cameras.h"

#include "sample/content/battle/battlefield.h"
#include "sample/formats/battle_camera.h"
#include "sample/space.h"

namespace sample {
namespace {

// Frames from an action's start.
constexpr int BLOW_ARRIVES = 8, SPELL_LEAVES = 17, ITEM_LEAVES = 6, LIMIT_LEAVES = 38, VICTORY_FRAMES = 90;
constexpr int EAST = 1024;

struct Field {
    float party_z;
    float towards_party;  // along z, from the enemies
    float victory_distance;
};

// Offsets are written for a party at +z.
Point3 on(const Field& field, Point3 offset) { return {offset.x, offset.y, offset.z * field.towards_party}; }

Bytes focus_glides_to_target(int frames) { return FocusScript().from_view().move(ON_TARGET, {}, frames).stop(); }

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

CameraShot running_along(Point3 beside) {
    return {PositionScript().follow(ON_ATTACKER, beside, BLOW_ARRIVES).stop(),
            FocusScript().follow(ON_ATTACKER, {}, BLOW_ARRIVES).wait(BLOW_ARRIVES).move(ON_TARGET, {}, 8).stop()};
}

// Round the attacker, by so many 4096ths of a turn a frame, and on to the target.
CameraShot circling(const Field& field, int step, int frames, Point3 at_target) {
    const int turn = step * int(field.towards_party);
    PositionScript position = PositionScript().place(ON_ATTACKER, {6500, -600, 0});
    position.orbit(EAST + turn * frames * 2 / 3, -turn, 6000, 40, -35, frames).wait(frames);
    return {position.move(ON_TARGET, at_target, 8).stop(), focus_passes_to_target(frames, 8)};
}

CameraShots blows(const Field& field) {
    return {closing_in(on(field, {6600, -1500, 1800}), 0, BLOW_ARRIVES + 2),
            running_along(on(field, {6800, -1200, -900})),
            handing_over(on(field, {4800, -1900, 4600}), 1, on(field, {5600, -1900, 4200}), BLOW_ARRIVES)};
}

CameraShots spells(const Field& field, Point3 at_target) {
    const Point3 from_above = {0.85f * at_target.x, 1.4f * at_target.y, 1.2f * at_target.z};
    return {handing_over(on(field, {5600, -900, -2800}), SPELL_LEAVES, on(field, at_target), 7),
            circling(field, 26, SPELL_LEAVES, on(field, from_above)),
            closing_in(on(field, {at_target.x, at_target.y, -0.3f * at_target.z}), SPELL_LEAVES - 7, 14)};
}

CameraShots items(const Field& field) {
    return {handing_over(on(field, {6000, -1100, -2200}), ITEM_LEAVES, on(field, {6800, -1900, -1200}), 7),
            closing_in(on(field, {6800, -1700, 1500}), 2, 12),
            circling(field, 22, ITEM_LEAVES, on(field, {6500, -2400, 800}))};
}

CameraShots monster_attacks(const Field& field) {
    return {CameraShot{PositionScript().from_view().move(ON_TARGET, on(field, {8200, -2300, 1800}), 12).stop(),
                       focus_glides_to_target(12)},
            handing_over(on(field, {6200, -1000, 3000}), 4, on(field, {7800, -2000, -1800}), 8),
            running_along(on(field, {7400, -1500, 1500}))};
}

CameraShots limits(const Field& field) {
    const Point3 wide = on(field, {8600, -2400, 2600});
    return {circling(field, 20, LIMIT_LEAVES, wide),
            handing_over(on(field, {6400, -300, -3000}), LIMIT_LEAVES, wide, 6),
            handing_over(on(field, {5200, -2600, 4400}), LIMIT_LEAVES - 8, on(field, {8800, -1700, -1200}), 14)};
}

// Who struck last is of no use here, so these go by where the party stands.
CameraShots victories(const Field& field) {
    const Point3 party = {0, -150, field.party_z};
    const float far = field.victory_distance;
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
    return encode_camera_file({blows(field), spells(field, {6800, -1900, 2400}), spells(field, {8600, -2900, 2600}),
                               items(field), monster_attacks(field), limits(field)},
                              victories(field));
}

}  // namespace

void add_battle_cameras(Game& game) {
    game.files["data/battle/camdat0.bin"] = camera_file({1800, 1, 7600});
    game.files["data/battle/camdat1.bin"] = camera_file({-1800, -1, 7600});
    game.files["data/battle/camdat2.bin"] = camera_file({0, 1, 10400});
}

}  // namespace sample
