// Where bullets and casings end.

#include "sound_book.h"
#include "space.h"

#include <cmath>

namespace {

// The brightness falls to a quarter while the noise dies. Most of the hits below begin with this
// and differ in its length, its brightness and what is laid over it.
wave crack(random_source& random, double seconds, double brightness)
{
    return noise(random, seconds)
        .low_pass({{0, brightness}, {seconds, brightness * 0.25}})
        .shape({{0, 1}, {seconds * 0.3, 0.25}, {seconds, 0.003}});
}

// Bits that fly off and patter down.
wave debris(random_source& random, const wave& bit, double from, double seconds, double rate)
{
    // Both the rate and the loudness fall to a twentieth, so the patter thins out as well as
    // fading. The lead of silence lets the crack be heard first: on concrete the chips start at
    // 0.05 s, 70 a second.
    return wave(from + seconds)
        .add(scatter(random, bit, {{0, rate}, {seconds, rate * 0.05}}, seconds, 0.6, 1.2).shape({{0, 1}, {seconds, 0.05}}), from);
}

// A miss: the snap of the shock wave, then the air closing behind the bullet.
wave near_miss(random_source& r, int number)
{
    // Takes 4, 8 and 12 of the fifteen.
    const bool slow = number % 4 == 0;  // pistol bullets only hiss
    const double pitch = r.real(2600, 4200), seconds = r.real(0.16, 0.26);
    // The hiss swells until 30 percent of its length and its band falls by more than two thirds,
    // as a sound does that comes close and goes away. The snap is placed at 25 percent, just ahead
    // of the swell: at 50 ms against 60 in a hiss of 0.2 s.
    wave out = noise(r, seconds)
                   .band_pass({{0, pitch}, {seconds * 0.35, pitch * 0.8}, {seconds, pitch * 0.3}}, 3.5)
                   .shape({{0, 0.02}, {seconds * 0.3, 1}, {seconds, 0.01}})
                   .gain(1.4);
    if (!slow)
        out.add(noise(r, 0.004).high_pass(1800).shape({{0, 1}, {0.004, 0.05}}), seconds * 0.25, 1.3)
            .add(struck({{r.real(900, 1300), 0.02, 1}}, 0.03), seconds * 0.25, 0.8);
    return out.fade(0.005, 0.04);
}

wave ricochet(random_source& r, int)
{
    // The bent bullet tumbles: its whistle flutters and falls.
    const double pitch = r.real(2300, 3400), seconds = r.real(0.45, 0.7), flutter = r.real(38, 70);
    // A share of the starting pitch, so the whistle always falls: from 3000 Hz it ends between
    // 1050 and 1650.
    const double end = pitch * r.real(0.35, 0.55);
    // A quiet sine and a very narrow band of noise follow the same path; the noise gives breath to
    // what would otherwise be a clean electronic tone.
    wave whistle =
        sine({{0, pitch * 1.15}, {seconds * 0.15, pitch}, {seconds, end}}, seconds)
            .gain(0.3)
            .add(noise(r, seconds).band_pass({{0, pitch * 1.15}, {seconds * 0.15, pitch}, {seconds, end}}, 22), 0, 2.4);
    wave tumble = sine({{0, flutter}, {seconds, flutter * 0.6}}, seconds);
    // Lifts the sine from between -1 and 1 to between 0.2 and 1. Multiplied as it was, it would
    // silence the whistle and flip its sign twice in each turn.
    for (float& sample : tumble)
        sample = 0.6f + 0.4f * sample;
    return wave(seconds)
        .add(crack(r, 0.04, 7000), 0, 0.9)
        .add(struck({{3100, 0.05, 1}, {4700, 0.03, 0.6}}, 0.06), 0, 0.5)
        .add(whistle.multiply(tumble).shape({{0, 0}, {0.02, 0.8}, {seconds, 0.01}}), 0.004, 0.7)
        .fade(0, 0.05);
}

wave hit_concrete(random_source& r, int)
{
    // The pitch is drawn once for each hit, so its chips sound like pieces of the same wall.
    const wave chip = struck({{r.real(2200, 3000), 0.008, 1}, {4100, 0.005, 0.6}}, 0.012);
    return crack(r, 0.06, r.real(6000, 8500))
        .add(struck({{r.real(380, 560), 0.03, 1}, {1250, 0.02, 0.6}}, 0.04), 0, 0.8)
        .add(debris(r, chip, 0.05, 0.25, 70), 0, 0.25)
        .fade(0, 0.05);
}

wave hit_wood(random_source& r, int)
{
    // The partials die within 0.07 s, the highest first. That short, dull knock is what tells wood
    // from the metal below, which rings for up to 0.35 s.
    const double log = r.real(210, 340);
    const wave splinter = struck({{1700, 0.008, 1}, {2900, 0.006, 0.5}}, 0.01);
    return crack(r, 0.03, 4200)
        .add(struck({{log, 0.07, 1.2}, {log * 1.83, 0.05, 0.9}, {log * 3.1, 0.03, 0.6}, {log * 4.7, 0.02, 0.4}}, 0.1))
        .add(debris(r, splinter, 0.03, 0.14, 80), 0, 0.3)
        .fade(0, 0.04);
}

wave hit_metal(random_source& r, int)
{
    // The partials stand in uneven ratios and the second outlasts the lowest, so the ear finds no
    // clear note.
    const double sheet = r.real(620, 980);
    return crack(r, 0.03, 9000)
        .add(struck({{sheet, 0.25, 0.7}, {sheet * 1.59, 0.35, 1}, {sheet * 2.34, 0.3, 0.9}, {sheet * 3.77, 0.22, 0.7},
                        {sheet * 5.21, 0.14, 0.5}},
                 0.4),
            0, 0.5)
        .fade(0, 0.1);
}

wave hit_dirt(random_source& r, int)
{
    const wave crumb = noise(r, 0.003).low_pass(3000);
    // The low pass covers crack, thump and crumbs together, so nothing bright is left in the soil.
    return crack(r, 0.07, 2200)
        .add(sine({{0, 190}, {0.07, 70}}, 0.08).shape({{0, 1}, {0.08, 0.01}}), 0, 0.9)
        .add(debris(r, crumb, 0.04, 0.22, 220), 0, 0.5)
        .low_pass(3800)
        .fade(0, 0.05);
}

wave hit_glass(random_source& r, int)
{
    const double pane = r.real(2700, 4000);
    // Heard once for the break and then over and over as falling pieces, all from the same pane.
    const wave shard = struck({{pane, 0.06, 1}, {pane * 1.61, 0.045, 0.7}, {pane * 2.27, 0.03, 0.5}}, 0.08);
    // The high pass takes the body out of the crack, and only the brittle part remains.
    return crack(r, 0.025, 12000)
        .gain(0.8)
        .add(shard, 0, 0.5)
        .add(debris(r, shard, 0.015, r.real(0.3, 0.5), 90), 0, 0.5)
        .high_pass(600)
        .fade(0, 0.08);
}

// The slap is common to both series; blood adds a squelch 15 ms later. The player's own hit leaves
// that out and has its caller lay the thump of the vest on top.
wave in_flesh(random_source& r, bool blood)
{
    const double slap = r.real(140, 200);
    wave out = noise(r, 0.05)
                   .low_pass({{0, 2600}, {0.05, 500}})
                   .shape({{0, 1}, {0.05, 0.02}})
                   .add(sine({{0, slap * 1.8}, {0.06, slap * 0.6}}, 0.09).shape({{0, 1}, {0.09, 0.01}}));
    if (blood)
        out.add(noise(r, 0.12)
                    .band_pass({{0, 700}, {0.05, 1700}, {0.12, 600}}, 3)
                    .shape(wander(r, 0.12, 0.1, 1, 60))
                    .fade(0.01, 0.07),
            0.015, 1.1);
    return out.cut(0.2).fade(0, 0.05);
}

// A case of brass lands and hops.
wave casing(random_source& r, const wave& ground, double ring, double level)
{
    const double pitch = r.real(4200, 5600);
    const wave brass = struck({{pitch, ring, 1}, {pitch * 1.47, ring * 0.8, 0.7}, {pitch * 1.93, ring * 0.5, 0.4}}, ring * 1.3);
    wave out;
    double at = 0, hop = r.real(0.09, 0.13);
    // Each landing keeps 0.42 to 0.6 of the force, and below 0.12 the case lies still, which gives
    // three to five landings. The time moves on by the old hop before the hop shrinks: from 0.1 s
    // they fall at 0, 0.1, 0.162 and 0.2. The level applies to the brass only, so soft ground can
    // mute the ring and still be heard itself.
    for (double force = 1; force > 0.12; force *= r.real(0.42, 0.6), at += hop, hop *= 0.62)
        out.add(brass, at, force * level).add(ground, at, force);
    return out.cut(0.4).fade(0, 0.06);
}

}

void add_impacts(sound_book& book)
{
    // The functions go in as they are, which is why those that ignore the take number still accept
    // it.
    book.series("snd_bullet_near", 15, -19, near_miss);
    book.series("snd_bullet_ricochet_", 4, -25, ricochet);
    book.series("snd_bullet_impact_concrete", 8, -20, hit_concrete);
    book.series("snd_bullet_impact_wood", 8, -20, hit_wood);
    book.series("snd_bullet_impact_metal", 4, -24, hit_metal);
    book.series("snd_bullet_impact_dirt", 4, -21, hit_dirt);
    book.series("snd_bullet_impact_glass", 8, -24, hit_glass);
    book.series("snd_bullet_flesh", 7, -16, [](random_source& r, int) {  // the player's own: vest, then body
        return in_flesh(r, false).add(noise(r, 0.06).band_pass(r.real(1500, 2300), 1).fade(0.002, 0.05), 0.004, 2.5);
    });
    book.series("snd_bullet_flesh_bloody", 4, -20, [](random_source& r, int) { return in_flesh(r, true); });

    // Grass gets the shortest ring, 0.015 s, and the lowest level of brass; concrete lets it ring
    // for 0.13 s at full level.
    book.series("snd_shell_grass_", 3, -37,
        [](random_source& r, int) { return casing(r, noise(r, 0.03).band_pass(2600, 1).fade(0.005, 0.02), 0.015, 0.25); });
    book.series("snd_shell_concrete_", 3, -32, [](random_source& r, int) { return casing(r, noise(r, 0.002), 0.13, 1); });
    book.series("snd_shell_wood_", 3, -33, [](random_source& r, int) {
        return casing(r, struck({{480, 0.03, 1}, {910, 0.02, 0.6}}, 0.04), 0.05, 0.7);
    });
    book.series("snd_shell_metal_", 3, -31, [](random_source& r, int) {
        return casing(r, struck({{760, 0.12, 0.7}, {1340, 0.15, 1}, {2290, 0.1, 0.6}}, 0.2), 0.1, 1);
    });

    book.add("snd_armor_absorb", -16, [](random_source& r) {  // the plate swallows the blow, with a hum
        // The low partials at 95 and 143 Hz ring longest and make the hum; the sine falling from
        // 700 to 180 Hz is the blow sinking in.
        return struck({{95, 0.4, 1}, {143, 0.35, 0.8}, {287, 0.2, 0.6}, {611, 0.12, 0.4}}, 0.5)
            .add(crack(r, 0.05, 2500), 0, 0.8)
            .add(sine({{0, 700}, {0.3, 180}}, 0.3).fade(0.005, 0.25), 0, 0.25)
            .fade(0, 0.1);
    });
}
