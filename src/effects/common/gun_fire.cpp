#include "effects/common/gun_fire.h"

#include "arena/actor.h"
#include "arena/screen.h"
#include "arena/tasks.h"
#include "effects/kit/chance.h"
#include "effects/kit/pen.h"
#include "effects/script_tasks.h"

namespace {

enum Entry { CASE, FLASH };
EffectFiles gun_files("MAGIC/MGUN", {glow_model("CASE.RSD"), glow_model("FLASH.RSD")});

void draw_light_under(Xyz muzzle) {
    constexpr int REACH = 1000, HEIGHT = -2;
    const Pen pen({.at = muzzle.on_floor(), .angles = {0, rand_below(1024), 0}},
                  {.texture = shared_sheet(1), .palette = 0x78C7});
    pen.quad({{-REACH, HEIGHT, -REACH}, FULL_TINT, 0, 192}, {{REACH, HEIGHT, -REACH}, FULL_TINT, 63, 192},
             {{-REACH, HEIGHT, REACH}, FULL_TINT, 0, 255}, {{REACH, HEIGHT, REACH}, FULL_TINT, 63, 255});
}

struct SpentCase {
    static constexpr int GRAVITY = 30, BOUNCES = 2;
    Xyz at, velocity;
    int facing = 0, bounces = 0;

    bool run(int) {
        eff_draw_model({.model = gun_files.model(CASE)}, {.at = at, .angles = {0, facing, 0}});
        at += velocity;
        velocity.y += GRAVITY;
        if (at.y < 0) return true;
        velocity = {(velocity.x >> 2) + rand_below(32) - 16, (-velocity.y >> 2) - rand_below(32),
                    (velocity.z >> 2) + rand_below(32) - 16};
        at.y = -at.y >> 2;
        eff_splash_spawn(at, 512, 1024);
        return ++bounces < BOUNCES;
    }
};

struct Gun {
    int row = 0, bone = 0, length = 0;
    int first_frame = 0, frames = 0;
    bool ejects_cases = true;

    bool run(int frame) const {
        if (frame >= first_frame + frames) return false;
        if (frame < first_frame || btl_frame_parity) return true;
        flash();
        if (ejects_cases) eject_case();
        return true;
    }

    void flash() const {
        const Xyz muzzle = {0, 0, -length};
        eff_draw_model({.model = gun_files.model(FLASH)},
                       {.at = muzzle, .angles = {-QUARTER_TURN, 0, 0}, .in = on_bone(row, bone)});
        draw_light_under(eff_world_point(on_bone(row, bone), muzzle));
    }

    void eject_case() const {
        const Xyz breech = eff_world_point(on_bone(row, bone)), angles = btl_actor(row).rotation;
        const Xyz toss = {-60 - rand_below(16), rand_below(32) - 150, 20 + rand_below(16)};
        eff_task_add_second(SpentCase{breech, eff_turned(toss, angles), angles.y});
        eff_splash_spawn(breech, 1024, 2048);
    }
};

// NO_PART there stands for the weapon itself.
void fire_from_weapon_bone(int which, int row, int first_frame, int frames) {
    const int bone = int8_t(btl_actor_special_part(row, SPECIAL_WEAPON_A + which));
    eff_mgun_fire(row, bone, btl_actor(row).weapon_offsets[which], first_frame, frames);
}

}  // namespace

void eff_mgun_fire(int row, int bone, int length, int first_frame, int frames) {
    eff_files_load(gun_files);
    eff_task_add_second(Gun{row, bone, length, first_frame, frames & ~MGUN_NO_CASE, !(frames & MGUN_NO_CASE)});
}

void eff_mgun_fire_bone_a(int row, int first_frame, int frames) { fire_from_weapon_bone(0, row, first_frame, frames); }
void eff_mgun_fire_bone_b(int row, int first_frame, int frames) { fire_from_weapon_bone(1, row, first_frame, frames); }

void eff_mgun_fire_both(int row, int first_frame, int frames) {
    eff_mgun_fire_bone_a(row, first_frame, frames);
    eff_mgun_fire_bone_b(row, first_frame, frames);
}
