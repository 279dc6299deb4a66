/*
 * Makes the MIDI songs and puts them into the game's two music archives. A tune is plain data: a
 * tempo, chords, a melody written as note:length with | between bars, and instruments;
 * arrange_tune() turns it into a MIDI file. add_songs() walks through the ids and calls
 * make_song(), which looks the id up in SONGS and falls back on make_ditty() for one that isn't
 * there. Several ids may share a tune, so changing one can change the music in several places.
 */
#include "sample/content/sound/songs.h"

#include <algorithm>

#include "sample/content/sound/tune.h"
#include "sample/mistakes.h"
#include "src/sound/media_tables.h"

namespace sample {
namespace {

// This id has no row in SONGS, so its additional file in the second archive is a ditty too.
constexpr int SONG_WITH_BANK = 81;

// The lengths in each bar add up to 8 steps, and figure and bass_line have 8 places to match.
// There is one chord word for each of the 16 bars of melody; a comma splits a bar between two
// chords. The last bar, G,A, leads back to the D of the first.
const Tune OPENING = {
    .quarters_per_minute = 80,
    .introduction = "D G,A",
    .chords = "D A Bm G  D G Em A  Bm G D F#m  G Em,A D G,A",
    .melody =
        "F#5:3 G5:1 A5:4 | E5:3 F#5:1 E5:2 C#5:2 | D5:3 E5:1 F#5:2 B5:2 | B5:3 A5:1 G5:4 | "
        "A5:3 G5:1 F#5:2 D5:2 | B4:2 D5:2 G5:3 F#5:1 | E5:3 F#5:1 G5:2 B5:2 | A5:6 -:2 | "
        "B5:3 C#6:1 D6:2 F#5:2 | G5:2 B5:2 D6:3 B5:1 | A5:3 F#5:1 D5:2 F#5:2 | A5:4 C#6:2 A5:2 | "
        "B5:3 A5:1 G5:2 D5:2 | E5:2 G5:2 F#5:2 E5:2 | D5:8 | -:4 C#5:2 E5:2",
    .figure = {0, 2, 3, 4, 5, 3, 4, 2},
    .first_lead = FLUTE,
    .second_lead = HORN,
    .deep_second = true,
    .accompaniment = HARP,
    .bass = CONTRABASS,
    .bass_line = "1-----5-",
};

// In three-time: each bar adds up to 6, so figure and bass_line have 6 places. Whoever changes the
// metre must change all of them together. The Db5 in bar 28 belongs to the Bbm there, the one
// chord borrowed from the minor.
const Tune ENDING = {
    .quarters_per_minute = 92,
    .introduction = "F Bb F C",
    .chords = "F Am Bb F  Gm Dm Bb C  F Am Bb Dm  Gm C F F  Bb C Am Dm  Gm Bb C C  F Am Bb Bbm  F C F F",
    .melody =
        "A4:2 C5:2 F5:2 | E5:4 C5:2 | D5:3 F5:1 D5:2 | C5:6 | Bb4:2 D5:2 G5:2 | F5:3 E5:1 D5:2 | "
        "D5:2 C5:2 Bb4:2 | G4:4 -:2 | A4:2 C5:2 F5:2 | A5:4 E5:2 | F5:3 G5:1 Bb5:2 | A5:4 F5:2 | "
        "G5:2 D5:2 F5:2 | E5:3 D5:1 E5:2 | F5:6 | -:2 F5:2 A5:2 | Bb5:4 A5:1 Bb5:1 | C6:4 G5:2 | "
        "A5:3 G5:1 E5:2 | F5:4 D5:2 | G5:3 A5:1 Bb5:2 | F5:3 G5:1 F5:2 | E5:2 D5:2 E5:2 | G5:4 -:2 | "
        "A5:3 G5:1 F5:2 | E5:4 C5:2 | D5:2 F5:2 Bb5:2 | F5:4 Db5:2 | C5:3 F5:1 A5:2 | G5:4 E5:2 | F5:6 | -:6",
    .figure = {0, 2, 4, 3, 4, 2},
    .first_lead = OBOE,
    .second_lead = STRINGS,
    .accompaniment = PIANO,
    .bass = CELLO,
    .bass_line = "1---5-",
};

// Where a comma splits a bar, the melody turns with the chord in the middle. In bar 7, over Am,D,
// C5 and E5 fill the first 4 steps and D5 and F#5 the other 4.
const Tune FIELD = {
    .quarters_per_minute = 108,
    .introduction = "G C,D",
    .chords = "G C G D  Em C Am,D G  C D Bm Em  Am Bm C,D G  Em D C G  Am Bm C D",
    .melody =
        "D5:2 G5:1 A5:1 B5:3 A5:1 | G5:2 E5:2 C5:2 E5:2 | D5:3 B4:1 D5:2 G5:2 | F#5:1 G5:1 A5:4 -:2 | "
        "B5:2 G5:1 A5:1 B5:2 E5:2 | G5:3 A5:1 G5:2 E5:2 | C5:2 E5:2 D5:2 F#5:2 | G5:6 -:2 | "
        "E5:1 F#5:1 G5:2 C6:3 B5:1 | A5:3 F#5:1 D5:4 | D5:1 E5:1 F#5:2 B5:3 A5:1 | G5:3 F#5:1 E5:4 | "
        "C5:2 E5:2 A5:3 G5:1 | F#5:2 D5:2 B4:2 D5:2 | E5:2 G5:2 A5:2 F#5:2 | G5:6 -:2 | "
        "E5:3 F#5:1 G5:4 | F#5:3 E5:1 D5:4 | E5:2 G5:2 C6:3 B5:1 | B5:4 D5:2 -:2 | "
        "C5:2 E5:2 A5:3 G5:1 | F#5:2 D5:2 F#5:2 B5:2 | C6:3 B5:1 A5:2 G5:2 | A5:4 F#5:2 -:2",
    .figure = {0, 3, 2, 4, 0, 3, 2, 4},
    .first_lead = FLUTE,
    .second_lead = CLARINET,
    .accompaniment = NYLON_GUITAR,
    .bass = ACOUSTIC_BASS,
    .bass_line = "1---5---",
};

// A quick waltz of 6 steps to the bar. It sets no bass_line, so Tune's default applies. The last
// bar of melody is a rest over the C chord, a breath before the tune comes round.
const Tune FAIR = {
    .quarters_per_minute = 156,
    .introduction = "C G",
    .chords = "C C F C  G G C G  C Am F Dm  C G C C",
    .melody =
        "G5:2 E5:1 F5:1 G5:2 | C6:4 G5:2 | A5:2 C6:2 A5:2 | G5:4 E5:2 | F5:2 D5:1 E5:1 F5:2 | B5:4 F5:2 | "
        "E5:2 G5:2 E5:2 | D5:4 -:2 | G5:2 E5:1 F5:1 G5:2 | E6:4 C6:2 | C6:2 A5:2 F5:2 | D6:3 C6:1 A5:2 | "
        "G5:2 C6:2 E6:2 | D6:3 B5:1 G5:2 | C6:6 | -:6",
    .figure = {0, 3, 2, 4, 2, 4},
    .first_lead = CLARINET,
    .second_lead = FLUTE,
    .accompaniment = PIANO,
    .bass = ACOUSTIC_BASS,
};

// Ends on two bars of E, which pull back to the A that the tune starts on. The bass_line strikes
// the fourth and fifth steps in a row, which pushes the second half of the bar.
const Tune COASTER = {
    .quarters_per_minute = 152,
    .introduction = "A E",
    .chords = "A D A E  F#m D Bm,E A  D E C#m F#m  Bm D E E",
    .melody =
        "C#5:1 D5:1 E5:2 A5:3 G#5:1 | A5:2 F#5:2 D5:4 | C#5:1 D5:1 E5:2 C#6:3 B5:1 | B5:4 G#5:2 -:2 | "
        "A5:1 B5:1 C#6:2 A5:2 F#5:2 | F#5:1 G#5:1 A5:2 F#5:2 D5:2 | D5:2 F#5:2 G#5:2 B5:2 | A5:6 -:2 | "
        "F#5:2 F#5:1 G#5:1 A5:4 | G#5:2 G#5:1 A5:1 B5:4 | C#6:3 B5:1 G#5:2 E5:2 | A5:3 G#5:1 F#5:4 | "
        "B5:2 B5:1 A5:1 F#5:2 B5:2 | A5:2 A5:1 F#5:1 D5:2 F#5:2 | G#5:3 A5:1 B5:2 G#5:2 | B5:6 -:2",
    .figure = {0, 2, 3, 4, 5, 4, 3, 2},
    .first_lead = TRUMPET,
    .second_lead = FLUTE,
    .accompaniment = PIANO,
    .bass = ACOUSTIC_BASS,
    .bass_line = "1--11-5-",
};

// Bars 9 to 12 repeat the melody and chords of bars 1 to 4, so a change to one should be made in
// the other. It closes on A with C#5, unresolved, so that the return to Dm keeps the tension up.
// The drums string has 8 places, one for each step of the bar.
const Tune BATTLE = {
    .quarters_per_minute = 160,
    .introduction = "Dm Dm",
    .chords = "Dm Dm Bb C  Dm Gm Eb A  Dm Dm Bb C  F Gm A Dm  Bb C F Dm  Gm C Eb A",
    .melody =
        "-:1 D5:1 F5:1 G5:1 A5:3 G5:1 | F5:2 E5:1 F5:1 D5:4 | -:1 D5:1 F5:1 G5:1 Bb5:3 A5:1 | G5:2 A5:1 G5:1 E5:4 | "
        "-:1 D5:1 F5:1 A5:1 D6:3 C6:1 | Bb5:2 A5:1 Bb5:1 G5:2 D5:2 | "
        "G5:3 F5:1 Eb5:2 G5:2 | A5:3 G5:1 E5:1 C#5:1 E5:2 | "
        "-:1 D5:1 F5:1 G5:1 A5:3 G5:1 | F5:2 E5:1 F5:1 D5:4 | -:1 D5:1 F5:1 G5:1 Bb5:3 A5:1 | G5:2 A5:1 G5:1 E5:4 | "
        "-:1 C5:1 F5:1 A5:1 C6:3 A5:1 | Bb5:2 A5:1 G5:1 D5:2 G5:2 | A5:1 A5:1 -:1 A5:1 G5:1 F5:1 E5:2 | D5:6 -:2 | "
        "F5:4 D5:2 F5:2 | G5:6 E5:2 | A5:4 F5:2 A5:2 | D6:6 C6:2 | "
        "Bb5:4 A5:2 G5:2 | C6:4 Bb5:2 G5:2 | G5:3 Bb5:1 Eb6:4 | E6:2 C#6:1 A5:1 G5:1 E5:1 C#5:2",
    .figure = {2, 3, 4, 3, 2, 3, 4, 3},
    .first_lead = STRINGS,
    .second_lead = TRUMPET,
    .accompaniment = PIZZICATO,
    .bass = CONTRABASS,
    .bass_line = "1-118-15",
    .drums = "BtStBBSt",
    .loudness = 82,  // leaves room for the blows and spells
};

// Has no introduction, unlike most of the tunes. Half of its eight bars change chord in the
// middle, so the melody there must suit both: in bar 2, over C,D, E5 and G5 are followed by F#5
// and D5.
const Tune VICTORY = {
    .quarters_per_minute = 132,
    .chords = "G C,D Em,C D  G Am,D C,D G",
    .melody =
        "G4:1 G4:1 B4:2 D5:3 E5:1 | E5:3 G5:1 F#5:2 D5:2 | G5:3 F#5:1 E5:2 G5:2 | A5:6 -:2 | B5:3 A5:1 G5:2 D5:2 | "
        "C6:3 B5:1 A5:2 F#5:2 | G5:1 A5:1 G5:1 E5:1 F#5:2 A5:2 | G5:6 -:2",
    .figure = {0, 2, 3, 4, 0, 2, 3, 4},
    .first_lead = TRUMPET,
    .second_lead = HORN,
    .deep_second = true,
    .accompaniment = HARP,
    .bass = CONTRABASS,
    .bass_line = "1--11-5-",
    .drums = "BttSBtSt",
    .loudness = 88,
};

// The slowest tune, in three-time and without drums. SONGS gives it to two ids, a lost pass and a
// defeat, so it has to suit both.
const Tune LAMENT = {
    .quarters_per_minute = 58,
    .chords = "Dm Bb Gm A  Dm Gm A Dm",
    .melody =
        "A5:3 G5:1 F5:2 | F5:2 D5:4 | G5:3 F5:1 D5:2 | E5:4 C#5:2 | "
        "D5:2 F5:2 A5:2 | Bb5:3 A5:1 G5:2 | E5:3 F5:1 C#5:2 | D5:6",
    .figure = {0, 2, 3, 4, 3, 2},
    .first_lead = OBOE,
    .second_lead = CELLO,
    .deep_second = true,
    .accompaniment = NYLON_GUITAR,
    .bass = CONTRABASS,
};

// LATER_WORLD copies this tune, so a new note or chord here is heard there too. Bar 16 rests for 4
// steps, then C5 and E5 lead into the A5 of the last part.
const Tune WORLD = {
    .quarters_per_minute = 96,
    .introduction = "C F,G",
    .chords = "C Em F C  Am Em F G  C Em F Am  Dm F,G C C  F G Em Am  Dm Em F G",
    .melody =
        "G4:2 C5:2 E5:3 D5:1 | B4:4 G4:2 B4:2 | A4:2 C5:2 F5:3 E5:1 | E5:6 -:2 | "
        "E5:2 A5:2 G5:1 E5:1 C5:2 | G5:3 E5:1 B4:4 | C5:2 F5:2 A5:2 G5:1 F5:1 | D5:6 -:2 | "
        "G4:2 C5:2 E5:3 G5:1 | B5:4 G5:2 E5:2 | A5:3 G5:1 F5:2 C6:2 | A5:6 E5:2 | "
        "F5:3 E5:1 D5:2 A5:2 | A5:2 F5:2 D5:2 B4:2 | C5:8 | -:4 C5:2 E5:2 | "
        "A5:4 C6:2 A5:2 | B5:3 A5:1 G5:2 D5:2 | G5:4 B5:2 G5:2 | A5:3 G5:1 E5:4 | "
        "F5:2 A5:2 D6:3 C6:1 | B5:2 G5:2 E5:4 | F5:2 G5:2 A5:2 C6:2 | B5:4 G5:2 -:2",
    .figure = {0, 2, 3, 4, 5, 4, 3, 2},
    .first_lead = STRINGS,
    .second_lead = HORN,
    .deep_second = true,
    .accompaniment = HARP,
    .bass = CELLO,
    .bass_line = "1---5---",
};

// Odd bars up to the 13th are grouped 3+3+2 against the even 1-5-1-5- of the bass, which gives the
// tune its lilt. Keep each such bar at 8 when changing it.
const Tune ZANDREL_RIDE = {
    .quarters_per_minute = 152,
    .introduction = "A E",
    .chords = "A A D A  F#m D Bm E  A C#m D F#m  D E A A",
    .melody =
        "E5:3 F#5:3 E5:2 | C#5:1 D5:1 E5:2 A4:2 -:2 | F#5:3 A5:3 B5:2 | E5:1 F#5:1 E5:2 C#5:2 -:2 | "
        "C#5:3 E5:3 F#5:2 | A4:1 B4:1 D5:2 F#5:2 A5:2 | B5:3 A5:3 F#5:2 | G#5:1 F#5:1 E5:4 -:2 | "
        "E5:3 F#5:3 E5:2 | G#5:1 F#5:1 E5:2 C#5:2 -:2 | F#5:3 A5:3 B5:2 | C#6:1 B5:1 A5:2 F#5:2 -:2 | "
        "B5:3 A5:3 F#5:2 | G#5:1 A5:1 B5:2 E5:2 G#5:2 | A5:3 G#5:1 A5:4 | -:4 C#5:2 D5:2",
    .figure = {0, 3, 2, 3, 0, 3, 2, 3},
    .first_lead = CLARINET,
    .second_lead = FLUTE,
    .accompaniment = NYLON_GUITAR,
    .bass = ACOUSTIC_BASS,
    .bass_line = "1-5-1-5-",
};

// The fastest tune. Bar 7 takes A major instead of Am, with C#6 in the melody, to lead into the D
// of bar 8. In the last bar the melody rests for all 8 steps.
const Tune GALOP = {
    .quarters_per_minute = 176,
    .introduction = "G D",
    .chords = "G G C G  Am Em A D  G Bm C Am  G D G G",
    .melody =
        "G5:2 D5:1 G5:1 B5:2 A5:1 G5:1 | A5:2 G5:1 F#5:1 G5:2 D5:2 | "
        "G5:2 E5:1 G5:1 C6:2 B5:1 A5:1 | B5:3 A5:1 G5:2 -:2 | "
        "A5:2 E5:1 A5:1 C6:2 B5:1 A5:1 | B5:2 A5:1 G5:1 E5:2 G5:2 | A5:1 B5:1 C#6:2 E5:2 G5:2 | F#5:3 E5:1 D5:2 -:2 | "
        "G5:2 D5:1 G5:1 B5:2 A5:1 G5:1 | F#5:2 B5:1 C#6:1 D6:2 B5:2 | E6:2 D6:1 C6:1 G5:2 C6:2 | A5:3 B5:1 C6:2 -:2 | "
        "D6:2 B5:1 D6:1 G5:2 B5:2 | C6:2 A5:1 F#5:1 D5:2 F#5:2 | G5:2 B5:2 G5:2 -:2 | -:8",
    .figure = {0, 2, 3, 2, 1, 2, 3, 2},
    .first_lead = CLARINET,
    .second_lead = TRUMPET,
    .accompaniment = PIANO,
    .bass = ACOUSTIC_BASS,
    .bass_line = "1-5-1-5-",
    .drums = "BtStBtSt",
    .loudness = 85,
};

// Three-time, so figure has 6 places. Bars 1 and 9 open with the same three notes, and the second
// time the line climbs higher, to D6 instead of Bb5.
const Tune FLIGHT = {
    .quarters_per_minute = 132,
    .introduction = "Eb Bb",
    .chords = "Eb Bb Cm Gm  Ab Eb Fm Bb  Eb Gm Ab Cm  Ab Bb Eb Eb",
    .melody =
        "Eb5:2 F5:2 G5:2 | Bb5:4 F5:2 | G5:3 F5:1 Eb5:2 | D5:6 | "
        "Eb5:2 F5:2 Ab5:2 | G5:4 Bb5:2 | C6:3 Bb5:1 Ab5:2 | Bb5:4 -:2 | "
        "Eb5:2 F5:2 G5:2 | D6:4 Bb5:2 | C6:3 Bb5:1 Ab5:2 | G5:4 Eb5:2 | "
        "Ab5:2 Bb5:2 C6:2 | D6:3 C6:1 Bb5:2 | Eb6:6 | -:6",
    .figure = {0, 2, 4, 5, 4, 2},
    .first_lead = FLUTE,
    .second_lead = HORN,
    .deep_second = true,
    .accompaniment = HARP,
    .bass = CONTRABASS,
};

// The bass_line is the one of COASTER and VICTORY, but the drums have their own pattern. It ends
// on Dm, its home chord, so it comes to rest before each repeat.
const Tune MARCH = {
    .quarters_per_minute = 108,
    .introduction = "Dm A",
    .chords = "Dm Dm Bb A  Dm F Gm A  Bb F Gm Dm  Bb Gm A Dm",
    .melody =
        "D5:3 D5:1 A4:2 D5:2 | F5:3 E5:1 D5:2 A4:2 | Bb4:2 D5:2 F5:3 G5:1 | E5:4 A4:2 -:2 | "
        "D5:3 D5:1 F5:2 A5:2 | C6:3 Bb5:1 A5:2 F5:2 | G5:2 Bb5:2 G5:3 D5:1 | E5:3 C#5:1 A4:2 -:2 | "
        "F5:3 F5:1 Bb5:4 | A5:3 G5:1 F5:2 C5:2 | D5:2 G5:2 Bb5:3 A5:1 | A5:2 F5:2 D5:2 -:2 | "
        "Bb5:3 C6:1 Bb5:2 F5:2 | G5:3 A5:1 Bb5:2 G5:2 | E5:2 A5:2 C#5:3 E5:1 | D5:6 -:2",
    .figure = {0, 2, 0, 2, 3, 2, 0, 2},
    .first_lead = TRUMPET,
    .second_lead = HORN,
    .deep_second = true,
    .accompaniment = PIZZICATO,
    .bass = CONTRABASS,
    .bass_line = "1--11-5-",
    .drums = "BtSSBtSt",
};

// Only 8 bars long. The bass strikes at steps 1, 4 and 7, a 3+3+2 that cuts across the even bar,
// and the last chord is A, so the tune never settles before it starts again.
const Tune HUNT = {
    .quarters_per_minute = 104,
    .introduction = "Dm Dm",
    .chords = "Dm Dm Bb A  Dm Gm Eb A",
    .melody =
        "D4:3 E4:1 F4:2 -:2 | A4:3 G4:1 F4:1 E4:1 D4:2 | F4:3 G4:1 Bb4:2 A4:1 G4:1 | E4:4 C#4:2 -:2 | "
        "D5:3 C5:1 A4:2 F4:2 | G4:3 A4:1 Bb4:2 D5:2 | Eb5:3 Bb4:1 G4:2 Eb4:2 | E4:2 A4:2 C#5:2 -:2",
    .figure = {0, 0, 2, 0, 3, 0, 2, 1},
    .first_lead = CLARINET,
    .second_lead = CELLO,
    .accompaniment = PIZZICATO,
    .bass = CONTRABASS,
    .bass_line = "1--1--1-",
};

// Three-time in A minor. The G#4 in bar 15 is the one note from outside the plain scale; it
// belongs to the E chord there and leads up to the closing A4.
const Tune HUSHWOOD = {
    .quarters_per_minute = 84,
    .introduction = "Am Em",
    .chords = "Am G Am Em  F C Dm Em  Am G F C  Dm Am E Am",
    .melody =
        "E5:3 D5:1 C5:2 | B4:4 D5:2 | C5:3 B4:1 A4:2 | B4:4 -:2 | A4:2 C5:2 F5:2 | E5:4 G5:2 | F5:3 E5:1 D5:2 | "
        "E5:4 -:2 | A5:3 G5:1 E5:2 | D5:4 G5:2 | F5:3 E5:1 C5:2 | E5:4 -:2 | D5:2 F5:2 A5:2 | G5:1 E5:1 C5:4 | "
        "B4:3 C5:1 G#4:2 | A4:4 -:2",
    .figure = {0, 2, 4, 5, 4, 2},
    .first_lead = CLARINET,
    .second_lead = OBOE,
    .accompaniment = HARP,
    .bass = CELLO,
};

// The introduction is the tune's own first four chords. Em against F, a half step apart, makes the
// menace, and each B chord has a D#5 in the melody that pulls back to Em. The loudness is the same
// as BATTLE's.
const Tune THRONE = {
    .quarters_per_minute = 138,
    .introduction = "Em Em F F",
    .chords = "Em Em F F  Em C Am B  Am F Dm B  Em F C B",
    .melody =
        "E4:4 B4:3 A4:1 | G4:2 A4:1 B4:1 E4:4 | F4:4 C5:3 B4:1 | A4:2 B4:1 C5:1 F4:4 | "
        "E5:4 D5:1 C5:1 B4:2 | C5:3 B4:1 G4:2 E4:2 | A4:2 C5:2 E5:3 D5:1 | D#5:6 -:2 | "
        "E5:1 E5:1 -:1 C5:1 E5:1 F5:1 E5:2 | F5:1 F5:1 -:1 C5:1 F5:1 G5:1 A5:2 | A5:3 G5:1 F5:2 D5:2 | "
        "F#5:3 E5:1 D#5:2 B4:2 | G5:4 F#5:1 E5:1 B4:2 | A5:4 G5:1 F5:1 C5:2 | G5:2 E5:2 C5:2 E5:2 | D#5:2 F#5:2 B5:4",
    .figure = {0, 3, 2, 3, 0, 3, 4, 3},
    .first_lead = TRUMPET,
    .second_lead = HORN,
    .deep_second = true,
    .accompaniment = PIANO,
    .bass = CONTRABASS,
    .bass_line = "1-11-11-",
    .drums = "B-BSB-SS",
    .loudness = 82,
};

// The melody keeps between B3 and A4, and most bars hold just two notes. The figure climbs as far
// as 7, so the accompaniment moves more than the lead does.
const Tune DEPTHS = {
    .quarters_per_minute = 72,
    .chords = "Bm G Em F#  Bm D A F#m",
    .melody =
        "F#4:6 E4:2 | D4:4 B3:4 | G4:6 E4:2 | E4:4 C#4:4 | D4:4 F#4:4 | A4:6 F#4:2 | E4:3 F#4:1 E4:2 C#4:2 | C#4:6 -:2",
    .figure = {0, 2, 4, 5, 7, 5, 4, 2},
    .first_lead = CELLO,
    .second_lead = CLARINET,
    .accompaniment = HARP,
    .bass = CONTRABASS,
};

// The drums string has 6 places here, not 8, because the bar has 6 steps.
const Tune SNOW = {
    .quarters_per_minute = 126,
    .chords = "E A E B  C#m F#m B E",
    .melody =
        "B5:2 G#5:2 E5:2 | C#6:3 B5:1 A5:2 | B5:2 G#5:2 B5:2 | F#5:4 -:2 | "
        "E5:2 G#5:2 C#6:2 | A5:3 G#5:1 F#5:2 | D#5:2 F#5:2 A5:2 | G#5:4 -:2",
    .figure = {0, 2, 4, 3, 4, 2},
    .first_lead = FLUTE,
    .second_lead = CLARINET,
    .accompaniment = HARP,
    .bass = ACOUSTIC_BASS,
    .drums = "t-t-tt",
};

// The same notes as WORLD at 84 instead of 96, so it takes a seventh longer. It must stay below
// WORLD: statics in one file that are set up at run time are set up from top to bottom, and a copy
// taken earlier could be empty.
const Tune LATER_WORLD = [] {
    Tune tune = WORLD;
    tune.quarters_per_minute = 84;
    tune.first_lead = OBOE;
    tune.accompaniment = NYLON_GUITAR;
    return tune;
}();

// Points to its tune instead of holding it, so that ids can share one. The address of a static is
// a constant, which lets the table be constexpr whatever the tunes hold.
struct Song {
    int id;
    const Tune* tune;
};

// In the order of their ids. Every other id gets a ditty.
constexpr Song SONGS[] = {
    {2, &FIELD},
    {SONG_FIELD, &FIELD},
    {SONG_WORLD_BATTLE, &BATTLE},
    {SONG_RACE, &GALOP},
    {SONG_PASS_LOST, &LAMENT},
    {SONG_LAST_BATTLE, &THRONE},
    {SONG_WORLD, &WORLD},
    {SONG_WOOD, &HUSHWOOD},
    {SONG_BATTLE, &BATTLE},
    {SONG_FAIR, &FAIR},
    {SONG_LURE_BATTLE, &GALOP},
    {SONG_VICTORY, &VICTORY},
    {SONG_AIRSHIP, &FLIGHT},
    {SONG_ZANDREL, &ZANDREL_RIDE},
    {SONG_PASS, &HUNT},
    {SONG_COASTER, &COASTER},
    {SONG_DEFEAT, &LAMENT},
    {SONG_GAME_WON, &VICTORY},
    {SONG_RACE_LOST, &FAIR},
    {SONG_BETTING, &ZANDREL_RIDE},
    {SONG_DIVE, &HUNT},
    {SONG_LATER_WORLD, &LATER_WORLD},
    {SONG_SNOW, &SNOW},
    {SONG_PASS_BATTLE, &MARCH},
    {SONG_DEPTHS, &DEPTHS},
    {SONG_OPENING, &OPENING},
    {SONG_ENDING, &ENDING},
};

// Four bars on two tracks. Key, pace, instrument and figure follow from the id, so that one hears a change of song.
Bytes make_ditty(int id) {
    // The id must not be negative, since % would then give a negative index into these tables.
    constexpr Instrument INSTRUMENTS[] = {TRUMPET, FLUTE, HORN};
    // Half steps from the tonic, each chord with its root first; with C as tonic they are C, Am, F
    // and G. The G leads back to the start.
    constexpr int CHORDS[4][3] = {{0, 4, 7}, {-3, 0, 4}, {-7, -3, 0}, {-5, -1, 2}};
    // Places within a chord, one for each beat. The figure goes by id % 3 and the instrument by id
    // / 3 % 3, so nine ids in a row have nine different pairs.
    constexpr int FIGURES[3][4] = {{0, 1, 2, 1}, {2, 0, 1, 2}, {0, 2, 1, 2}};
    constexpr int BAR = 4 * MIDI_QUARTER, LOUDNESS = 100, VELOCITY = 110;
    // Only the product is taken modulo 12, so the tonic lies between 62 and 73. As 5 and 12 share
    // no factor, twelve ids in a row get twelve different keys: id 1 gets 67, id 2 gets 72, id 3
    // gets 65.
    int tonic = 62 + id * 5 % 12;

    MidiTrack low, high;
    // MIDI counts tempo in microseconds per quarter. The pace runs from 112 to 160 quarters a
    // minute; id 1 has 120, which is 500,000.
    low.tempo(0, 60'000'000 / (112 + id % 7 * 8));
    // The 0 and 1 here must match the channel numbers that the notes below are given.
    seat_player(low, 0, ACOUSTIC_BASS, LOUDNESS);
    seat_player(high, 1, INSTRUMENTS[id / 3 % 3], LOUDNESS);
    // The end marker stands at the end of the fourth bar, not at the last note's end, so that a
    // repeat stays in time. Ids such as 9 and 19 get no markers and play once.
    if (id % 10 != 9) low.marker(0, "loopStart").marker(4 * BAR, "loopEnd");
    for (int bar = 0; bar < 4; bar++) {
        // The root, two octaves down, held for the bar. Like the melody's notes it stops 20 ticks
        // early, so that it is over before the next one starts.
        low.note(bar * BAR, BAR - 20, 0, tonic - 24 + CHORDS[bar][0], VELOCITY);
        for (int beat = 0; beat < 4; beat++)
            high.note(bar * BAR + beat * MIDI_QUARTER, MIDI_QUARTER - 20, 1, tonic + CHORDS[bar][FIGURES[id % 3][beat]],
                      VELOCITY);
    }
    return encode_midi({low, high});
}

}  // namespace

// Works the song out anew at each call, from the table or from the id alone.
Bytes make_song(int id) {
    const auto given = [](int song) { return std::ranges::count(SONGS, song, &Song::id); };
    // find() below stops at the first match, so a second row with the same id would go unnoticed.
    // The check covers only the id asked for; add_songs() reaches the others by asking for each in
    // turn.
    if (given(id) > 1) refuse_taken("song", id, id, given);
    const Song* song = std::ranges::find(SONGS, id, &Song::id);
    if (song == std::end(SONGS)) return make_ditty(id);
    // The name, such as "song 24", goes along with the work so that made_for() knows which song is
    // being arranged.
    return made_for("song " + std::to_string(id), [&] { return arrange_tune(*song->tune); });
}

// Fills both archives from one list that grows in between, so the order of the steps matters.
void add_songs(Game& game) {
    std::vector<ArchiveMember> songs;
    // Starts at 1, so entry 0 of the names gets no song. The names set the range: a row in SONGS
    // with an id past their end would not be made.
    for (int id = 1; id < std::ssize(MIDI_SONG_NAMES); id++)
        songs.push_back({std::string(MIDI_SONG_NAMES[id]) + ".mid", make_song(id)});
    // Assigning copies the list, so the member added below goes into the second archive alone.
    game.archives["data/midi/midi.lgp"] = songs;

    // The same song once more under a second name; its plain .mid is in the list already.
    songs.push_back({std::string(MIDI_SONG_NAMES[SONG_WITH_BANK]) + "_AWE.mid", make_song(SONG_WITH_BANK)});
    game.archives["data/midi/awe.lgp"] = songs;
}

}  // namespace sample
