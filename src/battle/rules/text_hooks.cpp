#include "battle/rules/text_hooks.h"

#include "battle/rules/actors.h"
#include "battle/rules/phases.h"
#include "battle/rules/scene_file.h"
#include "state/battle_words.h"
#include "state/text.h"

namespace {

ByteView enemy_name(int slot) {
    const EnemyRecord* enemy = btl_enemy_record(FIRST_ENEMY_ROW + slot);
    return enemy ? ByteView(enemy->name) : ByteView{};
}

EnemyTextData enemy_text_data(int slot) {
    const BattleStatusRecord& record = btl_record(FIRST_ENEMY_ROW + slot);
    const BattleTiming& timing = btl_timing(FIRST_ENEMY_ROW + slot);
    return {.suffix_letter = static_cast<uint8_t>(timing.letter),
            .in_back_row = (record.flags & ACTOR_BACK_ROW) != 0,
            .show_values = timing.studied,
            .values = {static_cast<uint16_t>(timing.shown_hp), static_cast<uint16_t>(record.max_hp)}};
}

}  // namespace

void btl_text_hooks_install() {
    btl_text_hooks = {
        .party_character = [](int row) -> int { return btl_party_saved[row]; },
        .enemy_name = enemy_name,
        .enemy_text_data = enemy_text_data,
        .attack_name = [](int index) { return ByteView(btl_scene.attack_names[index]); },
    };
}
