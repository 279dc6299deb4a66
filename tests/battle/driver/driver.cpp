/*
 * Stands in for the game around the battle rules. The constructor fills `btl_host` with entries
 * that lead back to the one living driver, and each frame runs `btl_main_loop` and then the steps
 * of the menu. Loading and playing results only count frames here and record what would have been
 * seen. `begin` opens a visit, which ends when the rules have left the battle, when another begins
 * or when the driver is destroyed.
 */
#include "tests/battle/driver/driver.h"

#include "battle/rules/ending.h"
#include "battle/rules/gauges.h"
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "battle/rules/phases.h"
#include "battle/rules/prompts.h"
#include "battle/rules/queues.h"
#include "battle/rules/results.h"
#include "engine/config.h"
#include "engine/random.h"
#include "party/party.h"
#include "state/battle_random.h"
#include "state/battle_words.h"
#include "state/kernel.h"
#include "tests/support/files.h"

namespace {

constexpr int MENU_STEPS_OF_A_FRAME = 4;

BattleDriver* current = nullptr;

// Looks the item up by its id, as `sub_id` is no position in the list. False keeps play_menu from
// queueing the choice; a command that uses up no item answers true.
bool pay_for(const Choice& choice) {
    if (choice.command != COMMAND_ITEM && choice.command != COMMAND_RUMMAGE && choice.command != COMMAND_HURL)
        return true;
    auto item = std::ranges::find(btl_items.entries, choice.sub_id, &BattleItem::id);
    return btl_item_spend(item - btl_items.entries.begin());
}

}  // namespace

bool load_sample_new_game(const std::string& data_path) {
    app_paths.data_path = data_path.empty() ? build_path("sample-game").string() + "/data/" : data_path;
    save_record = {};
    if (!kernel_load()) return false;
    party_new_game_setup();
    return true;
}

Turn attack_the_first_enemy(int actor) {
    if (row_is_enemy(actor)) return {{COMMAND_ENEMY_ATTACK, btl_controlled_attacks[actor - FIRST_ENEMY_ROW][0].index}};
    return {{COMMAND_ATTACK, 0, row_bit(std::countr_zero<RowMask>(btl_masks.reachable & ENEMY_SIDE))}};
}

BattleDriver::BattleDriver() {
    current = this;
    btl_host = {
        .load_step = [](bool) { return current->load_step(); },
        .play_results = [] { return current->play_results(); },
        .time_held = [] { return current->loading_; },
        .message_up = [] { return current->message_up; },
        .focused_window = [] { return current->focused_window; },
        .escape_held = [] { return current->escape_held; },
        .info_text = [](int message) { current->info_text = message; },
        .open_prompt = [](BattlePrompt prompt) { current->prompts.push_back(prompt); },
        .series_table = [](std::vector<uint32_t> cells) { current->series_table = std::move(cells); },
        .leave = [] { current->left = true; },
    };
}

BattleDriver::~BattleDriver() {
    // Comes first, while the host's entries and `current` are still in place for the end of the
    // visit.
    end();
    btl_host = {};
    current = nullptr;
}

void BattleDriver::begin(int battle_id, uint16_t options, uint32_t seed) {
    end();
    eng_srand(seed);
    btl_random = {};
    btl_battle_id = battle_id;
    btl_flags = options;
    shown.clear();
    prompts.clear();
    frame_count = frames_of_step_ = entries_played_ = prompts_answered_ = 0;
    left = false;
    visiting_ = loading_ = true;
    btl_visit_begin();
}

void BattleDriver::end() {
    // The flag falls before the call, so a second end, from `begin` or the destructor, does
    // nothing.
    if (std::exchange(visiting_, false)) btl_visit_end();
}

void BattleDriver::frame() {
    info_text = NO_INFO_TEXT;
    frame_works = 0;
    frame_count++;
    btl_main_loop();
    if (left) return end();
    for (int step = 0; step < MENU_STEPS_OF_A_FRAME; step++) menu_step ? menu_step() : play_menu();
}

void BattleDriver::frames(int count) {
    while (count-- > 0) frame();
}

bool BattleDriver::run_until(const std::function<bool()>& reached, int most_frames) {
    while (!reached() && !left && most_frames-- > 0) frame();
    // Asked once more, since the last frame may have brought it about, or the battle may have been
    // left without it.
    return reached();
}

bool BattleDriver::fight(int most_frames) {
    return run_until([this] { return left; }, most_frames);
}

bool BattleDriver::load_step() {
    frame_works++;
    btl_battle_frame_update();
    // With `loading_frames` at 3 the calls count 1, 2 and 3, and only the third answers true.
    // play_results uses the same counter, so it has to go back to 0 at the end.
    loading_ = ++frames_of_step_ < loading_frames;
    if (!loading_) frames_of_step_ = 0;
    return !loading_;
}

bool BattleDriver::play_results() {
    frame_works++;
    btl_battle_frame_update();
    btl_victory_due = btl_defeat_due = false;
    while (btl_results.entries[entries_played_].actor != NO_ACTOR) show(btl_results.entries[entries_played_++]);
    // The entries are shown as soon as they are found, and the list is then held until
    // `playing_frames` calls have gone by. An empty list is done at once.
    if (entries_played_ > 0 && ++frames_of_step_ < playing_frames) return false;
    entries_played_ = frames_of_step_ = 0;
    return true;
}

void BattleDriver::show(const ResultEntry& entry) {
    if (keeps_what_is_shown) shown.push_back({entry});
    for (int index = entry.first_effect; index >= 0 && btl_results.effects[index].target != NO_ACTOR; index++) {
        const EffectEntry& target = btl_results.effects[index];
        // Stands before the `continue`, so that the rules are told of each result even when the
        // test keeps none.
        btl_damage_result_show(target.damage);
        if (!keeps_what_is_shown) continue;
        shown.back().targets.push_back(target);
        // Targets without a result are left out, so `numbers` can be shorter than `targets` and
        // the two don't share an index.
        if (target.damage != NO_DAMAGE_RESULT) shown.back().numbers.push_back(btl_results.damages[target.damage]);
    }
}

void BattleDriver::play_menu() {
    if (prompts_answered_ < prompts.size()) btl_prompt_answer_set(answer(prompts[prompts_answered_++]));
    if (int actor = btl_ready_queue_head(); actor != NO_ACTOR) {
        // Has to come before `choose`, since a player may pick from these lists by their disabled
        // marks.
        for (int list = 0; list < LIST_COUNT; list++) btl_command_lists_refresh(actor, list);
        for (const Choice& choice : choose(actor))
            if (pay_for(choice)) btl_action_queue_push(actor, choice.command, choice.sub_id, choice.targets);
    }
    btl_atb_tick();
}
