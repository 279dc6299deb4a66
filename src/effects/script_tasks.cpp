/*
 * Hands small tasks to the effect task runner: puffs of dust, hits dealt one after the other, and
 * a gradual change of an actor's scale. Each task is a struct whose run() gets its frame number
 * and returns false when it is done; the start functions fill it in and add it. The kicked-up dust
 * and the delayed splash draw nothing themselves but start Dust tasks. Hits and the resize are
 * added as essential tasks, the dust as second ones.
 */
#include "effects/script_tasks.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/tasks.h"
#include "effects/common/hit_marks.h"
#include "effects/draw.h"
#include "effects/events.h"

namespace {

constexpr SpriteLook DUST = strip(shared_sheet(1), {.y = -32, .v = 160, .palette = 0x7987});
constexpr int DUST_FRAMES = 8, KICKS = 4;

struct Dust {
    Xyz at;
    int width = 0, height = 0;
    bool swells = false;  // to twice its size

    bool run(int frame) const {
        const int growth = swells ? frame : 0;
        // In its last frame, 7, a swelling puff of width 4096 is drawn 7680 wide, not quite the
        // double.
        const Scale scale = {width + width * growth / 8, height + height * growth / 8, PSX_ONE};
        eff_draw_sprite({.look = DUST, .frame = frame}, eff_point_matrix(at, scale, -width / 16));
        return frame + 1 < DUST_FRAMES;
    }
};

struct KickedUpDust {
    int row = 0, size = 0;

    bool run(int frame) const {
        // Even frames take one foot, odd frames the other; a body without that part skips its
        // puff.
        const int part = btl_actor_special_part(row, frame % 2 ? SPECIAL_FOOT_B : SPECIAL_FOOT_A);
        if (part != NO_PART)
            eff_task_add_second(Dust{Xyz(eff_actor_part_position(row, part)).on_floor(), size, size, true});
        return frame + 1 < KICKS;
    }
};

struct DelayedSplash {
    int row = 0;
    Xyz offset;
    int delay = 0, width = 0, height = 0;

    bool run(int frame) const {
        if (frame < delay) return true;
        // Read when the delay is over, so the splash follows an actor that has moved or turned
        // since the start.
        const BattleActor& actor = btl_actor(row);
        eff_splash_spawn(Xyz(actor.position) + eff_turned(offset, actor.rotation), width, height);
        return false;
    }
};

struct Beat {
    int first_frame = 0, interval = 1;
    bool falls_on(int frame) const {
        // With first_frame 3 and interval 5 it falls on 3, 8 and 13. An interval of 0 counts as 1,
        // as the remainder would otherwise divide by zero.
        return frame >= first_frame && (frame - first_frame) % std::max(interval, 1) == 0;
    }
};

struct HitsOverTime {
    Beat beat;
    RowsOf rows;

    // `rows` must point at a row from the start, since it is read before it is compared with the
    // end.
    bool run(int frame) {
        if (!beat.falls_on(frame)) return true;
        eff_event_post({.kind = EFF_EVENT_HIT, .row = *rows});
        ++rows;
        return rows != rows.end();
    }
};

struct ListedHitsOverTime {
    Beat beat;
    int index = 0;

    bool run(int frame) {
        // Off the beat the task just goes on. On it, the task ends if the hit reports false or the
        // list has no further entry.
        return !beat.falls_on(frame) || (eff_hit_listed(index) && ++index < std::ssize(btl_hit_results));
    }
};

struct Resize {
    int row = 0, step = 0, frames = 1;

    bool run(int frame) const {
        // The step is added in frames 0 to frames - 1; one more frame then lets the script go on.
        if (frame < frames)
            btl_actor(row).scale += step;
        else
            btl_actor(row).script.finished = true;
        return frame < frames;
    }
};

}  // namespace

void eff_weapon_flash_start(int row) { eff_task_add_second(KickedUpDust{row, btl_actor(row).scale}); }

void eff_splash_spawn(Xyz point, int width, int height) { eff_task_add_second(Dust{point, width, height}); }

void eff_actor_splash_delayed(int row, Xyz offset, int delay, int width, int height) {
    eff_task_add_second(DelayedSplash{row, offset, delay, width, height});
}

void eff_hits_over_time_start(RowMask targets, int first_frame, int interval) {
    // An empty mask starts no task, because HitsOverTime needs a first row.
    if (targets & ALL_ROWS) eff_task_add_essential(HitsOverTime{{first_frame, interval}, RowsOf{targets}.begin()});
}

void eff_hit_list_over_time_start(int first_frame, int interval) {
    eff_task_add_essential(ListedHitsOverTime{{first_frame, interval}});
}

void eff_actor_resize_start(int row, int scale, int frames) {
    BattleActor& actor = btl_actor(row);
    frames = std::max(frames, 1);
    actor.script.finished = false;
    // The division drops the rest: from 4096 to 5000 in 10 frames the step is 90, and the actor
    // ends at 4996.
    eff_task_add_essential(Resize{row, (scale - actor.scale) / frames, frames});
}

void eff_item20_start(const Cast& cast) {
    constexpr int SOUND = 20, BURST = 44;
    eff_sound_play(SOUND, btl_actor_pan(cast.attacker));
    eff_hits_over_time_start(cast.targets, 1, 1);
    eff_hitmark_show(btl_first_target_row, BURST);
}
