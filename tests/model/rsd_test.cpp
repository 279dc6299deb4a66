#include "graphics/state.h"
#include "tests/model/model_files.h"

namespace {

using Rsd = ModelFiles;

TEST_F(Rsd, ParsesNamesByPlaceAndTexturesByNumber) {
    write("a.rsd", "head # not=this\nX=a.ply Y=b=c none N=3\nT[1]=one.tim#two\nskipped T=zero.tim T[2]=late.tim");
    auto description = rsd_parse({}, "a.rsd");
    EXPECT_EQ(std::tie(description->polygon_source, description->surface_source, description->third_source),
              std::tuple("a.ply", "b=c", ""));
    EXPECT_EQ(description->texture_names, (std::vector<std::string>{"zero.tim", "one.tim", ""}));
}

TEST_F(Rsd, LoadsAScaledTexturedModelFromItsFolder) {
    write_square("sub/a", COLOUR_WHITE, 0, {"green.tim"});
    write_texture("sub/green.tex", sample::rgb(0x00FF00));
    options.folder = "sub";
    options.scale = 2;
    size_t registered = ctx.gfx->drawable_list.size();
    auto model = rsd_load_file(options, "A.RSD", ctx);
    EXPECT_EQ(ctx.gfx->drawable_list.size(), registered + 1);

    rsd_set_world_matrix(mat_translation({0, 0, 240}), model.get(), ctx);
    EXPECT_EQ(centre_after([&] { d3d_draw_mesh_ref(model.get(), ctx); }), SCREEN_GREEN);
    EXPECT_EQ(std::pair(screen.picture().at(415, 240), screen.picture().at(425, 240)),
              std::pair(SCREEN_GREEN, uint16_t{0}));
    model.reset();
    EXPECT_EQ(ctx.gfx->drawable_list.size(), registered);
    EXPECT_FALSE(rsd_parse({}, "a.rsd")) << "the folder has been left";
}

TEST_F(Rsd, OnlyKeepLeavesTheFilesBlending) {
    write_square("a", COLOUR_WHITE, 0, {}, 1);
    EXPECT_FALSE(rsd_load_file(options, "a.rsd", ctx)->drawable->states[0].translucent());
    options.blend_mode = BlendMode::Keep;
    options.visible = false;
    options.matrix_count = 1;
    auto model = rsd_load_file(options, "a.rsd", ctx);
    EXPECT_EQ(model->drawable->states[0].destination_factor, BlendFactor::One);
    EXPECT_TRUE(!model->drawable->enabled && model->drawable->instances.active);
}

TEST_F(Rsd, DamagedDescriptionsGiveAnEmptyModelAndMissingDataNone) {
    write_square("sub/a");
    options.folder = "sub";
    const std::string no_data = "ERROR: COULD NOT LOAD RSD DATA sub\\x.rsd\n";
    struct {
        const char* text;
        bool empty_model;
        std::string message;
    } cases[] = {
        {"", true, ""},
        {"@ P=a S=a G=a N=2000000000 T=a.tim", true, "ERROR: MISSING TIM FILE NAME IN FILE x.rsd \n"},
        {"@ P=a S=a G=a N=2 T[2]=c T=d", true, "ERROR: ILLEGAL TEXTURE NUMBER 2 IN FILE x.rsd \n"},
        {"@ P=a S=a G=a N=1 T[-1]=c", true, "ERROR: ILLEGAL TEXTURE NUMBER -1 IN FILE x.rsd \n"},
        {"@ P=a S=a G=a N=1 nameless", false, "ERROR: COULD NOT LOAD TEXTURE DATA FILE \n" + no_data},
        {"@ P=a S=a G=a N=1 T=b.tim", false, "ERROR: COULD NOT LOAD TEXTURE DATA FILE b.tim\n" + no_data},
        {"@ P=absent.ply", false, no_data},
        {"@", false, no_data},
    };
    for (const auto& [text, empty_model, message] : cases) {
        write("sub/x.rsd", text);
        auto model = rsd_load_file(options, "x.rsd", ctx);
        EXPECT_EQ(model != nullptr, empty_model) << text;
        EXPECT_FALSE(model && (model->drawable || model->matrices || model->description));
        const std::string logged = log.take();
        EXPECT_TRUE(message.empty() ? logged.empty() : logged.ends_with(message)) << text << ": " << logged;
    }
}

TEST_F(Rsd, AFolderLoadsByListingOrByPaths) {
    write_square("sub/a", COLOUR_WHITE, 1);
    write("sub/b.rsd", sample::encode_rsd("absent"));
    write_square("sub/c", COLOUR_WHITE, 3);
    RsdList named =
        rsd_load_directory({.use_listing = false, .split_paths = true, .names = {"sub\\c.rsd"}}, options, ctx);
    EXPECT_EQ(named.at(0)->description->mesh->positions[0].z, 3);

    options.folder = "sub";
    RsdList listed = rsd_load_directory({}, options, ctx);
    ASSERT_EQ(listed.size(), 3u);
    EXPECT_TRUE(listed[0] && !listed[1]);
    rsd_list_set_world_matrix(mat_uniform_scale(2), listed, ctx);
    EXPECT_EQ(listed[2]->matrices->world, mat_uniform_scale(2));
}

}  // namespace
