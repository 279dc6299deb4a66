// The cards' beginning, and their short impacts: a mark, sparkles, a quake, a creature and a die.
#include "effects/enemy/cards/card.h"

#include "effects/common/hit_marks.h"
#include "effects/creature.h"
#include "effects/kit/cards.h"
#include "effects/kit/kit.h"

enum { QUAKE = FADING_CARD + 1 };
enum { DIE = CARD + 1, FADING_DIE };

EffectFiles mark_card_files("SPECIAL/SPADE1", {mixed_model("card1.rsd")});
EffectFiles green_card_files("special/heart1", {solid_model("CARD1.RSD"), glow_model("CARD1.RSD")});
EffectFiles blue_card_files("SPECIAL/SPADE2", {mixed_model("card1.rsd")});
EffectFiles quake_card_files("SPECIAL/club1",
                             {solid_model("CARD1.RSD"), glow_model("CARD1.RSD"), solid_model("QUEIK.RSD")});
EffectFiles creature_card_files("special/joker1", {solid_model("CARD1.RSD"), glow_model("CARD1.RSD")});
EffectFiles dice_card_files("SPECIAL/DIA2",
                            {mixed_model("CARD1.RSD"), solid_model("SAILESS.RSD"), glow_model("SAILESS.RSD")});

// The sparkles are those of two potions.
EffectStart eff_item00_start, eff_item02_start;

namespace {

void cut(const Cast& cast, int row) {
    constexpr int MARK = 21;
    const bool looks_along_z = (eff_facing(cast.attacker) + QUARTER_TURN) & HALF_TURN;
    eff_hitmark_show(row, looks_along_z ? MARK | HITMARK_MIRROR : MARK);
    eff_sound_play(227, eff_hit_point(row));
    eff_timeline(7, [=](Frame frame) {
        if (frame.at(1)) eff_hit_post(row);
    });
}

template <EffectStart& glitter>
void sparkle(const Cast& cast, int row) {
    glitter({row_bit(row), cast.attacker});
}

void quake(const Cast& cast, int row) {
    constexpr int RADIUS = 600;
    const int scale = eff_capped_size(row, 224, 1900) * PSX_ONE / RADIUS;
    eff_task_add(Prop{.look = quake_card_files.model(QUAKE),
                      .at = eff_hit_point(row).on_floor(),
                      .life = 23,
                      .scale = {{0, 0}, {8, scale}, {14, scale}, {22, 0}}});
    eff_after(14, [=] { eff_hit_post(row); });
    eff_sound_play(71, eff_sound_pan_targets(cast.targets));
}

void call_creature(const Cast&, int row) {
    eff_timeline(51, [=, top = eff_top_point(row), facing = eff_facing(row)](Frame frame) {
        if (frame.at(1)) eff_creature_show(top, facing);
        if (frame.at(17)) eff_sound_play(420, top);
        if (frame.at(32)) eff_creature_hide();
        if (frame.at(36)) eff_hit_post(row);
    });
}

// It rolls once as it grows in front of the target, and fades as it closes in.
void roll_die(const Cast& cast, int row) {
    const int distance = eff_capped_size(row, 224, 1900), growth = std::min(distance, 1266) * PSX_ONE / 2000;
    eff_timeline(29, [=, heart = eff_hit_point(row), facing = eff_facing(row)](Frame frame) {
        const int rolled = std::min<int>(frame, 8), closed = std::max(frame - 12, 0) * (distance / 16);
        eff_draw_model({dice_card_files.model(frame < 12 ? DIE : FADING_DIE), Brightness{dimming(12, 16)(frame)}},
                       {.at = heart - eff_on_ring(facing, distance - closed),
                        .angles = {0, facing, 512 * rolled},
                        .scale = growth * rolled});
        if (frame.at(20)) eff_hit_post(row);
    });
    eff_sound_play(84, eff_sound_pan_targets(cast.targets));
}

}  // namespace

void eff_card_begin(const Cast& cast, EffectFiles& files, CardFades fades, CardImpact* impact) {
    const int row = cast.first_target();
    const ModelLook fading = fades == CardFades::AsItsCopy ? files.model(FADING_CARD) : ModelLook{};
    eff_card_director_task({files.model(CARD), fading, cast.attacker, row});
    if (row != NO_ACTOR) eff_after(CARD_IMPACT_FRAME, [=] { impact(cast, row); });
}

void eff_enemy46_start(const Cast& cast) { eff_card_begin(cast, mark_card_files, CardFades::ByItself, cut); }
void eff_enemy47_start(const Cast& cast) {
    eff_card_begin(cast, green_card_files, CardFades::AsItsCopy, sparkle<eff_item00_start>);
}
void eff_enemy48_start(const Cast& cast) { eff_card_begin(cast, quake_card_files, CardFades::AsItsCopy, quake); }
void eff_enemy50_start(const Cast& cast) {
    eff_card_begin(cast, creature_card_files, CardFades::AsItsCopy, call_creature);
}
void eff_enemy51_start(const Cast& cast) {
    eff_card_begin(cast, blue_card_files, CardFades::ByItself, sparkle<eff_item02_start>);
}
void eff_enemy54_start(const Cast& cast) { eff_card_begin(cast, dice_card_files, CardFades::ByItself, roll_die); }
