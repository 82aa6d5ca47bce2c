#pragma once
// Inside the drawing half of the engine only: the OpenGL device, the canvas that draws go to, and the queue in front of
// both. The first row of a texture or framebuffer is the top one; only the last copy into the window flips the image.

#include "core/geometry.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/images.h"
#include "engine/graphics/surfaces.h"
#include "engine/graphics/textures.h"

#include <epoxy/gl.h>

#include <functional>

// False without a window and when draw calls are only recorded. Names on the device count only for the device they were made
// on: its number changes when a lost one is rebuilt.
bool graphics_ready();
unsigned graphics_device();

// Where draws go.
struct canvas {
    GLuint framebuffer = 0;
    GLuint with_depth = 0;                         // the same with a depth buffer: bound once something writes depth
    int left = 0, top = 0, width = 0, height = 0;  // the part of it that is drawn to, in its pixels
    rectangle view;                                // the coordinates that lie over that part
    surface_id surface;                            // none for the room, the window and the GUI
    bool lost = false;                             // takes draws and shows nothing
    bool room = false;                             // coordinates are the room's
};
const canvas& current_canvas();
void set_canvas(const canvas& where);  // what is queued for the old one is drawn first

// Positions in the canvas's coordinates, texture coordinates, premultiplied colour.
struct quad_vertex {
    float x, y, z, u, v;
    std::uint32_t colour;
};

// Room for the four corners of one more quad, in the order of corner_points, drawn as the state says now.
// `tinted` unless all four colours are opaque white.
quad_vertex* queue_quad(texture_id page, bool tinted);
void flush_quads();
void clear_canvas(colour tint, double alpha);
void forget_depth();  // with every frame
// Copies a whole framebuffer over a part of another, smoothly; a part given from its bottom to its top turns it over.
void copy_framebuffer(GLuint from, int width, int height, GLuint to, const rectangle& part);
void forget_queue();  // with a new device

// Sets the device up for a draw that doesn't go through the queue, after everything that does.
bool prepare_direct_draw(texture_id page);

// Red in the low byte, as vertices hold it. Additive quads add with alpha 0, so they need no state of their own.
std::uint32_t vertex_colour(colour tint, double alpha);

// The device's name of a texture, read or written again when it was lost. 0 when its image can't be read.
GLuint texture_name(texture_id texture);
// A texture that is read when it is first drawn. `read` gives plain colour, or an empty image when it fails.
texture_id create_lazy_texture(std::function<image()> read, sampling how);
bool load_texture(texture_id texture);  // now; true without graphics
bool texture_loaded(texture_id texture);
// A texture that is drawn into.
texture_id create_target_texture(int width, int height);

// What draws need to know of a sprite or surface; valid until the next one comes or goes.
struct sprite_picture {
    const sprite_facts& facts;
    const page_place& place;
};
sprite_picture find_picture(sprite_id sprite, double frame);
const page_place& find_surface_place(surface_id surface);

// Shaders by number, 0 for none. The queue itself chooses these two in its place.
constexpr int depth_writing_shader = 1, untinted_shader = 2;
void bind_shader(int number, bool replaces);  // with its uniforms and the canvas's view; see blending::off
double shader_contour();                      // texels that the current shader draws around a sprite
void set_frame_part(const rectangle& part);   // for shaders that must not look beyond the frame

void forget_surfaces();                                 // the device has lost them
surface_id create_main_surface(int width, int height);  // with a depth buffer
canvas surface_canvas(surface_id surface);              // the whole surface, in its pixels
