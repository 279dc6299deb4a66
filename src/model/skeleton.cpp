#include "model/skeleton.h"

#include <cstdio>

#include "engine/log.h"
#include "graphics/draw.h"
#include "model/loading.h"

namespace {

constexpr std::string_view ROOT_NAME = "root";
constexpr int BONE_TOKENS = 4;  // without its models' names

// Bones that share a name share their children too, and one may be its own ancestor. A small file's traversal could
// then be endless, and each step down takes some of the stack.
constexpr size_t TRAVERSAL_MAX = 0x800;

bool is_root(const Bone& bone) {
    return bone.parent_name.empty() ? bone.parent == NO_PARENT_BONE : bone.parent_name == ROOT_NAME;
}

bool is_child(const Bone& bone, int parent, const Skeleton& skeleton) {
    const std::string& name = skeleton.bones[parent].name;
    return bone.parent_name.empty() || name.empty() ? bone.parent == parent : bone.parent_name == name;
}

void trace(const Skeleton& skeleton, const std::string& line) {
    if (skeleton.trace) std::fprintf(stderr, "%s \n", line.c_str());
}

std::string bone_label(int bone, const Skeleton& skeleton) {
    const std::string& name = skeleton.bones[bone].name;
    return std::to_string(bone) + (name.empty() ? "" : " " + name);
}

bool plyp_skeleton_traverse(int bone, Skeleton& skeleton) {
    if (skeleton.traversal.size() >= TRAVERSAL_MAX) return false;
    skeleton.traversal.push_back({bone, true});
    for (int child = 0; child < std::ssize(skeleton.bones); child++) {
        if (!is_child(skeleton.bones[child], bone, skeleton)) continue;
        trace(skeleton, "PUSH");
        trace(skeleton, "CHILD: " + bone_label(child, skeleton));
        const size_t start = skeleton.traversal.size();
        if (!plyp_skeleton_traverse(child, skeleton)) return false;
        if (skeleton.traversal.size() == start + 2) trace(skeleton, "END");
        trace(skeleton, "POP");
    }
    skeleton.traversal.push_back({bone, false});
    return true;
}

bool build_traversal(Skeleton& skeleton) {
    skeleton.root_count = int(std::ranges::count_if(skeleton.bones, is_root));
    skeleton.traversal.clear();
    for (int bone = 0; bone < std::ssize(skeleton.bones); bone++) {
        if (!is_root(skeleton.bones[bone])) continue;
        trace(skeleton, "ROOT CHILD: " + bone_label(bone, skeleton));
        if (plyp_skeleton_traverse(bone, skeleton)) continue;
        skeleton.traversal.clear();
        return false;
    }
    return true;
}

Bone read_bone(TokenReader& in) {
    Bone bone;
    bone.name = in.text();
    bone.parent_name = in.text();
    bone.length = -in.number();
    for (int left = in.integer(); left > 0 && in.has(1); left--) bone.rsd_names.emplace_back(in.text());
    bone.models.resize(bone.rsd_names.size());
    return bone;
}

int find_parent(const Bone& bone, const std::vector<Bone>& bones) {
    if (bone.parent_name == ROOT_NAME) return NO_PARENT_BONE;
    auto parent = std::ranges::find(bones, bone.parent_name, &Bone::name);
    return parent == bones.end() ? 0 : int(parent - bones.begin());
}

}  // namespace

std::unique_ptr<Skeleton> plyp_skeleton_create(int bone_count) {
    auto skeleton = std::make_unique<Skeleton>();
    skeleton->bones.resize(std::max(bone_count, 0));
    return skeleton;
}

std::unique_ptr<Skeleton> plyp_skeleton_load(const FileOpenOptions& options, std::string_view folder,
                                             std::string_view name) {
    auto scope = folder_enter(options, folder);
    std::optional<TokenList> tokens = token_load(rsd_comment_prepass, options, name);
    if (!tokens) return nullptr;

    TokenReader in = {*tokens};
    int stated_count = -1;
    hrc_header_read(in, [&](HrcKeyword keyword, std::string_view value) {
        if (keyword == HrcKeyword::Bones || keyword == HrcKeyword::Channels) stated_count = token_parse_int(value);
    });
    if (stated_count < 0) return nullptr;

    // A model in one piece states no bones, since its animations move only the root, but it has one.
    auto skeleton = plyp_skeleton_create(0);
    while (std::ssize(skeleton->bones) < std::max(stated_count, 1) && in.has(BONE_TOKENS))
        skeleton->bones.push_back(read_bone(in));
    if (skeleton->bones.empty()) return stated_count == 0 ? plyp_skeleton_create(1) : nullptr;
    if (std::ssize(skeleton->bones) < stated_count)
        eng_log("ERROR: HIERARCHY FILE %s STATES MORE BONES THAN IT HAS \n", std::string(name).c_str());
    for (Bone& bone : skeleton->bones) bone.parent = find_parent(bone, skeleton->bones);
    return skeleton;
}

std::unique_ptr<Skeleton> plyp_skeleton_load_file(std::string_view folder, std::string_view name) {
    return plyp_skeleton_load({}, folder, name);
}

bool plyp_skeleton_prepare(std::string_view folder, Skeleton& skeleton, const RsdLoadOptions& options,
                           EngineContext& ctx) {
    auto scope = folder_enter(options.file, folder);
    skeleton.flags = options.flags;
    plyp_skeleton_scale_lengths(options.scale, skeleton);
    if (!build_traversal(skeleton)) return false;
    if (!options.load_bone_models) return true;

    for (Bone& bone : skeleton.bones) {
        bone.models.resize(std::max(bone.models.size(), bone.rsd_names.size()));
        for (size_t i = 0; i < bone.rsd_names.size(); i++)
            bone.models[i] = rsd_load_file(options, bone.rsd_names[i] + ".RSD", ctx);
    }
    return true;
}

void plyp_skeleton_scale_lengths(float factor, Skeleton& skeleton) {
    for (Bone& bone : skeleton.bones) bone.length *= factor;
}

void anm_model_for_each_drawable(const std::function<void(Drawable&)>& visit, Skeleton* skeleton) {
    if (!skeleton) return;
    for (Bone& bone : skeleton->bones)
        for (auto& model : bone.models)
            if (model && model->drawable) visit(*model->drawable);
}

void plyp_skeleton_set_visible(bool visible, Skeleton* skeleton) {
    anm_model_for_each_drawable([&](Drawable& drawable) { drawable.enabled = visible; }, skeleton);
}

void anm_model_draw(Skeleton* skeleton, EngineContext& ctx) {
    anm_model_for_each_drawable([&](Drawable& drawable) { gfx_draw(&drawable, ctx); }, skeleton);
}

void anm_model_add_colour(float red, float green, float blue, Skeleton* skeleton) {
    const FloatColour offset = {.blue = blue, .green = green, .red = red};
    anm_model_for_each_drawable([&](Drawable& drawable) { d3d_mesh_add_colour_all(offset, &drawable); }, skeleton);
}

void anm_model_restore_colours(Skeleton* skeleton) {
    anm_model_for_each_drawable([](Drawable& drawable) { d3d_mesh_colours_restore(&drawable); }, skeleton);
}

void anm_model_save_colours(Skeleton* skeleton) {
    anm_model_for_each_drawable([](Drawable& drawable) { d3d_mesh_colours_save(&drawable); }, skeleton);
}

void anm_model_set_colour_effect(const MeshEffect& effect, Skeleton* skeleton) {
    anm_model_for_each_drawable([&](Drawable& drawable) { d3d_mesh_effect_apply(effect, &drawable); }, skeleton);
}
