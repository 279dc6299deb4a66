#include "effects/kit/timeline.h"

namespace {

// Each waiting task holds a share of it.
const std::shared_ptr<int> waiting = std::make_shared<int>();

}  // namespace

void eff_when_alone(std::function<void()> action) {
    eff_timeline(ENDLESS, [action = std::move(action), share = waiting](Frame) {
        if (eff_main_pool.live >= share.use_count()) return true;
        action();
        return false;
    });
}
