/*
 * Plays battles with a random party, player and presentation, and looks for broken rules after
 * each frame. soak_battle lets `Watch` keep its own account of items and money beside the save
 * record, and stops at the first complaint; its fingerprint sums up the results shown and the
 * final save, for comparing runs. soak_damaged_battle plays a limited time on damaged data and
 * asks only that each frame does its work and that results belong to valid rows. Both draw their
 * throws from one `Dice` made from the seed, and put back the save record when they are done.
 */
#include "tests/battle/driver/soak.h"

#include "battle/rules/action.h"
#include "battle/rules/gauges.h"
#include "battle/rules/items.h"
#include "battle/rules/phases.h"
#include "battle/rules/prompts.h"
#include "battle/rules/scene_file.h"
#include "battle/rules/setup.h"
#include "engine/config.h"
#include "engine/log.h"
#include "party/limits.h"
#include "state/battle_deeds.h"
#include "state/kernel.h"
#include "state/text.h"
#include "tests/battle/driver/random_player.h"
#include "tests/support/files.h"

namespace {

constexpr size_t BLOCK_SIZE = 8192;
constexpr int FRAMES_OF_FREE_PLAY = 450, FRAMES_OF_A_LONG_ONE = 1800;  // then one side is felled
constexpr int FRAMES_TO_END = 4000;
constexpr int FRAMES_OF_GRACE = 4;  // for a turn that is over to be noticed
constexpr int SEEN = -1;            // in place of the action's level

// What the test has changed goes back.
struct Borrowed {
    SaveRecord save = save_record;
    ~Borrowed() { save_record = save; }
};

int items_in(const SaveRecord& record) {
    int count = 0;
    for (InventorySlot slot : record.items) count += slot == INVENTORY_SLOT_EMPTY ? 0 : inventory_slot_count(slot);
    return count;
}

// A stored message differs from its battle text only where that has an open parameter.
bool is_message(const ResultEntry& entry, BattleMessage message) {
    if (entry.kind != RESULT_MESSAGE || entry.actor == NOBODYS_ROW) return false;
    // An 0xFF in the battle text matches whichever byte was filled in there, but the lengths must
    // agree. Stored messages are numbered from 256, so 258 is looked up as 2.
    return std::ranges::equal(text_block16_expanded(message), text_msg_get(entry.message - 256),
                              [](uint8_t open, uint8_t filled) { return open == filled || open == 0xFF; });
}

// False while a change of status has not yet been carried over into `previous_status`.
bool is_settled(int row) { return btl_record(row).status == btl_record(row).previous_status; }
int times_ready(int row) { return std::count(&btl_queues.ready[0], &btl_queues.ready[btl_queues.ready_count], row); }

// The record that the action began with: its added effect may have put another in its place.
const AttackRecord* first_record() {
    switch (btl_act.chosen_command) {
    case COMMAND_SUMMON: return &kernel_attack(FIRST_SUMMON + btl_act.sub_id);
    case COMMAND_LIMIT: return btl_act.sub_id < FIRST_ABILITY ? &LIMIT_RECORDS[btl_act.sub_id] : nullptr;
    default: return nullptr;
    }
}

struct Watch {
    BattleDriver& driver;
    Reached& reached;
    SoakResult result;
    // Taken from the save record when the watch is made, so the random party must be in place by
    // then. From there on it moves only by what actions and messages account for.
    int items = items_in(save_record);
    int64_t money = save_record.money;  // with what thieves have stolen
    std::array<bool, BATTLE_ROWS> have_stolen{};
    std::array<int, BATTLE_ROWS> idle_frames{};

    void expect(bool holds, const char* what, int row = NO_ACTOR) {
        if (!holds && result.complaint.empty())
            result.complaint = eng_format("frame %d, row %d: %s", driver.frame_count, row, what);
    }

    void mix(int64_t value) { result.fingerprint = result.fingerprint * 1'000'003 + value; }

    // Answers what it has cost in tens of coins, or -1.
    int note_action() {
        const ActionRecord& act = btl_act;
        // Any level but SEEN means that an action has begun since the last look. Putting SEEN
        // there at once keeps the same action from being counted again in the next frame.
        if (std::exchange(btl_act.level, SEEN) == SEEN || act.script == SCRIPT_CANCELLED) return -1;
        reached.commands.set(act.chosen_command).set(act.command);
        if (act.target_count > 0) {
            if (act.power != 0) reached.formulas.set(dmg_formula_id());
            const AttackRecord* first = first_record();
            // Both effects count as reached: the one the action has now and the one its record
            // began with.
            for (int effect : {act.added_effect, first ? int{first->effect.added_effect} : NO_ADDED_EFFECT})
                if (effect >= 0 && effect < ADDED_EFFECT_COUNT) reached.added_effects.set(effect);
        }
        // An echo still counts for what has been reached, but it must leave before the costs, as
        // it pays for no item or coins.
        if (act_is(ACT_IS_ECHO)) return -1;
        items -= act.command == COMMAND_ITEM || act.command == COMMAND_HURL;
        return act.command == COMMAND_SCATTER ? act.sub_id : -1;
    }

    void count_takings(int tens_scattered) {
        // Takes the list away from the driver, so that each entry is counted once and the list
        // doesn't grow with the battle.
        for (const Shown& shown : std::exchange(driver.shown, {})) {
            for (BattleMessage gain : {MESSAGE_STOLE, MESSAGE_WHITTLED, MESSAGE_ITEM_REGAINED})
                items += is_message(shown.entry, gain);
            mix(shown.entry.actor * 256 + shown.entry.script);
            for (const DamageResult& damage : shown.numbers) mix(damage.number);
        }
        int64_t money_now = save_record.money;
        for (int row : RowsOf{ALL_ROWS}) {
            money_now += btl_record(row).stolen_money;
            // Counts only in the frame in which a row first holds a stolen item, not again while
            // it keeps it. Getting it back is counted by its message above.
            items -= !have_stolen[row] && btl_record(row).stolen_item != NO_ITEM;
            have_stolen[row] = btl_record(row).stolen_item != NO_ITEM;
        }
        // What thieves hold is part of both sums, so a theft is no expense. A scatter of 12 may
        // cost 120 to 129, as the division drops the last digit.
        int64_t spent = std::exchange(money, money_now) - money_now;
        bool new_formation = btl_phase == BTL_PHASE_LOAD || btl_phase == BTL_PHASE_PREPARE;
        expect(new_formation || (tens_scattered < 0 ? spent == 0 : spent / 10 == tens_scattered),
               "money is unaccounted for");
    }

    void check_turn(int row) {
        bool able = btl_timing(row).gauge_speed != 0 && !btl_is_absent(row);
        expect(times_ready(row) <= 1, "twice in the ready queue", row);
        expect(!times_ready(row) || (able && !row_in(btl_turns.automatic, row)), "ready but unable to choose", row);

        // Only frames in which nothing else could hold the row up count as idle. Any other frame
        // sets the count back to 0, so it takes five such frames in a row to complain.
        bool quiet = btl_phase == BTL_PHASE_AFTER_ACTION && !btl_state.over_flags && btl_queues.list_count == 0;
        bool waits = able && btl_timing(row).gauge == GAUGE_FULL && !times_ready(row);
        bool had_its_chance = btl_state.mode_flags & BTL_MODE_DUEL;
        idle_frames[row] = waits && quiet && !had_its_chance ? idle_frames[row] + 1 : 0;
        expect(idle_frames[row] <= FRAMES_OF_GRACE, "waits with a full gauge in no queue", row);
    }

    void after_frame() {
        expect(driver.frame_works == 1, "the frame's work is not done exactly once");
        count_takings(note_action());
        if (driver.left) return;
        for (int row : RowsOf{ALL_ROWS}) {
            check_turn(row);
            const BattleStatusRecord& record = btl_record(row);
            if (btl_is_absent(row)) continue;
            expect(record.hp <= record.max_hp && record.mp <= record.max_mp, "above a maximum", row);
            // HP can reach 0 before the status follows, or the other way round, so the two are
            // compared only once the status is settled.
            expect(!is_settled(row) || btl_has(row, STATUS_FALLEN) == (record.hp == 0), "fallen and 0 HP disagree",
                   row);
        }
    }
};

uint16_t random_options(Dice& dice) {
    // Fewer than four empty candidates means that there is at least one. This reads
    // `btl_formation`, so the scene must have been read before.
    bool has_candidates = std::ranges::count(btl_formation.setup.candidates, NO_BATTLE) < 4;
    uint16_t options = has_candidates && !dice.one_in(4) ? BATTLE_SERIES : 0;
    for (uint16_t option : {BATTLE_TIMED, BATTLE_FIRST_STRIKE, BATTLE_NO_ESCAPE, BATTLE_NO_CHEER})
        if (dice.one_in(8)) options |= option;
    return options;
}

void seat_random_player(BattleDriver& driver, Dice& dice) {
    // The player takes a turn in one of so many calls. The menu asks up to four times a frame, so
    // 2000 means some 500 frames of thought, while 1 answers at once.
    int patience = dice.one_in(2) ? 1 : dice.one_in(3) ? 2000 : dice.between(2, 40);
    driver.choose = [&dice, patience](int actor) { return dice.one_in(patience) ? random_turn(actor, dice) : Turn{}; };
    driver.answer = [&dice](BattlePrompt) { return !dice.one_in(4); };
    driver.loading_frames = dice.between(1, 3);
    // The host's entry captures nothing, so it reaches the dice through this pointer. It is set
    // anew each time, as the dice belong to the caller and last only for one battle.
    static Dice* roulette;
    roulette = &dice;
    btl_host.series_bout_apply = [] { series_handicap_flags = roulette->below(HANDICAP_NO_ITEMS * 2); };
}

void vary_presentation(BattleDriver& driver, Dice& dice, int longest_action) {
    // Left alone during an action, so that the time for a list doesn't change while it is being
    // played.
    if (btl_phase != BTL_PHASE_ACTION) driver.playing_frames = dice.between(1, longest_action);
    driver.message_up = dice.one_in(2);
    if (dice.one_in(20)) driver.focused_window = dice.below(8);
    if (dice.one_in(50)) btl_ready_queue_rotate();
    if (dice.one_in(driver.escape_held ? 30 : 1000)) driver.escape_held = !driver.escape_held;
    if (dice.one_in(500)) save_record.countdown_time = 0;
}

// So that the enemies get to the ends of their scripts.
void heal_both_sides() {
    // The fallen members are raised first, so that the loop below fills their HP too. Fallen
    // enemies stay down.
    for (int row : RowsOf{btl_state.party_present}) btl_record(row).status &= ~(STATUS_FALLEN | STATUS_STONE);
    for (int row : RowsOf{btl_state.present})
        if (!btl_has(row, STATUS_FALLEN)) btl_record(row).hp = btl_record(row).max_hp;
}

void fell(RowMask rows) {
    for (int row : RowsOf{rows}) {
        btl_record(row).status |= STATUS_FALLEN;
        btl_record(row).hp = 0;
    }
}

template <class Record>
void damage(Record& record, Dice& dice) {
    auto* bytes = reinterpret_cast<uint8_t*>(&record);
    // Between the record's full size in throws and a 128th of it. A quarter of the bytes written
    // are 0, another quarter 0xFF and the rest random.
    for (int count = sizeof record >> dice.below(8); count > 0; count--)
        bytes[dice.below(sizeof record)] = dice.one_in(4) ? 0 : dice.one_in(3) ? 0xFF : dice.below(256);
}

// Mostly sound stores, all over the battle's state, and orders of any kind.
void write_wild_script(std::span<uint8_t> area, Dice& dice) {
    sample::Writer out;
    // Sixteen words fill 32 bytes and each holds 32, so the owners share the one table that
    // follows. Its eight words fill 16 bytes, and its sections begin at 16 and go on in steps of
    // 50.
    for (int owner = 0; owner < 16; owner++) out.u16(32);
    for (int section = 0; section < 8; section++) out.u16(16 + 50 * section);
    // Each case writes exactly ten bytes, so five fit a section and each section begins at the
    // start of one. An area of 500 takes the 48 bytes of tables and 45 pieces, 498 in all; the
    // last two bytes stay as they were.
    while (out.size() + 10 <= area.size()) {
        switch (dice.below(6)) {
        case 0: out.u8(0x73).fill(9); break;
        case 1: out.u8(0x60).u8(dice.below(40)).u8(0x61).u16(dice.below(300)).u8(0x92).fill(4, 0x20); break;
        case 2:
            out.u8(0x12)
                .u16(0x2050)
                .u8(0x11)
                .u16(0x4000 + dice.below(900))
                .u8(0x60)
                .u8(dice.below(256))
                .u8(0x90)
                .u8(0x20);
            break;
        case 3: out.u8(0x11).u16(0x2000 + dice.below(8192)).u8(0x81).u8(0x90).fill(5, 0x20); break;
        case 4: out.u8(0x81).u8(0x81).u8(0x90 + dice.below(7)).fill(7, 0x20); break;
        default: out.u8(0x12).u16(0x2070).u8(0x81).u8(0x90).fill(5, 0x20);
        }
    }
    std::ranges::copy(out.bytes, area.begin());
}

void write_damaged_scene(const std::string& data_path, Dice& dice) {
    BattleScene scene = btl_scene;
    if (dice.one_in(2)) write_wild_script(std::span(scene.enemy_scripts).first(500), dice);
    if (dice.one_in(2)) write_wild_script(scene.formation_scripts, dice);
    damage(scene, dice);
    // Set after the damage, so that each link leads to no battle or to one of this scene, the only
    // one in the file.
    for (SceneSetup& setup : scene.setups) {
        setup.follow_on = dice.one_in(2) ? NO_BATTLE : dice.below(SCENE_BATTLES);
        for (uint16_t& candidate : setup.candidates) candidate = dice.one_in(2) ? NO_BATTLE : dice.below(SCENE_BATTLES);
    }
    // One stored gzip member, since packing would take longer than the battle.
    sample::Writer block;
    // The 1 is the block's table, one word long. Then come the ten bytes of a gzip header and a
    // final stored block with its length and the complement of that. With the eight bytes at the
    // end this makes 27 around the scene, which must leave room for them in the block.
    block.u32(1).u16(0x8B1F).u8(8).fill(7).u8(1).u16(sizeof scene).u16(~sizeof scene & 0xFFFF);
    block.append({reinterpret_cast<const uint8_t*>(&scene), sizeof scene}).u32(0).u32(sizeof scene);
    write_file(data_path + "battle/scene.bin", block.fill(BLOCK_SIZE - block.size()).bytes);
}

}  // namespace

int soak_scaled(int count) {
    const char* factor = std::getenv("VELMORA_SOAK");
    // Without the variable the count stays as it is. A text that is no number gives 0, and so no
    // battles.
    return count * (factor ? std::atoi(factor) : 1);
}

std::vector<int> battles_of_the_game() {
    Bytes file = read_file(app_paths.data_path + "battle/scene.bin");
    size_t last_block = file.size() / BLOCK_SIZE - 1;
    // The index gives the first scene of the last block, which is also the number of scenes before
    // it. Only that block's own table is left to count.
    int scenes = kernel_data.battle.scene_block_index[last_block];
    ByteReader table(file, last_block * BLOCK_SIZE);
    // The first word is read through a copy, so that the loop still meets it as the first entry.
    // It serves as the upper bound; 0xFFFFFFFF ends a table that is not full.
    for (uint32_t entries = ByteReader(table).u32(); entries > 0 && table.u32() != 0xFFFFFFFF; entries--) scenes++;

    std::vector<int> battles;
    for (int id = 0; id < scenes * SCENE_BATTLES; id++)
        if (btl_scene_read(id) &&
            std::ranges::count(btl_formation.entries, NO_ENEMY, &FormationEntry::enemy) < ENEMY_SLOT_COUNT)
            battles.push_back(id);
    return battles;
}

SoakResult soak_battle(int battle_id, uint32_t seed, Reached& reached) {
    // Declared first and so destroyed last: the save goes back only after the driver has ended its
    // visit.
    Borrowed borrowed;
    Dice dice(seed);
    random_party(dice);
    save_record.countdown_time = 1;
    btl_kept_hp_forget();
    btl_scene_read(battle_id);

    BattleDriver driver;
    seat_random_player(driver, dice);
    int longest_action = dice.one_in(4) ? 30 : 3;
    Watch watch{driver, reached};
    driver.begin(battle_id, random_options(dice), seed);
    // After `begin`, so that an action left over from an earlier battle is not taken for a new
    // one.
    btl_act.level = SEEN;
    bool is_long = dice.one_in(4);
    int free_play = is_long ? FRAMES_OF_A_LONG_ONE : FRAMES_OF_FREE_PLAY;
    RowMask losers = dice.one_in(4) ? MEMBER_ROWS : ENEMY_SIDE;
    while (!driver.left && watch.result.complaint.empty()) {
        vary_presentation(driver, dice, longest_action);
        // Repeated in each such frame, so that whoever is raised or joins later falls as well,
        // until the battle ends.
        if (btl_phase == BTL_PHASE_AFTER_ACTION && driver.frame_count > free_play)
            fell(btl_state.present & losers);
        else if (btl_phase == BTL_PHASE_AFTER_ACTION && is_long && dice.one_in(16))
            heal_both_sides();
        driver.frame();
        watch.after_frame();
        watch.expect(driver.frame_count < FRAMES_TO_END, "the battle does not end");
    }
    watch.expect(items_in(save_record) == watch.items, "the items don't add up");
    for (uint8_t byte : save_record_bytes()) watch.mix(byte);
    return watch.result;
}

std::string soak_damaged_battle(int battle_id, uint32_t seed, const std::string& data_path) {
    Borrowed borrowed;
    Dice dice(seed);
    random_party(dice);
    btl_scene_read(battle_id);
    write_damaged_scene(data_path, dice);

    // Copied before any damage, and put back at the end together with the data path, as the kernel
    // is shared by whatever runs next.
    const auto sound_kernel = std::make_unique<KernelData>(kernel_data);
    std::string sound_path = std::exchange(app_paths.data_path, data_path);
    if (dice.one_in(2)) damage(kernel_data, dice);
    if (dice.one_in(4)) write_wild_script(kernel_data.battle.character_scripts, dice);
    if (dice.one_in(2)) damage(save_record, dice);
    // Describes the file just written, a single block that starts with scene 0. It has to follow
    // the damage, which may have hit the index.
    kernel_data.battle.scene_block_index.fill(0xFF);
    kernel_data.battle.scene_block_index[0] = 0;

    BattleDriver driver;
    seat_random_player(driver, dice);
    // Keeps the battle's place within its scene, since the written file holds that scene as its
    // first.
    driver.begin(battle_id % SCENE_BATTLES, dice.one_in(2) ? dice.below(0x200) : 0, seed);
    std::string complaint;
    while (!driver.left && driver.frame_count < FRAMES_OF_FREE_PLAY && complaint.empty()) {
        vary_presentation(driver, dice, 2);
        // Comes once, at frame 225 of 450. The battle need not end here; running out of frames is
        // no complaint.
        if (driver.frame_count == FRAMES_OF_FREE_PLAY / 2) fell(ENEMY_SIDE);
        driver.frame();
        if (driver.frame_works != 1) complaint = eng_format("frame %d has no work", driver.frame_count);
        for (const Shown& shown : std::exchange(driver.shown, {}))
            if (shown.entry.kind != RESULT_MESSAGE && !row_is_valid(shown.entry.actor))
                complaint = "a result of nobody's";
    }
    kernel_data = *sound_kernel;
    app_paths.data_path = sound_path;
    return complaint;
}
