#include "tests/battle/menu/desk.h"

#include <sstream>

#include "battle/menu/module.h"
#include "battle/rules/host.h"
#include "battle/rules/list_states.h"
#include "battle/rules/phases.h"
#include "engine/input.h"
#include "sound/sound.h"
#include "state/kernel.h"
#include "tests/support/fresh_start.h"

namespace {

// The menu runs here without a battle's rules and show.
const bool renewed = before_each_test([] { btl_host = {}; });

constexpr int STEPS_TO_SETTLE = 12;
constexpr uint8_t ONE_FOE = TARGET_CHOSEN | TARGET_FOES;

uint32_t buttons_down = 0;

PartyBattleRecord member() {
    PartyBattleRecord record = {.hp = 300, .max_hp = 480, .mp = 45, .max_mp = 120, .command_columns = 4};
    record.commands.fill({NO_ABILITY});
    std::ranges::copy(std::initializer_list<PartyCommand>{{COMMAND_ATTACK, BMK_TARGET_REACH, ONE_FOE},
                                                          {COMMAND_MAGIC, BMK_MAGIC},
                                                          {COMMAND_SUMMON, BMK_SUMMON},
                                                          {COMMAND_ITEM, BMK_ITEM},
                                                          {COMMAND_SKILL, BMK_ENEMY_SKILL},
                                                          {COMMAND_HURL, BMK_THROW},
                                                          {COMMAND_SCATTER, BMK_MONEY_OR_THROW},
                                                          {COMMAND_STUDY, BMK_TARGET, ONE_FOE},
                                                          {COMMAND_DUET, BMK_DOUBLE_MAGIC},
                                                          {COMMAND_CHORUS, BMK_DOUBLE_SUMMON},
                                                          {COMMAND_RUMMAGE, BMK_DOUBLE_ITEM},
                                                          {COMMAND_ECHO, BMK_TARGET, 0, ENTRY_DISABLED},
                                                          {COMMAND_LIMIT, BMK_LIMIT}},
                      record.commands.begin());
    for (int i = 0; i < std::ssize(record.abilities); i++) {
        const int id = i - (i >= FIRST_SKILL ? FIRST_SKILL : i >= FIRST_SUMMON ? FIRST_SUMMON : 0);
        record.abilities[i] = {.id = uint8_t(id), .cost = uint8_t(4 + id), .attack_flags = ONE_FOE};
    }
    record.abilities[0].attack_flags = TARGET_CHOSEN | TARGET_ONE_OR_ALL;
    record.abilities[4].state = ENTRY_DISABLED;
    record.abilities[5] = EMPTY_ABILITY;
    record.limits = {.ids = {0, 1}, .target_flags = {ONE_FOE, ONE_FOE | TARGET_WHOLE_SIDE}, .count = 2};
    return record;
}

}  // namespace

Desk::Desk(GraphicsMode mode, Party party) {
    btl_state_clear();
    save_record.party = party;
    save_record.money = 123450;
    party_battle_records.fill(member());
    kernel_data.items[0].effect.target_flags = TARGET_CHOSEN;  // for when it comes back
    btl_items = {{{{0, 1, TARGET_CHOSEN, ITEM_NOT_THROWN},
                   {3, 5, TARGET_CHOSEN, ITEM_NOT_THROWN},
                   {DESK_WEAPON, 2, ONE_FOE, ITEM_NOT_IN_BATTLE},
                   {},
                   {7, 0, TARGET_CHOSEN, 0}}}};
    btl_controlled_attacks[1] = {{{9, ONE_FOE, 0}, {11, TARGET_CHOSEN, 0}}};
    btl_formation.setup.layout = LAYOUT_FACE_TO_FACE;
    btl_masks = {.taking_part = 0x77, .targetable = 0x77, .reachable = 0x67};

    // The enemies stand on the left, the party on the right, each from the top down.
    bmenu_view = {.may_pause = true};
    for (int row : RowsOf{btl_masks.targetable}) bmenu_view.actors[row] = {row < 4 ? 500 : 150, 100 + 60 * (row % 4)};

    win_set_layout(mode);
    menu_set_draw_enabled(false);
    btlmenu_frame = 0;
    bmenu_host_fill(btl_host);
    bmenu_state_clear();
    bmenu_start();
    while (!bmenu_is_open(BMWIN_BASE)) steps(1);
    snd_effect_listen([this](int effect) { sounds.push_back(effect); });
}

Desk::~Desk() { snd_effect_listen(nullptr); }

void Desk::steps(int count, uint32_t buttons) {
    buttons_down = buttons;
    while (count-- > 0) bmenu_step([] { input_override(buttons_down); });
}

void Desk::keys(std::string_view keys) {
    static const std::map<char, uint32_t> BUTTONS = {
        {'A', BUTTON_CONFIRM}, {'B', BUTTON_CANCEL}, {'u', BUTTON_UP},     {'d', BUTTON_DOWN},
        {'l', BUTTON_LEFT},    {'r', BUTTON_RIGHT},  {'N', BUTTON_MENU},   {'W', BUTTON_PAGE_DOWN},
        {'P', BUTTON_PAUSE},   {'T', BUTTON_TARGET}, {'H', BUTTON_ASSIST}, {'.', 0}};
    for (char key : keys) {
        if (key == ' ') continue;
        steps(1, BUTTONS.at(key));
        steps(STEPS_TO_SETTLE);
    }
}

void Desk::ready(int actor) {
    btl_ready_queue_add(actor);
    steps(STEPS_TO_SETTLE);
    sounds.clear();
}

std::string Desk::pushed() {
    std::ostringstream out;
    for (int i = 0; i < btl_queues.chosen_count; i++) {
        const QueuedAction& action = btl_queues.chosen[i];
        out << (i ? ", " : "") << std::dec << action.actor << ' ' << action.command << ' ' << action.sub_id << ' '
            << std::hex << action.targets;
    }
    return out.str();
}
