/*
 * Keeps one batch per slot for everything flat on the screen: it loads them for a race, gathers
 * rectangles into them and draws them in slot order. The layout held here decides the picture set,
 * the scale and the offset, so zan_set_layout has to run before the textures are loaded. During a
 * frame the sprite, quad and number calls only queue work; zan_screen_draw then sends out each
 * filled batch and empties it.
 */
#include "minigames/zandrel/view/screen_layer.h"

#include "engine/config.h"
#include "minigames/visit.h"
#include "minigames/zandrel/service.h"
#include "minigames/zandrel/view/files.h"
#include "ui/text.h"

namespace {

constexpr int TOP_MARGIN = 4;
constexpr float NUMBER_DEPTH = 0.955f, TEXT_DEPTH = 0.44f;

struct ScreenLayout {
    bool software_driver = false;
    int graphics_mode = GRAPHICS_MODE_LOW;
} layout;

// Pixels per unit of the 320 x 232 frame. Doubled, the frame and its margin of 4 above and below
// fill 2 * 240 = 480 lines.
int scale() { return zan_large_pictures() ? 2 : 1; }

// Each class has ten pictures in a row, and four more that stand in for some of them at 320x240.
constexpr const char* FIRST_LARGE_OF_CLASS[] = {"AU", "AK", "AA", "BE"};
constexpr const char* FIRST_SMALL_OF_CLASS[] = {"RM", "RI", "RE", "RQ"};
constexpr ZanSlot SMALL_OF_THEIR_OWN[] = {ZAN_CARDS_BOUGHT, ZAN_CARDS_ON_OFFER, ZAN_WORDS, ZAN_PRIZES};

struct SlotPicture {
    ZanSlot slot;
    const char *large, *small;
};
constexpr SlotPicture COMMON_PICTURES[] = {
    {ZAN_FIGURES, "BO", "RU"},     {ZAN_STAGE, "BP", "BP"},        {ZAN_BIRD_MARKS, "BQ", "RV"},
    {ZAN_PRIZE_MARKS, "BR", "RW"}, {ZAN_FIRST_BADGE, "BS", "RX"},  {ZAN_SECOND_BADGE, "BT", "RY"},
    {ZAN_BOARD_ICONS, "BU", "RZ"}, {ZAN_BOARD_LABELS, "BV", "SA"},
};
constexpr SlotPicture LONG_MINIMAP = {ZAN_MINIMAP, "BX", "SB"}, SHORT_MINIMAP = {ZAN_MINIMAP, "BY", "SC"};
constexpr SlotPicture RIDERS_PICTURES[] = {{ZAN_AUTOMATIC_SIGN, "BZ", "SD"},
                                           {ZAN_MANUAL_SIGN, "CA", "SE"},
                                           {ZAN_GAUGE, "CB", "CB"},
                                           {ZAN_GAUGE_LIT, "CC", "CC"}};

// A sprite picks its palette by row number in zan_sprite_draw, so the palettes keep their order
// and the batch takes a palette for each primitive.
std::unique_ptr<SfxBatch> load_picture(const std::string& name, BlendMode blend, EngineContext& ctx) {
    RsdLoadOptions options = minigame_batch_options(LGP_ZANDREL, blend);
    options.flags |= LOAD_KEEP_PALETTE_ORDER;
    options.batch_flags |= BATCH_PALETTE_PER_PRIMITIVE;
    return d3d_sfx_batch_create(BatchKind::TexturedQuad2d, options, name, ctx);
}

std::unique_ptr<SfxBatch> flat_batch(BlendMode blend, EngineContext& ctx) {
    return d3d_sfx_batch_create(BatchKind::FlatQuad2d, minigame_batch_options(LGP_ZANDREL, blend, RENDER_VERTEX_ALPHA),
                                {}, ctx);
}

// The slot's own number is the offset from the class's first picture, which ties the first ten
// enumerators to the order of the files. At the smaller sizes, four slots use their index in
// SMALL_OF_THEIR_OWN instead: for class 0, ZAN_WORDS is number 6 after "AU" when large, but number
// 2 after "RM" when small.
std::string class_picture_name(ZanSlot slot, int race_class) {
    const ZanSlot* small = std::ranges::find(SMALL_OF_THEIR_OWN, slot);
    if (zan_large_pictures() || small == std::end(SMALL_OF_THEIR_OWN))
        return zan_file_name(FIRST_LARGE_OF_CLASS[race_class], slot, ".tim");
    return zan_file_name(FIRST_SMALL_OF_CLASS[race_class], int(small - SMALL_OF_THEIR_OWN), ".tim");
}

// The class indexes tables of four, so it must be 0 to 3. Classes 1 and 2 blend their banner and
// trim by half, which is why an opaque trim is loaded as well, into a slot of its own.
void load_class_pictures(int race_class, ZanScreen& screen, EngineContext& ctx) {
    const bool half_clear_trim = race_class == 1 || race_class == 2;
    for (int slot = ZAN_BACKDROP; slot <= ZAN_RESULTS_BANNER; slot++) {
        if (slot == ZAN_LARGE_WORDS && !zan_large_pictures()) continue;
        const bool half_clear = half_clear_trim && (slot == ZAN_BANNER || slot == ZAN_TRIM);
        screen[slot] = load_picture(class_picture_name(ZanSlot(slot), race_class),
                                    half_clear ? BlendMode::Half : BlendMode::None, ctx);
    }
    screen[ZAN_SOLID_TRIM] = load_picture(class_picture_name(ZAN_TRIM, race_class), BlendMode::None, ctx);
}

// Small digits lie in one row of 16-pixel cells: 3 starts at u = 56/256. Large ones are 32 pixels
// wide and split over two rows: 6 starts at u = 208/256 in the first, and 7 begins the second at
// 120/256.
TexRect digit_cell(int digit) {
    if (!zan_large_pictures()) return zan_cell(float(16 * digit + 8) / 256, 0.5f, 0.0625f, 0.0625f);
    if (digit < 7) return zan_cell(float(32 * digit + 16) / 256, 214.0f / 256, 0.125f, 0.125f);
    return zan_cell(float(32 * (digit - 7) + 120) / 256, 0.3125f, 0.125f, 0.125f);
}

}  // namespace

void zan_set_layout(bool software_driver, int graphics_mode) { layout = {software_driver, graphics_mode}; }

int zan_graphics_mode() { return layout.graphics_mode; }
bool zan_large_pictures() { return layout.graphics_mode == GRAPHICS_MODE_HIGH; }

// An area at (10, 20) of 16 x 16 becomes (20, 48) of 32 x 32 in the high mode, and (170, 144) of
// 16 x 16 in the centred one. The margin is added before scaling, the corner after it.
FloatRect zan_on_screen(WinRect area) {
    const WinPoint corner = layout.graphics_mode == GRAPHICS_MODE_CENTRED ? WinPoint(160, 120) : WinPoint();
    return {corner.x + area.x * scale(), corner.y + (area.y + TOP_MARGIN) * scale(), area.width * scale(),
            area.height * scale()};
}

ZanScreen zan_screen_textures_load(const ZanEntry& entry, EngineContext& ctx) {
    ZanScreen screen;
    const auto load = [&](const SlotPicture& picture, BlendMode blend) {
        screen[picture.slot] =
            load_picture(zan_file_name(zan_large_pictures() ? picture.large : picture.small, 0, ".tim"), blend, ctx);
    };
    load_class_pictures(entry.race_class, screen, ctx);
    for (const SlotPicture& picture : COMMON_PICTURES) load(picture, BlendMode::None);
    load(entry.short_course ? SHORT_MINIMAP : LONG_MINIMAP, BlendMode::Half);
    // Without a player in the saddle these slots stay null, and zan_screen_draw passes over them.
    if (entry.player_rides)
        for (const SlotPicture& picture : RIDERS_PICTURES) load(picture, BlendMode::None);

    screen[ZAN_FLAT] = flat_batch(BlendMode::None, ctx);
    screen[ZAN_FLAT_BLENDED] = flat_batch(BlendMode::Half, ctx);
    if (layout.software_driver) screen[ZAN_CARD_SHADOWS] = flat_batch(BlendMode::Add, ctx);
    return screen;
}

// The top byte of the colour is replaced by 0x80, so a caller can tint a sprite but not fade it:
// 0xFF804020 is drawn as 0x80804020.
Reservation zan_sprite_draw(const ZanScreenItem& item, const ZanScreen& screen, uint32_t colour) {
    const ScreenRect rect = {.area = zan_on_screen(item.area),
                             .uv = item.picture,
                             .colour = (colour & 0xFFFFFF) | 0x80000000,
                             .z = item.depth,
                             .palette_row = item.palette_row};
    return d3d_sfx_batch_add_rect(rect, screen[item.slot].get());
}

void zan_quad_flat(ZanSlot slot, WinRect area, uint32_t colour, float depth, const ZanScreen& screen) {
    d3d_sfx_batch_add_rect({.area = zan_on_screen(area), .colour = colour, .z = depth}, screen[slot].get());
}

// Writes from the last digit leftwards, so numbers line up on the right. For 305 the 5 stands at
// the given place, the 0 12 units to its left and the 3 24 units. The test comes after the
// drawing, so that 0 still shows one digit.
void zan_draw_number(uint32_t value, WinPoint last_digit, const ZanScreen& screen) {
    constexpr int PITCH = 12;
    do {
        zan_sprite_draw({ZAN_FIGURES, {last_digit, {16, 16}}, NUMBER_DEPTH, digit_cell(value % 10)}, screen);
        last_digit.x -= PITCH;
    } while (value /= 10);
}

void zan_draw_game_text(ByteView text, WinPoint place) {
    win_text(menu_layout(), {place.x * scale(), (place.y + TOP_MARGIN) * scale()}, text, INK_WHITE, TEXT_DEPTH);
}

void zan_screen_draw(bool front, ZanScreen& screen, EngineContext& ctx) {
    for (const auto& batch : screen) {
        // Both passes walk the same slots, and a batch's own blend state decides which of the two
        // draws it.
        if (!batch || batch->state.translucent() != front) continue;
        d3d_sfx_batch_draw(batch.get(), ctx);
        d3d_sfx_batch_clear(batch.get());
    }
}

// The level becomes the top byte over black, 128 giving 0x80000000, so it must stay within 0 to
// 255.
void zan_fade_draw(int level, ZanScreen& screen, EngineContext& ctx) {
    if (level == 0) return;
    zan_quad_flat(ZAN_FLAT_BLENDED, {0, 0, ZAN_WIDTH, ZAN_HEIGHT}, uint32_t(level) << 24, 0, screen);
    d3d_sfx_batch_draw(screen[ZAN_FLAT_BLENDED].get(), ctx);
}
