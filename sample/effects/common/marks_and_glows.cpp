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

}  // namespace sample
