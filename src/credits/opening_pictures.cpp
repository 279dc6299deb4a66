/*
 * Holds the opening's pictures and places them on the screen. Two tables, one for each screen
 * size, name the files and say which part of which picture goes where. The loading calls fill
 * `pictures` from the table that fits the view, the drawing calls add rectangles to those
 * pictures' batches, and credits_opening_draw then sends the batches out in order of depth. The
 * drawing calls index the lists unchecked, so the matching pictures must have been loaded before.
 */
#include "credits/opening_pictures.h"

#include <string>
#include <vector>

#include "graphics/draw.h"

namespace {

constexpr float BACKGROUND_DEPTH = 0.2f;
constexpr float NAME_PICTURE_HEIGHT = 256;
constexpr int NAME_SHEETS = 8;  // at 640 x 480 each is two files

// The first number of a piece is its slot: the place of its file in the list above. The next four
// are left, top, right and bottom in pixels from the viewport's corner, then the part of the
// picture to show.
struct Layout {
    std::vector<std::string> background_files, name_endings, logo_files;
    std::vector<PicturePiece> background, logo, tagline;
};

// The lower background pieces are 224 high and show 224 / 256 = 0.875 of their pictures.
const Layout LARGE = {
    .background_files = {"opback_a.tim", "opback_b.tim", "opback_c.tim", "opback_d.tim", "opback_e.tim",
                         "opback_f.tim"},
    .name_endings = {"_a.tim", "_b.tim"},
    .logo_files = {"vmrlogo_a.tim", "vmrlogo_b.tim", "vmrlogo_c.tim", "vmrlogo_d.tim"},
    .background = {{0, 0, 0, 256, 256, {0, 0, 1, 1}},
                   {1, 256, 0, 512, 256, {0, 0, 1, 1}},
                   {2, 512, 0, 640, 256, {0, 0, 1, 1}},
                   {3, 0, 256, 256, 480, {0, 0, 1, 0.875f}},
                   {4, 256, 256, 512, 480, {0, 0, 1, 0.875f}},
                   {5, 512, 256, 640, 480, {0, 0, 1, 0.875f}}},
    .logo = {{0, 0, 20, 256, 276, {0, 0, 1, 1}},
             {1, 256, 20, 512, 276, {0, 0, 1, 1}},
             {2, 512, 20, 640, 276, {0, 0, 0.5f, 1}},
             {2, 128, 276, 256, 340, {0.5f, 0, 1, 0.25f}},
             {3, 256, 276, 320, 340, {0, 0, 0.25f, 0.25f}}},
    .tagline = {{2, 160, 408, 288, 440, {0.5f, 0.375f, 1, 0.5f}}, {3, 288, 408, 480, 440, {0, 0.375f, 0.75f, 0.5f}}},
};

// One file holds the whole logo and the tagline, so all of their pieces use slot 0.
const Layout SMALL = {
    .background_files = {"opback1.tim", "opback2.tim"},
    .name_endings = {".tim"},
    .logo_files = {"vmrlogo.tim"},
    .background = {{0, 0, 0, 256, 240, {0, 0, 1, 0.9375f}}, {1, 256, 0, 320, 240, {0, 0, 1, 0.9375f}}},
    .logo = {{0, 0, 10, 256, 138, {0, 0, 1, 0.5f}},
             {0, 256, 10, 320, 138, {0, 0.5f, 0.25f, 1}},
             {0, 64, 138, 160, 170, {0.25f, 0.5f, 0.625f, 0.625f}}},
    .tagline = {{0, 80, 204, 240, 220, {0.25f, 0.6875f, 0.875f, 0.75f}}},
};

// Looked up afresh in each call, so the view must not change size between loading and drawing.
const Layout& layout() { return credits_stage.view.small() ? SMALL : LARGE; }

// `names` and `shadows` run in parallel: a slot means the same file in both, loaded with another
// blend mode.
struct Pictures {
    std::vector<CreditsPicture> background, names, shadows, logo;
} pictures;

CreditsPicture load(const std::string& name, BlendMode blend_mode) {
    return credits_picture_load(name, blend_mode, LOAD_KEEP_PALETTE_ORDER);
}

}  // namespace

void credits_pictures_load() {
    // Drops the logo too; with the same call in credits_logo_load this keeps the two sets from
    // being held together.
    credits_pictures_free();
    for (const std::string& file : layout().background_files)
        pictures.background.push_back(load(file, BlendMode::None));
    // Files count from 1, slots from 0. At full size sheet 3 fills slots 4 and 5, at half size
    // slot 2.
    for (int sheet = 1; sheet <= NAME_SHEETS; sheet++) {
        for (const std::string& ending : layout().name_endings) {
            const std::string file = "name" + std::to_string(sheet) + ending;
            pictures.names.push_back(load(file, BlendMode::Add));
            pictures.shadows.push_back(load(file, BlendMode::Half));
        }
    }
}

void credits_logo_load() {
    credits_pictures_free();
    for (const std::string& file : layout().logo_files) pictures.logo.push_back(load(file, BlendMode::Half));
}

void credits_pictures_free() { pictures = {}; }

void credits_draw_background() {
    credits_place(layout().background, pictures.background, COLOUR_WHITE, BACKGROUND_DEPTH);
}

void credits_pieces_draw(const FlightView& view) {
    const int width = CREDITS_STRIP_WIDTH >> credits_stage.view.shift;
    for (const CreditsPiece& piece : view.pieces) {
        // A strip at row 64, 64 high, takes 0.25 to 0.5 of the picture's height.
        const TexRect uv = {0, piece.top / NAME_PICTURE_HEIGHT, 1, (piece.top + piece.height) / NAME_PICTURE_HEIGHT};
        const auto strip_at = [&](const FlyingLayer& layer) {
            const int x = piece.x(layer), y = piece.y(layer);
            // The array is a temporary; it lives until the credits_place call that views it is
            // over.
            return std::array{PicturePiece{piece.slot, x, y, x + width, y + piece.height, uv}};
        };
        credits_place(strip_at(piece.shadow), pictures.shadows, view.shadow_colour);
        credits_place(strip_at(piece.picture), pictures.names, view.picture_colour, 0);
    }
}

void credits_draw_logo(int alpha) {
    credits_place(layout().logo, pictures.logo, colour_with_alpha(COLOUR_WHITE, alpha));
}
void credits_draw_tagline() { credits_place(layout().tagline, pictures.logo, COLOUR_WHITE); }

// Spans from the first piece to the last, which works as long as they lie in one row from left to
// right. At full size: 320 x 32 at (160, 408).
FloatRect credits_tagline_area() {
    const PicturePiece &first = layout().tagline.front(), &last = layout().tagline.back();
    const CreditsView& view = credits_stage.view;
    return {view.x + first.left, view.y + first.top, last.right - first.left, last.bottom - first.top};
}

void credits_opening_draw(EngineContext& ctx) {
    credits_begin_pass(RenderPass::Scene3d, ctx);
    credits_draw_all(pictures.background, ctx);
    credits_begin_pass(RenderPass::Overlay2d, ctx);
    // Shadow before name, so that the bright layer lies on top. When the logo is loaded the lists
    // are empty and the loop does nothing.
    for (size_t slot = 0; slot < pictures.names.size(); slot++) {
        d3d_sfx_batch_draw(pictures.shadows[slot].get(), ctx);
        d3d_sfx_batch_draw(pictures.names[slot].get(), ctx);
    }
    credits_draw_all(pictures.logo, ctx);
}
