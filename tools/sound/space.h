#pragma once
// The echoes of halls and forests.

#include "wave.h"

struct space {
    double seconds = 1;        // until an echo has faded by 60 dB
    double brightness = 4000;  // what the walls give back, up to this pitch
    double size = 1;           // 1 is a hall; trees stand at 3
};

// Only the echo, which is longer than the sound by the fading time.
wave echo(const wave& sound, const space& s);
recording echo_around(const wave& sound, const space& s);

// The sound with its echo.
wave in_space(wave sound, const space& s, double level);
recording spread(const wave& sound, const space& s, double level);

// The echo of a blast in a forest: the blast torn to pieces, and a wash
// that darkens, with a few trunks and slopes standing out.
wave forest_answer(random_source& random, double seconds, double brightness);
