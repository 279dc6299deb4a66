// The half of placement.h that deals with models: which are needed, their loading, and what an actor takes from its
// own.
#include "arena/actor.h"
#include "arena/camera/scripts.h"
#include "arena/hooks.h"
#include "arena/placement.h"
#include "arena/scene.h"
#include "state/battle_display.h"
#include "state/party_battle_record.h"

namespace {

constexpr int NO_MODEL = -1;
constexpr int ENEMY_MARKER_ABOVE_ICON = 900;

// Indexed by enemy row less FIRST_ENEMY_ROW, in step with the formation's entries.
// btl_formation_read rebuilds this and the next array, so whatever loads or sets up enemies has to
// come after it.
std::array<EnemyPlacement, ENEMY_SLOT_COUNT> placements;
std::array<int, SCENE_ENEMY_KINDS> enemy_model_numbers = {NO_MODEL, NO_MODEL, NO_MODEL};  // from FIRST_ENEMY_SLOT on

// Two members wear their weapon as a part of their model; the high half of its model byte tells which one they need.
struct ArmedModel {
    int character, weapon_class, model;
};
constexpr ArmedModel ARMED_MODELS[] = {{1, 1, 11}, {1, 2, 12}, {1, 3, 13}, {7, 1, 14}, {7, 2, 15}};
constexpr int LEADER = 0, LEADER_IN_LAST_DUEL = 16;

int party_model_of(int row) {
    if (!btl_row_taken(row)) return NO_PARTY_MODEL;
    const int character = btl_displays[row].character;
    // A byte of 0x21 gives class 2, so character 1 takes model 12. A class without an entry, such
    // as 0, falls through to the model that has the character's own number.
    const int weapon_class = party_battle_records[row].weapon.model >> 4;
    for (const ArmedModel& armed : ARMED_MODELS)
        if (armed.character == character && armed.weapon_class == weapon_class) return armed.model;
    return character == LEADER && btl_formation.setup.stage == LAST_DUEL_STAGE ? LEADER_IN_LAST_DUEL : character;
}

std::unique_ptr<B3dModel>* model_slot(int slot) {
    // The cast turns a negative slot into a huge number, so one comparison rejects both ends of
    // the range.
    return eff_battle_scene && size_t(slot) < MODEL_SLOT_COUNT ? &eff_battle_scene->models[slot] : nullptr;
}

// An actor without a model gets the measures of an empty header, which this answers.
const ModelHeader& take_model(int row) {
    static const ModelHeader NONE;
    BattleActor& actor = btl_actor(row);
    btl_actor_matrix_link(row);
    // Borrowed from the scene: btl_model_free clears this pointer when the slot is emptied, but
    // the measures copied below stay until the actor is set up again.
    actor.model = btl_actor_slot_model(row);
    const ModelHeader& header = actor.model ? actor.model->data.header : NONE;
    actor.bone_count = actor.model && actor.model->skeleton ? int(actor.model->skeleton->bones.size()) : 0;
    actor.size = header.size;
    actor.has_attachment = header.has_attachment;
    actor.never_turns = header.never_turns;
    actor.shadow = header.shadow;
    actor.icon_height = header.icon_height;
    actor.marker_height = header.marker_height;
    actor.special_parts = header.special_parts;
    actor.framing = header.framing;
    actor.blend_list.u = actor.blend_list.v = 0;
    actor.pose.weapon_matrix.reset();
    return header;
}

}  // namespace

// For a row that is no enemy's, the shared dummy is emptied again on each call, so what one caller
// writes into it does not reach the next.
EnemyPlacement& btl_enemy_placement(int row) {
    static EnemyPlacement nobody;
    return row_is_enemy(row) ? placements[row - FIRST_ENEMY_ROW] : nobody = {};
}

bool btl_row_taken(int row) {
    return row_is_member(row) ? btl_displays[row].character != NO_MEMBER
                              : btl_enemy_placement(row).model_slot != NO_SLOT;
}

// The kinds that the formation uses move up into the first slots.
void btl_formation_read() {
    const SceneSetup& setup = btl_formation.setup;
    btl_layout = setup.layout < LAYOUT_COUNT ? BattleLayout(setup.layout) : LAYOUT_FACE_TO_FACE;
    bcam_intro_id = setup.intro_camera;

    // Both tables are emptied first, since a kind or entry that the new formation leaves out is
    // not written below.
    placements = {};
    enemy_model_numbers.fill(NO_MODEL);
    int kinds_used = 0;
    for (int kind = 0; kind < SCENE_ENEMY_KINDS; kind++) {
        // With kinds 0 and 2 in use, kind 0 gets slot 3 and kind 2 slot 4; the model numbers
        // become the ids of 0 and 2, then NO_MODEL.
        if (std::ranges::count(btl_formation.entries, kind, &FormationEntry::enemy) == 0) continue;
        for (int i = 0; i < ENEMY_SLOT_COUNT; i++) {
            const FormationEntry& entry = btl_formation.entries[i];
            if (entry.enemy != kind) continue;
            placements[i] = {.model_slot = FIRST_ENEMY_SLOT + kinds_used,
                             .position = {entry.x, entry.y, entry.z},
                             .shown = (entry.flags & ACTOR_VISIBLE) != 0,
                             .on_field = (entry.flags & ACTOR_DRAWN) != 0};
        }
        enemy_model_numbers[kinds_used++] = btl_formation.enemy_ids[kind];
    }
}

void btl_camera_stage_load() {
    // Comes first because it sets btl_layout, which the loading of the camera scripts takes.
    btl_formation_read();
    bcam_scripts_load(btl_layout);
    bcam_reset();
    btl_stage_load(false, btl_formation.setup.stage, eff_battle_scene);
}

std::array<PartyModel, 3> eff_party_model_list_build() {
    std::array<PartyModel, 3> list;
    for (int row : RowsOf{MEMBER_ROWS}) list[row] = {party_model_of(row), row};
    // Stable, so members with the same model keep the order of their rows. The row travels along
    // because the place in the list no longer tells it.
    std::ranges::stable_sort(list, {}, &PartyModel::model);
    return list;
}

void btl_enemy_models_load() {
    for (int i = 0; eff_battle_scene && i < SCENE_ENEMY_KINDS; i++) {
        std::unique_ptr<B3dModel>& model = eff_battle_scene->models[FIRST_ENEMY_SLOT + i];
        btl_model_free(model);
        if (enemy_model_numbers[i] != NO_MODEL) model = b3d_enemy_model_load(false, enemy_model_numbers[i]);
    }
}

void btl_party_models_load() {
    btl_model_slot_load(FROG_SLOT, B3D_FROG_NAME);
    for (const auto [model, row] : eff_party_model_list_build())
        if (size_t(model) < B3D_PARTY_MODEL_NAMES.size()) btl_model_slot_load(row, B3D_PARTY_MODEL_NAMES[model]);
}

B3dModel* btl_model_slot_load(int slot, std::string_view name) {
    std::unique_ptr<B3dModel>* model = model_slot(slot);
    if (!model) return nullptr;
    // Actors that pointed at the old model now have null; they get the new one when they are set
    // up or start a script.
    btl_model_free(*model);
    *model = b3d_player_model_load(false, slot, name);
    return model->get();
}

B3dModel* btl_actor_slot_model(int row) {
    if (row == SPECIAL_ROW) return eff_battle_scene ? eff_battle_scene->extra_model.get() : nullptr;
    if (!btl_row_taken(row)) return nullptr;
    const int own_slot = row_is_member(row) ? row : btl_enemy_placement(row).model_slot;
    // A frog shows the one model of FROG_SLOT, whichever side it is on; its own model stays loaded
    // in its slot.
    const std::unique_ptr<B3dModel>* model = model_slot(btl_actor(row).look.frog ? FROG_SLOT : own_slot);
    return model ? model->get() : nullptr;
}

void btl_party_actor_setup(int row) {
    if (row_is_member(row) && btl_row_taken(row)) btl_actor(row).model_number = take_model(row).number;
}

// A frog keeps the number of the model that it had.
void btl_enemy_actor_setup(int row) {
    if (!row_is_enemy(row)) return;
    const ModelHeader& header = take_model(row);
    BattleActor& actor = btl_actor(row);
    // A slot below FIRST_ENEMY_SLOT wraps round to a huge kind, which the next line's bound turns
    // into NO_MODEL.
    const size_t kind = btl_enemy_placement(row).model_slot - FIRST_ENEMY_SLOT;
    actor.model_number = kind < enemy_model_numbers.size() ? enemy_model_numbers[kind] : NO_MODEL;
    actor.tint = {};
    actor.never_turns |= header.number != 0;
    // Replaces the marker height from take_model. Up is negative: an icon at -1000 puts the marker
    // at -1900.
    actor.marker_height = header.icon_height - ENEMY_MARKER_ABOVE_ICON;
    btl_displays[row].death_type = header.death_type;
}

void btl_actor_anim_script_start(int row) {
    if (!row_is_valid(row)) return;
    // Looks the model up again, since a reload or a change to a frog may have come after the
    // setup. The measures are not refreshed here.
    btl_actor(row).model = btl_actor_slot_model(row);
    btl_run_script(row);
}
