// Buttons, panels and devices. Everything here is heard hundreds of times: short, dry and soft.

#include "sound_book.h"
#include "space.h"

namespace {

// A click as from a counter's loudspeaker.
wave tick(random_source& random, double pitch, double seconds)
{
    // The second partial lies at 2.31 times the pitch, not a whole multiple, so the click has no
    // clear note, and it lasts 0.4 as long. tick(r, 2600, 0.05) gives 2600 for 0.05 seconds and
    // 6006 for 0.02, with two milliseconds of noise as the contact.
    return struck({{pitch, seconds, 1}, {pitch * 2.31, seconds * 0.4, 0.5}}, seconds)
        .add(noise(random, 0.002).high_pass(3000), 0, 0.8)
        .fade(0, 0.005);
}

// A relay or a switch: the contact closes, the lever stops.
wave switch_over(random_source& random, double gap, double pitch)
{
    const wave lever = struck({{pitch, 0.03, 1}, {pitch * 1.62, 0.02, 0.6}, {pitch * 2.9, 0.012, 0.4}}, 0.05)
                           .add(noise(random, 0.003).band_pass(4000, 1), 0, 0.7);
    // Both strokes come from one lever: softer at once, then at full level gap seconds later. The
    // lever is const, so stretch works on a copy, which keeps the second stroke from being a plain
    // repeat. With a gap of 0.03 the wave is made 0.09 seconds long.
    return wave(gap + 0.06).add(lever, 0, 0.55).add(wave(lever).stretch(0.85), gap, 1);
}

wave blip(double pitch, double seconds)
{
    // The octave at 0.15 only colours the tone. Four milliseconds of fade keep the start from
    // clicking, and the end fades over 0.6 of the length: 0.084 seconds for a blip of 0.14.
    return sine(pitch, seconds).add(sine(pitch * 2, seconds), 0, 0.15).fade(0.004, seconds * 0.6);
}

wave cloth(random_source& random, double seconds)
{
    // Two separate wanders steer the band and the level, so brightness and loudness don't move in
    // step. The fades scale with the length: 0.3 seconds of cloth swell for 0.06 and die away over
    // 0.15.
    return noise(random, seconds)
        .band_pass(wander(random, seconds, 900, 2600, 18), 0.8)
        .shape(wander(random, seconds, 0.15, 1, 22))
        .fade(seconds * 0.2, seconds * 0.5);
}

wave zip(random_source& random, double seconds, double from, double to)
{
    const wave tooth = struck({{3100, 0.006, 1}, {5200, 0.004, 0.6}}, 0.007);
    // The teeth crowd together towards the end, 190 against 120. The band moves from one given
    // pitch to the other, so swapping the two turns an opening zip into a closing one.
    return scatter(random, tooth, {{0, 120}, {seconds, 190}}, seconds, 0.15, 0.3)
        .band_pass({{0, from}, {seconds, to}}, 0.7)
        .fade(0.02, 0.04);
}

}

// Entries only hold a name, a level and a function that make_one calls later. set_level then
// scales the finished sound to that level, so the factors inside a recipe merely balance its parts
// against each other. The name seeds the random source, so renaming a sound with noise in it
// changes how it comes out.
void add_interface(sound_book& book)
{
    book.add(
        "snd_button_hover_rad", -28, [](random_source& r) { return tick(r, 2600, 0.05); }, "rad buttons");
    book.add(
        "snd_button_click_rad", -23,
        [](random_source& r) {
            return wave(0.12)
                .add(tick(r, 2100, 0.05), 0, 0.7)
                .add(tick(r, 1500, 0.06), 0.018)
                .add(tick(r, 2900, 0.03), 0.06, 0.25);
        },
        "rad buttons");
    book.add("snd_ui_pop_up_text", -26, [](random_source& r) {
        // 660 and 990 are a fifth apart. The second starts at 0.1 while the first still sounds
        // until 0.17, so they run into each other.
        return wave(0.3).add(switch_over(r, 0.03, 900), 0, 0.5).add(blip(660, 0.14), 0.03, 0.35).add(blip(990, 0.2), 0.1, 0.3);
    });
    book.add("snd_inventory_open", -25, [](random_source& r) {
        // The zip runs from 0.08 to 0.3, and the buckle at 0.31 waits for its end.
        return wave(0.4)
            .add(cloth(r, 0.3), 0, 0.8)
            .add(zip(r, 0.22, 2200, 4500), 0.08, 0.8)
            .add(switch_over(r, 0.02, 1700), 0.31, 0.25);
    });
    book.add(
        "snd_ui_pda_open", -26,
        [](random_source& r) {
            return wave(0.4)
                .add(switch_over(r, 0.05, 1300))
                .add(noise(r, 0.3).band_pass({{0, 600}, {0.3, 3000}}, 2).fade(0.05, 0.2), 0.06, 0.3);
        },
        "PDA opening");
    book.add(
        "snd_ui_pda_open_finish", -27,
        [](random_source& r) {
            // The hum reaches 420 after 0.35 seconds, just as the first blip sounds. The second, a
            // fourth higher, starts at 0.42 and is over at 0.67, within the 0.7 seconds.
            return wave(0.7)
                .add(sine({{0, 90}, {0.35, 420}}, 0.4).fade(0.1, 0.2), 0, 0.25)
                .add(blip(1175, 0.09), 0.3, 0.5)
                .add(blip(1568, 0.25), 0.42, 0.5)
                .add(tick(r, 3000, 0.03), 0.28, 0.4);
        },
        "PDA opening");
    book.add(
        "snd_ui_pda_click", -27,
        [](random_source& r) { return wave(0.1).add(tick(r, 1800, 0.03)).add(blip(1400, 0.06), 0.01, 0.3); }, "PDA");
    book.add("snd_deal", -23, [](random_source& r) {  // notes counted, coins put down
        // One coin serves for three: the stretched copies ring differently, and the uneven gaps of
        // 0.06 and 0.035 seconds keep them from sounding counted out.
        const wave coin = struck({{3730, 0.25, 1}, {5480, 0.2, 0.7}, {8120, 0.1, 0.5}, {9650, 0.08, 0.3}}, 0.26);
        return wave(0.5)
            .add(cloth(r, 0.16), 0, 0.8)
            .add(coin, 0.14, 0.35)
            .add(wave(coin).stretch(1.12), 0.2, 0.5)
            .add(wave(coin).stretch(0.93), 0.235, 0.4)
            .fade(0, 0.08);
    });
    book.add("snd_dialogue_click", -26, [](random_source& r) { return switch_over(r, 0.03, 1500).cut(0.1); });
    book.add("snd_level_up", -23, [](random_source&) {
        // A C major chord, G C E G, broken upwards. i sets the starts at 0, 0.08, 0.16 and 0.24,
        // so the last note, 0.7 seconds long, ends at 0.94, inside the one second.
        wave out(1);
        int i = 0;
        for (const double pitch : {392.0, 523.25, 659.25, 784.0})
            out.add(struck({{pitch, 0.8, 1}, {pitch * 2.76, 0.3, 0.25}, {pitch * 5.4, 0.1, 0.1}}, 0.7), 0.08 * i++, 0.6);
        // The fade has to follow the cut: it smooths the place where the echo is cut off.
        return in_space(out, {0.8, 3500, 0.7}, 0.25).cut(1).fade(0, 0.2);
    });
    book.add("snd_laser_on", -25, [](random_source& r) { return switch_over(r, 0.025, 2300).cut(0.1); });
    book.add("snd_night_vision_on", -26, [](random_source& r) {  // the coil charges up
        // The whine lasts 0.75 seconds from 0.04 on, so it ends at 0.79. Its level falls back to
        // nothing by then, while the pitch climbs to 7800.
        return wave(0.8)
            .add(switch_over(r, 0.03, 1900), 0, 0.8)
            .add(sine({{0, 900}, {0.7, 7800}}, 0.75).shape({{0, 0}, {0.2, 0.4}, {0.75, 0}}), 0.04, 0.6)
            .add(noise(r, 0.7).band_pass(5000, 1).fade(0.1, 0.5), 0.05, 0.15);
    });
    book.add("snd_headset_pumpkin", -23, [](random_source& r) {  // a low laugh
        // Each laugh is lower, softer and later than an even beat would have it: the starts are
        // 0.05, 0.28, 0.55, 0.86 and 1.21, the first pitches 105 down to 73. The .0 in the pitches
        // keeps them double, as a computed int can't be narrowed inside braces.
        wave out(1.5);
        for (int i = 0; i < 5; ++i)
            out.add(voice(r,
                        {{{0, 105.0 - 8 * i}, {0.16, 82.0 - 7 * i}}, {{0, 0}, {0.04, 1}, {0.18, 0}}, 0.35, 0.2,
                            {{620, 5, 1}, {1080, 7, 0.5}, {2500, 8, 0.15}}},
                        0.2),
                0.05 + 0.21 * i + 0.02 * i * i, 1 - 0.12 * i);
        return in_space(out, {0.5, 2500, 0.5}, 0.3).cut(1.5).fade(0, 0.1);
    });
    book.add("snd_accendino_1", -25, [](random_source& r) {  // a lighter
        return wave(0.2)
            .add(noise(r, 0.05).band_pass(5200, 2).shape(wander(r, 0.05, 0.2, 1, 200)).fade(0.01, 0.01), 0, 0.9)
            .add(switch_over(r, 0.01, 2600), 0.05, 0.6)
            .add(noise(r, 0.1).band_pass(900, 0.7).fade(0.01, 0.08), 0.07, 0.3);
    });
    book.add("snd_voice1", -29, [](random_source& r) { return tick(r, 900, 0.05); });
    // Silence on purpose. It still has a length, so make_one doesn't take it for empty, and
    // set_level returns before the -90 is used.
    book.add("snd_vuoto", -90, [](random_source&) { return wave(0.1); });

    // Containers: what is opened, and closed.
    book.add("snd_box_open", -24, [](random_source& r) {
        const wave lid =
            struck({{190, 0.12, 1}, {330, 0.08, 0.7}, {610, 0.05, 0.5}}, 0.14).add(noise(r, 0.01).low_pass(2500), 0, 0.5);
        // The latch comes first, then the hinge from 0.06 to 0.21, and the lid knocks before the
        // hinge is done. Closing turns this round: the lid, then the latch.
        return wave(0.3)
            .add(switch_over(r, 0.03, 1300), 0, 0.6)
            .add(noise(r, 0.15).band_pass({{0, 500}, {0.15, 900}}, 3).fade(0.04, 0.06), 0.06, 0.35)
            .add(lid, 0.15, 0.6);
    });
    book.add("snd_box_close", -23, [](random_source& r) {
        const wave lid =
            struck({{150, 0.14, 1}, {270, 0.1, 0.8}, {540, 0.06, 0.5}}, 0.16).add(noise(r, 0.012).low_pass(2200), 0, 0.8);
        return wave(0.3).add(lid, 0.02).add(switch_over(r, 0.02, 1200), 0.13, 0.45);
    });
    const auto locker = [](random_source& r, double pitch) {
        return struck({{pitch, 0.3, 1}, {pitch * 1.47, 0.25, 0.8}, {pitch * 2.09, 0.2, 0.7}, {pitch * 3.4, 0.12, 0.5}}, 0.28)
            .add(noise(r, 0.01), 0, 0.4);
    };
    // locker is captured by copy because the recipe runs after add_interface has returned; a
    // reference would point to a variable that is gone.
    book.add("snd_metal_open", -24, [locker](random_source& r) {
        return wave(0.3).add(switch_over(r, 0.03, 1700), 0, 0.7).add(locker(r, 420), 0.07, 0.3).fade(0, 0.06);
    });
    book.add("snd_metal_close", -23, [locker](random_source& r) {
        return wave(0.3).add(locker(r, 310), 0, 0.8).add(switch_over(r, 0.02, 1500), 0.04, 0.5).fade(0, 0.08);
    });
    book.add("snd_bag_open", -25,
        [](random_source& r) { return wave(0.3).add(zip(r, 0.24, 2000, 4200)).add(cloth(r, 0.28), 0, 0.6); });
    book.add("snd_bag_close", -25,
        [](random_source& r) { return wave(0.3).add(zip(r, 0.22, 4200, 2000)).add(cloth(r, 0.28), 0.02, 0.6); });
    book.add("snd_body_open", -25, [](random_source& r) {
        return wave(0.3).add(cloth(r, 0.3)).add(struck({{110, 0.08, 1}}, 0.1), 0.03, 0.4);
    });
    book.add("snd_body_close", -25, [](random_source& r) {
        return wave(0.3).add(cloth(r, 0.25)).add(struck({{95, 0.1, 1}, {160, 0.05, 0.5}}, 0.12), 0.14, 0.6);
    });
    const auto paper = [](random_source& r) {
        const wave fold = noise(r, 0.004).high_pass(1500);
        // The folds are thickest a tenth of a second in and thin out after that, as when a sheet
        // gives way.
        return scatter(r, fold, {{0, 60}, {0.1, 400}, {0.28, 30}}, 0.3, 0.6, 1).peak(3200, 1, 1).fade(0.01, 0.05);
    };
    // Both names share one recipe, yet don't sound identical: each name gives its own seed and so
    // its own scatter of folds.
    book.add("snd_paper_open", -26, paper);
    book.add("snd_paper_close", -26, paper);
    book.add("snd_fridge_open", -24, [](random_source& r) {  // the seal lets go, bottles touch
        const wave bottle = struck({{2350, 0.12, 1}, {4720, 0.08, 0.4}}, 0.13);
        return wave(0.3)
            .add(noise(r, 0.08).band_pass({{0, 300}, {0.08, 1400}}, 1.5).fade(0.01, 0.05))
            .add(struck({{95, 0.1, 1}}, 0.12), 0.03, 0.7)
            .add(bottle, 0.15, 0.15)
            .add(wave(bottle).stretch(1.1), 0.18, 0.1);
    });
    book.add("snd_fridge_close", -23, [](random_source& r) {
        // The door's thud comes first here, and a single bottle answers faintly 0.04 seconds
        // later.
        return wave(0.3)
            .add(struck({{80, 0.14, 1}, {175, 0.08, 0.7}}, 0.16).add(noise(r, 0.02).low_pass(1200), 0, 0.8), 0.02)
            .add(struck({{2350, 0.1, 1}}, 0.11), 0.06, 0.08);
    });
}
