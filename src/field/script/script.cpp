#include "field/script/script.h"

#include <utility>

#include "engine/log.h"
#include "field/people/scene.h"
#include "field/request.h"
#include "field/script/animation.h"
#include "field/script/ops/op.h"
#include "field/script/texts.h"
#include "field/script/variables.h"
#include "state/field_words.h"
#include "state/played_game.h"
#include "state/save_vars.h"

namespace {

constexpr int INSTRUCTIONS_PER_TURN = 8;
constexpr int START_RUN_LIMIT = 200'000;
constexpr int EVENT_LEVEL = 1;
constexpr int MAP_UNLOCKED_AT_FIRST = 169;
constexpr uint16_t COMMANDS_GREYED_AT_START = 0x300;

enum ModelScript { SCRIPT_TALK = 1, SCRIPT_CONTACT };
enum LineScript { SCRIPT_CONFIRM = 1, SCRIPT_APPROACH, SCRIPT_CROSS, SCRIPT_NEAR, SCRIPT_ENTER, SCRIPT_LEAVE };

void reset_switches() {
    fld_request_reset();
    fld.control_lock = fld.control_lock_saved = fld.menu_lock = 0;
    played_game.encounters_off = fld.encounter_table = fld.gateways_off = 0;
    fld.no_cull = fld.fade.hold = fld.run_speed = fld.pointer_off = 0;
    fld.field_music = FIELD_NO_MUSIC;
    played_game.battle_music = 0;
    played_game.battle_options = 0;
    played_game.battle_no_game_over = false;
    fld.focus = {.height = fld.focus.height};
    fld.scroll.mode = SCROLL_PLAYER;
    fld.shake_x = fld.shake_y = {};
    for (PadWords& pad : fld_pads) pad.current = 0;
    fld.bg_group_state = {};
    fld.palette_slots = {};
    save_var_set(VAR_MENU_GREYED, save_var(VAR_MENU_GREYED) | COMMANDS_GREYED_AT_START);
}

void reset_cast() {
    FieldScriptHeader header = fld_script_header();
    fld.scale = header.scale;
    fld.temp_vars = {};

    fld.entity_count = std::min<int>(header.entity_count, FIELD_MAX_ENTITIES);
    fld.entities.fill({});
    fld.member_entity.fill(FIELD_NONE);
    fld.always_run_entity = FIELD_NONE;

    FieldModel standing;
    standing.move_speed = fld_scaled(1024);
    standing.solid_range = fld_scaled(30);
    standing.talk_range = fld_scaled(80);
    fld.models.fill(standing);
    fent_effects_forget();
    fld.model_count = std::min<int>(header.model_count, FIELD_MAX_MODELS);
    fld.next_model = fld.player_model = 0;
    fld.player_anims = {ANIMATION_STAND, ANIMATION_WALK, ANIMATION_RUN};

    fld.lines.fill({});
    fld.line_count = 0;
    fld.triangle_blocks = {};
}

// Nothing else moves during this run, so an instruction that waits for something would wait for ever.
void run_to_first_return() {
    FieldEntityState& entity = this_entity();
    entity.pc = fld_script_offset(fld.current_entity, 0);
    for (int count = 0; count < START_RUN_LIMIT && entity.pc != 0; count++) {
        if (fld_script_byte(entity.pc) == FOP_RETURN) {
            entity.pc++;
            return;
        }
        fld_script_step();
    }
    eng_log("ERROR: FIELD SCRIPT OF ENTITY %d DOES NOT START, AT %d \n", fld.current_entity, entity.pc);
}

void start_model_events() {
    bool talk_started = false;
    for (FieldModel& model : fld_models()) {
        if (std::exchange(model.talk_flag, false) && !fld.control_lock && !std::exchange(talk_started, true)) {
            fld_script_request(model.entity, EVENT_LEVEL, SCRIPT_TALK);
        }
        if (std::exchange(model.contact_flag, false)) fld_script_request(model.entity, EVENT_LEVEL, SCRIPT_CONTACT);
    }
}

void start_line_events() {
    for (FieldLine& line : std::span(fld.lines).first(fld.line_count)) {
        const std::pair<bool, LineScript> events[] = {
            {std::exchange(line.confirm, false) && !fld.control_lock, SCRIPT_CONFIRM},
            {std::exchange(line.approach, false), SCRIPT_APPROACH},
            {std::exchange(line.cross, false), SCRIPT_CROSS},
            {std::exchange(line.enter, false), SCRIPT_ENTER},
            {std::exchange(line.leave, false), SCRIPT_LEAVE},
            {line.near, SCRIPT_NEAR},
        };
        for (auto [happened, script] : events) {
            if (happened) fld_script_request(line.owner, EVENT_LEVEL, script);
        }
    }
}

void run_entities() {
    for (fld.current_entity = 0; fld.current_entity < fld.entity_count; fld.current_entity++) {
        if (this_entity().disabled && fld.current_entity != fld.always_run_entity) continue;
        for (int count = 0; count < INSTRUCTIONS_PER_TURN && fld_script_step() == Turn::GoesOn;) count++;
    }
    fld.current_entity = 0;
}

}  // namespace

void fld_script_start() {
    if (fld_script_block.empty()) return;
    fld.windows_reset_pending = true;
    msgwin_setup_all(FIELD_WINDOW_HEIGHT);
    reset_switches();
    reset_cast();

    for (fld.current_entity = 0; fld.current_entity < fld.entity_count; fld.current_entity++) run_to_first_return();
    fld.current_entity = 0;
}

void fld_script_frame() {
    if (std::exchange(fld.windows_reset_pending, false)) msgwin_close_all();
    fld_request_collect();
    fld_clock_vars_update();
    start_model_events();
    start_line_events();
    run_entities();
    fld_model_anim_step();
    if (std::exchange(fld.first_dispatch, false) && fld_current_map_id == MAP_UNLOCKED_AT_FIRST) fld.control_lock = 0;
}

Turn fld_script_step() {
    uint16_t pc = this_entity().pc;
    // Position 0 is the block's header: an entity gets there only when it has nothing left to return to.
    return pc == 0 ? Turn::Ends : fld_op_run(FIELD_OPCODE_TABLE[fld_script_byte(pc)]);
}

uint16_t fld_script_prepare(int entity, int level, int script) {
    fld_request_forget(entity, level);
    fld.entities[entity].levels[level].script_no = script;
    return fld_script_offset(entity, script);
}

void fld_script_interrupt(int entity, int level, int script) {
    FieldEntityState& state = fld.entities[entity];
    state.levels[state.level].saved_pc = state.pc;
    state.pc = fld_script_prepare(entity, level, script);
    state.level = level;
    state.wait = 0;
    if (FieldModel* model = fld_entity_model(entity)) model->move_state = MOVE_FREE;
}

bool fld_script_request(int entity, int level, int script) {
    const FieldEntityState& state = fld.entities[entity];
    if (state.level <= level) return false;
    if (state.levels[level].state != LEVEL_IDLE) return true;
    if (fld_script_byte(fld_script_offset(entity, script)) == FOP_RETURN) return true;

    FieldModel* model = fld_entity_model(entity);
    if (model && model->move_state == MOVE_WALK) {
        model->anim = ANIMATION_STAND;
        model->anim_frame = model->anim_last = 0;
    }
    fld_script_interrupt(entity, level, script);
    return true;
}
