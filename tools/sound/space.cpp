/*
 * Makes echoes by running a sound through eight delay lines that feed one another, and builds the
 * forest's answer from shaped noise instead. reflect does the work for one or two channels; echo
 * and echo_around return its echo alone, while in_space and spread put the dry sound back in.
 */
#include "space.h"

#include "tones.h"

#include <array>
#include <cmath>
#include <utility>

namespace {

constexpr int lines = 8;

// Eight delay lines that feed each other through a Householder mirror: dense, without a ring of its own.
recording reflect(const wave& sound, const space& s, bool both)
{
    constexpr std::array<double, lines> milliseconds{29.7, 37.1, 41.1, 43.7, 53.3, 61.9, 71.3, 83.9};
    struct delay {
        std::vector<float> line;
        std::size_t place = 0;
        double loss = 0, dull = 0;
    };
    std::array<delay, lines> delays;
    for (int i = 0; i < lines; ++i) {
        const double seconds = milliseconds[i] / 1000 * s.size;
        // The odd bit also keeps a line from being empty, since the loop reads line[0] at once.
        delays[i].line.resize(std::size_t(seconds * sample_rate) | 1);
        // Each pass loses its share of 60 dB: a line of 0.1 seconds in a space of 1 second keeps
        // 0.5 per pass, and ten passes give 0.001.
        delays[i].loss = std::pow(0.001, seconds / s.seconds);
    }
    const double open = 1 - std::exp(-2 * pi * s.brightness / sample_rate);

    const double length = sound.seconds() + s.seconds * 1.1;
    wave left(length), right(both ? length : 0);
    for (std::size_t i = 0; i < left.size(); ++i) {
        std::array<double, lines> out;
        double sum = 0;
        for (int k = 0; k < lines; ++k) {
            delay& d = delays[k];
            d.dull += (d.line[d.place] - d.dull) * open;
            sum += out[k] = d.dull * d.loss;
        }
        const double in = i < sound.size() ? sound[i] : 0;
        for (int k = 0; k < lines; ++k) {
            delay& d = delays[k];
            // The mirror keeps the energy, so only loss and dull make the echo fade. It needs the
            // sum of all eight outputs, hence the separate loop above. The tiny constant keeps
            // silence out of the slow denormal floats.
            d.line[d.place] = float(out[k] - sum * 2 / lines + (k % 2 ? in : -in) + 1e-20);
            if (++d.place == d.line.size())
                d.place = 0;
        }
        left[i] = float((out[0] + out[2] - out[4] + out[6]) / 2);
        if (both)
            right[i] = float((out[1] - out[3] + out[5] + out[7]) / 2);
    }
    return {std::move(left), std::move(right)};
}

}

wave echo(const wave& sound, const space& s) { return reflect(sound, s, false).left; }
recording echo_around(const wave& sound, const space& s) { return reflect(sound, s, true); }

wave in_space(wave sound, const space& s, double level)
{
    const wave back = echo(sound, s);
    return sound.add(back, 0, level);
}

recording spread(const wave& sound, const space& s, double level)
{
    recording out = echo_around(sound, s);
    out.left.gain(level).add(sound);
    out.right.gain(level).add(sound);
    return out;
}

wave forest_answer(random_source& random, double seconds, double brightness)
{
    std::vector<curve::knot> level{{0, 0.02}, {0.03, 1}};
    double strength = 1;
    for (double time = 0.08; time < seconds; time += random.real(0.06, 0.14)) {
        // Falls to 0.004 at the end, about 0.063 halfway. Each round adds a dip and, 18 ms later,
        // a peak; steps of at least 60 ms keep the knots in order.
        strength = std::pow(0.004, time / seconds);
        level.push_back({time, strength * random.real(0.35, 0.7)});
        level.push_back({time + 0.018, strength * random.real(0.8, 1.5)});
    }
    level.push_back({seconds + 0.05, 0.002});
    return noise(random, seconds + 0.05)
        .low_pass({{0, brightness}, {seconds, brightness * 0.16}}, 0.6)
        .high_pass(130)
        .shape(curve(std::move(level)));
}
