#include "effects/events.h"

#include <deque>

#include "arena/action.h"

namespace {

std::deque<EffectEvent> unread;

}  // namespace

void eff_event_post(const EffectEvent& event) { unread.push_back(event); }

std::optional<EffectEvent> eff_event_pop() {
    if (unread.empty()) return {};
    const EffectEvent oldest = unread.front();
    unread.pop_front();
    return oldest;
}

bool eff_events_pending() { return !unread.empty(); }
void eff_events_clear() { unread.clear(); }

void eff_hit_post(int row) { eff_event_post({row_in(btl_reflect_mask, row) ? EFF_EVENT_REFLECT : EFF_EVENT_HIT, row}); }

void eff_hit_all(RowMask targets) {
    for (int row : RowsOf{targets}) eff_hit_post(row);
}

bool eff_hit_listed(int index) {
    if (size_t(index) >= btl_hit_results.size()) return false;
    eff_event_post({EFF_EVENT_HIT_LISTED, btl_hit_results[index].row, index});
    return true;
}
