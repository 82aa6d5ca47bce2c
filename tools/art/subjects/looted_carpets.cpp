// What the bandits of the outpost have laid on their yard: carpets out of looted flats, the largest with Orel's eagle, and the
// soot that their fires have left around them.

#include "album.h"
#include "heraldry.h"
#include "weathering.h"

namespace looted_carpets {

namespace {

// Paints what lies on the floor of a camp: one large carpet, four kinds of rug and a patch of
// soot. Both carpet painters hand a weave function to `carpet`, which shapes the outline, asks
// that function for the woven pixels and lets `trodden` stain them or wear them away. A rug then
// has a corner folded over the finished cloth. The soot shares none of this and shades an uneven
// ellipse. Noise in all of them is drawn with the canvas seed.
constexpr rgba wine = mix(blood[3], brick[2], 0.35), deep_wine = mix(blood[2], brick[1], 0.3),
               indigo = mix(blue[2], steel[2], 0.4), gold = mix(brass[3], khaki[4], 0.2), old_gold = mix(brass[2], khaki[3], 0.2),
               mud = mix(earth[2], earth[3], 0.5);

// What feet, rain and sparks have done to a carpet. `worn` is higher where everybody walks.
rgba trodden(canvas& c, int x, int y, rgba woven, double worn)
{
    // The sum picks one of four states. With `worn` at 0.06, a cloud of 0.70 gives 0.76 and heavy
    // mud, one of 0.82 gives 0.88 and a hole.
    const double dirt = clouds(x, y, 18, c.seed() + 1) + worn;
    return dirt > 0.86 ? clear : dirt > 0.74 ? mix(woven, mud, 0.7) : dirt > 0.62 ? mix(woven, mud, 0.35) : woven;
}

// Lays a carpet over the whole picture but for its fringes. `woven_at` gets the distances to the nearest edges.
template <typename Weave> void carpet(canvas& c, double lean, Weave woven_at)
{
    constexpr int fringe = 3;
    // The two spare rows take up the wave in `top`. For a lean of 3, `top` lies between -1 and 4,
    // so the woven rows stay within the canvas.
    const int width = c.width(), height = c.height() - int(std::abs(lean)) - 2;
    for (int x = 0; x < width; ++x) {
        const int top = int(std::lround((lean < 0 ? -lean : 0) + lean * x / width + 0.8 * std::sin(x / 9.0 + c.seed())));
        const int from_side = std::min(x, width - 1 - x);
        for (int y = 0; y < height; ++y) {
            if (from_side < fringe) {
                // `x / fringe` is 0 in all three columns on the left, so a thread there is kept or
                // lost as a whole.
                if (y % 3 == 0 && speck(x / fringe, y, c.seed()) < 0.75)
                    c.set(x, top + y + 1, mix(khaki[3], mud, 0.3));
                continue;
            }
            const int inwards = std::min({from_side - fringe, y, height - 1 - y});
            // Wear falls from 0.06 at the rim to -0.036 eight pixels in, so the edges fray before
            // the middle does.
            const rgba woven = trodden(c, x, y, woven_at(x, y, inwards, height), 0.06 - 0.012 * std::min(inwards, 8));
            // Without this, creases and the dark last row would be painted across the holes.
            if (!woven.a)
                continue;
            // A crease moves 0.4 pixels to the left with each row.
            const bool is_fold = std::abs(std::remainder(x + 0.4 * y, width / 2.6)) < 1;
            c.set(x, top + y + 1, y == height - 1 ? deep_wine : is_fold ? mix(woven, ink, 0.25) : woven);
        }
        if (from_side >= fringe)
            c.tint(x, top + height + 1, ink, 0.5);
    }
}

void eagle_carpet(canvas& c, int)
{
    carpet(c, 3, [&](int x, int y, int inwards, int height) {
        const double across = x - c.width() / 2.0 + 0.5, down = y - height / 2.0 + 0.5;
        if (inwards < 2 || inwards == 9)
            return old_gold;
        if (inwards < 9)
            return (x / 4 + y / 4) % 3 == 0 && inwards > 3 && inwards < 7 ? gold : indigo;
        // Tested before corners and medallion, so the eagle lies over both.
        if (is_eagle(across / 34, down / 19))
            return down < 9 ? gold : old_gold;
        // Positive beyond a slanting line: 18 rows from the middle a corner begins 58 columns out,
        // at 28 rows already at 46.
        const double corner = (std::abs(across) - 58) / 12 + (std::abs(down) - 18) / 10;
        if (corner > 0)
            return corner < 0.22 ? old_gold : indigo;
        const double medallion = std::abs(across) / 56 + std::abs(down) / 40;
        return std::abs(medallion - 0.98) < 0.03 ? old_gold : medallion < 0.95 ? deep_wine : wine;
    });
}

// One corner has turned over and shows its pale back.
void fold_corner(canvas& c, bool is_left)
{
    constexpr int size = 11, folded = 7;
    constexpr rgba back = mix(khaki[4], mud, 0.35), rim = mix(back, linen[4], 0.35);
    for (int up = 0; up < size; ++up)
        for (int inwards = 0; inwards < size; ++inwards) {
            // The fold runs where this is 0. The corner pixel itself has -10 and is cleared, 1 to
            // 6 show the back, and from 7 on the carpet stays.
            const int over = inwards + up - size + 1;  // from the fold
            if (over < folded)
                c.set(is_left ? inwards : c.width() - 1 - inwards, c.height() - 1 - up, over < 0 ? clear : over ? back : rim);
        }
}

void rug(canvas& c, int frame)
{
    struct weave {
        rgba field, border, figure;
        double lean;
    };
    constexpr rgba green = mix(paint[2], moss[2], 0.3), ochre = mix(brass[2], khaki[3], 0.4);
    constexpr weave weaves[] = {
        {wine, indigo, gold, 3}, {indigo, wine, gold, -4}, {green, deep_wine, gold, -2}, {ochre, wine, indigo, 4}};
    // There are four weaves, so `frame` has to stay between 0 and 3.
    const weave& own = weaves[frame];
    constexpr double bleached = 0.3, thin = 0.12;
    const auto woven_at = [&](int x, int y, int inwards, int height) {
        const double across = std::abs(x - c.width() / 2.0 + 0.5), down = std::abs(y - height / 2.0 + 0.5);
        if (inwards < 3)
            return inwards == 1 && x % 3 == 0 ? own.figure : own.border;
        // Lozenges repeat every 13 columns. At the centre of one `out` is 0, and halfway to the
        // next it is 1, which is plain field.
        const double lozenge = std::remainder(across, 13) / 6.5, out = std::abs(lozenge) + down / 5.5;
        return inwards == 3 ? own.figure : out < 0.35 ? own.border : out < 0.75 ? own.figure : own.field;
    };
    carpet(c, own.lean, [&](int x, int y, int inwards, int height) {
        const rgba woven = mix(woven_at(x, y, inwards, height), mix(mud, khaki[4], 0.35), bleached);
        // `carpet` wears the cloth once more. The shift by 40 keeps the two patterns of dirt from
        // coinciding.
        return trodden(c, x + 40, y, woven, thin);
    });
    fold_corner(c, frame % 2);
}

// Ground that smoke, ash and boots have darkened, in three clear steps around the fire.
void hearth(canvas& c, int)
{
    const double x = c.width() / 2.0, y = c.height() / 2.0;
    c.each(0, 0, c.width(), c.height(), [&](int i, int j) {
        // 0 in the middle and 1 at the edges of the canvas, before the clouds shift it: 0.5 with a
        // cloud of 0.8 becomes 0.71 and gets the faintest soot.
        const double out = std::hypot((i + 0.5 - x) / x, (j + 0.5 - y) / y) + 0.7 * (clouds(i, j, 16, c.seed()) - 0.5);
        if (out > 0.82)
            return clear;
        if (out < 0.24)
            return with_alpha(speck(i / 2, j, c.seed()) < 0.3 ? wool[3] : mix(stone[2], earth[2], 0.5), 230);
        if (speck(i / 3, j, c.seed() + 1) < 0.03)
            return with_alpha(bark[1], 220);
        return with_alpha(mix(bark[0], rust[0], 0.4), out < 0.44 ? 190 : out < 0.64 ? 130 : 66);
    });
}

}

void draw(album& art)
{
    art.draw("s_floor_eagle_carpet", eagle_carpet);
    art.draw("s_floor_rug", rug);
    art.draw("s_floor_hearth", hearth);
}

}
