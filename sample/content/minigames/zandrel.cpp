#include "sample/content/minigames/zandrel.h"

#include "sample/content/minigames/zandrel_parts.h"

namespace sample {

std::string race::file_name(std::string_view first, int places_on) {
    const int second = first[1] - 'A' + places_on;
    return {char(first[0] + second / 26), char('A' + second % 26)};
}

void add_zandrel_race(Game& game) {
    RaceCourse long_course = race::lay_track(race::MEADOWS), short_course = race::lay_track(race::DUSK);
    race::add_scenery(race::MEADOWS, long_course);
    race::add_scenery(race::DUSK, short_course);
    add_member(game, ZANDREL_ARCHIVE, "zandrel.wat", encode_race_courses(long_course, short_course));

    for (const auto& members :
         {race::figures(), race::sprite_pictures(race::MEADOWS), race::sprite_pictures(race::DUSK),
          race::betting_pictures(), race::display_pictures(long_course, short_course)})
        add_members(game, ZANDREL_ARCHIVE, members);
}

}  // namespace sample
