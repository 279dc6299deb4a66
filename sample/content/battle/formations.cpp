// Who stands where in each battle, and the scenes that come of it. A new battle is a line in `formations`.
#include <algorithm>
#include <stdexcept>

#include "sample/content/battle/enemies.h"
#include "sample/content/battle/sky_stage.h"
#include "sample/mistakes.h"

namespace sample {
namespace {

enum Layout {
    FACE_TO_FACE,
    FIRST_STRIKE,
    AMBUSH,
    SURROUNDING,
    SURROUNDED,
    SURROUNDING_WIDE,
    SURROUNDING_WIDEST,
    NO_ROWS = 8
};
enum Mode { KEPT_HP = 0x04, LIMITS_ONLY = 0x08, TEACHES_LIMITS = 0x10 };

constexpr int FRONT = -1700, BEHIND = -2900, APART = 1600;
constexpr int OUT_OF_REACH = 16, ON_THE_FAR_FLANK = 0x02, NO_ESCAPE = 0x18;
constexpr int INTROS = 49;  // those that sweep in and end at the first placement

using Formations = std::map<int, Formation>;

// Side by side, and further than three in two ranks.
Formation abreast(const std::vector<int>& enemies) {
    Formation formation;
    int in_rank = std::min<int>(enemies.size(), 3);
    for (int index = 0; index < std::ssize(enemies); index++)
        formation.places.push_back({.enemy = enemies[index],
                                    .x = APART * (2 * (index % in_rank) - (in_rank - 1)) / 2,
                                    .z = index < in_rank ? FRONT : BEHIND});
    return formation;
}

Formation in_layout(int layout) {
    Formation formation = abreast({MOSSLING, DUSKMOTH, MOSSLING});
    formation.layout = layout;
    for (FormationPlace& place : formation.places) {
        bool middle = place.x == 0;
        if (layout == AMBUSH) {
            place.z = -FRONT;
        } else if (layout == SURROUNDED) {
            place.z = middle ? 2600 : -2600;
            if (!middle) place.flags |= ON_THE_FAR_FLANK;
        } else if (layout >= SURROUNDING && layout != NO_ROWS) {
            place.z = middle ? -400 : 400;
        }
    }
    return formation;
}

Formation with_cover() {
    return {{{.enemy = THORNBACK, .x = -800, .z = FRONT, .cover = 1},
             {.enemy = MOSSLING, .x = 900, .z = FRONT, .cover = 2},
             {.enemy = MOSSLING, .x = -800, .z = BEHIND - 300, .rank = 2, .cover = 1},
             {.enemy = DUSKMOTH, .x = 1300, .y = -700, .z = BEHIND, .rank = OUT_OF_REACH}}};
}

Formation in_mode(Mode mode, const std::vector<int>& enemies, const AiScript& more = {}) {
    Formation formation = abreast(enemies);
    formation.mind = {{AI_START, AiScript().set(AI_MODE_FLAGS, AI_MODE_FLAGS | mode).then(more)}};
    return formation;
}

// Once anybody has acted, nobody chooses any more. So the foe holds still, and whatever hits it wins.
Formation decided_by_one_limit() {
    constexpr int FOUR_SECONDS = 60;
    return in_mode(LIMITS_ONLY, {THORNBACK},
                   AiScript()
                       .set(AI_TIME_LIMIT, FOUR_SECONDS)
                       .set_for(AI_ENEMIES, AI_TAKES_TURNS, 0)
                       .set_for(AI_ENEMIES, AI_HP, 1));
}

Formation on_stage(int stage, const std::vector<int>& enemies) {
    Formation formation = abreast(enemies);
    formation.stage = stage;
    return formation;
}

Formation on_the_moor(const std::vector<int>& enemies, int follow_on) {
    Formation formation = on_stage(STAGE_MOOR, enemies);
    formation.follow_on = follow_on;
    formation.flags = NO_ESCAPE;
    return formation;
}

// He breaks up from z = -3700 to 0: further back he would be gone long before his show is over.
Formation last_stand() {
    Formation formation = on_the_moor({WINGED_KING}, NEVER);
    formation.places[0].z = -1100;
    return formation;
}

// The attacks move rows 5 and 6, and raise the ground where these two stand.
Formation among_the_roots() {
    return {{{.enemy = ROOT_CALLER, .z = FRONT},
             {.enemy = GIANT_ROOT, .x = -1200, .z = 2900},
             {.enemy = GIANT_ROOT, .x = 1200, .z = 2900}}};
}

Formation in_the_series(const std::vector<int>& enemies) {
    Formation formation = abreast(enemies);
    for (int index = 0; index < std::ssize(formation.candidates); index++)
        formation.candidates[index] = BATTLE_SERIES_FIRST + index;
    return formation;
}

Formations formations() {
    std::vector<std::pair<int, Formation>> list = {
        {BATTLE_STRAW_MEN, abreast({STRAWMAN, KILN_STRAWMAN, WET_STRAWMAN})},
        {BATTLE_STRAW_MAN, abreast({STRAWMAN})},
        {BATTLE_STRAW_CROWD, abreast({STRAWMAN, KILN_STRAWMAN, WET_STRAWMAN, WET_STRAWMAN, STRAWMAN, KILN_STRAWMAN})},
        {BATTLE_WOOD, abreast({MOSSLING, MOSSLING})},
        {BATTLE_WOOD + 1, abreast({MOSSLING, DUSKMOTH, MOSSLING})},
        {BATTLE_WOOD + 2, abreast({DUSKMOTH, DUSKMOTH})},
        {BATTLE_WOOD + 3, abreast({THORNBACK, MOSSLING})},
        {BATTLE_COVER, with_cover()},
        {BATTLE_KEPT_HP, in_mode(KEPT_HP, {MOSSLING, THORNBACK, MOSSLING}, AiScript().set(AI_SERIES_INDEX, 0))},
        {BATTLE_LIMITS_ONLY, decided_by_one_limit()},
        {BATTLE_THIEF, abreast({FOOTPAD})},
        {BATTLE_ALL_LIMITS, in_mode(TEACHES_LIMITS, {MOSSLING})},
        {BATTLE_TALLYMAN, abreast({TALLYMAN})},
        {BATTLE_TEACHERS, abreast({OLD_TEACHER, YOUNG_TEACHER})},
        {BATTLE_WINGED_KING, last_stand()},
        {BATTLE_CHAIN, on_the_moor({BARROW_HOUND, BARROW_HOUND}, BATTLE_WARDEN)},
        {BATTLE_WARDEN, on_the_moor({BARROW_WARDEN}, NEVER)},
        {BATTLE_SWELLING_SUN, on_stage(STAGE_SKY, {STARGAZER})},
        {BATTLE_SAND_PIT, {{{.enemy = SAND_MOTH, .y = -400, .z = BEHIND}}}},
        {BATTLE_ROOTS, among_the_roots()},
        {BATTLE_WAGON, on_stage(STAGE_WAGON, {THORNBACK, DUSKMOTH})},
        {BATTLE_SERIES_FIRST, in_the_series({MOSSLING})},
        {BATTLE_SERIES_FIRST + 1, in_the_series({DUSKMOTH})},
        {BATTLE_SERIES_FIRST + 2, in_the_series({THORNBACK})},
        {BATTLE_SERIES_FIRST + 3, in_the_series({DUSKMOTH, MOSSLING})},
    };
    for (int layout = 0; layout < LAYOUT_BATTLES; layout++)
        list.push_back({BATTLE_FIRST_LAYOUT + layout, in_layout(layout)});
    for (int number = 0; number < MUMMER_COUNT; number++)
        list.push_back({mummer_battle(number), abreast({FIRST_MUMMER + number})});

    const Formations so_far(list.begin(), list.end());
    for (auto [first, stage] : {std::pair(BATTLE_DOWNS, STAGE_DOWNS),
                                {BATTLE_MOOR, STAGE_MOOR},
                                {BATTLE_WASTE, STAGE_WASTE},
                                {BATTLE_SNOW, STAGE_SNOW}}) {
        for (int index = 0; index < 4; index++) {
            list.push_back({first + index, so_far.at(BATTLE_WOOD + index)});
            list.back().second.stage = stage;
        }
    }

    Formations all(list.begin(), list.end());
    for (const auto& [battle, formation] : list)
        if (std::ranges::count(list, battle, &std::pair<int, Formation>::first) > 1)
            refuse_taken("battle", battle, BATTLE_FIRST_FREE, [&](int number) { return all.contains(number); });
    return all;
}

// The camera stands behind the party's shoulder, and further off where somebody is surrounded.
BattleView view_for(int layout) {
    if (layout < SURROUNDING || layout == NO_ROWS) return HOME_VIEW;
    return layout == SURROUNDING_WIDE || layout == SURROUNDING_WIDEST ? WIDEST_VIEW : WIDE_VIEW;
}

// From the usual place the tallest mummers and the raging warden would lose their heads, the roots would hide the
// party, the last of a crowd would stand outside the picture, and nobody would see that the wagon is one.
bool needs_room(int battle) {
    constexpr int FIRST_TALL_MUMMER = 7;
    constexpr int OTHERS[] = {BATTLE_WARDEN, BATTLE_ROOTS, BATTLE_STRAW_CROWD, BATTLE_COVER, BATTLE_WAGON};
    return std::ranges::count(OTHERS, battle) ||
           (battle >= mummer_battle(FIRST_TALL_MUMMER) && battle <= mummer_battle(MUMMER_COUNT - 1));
}

CameraPlace camera_for(int layout) {
    auto [eye, focus] = view_for(layout);
    int side = layout == AMBUSH ? -1 : 1;
    return {int(eye.x), int(eye.y), side * int(eye.z), int(focus.x), int(focus.y), side * int(focus.z)};
}

void invite(BattleScene& scene, int id, const std::vector<Creature>& all) {
    if (std::ranges::count(scene.enemies, id, &Enemy::id)) return;
    auto found = std::ranges::find(all, id, [](const Creature& creature) { return creature.enemy.id; });
    if (found == all.end()) throw std::invalid_argument("there is no enemy " + std::to_string(id));
    scene.enemies.push_back(found->enemy);
}

}  // namespace

// A number that names no battle gets one of its scene's, or of the next scene that has any.
SceneFile make_scene_file() {
    Formations battles = formations();
    int count = 0;
    for (auto& [id, formation] : battles) {
        formation.intro = count++ % INTROS;
        formation.cameras.fill(camera_for(needs_room(id) ? SURROUNDING : formation.layout));
    }

    const std::vector<Creature> all = creatures();
    std::vector<Bytes> scenes;
    for (int first = 0; first <= battles.rbegin()->first; first += 4) {
        scenes.push_back(made_for("battles " + std::to_string(first) + " to " + std::to_string(first + 3), [&] {
            BattleScene scene;
            for (int index = 0; index < 4; index++) {
                auto own = battles.find(first + index);
                scene.formations[index] = (own != battles.end() ? own : battles.lower_bound(first))->second;
                for (const FormationPlace& place : scene.formations[index].places) invite(scene, place.enemy, all);
            }
            return encode_scene(scene);
        }));
    }
    return encode_scene_file(scenes);
}

// Every reel has a mild, a middling and a harsh handicap, worth more the worse they are and the later the bout.
void add_series_table(Game& game) {
    constexpr int SETS = 128;
    constexpr int HANDICAPS[3][8] = {
        {22, 23, 6, 1, 3, 4, 15, 19}, {0, 2, 7, 8, 10, 11, 13, 21}, {5, 9, 12, 14, 16, 17, 18, 20}};
    std::vector<SeriesSet> sets(SETS);
    for (int set = 0; set < SETS; set++)
        for (int bout = 0; bout < std::ssize(sets[set]); bout++)
            for (int cell = 0; cell < 3; cell++)
                sets[set][bout][cell] = {HANDICAPS[cell][(set / (cell + 1) + bout * (2 * cell + 1)) % 8],
                                         (bout + 1) * (5 + 20 * cell * cell)};
    game.files["data/battle/CO.BIN"] = encode_series_table(sets);
}

}  // namespace sample
