#include "sample/content/battle/battlefield.h"

#include "sample/content/battle/beasts.h"
#include "sample/content/battle/cameras.h"
#include "sample/content/battle/fighters.h"
#include "sample/content/content.h"
#include "sample/formats/lmd.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

// The game gives it its colours, and takes vertex 2 for the middle.
Bytes shadow() {
    constexpr int SIDES = 12, MIDDLE = 2;
    constexpr float RADIUS = 300;
    LmdMesh fan;
    for (int side = 0; side < SIDES; side++)
        fan.vertices.push_back(Point3{RADIUS, 0, 0} * turn_by({0, 360.f * float(side) / SIDES, 0}));
    fan.vertices.insert(fan.vertices.begin() + MIDDLE, Point3{});
    auto rim = [](int side) { return side % SIDES + (side % SIDES >= MIDDLE); };
    for (int side = 0; side < SIDES; side++)
        fan.polygons.push_back({.corners = {rim(side), rim(side + 1), MIDDLE},
                                .colours = {BLACK, BLACK, BLACK},
                                .semi_transparent = true});
    return encode_lmd(fan);
}

// It turns over whoever's turn it is.
Bytes marker() {
    constexpr int SIDES = 6;
    MeshGroup gem;
    auto girdle = [](int side) { return Point3{105, 0, 0} * turn_by({0, 360.f * float(side) / SIDES, 0}); };
    for (int side = 0; side < SIDES; side++) {
        const Colour colour = side % 2 ? rgb(0xFFE060) : rgb(0xFFA828);
        add_facet(gem, {girdle(side), girdle(side + 1), {0, -80, 0}}, {0, -1, 0}, mix(colour, WHITE, 0.5f));
        add_facet(gem, {girdle(side), girdle(side + 1), {0, 210, 0}}, {0, 1, 0}, colour);
    }
    return encode_lmd(lmd_of({{gem}}));
}

// Seven frames of a ring that spreads and fades. They are added to the picture.
Bytes rain_splashes() {
    constexpr int SIDE = 32, FRAMES = 7;
    Picture picture(256, SIDE);
    for (int x = 0; x < FRAMES * SIDE; x++) {
        const float age = float(x / SIDE) / FRAMES;
        for (int y = 0; y < SIDE; y++) {
            const float from_ring = std::abs(std::hypot(float(x % SIDE) - 15.5f, float(y) - 16) - (2.5f + 12 * age));
            const float light = ramp(2.2f, 0.3f, from_ring) * (1 - age);
            if (light > 0.04f) picture.set(x, y, mix(BLACK, rgb(0x98A8B8), light));
        }
    }
    return encode_tex(picture);
}

void add_small_things(Game& game) {
    game.files["data/battle/KAGE.DAT"] = shadow();
    game.files["data/battle/MARK.DAT"] = marker();
    game.files["data/battle/RAIN7.TEX"] = rain_splashes();
}

void add_stage(Game& game, const BattleStage& stage, std::initializer_list<int> numbers) {
    const std::vector<ArchiveMember> files = split_files("", stage);
    for (int number : numbers) {
        std::vector<ArchiveMember> named = files;
        for (ArchiveMember& file : named) file.path.insert(0, stage_stem(number));
        add_members(game, BATTLE_ARCHIVE, with_archive_names(std::move(named)));
    }
}

void add_monsters(Game& game) {
    for (int monster = 0; monster < MONSTER_KINDS; monster++) add_monster_model(game, monster, Monster(monster));
    add_battle_model(game, "FROG", frog_model());
}

}  // namespace

void add_battle_model(Game& game, const std::string& stem, const BattleModel& model) {
    add_members(game, BATTLE_ARCHIVE, with_archive_names(split_files(stem, model)));
}

void add_battlefield(Game& game) {
    add_pieces(game, {[](Game& piece) {
                          add_stage(piece, clearing_stage(), {STAGE_CLEARING, STAGE_SERIES});
                      },
                      [](Game& piece) { add_stage(piece, moor_stage(), {STAGE_MOOR}); },
                      [](Game& piece) { add_stage(piece, downs_stage(), {STAGE_DOWNS}); },
                      [](Game& piece) { add_stage(piece, waste_stage(), {STAGE_WASTE}); },
                      [](Game& piece) { add_stage(piece, snow_stage(), {STAGE_SNOW}); },
                      [](Game& piece) { add_stage(piece, wagon_stage(), {STAGE_WAGON}); }, add_party_models,
                      add_monsters, add_battle_cameras, add_small_things});
}

}  // namespace sample
