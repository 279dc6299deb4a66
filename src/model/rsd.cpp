#include "model/rsd.h"

#include "engine/folder.h"
#include "engine/log.h"
#include "graphics/draw.h"
#include "model/convert.h"
#include "model/loading.h"

namespace {

std::string value_of(std::string_view token) {
    size_t sign = token.find('=');
    return sign == token.npos ? std::string() : std::string(token.substr(sign + 1));
}

// The n of "word[n]=value".
int texture_number_of(std::string_view token) {
    token = token.substr(0, token.find(']'));
    size_t bracket = token.find('[');
    return bracket == token.npos ? 0 : token_parse_int(token.substr(bracket + 1));
}

bool read_texture_names(TokenReader& in, const std::string& path, std::vector<std::string>& names) {
    int count = std::max(token_parse_int(value_of(in.text())), 0);
    if (count > 0 && !in.has(count)) {
        eng_log("ERROR: MISSING TIM FILE NAME IN FILE %s \n", path.c_str());
        return false;
    }
    names.resize(count);
    for (int i = 0; i < count; i++) {
        std::string_view token = in.text();
        if (token.find('=') == token.npos) continue;
        int number = texture_number_of(token);
        if (number < 0 || number >= count) {
            eng_log("ERROR: ILLEGAL TEXTURE NUMBER %d IN FILE %s \n", number, path.c_str());
            return false;
        }
        names[number] = value_of(token);
    }
    return true;
}

bool load_textures(const RsdLoadOptions& options, RsdDescription& description) {
    description.images.clear();
    description.texture_sets.clear();
    for (const std::string& name : description.texture_names) {
        if (name.empty()) {
            eng_log("ERROR: COULD NOT LOAD TEXTURE DATA FILE %s\n", name.c_str());
            return false;
        }
        RsdTextureResult texture = rsd_load_texture(options, name);
        if (!texture.set) return false;
        description.images.push_back(texture.image);
        description.texture_sets.push_back(texture.set);
    }
    return true;
}

void make_drawable(const RsdLoadOptions& options, RsdModel& model, EngineContext& ctx) {
    PolygonModel& mesh = *model.description->mesh;
    plyp_reapply_blend_modes(mesh);
    plyp_apply_blend_mode(options, mesh);
    plyp_bind_textures(options, model.description->texture_sets, mesh, ctx);

    model.drawable = gfx_create_drawable(model.matrices.get(), nullptr, &mesh, options, ctx);
    if (!model.drawable) return;
    d3d_drawable_list_add(*model.drawable, ctx);
    model.drawable->enabled = options.visible;
    if (options.matrix_count > 0) model.drawable->instances.active = true;
}

Drawable* drawable_of(RsdModel* model) { return model ? model->drawable.get() : nullptr; }

}  // namespace

void rsd_comment_prepass(std::span<char> text) {
    bool in_comment = false;
    for (char& character : text) {
        if (character == '#') in_comment = true;
        if (character == '\n' || character == '\r') in_comment = false;
        if (in_comment) character = 0;
    }
}

std::unique_ptr<RsdDescription> rsd_parse(const FileOpenOptions& options, std::string_view path) {
    std::optional<TokenList> tokens = token_load(rsd_comment_prepass, options, path);
    if (!tokens) return nullptr;

    TokenReader in = {*tokens, 1};
    auto description = std::make_unique<RsdDescription>();
    description->polygon_source = value_of(in.text());
    description->surface_source = value_of(in.text());
    description->third_source = value_of(in.text());
    if (!read_texture_names(in, std::string(path), description->texture_names)) return nullptr;
    return description;
}

bool rsd_load_data(const RsdLoadOptions& options, float scale, RsdDescription& description) {
    if (!load_textures(options, description)) return false;

    std::string path = file_name_with_ext("P", description.polygon_source);
    description.mesh = options.build_mode
                           ? plyp_convert_sources(1, description, VertexType::Lit, description.surface_source,
                                                  description.polygon_source, path)
                           : plyp_load(options.file, false, path);
    description.images.clear();
    if (description.mesh) plyp_scale(scale, *description.mesh);
    return description.mesh != nullptr;
}

std::unique_ptr<RsdModel> rsd_load(std::unique_ptr<RsdDescription> description, const RsdLoadOptions& options,
                                   std::string_view name, EngineContext& ctx) {
    auto folder = folder_enter(options.file, options.folder.value_or(""));
    auto model = std::make_unique<RsdModel>();
    if (!description) {
        description = rsd_parse(options.file, name);
        if (!description) return model;
        if (!rsd_load_data(options, options.scale, *description)) {
            std::string path = (options.folder ? *options.folder + "\\" : "") + std::string(name);
            eng_log("ERROR: COULD NOT LOAD RSD DATA %s\n", path.c_str());
            return nullptr;
        }
    }

    model->description = std::move(description);
    if (options.create_matrix_set) {
        model->matrices = mat_set_create(options.matrix_count);
        rsd_set_world_matrix(mat_identity(), model.get(), ctx);
    }
    if (model->description->mesh) make_drawable(options, *model, ctx);
    return model;
}

std::unique_ptr<RsdModel> rsd_load_file(const RsdLoadOptions& options, std::string_view name, EngineContext& ctx) {
    return rsd_load(nullptr, options, name, ctx);
}

void rsd_set_world_matrix(const MATRIX& matrix, RsdModel* model, EngineContext& ctx) {
    if (model && model->matrices) gfx_set_transform(MatrixType::World, matrix, model->matrices.get(), ctx);
}

void rsd_set_colour(uint32_t colour, RsdModel* model) { d3d_mesh_colour_set_all(colour, drawable_of(model)); }
void rsd_restore_colours(RsdModel* model) { d3d_mesh_colours_restore(drawable_of(model)); }
void d3d_draw_mesh_ref(RsdModel* model, EngineContext& ctx) { gfx_draw(drawable_of(model), ctx); }

RsdList rsd_load_directory(const RsdDirSpec& spec, const RsdLoadOptions& options, EngineContext& ctx) {
    std::vector<std::string> names = spec.names;
    if (spec.use_listing) {
        auto folder = folder_enter(options.file, options.folder.value_or(""));
        names = dir_list(EntryKind::Files, "*.RSD");
        dir_list_sort(names);
    }

    RsdList list;
    for (const std::string& name : names) {
        PathParts parts = spec.split_paths ? path_split(name) : PathParts{{}, name};
        auto folder = folder_enter(options.file, parts.folder);
        list.push_back(rsd_load_file(options, parts.name, ctx));
    }
    return list;
}

void rsd_list_set_world_matrix(const MATRIX& matrix, RsdList& list, EngineContext& ctx) {
    for (auto& model : list) rsd_set_world_matrix(matrix, model.get(), ctx);
}
