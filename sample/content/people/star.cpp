// The star that fell on Hushwood: it lies where it hit the ground.
#include "sample/content/people/people.h"
#include "sample/figure.h"

namespace sample {
namespace {

constexpr Colour GOLD = rgb(0xFFD040), PALE_GOLD = rgb(0xFFF8C8);
constexpr float TIP = 9, NOTCH = 4.2f;
constexpr int CORNERS = 10, BURIED = 5;

// How a thing gleams depends on its size (src/field/people/model_fx/glow.cpp). Without the buried tip its facets have
// 54 corners, not 60, and so it gleams more often.
MeshGroup half_sunk_star() {
    std::vector<Point3> outline;
    for (int corner = 0; corner < CORNERS; corner++) {
        const float angle = 2 * PI * corner / CORNERS, reach = corner % 2 ? TIP : NOTCH;
        if (corner != BURIED) outline.push_back({reach * std::sin(angle), -reach * std::cos(angle), 0});
    }
    MeshGroup star;
    add_plate(star, outline, {0, 0, 2.6f}, GOLD);
    for (size_t i = 0; i < star.vertices.size(); i++)
        if (i / 3 % 2) star.vertices[i].colour = vertex_colour(PALE_GOLD);
    place_from(star, 0, turn_by({-35, 0, 20}), {0, -5, 0});
    return star;
}

}  // namespace

std::vector<ArchiveMember> star_files() {
    const Figure star = {.limbs = {{"star", "root", {0, -5, 0}, {half_sunk_star()}}}};
    std::vector<ArchiveMember> files = figure_files("star", star);
    files.push_back({STAR_LIES, figure_animation(star, 2, [](float) { return Pose(); })});
    return files;
}

}  // namespace sample
