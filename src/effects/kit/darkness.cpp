#include "effects/kit/darkness.h"

#include "effects/kit/over_floor.h"

std::vector<FolderEntry> darkness_entries(const char* burst_table, const char* trail_table,
                                          std::vector<FolderEntry> more) {
    more.insert(more.begin(), {sprites("ELEC_A.TIM", burst_table, {BURST, BURST_PAGE_2, BURST_PAGE_3}),
                               picture("ELEC_B.TIM"), picture("ELEC_C.TIM"), dark_sprites("DARK.TIM", trail_table)});
    return more;
}

void darkness_throw_orb(EffectFiles& files, int attacker, int target, int scale) {
    const Xyz from = eff_hit_point(attacker), step = (eff_hit_point(target) - from) / DARK_ORB_FLIGHT;
    eff_show(DARK_ORB_FLIGHT, [=, trail = files.sprite(DARK)](Frame frame) {
        eff_task_add(Puff{.look = trail, .at = from + step * (frame + 1), .life = 5, .scale = scale});
    });
    eff_sound_play(80, from);
}

SpriteLook darkness_dot(EffectFiles& files) {
    return strip(files.texture(DARK), {.u = 128, .v = 64, .palette = 0x7948});
}

void darkness_sphere(EffectFiles& files, int row, int life, Ramp scale, Ramp brightness) {
    constexpr TextureCell SPHERE = {-64, -64, 0, 64, 127, 127, 0x78C8};
    eff_show(life, [=, texture = files.texture(DARK), heart = eff_hit_point(row), push = -eff_size(row)](Frame frame) {
        eff_draw_sprite_quad({texture, SPHERE, brightness(frame)},
                             eff_over_floor(eff_point_matrix(heart, scale(frame), push), 480));
    });
}

void darkness_burst(EffectFiles& files, const Placement& place, int life, Ramp brightness, int first_frame) {
    eff_show(life, [=, burst = files.sprite(BURST)](Frame frame) {
        eff_draw_sprite({burst, (first_frame + frame) % 12, brightness(frame)}, place);
    });
}
