/*
 * Turns battles into binary records and packs them into blocks. `encode_scene` writes the enemies,
 * formations, attacks and AI of one scene at fixed places, using `put_list` to refuse what exceeds
 * its room and to fill what falls short of it. `encode_scene_file` compresses such scenes, gathers
 * them into blocks of 8192 bytes and notes the first scene of each. `encode_series_table` stands
 * apart and makes a file with one kernel section.
 */
#include "sample/formats/scene.h"

#include <algorithm>
#include <stdexcept>

#include "sample/formats/gzip.h"
#include "sample/formats/text.h"

namespace sample {
namespace {

constexpr int FIRST_OWN_ATTACK = 256;
constexpr size_t ENEMY_KINDS = 3, SCENE_ATTACKS = 32, NAME_SIZE = 32;

// Writes `count` entries of `size` bytes: one for each of `things`, and the rest all ones.
template <class Things, class Put>
void put_list(Writer& out, const std::string& what, const Things& things, size_t count, size_t size, Put put) {
    // The check comes before the unsigned subtraction below, which would wrap. `put` must write
    // exactly `size` bytes, as nothing measures them: two enemies of three leave 1 * 184 bytes to
    // fill, and a wrong size shifts all that follows.
    if (things.size() > count)
        throw std::length_error(std::to_string(things.size()) + " " + what + " are too many: there is room for " +
                                std::to_string(count));
    for (const auto& thing : things) put(thing);
    out.fill((count - things.size()) * size, 0xFF);
}

// Collects the attacks that the scene itself must hold, in the order of their first use. An id
// that several enemies share is kept once, with the data of the first, so enemies sharing an id
// must agree on its data.
std::vector<EnemyAttack> own_attacks(std::span<const Enemy> enemies) {
    std::vector<EnemyAttack> attacks;
    for (const Enemy& enemy : enemies)
        for (const EnemyAttack& attack : enemy.attacks)
            if (attack.id >= FIRST_OWN_ATTACK && !std::ranges::count(attacks, attack.id, &EnemyAttack::id))
                attacks.push_back(attack);
    return attacks;
}

void put_setup(Writer& out, const Formation& formation) {
    out.u16(formation.stage).u16(formation.follow_on).u16(formation.escape_count).u16(0);
    for (int candidate : formation.candidates) out.u16(candidate);
    out.u16(formation.flags).u8(formation.layout).u8(formation.intro);
}

void put_places(Writer& out, const Formation& formation) {
    put_list(out, "enemies in a battle", formation.places, 6, 16, [&](const FormationPlace& place) {
        out.u16(place.enemy).u16(place.x).u16(place.y).u16(place.z).u16(place.rank).u16(place.cover).u32(place.flags);
    });
}

// Writes exactly 184 bytes, the entry size that `encode_scene` gives to `put_list`. Affinities,
// attacks and loot are split into parallel lists, in which the same index means the same thing.
void put_enemy(Writer& out, const Enemy& enemy) {
    constexpr int STOLEN = 0x80, BACK_ATTACK_EIGHTHS = 16;
    const std::string affinities = "affinities of " + enemy.name, attacks = "attacks of " + enemy.name,
                      loot = "kinds of loot of " + enemy.name;
    out.append(encode_text(enemy.name, NAME_SIZE));
    out.u8(enemy.level).u8(enemy.dexterity).u8(enemy.luck).u8(enemy.evade);
    out.u8(enemy.strength).u8(enemy.defence).u8(enemy.magic).u8(enemy.magic_defence);
    put_list(out, affinities, enemy.affinities, 8, 1, [&](Affinity affinity) { out.u8(affinity.to); });
    put_list(out, affinities, enemy.affinities, 8, 1, [&](Affinity affinity) { out.u8(affinity.reaction); });
    put_list(out, attacks, enemy.attacks, 16, 1, [&](const EnemyAttack& attack) { out.u8(attack.script); });
    put_list(out, attacks, enemy.attacks, 16, 2, [&](const EnemyAttack& attack) { out.u16(attack.id); });
    put_list(out, attacks, enemy.attacks, 16, 2, [&](const EnemyAttack& attack) { out.u16(attack.camera); });
    // The chance stays below 64, so the mark doesn't touch it: 8 for a stolen item gives 0x88.
    put_list(out, loot, enemy.loot, 4, 1, [&](Loot loot) { out.u8(loot.chance | (loot.stolen ? STOLEN : 0)); });
    put_list(out, loot, enemy.loot, 4, 2, [&](Loot loot) { out.u16(loot.item); });

    // A span of this enemy alone, so that attacks of the others aren't offered. With fewer than
    // three, the rest are NEVER.
    std::vector<EnemyAttack> offered = own_attacks({&enemy, 1});
    for (size_t index = 0; index < 3; index++) out.u16(index < offered.size() ? offered[index].id : NEVER);
    out.u16(0xFFFF).u16(enemy.mp).u16(enemy.ap).u16(enemy.whittled_into).u8(BACK_ATTACK_EIGHTHS).u8(0);
    // Statuses are stored inverted: an enemy proof against none has all 32 bits set.
    out.u32(enemy.hp).u32(enemy.exp).u32(enemy.money).u32(~enemy.proof_against).u32(0);
}

template <class Owners>
Bytes encode_minds(const Owners& owners, size_t count, size_t size) {
    std::vector<AiMind> minds;
    for (const auto& owner : owners) minds.push_back(owner.mind);
    // Fills up with empty minds, so that a mind keeps the index of its owner. It would also cut,
    // but `put_list` has thrown for a fourth enemy by then.
    minds.resize(count);
    return encode_ai_area(minds, size);
}

}  // namespace

Bytes encode_scene(const BattleScene& scene) {
    Writer out;
    put_list(out, "kinds of enemy", scene.enemies, ENEMY_KINDS, 2, [&](const Enemy& enemy) { out.u16(enemy.id); });
    out.u16(NEVER);
    for (const Formation& formation : scene.formations) put_setup(out, formation);
    // Setups, cameras and places each form a block for all four formations, hence the separate
    // loops.
    for (const Formation& formation : scene.formations)
        for (const CameraPlace& camera : formation.cameras)
            for (int coordinate : camera) out.u16(coordinate);
    for (const Formation& formation : scene.formations) put_places(out, formation);
    put_list(out, "kinds of enemy", scene.enemies, ENEMY_KINDS, 184,
             [&](const Enemy& enemy) { put_enemy(out, enemy); });

    // Data, ids and names are three lists over this one vector, so that an index finds the same
    // attack in each. The order must not change between them.
    std::vector<EnemyAttack> attacks = own_attacks(scene.enemies);
    put_list(out, "attacks", attacks, SCENE_ATTACKS, 28,
             [&](const EnemyAttack& one) { out.append(encode_attack(one.attack)); });
    put_list(out, "attacks", attacks, SCENE_ATTACKS, 2, [&](const EnemyAttack& one) { out.u16(one.id); });
    put_list(out, "attacks", attacks, SCENE_ATTACKS, NAME_SIZE,
             [&](const EnemyAttack& one) { out.append(encode_text(one.name, NAME_SIZE)); });
    out.append(encode_minds(scene.formations, scene.formations.size(), 512));
    return out.append(encode_minds(scene.enemies, ENEMY_KINDS, 4096)).bytes;
}

SceneFile encode_scene_file(const std::vector<Bytes>& scenes) {
    constexpr size_t BLOCK_SIZE = 8192, SCENES_OF_A_BLOCK = 8, UNIT = 4;
    std::vector<Writer> blocks;
    SceneFile file;
    for (size_t scene = 0; scene < scenes.size(); scene++) {
        Bytes member = encode_gzip(scenes[scene]);
        // Offsets are counted in units of 4 bytes, so a member must end on one: 1001 bytes become
        // 1004.
        member.resize((member.size() + UNIT - 1) / UNIT * UNIT, 0xFF);
        // `empty` must be asked first, as `back` needs an element. A block is closed when the next
        // member would overflow it or when it has eight scenes. A padded member must fit into the
        // 8160 bytes that the offsets leave.
        if (blocks.empty() || blocks.back().size() + member.size() > BLOCK_SIZE ||
            scene - file.first_scene_of_block.back() == SCENES_OF_A_BLOCK) {
            // Room for eight offsets, all ones until a scene takes its own.
            blocks.emplace_back().fill(UNIT * SCENES_OF_A_BLOCK, 0xFF);
            file.first_scene_of_block.push_back(scene);
        }
        Writer& block = blocks.back();
        // The first member of a block starts at byte 32, so its offset is 8.
        put_u32(block.bytes, UNIT * (scene - file.first_scene_of_block.back()), block.size() / UNIT);
        block.append(member);
    }

    Writer out;
    for (const Writer& block : blocks) out.append(block.bytes).fill(BLOCK_SIZE - block.size(), 0xFF);
    file.bytes = out.bytes;
    return file;
}

Bytes encode_series_table(const std::vector<SeriesSet>& sets) {
    Writer out;
    // The set is turned on its side: the first cells of all seven reels, then the second, then the
    // third. The handicap takes the top byte, so 2 with 100 points gives 0x02000064, and points
    // must stay below 1 << 24.
    for (const SeriesSet& set : sets)
        for (size_t cell = 0; cell < set[0].size(); cell++)
            for (const auto& reel : set) out.u32(reel[cell].handicap << 24 | reel[cell].points);
    return encode_kernel_sections({{0, out.bytes}});
}

}  // namespace sample
