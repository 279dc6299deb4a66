// The shell of ice: its triangles come flying out of the bolts, close over the targets, burst, and fall in as fire.
#include "effects/kit/shapes.h"
#include "effects/summons/lightning_cage/scenes.h"

namespace lightning_cage {
namespace {

// Turns the pieces of the bolts into a shell of ice and breaks it up again, always with the one
// mesh that shell() builds. A face's index ties the stages together: face / 2 is its piece of a
// bolt, and its normal is the way it stands off. close_cage brings the triangles in,
// freeze_and_burst shows them whole and then throws them out, and draw_shards_in goes on with a
// fireball for every second one. The lines and the glow are separate props at the heart.
constexpr Xyz HEART = {0, -1000, 0};
constexpr int SPREAD = 2000;  // how far a triangle stands off when the shell is open

// Half of it is under the floor. 280 triangles, two for each piece of the bolts.
const EffectMesh& shell() {
    // Built on the first call and then kept, since the functions here ask for it again for single
    // faces.
    static const EffectMesh mesh = [] {
        // 20 sides and 8 bands give 6 * 20 * 2 triangles between the poles and 2 * 20 at them, 280
        // in all. Other numbers here would need another number of bolt pieces.
        const EffectMesh smooth = mesh_ball({4100, 4400, 4100}, 20, 8);
        const EffectMesh jagged = reshaped(triangulated(smooth), [n = 0](Xyz at) mutable {
            n++;
            // The squares modulo 7 are 0, 1, 2 or 4, so the points are scaled by one of four
            // amounts from 3700 to 4380. For n = 3 that is 3700 + 2 * 170 = 4040.
            return at.scaled(3700 + n * n % 7 * 170);
        });
        return textured(sunlit(jagged, {50, 100, 200}, 255), {0, 0, 127, 127});
    }();
    return mesh;
}

Xyz standing_off(int face, int share = PSX_ONE) {
    return shell().normal_of(shell().faces[face]).scaled(SPREAD).scaled(share);
}

// The same triangles, each showing a corner of its piece's tile.
EffectMesh with_bolt_texture(const std::vector<BoltPiece>& pieces) {
    // Each triangle is a quarter of a 64-pixel tile, with its point in the middle: the even faces
    // take the top quarter, the odd ones the left.
    constexpr int PATTERN[2][3][2] = {{{0, 0}, {63, 0}, {32, 32}}, {{0, 63}, {0, 0}, {32, 32}}};
    EffectMesh cage = shell();
    for (size_t face = 0; face < cage.faces.size(); face++) {
        // There must be a piece for every two faces, as nothing checks the index.
        const int variant = pieces[face / 2].variant;
        for (int n = 0; MeshCorner & corner : cage.faces[face].used()) {
            const auto [u, v] = PATTERN[face % 2][n++];
            corner = {corner.vertex, FULL_TINT, variant % 4 * 64 + u, (variant & 4 ? 128 : 0) + v};
        }
    }
    return cage;
}

void draw_pieces(const EffectMesh& mesh, Entry texture, int fade, const Placement& placement, const auto& offset_of) {
    // At PSX_ONE nothing would be seen. The callers rely on this to leave out a layer that has
    // faded.
    if (fade >= PSX_ONE) return;
    eff_draw_mesh_per_poly(mesh, {.texture = files.texture(texture), .fade = fade}, placement,
                           [&](int face, MeshPiece& piece) {
                               piece.offset = offset_of(face);
                               return true;
                           });
}

// On every second triangle.
void draw_fireballs(const Space& in, int scale, const auto& place_of) {
    for (int face = 0; face < std::ssize(shell().faces); face += 2)
        eff_draw_sprite({files.sprite(FIREBALL)}, {.at = place_of(shell().centre_of(shell().faces[face]), face),
                                                   .scale = scale,
                                                   .facing = Facing::Eye,
                                                   .in = in});
}

void draw_burst(const Show& show, int progress) {
    // The fire starts only in the second half. At progress 3072 burnt is 2048: the ice is half
    // faded, the shell is at three quarters of its size and the fireballs are at 4096.
    const int open = eff_camscript_ease_a(progress, 767), burnt = std::max(2 * progress - PSX_ONE, 0);
    const Placement placement = {.angles = {progress, 2 * progress, 0}, .scale = PSX_ONE - burnt / 2, .in = show.in};
    draw_pieces(shell(), GLOWING_ICE, burnt, placement, [&](int face) { return standing_off(face, open); });
    if (burnt > 0)
        draw_fireballs(inside(placement), 2 * burnt,
                       [&](Xyz centre, int face) { return centre + standing_off(face, open); });
}

}  // namespace

// In fifteen frames the triangles fly from the bolts to round the shell's place, and in as many more they close up.
// Meanwhile they turn from lightning to ice.
void close_cage(const Show& show, const std::vector<BoltPiece>& pieces) {
    constexpr int HALF = 15;
    eff_show(2 * HALF, [=, cage = with_bolt_texture(pieces)](Frame age) {
        const bool closes = age >= HALF;
        const int progress = age % HALF * PSX_ONE / HALF;
        // The change to ice spans both halves. It starts in the middle of the first, is at 2048
        // when the second begins and is complete by the middle of that.
        const int frozen = closes ? std::min(progress + 2048, PSX_ONE) : std::max(progress - 2048, 0);
        const int eased = eff_camscript_ease_a(progress, closes ? -767 : 960);
        const int turn = !closes ? progress : progress < 3072 ? HALF_TURN - progress * PSX_ONE / 3072 : 0;
        const auto offset_of = [&](int face) {
            if (closes) return standing_off(face, PSX_ONE - eased);
            const Xyz start = pieces[face / 2].at;
            // An offset counts from the triangle's own place in the shell. Taking off its centre
            // therefore puts it right on its piece of the bolt at the start.
            return eff_mix(start - cage.centre_of(cage.faces[face]), standing_off(face) + start / 4, eased);
        };
        const Placement placement = {.angles = {0, turn, 0}, .in = show.in};
        draw_pieces(cage, BOLT_TEXTURE, frozen, placement, offset_of);
        // Both layers share the offsets and the placement, and their fades add up to PSX_ONE, so
        // one gives way to the other on the same triangles.
        draw_pieces(shell(), GLOWING_ICE, PSX_ONE - frozen, placement, offset_of);
    });
}

void freeze_and_burst(const Show& show) {
    eff_show(40, [=](Frame age) {
        if (age < 20)
            return eff_draw_mesh(shell(), {.texture = files.texture(SOLID_ICE), .front_only = true}, {.in = show.in});
        draw_burst(show, (age - 20) * PSX_ONE / 20);
    });
}

void draw_shards_in(const Show& show) {
    eff_show(25, [=](Frame age) {
        // All places are scaled towards the origin by what is left, from 4096 at the start down to
        // almost nothing.
        const int left = PSX_ONE - eff_camscript_ease_a(age * PSX_ONE / 25, -384);
        draw_fireballs(show.in, 8192, [&](Xyz centre, int face) { return (centre + standing_off(face)).scaled(left); });
    });
}

void shoot_lines(const Show& show) {
    for (int n = 0; n < 3; n++)
        eff_task_add(Prop{.look = files.model(LINE),
                          .at = HEART,
                          .life = 6,
                          .scale = {{0, 0}, {3, 16384}},
                          .scale_y = 16384,
                          .scale_z = 16384,
                          .fade = fading_out(3, 3),
                          .angles = {rand_from(256, 1024), rand_angle(), 0},
                          .in = show.in});
}

void glow_in_the_shell(const Show& show) {
    eff_task_add(Prop{.look = files.model(FLASH),
                      .at = HEART,
                      .life = 10,
                      .scale = {{0, 2048}, {5, 24576}},
                      .fade = fading_out(5, 5),
                      .facing = Facing::Eye,
                      .in = show.in});
}

}  // namespace lightning_cage
