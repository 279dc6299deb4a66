// The slab that tips up with the targets on it, sheds chunks, falls on its back and breaks.
#include "effects/kit/plume.h"
#include "effects/kit/shapes.h"
#include "effects/kit/shards.h"
#include "effects/summons/tipping_slab/scenes.h"

namespace tipping_slab {
namespace {

constexpr Xyz HINGE = {0, 0, 5000};
constexpr int SIDES = 20, HALF_WIDTH = 3200, HALF_LENGTH = 2080, CLEARANCE = 12;
constexpr int THROWN_AT = 30, BREAKS_AT = 65, FLYING_FRAMES = 15, GLOWS_FROM = 7;

int tilt_at(int age) {
    constexpr Ramp HEAVED = {{0, 0}, {10, -176}};
    const int thrown = std::max(age - THROWN_AT, 0);
    return HEAVED(age) - thrown * thrown * 3 / 2;
}

// From a round shape of radius 4096 to a ragged oblong that reaches from the hinge towards -z.
EffectMesh cut_out(const EffectMesh& round) {
    return reshaped(round, [](Xyz at) {
        const int longer = std::max({std::abs(at.x), std::abs(at.z), 1}), radius = eff_length(at.on_floor());
        const int ragged = PSX_ONE - std::abs(at.x * 7 + at.z * 3) % 5 * 110;
        const Xyz square = at.scaled(radius + 3 * longer, 4 * longer).scaled(ragged);
        return Xyz(square.x * HALF_WIDTH / PSX_ONE, at.y - CLEARANCE, (square.z - PSX_ONE) * HALF_LENGTH / PSX_ONE);
    });
}

const EffectMesh& outline() {
    static const EffectMesh mesh = coloured(cut_out(mesh_disc(PSX_ONE, SIDES)), [](Xyz) { return Rgb(20, 10, 4); });
    return mesh;
}

// Its top is the floor as it was. Below that it is rough earth.
EffectMesh slab_of(const Soil& soil, const Show& show) {
    const EffectMesh smooth =
        cut_out(mesh_lathe({{0, 0}, {2048, 0}, {4096, 0}, {3800, 330}, {2800, 520}, {1400, 640}, {0, 700}}, SIDES));
    const EffectMesh rough = reshaped(triangulated(smooth), [n = 0](Xyz at) mutable {
        return at.y < 0 ? at : at.with_y(at.y + n++ * 7 % 5 * 110 - 220);
    });
    EffectMesh slab = soil.solid.mapped(rough, {.at = HINGE, .in = show.in});
    const EffectMesh earth = sunlit(turned(rough, {HALF_TURN, 0, 0}), {10, 4, 2}, {140, 100, 62});
    for (size_t n = 0; n < slab.faces.size(); n++)
        if (slab.centre_of(slab.faces[n]).y > 0) slab.faces[n] = earth.faces[n];
    return slab;
}

Xyz any_vertex(const EffectMesh& mesh) { return mesh.vertices[rand_below(int(mesh.vertices.size()))]; }

// They slide towards the hinge, and stay where they are once they have passed it.
void lift(const Show& show, RowMask riders, int tilt, int slid) {
    for (int row : RowsOf{riders}) {
        BattleActor& actor = show.held.actor(row, HOLD_PLACE | HOLD_ANGLES);
        const Xyz on_the_slab = show.local(show.held.place(row)) + Xyz(0, 0, slid) - HINGE;
        if (on_the_slab.z < 0) actor.position = show.world(eff_turned(on_the_slab, {tilt, 0, 0}) + HINGE);
        actor.rotation.x = int16_t(-tilt);
    }
}

Clod chunk_at(const SharedSoil& soil, Xyz in_battle_space) {
    return {.soil = soil,
            .at = in_battle_space,
            .gravity = {0, 20, 0},
            .bounce = {1024},
            .life = 15,
            .scale = rand_from(1024, 3072),
            .fade = {{9, 0}, {10, 2048}, {15, 4096}},
            .spin = Xyz(rand_below(16), rand_below(16), rand_below(16)) * 16};
}

// Dirt that spurts from under the fallen slab's rim, leaning away from the hinge.
Plume any_spurt(const Show& show) {
    const Xyz rim = any_vertex(outline()) + rand_in_box(300), outwards = {rim.x, 0, -rim.z};
    const Xyz axis = eff_leaning(rand_from(512, 512), show.facing + psx_atan2(outwards.x, outwards.z));
    return {files.sprite(SPRAY), show.world(HINGE + outwards.scaled(3072)), axis, rand_from(10240, 10240)};
}

// The pieces set off a frame before they are first seen.
void break_up(const Show& show, const SharedSoil& soil, const EffectMesh& slab, const Placement& fallen) {
    Shards pieces(slab,
                  {.life = FLYING_FRAMES,
                   .fade = {{GLOWS_FROM - 1, 0}, {GLOWS_FROM, 2184}, {14, 4095}},
                   .order = Order::Yxz,
                   .draw = {.blend = Blend::Opaque, .texture = soil->solid.texture()}},
                  fallen, [&](Shard& shard) {
                      const Xyz corner = slab.vertices[slab.faces[shard.number].corners[0].vertex];
                      shard.velocity = (corner >> 5).with_y(rand_from(10, 190));
                      shard.drag = 256;
                      shard.angles = shard.spin = {rand_below(256), rand_below(256), rand_below(256)};
                      eff_fly(shard.at, shard.velocity, {}, shard.drag);
                  });
    eff_show(FLYING_FRAMES, [soil, pieces](Frame age) mutable {
        if (age.at(GLOWS_FROM)) pieces.look.draw = {.texture = soil->fading.texture(), .front_only = true};
        pieces.run(age);
    });
    eff_show(6, [=, spurts = Swarm<Plume>()](Frame) {
        for (int n = 0; n < 10; n++) spurts.add(any_spurt(show));
    });
}

}  // namespace

void tip_the_slab(const Show& show, const SharedSoil& soil, RowMask riders) {
    const Swarm<Puff> smoke;
    for (int n = 0; n < 30; n++) smoke.add(smoke_at(show, HINGE + any_vertex(outline()), rand_from(8192, 4096)));

    eff_timeline(BREAKS_AT + FLYING_FRAMES + 1, [=, slab = slab_of(*soil, show), chunks = Swarm<Clod>()](Frame age) {
        constexpr Ramp DARKNESS = {{BREAKS_AT, 235}, {BREAKS_AT + FLYING_FRAMES, 0}};
        const Placement placement = {
            .at = HINGE, .angles = {tilt_at(std::min<int>(age, BREAKS_AT - 1)), 0, 0}, .in = show.in};
        if (age < BREAKS_AT) {
            lift(show, riders, tilt_at(age + 1), 100 * std::max(age - THROWN_AT, 0));
            eff_draw_mesh(slab, {.blend = Blend::Opaque, .texture = soil->solid.texture(), .front_only = true},
                          placement);
        }
        if (age.at(BREAKS_AT)) break_up(show, soil, slab, placement);
        eff_draw_mesh(outline(), {.blend = Blend::Half, .alpha = DARKNESS(age)},
                      {.at = HINGE + Xyz(0, CLEARANCE / 2, 0), .in = show.in});
        for (int n = 0; n < 2 && age < BREAKS_AT - 1; n++)
            chunks.add(chunk_at(soil, eff_world_point(inside(placement), any_vertex(slab))));
    });
}

}  // namespace tipping_slab
