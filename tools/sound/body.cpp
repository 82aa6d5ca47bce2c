// The player's own body, and what is done to it.

#include "sound_book.h"

namespace {

// Geiger counter: every particle is one click of the tube, at random.
wave counter(random_source& random, double rate, double seconds)
{
    // Built once and scattered, so all clicks of a sound share one timbre, as clicks of one tube
    // should.
    wave click = struck({{2350, 0.006, 1}, {3900, 0.003, 0.6}}, 0.009).add(noise(random, 0.0008), 0, 1);
    wave out = scatter(random, click, rate, seconds, 0.03, 0.15);
    // A click that starts near the end may hang over it; the cut restores the exact length.
    return out.cut(seconds).fade(0, 0.005);
}

// The first formant slides over a whole second, but a cough lasts 0.17 s, so it only gets from 640
// to about 626 Hz.
const std::vector<formant> human{{{{0, 640}, {1, 560}}, 5, 1}, {1150, 7, 0.5}, {2550, 8, 0.2}};

wave chew(random_source& random, double seconds, double wetness)
{
    wave out(seconds);
    // Bites start 0.17 to 0.24 s apart, which gives six to eight of them in 1.6 s. None starts in
    // the last 0.2 s, so a bite of 0.09 s always ends before the final fade. Wetness is only the
    // level of the small rising blip that closes a bite.
    for (double at = 0.08; at < seconds - 0.2; at += random.real(0.17, 0.24))
        out.add(noise(random, 0.09)
                    .band_pass({{0, 900}, {0.09, random.real(1300, 2300)}}, 2)
                    .shape(wander(random, 0.09, 0.1, 1, 90))
                    .fade(0.015, 0.04),
               at, random.real(0.5, 1))
            .add(sine({{0, 300}, {0.03, 600}}, 0.03).fade(0.01, 0.01), at + 0.06, wetness);
    return out.cut(seconds).fade(0, 0.05);
}

// The pitch dips from 240 to 170 Hz and then leaps to 420: the throat closes, then lets go.
wave gulp(random_source& random)
{
    return sine({{0, 240}, {0.05, 170}, {0.11, 420}}, 0.12)
        .fade(0.02, 0.03)
        .add(noise(random, 0.1).band_pass(500, 3).fade(0.02, 0.05), 0, 0.5);
}

wave rattle(random_source& random, double seconds, double pitch, double rate)
{
    return scatter(random, struck({{pitch, 0.012, 1}, {pitch * 1.7, 0.008, 0.6}}, 0.016), rate, seconds, 0.2, 0.6)
        .fade(0.02, 0.05);
}

// One wander moves the band and another the loudness, down to 0.05, so the noise falls apart into
// single strokes of cloth. The fades take 0.23 s together, so keep the length above that; the
// shortest used is 0.3.
wave wrap(random_source& random, double seconds)
{
    return noise(random, seconds)
        .band_pass(wander(random, seconds, 1200, 3400, 14), 0.9)
        .shape(wander(random, seconds, 0.05, 1, 11))
        .fade(0.08, 0.15);
}

// The fades cover nine tenths of the length, so there is hardly a level part: the breath swells
// and sinks. The band is highest halfway and ends lower than it began.
wave breathe(random_source& random, double seconds, double pitch)
{
    return noise(random, seconds)
        .band_pass({{0, pitch * 0.8}, {seconds * 0.5, pitch}, {seconds, pitch * 0.6}}, 1.4)
        .fade(seconds * 0.4, seconds * 0.5);
}

}

void add_body(sound_book& book)
{
    // From low to high the clicks come about five times as fast at each step, 4, 22 and 110, and
    // the level rises by 3 each time. All three pass the same last argument.
    book.add(
        "snd_radiation_low", -27, [](random_source& r) { return counter(r, 4, 4); }, "radiation");
    book.add(
        "snd_radiation_medium", -24, [](random_source& r) { return counter(r, 22, 3); }, "radiation");
    // A faint 2900 Hz tone is chopped by the pulse to make an alarm. The low pass follows the
    // chopping, so that it rounds off the hard edges this leaves.
    book.add(
        "snd_radiation_high", -21,
        [](random_source& r) { return counter(r, 110, 3).add(sine(2900, 3).multiply(pulse(3, 0.5, 3)).low_pass(5000), 0, 0.04); },
        "radiation");

    book.add(
        "snd_heart", -19,
        [](random_source&) {
            // Nothing random goes in, so both beats of the heart are the same shape at two
            // pitches. At 78 the thump falls from 117 to 55 Hz and the overtone from 351 to 218.
            const auto beat = [](double pitch) {  // the overtone is for small speakers
                return sine({{0, pitch * 1.5}, {0.13, pitch * 0.7}}, 0.15)
                    .add(sine({{0, pitch * 4.5}, {0.13, pitch * 2.8}}, 0.15), 0, 0.6)
                    .shape({{0, 0}, {0.012, 1}, {0.15, 0.005}});
            };
            // The second beat is higher and weaker and ends at 0.45 s; the rest of the second is
            // the pause. The low pass comes after the drive, to take the edge off the harmonics
            // that the drive adds.
            return wave(1).add(beat(78), 0.02).add(beat(94), 0.3, 0.7).drive(2).low_pass(650).fade(0, 0.02);
        },
        "heart");

    book.add("snd_player_bleed", -21, [](random_source& r) {  // air through the teeth, to be heard in a fight
        // The sharp breath in ends at 0.3 s, exactly where the lower breath out begins.
        return wave(0.6).add(breathe(r, 0.3, 3800)).add(breathe(r, 0.28, 1500), 0.3, 0.7).fade(0, 0.05);
    });
    book.add("snd_player_hunger", -22, [](random_source& r) {  // the stomach turns
        const curve growl{{0, 75}, {0.4, 120}, {0.7, 68}, {1.2, 110}, {1.5, 60}};
        // The growl is multiplied by very slow noise, which makes it gurgle unevenly. A low pass
        // at 22 Hz leaves little of the noise, hence the gain of 9 to bring it back up.
        return saw(growl, 1.5)
            .multiply(noise(r, 1.5).low_pass(22).gain(9))
            .low_pass(420, 2)
            .add(noise(r, 1.5).band_pass({{0, 180}, {0.8, 420}, {1.5, 160}}, 5).shape(wander(r, 1.5, 0, 1, 14)), 0, 0.6)
            .fade(0.15, 0.4);
    });
    book.add("snd_player_thirst", -25, [](random_source& r) {  // a dry cough
        // The random source is held by reference, which is fine as the lambda is used only inside
        // this call. The burst of noise at the front is the throat bursting open; without it the
        // cough would be a short bark.
        const auto cough = [&](double pitch) {
            return voice(
                r, {{{0, pitch}, {0.12, pitch * 0.7}}, {{0, 0}, {0.01, 1}, {0.05, 0.5}, {0.16, 0}}, 0.9, 1.6, human}, 0.17)
                .add(noise(r, 0.012).band_pass(1300, 1), 0, 1.2);
        };
        return wave(0.8).add(cough(150)).add(cough(135), 0.26, 0.85).add(breathe(r, 0.25, 1800), 0.47, 0.2).fade(0, 0.05);
    });
    book.add("snd_player_fatigue", -22, [](random_source& r) {  // a yawn
        // The first two resonances climb until 0.6 s and sink again, and that is the jaw opening
        // and closing. The loudness peaks later, at 0.8 s.
        return voice(r,
            {{{0, 125}, {0.5, 190}, {1.5, 95}}, {{0, 0}, {0.5, 0.7}, {0.8, 1}, {1.6, 0}}, 0.12, 1.1,
                {{{{0, 380}, {0.6, 780}, {1.6, 420}}, 5, 1}, {{{0, 900}, {0.6, 1250}, {1.6, 800}}, 7, 0.5}, {2500, 8, 0.12}}},
            1.6);
    });
    book.add("snd_player_wound", -18, [](random_source& r) {  // a groan, teeth shut
        // The resonances stand still here, unlike the yawn's, because the jaw does not move.
        return voice(r,
            {{{0, 165}, {0.1, 185}, {0.6, 110}}, {{0, 0}, {0.03, 1}, {0.25, 0.7}, {0.65, 0}}, 0.45, 0.5,
                {{460, 5, 1}, {1050, 6, 0.45}, {2400, 8, 0.15}}},
            0.66);
    });

    // Using things; the item's use lasts as long as its animation, not as its sound.
    book.add("snd_medikit_1", -26, [](random_source& r) {
        // Wrapping, pills, a long winding of 0.9 s that ends at 1.45, and there the tape is torn.
        // The tear grows louder to its end and stops dead, with no fade, as a rip does.
        return wave(1.8)
            .add(wrap(r, 0.3), 0, 0.8)
            .add(rattle(r, 0.25, 2600, 45), 0.25, 0.5)
            .add(wrap(r, 0.9), 0.55)
            .add(noise(r, 0.16).high_pass(2500).shape({{0, 0.2}, {0.16, 1}}), 1.45, 0.5)
            .cut(1.8)
            .fade(0, 0.08);
    });
    book.add("snd_bandage", -27, [](random_source& r) {
        // The tear comes first here, then two windings, the second starting at 0.8 s as the first
        // ends.
        return wave(1.5)
            .add(noise(r, 0.14).high_pass(2500).shape({{0, 0.2}, {0.14, 1}}), 0, 0.5)
            .add(wrap(r, 0.6), 0.2)
            .add(wrap(r, 0.55), 0.8)
            .cut(1.5)
            .fade(0, 0.1);
    });
    book.add("snd_pills", -22, [](random_source& r) {
        return wave(1.2)
            .add(rattle(r, 0.4, 3300, 60))
            .add(struck({{1250, 0.03, 1}, {2100, 0.02, 0.5}}, 0.05), 0.45, 0.7)
            .add(gulp(r), 0.85, 0.7)
            .cut(1.2);
    });
    book.add("snd_injector", -26, [](random_source& r) {
        // The cap clicks, the needle knocks at 0.3 s, and the hiss starts 0.02 s later, sinking
        // from 6200 to 3000 Hz as the pressure goes.
        return wave(1)
            .add(struck({{2700, 0.03, 1}, {4300, 0.02, 0.5}}, 0.05), 0.05, 0.7)
            .add(struck({{1500, 0.04, 1}, {2350, 0.03, 0.6}}, 0.06), 0.3)
            .add(noise(r, 0.5).band_pass({{0, 6200}, {0.5, 3000}}, 2).fade(0.01, 0.4), 0.32, 0.5)
            .cut(1)
            .fade(0, 0.05);
    });
    book.add("snd_eating_1", -22, [](random_source& r) { return chew(r, 1.6, 0.2); });
    book.add("snd_drink", -21, [](random_source& r) {
        wave out(1.6);
        // Each start is counted from the first gulp with a fresh random step, so the timing errors
        // do not add up. The fourth starts between 1.02 and 1.14 s and is over by 1.26, before the
        // breath at 1.34.
        for (int i = 0; i < 4; ++i)
            out.add(gulp(r), 0.15 + i * r.real(0.29, 0.33), 1 - 0.1 * i);
        return out.add(breathe(r, 0.25, 1400), 1.34, 0.2).cut(1.6).fade(0, 0.05);
    });
    book.add("snd_tin", -26, [](random_source& r) {  // the lid is torn off, then eaten
        // The same lid rings twice, as it gives and as it comes off; the tearing runs between the
        // two, from 0.08 to 0.43 s.
        const wave lid = struck({{1950, 0.09, 1}, {3170, 0.08, 0.8}, {4890, 0.05, 0.5}}, 0.12);
        return wave(2)
            .add(lid, 0.02, 0.8)
            .add(noise(r, 0.35).band_pass({{0, 1900}, {0.35, 4200}}, 3).shape(wander(r, 0.35, 0.2, 1, 60)), 0.08, 0.8)
            .add(lid, 0.42, 0.6)
            .add(chew(r, 1.4, 0.25), 0.6, 0.9)
            .cut(2)
            .fade(0, 0.05);
    });
    book.add("snd_cigarette", -28, [](random_source& r) {
        // The flint, the lighter and the flame come first, then a breath in at 0.6 s and a longer,
        // lower one out at 1.25.
        return wave(2)
            .add(noise(r, 0.05).band_pass(5200, 2).fade(0.01, 0.01), 0.02, 0.9)
            .add(struck({{2400, 0.02, 1}}, 0.03), 0.08, 0.4)
            .add(noise(r, 0.5).band_pass(700, 0.8).fade(0.05, 0.4), 0.1, 0.35)
            .add(breathe(r, 0.5, 2600), 0.6, 0.4)
            .add(breathe(r, 0.7, 1000), 1.25, 0.7)
            .cut(2);
    });
}
