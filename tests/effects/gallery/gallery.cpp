#include "tests/effects/gallery/gallery.h"

#include "arena/action.h"
#include "arena/scene.h"
#include "effects/programs.h"
#include "engine/lgp.h"
#include "sound/channels.h"
#include "sound/direct_effects.h"
#include "sound/effect_bank.h"
#include "sound/library.h"
#include "tests/effects/gallery/sheet.h"
#include "tests/effects/gallery/studio.h"
#include "tests/support/log.h"

namespace {

constexpr int SHEET_FRAMES = 12, SIDE_FRAMES = 4;
constexpr int ODD_SIZES[ENEMY_SLOT_COUNT] = {100, 1800, 450, 1200, 250, 800};

std::string text_of(const std::vector<int>& frames) {
    std::string text;
    for (int frame : frames) text += (text.empty() ? "" : ", ") + std::to_string(frame);
    return "{" + text + "}";
}

std::string text_of(const std::vector<Heard>& sounds) {
    std::string text;
    for (const Heard& heard : sounds)
        text += (text.empty() ? "" : ", ") + text_of(std::vector{heard.frame, heard.sound});
    return "{" + text + "}";
}

template <class Value>
std::vector<Value> sorted(std::vector<Value> values) {
    std::ranges::sort(values);
    return values;
}

// On a channel, streamed, or by itself. Another may have taken its place.
bool is_played(int sound) {
    if (snd_effect_is_long(sound) && snd_stream_is_open(snd_effect_stream)) return true;
    if (std::ranges::count(snd_direct_slots, sound) || snd_ds_is_playing(snd_effect_buffer(sound))) return true;
    for (int number = 1; number <= SOUND_CHANNELS; number++)
        if (const SoundChannel* channel = snd_channel(number); channel && channel->effect == sound && channel->buffer)
            return true;
    return false;
}

std::string program_name(const GalleryRow& row) { return row.name.substr(0, row.name.find('.')); }

std::vector<int> spread(int count, int runs) {
    std::vector<int> frames;
    for (int n = 0; n < count; n++) frames.push_back((2 * n + 1) * std::max(runs, count) / (2 * count));
    return frames;
}

bool is_queued(const RenderListEntry& entry) {
    const SfxBatch* batch = entry.batch.get();
    const Drawable* drawable = batch ? batch->drawable.get() : entry.model ? entry.model->drawable.get() : nullptr;
    if (drawable && gfx_instance_list_current(drawable->instances)) return true;
    return batch && batch->reserved > 0 && batch->frame_stamp == batch->frame_source->frame;
}

class Examination {
public:
    explicit Examination(const GalleryRow& row) : row_(row), studio_(gallery_setup(row)) {
        const auto found = std::ranges::find(eff_programs(), program_name(row), &EffectProgram::name);
        if (found != eff_programs().end() && !row.start) program_ = &*found;
        if (files()) files()->loss_reported = false;
        studio_.on_queued = [this] {
            note_queued_entries();
            check_this_frames_sounds();
        };
    }

    std::vector<std::string> faults() {
        if (!program_ && !row_.start) return {"no program has this name"};
        if (program_ && program_->actions.empty()) return {};
        GalleryAction action = row_.action;
        if (program_ && action.kind == COMMAND_NOTHING)
            action = {program_->actions[0].kind, program_->actions[0].ids[0]};
        examine(action);
        return faults_;
    }

private:
    enum Reach { ONE, THREE, ALL };

    EffectFiles* files() const { return program_ ? program_->files : nullptr; }

    void expect(bool holds, const std::string& what_is_wrong) {
        if (!holds) faults_.push_back(doing_ + ": " + what_is_wrong);
    }

    void expect_same(const auto& is, const auto& should, const std::string& what) {
        expect(is == should, what + " " + text_of(is) + ", not " + text_of(should));
    }

    void note_queued_entries() {
        for (size_t entry = 0; files() && files()->list && entry < files()->entries.size(); entry++)
            if (is_queued(files()->list->entries[entry])) drawn_.insert(entry);
    }

    void check_this_frames_sounds() {
        for (const Heard& heard : studio_.outcome.sounds)
            if (snd_running() && heard.frame == studio_.now && snd_effect_info(heard.sound).size > 0)
                expect(is_played(heard.sound), "sound " + text_of({heard}) + " is lost to another of its frame");
    }

    Shot shot(GalleryAction action, Reach reach, bool from_other_side = false) const {
        const bool by_foe = (action.kind == COMMAND_ENEMY_ATTACK) != from_other_side;
        const int attacker = by_foe ? LONE_FOE : 1;
        constexpr RowMask ON_FOES[] = {row_bit(LONE_FOE), THREE_FOES, ENEMY_SIDE},
                          ON_FRIENDS[] = {row_bit(1), MEMBER_ROWS, MEMBER_ROWS};
        RowMask targets = (by_foe == (row_.aimed == Aimed::AtOpponents) ? ON_FRIENDS : ON_FOES)[reach];
        if (row_.aimed == Aimed::AtItself) targets = row_bit(attacker);
        for (int row : RowsOf{targets})
            if (!btl_actor(row).model) targets &= ~row_bit(row);

        const bool several = action.kind == KIND_MAGIC_ON_SEVERAL ||
                             (reach != ONE && eff_program_find(action.kind, action.id, true) == program_);
        return {.cast = {targets, attacker, action.kind, action.id}, .several_results = several};
    }

    void check_hits(const Shot& shot, const Outcome& outcome) {
        std::vector<int> hit, due;
        for (const auto& [frame, event] : outcome.hits) {
            hit.push_back(row_.who == WhoIsHit::Listed ? event.index : event.row);
            expect(row_in(shot.cast.targets, event.row), "hits row " + std::to_string(event.row));
            expect(event.kind != EFF_EVENT_REFLECT || row_in(shot.reflecting, event.row), "reflects without cause");
        }
        for (int row : RowsOf{shot.cast.targets})
            if (row_.who == WhoIsHit::Each || (row_.who == WhoIsHit::First && due.empty())) due.push_back(row);
        for (int index = 0; row_.who == WhoIsHit::Listed && index < std::ssize(btl_hit_results); index++)
            due.push_back(index);
        if (row_.who != WhoIsHit::AsItLikes) expect_same(sorted(hit), due, "hits");
    }

    Outcome cast(const std::string& doing, const Shot& shot) {
        doing_ = doing;
        const Outcome outcome = studio_.cast(shot, row_);
        expect(outcome.runs >= 0, "it doesn't end");
        if (!shot.stop_at) check_hits(shot, outcome);
        const int may_differ = !shot.stop_at ? row_.differs : CHANGES_ACTORS | CHANGES_STAGE;
        for (const std::string& change : studio_.changes(may_differ)) expect(false, "leaves behind " + change);
        for (const Heard& heard : outcome.sounds) heard_.insert(heard.sound);
        studio_.reset();
        return outcome;
    }

    // The same cast under other conditions.
    Outcome repeat(const std::string& doing, const Shot& shot, const Outcome& first) {
        const Outcome again = cast(doing, shot);
        if (row_.differs & BY_CHANCE)
            expect(again.hits.size() == first.hits.size(), "another number of hits");
        else
            expect(again.hits == first.hits, "other hits, in the frames " + text_of(again.hit_frames()));
        return again;
    }

    void photograph(const std::string& label, Shot shot, const Outcome& first, const std::vector<int>& frames) {
        shot.pictures = {frames.begin(), frames.end()};
        shot.pictures.insert(-1);
        for (int frame : first.captures) shot.pictures.insert(frame);
        const Outcome shown = repeat("a second cast (" + label + ")", shot, first);
        for (int frame : frames) {
            if (!shown.pictures.contains(frame)) continue;
            sheet_.cells.emplace_back(label + ": " + std::to_string(frame), shown.pictures.at(frame));
            changes_picture_ |= difference(shown.pictures.at(frame), shown.pictures.at(-1)) > 0;
        }
    }

    // Of the sheet's own frames, or else of the run.
    std::vector<int> few_frames(const Outcome& outcome) const {
        std::vector<int> frames = spread(SIDE_FRAMES, row_.sheet.empty() ? outcome.runs : int(row_.sheet.size()));
        for (int& frame : frames)
            if (!row_.sheet.empty()) frame = row_.sheet[std::min<size_t>(frame, row_.sheet.size() - 1)];
        return frames;
    }

    void examine_with_pictures(GalleryAction action, const Outcome& on_one) {
        photograph("1", shot(action, ONE), on_one, row_.sheet.empty() ? spread(SHEET_FRAMES, on_one.runs) : row_.sheet);

        const Outcome on_three = cast("three targets", unposed(shot(action, THREE)));
        if (!row_.hits_on_three.empty()) expect_same(on_three.hit_frames(), row_.hits_on_three, "hits in the frames");
        photograph("3", shot(action, THREE), on_three, few_frames(on_three));

        Shot back = shot(action, THREE, true);
        back.reflecting = row_bit(2) | row_bit(6);
        photograph("X", back, cast("from the other side", unposed(back)), few_frames(on_three));
        sheet_.save(row_.name);
        expect(changes_picture_ || row_.differs & NO_PICTURE, "nothing is seen");
    }

    static Shot unposed(Shot shot, Drawing drawing = Drawing::Queued) {
        shot.drawing = drawing;
        return shot;
    }

    void examine_in_hardship(GalleryAction action, const Outcome& on_one) {
        for (int row : RowsOf{ENEMY_SIDE}) btl_actor(row).size = ODD_SIZES[row - FIRST_ENEMY_ROW];
        cast("six foes of odd sizes", unposed(shot(action, ALL, action.kind == COMMAND_ENEMY_ATTACK)));

        Shot plain = unposed(shot(action, ONE), Drawing::Off), nobody = plain, crowded = plain, stopped = plain;
        repeat("with drawing off", plain, on_one);
        crowded.crowded_for = on_one.hits.empty() ? on_one.runs : std::max(on_one.hits.back().frame, 1);
        repeat("in a full pool", crowded, on_one);
        stopped.stop_at = on_one.runs / 2;
        if (on_one.runs > 1) cast("reset in its middle", stopped);
        nobody.cast.targets = 0;
        cast("without targets", nobody);
    }

    bool has_own_row(int kind, int id) const {
        return std::ranges::any_of(gallery_rows(), [&](const GalleryRow& other) {
            return other.action.kind == kind && other.action.id == id;
        });
    }

    void try_other_ids(GalleryAction first) {
        for (const ActionIds& actions : program_->actions) {
            for (int id : actions.ids) {
                doing_ = "kind " + std::to_string(actions.kind) + ", id " + std::to_string(id);
                expect(eff_program_find(actions.kind, id) == program_, "another program has it too");
                if ((actions.kind != first.kind || id != first.id) && !has_own_row(actions.kind, id))
                    cast(doing_, unposed(shot({actions.kind, id}, ONE)));
            }
        }
    }

    void check_data(const std::string& log) {
        doing_ = "its data";
        expect(log.empty() || row_.differs & WRITES_TO_THE_LOG, "the log says " + log);
        for (size_t entry = 0; files() && !(row_.differs & SPARE_ENTRIES) && entry < files()->entries.size(); entry++)
            expect(drawn_.contains(entry) || !files()->entries[entry].name,
                   "entry " + std::to_string(entry) + " is never drawn");
        snd_audio_index_load(build_path("sample-game/data/sound").string());
        for (int sound : heard_) expect(snd_effect_info(sound).size > 0, "there is no sound " + std::to_string(sound));
        snd_bank_close();
    }

    // A sound for which the row gives a frame below 0 comes by chance: it counts once, whenever it is heard.
    std::vector<Heard> as_the_row_tells(std::vector<Heard> sounds) const {
        for (const Heard& told : row_.sounds)
            if (told.frame < 0 && std::erase_if(sounds, [&](Heard heard) { return heard.sound == told.sound; }))
                sounds.push_back(told);
        return sorted(sounds);
    }

    void examine(GalleryAction action) {
        snd_init(build_path("sample-game/data/sound").string(), "");
        LogCapture log;
        const Outcome on_one = cast("one target", unposed(shot(action, ONE)));
        snd_shutdown();
        if (on_one.runs < 0) return;
        if (!row_.hits.empty()) expect_same(on_one.hit_frames(), row_.hits, "hits in the frames");
        expect_same(as_the_row_tells(on_one.sounds), sorted(row_.sounds), "sounds");
        expect(row_.runs == 0 || row_.runs == on_one.runs, std::to_string(on_one.runs) + " runs");

        examine_with_pictures(action, on_one);
        examine_in_hardship(action, on_one);
        if (program_ && row_.action.kind == COMMAND_NOTHING) try_other_ids(action);
        check_data(log.take());

        btl_effect_instances_clear();
        lgp_close(LGP_MAGIC);
        repeat("without its files", unposed(shot(action, ONE)), on_one);
        expect(!files() || files()->entries.empty() || log.has(files()->folder), "the log doesn't name them");
    }

    const GalleryRow& row_;
    Studio studio_;
    const EffectProgram* program_ = nullptr;
    std::string doing_;
    std::vector<std::string> faults_;
    ContactSheet sheet_;
    std::set<size_t> drawn_;
    std::set<int> heard_;
    bool changes_picture_ = false;
};

}  // namespace

BattlefieldSetup gallery_setup(const GalleryRow& row) {
    BattlefieldSetup setup = studio_setup();
    const char* wishes = std::getenv("VELMORA_GALLERY");
    const auto wished = [&](const char* word) { return wishes && std::strstr(wishes, word); };
    if (wished("large")) setup.mode = GRAPHICS_MODE_HIGH;
    if (wished("centred")) setup.mode = GRAPHICS_MODE_CENTRED;
    if (wished("software")) setup.driver = DriverType::Software;
    if (wished("opengl")) setup.driver = DriverType::OpenGL;
    if (row.set_up) row.set_up(setup);
    return setup;
}

std::vector<std::string> gallery_faults(const GalleryRow& row) { return Examination(row).faults(); }
