// Seven fixed scenes at 640 x 480 through the three drivers, and through plain OpenGL. Both uses of OpenGL run on
// Mesa's software renderer. The aims: on 8 cores the Direct3D driver draws scene 5 in under 7 ms and faster than Mesa,
// and scene 7 in under 1 ms; the software driver draws scene 5 in under 10 ms on one core.
#include <cstdlib>
#include <optional>

#include "bench/graphics/scenes.h"
#include "engine/context.h"
#include "engine/log.h"
#include "platform/clock.h"

namespace {

struct Column {
    const char* name;
    std::optional<DriverType> driver;
};
constexpr Column COLUMNS[] = {
    {"Direct3D", DriverType::Direct3D},
    {"software", DriverType::Software},
    {"OpenGL", DriverType::OpenGL},
    {"plain-Mesa", std::nullopt},
};

}  // namespace

int main() {
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", true);
    clock_use_virtual();  // so that no present waits for its sixtieth of a second
    const SceneData data = make_scene_data();

    std::string table = "median (worst) frame in ms        ";
    for (const Column& column : COLUMNS) table += eng_format("%18s", column.name);
    for (const Scene& scene : SCENES) {
        table += eng_format("\n%-34s", scene.name);
        for (const Column& column : COLUMNS) {
            std::string picture = eng_format("bench_%d_%s", int(&scene - SCENES) + 1, column.name);
            Timing timing = column.driver ? time_with_driver(*column.driver, scene, data, picture)
                                          : time_with_plain_opengl(scene, data, picture);
            if (timing.worst_ms == 0) {
                std::fprintf(stderr, "%s did not start.\n", column.name);
                return 1;
            }
            table += eng_format("%9.2f (%6.2f)", timing.median_ms, timing.worst_ms);
        }
    }
    std::puts(table.c_str());  // in one piece, after whatever the starts had to say
}
