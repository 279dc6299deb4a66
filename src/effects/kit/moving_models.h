// Models with a timeline of their own, which several programs share. What they leave behind is the caller's to give;
// a function that is empty is skipped. The bouncing stone is in rocks.h.
#pragma once

#include <memory>

#include "effects/kit/debris.h"

// A ball of three models, which point along the space's z with their -y, in a flickering glare. At level 8 it is full.
struct GlaringBall {
    std::array<ModelLook, 3> models;
    SpriteLook glare;
    int scale = 8192, glare_scale = 12288;

    void draw(Xyz at, const Space& in, int frame, int level) const;
};

// Such a ball flies for 20 frames, and tears up the floor under it.
struct ModelTrail {
    std::array<ModelLook, 3> models;
    SpriteLook glare, debris;
    Xyz at, velocity;
    PsxMatrix orientation = psx_matrix_identity();  // the models point along its z with their -y
    std::function<void(Xyz at)> trail, dust;
    std::shared_ptr<int> level = std::make_shared<int>(8);  // falls to 1 from frame 13 on; the trail may dim by it
};
void eff_model_trail_task(const ModelTrail& ball);

// Two models grow from nothing for 30 frames, round a sprite, while the view shakes.
struct GrowingModel {
    ModelLook core;
    ModelLook first_skin;  // of ten entries, which take turns
    SpriteLook glare;
    Xyz at;
    int level = 16;
};
void eff_growing_model_task(const GrowingModel& blast);

// A tumbling model sinks by 3990 in 30 frames, round a centre; then `landed` gets its last place.
struct SpiralModel {
    ModelLook model;
    Xyz centre;
    int radius = 0, angle = 0;
    bool backwards = false;
    std::function<void(Xyz at)> landed;
};
void eff_spiral_model_task(const SpiralModel& spiral);

// A spinning light flies for 20 frames, throws off rings and three circling sprites, and goes out in frame 70.
struct GlowModel {
    ModelLook model;  // with fifteen palette rows
    SpriteLook circling;
    Xyz at, velocity;
    std::function<void(Xyz at, int angle)> ring;
    OrbitSparks sparks;
    int brightness = 0;
};
void eff_glow_model_task(const GlowModel& light);

// Two models spread on the floor, and then grow as they fade, turning for 45 frames.
void eff_whirl_model_task(ModelLook first, ModelLook second, Xyz at);
