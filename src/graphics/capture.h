// Turns a rectangle of the screen, or of an image, into a texture and a batch that draws with it.
#pragma once

#include <memory>

#include "graphics/batch.h"
#include "graphics/texture.h"

enum class CaptureSource { Front, Back, Image };

struct CaptureSpec {
    CaptureSource source = CaptureSource::Front;
    int x = 0, y = 0;
    int width = 0, height = 0;   // in texels, powers of two; what lies outside the source is 0
    int step_x = 0, step_y = 0;  // source pixels for each texel; both 0: a plain copy
    bool keep_black = false;     // black becomes the transparent colour
    TextureFormat image;         // for CaptureSource::Image: its layout, size, pitch and pixels
};

// Both answer null on failure, without a message.
std::shared_ptr<TextureSet> d3d_capture_texture(const CaptureSpec& spec);
std::unique_ptr<SfxBatch> d3d_capture_batch_create(BatchKind kind, BlendMode blend_mode, bool forward_winding,
                                                   const CaptureSpec& spec, InstancePool* instance_pool, SfxPool& pool);
