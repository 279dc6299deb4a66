/*
 * Draws meshes whole, or with each face turned, scaled and moved on its own. Both ways make a
 * plain and a textured pen once per drawing and pick one for each face. Both end in the same
 * routine, which fades the corner colours and sends a triangle or a quad.
 */
#include "effects/mesh.h"

#include "arena/screen.h"
#include "engine/config.h"
#include "model/packet.h"

namespace {

// The pens of one drawing.
struct Pens {
    Pen plain, textured;

    Pens(const EffectMeshDraw& draw, const Placement& placement)
        : plain(placement, {draw.blend, {}, 0, draw.alpha, draw.front_only}),
          textured(placement, {draw.blend, draw.texture, 0, draw.alpha, draw.front_only}) {}
    Pen of(const MeshFace& face) const { return face.textured ? textured.with_palette(face.palette) : plain; }
};

void draw_face(const EffectMesh& mesh, const MeshFace& face, const EffectMeshDraw& draw, int fade, Xyz shift,
               const Pen& pen) {
    if (face.textured && !draw.texture) return;
    if (face.textured && face.count == 4) shift += draw.quad_offset;
    // Used as a shift of 1 or 0: a texel column of 100 is read at 50 when halved.
    const int texel_shift = draw.halved_texels && btl_graphics_mode != GRAPHICS_MODE_HIGH;
    const auto corner = [&](int number) {
        const MeshCorner& own = face.corners[number];
        const Rgb colour = face.textured ? draw.tint.value_or(own.colour) : own.colour;
        // The fades of the draw and of a piece add up and may pass the ends: 3000 and 2000 give
        // 5000, held to 4096, which is just the far colour.
        return Corner{mesh.vertices[own.vertex] + shift, eff_mix(colour, draw.far_colour, std::clamp(fade, 0, PSX_ONE)),
                      own.u >> texel_shift, own.v >> texel_shift};
    };
    if (face.count == 4)
        pen.quad(corner(0), corner(1), corner(2), corner(3));
    else
        pen.triangle(corner(0), corner(1), corner(2));
}

}  // namespace

Xyz EffectMesh::centre_of(const MeshFace& face) const {
    Xyz sum;
    for (const MeshCorner& corner : face.used()) sum += vertices[corner.vertex];
    return sum / face.count;
}

Xyz EffectMesh::normal_of(const MeshFace& face) const {
    const auto place = [&](int corner) { return vertices[face.corners[corner].vertex].floats(); };
    // The first three corners decide, even for a quad. If they lie in one line the length is 0,
    // and the answer is a zero vector.
    const Vec3 normal = eff_cross(place(2) - place(0), place(1) - place(0));
    const float length = std::sqrt(eff_dot(normal, normal));
    return length > 0 ? eff_xyz(normal * (PSX_ONE / length)) : Xyz{};
}

void eff_draw_mesh(const EffectMesh& mesh, const EffectMeshDraw& draw, const Placement& placement) {
    const Pens pens(draw, placement);
    if (!gpu_enabled()) return;
    for (const MeshFace& face : mesh.faces) draw_face(mesh, face, draw, draw.fade, {}, pens.of(face));
}

// The pieces are asked for also in a frame that is not drawn, since they may move on as they answer.
void eff_draw_mesh_per_poly(const EffectMesh& mesh, const EffectMeshDraw& draw, const Placement& placement,
                            const std::function<bool(int, MeshPiece&)>& piece_of) {
    const Pens pens(draw, placement);
    const MATRIX view = eff_view_matrix(placement);
    for (int number = 0; number < std::ssize(mesh.faces); number++) {
        MeshPiece piece;
        if (!piece_of(number, piece) || !gpu_enabled()) continue;
        const MeshFace& face = mesh.faces[number];
        const Xyz centre = mesh.centre_of(face);
        MATRIX own = eff_rotation(piece.angles, piece.order);
        if (piece.scale != PSX_ONE) mat_mul3(own, mat_uniform_scale(float(piece.scale) / PSX_ONE), own);
        // The corners come in less the centre, so the face turns and scales about itself before
        // this puts it back. With the centre at x 100 and half scale, a corner at 110 goes to 10,
        // then 5, then 105.
        mat_set_translation((centre + piece.offset).floats(), own);
        draw_face(mesh, face, draw, draw.fade + piece.fade, -centre, pens.of(face).under(mat_mul_affine(own, view)));
    }
}
