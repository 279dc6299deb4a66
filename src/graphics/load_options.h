// What steers the loading of a model, a texture or a batch. Start from rsd_options_init or rsd_options_init_sprite.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/file.h"
#include "graphics/render_state.h"

struct InstancePool;
struct LightSet;
struct TextureSet;
struct TimImage;

// RsdLoadOptions::flags
constexpr uint32_t LOAD_KEEP_PALETTE_ORDER = 0x10;  // a TIM palette's transparent colour is not moved to index 0
constexpr uint32_t LOAD_KEEP_BLACK = 0x20;
constexpr uint32_t LOAD_NAMES_AS_GIVEN = 0x200;  // a texture's extension is not replaced by "TEX"
constexpr uint32_t LOAD_DRAW_WHEN_POSED = 0x100000;
constexpr uint32_t LOAD_VERTEX_LIGHTING = 0x2000000;  // with the records that lights and fades start from
constexpr uint32_t LOAD_FORCE_GOURAUD = 0x8000000;
constexpr uint32_t LOAD_DEPTH_SORT = 0x10000000;
constexpr uint32_t LOAD_POLYGON_SORT = 0x20000000;

// RsdLoadOptions::group_record_flags
constexpr uint32_t GROUP_RECORDS_VERTICES = 0x1;  // the groups' vertices can be locked and changed

// RsdLoadOptions::batch_flags
constexpr uint32_t BATCH_FORWARD_WINDING = 0x2;
constexpr uint32_t BATCH_ONE_PALETTE = 0x8000;
constexpr uint32_t BATCH_PALETTE_PER_PRIMITIVE = 0x10000;

// RsdLoadOptions::render_flags. Only the software driver reads them.
constexpr uint32_t RENDER_AVERAGE_COLOUR = 0x1;  // Gouraud triangles are filled with the mean colour
constexpr uint32_t RENDER_EDGE_GOURAUD = 0x2;    // ... with one colour a scan line
constexpr uint32_t RENDER_BLIT = 0x20;           // paletted quads are upright rectangles, texel for pixel
constexpr uint32_t RENDER_BLIT_DOUBLED = 0x40;
constexpr uint32_t RENDER_BLIT_SCALED = 0x80;
constexpr uint32_t RENDER_BLIT_NO_DEPTH = 0x400;
constexpr uint32_t RENDER_VERTEX_ALPHA = 0x4000;  // BlendMode::Half blends flat colours by their alpha
constexpr uint32_t RENDER_EXACT_TEXTURE = 0x8000;
constexpr uint32_t RENDER_ROUND_POSITIONS = 0x10000;
constexpr uint32_t RENDER_QUARTER_BLEND = 0x100000;
constexpr uint32_t RENDER_TINT_PALETTE = 0x1000000;  // by each primitive's first colour

// Which world matrix an instance is drawn with.
enum class InstanceMatrixMode : int32_t { None, Own, TimesModel };

struct RsdLoadOptions {
    uint32_t flags = 0;
    bool visible = true;
    bool build_mode = false;
    bool create_matrix_set = true;
    InstanceMatrixMode matrix_mode = InstanceMatrixMode::TimesModel;  // the kind of drawable
    int matrix_count = 0;                                             // above 0: drawn once for each instance
    InstancePool* instance_pool = nullptr;                            // null: the context's
    uint32_t group_record_flags = 0;
    BlendMode blend_mode = BlendMode::None;
    std::optional<std::string> folder;          // to change into while loading
    std::shared_ptr<TextureSet> ready_texture;  // used in place of a file
    uint32_t batch_flags = 0;                   // the sprite texture flags
    LightSet* light_set = nullptr;
    float scale = 1;
    bool load_bone_models = true;
    FileOpenOptions file;
    uint32_t tim_flags = 0;  // build mode only
    uint32_t tim_threshold_colour = 0;
    uint32_t texture_load_flags = 0;  // become the texture set's palette flags
    int palette_index = 0;
    uint32_t render_flags = 0;
};

RsdLoadOptions rsd_options_init();                             // for models
RsdLoadOptions rsd_options_init_sprite(BlendMode blend_mode);  // for batches and effects

// In build mode the loaders convert source files instead of reading binary ones. It is on until the game starts.
bool rsd_build_mode_get();
void rsd_build_mode_set(bool on);
uint32_t rsd_default_flags_get();
void rsd_default_flags_set(uint32_t flags);

struct RsdTextureResult {
    std::shared_ptr<TextureSet> set;  // null: failed, and logged
    std::shared_ptr<TimImage> image;  // build mode only
};
// Loads `name` with the extension "TEX", from the current folder.
RsdTextureResult rsd_load_texture(const RsdLoadOptions& options, std::string_view name);

// The converter of build mode lies above the graphics and hands itself in here. Without one, build mode loads as usual.
using RsdTextureConverter = RsdTextureResult (*)(const RsdLoadOptions& options, std::string_view name);
void rsd_texture_converter_set(RsdTextureConverter converter);
