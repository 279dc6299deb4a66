// Sparks stream into a point over the first target, embers crackle round it, and it explodes. The spell does that in
// rings of fire on a red stage; the enemy's skill darkens all that stands there, and blasts in black against white.
#include "arena/action.h"
#include "arena/screen.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/kit/scales.h"

enum { SPARK, BLAST, GROUND, OUTER_RING, INNER_RING };
EffectFiles converging_blast_files("MAGIC/SUNBURST",
                                   {sprites("SPARK.TIM", "SPARK.SPT"), sprites("BLAST.TIM", "BLAST.SPT"),
                                    sprites("GROUND.TIM", "GROUND.SPT"), glow_model("RING_1.RSD", 75),
                                    glow_model("RING_2.RSD")});
// This set has the first three entries but no rings, and its GROUND is a picture where the other
// set has sprites. So the rings must not be asked for when `dark` is set, and draw_in_darkness()
// takes a texture for the ground.
EffectFiles dark_blast_files("BLUE/NIGHT", {dark_sprites("SPARK.TIM", "SPARK.SPT"),
                                            dark_sprites("BLAST.TIM", "BLAST.SPT"), dark_packet_picture("GROUND.TIM")});

namespace {

// About x and y. The first eighteen also serve the sparks that come in.
constexpr std::pair<int, int> DIRECTIONS[] = {
    {0, 0},       {-800, 1500}, {-420, 3000}, {200, 500},  {-550, 1000}, {310, 1900},  {540, 4000},  {-190, 3300},
    {-650, 3100}, {40, 1300},   {-140, 440},  {230, 2100}, {-240, 2810}, {350, 600},   {-430, 100},  {630, 2300},
    {-210, 2700}, {-720, 230},  {190, 2000},  {450, 1200}, {-310, 3800}, {620, 800},   {-390, 2500}, {230, 150},
    {-260, 300},  {520, 1100},  {-610, 3130}, {390, 2600}, {-730, 900},  {510, 1450},  {-490, 1650}, {360, 2400},
    {40, 1650},   {125, 390},   {-225, 3250}, {325, 2150}, {-455, 880},  {-825, 2950}, {15, 1300},   {300, 20},
    {-515, 1950}, {-325, 2360}, {85, 3950},   {-675, 550}};
constexpr int GATHERING_SOUND = 372;
// DIRECTIONS has 44 entries because the 11 outgoing frames, 46 to 56, use four each: the last
// index is 4 * 10 + 3 = 43. A longer span would read past the end.
constexpr int INCOMING = 18, EXPLODES = 44, FIRST_OUTGOING = 46, LAST_OUTGOING = 56;

Xyz far_out(std::pair<int, int> way) { return eff_turned({5200, 0, 0}, {way.first, way.second, 0}, Order::Xyz); }

struct Blast {
    EffectFiles& files;
    int row;
    bool dark;
    int size = eff_capped_size(row, 512, 1900);
    // The blast is centred as high above the floor as its size. Defaults are filled in the order
    // of declaration, so `size` must stay before `heart`, and `heart` before `ground`.
    Xyz heart = eff_hit_point(row).with_y(-size), ground = heart.on_floor();

    // Of what measures `radius` and is to be twice the blast's size after 16 frames.
    int scale_at(int frame, int radius) const {
        return eff_grown_scale(0, eff_scale_for(2 * size, radius) / 16, frame);
    }

    // Covers an eighth of the way per frame for 8 frames, so the spark ends as it reaches the
    // heart. It shrinks by 512 a frame meanwhile.
    void draw_in(Xyz from) const {
        eff_task_add(Puff{.look = files.sprite(SPARK),
                          .at = heart + from,
                          .velocity = -from / 8,
                          .life = 8,
                          .scale = growing(8192, -512),
                          .push = -size / 4});
    }

    void crackle() const {
        // One picture per frame, so the table's length is also the lifetime. The place is picked
        // once, in the capture, and does not jump about.
        static constexpr int PICTURES[] = {7, 5, 3, 1, 0, 0, 1, 2, 3, 4, 6};
        eff_show(std::size(PICTURES), [look = files.sprite(SPARK), at = heart + rand_in_box(1300)](Frame frame) {
            eff_draw_sprite({look, PICTURES[frame]}, eff_point_matrix(at, 6144));
        });
    }

    // The first picture stays up to frame 5; then they go on by one a frame to number 15 at frame
    // 20, which stays.
    void draw_blast(int frame, int brightness) const {
        eff_draw_sprite({files.sprite(BLAST), std::clamp(frame - 5, 0, 15), brightness},
                        eff_point_matrix(heart, scale_at(frame, 576), -size / 4));
    }

    void draw_in_fire(int frame) const {
        const auto ring = [&](int entry, Xyz at, int radius, int angle, int dims_from) {
            eff_draw_model({files.model(entry), Brightness{dimming(dims_from, 8)(frame)}},
                           {at, {0, angle, 0}, scale_at(frame, radius)});
        };
        ring(INNER_RING, ground, 1475, -64 * frame, 18);
        // What follows has dimmed to nothing by 16 + 8 = 24. The ring above lasts until 18 + 8 =
        // 26, which is how long gather_and_explode() shows the fire.
        if (frame >= 24) return;
        ring(INNER_RING, ground, 1075, -128 * frame, 16);
        ring(OUTER_RING, heart, 1125, -128 * frame, 16);
        ring(OUTER_RING, heart, 1200, 512 - 64 * frame, 16);
        eff_draw_sprite({files.sprite(GROUND), 0, dimming(16, 8)(frame)},
                        {.at = ground, .scale = scale_at(frame, 432), .facing = Facing::Floor});
        draw_blast(frame, dimming(16, 8)(frame));
    }

    void draw_in_darkness(int frame) const {
        // Dark at 22 + 8 = 30, the length of this showing in gather_and_explode().
        const int brightness = dimming(22, 8)(frame);
        Pen({.at = ground, .scale = scale_at(frame, 432), .facing = Facing::Floor},
            {.texture = files.texture(GROUND), .alpha = brightness})
            .rectangle(-288, -288, 576, 576, brightness, {0, 128, 128, 127});
        draw_blast(frame, brightness);
    }
};

struct OutgoingSpark {
    SpriteLook look;
    Xyz from, velocity;
    int scale = rand_from(1024, 7168);

    bool run(int age) const {
        // Starts with picture 7 and reaches 0 at age 14, when the brightness is 0 too. Living on
        // to age 16 would make the picture number negative.
        eff_draw_sprite({look, 7 - age / 2, dimming(8, 6)(age)}, eff_point_matrix(from + velocity * age, scale));
        return age < 14;
    }
};

void gather_and_explode(const Blast& blast) {
    // Capturing by value copies the Blast behind the reference, so the caller's own may go at
    // once.
    eff_timeline(LAST_OUTGOING + 1, [=, sparks = Swarm<OutgoingSpark>()](Frame frame) {
        const auto throw_out = [&](std::pair<int, int> way) {
            sparks.add({blast.files.sprite(SPARK), blast.heart, far_out(way) / 21});
        };
        if (frame < INCOMING) blast.draw_in(far_out(DIRECTIONS[frame]));
        for (int n = 0; frame.during(25, 36) && n < 2; n++) blast.crackle();
        if (frame.at(EXPLODES) && blast.dark) eff_show(30, [=](Frame age) { blast.draw_in_darkness(age); });
        if (frame.at(EXPLODES) && !blast.dark) eff_show(26, [=](Frame age) { blast.draw_in_fire(age); });
        for (int n = 0; frame >= FIRST_OUTGOING && n < 4; n++) {
            throw_out(DIRECTIONS[4 * (frame - FIRST_OUTGOING) + n]);
            // The dark blast throws twice as many, with a random spark for each one from the
            // table.
            if (blast.dark) throw_out({rand_angle(), rand_angle()});
        }
        if (frame.at(24)) eff_sound_play(373, blast.heart);
        if (frame.at(45)) eff_sound_play(374, blast.heart);
    });
}

// In place of the stage, behind everything.
void whiten_background(int frames) {
    const Ramp grey = {{0, 0}, {10, 255}, {frames - 6, 255}, {frames, 0}};
    eff_timeline(frames, [=, held = Held()](Frame frame) {
        held.hide_stage(STAGE_HIDE_SCENERY);
        Pen::on_screen({Blend::Opaque}, {.depth = 0.9999f}).rectangle(0, 0, BTL_VIEW_WIDTH, 180, grey(frame));
    });
}

}  // namespace

void eff_magic50_start(const Cast& cast) {
    const int row = cast.first_target();
    if (row == NO_ACTOR) return;
    // The tint is gone at 70, when the fire that began at 44 has had its 26 frames.
    eff_stage_tint({{32, 0, 0}, {{0, 0}, {10, 3584}, {64, 3584}, {70, 0}}});
    gather_and_explode({.files = converging_blast_files, .row = row, .dark = false});
    eff_after(58, [=] { eff_hit_post(row); });
    eff_sound_play(GATHERING_SOUND, eff_sound_pan_targets(cast.targets));
}

void eff_eskill22_start(const Cast& cast) {
    constexpr int BEGINS = 8, FRAMES = 94;
    constexpr Ramp SHADE = {{0, 0}, {7, 3584}, {84, 3584}, {85, 4096}, {93, 0}};
    const int row = cast.first_target();
    if (row == NO_ACTOR) return;
    eff_stage_tint({.level = {{0, 0}, {BEGINS, 4096}, {85, 4096}, {93, 0}}});
    eff_timeline(FRAMES, [=, held = Held()](Frame frame) {
        for (int other : RowsOf{ALL_ROWS}) held.darken(other, SHADE(frame));
        // The blast is measured now and not at the start, when SHADE has already darkened the
        // actors. The white background begun here lasts 77 frames, to 85, where SHADE peaks and
        // the stage tint starts to lift.
        if (frame.at(BEGINS)) {
            const Blast blast = {.files = dark_blast_files, .row = row, .dark = true};
            gather_and_explode(blast);
            eff_sound_play(GATHERING_SOUND, blast.heart);
            whiten_background(77);
        }
        // A plain hit, since the target's look must stay dark for now.
        if (frame.at(BEGINS + 65))
            eff_event_post({row_in(btl_reflect_mask, row) ? EFF_EVENT_REFLECT : EFF_EVENT_HIT_PLAIN, row});
    });
}
