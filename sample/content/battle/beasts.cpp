#include "sample/content/battle/beasts.h"

#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/moves.h"
#include "sample/formats/battle_script.h"

namespace sample {
namespace {

using Poses = std::vector<Pose>;

Poses through(const std::vector<KeyPosture<Pose>>& keys) { return through_keys(keys); }

Pose moved(Pose pose, Point3 shift, Point3 tilt = {}) {
    pose.shift = pose.shift + shift;
    pose.tilt = pose.tilt + tilt;
    return pose;
}

// `carried` is how far the cycle takes the root along z.
Poses travelling(const Beast& beast, int frames, float carried, float yaw = 0) {
    Poses poses = cycle_of(frames, beast.moving);
    for (int frame = 0; frame < frames; frame++)
        poses[frame] = moved(poses[frame], {0, 0, carried * float(frame + 1) / float(frames)}, {0, yaw, 0});
    return poses;
}

// From the ground up, three times to and fro, and down again.
Poses shaking(const Beast& beast, const Pose& rest) {
    const Pose high = between(rest, beast.wound_up, 0.8f), low = between(rest, beast.wound_up, 0.5f);
    return through({{0, beast.struck},
                    {4, high},
                    {6, low},
                    {8, high},
                    {10, low},
                    {12, high},
                    {14, low},
                    {18, beast.wound_up},
                    {SHAKE_FRAMES, beast.struck}});
}

Poses poses_of(const Beast& beast, Move move) {
    const Pose rest = beast.standing(0), lying = moved(rest, {}, {0, 0, 165});
    const Pose aloft = moved(beast.moving(90 * DEGREE), {0, -90, 0});
    auto towards = [&](const Pose& pose, float share) {
        return [=, &beast](float phase) { return between(beast.standing(phase), pose, share); };
    };

    switch (move) {
    case MOVE_WEAK: return cycle_of(12, towards(beast.wound_up, 0.6f));
    case MOVE_LIE: return {lying};
    case MOVE_FALL: return through({{0, rest}, {6, lying}});
    case MOVE_STEP_FORWARD: return travelling(beast, STEP_FRAMES, -STEP_LENGTH);
    case MOVE_STEP_BACK: return travelling(beast, STEP_FRAMES, STEP_LENGTH);
    case MOVE_FLINCH:
    case MOVE_STAGGER: return through({{0, rest}, {1, beast.hurt}, {3, moved(beast.hurt, {0, 0, 40})}, {7, rest}});
    case MOVE_DODGE:
        return through({{0, rest}, {2, moved(aloft, {0, 0, 420})}, {4, moved(rest, {0, 0, 420})}, {8, rest}});
    case MOVE_RUN: return travelling(beast, RUN_FRAMES, 0);
    case MOVE_FLEE: return travelling(beast, RUN_FRAMES, 0, 180);
    case MOVE_WIND_UP: return through({{0, rest}, {4, beast.wound_up}});
    case MOVE_LEAP: return through({{0, rest}, {4, beast.rearing}, {LEAP_FRAMES, beast.wound_up}});
    case MOVE_SWEEP:
        if (beast.manner.hand) return shaking(beast, rest);
        [[fallthrough]];
    case MOVE_STRIKE: return through({{0, beast.wound_up}, {2, beast.struck}, {6, between(beast.struck, rest, 0.15f)}});
    case MOVE_RETURN: return through({{0, beast.struck}, {2, aloft}, {RETURN_FRAMES, rest}});
    case MOVE_DRAW_ITEM:
    case MOVE_CAST_BEGIN: return through({{0, rest}, {4, beast.wound_up}, {8, beast.rearing}});
    case MOVE_CAST_HOLD: return cycle_of(5, towards(beast.rearing, 0.8f));
    case MOVE_THROW:
    case MOVE_OFFER:
    case MOVE_CAST_RELEASE:
        return through({{0, beast.rearing}, {2, beast.struck}, {7, between(beast.struck, rest, 0.3f)}, {12, rest}});
    case MOVE_GUARD: return through({{0, rest}, {2, beast.wound_up}, {8, beast.wound_up}, {12, rest}});
    case MOVE_CHEER:
    case MOVE_CHEER_HOLD: return through({{0, rest}, {4, moved(beast.rearing, {0, -250, 0})}, {8, rest}, {10, rest}});
    default: return cycle_of(beast.standing_frames, beast.standing);
    }
}

ModelHeader header_of(const Beast& beast) {
    ModelHeader header = beast.header;
    for (auto [special, mark] : {std::pair(PART_CHEST, "chest"),
                                 {PART_MOUTH, "mouth"},
                                 {PART_SOURCE, "mouth"},
                                 {PART_BREATH, "mouth"},
                                 {PART_TOP, "top"},
                                 {PART_WEAPON_HAND, "r_sole"},
                                 {PART_FREE_HAND, "l_sole"},
                                 {PART_RIGHT_FOOT, "r_sole"},
                                 {PART_LEFT_FOOT, "l_sole"}})
        header.special_parts[special] = uint8_t(part_number(beast.figure, mark));

    auto height_of = [&](const char* mark) { return int(limb_placed(beast.figure, {}, mark).joint.y); };
    header.armed = !beast.held.groups.empty();
    header.icon_height = height_of("top") - 200;
    header.marker_height = height_of("top") - 500;
    header.focus_height = std::max(-height_of("chest") - 140, 0);
    return header;
}

BattleModel model_of(Beast beast, bool party) {
    ModelHeader header = header_of(beast);
    header.scripts = party ? frog_scripts(beast.manner) : enemy_scripts(beast.manner);
    bake_light(beast.figure, party ? SUN_ON_PARTY : SUN_ON_ENEMIES);

    BattleModel model = {.party = party,
                         .bones = figure_bones(beast.figure),
                         .data = encode_model_header(header),
                         .textures = beast.textures};
    if (header.armed) model.weapons = {beast.held};
    for (int move = 0; move < (party ? int(MOVE_COUNT) : ENEMY_ANIMATIONS); move++) {
        Keyframes body, held;
        for (const Pose& pose : poses_of(beast, Move(move))) {
            body.push_back(figure_keyframe(beast.figure, pose));
            if (header.armed) held.push_back(held_keyframe(beast.figure, pose, "grip"));
        }
        model.animations.push_back(body);
        if (header.armed) model.weapon_animations.push_back(held);
    }
    if (party) model.animations.resize(PARTY_ANIMATIONS, Keyframes{model.animations[0][0]});
    return model;
}

}  // namespace

void add_beast_marks(Figure& figure, const BeastMarks& marks) {
    add_mark(figure, "chest", marks.body, marks.chest);
    add_mark(figure, "mouth", marks.head, marks.mouth);
    add_mark(figure, "top", marks.head, marks.top);
    on_both_sides([&](const std::string& side, float sign) {
        add_mark(figure, side + "sole", "root", {marks.left_foot.x * sign, marks.left_foot.y, marks.left_foot.z});
    });
}

void on_both_sides(const std::function<void(const std::string& side, float sign)>& add) {
    add("l_", 1);
    add("r_", -1);
}

void turn_pair(Pose& pose, const std::string& name, Point3 degrees) {
    pose.turns["l_" + name] = degrees;
    pose.turns["r_" + name] = {degrees.x, -degrees.y, -degrees.z};
}

BattleModel enemy_model(Beast beast) { return model_of(std::move(beast), false); }

BattleModel monster_model(Monster monster) {
    constexpr Beast (*MONSTERS[MONSTER_KINDS])() = {mossling, duskmoth, thornback, strawman, barrow_warden};
    return enemy_model(MONSTERS[monster]());
}

BattleModel frog_model() { return model_of(frog(), true); }

void add_monster_model(Game& game, int number, Monster monster, float hue) {
    BattleModel model = monster_model(monster);
    turn_hue(model, hue);
    add_battle_model(game, enemy_stem(number), model);
}

}  // namespace sample
