/*
 * Builds the pieces of code from which the world's scripts are put together. Words go into the
 * shared list of texts, and the code holds only their number there. Places come in as cells and
 * are split into a mesh and a position within it. Most functions return code for the caller to
 * chain, while the last two write into the script themselves.
 */
#include "sample/content/world/phrases.h"

#include "sample/content/window_text.h"
#include "sample/formats/text.h"

namespace sample::world {
namespace {

constexpr int WINDOW_WIDTH = 304, WINDOW_TOP = 8;
constexpr int MESH_SIZE = MESH_CELLS * CELL;

// At the top, where it hides only the sky.
Code window_for(const std::string& words, Op opening, const std::vector<Value>& operands) {
    check_lines(words, WINDOW_WIDTH);
    const int lines = 1 + static_cast<int>(std::ranges::count(words, '\n'));
    // Control comes back only after the wait; any sooner, and the player could walk off with the
    // window open.
    return Code()
        .run(Op::Control, {0})
        .run(Op::Window, {(320 - WINDOW_WIDTH) / 2, WINDOW_TOP, WINDOW_WIDTH, window_height(lines)})
        .run(opening, operands)
        .run(Op::WaitForWindow)
        .run(Op::Control, {1});
}

}  // namespace

int Texts::add(std::string words) {
    // The words are a copy, so the caller can still count its own line breaks. Numbers already
    // given out stay good, since texts are only added at the end and equal ones share an entry.
    for (size_t at; (at = words.find('\n')) != words.npos;) words.replace(at, 1, "{E7}");
    if (!std::ranges::count(all, words)) all.push_back(words);
    return static_cast<int>(std::ranges::find(all, words) - all.begin());
}

Code say(Texts& texts, const std::string& words) { return window_for(words, Op::Show, {texts.add(words)}); }

Code choose(Texts& texts, const std::string& question, const std::vector<Choice>& choices) {
    std::string words = question;
    Code branches;
    const int first_row = 1 + static_cast<int>(std::ranges::count(question, '\n'));
    int row = first_row;
    for (const Choice& choice : choices) {
        words += "\n      " + choice.words;  // leaves room for the hand
        // The answer is a row of the window, counted from 0 with the question's lines included.
        // After a question of one line, two choices are rows 1 and 2. A choice must therefore keep
        // to a single line.
        branches.when(equal(special(ANSWER), row++), choice.code);
    }
    return window_for(words, Op::Ask, {texts.add(words), first_row, row - 1}).then(branches);
}

Code put(Spot spot, int facing) {
    const int x = int(spot.x * CELL), z = int(spot.z * CELL);
    return Code()
        .run(Op::Mesh, {x / MESH_SIZE, z / MESH_SIZE})
        .run(Op::Local, {x % MESH_SIZE, z % MESH_SIZE})
        .run(Op::Face, {facing});
}

Code put_unless_saved(Spot spot, int facing) {
    // Only when all four saved numbers are 0, and so add up to 0, is the place set.
    return Code().when(!(special(MESH_COLUMN) + special(MESH_ROW) + special(LOCAL_X) + special(LOCAL_Z)),
                       put(spot, facing));
}

Code circling(int speed, int frames_between_turns) {
    // A full circle is 256, as the compass shows, so it takes 128 runs.
    return Code().run(Op::Speed, {speed}).run(Op::Face, {special(FACING) + 2}).wait(frames_between_turns);
}

Code light_zone(int number, Spot spot, int radius, std::vector<Value> light, std::vector<Value> top,
                std::vector<Value> horizon) {
    // The fraction is dropped here, so unlike in `put` the zone's place is always the corner of a
    // cell.
    const int x = int(spot.x), z = int(spot.z);
    return Code()
        .run(Op::Zone, {number, 1})
        .run(Op::ZoneMesh, {x / MESH_CELLS, z / MESH_CELLS})
        .run(Op::ZoneLocal, {x % MESH_CELLS * CELL, z % MESH_CELLS * CELL})
        .run(Op::ZoneSize, {7, radius})
        .run(Op::ZoneLight, light)
        .run(Op::ZoneSkyTop, top)
        .run(Op::ZoneSkyHorizon, horizon);
}

// The vehicles' numbers begin at 3.
Value on_foot() { return special(PLAYER_MODEL) <= 2; }

Code fade_and_reenter(int entry) {
    return Code().run(Op::Control, {0}).run(Op::FadeOut, {16, 0}).wait(20).run(Op::Reenter, {entry});
}

Code party_on_foot() { return Code().run(Op::Create, {special(PARTY_MODEL)}).run(Op::MakePlayer); }

void add_door(Script& script, const Door& door, const Code& code) {
    const Plot& plot = door.plot;
    for (int z = plot.z; z < plot.z + plot.depth; z++) {
        for (int x = plot.x; x < plot.x + plot.width; x++)
            script.mesh(x / MESH_CELLS, z / MESH_CELLS, door.trigger) = code;
    }
}

void add_sight(Script& script, int model, Spot spot, int facing) { script.model(model, START) = put(spot, facing); }

}  // namespace sample::world
