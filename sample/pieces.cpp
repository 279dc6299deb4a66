// All that the sample game is made of.
#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/enemies.h"
#include "sample/content/battle/sky_stage.h"
#include "sample/content/content.h"
#include "sample/content/menu/menu_pictures.h"
#include "sample/content/minigames/coaster.h"
#include "sample/content/minigames/condor.h"
#include "sample/content/minigames/submarine.h"
#include "sample/content/minigames/zandrel.h"
#include "sample/content/opening/movies.h"
#include "sample/content/people/people.h"
#include "sample/content/rooms/fair.h"
#include "sample/content/rooms/room_pictures.h"
#include "sample/content/rooms/rooms.h"
#include "sample/content/rooms/yard.h"
#include "sample/content/sound/songs.h"
#include "sample/content/world/world.h"
#include "sample/effects/recipes.h"
#include "sample/effects/summons/loose_files.h"

namespace sample {

Game make_game() {
    const std::vector<Piece> pieces = {
        // The field
        add_rooms,
        add_people,
        add_yard_keeper,
        add_splashes,
        add_hand_pictures,

        // The battlefield and who stands on it
        add_battlefield,

        // The battle's effects, and the sounds of the whole game
        add_effect_sheets,
        add_winged_king,
        add_parting_clouds,
        [](Game& game) { add_sounds(game, add_effect_folders(game)); },

        // The battle's rules
        add_enemy_models,
        add_giant_root_model,
        add_pageant_king_model,
        add_sky_stage,
        add_series_table,

        // The world map
        add_world,

        // The mini-games
        add_attendants,
        add_zandrel_race,
        add_coaster,
        add_condor,
        add_submarine,

        // Opening and ending
        add_credits,
        add_movies,
        add_end_screen,

        // Music
        add_songs,

        // The menus
        add_menu_sheets,
        add_battle_menu_pictures,
        add_portraits,
        add_load_picture,

        // The installation
        add_kernel,
        add_player_files,
        add_required_files,
    };
    Game game;
    add_pieces(game, pieces);
    return game;
}

}  // namespace sample
