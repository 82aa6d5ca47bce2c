// Rain, wind and thunder. They surround the player, run on and on, and must not draw attention to their seams.

#include "sound_book.h"
#include "space.h"

#include <cmath>
#include <utility>

namespace {

// Makers add this to the length they want, as loop cuts it off again: 15 + 2 s of rain become 15.
constexpr double seam = 2;  // seconds in which the end becomes the beginning

// Each side is blended by the likeness of its own ends. Both lose the same length, so they stay in
// step.
recording looped(wave left, wave right) { return {left.loop(seam), right.loop(seam)}; }

wave rain_side(random_source& r, double strength, double seconds)
{
    // Far rain is a hiss, near rain single drops on leaves and on cloth.
    const wave leaf = noise(r, 0.006).band_pass(3600, 1.2).shape({{0, 1}, {0.006, 0.02}});
    // A chirp up from 900 to 1700 Hz in 20 ms is what makes it sound like water; the 2 ms rise
    // from 0 avoids a click.
    const wave puddle = sine({{0, 900}, {0.02, 1700}}, 0.025).shape({{0, 0}, {0.002, 1}, {0.025, 0.01}});
    wave far = noise(r, seconds);
    // Stronger rain has a deeper hiss, centred on 1700 Hz at strength 1 against 2510 at 0.1.
    far.band_pass(2600 - 900 * strength, 0.5).shape(wander(r, seconds, 0.8, 1, 0.7));
    wave out = far.gain(0.25 + 0.5 * strength);
    // From 210 drops a second at strength 0.1 to 1020 at 1, still below the 1378 or so that
    // scatter can place. Their level goes down as they get denser, from 0.87 to 0.6.
    out.add(scatter(r, leaf, 120 + 900 * strength, seconds, 0.9, 1.2), 0, 0.9 - 0.3 * strength);
    out.add(scatter(r, puddle, 6 + 30 * strength, seconds, 0.8, 1), 0, 0.12);
    // Of the three rains below only the heavy one gets this low roar.
    if (strength > 0.6)
        out.add(noise(r, seconds).low_pass(350).shape(wander(r, seconds, 0.4, 1, 0.8)), 0, 0.9);
    return out;
}

recording rain(random_source& r, double strength)
{
    // Each side draws its own drops. The same wave on both would be heard as a point in the
    // middle, not as rain all around.
    return looped(rain_side(r, strength, 15 + seam), rain_side(r, strength, 15 + seam));
}

// Air through branches: a few whistling bands that wander with the gusts.
recording wind(random_source& r, double force, double snow)
{
    constexpr double seconds = 16 + seam;
    // One gust for both sides, drawn before either: the wind rises and falls everywhere at once,
    // while each side has its own noise and whistles.
    const curve gust = wander(r, seconds, 0.35 + 0.1 * force, 1, 0.35 + 0.25 * force);
    const auto side = [&] {
        wave out = noise(r, seconds).low_pass(wander(r, seconds, 180 + 120 * force, 500 + 500 * force, 0.5)).gain(1.6);
        // Two bands at force 0, three at 0.5 and 0.8, four at 1. At full force the topmost lies
        // around 1221 Hz, at force 0 around 472.
        for (int i = 0; i < 2 + int(force * 2); ++i) {
            const double pitch = (330 + 260 * i) * (0.8 + 0.3 * force);
            out.add(noise(r, seconds)
                        .band_pass(wander(r, seconds, pitch * 0.75, pitch * 1.35, 0.6), 9)
                        .shape(wander(r, seconds, 0, 1, 0.7)),
                0, 0.7 + 0.6 * force);
        }
        if (snow > 0)
            out.add(noise(r, seconds).band_pass(wander(r, seconds, 3500, 6500, 1.2), 0.7).shape(wander(r, seconds, 0.2, 1, 1.5)),
                0, 0.3 * snow);
        // The gust comes last, so it carries the whistles and the snow along with the low noise.
        return out.shape(gust);
    };
    wave left = side(), right = side();
    return looped(std::move(left), std::move(right));
}

// Lightning is long: the nearest part cracks, the rest rolls in behind.
recording thunder(random_source& r, double nearness, double seconds)
{
    wave roll(seconds);
    const int strokes = 14 + int(r.real(6));
    for (int i = 0; i < strokes; ++i) {
        // Strokes start within about the first 60 % of the time and get weaker on average towards
        // the end. A late one can run past `seconds`; add makes the wave longer, and the cut below
        // puts that right.
        const double at = 0.05 + seconds * 0.6 * i / strokes + r.real(0.25), length = r.real(1.2, 2.6);
        roll.add(noise(r, length).low_pass({{0, 260 + 500 * nearness}, {length, 70}}).shape({{0, 0}, {0.06, 1}, {length, 0.01}}),
            at, r.real(0.15, 1) * (1 - 0.6 * i / strokes));
    }
    roll.gain(2.2);
    // Only strokes nearer than this get the crack and the thump; the farther ones stay a mere
    // roll.
    if (nearness > 0.4) {
        const wave rip =
            scatter(r, noise(r, 0.008).shape({{0, 1}, {0.008, 0.02}}), {{0, 60}, {0.12, 420}, {0.5, 20}}, 0.5, 0.6, 0.6);
        // `rip` is const and the filters work in place, so a copy is filtered.
        roll.add(wave(rip).low_pass({{0, 7000}, {0.5, 1200}}), 0.02, 1.8 * nearness);
        roll.add(sine({{0, 95}, {0.8, 34}}, 0.9).shape({{0, 0}, {0.02, 1}, {0.9, 0.01}}), 0.1, 0.9 * nearness);
    }
    const recording back = echo_around(roll, {2.2, 500 + 600 * nearness, 4});
    // Both sides start from the same roll, which puts the stroke itself in the middle; only the
    // echoes differ, and the right ones come 11 ms later.
    wave left = roll, right = roll;
    // The cut has to come before the fade, which counts from the end: a 5 s thunder fades over its
    // last 2 s, with the echo's tail already gone.
    left.add(back.left, 0, 0.7).cut(seconds).drive(0.8).fade(0.01, seconds * 0.4);
    right.add(back.right, 0.011, 0.7).cut(seconds).drive(0.8).fade(0.01, seconds * 0.4);
    return {std::move(left), std::move(right)};
}

}

void add_weather(sound_book& book)
{
    book.add("snd_rain_light", -31, [](random_source& r) { return rain(r, 0.1); });
    book.add("snd_rain_medium", -29, [](random_source& r) { return rain(r, 0.45); });
    book.add("snd_rain_heavy", -27, [](random_source& r) { return rain(r, 1); });

    book.add("snd_wind_slow", -30, [](random_source& r) { return wind(r, 0, 0); });
    book.add("snd_wind_fast", -26, [](random_source& r) { return wind(r, 0.5, 0); });
    book.add("snd_wind_storm", -25, [](random_source& r) { return wind(r, 1, 0); });
    book.add("snd_wind_heavy_snow", -23, [](random_source& r) { return wind(r, 0.8, 1); });

    struct stroke {
        const char* name;
        double nearness, seconds;
    };
    // The lambda takes its own copy of `s`, so it doesn't depend on the loop's list. The number
    // beside the name rises with the nearness, from -22.6 at 0.1 to -19 at 1.
    for (const stroke& s : {stroke{"snd_thunder1", 0.15, 5.5}, stroke{"snd_thunder2", 0.3, 5}, stroke{"snd_thunder3", 0.1, 6.5},
             stroke{"snd_thunder4", 0.5, 5.5}, stroke{"snd_thunder_5", 0.8, 6}, stroke{"snd_thunder_6", 0.65, 5},
             stroke{"snd_thunder_7", 0.9, 7}, stroke{"snd_thunder_8", 1, 6.5}})
        book.add(s.name, -23 + 4 * s.nearness, [s](random_source& r) { return thunder(r, s.nearness, s.seconds); });

    // The emission: the sky itself gives way.
    book.add("snd_rumble_long", -20, [](random_source& r) {
        constexpr double seconds = 10 + seam;
        const auto side = [&] {
            // So low a filter leaves little of the noise, hence the gain of 4. Unlike the wind,
            // each side here swells by itself.
            return noise(r, seconds)
                .low_pass(wander(r, seconds, 50, 130, 0.8), 1.5)
                .gain(4)
                .add(saw(wander(r, seconds, 24, 31, 1), seconds).low_pass(110), 0, 0.5)
                .add(noise(r, seconds).band_pass(wander(r, seconds, 190, 420, 1.5), 1.2), 0, 1.3)  // what small speakers give
                .shape(wander(r, seconds, 0.6, 1, 1.2));
        };
        wave left = side(), right = side();
        return looped(std::move(left), std::move(right));
    });
    book.add("snd_rumble_deep", -16, [](random_source& r) {
        constexpr double seconds = 6;
        // Not a loop: it grows from 0 for 4.5 s, while the filter opens from 45 to 150 Hz, and is
        // back at 0 at 6 s.
        wave ground = noise(r, seconds).low_pass({{0, 45}, {seconds, 150}}, 1.5).gain(4);
        ground.add(sine({{0, 28}, {seconds, 46}}, seconds), 0, 0.5)
            .add(noise(r, seconds).band_pass(wander(r, seconds, 190, 420, 1.5), 1.2), 0, 1.3)  // what small speakers give
            .shape({{0, 0}, {4.5, 1}, {seconds, 0}});
        return spread(ground, {1.8, 1500, 3}, 0.3);
    });
    book.add("snd_emission_explosion", -10, [](random_source& r) {
        recording out = thunder(r, 1, 8);
        // drive flattens the sine and so gives it overtones, without which a tone sinking to 22 Hz
        // would hardly be heard.
        const wave blow = sine({{0, 90}, {0.4, 38}, {4, 22}}, 4).shape({{0, 0}, {0.01, 1}, {4, 0.005}}).drive(2.5);
        // The same blow at the same time on both sides stands in the middle. It is added after the
        // thunder has been driven and faded, so neither touches it.
        out.left.add(blow, 0, 0.8);
        out.right.add(blow, 0, 0.8);
        return out;
    });
    book.add("snd_thunder_emission", -14, [](random_source& r) {
        recording out = thunder(r, 1, 7);
        // The two saws are 7 Hz apart at first and 3 Hz at the end, so they rattle against each
        // other and slow down. The pitch stops falling at 1.5 s and holds while the fade ends.
        const wave tear = saw({{0, 180}, {1.5, 38}}, 1.8)
                              .add(saw({{0, 187}, {1.5, 41}}, 1.8))
                              .low_pass({{0, 2600}, {1.8, 200}})
                              .fade(0.01, 1.2);
        // The left side hears it 20 ms before the right, which pulls the tear to the left and
        // makes it wide.
        out.left.add(tear, 0.05, 0.3);
        out.right.add(tear, 0.07, 0.3);
        return out;
    });
    book.add("snd_explosive_emp", -11, [](random_source& r) {
        wave wave_front = sine({{0, 140}, {0.25, 52}, {2.5, 26}}, 2.6)
                              .shape({{0, 0}, {0.01, 1}, {2.6, 0.01}})
                              .add(noise(r, 1.2).low_pass({{0, 6000}, {1.2, 200}}).shape({{0, 1}, {1.2, 0.005}}), 0, 0.8)
                              .drive(2);
        // Sparks thin out from 300 to 10 a second. They join after drive, which would blunt them,
        // and end with the wave: 0.2 + 2.4 = 2.6 s.
        const wave sparks = scatter(r, noise(r, 0.002), {{0, 300}, {2, 10}}, 2.4, 0.4, 1).high_pass(2500);
        return spread(wave_front.add(sparks, 0.2, 0.25), {1.8, 1500, 3}, 0.3);
    });
    book.add("snd_sweep_long_1", -21, [](random_source& r) {  // must stay below 12 s
        constexpr double seconds = 9;
        // `detune` raises all saw pitches of a side together. With 1.006 the right ends near 644
        // Hz against 640 on the left, so the two sides drift against each other and the sound
        // seems wide.
        const auto side = [&](double detune) {
            wave out = saw({{0, 42 * detune}, {6.5, 190 * detune}, {seconds, 640 * detune}}, seconds)
                           .add(saw({{0, 63.3 * detune}, {seconds, 961 * detune}}, seconds), 0, 0.6);
            // Filter, noise and level all climb together until 8.85 s; the last 0.15 s drop to 0,
            // so it breaks off at its height without a click.
            return out.low_pass({{0, 160}, {seconds, 3800}}, 2.5)
                .add(noise(r, seconds).band_pass({{0, 200}, {seconds, 4200}}, 3), 0, 1.2)
                .shape({{0, 0}, {0.5, 0.06}, {8.85, 1}, {seconds, 0}});
        };
        wave left = side(1), right = side(1.006);
        return recording(std::move(left), std::move(right));
    });
}
