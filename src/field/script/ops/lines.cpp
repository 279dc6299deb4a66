// Opcodes for the one trigger line that an entity can own.
#include "field/script/ops/op.h"

namespace {

FieldLine* this_line() { return element(fld.lines, this_entity().line); }

}  // namespace

Turn fop_line() {
    FieldLine* line = element(fld.lines, fld.line_count);
    if (!line) return next();
    this_entity().line = fld.line_count++;
    line->enabled = 1;
    line->owner = fld.current_entity;
    return fop_line_set();
}

Turn fop_line_set() {
    if (FieldLine* line = this_line()) line->segment = {point_arg(0), point_arg(3)};
    return next();
}

Turn fop_line_on() {
    if (FieldLine* line = this_line()) {
        line->enabled = arg(0);
        if (!line->enabled) line->near = false;
    }
    return next();
}

Turn fop_line_mode() {
    if (FieldLine* line = this_line()) line->mode = arg(0);
    return next();
}
