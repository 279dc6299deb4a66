#include "battle/show/deaths.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/sounds.h"
#include "arena/tasks.h"
#include "battle/script/timed_tasks.h"
#include "effects/status_looks.h"
#include "sound/sound.h"
#include "state/battle_display.h"

namespace {

constexpr int DEATH_CHANNEL = 3;
constexpr int FADE_SOUND = 22, RUMBLE_SOUND = 448;
constexpr float SPIN_DEGREES = 22.5f;
constexpr PsxColor RED = {248, 0, 0}, GREY = {128, 128, 128};

// A frame of each death.

void fade(BattleActor& actor, int) {
    actor.fade_level += 128;
    if (actor.tint.r != 0) actor.tint.r -= 16;
}

ActorPoseOffset& pose_offset_of(BattleActor& actor) {
    if (!actor.pose_offset) actor.pose_offset = ActorPoseOffset{};
    return *actor.pose_offset;
}

void spin_and_rise(BattleActor& actor, int frame) {
    constexpr float RISE[] = {-100, -110, -120, -130, -130, -140, -140, -140, -150, -150, -150, -160, -160, -160};
    fade(actor, frame);
    auto& [degrees, height] = pose_offset_of(actor);
    height += RISE[frame];
    degrees = {degrees.x + SPIN_DEGREES, degrees.y + SPIN_DEGREES, degrees.z + SPIN_DEGREES};
}

void squash(BattleActor& actor, int frame) {
    fade(actor, frame);
    PsxVector& scale = actor.axis_scale;
    scale = {scale.x + 256, scale.y - 256, scale.z + 256};
}

void turn(BattleActor& actor, int frame) {
    fade(actor, frame);
    pose_offset_of(actor).degrees.y += SPIN_DEGREES;
}

void fade_flat(BattleActor& actor, const PsxVector& scale) {
    actor.fade_level += 128;
    for (uint8_t* channel : {&actor.tint.r, &actor.tint.g, &actor.tint.b}) *channel -= 8;
    actor.axis_scale = scale;
}

void turn_flat(BattleActor& actor, int) {
    fade_flat(actor, {0, PSX_ONE, PSX_ONE});
    actor.rotation.y += 256;
}

void rise_flat(BattleActor& actor, int) {
    fade_flat(actor, {PSX_ONE, PSX_ONE, 0});
    actor.position.y -= 128;
}

void fade_slowly(BattleActor& actor, int) {
    actor.fade_level += 32;
    actor.tint.r -= 4;
}

struct DeathLook {
    void (*step)(BattleActor&, int frame);
    int frames = 14;
    PsxColor tint = RED;
    int fade_level = PSX_ONE / 2;
    EffectTaskPool* pool = &eff_main_pool;
    bool keeps_pose = false;
    bool stiff = false;   // its idle animation stands still
    bool shakes = false;  // and rumbles
};

constexpr DeathLook PLAIN_FADE = {fade}, SQUASH = {squash};
constexpr DeathLook SPINNING_RISE = {.step = spin_and_rise, .pool = &eff_small_pool};
constexpr DeathLook TURNING_FADE = {.step = turn, .stiff = true};
constexpr DeathLook TURNING_FLAT = {.step = turn_flat, .frames = 16, .tint = GREY, .fade_level = 0, .keeps_pose = true};
constexpr DeathLook RISING_FLAT = {.step = rise_flat, .frames = 16, .tint = GREY, .fade_level = 0, .keeps_pose = true};
constexpr DeathLook LONG_FADE = {.step = fade_slowly, .frames = 63, .tint = {255, 0, 0}, .shakes = true};

constexpr std::pair<int, DeathLook> DEATH_OF_TYPE[] = {
    {0, PLAIN_FADE},
    {1, SPINNING_RISE},
    {2, SQUASH},
    {3, TURNING_FADE},
    {DEATH_WHITTLED, TURNING_FLAT},
    {DEATH_REAPED, RISING_FLAT},
    {10, SPINNING_RISE},
    {FIRST_BOSS_DEATH, LONG_FADE},
    {FIRST_BOSS_DEATH + 1, LONG_FADE},
};

struct Shudder {
    static constexpr int FRAMES = 64, SECOND_FLASH = 6, REACH = 64;
    int row = 0, z = 0;

    bool run(int frame) {
        if (frame == FRAMES) return false;
        if (frame == 0 || frame == SECOND_FLASH) bas_white_flash();
        btl_actor(row).position.z = int16_t(z + (frame % 2 ? REACH : -REACH));
        return true;
    }
};

struct Death {
    int row = 0;
    DeathLook look;
    bool with_sound = false;

    bool run(int frame) {
        BattleActor& actor = btl_actor(row);
        if (frame == 0) begin(actor);
        if (frame < look.frames)
            look.step(actor, frame);
        else
            finish(actor);
        return frame < look.frames;
    }

    void begin(BattleActor& actor) const {
        if (with_sound)
            snd_command(SOUND_EFFECT_CHANNEL + DEATH_CHANNEL - 1, btl_actor_pan(row),
                        look.shakes ? RUMBLE_SOUND : FADE_SOUND);
        // What the last hit has changed is shown first. A frame later it would take these colours off again.
        if (actor.requests.update_look) eff_actor_status_look_update(row);
        actor.flags.tint_pulses = false;
        actor.tint = look.tint;
        actor.fade_level = look.fade_level;
        btl_actor_hide(row);
        if (look.stiff) actor.look.speed = IdleSpeed::Frozen;
        if (look.shakes) eff_task_add_second(Shudder{row, actor.position.z});
    }

    void finish(BattleActor& actor) const {
        btl_actor_anim_finish(row);
        if (look.stiff) actor.look.speed = IdleSpeed::Normal;
        if (look.shakes) {
            actor.tint.r = 0;
            actor.fade_level = PSX_ONE;
        }
        if (!look.keeps_pose) btl_actor_pose_reset(row);
    }
};

std::array<TaskHandle<>, BATTLE_ROWS> last_deaths;

void bas_scale_reset(int row) {
    btl_actor(row).axis_scale = {PSX_ONE, PSX_ONE, PSX_ONE};
    btl_actor(row).flags.axis_scaled = true;
}

void add_death(const Death& death) {
    if (row_is_valid(death.row)) last_deaths[death.row] = eff_task_add_essential(death, *death.look.pool);
}

}  // namespace

void bas_death_effect_start(int row, int type, bool with_sound) {
    bas_scale_reset(row);
    for (const auto& [its_type, look] : DEATH_OF_TYPE)
        if (its_type == type) add_death({row, look, with_sound});
}

void bas_death_effect_own(int row) {
    if (row_is_valid(row)) bas_death_effect_start(row, btl_displays[row].death_type, true);
}

void bas_death_if_down(int row) {
    if (btl_ko_by_flag ? btl_actor(row).script.knocked_out : row_in(btl_ko_mask, row)) bas_death_effect_own(row);
}

void bas_death_fade(int row) {
    bas_scale_reset(row);
    Death death = {row, SPINNING_RISE, true};
    death.look.tint = {};
    add_death(death);
}

bool btl_deaths_running() {
    return std::ranges::any_of(last_deaths, [](const TaskHandle<>& death) { return bool(death); });
}
