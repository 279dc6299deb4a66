// The bobbing arrows over a map's exits and its other marked spots.
#pragma once

// Once a logic frame: writes them to the sprite batch, if the player wants to see them.
void fld_gateway_arrows_draw();
