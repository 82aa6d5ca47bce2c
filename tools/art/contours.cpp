#include "contours.h"

std::vector<spot> curved(std::vector<spot> corners)
{
    for (int pass = 0; pass < 2; ++pass) {
        std::vector<spot> cut;
        for (std::size_t i = 0; i < corners.size(); ++i) {
            const spot a = corners[i], b = corners[(i + 1) % corners.size()];
            cut.push_back({a.x * 0.75 + b.x * 0.25, a.y * 0.75 + b.y * 0.25});
            cut.push_back({a.x * 0.25 + b.x * 0.75, a.y * 0.25 + b.y * 0.75});
        }
        corners = cut;
    }
    return corners;
}

void draw_contours(canvas& c, spot at, const std::vector<contour>& parts)
{
    for (const contour& one : parts) {
        std::vector<spot> corners;
        for (const spot& corner : one.corners)
            corners.push_back({at.x + corner.x, at.y - corner.y});
        c.polygon(one.sharp ? corners : curved(corners), one.colour);
    }
}
