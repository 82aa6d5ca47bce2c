// Things that stand, burn, buzz and roll in the world. What is heard from a place has one channel.

#include "sound_book.h"
#include "space.h"

#include <cmath>

namespace {

// Flames breathe low, sap cracks high.
wave fire(random_source& r, double seconds, double crackle)
{
    // Both grains are made once and then copied by scatter at other pitches and levels, so a long
    // fire needs no new filtering for each crack.
    const wave sap = noise(r, 0.004).band_pass(2600, 1).shape({{0, 1}, {0.004, 0.02}});
    const wave ember = struck({{1350, 0.008, 1}, {2500, 0.005, 0.6}}, 0.01);
    // The crackles go in after shape, so a lull in the flames doesn't dim them, and before loop,
    // so those near the seam are blended too. loop shortens the result by 0.6 s: 36 s asked for
    // gives 35.4 s.
    return noise(r, seconds)
        .low_pass(wander(r, seconds, 260, 620, 5))
        .shape(wander(r, seconds, 0.4, 1, 6))
        .gain(1.3)
        .add(scatter(r, sap, crackle, seconds, 0.8, 1.4), 0, 1.6)
        .add(scatter(r, ember, crackle / 6, seconds, 0.6, 1), 0, 0.9)
        .loop(0.6);
}

// `strength` scales the opening click and thump, not the arc itself.
wave spark(random_source& r, double seconds, double strength)
{
    // An arc is a buzz that breaks off and strikes again.
    wave arc = noise(r, seconds)
                   .high_pass(900)
                   .multiply(pulse(wander(r, seconds, 90, 240, 40), 0.25, seconds))
                   .shape(wander(r, seconds, 0, 1, 55));
    // The strike is a 5 ms click and a thump that falls from 160 to 60 Hz. drive comes after the
    // mix, so it rounds their peaks together with the arc; then the last 40 % fade, which is 0.24
    // s of a 0.6 s spark.
    return arc.add(noise(r, 0.005), 0, 1.5 * strength)
        .add(sine({{0, 160}, {0.08, 60}}, 0.1).fade(0.002, 0.08), 0, strength)
        .drive(1.8)
        .fade(0, seconds * 0.4);
}

wave fly(random_source& r, double seconds, double pitch)
{
    return saw(wander(r, seconds, pitch * 0.9, pitch * 1.12, 6), seconds)
        .band_pass(wander(r, seconds, 700, 1900, 3), 1.2)
        .shape(wander(r, seconds, 0, 1, 2.2));
}

wave train(random_source& r)
{
    // loop takes 0.8 s off and leaves 8 s, ten gaps of 0.8 s. Whoever changes one of these numbers
    // must keep that.
    constexpr double seconds = 8.8, wheel_gap = 0.8;  // a whole number of rail joints, or the loop stumbles
    wave engine = saw(wander(r, seconds, 33, 35, 1), seconds)
                      .add(saw(wander(r, seconds, 49, 52, 1), seconds), 0, 0.6)
                      .low_pass(420, 1)
                      .high_pass(60)
                      .gain(0.35);
    engine.add(noise(r, seconds).low_pass(420), 0, 1.1)
        .add(noise(r, seconds).band_pass(wander(r, seconds, 1500, 2300, 1), 4), 0, 0.25);
    wave out = engine.loop(0.8);
    const wave joint = struck({{96, 0.12, 1}, {410, 0.07, 0.5}, {930, 0.05, 0.4}, {1770, 0.03, 0.25}}, 0.15)
                           .add(noise(r, 0.01).low_pass(3000), 0, 0.5);
    // The joints are laid on after loop, so the blend can't double them. They start at 0.05, 0.85
    // and so on up to 7.25 s; the tenth has rung out by 7.53 s, and the next would come at 8.05 s,
    // which is the first one of the next round.
    for (double at = 0.05; at < out.seconds() - 0.3; at += wheel_gap)
        out.add(joint, at, 1.3).add(joint, at + 0.13, 1.05);
    return out.cut(8);
}

wave electric_field(random_source& r)
{
    constexpr double seconds = 4.5;
    // In the 4 s that loop leaves, the three saws make 400, 402 and 200 whole turns, so each meets
    // itself in step at the seam. 100 against 100.5 Hz swells once in 2 s.
    wave hum = saw(100, seconds)
                   .add(saw(100.5, seconds), 0, 0.8)
                   .add(saw(50, seconds), 0, 0.6)
                   .band_pass(wander(r, seconds, 380, 1300, 3), 1.4);
    return hum.add(noise(r, seconds).high_pass(3500).shape(wander(r, seconds, 0, 1, 18)), 0, 0.15).loop(0.5);
}

wave crystal(random_source& r)
{
    // Glass that sings by itself: tones that beat against each other.
    constexpr double seconds = 9.5;
    wave out(seconds);
    // Each tone is a pair 0.35 % apart: 110 Hz beats once in about 2.6 s, 1117 Hz nearly four
    // times a second. The level falls with the pitch, from 0.35 for the lowest to 0.05 for the
    // highest.
    for (const double pitch : {110.0, 164.6, 220.9, 331.0, 467.5, 662.8, 1117.0})
        out.add(sine(pitch, seconds).add(sine(pitch * 1.0035, seconds)).shape(wander(r, seconds, 0.05, 1, 0.5)), 0,
            60 / (pitch + 60));
    return out
        .add(noise(r, seconds).band_pass(wander(r, seconds, 2200, 4200, 0.6), 14).shape(wander(r, seconds, 0, 1, 0.8)), 0, 0.5)
        .loop(1.5);
}

wave aeroplane(random_source& r)
{
    // Two propellers pass over; the pitch falls as they go by.
    constexpr double seconds = 9, over = 4.2;
    // The pitch hardly moves until 3 s, drops from 90 to 74 Hz by 5.4 s and then settles. The
    // second engine stays 2 to 2.6 Hz higher, and that difference is the throb.
    const curve pitch{{0, 92}, {over - 1.2, 90}, {over + 1.2, 74}, {seconds, 71}};
    wave engines = saw(pitch, seconds)
                       .add(saw({{0, 94.5}, {over - 1.2, 92.6}, {over + 1.2, 76}, {seconds, 73}}, seconds))
                       .add(noise(r, seconds), 0, 0.35);
    // Brightness and loudness both peak at `over`. Both ends are at 0, so there is no seam to
    // blend.
    return engines.low_pass({{0, 260}, {over, 2100}, {seconds, 220}})
        .shape({{0, 0}, {0.8, 0.08}, {over, 1}, {seconds - 1, 0.06}, {seconds, 0}});
}

wave whoosh(random_source& r, double seconds, double from, double to)
{
    // The level rises for the first 45 % and falls over the last 50 %, so it is full just before
    // the middle, where the band reaches `to`.
    return noise(r, seconds)
        .band_pass({{0, from}, {seconds * 0.5, to}, {seconds, from}}, 1.4)
        .fade(seconds * 0.45, seconds * 0.5);
}

}

void add_things(sound_book& book)
{
    // train needs only the random source and goes in as it is; makers with more parameters get
    // their numbers from a lambda.
    book.add("snd_train", -19, train);
    book.add("snd_fire1", -25, [](random_source& r) { return fire(r, 36, 22); });
    // The low noise is added after loop and lasts 3.4 s, just what 4 s less 0.6 s leaves, so it
    // doesn't lengthen the wave.
    book.add("snd_anomaly_fire_2", -20, [](random_source& r) { return fire(r, 4, 60).add(noise(r, 3.4).low_pass(900), 0, 0.3); });
    book.add("snd_flies", -30, [](random_source& r) {
        wave out(5.5);
        for (const double pitch : {176.0, 196.0, 221.0, 243.0})
            out.add(fly(r, 5.5, pitch));
        return out.loop(0.5);
    });
    book.add("snd_chemical_collision", -22, [](random_source& r) {  // the gas eats at what it touches, for as long as it does
        constexpr double seconds = 3.4;
        const wave bubble = sine({{0, 500}, {0.03, 1100}}, 0.035).fade(0.004, 0.02);
        return noise(r, seconds)
            .band_pass(wander(r, seconds, 3800, 6800, 12), 0.9)
            .shape(wander(r, seconds, 0.4, 1, 20))
            .add(scatter(r, bubble, 30, seconds, 0.9, 0.8), 0, 0.3)
            .loop(0.4);
    });
    // An electric field plays a dozen of these at once, so each of them is soft.
    book.add("snd_electric_spark", -27, [](random_source& r) { return spark(r, 0.6, 1); });
    book.add("snd_electric_spark2", -30, [](random_source& r) { return spark(r, 0.35, 0.4); });
    book.add("snd_electric_spark3", -30, [](random_source& r) { return spark(r, 0.5, 0.3); });
    book.add("snd_poltergeist", -24, electric_field);
    book.add("snd_cristallo_viola", -24, crystal);
    book.add("snd_aeroplane", -20, aeroplane);
    // The parts lie on one time line: a blow at 0, the movement from 0.05 s, and the final thud at
    // 0.77 s, where the saw ends. 0.77 + 0.13 makes the 0.9 s.
    book.add("snd_npp_door_open", -17, [](random_source& r) {  // 0.9 s, as long as the leaves move
        return wave(0.9)
            .add(struck({{140, 0.15, 1}, {390, 0.1, 0.6}}, 0.2), 0, 0.9)
            .add(noise(r, 0.75).band_pass({{0, 260}, {0.3, 700}, {0.75, 420}}, 2).fade(0.08, 0.1), 0.05, 0.9)
            .add(saw({{0, 70}, {0.2, 135}, {0.7, 128}}, 0.72).low_pass(900).fade(0.06, 0.06), 0.05, 0.35)
            .add(struck({{85, 0.12, 1}, {210, 0.1, 0.7}, {540, 0.06, 0.4}}, 0.13), 0.77, 1.2)
            .cut(0.9)
            .fade(0, 0.02);
    });
    book.add("snd_sweep_quest_swamp", -20, [](random_source& r) {  // the lamp finds its old bearings
        return saw({{0, 28}, {2.5, 96}, {4, 98}}, 4)
            .low_pass(620)
            .gain(0.6)
            .add(whoosh(r, 3.2, 300, 1300), 0.6, 0.8)
            .add(struck({{330, 0.6, 1}, {512, 0.5, 0.7}, {870, 0.3, 0.4}}, 0.8), 0.05, 0.5)
            .fade(0.03, 1.2);
    });
    book.add("snd_natale2023_woosh", -20, [](random_source& r) {
        wave out = whoosh(r, 1, 500, 3800);
        for (int i = 0; i < 7; ++i) {
            // Whole tones upwards, from 1568 Hz to the octave, 3136 Hz, at i = 6. The 12.0
            // matters: with an integer 12 the exponent would stay 0 until then.
            const double pitch = 1568 * std::pow(2, i * 2 / 12.0);
            out.add(struck({{pitch, 0.4, 1}, {pitch * 2.7, 0.15, 0.4}}, 0.5), 0.3 + 0.07 * i, 0.16);
        }
        // The last bell runs from 0.72 to 1.22 s and has made the 1 s wave longer. cut fills up to
        // 1.4 s with silence, and the fade starts at 1.1 s.
        return out.cut(1.4).fade(0, 0.3);
    });
}
