/*
 * Lets mod scripts draw sprites, by passing their arguments on to the engine's drawing functions.
 * The table leads to when_drawing, which wraps the arguments in a draw_call and runs the chosen
 * function if a picture is open. Those functions differ in which argument goes where, so their
 * index numbers must agree with the signatures in the table. Tiling has a path of its own, which
 * limits and counts the work before it draws.
 */
#include "mods/api/mod_api.h"

#include "engine/graphics/draw.h"
#include "engine/graphics/presentation.h"
#include "mods/api/instance_arguments.h"
#include "mods/api/mod_arguments.h"
#include "script/host_calls.h"

namespace {

constexpr double most_tiles = 40'000;  // in one call; enough to fill the view with tiles of 2 x 2 pixels
// A call at the limit of 40,000 tiles thus counts as 4,000,000.
constexpr std::size_t bytes_for_a_tile = 100;

// The arguments of a drawing function. The first two are always a sprite and a frame.
struct draw_call {
    // This has to stay the first member: members are initialised in the order of declaration, and
    // the next two read from it.
    arguments given;
    sprite_id sprite = sprite_argument(given, 0);
    double frame = bounded_argument(given, 1);

    // The index counts from the start of the whole list, so the first argument after sprite and
    // frame is 2.
    double operator[](std::size_t index) const { return bounded_argument(given, index); }
    // Takes two arguments, the one at the index and the next: place(2) uses 2 and 3, so the
    // following point is place(4).
    point place(std::size_t index) const { return point_argument(given, index); }
    colour tint(std::size_t index) const { return colour_argument(given, index); }
};

// The drawing function is a template parameter, so each one yields a plain function with the
// signature that the table takes.
template <void (*Draw)(const draw_call&)> value when_drawing(const value&, arguments given)
{
    // Sprite and frame are read here, before the test for an open picture; the remaining arguments
    // are read only when Draw runs.
    const draw_call asked{given};
    if (picture_is_open())
        Draw(asked);
    return {};
}

value draw_self(const value& self, arguments)
{
    // The instance is looked up even when no picture is open.
    const instance& shown = context_instance(self);
    if (picture_is_open())
        shown.draw_self();
    return {};
}

void plain(const draw_call& c) { draw_sprite(c.sprite, c.frame, {c[2], c[3]}); }
void changed(const draw_call& c) { draw_sprite(c.sprite, c.frame, {c[2], c[3]}, c[4], c[5], c[6], c.tint(7), c[8]); }
void stretched(const draw_call& c) { draw_sprite_stretched(c.sprite, c.frame, c[2], c[3], c[4], c[5]); }
void stretched_changed(const draw_call& c) { draw_sprite_stretched(c.sprite, c.frame, c[2], c[3], c[4], c[5], c.tint(6), c[7]); }
// The rectangle within the frame comes first, in 2 to 5, and the point in the room after it, in 6
// and 7.
void part(const draw_call& c) { draw_sprite_part(c.sprite, c.frame, c[2], c[3], c[4], c[5], {c[6], c[7]}); }

void part_changed(const draw_call& c)
{
    draw_sprite_part(c.sprite, c.frame, c[2], c[3], c[4], c[5], {c[6], c[7]}, c[8], c[9], c.tint(10), c[11]);
}

void general(const draw_call& c)
{
    // Four colours in 11 to 14 push alpha back to 15, the last of sixteen arguments.
    const corner_colours tints{c.tint(11), c.tint(12), c.tint(13), c.tint(14)};
    draw_sprite_general(c.sprite, c.frame, c[2], c[3], c[4], c[5], {c[6], c[7]}, c[8], c[9], c[10], tints, c[15]);
}

void on_corners(const draw_call& c)
{
    draw_sprite_corners(c.sprite, c.frame, {c.place(2), c.place(4), c.place(6), c.place(8)}, c[10]);
}

void draw_tiles(const draw_call& c, point scale, colour tint, double alpha)
{
    const sprite_facts& facts = sprite_info(c.sprite);
    // A negative scale would give a negative size and spoil the count below. A sprite of 16 x 16
    // at a scale of -0.5 and 1 counts as 8 x 16.
    const point size{std::abs(facts.width * scale.x), std::abs(facts.height * scale.y)};
    // A tile without width or height would cause a division by zero below.
    if (size.x == 0 || size.y == 0)
        return;
    const rectangle view = visible_area();
    // One more column and row allow for tiles cut off at the edges. A view of 400 x 200 with tiles
    // of 2 x 2 gives 201 * 101 = 20,301, which passes; tiles of 1 x 1 give 401 * 201 = 80,601,
    // which is too many.
    const double tiles = (view.width() / size.x + 1) * (view.height() / size.y + 1);
    if (tiles > most_tiles)
        script_raise("the tiles are too small to fill the view");
    // The work is counted before the drawing, and after the limit, which keeps the number small
    // enough for the cast.
    script_count_work(static_cast<std::size_t>(tiles) * bytes_for_a_tile);
    draw_sprite_tiled(c.sprite, c.frame, {c[2], c[3]}, scale.x, scale.y, tint, alpha);
}

// The short form has no alpha argument and takes the one now set for drawing.
void tiled(const draw_call& c) { draw_tiles(c, {1, 1}, white, drawing().alpha); }
// place(4) is no point here but the pair of scales, x_scale and y_scale.
void tiled_changed(const draw_call& c) { draw_tiles(c, c.place(4), c.tint(6), c[7]); }

// clang-format off
constexpr mod_function drawing_functions[] = {
    {"DrawSelf()", "Draws the current instance with its own sprite, frame, scale, angle, colour and alpha: `with npc { DrawSelf() }`.", draw_self},
    {"DrawSprite(sprite, frame, x, y)", "Draws the frame with its origin on the point.", when_drawing<plain>},
    {"DrawSpriteExt(sprite, frame, x, y, x_scale, y_scale, angle, colour, alpha)", "The same, scaled, turned and blended.", when_drawing<changed>},
    {"DrawSpriteStretched(sprite, frame, x, y, width, height)", "Stretches the frame over the rectangle whose top-left corner is the point.", when_drawing<stretched>},
    {"DrawSpriteStretchedExt(sprite, frame, x, y, width, height, colour, alpha)", "The same, blended.", when_drawing<stretched_changed>},
    {"DrawSpritePart(sprite, frame, left, top, width, height, x, y)", "Draws a rectangle of the frame with its top-left corner on the point.", when_drawing<part>},
    {"DrawSpritePartExt(sprite, frame, left, top, width, height, x, y, x_scale, y_scale, colour, alpha)", "The same, scaled and blended.", when_drawing<part_changed>},
    {"DrawSpriteSprite(sprite, frame, left, top, width, height, x, y)", "Another name of `DrawSpritePart`.", when_drawing<part>},
    {"DrawSpriteSpriteExt(sprite, frame, left, top, width, height, x, y, x_scale, y_scale, colour, alpha)", "Another name of `DrawSpritePartExt`.", when_drawing<part_changed>},
    {"DrawSpriteGeneral(sprite, frame, left, top, width, height, x, y, x_scale, y_scale, angle, colour1, colour2, colour3, colour4, alpha)",
        "Draws a rectangle of the frame scaled and turned, with a colour for each corner, clockwise from the top left.", when_drawing<general>},
    {"DrawSpritePos(sprite, frame, x1, y1, x2, y2, x3, y3, x4, y4, alpha)", "Draws the frame onto four corners, clockwise from the top left.", when_drawing<on_corners>},
    {"DrawSpriteTiled(sprite, frame, x, y)", "Repeats the frame over the whole room, with one copy on the point.", when_drawing<tiled>},
    {"DrawSpriteTiledExt(sprite, frame, x, y, x_scale, y_scale, colour, alpha)", "The same, scaled and blended. Tiles under 2 x 2 pixels are an error.", when_drawing<tiled_changed>},
};
// clang-format on

}

extern constexpr mod_api_family drawing_api{"Drawing",
    "For the scripts of \"draw_normal_event\" and \"draw_end_event\"; anywhere else these draw nothing. While the game is "
    "minimised, those scripts don't run, and on a slow machine not in every frame. Places are pixels of the room. Every sprite of "
    "the game is known by its name, and `SpriteGet(\"name\")` gives one of your own; `s_1pixel` is white, for areas of one colour. Write a "
    "colour as `#FF8800`; `#FFF` changes nothing. Alpha runs from 0 (unseen) to 1.",
    drawing_functions};
