// A vegetable is tossed in front of each target. It bounces once in a ring of dust, lies there, and fades.
#include "effects/kit/kit.h"
#include "effects/kit/rocks.h"
#include "effects/script_tasks.h"

namespace {

constexpr int FIRST_ITEM = 62;
constexpr std::pair<const char*, int> GREENS[] = {{"TURNIP.RSD", 10}, {"CARROT.RSD", 10}, {"LEEK.RSD", 6},
                                                  {"CABBAGE.RSD", 5}, {"RADISH.RSD", 5},  {"BEET.RSD", 5},
                                                  {"MARROW.RSD", 10}, {"PUMPKIN.RSD", 15}};

// Each is followed by its fading copy.
std::vector<FolderEntry> entries() {
    std::vector<FolderEntry> all;
    for (const auto& [name, scale] : GREENS) all.insert(all.end(), {mixed_model(name, scale), glow_model(name, scale)});
    return all;
}

}  // namespace

EffectFiles thrown_greens_files("ITEM/GREENS", entries());

namespace {

constexpr int LANDS = 15, RESTS = 19, FADES = 30, HIT = 39;

void raise_dust(Xyz at) {
    for (int n = 0; n < 5; n++)
        eff_splash_spawn(at.on_floor() + eff_on_ring(rand_from(n * PSX_TURN / 5, 819), 100), PSX_ONE, PSX_ONE);
}

struct Vegetable {
    int entry, row;
    Xyz at, velocity;
    int gravity;

    bool run(int frame) {
        const Fade fade = {fading_out(FADES, 10)(frame)};
        eff_draw_model({thrown_greens_files.model(entry + (frame >= FADES)), fade}, {at});
        eff_draw_shadow(at, 1024, fade);
        if (frame == LANDS || frame == RESTS) raise_dust(at);
        if (frame == LANDS) {
            velocity = (velocity / 4).with_y(-60);
            gravity = 30;
            eff_sound_play(204, at);
        }
        if (frame < RESTS) eff_fly(at, velocity, {0, gravity, 0});
        if (frame == RESTS) at.y = 0;
        if (frame == HIT) eff_hit_post(row);
        return frame < HIT;
    }
};

}  // namespace

void eff_greens_start(const Cast& cast) {
    eff_fan_out(cast.targets, 0, [=](int row) {
        const Xyz from = eff_hit_point(cast.attacker), to = eff_position(row) + eff_ahead(row, eff_size(row) + 300);
        eff_task_add_essential(
            Vegetable{2 * (cast.id - FIRST_ITEM), row, from, ((to - from) / 16).with_y(-200), (2800 - from.y) / 98});
    });
}
