#include "field/tutorial.h"

#include "engine/lgp.h"
#include "state/request.h"

namespace {

constexpr std::pair<int, const char*> TUTORIAL_FILES[] = {{149, "school.tut"}, {154, "orbs.tut"}, {378, "party.tut"}};

Bytes tutorial_data;

}  // namespace

bool fld_tutorial_load(int map) {
    fld_tutorial_free();
    for (auto [owner, name] : TUTORIAL_FILES) {
        if (owner == map) tutorial_data = lgp_load(name, LGP_FIELD_MAPS).value_or(Bytes{});
    }
    if (tutorial_data.empty()) return false;
    tutorial_data.push_back(0);
    return true;
}

void fld_tutorial_free() {
    tutorial_data.clear();
    menu_tutorial_script.clear();
}

ByteView fld_tutorial_script(int script) {
    if (script < 0) return {};
    ByteReader table(tutorial_data, 2 * script);
    int offset = table.s16();
    if (!table.ok() || offset < 0 || offset >= std::ssize(tutorial_data)) return {};
    return ByteView(tutorial_data).subspan(offset);
}

void fld_tutorial_choose(int script) {
    ByteView chosen = fld_tutorial_script(script);
    menu_tutorial_script.assign(chosen.begin(), chosen.end());
}
