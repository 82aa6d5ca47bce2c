// Arms at work, laid over a body whose gun is put away: a sleeve, a hand and what it holds, from frame to frame.

#include "album.h"
#include "anatomy.h"

namespace arms {

namespace {

// Pixels in the picture of the body, with y growing downwards. Food starts out from the chest,
// drinks and cigarettes from the lap.
constexpr spot shoulder{7, 9}, far_shoulder{15, 10}, mouth{14, 8}, chest{13, 12}, lap{13, 14};

// Nothing held may be painted in khaki, because dress swaps that ramp for another coat and would
// dye it along with the sleeve.
const legend things{{"0123456", steel}, {"abcdefg", wood}, {"r", crimson[4]}, {"R", crimson[3]}, {"g", moss[5]}, {"G", moss[4]},
    {"w", linen[6]}, {"W", linen[4]}, {"y", brass[5]}, {"Y", brass[4]}, {"l", lamp[5]}, {"L", lamp[3]}, {"m", flesh[4]},
    {"M", flesh[3]}, {"o", fire[5]}};

// The hand is a square of 2 px whose upper left corner is the given spot. A far arm takes lower
// tones of the same ramps, which sets it apart from the near one.
void arm(canvas& c, spot from, spot hand, bool near = true)
{
    c.layer(ink, [&](canvas& drawn) {
        // It hangs down to the elbow, and so hides the arm that the body has of its own.
        const spot elbow{from.x, 13};
        drawn.line(from.x, from.y, elbow.x, elbow.y, khaki[near ? 4 : 2], 2);
        drawn.line(elbow.x, elbow.y, hand.x, hand.y, khaki[near ? 4 : 3], 2);
        drawn.box(int(hand.x), int(hand.y), 2, 2, skin[near ? 5 : 4]);
    });
}

// Centres the thing on the two columns of the hand and puts its lowest row on the hand's upper
// row. A tin of 5 x 4 px in a hand at 17, 14 starts at 16, 11 and ends in row 14.
void hold(canvas& c, const canvas& thing, spot hand)
{
    c.layer(
        ink, [&](canvas& drawn) { drawn.draw(thing, int(hand.x) + 1 - thing.width() / 2, int(hand.y) + 1 - thing.height()); });
}

// One hand carries the food up and down; the other holds the tin or packet, if there is one.
void eat(album& art, const std::string& name, std::string_view bite, std::string_view dish = {})
{
    // The drawing keeps mere views of the pictures, and dress copies it for later use, so callers
    // must pass text that outlives it, such as literals.
    art.draw("s_arms_" + name, [=](canvas& c, int frame) {
        // The table has eight steps and is read without a check, so frames must stay below 8.
        const double up = std::array{0.0, 0.35, 0.7, 1.0, 1.0, 1.0, 0.6, 0.2}[std::size_t(frame)];
        if (!dish.empty()) {
            arm(c, far_shoulder, {17, 14}, false);
            hold(c, picture(things, dish), {17, 14});
        }
        // At the mouth, in frames 3 to 5, the hand bobs: y is 10, 9, 10.
        const spot hand = between(chest, {mouth.x, mouth.y + 1.0 + frame % 2 * (up == 1)}, up);
        arm(c, shoulder, hand);
        hold(c, picture(things, bite), hand);
    });
}

void drink(album& art, const std::string& name, std::string_view upright, std::string_view tipped)
{
    art.draw("s_arms_" + name, [=](canvas& c, int frame) {
        // The hand rises by sixths, stays up from frame 6 to 15, then sinks to 0.4 of the way.
        // Both gulps, frames 8 to 11 and 14 to 15, fall within the time it is up.
        const double up = frame < 6 ? frame / 6.0 : frame < 16 ? 1 : 0.4;
        const bool gulps = frame == 14 || frame == 15 || (frame > 7 && frame < 12);
        const spot hand = between(lap, {15, 9}, up);
        // Drawn before the arm, so that the fingers close over the bottle; food in eat lies over
        // the hand instead.
        hold(c, picture(things, gulps ? tipped : upright), gulps ? spot{16, 8} : hand);
        arm(c, shoulder, hand);
    });
}

// The far hand works on the near arm.
void treat(album& art, const std::string& name, std::string_view tool, double reach, bool wraps)
{
    art.draw("s_arms_" + name, [=](canvas& c, int frame) {
        arm(c, shoulder, {14, 14});
        // A strip is added per frame until there are six, staggered over two rows, and they stay
        // from then on.
        if (wraps)
            for (int i = 0; i <= std::min(frame, 5); ++i)
                c.box(11 + i / 2, 13 + i % 2, 2, 1, linen[i % 2 ? 6 : 5]);
        const double phase = frame * 1.1;
        // A wrapping hand circles the forearm with radius reach, about once in six frames.
        // Otherwise it slides from x 17 to 14 by frame 6, then presses down 1 px in odd frames.
        const spot hand = wraps ? spot{14 + std::cos(phase) * reach, 13 + std::sin(phase) * reach * 0.8}
                                : spot{17 - std::min(frame, 6) * 0.5, 11 + (frame > 6 ? frame % 2 : 0) * 1.0};
        c.box(int(hand.x) + 1, int(hand.y) + 1, 2, 2, skin[4]);
        hold(c, picture(things, tool), hand);
    });
}

// The same in the sleeves of other coats than a khaki one.
void dress(album& art, const std::string& name)
{
    // The plain sheet must have been drawn already. Size, count, origin, speed and group are taken
    // over, so that a dyed sleeve fits the body and keeps time like the khaki one.
    const sheet& plain = *art.find(name);
    for (const auto& [cloth, colours] : {std::pair{"_linen", linen}, {"_crimson", crimson}, {"_leather", leather},
             {"_wool", wool}, {"_olive", olive}, {"_steel", steel}, {"_blue", blue}, {"_brass", brass}})
        art.draw(name + cloth,
               [drawing = plain.drawing, colours](canvas& c, int frame) {
                   drawing(c, frame);
                   c.recolour(khaki, colours);
               })
            .size(plain.width, plain.height)
            .count(plain.frame_count)
            .origin(plain.origin_x, plain.origin_y)
            .speed(plain.speed_in_game())
            .in(plain.group);
}

}

void draw(album& art)
{
    eat(art, "eat", "bcc\ncdd\n.cc");
    eat(art, "eat_can", "3\n4\n5\n.", "45556\n3rrr4\n3RRR3\n23332");
    eat(art, "eat_mre", "4\n4\n6", "GggG\nGgwG\nGGGG");
    eat(art, "eat_meat", "mmM\nMmM\n.w.\n.w.");
    eat(art, "eat_chocolate", "bb\nbb\nyy\nYY");
    drink(art, "drink", ".L.\nlll\nlLl\nlLl\nwww", "wlllL\nwlLl.");
    drink(art, "drink_juice", "yyy\nyrY\nyrY\nYYY", "YyyyY\nYrrY.");
    drink(art, "drink_cola", "666\nrwR\nrwR\n444", "4rrr6\n4wR5.");
    art.draw("s_arms_smoke", [](canvas& c, int frame) {
        const double up = frame < 4 ? frame / 4.0 : frame < 8 ? 1 : 0.3;
        const spot hand = between(lap, {15, 8}, up);
        arm(c, shoulder, hand);
        c.line(hand.x + 2, hand.y, hand.x + 4, hand.y, linen[6]);
        c.set(int(hand.x) + 5, int(hand.y), frame >= 4 && frame < 8 ? fire[5] : fire[3]);
        // The puff climbs and drifts right while its alpha falls from 200 to 80.
        if (frame >= 8 && frame < 12)
            for (int i = 0; i < 3; ++i)
                c.disk(18 + (frame - 8) + i, 8 - (frame - 8) * 1.4 - i, 1.4, 1.2, with_alpha(linen[5], 200 - (frame - 8) * 40));
    });
    treat(art, "med1", "..w\n.lw\nlL.\n4..", 1, false);
    treat(art, "med_bandage", "www\nwWw", 3, true);
    treat(art, "med_bandage_sterilizzata", "www\nlLl", 3, true);
    treat(art, "med_long", "wrw\nrrr\nwrw", 2, true);
    treat(art, "med_wound_1", "5\n5\n6", 2, true);
    art.draw("s_arms_grenade_rgd", [](canvas& c, int frame) {  // pulls the pin, reaches back, throws
        const double t = frame / 23.0;
        const spot hand = t < 0.35 ? spot{15, 13}
            : t < 0.8              ? between({15, 13}, {4, 6}, (t - 0.35) / 0.45)
                                   : between({4, 6}, {20, 8}, (t - 0.8) / 0.2);
        // The far hand waits at x 17 until t passes 0.2, then draws away to the right.
        if (t < 0.35)
            arm(c, far_shoulder, {17 + std::max(0.0, t - 0.2) * 12, 12}, false);
        arm(c, shoulder, hand);
        // In the last frame the hand is empty, since the grenade has left it.
        if (frame < 23)
            hold(c, picture(things, ".5\nGgG\nGGG"), hand);
    });
    art.draw("s_arms_guitar", [](canvas& c, int frame) {
        c.disk(12, 15, 4.5, 3.6, wood[4]);
        c.disk(15.5, 14.5, 3, 2.6, wood[4]);
        c.disk(13.5, 14.8, 1.4, 1.4, ink);
        c.line(17, 14, 22, 10, wood[2], 2);
        c.line(11, 15, 22, 10, linen[5]);
        // Outlined before the hands are added, so that the fingers on the neck get no rim from
        // this call.
        c.outline();
        c.box(19, 12, 2, 2, skin[4]);
        arm(c, shoulder, {10, 13 + frame % 4 * 0.6});
    });
    // Names are gathered first because dress adds sheets to the album, which must not happen while
    // its sheets are being walked.
    std::vector<std::string> khaki_ones;
    for (const auto& [name, drawn] : art.sheets())
        if (drawn.subject == art.current_subject)
            khaki_ones.push_back(name);
    for (const std::string& name : khaki_ones)
        dress(art, name);
    // Comes after the dressing, so this sheet exists in linen alone. The near hand steps through
    // three columns and two rows, and repeats after 12 frames.
    art.draw("s_arms_scientist_working", [](canvas& c, int frame) {
        hold(c, picture(things, "46664\n4LlL4\n4lLl4\n22222"), {18, 16});
        arm(c, far_shoulder, {15.0 + frame % 2, 14}, false);
        arm(c, shoulder, {17.0 + frame % 3, 14.0 + frame / 2 % 2});
        c.recolour(khaki, linen);
    });
}

}
