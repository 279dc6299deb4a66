#include "effects/sounds.h"

#include <algorithm>

#include "arena/actor.h"
#include "arena/screen.h"
#include "effects/space.h"
#include "sound/sound.h"

namespace {

constexpr int PAN_COUNT = 128;

std::vector<SoundList> preloaded;  // all 0 once released

}  // namespace

int eff_sound_pan_at(Xyz point) {
    const Xyz seen = eff_point_to_camera(point);
    const int64_t x = BTL_VIEW_WIDTH / 2 + (seen.z ? int64_t{seen.x} * btl_projection_distance / seen.z : 0);
    return int(std::clamp<int64_t>(x, 0, BTL_VIEW_WIDTH - 1)) * PAN_COUNT / BTL_VIEW_WIDTH;
}

int eff_sound_pan_targets(RowMask targets) { return eff_sound_pan_at(eff_targets_centre(targets)); }

void eff_sound_play(int id, int pan) { snd_play_effects(pan, id); }
void eff_sound_play_on(int channel, int id, int pan) { snd_channel_play(pan, id, channel); }
void eff_sound_play_list(int list, int pan) { snd_play_preloaded(pan, list); }

// A sound that another list still has stays.
void eff_sound_release_list(int list) {
    if (size_t(list) >= preloaded.size()) return;
    for (int id : std::exchange(preloaded[list], {})) {
        const auto has_it = [&](const SoundList& other) { return std::ranges::count(other, id) > 0; };
        if (id != 0 && std::ranges::none_of(preloaded, has_it)) snd_effect_unload(id);
    }
}

void eff_sounds_preload(const std::vector<SoundList>& lists) {
    eff_sounds_release();
    preloaded = lists;
    if (!lists.empty()) snd_preload_lists(lists);
}

void eff_sounds_release() {
    for (int list = 0; list < std::ssize(preloaded); list++) eff_sound_release_list(list);
    preloaded.clear();
}

bool eff_sounds_preloaded() {
    return std::ranges::any_of(preloaded, [](const SoundList& list) { return list != SoundList{}; });
}
