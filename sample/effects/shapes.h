// The stock of shapes for the effects' models. Sizes are those seen at scale 4096; y runs down.
//
// What is round stands about the y axis, on y = 0 and reaching up (to -y). Shapes of light are bright within and black
// at their rims; solid ones have the sun baked in.
//
//     facing_eye(flat_ring({.radius = 500, .colours = GOLD})) + glow_ball({.radius = 200})
#pragma once

#include <functional>
#include <string>

#include "sample/effects/colours.h"
#include "sample/formats/polygons.h"
#include "sample/shading.h"

namespace sample {

struct Form {
    Mesh mesh;
    std::vector<std::string> textures = {};  // pages of the same folder
};

struct FormStyle {
    float radius = 500;
    float height = 0;  // 0: the shape's own, by the radius
    float inner = 0;   // a ring's hole, a funnel's foot, a column's top; 0: the shape's own
    ColourRamp colours = WHITE_LIGHT;
    float gain = 1;   // all levels are multiplied by it
    float sweep = 1;  // the share of a whole turn, from +x towards +z: a quarter for what is drawn mirrored four times
    int sides = 0;    // 0: the shape's own
    int seed = 0;
};

// Of light
Form glow_ball(const FormStyle& style);  // round the origin, brightest in its middle from every side
Form glow_disc(const FormStyle& style);  // the same for what always faces the eye, in the x-y plane, and far cheaper
Form rays(const FormStyle& style);       // a star of light in the x-y plane
Form flat_ring(const FormStyle& style);  // on the floor
Form column(const FormStyle& style);     // streaks that fade upwards
Form funnel(const FormStyle& style);     // winding streaks, widening upwards
Form beam(const FormStyle& style);       // as bright all along its height
Form dome(const FormStyle& style);
Form ball(const FormStyle& style);   // a mottled skin round the origin
Form shell(const FormStyle& style);  // a shield of facets: its rim in the x-y plane, bulging to -z

// Solid, and as good for light
Form spike(const FormStyle& style);
Form crystal(const FormStyle& style);  // round the origin, drawn out to a point above and below
Form rock(const FormStyle& style);     // round the origin
Form disc(const FormStyle& style);     // a coin round the origin, `height` thick
Form blade(const FormStyle& style);    // from the origin along -z: `height` long, `radius` to its edges

// Shapes of one's own. `point` is asked for u and v from 0 to 1, which are also the texture's coordinates.
struct SurfacePoint {
    Triple place;
    float level = 1;
};
Form surface(int columns, int rows, const ColourRamp& colours,
             const std::function<SurfacePoint(float u, float v)>& point);
// An outline from top to bottom, turned about the y axis.
struct OutlinePoint {
    float radius, y, level = 1;
};
Form lathe(const std::vector<OutlinePoint>& outline, const FormStyle& style);
Form panel(float width, float height);  // white, round the origin in the x-y plane, for a texture
Form shape_of(MeshGroup group);         // from the makers of sample/figure.h

// Changing shapes
Form operator+(Form first, const Form& second);
Form reshaped(Form shape, const std::function<Triple(Triple)>& place);
Form moved(Form shape, Triple by);
Form stretched(Form shape, Triple factors);
Form turned(Form shape, Triple degrees);  // about z, then x, then y
Form facing_eye(Form shape);              // from the floor into the x-y plane: what pointed up points along -z
Form one_sided(Form shape);               // only the side that faces out is drawn
// It counts for a `mixed_model`; any other entry has a blending of its own.
enum class FormBlend { Half = 0, Added = 1, Opaque = 4 };
Form blended(Form shape, FormBlend blend);
// Flat faces, lit by the sun. Their colours come from `colours`, and the model hides what is behind it.
Form faceted(Form shape, const ColourRamp& colours, float gain = 1);
// The texture is multiplied by the shape's colours. `reach` is how much of it u and v cover: less than one cell for a
// model that steps through cells by scrolling.
Form textured(Form shape, const std::string& page, float reach_u = 0.996f, float reach_v = 0.996f);

}  // namespace sample
