#include "sample/effects/magic/props.h"

namespace sample {

Form crag(float radius, float height, const ColourRamp& colours) {
    return spike({.radius = 0.55f * radius, .height = height, .colours = colours}) + wheel_of(7, [&](int n) {
               const Form tooth = spike({.radius = 0.36f * radius,
                                         .height = height * (0.4f + 0.3f * chance(n)),
                                         .colours = colours,
                                         .seed = n});
               return moved(turned(tooth, {0, 0, 22}), {0.55f * radius, 0, 0});
           });
}

Form clock_face(float radius, float depth, uint32_t face, const ColourRamp& rim) {
    const auto part = [&](std::vector<OutlinePoint> outline, const ColourRamp& colours) {
        for (OutlinePoint& point : outline) point = {point.radius * radius, point.y * depth};
        return faceted(facing_eye(lathe(outline, {})), colours, 1.2f);
    };
    const ColourRamp pale = painted(face);
    const Form hours = rosette_of(12, [&](int hour) {
        const float inner = hour % 3 ? 0.66f : 0.52f, width = 0.045f * radius;
        const Form mark = plate({{-width, -0.8f * radius, 0}, {width, -0.8f * radius, 0}, {0, -inner * radius, 0}},
                                0.1f * depth, painted(0x302840));
        return moved(mark, {0, 0, 0.75f * depth}) + moved(mark, {0, 0, -0.75f * depth});
    });
    return part({{0, -0.5f}, {0.4f, -0.5f}, {0.85f, -0.5f}, {0.85f, 0.5f}, {0.4f, 0.5f}, {0, 0.5f}},
                {{pale.stops[1], face, face, pale.stops[3]}}) +
           part({{0.84f, -0.5f}, {0.9f, -1}, {1, -0.6f}, {1, 0.6f}, {0.9f, 1}, {0.84f, 0.5f}}, rim) + hours;
}

Form clock_hand(float length, float thickness, uint32_t colour) {
    const float width = 0.11f * length;
    return plate({{0, -length, 0}, {width, -0.2f * length, 0}, {0, 0.25f * length, 0}, {-width, -0.2f * length, 0}},
                 thickness, painted(colour));
}

}  // namespace sample
