/*
 * Passes each object's step on to the behaviour for its kind. The kind is looked up in a constant
 * table that pairs kinds with functions, and the behaviour's answer, whether the object stays or
 * ends, goes back to the caller. Nothing is kept between calls, so a kind gets its behaviour by
 * having a row here.
 */
#include "minigames/coaster/kinds.h"

#include <algorithm>

namespace {

struct KindRow {
    int kind;
    CoasterBehaviour* behave;
};

// A function may serve two kinds, as with OBJ_PATH and OBJ_PATH_FACING. It can still tell them
// apart by object.kind.
constexpr KindRow KINDS[] = {
    {OBJ_PATH, coaster_obj_path},
    {OBJ_PATH_FACING, coaster_obj_path},
    {OBJ_SWAY, coaster_obj_sway},
    {OBJ_FOLLOW_CAMERA, coaster_obj_follow_camera},
    {OBJ_RISER, coaster_obj_riser},
    {OBJ_SPINNER, coaster_obj_spinner},
    {OBJ_TURNER, coaster_obj_turner},
    {OBJ_ROCKET, coaster_obj_rocket},
    {OBJ_DEBRIS, coaster_obj_debris},
    {OBJ_CART, coaster_obj_cart},
    {OBJ_BURST, coaster_obj_burst},
    {OBJ_SPRAY, coaster_obj_spray},
    {OBJ_TURNER_ALT, coaster_obj_turner},
    {OBJ_JUMPER, coaster_obj_jumper},
    {OBJ_DROP, coaster_obj_drop},
    {OBJ_RING, coaster_obj_ring},
    {OBJ_DELAYED_PATH, coaster_obj_delayed_path},
    {OBJ_HOMING, coaster_obj_homing},
    {OBJ_SMOKE, coaster_obj_smoke},
    {OBJ_SPARK, coaster_obj_spark},
    {OBJ_CHIP, coaster_obj_chip},
    {OBJ_TIMED, coaster_obj_timed},
    {OBJ_SCORE_GATE, coaster_obj_score_gate},
    {OBJ_RIDE_START, coaster_obj_ride_start},
    {OBJ_RIDE_END, coaster_obj_ride_end},
    {OBJ_HOLD_AND_GO, coaster_obj_hold_and_go},
    {OBJ_BRAKE, coaster_obj_brake},
};

}  // namespace

Fate coaster_behave(CoasterState& state, CoasterObject& object) {
    const KindRow* row = std::ranges::find(KINDS, object.kind, &KindRow::kind);
    return row != std::end(KINDS) ? row->behave(state, object) : Fate::Stays;
}
