#include "battle/script/timed_tasks.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/files/model.h"
#include "arena/overlays.h"
#include "battle/menu/menu.h"
#include "battle/show/messages.h"
#include "effects/dispatch.h"
#include "model/packet.h"

namespace {

struct ActionName {
    static constexpr bool RUNS_IN_PAUSE = true;
    int delay = 0, frames_left = 0;

    // Only the frames in which the name can be read count.
    bool run(int frame) {
        if (frame < delay) return true;
        if (frames_left == 0) return false;
        if (!gpu_enabled()) return true;
        const BattleActor& attacker = btl_actor(btl_attacker_row);
        bmenu_show_action_name(attacker.command_kind, attacker.action_name);
        if (btl_effects_run) frames_left--;
        return true;
    }
};

struct EffectStart {
    int delay = 0, row = 0;

    bool run(int frame) {
        if (frame < delay || eff_loader_busy) return true;
        eff_start_action(row);
        return false;
    }
};

struct BlendList {
    enum : uint8_t { SET = 0xFD, AGAIN = 0xFE, END = 0xFF };  // any other byte rests for a frame
    int row = 0;
    uint8_t generation = 0;
    Bytes list;
    size_t position = 0;
    int wait = 0;

    bool run(int) {
        ActorBlendList& shown = btl_actor(row).blend_list;
        if (shown.generation != generation) return false;
        if (wait > 0) {
            wait--;
            return true;
        }
        if (position < list.size() && list[position] == AGAIN) position = 0;
        ByteReader reader(list, position);
        const uint8_t code = reader.u8();
        if (code == SET) {
            shown.u = reader.u8();
            shown.v = reader.u8();
            shown.active = true;
            wait = reader.u8();
        }
        position = reader.position();
        return reader.ok() && code != END && code != AGAIN;
    }
};

}  // namespace

void bas_white_flash() { eff_screen_flash(250, 250, 250); }

void bas_action_name_after(int delay) { eff_task_add(ActionName{delay, eff_msg_default_duration()}); }

void bas_effect_after(int delay, int row) { eff_task_add_essential(EffectStart{delay, row}, eff_second_pool); }

void bas_blend_list_start(int row, int list) {
    BattleActor& actor = btl_actor(row);
    const ByteView bytes = actor.model ? b3d_blend_list(actor.model->data, list) : ByteView();
    eff_task_add_second(BlendList{row, ++actor.blend_list.generation, Bytes(bytes.begin(), bytes.end())});
}
