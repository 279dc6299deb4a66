#include "world/drift.h"

#include "world/camera.h"
#include "world/entities/placing.h"
#include "world/random.h"
#include "world/view/overlays.h"

namespace {

constexpr int GUST_TURN = 16, POLE_REACH = 300;

// The timer runs down while the player walks, and by itself from the threshold on, where a gust begins.
struct Drift {
    int timer = 0, threshold = 0;
    int turn = 0;
    int heading = 0;  // on the screen, when the gust began
    int next_pole = 0;
} drift;

void plant_pole(const WmEntity& player) {
    const int model = MODEL_FIRST_POLE + drift.next_pole;
    WmEntity* pole = wm_entity_find(model);
    if (!pole) pole = wm_entity_create(model);
    if (pole) wm_entity_set_position(player.position + wm_ahead(POLE_REACH, player.facing_dir), *pole);
    drift.next_pole = (drift.next_pole + 1) % POLE_COUNT;
}

}  // namespace

void wm_drift_reset(int next_pole) { drift = {.next_pole = next_pole % POLE_COUNT}; }

int wm_drift_counter_get() { return drift.next_pole; }

int wm_drift_step(bool walking, bool plant, WmEntity& player) {
    if (walking || drift.timer <= drift.threshold) drift.timer--;
    if (drift.timer <= 0) {
        drift.timer = 128 + wm_random();
        drift.threshold = 64 + wm_random() % 32;
        drift.turn = wm_random() % 2 ? GUST_TURN : -GUST_TURN;
    }
    if (drift.timer == drift.threshold) {
        drift.heading = player.facing_dir + wm_camera.angle;
        wm_overlays_flash_snow();
    }
    if (drift.timer < drift.threshold) {
        wm_entity_face(drift.heading - wm_camera.angle, player);
        return drift.turn;
    }
    if (plant) plant_pole(player);
    return 0;
}
