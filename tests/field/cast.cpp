#include "tests/field/cast.h"

#include "engine/lgp.h"
#include "field/people/frame_pass.h"
#include "field/people/model_fx/splashes.h"
#include "field/people/scene.h"
#include "field/picture/camera.h"
#include "field/picture/display.h"
#include "field/picture/draw.h"
#include "field/picture/layers.h"
#include "field/picture/streaks.h"
#include "field/service.h"
#include "graphics/draw.h"
#include "model/projection.h"
#include "sample/content/content.h"
#include "sample/content/people/people.h"
#include "sample/content/rooms/room_kit.h"

namespace {

constexpr double PICTURE_HEIGHT = 224;

void open_archives(const TempFolder& folder) {
    sample::Game game;
    sample::add_people(game);
    sample::add_splashes(game);
    for (auto [path, slot] :
         {std::pair{"data/field/char.lgp", LGP_FIELD_MODELS}, {"data/field/flevel.lgp", LGP_FIELD_MAPS}}) {
        write_file(folder / path, sample::encode_lgp(game.archives.at(path)));
        lgp_open(folder / path, slot);
    }
}

}  // namespace

FieldCast::FieldCast(const ScreenSetup& setup) : screen(setup) {
    EngineContext& ctx = screen.ctx;
    open_archives(screen.folder);
    fld_display_setup(setup.driver == DriverType::Software, setup.mode);
    fld_splash_batches_create(ctx);
    fld_streaks_init(ctx);

    ctx.near_plane = 50;
    ctx.far_plane = 32000;
    anm_set_rotation_flags(ANM_FLAGS_FIELD);
    psx_set_fov_reference(PICTURE_HEIGHT);
    gfx_set_viewport(fld_display.origin.x, fld_display.origin.y, fld_display.size.x, fld_display.size.y, ctx);
    sample::Bytes camera = sample::encode_cam({sample::ROOM_CAMERA});
    ByteReader in(camera);
    fld_file.camera = ffile_camera_read(in);
    fld_camera_reset(ctx);
    fbg_projection_sync();
}

FieldCast::~FieldCast() {
    fent_models_free();
    fld_streaks_free();
    fld_splash_batches_free();
    fld_file.sections[FIELD_SECTION_MODELS] = {};
    lgp_close_all();
}

sample::FieldPerson FieldCast::person() { return sample::room_person("leader", sample::LEADER_HIERARCHY); }

bool FieldCast::load(int count) { return load(std::vector(count, person())); }

bool FieldCast::load(const std::vector<sample::FieldPerson>& people) {
    section = sample::encode_field_sections({.people = people})[FIELD_SECTION_MODELS];
    fent_effects_forget();
    fld.model_count = std::min<int>(people.size(), FIELD_MAX_MODELS);
    for (FieldModel& model : fld_models()) model = {.visible = 1};
    return reload();
}

bool FieldCast::reload() {
    fld_file.sections[FIELD_SECTION_MODELS] = section;
    if (!fent_models_load(screen.ctx, failed_file)) return false;
    fent_effects_restore(screen.ctx);
    for (FieldModel& model : fld_models()) fent_model_show(fld_model_index(model), model.visible == 1);
    return true;
}

void FieldCast::place(int slot, int x, int y, int facing) {
    fld.models[slot].position = {x * (1 << FIELD_UNIT_SHIFT), y * (1 << FIELD_UNIT_SHIFT), 0};
    fld.models[slot].facing = facing;
}

void FieldCast::pass(int frames) {
    for (int frame = 0; frame < frames; frame++) fent_models_frame(screen.ctx);
}

void FieldCast::frame() {
    gfx_deferred_reset(screen.ctx);
    gfx_clear_all(screen.ctx);
    pass();
    fld_frame_draw(screen.ctx);
    fld_frame_end_reset(screen.ctx);
    gfx_driver_ops(screen.ctx).flip(screen.ctx);
}
