// Opcodes that set or read single settings of the running field.
#include "field/script/ops/op.h"
#include "state/game_clock.h"
#include "state/played_game.h"
#include "state/save_vars.h"

Turn fop_switch(uint8_t FieldState::*setting) {
    fld.*setting = arg(0);
    return next();
}

Turn fop_encounters_off() {
    played_game.encounters_off = arg(0);
    return next();
}

Turn fop_movie_camera() {
    played_game.movie_camera = arg(0);
    return next();
}

Turn fop_control_lock() {
    fld.control_lock = fld.control_lock_saved = arg(0);
    if (!fld.control_lock) fld_player().anim_state = ANIM_IDLE;
    return next();
}

Turn fop_player_set() {
    if (FieldModel* model = fld_entity_model(arg(0))) fld.player_model = fld_model_index(*model);
    return next();
}

Turn fop_triangle_lock() {
    if (uint8_t* bits = element(fld.triangle_blocks, arg(0) / 8)) {
        int bit = 1 << arg(0) % 8;
        *bits = arg(1) ? *bits | bit : *bits & ~bit;
    }
    return next();
}

Turn fop_disc_set() {
    save_var_set(VAR_DISC, arg(0));
    return next();
}

Turn fop_timer_set() {
    auto lock = app_clock_lock();
    save_record.countdown_time = arg(0) * 3600 + arg(1) * 60 + arg(2);
    return next();
}

Turn fop_prev_map_get() {
    store(0, played_game.previous_map);
    return next();
}

Turn fop_image_change() {
    fld.wanted_image = arg(0);
    return next();
}

// For instructions whose work is always done already.
Turn fop_nothing() { return next(); }
