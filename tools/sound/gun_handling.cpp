// Hands on weapons. A reload lasts as long as these sounds, so their lengths are part of the game's balance.

#include "sound_book.h"

namespace {

// What the hands do, not which part they touch. A new kind needs its own case in sound_of, or it
// stays silent.
enum class touch { click, clunk, slide, snap, cloth, shell };

// One thing heard at a time; `pitch` in Hz.
struct moment {
    // Seconds from the start of the handling. Only the code that mixes the moments uses it;
    // sound_of ignores it.
    double time;
    touch what;
    double pitch, level;
};

// Turns a moment into sound from its kind and pitch alone; time and level are left to the caller.
// The sounds last from 0.04 s for a click to 0.16 s for cloth, which matters when a moment is put
// near the end of a handling.
wave sound_of(random_source& random, const moment& m)
{
    const double p = m.pitch;
    switch (m.what) {
    case touch::click:  // a catch
        // Pitch is the lowest partial and the others are multiples of it, so a table entry makes a
        // part bigger or smaller with one number: 2900 brings 4959 and 7627 with it.
        return struck({{p, 0.025, 1}, {p * 1.71, 0.018, 0.6}, {p * 2.63, 0.01, 0.4}}, 0.04)
            .add(noise(random, 0.002).high_pass(2500), 0, 0.6);
    case touch::clunk:  // metal seats in metal
        // The partial at 0.31 of the pitch gives the weight: under 950 Hz there is a thud near
        // 295.
        return struck({{p, 0.05, 1}, {p * 1.38, 0.045, 0.7}, {p * 2.27, 0.03, 0.6}, {p * 0.31, 0.06, 0.9}}, 0.08)
            .add(noise(random, 0.006).low_pass(4500), 0, 0.9);
    case touch::slide:  // metal along metal
        // The band climbs by 40 percent as the part travels, and the fast wander of the loudness
        // is the grating.
        return noise(random, 0.11)
            .band_pass({{0, p}, {0.11, p * 1.4}}, 1.6)
            .shape(wander(random, 0.11, 0.3, 1, 90))
            .fade(0.03, 0.05);
    case touch::snap:  // a spring throws the bolt home
        // Rings longer than a click and has a low partial and a burst of noise over the full band,
        // so it stands out as the end of a cocking.
        return struck(
            {{p, 0.06, 1}, {p * 1.52, 0.05, 0.9}, {p * 2.13, 0.04, 0.7}, {p * 3.4, 0.02, 0.5}, {p * 0.27, 0.05, 0.8}}, 0.1)
            .add(noise(random, 0.005), 0, 1.2);
    case touch::cloth: return noise(random, 0.16).band_pass(p, 0.7).shape(wander(random, 0.16, 0.2, 1, 30)).fade(0.05, 0.08);
    case touch::shell:  // plastic and brass into the tube
        // The rustle of the shell going in, then a knock at 0.055 s when it seats, so the whole
        // lasts about 0.105 s.
        return noise(random, 0.07)
            .band_pass(p, 1.4)
            .fade(0.02, 0.02)
            .add(struck({{p * 0.9, 0.03, 1}, {p * 0.35, 0.05, 0.8}}, 0.05), 0.055, 0.8);
    }
    // Reached only by a value outside the enumeration; an empty wave then adds nothing.
    return {};
}

struct handling {
    // Without the prefix, which is put on when the sound is added to the book.
    const char* name;
    // Seconds, and the exact length of the finished sound: moments that end earlier leave silence,
    // and longer ones are cut.
    double length;
    std::vector<moment> moments;
    // Enough for nearly the whole table; an entry names its own only when it must stand out, as
    // the empty weapon does with -17.
    double loudness = -23;
};

// Built on the first call and kept for the whole run. The lambdas below hold references to its
// elements, so it must stay static and must not grow or be sorted afterwards.
const std::vector<handling>& handlings()
{
    using enum touch;
    // Each moment reads time, kind, pitch, level. The heavier the weapon, the lower its pitches: a
    // magazine seats at 1900 Hz in the makarov and at 620 in the heavy one. A sound may run over
    // its length: the last cloth of reload_magazine starts at 0.12 and lasts 0.16 s, so 0.03 s of
    // it are cut off at 0.25. To change how long a reload takes, change the length, and then see
    // that the moments still fit.
    static const std::vector<handling> all{
        {"makarov_mag_out", 0.35, {{0.01, click, 2900, 0.8}, {0.04, slide, 2600, 0.5}, {0.17, cloth, 1500, 0.3}}},
        {"makarov_mag_in", 0.35, {{0.02, slide, 2300, 0.4}, {0.13, clunk, 1900, 0.9}, {0.16, click, 3100, 0.5}}},
        {"makarov_cocking", 0.4, {{0.02, slide, 2100, 0.7}, {0.12, click, 2200, 0.5}, {0.2, snap, 2500, 0.9}}},

        {"mp5_mag_out", 0.45, {{0.02, click, 2300, 0.8}, {0.06, slide, 1900, 0.6}, {0.2, cloth, 1300, 0.4}}},
        {"mp5_mag_in", 0.4, {{0.03, slide, 1800, 0.5}, {0.16, clunk, 1500, 1}, {0.2, click, 2500, 0.5}}},
        {"mp5_cocking", 0.5,
            {{0.02, click, 2100, 0.5}, {0.06, slide, 1700, 0.8}, {0.17, clunk, 1700, 0.5}, {0.29, snap, 2000, 1}}},

        {"ak_mag_out", 0.5,
            {{0.02, click, 1700, 0.9}, {0.05, clunk, 900, 0.5}, {0.1, slide, 1300, 0.5}, {0.25, cloth, 1100, 0.4}}},
        {"ak_mag_in", 0.4, {{0.02, click, 1200, 0.5}, {0.08, slide, 1200, 0.5}, {0.2, clunk, 950, 1}, {0.225, click, 1900, 0.6}}},
        {"cocking", 0.5, {{0.02, click, 1500, 0.5}, {0.05, slide, 1300, 0.9}, {0.18, clunk, 1250, 0.7}, {0.29, snap, 1500, 1}}},

        {"m4_mag_out", 0.45, {{0.01, click, 2500, 0.8}, {0.05, slide, 2100, 0.5}, {0.2, cloth, 1400, 0.4}}},
        {"m4_mag_in", 0.4, {{0.03, slide, 2000, 0.5}, {0.15, clunk, 1350, 1}, {0.18, click, 2700, 0.6}}},
        {"m4_cocking", 0.5, {{0.02, slide, 2300, 0.9}, {0.13, click, 2000, 0.6}, {0.26, snap, 2100, 1}}},

        {"heavy_mag_out", 0.6,
            {{0.03, click, 1300, 0.9}, {0.07, clunk, 650, 0.7}, {0.14, slide, 900, 0.7}, {0.32, cloth, 900, 0.5}}},
        {"heavy_mag_in", 0.55,
            {{0.04, slide, 900, 0.6}, {0.2, clunk, 620, 1}, {0.26, clunk, 780, 0.8}, {0.29, click, 1500, 0.5}}},
        {"heavy_cocking", 0.7, {{0.03, slide, 850, 1}, {0.14, slide, 950, 1}, {0.27, clunk, 700, 0.8}, {0.42, snap, 950, 1}}},

        // The barrels drop open, and close.
        {"toz34_mag_out", 0.5,
            {{0.02, click, 1500, 0.8}, {0.08, clunk, 560, 0.9}, {0.2, shell, 1700, 0.5}, {0.27, shell, 1800, 0.4}}},
        {"toz34_mag_in", 0.4, {{0.1, clunk, 520, 1}, {0.125, snap, 1100, 0.7}}},
        {"toz34_cocking", 0.3, {{0.04, click, 1400, 0.8}, {0.11, click, 1600, 0.9}}},

        {"mp_133_mag_out", 0.4, {{0.03, click, 1500, 0.7}, {0.1, cloth, 1000, 0.5}}},
        {"mp_133_mag_in", 0.35, {{0.04, cloth, 1100, 0.4}, {0.14, click, 1300, 0.8}}},
        {"mp_133_cocking", 0.5, {{0.02, slide, 1000, 1}, {0.11, clunk, 760, 1}, {0.24, slide, 1250, 0.9}, {0.33, snap, 900, 1}}},

        {"mosin_mag_out", 0.5, {{0.02, click, 1700, 0.7}, {0.08, slide, 1300, 0.8}, {0.22, clunk, 1100, 0.7}}},
        {"mosin_mag_in", 0.4, {{0.03, slide, 1500, 0.8}, {0.14, clunk, 1050, 0.9}, {0.22, click, 1500, 0.8}}},
        {"mosin_cocking", 0.7,
            {{0.03, click, 1500, 0.8}, {0.08, slide, 1300, 1}, {0.21, clunk, 1100, 0.8}, {0.36, slide, 1500, 1},
                {0.48, clunk, 1000, 0.9}, {0.55, click, 1600, 0.9}}},

        {"reload_magazine", 0.25, {{0, cloth, 1600, 0.8}, {0.07, click, 1500, 0.35}, {0.12, cloth, 1200, 0.5}}},
        {"reload_shell_shotgun", 0.35, {{0.03, shell, 1500, 0.9}, {0.16, click, 1300, 0.7}, {0.19, cloth, 1200, 0.25}}},
        {"reload_shell_sniper", 0.35, {{0.04, shell, 2300, 0.8}, {0.15, click, 2100, 0.9}}},
        {"weapon_jam_free", 0.6,
            {{0.02, clunk, 800, 0.8}, {0.1, slide, 1100, 1}, {0.2, clunk, 1200, 0.6}, {0.27, click, 2900, 0.4},
                {0.39, snap, 1500, 1}}},
        {"weapon_empty", 0.16, {{0, snap, 1700, 1}, {0.05, click, 2600, 0.7}}, -17},  // to be heard in a fight
        {"weapon_bolt", 0.7,
            {{0.02, click, 1450, 0.8}, {0.07, slide, 1250, 1}, {0.2, clunk, 1150, 0.8}, {0.26, click, 3600, 0.3},
                {0.36, slide, 1550, 1}, {0.48, clunk, 980, 0.9}, {0.55, click, 1550, 0.9}}},
        {"weapon_mode", 0.12, {{0.01, click, 2400, 0.9}}},
    };
    return all;
}

}

void add_gun_handling(sound_book& book)
{
    // The reference captured here is to an element of the static table, not to a loop copy, so it
    // still holds when the book calls the lambda after this loop.
    for (const handling& h : handlings())
        book.add(std::string("snd_") + h.name, h.loudness, [&h](random_source& r) {
            // Starts as silence of the full length, so a short handling is not shortened to its
            // last moment: the click of weapon_mode is over at 0.05 s, yet the sound lasts 0.12.
            wave out(h.length);
            for (const moment& m : h.moments)
                out.add(sound_of(r, m), m.time, m.level);
            // Adding can lengthen the wave, so the cut has to follow the loop. The fade comes
            // last, to soften the edge the cut makes.
            return out.cut(h.length).fade(0, 0.02);
        });

    book.series("snd_grenade_pin_", 3, -23, [](random_source& r, int) {
        // Drawn anew for each take, and the only thing besides the spring's delay that sets the
        // three pins apart by design; the take number is not used.
        const double pitch = r.real(2900, 3500);
        // The ring is pulled, scrapes, and the lever springs off after 0.16 to 0.22 s. The times
        // inside the two moments are 0 because the offsets given to add place them.
        return wave(0.4)
            .add(struck({{pitch, 0.12, 1}, {pitch * 1.49, 0.1, 0.7}, {pitch * 2.2, 0.06, 0.4}}, 0.15), 0.02)
            .add(sound_of(r, {0, touch::slide, 3600, 1}), 0.03, 0.6)
            .add(sound_of(r, {0, touch::snap, 2200, 1}), r.real(0.16, 0.22), 0.7);
    });
}
