/*
 * Opens a disc and its rim on the floor, streams motes into their centre and draws the swallowed
 * actors after them. The centre is worked out once and handed to separate tasks, which then run on
 * their own clocks. The main timeline lasts 30 frames and only starts things: motes in each frame,
 * the swirl at frame 2 and the swallowing at frame 20. The disc's colours flow because its palette
 * is rewritten after each draw.
 */
#include "effects/kit/vortex.h"

#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "graphics/batch.h"
#include "graphics/texture.h"

namespace {

constexpr int FIRST_FLOWING_COLOUR = 2, FLOWING_COLOURS = 14;

// A scale that goes with the usual one of the disc.
int in_proportion(const Vortex& vortex, int scale) { return scale * vortex.scale / Vortex{}.scale; }

SfxBatch* batch_of(const SpriteLook& disc) { return eff_batch_of(disc.files->texture(disc.entry), false); }

// Empty when there is no batch, no texture or a palette of fewer than 16 colours; flow_on then
// leaves the disc as it is.
std::vector<uint32_t> flowing_colours(const SpriteLook& disc) {
    const SfxBatch* batch = batch_of(disc);
    if (!batch || !batch->state.texture) return {};
    const std::vector<uint32_t>& palette = batch->state.texture->texture_set->format.palette;
    if (std::ssize(palette) < FIRST_FLOWING_COLOUR + FLOWING_COLOURS) return {};
    return {palette.begin() + FIRST_FLOWING_COLOUR, palette.begin() + FIRST_FLOWING_COLOUR + FLOWING_COLOURS};
}

void flow_on(const SpriteLook& disc, std::vector<uint32_t>& colours) {
    SfxBatch* batch = batch_of(disc);
    if (!batch || colours.empty()) return;
    d3d_sfx_batch_palette_write(0, FLOWING_COLOURS, colours, FIRST_FLOWING_COLOUR, batch);
    // The last colour moves to the front for the next call, so the order comes round again after
    // 14 calls.
    std::ranges::rotate(colours, colours.end() - 1);
}

void open_pool(const Vortex& vortex, Xyz centre) {
    const Ramp scale = {{0, 0}, {20, vortex.scale}, {60, vortex.scale}, {70, 0}};
    // The task owns the colours and is mutable, so each frame's rotation builds on the one before.
    eff_show(70, [=, colours = flowing_colours(vortex.disc)](Frame frame) mutable {
        eff_draw_sprite({vortex.disc}, {.at = centre, .scale = scale(frame), .facing = Facing::Floor});
        eff_draw_sprite({vortex.rim}, {.at = centre.with_y(-12), .scale = scale(frame), .facing = Facing::Floor});
        flow_on(vortex.disc, colours);
    });
}

struct Mote {
    EffectTexture texture;
    Xyz from, to;
    int scale, flight;

    bool run(int age) const {
        // Half a turn over the flight: the mote rises up to 1000 above the straight line and comes
        // back down to it. Up is negative y.
        const Xyz arc = {0, -eff_sin(age * 2048 / flight, 1000), 0};
        // The last age drawn is flight - 1, so a mote goes out one step short of the centre.
        eff_draw_sprite({strip(texture, {.u = 128, .palette = 0x7888}), 0, std::min(64 * age, FULL_TINT)},
                        eff_point_matrix(from + (to - from) / flight * age + arc, scale));
        return age + 1 < flight;
    }
};

Mote mote(const Vortex& vortex, Xyz centre) {
    // The height is never positive, so no mote starts below the centre.
    const Xyz away = rand_in_box(vortex.reach).with_y(-rand_below(vortex.reach));
    return {vortex.motes, centre + away, centre, in_proportion(vortex, rand_from(1280, 3328)), vortex.mote_frames};
}

Prop swirl(const Vortex& vortex, Xyz centre) {
    return {.look = vortex.swirl,
            .at = centre,
            .life = 60,
            .scale = {{0, 0}, {20, in_proportion(vortex, 12288)}},
            .scale_y = PSX_ONE,
            .brightness = dimming(50, 10),
            .spin = {0, 32, 0}};
}

void swallow(int row, Xyz centre) {
    constexpr int FRAMES = VORTEX_HAS_SWALLOWED_AT - VORTEX_SWALLOWS_AT;
    const Xyz from = eff_position(row);
    // One run more than FRAMES: frames 0 to 29 move the actor, and frame 30 gives up the hold
    // before the actor is finished.
    eff_timeline(FRAMES + 1, [=, held = Held(), scale = btl_actor(row).scale](Frame frame) {
        if (frame.at(FRAMES)) {
            held.give_back();
            return btl_actor_anim_finish(row);
        }
        BattleActor& actor = held.actor(row, HOLD_PLACE | HOLD_SCALE);
        actor.scale = scale - scale * frame / FRAMES;
        // The place is a step ahead of the scale: at frame 29 the actor has covered all 30 steps,
        // while a thirtieth of its size is left.
        actor.position = from + (centre - from) / FRAMES * (frame + 1);
    });
}

}  // namespace

void eff_vortex(const Vortex& vortex, RowMask targets, RowMask swallowed) {
    const Xyz centre = eff_targets_centre(targets);
    open_pool(vortex, centre);
    // The last motes start at frame 29 and by default fly for 27 frames, so they are gone before
    // the disc closes at 70.
    eff_timeline(30, [=, motes = Swarm<Mote>()](Frame frame) {
        for (int n = 0; n < 3; n++) motes.add(mote(vortex, centre));
        if (frame.at(2)) eff_task_add(swirl(vortex, centre));
        if (frame.at(VORTEX_SWALLOWS_AT))
            for (int row : RowsOf{swallowed}) swallow(row, centre);
    });
}
