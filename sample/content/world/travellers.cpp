// The three who may lead the party, and the zandrels that they ride.
#include "sample/content/battle/fighters.h"
#include "sample/content/people/bird.h"
#include "sample/content/people/people.h"
#include "sample/content/world/machine.h"
#include "sample/content/world/places.h"
#include "sample/content/world/world.h"
#include "sample/formats/tex.h"

namespace sample::world {
namespace {

// The game leaves footprints at frames that suit these.
constexpr int STANDING_FRAMES = 30, BIRD_STRIDE_FRAMES = 24;
constexpr float SADDLE_HEIGHT = 30;

void add_bird(Game& game, int model, uint32_t feathers) {
    const Figure bird = bird_figure(rgb(feathers), rgb(0xD85848));
    const Figure figure = model == WILD_BIRD ? bird : with_daylight(bird);
    auto standing = [](float phase) { return Pose{{{"neck", {4 * std::sin(phase), 14 * std::cos(phase), 0}}}}; };
    auto running = std::bind_front(bird_pose, BIRD_RUNNING);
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
        figure_animation(figure, BIRD_STRIDE_FRAMES, [](float phase) {
            return person_in_saddle(18, SADDLE_HEIGHT + 1.2f * bird_lift(BIRD_RUNNING, phase));
        })};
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
