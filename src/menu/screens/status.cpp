#include "menu/screens/status.h"

#include "menu/screens/controls.h"
#include "menu/screens/limit_gauge.h"
#include "menu/screens/orb_check.h"
#include "menu/screens/screens.h"
#include "menu/screens/slot_row.h"
#include "menu/screens/texts.h"
#include "state/battle_statuses.h"
#include "state/kernel.h"
#include "ui/status_names.h"

namespace {

StatusScreen& screen = status_screen;

void status_header(const MenuPen& pen, const CharacterRecord& member, int frame) {
    pen.text({255, 13}, text_block16_expanded(BATTLE_TEXT_EXP));
    exp_number_draw(pen, {337, 17}, member.exp);
    exp_bar_draw(pen.moved({332, 42}), member);
    pen.text({255, 62}, text_block16_expanded(BATTLE_TEXT_NEXT_LEVEL));
    exp_number_draw(pen, {400, 66}, member.exp_to_next);
    pen.label({255, 90}, words::LIMIT_LEVEL);
    pen.shifted(pen.width(words::LIMIT_LEVEL)).number({261, 94}, member.limit_level, 1);
    limit_gauge_draw(pen.moved({403, 94}), member, frame);
}

void status_stats(const MenuPen& pen, const CharacterRecord& member, const PartyBattleRecord& record) {
    auto line = [&](int y, words::Label label, int value) {
        pen.label({0, y}, label, INK_CYAN);
        pen.number({141, y + 4}, value, 3);
    };
    int y = 0;
    for (int stat : {STAT_STRENGTH, STAT_DEXTERITY, STAT_VITALITY, STAT_MAGIC, STAT_SPIRIT, STAT_LUCK})
        line(24 * y++, words::STATS[stat], record.stats[stat]);

    const ArmourRecord& armour = kernel_armour(member.armour);
    const int values[] = {record.attack,       kernel_weapon(member.weapon).accuracy,
                          record.defence,      record.stats[STAT_DEXTERITY] / 4 + armour.evade,
                          record.magic_attack, record.magic_defence,
                          armour.magic_evade};
    for (int index = 0; index < std::ssize(values); index++)
        line(176 + 24 * index, words::VALUES[index], values[index]);
}

// The names flow on as in a text, lit where the mask has their bits.
void draw_names(const MenuPen& pen, std::span<const words::Label> names, uint32_t mask, int gap,
                uint32_t left_out = 0) {
    const int room = at(pen.layout, 583) - pen.origin.x;
    int x = 0, line = 0;
    for (size_t bit = 0; bit < names.size(); bit++) {
        if (left_out >> bit & 1) continue;
        if (x + pen.width(names[bit]) > room) {
            x = 0;
            line++;
        }
        pen.shifted(x).label({0, 30 * line}, names[bit], mask >> bit & 1 ? INK_WHITE : INK_GREY);
        x += pen.width(names[bit]) + at(pen.layout, gap);
    }
}

void draw_elements(const MenuPen& pen, const PartyBattleRecord& record) {
    const auto& guards = record.guard_elements;
    const uint16_t masks[] = {record.attack_elements, guards[0], guards[1], guards[2]};
    pen.label({-27, -34}, words::STATUS_PAGES[0], INK_YELLOW);
    pen.labels({}, {0, 72}, words::ELEMENT_ROWS, INK_CYAN);
    for (int row = 0; row < std::ssize(masks); row++)
        draw_names(pen.moved({75, 72 * row}), words::ELEMENTS, masks[row], 17);
}

void draw_statuses(const MenuPen& pen, const PartyBattleRecord& record) {
    const uint32_t masks[] = {record.attack_statuses, record.guard_statuses};
    pen.label({-50, -34}, words::STATUS_PAGES[1], INK_YELLOW);
    pen.labels({-44, -4}, {0, 154}, words::STATUS_ROWS, INK_CYAN);
    for (int row = 0; row < std::ssize(masks); row++)
        draw_names(pen.moved({31, 154 * row - 4}), STATUS_NAMES, masks[row], 10, STATUS_MARKED);
}

void status_screen_draw(int frame) {
    const MenuPen pen{menu_layout()};
    pen.windows({{0, 0, 640, 480}});
    CharacterRecord* member = save_party_member(screen.member);
    if (!member) return;
    const PartyBattleRecord& record = party_battle_records[screen.member];
    pen.member(screen.member, {13, 13}, {103, 16});
    status_header(pen, *member, frame);

    if (screen.page == STATUS_PAGE_ELEMENTS) return draw_elements(pen.moved({63, 154}), record);
    if (screen.page == STATUS_PAGE_STATUSES) return draw_statuses(pen.moved({63, 154}), record);
    status_stats(pen.moved({60, 120}), *member, record);
    command_grid_draw(pen.moved({297, 137}), record);
    equip_block_draw(pen.moved({283, 313}), *member, {0, 32});
}

void status_screen_enter() { screen = {.member = menu_state.selected_member}; }

void status_screen_update(int frame) {
    if (!menu_screen_show(status_screen_draw, frame)) return;
    if (confirm_pressed())
        menu_go_on(screen.page, StatusPage((screen.page + 1) % STATUS_PAGES));
    else if (cancel_pressed())
        menu_screen_leave();
    if (menu_member_step(screen.member)) snd_play_effect(MENU_SOUND_CURSOR);
}

}  // namespace

constinit const ScreenCallbacks STATUS_SCREEN = {status_screen_enter, status_screen_update};
