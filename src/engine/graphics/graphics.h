#pragma once
// For the files that draw with OpenGL only: the device, the canvas that draws go to, and the queue in front of both. The first
// row of a texture or framebuffer is the top one; only the last copy into the window flips the image.

#include "core/geometry.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/images.h"
#include "engine/graphics/surfaces.h"
#include "engine/graphics/textures.h"

#include <epoxy/gl.h>

#include <functional>

// `graphics_ready` is false without a window and when draw calls are only recorded. OpenGL's names are valid on one device
// only, and `graphics_device` returns its number. That changes when a lost device is rebuilt.
bool graphics_ready();
unsigned graphics_device();

// The target of all draws.
struct canvas {
    GLuint framebuffer = 0;
    GLuint with_depth = 0;                         // the same with a depth buffer: bound once something writes depth
    int left = 0, top = 0, width = 0, height = 0;  // the part of it that is drawn to, in its pixels
    rectangle view;                                // the coordinates that lie over that part
    surface_id surface;                            // none for the room, the window and the GUI
    bool lost = false;                             // takes draws and shows nothing
    bool room = false;                             // coordinates are the room's
    double overhang = 0;                           // how far around the view things begin that reach into it
};
const canvas& current_canvas();
void set_canvas(const canvas& where);  // what is queued for the old one is drawn first

// Pictures often lie at half a pixel. The centres of pixels then lie exactly on a picture's edge, and rounding could
// show its neighbour on the texture page. So every quad is drawn this much further to the right and down, which
// changes nothing elsewhere.
constexpr double off_the_edge = 1.0 / 64;

// Positions in the canvas's coordinates, texture coordinates, premultiplied colour.
struct quad_vertex {
    float x, y, z, u, v;
    std::uint32_t colour;
};

// Returns room for the four corners of one more quad, in the order of corner_points. It will be drawn with the state as it is
// now. `tinted` may be false only when all four colours are opaque white.
quad_vertex* queue_quad(texture_id page, bool tinted);
void flush_quads();
void clear_canvas(colour tint, double alpha);
void forget_depth();  // at the start of every picture
// Copies a whole framebuffer over a part of another, with smooth scaling. When the part's top and bottom are
// swapped, the image is flipped.
void copy_framebuffer(GLuint from, int width, int height, GLuint to, const rectangle& part);
void forget_queue();  // with a new device

// Draws what is in the queue, then sets the device up for a draw that doesn't go through it.
bool prepare_direct_draw(texture_id page);

// Returns a premultiplied colour as vertices store it, with red in the low byte. For additive blending without a
// shader its alpha is 0: such quads can then be drawn along with normal ones.
std::uint32_t vertex_colour(colour tint, double alpha);

// Returns OpenGL's name of a texture, which is loaded first when the device doesn't hold it. 0 when its image can't be read.
GLuint texture_name(texture_id texture);
// A texture that is read when it is first drawn. `read` gives plain colour, or an empty image when it fails.
texture_id create_lazy_texture(std::function<image()> read, sampling how);
bool load_texture(texture_id texture);  // now; true without graphics
bool texture_loaded(texture_id texture);
// A texture that is drawn into.
texture_id create_target_texture(int width, int height);

// What drawing needs to know of one frame of a sprite. These references are valid until a sprite is added or removed, and the
// one that find_surface_place() returns is valid until its surface is removed.
struct sprite_picture {
    const sprite_facts& facts;
    const page_place& place;
    const rectangle* filled;  // what isn't clear, in pixels of the frame; null until the page is read
};
sprite_picture find_picture(sprite_id sprite, double frame);
const page_place& find_surface_place(surface_id surface);

// Shaders have numbers, and 0 stands for none. The queue itself replaces 0 by one of these two where it can or has to.
constexpr int depth_writing_shader = 1, untinted_shader = 2;
void bind_shader(int number, bool replaces);  // with its uniforms and the canvas's view; see blending::off
double shader_contour();                      // texels that the current shader draws around a sprite
void set_frame_part(const rectangle& part);   // for shaders that must not look beyond the frame

void forget_surfaces();                                 // the device has lost them
surface_id create_main_surface(int width, int height);  // with a depth buffer
canvas surface_canvas(surface_id surface);              // the whole surface, in its pixels
