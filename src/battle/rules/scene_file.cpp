#include "battle/rules/scene_file.h"

#include "engine/config.h"
#include "engine/file.h"
#include "engine/log.h"
#include "engine/unpack.h"
#include "state/battle_formation.h"
#include "state/battle_random.h"
#include "state/kernel.h"
#include "state/modes.h"

namespace {

constexpr size_t BLOCK_SIZE = 8192;
constexpr int SERIES_STAGE = 37;
constexpr int SERIES_FIRST_INTRO = 0x60;

// A block begins with a table of where its scenes lie, in units of four bytes. The last may lack its padding.
bool unpack_scene(const std::string& path, int scene) {
    const std::optional<Bytes> file = file_cd_read(path);
    if (!file) return false;
    // The index has 255 for each block that the file lacks, and so seeks scene 255 behind the last one.
    const size_t last_block = (file->size() - 1) / BLOCK_SIZE;
    const size_t number = std::min<size_t>(btl_scene_block_find(scene), last_block);
    const int place = scene - kernel_data.battle.scene_block_index[number];
    if (place < 0) return false;

    ByteReader reader(ByteView(*file).subspan(number * BLOCK_SIZE), place * sizeof(uint32_t));
    reader.seek(size_t{reader.u32()} * 4);
    ByteView member = reader.bytes(reader.remaining());
    std::span record(reinterpret_cast<uint8_t*>(&btl_scene), sizeof btl_scene);
    std::ranges::fill(record, 0xFF);  // the scripts may end early, and this says that there are no more
    return reader.ok() && gz_unpack_member(member, record) >= offsetof(BattleScene, formation_scripts);
}

int btl_enemy_stat_boost(int value) { return std::min(255, value * 125 / 100); }

void boost_for_series(SceneSetup& setup) {
    setup.flags |= SETUP_ESCAPE_POSSIBLE;
    setup.stage = SERIES_STAGE;
    setup.escape_count = 1;
    setup.intro_camera = SERIES_FIRST_INTRO + (btl_rand8() & 3);
    for (EnemyRecord& enemy : btl_scene.enemies) {
        enemy.hp *= 2;
        enemy.strength = btl_enemy_stat_boost(enemy.strength);
        enemy.magic = btl_enemy_stat_boost(enemy.magic);
    }
}

void apply_options(SceneSetup& setup) {
    if (setup.layout >= LAYOUT_COUNT) setup.layout = LAYOUT_FACE_TO_FACE;
    bool first_strike = btl_entry_flags & BATTLE_FIRST_STRIKE && setup.flags & SETUP_FIRST_STRIKE_POSSIBLE;
    if (first_strike && setup.layout == LAYOUT_FACE_TO_FACE) setup.layout = LAYOUT_FIRST_STRIKE;

    if (btl_entry_flags & BATTLE_SERIES)
        boost_for_series(setup);
    else if (btl_entry_flags & BATTLE_NO_ESCAPE)
        setup.flags &= ~SETUP_ESCAPE_POSSIBLE;
    if (!(setup.flags & SETUP_ESCAPE_POSSIBLE)) btl_entry_flags |= BATTLE_NO_ESCAPE;
}

}  // namespace

int btl_scene_block_find(int scene) {
    const auto& first_scenes = kernel_data.battle.scene_block_index;
    int block = 0;
    while (block + 1 < std::ssize(first_scenes) && first_scenes[block + 1] <= scene) block++;
    return block;
}

bool btl_scene_read(int battle_id) {
    std::string path = app_paths.data_path + "battle/scene.bin";
    if (!unpack_scene(path, battle_id / SCENE_BATTLES)) {
        eng_report_failure(eng_format("Failed to load battle %d from %s", battle_id, path.c_str()));
        app_next_mode = MAIN_MODE_QUIT;
        return false;
    }
    int which = battle_id % SCENE_BATTLES;
    btl_formation = {battle_id, btl_scene.enemy_ids, btl_scene.setups[which], btl_scene.cameras[which],
                     btl_scene.formations[which]};
    apply_options(btl_formation.setup);
    return true;
}

int btl_scene_attack_index(int attack_id) {
    if (attack_id == NO_ATTACK_ID) return SCENE_ATTACK_COUNT;
    return std::ranges::find(btl_scene.attack_ids, attack_id) - btl_scene.attack_ids.begin();
}

const EnemyRecord* btl_enemy_record(int row) {
    if (!row_is_enemy(row)) return nullptr;
    size_t kind = btl_formation.entries[row - FIRST_ENEMY_ROW].enemy;
    return kind < btl_scene.enemies.size() ? &btl_scene.enemies[kind] : nullptr;
}

BattleLayout btl_layout_class() {
    int layout = btl_formation.setup.layout;
    return layout_is_surrounding(layout) ? LAYOUT_SURROUNDING : static_cast<BattleLayout>(layout);
}

bool btl_layout_near() { return btl_layout_class() <= LAYOUT_AMBUSH; }
