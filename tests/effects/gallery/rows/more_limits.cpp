// The limits of characters 2 and 4 to 8, each cast by its owner.
#include "arena/action.h"
#include "arena/files/model.h"
#include "effects/dispatch.h"
#include "effects/kit/actors.h"
#include "state/battle_display.h"
#include "tests/effects/gallery/studio.h"

namespace {

enum { ILSA = 2, PELL = 4, ODILE, HOLLIS, JUNIA, WICK };

template <int CHARACTER>
void by(BattlefieldSetup& setup) {
    setup.party = {0, CHARACTER, 1};
}

// So many hits, shared out among the targets.
template <size_t COUNT>
void listing(const Cast& cast) {
    btl_hit_results.clear();
    while (cast.targets && btl_hit_results.size() < COUNT)
        for (int row : RowsOf{cast.targets})
            if (btl_hit_results.size() < COUNT) btl_target_result_add({.row = row, .number = 100});
}

std::vector<Heard> at_each(const std::vector<int>& frames, std::initializer_list<Heard> after,
                           std::vector<Heard> others = {}) {
    for (int frame : frames)
        for (const Heard& heard : after) others.push_back({frame + heard.frame, heard.sound});
    return others;
}

// What the attacker's script does.
void dash_through(const Cast& cast, int frame) {
    BattleActor& attacker = btl_actor(cast.attacker);
    if (frame >= 12 && frame < 30) attacker.position = attacker.position + eff_on_ring(attacker.rotation.y, -230);
}

const std::vector<int> SWOOPS = {80, 108, 136, 164, 192, 220}, BRAWL = {31, 35, 41, 46, 52, 57, 63, 68};
const std::vector<int> TEN = {21, 26, 35, 42, 53, 59, 70, 84, 92, 104};
const std::vector<int> FIFTEEN = {21, 26, 35, 42, 53, 59, 70, 84, 92, 104, 115, 126, 140, 148, 160};

// Her script has put her at the target, and plays the strike's animation.
void as_her_script_does(const Cast& cast, int frame) {
    BattleActor& ilsa = btl_actor(cast.attacker);
    if (frame != 0 || cast.targets == 0) return;
    const int target = cast.first_target();
    ilsa.position =
        eff_position(target).on_floor() + eff_on_ring(ilsa.rotation.y, eff_size(target) + (cast.id < 6 ? 300 : 1300));
    b3d_limit_model_load(false, ilsa.model, eff_limit_animations_name(21 + cast.id));
    ilsa.animation = {.limit = true};
}

// Each alone, without the start of limit 21 before it.
GalleryRows ilsas_rows() {
    const auto strike = [](const char* name, std::vector<int> hits, std::vector<Heard> sounds, int runs,
                           std::vector<int> sheet, int differs = 0) {
        return GalleryRow{.name = name,
                          .hits = hits,
                          .sounds = sounds,
                          .runs = runs,
                          .sheet = sheet,
                          .who = WhoIsHit::First,
                          .differs = CHANGES_ACTORS | SPARE_ENTRIES | differs,
                          .set_up = by<ILSA>,
                          .each_frame = as_her_script_does};
    };
    return {
        {.name = "seven_strikes", .who = WhoIsHit::Nobody, .differs = NO_PICTURE | SPARE_ENTRIES, .set_up = by<ILSA>},
        strike("strike_quick_hands", {12}, {{5, 347}, {9, 347}, {12, 347}}, 21, {4, 7, 11, 14}),
        strike("strike_cartwheel", {13}, {{12, 293}, {12, 231}}, 29, {11, 12, 13, 14, 15, 16, 17, 19}),
        strike("strike_low_sweep", {6}, {{0, 231}, {6, 293}}, 17, {4, 7, 9, 12}),
        strike("strike_throw_down", {43}, {{36, 231}, {42, 20}}, 53, {2, 7, 14, 34, 39, 42, 45, 49}),
        strike("strike_wellspring", {11}, {{10, 406}}, 31, {10, 11, 12, 14, 17, 20, 24, 27}),
        strike("strike_dive", {55}, {{9, 21}, {31, 33}, {50, 250}}, 70,
               {9, 20, 30, 32, 47, 49, 50, 52, 55, 58, 62, 66}),
        strike("strike_eruption", {}, {{12, 577}, {89, 374}}, 126, {20, 45, 72, 76, 84, 86, 90, 93, 97, 103, 109, 116},
               BY_CHANCE),
    };
}

GalleryRows pells_rows() {
    return {
        {.name = "debris_ring",
         .hits = {68},
         .sounds = {{32, 48}, {58, 346}, {68, 321}},
         .runs = 100,
         .hits_on_three = {68, 72, 76},
         .sheet = {58, 60, 62, 64, 68, 70, 72, 74},
         .set_up = by<PELL>},
        // It has 40 frames to swim here; how many depends on where the attacker's pose has its heart.
        {.name = "serpent",
         .hits = {70},
         .sounds = {{34, 105}, {50, 577}, {90, 31}, {110, 8}},
         .runs = 150,
         .sheet = {38, 44, 50, 56, 62, 68, 76, 84, 96, 106, 118, 130},
         .differs = BY_CHANCE,
         .set_up = by<PELL>},
        {.name = "shattering_dome",
         .hits = {80},
         .sounds = {{28, 48}, {54, 212}, {60, 152}, {79, 152}, {80, 250}},
         .runs = 100,
         .sheet = {56, 59, 61, 64, 68, 73, 78, 81, 84, 88, 93, 98},
         .set_up = by<PELL>},
        {.name = "lit_explosive",
         .hits = {110},
         .sounds = {{42, 278}, {90, 250}},
         .runs = 120,
         .sheet = {20, 46, 72, 78, 84, 89, 92, 96, 101, 106, 112, 117},
         .set_up = by<PELL>},
        {.name = "six_swoops",
         .hits = SWOOPS,
         .sounds = at_each(SWOOPS, {{0, 346}, {5, 250}}, {{54, 48}}),
         .runs = 242,
         .sheet = {72, 81, 85, 87, 90, 94, 97, 118},
         .who = WhoIsHit::Listed,
         .set_up = by<PELL>,
         .prepare = listing<6>},
        {.name = "dust_brawl",
         .hits = BRAWL,
         .sounds = at_each(BRAWL, {{0, 346}}),
         .runs = 80,
         .sheet = {33, 44, 55, 72},
         .who = WhoIsHit::Listed,
         .differs = CHANGES_ACTORS,
         .set_up = by<PELL>,
         .prepare = listing<8>},
        {.name = "missile_rain",
         .hits = {69, 72, 75, 78, 81, 84, 87, 90, 93, 111, 114, 117, 120, 123, 126, 129, 132, 135, 140},
         .sounds = {{53, 539}, {69, 547}, {111, 547}, {140, 124}},
         .runs = 170,
         .sheet = {66, 72, 80, 90, 120, 141, 146, 150, 154, 158, 161, 166},
         .who = WhoIsHit::AsItLikes,
         .set_up = by<PELL>,
         .prepare = listing<18>},
    };
}

GalleryRows odiles_rows() {
    const auto ribbons = [](const char* name, int runs, int differs) {
        return GalleryRow{.name = name,
                          .sounds = {{12, 390}, {27, 419}},
                          .runs = runs,
                          .sheet = {15, 19, 23, 26, 28, 30, 33, 37},
                          .who = WhoIsHit::Nobody,
                          .differs = CHANGES_ACTORS | differs,
                          .set_up = by<ODILE>,
                          .each_frame = dash_through};
    };
    return {
        ribbons("swirling_ribbons", 41, SPARE_ENTRIES),
        ribbons("red_ribbons", 42, 0),
        {.name = "rippling_picture",
         .hits = {65},
         .sounds = {{0, 296}, {0, 426}},
         .runs = 76,
         .sheet = {6, 11, 14, 30, 53, 58, 62, 66},
         .aimed = Aimed::AtOwnSide,
         .set_up = by<ODILE>},
        {.name = "falling_stars",
         .hits = {40, 44, 48, 52, 56, 60, 64, 68, 72, 76},
         .sounds = {{0, 296}, {31, 613}},
         .runs = 86,
         .sheet = {4, 20, 38, 43, 49, 57, 63, 76},
         .who = WhoIsHit::Listed,
         .set_up = by<ODILE>,
         .prepare = listing<10>},
        {.name = "energy_rings",
         .hits = {35},
         .sounds = {{0, 386}},
         .runs = 41,
         .sheet = {4, 10, 11, 12, 13, 20, 27, 34},
         .aimed = Aimed::AtOwnSide,
         .set_up = by<ODILE>},
        {.name = "lava_strikes",
         .hits = {36, 50, 66, 89, 109},
         .sounds = {{31, 344}, {36, 109}, {50, 109}, {66, 141}, {80, 399}, {89, 152}, {105, 399}, {109, 152}},
         .runs = 136,
         .sheet = {22, 40, 54, 70, 90, 93, 97, 102, 110, 113, 118, 130},
         .who = WhoIsHit::Listed,
         .differs = CHANGES_ACTORS | SPARE_ENTRIES,
         .set_up = by<ODILE>,
         .prepare = listing<5>},
        {.name = "star_sphere",
         .hits = {230},
         .sounds = {{0, 296}, {0, 426}, {140, 386}, {170, 525}, {170, 602}},
         .runs = 261,
         .sheet = {34, 60, 90, 120, 139, 146, 160, 180, 192, 202, 214, 226},
         .set_up = by<ODILE>},
    };
}

GalleryRows hollis_and_junias_rows() {
    const auto dropping = [](const char* name) {
        return GalleryRow{.name = name,
                          .hits = {16},
                          .sounds = {{0, 133}, {6, 166}},
                          .runs = 26,
                          .hits_on_three = {16, 16, 16},
                          .sheet = {3, 7, 12, 20},
                          .differs = SPARE_ENTRIES,
                          .set_up = by<HOLLIS>};
    };
    return {
        {.name = "dice",
         .hits = {55},
         .sounds = {{9, 21}, {-1, 550}},
         .runs = 61,
         .sheet = {10, 14, 19, 24, 30, 38, 50, 56},
         .who = WhoIsHit::First,
         .set_up = by<HOLLIS>,
         .prepare =
             [](const Cast&) {
                 btl_dice_faces = {0x10, 0x32, 0x54, 0xFF};
             }},
        {.name = "charm_comet",
         .hits = {55},
         .sounds = {{14, 269}, {30, 284}},
         .runs = 61,
         .sheet = {10, 18, 22, 26, 30, 33, 36, 40},
         .aimed = Aimed::AtOwnSide,
         .set_up = by<HOLLIS>},
        dropping("falling_anvil"),
        dropping("falling_pumpkin"),
        dropping("falling_barrel"),
        {.name = "giant_hammer",
         .hits = {16},
         .sounds = {{0, 164}},
         .runs = 26,
         .sheet = {4, 9, 12, 13, 14, 17, 20, 24},
         .differs = SPARE_ENTRIES,
         .set_up = by<HOLLIS>},
        {.name = "swelling_orbs",
         .hits = {62},
         .sounds = {{25, 333}, {-1, 373}},
         .hits_on_three = {62, 62, 62},
         .sheet = {30, 36, 46, 50, 53, 58, 63, 69},
         .set_up = by<JUNIA>},
    };
}

GalleryRows wicks_rows() {
    return {
        {.name = "double_burst",
         .hits = {55},
         .sounds = {{22, 341}, {30, 48}, {55, 341}},
         .runs = 70,
         .hits_on_three = {55, 59, 63},
         .sheet = {23, 26, 57, 60},
         .set_up = by<WICK>},
        {.name = "water_spheres",
         .hits = {100},
         .sounds = {{60, 304}, {100, 108}},
         .runs = 110,
         .hits_on_three = {100, 100, 100},
         .sheet = {64, 70, 77, 85, 92, 97, 101, 105},
         .set_up = by<WICK>},
        // The lone foe stands on the peak, and falls for 25 frames.
        {.name = "heaving_ground",
         .hits = {111},
         .sounds = {{32, 373}, {42, 250}, {57, 428}, {87, 338}, {111, 329}},
         .runs = 112,
         .sheet = {37, 42, 47, 53, 58, 68, 77, 86, 88, 93, 99, 106},
         .set_up = by<WICK>},
        {.name = "ten_strikes",
         .hits = TEN,
         .sounds = at_each(TEN, {{0, 345}, {0, 322}}),
         .runs = 139,
         .sheet = {6, 23, 37, 86},
         .who = WhoIsHit::Listed,
         .differs = CHANGES_ACTORS,
         .set_up = by<WICK>,
         .prepare = listing<10>},
        {.name = "rising_shape",
         .hits = {80},
         .sounds = {{20, 304}, {20, 325}},
         .runs = 109,
         .sheet = {26, 36, 46, 56, 68, 74, 80, 86},
         .set_up = by<WICK>},
        {.name = "fifteen_strikes",
         .hits = FIFTEEN,
         .sounds = at_each(FIFTEEN, {{0, 341}, {0, 322}}),
         .runs = 179,
         .sheet = {21, 23, 25, 37, 44, 62, 87, 163},
         .who = WhoIsHit::Listed,
         .differs = CHANGES_ACTORS,
         .set_up = by<WICK>,
         .prepare = listing<15>},
        {.name = "blast_column",
         .hits = {155},
         .sounds = {{40, 310}, {85, 374}},
         .runs = 194,
         .sheet = {48, 57, 68, 82, 87, 100, 108, 114, 119, 126, 156, 166},
         .set_up = by<WICK>},
    };
}

}  // namespace

GalleryRows more_limit_rows() {
    GalleryRows all;
    for (const GalleryRows& rows : {ilsas_rows(), pells_rows(), odiles_rows(), hollis_and_junias_rows(), wicks_rows()})
        all.insert(all.end(), rows.begin(), rows.end());
    return all;
}
