#include "effects/kit/ice_spikes.h"

#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

namespace {

constexpr int FLASH = 24;

struct Wave {
    int frame, least_flight;
    Xyz tilt;
    bool fades;  // as it arrives; else it stays until the flash
};
constexpr Wave WAVES[] = {{1, 4, {0, 256, 0}, true}, {2, 5, {384, -256, 0}, true},  {3, 6, {-384, 512, 0}, true},
                          {7, 4, {0, 0, 0}, false},  {9, 5, {512, -512, 0}, false}, {10, 6, {512, 512, 0}, false}};
constexpr Xyz SIDES[] = {{0, 0, 0}, {2048, 0, 0}, {3072, 0, 0}, {1024, 0, 0}, {1024, 1024, 0}, {1024, 3072, 0}};

void shoot_spike(ModelLook spike, const Wave& wave, const Placement& side) {
    const int distance = rand_from(4000, 2000), flight = wave.least_flight + distance % 4;
    const Ramp left = {{0, distance}, {flight, 0}}, brightness = wave.fades ? dimming(flight, 6) : FULL_TINT;
    eff_show((wave.fades ? flight + 6 : FLASH - wave.frame) + 1, [=](Frame frame) {
        Placement place = side;
        place.at += eff_turned({0, -left(frame), 0}, side.angles);
        eff_draw_model({spike, Brightness{brightness(frame)}}, place);
    });
}

}  // namespace

EffectMesh ice_crystal_mesh(Rgb shade, Rgb lit) {
    const std::vector<OutlinePoint> outline = {{0, -1369},  {330, -1010}, {700, -760}, {1000, -440}, {1130, -120},
                                               {1090, 200}, {900, 500},   {600, 740},  {280, 900},   {0, 1140}};
    return sunlit(triangulated(mesh_lathe(outline, 8)), shade, lit);
}

void ice_spikes_close_in(ModelLook spike, Xyz heart, int size) {
    const int scale = eff_scale_for(std::min(size, 1000), 1250);
    eff_timeline(SPIKES_CLOSED + 1, [=](Frame frame) {
        for (const Wave& wave : WAVES)
            for (Xyz side : SIDES)
                if (frame.at(wave.frame)) shoot_spike(spike, wave, {heart, side + wave.tilt, scale});
        if (frame.at(FLASH)) eff_flash_fade_start(1);
        if (frame.at(SPIKES_CLOSED)) eff_flash_fade_back(4);
    });
}

void ice_darken_until(int frame) { eff_stage_tint({.level = {{0, 0}, {10, 2048}, {frame, 2048}, {frame + 10, 0}}}); }
