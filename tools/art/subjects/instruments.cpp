// Instruments: whatever has a screen, a dial or an aerial.

#include "album.h"
#include "masonry.h"

#include <tuple>

namespace instruments {

namespace {

// A case with a screen, knobs and an aerial, 16 px.
void device(canvas& c, const ramp& body, const ramp& light)
{
    // The case goes down first and the rest is painted over it; outline comes last, so that the
    // edge runs around knobs and aerial too.
    side_box(c, 2, 4, 12, 10, body);
    c.box(2, 4, 12, 1, body[6]);
    c.box(3, 6, 8, 4, ink);
    c.box(4, 7, 6, 2, light[3]);
    // The brighter strip covers four of the six pixels in the screen's upper row, which leaves the
    // dimmer step below it and to its right, like a glare.
    c.box(4, 7, 4, 1, light[6]);
    const rgba knobs[] = {body[6], crimson[5], brass[5]};
    for (int i = 0; i < 3; ++i)
        c.box(3 + i * 3, 11, 2, 2, knobs[i]);
    c.line(12, 4, 13, 0, steel[5]);
    c.set(13, 0, crimson[5]);
    c.outline();
}

void map_pin(canvas& c)
{
    // The flat top of this wedge has to lie under the ball painted next: at y = 7 the ball reaches
    // from about 3.2 to 12.8, just past the corners at 3.4 and 12.6.
    c.polygon({{3.4, 7}, {12.6, 7}, {8, 15}}, crimson[4]);
    c.ball(8, 5.8, 5, 4.8, crimson, 0.55, 0.9);
    c.disk(8, 6, 2, 2, linen[6]);
    c.outline();
}

void weather_vane(canvas& c)
{
    c.line(8, 2, 8, 14, steel[5]);
    c.box(5, 14, 7, 1, steel[4]);
    c.box(3, 5, 10, 1, brass[5]);
    c.polygon({{11, 2}, {15, 5.5}, {11, 9}}, brass[5]);
    // The last point, (2, 5), lies inside the left edge and cuts the notch into the tail. Head and
    // tail follow the rod, so they cover its ends.
    c.polygon({{1, 3}, {4, 3}, {5, 5}, {4, 8}, {1, 8}, {2, 5}}, crimson[4]);
    c.box(5, 10, 7, 1, steel[5]);
    c.outline();
}

void string_of_bulbs(canvas& c)
{
    c.line(1, 2, 6, 6, moss[4]);
    c.line(6, 6, 14, 2, moss[4]);
    c.line(14, 2, 14, 6, moss[4]);
    const rgba bulbs[] = {crimson[5], brass[5], lamp[5], rot[5]};
    // The bulbs hang at x = 1, 5, 9 and 13; i % 2 * 3 lowers every second one by three pixels, so
    // their tops lie at 6, 9, 6, 9.
    for (int i = 0; i < 4; ++i)
        c.box(1 + i * 4, 6 + i % 2 * 3, 2, 4, bulbs[i]);
    c.outline();
}

void geiger_counter(canvas& c)
{
    c.tube(2, 22, 28, 5, steel, 2, 6, false);  // the probe, clipped below
    c.box(28, 23, 3, 3, ink);
    side_box(c, 4, 9, 24, 13, brass);
    c.box(4, 9, 24, 1, brass[6]);
    c.box(8, 4, 16, 2, leather[4]);
    c.box(8, 6, 2, 3, leather[3]);
    c.box(22, 6, 2, 3, leather[2]);
    c.disk(12, 17, 6, 5.4, ink);
    c.disk(12, 17, 5, 4.4, linen[6]);
    // The plate hides the lower part of the dial and leaves an arc to read. The needle comes after
    // it, because its foot at y = 18 stands on the plate's top row.
    c.box(7, 18, 10, 4, brass[3]);
    c.line(12, 18, 15, 13, crimson[4]);
    c.box(20, 12, 5, 5, ink);
    c.disk(22.5, 14.5, 1.6, 1.6, rot[5]);
    c.outline();
}

void games_console(canvas& c)
{
    side_box(c, 2, 5, 25, 9, wool);
    c.box(2, 5, 25, 2, wool[6]);
    c.box(6, 9, 11, 2, ink);
    c.box(21, 9, 2, 2, rot[5]);
    // The cable runs from the lower edge of the case, 5 + 9 = 14, to the pad, and is painted
    // before the pad so that its end disappears under it.
    c.line(14, 14, 10, 19, ink, 1);
    c.ball(11, 23, 6, 4.5, violet, 0.35, 0.9);  // the pad
    c.ball(21, 23, 6, 4.5, violet, 0.3, 0.75);
    c.box(11, 19, 10, 6, violet[3]);
    c.box(8, 22, 5, 1, ink);
    c.box(10, 20, 1, 5, ink);
    // The tuple is named in the first entry alone: the list takes its type from there and the
    // other entries convert to it. An array would not do, since whole numbers and a colour are
    // mixed.
    for (const auto& [x, y, colour] : {std::tuple{20, 22, crimson[5]}, {23, 22, brass[5]}, {22, 20, lamp[5]}})
        c.box(x, y, 1, 1, colour);
    c.outline();
}

void flight_recorder(canvas& c)
{
    c.box(1, 24, 30, 3, steel[3]);
    c.box(1, 24, 30, 1, steel[5]);
    c.tube(15, 8, 14, 15, fire, 2, 5, false);  // what has to outlast the crash
    c.tube(27, 9, 3, 13, steel, 2, 6, false);
    c.tube(19, 8, 3, 15, linen, 3, 6, false);
    side_box(c, 2, 10, 14, 14, rust);
    c.recolour(rust[4], fire[3]);
    c.box(2, 7, 14, 3, fire[4]);
    c.box(4, 13, 10, 6, linen[6]);
    c.box(5, 14, 8, 1, ink);
    c.box(5, 16, 6, 1, ink);
    c.outline();
}

void analyser(canvas& c)
{
    // The three legs meet at (16, 17), right under the case, whose rows end at 16. The middle one
    // takes another step of steel to set it apart.
    for (const int foot : {5, 16, 27})
        c.line(16, 17, foot, 29, steel[foot == 16 ? 3 : 4], 2);
    side_box(c, 8, 8, 16, 9, linen);
    c.box(8, 8, 16, 1, linen[6]);
    c.disk(23, 12.5, 4.4, 4.4, steel[3]);
    c.disk(23, 12.5, 3, 3, lamp[4]);
    c.box(21, 11, 2, 1, lamp[6]);
    c.box(10, 11, 6, 3, ink);
    c.box(11, 12, 4, 1, rot[5]);
    c.line(11, 8, 9, 2, steel[5]);
    c.set(9, 2, crimson[5]);
    c.outline();
}

void fuse_box(canvas& c)
{
    side_box(c, 5, 3, 22, 25, blue);
    c.box(7, 6, 18, 19, blue[1]);
    // The fuses stand at x = 9, 14 and 19. The middle one differs: its mark is red and sits at 13
    // instead of 9. The wires end at 12, 16 and 20, so the outer two lean inwards.
    for (int i = 0; i < 3; ++i) {
        const int x = 9 + i * 5;
        c.box(x, 8, 4, 9, linen[5]);
        c.box(x + 1, i == 1 ? 13 : 9, 2, 3, i == 1 ? crimson[4] : ink);
        c.line(x + 2, 17, x + 3 - i, 23, i == 0 ? brass[5] : i == 1 ? crimson[4] : rot[4]);
    }
    c.outline();
}

void dish(canvas& c)
{
    c.line(16, 18, 9, 29, steel[3], 2);
    c.line(16, 18, 23, 29, steel[4], 2);
    // The centres move right from 14 to 15.5 to 16.5 while the radii shrink, so the rim stays
    // thick on the left and the bowl seems to face right, towards the arm.
    c.ball(14, 12, 11, 10, steel, 0.35, 0.95);
    c.disk(15.5, 12.6, 8.6, 7.8, steel[3]);
    c.disk(16.5, 13, 6, 5.6, steel[4]);
    c.line(16, 13, 25, 6, steel[6], 1);
    c.box(24, 4, 3, 3, crimson[5]);
    c.outline();
}

}

void draw(album& art)
{
    art.draw("s_item_quest_transmitter", [](canvas& c, int) { device(c, gunmetal, crimson); });
    // The name picks the colours: "fire" anywhere in it gives a fire screen instead of rot, and
    // "big" at its end a brass case instead of steel. Both answers are captured as values, so the
    // painter needs no name later.
    for (const std::string& name : art.undrawn("s_item_quest_retrive_analyzer"))
        art.draw(name, [of_fire = name.find("fire") != name.npos, large = name.ends_with("big")](canvas& c, int) {
            device(c, large ? brass : steel, of_fire ? fire : rot);
        });

    constexpr std::pair<std::string_view, void (*)(canvas&)> drawn[] = {{"gps_marker", map_pin}, {"weather_kit", weather_vane},
        {"natale_luci_kit", string_of_bulbs}, {"gm_counter", geiger_counter}, {"gamestation", games_console},
        {"scatola_nera", flight_recorder}, {"scientific_analyzer", analyser}, {"repair_power_grid", fuse_box},
        {"repair_radio_tower", dish}};
    // The ids stand in the table without their prefix, so gps_marker becomes s_item_gps_marker.
    // The lambda copies the function pointer and drops the frame number, which these painters do
    // not take.
    for (const auto& [id, draw] : drawn)
        art.draw("s_item_" + std::string(id), [draw = draw](canvas& c, int) { draw(c); });
}

}
