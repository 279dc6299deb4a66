// The models and sprite batches of the battle's effect programs. A program lists its files in a table, asks for them
// with render_list_load_once and fetches them in every frame. The set draws what was fetched lately, and frees what
// has long been idle; that clears the program's pointer, so that its next request loads again. Main thread only.
#pragma once

#include <span>

#include "graphics/batch.h"
#include "model/rsd.h"
#include "model/sprite_table.h"

// RenderListDescriptor::flags
constexpr uint16_t ENTRY_BLEND_MASK = 0x7;  // a BlendMode; translucent entries are drawn in the 2-D pass
constexpr uint16_t ENTRY_GROUP_VERTICES = 0x8;
constexpr uint16_t ENTRY_INSTANCED = 0x10;
constexpr uint16_t ENTRY_OWN_MATRIX = 0x20;  // instances are not multiplied by the model matrix
constexpr uint16_t ENTRY_VERTEX_LIGHTING = 0x80;
constexpr uint16_t ENTRY_SECOND_TEXTURE = 0x100;  // a model's second name is a texture
constexpr uint16_t ENTRY_NO_CULLING = 0x4000;
constexpr uint16_t ENTRY_DARKEN = 0x8000;  // see TIM_DARKEN
constexpr uint16_t ENTRY_TEXTURE = 0x800;  // a batch, not a model; the rest are for batches only
constexpr uint16_t ENTRY_GOURAUD = 0x40;
constexpr uint16_t ENTRY_SPRITE_TABLE = 0x200;  // the second name is one
constexpr uint16_t ENTRY_TRIANGLES = 0x400;
constexpr uint16_t ENTRY_PER_FRAME = 0x1000;  // 2-D primitives reserved in each frame, not the batch's 3-D drawable
constexpr uint16_t ENTRY_CLIP = 0x2000;

struct RenderListDescriptor {
    uint16_t flags = 0;
    uint16_t scale = 0;
    const char* name = nullptr;
    const char* second_name = nullptr;
    uint32_t threshold_colour = 0;  // for ENTRY_DARKEN; 0: the usual one
};

struct RenderListParams {
    uint32_t key = 0;  // 0: freed when idle for `lifetime` frames; any other stays until released
    int lifetime = 1500;
    std::optional<std::string> folder = {};
};

// What was not asked for, or failed to load, is null.
struct RenderListEntry {
    uint16_t flags = 0;
    std::unique_ptr<RsdModel> model;
    std::optional<RenderState> second_texture;
    std::unique_ptr<SfxBatch> batch;
    std::unique_ptr<SpriteTable> sprites;
};

struct RenderList {
    std::vector<RenderListEntry> entries;
    uint32_t key = 0;
    int lifetime = 0;
    int64_t frame = 0, last_use = 0;
    RenderList** owner = nullptr;

    RenderList() = default;
    RenderList(const RenderList&) = delete;
    ~RenderList();  // clears the owner's pointer, and takes its batches out of the packets' render sets
};

struct RenderSetConfig {
    bool make_sfx_pool = true;
    int quad_capacity = 0, chunk_capacity = 0, primitive_capacity = 0;
    bool make_instance_pool = true;
    int instance_capacity = 0;
    FileOpenOptions file = {};
};

struct RenderListSet {
    EngineContext& ctx;
    FileOpenOptions file = {};
    std::unique_ptr<SfxPool> sfx_pool = {};  // null: the context's, as with the next
    std::unique_ptr<InstancePool> instance_pool = {};
    std::vector<std::unique_ptr<RenderList>> lists = {};  // drawn in this order; null in a free slot
    std::vector<size_t> free_slots = {};                  // the last is taken first
};

// Null for a configuration that lacks one of the pools.
std::unique_ptr<RenderListSet> render_set_create(int capacity, const std::optional<RenderSetConfig>& config,
                                                 EngineContext& ctx);
void render_set_begin_frame(RenderListSet& set);
// `advance` counts a frame, and so is given in just one pass of each.
void render_set_draw(bool advance, RenderPass pass, RenderListSet& set);
void render_set_release_key(uint32_t key, RenderListSet& set);

// Loads unless `owner` has its list already. `owner` must outlive the list. False only when the set is full.
bool render_list_load_once(std::span<const RenderListDescriptor> descriptors, const RenderListParams& params,
                           RenderList*& owner, RenderListSet* set);

// Each counts as a use of the list. Null for a null list or an index outside it.
RsdModel* render_list_get_model(int index, RenderList* list);
SfxBatch* render_list_get_texture(int index, RenderList* list);
SpriteTable* render_list_get_secondary(int index, RenderList* list);
RenderState* render_list_get_second_texture(int index, RenderList* list);
