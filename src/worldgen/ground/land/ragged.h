#pragma once
// Pictures as large as a cell that together look like one patch: each is mirrored and moved a little, so that the edge of the
// patch doesn't repeat with every cell.

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/laid_picture.h"

// How a picture is laid. `part` of `parts` says which of its frames may be taken. These go from calm to full of stones and
// blades, and `fullness` from 0 to 1 chooses among them; without it chance does.
struct laying {
    colour tint = white;
    int part = 0, parts = 1;
    double alpha = 1, fullness = -1;
};

laid_picture ragged(sprite_id picture, worldgen::cell c, random_source& looks, point shift = {}, const laying& how = {});

// The last of the `parts` of a picture's frames are torn. They lie half transparent along the edge of a patch and reach further
// out. `same` says where the patch goes on.
template <typename Lay>
void lay_torn_edge(sprite_id picture, worldgen::cell c, const worldgen::neighbours& same, int parts, colour tint, Lay lay)
{
    constexpr double verge = 7, share = 0.85;
    const auto tear = [&](bool goes_on, point outwards) {
        if (random_source looks = looks_of(c); !goes_on)
            lay(ragged(picture, c, looks, outwards * verge, {tint, parts - 1, parts, share}));
    };
    tear(same.up, {0, -1});
    tear(same.down, {0, 1});
    tear(same.left, {-1, 0});
    tear(same.right, {1, 0});
}
