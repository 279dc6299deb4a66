// The cards' beginning, and their short impacts: a mark, sparkles, a quake, a creature, a die and a dial.
#include "effects/enemy/cards/card.h"

#include "effects/common/hit_marks.h"
#include "effects/kit/apparitions.h"
#include "effects/kit/cards.h"
#include "effects/kit/kit.h"

enum { QUAKE = FADING_CARD + 1 };
enum { DIE = CARD + 1, FADING_DIE };
enum { NEEDLE = CARD + 1, NEEDLE_TRAIL, SIGN, RING };

EffectFiles mark_card_files("SPECIAL/SPADE1", {mixed_model("card1.rsd")});
EffectFiles green_card_files("special/heart1", {solid_model("CARD1.RSD"), glow_model("CARD1.RSD")});
EffectFiles blue_card_files("SPECIAL/SPADE2", {mixed_model("card1.rsd")});
EffectFiles quake_card_files("SPECIAL/club1",
                             {solid_model("CARD1.RSD"), glow_model("CARD1.RSD"), solid_model("QUEIK.RSD")});
EffectFiles creature_card_files("special/joker1", {solid_model("CARD1.RSD"), glow_model("CARD1.RSD")});
EffectFiles dice_card_files("SPECIAL/DIA2",
                            {mixed_model("CARD1.RSD"), solid_model("SAILESS.RSD"), glow_model("SAILESS.RSD")});
EffectFiles sign_card_files("special/joker2",
                            {mixed_model("CARD1.RSD"), solid_model("HARI_1.RSD", 100).two_sided(),
                             glow_model("HARI_1.RSD", 100).two_sided(), solid_model("STOP_1.RSD", 100).two_sided(),
                             glow_model("STOP_2.RSD", 100).two_sided()});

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
    eff_raise_spike(quake_card_files.model(QUAKE), row);
    eff_sound_play(71, eff_sound_pan_targets(cast.targets));
}

// These three impacts hold the action open for a frame longer than their like among the spells.
void outlast(int frames) {
    eff_after(frames, [] {});
}

void call_creature(const Cast&, int row) {
    eff_perch_creature(row, row_bit(row));
    outlast(PERCH_FRAMES);
}

void roll_die(const Cast& cast, int row) {
    eff_press_seal(dice_card_files.model(DIE), dice_card_files.model(FADING_DIE), row);
    outlast(SEAL_FRAMES);
    eff_sound_play(84, eff_sound_pan_targets(cast.targets));
}

void show_dial(const Cast& cast, int row) {
    EffectFiles& files = sign_card_files;
    eff_stop_clock({.face = files.model(SIGN),
                    .ring = files.model(RING),
                    .hand = files.model(NEEDLE),
                    .afterimage = files.model(NEEDLE_TRAIL),
                    .afterimages_shrink_too = true},
                   row);
    outlast(CLOCK_FRAMES);
    eff_sound_play(87, eff_sound_pan_targets(cast.targets));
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
void eff_enemy55_start(const Cast& cast) { eff_card_begin(cast, sign_card_files, CardFades::ByItself, show_dial); }
