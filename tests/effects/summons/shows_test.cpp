// What holds for all summons beyond the gallery's rules. Each leaves the sheet "summon_<name>" of its scenes.
#include "tests/effects/gallery/shows.h"

#include <gtest/gtest.h>

#include "arena/screen.h"
#include "effects/kit/actors.h"
#include "effects/programs.h"
#include "effects/space.h"
#include "engine/random.h"
#include "tests/effects/gallery/gallery.h"
#include "tests/effects/gallery/sheet.h"
#include "tests/effects/gallery/studio.h"

namespace {

constexpr int CASTER = 1, BEHIND_THE_FOES = -7000;

struct Take {
    const char* label;
    bool first_path;
    bool from_behind = false;
    RowMask targets = THREE_FOES;
};

// After it the next random number picks that path.
void seed_for_path(bool first) {
    uint32_t seed = 0;
    do eng_srand(++seed);
    while (bool(eng_rand() & 0x100) != first);
    eng_srand(seed);
}

bool is_in_view(Xyz point) {
    const std::optional<ScreenSpot> spot = eff_project(point);
    return spot && spot->x >= 0 && spot->x < BTL_VIEW_WIDTH && spot->y >= 0 && spot->y < BTL_VIEW_HEIGHT;
}

bool shows_its_subject(const ShowScene& scene, RowMask targets) {
    if (scene.subject == CREATURE) return is_in_view(eff_part_point(SPECIAL_ROW, scene.part));
    for (int row : RowsOf{targets})
        if (is_in_view(eff_hit_point(row))) return true;
    return scene.subject == SCENERY;
}

class SummonShow : public testing::TestWithParam<ShowRow> {
protected:
    Outcome film(const Take& take) {
        const EffectProgram& program = *std::ranges::find(eff_programs(), name, &EffectProgram::name);
        Shot shot = {.cast = {take.targets, CASTER, program.actions[0].kind, program.actions[0].ids[0]}};
        shot.pictures = captures;
        for (const ShowScene& scene : show.scenes) shot.pictures.insert(scene.frame);

        if (take.from_behind) btl_actor(CASTER).position.z = BEHIND_THE_FOES;
        studio.on_queued = [&] {
            if (studio.now == -1) seed_for_path(take.first_path);
            for (const ShowScene& scene : show.scenes)
                EXPECT_TRUE(scene.frame != studio.now || shows_its_subject(scene, take.targets))
                    << "frame " << scene.frame << " of take " << take.label;
        };
        const Outcome outcome = studio.cast(shot, show.gallery);
        studio.on_queued = nullptr;
        studio.reset();
        return outcome;
    }

    void add_to_sheet(const Take& take, const Outcome& outcome) {
        for (const ShowScene& scene : show.scenes)
            sheet.cells.emplace_back(take.label + (": " + std::to_string(scene.frame)),
                                     outcome.pictures.at(scene.frame));
        while (sheet.cells.size() % COLUMNS != 0) sheet.cells.emplace_back("", VideoPicture{btl_screen.width, 0});
    }

    static constexpr int COLUMNS = 3;
    const ShowRow show = GetParam();
    const std::string name = show.gallery.name.substr(0, show.gallery.name.find('.'));
    Studio studio{gallery_setup(show.gallery)};
    std::set<int> captures;  // a copy of the screen needs its frame shown
    ContactSheet sheet;
};

TEST_P(SummonShow, PlaysItsScenesByEitherPathAndFromEitherSide) {
    constexpr Take FIRST = {"A", true}, OTHER_SIDE = {"B, behind, six", false, true, ENEMY_SIDE};
    captures = film(FIRST).captures;
    const Outcome first = film(FIRST);
    add_to_sheet(FIRST, first);
    add_to_sheet(OTHER_SIDE, film(OTHER_SIDE));
    sheet.save("summon_" + show.gallery.name, COLUMNS);

    std::vector<int> cues, due;
    for (const Posted& posted : first.creature) cues.push_back(posted.frame);
    if (show.entrance >= 0) due = {show.entrance, show.exit};
    EXPECT_EQ(cues, due);

    const Outcome again = film(FIRST);
    EXPECT_TRUE(again.creature == first.creature && again.hits == first.hits && again.sounds == first.sounds);
    for (const ShowScene& scene : show.scenes)
        EXPECT_LT(difference(again.pictures.at(scene.frame), first.pictures.at(scene.frame)), 0.02) << scene.frame;
}

INSTANTIATE_TEST_SUITE_P(Summons, SummonShow, testing::ValuesIn(summon_shows()), [](const auto& info) {
    std::string name = info.param.gallery.name;
    std::ranges::replace(name, '.', '_');
    return name;
});

}  // namespace
