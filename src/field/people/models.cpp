#include "field/people/models.h"

#include <cstdlib>

#include "engine/lgp.h"
#include "engine/log.h"
#include "field/file.h"
#include "field/people/scene.h"
#include "graphics/batch.h"
#include "platform/path.h"
#include "state/field_words.h"

namespace {

constexpr int UNIT_SCALE = 4096;
constexpr float UNIT_SCALE_FACTOR = 30.43090057f;  // from the model files' units to the field's
constexpr int FRAMES_PER_SECOND = 30;

constexpr int MAP_WITH_GOLDEN_AMBIENT = 343;
constexpr int GOLDEN_MODELS[] = {3, 4, 5, 7};
constexpr uint32_t GOLDEN_AMBIENT = colour_rgb(128, 100, 0);
constexpr int MAP_WITH_UNLIT_MODEL = 428, UNLIT_MODEL = 14;

constexpr int NOT_IN_PARTY = 9;
constexpr std::pair<std::string_view, int> FIELD_MODEL_PARTY_TABLE[] = {
    {"AAAA", 0}, {"ACGD", 3}, {"AAGB", 1}, {"ADDA", 4}, {"ABDA", 5},
    {"ABJB", 7}, {"AEBC", 8}, {"AEHD", 6}, {"AUFF", 2}, {"CAHC", 2},
};

// By party index. Slots 1 and 3 are the two closed eyes; everybody outside the party borrows the leader's.
constexpr std::array<const char*, 4> FACE_TEXTURE_TABLE[NOT_IN_PARTY] = {
    {nullptr, "aa_eye2.tim", nullptr, "aa_eye2r.tim"},
    {nullptr, "gb_eye2.tim", nullptr, "gb_eye2r.tim"},
    {nullptr, "ff_eye2.tim", nullptr, "ff_eye2r.tim"},
    {nullptr, "gd_eye2.tim", nullptr, "gd_eye2r.tim"},
    {nullptr, nullptr, "dd_eye2.tim", "dd_eye2r.tim"},
    {nullptr, "da_eye2.tim", nullptr, "da_eye2r.tim"},
    {nullptr, "hd_eye2.tim", nullptr, "hd_eye2r.tim"},
    {nullptr, "jb_eye2.tim", nullptr, "jb_eye2r.tim"},
    {},
};

uint32_t read_colour(ByteReader& in) {
    int red = in.u8(), green = in.u8(), blue = in.u8();
    return colour_rgb(red, green, blue);
}

FieldModelListEntry read_entry(ByteReader& in) {
    FieldModelListEntry entry;
    in.skip(in.u16());  // the model's name
    in.skip(2);
    entry.hierarchy = in.text(8);
    entry.scale = std::atoi(in.text(4).c_str());
    int animation_count = in.u16();
    for (FieldModelLight& light : entry.lights) light = {read_colour(in), {in.s16(), in.s16(), in.s16()}};
    entry.ambient = read_colour(in);
    for (int i = 0; i < animation_count && in.ok(); i++) {
        entry.animations.push_back({in.text(in.u16()), static_cast<uint8_t>(in.u16())});
    }
    return entry;
}

LightSet light_set_of(const FieldModelListEntry& entry) {
    std::array<Vec3, 3> directions;
    std::array<uint32_t, 3> colours;
    for (size_t i = 0; i < entry.lights.size(); i++) {
        // Turned round, and through the axis swap.
        auto [x, y, z] = entry.lights[i].direction;
        directions[i] = Vec3{float(-x), float(-z), float(y)} * (1.0f / UNIT_SCALE);
        colours[i] = entry.lights[i].colour;
    }
    return light_set_build(directions, colours, entry.ambient);
}

// All of them or none: a person without them just doesn't blink.
void fent_face_textures_load(FieldModelRender& model, EngineContext& ctx) {
    RsdLoadOptions options = rsd_options_init();
    options.file = file_in_archive(LGP_FIELD_MAPS);
    const auto& names = FACE_TEXTURE_TABLE[model.party_index == NOT_IN_PARTY ? 0 : model.party_index];
    for (size_t slot = 0; slot < names.size(); slot++) {
        if (!names[slot]) continue;
        model.face_textures[slot] = d3d_render_create_textured(0, true, names[slot], options, ctx);
        if (!model.face_textures[slot]) {
            model.face_textures = {};
            return;
        }
    }
}

bool load_animations(const FieldModelListEntry& entry, const RsdLoadOptions& options, FieldModelRender& model,
                     std::string& failed_file) {
    for (const FieldModelAnimation& listed : entry.animations) {
        std::string file = file_name_with_ext("a", listed.file);
        std::unique_ptr<Animation> animation = anm_load(options.file, file);
        if (!animation) {
            eng_message_box("Fail to load " + listed.file, "Error");
            failed_file = file;
            return false;
        }
        anm_scale_translation(options.scale, *animation);
        model.animations.push_back({std::move(animation), listed.speed_factor});
    }
    return true;
}

bool load_player(const std::string& hierarchy, const RsdLoadOptions& options, FieldModelRender& model,
                 EngineContext& ctx) {
    PathParts path = path_split(hierarchy);
    std::unique_ptr<Skeleton> skeleton = plyp_skeleton_load(options.file, "", hierarchy);
    if (!skeleton || !plyp_skeleton_prepare(path.folder, *skeleton, options, ctx)) return false;
    anm_model_for_each_drawable([&](Drawable& drawable) { model.parts.push_back({&drawable}); }, skeleton.get());

    model.player = plyp_anim_player_create(FRAMES_PER_SECOND, std::move(skeleton));
    model.player->time_driven = false;
    plyp_anim_player_set_animation(*model.animations[0].animation, *model.player);
    fent_parts_apply(model);

    model.party_index = fent_model_party_index(file_strip_ext(path.name));
    fent_face_textures_load(model, ctx);
    return true;
}

bool load_model(const FieldModelListEntry& entry, FieldModelRender& model, EngineContext& ctx,
                std::string& failed_file) {
    model.scale = std::min(entry.scale, UNIT_SCALE);
    model.lights = light_set_of(entry);

    RsdLoadOptions options = rsd_options_init();
    options.flags |= LOAD_VERTEX_LIGHTING | LOAD_DRAW_WHEN_POSED;
    options.blend_mode = BlendMode::Keep;
    options.file = file_in_archive(LGP_FIELD_MODELS);
    options.scale = float(model.scale) / UNIT_SCALE * UNIT_SCALE_FACTOR;
    options.light_set = &model.lights;

    if (!load_animations(entry, options, model, failed_file)) return false;
    if (model.animations.empty() || load_player(entry.hierarchy, options, model, ctx)) return true;
    failed_file = entry.hierarchy;
    return false;
}

FieldModelRender* model_in(int slot) { return size_t(slot) < fent_models.size() ? &fent_models[slot] : nullptr; }

FieldModelRender::Motion* motion_of(int slot, int animation) {
    FieldModelRender* model = model_in(slot);
    return model && size_t(animation) < model->animations.size() ? &model->animations[animation] : nullptr;
}

}  // namespace

std::optional<std::vector<FieldModelListEntry>> fent_model_list_read(ByteView section) {
    ByteReader in(section);
    in.skip(2);
    std::vector<FieldModelListEntry> list(std::min<int>(in.u16(), FIELD_MAX_MODELS));
    if (list.empty()) return list;  // a room without people needs no list
    in.skip(2);
    for (FieldModelListEntry& entry : list) entry = read_entry(in);
    if (!in.ok()) return {};
    return list;
}

int fent_model_party_index(std::string_view base_name) {
    for (auto [name, index] : FIELD_MODEL_PARTY_TABLE) {
        if (names_equal(name, base_name)) return index;
    }
    return NOT_IN_PARTY;
}

bool fent_models_load(EngineContext& ctx, std::string& failed_file) {
    fent_models_free();
    auto list = fent_model_list_read(fld_file.sections[FIELD_SECTION_MODELS]);
    if (!list) {
        eng_log("ERROR: THE MODEL LIST OF FIELD FILE %s IS CUT SHORT \n", fld_file.name.c_str());
        failed_file = fld_file.name;
        return false;
    }
    if (fld_current_map_id == MAP_WITH_GOLDEN_AMBIENT) {
        for (size_t slot : GOLDEN_MODELS) {
            if (slot < list->size()) (*list)[slot].ambient = GOLDEN_AMBIENT;
        }
    }

    fent_models.resize(list->size());
    for (size_t slot = 0; slot < list->size(); slot++) {
        if (!load_model((*list)[slot], fent_models[slot], ctx, failed_file)) {
            fent_models_free();
            return false;
        }
    }
    if (fld_current_map_id == MAP_WITH_UNLIT_MODEL && model_in(UNLIT_MODEL)) {
        fent_models[UNLIT_MODEL].lights.flags &= ~LIGHT_LIGHTING;
    }
    fent_models_loaded = true;
    return true;
}

void fent_models_free() {
    fent_models.clear();
    fent_models_loaded = false;
}

FieldModelRender* fent_posable_model(int slot) {
    FieldModelRender* model = model_in(slot);
    return model && model->player ? model : nullptr;
}

void fent_parts_apply(FieldModelRender& model) {
    for (FieldModelPart& part : model.parts) part.drawable->enabled = model.player->active && part.shown;
}

void fent_model_pose(FieldModelRender& model, EngineContext& ctx) {
    AnimPlayer& player = *model.player;
    player.skeleton->draw = false;
    anm_draw_pose(player.current_frame, player.animation, &player.transform, player.skeleton.get(), ctx);
    player.skeleton->draw = true;
}

int fent_model_count() { return int(fent_models.size()); }

bool fent_model_anim_set(int model, int animation) {
    FieldModelRender::Motion* motion = motion_of(model, animation);
    if (!motion) return false;
    plyp_anim_player_set_animation(*motion->animation, *fent_models[model].player);
    fent_models[model].player->current_frame = 0;
    fent_models[model].current_animation = animation;
    return true;
}

int fent_model_anim_count(int model) { return model_in(model) ? int(fent_models[model].animations.size()) : 0; }

int fent_model_current_anim(int model) { return model_in(model) ? fent_models[model].current_animation : 0; }

int fent_model_frame_count(int model) {
    FieldModelRender::Motion* motion = motion_of(model, fent_model_current_anim(model));
    return motion ? motion->animation->frame_count() : 0;
}

int fent_model_speed_factor(int model, int animation) {
    FieldModelRender::Motion* motion = motion_of(model, animation);
    return motion ? motion->speed_factor : 0;
}

void fent_model_show(int model, bool visible) {
    if (model_in(model)) fent_models[model].visible = visible;
}
