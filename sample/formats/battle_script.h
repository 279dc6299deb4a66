// Writer of the scripts that say what a figure of the battle does. Calls chain:
//
//     BattleScript().face_focus().run_to_focus(500, 6).play(RUN).hit_after(2).play(STRIKE).go_home().end()
//
// `play` and `wait` take time; all between them happens in one frame. Moves go on by themselves meanwhile.
// It has the commands that the sample game uses; raw() writes any other.
#pragma once

#include "sample/formats/bytes.h"

namespace sample {

enum Aura { AURA_SPELL = 0xE6, AURA_LIMIT = 0xE0, AURA_SKILL = 0xA4, AURA_SUMMON = 0xA5 };
constexpr int STEP_LENGTH = 516;
constexpr int FIRST_LIMIT_ANIMATION = 44;
constexpr int OWN_SHAPE = 10;  // the changed ones are 0 to 3

struct BattleScript {
    Writer code;

    BattleScript& raw(std::initializer_list<int> bytes);
    BattleScript& then(const BattleScript& more);

    // Flow. The last five end a script; a reaction is finished only by end().
    BattleScript& play(int animation);
    BattleScript& wait(int frames);
    Bytes end();
    Bytes idle();                 // starts the idle script anew, which is most often this one
    Bytes repeat(int animation);  // for ever
    Bytes by_side(const Bytes& party, const Bytes& enemy);
    Bytes change_shape(int shape, int its_script);  // the new model fades in, and goes on with that script

    // Turning
    BattleScript& face_focus();
    BattleScript& face_home();
    BattleScript& face_by_layout();
    BattleScript& turn(int angle, int frames);  // by 4096ths of a turn

    // Moving. A `distance` counts from the edge of the one approached.
    BattleScript& step_forward();  // at once, by STEP_LENGTH: after an animation that has carried the root as far
    BattleScript& step_back();
    BattleScript& make_home_here();
    BattleScript& go_home();  // at once
    BattleScript& move_home(int delay, int frames);
    BattleScript& run_to_focus(int distance, int frames);
    BattleScript& run_to_focus_after(int delay, int distance, int frames);
    BattleScript& hop_to_focus(int distance, int arc);  // arcs 0-3 take 5 frames, 4-7 take 8
    BattleScript& jump_to_focus(int distance, int peak, int rise_frames, int fall_frames);
    BattleScript& run_away(int speed, int frames);
    BattleScript& take_place_of_covered(int distance);
    BattleScript& send_covered_home();

    // The one approached hangs from a part of this figure by the feet, and then stands at home again.
    BattleScript& pick_up(int part);
    BattleScript& drop();

    // What the action does
    BattleScript& preload_effect();
    BattleScript& start_effect();
    BattleScript& start_item_effect();
    BattleScript& start_limit_stage(int stage);  // one of the seven strikes, from 0
    BattleScript& hit_after(int frames);
    BattleScript& die_if_down();

    // For eye and ear
    BattleScript& show_name();
    BattleScript& aura(Aura look);
    BattleScript& sound_after(int frames, int sound);
    BattleScript& trail(int part, int length, int red, int green, int frames);  // along the part's -z
    BattleScript& fade_out();                                                   // in 14 frames
    BattleScript& vanish();                                                     // for good
    BattleScript& blend_list(int list);
    BattleScript& camera_shot(int intro);  // one of the game's own
};

// How far a figure's textures are shifted, and for how many frames. The last step stays.
struct BlendStep {
    int across, down;  // in 256ths
    int frames;
};
Bytes encode_blend_list(const std::vector<BlendStep>& steps);

}  // namespace sample
