// A weapon flies from the attacker at the first target, and sticks there, flies on or drops away as it fades.
#include "effects/weapons/throw.h"

#include <deque>
#include <string>

namespace {

// "<stem>00.RSD" and so on, each followed by its fading copy.
std::vector<FolderEntry> variants(const std::string& stem, int count) {
    static std::deque<std::string> names;
    std::vector<FolderEntry> entries;
    for (int variant = 0; variant < count; variant++) {
        const char* name =
            names.emplace_back(stem + (variant < 10 ? "0" : "") + std::to_string(variant) + ".RSD").c_str();
        entries.insert(entries.end(), {mixed_model(name), glow_model(name)});
    }
    return entries;
}

}  // namespace

// By ThrownSet.
EffectFiles thrown_weapon_files[] = {
    {"WEAPON/SWORD", variants("SWORD", 15)}, {"WEAPON/ARM", variants("ARM", 15)},
    {"WEAPON/ROD", variants("ROD", 11)},     {"WEAPON/SPEAR", variants("SPEAR", 14)},
    {"WEAPON/STAR", variants("STAR", 15)},   {"WEAPON/HORN", variants("HORN", 13)},
    {"WEAPON/GUN", variants("GUN", 13)},
};

namespace {

constexpr Ramp stopping_after(int steps) { return {{0, 0}, {steps, steps}}; }

constexpr FlightPath thrust(int frames, int sound, int offset) {
    return {
        .hit_frame = frames, .sound = sound, .pace_divisor = frames, .steps = stopping_after(frames), .offset = offset};
}

constexpr FlightPath tumble(int frames, int hit_frame, int sound, int height, int fades_from, int offset = 0) {
    return {.hit_frame = hit_frame,
            .sound = sound,
            .pace_divisor = frames,
            .turning = Turning::Tumbles,
            .offset = offset,
            .arc_turn = 2048 / frames,
            .arc_height = height,
            .afterwards = Afterwards::ArcsAgain,
            .fade = fading_out(fades_from, 30 - fades_from)};
}

// clang-format off
const std::pair<Throw, FlightPath> PATHS[] = {
    {Throw::SwordThrust, thrust(4, 18, 380)},
    {Throw::RodThrust, thrust(6, 50, 380)},
    {Throw::SpearThrust, thrust(5, 342, 420)},
    {Throw::GunTumble, tumble(16, 17, 274, 500, 22)},
    {Throw::MegaphoneTumble, tumble(20, 21, 225, 700, 26)},
    {Throw::GunArmTumble, tumble(18, 18, 484, 600, 24, 80)},
    {Throw::GunArmArc, {.hit_frame = 13, .sound = 484, .pace_divisor = 12, .offset = 80, .arc_turn = 170,
                        .arc_height = 400, .afterwards = Afterwards::Rebounds, .fade = fading_out(24, 6),
                        .fades_solid = true}},
    {Throw::RodWhirl, {.hit_frame = 5, .sound = 50, .pace_divisor = 5, .turning = Turning::Whirls,
                       .afterwards = Afterwards::Climbs, .fade = fading_out(6, 24)}},
    {Throw::SpearArc, {.hit_frame = 11, .sound = 342, .pace_divisor = 10, .steps = stopping_after(10), .offset = 420,
                       .arc_turn = 204, .arc_height = 300}},
    {Throw::SpearWithRibbons, {.hit_frame = 6, .sound = 342, .pace = 3, .pace_divisor = 7, .offset = 420,
                               .fade = fading_out(12, 18)}},
    {Throw::StarWhirl, {.hit_frame = 7, .sound = 345, .pace_divisor = 6, .turning = Turning::WhirlsFlat}},
    {Throw::StarReturning, {.hit_frame = 20, .sound = 345, .pace_divisor = 4, .steps = {{0, 0}, {12, 12}, {24, 0}},
                            .turning = Turning::WhirlsFlat, .fade = 0, .life = 25}},
    {Throw::StarVolley, {.hit_frame = 26, .sound = 341, .turning = Turning::WhirlsUpright, .fade = fading_out(2, 8),
                         .life = 5}},
};
// clang-format on

constexpr int STAR_SOUND = 345, STAR_FALL = 4;

// The one star vanishes as it leaves the hand, and seven appear in front of the target and stick in it.
void throw_volley(Flight star, int row) {
    const Xyz heart = eff_hit_point(row), way = star.velocity;
    star.velocity = eff_with_length(way, 300);
    star.spin_step = 700;
    eff_task_add(star);
    eff_timeline(14 + STAR_FALL, [=](Frame frame) {
        if (frame >= 7 + STAR_FALL) eff_sound_play(STAR_SOUND, heart);
        if (!frame.during(7, 13)) return;
        const int life = 30 - frame;
        const FlightPath path = {.steps = stopping_after(STAR_FALL),
                                 .turning = Turning::WhirlsUpright,
                                 .fade = {{0, 4096}, {STAR_FALL, 0}, {life - 5, 0}, {life - 1, 4096}},
                                 .life = life};
        const Xyz velocity = eff_with_length(way, rand_from(300, 150));
        eff_task_add(Flight{.look = star.look,
                            .path = path,
                            .from = heart + rand_in_box(eff_size(row)) - velocity * STAR_FALL,
                            .velocity = velocity,
                            .spin = rand_from(300, 200),
                            .spin_step = rand_from(400, 300)});
    });
}

bool is_among(int variant, std::initializer_list<int> variants) { return std::ranges::count(variants, variant) > 0; }

ThrownWeapon gun_arm(int variant) {
    return {ThrownSet::GunArms, variant,
            is_among(variant, {0, 2, 4, 8, 10, 12}) ? Throw::GunArmArc : Throw::GunArmTumble};
}

ThrownWeapon spear(int variant) {
    if (variant == 12) return {ThrownSet::Spears, variant, Throw::SpearWithRibbons};
    return {ThrownSet::Spears, variant, is_among(variant, {3, 5, 10}) ? Throw::SpearThrust : Throw::SpearArc};
}

ThrownWeapon throwing_star(int variant) {
    if (is_among(variant, {8, 10})) return {ThrownSet::Stars, variant, Throw::StarVolley};
    return {ThrownSet::Stars, variant, is_among(variant, {1, 3, 9, 11}) ? Throw::StarReturning : Throw::StarWhirl};
}

}  // namespace

// The weapons that have no model of their own fly as swords.
ThrownWeapon eff_thrown_weapon(int id) {
    if (id >= 114) return {ThrownSet::Guns, id - 114, Throw::GunTumble};
    if (id >= 101) return {ThrownSet::Megaphones, id - 101, Throw::MegaphoneTumble};
    if (id >= 87) return throwing_star(id - 87);
    if (id >= 73) return spear(id - 73);
    if (id >= 62) return {ThrownSet::Rods, id - 62, Throw::RodEither};
    if (id >= 48) return {ThrownSet::Swords, 0, Throw::SwordThrust};
    if (id >= 35) return gun_arm(id - 33);
    if (id >= 32) return gun_arm(id == 33 ? 1 : 0);  // the first and the third look alike
    return {ThrownSet::Swords, std::clamp(id - 1, 0, 14), Throw::SwordThrust};
}

ThrownLook eff_thrown_look(ThrownSet set, int variant) {
    EffectFiles& files = thrown_weapon_files[int(set)];
    return {files.model(2 * variant), files.model(2 * variant + 1)};
}

void eff_weapon_start(const Cast& cast) {
    const int row = cast.first_target();
    if (row == NO_ACTOR) return;
    auto [set, variant, how] = eff_thrown_weapon(cast.id);
    if (how == Throw::RodEither) how = rand_below(2) ? Throw::RodWhirl : Throw::RodThrust;
    const FlightPath& path = std::ranges::find(PATHS, how, &std::pair<Throw, FlightPath>::first)->second;

    const Xyz heart = eff_hit_point(row);
    const Flight flight = flight_to(heart, cast.attacker, eff_thrown_look(set, variant), path);
    if (how == Throw::StarVolley)
        throw_volley(flight, row);
    else
        eff_task_add(flight);
    if (how == Throw::SpearWithRibbons) eff_trail_ribbons(flight);
    if (how == Throw::StarReturning) eff_after(6, [=] { eff_sound_play(STAR_SOUND, heart); });
    eff_timeline(31, [=, &path](Frame frame) {
        if (!frame.at(path.hit_frame)) return;
        eff_hit_post(row);
        eff_sound_play(path.sound, heart);
    });
}
