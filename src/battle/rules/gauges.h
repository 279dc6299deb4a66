// The battle's time: the gauges that give turns, and the limit gauges.
#pragma once

constexpr int GAUGE_FULL = 0xFFFF;
constexpr int LIMIT_FULL = 255;

// The menu calls this in each of its steps, 60 times a second, unless the battle is paused. It leaves each member's
// HP, MP, gauge, limit gauge and guard timers in his PartyBattleRecord.
void btl_atb_tick();

// The host calls this in each frame. It fills in the display records' poses and countdowns.
void btl_battle_frame_update();

// Whether the gauges stood still in the last tick.
bool btl_time_halted();

// The rest is for the rules themselves.

// A gauge fills by the actor's dexterity over the party's usual one; members count as that much quicker.
constexpr int MEMBER_DEXTERITY_BONUS = 50;

// The player's setting. In the last, time also stands while a list is open or a target is being chosen.
enum : int { TIME_RUNS_ON, TIME_WAITS_FOR_ACTIONS, TIME_WAITS };

void btl_clock_clear();
void btl_time_mode_set(int mode);
void btl_gauge_unit_set(int speed);
void btl_gauges_start();
void btl_timing_recompute(int row);
void btl_limit_ready(int member);
void btl_limit_clear(int member);
void btl_info_text_show(int message, int frames);

// Unless the player has chosen that time runs on, it stands after a while when a turn is played and others are waiting.
enum : int { WAIT_NONE = 0, WAIT_PLAYING = 1, WAIT_TURN_DUE = 2, WAIT_COUNTING = WAIT_PLAYING | WAIT_TURN_DUE };
void btl_wait_state_set(int state);
void btl_wait_event_post(bool results_coming);
