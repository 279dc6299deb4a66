#include "arena/files/model.h"

#include "arena/files/amp.h"
#include "arena/files/containers.h"
#include "arena/files/parts.h"
#include "engine/context.h"
#include "graphics/palette.h"
#include "state/party_battle_record.h"

namespace {

// Enemies whose parts are not blended as their files say.
constexpr int OPAQUE_ENEMIES[] = {19,  30,  38,  48,  77,  78,  96,  97,  98,  127, 128, 133,
                                  164, 198, 199, 210, 218, 252, 296, 297, 298, 318, 331, 332};
constexpr int GLOWING_ENEMY = 138;
// Enemies whose containers are not what they seem.
constexpr int SINGLE_BONE_ENEMIES[] = {107, 138, 213, 214, 232, 255, 256, 300};
constexpr int UNARMED_ENEMY = 319;

constexpr int WEAPON_MODEL_BITS = 0x0F;

bool is_among(std::span<const int> numbers, int number) { return std::ranges::count(numbers, number) > 0; }

B3dLoadOptions model_options(bool force_convert, B3dModelKind kind, BlendMode blend_mode) {
    B3dLoadOptions options = btl_model_load_settings(force_convert, kind);
    options.parts.blend_mode = blend_mode;
    options.parts.flags |= LOAD_DRAW_WHEN_POSED | LOAD_KEEP_BONE_POSITIONS | LOAD_KEEP_BONE_MATRICES |
                           LOAD_KEEP_ROOT_PLACEMENT | LOAD_VERTEX_LIGHTING;
    // A creature is faded through its vertices, the others through their palettes.
    if (kind == B3D_KIND_ENEMY || kind == B3D_KIND_PLAYER)
        options.parts.texture_load_flags |= PALETTE_FLOAT_COPY | PALETTE_SAVED_COPY;
    return options;
}

std::unique_ptr<Skeleton> load_weapon(int index, const B3dTextures& textures, RsdLoadOptions options,
                                      std::string_view stem) {
    options.blend_mode = BlendMode::Keep;
    const auto part = [&](int) { return b3d_part_file_load(b3d_weapon_part_name(index, stem), textures, options); };
    return b3d_skeleton_build({}, part, options);
}

std::unique_ptr<B3dModel> b3d_model_split_load(int weapon, const B3dDesc& desc, const B3dLoadOptions& options,
                                               std::string_view stem) {
    const FileOpenOptions& file = options.parts.file;
    auto model = std::make_unique<B3dModel>();
    if (desc.has_data) {
        const std::string name = b3d_data_name(stem);
        model->data = b3d_data_parse(file_load(file, name).value_or(Bytes{}), b3d_block_kind(options.kind), name);
    }

    const B3dTextures textures = b3d_textures_load(desc.texture_count, file, stem);
    if (desc.has_skeleton) {
        const auto part = [&](int bone) {
            return b3d_part_file_load(b3d_part_name(bone, stem), textures, options.parts);
        };
        model->skeleton = b3d_skeleton_build(desc.bones, part, options.parts);
        if (!b3d_skeleton_is_whole(*model->skeleton)) b3d_log_unusable(b3d_desc_name(stem));
    }
    model->weapons.resize(desc.weapon_count);
    if (weapon < desc.weapon_count) model->weapons[weapon] = load_weapon(weapon, textures, options.parts, stem);

    model->animations.resize(desc.body_animations + desc.weapon_animations);
    amp_file_load(options.negate_y, model->animations, file, stem);
    return model;
}

// Split files that can be found win over the container, also when that has just been converted.
std::unique_ptr<B3dModel> load_model(int weapon, const B3dLoadOptions& options, std::string_view name) {
    std::unique_ptr<B3dModel> from_container;
    if (options.convert || !options.split_files)
        from_container = options.kind == B3D_KIND_PLAYER ? b3d_char_load(options, name) : b3d_enemy_load(options, name);
    if (!options.split_files) return from_container;

    const auto folder = b3d_folder_enter(options);
    const std::optional<B3dDesc> desc = b3d_desc_load(options.parts.file, name);
    if (!desc) return from_container;
    from_container.reset();  // or its textures would be taken for the archive's
    return b3d_model_split_load(weapon, *desc, options, name);
}

void b3d_limit_anims_split_load(const B3dLoadOptions& options, B3dModel& model, std::string_view name) {
    const auto folder = b3d_folder_enter(options);
    model.limit_animations.resize(2 * LIMIT_BODY_ANIMATIONS);
    amp_file_load(options.negate_y, model.limit_animations, options.parts.file, b3d_limit_name(name));
}

template <class Entry>
Entry* entry_or_null(const std::vector<std::unique_ptr<Entry>>& list, int index) {
    return size_t(index) < list.size() ? list[index].get() : nullptr;
}

}  // namespace

DataBlockKind b3d_block_kind(B3dModelKind kind) {
    if (kind == B3D_KIND_PLAYER) return DataBlockKind::Party;
    return kind == B3D_KIND_ENEMY ? DataBlockKind::Enemy : DataBlockKind::Creature;
}

std::unique_ptr<B3dModel> b3d_enemy_model_load(bool force_convert, int number) {
    if (number < 0 || number >= B3D_ENEMY_COUNT) {
        b3d_log_unusable(b3d_enemy_name(number));
        return nullptr;
    }
    const BlendMode blend_mode = is_among(OPAQUE_ENEMIES, number) ? BlendMode::None
                                 : number == GLOWING_ENEMY        ? BlendMode::Add
                                                                  : BlendMode::Keep;
    B3dLoadOptions options = model_options(force_convert, B3D_KIND_ENEMY, blend_mode);
    options.single_bone_animations = is_among(SINGLE_BONE_ENEMIES, number);
    options.no_enemy_weapon = number == UNARMED_ENEMY;
    return load_model(0, options, b3d_enemy_name(number));
}

std::unique_ptr<B3dModel> b3d_player_model_load(bool force_convert, int row, std::string_view name) {
    return load_model(b3d_weapon_index(row), model_options(force_convert, B3D_KIND_PLAYER, BlendMode::None), name);
}

std::unique_ptr<B3dModel> b3d_effect_model_load(bool force_convert, B3dModelKind kind, BlendMode blend_mode,
                                                std::string_view name) {
    B3dLoadOptions options = model_options(force_convert, kind, blend_mode);
    options.word_offsets = kind == B3D_KIND_EFFECT;
    return load_model(0, options, name);
}

void b3d_limit_model_load(bool force_convert, B3dModel* model, std::string_view name) {
    if (!model) return;
    b3d_limit_anims_free(*model);
    const B3dLoadOptions options = btl_model_load_settings(force_convert, B3D_KIND_LIMIT);
    if (options.convert) b3d_limit_anims_load(options, *model, name);
    if (options.split_files) b3d_limit_anims_split_load(options, *model, name);
}

void b3d_limit_anims_free(B3dModel& model) { model.limit_animations.clear(); }

int b3d_weapon_index(int row) {
    const PartyBattleRecord* member = party_battle_record(row);
    return member ? member->weapon.model & WEAPON_MODEL_BITS : 0;
}

const Animation* b3d_animation(bool limit, int index, const B3dModel* model) {
    return model ? entry_or_null(limit ? model->limit_animations : model->animations, index) : nullptr;
}

Skeleton* b3d_weapon(int index, const B3dModel* model) {
    return model ? entry_or_null(model->weapons, index) : nullptr;
}

bool b3d_anim_apply(bool limit, int index, int frame, B3dModel* model) {
    return model && anm_draw_pose(frame, b3d_animation(limit, index, model), &model->placement, model->skeleton.get(),
                                  *eng_context_get());
}

bool b3d_weapon_anim_apply(bool limit, int index, int frame, int weapon, B3dModel* model) {
    return model && anm_draw_pose(frame, b3d_animation(limit, index, model), &model->placement,
                                  b3d_weapon(weapon, model), *eng_context_get());
}
