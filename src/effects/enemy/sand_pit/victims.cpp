// The party on the sand pit. Only members are moved; other targets, of a muddled caster, are just hit.
#include "arena/action.h"
#include "arena/placement.h"
#include "effects/enemy/sand_pit/pit.h"
#include "effects/kit/camera_path.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"

namespace {

constexpr int CAUGHT = 15, IN_THE_MIDDLE = 75, GONE = 90;

// The battle's own shadow would stay on the level of the floor.
struct Sinking {
    std::shared_ptr<const SandPit> pit;
    int row;
    Held held = {};
    bool has_shadow = !btl_actor(row).flags.no_shadow;

    void follow_surface() const {
        constexpr int SHADOW_LIFT = 20;
        BattleActor& actor = held.actor(row, HOLD_PLACE | HOLD_FLAGS);
        const int surface = pit->height_at(actor.position);
        actor.position.y = int16_t(held.place(row).y + surface);
        actor.flags.no_shadow = true;
        if (!has_shadow) return;
        const int ahead = actor.shadow.offset == SHADOW_UNDER_ROOT ? 0 : actor.shadow.offset;
        eff_draw_model({SHADOW_MODEL}, {.at = eff_position(row).with_y(surface - SHADOW_LIFT) - eff_ahead(row, ahead),
                                        .angles = {0, eff_facing(row), 0},
                                        .scale = {actor.shadow.width, 0, actor.shadow.depth}});
    }

    bool run(int frame) const {
        follow_surface();
        return frame + 1 < SandPit::FRAMES;
    }
};

// It circles ever faster, spinning, and fades in the middle.
struct Victim {
    Sinking sinking;
    int circled = 0;

    bool run(int frame) {
        const int row = sinking.row;
        if (frame == GONE) {
            end();
            return false;
        }
        sinking.follow_surface();
        if (frame == CAUGHT) eff_hit_post(row);
        if (frame >= CAUGHT) sinking.held.actor(row, HOLD_ANGLES).rotation.y += 256;
        if (frame >= IN_THE_MIDDLE)
            fade((frame - IN_THE_MIDDLE) * PSX_ONE / (GONE - IN_THE_MIDDLE));
        else if (frame >= CAUGHT)
            spiral_in((frame - CAUGHT) * PSX_ONE / (IN_THE_MIDDLE - CAUGHT));
        return true;
    }

    void spiral_in(int progress) {
        circled += progress / 16;
        const Xyz out =
            (sinking.held.place(sinking.row) - SandPit::CENTRE).scaled(PSX_ONE - eff_camscript_ease_a(progress, -767));
        PsxSVector& position = btl_actor(sinking.row).position;
        position = (SandPit::CENTRE + eff_turned(out, {0, circled, 0})).with_y(position.y);
    }

    // A blended actor is added to the picture, so it lights up first, and vanishes as it goes black.
    void fade(int level) const {
        sinking.held.actor(sinking.row, HOLD_FLAGS).flags.blended = true;
        sinking.held.darken(sinking.row, level);
    }

    // One whom the attack has missed is as it was. The others stay away, and nobody waits for their scripts.
    void end() const {
        sinking.held.give_back();
        if (!row_in(btl_connected_mask, sinking.row)) return;
        BattleActor& actor = btl_actor(sinking.row);
        actor.flags.hidden = actor.flags.suspended = actor.script.finished = true;
    }
};

}  // namespace

void eff_sand_pit_take_party(const std::shared_ptr<const SandPit>& pit, RowMask targets) {
    for (int row : RowsOf{MEMBER_ROWS}) {
        const ActorFlags& flags = btl_actor(row).flags;
        if (!btl_row_taken(row) || flags.hidden || flags.suspended) continue;
        if (row_in(targets, row))
            eff_task_add_essential(Victim{{pit, row}});
        else
            eff_task_add_essential(Sinking{pit, row});
    }
    eff_after(CAUGHT, [=] { eff_hit_all(targets & ~MEMBER_ROWS); });
}
