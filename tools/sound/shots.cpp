// Every weapon by its own name. A shot is a crack, a blast, a blow, the gun's own action and what the forest gives back; the kind
// of weapon sets them, the row of the weapon bends them.

#include "sound_book.h"
#include "space.h"

#include <algorithm>

namespace {

struct gun_kind {
    double body;              // Hz, where the blast is strongest
    double blast;             // seconds until it has fallen by 40 dB
    double brightness;        // level of the crack in it, 0 to 1
    double thump;             // level of the blow in the chest
    double tail, tail_level;  // seconds of answer from the trees, and its level
    double length;
    double loudness;
};

//                             body  blast bright thump tail  level length loudness
constexpr gun_kind pistol{780, 0.090, 0.55, 0.25, 0.55, 0.22, 0.65, -17};
constexpr gun_kind submachine{950, 0.070, 0.70, 0.20, 0.50, 0.18, 0.60, -17};
constexpr gun_kind rifle{520, 0.150, 1.00, 0.45, 1.05, 0.60, 1.10, -16};
constexpr gun_kind large_rifle{410, 0.190, 0.95, 0.60, 1.25, 0.70, 1.30, -15.5};
constexpr gun_kind shotgun{310, 0.230, 0.45, 0.65, 1.10, 0.50, 1.20, -15};
constexpr gun_kind sniper{370, 0.210, 1.20, 0.65, 1.45, 0.95, 1.50, -15};
constexpr gun_kind cannon{230, 0.330, 1.10, 0.90, 1.50, 1.00, 1.50, -13.5};
constexpr gun_kind muffled{620, 0.060, 0.12, 0.15, 0.30, 0.05, 0.60, -23};

struct gun {
    const char* name;
    const gun_kind& kind;
    double pitch, blast, crack;  // of the shot: factors of its kind's
    double action, clatter;      // the metal's pitch in Hz, and how loud it is beside that of others
};

// One should hear who shoots, so no two of a kind are alike in pitch, length and crack at once.
// clang-format off
constexpr gun guns[] = {
//   name                        kind          pitch blast crack  action clatter
    {"makarov",                  pistol,      1,    1,    1,     2900,  1},
    {"aps",                      pistol,      0.8,  1.5,  0.6,   2700,  2.5},
    {"tt_tokarev",               pistol,      1.35, 1,    1.9,   3200,  1},
    {"fn57",                     pistol,      1.9,  0.9,  1.2,   3400,  1.5},
    {"mp5",                      submachine,  1.35, 0.6,  1.3,   2500,  2},
    {"pp19_bizon",               submachine,  0.75, 1.4,  0.6,   2300,  1.5},
    {"pp19_bizon_9x19",          submachine,  0.9,  1.1,  1.3,   2300,  1.5},
    {"ppsh_41_1",                submachine,  1.15, 1.2,  1.3,   1900,  3.5},
    {"ump_1",                    submachine,  0.5,  1.7,  0.5,   2100,  1.5},
    {"vector",                   submachine,  0.65, 0.8,  0.8,   2800,  2.5},
    {"pp91",                     submachine,  1.1,  1,    0.3,   2600,  2},
    {"ak_74",                    rifle,       1,    1,    1,     1750,  1},
    {"ak_74u_1",                 rifle,       0.8,  1.6,  0.5,   1850,  1},
    {"ak_101",                   rifle,       1.1,  1.4,  2.2,   1450,  2.5},
    {"ak_12",                    rifle,       1.3,  0.6,  0.6,   1900,  1},
    {"santa_ak",                 rifle,       1.2,  1,    0.8,   3750,  6},
    {"m4a1",                     rifle,       1.5,  0.8,  1.3,   2350,  3.5},
    {"famas",                    rifle,       2,    0.5,  1.7,   2150,  2},
    {"g36",                      rifle,       1.1,  1.1,  0.25,  2050,  1},
    {"rpk",                      rifle,       0.6,  1.7,  1.3,   1600,  2},
    {"akm",                      large_rifle, 1,    1,    0.9,   1650,  1},
    {"ak_15",                    large_rifle, 1.4,  0.8,  0.6,   1700,  1},
    {"mk47",                     large_rifle, 1.4,  0.9,  1.7,   2000,  4},
    {"tapco",                    large_rifle, 1.3,  1.5,  0.3,   1800,  1},
    {"sks",                      large_rifle, 0.95, 0.65, 2.4,   1700,  3},
    {"m1a",                      large_rifle, 0.75, 1,    2,     2900,  3.5},
    {"svd",                      large_rifle, 0.65, 1.8,  0.9,   1800,  1},
    {"ash12",                    large_rifle, 0.5,  1.5,  0.5,   1500,  2},
    {"as_val",                   muffled,     0.8,  1,    1,     1900,  1},
    {"mp_133",                   shotgun,     1,    1,    1,     1400,  1},
    {"mp153",                    shotgun,     1.4,  0.8,  1.3,   1500,  4},
    {"toz34",                    shotgun,     0.85, 1.5,  0.8,   0,     0},
    {"sawed_off_double_shotgun", shotgun,     0.75, 1.1,  2.5,   0,     0},
    {"mosin",                    sniper,      1,    1,    1,     0,     0},
    {"sv98_1",                   sniper,      0.75, 1.3,  0.7,   0,     0},
    {"dvl",                      sniper,      1.4,  0.8,  1.1,   0,     0},
    {"barret_m82",               cannon,      1,    1,    1,     1200,  1},
    // Silenced shots, by calibre.
    {"sil_556x45_1",             muffled,     1.3,  1.3,  2.5,   2350,  2},
    {"sil_545x39_1",             muffled,     1.1,  0.8,  1.5,   1800,  3},
    {"sil_545x39_2",             muffled,     1,    1.7,  0.2,   1750,  1},
    {"sil_762x39_1",             muffled,     0.7,  1.3,  2.5,   1700,  3},
    {"sil_762x51_1",             muffled,     0.6,  2,    1.4,   1800,  1},
    {"sil_762x54_1",             muffled,     0.95, 2.4,  2,     1700,  1},
    {"sil_12x70_1",              muffled,     0.4,  2.2,  0.5,   1300,  1.5},
    {"sil_45_1",                 muffled,     0.75, 0.9,  0.3,   2300,  3},
    {"sil_57x28_1",              muffled,     1.9,  0.7,  2.5,   3300,  2},
    {"sil_762x25_1",             muffled,     1.7,  1.1,  1.5,   2600,  4},
    {"sil_9x18_1",               muffled,     1.15, 0.5,  0.4,   2900,  2},
    {"sil_9x19_1",               muffled,     1.3,  1,    0.5,   2500,  1.5},
};
// clang-format on

wave action(double pitch)
{
    const wave stop =
        struck({{pitch, 0.035, 1}, {pitch * 1.53, 0.03, 0.8}, {pitch * 2.41, 0.02, 0.6}, {pitch * 0.52, 0.04, 0.5}}, 0.05);
    return wave(0.12).add(stop, 0, 0.6).add(wave(stop).stretch(1.15), 0.045);
}

wave fire(random_source& random, const gun& g)
{
    const gun_kind& kind = g.kind;
    const double body = kind.body * g.pitch, blast = kind.blast * g.blast, long_blast = blast * 1.5;
    wave out(kind.length);
    out.add(noise(random, long_blast)
                .band_pass({{0, body * 1.5}, {blast * 0.3, body}, {long_blast, body * 0.45}}, 0.55)
                .shape({{0, 1}, {0.004, 0.9}, {blast, 0.01}, {long_blast, 0.0005}}),
        0, 2.2);
    out.add(noise(random, blast).high_pass(1900 * g.pitch).shape({{0, 1}, {0.0025, 0.5}, {blast * 0.35, 0.06}, {blast, 0.002}}),
        0, 1.5 * kind.brightness * g.crack);
    out.add(sine({{0, body * 0.5}, {0.03, body * 0.26}, {blast, body * 0.19}}, long_blast)
                .shape({{0, 0}, {0.002, 1}, {blast * 0.7, 0.1}, {long_blast, 0.001}}),
        0, kind.thump);
    out.drive(2).shape({{0, 1}, {blast * 0.25, 0.55}, {long_blast, 0.4}});

    wave ground = out;  // the first to answer is the ground
    out.add(ground.low_pass(2400), 0.0055, 0.3);
    out.add(forest_answer(random, kind.tail, 1600 + 2200 * kind.brightness), 0.012, kind.tail_level);
    if (g.action > 0)
        out.add(action(g.action), 0.03, 0.07 * g.clatter);
    return out.cut(kind.length).fade(0, kind.length * 0.3);
}

}

void add_shots(sound_book& book)
{
    for (const gun& g : guns)
        book.add(std::string("snd_") + g.name, g.kind.loudness, [&g](random_source& r) { return fire(r, g); });

    // Somebody else's war, beyond the trees: one to six shots, dulled by the way.
    book.series("snd_bullet_crack", 9, -30, [](random_source& r, int number) {
        const gun_kind* const kinds[] = {
            &rifle, &pistol, &large_rifle, &rifle, &shotgun, &submachine, &sniper, &rifle, &large_rifle};
        const int shots[] = {1, 2, 1, 4, 1, 6, 1, 3, 2};
        const gun_kind& kind = *kinds[number - 1];
        const wave one = fire(r, {"", kind, r.real(0.9, 1.1), 1, 1, 0, 0}).low_pass(1100, 0.6).high_pass(120);
        wave all;
        double at = 0;
        for (int i = 0; i<shots[number - 1]; ++i, at += shots[number - 1]> 3 ? 0.1 : r.real(0.25, 0.5))
            all.add(one, at, r.real(0.7, 1));
        const wave back = echo(all, {1.6, 700, 4});
        return all.gain(0.5).add(back, 0.05, 0.9).cut(std::min(2.4, 1.3 + at)).fade(0.004, 0.6);
    });
}
