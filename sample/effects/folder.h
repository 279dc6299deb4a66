// What a recipe writes an effect's folder with. Names are given without their extensions.
//
//     void ice_block(EffectFolder& folder) {
//         folder.sprites("SNOW_1", {"FREEZE02"}, flake({.texels = 32, .colours = FROST}));
//         folder.model("ICE_1", 400, crystal({.radius = 3700, .colours = ICE}));
//         folder.sound(452, sfx::chime(88, 1.5));
//     }
//
// The game finds a name that occurs only once from any folder, so a recipe writes all that its program lists.
#pragma once

#include "sample/content/sound/families.h"
#include "sample/effects/page.h"
#include "sample/effects/shapes.h"
#include "sample/formats/battle_model.h"
#include "sample/formats/sprites.h"

namespace sample {

class EffectFolder {
public:
    explicit EffectFolder(const std::string& path);  // such as "MAGIC/FIRE"

    // A sprite table, whose frames are shared out in order among the pages, where they have room.
    void sprites(const std::string& table, const std::vector<std::string>& pages, const Art& look);
    // The same with each picture several times over, at these offsets in texels and mirrored in turn: for what is to be
    // larger than so many frames have room for.
    void cluster(const std::string& table, const std::string& page, const Art& look, const std::vector<Point>& offsets);
    // A table from pictures in full colour, all of one size.
    void sprites(const std::string& table, const std::string& page, const std::vector<Picture>& frames,
                 Anchor anchor = Anchor::Middle);
    // A table with one frame for each look.
    void variants(const std::string& table, const std::string& page, const std::vector<Art>& looks);
    // A table of what has been painted already; see `piece`.
    void sprites(const std::string& table, const std::vector<std::vector<SpritePiece>>& frames);

    // For painting at the texels that a program names, and for further palette rows. Made when it is first asked for.
    Page& page(const std::string& name);

    // Paints a frame wherever that page has room. `number` is the page's among those of the table.
    SpritePiece place(const std::string& page, const Art& look, int frame = 0, int number = 0);

    // `scale` is the one by which the program's entry multiplies the model as it loads.
    void model(const std::string& name, int scale, const Form& shape);

    void file(const std::string& name_with_extension, Bytes data);
    // A battle model, whose script plays its animations in order and then repeats the last. The creatures of the list
    // of programs belong in the folder "LIMIT".
    void creature(const std::string& name, BattleModel model);

    // A number has one sound in the whole game: only one of the programs that play it gives it, or content/sound.
    void sound(int id, const Notes& notes);

    std::vector<ArchiveMember> members() const;
    const std::map<int, Notes>& sounds() const { return sounds_; }

private:
    std::string path_;
    std::map<std::string, Page> pages_;
    std::vector<ArchiveMember> files_;
    std::map<int, Notes> sounds_;
};

// The piece of a sprite that shows these texels.
SpritePiece piece(Rect texels, Anchor anchor = Anchor::Middle, int page = 0, int palette_row = 0);

struct Recipe {
    const char* folder;
    void (*make)(EffectFolder& folder);
};
using RecipeFunction = void(EffectFolder& folder);

}  // namespace sample
