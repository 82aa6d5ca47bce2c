/*
 * Turns written notes into stereo music. Text becomes a list of notes timed in beats, an
 * instrument renders each as a mono wave, and the band sums these into a left side, a right side
 * and a mono feed for the echo. All playing has to come before looped or ended, which mix what has
 * been gathered so far and then close or fade it. The finished recording can go through on_tape.
 * Chance comes from a source that is handed in, so the order of calls decides what each note
 * draws.
 */
#include "score.h"

#include "core/text.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

double pitch_of(std::string_view name)
{
    // The dots hold the places of the black keys, so the index counts semitones above c. "a" sits
    // at 9, which makes a4 exactly 440 Hz; "eb4" gives (4 - 1 - 9) / 12 = -0.5 octaves, about 311
    // Hz. The octave is the last character alone, so one digit.
    constexpr std::string_view letters = "c.d.ef.g.a.b";
    const std::size_t letter = letters.find(name.empty() ? '?' : name[0]);
    if (letter == std::string_view::npos || name.size() < 2)
        throw std::runtime_error("no note: " + std::string(name));
    const double bend = name[1] == '#' ? 1 : name[1] == 'b' ? -1 : 0;
    const int octave = name.back() - '0';
    return 440 * std::pow(2, (double(letter) + bend - 9) / 12 + octave - 4);
}

std::vector<std::string> words(std::string_view text)
{
    std::vector<std::string> out = split(text, " ");
    // written reads word[0] unchecked, so the empty words that doubled spaces leave must go here.
    std::erase_if(out, [](const std::string& word) { return word.empty() || word == "|"; });
    return out;
}

// Two or three strings a little apart in pitch.
wave chorus(wave (*voice)(const curve&, double), double pitch, double seconds, std::initializer_list<double> detune)
{
    wave out(seconds);
    // Each voice gets an equal share, so adding a string to the list does not add to the summed
    // level.
    for (const double factor : detune)
        out.add(voice(pitch * factor, seconds), 0, 1.0 / double(detune.size()));
    return out;
}

}

notes written(std::string_view text, double start, double force)
{
    // Time moves on once per word, not per note, so the names of a chord share one start. "e4:2 a4
    // b4:.5 - c5" from 0 puts the notes at 0, 2, 3 and 4.5; the rest covers 3.5 to 4.5.
    notes out;
    for (const std::string& word : words(text)) {
        const std::size_t colon = word.find(':');
        const double beats = colon == std::string::npos ? 1 : parse_number(word.substr(colon + 1), 1);
        if (word[0] != '-')
            for (const std::string& name : split(std::string_view(word).substr(0, colon), "+"))
                out.push_back({start, beats, pitch_of(name), force});
        start += beats;
    }
    return out;
}

notes picked(std::string_view chord, std::string_view order, double start, double step, double force)
{
    const std::vector<std::string> strings = words(chord);
    notes out;
    for (std::size_t i = 0; i < order.size(); ++i)
        if (order[i] != '.') {
            // Digits count from 1. One beyond the chord takes its last string, so "9" on five
            // strings plays the fifth.
            const std::size_t which = std::min<std::size_t>(order[i] - '1', strings.size() - 1);
            // The place in `order` sets the time, so a dot still costs a step. Notes last 4 beats
            // whatever the step, to ring into each other. The accent on the first can pass 1;
            // band::play clamps it.
            out.push_back({start + double(i) * step, 4, pitch_of(strings[which]), i == 0 ? force * 1.3 : force});
        }
    return out;
}

wave guitar(random_source& random, double pitch, double seconds, double force)
{
    wave out = string(random, pitch, std::min(seconds + 0.6, 4.5), 0.25 + 0.45 * force);
    out.add(noise(random, 0.006).band_pass(1800, 1), 0, 0.1 * force);  // the finger
    return out.peak(108, 1.5, 0.5).peak(215, 2, 0.4).low_pass(1800 + 4200 * force).gain(force).fade(0.001, 0.5);
}

wave piano(random_source& random, double pitch, double seconds, double force)
{
    std::vector<ring> partials;
    for (int i = 1; i <= 9 && pitch * i < 9000; ++i) {
        const double stretched = pitch * i * std::sqrt(1 + 0.0004 * i * i);
        // A soft touch is duller, not just quieter: the level falls as i to the power -1.2 at full
        // force, but -2.5 at none. Low notes ring longer, within 1 to 9 seconds before the
        // division: 440 Hz gets about 3.2.
        const double level = std::pow(i, -1.2 - 1.3 * (1 - force)), fading = std::clamp(1400 / pitch, 1.0, 9.0) / std::sqrt(i);
        partials.push_back({stretched, fading, level});
        // A second string slightly sharp beats slowly against the first, about 0.4 times a second
        // at 440 Hz.
        partials.push_back({stretched * 1.0009, fading * 1.3, level * 0.5});
    }
    return struck(partials, seconds + 0.5)
        .add(noise(random, 0.012).low_pass(900), 0, 0.15 * force)
        .gain(force * 0.6)
        .fade(0.002, 0.4);
}

wave bell(random_source&, double pitch, double seconds, double force)
{
    return struck({{pitch, 4, 1}, {pitch * 2.01, 2.5, 0.35}, {pitch * 2.76, 1.6, 0.4}, {pitch * 5.4, 0.5, 0.2}}, seconds + 2.5)
        .gain(force * 0.6)
        .fade(0.002, 0.8);
}

wave pad(random_source& random, double pitch, double seconds, double force)
{
    const double length = seconds + 1.6;
    return chorus(saw, pitch, length, {0.9965, 1, 1.0041})
        .low_pass(wander(random, length, pitch * 2, pitch * 4, 0.5), 0.6)
        .gain(force * 0.7)
        .fade(std::min(1.4, length * 0.4), 1.5);
}

wave reed(random_source& random, double pitch, double seconds, double force)
{
    const curve shaken = wander(random, seconds + 0.1, pitch * 0.997, pitch * 1.003, 6);
    // One reed wavers and the other stands steady 0.6 percent higher; their beating, around 2.6 Hz
    // at 440, makes the tremble.
    return pulse(shaken, 0.3, seconds + 0.05)
        .add(pulse(pitch * 1.006, 0.35, seconds + 0.05), 0, 0.8)
        .peak(1500, 1.5, 0.6)
        .low_pass(3600)
        .high_pass(180)
        .gain(force * 0.35)
        .fade(0.035, 0.06);
}

wave bass(random_source&, double pitch, double seconds, double force)
{
    return sine(pitch, seconds + 0.1)
        .add(saw(pitch, seconds + 0.1).low_pass(pitch * 4), 0, 0.35)
        .shape({{0, 1}, {seconds + 0.1, 0.35}})
        .gain(force)
        .fade(0.008, 0.08);
}

wave lead(random_source& random, double pitch, double seconds, double force)
{
    const double length = seconds + 0.25;
    return chorus(saw, pitch, length, {0.997, 1.003})
        .add(pulse(wander(random, length, pitch * 0.996, pitch * 1.004, 9), 0.5, length), 0, 0.3)
        .low_pass({{0, 3800}, {length, 1700}}, 1.1)
        .gain(force * 0.5)
        .fade(0.02, 0.24);
}

wave pluck(random_source&, double pitch, double, double force)
{
    // Always 0.4 seconds, whatever the note's length; the unnamed parameters are there to fit
    // `instrument`.
    return saw(pitch, 0.4)
        .add(pulse(pitch * 1.004, 0.3, 0.4), 0, 0.6)
        .low_pass({{0, 4200}, {0.25, 500}}, 1.8)
        .shape({{0, 1}, {0.4, 0.02}})
        .gain(force * 0.5)
        .fade(0.002, 0.05);
}

wave kick(random_source& random, double, double, double force)
{
    return sine({{0, 160}, {0.04, 62}, {0.3, 44}}, 0.32)
        .shape({{0, 1}, {0.32, 0.01}})
        .add(noise(random, 0.004).low_pass(2500), 0, 0.4)
        .gain(force);
}

wave snare(random_source& random, double, double, double force)
{
    return noise(random, 0.22)
        .band_pass(2300, 0.6)
        .shape({{0, 1}, {0.22, 0.01}})
        .add(struck({{185, 0.12, 1}, {330, 0.08, 0.5}}, 0.15), 0, 0.6)
        .gain(force);
}

wave hat(random_source& random, double, double seconds, double force)
{
    // The note's length opens the hat: 0.25 seconds give 0.08 of noise. The shape must end at that
    // same time.
    return noise(random, 0.03 + 0.2 * seconds).high_pass(7000).shape({{0, 1}, {0.03 + 0.2 * seconds, 0.01}}).gain(force * 0.6);
}

void band::play(instrument with, const notes& what, double level, double side, double hall)
{
    for (const note& n : what) {
        // Nobody plays like a clock.
        const double at = std::max(0.0, n.at * beat_ + random_.real(-0.009, 0.009)),
                     force = std::clamp(n.force * random_.real(0.88, 1.08), 0.0, 1.0);
        const wave sound = with(random_, n.pitch, n.length * beat_, force);
        // A quarter circle keeps the power even across the stage: side 0 gives both channels 0.71,
        // side -1 gives all to the left.
        left_.add(sound, at, level * std::cos((side + 1) * pi / 4));
        right_.add(sound, at, level * std::sin((side + 1) * pi / 4));
        to_hall_.add(sound, at, level * hall);
    }
}

void band::add(const wave& sound, double beat, double level, double side)
{
    left_.add(sound, beat * beat_, level * std::cos((side + 1) * pi / 4));
    right_.add(sound, beat * beat_, level * std::sin((side + 1) * pi / 4));
}

recording band::mixed(const space& room, double level)
{
    // Only the echo is made here, from the mono feed; left_ and right_ are copied below, so the
    // band itself stays as it was.
    const recording back = echo_around(to_hall_, room);
    recording out{left_, right_};
    out.left.add(back.left, 0.02, level);
    out.right.add(back.right, 0.02, level);
    // The longer side sets the length for both, so neither loses its end.
    const double seconds = std::max(out.left.seconds(), out.right.seconds());
    out.left.cut(seconds);
    out.right.cut(seconds);
    return out;
}

recording band::looped(const space& room, double level)
{
    recording out = mixed(room, level);
    for (wave* side : {&out.left, &out.right}) {
        const std::size_t length = std::size_t(length_ * sample_rate);
        // The overhang must be copied before the cut removes it, then lands on the start. At 120
        // beats a minute, 32 beats last 16 seconds; a note sounding until 17.5 goes on through the
        // first 1.5 of the loop. The min leaves `rest` empty when nothing hangs over.
        const wave rest(std::vector<float>(side->begin() + std::min(length, side->size()), side->end()));
        side->cut(length_).add(rest);
    }
    return out;
}

recording band::ended(const space& room, double level, double tail)
{
    // The fade is as long as the tail, so it begins at length_ and leaves the written beats alone.
    recording out = mixed(room, level);
    for (wave* side : {&out.left, &out.right})
        side->cut(length_ + tail).fade(0, tail);
    return out;
}

recording on_tape(random_source& random, recording music, double wear)
{
    // The motor drags: both sides slow down and catch up together.
    const double seconds = music.left.seconds();
    // One reading speed per sample, around 1: with wear 1 it stays about 0.16 percent either way.
    // Drawn once for both sides, or they would drift apart.
    const std::vector<float> drag = wander(random, seconds, 1 - 0.0016 * wear, 1 + 0.0016 * wear, 1.6).samples(music.left.size());
    const wave crackle = scatter(random, noise(random, 0.0015), 3 * wear, seconds, 0.5, 1.2);
    for (wave* side : {&music.left, &music.right}) {
        wave out(seconds);
        double place = 0;
        for (std::size_t i = 0; i < out.size(); ++i) {
            // `place` runs through the source in fractions of a sample, so the value is blended
            // from two neighbours. Past the last pair nothing is written.
            const std::size_t left = std::size_t(place);
            const float share = float(place - double(left));
            if (left + 1 < side->size())
                out[i] = (*side)[left] * (1 - share) + (*side)[left + 1] * share;
            place += drag[i];
        }
        // Each side is brought to the same average before the drive, so wear bends quiet and loud
        // music alike. The floor of 1e-6 keeps a silent side from dividing by zero.
        const double loudness = out.average_level();
        *side = out.gain(0.25 / std::max(1e-6, loudness))
                    .high_pass(90 + 90 * wear)
                    .low_pass(9500 - 3800 * wear)
                    .drive(1 + wear)
                    .add(noise(random, seconds).band_pass(5200, 0.5), 0, 0.004 * wear)
                    .add(crackle, 0, 0.05 * wear);
    }
    return music;
}
