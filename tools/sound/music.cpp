// The menu's theme, what the radio plays, and what hands remember beside a fire.

#include "score.h"

#include <string>

namespace {

const space hall{3.2, 3200, 1.5}, living_room{0.9, 4000, 0.6};

// strings holds five notes from low to high, and the picking orders count no further than 5, so
// any order fits any chord. The notes in low are joined by plus signs, so that one length added at
// the end holds for all of them.
struct chord {
    const char* strings;
    const char* low;
};  // for the guitar; for the pad
// Some differ by a single guitar string, which makes a line between bars: am_g is am with its
// lowest note gone from a2 to g2, and e7 is e with e3 lowered to d3.
const chord am{"a2 e3 a3 c4 e4", "a2+e3+c4"}, am_g{"g2 e3 a3 c4 e4", "g2+e3+c4"}, f{"f2 c3 f3 a3 c4", "f2+c3+a3"},
    e{"e2 b2 e3 g#3 b3", "e2+b2+g#3"}, dm{"d3 a3 d4 f4 a4", "d3+a3+f4"}, g{"g2 d3 g3 b3 d4", "g2+d3+b3"},
    c{"c3 e3 g3 c4 e4", "c3+g3+e4"}, e7{"e2 b2 d3 g#3 b3", "e2+d3+g#3"};

using bars = std::vector<const chord*>;
// Eight bars each, 32 beats, as long as the tunes below. A change in one needs the same in the
// other, or tune and chords drift apart.
const bars verse{&am, &am_g, &f, &e, &am, &dm, &e7, &am}, refrain{&dm, &g, &c, &f, &dm, &am, &e7, &am};

constexpr const char* verse_tune = "e4:2 a4 b4 | c5:3 b4 | a4:2 f4 a4 | b4:2 g#4:2 | e4:2 a4 c5 | d5:3 c5 | b4 c5 b4 g#4 | a4:4";
constexpr const char* refrain_tune =
    "f5:2 e5 d5 | d5:3 b4 | e5:2 d5 c5 | c5:3 a4 | d5:1.5 c5:.5 b4 a4 | c5:3 e4 | g#4 b4 d5 b4 | a4:4";

// Played softly under everything: a guitar that keeps time, four beats a bar.
void accompany(band& players, const bars& chords, double bar, const char* order, double force)
{
    // One order fills one bar whatever its length: eight signs make steps of 4.0 / 8 = 0.5 beats.
    // bar is a copy that moves on with each chord, so the caller gives only the first bar.
    for (const chord* now : chords)
        players.play(
            guitar, picked(now->strings, order, 4 * bar++, 4.0 / double(std::string_view(order).size()), force), 0.75, -0.2, 0.8);
}

void breathe(band& players, const bars& chords, double bar, double level)
{
    // The chord gets the whole bar as its length, so each one lasts until the next begins.
    for (const chord* now : chords)
        players.play(pad, written(std::string(now->low) + ":4", 4 * bar++, 0.5), level, 0.1, 1.3);
}

// 40 bars in A minor. A guitar somewhere in the bunker; the forest answers.
recording menu_theme(random_source& r)
{
    // 160 beats are the 40 bars. accompany and breathe count in bars but written counts in beats,
    // so the verse starts at bar 4 and its tune at beat 16.
    band players(r, 66, 160);
    accompany(players, {&am, &am, &am_g, &f}, 0, "1.3.4.3.", 0.45);
    breathe(players, {&am, &am, &am_g, &f}, 0, 0.16);

    accompany(players, verse, 4, "13435343", 0.5);
    players.play(guitar, written(verse_tune, 16, 0.85), 0.95, 0.15);
    breathe(players, verse, 4, 0.13);

    accompany(players, refrain, 12, "13435343", 0.55);
    players.play(guitar, written(refrain_tune, 48, 0.8), 0.8, 0.15);
    players.play(reed, written(refrain_tune, 48, 0.4), 0.16, 0.5, 3);  // a harmonica, rooms away
    breathe(players, refrain, 12, 0.2);

    // Only the cold is left, and a few drops of metal.
    breathe(players, {&am, &am, &f, &f, &dm, &dm, &e, &e7}, 20, 0.26);
    players.play(bell, written("e5:6 c5:2 | a5:5 f5:3 | - e5:5 b4:2 | d5:4 g#4:4", 80, 0.5), 0.3, -0.5, 2.5);
    players.play(guitar, written("a2:8 f2:8 d3:8 e2:8", 80, 0.6), 0.6, -0.2);

    accompany(players, verse, 28, "13435343", 0.5);
    players.play(guitar, written(verse_tune, 112, 0.75), 0.9, 0.15);
    // The bell answers only in the fourth and the last bar of the verse, where the tune holds or
    // leaves its long notes: b5 over e, a5 over am.
    players.play(bell, written("-:12 b5:4 | -:12 a5:4", 112, 0.35), 0.2, 0.6, 2.5);
    breathe(players, verse, 28, 0.18);

    // Bars 36 to 39 close the piece. They end on the am that bar 0 starts with, so the loop joins
    // without a change of chord.
    accompany(players, {&f, &e7, &am, &am}, 36, "1.3.4.3.", 0.4);
    breathe(players, {&f, &e7, &am, &am}, 36, 0.16);
    return players.looped(hall, 0.3);
}

// "Cold Lamps": piano and brushes, half asleep.
recording cold_lamps(random_source& r)
{
    // Inside this function bars is a number and hides the type of the same name above. As a
    // multiple of 4 it ends on the last of the four chords, from which the loop goes on to the
    // first.
    constexpr int bars = 40;
    band players(r, 78, bars * 4);
    constexpr const char* chords[] = {"d3+a3+c4+f4", "bb2+f3+a3+d4", "f2+c3+e4+a4", "c3+g3+bb3+e4"};
    constexpr const char* roots[] = {"d2", "bb1", "f2", "c2"};
    // clang-format off
    constexpr const char* tunes[] = {
        "a4:1.5 g4:.5 f4 a4 | d5:3 c5 | a4:2 g4 f4 | g4:4",
        "f5:1.5 e5:.5 d5 c5 | d5:2 a4:2 | c5:1.5 a4:.5 g4 a4 | e4:3 g4",
        "-:2 d5 e5 | f5:2 d5 bb4 | a4:3 c5 | bb4:2 g4:2",
    };
    // clang-format on
    for (int bar = 0; bar < bars; ++bar) {
        const int step = bar % 4;
        // Bars 20 to 23 leave out bass and drums, and the pad gets twice the level to fill the
        // hole.
        const bool rest = bar >= 20 && bar < 24;
        players.play(piano, written(std::string(chords[step]) + ":3", bar * 4, bar < 4 ? 0.4 : 0.5), 0.4, -0.25);
        players.play(pad, written(std::string(chords[step]) + ":4", bar * 4, 0.4), rest ? 0.14 : 0.07, 0.3, 1.5);
        if (bar < 4 || rest || bar >= bars - 2)
            continue;
        // The root is struck twice, for 2.5 and 1.5 beats, which together make the bar.
        players.play(bass, written(std::string(roots[step]) + ":2.5 " + roots[step] + ":1.5", bar * 4, 0.6), 0.42, 0, 0.1);
        for (int beat = 0; beat < 4; ++beat) {
            const double at = bar * 4 + beat;
            players.play(beat % 2 ? snare : kick, {{at, 0.5, 0, beat % 2 ? 0.35 : 0.7}}, beat % 2 ? 0.25 : 0.5, 0, 0.4);
            // The second stroke comes at 0.62 instead of the middle of the beat, which gives the
            // swing.
            players.play(hat, {{at, 0.2, 0, 0.4}, {at + 0.62, 0.1, 0, 0.25}}, 0.14, 0.4, 0.2);
        }
    }
    // Phrases are 16 beats and start after the four bars of introduction. Phrase 4 would begin at
    // beat 16 + 64 = 80, which is bar 20, so skipping it keeps the tune out of the rest. Phrase 7
    // ends with bar 35, and the last four bars have no tune.
    for (int phrase = 0; phrase < 8; ++phrase)
        if (phrase != 4)
            players.play(piano, written(tunes[phrase % 3], 16 + phrase * 16, 0.75), 0.62, 0.2);
    return on_tape(r, players.looped({1.8, 3500, 1}, 0.28), 0.7);
}

// "Three Steps to the River": an accordion that somebody's grandfather left behind.
recording river_waltz(random_source& r)
{
    struct harmony {
        const char* low;
        const char* high;
    };
    constexpr harmony em{"e2", "g3+b3+e4"}, am3{"a2", "a3+c4+e4"}, b7{"b2", "a3+b3+d#4"}, g3{"g2", "g3+b3+d4"},
        c3{"c3", "g3+c4+e4"}, d7{"d3", "a3+c4+f#4"};
    // Sixteen bars of three beats each: that is where the 48 beats of a part come from.
    const std::vector<harmony> first{em, em, am3, am3, b7, b7, em, em, em, em, am3, am3, b7, b7, em, em},
        second{am3, d7, g3, c3, am3, b7, em, em, am3, d7, g3, c3, am3, b7, em, em};
    constexpr const char* first_tune = "b4:2 e5 | g5:2 f#5 | e5:2 c5 | a4:3 | b4:2 d#5 | f#5:2 e5 | g5 f#5 e5 | b4:3 | "
                                       "b4:2 e5 | g5:2 a5 | a5:2 e5 | c5:3 | b4 d#5 f#5 | a5:2 f#5 | e5:3 | e5:2 -";
    constexpr const char* second_tune = "c5 e5 a5 | a5:2 f#5 | g5 d5 g5 | g5:2 e5 | e5 c5 a4 | b4:2 d#5 | e5 f#5 g5 | e5:3 | "
                                        "c5 e5 a5 | c6:2 a5 | b5 a5 g5 | e5:3 | c5 b4 a4 | f#5:2 d#5 | e5:3 | e5:2 -";
    constexpr int parts = 6;
    band players(r, 138, parts * 48);
    for (int part = 0; part < parts; ++part) {
        // The parts run first, first, second, second, first, first. Part 0 is accompaniment alone.
        const bool turn = part == 2 || part == 3;
        double at = part * 48;
        for (const harmony& now : turn ? second : first) {
            players.play(bass, written(now.low, at, 0.7), 0.45, -0.2, 0.3);
            // Bass on the first beat, the chord on the other two. The chord sounds for 0.6 and
            // rests for 0.4, so the second one falls exactly on at + 2.
            players.play(reed, written(std::string(now.high) + ":.6 -:.4 " + now.high + ":.6", at + 1, 0.4), 0.3, -0.3, 0.5);
            at += 3;
        }
        if (part > 0)
            players.play(reed, written(turn ? second_tune : first_tune, part * 48, 0.8), 0.75, 0.2);
        // Parts 4 and 5 have the first tune again, so the guitar can double it without asking for
        // turn.
        if (part > 3)
            players.play(guitar, written(first_tune, part * 48, 0.7), 0.4, 0.5);
    }
    return on_tape(r, players.ended(living_room, 0.25, 3), 1);
}

// What one plays when nobody should have to listen: D minor, in sixes.
recording campfire_guitar(random_source& r)
{
    constexpr const char* low[] = {"d3 a3 d4 f4 a4", "c3 g3 c4 e4 g4", "bb2 f3 bb3 d4 f4", "a2 e3 a3 c#4 e4", "g2 d3 g3 bb3 d4",
        "d3 a3 d4 f4 a4", "a2 e3 g3 c#4 e4", "d3 a3 d4 f4 a4"};
    constexpr const char* tune = "a4:3 f4:3 | g4:4 e4:2 | f4:3 d4:3 | e4:6 | bb4:3 a4:2 g4 | a4:4 f4:2 | e4:2 g4:2 c#4:2 | d4:6";
    constexpr const char* answer =
        "d5:3 c5:2 a4 | c5:4 g4:2 | bb4:3 a4:2 f4 | a4:6 | g4:2 bb4:2 d5:2 | f5:4 d5:2 | c#5:3 e4:3 | d4:6";
    constexpr int rounds = 5;
    // A round is eight bars of six beats. The six beats beyond the rounds are for the closing
    // chord.
    band players(r, 168, rounds * 48 + 6);
    for (int round = 0; round < rounds; ++round) {
        // Both orders have six signs, one for each beat of the bar. Round 2 plucks only twice a
        // bar, so the tune stands nearly alone.
        for (int bar = 0; bar < 8; ++bar)
            players.play(guitar, picked(low[bar], round == 2 ? "1..3.." : "134543", round * 48 + bar * 6, 1, 0.5), 0.8, 0);
        // The first round has no tune; after that the odd rounds play tune and the even ones
        // answer.
        if (round > 0)
            players.play(guitar, written(round % 2 ? tune : answer, round * 48, 0.85), 0.9, 0);
    }
    players.play(guitar, written("d2+a2+d3+f3+a3+d4:6", rounds * 48, 0.7), 0.5);
    return players.ended({1.2, 2500, 2}, 0.18, 4);
}

// "Take U There": a cassette from before, when the future had neon.
recording take_u_there(random_source& r)
{
    constexpr int bars = 48;
    constexpr const char* chords[] = {"a2+e3+c4+e4", "f2+c4+f4+a4", "c3+g3+e4+g4", "g2+d4+g4+b4"};
    constexpr const char* picks[] = {"a3 c4 e4 a4 c5", "f3 a3 c4 f4 a4", "c4 e4 g4 c5 e5", "g3 b3 d4 g4 b4"};
    constexpr const char* roots[] = {"a1", "f1", "c2", "g1"};
    constexpr const char* tune =
        "e5:1.5 d5:.5 c5 e5 | a4:3 c5 | g5:1.5 e5:.5 d5 c5 | d5:4 | e5:1.5 d5:.5 c5 a5 | g5:2 f5 e5 | e5:1 d5 c5 g4 | b4:4";
    band players(r, 104, bars * 4);
    for (int bar = 0; bar < bars; ++bar) {
        const int step = bar % 4;
        const double at = bar * 4;
        // Drums play in bars 8 to 23 and 28 to 43. They drop out for four bars in the middle and
        // are gone for the last four.
        const bool drums = bar >= 8 && bar < 44 && (bar < 24 || bar >= 28);
        players.play(pad, written(std::string(chords[step]) + ":4", at, 0.5), 0.13, -0.2, 1.2);
        // Sixteen signs of a quarter beat fill the bar, so a longer or shorter order would no
        // longer fit the chords.
        players.play(pluck, picked(picks[step], "1354253413542534", at, 0.25, bar < 4 ? 0.35 : 0.55), 0.28, 0.35, 0.8);
        if (bar >= 4)
            for (int eighth = 0; eighth < 8; ++eighth)
                players.play(
                    bass, written(std::string(roots[step]) + ":.4", at + eighth * 0.5, eighth % 2 ? 0.5 : 0.7), 0.4, 0, 0);
        for (int beat = 0; drums && beat < 4; ++beat) {
            players.play(kick, {{at + beat, 0.5, 0, 0.9}}, 0.75, 0, 0);
            players.play(hat, {{at + beat + 0.5, 0.4, 0, 0.6}}, 0.2, 0.3, 0.2);
            if (beat % 2)
                players.play(snare, {{at + beat, 0.5, 0, 0.8}}, 0.5, 0, 1.2);
        }
    }
    // The tune takes eight bars and each start is a multiple of 4, so it always meets the same
    // chords. The one from bar 20 carries on through the pause of the drums, and the one from bar
    // 40 outlasts them.
    for (const int bar : {12, 20, 32, 40})
        players.play(lead, written(tune, bar * 4, 0.7), 0.42, 0.1, 1.2);
    return on_tape(r, players.ended({2, 5000, 1.1}, 0.3, 4), 0.5);
}

}

void add_music(sound_book& book)
{
    // All at the same level, so that one piece doesn't jump out after another.
    book.add("snd_main_menu", -22, menu_theme);
    book.add("snd_main_menu_2", -22, cold_lamps);
    book.add("snd_radio_waltz", -22, river_waltz);
    book.add("snd_radio_guitar", -22, campfire_guitar);
    book.add("snd_radio_take_u_there", -22, take_u_there);
}
