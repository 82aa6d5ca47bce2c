// Beasts, and what the Zone has made of them. Named snd_ANIMAL_ROLE and a number.

#include "sound_book.h"
#include "space.h"

#include <algorithm>

namespace {

constexpr space trees{1.4, 1600, 3};

// Lays a dulled echo 0.04 s behind the call, at the given level, and trims the sum to the given
// seconds with the last fifth fading out. Each caller asks for more seconds than its call lasts,
// so that the echo has room to die: a howl of 2.3 s gets 3 s, of which the last 0.6 s fade.
wave among_trees(wave call, double level, double seconds)
{
    // The copy keeps the filter off the near call: only the echo loses what is above 2200 Hz.
    wave far = call;
    return call.add(echo(far.low_pass(2200), trees), 0.04, level).cut(seconds).fade(0, seconds * 0.2);
}

// The pitch leaps to 1.45 times in the first fifth and then drops to 0.65: a bark at 285 Hz peaks
// near 413 and ends near 185. The attack is a fixed 8 ms while the other times scale, so half of
// the seconds must stay above 0.008 or the loudness curve runs out of order.
wave bark(random_source& r, double pitch, double seconds)
{
    return voice(r,
        {{{0, pitch}, {seconds * 0.2, pitch * 1.45}, {seconds, pitch * 0.65}},
            {{0, 0}, {0.008, 1}, {seconds * 0.5, 0.5}, {seconds, 0}}, 0.6, 0.7,
            {{{{0, 600}, {seconds * 0.3, 950}, {seconds, 500}}, 3, 1}, {1700, 4, 0.6}, {2900, 5, 0.25}}},
        seconds)
        .drive(1.6);
}

// Pitch strays within 15 percent of the given one and loudness between 0.5 and 1, so two growls
// with the same arguments still differ. The loudness never reaches zero by itself, which is why
// the fade is needed at both ends. The mouth is the lowest resonance in Hz and the others follow
// it: 520 gives 1196 and 2600.
wave growl(random_source& r, double pitch, double seconds, double mouth)
{
    return voice(r,
        {wander(r, seconds, pitch * 0.85, pitch * 1.15, 5), wander(r, seconds, 0.5, 1, 7), 0.9, 0.25,
            {{mouth, 3, 1}, {mouth * 2.3, 4, 0.6}, {mouth * 5, 5, 0.2}}},
        seconds)
        .drive(2)
        .fade(0.1, seconds * 0.25);
}

// All times are shares of the length, so the 0.6 s howl of a dying wolf keeps the arc of a 3 s
// one.
wave howl(random_source& r, double pitch, double seconds)
{
    // At 470 Hz the song starts near 291, overshoots to 489, settles on 470 and sinks to 338.
    const curve song{{0, pitch * 0.62}, {seconds * 0.14, pitch * 0.98}, {seconds * 0.3, pitch * 1.04}, {seconds * 0.65, pitch},
        {seconds, pitch * 0.72}};
    wave out = voice(r,
        {song, {{0, 0}, {seconds * 0.15, 0.8}, {seconds * 0.5, 1}, {seconds * 0.8, 0.7}, {seconds, 0}}, 0.05, 0.12,
            {{{{0, 450}, {seconds * 0.2, 720}, {seconds, 480}}, 4, 1}, {1350, 6, 0.35}, {2700, 7, 0.08}}},
        seconds);
    return out;
}

wave pant(random_source& r, double seconds, double pitch, double rate)
{
    wave out(seconds);
    bool in = true;
    // Breath in and breath out take turns, each half a cycle long; in is higher and quieter. At a
    // rate of 2.5 a breath lasts 0.2 s, with fades of 0.06 and 0.1 s that fit inside it at any
    // rate. The bound keeps a last breath from starting where it would run past the end.
    for (double at = 0; at < seconds - 0.5 / rate; at += 0.5 / rate, in = !in)
        out.add(noise(r, 0.5 / rate).band_pass(in ? pitch * 1.5 : pitch, 1.5).fade(0.15 / rate, 0.25 / rate), at, in ? 0.7 : 1);
    return out.cut(seconds);
}

// The resonances are fixed in Hz and do not follow the pitch, so a lower grunt still comes from
// the same throat.
wave grunt(random_source& r, double pitch, double seconds)
{
    return voice(r,
        {{{0, pitch * 0.8}, {seconds * 0.3, pitch * 1.2}, {seconds, pitch * 0.7}},
            {{0, 0}, {seconds * 0.12, 1}, {seconds * 0.6, 0.6}, {seconds, 0}}, 0.95, 0.5,
            {{380, 4, 1}, {1050, 5, 0.7}, {2300, 6, 0.3}}},
        seconds)
        .drive(1.7);
}

// Starts at 0.7 of the first pitch, reaches it after 15 percent of the time and glides to the
// second. The order of the two gives the mood: 520 to 760 climbs for a charge, 850 to 330 falls
// for a death. The 0.04 s attack is fixed, so the length must stay above about 0.06 s; the
// shortest used here is 0.16.
wave squeal(random_source& r, double from, double to, double seconds)
{
    return voice(r,
        {{{0, from * 0.7}, {seconds * 0.15, from}, {seconds, to}}, {{0, 0}, {0.04, 1}, {seconds * 0.7, 0.7}, {seconds, 0}}, 0.4,
            0.4, {{1100, 3, 1}, {2300, 4, 0.8}, {3600, 5, 0.4}}},
        seconds)
        .drive(1.8);
}

// Once a man.
wave moan(random_source& r, double pitch, double seconds, double anger)
{
    // Callers pass an anger of at most 1. At 0 the voice would peak at 1.2 times the pitch, at 1
    // it peaks at 1.9 times: 260 Hz climbs to 494. The same number also raises the drive from 1.5
    // to 2.5, so an angrier moan is rougher as well as higher.
    const double peak = pitch * (1.2 + anger * 0.7);
    return voice(r,
        {{{0, pitch * 0.8}, {seconds * 0.35, peak}, {seconds * 0.55, peak * 0.9}, {seconds, pitch * 0.55}},
            {{0, 0}, {seconds * 0.2, 0.8}, {seconds * 0.4, 1}, {seconds, 0}}, 0.55 + 0.35 * anger, 0.9,
            {{{{0, 420}, {seconds * 0.4, 820}, {seconds, 380}}, 5, 1},
                {{{0, 1300}, {seconds * 0.4, 1050}, {seconds, 1500}}, 7, 0.6}, {2700, 7, 0.3}}},
        seconds)
        .drive(1.5 + anger);
}

// The fast wander of the loudness breaks the smooth noise into spatter; without it this would be a
// plain hiss sliding between two bands.
wave wet_burst(random_source& r, double seconds, double from, double to)
{
    return noise(r, seconds)
        .band_pass({{0, from}, {seconds, to}}, 2)
        .shape(wander(r, seconds, 0.1, 1, 70))
        .fade(0.01, seconds * 0.5);
}

// Something too large to be out there.
wave roar(random_source& r, double pitch, double seconds)
{
    const curve rise{{0, pitch * 0.7}, {seconds * 0.25, pitch * 1.5}, {seconds * 0.6, pitch * 1.25}, {seconds, pitch * 0.5}};
    // Shared by the voice and the saw below it, so that both swell and die as one animal.
    const curve swell{{0, 0}, {seconds * 0.12, 0.8}, {seconds * 0.35, 1}, {seconds * 0.7, 0.6}, {seconds, 0}};
    wave out = voice(r,
        {rise, swell, 0.8, 0.5,
            {{{{0, 260}, {seconds * 0.3, 620}, {seconds, 230}}, 3, 1},
                {{{0, 800}, {seconds * 0.3, 1350}, {seconds, 700}}, 4, 0.7}, {2600, 4, 0.3}}},
        seconds);
    // The saw follows the voice an octave down: 0.35, 0.75 and 0.25 are half of 0.7, 1.5 and 0.5.
    // At 78 Hz it runs from 27 to 58 and back to 20. The high pass stands before the drive, so the
    // deepest rumble is thinned before it can push the distortion.
    return out
        .add(saw({{0, pitch * 0.35}, {seconds * 0.3, pitch * 0.75}, {seconds, pitch * 0.25}}, seconds).low_pass(240).shape(swell),
            0, 0.12)
        .high_pass(55)
        .drive(2.5);
}

// It starts when it hurts, so the jaws come first.
wave bite(random_source& r, double weight)
{
    // Weight divides only the pitch of the jaws, so it must not be zero: 1 gives 820 Hz, 2.35
    // gives 349. The burst and the growl stay as they are. The growl ends at 0.45 s, just where
    // the cut falls.
    return wave(0.5)
        .add(struck({{820 / weight, 0.02, 1}, {1500 / weight, 0.015, 0.7}}, 0.03).add(noise(r, 0.01), 0, 0.6), 0, 1.2)
        .add(wet_burst(r, 0.2, 500, 1700), 0.01, 0.8)
        .add(growl(r, 75, 0.4, 420), 0.05, 0.4)
        .cut(0.45)
        .fade(0, 0.08);
}

void add_wolf(sound_book& book)
{
    // Takes are numbered from 1, so the four barks rise from 285 to 360 Hz. The fifth is added by
    // hand under the next number; a series of five would claim its name too.
    book.series("snd_wolf_bark", 4, -17,
        [](random_source& r, int n) { return among_trees(bark(r, 260 + 25 * n, r.real(0.16, 0.24)), 0.12, 0.5); });
    // The bite enters at 0.08 s and would last until 0.53, so the cut takes its tail and the short
    // fade hides the edge.
    book.add("snd_wolf_bark5", -17,
        [](random_source& r) { return wave(0.5).add(bark(r, 230, 0.2), 0, 0.8).add(bite(r, 1), 0.08).cut(0.5).fade(0, 0.05); });
    book.add("snd_wolf_breath1", -28, [](random_source& r) { return pant(r, 1.6, 1500, 2.5).fade(0.02, 0.1); });
    book.add("snd_wolf_growl1", -21, [](random_source& r) { return growl(r, 72, 1.5, 520); });
    book.add("snd_wolf_howl1", -18, [](random_source& r) { return among_trees(howl(r, 470, 2.3), 0.3, 3); });
    book.add("snd_wolf_howl2", -18, [](random_source& r) { return among_trees(howl(r, 405, 2.8), 0.3, 3.6); });
    book.add("snd_wolf_ul1", -17, [](random_source& r) {  // the whole pack joins in
        // Adding past the end lengthens the wave: the second howl ends at 3.2 s and the third at
        // 3.5, beyond the 3 s of the first. The 4.4 s given below cover that and leave the echo
        // 0.9 s.
        wave out = howl(r, 450, 3).add(howl(r, 530, 2.3), 0.9, 0.5).add(howl(r, 372, 2.2), 1.3, 0.45);
        return among_trees(out, 0.35, 4.4);
    });
    book.add("snd_wolf_death1", -18, [](random_source& r) {
        return wave(1).add(squeal(r, 900, 420, 0.35), 0, 0.9).add(howl(r, 330, 0.6), 0.34, 0.5).cut(1).fade(0, 0.15);
    });
}

void add_boar(sound_book& book)
{
    book.series("snd_boar_grunt", 5, -19, [](random_source& r, int n) {
        // Even takes grunt twice, the second time 7 Hz lower and 0.05 s after the first has ended:
        // take 2 has 111 Hz, then 104. The longest pair lasts 0.52 s and fits the cut at 0.6.
        wave out = grunt(r, 95 + 8 * n, r.real(0.18, 0.3));
        if (n % 2 == 0)
            out.add(grunt(r, 88 + 8 * n, 0.17), out.seconds() + 0.05, 0.7);
        return out.cut(0.6).fade(0, 0.05);
    });
    book.add("snd_boar_charge1", -16, [](random_source& r) {
        return wave(1.1).add(grunt(r, 120, 0.25), 0, 0.8).add(squeal(r, 520, 760, 0.75), 0.22).cut(1.1).fade(0, 0.15);
    });
    book.add("snd_boar_death1", -17, [](random_source& r) {
        return wave(1.4).add(squeal(r, 850, 330, 0.9)).add(grunt(r, 80, 0.4), 0.85, 0.6).cut(1.4).fade(0, 0.15);
    });
}

void add_mutants(sound_book& book)
{
    // The number raises pitch and anger together, from 142 Hz at 0.25 to 208 Hz at 1, so the later
    // takes are the fiercer ones.
    book.series("snd_ghoul_call", 4, -18,
        [](random_source& r, int n) { return among_trees(moan(r, 120 + 22 * n, r.real(0.8, 1.4), 0.25 * n), 0.15, 1.8); });
    book.add("snd_ghoul_spit1", -19, [](random_source& r) {  // it starts as the spit leaves the mouth
        return wave(0.7)
            .add(wet_burst(r, 0.18, 2600, 700), 0, 1.4)
            .add(noise(r, 0.2).high_pass(3000).fade(0.01, 0.18), 0, 0.3)
            .add(growl(r, 95, 0.45, 600), 0.12, 0.6)
            .cut(0.7)
            .fade(0, 0.1);
    });
    book.add("snd_ghoul_death1", -17,
        [](random_source& r) { return among_trees(moan(r, 260, 1.5, 1).add(wet_burst(r, 0.5, 900, 400), 1, 0.5), 0.12, 1.9); });

    book.add("snd_devourer_breath1", -24, [](random_source& r) {
        wave out(4.4);
        // Two breaths, each 0.9 s in, then 1 s out with a growl under it. The second ends at 4.05
        // s, which leaves 0.35 s of quiet at the end for the loop's seam.
        for (const double at : {0.0, 2.1})
            out.add(noise(r, 0.9).band_pass({{0, 300}, {0.5, 620}, {0.9, 420}}, 1.6).fade(0.35, 0.4), at, 0.8)
                .add(growl(r, 44, 1, 260), at + 0.95, 0.7)
                .add(noise(r, 1).band_pass({{0, 480}, {1, 210}}, 1.6).fade(0.15, 0.7), at + 0.95);
        return out.cut(4.4).loop(0.2);
    });
    book.add("snd_devourer_roar1", -12, [](random_source& r) { return among_trees(roar(r, 78, 3), 0.3, 3.7); });
    book.series("snd_big_bite_", 3, -14, [](random_source& r, int n) { return bite(r, 1.6 + 0.25 * n).drive(1.5); });
    book.add("snd_devourer_death1", -13,
        [](random_source& r) { return among_trees(roar(r, 62, 2.4).add(grunt(r, 40, 0.8), 2.1, 0.5), 0.3, 3.4); });

    // Blink is there before its voice is: the sound runs backwards. Its teeth hurt 0.3 s or more after the cry begins.
    const auto backwards = [](wave w) {
        // Fades turn round with the samples: one made at the end before this call becomes the slow
        // beginning that is heard.
        std::reverse(w.begin(), w.end());
        return w;
    };
    book.series("snd_blink_call", 3, -20, [backwards](random_source& r, int n) {
        // The 0.3 s fade is heard as the swell at the start, and the echo comes ahead of its own
        // cry. The outer fade is applied after the turn and so softens the true ending.
        return backwards(in_space(moan(r, 240 + 60 * n, 0.5, 0.4), {0.8, 5000, 0.6}, 0.6).cut(1.1).fade(0.01, 0.3)).fade(0, 0.03);
    });
    book.add("snd_blink_attack1", -16, [backwards](random_source& r) {
        // The cry is cut to 0.3 s before it is turned, and the bite enters at 0.29, so the jaws
        // close on its last moment. Moving one number means moving the other.
        return backwards(in_space(squeal(r, 700, 1500, 0.16), {0.6, 6000, 0.5}, 0.7).cut(0.3))
            .add(bite(r, 1), 0.29, 1.4)
            .cut(0.75)
            .fade(0.01, 0.1);
    });

    // Legs, jaws and a hiss.
    const auto chitter = [](random_source& r, double seconds, double pitch, double rate) {
        // One click is scattered many times over, and the wander gathers the even patter into
        // flurries.
        return scatter(
            r, struck({{pitch, 0.01, 1}, {pitch * 1.8, 0.007, 0.7}, {pitch * 0.4, 0.015, 0.6}}, 0.015), rate, seconds, 0.12, 0.3)
            .shape(wander(r, seconds, 0.1, 1, 12))
            .fade(0.02, 0.1);
    };
    book.series("snd_spider_call", 4, -21, [chitter](random_source& r, int n) {
        // The chitter lasts at least 0.6 s, so a hiss of 0.6 never outlasts the legs.
        return chitter(r, r.real(0.6, 0.9), 1500 + 260 * n, 70)
            .add(noise(r, 0.6).band_pass({{0, 2500}, {0.6, 5500}}, 1.5).fade(0.3, 0.2), 0, 0.25);
    });
    book.add("snd_spider_death1", -18, [chitter](random_source& r) {
        return squeal(r, 1900, 700, 0.9).gain(0.7).add(chitter(r, 1.1, 1300, 100), 0, 0.8).fade(0, 0.2);
    });
    // The squeal heads for 900 Hz in all three takes: from 730 and 840 it rises, from 950 it
    // falls.
    book.series("snd_rat_call", 3, -20, [](random_source& r, int n) {
        return wave(0.7).add(squeal(r, 620 + 110 * n, 900, 0.25)).add(grunt(r, 150, 0.25), 0.27, 0.6).cut(0.7).fade(0, 0.06);
    });
}

}

void add_animals(sound_book& book)
{
    add_wolf(book);
    add_boar(book);
    add_mutants(book);

    // Wings: a crow takes off, or passes low.
    book.series("snd_bird_fly", 5, -25, [](random_source& r, int n) {
        wave out;
        double at = 0;
        const int beats = 5 + n;
        // Beats last 0.075 s and start at least 0.085 apart, so they never overlap. Each is weaker
        // than the one before: the last of six has a level of about 0.42. The product with 0.7
        // comes first, which keeps the division out of whole numbers.
        for (int i = 0; i < beats; ++i, at += r.real(0.085, 0.11))
            out.add(noise(r, 0.075).band_pass({{0, 500}, {0.03, r.real(1100, 1600)}, {0.075, 450}}, 1).fade(0.025, 0.04), at,
                1 - 0.7 * i / beats);
        return out.fade(0, 0.1);
    });

    // Shouts when a fight begins: each faction has a voice of its own, and three things to say.
    struct syllable {
        double pitch, seconds, first, second;  // a factor of the man's; the formants in Hz
    };
    // One row for each take of the series below, so rows and count must change together. Being
    // static, the table needs no capture and outlives this function, whenever the book calls the
    // lambdas.
    static const std::vector<syllable> words[] = {
        {{1, 0.17, 520, 1500}, {1.2, 0.32, 760, 1200}},
        {{1.25, 0.45, 700, 1100}},
        {{1.15, 0.12, 450, 1800}, {1.15, 0.12, 450, 1800}, {1.3, 0.26, 620, 1350}},
    };
    struct shouter {
        const char* faction;
        // Mouth scales the formants: 0.92 brings a first formant of 520 Hz down to 478, as in a
        // longer throat.
        double pitch, mouth;
    };
    for (const shouter& s : {shouter{"green_army", 165, 1}, shouter{"crimson_corporation", 150, 1.08},
             shouter{"loners", 185, 1.02}, shouter{"bandits", 140, 0.92}})
        book.series(std::string("snd_bark_") + s.faction + "_", 3, -18, [s](random_source& r, int number) {
            wave shout;
            // Take numbers start at 1, rows at 0.
            for (const auto& [factor, seconds, first, second] : words[number - 1]) {
                // The gap stands between syllables, never before the first. In the first shout the
                // second syllable starts at 0.17 + 0.04 = 0.21 s and the whole lasts 0.53.
                const double pitch = s.pitch * factor, gap = shout.size() > 0 ? 0.04 : 0;
                shout.add(voice(r,
                              {{{0, pitch}, {seconds * 0.3, pitch * 1.35}, {seconds, pitch * 0.9}},
                                  {{0, 0}, {0.02, 1}, {seconds * 0.7, 0.7}, {seconds, 0}}, 0.35, 0.5,
                                  {{first * s.mouth, 5, 1}, {second * s.mouth, 8, 0.7}, {2600 * s.mouth, 9, 0.25}}},
                              seconds),
                    shout.seconds() + gap);
            }
            return among_trees(shout.drive(1.6), 0.12, 0.9);
        });
}
