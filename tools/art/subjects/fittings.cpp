// Fittings of the city's homes, studios and works, and the ways down that the story opens.

#include "facades.h"
#include "ironwork.h"
#include "weathering.h"

namespace fittings {

namespace {

// `inside` is what covers the bottom, so one tub serves as filled, rusted or dry. `tap_y` puts the
// tap on the rim at the far end (4) or at the near end (22).
void bathtub(canvas& c, int tap_y, const ramp& inside)
{
    cuboid(c, 3, 34, 18, 24, 6, linen, 6);
    c.box(5, 6, 14, 19, linen[3]);
    c.box(6, 10, 12, 15, inside[3]);
    c.box(7, 12, 4, 1, inside[4]);
    c.box(11, tap_y, 2, 4, steel[4]);
    // The rust comes last, so that it runs down over the finished front.
    streaks(c, 3, 28, 18, 6, rust[3], 0.3, 1);
}

// Only the casing differs between sets. The screen is dark but for one short glint in its corner,
// and both rods of the aerial start from the same pixel (8, 9) and end at different heights.
void television(canvas& c, const ramp& casing)
{
    cuboid(c, 1, 23, 14, 4, 11, casing);
    c.box(3, 14, 8, 7, lamp[1]);
    c.box(4, 15, 3, 1, lamp[3]);
    c.box(12, 15, 1, 3, linen[5]);
    c.line(8, 9, 4, 3, steel[5]);
    c.line(8, 9, 12, 4, steel[5]);
}

// `lean` moves the top of the stem, and its sign picks the side. The head moves one and a half
// times as far, which keeps it on the slope of the stem: with 2 the stem ends at column 10 and the
// head sits at 11, with -2 they are at 6 and 5.
void microphone(canvas& c, int lean)
{
    c.box(5, 20, 6, 2, gunmetal[3]);
    c.line(8, 20, 8 + lean, 11, steel[5]);
    c.ball(8 + lean * 1.5, 9, 2.4, 3, gunmetal, 0.4, 1);
}

// `way` is -1 or 1 and moves only the lit glass: its left column is 7 + 3 * way, so 4 or 10.
void floodlight(canvas& c, int way)
{
    // The leg at 8 is also the post, so it starts up at row 8. The outer two branch off it at row
    // 16.
    for (const int foot : {4, 8, 12})
        c.line(8, foot == 8 ? 8 : 16, foot, 22, steel[4]);
    side_box(c, 4, 2, 8, 6, gunmetal);
    c.box(7 + way * 3, 2, 3, 6, lamp[6]);
}

// One of the dead under a sheet that has sunk in between the legs; the boots look out.
void shroud(canvas& c, int frame, bool head_left, const ramp& cloth)
{
    const ramp soiled = faded(faded(cloth, earth, 0.3), stone, 0.3);
    const canvas body = picture({{"12345", soiled}, {"b", leather[2]}, {"B", leather[1]}}, R"(
..44..44.......
.4554455444....
455544544444433b
4554434443444433
45443344333333bb
3444344433344433
.33.333322333322
....2222..2222.B
)");
    // The picture has its boots on the right, so it is mirrored when the head lies on the right.
    // It stays one row above the lower edge of the canvas.
    c.draw(body, 0, c.height() - 1 - body.height(), !head_left);
    // The stain grows with the frame and shifts as it does: in frame 2 it is four wide and covers
    // columns 5 to 8 with the head left, or 8 to 11 with the head right.
    const int wound = head_left ? 3 + frame : 10 - frame;
    c.each(wound, 8, 2 + frame, 4, [&](int x, int y) {
        // Only pixels that already hold cloth are stained, or the blood would hang in the air
        // beside the body. The noise gives the stain a ragged edge, and odd rows take another
        // shade than even ones.
        const bool soaked = c.filled(x, y) && hills(x, y, 2, c.seed()) > 0.42;
        return soaked ? with_alpha(blood[y % 2 ? 2 : 1], 190) : clear;
    });
}

// Its legs spread towards a block of concrete. Insulators hang from its arms, and from one of them a torn wire.
void pylon(canvas& c, int arms, const ramp& colours)
{
    // `foot` is the row where the legs meet the concrete and `knee` the row from which they
    // spread. They come from the height, so towers of different sizes keep their proportions. The
    // height has to be well above 20, or `foot` is no longer below `knee`.
    const int middle = c.width() / 2, height = c.height(), foot = height - 10, knee = height / 2, between_arms = height / 7;
    // Half the width of the tower at row y. On a canvas 160 high the knee is at 80 and the foot at
    // 150: the half is 5 at the knee, and about 14.2 at the foot, where the spread has reached its
    // full 7.
    const auto half = [&](double y) { return 2.5 + y / 32 + (y > knee ? 7 * std::pow((y - knee) / (foot - knee), 1.5) : 0); };
    cuboid(c, middle - 15, height - 1, 30, 8, 5, stone, 4);
    // One pass draws one panel: two crossing braces and the bar below them. A panel grows with the
    // width of the tower; the first goes from row 8 to 15.4 if the knee lies below. The `min`
    // makes the last one end exactly at the foot, which also ends the loop.
    for (double y = 8, next; y < foot; y = next) {
        next = std::min(double(foot), y + 3 + 1.6 * half(y));
        c.line(middle - half(y), y, middle + half(next), next, colours[2]);
        c.line(middle + half(y), y, middle - half(next), next, colours[3]);
        c.line(middle - half(next), next, middle + half(next), next, colours[3]);
    }
    // The legs cover the ends of the braces, so they are drawn after them. They run three rows
    // past `foot` and so stand in the concrete. Light falls from the left, hence the bright left
    // leg and the dark right one.
    for (int y = 2; y < foot + 3; ++y) {
        c.box(int(middle - half(y)), y, 2, 1, colours[5]);
        c.box(int(middle + half(y)) - 1, y, 2, 1, colours[2]);
    }
    for (int arm = 0; arm < arms; ++arm) {
        // The second arm reaches three pixels farther than the others. On a canvas 64 wide its
        // tips lie 29 from the middle, those of the others 26.
        const int y = 16 + arm * between_arms, reach = middle - (arm == 1 ? 3 : 6);
        for (const int side : {-1, 1}) {
            const int tip = middle + side * reach;
            c.line(middle, y - 7, tip, y - 1, colours[side < 0 ? 5 : 3]);
            c.line(middle + side * reach / 2, y - 4, middle + side * reach / 2, y, colours[3]);
            // Odd rows are three wide and light, even rows one wide and dark, which makes a string
            // of discs below the tip.
            for (int down = 2; down < 9; ++down)
                c.box(tip - down % 2, y + down, 1 + 2 * (down % 2), 1, lamp[down % 2 ? 5 : 2]);
        }
        c.box(middle - reach, y, 2 * reach + 1, 2, colours[4]);
    }
    // The wire hangs from the right tip of the topmost arm: 2 * middle - 6 is the column of that
    // tip, and 25 is the first row below its insulators, which end at 24. Whoever moves that arm
    // has to move the wire too.
    for (int down = 0; down < height / 4; ++down)
        c.set(2 * middle - 6 - int(5 * std::sin(down / 12.0)), 25 + down, gunmetal[2]);
    const int sign = height * 3 / 4;
    c.box(middle - 4, sign, 9, 8, brass[5]);
    c.line(middle + 1, sign + 1, middle - 1, sign + 4, ink);
    c.line(middle + 1, sign + 4, middle - 1, sign + 7, ink);
}

// A ram of the press lies in a slot of its casing, between two collars.
void ram(canvas& c, int x, int y, int length)
{
    c.box(x, y, 12, length, gunmetal[1]);
    c.box(x + 11, y, 1, length, steel[5]);
    c.tube(x + 2, y + 2, 8, length - 3, gunmetal, 2, 5);
    // The collars are measured from either end of the slot, so they follow its length. With y 5
    // and length 23 they begin at rows 9 and 21. In a slot shorter than 14 they would run into
    // each other.
    for (const int collar : {y + 4, y + length - 7})
        c.tube(x + 1, collar, 10, 3, rust, 1, 4);
}

// A jaw of the press that guards the headquarters' gate: plates bolted to a frame, whose paint has chipped along every edge.
void press_jaw(canvas& c, bool is_upper)
{
    constexpr ramp coat = faded(faded(paint, steel, 0.5), stone, 0.4);
    // `edge` is the row where the top face ends and the front begins: the foot at 63 less the 31
    // rows of the front. The seams, the stripes and the wear rely on it, so it has to change
    // together with the cuboid.
    constexpr int edge = 32, plate = 21;
    cuboid(c, 1, 63, 62, 30, 31, coat, 4);
    // Plates begin at columns 1, 22 and 43. Each has a dark seam and a lit column beside it,
    // brighter on the top face than on the front.
    for (int x = 1; x < 62; x += plate) {
        c.box(x, 3, 1, 60, coat[1]);
        c.box(x + 1, 3, 1, 28, coat[5]);
        c.box(x + 1, edge, 1, 30, coat[3]);
        // Bolts in both upper corners and both lower corners of each face; a lit pixel over a dark
        // one makes a head.
        for (const int y : {5, 27, 36, 50}) {
            c.set(x + 3, y, coat[5]);
            c.set(x + 3, y + 1, coat[1]);
            c.set(x + plate - 3, y, coat[5]);
            c.set(x + plate - 3, y + 1, coat[1]);
        }
    }
    ram(c, 6, 5, 23);
    ram(c, 47, 5, 23);
    c.frame(26, 9, 12, 13, coat[2]);  // a hatch
    c.box(27, 10, 10, 1, coat[6]);
    c.box(30, 17, 4, 1, coat[1]);
    // Four slits, each two dark rows with a lit lip below.
    for (int y = 37; y < 49; y += 3) {
        c.box(26, y, 12, 2, coat[0]);
        c.box(26, y + 2, 12, 1, coat[4]);
    }
    // The stripes mark the side that faces the other jaw: the bottom of the upper one, and the top
    // of the front on the lower one.
    const int stripes = is_upper ? 54 : 33;
    hazard_stripes(c, 1, stripes, 62, 6);
    c.box(1, stripes, 62, 1, with_alpha(linen[6], 60));
    c.box(1, stripes + 6, 62, 1, coat[1]);
    // Rust, blood, wear and mud go on in this order over the finished paint, so that none of the
    // plates or stripes looks newer than the rest.
    corrode(c, 1, 2, 62, 61, 0.34);
    streaks(c, 1, is_upper ? 44 : 39, 26, 14, blood[2], 0.5, 2);
    c.each(1, 2, 62, 61, [&](int x, int y) {
        const double worn = clouds(x, y, 5, c.seed() + 5);
        // Distance to the nearest edge: the fold between the faces, the far edge or one of the
        // sides. The near edge is left out. At (2, 20) the distance is 1, so the paint there is
        // chipped wherever the noise exceeds 0.62.
        const int to_edge = std::min({std::abs(y - edge), y - 2, x - 1, 62 - x});
        return to_edge < 2 && worn > 0.62 ? with_alpha(steel[y < edge ? 6 : 4], 130) : clear;
    });
    c.each(1, 52, 62, 11, [&](int x, int y) {  // rain has splashed mud onto its foot
        // The noise is read at row 0 for the whole column, so each column is muddy from some
        // height down without gaps. Where it is 0.8 the mud begins at row 57 and turns denser from
        // row 60.
        const double mud = 0.75 * hills(x, 0, 6, c.seed() + 6) - (62 - y) / 9.0;
        return mud > 0 ? with_alpha(earth[2], mud > 0.3 ? 220 : 150) : clear;
    });
}

// The door lies at `middle`; its steps reach the ground before the house.
void cellar_head(canvas& c, int middle, const ramp& walls)
{
    cuboid(c, 0, 40, 64, 14, 25, walls, 4);
    c.box(middle - 8, 19, 16, 21, ink);
    // The tape is two pixels wider than the door on either side. For a door at 9 it would start at
    // -1, so it is held at 0.
    hazard_stripes(c, std::max(middle - 10, 0), 15, 20, 4);
    // Three steps of three rows begin right at the foot of the wall, each a shade lighter than the
    // one above.
    for (int y = 40; y < 49; y += 3)
        c.box(middle - 8, y, 16, 3, stone[2 + (y - 40) / 3]);
    pipe(c, middle + 12, 28, 63, 28, 4, rust);
}

// The unnamed number is the frame. It is taken so that the function fits the table in `draw`
// without a lambda; the others of this kind do the same.
void caged_lamp(canvas& c, int)
{
    c.disk(8, 8, 6, 4.4, steel[3]);
    c.disk(8, 8, 4.6, 3, fire[6]);
    for (const int x : {6, 9})
        c.box(x, 4, 1, 8, steel[2]);
}

// Its lid has been thrown back.
void tunnel_hatch(canvas& c, int)
{
    hazard_stripes(c, 1, 4, 14, 11);
    c.box(3, 6, 10, 7, ink);
    for (const int y : {7, 10})
        c.box(5, y, 6, 1, steel[4]);
    side_box(c, 2, 1, 12, 4, steel);
}

// Its lamp goes out with it.
void main_switch(canvas& c, bool on)
{
    cuboid(c, 1, 23, 14, 3, 18, brass);
    c.box(4, 8, 8, 12, ink);
    c.box(7, 10, 2, 8, steel[5]);
    // The handle lies at the upper or the lower end of the slot, which spans rows 8 to 19, and
    // covers the end of the rail.
    c.box(4, on ? 8 : 17, 8, 3, blood[5]);
    c.box(12, 6, 2, 2, on ? rot[6] : ink);
}

void mall_bench(canvas& c, const ramp& seats)
{
    c.box(2, 21, 28, 2, steel[3]);
    for (const int x : {1, 11, 21}) {
        side_box(c, x, 10, 9, 7, seats);
        c.box(x, 17, 9, 4, seats[5]);
        c.box(x + 4, 23, 1, 4, steel[4]);
    }
}

// `arm_y` also decides the colour of the small lamp: anything above row 10 shows `rot`, the rest
// `blood`. The two sprites use 8 and 15.
void turnstile(canvas& c, int arm_y)
{
    cuboid(c, 3, 22, 7, 8, 10, steel);
    c.box(9, arm_y, 6, 1, steel[6]);
    c.box(5, 6, 3, 2, arm_y < 10 ? rot[5] : blood[4]);
}

void shop_mirror(canvas& c, int)
{
    c.box(4, 20, 8, 2, brass[3]);
    c.disk(8, 10.5, 5.5, 9.5, brass[4]);
    c.disk(8, 10.5, 4.3, 8.3, lamp[3]);
    // The crack is drawn over the glass, whose disc is 1.2 smaller than the frame all round.
    crack(c, 8, 4, 1.4, 11, lamp[6], 3);
}

void chalked_board(canvas& c, int)
{
    c.box(1, 2, 30, 18, wood[4]);
    c.box(2, 3, 28, 15, wool[1]);
    c.text(5, 5, "WE ARE", linen[5]);
    c.text(8, 11, "CALM", linen[5]);
    for (const int x : {4, 26})
        c.box(x, 20, 2, 7, wood[3]);
}

void trainers(canvas& c, int)
{
    for (const int x : {2, 9}) {
        c.box(x, 17, 5, 4, linen[6]);
        c.box(x + 1, 18, 3, 1, blue[4]);
    }
}

void broken_toilet(canvas& c, int)
{
    c.box(4, 6, 8, 5, linen[4]);
    c.disk(8, 16, 4.4, 4.5, linen[4]);
    c.disk(9, 15, 3, 2.6, earth[1]);
    c.box(12, 20, 3, 2, linen[5]);
}

void stall_door(canvas& c, int)
{
    side_box(c, 1, 6, 14, 27, paint);
    c.box(11, 19, 2, 2, brass[5]);
}

}

// Ties the names of sprites to the functions above. Most entries only fix the parameters; the
// frame number matters for the three shrouds alone. Several names share one drawing, such as
// `s_traliccio_1` and `s_high_pylon_steel`, so a change to a function shows in all of them.
void draw(album& art)
{
    // clang-format off
    draw_props(art, {
        {"s_bathtub", [](canvas& c, int) { bathtub(c, 4, water); }},
        {"s_bathtub_up", [](canvas& c, int) { bathtub(c, 4, rust); }},
        {"s_bathtub_down", [](canvas& c, int) { bathtub(c, 22, linen); }},
        {"s_tv_1", [](canvas& c, int) { television(c, wood); }},
        {"s_tv_3", [](canvas& c, int) { television(c, crimson); }},
        {"s_office_microphone_sx", [](canvas& c, int) { microphone(c, -2); }},
        {"s_office_microphone_dx", [](canvas& c, int) { microphone(c, 2); }},
        {"s_office_light_sx", [](canvas& c, int) { floodlight(c, -1); }},
        {"s_office_light_dx", [](canvas& c, int) { floodlight(c, 1); }},
        {"s_bodies_cover", [](canvas& c, int frame) { shroud(c, frame, false, linen); }},
        {"s_bodies_cover_sx", [](canvas& c, int frame) { shroud(c, frame, true, olive); }},
        {"s_bodies_cover_dx", [](canvas& c, int frame) { shroud(c, frame, false, wool); }},
        {"s_traliccio_1", [](canvas& c, int) { pylon(c, 3, steel); }},
        {"s_traliccio_2", [](canvas& c, int) { pylon(c, 1, rust); }},
        {"s_traliccio_3", [](canvas& c, int) { pylon(c, 2, crimson); }},
        {"s_high_pylon_steel", [](canvas& c, int) { pylon(c, 3, steel); }},
        {"s_high_pylon_red", [](canvas& c, int) { pylon(c, 2, crimson); }},
        {"s_headquarter_block_down", [](canvas& c, int) { press_jaw(c, true); }},
        {"s_headquarter_block_up", [](canvas& c, int) { press_jaw(c, false); }},
        {"s_mall_ghoul_entrance", [](canvas& c, int) { cellar_head(c, 9, brick); }},
        {"s_quest_machinery_entrance", [](canvas& c, int) { cellar_head(c, 24, stone); }},
        {"s_panchina_mall_h", [](canvas& c, int) { mall_bench(c, rust); }},
        {"s_panchina_mall_v", [](canvas& c, int) { mall_bench(c, paint); }},
        {"s_tornello_sopra", [](canvas& c, int) { turnstile(c, 8); }},
        {"s_tornello_sotto", [](canvas& c, int) { turnstile(c, 15); }},
        {"s_wall_lamp_2", caged_lamp}, {"s_tombino_npp_railroad", tunnel_hatch},
        {"s_main_switch", [](canvas& c, int) { main_switch(c, true); }},
        {"s_main_switch_off", [](canvas& c, int) { main_switch(c, false); }},
        {"s_vestiti_specchio", shop_mirror}, {"s_school_blackboard_2", chalked_board},
        {"s_scarpe_dravik", trainers}, {"s_water_h2", broken_toilet}, {"s_gabinetto_porta", stall_door},
    });
    // clang-format on
}

}
