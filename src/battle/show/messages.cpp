#include "battle/show/messages.h"

#include "arena/screen.h"
#include "arena/sounds.h"
#include "battle/rules/host.h"
#include "battle/show/show.h"
#include "model/packet.h"
#include "state/save_record.h"

namespace {

constexpr size_t MOST_MESSAGES = 64;
constexpr int CUE_SOUND = 727;

void count_down(uint8_t& frames) {
    if (btl_effects_run) frames--;
}

}  // namespace

int eff_msg_default_duration() { return (save_record.battle_message_speed >> 2) + 4; }

void eff_msg_queue_push(int id, int delay, int duration, bool cue) {
    if (btl_show.messages.size() == MOST_MESSAGES) return;
    // A delay of 1 is none, and so one of 0 waits 255 frames.
    btl_show.messages.push_back(
        {id, cue, uint8_t(delay - 1), uint8_t(duration ? duration : eff_msg_default_duration())});
}

void eff_msg_queue_frame() {
    std::vector<QueuedMessage>& queue = btl_show.messages;
    btl_show.message_up = !queue.empty() && queue.front().delay == 0;
    if (!btl_show.message_up) {
        if (!queue.empty()) count_down(queue.front().delay);
        return btl_host.info_text(NO_INFO_TEXT);
    }

    QueuedMessage& message = queue.front();
    if (std::exchange(message.cue, false)) btl_sfx_play_centre(CUE_SOUND);
    if (message.duration == 0) {
        queue.erase(queue.begin());
        return;
    }
    if (gpu_enabled()) btl_host.info_text(message.id);
    count_down(message.duration);
}
