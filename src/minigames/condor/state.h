// All that changes during a visit to the pass. The members' first values are those of a new round.
#pragma once

#include "minigames/condor/pad.h"
#include "minigames/condor/unit.h"

constexpr int CONDOR_STEPS_PER_SECOND = 60;
constexpr int CONDOR_FULL_PANEL = 128;

enum class CondorPhase { Playing, Restart, BackToPreparation, StartBattle, Lost, Won };
enum class CondorOutcome { Open, Victory, Defeat };

enum class CondorScreen {
    Map,
    ScrollToUnit,
    ScrollBack,  // after an order
    Opening,
    DuelStrike,
    DuelReply,
    Ring,
    FacingOfNewUnit,
    Facing,
    Pause,
    PreparationMenu,
    Defeat,
    Victory,
    Help,
    UnitList,
    AlertSlidesIn,
};

enum class CondorCursorMode { Free, OrderMenu, Target };

// The next three are numbered as the rows of their sheets.
enum class CondorOrder { Throw = 0, Dismiss = 2, Move = 3, Turn = 5 };
enum class CondorTargetKind { Enemy = 0, Patient = 2, Ground = 3, Itself = 4 };
enum class CondorMessage {
    FightBegins = 0,
    BattleBegins = 1,
    Victory = 2,
    Arrived = 3,
    Aim = 4,
    Defeat = 7,
    EnemyFell = 10,
    PlaceUnits = 12,
    StartBattle = 13,
};

// How bright the map is, or is getting.
enum class CondorSlide { None, Full, Dimmed, Dark };

struct CondorCarriedUnit {
    int type;
    CondorPoint place;
    int heading;
};

// What outlasts a round.
struct CondorVisit {
    int stage = 0, roster = 0;
    uint32_t money = 0;
    bool preparing = true;
    std::vector<CondorCarriedUnit> carried = {};  // from the preparation into the battle
    bool pause_toggle = false;
    int opening_step = 0;  // never starts again, so each opening brightens faster than the last
    uint32_t buttons_down = 0;
};

struct CondorScroll {
    CondorPoint step, remaining, fraction;
    int per_frame = 0;
};

struct CondorRing {
    int angle = 0, speed = 0;
    int shown = 0;
    std::vector<int> spins;  // one for each type on offer
    int preview_spin = 0;
    bool steered = false;
};

struct CondorListEntry {
    int slot;
    CondorPoint goal, step, fraction;
};

struct CondorUnitList {
    enum class Stage { SlidingOut, Choosing, SlidingBack } stage = Stage::SlidingOut;
    std::vector<CondorListEntry> entries;
    int chosen = 0;
    bool taken = false;
    int kept_selection = CONDOR_NOBODY;
    CondorPoint corner, size;
};

struct CondorFloatNumber {
    int age = 0;  // 0: free
    int value = 0;
    CondorPoint place = {};
    bool heals = false;
};

struct CondorBlast {
    bool busy = false;
    CondorPoint place = {};
    int power = 0, damage_class = 0;
    int frame = 0, hold = 0;

    bool is_large() const { return damage_class == CONDOR_LOBBER; }
};

struct CondorState {
    const CondorData* data = nullptr;
    CondorVisit visit;
    CondorPad pad;

    // The flow
    CondorPhase phase = CondorPhase::Playing;
    CondorOutcome outcome = CondorOutcome::Open;
    CondorScreen screen = CondorScreen::Opening;
    bool time_stop = false;
    int speed = 2;
    int battle_steps = 0;
    int wave_clock = 0, next_wave = 0;
    int pause_stage = 0;

    // The battlefield
    std::array<CondorUnit, CONDOR_OBJECT_SLOTS.end> units;
    std::array<int, CONDOR_TYPES> bought_or_sent = {};  // gives the serial numbers
    int player_count = 0, enemy_count = 0;
    int fading_slot = CONDOR_NOBODY;
    int deploy_limit = 0, alarm = 0;
    std::array<CondorBlast, 8> blasts;
    std::array<CondorFloatNumber, 16> numbers;

    // View and cursor
    CondorPoint view = {96, 0}, cursor = {96 + 152, 96}, last_cursor, paused_cursor;
    CondorCursorMode cursor_mode = CondorCursorMode::Free;
    int cursor_pace = 0;
    bool place_is_good = false, reselect_pending = false, ring_wanted = false;
    int selected = CONDOR_NOBODY;
    CondorScroll scroll;

    // Orders and purchases
    std::vector<CondorOrder> orders;
    int menu_index = 0;  // of the order menu, or of the preparation's
    CondorPoint target;
    int target_unit = CONDOR_NOBODY;
    CondorTargetKind target_kind = CondorTargetKind::Ground;
    int marker_countdown = 0, limit_hint = 0;
    int facing = 0, heading_before = 0;
    CondorRing ring;
    CondorUnitList list;

    // Messages and panels
    std::optional<CondorMessage> alert, next_message, shown_message;
    int focus = CONDOR_NOBODY;  // whom the alert is about
    int duel_unit = CONDOR_NOBODY;
    bool no_menu_after_duel = false;
    int panel_timer = 0, panel_y = 96, panel_position = 0;
    CondorSlide slide = CondorSlide::None, last_slide = CondorSlide::None, slide_before_pause = CondorSlide::None;
    uint16_t blink = 0;
    int alarm_cycle = 0;

    // Null for nobody, and for a free slot.
    CondorUnit* unit(int slot) { return slot != CONDOR_NOBODY && units[slot].in_use ? &units[slot] : nullptr; }
    const CondorUnit* unit(int slot) const { return const_cast<CondorState*>(this)->unit(slot); }
    const CondorType& type_of(const CondorUnit& unit) const { return data->types[unit.type]; }
    bool is_over() const { return phase == CondorPhase::Lost || phase == CondorPhase::Won; }
};

extern CondorState condor;  // the module's
