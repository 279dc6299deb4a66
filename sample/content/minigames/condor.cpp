#include "sample/content/minigames/condor.h"

#include "sample/content/minigames/condor_pass.h"

namespace sample {
namespace {

// The camera's turn undoes the tilt that the game gives the map, and its shift puts feet on their map point.
constexpr int CAMERA_TURN = -70, CAMERA_SHIFT = -6, CAMERA_DISTANCE = 2048;
constexpr int FIGURES_LEAN = 130;  // so that they are seen a little from above

std::vector<ArchiveMember> data_files() {
    const std::vector<PassTriangle> mesh = pass::walk_mesh();
    return {{"data.bin", encode_pass_rules(pass::rules())},
            {"camera.bin", encode_pass_camera(CAMERA_TURN, CAMERA_SHIFT, CAMERA_DISTANCE)},
            {"id.bin", encode_pass_ids(mesh.size())},
            {"vert.bin", encode_pass_mesh(mesh, FIGURES_LEAN)}};
}

std::vector<ArchiveMember> pictures() {
    return {{"eft00.tex", pass::blast_sheet()},
            {"ehelp.tim", pass::help_picture(1)},
            {"ehelp1.tim", pass::help_picture(2)}};
}

}  // namespace

void add_condor(Game& game) {
    constexpr std::vector<ArchiveMember> (*PARTS[])() = {data_files,
                                                         pass::map_tiles,
                                                         pass::model_files,
                                                         pictures,
                                                         [] { return pass::sheets(1); },
                                                         [] { return pass::sheets(2); }};
    add_pieces(game, std::size(PARTS), [&](Game& part, size_t i) { add_members(part, CONDOR_ARCHIVE, PARTS[i]()); });
}

}  // namespace sample
