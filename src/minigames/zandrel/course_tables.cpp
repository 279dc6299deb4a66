#include "minigames/zandrel/course_tables.h"

#include "sound/sound.h"

namespace {

// With + 0..3 for the channel. One command of the tables is none that the sound knows.
constexpr uint16_t GLIDE = SOUND_CHANNEL_VOLUME_TRANS, PLAY = SOUND_EFFECT_CHANNEL;
constexpr uint16_t MUSIC = SOUND_MUSIC_VOLUME_TRANS, IGNORED = 228;
constexpr bool LOOPS = true, ONCE = false;

constexpr ZanCameraRecord orbit(int height, int y_divisor, int divisor) {
    return {.mode = ZanCameraMode::Orbit, .height = height, .divisors = {divisor, y_divisor, divisor}};
}
constexpr ZanCameraRecord LOW_ORBIT = orbit(300, 60, 5), WIDE_ORBIT = orbit(480, 30, 4), HIGH_ORBIT = orbit(700, 40, 5);

// From some 40 points ahead of the runner it looks back at him. The eye trails its point by 9 and looks half-way to the
// runner, so from much nearer it would see only the ground. A start behind the runner follows him.
constexpr ZanCameraRecord chase(int start_point, int height) {
    return {.mode = ZanCameraMode::Chase, .height = height, .start_point = start_point, .half_speeds = 2};
}

// This one keeps whatever pace the camera had, so it only suits the stretch after a chase.
constexpr ZanCameraRecord FOLLOW = {};

}  // namespace

// The last two are meant for the finish, from 62 points before it and from 22.
const std::array<ZanCameraRecord, 19> ZAN_CAMERAS = {{
    LOW_ORBIT,
    chase(-7, 260),
    FOLLOW,
    WIDE_ORBIT,
    chase(40, 260),
    HIGH_ORBIT,
    chase(-7, 420),
    FOLLOW,
    LOW_ORBIT,
    chase(42, 320),
    WIDE_ORBIT,
    chase(-7, 180),
    FOLLOW,
    HIGH_ORBIT,
    chase(44, 300),
    LOW_ORBIT,
    chase(40, 260),
    {.mode = ZanCameraMode::FixedEye, .eye = {41, 309, 470}},
    {.mode = ZanCameraMode::FixedEye,
     .eye = {44, 216, 410},
     .watches_runner = false,
     .look = {18, 116, 190},
     .first_point = -100,
     .last_point = 61},
}};

const ZanCourseTables ZAN_LONG_COURSE = {
    .file = {.offset = 0, .points = 1181, .draw_entries = 15416, .triangles = 11849, .quads = 4713, .sprites = 255},
    .sprint_point = 990,
    .effects = {38, 197, 151, 396, 37, 144, 563, 561, 464},
    .sound_events = {{GLIDE, 8, 1},        {GLIDE + 1, 8, 1},   {GLIDE + 2, 8, 1},   {GLIDE + 3, 8, 1},
                     {PLAY, 64, 38},       {PLAY + 1, 64, 197}, {PLAY, 90, 151},     {PLAY, 396, 396},
                     {GLIDE, 120, 0},      {IGNORED, 127},      {PLAY + 1, 64, 37},  {PLAY + 2, 40, 144},
                     {PLAY + 3, 104, 144}, {IGNORED, 64, 144},  {GLIDE, 1, 127},     {MUSIC, 120, 80},
                     {GLIDE, 120, 127},    {GLIDE, 120, 40},    {PLAY + 1, 64, 563}, {PLAY + 1, 64, 561},
                     {PLAY, 100, 464}},
    .objects = {{
        {{6745, 1750, 5320}, LOOPS, 1, 135, 17},
        {{-3369, 10, -8209}, LOOPS, 1, 0, 16},
        {{-3050, 3020, 5380}, ONCE, 0, 126, 18},
        {{10276, 1581, -2870}, LOOPS, 1, 128, 19},
        {{5614, 1670, 12250}, LOOPS, 1, 0, 20},
        {{-8640, 0, -6484}, ONCE, 0, 0, 21},
        {{3074, 2201, 6336}, LOOPS, 0, 0, 22},
        {{3074, 2201, 6336}, LOOPS, 0, 0, 23},
        {{-6907, 12, -8769}, ONCE, 0, 0, 24},
        {{-5245, 16, -8772}, ONCE, 0, 0, 25},
        {{-3459, 10, -8772}, LOOPS, 1, 0, 26},
        {{-3459, 10, -8772}, LOOPS, 1, 0, 27},
        {{-9292, 2664, -9378}, LOOPS, 1, 0, 28},
        {{-10999, 897, -1482}, ONCE, 0, 0, 29},
        {{-10999, 897, -1482}, ONCE, 0, 180, 30},
    }},
};

const ZanCourseTables ZAN_SHORT_COURSE = {
    .file = {.offset = 647288, .points = 945, .draw_entries = 12170, .triangles = 10146, .quads = 4157, .sprites = 90},
    .sprint_point = 800,
    .effects = {38, 197, 191, 381, 151, 7, 410},
    .sound_events = {{GLIDE, 8, 1},
                     {GLIDE + 1, 8, 1},
                     {GLIDE + 2, 8, 1},
                     {GLIDE + 3, 8, 1},
                     {PLAY, 64, 38},
                     {PLAY + 1, 32, 197},
                     {PLAY, 64, 191},
                     {GLIDE, 1, 127},
                     {MUSIC, 120, 100},
                     {PLAY + 1, 50, 381},
                     {GLIDE + 1, 16, 127},
                     {PLAY + 1, 90, 151},
                     {PLAY, 60, 7},
                     {GLIDE + 1, 120, 0},
                     {IGNORED, 127},
                     {IGNORED, 64},
                     {GLIDE + 1, 60, 127},
                     {PLAY + 1, 64, 410}},
    .objects = {{
        {{2422, 281, -691}, LOOPS, 1, 0, 16},
        {{-5193, 3322, 8641}, ONCE, 0, 0, 17},
        {{-5181, 3170, 8722}, LOOPS, 1, 0, 18},
        {{-6677, 2852, -128}, ONCE, 0, 0, 19},
        {{-6651, 2720, -193}, LOOPS, 1, 0, 20},
        {{-6984, 616, -7235}, LOOPS, 1, 0, 21},
        {{-7242, 330, -8769}, LOOPS, 1, 0, 22},
        {{-8861, 84, -6792}, LOOPS, 1, 0, 23},
        {{-2612, 2283, 151}, LOOPS, 1, 0, 24},
        {{-2898, 1922, 1113}, LOOPS, 1, 0, 25},
        {{-2514, 3342, -813}, LOOPS, 1, 0, 26},
        {{-2070, 1333, 1968}, LOOPS, 1, 0, 27},
        {{-4539, 1782, 29}, LOOPS, 1, 0, 28},
        {{-2541, 2230, -2086}, LOOPS, 1, 0, 29},
        {{-638, 2769, 284}, LOOPS, 1, 0, 30},
    }},
};
