// The view as it was last shown, as a texture. It can be drawn from the next frame on, and is freed with its last copy.
#pragma once

#include <memory>

#include "effects/kit/pen.h"

struct OffscreenScene;

// Owns one of the scene's four capture slots; it is empty when all were taken.
class CaptureSlot {
public:
    explicit CaptureSlot(Blend blend);  // Opaque, Add or Half
    OffscreenScene* scene() const;      // to describe what is captured; null when empty
    EffectTexture texture() const;

private:
    std::shared_ptr<int> number_;
};

class ScreenPicture {
public:
    static constexpr int WIDTH = 320, HEIGHT = 168;  // in units of the 320x240 layout

    explicit ScreenPicture(Blend blend = Blend::Opaque);

    // A rectangle of it that doesn't cross the middle column: the paint for a pen, and its corners' texels.
    struct Tile {
        Paint paint;
        Pen::Texels texels;

        void draw(const Pen& pen, const std::array<Xyz, 4>& corners, Rgb tint = FULL_TINT) const;
    };
    Tile tile(int x, int y, int width, int height) const;

private:
    std::array<CaptureSlot, 2> halves_;
};
