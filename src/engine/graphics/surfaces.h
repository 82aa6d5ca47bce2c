#pragma once
// Surfaces: textures to draw into. Any surface may be lost at any time, with the device: test before use and draw it again.

#include "core/geometry.h"
#include "engine/graphics/textures.h"

#include <cstdint>
#include <utility>
#include <vector>

struct page_place;

// Numbers of surfaces are never used again. 0 is none.
struct surface_id {
    std::uint32_t number = 0;
    explicit operator bool() const { return number != 0; }
    friend constexpr bool operator==(surface_id, surface_id) = default;
};

surface_id create_surface(int width, int height);  // transparent; none when a side is below 1
bool surface_exists(surface_id surface);
void free_surface(surface_id surface);
int surface_width(surface_id surface);  // 0 when it is lost
int surface_height(surface_id surface);
// The same surface when it exists, whatever its size, else a new one; -1 stands for the main surface's size.
surface_id surface_ensure(surface_id surface, int width, int height);
void clear_surface(surface_id surface, colour tint, double alpha);

void lose_surfaces();  // all but the main surface: for tests of those that own some

// Pixels are RGBA from the top left. Writing takes plain colour, such as a frame of a video; reading gives premultiplied
// colour, and nothing without graphics.
void write_surface(surface_id surface, const std::uint8_t* pixels);
std::vector<std::uint8_t> read_surface(surface_id surface);

// A member that frees its surface with its owner.
class owned_surface {
public:
    owned_surface() = default;
    explicit owned_surface(surface_id id) : id_(id) {}
    owned_surface(owned_surface&& other) noexcept : id_(std::exchange(other.id_, {})) {}
    owned_surface& operator=(owned_surface&& other) noexcept
    {
        std::swap(id_, other.id_);
        return *this;
    }
    ~owned_surface() { free(); }

    operator surface_id() const { return id_; }
    bool exists() const { return surface_exists(id_); }
    void free()
    {
        if (id_)
            free_surface(std::exchange(id_, {}));
    }

    // Makes sure that it exists. True when it is new, and so has to be drawn.
    bool ensure(int width, int height)
    {
        if (exists())
            return false;
        id_ = surface_ensure(id_, width, height);
        return true;
    }

private:
    surface_id id_;
};

// Draws go into the surface while this lives; targets nest. Coordinates are the surface's pixels, and depth is off. Into a
// lost surface nothing is drawn.
//     target_scope target(shadow_surface);
class target_scope {
public:
    explicit target_scope(surface_id surface);
    ~target_scope();
    target_scope(const target_scope&) = delete;
    target_scope& operator=(const target_scope&) = delete;
};

// Gives the current target other coordinates for as long as it is the target. Code that paints a piece of the room uses this to
// draw in room coordinates.
void set_target_view(const rectangle& area);
// The same, but only a part of the target is drawn to, from `left` and `top`: an area in room pixels. Things that begin up to
// `overhang` outside it count as visible.
void set_target_part(int left, int top, const rectangle& area, double overhang);

// The room is drawn into the main surface. Its size follows the window: its height and 16/9 of it, times the resolution
// scaling.
surface_id main_surface();
void set_resolution_scaling(double scaling);
void present_main_surface(bool by_itself);  // off: a post pass puts its own result into the window
