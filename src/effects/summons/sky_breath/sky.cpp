// The turning sky, and the wind in which the creature comes down.
#include "effects/kit/morph.h"
#include "effects/kit/scales.h"
#include "effects/summons/sky_breath/scenes.h"

namespace sky_breath {
namespace {

constexpr int SKY_HEIGHT = -20000;

}  // namespace

// Two layers turn against each other, and sag three quarters of the way to a flat sheet.
void turn_sky(const Show& show) {
    eff_show(145, [=](Frame frame) {
        constexpr Ramp FADE = {{10, 4096}, {35, 0}, {85, 0}, {145, 4096}}, FLATNESS = {{34, 0}, {74, 4096}};
        if (frame.during(35, 64))
            eff_morph(files.model(SKY), [&](Xyz own) { return eff_mix(own, own.with_y(1), FLATNESS(frame)); });
        for (const auto& [height, spin] : {std::pair(SKY_HEIGHT - 100, 16), {SKY_HEIGHT, -16}})
            eff_draw_model({files.model(SKY), Fade{FADE(frame)}},
                           {.at = {0, height, 0}, .angles = {0, spin * frame, 0}, .scale = 8192, .in = show.in});
    });
}

void twinkle(const Show& show) {
    eff_show(41, [=](Frame) {
        for (int n = 0; n < 2; n++)
            eff_task_add(Puff{.look = files.sprite(TWINKLE),
                              .at = rand_in_box(1000).with_y(SKY_HEIGHT),
                              .life = 8,
                              .playing = still(0),
                              .scale = rand_from(4096, 4096),
                              .brightness = {{0, 0}, {4, 128}, {8, 0}},
                              .in = show.in});
    });
}

// The wake reaches from the creature back to where it started. The whirl stands on the ground, and flickers.
void blow_wind(const Show& show) {
    eff_show(55, [=](Frame frame) {
        constexpr int WIDTH = 7168, WAKE_LENGTH = 2000;
        const int fade = fading_out(0, 55)(frame);
        const Xyz creature = show.local(Show::creature().position);
        const int length = eff_capped_scale(eff_scale_for(creature.y - START_HEIGHT, WAKE_LENGTH));
        eff_draw_model({files.model(WAKE), Fade{fade}}, {.at = creature + Xyz(0, WAKE_LENGTH, 0),
                                                         .angles = {0, 128 * frame, 0},
                                                         .scale = {WIDTH, length, WIDTH},
                                                         .in = show.in});
        eff_draw_model({files.model(WHIRL), Fade{frame % 2 ? eff_mix(fade, PSX_ONE, 256) : fade}},
                       {.angles = {0, -160 * frame, 0}, .scale = WIDTH, .in = show.in});
    });
}

}  // namespace sky_breath
