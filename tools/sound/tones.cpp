/*
 * Makes the raw sounds that the chained calls of wave then shape. Sines, saws and pulses share one
 * oscillator, which follows a pitch curve by adding up phase; struck things, strings and voices
 * each run their own loop over the samples. Chance comes only from the random source passed in, so
 * the result depends on the order of the draws. Waves come back exactly as long as `seconds` asks,
 * which callers that loop or mix them count on.
 */
#include "tones.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

// Rounds the corner of a saw's jump; `phase` and `step` in turns.
double rounded_jump(double phase, double step)
{
    // The correction reaches one step to either side of the jump and is 0 elsewhere. At phase 0 it
    // gives -1, so a saw, there at -1, comes out at 0, halfway through its jump. A step of 0
    // reaches neither division.
    if (phase < step) {
        const double t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        const double t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

// Through the vocal cords: they open slowly and clap shut, which is what makes a voice bright.
double air_flow(double phase)
{
    // Opens from 0 to 1 in 0.4 of a turn, closes in 0.16 and stays shut for the rest. The quarter
    // cosine is steepest just where it reaches 0, and that sudden stop holds the high overtones.
    if (phase < 0.4)
        return 0.5 - 0.5 * std::cos(pi * phase / 0.4);
    return phase < 0.56 ? std::cos(pi / 2 * (phase - 0.4) / 0.16) : 0;
}

// `shape` gets the phase, from 0 to below 1, and the step to the next sample, both in turns. The
// pitch must lie between 0 and the sample rate, since only one turn is taken off at a time.
template <typename Shape> wave oscillate(const curve& pitch, double seconds, Shape shape)
{
    wave out(seconds);
    const std::vector<float> pitches = pitch.samples(out.size());
    double phase = 0;
    for (std::size_t i = 0; i < out.size(); ++i) {
        // 441 Hz gives a step of 0.01, a turn in 100 samples. Adding up steps, rather than
        // multiplying time by pitch, keeps the wave unbroken when the pitch moves.
        const double step = pitches[i] / sample_rate;
        out[i] = float(shape(phase, step));
        phase += step;
        if (phase >= 1)
            phase -= 1;
    }
    return out;
}

}

wave noise(random_source& random, double seconds)
{
    wave out(seconds);
    for (float& sample : out)
        sample = float(random.real(-1, 1));
    return out;
}

wave sine(const curve& pitch, double seconds)
{
    return oscillate(pitch, seconds, [](double phase, double) { return std::sin(2 * pi * phase); });
}

wave saw(const curve& pitch, double seconds)
{
    return oscillate(pitch, seconds, [](double phase, double step) { return 2 * phase - 1 - rounded_jump(phase, step); });
}

wave pulse(const curve& pitch, double width, double seconds)
{
    return oscillate(pitch, seconds, [width](double phase, double step) {
        // The phase counted from the falling edge: with width 0.25, phase 0.25 gives 0 and phase
        // 0.1 gives 0.85. Each of the two edges gets its own rounding, with opposite signs.
        const double second = phase + 1 - width - std::floor(phase + 1 - width);
        return (phase < width ? 1.0 : -1.0) + rounded_jump(phase, step) - rounded_jump(second, step);
    });
}

curve wander(random_source& random, double seconds, double from, double to, double rate)
{
    // There is at least one knot, at time 0, as curve requires. The last one can fall short of the
    // end by at most half a mean step; curve holds its level from there. `rate` must be above 0.
    std::vector<curve::knot> knots;
    for (double time = 0; time < seconds + 1 / rate; time += random.real(0.5, 1.5) / rate)
        knots.push_back({time, random.real(from, to)});
    return curve(std::move(knots));
}

wave struck(const std::vector<ring>& rings, double seconds)
{
    // Each ring is a point that turns and shrinks. Four go side by side: one alone would wait for itself at every step.
    constexpr std::size_t lanes = 4;
    wave out(seconds);
    for (std::size_t first = 0; first < rings.size(); first += lanes) {
        double cosine[lanes]{}, sinus[lanes]{}, x[lanes]{}, y[lanes]{}, longest = 0;
        // Lanes without a ring stay at 0 and add nothing, so five rings make one full group and
        // one with a single ring.
        for (std::size_t k = 0; k < lanes && first + k < rings.size(); ++k) {
            const ring& r = rings[first + k];
            // `shrink` is the factor for one sample that leaves a thousandth after r.seconds: 0.12
            // s is 5292 samples, which gives about 0.9987.
            const double turn = 2 * pi * r.pitch / sample_rate, shrink = std::pow(0.001, 1 / (r.seconds * sample_rate));
            cosine[k] = std::cos(turn) * shrink;
            sinus[k] = std::sin(turn) * shrink;
            // The point starts on the x axis and the output reads y, so each ring begins at 0,
            // without a click.
            x[k] = r.level;
            longest = std::max(longest, r.seconds);
        }
        // At 1.3 times its fading time a ring is 78 dB down, and the rest isn't worth computing.
        const std::size_t end = std::min(out.size(), std::size_t(longest * 1.3 * sample_rate));
        for (std::size_t i = 0; i < end; ++i) {
            out[i] += float(y[0] + y[1] + y[2] + y[3]);
            for (std::size_t k = 0; k < lanes; ++k) {
                // y needs the old x, so the new one waits in `next`.
                const double next = x[k] * cosine[k] - y[k] * sinus[k];
                y[k] = x[k] * sinus[k] + y[k] * cosine[k];
                x[k] = next;
            }
        }
    }
    return out;
}

wave scatter(
    random_source& random, const wave& grain, const curve& rate, double seconds, double pitch_spread, double level_spread)
{
    wave out(seconds);
    const std::vector<float> rates = rate.samples(out.size());
    constexpr std::size_t stride = 32;
    for (std::size_t i = 0; i < out.size(); i += stride) {
        // At most one grain starts in each 32 samples. A rate of 22 gives a chance of 0.016; above
        // 44100 / 32, about 1378 a second, more rate brings no more grains.
        if (random.unit() * sample_rate >= rates[i] * stride)
            continue;
        wave copy = grain;
        // The spread is in octaves: 0.8 means factors from 0.57 to 1.74. A higher copy is also
        // shorter.
        copy.stretch(std::pow(2, random.real(-pitch_spread, pitch_spread)));
        const double level = std::pow(10, -random.real(0, level_spread)) * (random.chance(50) ? 1 : -1);
        // Grains are cut at the end, so the wave never grows past `seconds`.
        const std::size_t end = std::min(out.size() - i, copy.size());
        for (std::size_t k = 0; k < end; ++k)
            out[i + k] += float(copy[k] * level);
    }
    return out;
}

wave string(random_source& random, double pitch, double seconds, double brightness)
{
    // A delay line as long as one swing, fed with a pick's noise and losing its heights with every turn.
    const double period = sample_rate / pitch - 0.5;
    // The averaging below delays by half a sample, which `period` has already left out. 441 Hz
    // leaves 99.5: a line of 100 samples, read halfway between the two oldest.
    const std::size_t length = std::size_t(period);
    const double share = period - double(length);
    std::vector<float> line(length + 1);
    double smooth = 0;
    for (float& sample : line) {
        smooth += (random.real(-1, 1) - smooth) * (0.15 + 0.75 * brightness);
        sample = float(smooth);
    }

    wave out(seconds);
    // The loss for one turn, so that 60 dB are gone after 900 / pitch seconds, held between 1.5
    // and 9: 3 s at 300 Hz.
    const double loss = std::pow(0.001, 1 / (pitch * std::clamp(900 / pitch, 1.5, 9.0)));
    double last = 0;
    std::size_t place = 0;
    for (std::size_t i = 0; i < out.size(); ++i) {
        const std::size_t next = place + 1 < line.size() ? place + 1 : 0;
        const double read = line[place] * share + line[next] * (1 - share);
        const double kept = (read + last) / 2 * loss;
        last = read;
        out[i] = float(read);
        line[place] = float(kept);
        place = next;
    }
    return out.high_pass(60);
}

wave voice(random_source& random, const throat& t, double seconds)
{
    // Roughness makes each swing of the cords a little too long and too loud or too quiet.
    wave source(seconds);
    const std::vector<float> pitches = t.pitch.samples(source.size());
    double phase = 0, wobble = 1, loudness = 1, last = 0;
    for (std::size_t i = 0; i < source.size(); ++i) {
        const double step = pitches[i] * wobble / sample_rate;
        phase += step;
        if (phase >= 1) {
            phase -= 1;
            // New values are drawn only as a turn begins, when the flow is near 0, so the change
            // of loudness makes no click. At full roughness the step varies from 0.65 to 1.35
            // times, which keeps it above 0 for the division below.
            wobble = 1 + random.real(-0.35, 0.35) * t.roughness;
            loudness = 1 - random.unit() * t.roughness * 0.8;
        }
        const double flow = air_flow(phase) * loudness;
        // The mouth is driven by the change of the flow. Dividing by the step makes it a slope per
        // turn, so a higher voice isn't louder for its pitch alone.
        source[i] = float((flow - last) / (step * 8));
        last = flow;
    }
    source.add(noise(random, seconds).high_pass(500), 0, t.breath + t.roughness * 0.15);

    wave out(seconds);
    for (const formant& f : t.mouth) {
        wave part = source;
        out.add(part.band_pass(f.pitch, f.resonance), 0, f.level);
    }
    // low_pass changes `source` itself, so this has to come after the formants have taken their
    // copies.
    out.add(source.low_pass(600), 0, 0.15);
    return out.shape(t.level);
}
