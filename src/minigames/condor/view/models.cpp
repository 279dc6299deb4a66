// The units' models: one for each frame of each type, named "AA.rsd", "AB.rsd" and so on.
#include "engine/lgp.h"
#include "engine/log.h"
#include "minigames/condor/view/view.h"

namespace {

// Loads one list of models per type, with the frame as index, and draws a single model from them
// on request. The table gives the number of frames by type, and the file names run on from one
// type to the next. Changing one count therefore shifts the names of all later types.
constexpr int FRAMES_OF_TYPE[] = {9, 25, 23, 26, 13, 16, 16, 15, 19, 1, 1, 5, 28, 20, 1,
                                  1, 16, 19, 15, 13, 1,  1,  1,  1,  6, 1, 1, 3,  6};
constexpr float LOAD_SCALE = 16;
constexpr int LETTERS = 26;

}  // namespace

CondorModels condor_models_load(EngineContext& ctx) {
    RsdLoadOptions options = rsd_options_init();
    options.flags = LOAD_DRAW_WHEN_POSED | LOAD_VERTEX_LIGHTING;
    options.build_mode = false;
    options.file = file_in_archive(LGP_CONDOR);
    options.scale = LOAD_SCALE;

    CondorModels models;
    int number = 0;
    for (int frames : FRAMES_OF_TYPE) {
        RsdDirSpec spec = {.use_listing = false};
        // `number` is not reset between types: type 0 takes AA to AI, and type 1 begins at 9 with
        // AJ and goes on to BH.
        for (int frame = 0; frame < frames; frame++, number++)
            spec.names.push_back(std::string{char('A' + number / LETTERS), char('A' + number % LETTERS)} + ".rsd");
        models.by_type.push_back(rsd_load_directory(spec, options, ctx));
    }
    return models;
}

void condor_model_draw(CondorModels& models, int type, int frame, const MATRIX& world, std::optional<uint32_t> tint,
                       EngineContext& ctx) {
    const RsdList& list = models.by_type[type];
    RsdModel* model = frame < std::ssize(list) ? list[frame].get() : nullptr;
    if (!model || !model->drawable) {
        // The set of missed pairs lets each be logged once, not in every picture.
        if (models.missed.emplace(type, frame).second)
            eng_log("Condor: type %d has no model for frame %d\n", type, frame);
        return;
    }
    rsd_set_world_matrix(world, model, ctx);
    if (tint) rsd_set_colour(*tint, model);
    d3d_draw_mesh_ref(model, ctx);
    // The model is shared by all units that show this frame, so a tint left on it would colour the
    // next one.
    if (tint) rsd_restore_colours(model);
}
