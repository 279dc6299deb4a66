/*
 * Builds the flag words of a folder's entries, and loads the folder into a render list for the
 * battle. A builder joins a base set of flags with a blend mode, and the modifiers then add single
 * flags to copies. Loading makes one descriptor per entry in the same order, so an entry's number
 * serves for both the folder and the loaded list. After a load, the names are checked against what
 * arrived.
 */
#include "effects/program.h"

#include "arena/scene.h"
#include "engine/log.h"

namespace {

constexpr uint16_t INSTANCES = ENTRY_INSTANCED | ENTRY_OWN_MATRIX;
constexpr uint16_t MODEL = INSTANCES | ENTRY_VERTEX_LIGHTING;
constexpr uint16_t PICTURE = INSTANCES | ENTRY_GROUP_VERTICES | ENTRY_TEXTURE | ENTRY_CLIP;

// The mode is a number in the low bits, not a flag. By the words in the header Add puts 1 there
// and None 4, so a second mode laid over the first would give 5 and not replace it.
uint16_t blended(uint16_t flags, BlendMode mode) { return flags | uint16_t(mode); }

// Works on a copy, so modifiers can be chained, but a result that is not kept changes nothing.
FolderEntry with_flag(FolderEntry entry, uint16_t flag) {
    entry.flags |= flag;
    return entry;
}

FolderEntry table_entry(BlendMode mode, const char* picture, const char* table, std::vector<int> pages) {
    return {blended(PICTURE | ENTRY_SPRITE_TABLE, mode), 1, picture, table, std::move(pages)};
}

FolderEntry packet_entry(BlendMode mode, const char* name) {
    return {blended(PICTURE | ENTRY_PER_FRAME, mode), 1, name};
}

void report_losses(EffectFiles& files) {
    const auto check = [&](const char* name, bool loaded) {
        // A null name is no loss: a picture may have no table, and a table may be cut from a
        // shared sheet.
        if (!name || loaded) return;
        eng_log("EFFECT ERROR: COULD NOT LOAD %s/%s \n", files.folder, name);
        files.loss_reported = true;
    };
    for (size_t i = 0; i < files.entries.size(); i++) {
        const RenderListEntry& loaded = files.list->entries[i];
        // One check serves models and pictures alike: either a batch or a drawable model will do.
        // The second name likewise may be a sprite table or a texture.
        check(files.entries[i].name, loaded.batch || (loaded.model && loaded.model->drawable));
        check(files.entries[i].second_name, loaded.sprites || loaded.second_texture);
    }
}

}  // namespace

int eff_mask_count(RowMask mask) { return std::popcount(unsigned(mask & ALL_ROWS)); }

FolderEntry FolderEntry::two_sided() const { return with_flag(*this, ENTRY_NO_CULLING); }
FolderEntry FolderEntry::for_triangles() const { return with_flag(*this, ENTRY_TRIANGLES); }
FolderEntry FolderEntry::shaded() const { return with_flag(*this, ENTRY_GOURAUD); }
FolderEntry FolderEntry::darkened() const { return with_flag(*this, ENTRY_DARKEN); }

FolderEntry FolderEntry::with_second_texture(const char* texture) const {
    FolderEntry entry = with_flag(*this, ENTRY_SECOND_TEXTURE);
    // The same field holds a sprite table's name, so on such an entry this would replace the
    // table.
    entry.second_name = texture;
    return entry;
}

FolderEntry glow_model(const char* name, int scale) { return {blended(MODEL, BlendMode::Add), scale, name}; }
FolderEntry solid_model(const char* name, int scale) { return {blended(MODEL, BlendMode::None), scale, name}; }
FolderEntry mixed_model(const char* name, int scale) { return {blended(MODEL, BlendMode::Keep), scale, name}; }

FolderEntry sprites(const char* picture, const char* table, std::vector<int> pages) {
    return table_entry(BlendMode::Add, picture, table, std::move(pages));
}

FolderEntry dark_sprites(const char* picture, const char* table, std::vector<int> pages) {
    return table_entry(BlendMode::Half, picture, table, std::move(pages));
}

FolderEntry solid_sprites(const char* picture, const char* table, std::vector<int> pages) {
    return table_entry(BlendMode::None, picture, table, std::move(pages));
}

FolderEntry sheet_sprites(int sheet, const char* table) {
    FolderEntry entry = sprites(nullptr, table);
    entry.sheet = sheet;
    return entry;
}

FolderEntry packet_picture(const char* name) { return packet_entry(BlendMode::Add, name); }
FolderEntry dark_packet_picture(const char* name) { return packet_entry(BlendMode::Half, name); }
FolderEntry solid_packet_picture(const char* name) { return packet_entry(BlendMode::None, name); }

// A strip gives its own count, raised to at least 1. A table is looked up at each call, since its
// list may have been freed or loaded again since the look was made.
int SpriteLook::frames() const {
    if (!files) return std::max(cell.frames, 1);
    const SpriteTable* table = render_list_get_secondary(entry, files->list);
    return table ? int(table->sprites.size()) : 1;
}

EffectFiles::EffectFiles(const char* folder_name, std::vector<FolderEntry> its_entries,
                         std::vector<SoundList> its_sounds)
    : folder(folder_name), entries(std::move(its_entries)), sounds(std::move(its_sounds)) {}

void eff_files_load(EffectFiles& files, FilesKept kept) {
    // A loaded list is left as it is, so asking later to keep it for the fight has no effect.
    if (!eff_battle_scene || files.list) return;
    std::vector<RenderListDescriptor> descriptors;
    // The pages and the sheet are not passed on, and stay in the folder's entries. The scale is
    // cut to 16 bits, so it must lie within 0-65535.
    for (const FolderEntry& entry : files.entries)
        descriptors.push_back({entry.flags, uint16_t(entry.scale), entry.name, entry.second_name});
    const RenderListParams params = {.key = kept == FilesKept::ForTheFight, .folder = b3d_effect_path(files.folder)};
    render_list_load_once(descriptors, params, files.list, eff_battle_scene->render_lists.get());
    // If no list came back nothing is reported, and the next call tries again.
    if (files.list && !files.loss_reported) report_losses(files);
}
