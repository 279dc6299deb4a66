#include "battle/end_show.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/camera/view.h"
#include "battle/menu/menu.h"
#include "battle/rules/ending.h"
#include "battle/show/show.h"
#include "sound/sound.h"
#include "state/battle_display.h"
#include "state/battle_formation.h"
#include "state/battle_words.h"

namespace {

constexpr int VICTORY_MUSIC = 46, DEFEAT_MUSIC = 58;

// True the first time that it is due.
bool once(bool due, bool& done) { return due && !std::exchange(done, true); }

// The rules wait for this answer.
void btl_end_music_play(std::optional<int> music) {
    btl_victory_due = btl_defeat_due = false;
    if (music) snd_command(SOUND_MUSIC_PLAY, *music);
}

void last_shot(int camera) {
    btl_show.stage = ShowStage::Ending;
    bmenu_unpause();
    bcam_restart(camera);
}

void show_victory() {
    btl_end_music_play(btl_entry_flags & BATTLE_NO_FANFARE ? std::nullopt : std::optional(VICTORY_MUSIC));
    btl_battle_over = true;
    last_shot(CAMERA_VICTORY);
    for (int row : RowsOf{MEMBER_ROWS}) btl_show_statuses(row, btl_displays[row].status);
}

void show_leaving() {
    for (int row : RowsOf{MEMBER_ROWS}) {
        // Whoever lies there doesn't fall once more.
        if (btl_displays[row].idle_pose != POSE_LYING) {
            btl_actors[row].script.index = btl_displays[row].idle_pose;
            btl_actors[row].requests.restart_script = true;
        }
        btl_show_statuses(row, btl_displays[row].status);
    }
    last_shot(CAMERA_DEFAULT);
}

}  // namespace

void btl_end_presentation() {
    EndingShown& shown = btl_show.ending;
    if (once(btl_victory_due, shown.victory)) show_victory();
    if (once(btl_flags & BATTLE_WAS_LOST, shown.defeat)) last_shot(CAMERA_DEFAULT);
    if (once(btl_defeat_due, shown.lament)) btl_end_music_play(DEFEAT_MUSIC);
    if (once(btl_flags & BATTLE_WAS_LEFT, shown.leaving)) show_leaving();
}
