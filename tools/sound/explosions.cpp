// Grenades, and what they leave in the ears.

#include "sound_book.h"
#include "space.h"

namespace {

// `body` in Hz, `seconds` until it has fallen by 40 dB.
wave blast(random_source& random, double body, double seconds, double brightness)
{
    // The noise darkens as it dies: for 58 Hz and a brightness of 9500 the filter falls to 2850 in
    // the first eighth and to 232 at the end. Beneath it a sine drops from 128 to 41 Hz for the
    // thump. The point at 0.03 s is fixed, so the length must stay above 0.07 s.
    return noise(random, seconds)
        .low_pass({{0, brightness}, {seconds * 0.12, brightness * 0.3}, {seconds, body * 4}}, 0.6)
        .shape({{0, 1}, {0.03, 0.85}, {seconds * 0.45, 0.12}, {seconds, 0.008}})
        .gain(1.8)
        .add(sine({{0, body * 2.2}, {0.06, body * 1.2}, {seconds, body * 0.7}}, seconds * 0.8)
                 .shape({{0, 0}, {0.004, 1}, {seconds * 0.4, 0.2}, {seconds * 0.8, 0.003}}),
            0, 0.5)
        .drive(1.7);
}

wave jingle_bell(double pitch)
{
    // The partials lie slightly off whole multiples and the high ones die first, which makes metal
    // of it rather than an organ pipe.
    return struck(
        {{pitch, 1.6, 1}, {pitch * 2.01, 1, 0.6}, {pitch * 2.99, 0.7, 0.5}, {pitch * 4.2, 0.4, 0.3}, {pitch * 5.4, 0.2, 0.2}},
        1.6);
}

}

void add_explosions(sound_book& book)
{
    book.add("snd_grenade_explosion_1", -13, [](random_source& r) {
        const wave clod = noise(r, 0.006).low_pass(2500);  // earth rains down
        // The rain starts at 0.5 s and is thickest 0.4 s later, at 160 clods a second, then thins
        // to 5. It is over by about 2 s, when the last fade begins.
        return blast(r, 58, 1.3, 9500)
            .add(noise(r, 0.008).high_pass(2000), 0, 0.9)
            .add(forest_answer(r, 2.3, 2200), 0.03, 0.9)
            .add(scatter(r, clod, {{0, 10}, {0.4, 160}, {1.5, 5}}, 1.5, 0.8, 1.2), 0.5, 0.22)
            .cut(2.8)
            .fade(0, 0.8);
    });
    book.add("snd_grenade_land_1", -22, [](random_source& r) {
        // One ring serves all three bounces; they come closer, 0.14 and then 0.09 s apart, and
        // weaken from 1 to 0.45 to 0.2.
        const wave iron = struck({{840, 0.05, 1}, {1390, 0.04, 0.7}, {2270, 0.03, 0.5}, {170, 0.06, 1.2}}, 0.08)
                              .add(noise(r, 0.02).low_pass(1800), 0, 0.8);
        return wave(0.5)
            .add(iron)
            .add(iron, 0.14, 0.45)
            .add(iron, 0.23, 0.2)
            .add(noise(r, 0.2).band_pass(700, 1.5).fade(0.05, 0.12), 0.25, 0.12)
            .cut(0.5)
            .fade(0, 0.05);
    });
    book.add("snd_grenade_flashbang_1", -14, [](random_source& r) {
        return blast(r, 150, 0.35, 15000)
            .add(noise(r, 0.02).high_pass(4000), 0, 1.2)
            .add(forest_answer(r, 1.3, 3800), 0.02, 0.8)
            .cut(1.5)
            .fade(0, 0.5);
    });
    book.add("snd_grenade_smoke_1", -25, [](random_source& r) {
        return noise(r, 6)
            .band_pass(wander(r, 6, 3000, 5200, 6), 0.8)
            .shape(wander(r, 6, 0.6, 1, 9))
            .fade(0.05, 3)
            .add(struck({{1400, 0.04, 1}}, 0.06), 0, 0.8);
    });
    book.add("snd_grenade_christmas_2", -12, [](random_source& r) {
        wave out = blast(r, 60, 0.6, 7000).gain(0.7);
        double at = 0.02;
        // Five bells 0.13 s apart: the last starts at 0.54 s and rings until 2.14, just inside the
        // cut at 2.2.
        for (const double pitch : {1318.5, 1046.5, 1568.0, 1318.5, 2093.0}) {
            out.add(jingle_bell(pitch), at, 0.35);
            at += 0.13;
        }
        return out.cut(2.2).fade(0, 0.6);
    });
    // The tones lie 13 Hz apart, so they beat 13 times a second.
    book.add(
        "snd_grenade_ear_ringing", -24,
        [](random_source& r) {
            // Two close tones that beat, over a world heard through wool.
            return sine(4150, 5.5)
                .add(sine(4163, 5.5), 0, 0.8)
                .add(sine(6480, 5.5), 0, 0.25)
                .add(noise(r, 5.5).low_pass(260), 0, 0.9)
                .shape({{0, 0}, {0.06, 1}, {1.2, 0.8}, {5.5, 0.003}});
        },
        "tinnitus");
}
