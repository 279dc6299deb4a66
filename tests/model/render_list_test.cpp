// Sprite tables, and the render lists that load them.
#include "model/render_list.h"

#include "graphics/draw.h"
#include "graphics/state.h"
#include "model/offscreen.h"
#include "model/render_sets.h"
#include "sample/formats/sprites.h"
#include "tests/model/model_files.h"

namespace {

using Sprites = ModelFiles;

TEST_F(Sprites, PartsAndTheirFirstFourPages) {
    write("a.s", sample::encode_sprites({{{.page = 5}, {.page = 5}, {.page = 7}},
                                         {{{-1, 2}, {3, 4, 5, 6}, 1, 2, false, true}},
                                         {{.page = 2}, {.page = 8}, {.page = 7}, {.page = 8}}}));
    auto table = shp_spt_load("a.spt", options);
    const SpritePart& part = table->sprites.at(1).at(0);
    EXPECT_EQ(std::tie(part.flags, part.x, part.y, part.u, part.v, part.width, part.height, part.palette),
              std::tuple(SPRITE_MIRROR_V, -1, 2, 3, 4, 5, 6, 128));
    EXPECT_EQ(table->pages, (std::vector{5, 7, 1, 2}));
    const std::string exceeded = "SPT ERROR: FILE a.spt, MAXIMUM TEXTURE PAGES EXCEEDED \n";
    EXPECT_EQ(log.take(), exceeded + exceeded);
}

TEST_F(Sprites, ACutTableGivesThoseThatItStillHas) {
    const sample::Bytes good = sample::encode_sprites({{{}}, {{}}});
    const std::string wrong = "SPT ERROR: FILE a.spt, INCORRECT FILE TYPE OR VERSION \n",
                      cut = "SPT ERROR: FILE a.spt IS CUT SHORT \n";
    for (auto [at, value, count, line] : {std::tuple(0, 0x2024, 0, wrong),
                                          {0, 0x1123, 0, wrong},
                                          {4, 0, 0, ""},
                                          {4, 3, 2, cut},
                                          {6, 0xFFFF, 2, cut},
                                          {10, 0xFFFF, 0, ""},
                                          {34, 2, 1, cut}}) {
        sample::Bytes damaged = good;
        sample::put_u16(damaged, at, value);
        write("a.s", damaged);
        const auto table = shp_spt_load("a.spt", options);
        EXPECT_EQ(table ? std::ssize(table->sprites) : 0, count) << at << " " << value;
        EXPECT_EQ(log.take(), line) << at << " " << value;
    }
}

class RenderLists : public ModelFiles {
protected:
    RenderLists() { write_square("red", 0xFFFF0000, 200); }

    static constexpr uint16_t OPAQUE = 4, ADDED = 1;
    static constexpr RenderListDescriptor RED_SQUARE[] = {{OPAQUE, 1, "red.rsd"}};
    RenderList *first = nullptr, *second = nullptr, *third = nullptr;
    std::unique_ptr<RenderListSet> set = render_set_create(2, RenderSetConfig{true, 4, 4, 4, true, 4}, ctx);
};

TEST_F(RenderLists, AListIsDrawnThenIdleThenFreed) {
    render_list_load_once(RED_SQUARE, {.lifetime = 3}, first, set.get());
    render_list_load_once({}, {.key = 7, .lifetime = 3}, second, set.get());
    auto history = [&](int frames) {
        std::string letters;
        for (int i = 0; i < frames; i++) {
            uint16_t pixel = centre_after([&] { render_set_draw(true, RenderPass::Scene3d, *set); });
            letters += pixel == SCREEN_RED ? 'D' : first ? 'i' : '-';
        }
        return letters;
    };
    EXPECT_EQ(history(7), "DDDDDDi");
    EXPECT_TRUE(render_list_get_model(0, first));
    EXPECT_EQ(history(7), "DDDDDDi");
    EXPECT_FALSE(render_list_get_model(1, first) || render_list_get_model(-1, first) ||
                 render_list_get_model(0, nullptr));
    EXPECT_EQ(history(3), "ii-");
    render_set_release_key(0, *set);
    EXPECT_TRUE(second);
    render_set_release_key(7, *set);
    EXPECT_FALSE(second);
}

TEST_F(RenderLists, AFullSetLoadsNothingAndFreedSlotsAreUsedAgain) {
    render_list_load_once(RED_SQUARE, {.key = 1}, first, set.get());
    render_list_load_once(RED_SQUARE, {}, second, set.get());
    EXPECT_FALSE(render_list_load_once(RED_SQUARE, {}, third, set.get()));
    EXPECT_TRUE(render_list_load_once(RED_SQUARE, {}, first, set.get()));
    render_set_release_key(1, *set);
    render_list_load_once(RED_SQUARE, {}, third, set.get());
    EXPECT_EQ(set->lists[0].get(), third);
    set.reset();
    EXPECT_FALSE(second || third);
    EXPECT_FALSE(render_set_create(2, RenderSetConfig{.make_instance_pool = false}, ctx));
}

TEST_F(RenderLists, FreedListsAndOffscreenSlotsLeaveNoBindingBehind) {
    write_texture("t.tex", sample::WHITE);
    const RenderListDescriptor texture[] = {{OPAQUE | ENTRY_TEXTURE | ENTRY_PER_FRAME, 1, "t.tim"}};
    render_list_load_once(texture, {}, first, set.get());
    OffscreenSlot copy;
    copy.batch = gfx_offscreen_build({.area = {0, 0, 8, 8}, .batch_kind = BatchKind::TexturedTriangle2d}, ctx);

    gpu_create_render_sets(nullptr, *ctx.gfx->sfx_pool);
    gpu_bind_texture(GpuKind::PolyFT4, GPU_SET_OPAQUE, render_list_get_texture(0, first));
    gpu_bind_texture(GpuKind::PolyFT3, GPU_SET_OPAQUE, copy.batch.get());
    const auto& bound = gpu_render_set(GPU_SET_OPAQUE)->batches;
    render_set_release_key(0, *set);
    EXPECT_TRUE(!bound[GPU_BATCH_FT4] && bound[GPU_BATCH_FT3]);
    gfx_offscreen_slot_release(copy);
    EXPECT_FALSE(bound[GPU_BATCH_FT3]);
    gpu_free_render_sets();
}

TEST_F(RenderLists, FlagsChooseWhatIsLoadedAndInWhichPassItIsDrawn) {
    write_square("fx/a", 0xFF00FF00);
    write_texture("fx/t.tex", sample::WHITE);
    write("fx/t.s", sample::encode_sprites({{{}}}));
    const RenderListDescriptor entries[] = {
        {ADDED | ENTRY_INSTANCED | ENTRY_OWN_MATRIX | ENTRY_SECOND_TEXTURE | ENTRY_NO_CULLING, 2, "a.rsd", "t.tim"},
        {0x2A39, 1, "t.tim", "t.spt"},
        {OPAQUE | ENTRY_TEXTURE | ENTRY_PER_FRAME | ENTRY_TRIANGLES | ENTRY_GOURAUD, 1, "t.tim", "t.spt"},
        {OPAQUE | ENTRY_TEXTURE, 1, "absent.tim"},
    };
    ASSERT_TRUE(render_list_load_once(entries, {.folder = "fx"}, first, set.get()));
    EXPECT_TRUE(render_list_get_second_texture(0, first) && render_list_get_secondary(1, first));
    EXPECT_FALSE(render_list_get_secondary(2, first) || render_list_get_texture(3, first));
    EXPECT_EQ(render_list_get_texture(1, first)->kind, BatchKind::TexturedQuad3d);
    EXPECT_EQ(render_list_get_texture(2, first)->kind, BatchKind::GouraudTexturedTriangle2d);

    auto draw = [&](RenderPass pass) { return centre_after({}, [&] { render_set_draw(false, pass, *set); }); };
    gfx_instance_list_add(render_list_get_model(0, first)->drawable->instances).matrix = mat_translation({90, 0, 200});
    EXPECT_EQ(draw(RenderPass::Scene3d), 0);
    EXPECT_NE(draw(RenderPass::Overlay2d), 0);
    render_set_begin_frame(*set);
    EXPECT_EQ(draw(RenderPass::Overlay2d), 0) << "the instance was the last frame's";
}

}  // namespace
