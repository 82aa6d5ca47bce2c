#pragma once
// A few masks of known form, for tests about space. No graphics needed.

#include "core/files.h"
#include "engine/graphics/images.h"
#include "engine/graphics/sprites.h"
#include "engine/world/test_world.h"
#include "test_folder.h"

// s_cell: a box of 16 x 16 from its top-left corner. s_body: 8 x 4 around its middle. s_animated: three frames. s_corner: 16
// x 16 from its top-left corner, opaque only in the column and the row that meet at the top left: an L upside down.
inline void load_test_shapes()
{
    const std::string folder = new_test_folder();
    image page = make_image(16, 16);
    for (int i = 0; i < 16; ++i)
        page.at(i, 0)[3] = page.at(0, i)[3] = 255;
    save_image(folder + "/corner.png", 16, 16, page.pixels.get());
    write_file(folder + "/sprites.json", R"({"groups": {"main": {"pages": ["corner.png"]}}, "sprites": {
        "s_cell": {"group": "main", "page": 0, "size": [16, 16], "origin": [0, 0], "frames": [[0, 0]]},
        "s_body": {"group": "main", "page": 0, "size": [8, 4], "origin": [4, 2], "frames": [[0, 0]]},
        "s_animated": {"group": "main", "page": 0, "size": [4, 4], "origin": [0, 0], "frames": [[0, 0], [4, 0], [8, 0]], "speed": 0.5},
        "s_corner": {"group": "main", "page": 0, "size": [16, 16], "origin": [0, 0], "frames": [[0, 0]], "mask": "precise"}}})");
    load_sprites(folder + "/sprites.json");
    sprite_pixels("s_corner");  // reads the page while it is there
    std::filesystem::remove_all(folder);
}

inline constinit kind_ref wall{"wall"}, low_wall{"low_wall"}, corner_wall{"corner_wall"}, body{"body"}, small_body{"small_body"},
    marker{"marker"};

// A world of walls and bodies: corner_wall is a wall with a precise mask, small_body a kind of body, marker has no mask.
struct shape_world : test_world {
    explicit shape_world(double width = 640, double height = 640) : test_world(kinds(), width, height) {}

    static std::initializer_list<kind_row> kinds()
    {
        load_test_shapes();
        static const std::initializer_list<kind_row> rows = {
            {.name = "wall", .sprite = "s_cell", .barrier = true},
            {.name = "corner_wall", .parent = "wall", .sprite = "s_corner"},
            {.name = "low_wall", .sprite = "s_cell", .barrier = true},
            {.name = "body", .sprite = "s_body"},
            {.name = "small_body", .parent = "body"},
            {.name = "marker"},
        };
        return rows;
    }
};
