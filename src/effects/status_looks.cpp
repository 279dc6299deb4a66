#include "effects/status_looks.h"

#include "arena/actor.h"
#include "arena/screen.h"
#include "effects/actor_tasks.h"

namespace {

constexpr int TINT_LEVEL = 2048;
constexpr int PULSE_FRAMES = 32, PULSE_STEP = 128;
constexpr int MUDDLED_SPIN = 256;

struct TintPreset {
    Statuses status;
    PsxColor colour;
};

// The first that applies is shown. One that ends by itself needs a `has_look` in battle/rules/status_timers.cpp, or the
// tint stays.
constexpr TintPreset EFF_TINT_PRESETS[] = {
    {STATUS_HARDENING, {143, 143, 143}}, {STATUS_STONE, {143, 143, 143}},   {STATUS_VENOM, {0, 255, 0}},
    {STATUS_FRENZY, {255, 0, 0}},        {STATUS_UNTOUCHED, {255, 255, 0}}, {STATUS_DAZZLED, {0, 0, 0}},
    {STATUS_MENDING, {240, 96, 20}},     {STATUS_COAXED, {0, 255, 255}},
};

const TintPreset* eff_actor_tint_preset(Statuses statuses) {
    for (const TintPreset& preset : EFF_TINT_PRESETS)
        if (statuses & preset.status) return &preset;
    return nullptr;
}

void eff_actor_tint_apply(const TintPreset* preset, BattleActor& actor) {
    actor.flags.tint_pulses = preset != nullptr;
    actor.fade_level = preset ? TINT_LEVEL : 0;
    actor.tint = preset ? preset->colour : PsxColor{};
    actor.look.pulse = 0;
}

IdleSpeed speed_of(Statuses statuses) {
    if (statuses & (STATUS_STONE | STATUS_HALTED | STATUS_NUMB)) return IdleSpeed::Frozen;
    if (statuses & STATUS_SLUGGISH) return IdleSpeed::Half;
    return statuses & STATUS_QUICK ? IdleSpeed::Double : IdleSpeed::Normal;
}

void turn_idle_actor(BattleActor& actor) {
    if (actor.script.index != actor.script.idle_index) return;
    if (actor.look.statuses & STATUS_MUDDLED && btl_effects_run)
        actor.rotation.y = int16_t(actor.rotation.y + MUDDLED_SPIN);
    if (actor.look.statuses & STATUS_COAXED) actor.rotation.y = actor.home_facing == 0 ? HALF_TURN : 0;
}

void pulse(BattleActor& actor) {
    actor.fade_level += actor.look.pulse < PULSE_FRAMES / 2 ? PULSE_STEP : -PULSE_STEP;
    actor.look.pulse = (actor.look.pulse + PULSE_FRAMES - 1) % PULSE_FRAMES;
}

}  // namespace

void eff_actor_status_look_update(int row) {
    BattleActor& actor = btl_actor(row);
    if (actor.requests.update_look) {
        eff_actor_transform_update(row);
        eff_actor_small_update(row);
        eff_actor_tint_apply(eff_actor_tint_preset(actor.look.statuses), actor);
        actor.requests.update_look = false;
    }
    if (actor.look.frozen) return;
    actor.look.speed = speed_of(actor.look.statuses);
    if (actor.look.statuses & STATUS_STONE) return;
    turn_idle_actor(actor);
    if (actor.flags.tint_pulses && btl_effects_run) pulse(actor);
}
