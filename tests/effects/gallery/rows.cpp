#include "tests/effects/gallery/rows.h"

#include "effects/programs.h"

using Family = GalleryRows();
Family common_rows, routine_rows, magic_rows, skill_rows, item_rows, weapon_rows, creature_rows, enemy_rows, limit_rows,
    more_limit_rows, summon_rows;

namespace {

constexpr Family* FAMILIES[] = {common_rows,   routine_rows, magic_rows, skill_rows,      item_rows,  weapon_rows,
                                creature_rows, enemy_rows,   limit_rows, more_limit_rows, summon_rows};

GalleryRows gather() {
    GalleryRows all;
    for (Family* family : FAMILIES) std::ranges::move(family(), std::back_inserter(all));
    for (const EffectProgram& program : eff_programs())
        if (std::ranges::find(all, program.name, &GalleryRow::name) == all.end()) all.push_back({program.name});
    return all;
}

}  // namespace

const GalleryRows& gallery_rows() {
    static const GalleryRows all = gather();
    return all;
}
