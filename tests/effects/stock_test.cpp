// Shows the sample's stock of pictures and forms on two sheets, for whoever writes a recipe.
#include <gtest/gtest.h>

#include "effects/kit/kit.h"
#include "tests/effects/gallery/sheet.h"
#include "tests/effects/own_folder.h"

namespace {

using namespace sample;

#define NAMED(maker, colours) \
    { #maker, #maker ".SPT", #maker ".RSD", maker, colours }

template <class Made, class Style>
struct Stock {
    const char *name, *table, *model;
    Made (*make)(const Style&);
    ColourRamp colours;
};
using StockArt = Stock<Art, ArtStyle>;
using StockForm = Stock<Form, FormStyle>;

const StockArt ARTS[] = {NAMED(glow, AZURE),     NAMED(star, GOLD),   NAMED(spark, AMBER),   NAMED(ring, CYAN),
                         NAMED(flame, FIRE),     NAMED(smoke, MIST),  NAMED(blast, FIRE),    NAMED(bubble, VENOM),
                         NAMED(bolt, LIGHTNING), NAMED(arcs, VIOLET), NAMED(slash, ROSE),    NAMED(streak, MINT),
                         NAMED(flake, FROST),    NAMED(chip, STONE),  NAMED(streaks, BLOOD), NAMED(clouds, MAGENTA)};

const StockForm FORMS[] = {
    NAMED(glow_ball, FIRE), NAMED(glow_disc, AZURE), NAMED(rays, GOLD),  NAMED(flat_ring, CYAN), NAMED(column, LEAF),
    NAMED(funnel, MINT),    NAMED(beam, MAGENTA),    NAMED(dome, EMBER), NAMED(ball, VIOLET),    NAMED(shell, CYAN),
    NAMED(spike, EARTH),    NAMED(crystal, ICE),     NAMED(rock, STONE), NAMED(disc, BRASS),     NAMED(blade, STEEL)};

void show_entries(const char* sheet_name, const OwnFolder& own, const std::vector<FolderEntry>& entries,
                  void (*draw)(EffectFiles& files, int entry)) {
    EffectFiles files("TEST", entries);
    Studio studio(own.setup());
    eff_files_load(files);
    const VideoPicture bare = studio.view();
    ContactSheet sheet;
    for (int entry = 0; entry < std::ssize(entries); entry++) {
        studio.on_queued = [&] { draw(files, entry); };
        sheet.cells.emplace_back(entries[entry].name, studio.view());
        EXPECT_GT(difference(sheet.cells.back().second, bare), 0.004) << entries[entry].name;
    }
    sheet.save(sheet_name);
}

TEST(Stock, EveryPictureCanBeSeen) {
    std::vector<FolderEntry> entries;
    const OwnFolder own([&](EffectFolder& folder) {
        for (const StockArt& art : ARTS) {
            folder.sprites(art.name, {art.name}, art.make({.texels = 64, .frames = 8, .colours = art.colours}));
            entries.push_back(art.colours == STONE ? solid_sprites(art.name, art.table) : sprites(art.name, art.table));
        }
    });
    show_entries("stock_pictures", own, entries, [](EffectFiles& files, int entry) {
        for (int frame = 0; frame < 8; frame++)
            eff_draw_sprite(
                {files.sprite(entry), frame},
                {.at = {frame % 4 * 310 - 465, frame / 4 * 310 - 300, 2100}, .scale = 2400, .in = in_camera()});
    });
}

TEST(Stock, EveryFormCanBeSeen) {
    std::vector<FolderEntry> entries;
    const OwnFolder own([&](EffectFolder& folder) {
        for (const StockForm& form : FORMS) {
            const bool slender = form.make == beam || form.make == spike || form.make == blade;
            folder.model(form.name, 25, form.make({.radius = slender ? 110.0f : 340.0f, .colours = form.colours}));
            entries.push_back(form.colours.stops[0] == 0 ? glow_model(form.model) : solid_model(form.model));
        }
    });
    show_entries("stock_forms", own, entries, [](EffectFiles& files, int entry) {
        eff_draw_model({files.model(entry)}, {.at = {0, -350, -600}, .angles = {0, -700, 0}});
        eff_draw_model({files.model(entry)}, {.at = {0, -350, 600}, .angles = {400, -1400, 300}});
    });
}

}  // namespace
