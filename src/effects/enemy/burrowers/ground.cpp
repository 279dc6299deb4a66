// Two strips of the floor, one the other's mirror image, through which a hump travels and leaves a ridge with clods.
#include "effects/enemy/burrowers/burrowers.h"
#include "effects/kit/morph.h"
#include "effects/kit/shapes.h"

namespace burrowers {
namespace {

constexpr int WIDTH = 3264, LENGTH = 10000, CLODS = 70, CLOD_SIZE = 130;
constexpr int FRAMES_TO_A_KEY = 4, HEAVING = 28, FRAMES = 73;
constexpr int PEAKS[] = {0, 312, 351, 536, 542, 542, 542, 605}, LAST_KEY = std::size(PEAKS) - 1;

// The hump's way within the strip, from the far end of the burrow to where the enemy comes out.
constexpr Xyz FIRST_HUMP = {1000, 0, -4000}, LAST_HUMP = {850, 0, 3400};
constexpr int HUMP_RADIUS = 850, RIDGE_RADIUS = 700;

constexpr Placement STRIPS[] = {
    {.at = {1000, -8, 0}, .angles = {0, -128, 0}, .scale = {4096, 4096, 3328}},
    {.at = {-1000, -8, 0}, .angles = {0, 128, 0}, .scale = {4096, 4096, 3328}, .mirror = MIRROR_X}};

int mound(Xyz at, Xyz middle, int radius, int height) {
    const int inwards = std::max(PSX_ONE - eff_length(at - middle) * PSX_ONE / radius, 0);
    return eff_mix(0, height, eff_curve(Curve::Smooth, inwards));
}

// Of the way, the point that is level with `at`, but not beyond `end`.
Xyz on_the_way(Xyz at, Xyz end) {
    const int z = std::clamp(at.z, FIRST_HUMP.z, end.z);
    return FIRST_HUMP + (LAST_HUMP - FIRST_HUMP).scaled(z - FIRST_HUMP.z, LAST_HUMP.z - FIRST_HUMP.z);
}

int height_at(Xyz at, int key) {
    const Xyz hump = FIRST_HUMP + (LAST_HUMP - FIRST_HUMP).scaled(std::max(key - 1, 0), LAST_KEY - 1);
    return std::max(mound(at, hump, HUMP_RADIUS, PEAKS[key]),
                    mound(at, on_the_way(at, hump), RIDGE_RADIUS, PEAKS[key] / 2));
}

struct Strip {
    EffectMesh mesh = reshaped(mesh_grid(WIDTH, LENGTH, 10, 30), [](Xyz at) { return at + Xyz(WIDTH / 2, 0, 0); });
    int grid_vertices = int(mesh.vertices.size());
    std::vector<MeshPose> poses;

    Strip() {
        for (int n = 0; n < CLODS; n++) add_clod(n);
        for (int key = 0; key <= LAST_KEY; key++) poses.push_back(pose(key));
    }

    void add_clod(int number) {
        const Xyz middle =
            FIRST_HUMP + (LAST_HUMP - FIRST_HUMP).scaled(number, CLODS - 1) + eff_on_ring(1565 * number, 450);
        MeshFace& face = mesh.faces.emplace_back();
        for (int corner = 0; corner < 3; corner++) {
            face.corners[corner].vertex = int(mesh.vertices.size());
            mesh.vertices.push_back(middle + eff_on_ring(700 * number + corner * PSX_TURN / 3, CLOD_SIZE));
        }
    }

    // A clod stands up by its first corner.
    MeshPose pose(int key) const {
        MeshPose pose = mesh.vertices;
        for (int n = 0; n < std::ssize(pose); n++) {
            const int height = height_at(pose[n], key);
            const bool is_tip = n >= grid_vertices && (n - grid_vertices) % 3 == 0;
            pose[n].y = -height - (is_tip ? std::min(2 * height, 2 * CLOD_SIZE) : 0);
        }
        return pose;
    }

    // What is turned up is dark, and the clods are light.
    EffectMesh wearing(const GroundPicture& floor, const Placement& place) const {
        EffectMesh worn = floor.mapped(mesh, place);
        for (MeshFace& face : worn.faces) {
            const int turned_up = std::min(height_at(mesh.centre_of(face), LAST_KEY), 250);
            for (MeshCorner& corner : face.used()) corner.colour = FULL_TINT - (face.count == 4 ? turned_up / 4 : 0);
        }
        return worn;
    }

    // Any of the vertices that rise on the way to the next key.
    std::optional<int> rising_vertex(int key) const {
        const int first = rand_below(grid_vertices);
        for (int n = 0; n < grid_vertices; n++)
            if (const int vertex = (first + n) % grid_vertices; poses[key + 1][vertex].y < poses[key][vertex].y)
                return vertex;
        return {};
    }
};

}  // namespace

GroundPicture capture_floor() { return GroundPicture({}, 5000); }

// Its own shades come in as it heaves. The dust is thrown over each strip in turn.
void heave_ground(const GroundPicture& floor, const Dust& dust) {
    static const Strip STRIP;
    std::array meshes = {STRIP.wearing(floor, STRIPS[0]), STRIP.wearing(floor, STRIPS[1])};
    eff_show(FRAMES, [=, side = 0](Frame frame) mutable {
        const EffectMeshDraw draw = {
            .texture = floor.texture(), .fade = Ramp{{0, 4096}, {HEAVING, 0}}(frame), .far_colour = FULL_TINT};
        for (int n = 0; n < 2; n++) {
            eff_morph(meshes[n], STRIP.poses, (frame + 1) * PSX_ONE / FRAMES_TO_A_KEY);
            eff_draw_mesh(meshes[n], draw, STRIPS[n]);
        }
        for (int n = 0; n < 3 && frame < HEAVING; n++, side = 1 - side)
            if (const std::optional<int> vertex = STRIP.rising_vertex(frame / FRAMES_TO_A_KEY))
                add_dust(dust, eff_world_point(inside(STRIPS[side]), meshes[side].vertices[*vertex]));
    });
}

}  // namespace burrowers
