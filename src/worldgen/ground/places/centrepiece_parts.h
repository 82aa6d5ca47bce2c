#pragma once
// What centrepieces are put together from: figures out of stones, and fields of plants.

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/places/centrepiece_sites.h"

#include <vector>

struct centrepiece {
    bedding below = bedding::paving;
    std::vector<laid_part> parts;
    std::vector<worldgen::cell> middles;  // of all that lies in its stretch
};

// Lays a figure whose left half is drawn in two quarters, the far one first.
void lay_figure(const map_generator& map, const centrepiece_sites::site& where, sprite_id quarters, int figure,
    std::vector<laid_part>& parts);

// Frames of a picture from `first` on. They lie `apart` by a share of their size.
struct plants_of_a_field {
    sprite_id picture;
    int first, count;
    double apart = 0.4;
    colour tint = white;
};
inline plants_of_a_field all_frames_of(sprite_id picture, double apart = 0.4)
{
    return {picture, 0, sprite_info(picture).frames, apart};
}

// Goes through the places of plants in uneven rows, from the far ones to the near ones. `visit` gets each place, how far it lies
// from the middle as shares of `reach`, and the plant's frame.
template <typename Visit>
void each_plant(const plants_of_a_field& plants, point middle, point reach, random_source& looks, Visit visit)
{
    const sprite_facts& picture = sprite_info(plants.picture);
    const double apart = picture.width * plants.apart, rows_apart = picture.height * plants.apart;
    for (double y = -reach.y; y <= reach.y; y += rows_apart)
        for (double x = -reach.x; x <= reach.x; x += apart) {
            const point place = middle + point{x + looks.whole(-4, 4), y + looks.whole(-3, 3)};
            const int frame = plants.first + int(looks.whole(0, plants.count - 1));
            visit(place, point{x / reach.x, y / reach.y}, frame);
        }
}

// Plants stand close together in the middle and thin out towards a ragged edge. `size` is a share of a whole field.
void lay_field(const map_generator& map, const centrepiece_sites::site& where, const plants_of_a_field& plants,
    std::vector<laid_part>& parts, double size = 1);

// The plants have taken one side of a figure, and grow over its border. They begin at `border`, from -1 to 1 across the figure.
void let_plants_in(const map_generator& map, const centrepiece_sites::site& where, const plants_of_a_field& plants,
    std::vector<laid_part>& parts, double border = 0.16);
