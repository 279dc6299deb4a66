// Which picture of the archive goes into which batch.
#include "minigames/condor/view/view.h"
#include "minigames/visit.h"

namespace {

struct SheetFile {
    CondorSheet sheet;
    const char* name;
    BlendMode blend_mode;
    // Zero means that there is only the single picture, which is then stretched at 640x480.
    int doubled_pages;  // at 640x480: "a" to "d" behind the name
};

// The rows may stand in any order, since each names its place in the sheets, but every sheet needs
// one: drawing takes the first page of a sprite's sheet for granted. A picture that is listed with
// several blend modes is loaded once for each, because the mode belongs to the batch.
constexpr SheetFile SHEET_FILES[] = {
    {CONDOR_SHEET_BLASTS, "eft00", BlendMode::None, 0},
    {CONDOR_SHEET_MESSAGES, "emes00", BlendMode::None, 4},
    {CONDOR_SHEET_NAMES, "emes01", BlendMode::None, 2},
    {CONDOR_SHEET_LAMPS, "eunit00", BlendMode::None, 4},
    {CONDOR_SHEET_POINTERS, "eunit01", BlendMode::None, 4},
    {CONDOR_SHEET_CAPTIONS, "emes08", BlendMode::None, 0},
    {CONDOR_SHEET_PANELS, "eunit00", BlendMode::Half, 4},
    {CONDOR_SHEET_GLOWING_BLASTS, "eft00", BlendMode::AddQuarter, 0},
    {CONDOR_SHEET_FAINT_BLASTS, "eft00", BlendMode::Half, 0},
};

// Empty, and reported, when the picture is missing.
CondorBatch load_picture(const std::string& name, BlendMode blend_mode, uint32_t render_flags, EngineContext& ctx) {
    RsdLoadOptions options = minigame_batch_options(LGP_CONDOR, blend_mode, render_flags);
    options.flags |= LOAD_KEEP_PALETTE_ORDER;
    CondorBatch batch = d3d_sfx_batch_create(BatchKind::TexturedQuad2d, options, name + ".tim", ctx);
    if (!batch) minigame_report_file(name + ".tex");
    return batch;
}

// Fills the sheet page by page and stops at the first picture that is missing. The pages loaded
// until then stay in the sheet, and go when the caller drops the textures.
bool load_sheet(const SheetFile& file, int scale, CondorSheetPages& sheet, EngineContext& ctx) {
    sheet.doubled = scale == 2 && file.doubled_pages > 0;
    sheet.translucent = file.blend_mode != BlendMode::None;
    // Doubled pages already have a texel for each pixel at scale 2, so they are drawn plain, as
    // everything is at scale 1. Only a single picture at scale 2 has to be stretched.
    const uint32_t blit = scale == 1 || sheet.doubled ? RENDER_BLIT : RENDER_BLIT_DOUBLED;
    for (int page = 0; page < (sheet.doubled ? file.doubled_pages : 1); page++) {
        // At scale 2 "emes01" with its two pages becomes "emes01a" and "emes01b". At scale 1 the
        // name stays as it is.
        const std::string letter = sheet.doubled ? std::string(1, char('a' + page)) : "";
        if (!(sheet.pages[page] = load_picture(file.name + letter, file.blend_mode, blit, ctx))) return false;
    }
    return true;
}

CondorBatch plain_batch(BlendMode blend_mode, uint32_t render_flags, EngineContext& ctx) {
    return d3d_sfx_batch_create(BatchKind::FlatQuad2d, minigame_batch_options(LGP_CONDOR, blend_mode, render_flags), "",
                                ctx);
}

}  // namespace

// All or nothing: when a picture of the help, the map or a sheet fails, the batches loaded so far
// are freed with the local textures and the caller gets an empty result.
std::optional<CondorTextures> condor_textures_load(const CondorDisplay& display, EngineContext& ctx) {
    CondorTextures textures;
    const std::string help = display.scale == 2 ? "ehelp1.tim" : "ehelp.tim";
    if (!condor_help_load(help, textures, ctx)) {
        minigame_report_file(help);
        return {};
    }
    const uint32_t map_blit = RENDER_BLIT_NO_DEPTH | (display.scale == 2 ? RENDER_BLIT_DOUBLED : RENDER_BLIT);
    // Two by four tiles make the names "map0" to "map7".
    for (size_t tile = 0; tile < textures.map.size(); tile++)
        if (!(textures.map[tile] = load_picture("map" + std::to_string(tile), BlendMode::None, map_blit, ctx)))
            return {};
    for (const SheetFile& file : SHEET_FILES)
        if (!load_sheet(file, display.scale, textures.sheets[file.sheet], ctx)) return {};
    textures.shade = plain_batch(BlendMode::Half, RENDER_VERTEX_ALPHA, ctx);
    textures.glow = plain_batch(BlendMode::Add, 0, ctx);
    return textures;
}
