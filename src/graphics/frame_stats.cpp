/*
 * Turns the counters and times of one frame into six rows of text and hands each to a callback
 * that draws it. One helper formats each row, and the small functions for totals and averages turn
 * ticks into doubles and guard against empty counts. Nothing is measured here: the caller fills
 * the FrameStats and resets it between frames.
 */
#include "graphics/frame_stats.h"

#include <algorithm>

#include "engine/log.h"

namespace {

constexpr int LINE_HEIGHT = 20;

double total(Ticks time) { return static_cast<double>(time); }
double average(Ticks time, int count) { return count > 0 ? total(time) / count : 0; }
double average(const TimedCount& timed) { return average(timed.time, timed.count); }
Ticks valid_a(const FrameStats& s) { return std::max<Ticks>(s.a, 0); }

std::string counts_line(const FrameStats& s) {
    return eng_format("G %d P %d V %d M3 %d %.0f M43 %d %.0f M4 %d %.0f MR %d %.0f MS %d %.0f S2 %d S3 %d     ",
                      s.groups, s.polygons, s.vertices, s.m3.count, average(s.m3), s.m43.count, average(s.m43),
                      s.m4.count, average(s.m4), s.mr.count, average(s.mr), s.ms.count, average(s.ms), s.s2, s.s3);
}

std::string times_line(const FrameStats& s) {
    // PA is the time E divided by the number of polygons, and 0 when there are none.
    return eng_format("C %.0f E %.0f RL %.0f PA %.0f P %.0f F %.0f A %.0f GDI %.0f     ", total(s.c), total(s.e),
                      total(s.rl), average(s.e, s.polygons), total(s.p), total(s.frame_time), total(valid_a(s)),
                      total(s.gdi));
}

std::string shares_line(const FrameStats& s) {
    // Has no guard against a zero frame time; frame_stats_draw leaves this row out in that case.
    auto of_frame = [&](Ticks time) { return total(time) / total(s.frame_time); };
    // The share of the frame without its GDI time. In a frame of 1000 with 200 of GDI, a time of
    // 400 is 0.40 of the frame and 0.50 of the rest.
    auto of_rest = [&](Ticks time) { return s.frame_time == s.gdi ? 0 : total(time) / total(s.frame_time - s.gdi); };
    return eng_format("C %.2f RL %.2f A %.2f GDI %.2f C %.2f RL %.2f A %.2f M3 %.2f M43 %.2f MR %.2f MS %.2f     ",
                      of_frame(s.c), of_frame(s.rl), of_frame(valid_a(s)), of_frame(s.gdi), of_rest(s.c), of_rest(s.rl),
                      of_rest(valid_a(s)), of_rest(s.m3.time), of_rest(s.m43.time), of_rest(s.mr.time),
                      of_rest(s.ms.time));
}

std::string lighting_line(const FrameStats& s) {
    return eng_format(
        "LV %d LVC %.0f LVA %.0f  TSS %03d SSA %.0f SST %.0f TSU %03d SUA %.0f SUT %.0f PC %03d PM %03d     ",
        s.lv.count, total(s.lv.time), average(s.lv), s.tss.count, average(s.tss), total(s.tss.time), s.tsu.count,
        average(s.tsu), total(s.tsu.time), s.pc, s.pm);
}

// At least 1, so that the percentages in software_line can divide by it when the software driver
// has recorded nothing.
double software_time(const FrameStats& s) { return total(std::max<Ticks>(s.vt + s.ts + s.td + s.tc, 1)); }

std::string culling_line(const FrameStats& s) {
    // TC is the sum of the four culling counts and DR what is left of the polygons: 100 polygons
    // with 10, 20, 5 and 5 culled give TC 40 and DR 60.
    int culled = s.culled[0] + s.culled[1] + s.culled[2] + s.culled[3];
    return eng_format("WC %d BF %d WC %d HC %d TC %d DR %d   SWT %.0f  D %.0f     ", s.culled[0], s.culled[1],
                      s.culled[2], s.culled[3], culled, s.polygons - culled, software_time(s), total(s.d));
}

std::string software_line(const FrameStats& s) {
    // Totals are shown in thousands of ticks, but the averages VA and AP in single ticks.
    auto thousands = [](Ticks time) { return total(time) * 0.001; };
    auto percent = [&](Ticks time) { return 100 * total(time) / software_time(s); };
    return eng_format("VT %.0f VA %.1f TS %.0f TD %.0f TC %.0f TP %d AP %.1f   TP %.1f SP %.1f DP %.1f CP %.1f   ",
                      thousands(s.vt), average(s.vt, s.vertices), thousands(s.ts), thousands(s.td), thousands(s.tc),
                      s.pixels_drawn, average(s.td, s.pixels_drawn), percent(s.vt), percent(s.ts), percent(s.td),
                      percent(s.tc));
}

}  // namespace

void frame_stats_reset(FrameStats& stats) { stats = {.enabled = stats.enabled}; }

void frame_stats_draw(int x, int y, const StatsTextCallback& draw_text, const FrameStats& stats) {
    if (!stats.enabled || !draw_text) return;
    draw_text(x, y, counts_line(stats));
    draw_text(x, y + LINE_HEIGHT, times_line(stats));
    // The row stays blank without a frame time, and the rows below keep their places.
    if (stats.frame_time > 0) draw_text(x, y + 2 * LINE_HEIGHT, shares_line(stats));
    draw_text(x, y + 3 * LINE_HEIGHT, lighting_line(stats));
    draw_text(x, y + 4 * LINE_HEIGHT, culling_line(stats));
    draw_text(x, y + 5 * LINE_HEIGHT, software_line(stats));
}
