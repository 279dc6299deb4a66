#include "arena/action.h"
#include "arena/stage_motion.h"
#include "sample/content/battle/enemies.h"
#include "sample/content/battle/sky_stage.h"
#include "tests/arena/fixture/battlefield.h"
#include "tests/effects/gallery/rows.h"

namespace {

GalleryRow on_the_first(GalleryRow row) {
    row.who = WhoIsHit::First;
    return row;
}

// Its folder has entries for another id too.
GalleryRow sharing(GalleryRow row) {
    row.differs = SPARE_ENTRIES;
    return row;
}

GalleryRow card(const char* name, int hit, Heard impact, int runs) {
    GalleryRow row = {name, {hit}, {{2, 469}, {24, 470}, {72, 471}, {82, 472}, impact}, runs};
    row.sheet = {8, 36, 51, 60, 76, 83};
    for (int n = 1; n <= 6; n++) row.sheet.push_back(90 + n * (hit - 84) / 6);
    return on_the_first(row);
}

// The hole makes away with those whom it fells, and hits the others.
GalleryRow hole_card(bool catches) {
    GalleryRow row = card(catches ? "card_hole.catching" : "card_hole", 110, {90, 79}, 160);
    row.who = catches ? WhoIsHit::Nobody : WhoIsHit::Each;
    if (!catches) return row;
    row.hits = {};
    row.differs = CHANGES_ACTORS;
    row.prepare = [](const Cast& cast) { btl_connected_mask = btl_ko_mask = cast.targets; };
    return row;
}

GalleryRow sand_pit() {
    GalleryRow row = {"sand_pit", {20}, {{5, 261}, {5, 383}, {5, 638}}, 140, {20, 20, 20}};
    row.set_up = [](BattlefieldSetup& setup) {
        setup.foes = {{1, -1500, -6500}, {1, 0, -2900, -400}, {1, 1500, -6500}};
    };
    return row;
}

void with_the_roots(BattlefieldSetup& setup) {
    setup.foes = {{0, 0, -1700}, {sample::GIANT_ROOT, -1200, 2900}, {sample::GIANT_ROOT, 1200, 2900}};
    setup.view = {{14500, -4500, -1500}, {0, -500, 800}};
}

GalleryRow burrowers(GalleryRow row, int differs, GalleryAction before = {}) {
    row.who = WhoIsHit::Nobody;
    row.differs = differs;
    row.before = before;
    row.set_up = with_the_roots;
    return row;
}

// The director is a frame behind the start. The sheet has a picture of each shot.
GalleryRow swelling_sun() {
    GalleryRow row = {"swelling_sun", {1678}};
    row.sounds = {{1, 41},    {20, 740},   {20, 503},   {20, 676},   {110, 724}, {160, 680}, {235, 306}, {325, 652},
                  {340, 306}, {440, 304},  {480, 741},  {510, 437},  {530, 657}, {565, 111}, {655, 437}, {685, 250},
                  {690, 250}, {695, 250},  {710, 279},  {710, 115},  {780, 163}, {810, 130}, {870, 572}, {960, 393},
                  {990, 383}, {1020, 386}, {1020, 743}, {1647, 742}, {1647, 688}};
    for (Heard& heard : row.sounds) heard.frame++;
    row.runs = 1747;
    row.sheet = {10,   36,   52,   140,  195,  228,  252,  282,  380,  430,  515,  536,  606,  640,
                 675,  690,  735,  795,  826,  900,  950,  980,  1005, 1026, 1050, 1068, 1090, 1118,
                 1182, 1210, 1290, 1350, 1430, 1490, 1560, 1610, 1660, 1700, 1725, 1745};
    row.differs = SPARE_ENTRIES;  // the blended sky is for a stage that has one
    row.set_up = [](BattlefieldSetup& setup) { setup.stage = sample::STAGE_SKY; };
    row.prepare = [](const Cast&) { btl_stage_objects[1].angles.z = btl_stage_objects[2].angles.z + 1024; };
    return row;
}

const std::vector<int> PIECES_SHEET = {0, 1, 2, 3, 4, 5, 6, 8},
                       BALL_SHEET = {5, 10, 16, 21, 23, 25, 28, 32, 38, 42, 50, 62};
const std::vector<int> VOLLEY_SHEET = {1, 3, 5, 6, 8, 11, 14, 18, 24, 30, 35, 38};

}  // namespace

GalleryRows enemy_rows() {
    return {
        // name, frames of hits, {frame, sound}s, runs, frames of hits on three targets
        {"energy_ball_great", {40}, {{0, 395}, {20, 374}, {40, 250}}, 70, {40, 40, 40}, BALL_SHEET},
        {"energy_ball_orange", {40}, {{0, 372}, {20, 374}, {40, 250}}, 75, {40, 40, 40}, BALL_SHEET},
        {"energy_ball_red", {40}, {{0, 372}, {20, 374}, {40, 250}}, 70, {40, 40, 40}, BALL_SHEET},
        {"energy_ball_cold", {40}, {{4, 372}, {20, 356}}, 70, {40, 40, 40}, BALL_SHEET},
        {"dome_volley", {35}, {{0, 250}, {10, 374}}, 54, {35, 39, 43}, VOLLEY_SHEET},
        {"dome_volley_lasting", {35}, {{0, 250}, {10, 356}}, 54, {35, 39, 43}, VOLLEY_SHEET},
        {"missile", {40}, {{0, 130}, {20, 374}}, 55, {40, 44, 48}},
        {"missiles_twin", {50}, {{0, 130}, {5, 130}, {20, 374}}, 60, {50, 54, 58}},
        {"lightning_ball", {35}, {{0, 456}, {35, 250}}, 54, {35, 39, 43}},
        sharing({"flying_shield", {6}, {{0, 322}, {6, 20}}, 30, {6, 10, 14}, PIECES_SHEET}),
        {"flying_shields", {6}, {{0, 322}, {6, 20}}, 30, {6, 10, 14}, PIECES_SHEET},
        sharing({"flying_fist", {6}, {{0, 355}, {6, 20}}, 30, {6, 10, 14}, PIECES_SHEET}),
        {"flying_fists", {6}, {{0, 355}, {6, 20}}, 30, {6, 10, 14}, PIECES_SHEET},
        {"field_blast_fiery", {40}, {{0, 356}}, 50, {40, 40, 40}},
        {"field_blast_electric", {60}, {{0, 371}, {20, 356}}, 70, {60, 60, 60}},
        {"searching_beams_stone",
         {85},
         {{0, 98}, {0, 98}, {45, 392}, {55, 316}, {85, 393}},
         109,
         {85, 89, 93},
         {6, 14, 22, 30, 48, 54, 60, 64, 72, 86, 89, 94}},
        {"searching_beams_changing", {50}, {{0, 98}, {45, 308}}, 89, {50, 54, 58}},
        {"notes_blue", {60}, {{0, 280}, {30, 246}, {54, 393}}, 79, {60, 60, 60}},
        {"notes_green", {60}, {{0, 286}, {54, 393}}, 79, {60, 60, 60}},
        {"powder", {70}, {{0, 286}, {48, 411}}, 100, {70, 74, 78}},
        {"sand_band", {80}, {{0, 287}, {48, 411}}, 110, {80, 80, 80}},
        {"spread_beam", {40}, {{0, 305}, {40, 149}}, 69, {40, 40, 40}},
        sharing(on_the_first({"flat_beam_pale", {26}, {{7, 577}, {16, 466}, {16, 466}}, 41})),
        sharing(on_the_first({"flat_beam_yellow", {26}, {{7, 577}, {16, 466}, {16, 466}}, 41})),
        {"orb_barrage",
         {120},
         {{6, 463}, {20, 535}, {44, 120}},
         131,
         {120, 120, 120},
         {12, 26, 34, 48, 62, 66, 71, 78, 88, 98, 108, 118}},
        {"great_shot",
         {80},
         {{0, 680}, {30, 302}, {70, 374}},
         100,
         {80, 80, 80},
         {8, 20, 28, 36, 46, 56, 61, 63, 66, 70, 76, 96}},
        {"charged_laser", {180}, {{0, 317}, {70, 386}, {70, 577}, {130, 318}}, 210, {180, 180, 180}},
        {.name = "upheaval",
         .sounds = {{1, 396}, {92, 304}, {126, 374}},
         .runs = 161,
         .sheet = {20, 60, 90, 96, 114, 118, 127, 130, 133, 140, 150, 156},
         .differs = BY_CHANCE,
         .set_up =
             [](BattlefieldSetup& setup) {
                 setup.foes = {{0, 3400, -1800}, {sample::PAGEANT_KING, 0, -2900}, {0, -3400, -1800}};
             }},
        {"thrown_stone", {20}, {{0, 355}, {20, 20}}, 30, {20, 24, 28}},
        {"drop_spray", {55}, {}, 56, {55, 59, 63}},
        {"water_jet", {55}, {{0, 235}, {15, 446}}, 79, {55, 59, 63}, {1, 3, 5, 8, 13, 17, 22, 30, 38, 46, 54, 62}},
        {"flood_wave", {40}, {{0, 306}}, 60, {40, 40, 40}},
        {"flood_wave_back", {40}, {{0, 306}}, 60, {40, 40, 40}},
        on_the_first({"slashes", {35}, {{2, 421}, {12, 420}, {35, 424}}, 40}),
        card("card_mark", 91, {90, 227}, 97),
        card("card_green", 119, {90, 6}, 128),
        card("card_quake", 104, {90, 71}, 113),
        card("card_coins", 125, {90, 475}, 131),
        card("card_creature", 126, {107, 420}, 141),
        card("card_blue", 119, {90, 8}, 128),
        hole_card(false),
        hole_card(true),
        card("card_explosion", 145, {90, 473}, 0),
        card("card_dice", 110, {90, 84}, 119),
        card("card_sign", 115, {90, 87}, 126),
        sand_pit(),
        burrowers({"burrowers_sink", {}, {{0, 632}}, 47}, CHANGES_ACTORS),
        burrowers(
            {"burrowers_rise", {}, {{1, 332}, {39, 338}}, 85, {}, {5, 14, 22, 30, 37, 41, 44, 47, 50, 54, 66, 82}}, 0,
            {COMMAND_ENEMY_ATTACK, 151}),
        swelling_sun(),
        {"simple_flare", {14}, {}, 15, {14, 14, 14}},
        {"simple_embers", {10}, {}, 20, {10, 10, 10}},
        {"simple_splinters", {10}, {}, 15, {10, 10, 10}},
        {"simple_petals", {10}, {}, 20, {10, 10, 10}},
        {"simple_fountain", {60}, {}, 0, {60, 60, 60}},
        {"simple_lantern", {50}, {}, 0, {50, 50, 50}},
        {"simple_swelling", {20}, {}, 30, {20, 20, 20}},
        {"simple_spiral", {30}, {}, 37, {30, 30, 30}},
        {"simple_whirl", {30}, {}, 45, {30, 30, 30}},
        {"simple_shatter", {4}, {}, 8, {4, 4, 4}},
        {"simple_seal", {8}, {}, 15, {8, 8, 8}},
        {.name = "strafing",
         .sounds = {{0, 487},
                    {1, 487},
                    {2, 487},
                    {3, 487},
                    {4, 487},
                    {5, 487},
                    {6, 487},
                    {7, 487},
                    {8, 487},
                    {9, 487},
                    {10, 487},
                    {11, 487},
                    {12, 487},
                    {13, 487},
                    {14, 487},
                    {15, 487},
                    {16, 551}},
         .who = WhoIsHit::Nobody},
    };
}
