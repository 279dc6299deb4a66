// The stars at the source, the flare at the staff, its eight beams, and the sparks on the screen.
#include "effects/kit/axial.h"
#include "effects/kit/shapes.h"
#include "effects/summons/lightning_rock/scenes.h"

namespace lightning_rock {
namespace {

// Draws the lights about a source of power and a few sparks on the screen. The stars, the beams
// and the height of the glitter read the shared source again in each frame, so they follow it as
// it moves, while the flare stays where it was lit. The beams and stars get their slant from
// leaning(), which also turns them to the eye.
constexpr int BEAM_LENGTH = 1984, FRAMES_ON_A_PAGE = 4;

constexpr TextureCell STAR = {.x = -24, .y = -24, .width = 48, .height = 48, .step = 48};
constexpr TextureCell BURST = {.x = -24, .y = -24, .v = 48, .width = 48, .height = 48, .step = 48};
// The cell is 1984 / 8 = 248 pixels high and starts at -248, so its foot rests on the source.
constexpr TextureCell BEAM = {.y = -BEAM_LENGTH / 8, .width = 32, .height = BEAM_LENGTH / 8};
constexpr SpriteLook GLITTER = strip(shared_sheet(3), {.palette = 32007});

// At the source, leaning by those angles, and turned about its length to face the eye.
Space leaning(const Show& show, const Source& source, Xyz angles) {
    return eff_axial_space(show.world(source.point()), eff_rotate(show.matrix, eff_turned({0, PSX_ONE, 0}, angles)));
}

void add_beam(const Show& show, const SharedSource& source, Xyz angles) {
    eff_show(45, [=](Frame age) mutable {
        const Placement beam = {.scale = Ramp{{0, 0}, {2, 28672}}(age), .in = leaning(show, *source, angles)};
        // Eight pictures lie on two pages of four. At age 6 this is the second page, and the
        // picture drawn from it is 6 % 4 = 2.
        const int page = FIRST_BEAMS + age / FRAMES_ON_A_PAGE % 2;
        eff_draw_sprite({strip(files.texture(page), BEAM), age % FRAMES_ON_A_PAGE, dimming(40, 5)(age)}, beam);
        // Placed in the beam's own space, it rides on the tip while the beam shoots out.
        eff_draw_sprite({GLITTER},
                        {.at = {0, -BEAM_LENGTH, 0}, .scale = 24576, .facing = Facing::Eye, .in = inside(beam)});
        // The closure changes its own copy of the angles, which is why it is mutable.
        angles.y += 80;
    });
}

}  // namespace

void add_star(const Show& show, const SharedSource& source, int runs, Xyz angles) {
    eff_show(runs, [=](Frame age) {
        // Counted back from the end, so the last frame shows picture 2 for any length of run.
        eff_draw_sprite({strip(files.texture(STARS), STAR), 3 - (runs - age) % 4},
                        {.scale = 16384, .in = leaning(show, *source, angles)});
    });
}

// It keeps its place, but for the height, in which it follows the source.
void add_glitter(const Show& show, const SharedSource& source) {
    eff_show(8, [=, at = source->point() + rand_in_box({50, 0, 50})](Frame age) {
        eff_draw_sprite({GLITTER, age}, show.billboard(at.with_y(source->point().y), 16384, -128));
    });
}

void flare_up(Xyz in_battle_space) {
    eff_task_add(Puff{
        .look = strip(files.texture(STARS), BURST), .at = in_battle_space, .life = 5, .scale = {{0, 0}, {5, 8192}}});
    // The disc is yellow in the middle and black at its rim. It grows for ten frames, then holds
    // its size while it fades over the last five.
    eff_show(
        15, [=, disc = turned(mesh_lathe({{0, 0, {255, 255, 0}}, {1600, 0, 0}}, 16), {QUARTER_TURN, 0, 0})](Frame age) {
            eff_draw_mesh(disc, {.fade = fading_out(10, 5)(age)},
                          eff_point_matrix(in_battle_space, age < 10 ? age * 2048 / 5 : 8192));
        });
}

void spread_beams(const Show& show, const SharedSource& source) {
    // Each beam falls in the first half of its own eighth of a turn, 512 wide. As all turn by 80 a
    // frame, they never cross.
    for (int n = 0; n < 8; n++) add_beam(show, source, {rand_from(-1536, 432), rand_from(512 * n, 256), 0});
}

void shower_the_screen() {
    eff_show(45, [](Frame) {
        for (int n = 0; n < 2; n++)
            eff_task_add(Puff{.look = files.sprite(SCREEN_SPARK),
                              .at = {rand_about(1280), rand_about(960), 4096},
                              .scale = rand_from(1024, 3072),
                              .in = in_camera()});
    });
}

}  // namespace lightning_rock
