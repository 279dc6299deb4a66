// Gas rises from the floor and bubbles burst round the target. The stronger spells add sheets of wobbling haze and a
// heaving blob; on several targets one great cloud swells over all of them on a stage that has turned green.
#include "effects/kit/kit.h"
#include "effects/kit/morph.h"
#include "effects/kit/over_floor.h"
#include "effects/kit/scales.h"
#include "effects/kit/shapes.h"

// Builds four gas spells from shared parts: a helper that adds gas and bubbles to a swarm, sheets
// of haze, and a model that heaves. Each spell is a timeline that spawns these and posts the hit;
// what it has spawned runs on by itself. The enum uses two slots twice. Slot 1 is a model in the
// blob's file set and a bubble sprite in the others, and slot 2 is a model in the cloud's set and
// haze in two others, so a part must be used with a set that holds its kind.
enum { GAS, BUBBLE, HAZE, BLOB = BUBBLE, CLOUD = HAZE };
EffectFiles gas_whiff_files("MAGIC/BIO", {sprites("BIO.TIM", "BIO_A.SPT"), sprites("BIO.TIM", "BUBBLE_A.SPT")});
EffectFiles toxic_gas_files("MAGIC/BIO2", {sprites("BIO.TIM", "BIO_A.SPT"), sprites("BIO.TIM", "BUBBLE_B.SPT"),
                                           packet_picture("HAZE.TIM")});
EffectFiles toxic_blob_files("MAGIC/BIO3",
                             {sprites("BIO.TIM", "BIO_A.SPT"), glow_model("00.RSD", 100), packet_picture("HAZE.TIM")});
EffectFiles toxic_cloud_files("MAGIC/BIO4", {sprites("BIO.TIM", "BIO_A.SPT"), sprites("BIO.TIM", "BUBBLE_C.SPT"),
                                             glow_model("01.RSD", 100)});

namespace {

struct Fumes {
    EffectFiles& files;
    Swarm<Puff> puffs{};

    // The life must be more than 10, since the gas holds its brightness for 10 frames and dims
    // over the rest: 10 more by default, 15 for a life of 25. The box has no height, so the gas
    // starts on the floor however high the given point is.
    void gas(Xyz near, int reach, int scale, int rise, int life = 20) const {
        puffs.add({.look = files.sprite(GAS),
                   .at = near.on_floor() + rand_in_box({reach, 0, reach}),
                   .velocity = {0, -rise, 0},
                   .life = life,
                   .playing = looping(7),
                   .scale = scale,
                   .brightness = dimming(10, life - 10)});
    }

    void bubble(Xyz near, int reach, int scale) const {
        puffs.add({.look = files.sprite(BUBBLE), .at = near + rand_in_box(reach), .life = 6, .scale = scale});
    }
};

struct Haze {
    int life;
    int scale, wobble;
    // The last key falls on the life, so a sheet has shrunk to nothing when it ends.
    Ramp growth;
};
constexpr Haze THIN_HAZE = {30, 4096, 80, {{0, 0}, {5, PSX_ONE}, {25, PSX_ONE}, {30, 0}}};
constexpr Haze THICK_HAZE = {35, 4608, 512, {{0, 0}, {5, PSX_ONE}, {25, PSX_ONE}, {35, 0}}};

// Each of the four shows its quarter of the picture.
EffectMesh haze_sheet(int number) {
    const EffectMesh sheet = turned(mesh_grid(1000, 1000, 8, 8), {1024, 0, 0});
    // The number must be 0 to 3; number 3, for instance, starts at 64 across and 64 down.
    return textured(sheet, {number % 2 * 64, number / 2 * 64, 63, 63}, 0x7800);
}

void wobble_haze(EffectFiles& files, const Haze& haze, int number, Xyz at, int size = PSX_ONE) {
    const EffectMesh at_rest = haze_sheet(number);
    eff_show(haze.life, [=, &files, sheet = at_rest](Frame frame) mutable {
        // The wave is added to the resting mesh, not to that of the last frame, so a vertex sways
        // by up to 50 and the sheet keeps its shape.
        for (int n = 0; n < std::ssize(sheet.vertices); n++)
            sheet.vertices[n].x = at_rest.vertices[n].x + eff_sin(500 * n + 300 * frame, 50);
        const auto scale = [&](int pace) {
            // Width and height pulse at different paces, about 15 and 10 frames to a cycle. The
            // lead of 3 frames per number keeps the four sheets out of step.
            const int own = haze.scale + eff_sin((frame + 3 * number) * pace, haze.wobble);
            return eff_capped_scale(own * haze.growth(frame) / PSX_ONE, size);
        };
        eff_draw_mesh(sheet, {.texture = files.texture(HAZE)},
                      eff_over_floor(eff_point_matrix(at, {scale(273), scale(409), PSX_ONE}), 400));
    });
}

// Two swellings travel over it, and are back where they began after the last pose.
void heave(const ModelLook& model, int frame, int poses) {
    // The phase goes once round in a full set of poses and enters the second sine doubled. Whole
    // turns in both are what closes the loop. With 16 poses a step is 256.
    const int phase = frame % poses * PSX_TURN / poses;
    eff_morph(model, [=](Xyz own) {
        const Xyz way = eff_with_length(own);
        // Together the sines change the distance from the centre by at most 720 in 4096, so the
        // surface cannot turn inside out.
        return own.scaled(PSX_ONE + eff_sin(way.x + way.y / 2 + phase, 420) + eff_sin(way.z - way.y + 2 * phase, 300));
    });
}

void whiff(int row) {
    eff_timeline(16, [=, heart = eff_hit_point(row), fumes = Fumes{gas_whiff_files}](Frame frame) {
        if (frame.during(0, 12, 4)) fumes.gas(heart, 500, rand_from(4096, 1280), rand_from(60, 90));
        if (frame.during(0, 14, 2)) fumes.bubble(heart, 400, rand_from(1792, 2304));
        if (frame.at(15)) eff_hit_post(row);
    });
}

void reek(int row) {
    eff_timeline(21, [=, heart = eff_hit_point(row), fumes = Fumes{toxic_gas_files}](Frame frame) {
        // Frames 0, 2, 4 and 6 give the sheet numbers 0 to 3, so the range, the step and the
        // divisor belong together.
        if (frame.during(0, 6, 2)) wobble_haze(fumes.files, THIN_HAZE, frame / 2, heart + rand_in_box(800));
        if (frame.during(0, 18, 2)) fumes.bubble(heart, 600, rand_from(4096, 4096));
        if (frame.during(0, 16, 4)) fumes.gas(heart, 1000, rand_from(4096, 1280), rand_from(50, 50));
        if (frame.at(20)) eff_hit_post(row);
    });
    eff_sound_play(90);
}

void seethe(int row) {
    constexpr Ramp GROWTH = {{0, 0}, {10, PSX_ONE}, {30, PSX_ONE}, {40, 0}};
    const Xyz heart = eff_hit_point(row);
    const int size = eff_actor_scaled_size(row);
    eff_timeline(40, [=, fumes = Fumes{toxic_blob_files}](Frame frame) {
        const ModelLook blob = fumes.files.model(BLOB);
        // The growth scales the pulse too: at frame 5, halfway up, the base of 3712 counts as
        // 1856.
        const int scale = (3712 + eff_sin(273 * frame, 128)) * GROWTH(frame) / PSX_ONE;
        // The pose is left in the model, which the targets share, so the heaving has to come right
        // before the draw.
        heave(blob, frame, 16);
        eff_draw_model({blob}, {.at = heart, .scale = eff_capped_scale(scale, size)});
        if (frame.during(0, 6, 2)) wobble_haze(fumes.files, THICK_HAZE, frame / 2, heart + rand_in_box(1024), size);
        if (frame < 30)
            fumes.gas(heart, 1000 * size / PSX_ONE, eff_capped_scale(rand_from(4096, 2560), size), rand_from(10, 140));
        // The hit falls as the blob begins to shrink.
        if (frame.at(30)) eff_hit_post(row);
    });
}

void swell_cloud(Xyz centre) {
    eff_show(30, [=](Frame frame) {
        const ModelLook cloud = toxic_cloud_files.model(CLOUD);
        // The glow beats once in five frames and stays between 96 and 254 before it is dimmed. The
        // cloud widens faster than it rises: at frame 15 it is scaled to 7552 across and 6144
        // upwards.
        const int pulse = 175 + eff_sin(frame % 5 * PSX_TURN / 5, 79), across = 2816 + frame * 9472 / 30;
        heave(cloud, frame, 15);
        eff_draw_model({cloud, Brightness{pulse * dimming(20, 10)(frame) / FULL_TINT}},
                       {.at = centre, .scale = {across, 2816 + frame * 6656 / 30, across}});
    });
}

}  // namespace

void eff_magic39_start(const Cast& cast) {
    eff_fan_out(cast.targets, 0, whiff);
    eff_sound_play(63, eff_sound_pan_targets(cast.targets));
}

void eff_magic40_start(const Cast& cast) { eff_fan_out(cast.targets, 4, reek); }

void eff_magic41_start(const Cast& cast) {
    eff_fan_out(cast.targets, 0, seethe);
    eff_sound_play(90, eff_sound_pan_targets(cast.targets));
}

void eff_magic41_alt_start(const Cast& cast) {
    const Xyz centre = eff_targets_centre(cast.targets);
    eff_stage_tint({0, 80, 0}, 2048, 5, 35);
    eff_timeline(30, [=, fumes = Fumes{toxic_cloud_files}](Frame frame) {
        if (frame.at(5)) {
            eff_sound_play(82, centre);
            swell_cloud(centre);
        }
        if (frame.during(5, 19, 2)) fumes.gas(centre, 2000, rand_from(5376, 6912), rand_from(50, 50), 25);
        if (frame.during(5, 29, 2))
            for (int row : RowsOf{cast.targets}) fumes.bubble(eff_hit_point(row), 500, rand_from(4096, 4096));
        // The cloud starts at 5 and begins to dim at its own frame 20, which is this hit at 25. It
        // ends at 35, after the timeline, and the last number of the stage tint matches that.
        if (frame.at(25)) eff_hit_all(cast.targets);
    });
}
