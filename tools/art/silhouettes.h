#pragma once
// People before a light: nearly dark, with a thin rim on the side that it reaches. One reads their pose from the outline alone.

#include "contours.h"

class silhouette {
public:
    // Where a limb bends, and how thick it is there. `y` is the height above the feet.
    struct joint {
        double x, y, half;
    };

    silhouette(spot at, spot lamp, rgba dark, rgba rim) : at_(at), lamp_(lamp), dark_(dark), rim_(rim) {}

    // Each part lies before those that were drawn earlier, and has a faint edge of its own.
    void limb(rgba colour, const std::vector<joint>& joints);
    void shape(rgba colour, const std::vector<spot>& corners, bool sharp = false);
    // From the side, looking to the right; `x` and `y` are the middle of the head.
    void head_in_helmet(double x, double y);
    void bare_head(double x, double y);

    canvas lit() const;

private:
    void add(const canvas& part);
    bool faces_lamp(const canvas& part, int x, int y) const;

    spot at_, lamp_;
    rgba dark_, rim_;
    canvas whole_{wide, tall};
};
