#include "sample/formats/tutorial.h"

#include "sample/formats/text.h"

namespace sample {

Bytes encode_lesson(const std::vector<LessonStep>& steps) {
    enum { MESSAGE = 16, END, MESSAGE_PLACE };
    // In pixels, whether the screen has 320x240 or 640x480 of them. So only the upper left corner is the same place.
    Writer out;
    out.u8(MESSAGE_PLACE).u16(0).u16(0);
    for (const LessonStep& step : steps) {
        out.u8(MESSAGE).append(encode_text(step.words));
        for (LessonButton button : step.buttons) out.u8(button);
    }
    return out.u8(END).bytes;
}

Bytes encode_tutorials(const std::vector<Bytes>& lessons) {
    Writer out;
    out.fill(2 * lessons.size());
    for (size_t lesson = 0; lesson < lessons.size(); lesson++) {
        put_u16(out.bytes, 2 * lesson, out.size());
        out.append(lessons[lesson]);
    }
    return out.bytes;
}

}  // namespace sample
