#include "battle/rules/prompts.h"

#include "battle/rules/actors.h"
#include "battle/rules/events.h"
#include "battle/rules/host.h"
#include "battle/rules/results.h"
#include "engine/config.h"
#include "engine/log.h"
#include "state/battle_random.h"
#include "state/kernel.h"

namespace {

constexpr int BOUTS_OF_A_SERIES = 8;
constexpr int FRAMES_TO_CLOSE_MENUS = 4;

struct Prompt {
    bool begun = false;
    int frames = 0;
    std::optional<bool> answer;
};
Prompt prompt;

struct Series {
    int bouts_won = 0;
    std::optional<int> drawn;  // the next bout, while the player is asked
};
Series series;

// Time stands from the first frame. It is for the caller to let it run again.
std::optional<bool> ask(BattlePrompt question) {
    if (!std::exchange(prompt.begun, true)) {
        prompt.answer.reset();
        btl_state.mode_flags |= BTL_MODE_PROMPT;
        for (int row : RowsOf{MEMBER_ROWS}) btl_event_post(EVENT_UNREADY, row);
    }
    if (!btl_effect_wait_step()) return std::nullopt;
    if (prompt.frames < FRAMES_TO_CLOSE_MENUS) {
        if (++prompt.frames == FRAMES_TO_CLOSE_MENUS) btl_host.open_prompt(question);
        return std::nullopt;
    }
    return prompt.answer ? std::exchange(prompt, {}).answer : std::nullopt;
}

std::vector<uint32_t> load_series_table() {
    std::string path = app_paths.data_path + "battle/CO.BIN";
    std::vector<uint32_t> cells;
    bool sound = kernel_sections_walk(path, [&](const KernelSection& section) {
        if (section.id != 0) return;
        cells.clear();
        for (ByteReader reader(section.bytes); reader.has(sizeof(uint32_t));) cells.push_back(reader.u32());
    });
    if (sound && !cells.empty()) return cells;
    eng_log("ERROR: NO SERIES TABLE IN %s \n", path.c_str());
    return {};
}

unsigned series_candidates() {
    unsigned mask = 0;
    for (size_t index = 0; index < btl_formation.setup.candidates.size(); index++)
        if (btl_formation.setup.candidates[index] != NO_BATTLE) mask |= 1u << index;
    return mask;
}

// The handicaps work on the characters, and the next bout begins with those.
int draw_next_bout() {
    btl_host.series_table(load_series_table());
    int next = btl_formation.setup.candidates[std::countr_zero(btl_random_bit(series_candidates()))];
    for (int row : RowsOf{btl_member_rows()}) {
        btl_data.members[row].character->hp = btl_record(row).hp;
        btl_data.members[row].character->mp = btl_record(row).mp;
    }
    return next;
}

}  // namespace

void btl_prompt_answer_set(bool yes) { prompt.answer = yes; }

std::optional<bool> btl_midbattle_prompt() {
    std::optional<bool> answer = ask(PROMPT_FALL_BACK);
    if (!answer) return std::nullopt;
    btl_state.mode_flags &= ~BTL_MODE_PROMPT;
    for (int row : RowsOf{MEMBER_ROWS}) btl_event_post(EVENT_READY_AGAIN, row);
    return answer;
}

std::optional<int> btl_series_next() {
    if (!series.drawn) {
        if (!btl_effect_wait_step()) return std::nullopt;
        if (!series_candidates()) return NO_BATTLE;
        int next = draw_next_bout();
        if (++series.bouts_won == BOUTS_OF_A_SERIES) return NO_BATTLE;
        series.drawn = next;
        return std::nullopt;
    }
    std::optional<bool> goes_on = ask(PROMPT_SERIES);
    if (!goes_on) return std::nullopt;
    int next = *std::exchange(series.drawn, std::nullopt);
    if (*goes_on) {
        btl_host.series_bout_apply();
        return next;
    }
    btl_state.over_flags |= BTL_OVER_ESCAPED;
    return NO_BATTLE;
}

int btl_series_bouts_won() { return series.bouts_won; }

void btl_prompts_clear() {
    prompt = {};
    series = {};
    series_handicap_flags = 0;
}
