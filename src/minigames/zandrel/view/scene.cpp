#include "minigames/zandrel/view/scene.h"

#include "minigames/visit.h"
#include "minigames/zandrel/view/files.h"
#include "minigames/zandrel/view/screen_layer.h"
#include "model/projection.h"

namespace {

constexpr int FARTHEST_SPRITE = 4000;  // in fours

struct SpriteRun {
    int last, picture;  // the sprites up to that one
};
struct SpriteRange {
    int first, last;
};
struct SpriteTables {
    const char *first_large, *first_small;
    int pictures;
    std::vector<int> blended_pictures;
    std::vector<SpriteRun> runs;
    std::vector<SpriteRange> standing;
};

// clang-format off
const SpriteTables LONG_SPRITES = {
    .first_large = "OD", .first_small = "PU", .pictures = 36, .blended_pictures = {3, 6, 33},
    .runs = {{2, 0},    {5, 1},    {8, 2},    {15, 3},   {26, 4},   {31, 5},   {53, 6},   {57, 7},   {62, 8},
             {80, 9},   {83, 10},  {86, 11},  {89, 12},  {94, 13},  {98, 14},  {100, 15}, {114, 16}, {115, 17},
             {126, 18}, {130, 19}, {132, 20}, {143, 21}, {154, 22}, {162, 23}, {167, 24}, {189, 25}, {195, 26},
             {206, 27}, {210, 28}, {214, 29}, {218, 30}, {221, 31}, {225, 32}, {238, 33}, {251, 34}, {254, 35}},
    .standing = {{101, 114}, {133, 154}, {190, 206}}};

const SpriteTables SHORT_SPRITES = {
    .first_large = "NW", .first_small = "PN", .pictures = 7, .blended_pictures = {0},
    .runs = {{2, 0},  {13, 1}, {22, 2}, {23, 1}, {27, 2}, {32, 3}, {33, 1},
             {41, 3}, {42, 1}, {50, 4}, {51, 1}, {71, 4}, {72, 5}, {89, 6}},
    .standing = {{0, 71}, {73, 89}}};
// clang-format on

ZanScene::Batch make_batch(BatchKind kind, bool blended, const std::string& picture, EngineContext& ctx) {
    RsdLoadOptions options = minigame_batch_options(LGP_ZANDREL, blended ? BlendMode::Add : BlendMode::None);
    options.flags |= LOAD_KEEP_PALETTE_ORDER;
    ZanScene::Batch batch = d3d_sfx_batch_create(kind, options, picture, ctx);
    if (batch) batch->state.set(STATE_NO_CULLING, true);
    return batch;
}

// One that reaches behind the eye is dropped whole.
template <size_t CORNERS>
void add_polygon(const ZanPolygon<CORNERS>& polygon, const MATRIX& to_screen, SfxBatch* batch) {
    std::array<Vec4, CORNERS> points;
    for (size_t corner = 0; corner < CORNERS; corner++)
        if (!mat_project_divide_rhw(mat_transform_row4(to_screen, polygon.corners[corner]), points[corner])) return;
    const Reservation room = d3d_sfx_batch_reserve(1, batch);
    for (size_t corner = 0; corner < room.vertices.size(); corner++) {
        vertex_place(points[corner], room.vertices[corner]);
        room.vertices[corner].colour = polygon.colours[corner];
    }
}

void zan_draw_course_sprite(int number, const ZanSprite& sprite, const MATRIX& to_screen, ZanScene& scene) {
    PsxPoint base, tip;
    const int depth = psx_rot_trans_pers_geom(sprite.base, base);
    if (depth <= 0 || depth > FARTHEST_SPRITE || base.x < -40 || base.y < -40 || base.x > 350 || base.y > 270) return;
    psx_rot_trans_pers_geom(psx_short(sprite.base.x, sprite.base.y - 4 * sprite.height, sprite.base.z), tip);
    Vec4 projected = {.z = 0.999f};
    mat_project_divide(mat_transform_row4(to_screen, psx_floats(sprite.base)), projected);

    const int width = sprite.width * psx_read_geom_screen() / depth;
    TexRect picture = {0.03f, 0.03f, 0.94f, 0.94f};
    if (scene.stands_on_base[number]) std::swap(picture.top, picture.bottom);
    // Top edge first, so that no driver takes it for the back of a quad.
    if (tip.y < base.y) std::swap(picture.top, picture.bottom);
    const WinRect area = {base.x - width / 2, std::min(base.y, tip.y), width, std::abs(tip.y - base.y)};
    d3d_sfx_batch_add_rect({.area = zan_on_screen(area), .uv = picture, .colour = 0xA0FFFFFF, .z = projected.z},
                           scene.sprite_pictures[scene.picture_of_sprite[number]].get());
}

}  // namespace

ZanScene zan_scene_load(bool short_course, EngineContext& ctx) {
    ZanScene scene = {.dome = make_batch(BatchKind::GouraudTriangle2d, false, {}, ctx)};
    for (bool blended : {false, true}) {
        scene.triangles[blended] = make_batch(BatchKind::GouraudTriangle2d, blended, {}, ctx);
        scene.quads[blended] = make_batch(BatchKind::GouraudQuad2d, blended, {}, ctx);
    }

    const SpriteTables& tables = short_course ? SHORT_SPRITES : LONG_SPRITES;
    for (int picture = 0; picture < tables.pictures; picture++) {
        const std::string name =
            zan_file_name(zan_large_pictures() ? tables.first_large : tables.first_small, picture, ".tim");
        scene.sprite_pictures.push_back(
            make_batch(BatchKind::TexturedQuad2d, std::ranges::count(tables.blended_pictures, picture), name, ctx));
    }
    for (auto [last, picture] : tables.runs) scene.picture_of_sprite.resize(last + 1, picture);
    scene.stands_on_base.resize(scene.picture_of_sprite.size());
    for (auto [first, last] : tables.standing)
        std::fill_n(scene.stands_on_base.begin() + first, last - first + 1, true);
    return scene;
}

void zan_course_draw_window(const ZanState& race, const MATRIX& to_screen, ZanScene& scene) {
    const ZanCourse& course = race.course;
    if (course.at(race.runners[race.selected_runner].point).shows_dome)
        for (const ZanPolygon<3>& triangle : course.dome) add_polygon(triangle, to_screen, scene.dome.get());

    for (auto [kind, index, ends_point] : zan_window_entries(course, race.camera.window)) {
        if (kind == ZanDrawEntry::Triangle)
            add_polygon(course.triangles[index], to_screen, scene.triangles[course.triangles[index].blended].get());
        else if (kind == ZanDrawEntry::Quad)
            add_polygon(course.quads[index], to_screen, scene.quads[course.quads[index].blended].get());
        else
            zan_draw_course_sprite(index, course.sprites[index], to_screen, scene);
    }
}

void zan_scene_draw(bool blended, ZanScene& scene, EngineContext& ctx) {
    if (!blended) d3d_sfx_batch_draw(scene.dome.get(), ctx);
    d3d_sfx_batch_draw(scene.triangles[blended].get(), ctx);
    d3d_sfx_batch_draw(scene.quads[blended].get(), ctx);
    for (const ZanScene::Batch& batch : scene.sprite_pictures)
        if (batch && batch->state.translucent() == blended) d3d_sfx_batch_draw(batch.get(), ctx);
}
