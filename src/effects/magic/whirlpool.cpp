// A whirlpool opens in the floor among the targets, motes stream into it, and it swallows those whom the spell fells.
// It posts no hit.
#include "arena/action.h"
#include "effects/kit/vortex.h"

enum { FOAM, WATER, SWIRL };
EffectFiles whirlpool_files("MAGIC/ENGULF",
                            {sprites("FOAM.TIM", "FOAM.SPT"), solid_sprites("WATER.TIM", "WATER.SPT").two_sided(),
                             glow_model("SWIRL.RSD", 100)});

void eff_magic26_start(const Cast& cast) {
    EffectFiles& files = whirlpool_files;
    eff_vortex({files.sprite(WATER), files.sprite(FOAM), files.model(SWIRL), files.texture(FOAM)}, cast.targets,
               cast.targets & btl_ko_mask);
    eff_sound_play(79);
}
