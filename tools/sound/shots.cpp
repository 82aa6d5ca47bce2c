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
    double pitch, action;
};  // pitch of the shot as a factor; of the metal, Hz

// clang-format off
constexpr gun guns[] = {
    {"makarov", pistol, 1, 2900},            {"aps", pistol, 0.97, 2700},             {"tt_tokarev", pistol, 1.12, 3200},
    {"fn57", pistol, 1.25, 3400},
    {"mp5", submachine, 1, 2500},            {"pp19_bizon", submachine, 0.94, 2300},  {"pp19_bizon_9x19", submachine, 0.98, 2300},
    {"ppsh_41_1", submachine, 1.12, 1900},   {"ump_1", submachine, 0.8, 2100},        {"vector", submachine, 0.86, 2800},
    {"pp91", submachine, 1.05, 2600},
    {"ak_74", rifle, 1, 1750},               {"ak_74u_1", rifle, 1.1, 1850},          {"ak_101", rifle, 1.03, 1750},
    {"ak_12", rifle, 1.01, 1900},            {"santa_ak", rifle, 1.06, 1750},         {"m4a1", rifle, 1.12, 2350},
    {"famas", rifle, 1.16, 2150},            {"g36", rifle, 1.08, 2050},              {"rpk", rifle, 0.93, 1600},
    {"akm", large_rifle, 1.08, 1650},        {"ak_15", large_rifle, 1.1, 1700},       {"mk47", large_rifle, 1.12, 2000},
    {"tapco", large_rifle, 1.13, 1800},      {"sks", large_rifle, 1.1, 1700},         {"m1a", large_rifle, 0.94, 1900},
    {"svd", large_rifle, 0.9, 1800},         {"ash12", large_rifle, 0.76, 1500},
    {"as_val", muffled, 0.8, 1900},
    {"mp_133", shotgun, 1, 1400},            {"mp153", shotgun, 1.05, 1500},          {"toz34", shotgun, 0.95, 0},
    {"sawed_off_double_shotgun", shotgun, 0.86, 0},
    {"mosin", sniper, 1, 0},                 {"sv98_1", sniper, 1.03, 0},             {"dvl", sniper, 1.1, 0},
    {"barret_m82", cannon, 1, 1200},
    // Silenced shots, by calibre.
    {"sil_556x45_1", muffled, 1.15, 2350},   {"sil_545x39_1", muffled, 1.1, 1800},    {"sil_545x39_2", muffled, 0.95, 1750},
    {"sil_762x39_1", muffled, 0.9, 1700},    {"sil_762x51_1", muffled, 0.8, 1800},    {"sil_762x54_1", muffled, 0.78, 1700},
    {"sil_12x70_1", muffled, 0.6, 1300},     {"sil_45_1", muffled, 1.0, 2300},        {"sil_57x28_1", muffled, 1.4, 3300},
    {"sil_762x25_1", muffled, 1.35, 2600},   {"sil_9x18_1", muffled, 1.25, 2900},     {"sil_9x19_1", muffled, 1.2, 2600},
};
// clang-format on

wave action(double pitch)
{
    const wave stop =
        struck({{pitch, 0.035, 1}, {pitch * 1.53, 0.03, 0.8}, {pitch * 2.41, 0.02, 0.6}, {pitch * 0.52, 0.04, 0.5}}, 0.05);
    return wave(0.12).add(stop, 0, 0.6).add(wave(stop).stretch(1.15), 0.045);
}

wave fire(random_source& random, const gun_kind& kind, double pitch, double action_pitch)
{
    const double body = kind.body * pitch, blast = kind.blast, long_blast = blast * 1.5;
    wave out(kind.length);
    out.add(noise(random, long_blast)
                .band_pass({{0, body * 1.5}, {blast * 0.3, body}, {long_blast, body * 0.45}}, 0.55)
                .shape({{0, 1}, {0.004, 0.9}, {blast, 0.01}, {long_blast, 0.0005}}),
        0, 2.2);
    out.add(noise(random, blast).high_pass(1900 * pitch).shape({{0, 1}, {0.0025, 0.5}, {blast * 0.35, 0.06}, {blast, 0.002}}), 0,
        1.5 * kind.brightness);
    out.add(sine({{0, body * 0.5}, {0.03, body * 0.26}, {blast, body * 0.19}}, long_blast)
                .shape({{0, 0}, {0.002, 1}, {blast * 0.7, 0.1}, {long_blast, 0.001}}),
        0, kind.thump);
    out.drive(2).shape({{0, 1}, {blast * 0.25, 0.55}, {long_blast, 0.4}});

    wave ground = out;  // the first to answer is the ground
    out.add(ground.low_pass(2400), 0.0055, 0.3);
    out.add(forest_answer(random, kind.tail, 1600 + 2200 * kind.brightness), 0.012, kind.tail_level);
    if (action_pitch > 0)
        out.add(action(action_pitch), 0.03, 0.07);
    return out.cut(kind.length).fade(0, kind.length * 0.3);
}

}

void add_shots(sound_book& book)
{
    for (const gun& g : guns)
        book.add(
            std::string("snd_") + g.name, g.kind.loudness, [&g](random_source& r) { return fire(r, g.kind, g.pitch, g.action); });

    // Somebody else's war, beyond the trees: one to six shots, dulled by the way.
    book.series("snd_bullet_crack", 9, -30, [](random_source& r, int number) {
        const gun_kind* const kinds[] = {
            &rifle, &pistol, &large_rifle, &rifle, &shotgun, &submachine, &sniper, &rifle, &large_rifle};
        const int shots[] = {1, 2, 1, 4, 1, 6, 1, 3, 2};
        const gun_kind& kind = *kinds[number - 1];
        const wave one = fire(r, kind, r.real(0.9, 1.1), 0).low_pass(1100, 0.6).high_pass(120);
        wave all;
        double at = 0;
        for (int i = 0; i<shots[number - 1]; ++i, at += shots[number - 1]> 3 ? 0.1 : r.real(0.25, 0.5))
            all.add(one, at, r.real(0.7, 1));
        const wave back = echo(all, {1.6, 700, 4});
        return all.gain(0.5).add(back, 0.05, 0.9).cut(std::min(2.4, 1.3 + at)).fade(0.004, 0.6);
    });
}
