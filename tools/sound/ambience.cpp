// What a place sounds like when nothing happens.

#include "sound_book.h"
#include "space.h"

#include <cmath>
#include <utility>

namespace {

// Puts a call somewhere between left and right.
void place(recording& scene, const wave& what, double at, double level, double side)
{
    // Cosine and sine keep the sum of squares at 1, so a sound is equally strong wherever it
    // stands. A side of -1 is left alone, 1 is right alone, and 0 gives both about 0.71. Beyond
    // that range one factor turns negative.
    scene.left.add(what, at, level * std::cos((side + 1) * pi / 4));
    scene.right.add(what, at, level * std::sin((side + 1) * pi / 4));
}

wave caw(random_source& r, double pitch, double seconds)
{
    // The pitch jumps up in the first quarter and then sags: 430 runs from 387 over 482 down to
    // 344. The fixed attack of 0.025 must come before 70 percent of the length, so a caw can't be
    // made much shorter than 0.04 seconds.
    return voice(r,
        {{{0, pitch * 0.9}, {seconds * 0.25, pitch * 1.12}, {seconds, pitch * 0.8}},
            {{0, 0}, {0.025, 1}, {seconds * 0.7, 0.75}, {seconds, 0}}, 0.75, 0.35,
            {{1150, 4, 1}, {{{0, 1700}, {seconds, 1450}}, 6, 0.9}, {2900, 6, 0.4}}},
        seconds)
        .drive(1.4);
}

wave small_bird(random_source& r)
{
    wave song;
    const double pitch = r.real(2900, 4300);
    double at = 0;
    // The number of notes is drawn once, in the initialiser. Drawn in the condition, it would
    // change from note to note.
    for (int note = 0, notes = int(r.whole(2, 5)); note < notes; ++note) {
        // Both ends of the glide are drawn on their own, so a note may rise or fall, somewhere
        // between 2320 and 5160.
        const double length = r.real(0.06, 0.16), from = pitch * r.real(0.85, 1.2), to = pitch * r.real(0.8, 1.15);
        song.add(sine({{0, from}, {length, to}}, length).fade(length * 0.3, length * 0.5), at, r.real(0.6, 1));
        at += length + r.real(0.04, 0.12);
    }
    return song;
}

// A dead tree leans on another one.
wave creak(random_source& r)
{
    const double seconds = r.real(0.8, 1.6), pitch = r.real(90, 150);
    // The fades take 0.6 seconds together and fit even the shortest creak of 0.8.
    return pulse(wander(r, seconds, pitch * 0.6, pitch * 1.3, 5), 0.08, seconds)
        .band_pass(620, 5)
        .shape(wander(r, seconds, 0.1, 1, 8))
        .fade(0.2, 0.4);
}

recording forest(random_source& r)
{
    constexpr double seconds = 44, seam = 4;
    // Called once for each side. Both calls draw fresh noise, and that difference is what makes
    // the wind wide instead of a point in the middle.
    const auto leaves = [&] {
        return noise(r, seconds)
            .band_pass(wander(r, seconds, 1300, 3200, 0.4), 0.5)
            .shape(wander(r, seconds, 0.12, 0.7, 0.35))
            .add(noise(r, seconds).low_pass(240).shape(wander(r, seconds, 0.5, 1, 0.3)), 0, 1.1);
    };
    recording scene(leaves(), leaves());
    scene.left.gain(0.16);
    scene.right.gain(0.16);

    // The creaks get a recording of their own, so that they can be echoed without the wind.
    recording calls{wave(seconds), wave(seconds)};
    // The first creak comes at 9, the second between 20 and 26, and a third only if it falls
    // before 36. So the creaks stay clear of the seam at both ends.
    for (double at = 9; at < seconds - 8; at += r.real(11, 17))
        place(calls, creak(r), at, r.real(0.15, 0.3), r.real(-0.8, 0.8));
    const recording back_left = echo_around(calls.left, {1.8, 2600, 3}), back_right = echo_around(calls.right, {1.8, 2600, 3});
    // Each side gets its own echo at 0.5 and the other side's at 0.25, so a creak on the left is
    // answered on the right too. The cut brings the side back to its length before the loop is
    // made.
    scene.left.add(calls.left, 0, 0.35).add(back_left.left, 0, 0.5).add(back_right.left, 0, 0.25).cut(seconds);
    scene.right.add(calls.right, 0, 0.35).add(back_right.right, 0, 0.5).add(back_left.right, 0, 0.25).cut(seconds);

    // Below it all something hums that should not.
    const wave hum = sine(wander(r, seconds, 54, 56, 0.3), seconds)
                         .add(sine(wander(r, seconds, 81, 83, 0.2), seconds), 0, 0.4)
                         .shape(wander(r, seconds, 0.2, 1, 0.15));
    // The same wave goes to both sides, which puts the hum in the middle, while the leaves differ
    // from left to right.
    scene.left.add(hum, 0, 0.015);
    scene.right.add(hum, 0, 0.015);
    // Looping comes last, so that wind, echoes and hum pass the seam together.
    return {scene.left.loop(seam), scene.right.loop(seam)};
}

// Calls from all around, and their echo from far away.
recording answered(const recording& calls, const space& country, double seconds)
{
    // The echoes are made from the untouched calls, before anything is mixed. For a call on the
    // far left, the left side has the call and 0.8 of its echo, and the right has nothing but
    // echo, at 0.4.
    const recording back_left = echo_around(calls.left, country), back_right = echo_around(calls.right, country);
    wave left = calls.left, right = calls.right;
    left.add(back_left.left, 0, 0.8).add(back_right.left, 0, 0.4).cut(seconds);
    right.add(back_right.right, 0, 0.8).add(back_left.right, 0, 0.4).cut(seconds);
    return {std::move(left), std::move(right)};
}

// The same as a loop. Whatever one would know again has no place in it: that is a sound of its own, which comes by chance.
recording far_off(const recording& calls, const space& country, double seconds, double seam)
{
    recording scene = answered(calls, country, seconds);
    return {scene.left.loop(seam), scene.right.loop(seam)};
}

recording heard_once(const recording& calls, const space& country, double seconds)
{
    recording scene = answered(calls, country, seconds);
    // No fade at the start, because a call may begin at once. The last 1.5 seconds die away, so
    // that the cut in `answered` doesn't chop off an echo that still rings.
    return {scene.left.fade(0, 1.5), scene.right.fade(0, 1.5)};
}

// Few birds are left, and they keep their distance.
recording songbird(random_source& r)
{
    // Five of the longest notes and gaps take 5 * 0.28 = 1.4 seconds, so a song is over before the
    // fade begins at 2.
    constexpr double seconds = 3.5;
    recording calls{wave(seconds), wave(seconds)};
    place(calls, small_bird(r), 0, 1, r.real(-0.9, 0.9));
    return heard_once(calls, {1.8, 6000, 3}, seconds);
}

// It knocks on a hollow trunk.
recording woodpecker()
{
    constexpr double seconds = 2.5;
    recording calls{wave(seconds), wave(seconds)};
    // Eleven knocks, 0.052 seconds apart, grow weaker from 1 to 0.5. The last falls at 0.52, and
    // the rest of the time belongs to the echo.
    for (int i = 0; i < 11; ++i)
        place(calls, struck({{740, 0.03, 1}, {1180, 0.02, 0.6}}, 0.04), 0.052 * i, 1 - 0.05 * i, 0.6);
    return heard_once(calls, {1.8, 2600, 3}, seconds);
}

// Grasshoppers in the heat, a loose sheet of tin, and somebody's dog.
recording camp(random_source& r)
{
    constexpr double seconds = 31;
    recording calls{wave(seconds), wave(seconds)};
    // The next insect starts after 0.9 to 2.4 seconds while one rasps for 1.5 to 4, so they often
    // overlap. One that starts late may run past the end, where `answered` cuts it.
    for (double at = 0; at < seconds - 1; at += r.real(0.9, 2.4)) {
        const double length = r.real(1.5, 4);
        // The pulse chops a narrow band of hiss 22 to 38 times a second, and that makes a rasp of
        // it.
        wave rasp = noise(r, length).band_pass(r.real(5200, 7400), 9).multiply(pulse(r.real(22, 38), 0.4, length));
        place(calls, rasp.fade(0.6, 0.5), at, r.real(0.2, 0.5), r.real(-1, 1));
    }
    // Two gusts of four flaps, at levels 0.09, 0.045, 0.03 and 0.0225. The gap is drawn anew for
    // each flap, yet they keep their order: the third comes after 0.8 to 1 seconds, the fourth
    // after 1.2 to 1.5.
    for (const double gust : {7.0, 22.0})
        for (int flap = 0; flap < 4; ++flap)
            place(calls, struck({{212, 0.3, 1}, {347, 0.25, 0.8}, {590, 0.15, 0.6}, {1130, 0.1, 0.3}}, 0.4),
                gust + flap * r.real(0.4, 0.5), 0.09 / (1 + flap), -0.6);
    // The dog is a crow's caw, made low and short and robbed of its treble. Two barks and, after a
    // pause, a third.
    for (const double at : {14.0, 14.5, 15.6})
        place(calls, caw(r, 290, 0.13).low_pass(1100), at, 0.1, 0.7);
    return far_off(calls, {1.2, 3000, 3}, seconds, 3);
}

// Wind across open pipes, steel that works, and a press that nobody has switched off.
recording industrial_area(random_source& r)
{
    constexpr double seconds = 37;
    recording calls{wave(seconds), wave(seconds)};
    // Bands this narrow turn noise into something near a tone. They let little of it through,
    // hence the level of 4.
    for (const double pitch : {98.0, 147.0, 233.0})
        place(calls, noise(r, seconds).band_pass(pitch, 40).shape(wander(r, seconds, 0.1, 1, 0.25)), 0, 4, r.real(-0.8, 0.8));
    // The length of 37 less the seam of 3 is 34, ten strokes of 3.4, so the stroke at 35 lines up
    // with the one at 1 and the press keeps time across the loop. Whoever changes one of these
    // numbers must look at the others.
    for (double at = 1; at < seconds - 1; at += 3.4)
        place(calls, struck({{58, 0.5, 1}, {91, 0.35, 0.6}, {240, 0.1, 0.2}}, 0.6), at, 0.14, 0.4);
    for (double at = 4; at < seconds - 5; at += r.real(7, 11))
        place(calls, creak(r).stretch(0.5).peak(880, 20, 3), at, 0.3, r.real(-0.9, 0.9));
    for (const double at : {12.0, 27.5})
        place(calls, struck({{r.real(380, 460), 1.2, 1}, {1040, 0.8, 0.6}, {1790, 0.5, 0.3}}, 1.4), at, 0.06, r.real(-1, 1));
    return far_off(calls, {3.2, 1900, 3}, seconds, 3);
}

// Frogs and marsh gas.
recording swamp(random_source& r)
{
    constexpr double seconds = 33;
    recording calls{wave(seconds), wave(seconds)};
    for (double at = 0; at < seconds - 2; at += r.real(0.4, 1.7)) {
        // Drawn once for each frog, so that its repeated croaks share voice, place and loudness.
        const double throat = r.real(520, 1300), side = r.real(-1, 1), level = r.real(0.15, 0.6), length = r.real(0.12, 0.3);
        const wave croak = pulse({{0, r.real(38, 60)}, {length, 32}}, 0.1, length).band_pass(throat, 7).fade(0.03, 0.06);
        // Counts down to 1, so the first croak sounds one step after `at`. With a length of 0.2
        // and two croaks, they come 0.34 and 0.68 later.
        for (int again = int(r.whole(1, 4)); again > 0; --again)
            place(calls, croak, at + again * (length + 0.14), level, side);
    }
    for (double at = 2; at < seconds - 2; at += r.real(0.15, 3)) {
        const double pitch = r.real(130, 330);
        // A bubble climbs an octave in 0.07 seconds, for instance from 200 to 400.
        place(calls, sine({{0, pitch}, {0.07, pitch * 2}}, 0.07).fade(0.005, 0.05), at, 0.1, r.real(-0.7, 0.7));
    }
    return far_off(calls, {1.6, 1700, 3}, seconds, 3);
}

recording bittern()
{
    constexpr double seconds = 6;
    recording calls{wave(seconds), wave(seconds)};
    // The quieter tone is three times the lower one at both ends, 495 to 165 and 414 to 138, so
    // the two fall together and are heard as one voice.
    const wave boom = sine({{0, 165}, {0.6, 138}}, 0.6).add(sine({{0, 495}, {0.6, 414}}, 0.6), 0, 0.25).fade(0.15, 0.3);
    for (const double at : {0.0, 1.6, 3.2})
        place(calls, boom, at, 1, -0.5);
    return heard_once(calls, {1.6, 1700, 3}, seconds);
}

// A trolley rolls across the car park, and a gutter overflows.
recording car_park(random_source& r)
{
    constexpr double seconds = 34;
    recording calls{wave(seconds), wave(seconds)};
    const wave wire = struck({{1900, 0.05, 1}, {2750, 0.04, 0.7}, {640, 0.03, 0.5}}, 0.06);
    // The rattle grows dense until 1.5 seconds and then thins out. That makes the trolley seem to
    // roll, since its place stays the same.
    place(calls, scatter(r, wire, {{0, 8}, {1.5, 40}, {5, 5}}, 5).fade(1, 2), 10, 0.06, -0.5);
    place(calls, scatter(r, sine({{0, 700}, {0.03, 1300}}, 0.03).fade(0.002, 0.02), 9, seconds), 0, 0.03, 0.2);
    place(calls, noise(r, seconds).band_pass(wander(r, seconds, 260, 520, 0.3), 2), 0, 0.25, 0);
    return far_off(calls, {1.8, 2600, 3}, seconds, 3);
}

// The wind swings it.
recording shop_sign(random_source& r)
{
    constexpr double seconds = 7.5;
    recording calls{wave(seconds), wave(seconds)};
    // Two stretches take turns, so the way there sounds unlike the way back. The level falls from
    // 1 over 0.67 and 0.5 to 0.33.
    for (int swing = 0; swing < 5; ++swing)
        place(calls, creak(r).stretch(swing % 2 ? 2.1 : 1.7), swing * 1.1, 1 / (1 + swing * 0.5), 0.6);
    return heard_once(calls, {1.8, 2600, 3}, seconds);
}

// The tape of shopping music has stretched, and nobody has switched it off.
recording shopping_music(random_source& r)
{
    constexpr double beat = 0.75, seam = 3;
    // Lies far outside the steps of the tune, which run from 11 to 24.
    constexpr int rest = -99;
    constexpr int tune[] = {16, rest, 19, 23, 21, rest, 16, rest, 17, rest, 21, 24, 23, rest, rest, rest, 14, rest, 17, 21, 19,
        rest, 14, 11, 12, rest, rest, rest, rest, rest, rest, rest};
    // One root for every four beats of the tune. The loop below reads `at / 4`, so 32 beats need 8
    // roots, and a longer tune needs more.
    constexpr int roots[] = {0, -3, -7, -5, 2, -5, 0, 0};
    // 32 beats of 0.75 are 24 seconds, and the seam comes on top. The notes start after the seam,
    // so that the tune is a whole number of beats when it comes round.
    constexpr double seconds = beat * std::size(tune) + seam;
    const auto bar_of_metal = [&](int step) {
        // Twelve steps double the pitch, so step 12 is 392. The divisor must stay a floating-point
        // number, or steps 1 to 11 would all give 196. Each note sags by up to 3.5 percent on its
        // own, like a worn tape.
        const double pitch = 196 * std::pow(2, step / 12.0), sag = r.real(0.965, 1);
        return sine({{0, pitch}, {1.8, pitch * sag}}, 1.8)
            .add(sine(pitch * 4, 0.2).fade(0, 0.2), 0, 0.15)
            .shape({{0, 0}, {0.01, 1}, {1.8, 0.01}});
    };
    recording calls{wave(seconds), wave(seconds)};
    for (std::size_t at = 0; at < std::size(tune); ++at) {
        if (tune[at] != rest)
            place(calls, bar_of_metal(tune[at]), seam + double(at) * beat, 0.2, 0.4);
        // The accompaniment plays on every other beat, first the root and then the note 7 steps
        // above. Beat 8 gives -7, and beat 10 gives -7 + 7 = 0.
        if (at % 2 == 0)
            place(calls, bar_of_metal(roots[at / 4] + (at % 4 ? 7 : 0)), seam + double(at) * beat, 0.14, -0.3);
    }
    place(calls, saw(100, seconds).low_pass(700), 0, 0.015, 0);
    return far_off(calls, {3.4, 1600, 1.8}, seconds, seam);
}

// Wind between towers, a swing and a tram's bell.
recording city(random_source& r)
{
    constexpr double seconds = 47;
    recording calls{wave(seconds), wave(seconds)};
    // Each side draws its own noise and its own wandering, so the gusts on the left and right come
    // independently.
    for (const double side : {-0.8, 0.8})
        place(calls, noise(r, seconds).band_pass(wander(r, seconds, 380, 760, 0.2), 14).shape(wander(r, seconds, 0.15, 1, 0.2)),
            0, 1.5, side);
    // Two pitches alternate for the way there and back. The level falls from 0.05 to 0.015 over
    // the eight swings. It would reach zero at an eleventh, and turn negative after that.
    for (int swing = 0; swing < 8; ++swing) {
        const double pitch = swing % 2 ? 1250 : 1500;
        place(calls, saw({{0, pitch}, {0.35, pitch * 1.12}}, 0.35).band_pass(pitch, 6).fade(0.1, 0.15), 5 + swing * 1.3,
            0.05 - swing * 0.005, -0.6);
    }
    for (const double at : {21.0, 21.3})
        place(calls, struck({{1180, 1.2, 1}, {2350, 0.7, 0.4}, {3140, 0.4, 0.3}}, 1.3), at, 0.03, 0.8);
    return far_off(calls, {2.8, 1900, 3}, seconds, 3);
}

recording siren()
{
    constexpr double seconds = 15;
    recording calls{wave(seconds), wave(seconds)};
    // Climbs for three seconds, holds near 400 until 6 and sinks until 12. The three seconds that
    // remain are for the echo.
    place(calls, saw({{0, 170}, {3, 390}, {6, 400}, {12, 150}}, 12).low_pass(620).fade(3, 5), 0, 1, 0.2);
    return heard_once(calls, {2.8, 1900, 3}, seconds);
}

wave draught(random_source& r, double seconds)
{
    // Band and loudness wander separately, so the draught changes its tone without having to get
    // louder. Both houses use it, and each gets noise of its own.
    return noise(r, seconds).band_pass(wander(r, seconds, 150, 290, 0.2), 5).shape(wander(r, seconds, 0.3, 1, 0.2));
}

// Wind in the chimney, and boards that settle.
recording cottage(random_source& r)
{
    constexpr double seconds = 33;
    recording calls{wave(seconds), wave(seconds)};
    place(calls, draught(r, seconds), 0, 1, 0);
    // Starts up to two seconds late. Even the last creak is over by 24 + 2 + 1.6 = 27.6, well
    // before the seam.
    for (const double at : {5.0, 14.0, 24.0})
        place(calls, creak(r), at + r.real(2), 0.12, r.real(-0.8, 0.8));
    for (const double at : {9.0, 9.2, 19.0})
        place(calls, struck({{240, 0.08, 1}, {410, 0.05, 0.6}}, 0.1), at, 0.05, 0.5);
    return far_off(calls, {0.6, 1800, 1}, seconds, 3);
}

// A draught on the stairs, pipes that knock, and steps on the floor above.
recording empty_house(random_source& r)
{
    constexpr double seconds = 39;
    recording calls{wave(seconds), wave(seconds)};
    place(calls, draught(r, seconds), 0, 1, 0);
    for (const double at : {6.0, 6.5, 7.0, 30.0, 30.4})
        place(calls, struck({{310, 0.25, 1}, {520, 0.2, 0.6}}, 0.3), at, 0.04, 0.7);
    // Six steps cross the ceiling from -0.6 to 0.4, between 16 and 20 seconds.
    for (int step = 0; step < 6; ++step)
        place(calls, struck({{72, 0.12, 1}, {118, 0.08, 0.5}}, 0.15), 16 + step * 0.8, 0.12, -0.6 + step * 0.2);
    // Two seconds after the last step and a little further on, as if a board gave way under
    // whoever walks there.
    place(calls, creak(r), 22, 0.2, 0.5);
    return far_off(calls, {1.4, 1500, 1}, seconds, 3);
}

// The lines still hum and spit, and over them the crystal sings.
recording power_plant(random_source& r)
{
    constexpr double seconds = 36;
    recording calls{wave(seconds), wave(seconds)};
    place(calls, saw(50, seconds).low_pass(420).shape(wander(r, seconds, 0.5, 1, 0.3)), 0, 0.2, 0);
    // 440 and 466 lie a semitone apart and rub against each other. Each tone strays by half a
    // percent and swells on its own, so the chord keeps changing.
    for (const double pitch : {311.0, 440.0, 466.0, 659.0})
        place(calls, sine(wander(r, seconds, pitch * 0.995, pitch * 1.005, 1), seconds).shape(wander(r, seconds, 0.02, 1, 0.18)),
            0, 0.05, r.real(-1, 1));
    // The hiss is chopped 100 times a second, twice the 50 of the hum, so that the spitting seems
    // to come from the same lines.
    for (double at = 4; at < seconds - 4; at += r.real(4, 9))
        place(calls, noise(r, 0.5).high_pass(2600).multiply(pulse(100, 0.2, 0.5)).fade(0.02, 0.4), at, 0.06, r.real(-1, 1));
    return far_off(calls, {3, 2400, 3}, seconds, 3);
}

// Turbines that should have stopped, and something that beats behind the wall.
recording reactor(random_source& r)
{
    constexpr double seconds = 27, beats_apart = 2;
    recording calls{wave(seconds), wave(seconds)};
    // The side also detunes: the turbines run at 74.3 and 75.7, their whine at 897.2 and 902.8.
    // They beat slowly against each other.
    for (const double side : {-0.7, 0.7})
        place(calls, saw(75 + side, seconds).peak(450, 2, 3).low_pass(1100).add(sine(900 + side * 4, seconds), 0, 0.06), 0, 0.12,
            side);
    // 27 seconds less the seam of 3 hold twelve beats of 2, so the beat at 24 meets the one at 0
    // and the heart doesn't stumble in the loop. The second knock comes 0.32 later, at 0.24
    // instead of 0.4.
    for (double at = 0; at < seconds - 1; at += beats_apart)
        for (const double late : {0.0, 0.32})
            place(calls, sine({{0, 70}, {0.3, 42}}, 0.3).fade(0.01, 0.25), at + late, 0.4 - late / 2, 0);
    place(calls, noise(r, 3).band_pass(2400, 1).fade(0.1, 2.5), 13, 0.08, 0.6);
    return far_off(calls, {2.6, 1500, 1.8}, seconds, 3);
}

recording bunker(random_source& r)
{
    constexpr double seconds = 27, seam = 3;
    // Mains hum, a fan that needs oil, air in long ducts.
    const auto side = [&](double detune) {
        wave out = noise(r, seconds)
                       .low_pass(230)
                       .gain(1.3)
                       .add(noise(r, seconds).band_pass(wander(r, seconds, 330, 620, 0.3), 2), 0, 0.8);
        // Mains hum and its multiples, weaker the higher they are. The right side's detuning moves
        // 300 to 300.21, so the two sides drift apart and together about every five seconds.
        for (const double part : {1.0, 2.0, 3.0, 6.0})
            out.add(sine(50 * part * detune, seconds), 0, 0.16 / part);
        wave fan = noise(r, seconds).band_pass(780, 1.2);
        wave blades = sine(8.5, seconds);
        // Brings the sine from -1..1 to 0.4..1, so the fan throbs without falling silent between
        // the blades.
        for (float& sample : blades)
            sample = 0.7f + 0.3f * sample;
        return out.add(fan.multiply(blades), 0, 0.45);
    };
    recording scene(side(1), side(1.0007));

    const space hall{2.6, 1800, 1.6};
    recording events{wave(seconds), wave(seconds)};
    for (const double at : {6.0, 15.5})  // pipes work, a door far below
        place(events, struck({{r.real(180, 260), 0.5, 1}, {r.real(330, 420), 0.4, 0.7}, {r.real(610, 760), 0.25, 0.4}}, 0.7),
            at + r.real(2), 0.3, r.real(-0.8, 0.8));
    place(events, struck({{62, 0.5, 1}, {97, 0.4, 0.7}}, 0.7).add(noise(r, 0.1).low_pass(300), 0, 0.6), 20.5, 0.6, -0.3);
    const recording back_left = echo_around(events.left, hall), back_right = echo_around(events.right, hall);
    // Unlike in `answered`, the events themselves are left out and just their echo is mixed in, so
    // that they seem to happen behind walls. The hum and the air get no echo.
    scene.left.add(back_left.left, 0, 0.8).add(back_right.left, 0, 0.4).cut(seconds);
    scene.right.add(back_right.right, 0, 0.8).add(back_left.right, 0, 0.4).cut(seconds);
    return {scene.left.loop(seam), scene.right.loop(seam)};
}

}

void add_ambience(sound_book& book)
{
    book.add("snd_forest_day_1", -30, forest);
    book.add("snd_air_camp", -33, camp);
    book.add("snd_air_industrial", -30, industrial_area);
    book.add("snd_air_swamp", -30, swamp);
    book.add("snd_air_mall", -33, car_park);
    book.add("snd_air_mall_inside", -34, shopping_music);
    book.add("snd_air_city", -32, city);
    book.add("snd_air_city_inside", -35, empty_house);
    book.add("snd_air_cottage", -35, cottage);
    book.add("snd_air_plant", -31, power_plant);
    book.add("snd_air_plant_inside", -30, reactor);
    // Takes the random source and leaves it unused, because `bittern` draws nothing and comes out
    // the same each time. The siren and the woodpecker do likewise.
    book.add("snd_swamp_bittern", -28, [](random_source&) { return bittern(); });
    book.add("snd_mall_sign", -31, shop_sign);
    book.add("snd_city_siren", -34, [](random_source&) { return siren(); });
    book.series("snd_songbird", 7, -28, [](random_source& r, int) { return songbird(r); });
    book.add("snd_woodpecker", -38, [](random_source&) { return woodpecker(); });
    book.add("snd_bunker_loop1", -30, bunker);
    book.series("snd_drip", 5, -28, [](random_source& r, int) {
        const double pitch = r.real(650, 1250);
        const wave drop = sine({{0, pitch}, {0.035, pitch * r.real(1.5, 2.1)}}, 0.045).shape({{0, 0}, {0.002, 1}, {0.045, 0.01}});
        // The same drop falls again 0.06 seconds later, at up to 0.4 of its strength.
        return in_space(wave(0.1).add(drop).add(drop, 0.06, r.real(0, 0.4)), {1.1, 4500, 0.9}, 0.35).cut(0.9).fade(0, 0.4);
    });
    book.series("snd_crow", 5, -30, [](random_source& r, int number) {
        wave calls;
        double at = 0;
        // Numbers 1 to 5 give pitches 465, 500, 430, 465 and 390, so the fifth is the lowest. They
        // caw 2, 3, 1, 2 and 3 times.
        const double pitch = 430 + 35 * (number % 3) - (number == 5 ? 110 : 0);  // the fifth warns of an emission
        for (int i = 0; i < 1 + number % 3; ++i) {
            calls.add(caw(r, pitch, r.real(0.22, 0.34)), at, 1 - 0.15 * i);
            // Longer than the longest caw of 0.34, so that caws don't run into each other.
            at += r.real(0.36, 0.45);
        }
        return spread(calls.low_pass(4200), {1.5, 2200, 3}, 0.35);
    });
}
