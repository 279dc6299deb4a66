// Which actor is drawn when; actor_draw.cpp does the drawing.
#include "arena/actor.h"
#include "arena/actor_draw.h"
#include "state/game_clock.h"

namespace {

struct ActorDrawRequest {
    bool enabled = false;
    ActorPass pass = ActorPass::Opaque;
    std::optional<Attachment> attachment;
    bool drawn = false;
};

std::array<ActorDrawRequest, BATTLE_ROWS> requests;

void draw_if_open(int row, ActorPass pass) {
    const ActorDrawRequest& request = requests[row];
    const bool is_creature = row == SPECIAL_ROW;
    const bool is_open = !request.drawn || (is_creature && btl_paused);
    if (!request.enabled || request.pass != pass || !is_open) return;
    // A death may have ended since the request, and has put the enemy back as it was.
    if (pass == ActorPass::Blended && row_is_enemy(row) && !btl_actors[row].flags.on_field) return;

    btl_actor_draw(row);
    if (is_creature) return;
    if (request.attachment == Attachment::Weapon) btl_actor_draw_weapon(row);
    if (request.attachment == Attachment::SecondModel) btl_actor_draw_model2(row);
}

}  // namespace

void btl_actor_draw_immediate(bool enable, Attachment attachment, int row) {
    if (!row_is_valid(row)) return;
    const BattleActor& actor = btl_actors[row];
    requests[row] = {.enabled = enable,
                     .pass = actor.flags.blended ? ActorPass::Blended : ActorPass::Opaque,
                     .attachment = actor.has_attachment ? std::optional(attachment) : std::nullopt};
    draw_if_open(row, ActorPass::Opaque);
    requests[row].drawn = requests[row].pass == ActorPass::Opaque;
}

void btl_draw_requests_reset() { requests = {}; }

void btl_actors_draw(ActorPass pass) {
    const bool enemies_first = btl_party_rides();
    for (int i = 0; i < BATTLE_ROWS; i++) {
        const int row = enemies_first ? BATTLE_ROWS - 1 - i : i;
        if (row != SPECIAL_ROW) draw_if_open(row, pass);
    }
}

void btl_special_actor_draw(ActorPass pass) { draw_if_open(SPECIAL_ROW, pass); }

bool btl_party_rides() {
    return std::any_of(btl_actors.begin(), btl_actors.begin() + SPECIAL_ROW,
                       [](const BattleActor& member) { return member.ride.has_value(); });
}
