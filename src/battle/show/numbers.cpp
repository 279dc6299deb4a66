#include "battle/show/numbers.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/scene.h"
#include "arena/screen.h"
#include "arena/stage_motion.h"
#include "arena/tasks.h"
#include "battle/menu/menu.h"
#include "battle/show/show.h"
#include "model/packet.h"
#include "model/projection.h"

namespace {

constexpr WinRect MISS = {128, 136, 24, 11}, DEATH = {32, 224, 32, 10}, MP_MARK = {128, 147, 15, 5};
constexpr WinRect RECOVERY_START = {32, 234, 32, 10}, RECOVERY_END = {32, 244, 18, 10};
constexpr WinRect FIRST_DIGIT = {152, 136, 8, 11};
constexpr WinRect POINTER = {0, 208, 48, 16};
constexpr int DIGIT_PITCH = 9, MOST_DIGITS = 4;
constexpr float DEPTH = 0.1f;

constexpr int BOUNCE[] = {0, 2, 4, 6, 7, 8, 8, 7, 6, 4, 2};
constexpr WinPoint MARGIN = {24, 16};  // that a number keeps from the view's edges

// `place` is in the device's pixels. At 640x480 the sheet is four pages, of which the first holds none of these.
void eff_window_sprite_draw(WinPoint place, WinRect texels, Ink ink) {
    if (!gpu_enabled()) return;
    const int scale = btl_pixel_scale;
    const int u = texels.x * scale, v = texels.y * scale;
    const float width = float(texels.width * scale), height = float(texels.height * scale);
    const int page = v < MENU_PAGE_SIZE ? SCENE_SHEET_B : u < MENU_PAGE_SIZE ? SCENE_SHEET_C : SCENE_SHEET_D;
    SfxBatch* batch = eff_battle_scene->window_batches[page].get();
    const FloatRect source = {float(u % MENU_PAGE_SIZE), float(v % MENU_PAGE_SIZE), width, height};
    d3d_sfx_batch_add_rect({.area = {float(place.x), float(place.y), width, height},
                            .uv = d3d_sfx_batch_texels(source, batch),
                            .colour = COLOUR_WHITE,
                            .z = DEPTH,
                            .palette_row = ink},
                           batch);
}

struct DamageNumber {
    int row = 0;
    std::vector<NumberSprite> sprites;
    Ink ink = INK_WHITE;
    BattleObject object = {.parent = &btl_stage_objects[0].matrix};
    int frames_seen = 0;

    bool run(int frame) {
        if (frame == std::ssize(BOUNCE)) return false;
        if (frame == 0) object.position = eff_actor_part_position(row, btl_actor_special_part(row, SPECIAL_ANCHOR));
        btl_draw_matrix_set(object);
        PsxPoint point = OFF_SCREEN;
        psx_rot_trans_pers({}, point);
        if (point != OFF_SCREEN) draw(point.x, point.y - 2 * BOUNCE[frames_seen++]);
        return true;
    }

    void draw(int x, int y) const {
        const int scale = btl_pixel_scale;
        x = std::clamp(x, btl_screen.x + MARGIN.x * scale, btl_screen.right - MARGIN.x * scale);
        y = std::clamp(y, btl_screen.y + MARGIN.y * scale, btl_screen.bottom - MARGIN.y * scale);
        for (const auto& [offset, texels] : sprites)
            eff_window_sprite_draw({x + offset.x * scale, y + offset.y * scale}, texels, ink);
    }
};

}  // namespace

std::vector<NumberSprite> eff_damage_number_sprites(int value, uint16_t flags) {
    if (value == NUMBER_MISS) return {{{-12, 0}, MISS}};
    if (value == NUMBER_DEATH) return {{{-16, 0}, DEATH}};
    if (value == NUMBER_FULL_RECOVERY) return {{{-24, 0}, RECOVERY_START}, {{8, 0}, RECOVERY_END}};
    if (value < 0) return {};

    // Of a longer number only the last four digits are shown, with their zeros: 10234 is no mere 234.
    int rest = value;
    const int digits = std::min(int(std::to_string(value).size()), MOST_DIGITS);
    const int right_edge = digits * FIRST_DIGIT.width / 2;
    std::vector<NumberSprite> sprites;
    if (flags & DAMAGE_TO_MP) sprites.push_back({{right_edge + 1, 6}, MP_MARK});
    for (int place = 0; place < digits; place++, rest /= 10)
        sprites.push_back({{right_edge - FIRST_DIGIT.width - DIGIT_PITCH * place, 0},
                           win_rect_move(FIRST_DIGIT, {rest % 10 * FIRST_DIGIT.width, 0})});
    return sprites;
}

void eff_damage_number_start(int row, int value, uint16_t flags) {
    eff_task_add_essential(DamageNumber{.row = row,
                                        .sprites = eff_damage_number_sprites(value, flags),
                                        .ink = flags & DAMAGE_RESTORES ? INK_GREEN : INK_WHITE},
                           eff_second_pool);
}

void eff_actor_cursor_draw(int row) {
    const ScriptWords& scripts = btl_show.scripts;
    if (btl_show.stage != ShowStage::Running || btl_effect_sequence) return;
    if (scripts.menu_suppressed || scripts.cursor_hidden) return;
    const PsxPoint point = btl_actor(row).screen_position;
    if (point != OFF_SCREEN) eff_window_sprite_draw({point.x + 3, point.y - 14}, POINTER, INK_WHITE);
}
