#pragma once
// Drawing into the current target: the room, the window, the GUI or a surface. What is drawn is queued and reaches the
// device in batches, in the order of the calls.

#include "core/geometry.h"
#include "engine/graphics/sprites.h"
#include "engine/graphics/surfaces.h"
#include "engine/text/fonts.h"

#include <array>
#include <string_view>

constexpr colour white = 0xffffff;
constexpr colour black = 0;

enum class blending : std::uint8_t {
    normal,
    additive,  // adds the colour, keeps the target's alpha
    subtract,  // takes colour and alpha away where the source is opaque: holes in darkness and fog
    filter,    // the same for each colour apart: a red source takes only red away
    brighten,  // light on what is there: each of its colours grows by the source's share, black stays black
    off,       // the source replaces what was there, also where it is transparent
};
enum class horizontal : std::uint8_t { left, centre, right };
enum class vertical : std::uint8_t { top, middle, bottom };

// How the next draw is done. Lasts until changed; every frame starts with these values.
struct draw_state {
    ::colour colour = white;                // of shapes and text
    double alpha = 1;                       // of shapes, text and sprites drawn without an alpha of their own
    double share_seen = 1;                  // everything is drawn with this share of its opacity
    font_id font;                           // the game's own face until another is set
    horizontal align_x = horizontal::left;  // which part of a text lies on its point
    vertical align_y = vertical::top;
    ::blending blending = ::blending::normal;
    double depth = 0;          // of the instance that draws; smaller is nearer
    bool depth_test = false;   // on for the room, off in surfaces and the GUI
    bool depth_write = false;  // only batched scenery writes
    int shader = 0;            // see shader_scope
};
inline draw_state& drawing()
{
    static constinit draw_state state;
    return state;
}

// Puts the drawing state back at its end, so changes to it last as long as the scope:
//     draw_scope scope;
//     drawing().blending = blending::subtract;
class draw_scope {
public:
    draw_scope() : before_(drawing()) {}
    ~draw_scope() { drawing() = before_; }
    draw_scope(const draw_scope&) = delete;
    draw_scope& operator=(const draw_scope&) = delete;

private:
    draw_state before_;
};

// The size of the screen in GUI units, 1920 x 1080 at the start of every GUI handler. The HUD uses 480 x 270:
//     gui_scope hud(480, 270);
point gui_size();
void set_gui_size(double width, double height);
class gui_scope {
public:
    gui_scope(double width, double height) : before_(gui_size()) { set_gui_size(width, height); }
    ~gui_scope() { set_gui_size(before_.x, before_.y); }
    gui_scope(const gui_scope&) = delete;
    gui_scope& operator=(const gui_scope&) = delete;

private:
    point before_;
};

// The part of the current target's coordinates that can be seen: callers may leave out what lies outside.
rectangle visible_area();

// Sprites. The origin lies on the point; a negative scale mirrors. Without tint and alpha: white, and the state's alpha.
void draw_sprite(sprite_id sprite, double frame, point at);
void draw_sprite(sprite_id sprite, double frame, point at, double x_scale, double y_scale, double angle = 0, colour tint = white,
    double alpha = 1);

// Stretched over a rectangle, its top-left corner on the point, the origin ignored. Nine-slice sprites keep their borders.
void draw_sprite_stretched(sprite_id sprite, double frame, double x, double y, double width, double height);
void draw_sprite_stretched(
    sprite_id sprite, double frame, double x, double y, double width, double height, colour tint, double alpha = 1);

// A part of the sprite, clipped to the frame; its top-left corner lies on the point.
void draw_sprite_part(sprite_id sprite, double frame, double left, double top, double width, double height, point at);
void draw_sprite_part(sprite_id sprite, double frame, double left, double top, double width, double height, point at,
    double x_scale, double y_scale, colour tint = white, double alpha = 1);

using corner_colours = std::array<colour, 4>;  // clockwise from the top left
void draw_sprite_general(sprite_id sprite, double frame, double left, double top, double width, double height, point at,
    double x_scale, double y_scale, double angle, const corner_colours& tints, double alpha = 1);

using corner_points = std::array<point, 4>;  // top left, top right, bottom right, bottom left
void draw_sprite_corners(sprite_id sprite, double frame, const corner_points& corners, double alpha = 1, colour tint = white);

// Repeated over an area, one copy with its origin on the point. Without an area: over the whole room, screen or surface.
void draw_sprite_tiled(
    sprite_id sprite, double frame, point at, double x_scale = 1, double y_scale = 1, colour tint = white, double alpha = 1);
void draw_sprite_tiled(
    sprite_id sprite, double frame, point at, double x_scale, double y_scale, colour tint, double alpha, const rectangle& area);

// Surfaces. A lost one draws nothing; parts are clipped to the surface.
void draw_surface(surface_id surface, point at);
void draw_surface(
    surface_id surface, point at, double x_scale, double y_scale, double angle = 0, colour tint = white, double alpha = 1);
void draw_surface_stretched(surface_id surface, double x, double y, double width, double height);
void draw_surface_stretched(surface_id surface, double x, double y, double width, double height, colour tint, double alpha = 1);
void draw_surface_part(surface_id surface, double left, double top, double width, double height, point at);
void draw_surface_part(surface_id surface, double left, double top, double width, double height, point at, double x_scale,
    double y_scale, colour tint = white, double alpha = 1);

// Shapes, in the state's colour and alpha. Rectangles name two corners, both pixels included: 16 wide from x is x to x + 15.
// An outline is one unit wide and lies on the rim of the same fill.
void draw_rectangle(double x1, double y1, double x2, double y2, bool outline = false);
void draw_rectangle(double x1, double y1, double x2, double y2, const corner_colours& tints);
void draw_circle(point centre, double radius, bool outline = false);
void draw_triangle(point a, point b, point c, bool outline = false);
void draw_line(point from, point to, double width = 1);
void draw_arrow(point from, point to, double head);  // head: length of its tip
void draw_point(point at);
void clear_target(colour tint, double alpha = 1);  // the whole current target

// Draws a part of a texture (from 0 to 1) on four corners, at the state's depth and in its blending. Sprites, surfaces,
// shapes, letters and particles are made of such quads. The tint is plain colour; it is multiplied by alpha here.
void draw_quad(texture_id page, const corner_points& corners, const rectangle& part, colour tint = white, double alpha = 1);
void draw_quad(texture_id page, const corner_points& corners, const rectangle& part, const corner_colours& tints, double alpha);
