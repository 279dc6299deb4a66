#include "world/script/machine.h"

#include <algorithm>

#include "engine/input.h"
#include "engine/log.h"
#include "ui/input.h"
#include "world/entities/placing.h"
#include "world/errors.h"
#include "world/files.h"
#include "world/movement.h"
#include "world/saved_state.h"
#include "world/script/calls.h"
#include "world/script/statements.h"
#include "world/script/values.h"

namespace {

constexpr int TABLE_ENTRIES = 256, ENTRY_SIZE = 4;
constexpr int MOST_WORDS_IN_A_TURN = 100'000, MOST_ROUNDS_AT_THE_EXIT = 10'000;
constexpr int LAST_CALLABLE_MODEL = 63;

enum Word : uint16_t {
    WORD_RESET = 0x100,  // operators lie below it, pushes above
    WORD_JUMP = 0x200,
    WORD_JUMP_UNLESS = 0x201,
    WORD_RETURN = 0x203,
    WORD_CALL = 0x204,  // plus the function
    WORD_FIRST_STATEMENT = 0x300,
};

void give_up(WmEntity& entity, const char* why) {
    wm_log_once(eng_format("the script of model %d %s", entity.model, why));
    entity.call = {};
    entity.interrupted.clear();
}

std::optional<uint16_t> fetch(WmEntity& entity) {
    ByteReader in(wm_files.script, TABLE_ENTRIES * ENTRY_SIZE + 2 * entity.call.pc++);
    const uint16_t word = in.u16();
    if (in.ok()) return word;
    give_up(entity, "has left the code");
    return {};
}

WmTurn return_from_function(WmEntity& entity) {
    if (!entity.interrupted.empty()) {
        entity.call = entity.interrupted.back();
        entity.interrupted.pop_back();
        return WmTurn::GoOn;
    }
    entity.call.pc = entity.call.priority = 0;
    const bool is_system = &entity == &wm_entities.system;
    if (!wm_script.exiting) {
        if (is_system)
            wm_call_system(FUNCTION_IDLE);
        else
            wm_call_entity(entity.model, FUNCTION_IDLE);
    } else if (is_system) {
        for (const WmEntity* listed : wm_entities.listed) wm_call_entity(listed->model, FUNCTION_EXIT);
    }
    return WmTurn::Yield;
}

WmTurn call(int function, WmEntity& entity) {
    entity.callee = static_cast<uint8_t>(wm_value_pop());
    if (entity.callee <= LAST_CALLABLE_MODEL) {
        wm_call_entity(entity.callee, function);
    } else if (wm_entities.focus) {
        entity.callee = wm_entities.focus->model;
        wm_call_focus(function);
    }
    return WmTurn::Yield;
}

WmTurn execute_with_operand(uint16_t word, WmEntity& entity) {
    const std::optional<uint16_t> operand = fetch(entity);
    if (!operand) return WmTurn::Yield;
    if (word < WORD_JUMP) {
        wm_script_push(*operand, word);
    } else if (word == WORD_JUMP || wm_value_pop() == 0) {
        entity.call.pc = *operand;
    }
    return WmTurn::GoOn;
}

WmTurn execute(uint16_t word, WmEntity& entity) {
    if (word >= WORD_FIRST_STATEMENT) return wm_script_statement(WmStatement(word));
    if (word == WORD_RETURN) return return_from_function(entity);
    if (word > WORD_JUMP_UNLESS) return call(word - WORD_CALL, entity);
    if (word > WORD_RESET) return execute_with_operand(word, entity);
    if (word == WORD_RESET)
        wm_values_clear();
    else
        wm_script_operator(word);
    return WmTurn::GoOn;
}

void run_words(WmEntity& entity) {
    for (int words = 0; entity.call.pc != 0; words++) {
        if (words == MOST_WORDS_IN_A_TURN) return give_up(entity, "never yields");
        const std::optional<uint16_t> word = fetch(entity);
        if (!word || execute(*word, entity) == WmTurn::Yield) return;
    }
}

void wm_script_run(WmEntity& entity) {
    wm_script.running = wm_entities.focus = &entity;
    wm_script.wait_ended = false;
    run_words(entity);
    // The script may have left the focus on another entity, which then turns with this one.
    if (wm_entities.focus) wm_entity_ease_dir(entity.facing_dir, *wm_entities.focus);
    if (entity.contact && !wm_script.exiting && wm_movement.control) {
        wm_call_entity(entity.contact->model,
                       menu_held_mask() & BUTTON_CONFIRM ? FUNCTION_CONFIRMED : FUNCTION_TOUCHED);
    }
}

WmEntity* first_busy() {
    if (wm_entities.system.call.pc != 0) return &wm_entities.system;
    auto busy = std::ranges::find_if(wm_entities.listed, [](const WmEntity* entity) { return entity->call.pc != 0; });
    return busy != wm_entities.listed.end() ? *busy : nullptr;
}

}  // namespace

void wm_script_init() {
    wm_script = {};
    wm_party_changes = {};
    wm_values_reset();
}

// Whoever comes later in this update waits for the next, and whoever has gone has no turn.
void wm_script_run_all() {
    wm_script_run(wm_entities.system);
    const std::vector<WmEntity*> turns = wm_entities.listed;
    const uint32_t last_serial = wm_entities.last_serial;
    for (WmEntity* entity : turns) {
        if (entity->serial <= last_serial && std::ranges::count(wm_entities.listed, entity)) wm_script_run(*entity);
    }
}

void wm_script_finish() {
    wm_call_system(FUNCTION_EXIT);
    for (int round = 0; round < MOST_ROUNDS_AT_THE_EXIT && first_busy(); round++) wm_script_run_all();
    while (WmEntity* entity = first_busy()) give_up(*entity, "never ends");
}

// The keys ascend. The search never comes to entry 0.
uint16_t wm_script_function(uint16_t key) {
    for (int entry = TABLE_ENTRIES / 2, step = entry / 2;; step /= 2) {
        ByteReader in(wm_files.script, entry * ENTRY_SIZE);
        const uint16_t found = in.u16();
        if (found == key) return in.u16();
        if (step == 0) return 0;
        entry += found < key ? step : -step;
    }
}
