// The sample's people in the field's model slots, seen by the sample rooms' camera, without a room: no scripts, no
// floor, no background. One at a time.
//
//     FieldCast cast;
//     ASSERT_TRUE(cast.load(2));  // fld.models[0] and [1] stand at the origin, and have stand, walk and run
//     cast.place(1, 100, 0);
//     cast.frame();
#pragma once

#include "field/people/models.h"
#include "sample/formats/field.h"
#include "tests/support/screen.h"

class FieldCast {
public:
    explicit FieldCast(const ScreenSetup& setup = {});
    ~FieldCast();

    // The leader, with the three animations and the rooms' light.
    static sample::FieldPerson person();

    // These start the map afresh: the slots' `fld.models` are new, and visible. Of `fld_file`, only the camera and the
    // model section are touched.
    bool load(int count);
    bool load(const std::vector<sample::FieldPerson>& people);

    // As after a battle: the models are loaded anew, and `fld` stays.
    bool reload();

    void place(int slot, int x, int y, int facing = 0);

    // The frame pass alone, or with the drawing and the present.
    void pass(int frames = 1);
    void frame();

    TestScreen screen;
    Bytes section;  // the model list that reload() reads
    std::string failed_file;
};
