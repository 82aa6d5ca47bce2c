/*
 * Keeps textures that can be drawn into, each with its framebuffers, under numbers that are looked
 * up on every use, so a lost surface is simply not found. Drawing is directed by canvases:
 * surface_canvas describes a surface as a target, and target_scope sets it and later restores the
 * one before from a stack. Quads are queued, so they are flushed before a framebuffer is made,
 * read or deleted. Without graphics, surfaces still have numbers and sizes but no framebuffers.
 */
#include "engine/graphics/surfaces.h"

#include "core/find.h"
#include "core/log.h"
#include "engine/graphics/graphics.h"
#include "engine/system/window.h"

#include <unordered_map>

namespace {

// The framebuffer names stay 0 without graphics. Both framebuffers draw into the same texture, and
// only with_depth has a depth buffer attached.
struct drawn_surface {
    int width = 0, height = 0;
    page_place place;  // all of its texture
    GLuint framebuffer = 0;
    GLuint with_depth = 0, depth = 0;  // of the main surface only
};

struct surface_state {
    std::unordered_map<std::uint32_t, drawn_surface> surfaces;
    // Only ever counts up, so the number of a freed surface can't come to mean a newer one.
    std::uint32_t last_number = 0;
    struct outer {
        canvas where;
        bool depth_test, depth_write;
    };
    std::vector<outer> outer_targets;
};

// Never destroyed: statics elsewhere may hold surfaces until after the end of main.
surface_state& surface_register()
{
    static auto& s = *new surface_state;
    return s;
}

// Null for a lost surface. The pointer holds until that surface is erased, even if others are
// added.
drawn_surface* find(surface_id surface) { return find_in(surface_register().surfaces, surface.number); }

// Leaves the new framebuffer bound, which add_depth relies on. A refusal by the driver is logged,
// but the name is returned all the same.
GLuint create_framebuffer(const drawn_surface& s)
{
    GLuint name = 0;
    const GLuint texture = texture_name(s.place.page);
    glGenFramebuffers(1, &name);
    glBindFramebuffer(GL_FRAMEBUFFER, name);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        trace("The graphics driver refuses a surface of ", s.width, " x ", s.height);
    return name;
}

void add_depth(drawn_surface& s)
{
    s.with_depth = create_framebuffer(s);
    glGenRenderbuffers(1, &s.depth);
    glBindRenderbuffer(GL_RENDERBUFFER, s.depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, s.width, s.height);
    // Attaches to the framebuffer that is bound, which is the one create_framebuffer has just
    // made.
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, s.depth);
}

int largest_side()
{
    // Stands in for the driver's limit when there are no graphics to ask.
    GLint side = 16384;
    if (graphics_ready())
        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &side);
    return side;
}

// Gives no surface for a side below 1 or above the limit. The number and size are stored before
// graphics are needed, so code that only asks for sizes works without them.
surface_id create(int width, int height, bool with_depth)
{
    if (width < 1 || height < 1)
        return {};
    if (std::max(width, height) > largest_side()) {
        trace("No surface can be as large as ", width, " x ", height);
        return {};
    }
    auto& s = surface_register();
    const surface_id id{++s.last_number};
    drawn_surface& made = s.surfaces[id.number];
    made.width = width;
    made.height = height;
    made.place = {create_target_texture(width, height), {0, 0, 1, 1}, 1.0 / width, 1.0 / height};
    if (!graphics_ready())
        return id;
    flush_quads();  // the queued quads belong to the framebuffer that is bound now
    made.framebuffer = create_framebuffer(made);
    if (with_depth)
        add_depth(made);
    // Clearing needs the new surface as the target. The canvas from before is put back, so making
    // a surface in the middle of drawing doesn't redirect what follows.
    const canvas before = current_canvas();
    set_canvas(surface_canvas(id));
    clear_canvas(0, 0);
    set_canvas(before);
    return id;
}

}

surface_id create_surface(int width, int height) { return create(width, height, false); }
surface_id create_main_surface(int width, int height) { return create(width, height, true); }

bool surface_exists(surface_id surface) { return find(surface) != nullptr; }

void free_surface(surface_id surface)
{
    const drawn_surface* s = find(surface);
    if (!s)
        return;
    // Queued quads may still draw into this surface or from its texture, so they go out while both
    // exist.
    flush_quads();
    // The canvases of the room and the GUI draw into a surface without naming it.
    const bool is_target =
        current_canvas().surface == surface || (s->framebuffer && current_canvas().framebuffer == s->framebuffer);
    if (graphics_ready()) {
        // OpenGL ignores the name 0, so surfaces without a depth buffer need no test here.
        glDeleteFramebuffers(1, &s->framebuffer);
        glDeleteFramebuffers(1, &s->with_depth);
        glDeleteRenderbuffers(1, &s->depth);
    }
    free_texture(s->place.page);
    // This ends s, so whether the surface is the current target had to be found out before.
    surface_register().surfaces.erase(surface.number);
    if (is_target)
        set_canvas(surface_canvas({}));
}

// The count of numbers isn't reset, so ids kept from before stay unknown and don't match later
// surfaces.
void forget_surfaces()
{
    for (const auto& [number, surface] : surface_register().surfaces)
        free_texture(surface.place.page);
    surface_register().surfaces.clear();
}

void lose_surfaces()
{
    const surface_id main = main_surface();
    // The numbers are collected first because free_surface erases from the map that the loop goes
    // through.
    std::vector<std::uint32_t> numbers;
    for (const auto& [number, surface] : surface_register().surfaces)
        if (number != main.number)
            numbers.push_back(number);
    for (const std::uint32_t number : numbers)
        free_surface({number});
}

int surface_width(surface_id surface)
{
    const drawn_surface* s = find(surface);
    return s ? s->width : 0;
}

int surface_height(surface_id surface)
{
    const drawn_surface* s = find(surface);
    return s ? s->height : 0;
}

surface_id surface_ensure(surface_id surface, int width, int height)
{
    if (surface_exists(surface))
        return surface;
    // If the main surface is lost, -1 turns into 0 and the result is none.
    return create_surface(
        width == -1 ? surface_width(main_surface()) : width, height == -1 ? surface_height(main_surface()) : height);
}

void clear_surface(surface_id surface, colour tint, double alpha)
{
    const target_scope target(surface);
    clear_target(tint, alpha);
}

const page_place& find_surface_place(surface_id surface)
{
    static const page_place none;
    const drawn_surface* s = find(surface);
    return s ? s->place : none;
}

void write_surface(surface_id surface, const std::uint8_t* pixels)
{
    const drawn_surface* s = find(surface);
    if (!s || !graphics_ready())
        return;
    // Takes width x height x 4 bytes from the caller. Premultiplying works in place, so it is done
    // on a copy.
    std::vector<std::uint8_t> ready(pixels, pixels + std::size_t(s->width) * s->height * 4);
    premultiply(ready.data(), ready.size() / 4);
    write_texture(s->place.page, 0, 0, s->width, s->height, ready.data());
}

std::vector<std::uint8_t> read_surface(surface_id surface)
{
    const drawn_surface* s = find(surface);
    if (!s || !graphics_ready())
        return {};
    // Brings what was drawn so far into the pixels. Afterwards the read binding goes back to the
    // current canvas.
    flush_quads();
    std::vector<std::uint8_t> pixels(std::size_t(s->width) * s->height * 4);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, s->framebuffer);
    glReadPixels(0, 0, s->width, s->height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, current_canvas().framebuffer);
    return pixels;
}

canvas surface_canvas(surface_id surface)
{
    const drawn_surface* s = find(surface);
    // A lost surface gives a canvas of 1 x 1, so its sides aren't zero, and the last field marks
    // it as one that isn't there.
    if (!s)
        return {0, 0, 0, 0, 1, 1, {0, 0, 1, 1}, {}, true};
    return {
        s->framebuffer, s->with_depth, 0, 0, s->width, s->height, {0, 0, double(s->width), double(s->height)}, surface, false};
}

// Saves the target and both depth settings before changing them. Scopes must end in the reverse
// order of their beginning, as local variables do, since the destructor takes the last entry.
target_scope::target_scope(surface_id surface)
{
    draw_state& now = drawing();
    surface_register().outer_targets.push_back({current_canvas(), now.depth_test, now.depth_write});
    set_canvas(surface_canvas(surface));
    now.depth_test = now.depth_write = false;
}

target_scope::~target_scope()
{
    // A copy, since the entry is removed before it is used.
    const auto outer = surface_register().outer_targets.back();
    surface_register().outer_targets.pop_back();
    // The outer surface may have been freed meanwhile.
    set_canvas(outer.where.surface && !surface_exists(outer.where.surface) ? surface_canvas({}) : outer.where);
    drawing().depth_test = outer.depth_test;
    drawing().depth_write = outer.depth_write;
}

// Changes only the coordinates, not the pixels that are drawn to. Sides are kept above zero, so an
// area without width can still be divided by.
void set_target_view(const rectangle& area)
{
    canvas now = current_canvas();
    now.view = {area.left, area.top, area.left + std::max(area.width(), 1e-6), area.top + std::max(area.height(), 1e-6)};
    set_canvas(now);
}

// The part is as many pixels large as the area has units, with fractions cut off: an area from 40
// to 140 covers 100 pixels from left on, one for each unit.
void set_target_part(int left, int top, const rectangle& area, double overhang)
{
    canvas now = current_canvas();
    now.left = left;
    now.top = top;
    now.width = int(area.width());
    now.height = int(area.height());
    now.view = area;
    now.overhang = overhang;
    set_canvas(now);
}
