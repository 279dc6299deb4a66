// Counters and times of one frame, and their display as text. Members are named after their labels in that display.
#pragma once

#include <functional>
#include <string>

#include "platform/clock.h"

struct TimedCount {
    int count = 0;
    Ticks time = 0;
};

struct FrameStats {
    bool enabled = true;

    int polygons = 0, vertices = 0, groups = 0;  // P, V, G
    int s2 = 0, s3 = 0;
    TimedCount m3, m43, m4, mr, ms;  // matrix operations
    TimedCount lv, tss, tsu;
    int pc = 0, pm = 0;
    int culled[4] = {};  // WC, BF, WC, HC

    Ticks c = 0, e = 0, rl = 0, p = 0;
    Ticks frame_time = 0;  // F
    Ticks a = 0, gdi = 0;

    // The software driver's
    Ticks vt = 0, ts = 0, td = 0, tc = 0;
    int pixels_drawn = 0;  // TP
    Ticks d = 0;
};

// Zeroes everything but `enabled`.
void frame_stats_reset(FrameStats& stats);

using StatsTextCallback = std::function<void(int x, int y, const std::string& text)>;
void frame_stats_draw(int x, int y, const StatsTextCallback& draw_text, const FrameStats& stats);
