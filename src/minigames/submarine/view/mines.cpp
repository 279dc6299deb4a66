// Mines show while the ping's ring is over them, each above a column that marks its cell, and fade until the next ping.
#include "minigames/submarine/roots.h"
#include "minigames/submarine/rules.h"
#include "minigames/submarine/view/scene.h"

namespace {

constexpr int HALF_CELL = SUB_CELL_SIZE / 2;
constexpr uint32_t RED = 0xFF0000, OLIVE = 0x808000, COLUMN_COLOUR = 0xFF7F7F;

constexpr PsxVector SHAPE[] = {{-16, 0, 16}, {16, 0, 16}, {-16, 0, -16}, {16, 0, -16}, {0, 32, 0}, {0, -32, 0}};
constexpr struct {
    int a, b, c;
    uint32_t colour;
} FACES[] = {{5, 0, 1, RED}, {4, 1, 0, OLIVE}, {5, 1, 3, OLIVE}, {4, 3, 1, RED},
             {5, 3, 2, RED}, {4, 2, 3, OLIVE}, {5, 2, 0, OLIVE}, {4, 0, 2, RED}};

void draw_body(const SubScene& scene, const PsxVector& centre, int alpha) {
    for (const auto& face : FACES) {
        auto corner = [&](int i) {
            return SubCorner{submarine_project(scene.to_screen, centre + SHAPE[i]),
                             colour_with_alpha(face.colour, alpha)};
        };
        submarine_queue(scene.batches.mines, {corner(face.a), corner(face.b), corner(face.c)});
    }
}

// From the mine's lower tip to the greatest depth, where it is clear. It is left out whole if it reaches behind the
// eye.
void draw_column(const SubScene& scene, const PsxVector& centre, int alpha) {
    constexpr std::pair<int, int> OUTLINE[] = {{-1, 1}, {-1, -1}, {1, -1}, {1, 1}};
    std::array<SubCorner, 4> foot, top;
    for (int i = 0; i < 4; i++) {
        const int x = centre.x + OUTLINE[i].first * HALF_CELL, z = centre.z + OUTLINE[i].second * HALF_CELL;
        foot[i] = {submarine_project(scene.to_screen, {x, SUB_DEEPEST - 1, z}), COLUMN_COLOUR};
        top[i] = {submarine_project(scene.to_screen, {x, centre.y + HALF_CELL, z}),
                  colour_with_alpha(COLUMN_COLOUR, alpha)};
        if (!foot[i].at || !top[i].at) return;
    }
    for (int i = 0; i < 4; i++) {
        const int next = (i + 1) % 4;
        submarine_queue(scene.batches.columns, {foot[i], foot[next], top[i]});
        submarine_queue(scene.batches.columns, {top[i], foot[next], top[next]});
    }
}

}  // namespace

void submarine_draw_mines(const SubScene& scene) {
    const SubState& state = scene.state;
    const PsxVector player = submarine_units(state.player.place);
    const int alpha = state.camera.free_look ? 127 : uint8_t(255 - 4 * (state.ping.age - 1));
    for (int index = 0; index < std::ssize(state.cells); index++) {
        if (state.cells[index].mine != SubMine::Live) continue;
        const PsxVector centre = submarine_cell_centre(index, state.cells[index].mine_depth - HALF_CELL);
        const int range = submarine_length(centre - player);
        if (range >= state.camera.preset.ping_range || !submarine_ping_covers(state.ping, range)) continue;
        draw_body(scene, centre, alpha);
        if (!state.camera.free_look) draw_column(scene, centre, alpha);
    }
}
