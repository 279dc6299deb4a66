/*
 * Makes a frame last until its due time, less what the frame before ran over.
 */
#include "engine/frame_limit.h"

void app_frame_limit(FrameLimiter& limiter) {
    const Ticks due = limiter.frame_start + limiter.period, late = clock_ticks() - due;
    if (limiter.debt == 0 && late > 0) {
        limiter.debt = late;
        return;
    }
    // With a period of 30, a frame that ends at 35 leaves a debt of 5, and the next one waits only
    // until 25 after its start. The debt is then cleared, even if this frame was late itself.
    clock_wait_until(due - limiter.debt);
    limiter.debt = 0;
}
