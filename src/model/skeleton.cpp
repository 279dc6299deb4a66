#include "model/skeleton.h"

#include <cstdio>

#include "graphics/draw.h"
#include "model/loading.h"

namespace {

constexpr std::string_view ROOT_NAME = "root";
constexpr int BONE_TOKENS = 4;  // without its models' names

// Bones that share a name share their children too, which can make a small file's traversal all but endless.
constexpr size_t TRAVERSAL_MAX = 0x4000;

using ChildLists = std::vector<std::vector<int>>;

bool is_root(const Bone& bone) {
    return bone.parent_name.empty() ? bone.parent == NO_PARENT_BONE : bone.parent_name == ROOT_NAME;
}

ChildLists find_children(const std::vector<Bone>& bones) {
    ChildLists children(bones.size());
    for (int parent = 0; parent < std::ssize(bones); parent++) {
        for (int child = 0; child < std::ssize(bones); child++) {
            bool by_name = !bones[child].parent_name.empty() && !bones[parent].name.empty();
            if (by_name ? bones[child].parent_name == bones[parent].name : bones[child].parent == parent)
                children[parent].push_back(child);
        }
    }
    return children;
}

// Takes away the bones that have no parent left; what remains hangs from itself.
bool has_cycle(const ChildLists& children) {
    std::vector<int> parents_left(children.size()), taken;
    for (const auto& list : children)
        for (int child : list) parents_left[child]++;
    for (int bone = 0; bone < std::ssize(children); bone++)
        if (parents_left[bone] == 0) taken.push_back(bone);
    for (size_t i = 0; i < taken.size(); i++)
        for (int child : children[taken[i]])
            if (--parents_left[child] == 0) taken.push_back(child);
    return taken.size() < children.size();
}

void trace(const Skeleton& skeleton, const std::string& line) {
    if (skeleton.trace) std::fprintf(stderr, "%s \n", line.c_str());
}

std::string bone_label(int bone, const Skeleton& skeleton) {
    const std::string& name = skeleton.bones[bone].name;
    return std::to_string(bone) + (name.empty() ? "" : " " + name);
}

bool plyp_skeleton_traverse(int bone, const ChildLists& children, Skeleton& skeleton) {
    if (skeleton.traversal.size() >= TRAVERSAL_MAX) return false;
    skeleton.traversal.push_back({bone, true});
    for (int child : children[bone]) {
        trace(skeleton, "PUSH");
        trace(skeleton, "CHILD: " + bone_label(child, skeleton));
        if (!plyp_skeleton_traverse(child, children, skeleton)) return false;
        if (children[child].empty()) trace(skeleton, "END");
        trace(skeleton, "POP");
    }
    skeleton.traversal.push_back({bone, false});
    return true;
}

bool build_traversal(Skeleton& skeleton) {
    const ChildLists children = find_children(skeleton.bones);
    skeleton.root_count = int(std::ranges::count_if(skeleton.bones, is_root));
    skeleton.traversal.clear();
    for (int bone = 0; bone < std::ssize(skeleton.bones); bone++) {
        if (!is_root(skeleton.bones[bone])) continue;
        trace(skeleton, "ROOT CHILD: " + bone_label(bone, skeleton));
        if (plyp_skeleton_traverse(bone, children, skeleton)) continue;
        skeleton.traversal.clear();
        return false;
    }
    return true;
}

bool read_bone(TokenReader& in, Bone& bone) {
    if (!in.has(BONE_TOKENS)) return false;
    bone.name = in.text();
    bone.parent_name = in.text();
    bone.length = -in.number();
    int model_count = std::max(in.integer(), 0);
    if (!in.has(model_count)) return false;
    for (int i = 0; i < model_count; i++) bone.rsd_names.emplace_back(in.text());
    bone.models.resize(model_count);
    return true;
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
    if (stated_count < 0 || !in.has(stated_count, BONE_TOKENS)) return nullptr;

    // A model in one piece states no bones, since its animations move only the root, but it has one.
    auto skeleton = plyp_skeleton_create(std::max(stated_count, 1));
    if (!in.has(1)) return skeleton;
    for (Bone& bone : skeleton->bones)
        if (!read_bone(in, bone)) return nullptr;
    for (Bone& bone : skeleton->bones) bone.parent = find_parent(bone, skeleton->bones);
    if (has_cycle(find_children(skeleton->bones))) return nullptr;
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
