/*
 * Loads lists of batches and models into the slots of a set and draws them for as long as they are
 * being used. render_list_load_once fills a free slot and ties the list to the caller's pointer,
 * and the getters mark the list as used. render_set_draw draws recently used lists, moves their
 * frame counters on and drops unkeyed ones that have been idle too long. A list that goes away
 * clears the caller's pointer, so the next load call builds it again.
 */
#include "model/render_list.h"

#include "graphics/draw.h"
#include "graphics/state.h"
#include "model/render_sets.h"
#include "model/tim.h"

namespace {

constexpr uint32_t DEFAULT_THRESHOLD_COLOUR = 0xFF242424;
constexpr int FRAMES_DRAWN_AFTER_USE = 5;

// [per frame][triangles][Gouraud]
constexpr BatchKind BATCH_KINDS[2][2][2] = {
    {{BatchKind::TexturedQuad3d, BatchKind::GouraudTexturedQuad3d},
     {BatchKind::TexturedTriangle3d, BatchKind::GouraudTexturedTriangle3d}},
    {{BatchKind::TexturedQuad2d, BatchKind::GouraudTexturedQuad2d},
     {BatchKind::TexturedTriangle2d, BatchKind::GouraudTexturedTriangle2d}},
};

// The masked bits are the enum's value as they stand, so ENTRY_BLEND_MASK and BlendMode have to
// agree.
BlendMode blend_mode_of(uint16_t flags) { return BlendMode(flags & ENTRY_BLEND_MASK); }

RsdLoadOptions options_for(const RenderListDescriptor& descriptor, const RenderListParams& params,
                           const RenderListSet& set) {
    const uint16_t flags = descriptor.flags;
    RsdLoadOptions options = rsd_options_init();
    options.folder = params.folder;
    options.file = set.file;
    // Null for a set made without a configuration.
    options.instance_pool = set.instance_pool.get();
    options.scale = descriptor.scale;
    options.blend_mode = blend_mode_of(flags);
    if (flags & ENTRY_INSTANCED) options.matrix_count = 1;
    if (flags & ENTRY_OWN_MATRIX) options.matrix_mode = InstanceMatrixMode::Own;
    if (flags & ENTRY_GROUP_VERTICES) options.group_record_flags |= GROUP_RECORDS_VERTICES;
    if (flags & ENTRY_VERTEX_LIGHTING) options.flags |= LOAD_VERTEX_LIGHTING;
    if (flags & ENTRY_DARKEN) {
        options.tim_flags |= TIM_DARKEN;
        // A threshold of 0 in the descriptor means the default, so 0 itself can't be chosen.
        options.tim_threshold_colour =
            descriptor.threshold_colour ? descriptor.threshold_colour : DEFAULT_THRESHOLD_COLOUR;
    }
    if (set.ctx.driver_type == DriverType::Software)
        options.texture_load_flags |= PALETTE_FLOAT_COPY | PALETTE_SAVED_COPY;
    return options;
}

// The options come by value because the winding flag is added for this batch alone. Batch and
// sprite table are loaded independently: either name may be missing.
void load_batch(const RenderListDescriptor& descriptor, RsdLoadOptions options, SfxPool& pool, RenderListEntry& entry) {
    auto has = [&](uint16_t flag) { return (descriptor.flags & flag) != 0; };
    if (has(ENTRY_PER_FRAME)) options.batch_flags |= BATCH_FORWARD_WINDING;
    BatchKind kind = BATCH_KINDS[has(ENTRY_PER_FRAME)][has(ENTRY_TRIANGLES)][has(ENTRY_GOURAUD)];
    if (descriptor.name) entry.batch = d3d_sfx_batch_create(has(ENTRY_CLIP), kind, options, descriptor.name, pool);
    if (descriptor.second_name && has(ENTRY_SPRITE_TABLE))
        entry.sprites = shp_spt_load(descriptor.second_name, options);
}

void load_model(const RenderListDescriptor& descriptor, const RsdLoadOptions& options, RenderListEntry& entry,
                EngineContext& ctx) {
    if (descriptor.name) entry.model = rsd_load_file(options, descriptor.name, ctx);
    if (descriptor.second_name && descriptor.flags & ENTRY_SECOND_TEXTURE)
        entry.second_texture = d3d_render_create_textured(0, false, descriptor.second_name, options, ctx);
}

std::unique_ptr<RenderList> render_list_create(std::span<const RenderListDescriptor> descriptors,
                                               const RenderListParams& params, const RenderListSet& set) {
    auto list = std::make_unique<RenderList>();
    list->key = params.key;
    list->lifetime = params.lifetime;
    for (const RenderListDescriptor& descriptor : descriptors) {
        // An entry is added even if nothing gets loaded into it, which keeps the getters' indices
        // equal to the descriptors' positions. The reference holds only until the next
        // emplace_back.
        RenderListEntry& entry = list->entries.emplace_back();
        entry.flags = descriptor.flags;
        RsdLoadOptions options = options_for(descriptor, params, set);
        // Batches draw on the set's own pool if it has one, and otherwise on the pool shared
        // through the context.
        if (descriptor.flags & ENTRY_TEXTURE)
            load_batch(descriptor, options, set.sfx_pool ? *set.sfx_pool : *set.ctx.gfx->sfx_pool, entry);
        else
            load_model(descriptor, options, entry, set.ctx);
    }
    return list;
}

void draw_entry(RenderListEntry& entry, EngineContext& ctx) {
    if (entry.flags & ENTRY_NO_CULLING) gfx_set_render_state(STATE_NO_CULLING, true, ctx);
    if (!(entry.flags & ENTRY_TEXTURE))
        d3d_draw_mesh_ref(entry.model.get(), ctx);
    else if (entry.flags & ENTRY_PER_FRAME)
        d3d_sfx_batch_draw(entry.batch.get(), ctx);
    else
        gfx_draw_batch_drawable(entry.batch.get(), ctx);
    // Turned off without looking at the earlier state, so a caller's own setting doesn't survive
    // such an entry.
    if (entry.flags & ENTRY_NO_CULLING) gfx_set_render_state(STATE_NO_CULLING, false, ctx);
}

void render_list_draw(RenderPass pass, RenderList& list, EngineContext& ctx) {
    for (RenderListEntry& entry : list.entries) {
        // Blend modes below None are the translucent ones. An entry belongs to just one of the two
        // passes, so both must be run to show a mixed list.
        bool translucent = blend_mode_of(entry.flags) < BlendMode::None;
        if (pass == (translucent ? RenderPass::Overlay2d : RenderPass::Scene3d)) draw_entry(entry, ctx);
    }
}

// Destroying the list also clears its owner's pointer. The slot goes to the back of the free ones
// and is the next to be taken.
void render_set_remove(size_t slot, RenderListSet& set) {
    set.lists[slot].reset();
    set.free_slots.push_back(slot);
}

RenderListEntry* use_entry(int index, RenderList* list) {
    // A negative index becomes huge as size_t and fails the same test. A failed lookup doesn't
    // count as use.
    if (!list || size_t(index) >= list->entries.size()) return nullptr;
    list->last_use = list->frame;
    return &list->entries[index];
}

}  // namespace

// Textures are unbound while the batches still exist, since the members are destroyed after this
// body. Clearing `owner` writes to the caller's variable, which must therefore outlive the list.
RenderList::~RenderList() {
    for (const RenderListEntry& entry : entries) gpu_unbind_texture(entry.batch.get());
    if (owner) *owner = nullptr;
}

std::unique_ptr<RenderListSet> render_set_create(int capacity, const std::optional<RenderSetConfig>& config,
                                                 EngineContext& ctx) {
    // A configuration has to ask for both pools; with just one of them no set is made.
    if (config && !(config->make_sfx_pool && config->make_instance_pool)) return nullptr;
    auto set = std::make_unique<RenderListSet>(RenderListSet{ctx});
    set->lists.resize(std::max(capacity, 0));
    // Pushed from high to low because slots are taken from the back: with capacity 3 the order is
    // 2, 1, 0, and slot 0 goes first. A negative capacity gives a set without slots.
    for (size_t slot = set->lists.size(); slot-- > 0;) set->free_slots.push_back(slot);
    if (config) {
        set->file = config->file;
        set->sfx_pool =
            d3d_sfx_pool_create(config->quad_capacity, config->chunk_capacity, config->primitive_capacity, ctx);
        set->instance_pool = gfx_instance_pool_create(config->instance_capacity);
    }
    return set;
}

void render_set_begin_frame(RenderListSet& set) {
    if (set.sfx_pool) d3d_sfx_pool_reset(*set.sfx_pool);
    if (set.instance_pool) gfx_instance_pool_next_frame(*set.instance_pool);
}

void render_set_draw(bool advance, RenderPass pass, RenderListSet& set) {
    for (size_t slot = 0; slot < set.lists.size(); slot++) {
        RenderList* list = set.lists[slot].get();
        if (!list) continue;
        // A list last used at frame 10 is drawn up to frame 15, where this is 0. From 16 on it is
        // skipped, and with a lifetime of 60 and key 0 it is removed at frame 76, where this is
        // 61.
        int64_t frames_idle = list->frame - list->last_use - FRAMES_DRAWN_AFTER_USE;
        // The counter moves once per call, so when several passes make up a frame just one of them
        // should advance.
        if (advance) list->frame++;
        if (frames_idle <= 0)
            render_list_draw(pass, *list, set.ctx);
        else if (list->key == 0 && frames_idle > list->lifetime)
            render_set_remove(slot, set);
    }
}

// Key 0 is matched like the others and releases the lists that would otherwise expire by
// themselves.
void render_set_release_key(uint32_t key, RenderListSet& set) {
    for (size_t slot = 0; slot < set.lists.size(); slot++)
        if (set.lists[slot] && set.lists[slot]->key == key) render_set_remove(slot, set);
}

bool render_list_load_once(std::span<const RenderListDescriptor> descriptors, const RenderListParams& params,
                           RenderList*& owner, RenderListSet* set) {
    // True also without a set, when `owner` stays null, so a caller must still check its pointer.
    // False means only that no slot is free.
    if (owner || !set) return true;
    if (set->free_slots.empty()) return false;
    std::unique_ptr<RenderList>& list = set->lists[set->free_slots.back()];
    set->free_slots.pop_back();
    list = render_list_create(descriptors, params, *set);
    // The list keeps the address of the caller's variable, not its value, so that variable must
    // not move while the list lives.
    list->owner = &owner;
    owner = list.get();
    return true;
}

// Asking counts as use even if the entry holds no model, and so keeps the whole list drawn. The
// pointer is good until the list is removed, so fetch it anew instead of storing it.
RsdModel* render_list_get_model(int index, RenderList* list) {
    RenderListEntry* entry = use_entry(index, list);
    return entry ? entry->model.get() : nullptr;
}

SfxBatch* render_list_get_texture(int index, RenderList* list) {
    RenderListEntry* entry = use_entry(index, list);
    return entry ? entry->batch.get() : nullptr;
}

SpriteTable* render_list_get_secondary(int index, RenderList* list) {
    RenderListEntry* entry = use_entry(index, list);
    return entry ? entry->sprites.get() : nullptr;
}

RenderState* render_list_get_second_texture(int index, RenderList* list) {
    RenderListEntry* entry = use_entry(index, list);
    // An entry without a second texture gives null, but the list has been marked as used all the
    // same.
    return entry && entry->second_texture ? &*entry->second_texture : nullptr;
}
