// What a battle keeps loaded, and the sounds of the programs that have no folder.
#include "sample/effects/folder.h"
#include "sample/effects/sheets.h"

namespace sample {

using namespace sfx;

void hit_marks(EffectFolder& folder) {
    for (int mark = 0; const SpriteFrames& frames : hit_mark_tables())
        folder.sprites("MARK" + std::to_string(mark++), frames);
}

void barrier_flash(EffectFolder& folder) {
    const auto quarter = [](const ColourRamp& colours, int sides) {
        return shell({.radius = 680, .height = 460, .colours = colours, .gain = 0.85f, .sweep = 0.25f, .sides = sides});
    };
    folder.model("BARRIER", 50, quarter(CYAN, 2));
    folder.model("MBARRIER", 50, quarter(VIOLET, 6));
    folder.model("REFLECT", 25, stretched(quarter(LEAF, 1), {1, 1.3f, 1}));
}

// The glows grow to between 3.5 and 5.6 times their width here, and the column to 6 times its height.
void casting_glow(EffectFolder& folder) {
    const auto quarter = [](float radius, float height, float top, const ColourRamp& colours) {
        return column(
            {.radius = radius, .height = height, .inner = top, .colours = colours, .gain = 0.8f, .sweep = 0.25f});
    };
    folder.model("COLUMN", 25, quarter(130, 260, 150, FIRE));
    folder.model("RIPPLE", 25, quarter(240, 380, 300, LEAF));
    folder.model("INRUSH", 25, quarter(240, 380, 200, AZURE));
    folder.sprites("SPARKLE", {{piece(CASTING_SPARKLE)}});
}

void gun_fire(EffectFolder& folder) {
    folder.model("CASE", 25, turned(disc({.radius = 14, .height = 60, .colours = GOLD, .sides = 5}), {0, 0, 90}));
    // The flash is laid along the barrel: down here is away from the muzzle.
    const Form burst = stretched(glow_ball({.radius = 260, .colours = FIRE}), {1, 1.4f, 1});
    folder.model("FLASH", 25, moved(burst, {0, 200, 0}) + glow_ball({.radius = 200, .colours = GOLD}));
}

void built_in_sounds(EffectFolder& folder) {
    folder.sound(6, sparkle(76, 1.5));  // the glitters; 7 is also a step in mud, and so in content/sound
    folder.sound(8, sparkle(81, 1.9) + warble(57, 1.9));
    folder.sound(31, wilt(84, 1.2) + later(0.6, sparkle(84, 1.2)));
    folder.sound(69, sparkle(72, 2.2) + later(0.4, sparkle(84, 1.8)) + warble(60, 2.2));
    folder.sound(91, splash(84, 1.5) + sparkle(74, 1.5));
    folder.sound(92, whoosh(84, 1.1) + sparkle(86, 1.1));
    folder.sound(358, wilt(76, 1.8));
    folder.sound(382, sparkle(83, 1.4) + whoosh(90, 1.4));
    folder.sound(139, zap(84, 0.4) + crackle(96, 1.3));              // the burst of sparks
    folder.sound(286, wilt(91, 2.4));                                // falling glitter
    folder.sound(93, warble(50, 2.2) + later(2, shatter(88, 1.6)));  // the screen ripples and breaks
    folder.sound(163, whoosh(76, 3) + rise(60, 3));                  // the rainbow rings
    folder.sound(611, thud(62, 0.18));                               // the creatures' steps
    folder.sound(204, thud(40, 0.35));
    folder.sound(454, whoosh(86, 0.2) + later(0.12, clang(78, 0.7)));  // the strider's blow
    folder.sound(469, whoosh(80, 0.6));                                // a card rises, floats, is thrown and strikes
    folder.sound(470, warble(72, 2.4));
    folder.sound(471, whoosh(88, 0.5));
    folder.sound(472, sfx::slash(84, 0.3));
}

}  // namespace sample
