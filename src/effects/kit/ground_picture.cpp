#include "effects/kit/ground_picture.h"

#include "arena/scene.h"
#include "arena/screen.h"
#include "effects/kit/actors.h"

namespace {

constexpr int GROUND_SIDE = 224;  // in units of the layout, whose height it must not pass
constexpr float VIEW_HEIGHT = 8192, FLATTENED = 0.01f;

// +x is to the right and +z up.
MATRIX view_from_above(Xyz centre, int reach) {
    const float zoom = VIEW_HEIGHT * (BTL_LAYOUT_HEIGHT / 2) / float(btl_projection_distance) / float(reach);
    return {{{zoom, 0, 0, 0},
             {0, 0, FLATTENED, 0},
             {0, -zoom, 0, 0},
             {-zoom * float(centre.x), zoom * float(centre.z), VIEW_HEIGHT, 1}}};
}

}  // namespace

GroundPicture::GroundPicture(Xyz centre, int reach, Blend blend)
    : slot_(blend), centre_(centre), reach_(std::max(reach, 1)), side_(GROUND_SIDE * btl_pixel_scale) {
    OffscreenScene* scene = slot_.scene();
    if (!scene) return;
    scene->kind = OffscreenKind::Model;
    scene->model = b3d_model_set_part(GROUND_PART, eff_battle_scene->stage.get());
    scene->world = view_from_above(centre_, reach_);
    scene->area = {btl_screen.x, btl_screen.y, side_, side_};
    scene->keep_black = true;  // where there is no floor, nothing is drawn
}

Corner GroundPicture::corner(Xyz at, Xyz floor_point, Rgb tint) const {
    const Xyz from_centre = floor_point - centre_;
    const auto texel = [&](int along) {
        return std::clamp(((along + reach_) * side_ + reach_) / (2 * reach_), 0, side_ - 1);
    };
    return {at, tint, texel(from_centre.x), texel(-from_centre.z)};
}

EffectMesh GroundPicture::mapped(EffectMesh mesh, const Placement& at_rest) const {
    const Space space = inside(at_rest);
    for (MeshFace& face : mesh.faces) {
        face.textured = true;
        for (MeshCorner& own : face.used()) {
            const Corner floor = corner({}, eff_world_point(space, mesh.vertices[own.vertex]));
            own = {own.vertex, floor.colour, floor.u, floor.v};
        }
    }
    return mesh;
}

// It is the mesh's own coordinates that are changed, since each drawing starts from those.
void GroundPicture::map(const ModelLook& look, const Placement& at_rest) const {
    const RsdModel* model = eff_model_of(look);
    if (!model || !model->drawable) return;
    PolygonModel& mesh = *model->drawable->model;
    const Space space = inside(at_rest);
    const float texture_side = float(std::bit_ceil(unsigned(side_)));
    for (const PolygonGroup& group : mesh.groups) {
        for (uint32_t n = 0; group.textured && n < group.vertex_count; n++) {
            const Corner floor = corner({}, eff_world_point(space, eff_xyz(mesh.positions[group.first_vertex + n])));
            mesh.tex_coords[group.first_tex_coord + n] = {float(floor.u) / texture_side, float(floor.v) / texture_side};
        }
    }
}

ActorPicture::ActorPicture(int row, Blend blend)
    : slot_(blend), middle_(eff_project(eff_hit_point(row)).value_or(ScreenSpot{})) {
    const BattleActor& actor = btl_actor(row);
    OffscreenScene* scene = slot_.scene();
    if (!scene) return;
    middle_.x = std::floor(middle_.x);
    middle_.y = std::floor(middle_.y);
    const auto pixel = [](float unit) { return (int(unit) - SIDE / 2) * btl_pixel_scale; };

    scene->kind = OffscreenKind::Skeleton;
    scene->skeleton = actor.model ? actor.model->skeleton.get() : nullptr;
    scene->animation = b3d_animation(actor.animation.limit, actor.animation.index, actor.model);
    scene->frame = actor.animation.frame;
    scene->placement = actor.pose.placement;
    scene->world = actor.pose.parent;
    scene->area = {btl_screen.x + pixel(middle_.x), btl_screen.y + pixel(middle_.y), SIDE * btl_pixel_scale,
                   SIDE * btl_pixel_scale};
    scene->viewport = {btl_screen.x, btl_screen.y, btl_screen.width, btl_screen.view_height};
    scene->projection_offset_x = btl_screen.shift_x;
    scene->projection_offset_y = btl_screen.shift_y;
    scene->aspect_height = float(btl_screen.height);
    scene->keep_black = true;
}

void ActorPicture::draw(int x, int y, int width, int height, Xyz shift, Rgb tint) const {
    const int k = btl_pixel_scale;
    Pen::on_screen({.texture = slot_.texture()}, middle_)
        .rectangle(x + shift.x, y + shift.y, width, height, tint,
                   {(x + SIDE / 2) * k, (y + SIDE / 2) * k, width * k, height * k});
}
