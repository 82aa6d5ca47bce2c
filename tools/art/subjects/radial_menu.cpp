// The gamepad's ring of eight keys. The game halves the light of the ring, and draws the chosen key over it in red.

#include "album.h"

namespace radial_menu {

namespace {

constexpr double one_eighth = 0.785398;  // of a circle

// Where a pixel lies in a key of the ring.
struct ring_key {
    ring_key(double right, double down, double turn_from_middle)
        : from_centre(std::hypot(right, down)), from_side((one_eighth / 2 - std::abs(turn_from_middle)) * from_centre),
          holds(from_centre >= 16 && from_centre <= 47 && from_side >= 0)
    {
    }
    double from_centre, from_side;
    bool holds;
};

// The centre of the ring lies below the picture. The game tints the key: greys only.
void chosen_key(canvas& c, double centre_x, double direction)
{
    c.each(0, 0, c.width(), c.height(), [=](int x, int y) {
        const double right = x - centre_x, up = 47.5 - y;
        const ring_key key(right, up, std::atan2(up, right) - direction);
        const double light = key.from_centre + (x + y) % 2 * 4;
        const rgba body = hex(light < 27 ? 0x707070 : light < 38 ? 0x8c8c8c : 0xa8a8a8);
        return !key.holds ? clear : key.from_centre > 45 ? white : key.from_centre < 17 || key.from_side < 0.8 ? ink : body;
    });
}

}

void draw(album& art)
{
    art.draw("s_radial_bg", [](canvas& c, int) {
        c.each(0, 0, 96, 96, [](int x, int y) {
            const double u = x - 47.5, v = y - 47.5;
            const ring_key key(u, v, std::remainder(std::atan2(v, u), one_eighth));
            return !key.holds                                                         ? clear
                : key.from_centre > 46                                                ? steel[6]
                : key.from_centre < 17 || key.from_side < 0.8                         ? steel[4]
                : key.from_centre > 45 || key.from_centre < 18 || key.from_side < 1.8 ? ink
                                                                                      : gunmetal[1];
        });
    });
    art.draw("s_radial_part", [](canvas& c, int) { chosen_key(c, 19.5, one_eighth * 2); });
    art.draw("s_radial_part_diagonal", [](canvas& c, int) { chosen_key(c, -0.5, one_eighth); });
}

}
