/*
 * Moves the pointer that chooses who is struck, one actor or many at once. bmenu_target_begin
 * places it by the flags, bmenu_target_frame follows the buttons on each call, and
 * bmenu_target_mask turns the cursor into rows. The first two fetch the mask anew from btl_masks
 * before they use it, so the pointer can leave an actor who has dropped out. Where one side
 * surrounds the other, `group` and `side` have to change together.
 */
#include "battle/menu/targets.h"

#include <cstdlib>

#include "battle/menu/menu.h"
#include "sound/sound.h"
#include "state/battle_commands.h"
#include "state/battle_formation.h"
#include "ui/input.h"
#include "ui/layout.h"
#include "ui/sounds.h"

namespace {

constexpr RowMask rows_of(TargetSide side) {
    return side == TargetSide::Party ? PARTY_SIDE : side == TargetSide::Enemies ? ENEMY_SIDE : ALL_ROWS;
}
constexpr TargetSide side_of(int actor) { return actor < FIRST_ENEMY_ROW ? TargetSide::Party : TargetSide::Enemies; }
constexpr TargetSide opposite(TargetSide side) {
    return side == TargetSide::Party ? TargetSide::Enemies : TargetSide::Party;
}

// The side that stands in two groups, with the other between them; Either where none does.
TargetSide outer_side() {
    const int layout = btl_formation.setup.layout;
    if (layout == LAYOUT_SURROUNDED) return TargetSide::Enemies;
    // Either stands for no surrounding here, so it has to be ruled out before the answer is
    // compared with a cursor's side.
    return layout_is_surrounding(layout) ? TargetSide::Party : TargetSide::Either;
}

void refresh_mask(TargetCursor& cursor) {
    cursor.mask = cursor.only_reach ? btl_masks.reachable : btl_masks.targetable;
}

// The first of the rows after `row`, going round; `row` itself when there are none.
int next_row(RowMask rows, int row) {
    // The last step comes back to `row` itself, so a lone actor is found again.
    for (int step = 1; step <= BATTLE_ROWS; step++)
        if (row_in(rows, (row + step) % BATTLE_ROWS)) return (row + step) % BATTLE_ROWS;
    return row;
}

// For a pointer whose actor can't be picked. It stays on that actor's side while anybody is left there.
void move_on(TargetCursor& cursor) {
    const RowMask allowed = cursor.mask & rows_of(cursor.side), near = allowed & rows_of(side_of(cursor.actor));
    // If `allowed` is empty too, next_row gives back the old actor, and the cursor goes on
    // pointing at someone outside the mask.
    cursor.pointed_at = cursor.actor = next_row(near ? near : allowed, cursor.actor);
}

int group_of(const TargetCursor& cursor) {
    for (int group = 0; group < GROUP_COUNT; group++)
        if (row_in(cursor.mask & btl_masks.groups[group], cursor.actor)) return group;
    return 0;
}

// Whether `to` lies in the quarter of the screen to which `way` points. Its parts are -1, 0 or 1.
bool lies_towards(WinPoint way, WinPoint to) {
    if (way.x * to.x < 0 || way.y * to.y < 0) return false;
    // A single direction covers 45 degrees to either side: right takes (30, -20) but not (30,
    // -40), which right and up together do take.
    if (way.x == 0) return std::abs(to.y) >= std::abs(to.x);
    return way.y != 0 || std::abs(to.x) >= std::abs(to.y);
}

int nearest_towards(const TargetCursor& cursor, WinPoint way) {
    // Here the special row counts with the enemies.
    const RowMask rows = cursor.side == TargetSide::Either  ? ALL_ROWS
                         : cursor.side == TargetSide::Party ? MEMBER_ROWS
                                                            : RowMask(~MEMBER_ROWS);
    const BattleMenuView::Actor& from = bmenu_view.actors[cursor.actor];
    int nearest = cursor.actor, least = INT32_MAX;
    for (int row : RowsOf{unsigned(cursor.mask & rows & ~row_bit(cursor.actor))}) {
        const WinPoint to = {bmenu_view.actors[row].x - from.x, bmenu_view.actors[row].y - from.y};
        // Only a smaller distance replaces the nearest, so a tie stays with the row met first. The
        // halving rounds down, which makes sums of 50 and 51 equal.
        const int distance = (std::abs(to.x) + std::abs(to.y)) / 2;
        if (!lies_towards(way, to) || distance >= least) continue;
        nearest = row;
        least = distance;
    }
    return nearest;
}

void move_by_buttons(TargetCursor& cursor) {
    const bool up = input_repeat(BUTTON_UP), down = input_repeat(BUTTON_DOWN);
    const bool left = input_repeat(BUTTON_LEFT), right = input_repeat(BUTTON_RIGHT);
    if (!(up || down || left || right)) return;
    snd_play_effect(MENU_SOUND_CURSOR);
    // Opposite buttons cancel the whole move, even with a third one held. The sound has been
    // played by then.
    if ((up && down) || (left && right) || !(cursor.flags & TARGET_CHOSEN)) return;
    cursor.actor = nearest_towards(cursor, {right - left, down - up});
}

// Left and right go round the three groups, or from flank to flank where the side is fixed. An empty one bars the way.
void switch_group(TargetCursor& cursor, TargetSide outer, bool left, bool right) {
    const int flank = cursor.group == NEAR_FLANK ? NEAR_FLANK : FAR_FLANK;
    // While the inner side is aimed at, the pointer counts as in the middle, whatever `group`
    // says.
    const int from = cursor.side == outer ? flank : MIDDLE_GROUP;
    const bool onwards = outer == TargetSide::Enemies ? !left : left && !right;
    // Adding GROUP_COUNT - 1 is a step back without a negative remainder.
    const int next = (from + (onwards ? 1 : GROUP_COUNT - 1)) % GROUP_COUNT;
    // The subtraction swaps the two flanks, which needs NEAR_FLANK to be 0.
    const int to = cursor.flags & TARGET_FIXED_SIDE ? FAR_FLANK - from : next;
    if (to == from || !(cursor.mask & btl_masks.groups[to])) return;
    cursor.group = to;
    cursor.side = to == MIDDLE_GROUP ? opposite(outer) : outer;
}

void switch_side(TargetCursor& cursor) {
    const bool left = menu_key_repeat_only(BUTTON_LEFT), right = menu_key_repeat_only(BUTTON_RIGHT);
    if (!left && !right) return;
    snd_play_effect(MENU_SOUND_CURSOR);
    if (!(cursor.flags & TARGET_CHOSEN)) return;
    if (outer_side() != TargetSide::Either)
        switch_group(cursor, outer_side(), left, right);
    else if (!(cursor.flags & TARGET_FIXED_SIDE))
        cursor.side = opposite(cursor.side);
}

// One actor a picture. It doesn't wait for a picture to leave somebody who won't be struck.
void go_round(TargetCursor& cursor) {
    RowMask rows = cursor.mask & rows_of(cursor.side);
    if (cursor.side != TargetSide::Either && outer_side() != TargetSide::Either) rows &= btl_masks.groups[cursor.group];
    if (menu_draw_enabled() || !row_in(rows, cursor.pointed_at)) cursor.pointed_at = next_row(rows, cursor.pointed_at);
}

void toggle_whole_side(TargetCursor& cursor) {
    constexpr int NEEDED = TARGET_ONE_OR_ALL | TARGET_CHOSEN;
    // Both bits of NEEDED must be set and TARGET_EVERYONE clear, hence the comparison in place of
    // a plain test.
    if ((cursor.flags & (NEEDED | TARGET_EVERYONE)) != NEEDED) return;
    if (!menu_key_repeat_only(BUTTON_PAGE_UP | BUTTON_PAGE_DOWN)) return;
    snd_play_effect(MENU_SOUND_CURSOR);
    cursor.whole = !cursor.whole;
    // The side is that of the actor picked last. Going back to one actor lets the pointer cross
    // between the sides again.
    if (!(cursor.flags & TARGET_FIXED_SIDE)) cursor.side = cursor.whole ? side_of(cursor.actor) : TargetSide::Either;
    cursor.group = group_of(cursor);
}

}  // namespace

void bmenu_target_begin(TargetCursor& cursor, int flags, int user) {
    refresh_mask(cursor);
    cursor.flags = flags;
    cursor.whole = flags & TARGET_WHOLE_SIDE;
    if (cursor.whole && flags & TARGET_EVERYONE) {
        // `actor` keeps its old value here, and the check below moves it if that one can't be
        // picked.
        cursor.side = TargetSide::Either;
    } else {
        const TargetSide side = flags & TARGET_FOES ? opposite(side_of(user)) : side_of(user);
        // An enemy who aims at its whole own side starts from the first enemy row and not from
        // itself.
        const bool at_user = side == side_of(user) && !(cursor.whole && row_is_enemy(user));
        cursor.actor = at_user ? user : side == TargetSide::Party ? 0 : FIRST_ENEMY_ROW;
        cursor.side = cursor.whole || flags & TARGET_FIXED_SIDE ? side : TargetSide::Either;
    }
    if (!row_in(cursor.mask, cursor.actor)) move_on(cursor);
    cursor.group = group_of(cursor);
    cursor.pointed_at = cursor.actor;
}

void bmenu_target_frame(TargetCursor& cursor) {
    refresh_mask(cursor);
    if (cursor.whole) {
        if (cursor.side != TargetSide::Either) switch_side(cursor);
        go_round(cursor);
    } else {
        // When the picked actor has dropped out, this step goes to finding another, and the
        // direction buttons aren't read.
        if (row_in(cursor.mask, cursor.actor))
            move_by_buttons(cursor);
        else
            move_on(cursor);
        cursor.pointed_at = cursor.actor;
    }
    toggle_whole_side(cursor);
}

RowMask bmenu_target_mask(const TargetCursor& cursor) {
    if (!cursor.whole) return row_bit(cursor.actor);
    // In a surrounding only the outer side is cut down to one group. The side between the flanks
    // is taken whole.
    const bool one_group = cursor.side != TargetSide::Either && cursor.side == outer_side();
    return cursor.mask & rows_of(cursor.side) & (one_group ? btl_masks.groups[cursor.group] : ALL_ROWS);
}
