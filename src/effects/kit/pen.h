// Triangles, quads, lines and dots, in a placement or on the screen. They come out alike in all graphics modes, and are
// seen from both sides. One with a corner behind the eye is left out. A pen serves for one frame.
//
//     const Pen pen({.at = point});                                   // added to the picture
//     pen.quad({a, BLUE}, {b, BLUE}, {c, 0}, {d, 0});
//     Pen::on_screen({.blend = Blend::Opaque}).rectangle(0, 0, 320, 20, 0);
#pragma once

#include "effects/draw.h"

enum class Blend {
    Add,
    AddQuarter,
    Half,  // by Paint::alpha
    Veil,  // the same, after everything else
    Opaque,
};

struct Paint {
    Blend blend = Blend::Add;    // without a texture; one with has its entry's
    EffectTexture texture = {};  // a packet picture, a shared sheet or a capture
    int palette = 0;             // a palette word of video memory
    int alpha = 128;
    bool front_only = false;  // leaves out what runs counter-clockwise on the screen
};

struct Corner {
    Xyz at = {};
    Rgb colour = FULL_TINT;  // with a texture, its tint
    int u = 0, v = 0;
    std::optional<int> alpha = {};  // in place of the paint's
};

// A depth in front of all that stands on the field.
constexpr float NEAREST_DEPTH = 0.001f;

class Pen {
public:
    explicit Pen(const Placement& placement, const Paint& paint = {});
    // Corners count in units of the 320x240 layout from the origin, and all have its depth.
    static Pen on_screen(const Paint& paint = {}, const ScreenSpot& origin = {.depth = NEAREST_DEPTH});

    void triangle(const Corner& a, const Corner& b, const Corner& c) const;
    // As if top-left, top-right, bottom-left, bottom-right.
    void quad(const Corner& a, const Corner& b, const Corner& c, const Corner& d) const;
    // In the x-y plane. With a texture it shows that many texels from (u, v) on, or as many as it is large.
    struct Texels {
        int u = 0, v = 0, width = 0, height = 0;
    };
    void rectangle(int x, int y, int width, int height, Rgb colour) const;
    void rectangle(int x, int y, int width, int height, Rgb colour, Texels texels) const;

    // Untextured; widths are in units of the screen, however far away they are.
    void line(const Corner& from, const Corner& to, int width = 1) const;
    void dot(const Corner& at, int width = 1) const;

    // The same paint under another matrix to camera space.
    Pen under(const MATRIX& view) const;
    Pen with_palette(int word) const;

private:
    struct Point;
    Pen(const MATRIX& to_screen, const Paint& paint);
    bool project(const Corner& corner, Point& point) const;
    void fill(const Point& a, const Point& b, const Point& c) const;
    void stroke(Point from, Point to, float along_x, float along_y) const;

    MATRIX to_screen_;
    Paint paint_;
    SfxBatch* batch_ = nullptr;  // null: nothing is drawn
    int palette_row_ = 0;
};
