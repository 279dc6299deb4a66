// The floor from above, or one actor, as a texture. Like a ScreenPicture it can be drawn from the next frame on, and is
// freed with its last copy. Where no capture slot was free, what would show it is left out.
//
//     const GroundPicture ground(centre, 4000);
//     const EffectMesh patch = ground.mapped(mesh_disc(4000, 24, 8), {.at = centre});
//     eff_draw_mesh(patch, {.texture = ground.texture()}, {.at = centre});  // at rest it can't be told from the floor
#pragma once

#include "effects/kit/screen_picture.h"
#include "effects/mesh.h"

class GroundPicture {
public:
    // Of the square that reaches so far from the centre along x and z. The projection must not change in this frame.
    GroundPicture(Xyz centre, int reach, Blend blend = Blend::Opaque);

    EffectTexture texture() const { return slot_.texture(); }
    // A corner with the texel that shows the floor under a point of battle space.
    Corner corner(Xyz at, Xyz floor_point, Rgb tint = FULL_TINT) const;
    // Gives every face the floor that lies under it when the mesh is so placed, at full tint.
    EffectMesh mapped(EffectMesh mesh, const Placement& at_rest = {}) const;
    // For EffectModelDraw::texture: gives a loaded model, which needs a texture of its own, such coordinates.
    void map(const ModelLook& model, const Placement& at_rest = {}) const;

private:
    CaptureSlot slot_;
    Xyz centre_;
    int reach_, side_;
};

// The actor as it stands, seen by the camera, in a square round its hit point. All else in it is clear.
class ActorPicture {
public:
    static constexpr int SIDE = 128;  // in units of the 320x240 layout

    explicit ActorPicture(int row, Blend blend = Blend::Opaque);

    // A rectangle of it, counted from its middle: where it was on the screen, moved by `shift`.
    void draw(int x, int y, int width, int height, Xyz shift = {}, Rgb tint = FULL_TINT) const;

private:
    CaptureSlot slot_;
    ScreenSpot middle_;
};
