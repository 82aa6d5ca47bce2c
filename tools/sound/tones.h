#pragma once
// The sources of sounds: noise, tones, struck things, strings and throats.

#include "wave.h"

#include <vector>

wave noise(random_source& random, double seconds);  // white, -1 to 1
wave sine(const curve& pitch, double seconds);
wave saw(const curve& pitch, double seconds);  // without the aliases of a naive one
wave pulse(const curve& pitch, double width, double seconds);

// A value that wanders between two levels, by a new step about `rate` times a second; for gusts and unsteady pitches.
curve wander(random_source& random, double seconds, double from, double to, double rate);

// Something solid after a blow: each way in which it can ring, with the time until it has faded by 60 dB.
struct ring {
    double pitch, seconds, level;
};
wave struck(const std::vector<ring>& rings, double seconds);

// Little blows at random times, each a copy of `grain` at its own pitch and level. `rate` is how many a second.
wave scatter(random_source& random, const wave& grain, const curve& rate, double seconds, double pitch_spread = 0.3,
    double level_spread = 0.8);

// A plucked string; `brightness` 0 to 1.
wave string(random_source& random, double pitch, double seconds, double brightness);

// An animal's or a person's voice: a rough source in a mouth with two or three formants.
struct formant {
    curve pitch;
    double resonance, level;
};
struct throat {
    curve pitch;
    curve level;
    double roughness = 0.2;  // 0 sings, 1 rasps
    double breath = 0.1;     // air beside the voice
    std::vector<formant> mouth;
};
wave voice(random_source& random, const throat& t, double seconds);
