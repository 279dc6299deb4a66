/*
 * Joins the rows of ten families into one list, built at the first call and kept from then on, and
 * looks programs up in it by kind and id. Ids within the SHOWN ranges that no family claims go to
 * one last program, plain_hit. A search takes the first match, so the order of the families
 * decides when two rows name the same action.
 */
#include "effects/programs.h"

#include <algorithm>
#include <numeric>

using Family = EffectPrograms();
Family eff_common_programs, eff_magic_programs, eff_skill_programs, eff_item_programs, eff_weapon_programs,
    eff_creature_programs, eff_enemy_programs, eff_simple_programs, eff_limit_programs, eff_summon_programs;

EffectStart eff_plain_hit_start;

namespace {

constexpr Family* FAMILIES[] = {eff_common_programs, eff_magic_programs,    eff_skill_programs, eff_item_programs,
                                eff_weapon_programs, eff_creature_programs, eff_enemy_programs, eff_simple_programs,
                                eff_limit_programs,  eff_summon_programs};

struct IdRange {
    int kind, first, last;
};

// All that has an effect. The limits in the two gaps have none.
constexpr IdRange SHOWN[] = {
    {COMMAND_MAGIC, 0, 53},  {COMMAND_SUMMON, 0, 17},        {COMMAND_ITEM, 0, 69},  {COMMAND_SCATTER, 0, 0},
    {COMMAND_HURL, 0, 126},  {COMMAND_SKILL, 0, 23},         {COMMAND_LIMIT, 0, 21}, {COMMAND_LIMIT, 28, 42},
    {COMMAND_LIMIT, 49, 79}, {COMMAND_ENEMY_ATTACK, 0, 157},
};

const EffectProgram* find_in(const EffectPrograms& programs, int kind, int id) {
    for (const EffectProgram& program : programs)
        for (const ActionIds& action : program.actions)
            if (action.kind == kind && std::ranges::count(action.ids, id) > 0) return &program;
    return nullptr;
}

EffectPrograms gather() {
    EffectPrograms all;
    for (Family* family : FAMILIES) std::ranges::move(family(), std::back_inserter(all));

    EffectProgram plain = {"plain_hit", {}, eff_plain_hit_start};
    for (const IdRange& range : SHOWN) {
        // Searched before plain_hit itself is in the list, so what is left are the ids without a
        // row in any family.
        ActionIds left = {range.kind, {}};
        for (int id = range.first; id <= range.last; id++)
            if (!find_in(all, range.kind, id)) left.ids.push_back(id);
        if (!left.ids.empty()) plain.actions.push_back(std::move(left));
    }
    all.push_back(std::move(plain));
    return all;
}

}  // namespace

ActionIds action_ids::weapons(int first, int last) {
    // Both ends count: weapons(3, 6) gives 3, 4, 5, 6. `last` must not lie more than one below
    // `first`, or the size turns negative.
    ActionIds run = {COMMAND_HURL, std::vector<int>(last - first + 1)};
    std::iota(run.ids.begin(), run.ids.end(), first);
    return run;
}

const EffectPrograms& eff_programs() {
    static const EffectPrograms all = gather();
    return all;
}

const EffectProgram* eff_program_find(int kind, int id, bool several_results) {
    // A spell without a row for several results falls through to its usual one.
    if (kind == COMMAND_MAGIC && several_results)
        if (const EffectProgram* other = find_in(eff_programs(), KIND_MAGIC_ON_SEVERAL, id)) return other;
    // Scatter actions are all looked up as id 0, the one that coins() lists.
    return find_in(eff_programs(), kind, kind == COMMAND_SCATTER ? 0 : id);
}
