// The attacker grows to twice its size while its two friends fade away. All three stay so.
#include "arena/fades.h"
#include "effects/actor_tasks.h"
#include "effects/kit/kit.h"

void eff_limit56_start(const Cast& cast) {
    constexpr int SOUND_FRIENDS_FADE = 41;
    eff_timeline(31, [](Frame) {});  // the battle waits for this
    eff_actor_scale_start(cast.attacker, 256);
    btl_shared_wait = BTL_FADE_FRAMES;
    eff_sound_play(SOUND_FRIENDS_FADE);
    for (int row : RowsOf{MEMBER_ROWS})
        if (row != cast.attacker) btl_actor(row).requests.fade_out = true;
}
