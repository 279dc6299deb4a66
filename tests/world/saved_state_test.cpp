#include "world/saved_state.h"

#include <numeric>

#include "tests/world/stage.h"
#include "world/camera.h"
#include "world/currents.h"
#include "world/entities/boarding.h"
#include "world/entities/placing.h"
#include "world/mode.h"
#include "world/service.h"
#include "world/terrain/move_fan.h"
#include "world/view/mini_map.h"

namespace {

Bytes bank_bytes(int offset, int count) { return {&save_record.banks[offset], &save_record.banks[offset + count]}; }

void come_back(Stage& stage, WorldMapEntryKind kind = WM_FROM_BATTLE) {
    wm_state_store_out();
    wm_entry.kind = kind;
    wm_begin(stage.screen.ctx);
    stage.update(40);
}

TEST(SavedState, TheBlocksBytes) {
    Stage stage;
    stage.enter();
    stage.start({});
    std::ranges::fill(save_var_bytes(VAR_WORLD_MAP_STATE), 0);
    auto add = [](int model, const WmVector& position, int facing) {
        WmEntity* entity = wm_entity_create(model);
        entity->position = position;
        entity->facing_dir = facing;
        return entity;
    };
    add(MODEL_TAME_BIRD, {1, 0, 2}, 0);
    add(MODEL_PLANE, {3, 0, 4}, 0);
    add(MODEL_WILD_BIRD, {5, 0, 6}, 0)->hidden = true;
    wm_entities.player = add(MODEL_BUGGY, {0x41234, -2, 0x35678}, 0xABF);
    wm_view_mode_set(VIEW_BEHIND);
    wm_camera_angle_set(-1);
    wm_map_mode_set(MAP_LARGE);
    wm_currents = {{1, 2, 3}, 4};
    wm_fan.slide_frames = 5;
    wm_state_store_out();

    EXPECT_EQ(bank_bytes(950, 2), (Bytes{5, 0}));
    EXPECT_EQ(bank_bytes(960, 24), (Bytes{0, 0, 0, 0, 0,    0,    0,    0,    1,    0,    0x98, 0,
                                          2, 0, 0, 0, 0x34, 0x12, 0x34, 0xAB, 0x78, 0x56, 0xFB, 0xFF}));
    EXPECT_EQ(bank_bytes(1012, 11), (Bytes{1, 2, 3, 4, 0xFF, 0x6F, 0, 0, 0, MODEL_BUGGY, 0}));
    EXPECT_EQ(std::accumulate(&save_record.banks[896], &save_record.banks[1024], 0) % 256, 0);
    EXPECT_EQ(save_record.banks[31], 3);

    save_record.banks[896]++;
    wm_state_restore({WM_FROM_LOADED_GAME});
    const WmEntity* buggy = wm_entity_create(MODEL_BUGGY);
    EXPECT_TRUE((buggy->position == WmVector{0x41234, -2, 0x35678} && buggy->shown_dir == 0xAB0));
    EXPECT_TRUE(wm_entity_create(MODEL_AIRSHIP)->position == WmVector{} && wm_camera.angle == 4095);
    EXPECT_TRUE(stage.log.has("error 2") && save_record.banks[31] == 0);
}

TEST(SavedState, TheAirshipComesBackWithItsBirdAboard) {
    Stage stage;
    stage.enter(island::ENTRY_VILLAGE, island::CHAPTER_WINGS);
    for (int model : {MODEL_TAME_BIRD, MODEL_AIRSHIP}) wm_entity_find(model), wm_board();
    stage.update(40);
    stage.update(20, BUTTON_CONFIRM);
    const WmVector place = player().position;
    come_back(stage);
    EXPECT_EQ(save_record.banks[1021], 43);
    EXPECT_TRUE(player().model == MODEL_AIRSHIP && wm_flat_length(player().position - place) == 0 &&
                wm_camera.zoom == 242);
    EXPECT_EQ(wm_boarding.riders, (Bytes{0, MODEL_TAME_BIRD}));
}

TEST(SavedState, ThoseWhoStayKeepTheirRowsAndTheScriptHearsOfTheOthers) {
    struct Case {
        Party copy, party, synced;
        std::array<int, 2> joined, left;
        int model;
    };
    const Case cases[] = {{{0, 3, 5}, {7, 0, 3}, {0, 3, 7}, {39}, {37}, 0},
                          {{0, 1, 6}, {8, 2, 4}, {2, 4, 8}, {34, 36}, {38, 32}, 1},
                          {{0, 8, 1}, {1, 8, 255}, {255, 8, 1}, {63}, {32}, 2}};
    wm_entities.player = wm_entity_create(0);
    for (const Case& c : cases) {
        save_var_set(VAR_FIELD_PARTY, c.copy);
        save_record.party = c.party;
        wm_party_model_update();
        EXPECT_EQ(
            std::tuple(save_var(VAR_FIELD_PARTY), wm_party_changes.joined, wm_party_changes.left, +player().model),
            std::tuple(c.synced, c.joined, c.left, c.model));
    }
    player().model = MODEL_WARSHIP;
    wm_party_model_update();
    EXPECT_EQ(player().model, MODEL_WARSHIP);
}

TEST(SavedState, TheStorysVariants) {
    const std::array<int, 3> cases[] = {{999, 1, 0},  {1000, 0, 1}, {1579, 1, 4}, {1580, 0, 5},
                                        {1620, 0, 6}, {1619, 1, 7}, {40000, 1, 8}};
    for (auto [progress, flags, variant] : cases) {
        save_var_set(VAR_STORY_PROGRESS, progress);
        save_record.banks[122] = save_record.banks[1018] = flags;
        save_record.banks[902] = flags << 4;
        EXPECT_EQ(wm_story_variant(), variant) << progress;
    }
}

TEST(SavedState, TheEntryChoosesTheMapAndTheBlockRemembersIt) {
    Stage stage;
    for (auto [entry, kind] : {std::pair{29, MapKind::Main},
                               {31, MapKind::Deep},
                               {56, MapKind::Deep},
                               {59, MapKind::Main},
                               {64, MapKind::Small}}) {
        stage.enter(entry);
        EXPECT_EQ(wm_mode.map_kind, kind) << entry;
        come_back(stage, WM_FROM_LOADED_GAME);
        EXPECT_EQ(wm_mode.map_kind, kind) << entry;
    }
}

}  // namespace
