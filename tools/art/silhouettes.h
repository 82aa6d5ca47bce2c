#pragma once
// People before a light: nearly dark, with a thin rim on the side that it reaches. One reads their pose from the outline alone.

#include "contours.h"

// Where a limb bends, and how thick it is there. `y` is the height above the feet.
struct joint {
    double x, y, half;
};

class silhouette {
public:
    silhouette(spot at, spot lamp, rgba dark, rgba rim) : at_(at), lamp_(lamp), dark_(dark), rim_(rim) {}

    // Each part lies before those that were added earlier, and has a faint edge of its own.
    void limb(rgba colour, const std::vector<joint>& joints);
    void shape(rgba colour, const std::vector<spot>& corners, bool sharp = false);
    void add(const canvas& part, double own_light = 0.3);
    // From the side, looking to the right. The scarf covers the face up to the nose.
    void head_in_helmet(double x, double y);

    canvas lit() const;

private:
    rgba tone(rgba own) const { return mix(own, dark_, 0.62); }
    bool faces_lamp(const canvas& part, int x, int y) const;

    spot at_, lamp_;
    rgba dark_, rim_;
    canvas whole_{wide, tall};
};
