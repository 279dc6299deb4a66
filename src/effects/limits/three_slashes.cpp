// Three strokes zoom in on the target one after the other and stay. With the hit they scatter, growing and turning.
#include "effects/kit/kit.h"
#include "effects/kit/over_floor.h"

EffectFiles three_slashes_files("LIMIT/LB01", {sprites("LB01.TIM", "ONE.SPT"), sprites("LB01.TIM", "TWO.SPT"),
                                               sprites("LB01.TIM", "THREE.SPT")});

namespace {

struct Stroke {
    int frame, sound;
};
constexpr Stroke STROKES[] = {{5, 18}, {15, 18}, {26, 27}};
constexpr int ZOOM_FRAMES = 4, HIT_FRAME = 37, AFTERIMAGES = 8, STROKE_RADIUS = 400;

struct Image {
    SpriteLook look;
    Xyz at;
    int push, life = 0, roll = 0;
    Ramp scale = PSX_ONE, brightness = FULL_TINT;

    bool run(int age) const {
        eff_draw_sprite({look, 0, brightness(age)},
                        eff_over_floor(eff_point_matrix(at, scale(age), push, {0, 0, roll}), STROKE_RADIUS));
        return age + 1 < life;
    }
};

Image zooming_in(Image stroke, int start) {
    stroke.life = HIT_FRAME - start;
    stroke.scale = {{0, 16384}, {ZOOM_FRAMES, PSX_ONE}};
    stroke.brightness = {{0, 0}, {ZOOM_FRAMES, FULL_TINT}};
    return stroke;
}

// The later ones are larger, and begin dimmer.
Image afterimage(Image stroke, int number) {
    const int head_start = number * 3 / 4;
    stroke.life = 8 - head_start;
    stroke.scale = PSX_ONE + number * 28671 / 8;
    stroke.brightness = growing(FULL_TINT - 16 * head_start, -16);
    stroke.roll = 256 * number;
    return stroke;
}

void mark(int row) {
    const Xyz point = eff_hit_point(row);
    const Swarm<Image> images;
    eff_timeline(HIT_FRAME + AFTERIMAGES, [=](Frame frame) {
        for (int n = 0; n < std::ssize(STROKES); n++) {
            const Image stroke = {three_slashes_files.sprite(n), point, -eff_size(row)};
            if (frame.at(STROKES[n].frame)) images.add(zooming_in(stroke, frame));
            if (frame.at(STROKES[n].frame + ZOOM_FRAMES)) eff_sound_play(STROKES[n].sound, point);
            if (frame >= HIT_FRAME) images.add(afterimage(stroke, frame - HIT_FRAME));
        }
        if (frame.at(HIT_FRAME)) {
            eff_hit_post(row);
            eff_sound_play(33, point);
        }
    });
}

}  // namespace

void eff_limit01_start(const Cast& cast) { eff_fan_out(cast.targets, 0, mark); }
