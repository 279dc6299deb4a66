// The files. Each stands beside the name of its entry, so their order here doesn't matter.
#include "effects/enemy/swelling_sun/scenes.h"

namespace swelling_sun {
namespace {

// Puts each file in the place that its name stands for, so a row can be moved freely. ICE, CORONA,
// BURSTS and ROCKS each begin a run of consecutive numbers, and no other name may take a number
// inside a run. Several entries can share a picture: formula1.tim serves four, and STAGE572.TIM is
// listed once as solid and once not.
std::vector<FolderEntry> entries() {
    // clang-format off
    const std::pair<int, FolderEntry> named[] = {
        {STARS, packet_picture("sta_neb.TIM")},
        {COSMOS, mixed_model("cosmo_1.rsd", 1500)},
        {GALAXY, glow_model("galaxy_1.rsd", 50)},
        {COMET, glow_model("comet_1.rsd", 100)},
        {SKY, solid_packet_picture("STAGE572.TIM").for_triangles()},
        {BLENDED_SKY, packet_picture("STAGE572.TIM").for_triangles()},
        {ICY_PLANET, mixed_model("pluto_1.rsd")},
        {ICY_SKIN, solid_packet_picture("PLUTO_1.TIM").for_triangles()},
        {RINGED_PLANET, mixed_model("saturn_1.rsd")},
        {ITS_RINGS, mixed_model("saturn_2.rsd")},
        {NEAR_RINGS, glow_model("s_ring1.rsd").two_sided()},
        {ICE, mixed_model("ice_1.rsd")},
        {ICE + 1, mixed_model("ice_2.rsd")},
        {ICE + 2, mixed_model("ice_3.rsd")},
        {ICE_BURST, glow_model("bomb_1.rsd")},
        {GIANT, mixed_model("jupiter1.rsd")},
        {STREAK, glow_model("line_1.rsd", 50)},
        {FLASH, glow_model("flash_1.rsd", 100)},
        {METEOR, mixed_model("inseki_1.rsd")},
        {FAR_HOME, mixed_model("earth_1.rsd")},
        {RED_PLANET, mixed_model("mars_1.rsd")},
        {FAR_SUN, sprites("tim.tim", "sun_1.spt")},
        {FAR_SCORCHED, solid_sprites("mercury1.tim", "mercury1.spt")},
        {LENS, sprites("lens_1.tim", "lens_1.spt")},
        {SUN, mixed_model("sun_1.rsd")},
        {SUN_HALO, glow_model("corona_1.rsd")},
        {SWOLLEN_SUN, glow_model("sun_x.rsd", 200)},
        {CORONA, glow_model("corona_2.rsd", 200)},
        {CORONA + 1, glow_model("corona_3.rsd", 200)},
        {SUN_RING, glow_model("ring_1.rsd").two_sided()},
        {BURSTS, glow_model("exp_1.rsd")},
        {BURSTS + 1, glow_model("exp_2.rsd")},
        {BURSTS + 2, glow_model("exp_3.rsd")},
        {BURSTS + 3, glow_model("exp_4.rsd")},
        {SCORCHED_PLANET, mixed_model("mercury2.rsd")},
        {SCORCHED_SKIN, solid_packet_picture("mercury2.TIM").for_triangles()},
        {VEILED_PLANET, mixed_model("venus_1.rsd")},
        {VEILED_SKIN, solid_packet_picture("venus_1.TIM").for_triangles()},
        {HOME, mixed_model("earth_2.rsd")},
        {SPARK, sprites("sta_neb.tim", "star_1.spt")},
        {ROCKS, mixed_model("rock_1.rsd")},
        {ROCKS + 1, mixed_model("rock_2.rsd")},
        {ROCKS + 2, mixed_model("rock_3.rsd")},
        {NOVA_FLARE, sprites("nova_1.tim", "nova_1.spt")},
        {NOVA_RING, sprites("nova_2.tim", "nova_2.spt")},
        {NOVA_CORE, glow_model("nova_3.rsd")},
        {CAPTIONS, sprites("name_1.tim", "name_1.spt")},
        {CHART, sprites("tendou_1.tim", "tendou_1.spt").two_sided()},
        {SLIDING_LINES, sprites("formula1.tim", "formula1.spt").two_sided()},
        {FIRST_FORMULA, sprites("formula1.tim", "formula2.spt").two_sided()},
        {LISTED_LINES, sprites("formula1.tim", "formula3.spt").two_sided()},
        {SECOND_FORMULA, sprites("formula1.tim", "formula4.spt").two_sided()},
    };
    // clang-format on
    std::vector<FolderEntry> all(std::size(named));
    // There are as many places as rows, so the names must cover the numbers from 0 up without a
    // gap. A number that is too large makes at() throw, and as this runs while a global object is
    // being initialised, that ends the program. A number used twice goes unnoticed: the later row
    // replaces the earlier one, and some other place keeps an empty entry.
    for (const auto& [entry, file] : named) all.at(entry) = file;
    return all;
}

}  // namespace
}  // namespace swelling_sun

// entries() runs during the initialisation of globals, whose order between source files isn't
// fixed. It should therefore use only constants and its own rows, not a global object that another
// source file sets up at run time.
EffectFiles swelling_sun_files("weapon/s_nova", swelling_sun::entries(),
                               {{306, 304, 437, 250}, {163, 130, 572, 393}, {383, 386, 743}});
