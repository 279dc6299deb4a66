#include "sound/preload.h"

#include <algorithm>
#include <mutex>
#include <optional>
#include <utility>

#include "engine/thread.h"
#include "platform/clock.h"
#include "sound/direct_effects.h"
#include "sound/library.h"

namespace {

using PreloadTable = std::array<PreloadList, PRELOAD_LISTS>;

struct SoundPreload {
    PreloadTable lists = {};
    std::optional<PreloadTable> kept;  // the latest request that came during a run
    int current = 0;
    std::unique_ptr<Thread> thread;  // loads the current list; null: no run
};

std::mutex preload_lock;
SoundPreload preload;

void snd_preload_thread_proc(const PreloadList& list) {
    for (int effect : list) snd_effect_load(effect);
}

// These four need the lock.

bool is_given(int list) { return list == 0 || (list < PRELOAD_LISTS && preload.lists[list][0] != 0); }

bool must_wait_for(int list) { return preload.thread && (preload.kept || (list >= preload.current && is_given(list))); }

void load_list(int list) {
    preload.current = list;
    preload.thread = thread_new({.entry = [effects = preload.lists[list]] { snd_preload_thread_proc(effects); },
                                 .name = "sound preload",
                                 .run_inline = clock_is_virtual()});
    thread_create(*preload.thread);
}

void snd_preload_start(const PreloadTable& lists) {
    preload.lists = lists;
    if (snd_running()) load_list(0);
}

// False while the thread is still at work.
bool advance_run() {
    std::lock_guard guard(preload_lock);
    if (!preload.thread) return true;
    if (thread_state(*preload.thread) != ThreadState::Finished) return false;
    preload.thread.reset();
    if (is_given(preload.current + 1)) {
        load_list(preload.current + 1);
    } else if (preload.kept) {
        snd_preload_start(*std::exchange(preload.kept, std::nullopt));
    }
    return true;
}

}  // namespace

void snd_preload_lists(std::span<const PreloadList> lists) {
    PreloadTable table = {};
    std::copy_n(lists.begin(), std::min(lists.size(), table.size()), table.begin());

    std::lock_guard guard(preload_lock);
    if (preload.thread) {
        preload.kept = table;
    } else {
        snd_preload_start(table);
    }
}

void snd_preload_poll() { advance_run(); }

void snd_preload_wait(int list) {
    std::unique_lock guard(preload_lock);
    while (must_wait_for(list)) {
        guard.unlock();
        if (!advance_run()) clock_sleep_ms(1);
        guard.lock();
    }
}

void snd_play_preloaded(int pan, int list) {
    if (list < 0 || list >= PRELOAD_LISTS) return;
    snd_preload_wait(list);
    {
        std::lock_guard guard(preload_lock);
        snd_direct_slots = preload.lists[list];
    }
    for (int effect : snd_direct_slots) snd_effect_play_direct(effect, pan, SOUND_VOLUME_FULL, 0);
}

void snd_preload_close() {
    std::unique_lock guard(preload_lock);
    SoundPreload ended = std::exchange(preload, {});
    guard.unlock();
    ended.thread.reset();
}
