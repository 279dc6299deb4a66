#include "world/entities/shadows.h"

#include <algorithm>

#include "world/camera.h"
#include "world/view/textures.h"

namespace {

constexpr IdSet SHADOW_GROUND = ids(0, 2, 8, 9, 10, 11, 13, 14, 16, 17, 19, 20, 24, 28, 29);
constexpr int FIRST_RIDING_ANIMATION = 2, LAST_RIDING_ANIMATION = 5;

struct ShadowShape {
    FloatRect texels;
    int width, depth;  // in halves of a walker's
    WmVector offset = {};
};
constexpr ShadowShape WALKER_SHADOW = {{24, 0, 15, 15}, 2, 2}, BIRD_SHADOW = {{24, 0, 15, 15}, 3, 3};
constexpr ShadowShape AIRSHIP_SHADOW = {{24, 16, 14, 31}, 4, 12, {-10, 0, 80}};
constexpr ShadowShape GIANT_SHADOW = {{0, 0, 23, 47}, 12, 24, {0, 0, -360}};

const ShadowShape* wm_shadow_decide(const WmEntity& entity) {
    if (entity.model == MODEL_AIRSHIP) return &AIRSHIP_SHADOW;
    if (entity.model == MODEL_FLYING_GIANT) return &GIANT_SHADOW;
    const bool climbing = &entity == wm_entities.player && wm_entities.vertical_step != 0;
    if (climbing || !SHADOW_GROUND.has(entity.ground.type)) return nullptr;
    if (BIRDS.has(entity.model)) return &BIRD_SHADOW;
    const bool riding = entity.forced_anim >= FIRST_RIDING_ANIMATION && entity.forced_anim <= LAST_RIDING_ANIMATION;
    return WALKERS.has(entity.model) && !riding ? &WALKER_SHADOW : nullptr;
}

}  // namespace

void wm_shadow_draw(const WmEntity& entity, const WmVector& ground) {
    const ShadowShape* shape = wm_shadow_decide(entity);
    if (!shape) return;
    const int height = entity.position.y - ground.y;
    const int shade = std::max(32 - (height >> 8), 0), size = 100 - (height >> 6);
    const int direction = entity.heading() + 4 * wm_camera.bank;
    wm_ground_quad(ground + wm_turn_vector(shape->offset, direction), size * shape->width / 2, size * shape->depth / 2,
                   direction + HALF_TURN,
                   {wm_textures.shadow.get(), shape->texels, colour_argb(0x80, shade, shade, shade)});
}

void wm_ground_quad(const WmVector& from_focus, int half_width, int half_depth, int direction, const WmSprite& sprite) {
    auto corner = [&](int x, int z) {
        return wm_view_point(psx_floats(from_focus + wm_turn_vector({x, 0, z}, direction)));
    };
    wm_view_quad_draw({corner(-half_width, -half_depth), corner(-half_width, half_depth),
                       corner(half_width, -half_depth), corner(half_width, half_depth)},
                      sprite);
}
