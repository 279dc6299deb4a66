// The display during the race: the rank board, the minimap, and the rider's sign and gauge.
#include "minigames/zandrel/view/screens.h"

namespace {

constexpr float BOARD_DEPTH = 0.222f;
constexpr uint32_t HALF_CLEAR = 0x80000000;

// How a bird is told apart: the colour of its dot on the minimap, and the palette row of its label.
struct Colours {
    uint32_t marker;
    int label_row;
};
constexpr Colours OF_RUNNER[ZAN_RUNNERS] = {{0x00FF00, 0}, {0x00FFFF, 3}, {0xFF8080, 8},
                                            {0xFF0000, 5}, {0x0000FF, 6}, {0xFFFFFF, 7}};
constexpr Colours OF_KIND[ZAN_KINDS] = {{0xFFFF00, 1}, {0x00FF00, 2}, {0x0000FF, 3},
                                        {0x808080, 4}, {0xFFFF3C, 1}, {0x000000, 0}};
constexpr Colours OF_MIRROR = {0x808080, 4};

Colours colours_of(int runner, const ZanState& race) {
    return race.is_ridden(runner) ? OF_KIND[race.entry.kind] : race.is_mirror(runner) ? OF_MIRROR : OF_RUNNER[runner];
}

// A rider has the board at the top, out of his way.
WinPoint icon_place(int position, bool riding) {
    constexpr int STEPS_DOWN[ZAN_RUNNERS] = {18, 26, 34, 34, 34, 34};
    return riding ? WinPoint(40 * position + 16, STEPS_DOWN[position])
                  : WinPoint(50 * position + 24, STEPS_DOWN[position] + 140);
}

TexRect icon_cell(int runner) {
    if (zan_large_pictures()) return zan_cell(0.1875f * float(runner % 3), 0.375f * float(runner / 3), 0.1875f, 0.375f);
    return zan_cell(float(24 * runner) / 256, 0, 24.0f / 256, 0.97f);
}

TexRect label_cell(int label) {
    if (zan_large_pictures()) return zan_cell(0.25f * float(label % 4), 0.5f * float(label / 4), 63.0f / 256, 0.5f);
    return zan_cell(0.125f * float(label), 0, 31.0f / 256, 1);
}

void draw_board(const ZanState& race, const ZanScreen& screen) {
    for (int position = 0; position < ZAN_RUNNERS; position++) {
        const auto [runner, label] = race.board[position];
        const WinPoint icon = icon_place(position, race.entry.player_rides);
        zan_sprite_draw({ZAN_BOARD_ICONS, {icon, {24, 24}}, BOARD_DEPTH, icon_cell(runner)}, screen);
        zan_sprite_draw({ZAN_BOARD_LABELS,
                         {icon + WinPoint(-8, 22), {31, 32}},
                         BOARD_DEPTH,
                         label_cell(label),
                         colours_of(runner, race).label_row},
                        screen);
    }
}

void draw_badges(const ZanState& race, const ZanScreen& screen) {
    constexpr WinPoint RIDING[] = {{15, 26}, {53, 34}}, WATCHING[] = {{23, 166}, {71, 174}};
    for (int place = 0; place < 2; place++) {
        const WinRect area = {(race.entry.player_rides ? RIDING : WATCHING)[place], {24, 24}};
        // A little nearer than the icon that it lies on.
        zan_sprite_draw({ZanSlot(ZAN_FIRST_BADGE + place),
                         area,
                         BOARD_DEPTH - 0.001f,
                         {0, 0, 0.75f, 0.75f},
                         !(race.phase_frames & 8)},
                        screen);
    }
}

void draw_minimap(const ZanState& race, const ZanScreen& screen) {
    zan_sprite_draw({ZAN_MINIMAP, {252, 24, 64, 32}, 0.444f, {0, 0, 0.98f, 0.97f}}, screen);
    for (int number = 0; number < ZAN_RUNNERS; number++) {
        const ZanRunner& runner = race.runners[number];
        if (runner.finished()) continue;
        const bool selected = number == race.selected_runner;
        const uint32_t full = colours_of(number, race).marker;
        const uint32_t colour = selected && (race.phase_frames & 8) ? full : full >> 1 & 0x7F7F7F;
        zan_quad_flat(ZAN_FLAT_BLENDED, {runner.position.x / 650 + 282, runner.position.z / 610 + 40, 3, 3},
                      HALF_CLEAR | colour, selected ? 0.22f : 0.23f, screen);
    }
}

void draw_riders_signs(const ZanState& race, const ZanScreen& screen) {
    constexpr int BAR_BOTTOM = 209, BAR_LENGTH = 68;
    const ZanRunner& bird = race.runners[ZAN_PLAYERS_BIRD];
    zan_sprite_draw(
        {bird.automatic ? ZAN_AUTOMATIC_SIGN : ZAN_MANUAL_SIGN, {248, 170, 64, 56}, BOARD_DEPTH, {0, 0, 0.98f, 0.88f}},
        screen);
    const bool lit = bird.dash != 0 && (race.phase_frames & 4);
    zan_sprite_draw({lit ? ZAN_GAUGE_LIT : ZAN_GAUGE, {20, 120, 16, 96}, 0.002f, {0, 0, 0.94f, 0.75f}}, screen);

    const int most = bird.abilities.max_stamina;
    const int height = most > 0 ? std::max(bird.stamina * BAR_LENGTH / most + 1, 0) : 0;
    zan_quad_flat(ZAN_FLAT, {25, BAR_BOTTOM - height, 5, height}, 0xFF1414, 0.001f, screen);
}

}  // namespace

void zan_draw_hud(const ZanState& race, const ZanScreen& screen) {
    if (const std::optional<uint32_t> tint = race.course.at(race.runners[race.selected_runner].point).tint)
        zan_quad_flat(ZAN_FLAT_BLENDED, {0, 0, ZAN_WIDTH, ZAN_HEIGHT}, HALF_CLEAR | (*tint & 0xFFFFFF), 0.001f, screen);
    if (race.race_started()) draw_board(race, screen);
    if (race.second_decided) draw_badges(race, screen);
    draw_minimap(race, screen);
    if (race.entry.player_rides) draw_riders_signs(race, screen);
}
