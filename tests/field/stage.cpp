/*
 * Builds a small field out of global state and steps it without the real module. A start clears
 * the globals, lays the floor, fills a new saved game and only then hands the script block to the
 * interpreter, which reads all of them. After that each frame sets the buttons, runs the scripts,
 * steps the view and moves the people. The people's models are a separate object, since tests of
 * scripts alone do without them.
 */
#include "tests/field/stage.h"

#include <gtest/gtest.h>

#include "field/map_settings.h"
#include "field/people/scene.h"
#include "field/picture/camera.h"
#include "field/picture/streaks.h"
#include "field/script/fade.h"
#include "field/script/movies.h"
#include "field/script/script.h"
#include "field/script/script_block.h"
#include "field/script/scroll.h"
#include "field/service.h"
#include "field/walking/contact.h"
#include "field/walking/movement.h"
#include "sample/content/rooms/rooms.h"
#include "sample/formats/text.h"
#include "state/battle_words.h"
#include "state/field_words.h"
#include "state/played_game.h"
#include "state/save_record.h"
#include "tests/field/cast.h"
#include "tests/support/fresh_start.h"
#include "ui/dialogue.h"
#include "ui/message_window.h"

namespace {

// Shared by the start and StagePeople, so that the slots set to stand are the ones that get
// models.
constexpr int PEOPLE = 4;

// The variable exists only so that its initialiser registers the reset. Tests that never start a
// stage depend on it to find the globals empty.
const bool renewed = before_each_test([] {
    fld = {};
    fld_pads = {};
    fld_view = {};
    fld_file = {};
    fld_map_settings = {};
    fld_camera_record = {};
    fld_streaks = {};
    fld_streak_level = 0;
    fld_fade_colour = FADE_COLOUR_NONE;
    fld_fade_quad = {};
    fld_movie_loops = false;
    fld_current_map_id = 0;
});

void set_map() {
    fld_current_map_id = STAGE_MAP;
    fld_map_settings = {};
    fld_file = {};
    // The triangles keep their order, so an index that stage_put() finds in stage_floor() also
    // holds in the walkmesh.
    for (const sample::FloorTriangle& triangle : stage_floor()) {
        WalkTriangle& walk = fld_file.walkmesh.emplace_back();
        for (int k = 0; k < 3; k++) {
            walk.corners[k] = fld_point16({triangle.corners[k].x, triangle.corners[k].y, 0});
            walk.neighbours[k] = triangle.neighbours[k];
        }
    }
    // The range reaches far beyond the floor's 150, so the view can follow a person anywhere on it
    // without being stopped at an edge.
    fld_file.triggers = {.control_direction = -128, .left = -1000, .top = -1000, .right = 1000, .bottom = 1000};
    // The rotation is the identity, with 4096 as one. Distance and zoom are both 500, so a point
    // at height 0 is drawn at scale 500 / 500 = 1, and one 500 further away at half.
    fld_camera_record = {.rotation = {4096, 0, 0, 0, 4096, 0, 0, 0, 4096}, .translation = {0, 0, 500}, .zoom = 500};
}

void set_saved_game() {
    save_record = {.field_message_speed = 128};
    // Must follow the assignment above, which would wipe the variables it sets.
    fld_game_vars_reset();
    save_record.items.fill(INVENTORY_SLOT_EMPTY);
    save_record.orbs.fill(ORB_SLOT_EMPTY);
    for (CharacterRecord& character : save_record.characters) {
        character = {.accessory = NO_ACCESSORY, .hp = 100, .base_max_hp = 200, .mp = 10, .base_max_mp = 50};
        character.max_hp = character.base_max_hp;
        character.max_mp = character.base_max_mp;
        character.weapon_orbs.fill(ORB_SLOT_EMPTY);
        character.armour_orbs.fill(ORB_SLOT_EMPTY);
    }
    std::ranges::copy(sample::encode_text("Ren"), save_record.characters[0].name.begin());
    std::ranges::copy(sample::encode_glyphs("Wolframstein"), save_record.characters[4].name.begin());
}

}  // namespace

// Braces make the text encoder take the digits as raw bytes. An empty string gives an empty
// script.
sample::Script byte_code(const std::string& hexadecimal) { return {{sample::encode_glyphs("{" + hexadecimal + "}")}}; }

const std::vector<sample::FloorTriangle>& stage_floor() {
    static const auto floor = sample::floor_of(-150, 150, {"...", ".S.", "..."});
    return floor;
}

void stage_start_block(const sample::Bytes& block) {
    fld = {};
    fld_view = {};
    played_game = {};
    fld_pads = {};
    btl_party_rates = {};
    MessageWindows = {};
    set_map();
    set_saved_game();
    for (int slot = 0; slot < PEOPLE; slot++) fent_model_anim_set(slot, ANIMATION_STAND);

    stage_sounds.clear();
    // Listens before the scripts start, so sounds from their start parts are recorded too.
    snd_command_listen([](const SoundRequest& request) { stage_sounds.push_back(request); });
    stage_block = sample::Bytes(block);  // of just this size, for the sanitizer
    // Set after the buffer has been replaced, since a view of the old one would point to freed
    // memory.
    fld_script_block = stage_block;
    fld_script_start();
}

// Positions count 4096 to a unit. The triangle is set along with the position, as walking relies
// on the two agreeing; it depends on x and y alone, so z only lifts the model.
void stage_put(FieldModel& model, int x, int y, int z) {
    model.position = {x * 4096, y * 4096, z * 4096};
    model.triangle = sample::triangle_at(stage_floor(), x, y);
}

void stage_buttons(uint32_t held) {
    // The old state is read before it is overwritten. If 3 was held and now 6 is, the newly
    // pressed buttons are 4 and the released ones 1.
    for (PadWords& pad : fld_pads) pad = {held, pad.current, held & ~pad.current, pad.current & ~held};
}

// Lines and talk are checked against the places just reached. As the scripts have already run in
// this frame, they can answer only in the next.
void stage_move_people() {
    fent_update_all(fld_pads[0].current);
    fent_lines_frame_check();
    fent_talk_check();
}

void stage_frame(uint32_t held) {
    stage_buttons(held);
    fld_script_frame();
    for (MessageWindow& window : MessageWindows) {
        if (window.state != MESSAGE_IDLE) win_msg_lay_out(window);
    }
    // Comes before the people move, so the view shows them where the last frame left them.
    fld_view_step();
    stage_move_people();
}

StagePeople::StagePeople() : cast_(std::make_unique<FieldCast>()) {
    EXPECT_TRUE(cast_->load(PEOPLE));
    for (FieldModelRender& model : fent_models) {
        size_t frames = 0;
        for (FieldModelRender::Motion& motion : model.animations) {
            // The sum runs on from motion to motion, which gives the lengths 10, 20 and 30.
            motion.animation->frames.resize(frames += 10);
            motion.speed_factor = 3;
        }
    }
}

// Defined here because the header only declares FieldCast, and the unique_ptr needs the whole type
// to delete it.
StagePeople::~StagePeople() = default;
