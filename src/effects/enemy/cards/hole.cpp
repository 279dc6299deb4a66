// The card that opens a hole among all the targets. It swallows the members that it has caught, and the enemies that it
// fells. The others take their hit.
#include "arena/action.h"
#include "effects/enemy/cards/card.h"
#include "effects/kit/kit.h"
#include "effects/kit/vortex.h"

enum { RIM = CARD + 1, DISC, RING, MOTES };
EffectFiles hole_card_files("special/heart2", {mixed_model("CARD1.RSD"), sprites("RIM.TIM", "RIM.SPT"),
                                               solid_sprites("HOLE.TIM", "HOLE.SPT").two_sided(),
                                               glow_model("SWIRL.RSD", 100), picture("heart22.TIM")});

namespace {

EffectFiles& files = hole_card_files;

constexpr int HOLE_RADIUS = 560;

void open_hole(const Cast& cast, int row) {
    const RowMask swallowed = cast.targets & (btl_ko_mask | (btl_connected_mask & MEMBER_ROWS));
    const int radius = eff_capped_size(row, 224, 1900);
    eff_vortex({.disc = files.sprite(DISC),
                .rim = files.sprite(RIM),
                .swirl = files.model(RING),
                .motes = files.texture(MOTES),
                .scale = radius * PSX_ONE / HOLE_RADIUS,
                .reach = radius * 5000 / 1295,
                .mote_frames = 32},
               cast.targets, swallowed);
    eff_after(VORTEX_SWALLOWS_AT, [=] { eff_hit_all(cast.targets & ~swallowed); });
    // A member leaves the fight only when the action is over, and would stand there whole again until then.
    eff_after(VORTEX_HAS_SWALLOWED_AT, [=] {
        for (int member : RowsOf{swallowed & MEMBER_ROWS}) btl_actor(member).flags.hidden = true;
    });
    eff_sound_play(79, eff_sound_pan_targets(cast.targets));
}

}  // namespace

void eff_enemy52_start(const Cast& cast) { eff_card_begin(cast, files, CardFades::ByItself, open_hole); }
