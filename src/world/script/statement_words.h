// The script's statements by name, with their operands in the order in which they are pushed. Most act on the focus,
// which at the start of each turn is the running entity. A direction is in 256ths of a turn: 0 is +z and 64 is +x.
#pragma once

#include <cstdint>

enum class WmStatement : uint16_t {
    // Entities
    Create = 0x300,  // model; it becomes the focus, also when it is there already
    MakePlayer = 0x302,
    Remove = 0x31A,
    Focus = 0x330,  // model
    Show = 0x338,
    Hide = 0x339,
    BecomeModel = 0x346,  // model
    AcceptCalls = 0x354,  // whether
    WaitForCallee = 0x334,
    Animate = 0x30E,        // animation (0: by its movement), whether it loops
    BirdLevel = 0x34B,      // what the tame bird can cross, and its colour
    SubmarineTint = 0x34C,  // 0 or 1

    // Where the focus is, and where it looks
    Mesh = 0x308,          // column, row
    Local = 0x309,         // x, z within the mesh
    Height = 0x34F,        // y; it is airborne from then on
    HeightOffset = 0x30B,  // of its model alone
    PutAt = 0x347,         // model
    UndoMove = 0x30D,
    Face = 0x304,           // direction
    FaceEntity = 0x333,     // model, direction that is added
    FaceZone = 0x321,       // zone
    RememberPoint = 0x344,  // 0 to 2
    FacePoint = 0x345,      // 0 to 2

    // A scripted move
    Speed = 0x303,          // units in an update
    FastSpeed = 0x336,      // sixteens of units
    MoveDirection = 0x328,  // direction
    SinkStep = 0x30A,       // of its model, in each update
    ClimbStep = 0x33A,      // in each update; it is airborne from then on
    WaitCount = 0x305,      // updates
    MoveAndWait = 0x306,

    // The player and the vehicles
    Control = 0x307,     // on
    Encounters = 0x32B,  // on
    Board = 0x30C,
    PlaneSwitch = 0x337,  // whether boarding makes the plane take off
    PutInto = 0x343,      // model of the vehicle
    AskToLeave = 0x331,
    StepOut = 0x335,
    Alight = 0x353,  // beside the bird that was left last

    // The camera
    View = 0x319,               // view mode + 4 x mini-map mode
    Orbit = 0x31C,              // mode
    OrbitAngleStep = 0x31F,     // step
    OrbitPitchStep = 0x329,     // step
    OrbitDistanceStep = 0x32A,  // step
    CameraTurnTo = 0x31E,       // direction
    CameraAngle = 0x32F,        // direction
    Shake = 0x352,              // on

    // Light zones. The first selects the one that the others change.
    Zone = 0x310,            // number, active (-1: as it is)
    ZoneMesh = 0x311,        // column, row
    ZoneLocal = 0x312,       // x, z within the mesh
    ZoneSize = 0x314,        // fading width, radius
    ZoneLight = 0x313,       // red, green, blue
    ZoneSkyTop = 0x315,      // red, green, blue
    ZoneSkyHorizon = 0x316,  // red, green, blue

    // The window
    Window = 0x324,       // x, y, width, height
    WindowStyle = 0x32C,  // frame flags, behaviour
    Say = 0x325,          // text
    Ask = 0x326,          // text, first row, last row
    WaitForAnswer = 0x327,
    WaitForWindow = 0x32E,
    CloseWindow = 0x32D,  // and waits until it is

    // The chaser and the track
    Chaser = 0x320,
    SearchTrack = 0x33F,
    WaitForSearch = 0x341,
    TrackPlace = 0x340,  // mode
    RunOff = 0x332,
    WaitForTrack = 0x342,

    // Pictures and sounds
    FadeOut = 0x33B,      // speed, and one that is not read
    FadeIn = 0x348,       // likewise
    SwapLevel = 0x349,    // how often the story has changed the land
    SkySprite = 0x350,    // on
    Effect = 0x34A,       // effect
    Emitter = 0x34D,      // slot, effect, period
    StopEmitter = 0x34E,  // slot
    Sound = 0x31D,        // effect
    Music = 0x33E,        // place in the map's list
    MusicVolume = 0x351,  // volume

    // Leaving the map
    Battle = 0x317,  // battle word
    Leave = 0x318,   // location, row
    GoUp = 0x33C,
    Reenter = 0x33D,    // entry
    Countdown = 0x355,  // seconds
};
