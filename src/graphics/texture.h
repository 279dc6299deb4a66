// Textures in two layers: a TextureSet is the data, as in a .TEX file; a TextureObject is what a driver made of it.
// Both are shared: a file is read once, and one texture is made from it, for as long as somebody holds them.
#pragma once

#include <array>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/file.h"
#include "graphics/palette.h"
#include "graphics/pixel_format.h"
#include "graphics/render_state.h"

class IDirectDrawSurface;
struct EngineContext;
struct RsdLoadOptions;

constexpr int TEXTURE_MAX_SIDE = 4096;

// Colours with this alpha take the set's `blend_alpha` when a texture is made.
constexpr uint32_t ALPHA_SEMI_TRANSPARENT = 254;

struct TextureSet {
    bool skip_range_search = false;
    bool color_key = false;  // pixel 0, or index 0, is transparent
    bool semi_transparent = false;
    int texture_page = 0;

    // The driver formats that will do; colour bits are those of green.
    int min_color_bits = 0, max_color_bits = 0;
    int min_alpha_bits = 0, max_alpha_bits = 0;
    int min_bits_per_pixel = 0, max_bits_per_pixel = 0;

    uint32_t palette_flags = 0;  // PaletteFlags
    int palette_count = 0;
    int entries_per_palette = 0;
    int source_depth = 0;
    TextureFormat format;                    // of `pixels`, with the size and the palette
    std::vector<uint8_t> palette_key_flags;  // for each row, in place of `color_key`; may be empty
    int blend_alpha = 255;                   // negative: leave the alpha as it is
    BlendMode blend_mode = BlendMode::None;
    bool keep_black = false;  // else opaque black is nudged away from the colour key
    bool bottom_up = false;   // the rows were read from OpenGL
    int palette_index = 0;

    Bytes pixels;            // rows without padding; an index takes a byte
    Bytes converted_pixels;  // kept here by the software and OpenGL drivers

    // Where the source lay in the console's video memory
    int palette_x = 0, palette_y = 0;
    int image_x = 0, image_y = 0;

    TextureSet() = default;
    TextureSet(const TextureSet&) = delete;
    ~TextureSet();
};

struct TextureObject {
    std::shared_ptr<TextureSet> texture_set;
    TextureFormat format;              // the driver's, in which it was made
    int palette_index = 0;             // the row in use; -1: to be chosen again
    std::unique_ptr<Palette> palette;  // for paletted driver formats
    uint32_t handle = 0;               // the device's name for it

    // The Direct3D driver's: the device's texture, and the converted pixels on their way into it.
    Ref<IDirectDrawSurface> surface, source_surface;
    std::shared_ptr<void> driver_data;  // any other driver's

    TextureObject() = default;
    TextureObject(const TextureObject&) = delete;
    ~TextureObject();
};

struct SharedTexture {
    FileKey key;
    std::weak_ptr<TextureSet> set;
    std::weak_ptr<TextureObject> texture;
};
using TextureRegistry = std::vector<SharedTexture>;

// Texture data. All answer null or false on failure.
std::shared_ptr<TextureSet> d3d_texset_alloc();
std::shared_ptr<TextureSet> d3d_texset_read(const FileOpenOptions& options, std::string_view path);
std::shared_ptr<TextureSet> d3d_texset_load(const FileOpenOptions& options, std::string_view path);  // shared
bool d3d_texset_save(std::string_view path, const TextureSet& set);

// What the set's size and format call for, and whether `pixels` holds that much.
size_t d3d_texset_pixel_bytes(const TextureSet& set);
bool d3d_texset_has_pixels(const TextureSet& set);

// Whether index 0, or pixel 0, is transparent while that palette row is shown.
bool d3d_texset_row_keyed(int row, const TextureSet& set);

// The colour in which a texel is drawn: its semi-transparency resolved, and opaque black nudged.
uint32_t d3d_texset_drawn_colour(uint32_t colour, const TextureSet& set);

// Writes every pixel, through the set's current palette row, in the layout and with the pitch of `format`.
void d3d_texset_convert_pixels(TextureSet& set, const TextureFormat& format, uint8_t* out);

// The same for a paletted set and a table of the pixels that its indices become.
using IndexTable = std::array<uint32_t, 256>;
void d3d_texset_look_up_pixels(const TextureSet& set, const IndexTable& table, const TextureFormat& format,
                               uint8_t* out);

// The first bits of the load options' flags: the kind of format to look for before any other.
enum FormatPreference : uint32_t { PREFER_PALETTED = 0x1, PREFER_IN_RANGE = 0x2, PREFER_SCREEN_FORMAT = 0x4 };

// The driver format to make the set's texture in; null when none will do. `options` may be null.
const TextureFormat* texture_format_find(const RsdLoadOptions* options, const TextureSet& set,
                                         const EngineContext& ctx);

// Driver textures; null on failure.
std::shared_ptr<TextureObject> d3d_texture_alloc();
std::shared_ptr<TextureObject> d3d_texture_make(const RsdLoadOptions& options, const std::shared_ptr<TextureSet>& set,
                                                EngineContext& ctx);
std::shared_ptr<TextureObject> d3d_texture_make_shared(const std::shared_ptr<TextureSet>& set,
                                                       const TextureFormat& format, EngineContext& ctx);

// Whether the texture is drawn with the colour key on, given its current row.
bool d3d_texture_keyed(const TextureObject& texture);

// Gives the texture a palette over the colours of its set; null for a set without any.
Palette* d3d_texture_palette_create(int index_bits, TextureObject& texture);
void d3d_texture_palette_free(TextureObject& texture);

// Changes colours of the palette; they show from the next choice of a row on.
bool d3d_texture_palette_write(int first, int count, std::span<const uint32_t> colours, int destination,
                               TextureObject* texture);
