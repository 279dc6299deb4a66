// The three who may lead the party, and the zandrels that they ride.
#include "sample/content/battle/fighters.h"
#include "sample/content/people/people.h"
#include "sample/content/world/machine.h"
#include "sample/content/world/places.h"
#include "sample/content/world/world.h"
#include "sample/formats/tex.h"

namespace sample::world {
namespace {

// The game leaves footprints at frames that suit these.
constexpr int STANDING_FRAMES = 30, BIRD_STRIDE_FRAMES = 24;
constexpr float SADDLE_HEIGHT = 29, BOUNCE = 1.6f;

float bounce(float phase) { return BOUNCE * std::abs(std::sin(2 * phase)); }

// A long-legged runner with a fan of a tail. Its colour is dull, so that the game's tints show.
Machine zandrel(uint32_t feathers) {
    constexpr uint32_t HORN = 0xE09040, PLUME = 0xD85848;
    Machine bird;
    add_ball(bird.body, {0, -22, 1}, {7.5f, 7, 12}, 8, rgb(feathers));
    add_ball(bird.body, {0, -27.5f, 1.5f}, {5.5f, 2, 5.5f}, 6, rgb(0x784828));
    for (float side : {-1, 0, 1}) {
        add_plate(bird.body,
                  {{0, -24, 10}, {9 * side - 3, -34 + 3 * side * side, 25}, {9 * side + 3, -34 + 3 * side * side, 25}},
                  {0, 0.8f, 0}, rgb(side ? feathers : PLUME));
    }

    MeshGroup& neck = bird.part({0, -24, -8}, {}, {5, 0, 0});
    add_rod(neck, {0, -24, -8}, {0, -39, -14}, 3.4f, 2, rgb(feathers));
    add_ball(neck, {0, -41, -15}, {3.6f, 3.6f, 4.4f}, 6, rgb(feathers));
    add_cone(neck, {0, -40.5f, -18}, {0, -38.5f, -29}, 1.9f, rgb(HORN));
    add_plate(neck, {{0, -44, -16}, {0, -49, -6}, {0, -42, -11}}, {0.7f, 0, 0}, rgb(PLUME));
    for (float side : {-1, 1}) add_ball(neck, {2.9f * side, -42, -16.6f}, {0.9f, 1, 1}, 4, rgb(0x101010));

    for (float side : {-1, 1}) {
        add_plate(bird.body, {{7 * side, -26, -5}, {9.5f * side, -23, 12}, {7.5f * side, -18, 0}}, {0.8f, 0, 0},
                  rgb(feathers));
        MeshGroup& leg = bird.part({4 * side, -19, 1}, {}, {48 * side, 0, 0});
        add_rod(leg, {4 * side, -19, 1}, {4 * side, -10, 4}, 3, 1.2f, rgb(feathers), 5);
        add_pole(leg, {4 * side, -10, 4}, {4 * side, -0.5f, 1}, 0.9f, HORN);
        add_plate(leg, {{4 * side, -0.6f, 3}, {4 * side - 3, -0.6f, -5}, {4 * side + 3, -0.6f, -5}}, {0, 0.7f, 0},
                  rgb(HORN));
    }
    return bird;
}

void add_bird(Game& game, int model, uint32_t feathers) {
    const Machine bird = zandrel(feathers);
    const Figure figure = model == WILD_BIRD ? machine_figure(bird) : with_daylight(machine_figure(bird));
    auto standing = [](float phase) { return Pose{{{"p0", {4 * std::sin(phase), 14 * std::cos(phase), 0}}}}; };
    auto running = [&](float phase) {
        Pose pose = machine_pose(bird, 2 * phase);
        pose.turns["p0"].x += 18;
        pose.lift = bounce(phase);
        return pose;
    };
    add_model(game, model_name(model), figure,
              {figure_animation(figure, 2 * STANDING_FRAMES, standing),
               figure_animation(figure, BIRD_STRIDE_FRAMES, running)});
}

// Standing, running, sitting on a bird and riding it. The game loads more, which only a script would ask for.
void add_walker(Game& game, int model, const Look& look) {
    const std::string name = model_name(model);
    const Figure figure = person_figure(name, look);
    std::vector<Bytes> animations = {
        figure_animation(figure, STANDING_FRAMES, person_standing),
        figure_animation(figure, PERSON_RUN_FRAMES, person_running),
        figure_animation(figure, 1, [](float) { return person_in_saddle(0, SADDLE_HEIGHT); }),
        figure_animation(figure, BIRD_STRIDE_FRAMES,
                         [](float phase) { return person_in_saddle(18, SADDLE_HEIGHT + 1.4f * bounce(phase)); })};
    animations.resize(model == 1 ? 11 : 10, figure_animation(figure, 1, person_standing));
    add_model(game, name, figure, animations);
    add_member(game, WORLD_ARCHIVE, name + "_eye.tex", encode_tex(open_eye(look.eyes)));
}

}  // namespace

void add_travellers(Game& game) {
    add_walker(game, 0, LEADER_LOOK);
    add_walker(game, 1, fighter_look(2));
    add_walker(game, 2, fighter_look(8));
    add_bird(game, WILD_BIRD, 0xFFE0A8);
    add_bird(game, TAME_BIRD, 0xB0A8B0);
}

}  // namespace sample::world
