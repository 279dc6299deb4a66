/*
 * Gathers scenery, rails, models, things and windows in one Ride, and only then encodes it, so
 * that the files hold them all; they join the pictures in the coaster's archive.
 */
#include "sample/content/minigames/coaster.h"

#include "sample/content/minigames/coaster_track.h"

namespace sample {

void add_coaster(Game& game) {
    const flyer::Faces scenery = flyer::scenery();
    Ride ride = {.scenery = flyer::ride_triangles(scenery)};
    flyer::add_rails(ride);
    flyer::add_models(ride);
    flyer::add_things(ride);
    flyer::add_windows(ride, scenery);

    const RideFiles files = encode_ride(ride);
    add_members(game, COASTER_ARCHIVE, {{"xbin.bin", files.block}, {"xbinadr.bin", files.addresses}});
    add_members(game, COASTER_ARCHIVE, flyer::pictures());
}

}  // namespace sample
