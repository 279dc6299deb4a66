// The enemies of a formation, and which way everybody faces.
#include "battle/rules/action.h"
#include "battle/rules/ai_events.h"
#include "battle/rules/gauges.h"
#include "battle/rules/list_states.h"
#include "battle/rules/scene_file.h"
#include "battle/rules/setup.h"
#include "engine/log.h"
#include "state/battle_display.h"
#include "state/played_game.h"

namespace {

// Other bits in a formation entry are dropped by set_up_enemy.
constexpr uint32_t FLAGS_FROM_FORMATION =
    ACTOR_VISIBLE | ACTOR_FAR_FLANK | ACTOR_DRAWN | ACTOR_TARGETABLE | ACTOR_SCRIPTED;
// Rows 0 and 2 of the party; row 1 stands between them.
constexpr RowMask OUTER_MEMBERS = 0b101;

FormationEntry& entry_of(int row) { return btl_formation.entries[row - FIRST_ENEMY_ROW]; }

// Every enemy row starts out absent, so an empty slot of the formation needs nothing more, and
// nothing remains of an earlier enemy.
void clear_row(int row) {
    btl_record(row) = ABSENT_ACTOR;
    btl_timing(row) = {};
    btl_state.locals[row] = {};
    btl_displays[row] = {};
    btl_controlled_attacks[row - FIRST_ENEMY_ROW] = {};
}

// Turns the entry's id into an index. False for an empty slot.
bool find_kind(FormationEntry& entry) {
    // The entry is changed in place: afterwards it holds an index, no longer an id. So the
    // formation must hold fresh ids each time btl_enemies_setup runs, or an index would be looked
    // up as if it were an id.
    if (entry.enemy == NO_ENEMY) return false;
    int id = entry.enemy;
    entry.enemy = std::ranges::find(btl_scene.enemy_ids, id) - btl_scene.enemy_ids.begin();
    // A search that fails gives an index past the last kind, which is logged and turned into an
    // empty slot.
    if (entry.enemy < SCENE_ENEMY_KINDS) return true;
    eng_log("ERROR: ENEMY %d OF BATTLE %d IS NOT IN ITS SCENE \n", id, btl_formation.battle_id);
    entry.enemy = NO_ENEMY;
    return false;
}

// Each attack keeps its place from the enemy's record. One the scene doesn't have leaves a gap,
// still empty from clear_row.
void list_coaxed_attacks(int row, const EnemyRecord& enemy) {
    for (size_t place = 0; place < enemy.coaxed_attacks.size(); place++) {
        int index = btl_scene_attack_index(enemy.coaxed_attacks[place]);
        if (index == SCENE_ATTACK_COUNT) continue;
        uint8_t target_flags = btl_scene.attacks[index].effect.target_flags;
        // Swaps the side that is aimed at, as the enemy now acts for somebody else. Flags of 0
        // stay 0 and don't gain a side.
        if (target_flags) target_flags ^= TARGET_FOES;
        btl_controlled_attacks[row - FIRST_ENEMY_ROW][place] = {index, target_flags, 0};
    }
}

void set_up_enemy(int row, const FormationEntry& entry) {
    const EnemyRecord& enemy = btl_scene.enemies[entry.enemy];
    BattleStatusRecord& record = btl_record(row);
    record.slot = entry.enemy;
    record.enemy_id = btl_scene.enemy_ids[entry.enemy];
    record.flags = entry.flags & FLAGS_FROM_FORMATION;
    record.rank = entry.rank;
    record.level = enemy.level;
    record.hp = record.max_hp = enemy.hp;
    record.mp = record.max_mp = enemy.mp;
    record.attack = enemy.strength;
    record.magic_attack = enemy.magic;
    // Both defences are stored at half their value in the scene: 20 there is 40 in battle.
    record.defence = enemy.defence * 2;
    record.magic_defence = enemy.magic_defence * 2;
    record.evade = enemy.evade;
    record.dexterity = enemy.dexterity;
    record.luck = enemy.luck;
    record.back_blow_eighths = enemy.back_blow_eighths;
    record.money = enemy.money;
    record.exp = enemy.exp;
    record.hurt_reaction = REACTION_ENEMY_HURT;
    record.dodge_reaction = REACTION_ENEMY_DODGES;
    record.script_byte = 1;

    // The scene lists the statuses an enemy is open to, the timing those it is guarded against.
    // With only two bits open, all the other bits are guarded.
    btl_timing(row).guarded = ~enemy.open_statuses;
    btl_state.enemies_present |= row_bit(row);
    list_coaxed_attacks(row, enemy);
}

// Needs two passes, because the first enemy of a kind can't know whether another follows. With two
// of one kind and one of another the instances are 0, 1 and 0; the pair gets letters 0 and 1, and
// the single one keeps the letter that clear_row left.
void tell_kinds_apart() {
    std::array<int, SCENE_ENEMY_KINDS> counts{};
    for (int row : RowsOf{btl_state.enemies_present}) btl_record(row).instance = counts[entry_of(row).enemy]++;
    for (int row : RowsOf{btl_state.enemies_present})
        if (counts[entry_of(row).enemy] > 1) btl_timing(row).letter = btl_record(row).instance;
}

// The groups follow the order in which the sides stand: when the party is surrounded, that is the
// near enemies, the party, then the far enemies. Rows in turned get ACTOR_TURNED_ROUND.
struct Facing {
    std::array<RowMask, GROUP_COUNT> groups;
    RowMask turned;
};

Facing surrounded(RowMask party, RowMask enemies) {
    RowMask far = 0;
    for (int row : RowsOf{enemies})
        if (btl_record(row).flags & ACTOR_FAR_FLANK) far |= row_bit(row);
    // Somebody has to watch the enemies at the back: of three members, 0b111, only the middle one
    // turns, 0b010. In the silent battle nobody does.
    RowMask watching = btl_formation.battle_id == BATTLE_SILENTLY_SURROUNDED ? 0 : party & ~OUTER_MEMBERS;
    return {{RowMask(enemies & ~far), party, far}, RowMask(watching | far)};
}

// The outer members stand on the near side and the middle one on the far side, so a party of 0b111
// splits into 0b101 and 0b010; the mirrored layout exchanges the two. Enemies turn by their depth:
// those at z of 0 or more face round.
Facing surrounding(RowMask party, RowMask enemies) {
    RowMask near = party & (btl_formation.setup.layout == LAYOUT_SURROUNDING_MIRRORED ? ~OUTER_MEMBERS : OUTER_MEMBERS);
    RowMask far = party & ~near, turned = far;
    for (int row : RowsOf{enemies})
        if (entry_of(row).z >= 0) turned |= row_bit(row);
    return {{near, enemies, far}, turned};
}

Facing facing_of(RowMask party, RowMask enemies) {
    switch (btl_layout_class()) {
    case LAYOUT_FACE_TO_FACE:
    case LAYOUT_NO_ROWS: return {{party, enemies, 0}, enemies};
    case LAYOUT_FIRST_STRIKE: return {{party, enemies, 0}, 0};
    case LAYOUT_AMBUSH: return {{enemies, party, 0}, party};
    case LAYOUT_SURROUNDED: return surrounded(party, enemies);
    default: return surrounding(party, enemies);
    }
}

// Null when the part number lies outside the saved array; keeping, restoring and forgetting then
// do nothing.
std::optional<EnemyHp>* kept_hp_of_this_part() {
    auto& parts = played_game.kept_hp;
    return btl_state.kept_hp_part < parts.size() ? &parts[btl_state.kept_hp_part] : nullptr;
}

}  // namespace

void btl_enemies_setup() {
    btl_state.enemies_present = 0;
    // Enemies that departed from an earlier formation mustn't count for the new ones in the same
    // rows. The party's bits stay.
    btl_data.departed &= ~ENEMY_SIDE;
    for (int row : RowsOf{ENEMY_SIDE}) {
        clear_row(row);
        if (find_kind(entry_of(row))) set_up_enemy(row, entry_of(row));
    }
    tell_kinds_apart();
}

// In two loops, so that every opening script has run before anything is copied: one enemy's script
// may still change another's record. The copies then show the flags, pose and status the scripts
// left.
void btl_enemies_start() {
    for (int row : RowsOf{ENEMY_SIDE})
        if (btl_enemy_record(row)) btl_ai_event_run(row, AI_BATTLE_BEGINS);
    for (int row : RowsOf{ENEMY_SIDE}) {
        BattleStatusRecord& record = btl_record(row);
        entry_of(row).flags = record.flags;
        btl_displays[row].idle_pose = record.idle_pose;
        record.previous_status = record.status;
    }
}

void btl_facing_setup() {
    BattleLayout layout = btl_layout_class();
    bool announced = layout >= LAYOUT_FIRST_STRIKE && layout <= LAYOUT_SURROUNDED;
    if (announced && btl_formation.battle_id != BATTLE_SILENTLY_SURROUNDED)
        btl_message_post_id(MESSAGE_FIRST_STRIKE + (layout - LAYOUT_FIRST_STRIKE));

    // Must be worked out before the loop below, which clears the ACTOR_FAR_FLANK bits that
    // surrounded reads.
    Facing facing = facing_of(btl_state.party_present & MEMBER_ROWS, btl_state.enemies_present);
    btl_masks.groups = facing.groups;
    for (int row : RowsOf{ALL_ROWS}) {
        uint32_t& flags = btl_record(row).flags;
        flags &= ~(ACTOR_FAR_FLANK | ACTOR_TURNED_ROUND);
        if (row_in(facing.groups[FAR_FLANK], row)) flags |= ACTOR_FAR_FLANK;
        if (row_in(facing.turned, row)) flags |= ACTOR_TURNED_ROUND;
        if (!row_is_member(row)) continue;

        // An ambush swaps front and back row. As this toggles, a second call for the same battle
        // would swap them back.
        if (layout == LAYOUT_AMBUSH) flags ^= ACTOR_BACK_ROW;
        if (!btl_layout_near()) flags &= ~ACTOR_BACK_ROW;
        btl_displays[row].back_row = flags & ACTOR_BACK_ROW;
    }
}

void btl_kept_hp_restore() {
    std::optional<EnemyHp>* kept = kept_hp_of_this_part();
    if (!kept || !*kept) return;
    for (int row : RowsOf{btl_state.enemies_present & ENEMY_SIDE}) {
        BattleStatusRecord& record = btl_record(row);
        // An enemy never comes back with more than its present maximum.
        record.hp = std::min((**kept)[row - FIRST_ENEMY_ROW], record.max_hp);
        if (record.hp != 0) continue;
        // The previous status is set along with the current one, so the two agree and the fall
        // doesn't look like something that has just happened.
        record.previous_status = record.status |= STATUS_FALLEN;
        record.flags &= ~(ACTOR_TARGETABLE | ACTOR_SCRIPTED);
        entry_of(row).flags &= ~ACTOR_VISIBLE;
        btl_timing_recompute(row);
    }
    // Needed after the loop, since fallen enemies have just lost their flags.
    btl_presence_masks_update();
}

void btl_kept_hp_keep() {
    std::optional<EnemyHp>* kept = kept_hp_of_this_part();
    if (!kept) return;
    // Makes a fresh record even if one was there, and every enemy row is filled, absent ones
    // included.
    EnemyHp& hp = kept->emplace();
    for (int row : RowsOf{ENEMY_SIDE}) hp[row - FIRST_ENEMY_ROW] = btl_record(row).hp;
}

void btl_kept_hp_forget() {
    if (std::optional<EnemyHp>* kept = kept_hp_of_this_part()) kept->reset();
}
