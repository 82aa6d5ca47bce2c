#pragma once
// Music from written notes.

#include "sound_book.h"
#include "space.h"

#include <string_view>

struct note {
    double at, length;  // beats
    double pitch;       // Hz
    double force = 1;   // 0 to 1
};
using notes = std::vector<note>;

// "e4:2 a4 b4:.5 - c5" : a note and its beats (1 when not said, the same unit for "-", a rest). "c4+e4+g4" sound together;
// "|" only helps the eye.
notes written(std::string_view text, double start = 0, double force = 0.8);

// The notes of a chord, "a2 e3 a3 c4 e4", picked in the order of the digits, one each `step` beats; "." waits.
notes picked(std::string_view chord, std::string_view order, double start, double step, double force = 0.6);

// Plays one note, as long as it rings.
using instrument = wave (*)(random_source& random, double pitch, double seconds, double force);

wave guitar(random_source& random, double pitch, double seconds, double force);
wave piano(random_source& random, double pitch, double seconds, double force);
wave bell(random_source& random, double pitch, double seconds, double force);
wave pad(random_source& random, double pitch, double seconds, double force);   // strings far away
wave reed(random_source& random, double pitch, double seconds, double force);  // an accordion
wave bass(random_source& random, double pitch, double seconds, double force);
wave lead(random_source& random, double pitch, double seconds, double force);   // a cheap synthesiser
wave pluck(random_source& random, double pitch, double seconds, double force);  // its arpeggio
wave kick(random_source& random, double pitch, double seconds, double force);
wave snare(random_source& random, double pitch, double seconds, double force);
wave hat(random_source& random, double pitch, double seconds, double force);

class band {
public:
    band(random_source& random, double beats_a_minute, double beats)
        : random_(random), beat_(60 / beats_a_minute), length_(beats * beat_)
    {
    }

    // `side` from -1, left, to 1; `hall` is how much of the echo the player gets.
    void play(instrument with, const notes& what, double level, double side = 0, double hall = 1);
    void add(const wave& sound, double beat, double level, double side = 0);

    // Closed to a ring: what still sounds at the end goes on at the beginning.
    recording looped(const space& room, double level);
    // Ends by itself; what still sounds dies away.
    recording ended(const space& room, double level, double tail);

private:
    recording mixed(const space& room, double level);

    random_source& random_;
    double beat_, length_;
    wave left_, right_, to_hall_;
};

// The music as it sounds from an old tape, through a small loudspeaker on a wall.
recording on_tape(random_source& random, recording music, double wear);
