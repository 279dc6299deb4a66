// Models ready to draw. An RSD file is a short text that names a model's mesh and its textures.
#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "graphics/drawable.h"
#include "graphics/load_options.h"
#include "graphics/polygon_model.h"
#include "graphics/scene_matrices.h"

struct RsdDescription {
    std::string polygon_source;  // with the extension "P" it names the mesh's file
    std::string surface_source;  // build mode only
    std::string third_source;
    std::vector<std::string> texture_names;  // empty where the file gives none

    // From rsd_load_data. The images are there only while build mode converts the mesh.
    std::vector<std::shared_ptr<TimImage>> images;
    std::vector<std::shared_ptr<TextureSet>> texture_sets;
    std::unique_ptr<PolygonModel> mesh;
};

// All three are null in an empty model. The drawable points into the other two, and so comes last.
struct RsdModel {
    std::unique_ptr<RsdDescription> description;
    std::unique_ptr<MatrixSet> matrices;
    std::unique_ptr<Drawable> drawable;
};

// A file that is missing or can't be parsed gives an empty model; a mesh or texture that fails is logged and gives
// null.
std::unique_ptr<RsdModel> rsd_load_file(const RsdLoadOptions& options, std::string_view name, EngineContext& ctx);
// The same, but a description that is given, with its data, stands in for the file.
std::unique_ptr<RsdModel> rsd_load(std::unique_ptr<RsdDescription> description, const RsdLoadOptions& options,
                                   std::string_view name, EngineContext& ctx);

// Its two steps.
std::unique_ptr<RsdDescription> rsd_parse(const FileOpenOptions& options, std::string_view path);
bool rsd_load_data(const RsdLoadOptions& options, float scale, RsdDescription& description);

// For token_load: a '#' starts a comment that ends with its line.
void rsd_comment_prepass(std::span<char> text);

// These do nothing for a null or empty model.
void rsd_set_world_matrix(const MATRIX& matrix, RsdModel* model, EngineContext& ctx);
void rsd_set_colour(uint32_t colour, RsdModel* model);
void rsd_restore_colours(RsdModel* model);
void d3d_draw_mesh_ref(RsdModel* model, EngineContext& ctx);

// Many models at once. One that fails to load leaves its place null.
using RsdList = std::vector<std::unique_ptr<RsdModel>>;

struct RsdDirSpec {
    bool use_listing = true;   // every "*.RSD" of the options' folder, in place of `names`
    bool split_paths = false;  // each name carries a folder of its own
    std::vector<std::string> names = {};
};

RsdList rsd_load_directory(const RsdDirSpec& spec, const RsdLoadOptions& options, EngineContext& ctx);
void rsd_list_set_world_matrix(const MATRIX& matrix, RsdList& list, EngineContext& ctx);
