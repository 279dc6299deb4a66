#include "effects/kit/screen_picture.h"

#include "arena/scene.h"
#include "arena/screen.h"
#include "effects/kit/timeline.h"

namespace {

constexpr int HALF_WIDTH = ScreenPicture::WIDTH / 2;

// What has been queued with the picture in this frame is still to be drawn, and again in a pause.
void free_when_drawn(int slot) {
    const std::shared_ptr<void> frees_it(nullptr, [slot](void*) { btl_stage_copy_free(slot); });
    eff_timeline(
        2, [frees_it](Frame) {}, eff_second_pool);
}

}  // namespace

CaptureSlot::CaptureSlot(Blend blend) {
    OffscreenSlot* slot = btl_stage_copy_alloc();
    if (!slot) return;
    slot->scene.batch_kind = BatchKind::GouraudTexturedTriangle2d;
    slot->scene.blend_mode = blend == Blend::Add    ? BlendMode::Add
                             : blend == Blend::Half ? BlendMode::Half
                                                    : BlendMode::None;
    number_ = std::shared_ptr<int>(new int(slot->index), [](int* number) {
        free_when_drawn(*number);
        delete number;
    });
}

OffscreenScene* CaptureSlot::scene() const {
    return number_ ? &eff_battle_scene->stage_copies[*number_].scene : nullptr;
}

// An empty one is a capture too, so that what would show it is left out and not drawn plain.
EffectTexture CaptureSlot::texture() const { return captured(number_ ? *number_ : -1); }

ScreenPicture::ScreenPicture(Blend blend) : halves_{CaptureSlot(blend), CaptureSlot(blend)} {
    int left = btl_screen.x;
    for (const CaptureSlot& half : halves_) {
        if (OffscreenScene* scene = half.scene()) {
            scene->area = {left, btl_screen.y, HALF_WIDTH, HEIGHT};
            scene->source = CaptureSource::Front;
            scene->step_x = scene->step_y = btl_pixel_scale;
        }
        left += HALF_WIDTH * btl_pixel_scale;
    }
}

ScreenPicture::Tile ScreenPicture::tile(int x, int y, int width, int height) const {
    return {{.texture = halves_[x >= HALF_WIDTH].texture()}, {x % HALF_WIDTH, y, width, height}};
}

void ScreenPicture::Tile::draw(const Pen& pen, const std::array<Xyz, 4>& corners, Rgb tint) const {
    const auto corner = [&](int n) {
        return Corner{corners[n], tint, texels.u + n % 2 * texels.width, texels.v + n / 2 * texels.height};
    };
    pen.quad(corner(0), corner(1), corner(2), corner(3));
}
