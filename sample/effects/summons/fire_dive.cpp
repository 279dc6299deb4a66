// The salamander and its show.
#include "sample/effects/summons/bodies.h"
#include "sample/effects/summons/flames.h"
#include "sample/effects/summons/frames.h"

namespace sample {
namespace {

using namespace sfx;

// A dragon without wings, as its `wing` is 0. Its poses are summed from turns for both sides and
// turns for the middle line, and performing then plays them.
BattleModel salamander() {
    Figure figure = dragon_figure({.height = 1550,
                                   .girth = 1.5f,
                                   .wing = 0,
                                   .hide = rgb(0x403048),
                                   .belly = rgb(0xF88820),
                                   .webs = rgb(0xF04818),
                                   .horns = rgb(0xFFC838),
                                   .eyes = rgb(0xFFF870)});
    // Its smoke comes from 150 below this.
    add_mark(figure, "snout", "head", limb_of(figure, "jaw").tip + Point3{0, -170, 0});
    // The mark has to exist by now, and its place was taken from the jaw's tip by name.
    number_parts(figure, {{"snout", 5}});

    // The lift of -150 sinks the body as the legs fold, and it remains part of the sum when the
    // act adds a leap: 600 more gives 450.
    const Pose curled = paired({{"leg", {-50, 0, 0}}, {"leg_low", {70, 0, 0}}, {"arm", {20, 20, 0}}}) +
                        Pose{{{"body", {40, 0, 0}}, {"neck0", {25, 0, 0}}}, -150};
    const Pose roaring = paired({{"arm", {-50, -40, -40}}, {"leg", {0, 0, -15}}}) +
                         Pose{{{"body", {-8, 0, 0}}, {"head", {-28, 0, 0}}, {"jaw", {38, 0, 0}}}, 350};
    const Pose glaring = {.turns = {{"jaw", {12, 0, 0}}, {"head", {0, 12, 0}}}, .lift = 50, .shift = {-100, 0, -40}};
    // The tilt of 78 pitches the whole body forward, and the head's -70 takes nearly all of it
    // back, so it looks only about 8 degrees down from its usual line.
    const Pose diving = paired({{"leg", {45, 0, 0}}, {"arm", {-100, 0, 0}}}) +
                        Pose{.turns = {{"head", {-70, 0, 0}}, {"jaw", {30, 0, 0}}, {"tail0", {-55, 0, 0}}},
                             .lift = 950,
                             .shift = {0, 0, 900},
                             .tilt = {78, 0, 0}};
    // It crouches, springs up to 450, and roars at 350 from frame 50 to 80. After the glare it
    // leaps to 500 at frame 156 and has only five frames to stretch into the dive.
    const Act act = {{22, curled},   {42, curled + Pose{.lift = 600}},  {50, roaring}, {80, roaring}, {100, glaring},
                     {143, glaring}, {156, curled + Pose{.lift = 650}}, {161, diving}};
    // The first frame played is 15, so it stays curled until the key at 22.
    return performing(figure, 14, 183, [&](int frame) {
        // The jaw trembles by up to 5 degrees either way on top of the act, also during the holds.
        return pose_at(act, frame) + winding("tail", 5, {0, 14, 0}, frame, 24) +
               Pose{{{"jaw", {5 * swing(frame, 14), 0, 0}}}};
    });
}

// Dark plates with glowing cracks, molten towards the top, which is the crater's middle.
Art crust() {
    constexpr ColourRamp LAVA = {{0x201414, 0x58382C, 0xE04808, 0xFFD860}};
    return {{.texels = 256, .height = 128, .colours = LAVA, .to_the_edge = true}, [](const Texel& t) {
                // `across` runs from 0 to 16 over the picture's width, and noise gets that same 16
                // as its period, so the left and right edges join. The finer noise below does so
                // with 64. A vein is where the noise passes 0.5.
                const float across = 8 * (t.x + 1), vein = noise(across, 3 * t.y + 9, 16) - 0.5f;
                // The cracks' share falls from 0.75 at the top, where t.y is -1, to 0.25 at the
                // bottom. The last term melts the plates together over the top strip above -0.65.
                return 0.08f + 0.25f * noise(4 * across, 14 * t.y + 20, 64) +
                       falloff(vein, 0.06f) * (0.5f - 0.25f * t.y) + 0.6f * ramp(-0.65f, -1, t.y);
            }};
}

}  // namespace

void salamander_creature(EffectFolder& folder) { folder.creature("SALAMAND", salamander()); }

// Fills the pages, models, sprites and sounds of the show. The salamander is stored by a function
// of its own.
void fire_dive(EffectFolder& folder) {
    folder.page("GRAUND").paint({0, 0}, crust());
    folder.page("FLAME_1").paint({0, 0}, streaks({.texels = 128, .colours = FIRE, .gain = 0.85f}));
    folder.model("CIRCLE", 75, flat_ring({.radius = 3500, .inner = 2600, .colours = FIRE, .gain = 0.7f}));
    folder.model("FLAME_2", 75, tongues({.count = 9, .height = 1200}, [](float up) { return 330 + 200 * up; }));
    // The radius swells from 120 at the foot to 600 a little above the middle, and closes to about
    // 235 at the tip, like a bulb. The shape is then set 700 lower.
    folder.model("FLAME_1", 100,
                 moved(tongues({.count = 8, .height = 1600, .width = 1, .twist = 0.3f, .colours = EMBER, .gain = 0.5f},
                               [](float up) { return 120 + 480 * std::sin(2.9f * up); }),
                       {0, 700, 0}));
    folder.model("EXP_2", 200,
                 tongues({.count = 18, .height = 3500, .gain = 0.4f}, [](float up) { return 6000 + 2500 * up; }));
    folder.model("RING_1", 500,
                 facing_eye(lathe({{9500, -3000, 0}, {8200, -600, 0.6f}, {6800, 0, 0}}, {.colours = FIRE})));
    const Art sheet = flame({.texels = 80, .height = 120, .frames = 9, .colours = FIRE, .anchor = Anchor::Foot});
    // The nine frames are split over two pages: five names take frames 0 to 4, and the next four
    // begin at 5. If a name is added to the first list, that 5 must change with it.
    add_single_frames(folder, {"FLAME_A", "FLAME_B", "FLAME_C", "FLAME_D", "FLAME_E"}, "SHEETS_1", sheet);
    add_single_frames(folder, {"FLAME_F", "FLAME_G", "FLAME_H", "FLAME_I"}, "SHEETS_2", sheet, 5);
    folder.sprites("SMOKE_1", {"SMOKE"}, smoke({.texels = 64, .frames = 16, .colours = DUST, .gain = 0.5f}));

    // This boom and the next crackle have the same delay, so they sound together if they are
    // started together.
    folder.sound(429, later(0.7, boom(44, 1.2)));
    folder.sound(430, later(0.7, crackle(60, 2.5)));
    folder.sound(431, roar(44, 2));
    folder.sound(432, boom(50, 1.5) + crackle(64, 3));
    folder.sound(434, later(1.4, hiss(60, 1.8)));
    folder.sound(435, roar(34, 1.4));
    folder.sound(436, later(3.3, rise(55, 1.2)));
    folder.sound(438, later(1.3, crackle(58, 1.6)));
    folder.sound(439, later(2.3, boom(38, 1)));
}

}  // namespace sample
