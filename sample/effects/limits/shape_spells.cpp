// The spells of Junia's shapes: the ox's bellow, the owl's night wind and the crag.
#include "sample/effects/folder.h"
#include "sample/effects/lights.h"
#include "sample/effects/limits/common_forms.h"

namespace sample {

using namespace sfx;

namespace {

void add_comet(EffectFolder& folder, const ColourRamp& colours, float smoke_gain) {
    const Form head = lathe({{0, -190, 1}, {110, -130, 0.8f}, {150, 0, 0.55f}, {100, 250, 0.3f}, {0, 650, 0}},
                            {.colours = colours, .sides = 8});
    folder.model("LB69_2", 100, facing_eye(head));
    // Its last frame is the freshest.
    const Art puff = smoke({});
    folder.sprites("SMOKE_X", {"SMOKE_X"},
                   {{.texels = 48, .frames = 13, .colours = colours, .gain = smoke_gain}, [&](Texel t) {
                        t.age = 1 - 0.6f * t.age, t.vigour = 0.45f + 0.75f * t.phase;
                        return puff.level(t);
                    }});
}

}  // namespace

void discharge(EffectFolder& folder) {
    ArtStyle arc = {.texels = 48, .height = 192, .frames = 4, .colours = FROST, .anchor = Anchor::Top, .steady = true};
    arc.turn = 0.5f;  // so that its steady end is at the attacker
    folder.sprites("ELEC_1", {"ELEC_1"}, bolt(arc));
    arc.frames = 5, arc.colours = VIOLET, arc.gain = 0.8f, arc.seed = 1;
    folder.sprites("ELEC_2", {"ELEC_2"}, bolt(arc));
    folder.sprites("ELEC_3", {"ELEC_3"}, arcs({.texels = 108, .frames = 4, .colours = FROST, .steady = true}));
    folder.sprites("HIT_1", {"HIT_1"}, star({.texels = 80, .frames = 8, .colours = GOLD}));
    folder.model("POWER_1", 100, facing_eye(flat_ring({.radius = 900, .colours = AZURE})));
    folder.model("LB65_1", 100, flare(500, VIOLET));
    folder.sound(387, hum_loop(45, 0.5) + rattle_loop(88, 0.5));
}

void vortex(EffectFolder& folder) {
    paint_air(folder.page("AIR_1"), VIOLET, 0.42f);
    folder.sprites("LB65_1", {"LB65_1"}, glow({.texels = 48, .frames = 9, .colours = VENOM, .gain = 0.7f}));
    folder.page("LB65_1").palette_row(1, MAGENTA);
    folder.page("LB65_1").palette_row(2, AZURE);
    add_comet(folder, VENOM, 0.45f);
    folder.sound(362, wilt(62, 1.4));
    folder.sound(379, wind_loop(66, 0.8) + alarm_loop(55, 0.8));
}

void rising_relief(EffectFolder& folder) {
    add_comet(folder, MAGENTA, 0.9f);
    folder.model("FLASH_1", 400, flare(450, BLOOD, 1.2f));
}

}  // namespace sample
