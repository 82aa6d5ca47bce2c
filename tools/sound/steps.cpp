// Feet on the ground. The game never shifts the pitch of steps, so every one of a series has a weight and a grain of its own.

#include "sound_book.h"

namespace {

// Heel first, then the ball of the foot.
wave thud(random_source& random, double pitch, double seconds)
{
    // The pitch drops within 20 ms, which makes it a blow and not a tone: 110 Hz starts at 176 and
    // ends at 88. `seconds` must stay above 0.02 to keep the knots in order; the shortest thud
    // here is 0.04.
    return sine({{0, pitch * 1.6}, {0.02, pitch}, {seconds, pitch * 0.8}}, seconds)
        .shape({{0, 0}, {0.004, 1}, {seconds, 0.003}})
        .add(noise(random, seconds).low_pass(pitch * 5).shape({{0, 0}, {0.004, 1}, {seconds * 0.6, 0.01}, {seconds, 0.001}}), 0,
            0.7);
}

// A surface of small loose parts: leaves, sand, snow.
wave crunch(random_source& random, double from, double to, double grains, double seconds)
{
    // One grain of 4 ms is made once and strewn many times. The strewing is half as dense at the
    // start, full after a quarter of the time and nearly gone at the end, like a foot that lands
    // and settles.
    const wave grain = noise(random, 0.004).shape({{0, 1}, {0.004, 0.01}});
    return scatter(random, grain, {{0, grains * 0.5}, {seconds * 0.25, grains}, {seconds, grains * 0.05}}, seconds, 0.8, 1)
        .band_pass({{0, from}, {seconds, to}}, 0.8)
        .fade(0.008, seconds * 0.5);
}

wave two_parts(const wave& heel, const wave& ball, double gap, double level)
{
    // Every two-part step ends at 0.28 seconds, whatever its parts do. A grass ball at 0.11
    // lasting 0.18 would reach 0.29, so the cut comes first and the fade then closes the new end.
    return wave(0.28).add(heel).add(ball, gap, level).cut(0.28).fade(0, 0.04);
}

// The ground of most raids, so no two are the same blades: from soft and low to dry and high.
wave on_grass(random_source& r, int number)
{
    // Numbers start at 1, so four sounds get 2200, 2700, 3200 and 3700 Hz before chance bends
    // them. Blades and dryness are set once per step, so heel and ball meet the same ground, while
    // part draws the rest anew.
    const double blades = 1700 + 500 * number, dryness = r.real(400, 1200);
    const auto part = [&] {
        return crunch(r, blades * r.real(0.9, 1.1), blades * 1.5, dryness, r.real(0.1, 0.18))
            .gain(1.6)
            .add(noise(r, 0.14).band_pass(blades * 0.6, 0.8).fade(0.03, 0.1), 0, 0.25)
            .add(thud(r, r.real(75, 95), 0.07), 0, 0.35);
    };
    return two_parts(part(), part(), r.real(0.05, 0.11), r.real(0.4, 0.9));
}

wave on_concrete(random_source& r, int)
{
    // One sole for both parts; the ball strikes a quarter higher, so the ear hears one shoe touch
    // twice. Drawing a pitch for each part would lose that link.
    const double sole = r.real(240, 330);
    const auto part = [&](double pitch) {
        return thud(r, 110, 0.05)
            .gain(0.3)
            .add(struck({{pitch, 0.025, 0.7}, {pitch * 2.7, 0.02, 1}, {pitch * 5.1, 0.012, 0.8}}, 0.04), 0, 0.7)
            .add(crunch(r, 3500, 5200, 450, 0.07), 0.004, 1.6);
    };
    return two_parts(part(sole), part(sole * 1.25), r.real(0.065, 0.085), 0.55);
}

wave on_dirt(random_source& r, int)
{
    const auto part = [&] {
        // The grit starts 3 ms after the thud and far louder than it, so dirt is mostly crumbling
        // with a little weight beneath.
        return thud(r, r.real(70, 85), 0.09).gain(0.4).add(crunch(r, r.real(1100, 1600), 2300, 700, 0.14), 0.003, 1.9);
    };
    return two_parts(part(), part(), r.real(0.07, 0.09), 0.6);
}

wave on_wood(random_source& r, int)
{
    const double board = r.real(135, 185);
    const auto part = [&](double pitch) {
        // The third partial is the loudest and the lowest the weakest, yet the low ones ring
        // longest: a knock that darkens as it dies.
        return struck({{pitch, 0.08, 0.5}, {pitch * 1.9, 0.07, 0.7}, {pitch * 3.3, 0.05, 1}, {pitch * 5.6, 0.035, 0.8}}, 0.14)
            .add(noise(r, 0.012).low_pass(2800), 0, 0.7);
    };
    return two_parts(part(board), part(board * 1.18), r.real(0.07, 0.09), 0.6);
}

wave on_metal(random_source& r, int)
{
    const double plate = r.real(260, 350);
    const auto part = [&](double pitch) {
        // The ratios are not whole numbers, so the plate clangs instead of singing a note. At 0.26
        // seconds plus the gap, the ball outlasts the step and is ended by the cut in two_parts.
        return struck({{pitch, 0.2, 0.8}, {pitch * 1.58, 0.24, 1}, {pitch * 2.24, 0.18, 0.8}, {pitch * 3.57, 0.14, 0.6},
                          {pitch * 5.3, 0.09, 0.4}},
            0.26)
            .add(noise(r, 0.006).high_pass(900), 0, 0.5)
            .add(thud(r, 90, 0.05), 0, 0.5);
    };
    return two_parts(part(plate), part(plate * 1.09), r.real(0.065, 0.085), 0.45);
}

wave on_snow(random_source& r, int)
{
    // Snow packs under the foot: the grains grow denser and higher until it holds.
    const double seconds = r.real(0.19, 0.24), start = r.real(900, 1200);
    // crunch thins out towards its end, so it cannot serve here; this strewing grows from 500 to
    // 2600 while the band climbs to 2.3 times its start. At most 0.24 seconds long, it fits into
    // the 0.28 below.
    const wave grain = noise(r, 0.003).shape({{0, 1}, {0.003, 0.02}});
    return wave(0.28)
        .add(scatter(r, grain, {{0, 500}, {seconds, 2600}}, seconds, 0.5, 0.8)
                 .band_pass({{0, start}, {seconds, start * 2.3}}, 1.5)
                 .shape({{0, 0.2}, {seconds * 0.3, 1}, {seconds, 0.3}})
                 .fade(0.02, 0.03))
        .add(thud(r, 70, 0.08), 0.01, 0.3)
        .fade(0, 0.03);
}

wave on_mud(random_source& r, int)
{
    // The moment the foot comes free. Before it a falling band sinks in, from it on a rising one
    // sucks loose, and the bubbles follow. The last can end at 0.16 + 0.1 + 0.03 = 0.29, just
    // inside the cut at 0.3.
    const double pull = r.real(0.12, 0.16);
    wave out = thud(r, 65, 0.1).gain(0.8);
    out.add(noise(r, 0.13).band_pass({{0, 1500}, {0.13, 350}}, 2.5).fade(0.01, 0.08), 0, 0.8);
    out.add(noise(r, 0.12).band_pass({{0, 300}, {0.12, r.real(1300, 1900)}}, 4).fade(0.05, 0.03), pull, 0.9);
    for (int i = 0; i < 3; ++i) {  // bubbles
        const double pitch = r.real(350, 700);
        out.add(sine({{0, pitch}, {0.03, pitch * 1.7}}, 0.03).fade(0.005, 0.02), pull + r.real(0, 0.1), 0.25);
    }
    return out.cut(0.3).fade(0, 0.03);
}

wave of_dog(random_source& r, int)
{
    wave out(0.22);
    // Two paws land 70 ms apart, each with a weight of its own; the claws click once, near the
    // first.
    for (const double at : {0.0, 0.07})
        out.add(thud(r, r.real(110, 150), 0.04), at, 0.35).add(crunch(r, 2400, 3400, 500, 0.06), at, 1.2);
    return out.add(struck({{r.real(3000, 4200), 0.008, 1}}, 0.012), r.real(0.005, 0.02), 0.15).cut(0.22).fade(0, 0.03);  // claws
}

wave of_big_beast(random_source& r, int)
{
    // A single soft, wide foot, so there is no second part: the weight lasts 0.18 seconds and the
    // crushed ground until 0.21.
    return wave(0.3)
        .add(thud(r, r.real(48, 60), 0.18), 0, 0.7)
        .add(crunch(r, 700, 1300, 700, 0.2), 0.01, 2.6)
        .cut(0.3)
        .fade(0, 0.05);
}

wave of_monster(random_source& r, int)
{
    wave out(0.5);
    out.add(thud(r, r.real(33, 42), 0.34), 0, 1.2).add(crunch(r, 450, 1200, 800, 0.3), 0.01, 3);
    // The two low partials come 20 ms after the blow, as if the ground answered. Drive follows
    // when all layers are in, so it works on their sum.
    return out.add(struck({{r.real(70, 90), 0.3, 1}, {r.real(120, 150), 0.2, 0.6}}, 0.35), 0.02, 0.5)
        .drive(1.4)
        .cut(0.5)
        .fade(0, 0.12);
}

}

void add_steps(sound_book& book)
{
    // The number is appended as it is, hence the underscore: snd_walk_grass_1 to snd_walk_grass_4.
    // Of the walks only grass uses it; the others differ by what they draw.
    book.series("snd_walk_grass_", 4, -28, on_grass);
    book.series("snd_walk_concrete_", 4, -24, on_concrete);
    book.series("snd_walk_dirt_", 4, -24, on_dirt);
    book.series("snd_walk_wood_", 4, -23, on_wood);
    book.series("snd_walk_metal_", 4, -23, on_metal);
    book.series("snd_walk_snow_", 4, -24, on_snow);
    book.series("snd_walk_mud_", 4, -23, on_mud);
    book.series("snd_walk_dog_", 5, -23, of_dog);
    book.series("snd_walk_big_", 4, -20, of_big_beast);
    book.series("snd_walk_large_monster_", 5, -16, of_monster);

    // What hangs on the player moves with every step.
    book.series("snd_equipment_rattle_", 4, -32, [](random_source& r, int) {
        const double buckle = r.real(1700, 2600);
        // Both wandering curves span the same 0.18 seconds as the noise; a new length has to go
        // into all three. The buckle ends by 0.13 at the latest.
        return noise(r, 0.18)
            .band_pass(wander(r, 0.18, 700, 1800, 25), 0.8)
            .shape(wander(r, 0.18, 0.1, 1, 30))
            .fade(0.04, 0.08)
            .add(struck({{buckle, 0.03, 1}, {buckle * 1.6, 0.02, 0.5}}, 0.04), r.real(0.03, 0.09), 0.2);
    });
    book.series("snd_equipment_metal_clip_", 4, -32, [](random_source& r, int) {
        const double ring = r.real(2800, 4300);
        // Not const, because stretch works on the clip itself. The plain click therefore has to be
        // added before the stretched one, or both would sound at the same pitch.
        wave clip = struck({{ring, 0.07, 1}, {ring * 1.41, 0.05, 0.7}, {ring * 2.07, 0.03, 0.4}}, 0.09);
        return wave(0.2)
            .add(clip, 0.01, 0.8)
            .add(clip.stretch(r.real(0.93, 1.08)), r.real(0.04, 0.07), 0.6)
            .cut(0.2)
            .fade(0, 0.03);
    });
}
