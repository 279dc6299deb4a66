#include "tests/road/world_steps.h"

#include "sample/content/kernel/kernel.h"
#include "sample/content/rooms/square_ways.h"
#include "sample/formats/save.h"
#include "state/played_game.h"

Road& set_out(Road& road, int chapter) {
    const sample::Place place = sample::square_arrival(sample::Way::World);
    sample::SavedGame game = {sample::make_kernel().new_game, place.map, place.x, place.y, place.triangle};
    game.group.party = {sample::MAREN, sample::TOBRIK, sample::ILSA};
    game.window_colours.fill({0, 0x30, 0x90});
    game.variables = {{0xBA0, chapter & 0xFF}, {0xBA1, chapter >> 8}};
    road.put_file("save/save00.vmr", sample::encode_save_file({game}));
    continue_from_the_title(road, place.map).hold_until(Left, [] { return app_next_mode == MAIN_MODE_WORLD_MAP; });
    return until_in_play(road).then([] { played_game.encounters_off = true; }).press(Camera).frames(20);
}
