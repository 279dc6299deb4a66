#include "effects/limits/seven_strikes/seven_strikes.h"

EffectFiles seven_strikes_files("limit2/saren1",
                                {sprites("hit_1.tim", "hit_1.spt"), sprites("hit_2.tim", "hit_2.spt"),
                                 sprites("water_2.tim", "water_2.spt"), glow_model("exp_1.rsd", 100),
                                 glow_model("hit_3.rsd", 100), glow_model("vrm_1.rsd", 100),
                                 glow_model("ring_2.rsd", 100), glow_model("sonic_1.rsd", 100),
                                 glow_model("water_1.rsd"), glow_model("water_2.rsd"), glow_model("EXP_2.RSD", 100),
                                 glow_model("EXP_3.RSD", 50), solid_model("ROCK_1.RSD", 50), solid_model("ROCK_2.RSD"),
                                 solid_model("ROCK_3.RSD", 50)});

// It only has the files loaded in good time: every stage is whole without it.
void eff_limit21_start(const Cast&) {}

// The cast's id is the stage, from 0. Whatever the mask, only its lowest row is struck.
void eff_limit21_stage_dispatch(const Cast& cast) {
    using namespace seven_strikes;
    constexpr Stage* STAGES[] = {quick_hands, cartwheel, low_sweep, throw_down, wellspring, dive, eruption};
    if (cast.first_target() != NO_ACTOR) entry_or_first(std::span(STAGES), cast.id)(cast.attacker, cast.first_target());
}
