// A whirlpool opens in the floor among the targets, motes stream into it, and it swallows those whom the spell has
// caught. It posts no hit: the fight goes on from their finished scripts.
#include "arena/action.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "graphics/batch.h"
#include "graphics/texture.h"

enum { FOAM, WATER, SWIRL };
EffectFiles whirlpool_files("MAGIC/ENGULF",
                            {sprites("FOAM.TIM", "FOAM.SPT"), solid_sprites("WATER.TIM", "WATER.SPT").two_sided(),
                             glow_model("SWIRL.RSD", 100)});

namespace {

EffectFiles& files = whirlpool_files;

// Colours 2 to 15 of the water's palette run along its arms.
constexpr int FIRST_FLOWING_COLOUR = 2, FLOWING_COLOURS = 14;

std::vector<uint32_t> flowing_colours() {
    const SfxBatch* water = eff_batch_of(files.texture(WATER), false);
    if (!water || !water->state.texture) return {};
    const std::vector<uint32_t>& palette = water->state.texture->texture_set->format.palette;
    if (std::ssize(palette) < FIRST_FLOWING_COLOUR + FLOWING_COLOURS) return {};
    return {palette.begin() + FIRST_FLOWING_COLOUR, palette.begin() + FIRST_FLOWING_COLOUR + FLOWING_COLOURS};
}

void flow_on(std::vector<uint32_t>& colours) {
    SfxBatch* water = eff_batch_of(files.texture(WATER), false);
    if (!water || colours.empty()) return;
    d3d_sfx_batch_palette_write(0, FLOWING_COLOURS, colours, FIRST_FLOWING_COLOUR, water);
    std::ranges::rotate(colours, colours.end() - 1);
}

void open_pool(Xyz centre) {
    constexpr Ramp SCALE = {{0, 0}, {20, 9472}, {60, 9472}, {70, 0}};
    eff_show(70, [=, colours = flowing_colours()](Frame frame) mutable {
        eff_draw_sprite({files.sprite(WATER)}, {.at = centre, .scale = SCALE(frame), .facing = Facing::Floor});
        eff_draw_sprite({files.sprite(FOAM)},
                        {.at = centre.with_y(-12), .scale = SCALE(frame), .facing = Facing::Floor});
        flow_on(colours);
    });
}

struct Mote {
    static constexpr int FLIGHT = 27;
    Xyz from, to;
    int scale = rand_from(1280, 3328);

    bool run(int age) const {
        const Xyz arc = {0, -eff_sin(age * 2048 / FLIGHT, 1000), 0};
        eff_draw_sprite({strip(files.texture(FOAM), {.u = 128, .palette = 0x7888}), 0, std::min(64 * age, FULL_TINT)},
                        eff_point_matrix(from + (to - from) / FLIGHT * age + arc, scale));
        return age + 1 < FLIGHT;
    }
};

Prop swirl(Xyz centre) {
    return {.look = files.model(SWIRL),
            .at = centre,
            .life = 60,
            .scale = {{0, 0}, {20, 12288}},
            .scale_y = PSX_ONE,
            .brightness = dimming(50, 10),
            .spin = {0, 32, 0}};
}

void swallow(int row, Xyz centre) {
    constexpr int FRAMES = 30;
    const Xyz from = eff_position(row);
    eff_timeline(FRAMES + 1, [=, held = Held(), scale = btl_actor(row).scale](Frame frame) {
        if (frame.at(FRAMES)) {
            held.give_back();
            return btl_actor_anim_finish(row);
        }
        BattleActor& actor = held.actor(row, HOLD_PLACE | HOLD_SCALE);
        actor.scale = scale - scale * frame / FRAMES;
        actor.position = from + (centre - from) / FRAMES * (frame + 1);
    });
}

}  // namespace

void eff_magic26_start(const Cast& cast) {
    const Xyz centre = eff_targets_centre(cast.targets);
    open_pool(centre);
    eff_timeline(30, [=, motes = Swarm<Mote>()](Frame frame) {
        for (int n = 0; n < 3; n++)
            motes.add({centre + Xyz(rand_about(5000), -rand_below(5000), rand_about(5000)), centre});
        if (frame.at(2)) eff_task_add(swirl(centre));
        if (frame.at(20))
            for (int row : RowsOf{unsigned(cast.targets & btl_connected_mask)}) swallow(row, centre);
    });
    eff_sound_play(79);
}
