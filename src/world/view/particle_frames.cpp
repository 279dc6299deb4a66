#include "world/view/particle_frames.h"

#include "world/kinds.h"

namespace {

using enum ParticleMode;
constexpr BlendMode HALF = BlendMode::Half, ADD = BlendMode::Add;

enum SheetRow : uint8_t { DUST, PUFF, SPRAY, PRINTS, RING, LEAVES, CLODS, BUBBLES, FOAM, SMOKE, FLAME, GLOW, SIGNS };

// `kinds` runs in a row that are alike. Their frames follow each other along a row of the sheet, and grow.
struct Run {
    int first_kind, kinds;
    int frames;
    uint8_t length;
    ParticleMode mode;
    BlendMode blend;
    int size, growth;
    SheetRow row;
    int column = 0;
    int column_step = 1;
};

// In the order of their frames.
// clang-format off
constexpr Run RUNS[] = {
    { 0, 2, 5,   1, Plain,        ADD,  32,  0, SPRAY},
    { 2, 1, 1, 127, FadeOut,      HALF,  8,  0, PRINTS, 0},
    { 3, 1, 1, 127, FadeOut,      HALF,  8,  0, PRINTS, 1},
    { 4, 1, 1, 127, FadeOut,      HALF, 14,  0, PRINTS, 2},
    { 5, 1, 3,   2, Plain,        ADD,  12,  2, PUFF},
    { 6, 1, 3,   2, Plain,        HALF, 10,  1, CLODS},
    { 7, 1, 1,  10, Grow,         ADD,  16,  0, RING},
    {19, 1, 5,   2, Jump,         HALF, 12,  0, CLODS},
    { 8, 1, 5,   2, Plain,        ADD,  12,  3, DUST},
    { 9, 1, 4,   3, Plain,        ADD,  20,  5, FOAM},
    {10, 1, 5,   2, Plain,        HALF, 20,  3, LEAVES},
    {11, 2, 3,   3, Plain,        ADD,  14,  6, RING},
    {13, 1, 4,   2, Plain,        ADD,  20,  4, SPRAY},
    {14, 1, 4,   2, Plain,        HALF, 32,  4, LEAVES},
    {15, 1, 3,   2, Plain,        ADD,  18,  4, SPRAY},
    {16, 1, 4,   2, Plain,        ADD,  14,  4, DUST},
    {17, 1, 4,   6, Plain,        ADD,  16,  3, BUBBLES},
    {18, 1, 4,   6, Plain,        ADD,  44, 12, FOAM},
    {20, 1, 6,   4, Plain,        HALF, 12,  1, SIGNS, 0, 0},
    {21, 1, 4,   6, Plain,        HALF, 14,  1, SIGNS, 1, 0},
    {22, 1, 1,  24, Plain,        HALF, 16,  0, SIGNS, 2},
    {23, 1, 3,   5, Fade,         ADD,  14,  2, SIGNS, 3, 0},
    {24, 4, 4,   3, Plain,        ADD,  24,  8, RING},
    {28, 8, 1,  30, FadeInAndOut, ADD,  40,  0, DUST, 1},
    {36, 9, 1,   1, Plain,        ADD,  18,  0, FLAME},
    {45, 4, 1,  12, Fade,         ADD,  30,  0, FOAM},
    {49, 1, 4,   4, Plain,        HALF, 16,  0, CLODS},
    {50, 1, 1,   4, FadeFast,     ADD,  12,  0, PUFF},
    {51, 1, 1,  10, FadeOut,      ADD,  12,  0, PUFF, 1},
    {52, 4, 1,   4, FadeFast,     ADD,  12,  0, PUFF},
    {56, 1, 3,  20, Plain,        HALF, 24, 10, SMOKE},
    {57, 1, 4,   8, Loop,         ADD,  11,  0, GLOW},
    {58, 1, 4,   3, Loop,         ADD,  32,  0, GLOW},
};
// clang-format on

constexpr IdSet FLAT_KINDS =
    ids(0, 1, 2, 3, 4, 7, 9, 11, 12, 18, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 35, 45, 46, 47, 48);

struct Tables {
    ParticleFrames frames;
    std::array<int, PARTICLE_KIND_COUNT> first_frames{};
};

constexpr Tables TABLES = [] {
    Tables tables;
    int next = 0;
    for (const Run& run : RUNS) {
        for (int kind = 0; kind < run.kinds; kind++) {
            tables.first_frames[run.first_kind + kind] = next;
            for (int frame = 0; frame < run.frames; frame++) {
                // Runs of one frame that are alike show different cells, so that they flicker.
                const int column = run.column + (run.frames == 1 ? kind % 3 : frame * run.column_step);
                tables.frames[next++] = {
                    frame == 0,      run.length, run.mode, run.blend, uint8_t(run.size + frame * run.growth),
                    uint8_t(column), run.row};
            }
        }
    }
    // The spray lingers at its end, and the smoke fades.
    for (int frame : {3, 4, 8, 9}) tables.frames[frame].length = 2;
    WmParticleFrame& last_smoke = tables.frames[tables.first_frames[PARTICLE_SMOKE] + 2];
    last_smoke.length = 40;
    last_smoke.mode = FadeFast;
    last_smoke.blend = ADD;
    return tables;
}();
static_assert(TABLES.first_frames[PARTICLE_FIRST_BURST] == 98 && TABLES.first_frames[PARTICLE_STEADY_GLOW] == 136);

}  // namespace

ParticleFrames wm_particle_frames() { return TABLES.frames; }

int wm_particle_first_frame(int kind) { return TABLES.first_frames[kind]; }

bool wm_particle_is_flat(int kind) { return FLAT_KINDS.has(kind); }
