#include "tests/ui/canvas.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <sstream>

#include "engine/lgp.h"
#include "party/party.h"
#include "platform/settings.h"
#include "sample/content/content.h"
#include "sample/content/menu/menu_pictures.h"
#include "state/kernel.h"
#include "ui/layout.h"
#include "ui/textures.h"

namespace {

std::vector<std::pair<std::string, MenuBatch*>> named_batches() {
#define NAMED(name) {#name, &menu_batch_##name}
    std::vector<std::pair<std::string, MenuBatch*>> batches = {
        NAMED(font_a),    NAMED(font_b),     NAMED(font),      NAMED(win_a),     NAMED(win_b),     NAMED(win_c),
        NAMED(win_d),     NAMED(win),        NAMED(win_a_add), NAMED(win_b_add), NAMED(win_c_add), NAMED(win_d_add),
        NAMED(win_add),   NAMED(win_a_half), NAMED(win_half),  NAMED(frame),     NAMED(shade),     NAMED(shade_half),
        NAMED(shade_add), NAMED(flat_add),   NAMED(flat_half), NAMED(dim)};
#undef NAMED
    for (size_t slot = 0; slot < menu_portrait_batches.size(); slot++)
        batches.push_back({"portrait" + std::to_string(slot), &menu_portrait_batches[slot]});
    return batches;
}

std::string describe(const std::string& name, const SfxBatch& batch, std::span<const Vertex> corners, int row) {
    const Vertex &first = corners[0], &last = corners[3];
    std::ostringstream out;
    out << name << ' ' << first.x << ',' << first.y << ' ' << last.x - first.x << 'x' << last.y - first.y;
    if (batch.shape.textured) {
        out << " from " << first.u * 256 << ',' << first.v * 256 << ' ' << (last.u - first.u) * 256 << 'x'
            << (last.v - first.v) * 256 << " row " << row;
    }
    bool plain = std::ranges::all_of(corners, [&](const Vertex& corner) { return corner.colour == first.colour; });
    for (const Vertex& corner : corners.first(plain ? first.colour != COLOUR_WHITE : 4))
        out << ' ' << std::hex << std::uppercase << corner.colour;
    if (first.z != 0) out << " z " << std::nouppercase << first.z;
    return out.str();
}

void list_quads(const std::string& name, const SfxBatch& batch, Quads& out) {
    Quads newest_first;
    for (const SfxChunk* chunk = batch.frame_stamp ? batch.chunks : nullptr; chunk; chunk = chunk->next)
        for (int i = chunk->primitive_count - 1; i >= 0; i--)
            newest_first.push_back(describe(name, batch, chunk->vertices.subspan(4 * i, 4), chunk->palette_rows[i]));
    for (const InstanceBlock* block = gfx_instance_list_current(batch.drawable->instances); block; block = block->next)
        newest_first.push_back(describe(name, batch, block->quad->corners, 0));
    out.insert(out.end(), newest_first.rbegin(), newest_first.rend());
}

}  // namespace

MenuCanvas::MenuCanvas(GraphicsMode mode, DriverType driver) {
    sample::Game game;
    sample::add_kernel(game);
    sample::add_menu_sheets(game);
    sample::add_portraits(game);
    sample::add_load_picture(game);
    settings_use_file(sample::write_game(game, folder.path()));
    ScreenSetup setup;
    setup.mode = mode;
    setup.driver = driver;
    setup.own_settings = false;
    screen.emplace(setup);
    app_paths_init();
    EXPECT_TRUE(kernel_load());
    party_new_game_setup();
    EXPECT_TRUE(lgp_open(folder / sample::MENU_ARCHIVE, LGP_MENU));
    menu_batches_create();
    menu_portraits_load_all(PortraitSet::Characters);
    win_set_layout(mode);
}

MenuCanvas::~MenuCanvas() {
    menu_textures_free();
    lgp_close_all();
}

Quads MenuCanvas::quads(const std::function<void()>& draw) {
    Quads found;
    screen->frame({}, [&] {
        menu_batches_clear();
        draw();
        for (const auto& [name, batch] : named_batches())
            if (*batch) list_quads(name, **batch, found);
    });
    return found;
}
