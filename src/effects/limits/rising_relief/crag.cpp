#include "effects/limits/rising_relief/crag.h"

#include <cmath>

#include "effects/kit/shapes.h"

namespace rising_relief {
namespace {

constexpr int HALF_WIDTH = 2190, FRONT = -3695, BACK = 3414, TOP = 2259;
constexpr int COLUMNS = 13, ROWS = 20;
constexpr int CLEFT = -2273, CLEFT_OPENING = 694;  // it lies on a row of vertices

// 1 at a spot, and nothing from these distances on.
float near_to(Xyz at, int x, int z, float across, float along) {
    return std::max(1 - std::hypot(float(at.x - x) / across, float(at.z - z) / along), 0.0f);
}

float in_hollow(Xyz at) { return near_to(at, at.x < 0 ? -HOLLOW.x : HOLLOW.x, HOLLOW.z, 640, 700); }
float in_cleft(Xyz at) { return near_to(at, 0, CLEFT, 1750, 340); }

// A mound, with a ridge between two hollows, and a cleft across its foot.
int height_at(Xyz at) {
    const float from_middle = 1 - near_to(at, 0, (FRONT + BACK) / 2, HALF_WIDTH, (BACK - FRONT) / 2);
    const float rough = 0.95f + 0.05f * std::sin(float(at.x * 7 + at.z * 13));
    float share = rough * std::pow(1 - from_middle * from_middle, 0.55f);
    share -= 0.75f * in_hollow(at);
    share += 0.15f * near_to(at, 0, -1300, 420, 600);
    share *= 1 - std::min(2.2f * in_cleft(at), 0.92f);
    return int(TOP * std::clamp(share, 0.0f, 1.0f));
}

bool lies_over(const EffectMesh& mesh, const MeshFace& face, Xyz point) {
    for (int n = 0; n < 3; n++) {
        const Xyz a = mesh.vertices[face.corners[n].vertex], b = mesh.vertices[face.corners[(n + 1) % 3].vertex];
        if ((point.x - a.x) * (a.z - b.z) + (point.z - a.z) * (b.x - a.x) > 0) return false;
    }
    return true;
}

// How far above the point the highest face lies that is turned upwards.
std::optional<int> surface_above(const EffectMesh& mesh, Xyz point) {
    std::optional<int> highest;
    for (const MeshFace& face : mesh.faces) {
        if (!lies_over(mesh, face, point) || mesh.normal_of(face).y >= 0) continue;
        const int height = eff_plane_distance(point, mesh.vertices[face.corners[0].vertex], mesh.normal_of(face));
        highest = std::max(highest.value_or(height), height);
    }
    return highest;
}

}  // namespace

EffectMesh crag_mesh() {
    EffectMesh mesh = reshaped(triangulated(mesh_grid(2 * HALF_WIDTH, BACK - FRONT, COLUMNS, ROWS)), [](Xyz at) {
        at.z += (FRONT + BACK) / 2;
        return at.with_y(-height_at(at));
    });
    std::erase_if(mesh.faces, [&](const MeshFace& face) { return mesh.centre_of(face).y == 0; });
    return mesh;
}

EffectMesh shaded(EffectMesh crag) {
    crag = sunlit(std::move(crag), 16, 140);
    for (MeshFace& face : crag.faces)
        for (MeshCorner& corner : face.used()) {
            const Xyz at = crag.vertices[corner.vertex];
            corner.colour =
                corner.colour.scaled(int(PSX_ONE * (1 - std::min(1.5f * (in_hollow(at) + in_cleft(at)), 0.85f))));
        }
    return crag;
}

// What lies in front of the cleft drops forward, and its floor half as far.
MeshPose with_cleft_open(MeshPose vertices) {
    constexpr int ROW = (BACK - FRONT) / ROWS;
    for (Xyz& at : vertices) {
        const int opening = eff_cos(at.x * QUARTER_TURN / HALF_WIDTH, CLEFT_OPENING);
        at.z -= opening * std::clamp(CLEFT + ROW - at.z, 0, 2 * ROW) / (2 * ROW);
    }
    return vertices;
}

Riders::Riders() {
    for (int row : RowsOf{ALL_ROWS}) found_[row] = {btl_actor(row).position.y, btl_actor(row).flags.no_shadow};
}

Riders::~Riders() {
    for (int row : RowsOf{moved_}) set_height(row, 0);
}

void Riders::lift(const EffectMesh& mesh, const PsxMatrix& base, int share) {
    for (int row : RowsOf{ALL_ROWS}) {
        const Xyz own_place = eff_untransform(base, btl_actor(row).position).with_y(found_[row].y);
        if (std::abs(own_place.x) > HALF_WIDTH || own_place.z < FRONT || own_place.z > BACK) continue;
        if (const std::optional<int> height = surface_above(mesh, own_place))
            set_height(row, *height * share / PSX_ONE);
    }
}

void Riders::set_height(int row, int above_own) {
    moved_ |= row_bit(row);
    btl_actor(row).position.y = int16_t(found_[row].y - above_own);
    btl_actor(row).flags.no_shadow = found_[row].no_shadow || above_own != 0;
}

}  // namespace rising_relief
