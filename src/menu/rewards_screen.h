// The screen after a won battle: first the experience counts up, then the money, and the player picks the spoils.
// The battle has already given the experience; money and spoils are added here. menu_rewards_init is in menu/service.h.
#pragma once

#include "state/save_record.h"
#include "ui/layout.h"

enum class RewardsPhase { Experience, Changing, Spoils, FadingOut, Black, Done };

constexpr int REWARDS_SLIDE_HOME = 20, REWARDS_SLIDE_AWAY = 100;
constexpr int SPOILS_ROW_KEEP_ALL = 0, SPOILS_ROW_DONE = 5;  // between them lie the four spoils

// Announces a row of things one after the other.
struct RewardsNotice {
    int next = 0;  // where the search goes on: the one before is on show
    int frames_left = 0;
};

struct MemberNotices {
    int level_seen = 0;
    int level_up_frames = 0;
    RewardsNotice orb, limit;  // by the member's orb slots and limit slots
};

struct RewardsScreen {
    RewardsPhase phase = RewardsPhase::Experience;
    bool counting = false;
    int slide = REWARDS_SLIDE_AWAY;
    int fade = 0;  // the alpha of the black over the spoils
    int cursor = SPOILS_ROW_DONE;
    bool has_spoils = false;
    RewardsNotice new_orb;  // by inv_orbs_gained
    std::array<MemberNotices, PARTY_ROWS> members;
    uint8_t frame = 0;
};
inline RewardsScreen rewards_screen;

void menu_rewards_frame();

bool rewards_row_shown(int row);
void rewards_draw_experience(const Layout& layout, const RewardsScreen& screen);
void rewards_draw_spoils(const Layout& layout, const RewardsScreen& screen);
