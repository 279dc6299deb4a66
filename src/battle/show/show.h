// The state of the battle's presentation. It is one record, so that each visit starts afresh however the last ended.
#pragma once

#include <cstdint>
#include <vector>

#include "state/battle_rows.h"
#include "state/battle_statuses.h"

enum class ShowStage {
    Loading,       // only the stage is drawn
    EnemiesShown,  // the party is still to come
    Entrance,
    Running,
    Ending,
};

// The way through a list of which each item is started once and then waited for.
struct ShowProgress {
    int index = 0;
    bool started = false;
};

struct EndingShown {
    bool victory = false, defeat = false, lament = false, leaving = false;
};

struct QueuedMessage {
    int id = 0;
    bool cue = false;
    uint8_t delay = 0, duration = 0;  // frames
};

// What the actors' scripts leave for each other and for the show.
struct ScriptWords {
    bool cursor_hidden = false, cursor_was_hidden = false;
    bool menu_suppressed = false;
    bool facing_locked = false;  // a target doesn't turn to whoever hits it
    bool escape_sound_played = false;
    bool waits_for_loader = false;
    int reaction_row = 0;  // who was last sent into a reaction
    int swap_model = 0;    // among BAS_SWAP_MODEL_NAMES
    int move_delay = 0;
    uint8_t animation_phase = 0;
    RowMask broken = 0;  // these stand still until they are given another script
    RowMask broken_logged = 0;
};

struct BattleShow {
    ShowStage stage = ShowStage::Loading;
    int countdown = 0;  // frames of the entrance
    ShowProgress entrance, results;
    bool effect_due = false;  // the attacker's effect is to start without his script
    EndingShown ending;
    ScriptWords scripts;
    std::vector<QueuedMessage> messages;
    bool message_up = false;
};
inline BattleShow btl_show;

// From its next frame on the actor looks as these statuses say.
void btl_show_statuses(int row, Statuses statuses);

// One enemy skill chooses its victim by lot, so that nobody turns toward anybody.
bool btl_action_is_unaimed(int row);
