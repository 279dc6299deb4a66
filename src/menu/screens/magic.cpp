/*
 * Handles the buttons of the magic screen and casts spells from the menu. The command's row says
 * which kind of ability is meant, and list(), grid() and entry() all follow from it, so the
 * drawing and the casting agree on what is chosen. Spells lead on to a choice of target, while
 * summons and enemy skills can only be read.
 */
#include "menu/screens/magic.h"

#include "menu/screens/controls.h"
#include "menu/screens/orb_check.h"
#include "menu/screens/screens.h"
#include "menu/screens/texts.h"
#include "party/inventory.h"
#include "party/spell_casting.h"
#include "state/save_vars.h"
#include "ui/message_box.h"

namespace {

MagicScreen& screen = magic_screen;

void choose_command() {
    if (confirm_pressed()) {
        if (!magic_list_known(screen.list())) return menu_refuse();
        // The three list states follow each other in the order of the kinds, so adding the kind to
        // the first gives the right state.
        menu_go_on(screen.state, MagicScreenState(MAGIC_STATE_MAGIC + int{screen.list()}));
    } else if (menu_key_repeat_only(BUTTON_CANCEL)) {
        menu_screen_leave();
    } else if (menu_member_step(screen.caster)) {
        snd_play_effect(MENU_SOUND_CURSOR);
    }
}

void browse() {
    if (menu_key_repeat_only(BUTTON_CANCEL)) menu_go_back(screen.state, MAGIC_STATE_COMMANDS);
}

// A scroll that is under way would stand still, with its rows shifted, until the spell has been cast.
void choose_spell() {
    // When no spell is confirmed, or the list is still moving, the press is handed to browse, so
    // cancel works even during a scroll.
    if (!confirm_pressed() || !list_still(screen.grid())) return browse();
    if (!spell_castable(screen.entry().id) || party_battle_records[screen.caster].hp == 0) return menu_refuse();
    // Each choice of target starts on a single member, whatever was used for the last spell.
    screen.on_all = false;
    menu_go_on(screen.state, MAGIC_STATE_TARGET);
}

void cast() {
    int target = screen.on_all ? WHOLE_PARTY : screen.cursors[MAGIC_STATE_TARGET].row;
    // The state isn't changed after a cast, so the same spell can be cast again at once until the
    // player cancels.
    switch (spell_cast(screen.caster, screen.entry(), target)) {
    case CastOutcome::Nothing: return;
    case CastOutcome::Cast: return snd_play_effect(MENU_SOUND_HEALED);
    // Too little MP gives a message and then the same refusal as any other failure.
    case CastOutcome::TooLittleMp: menu_msgbox_show(text_from_ascii(words::TOO_LITTLE_MP), INK_WHITE); [[fallthrough]];
    case CastOutcome::Refused: return menu_refuse();
    }
}

// Left, right or a page button switches between one member and the whole party, but only if the
// spell has uses for spreading left.
void choose_target() {
    constexpr uint32_t ONE_OR_ALL = BUTTON_LEFT | BUTTON_RIGHT | BUTTON_PAGE_UP | BUTTON_PAGE_DOWN;
    if (confirm_pressed())
        cast();
    else if (cancel_pressed())
        menu_go_back(screen.state, MAGIC_STATE_MAGIC);
    else if (menu_key_pressed_only(ONE_OR_ALL) && screen.entry().uses != 0)
        menu_go_on(screen.on_all, !screen.on_all);
}

// The order is that of MagicScreenState. The last two lists share browse, which knows cancel and
// nothing else.
constexpr std::array<void (*)(), MAGIC_STATES> HANDLERS = {choose_command, choose_target, choose_spell, browse, browse};

void magic_screen_enter() {
    // The cursors are in the order of the states. The lists show seven rows and hold 18 by 3
    // spells, 8 by 2 summons and 12 by 2 enemy skills.
    screen = {.cursors = {list_of_rows(std::size(words::MAGIC_COMMANDS)), list_of_rows(PARTY_ROWS),
                          list_scrolling(7, 18, 3), list_scrolling(7, 8, 2), list_scrolling(7, 12, 2)},
              .caster = menu_state.selected_member};
    spell_wide_counts_trim();
}

// Over a list the command window makes way for the list's name; it is at rest then.
void magic_screen_update(int frame) {
    if (screen.state == MAGIC_STATE_COMMANDS) {
        if (!menu_screen_show(magic_screen_draw, frame)) return;
    } else if (menu_draw_enabled()) {
        magic_screen_draw(frame);
    }
    win_list_step(screen.cursors[screen.state]);
    HANDLERS[screen.state]();
}

}  // namespace

constinit const ScreenCallbacks MAGIC_SCREEN = {magic_screen_enter, magic_screen_update};

const PartyAbility& MagicScreen::entry() const {
    return ability_at(party_battle_records[caster], list(), list_index(grid()));
}

// Spells are always known; each of the other two needs its own flag in the save.
bool magic_list_known(TextKind list) {
    return list == TEXT_SPELL ||
           save_var(VAR_ORB_FLAGS) & (list == TEXT_SUMMON ? GAINED_SUMMON_ORB : GAINED_SKILLS_ORB);
}
