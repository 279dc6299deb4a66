// A torpedo is seen as a spinning ribbon, whose head has the colour of its state.
#include "minigames/submarine/view/scene.h"

namespace {

constexpr int SECTIONS = 6;

// By SubTorpedoState.
constexpr uint32_t HEAD_COLOURS[] = {0, 0x7FC0C0C0, 0x7F808000, 0x7F00A000, 0x7F0000FF, 0x7FFF0000};

void draw_trail(const SubScene& scene, const SubTorpedo& torpedo) {
    const uint32_t head = HEAD_COLOURS[int(torpedo.state)];
    const uint32_t colours[SECTIONS] = {head, head, 0x7F404000, 0x7F202000, 0x7F101000, 0x7F000000};
    const PsxVector half_width = torpedo.axes.right >> 10;

    std::array<SubCorner, SECTIONS> right, left;
    for (int i = 0; i < SECTIONS; i++) {
        const PsxVector centre = i == 0 ? submarine_units(torpedo.place) : torpedo.trail[i - 1];
        right[i] = {submarine_project(scene.to_screen, centre + half_width), colours[i]};
        left[i] = {submarine_project(scene.to_screen, centre - half_width), colours[i]};
    }
    // A head behind the eye takes the second piece with it.
    if (!right[0].at || !left[0].at) right[1].at.reset();
    for (int i = 1; i < SECTIONS; i++)
        submarine_queue(scene.batches.trails, {right[i - 1], left[i - 1], right[i], left[i]});
}

}  // namespace

void submarine_draw_torpedo_trails(const SubScene& scene) {
    for (const SubTorpedo& torpedo : scene.state.torpedoes)
        if (torpedo.state != SubTorpedoState::Free) draw_trail(scene, torpedo);
}
