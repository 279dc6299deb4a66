#include "effects/kit/eruption.h"

#include "effects/kit/kit.h"
#include "effects/kit/shapes.h"

namespace {

struct Chip {
    const ChipKind* kind;
    int column, scale;
    Xyz at, velocity, gravity;

    bool run(int age) {
        const TextureCell cell = {.y = -32, .u = 128, .v = kind->v, .palette = kind->palette};
        const EffectTexture texture = kind->files.texture(age < 4 ? kind->entry : CHIPS_FADING);
        eff_draw_sprite({strip(texture, cell), column, dimming(4, 4)(age)}, eff_point_matrix(at, scale, -scale / 16));
        eff_fly(at, velocity, gravity);
        return age < 7;
    }
};

}  // namespace

EffectMesh eruption_heap(int radius, int height) {
    uint32_t state = uint32_t(radius);
    const EffectMesh rough = reshaped(mesh_dome(radius, height, 12, 8), [&](Xyz at) {
        state = state * 1664525 + 1013904223;
        const int roughness = int(state >> 16) % 1900;
        return at.scaled(PSX_ONE - roughness / 3).with_y(at.y * (PSX_ONE - roughness) / PSX_ONE);
    });
    return textured(sunlit(rough, 90, 255), {0, 0, 127, 127}, 0x7800);
}

ShardLook eruption_shards(EffectFiles& files, int solid_frames, int life) {
    return {.life = life,
            .fade = fading_out(solid_frames, life - solid_frames),
            .draw = {.texture = files.texture(ROCK_SKIN)},
            .fading = files.texture(ROCK_SKIN_FADING)};
}

void eruption_flash(EffectFiles& files, int palette, Xyz ground, int frames) {
    eff_show(frames, [=, texture = files.texture(GROUND_FLASH)](Frame frame) {
        constexpr Ramp SCALE = {{1, PSX_ONE}, {3, 0}};
        Pen({.at = ground, .scale = SCALE(frame), .facing = Facing::Floor}, {.texture = texture, .palette = palette})
            .rectangle(-2560, -2560, 5120, 5120, FULL_TINT, {0, 128, 128, 127});
    });
}

void eruption_spray_chips(const ChipKind& kind, Xyz ground, int reach, int frame, int count, int least_scale) {
    for (int column = rand_below(4); count-- > 0; column = (column + 1) % 4) {
        eff_task_add(Chip{&kind,
                          column,
                          least_scale + 1365 * rand_below(4),
                          ground + Xyz(rand_about(reach), -rand_below(reach / 8), rand_about(reach)),
                          {0, 32 * column + 2 * frame - 384, 0},
                          {0, rand_from(frame + 12, 12), 0}});
    }
}
