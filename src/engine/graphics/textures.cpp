/*
 * Keeps textures in one register of slots and hands out their indexes, so they can be made,
 * written and freed before there is a device. The GL texture is made when texture_name() first
 * asks for it, and again when the device number has changed since. Its pixels then come from the
 * copy in memory or from the read function, while a target gets none. Writing or freeing a texture
 * that is on the current device flushes the waiting quads first.
 */
#include "engine/graphics/graphics.h"

#include <cstring>

namespace {

struct texture {
    int width = 0, height = 0;
    sampling how = sampling::nearest;
    bool used = false, target = false, failed = false;
    std::vector<std::uint8_t> pixels;  // kept for textures that are written piece by piece
    std::function<image()> read;       // for those that come from a file
    GLuint name = 0;
    unsigned device = 0;
};

struct texture_state {
    std::vector<texture> textures;
    std::vector<int> free;
};

// Never destroyed: statics elsewhere may hold textures until after the end of main.
texture_state& texture_register()
{
    static auto& s = *new texture_state;
    if (s.textures.empty()) {
        texture& plain = s.textures.emplace_back();
        plain.width = plain.height = 1;
        plain.used = true;
        plain.pixels.assign(4, 255);
    }
    return s;
}

// Gives null for a freed slot and for an index out of range; a negative one becomes huge as
// std::size_t and fails the same test. The pointer holds only until the next add(), which may move
// the vector.
texture* find(texture_id id)
{
    auto& textures = texture_register().textures;
    return std::size_t(id.index) < textures.size() && textures[id.index].used ? &textures[id.index] : nullptr;
}

texture_id add(texture made)
{
    auto& s = texture_register();
    made.used = true;
    if (s.free.empty()) {
        s.textures.push_back(std::move(made));
        return {int(s.textures.size()) - 1};
    }
    const int index = s.free.back();
    s.free.pop_back();
    s.textures[index] = std::move(made);
    return {index};
}

void create_on_device(texture& t, const std::uint8_t* pixels)
{
    const GLint filter = t.how == sampling::linear ? GL_LINEAR : GL_NEAREST;
    glGenTextures(1, &t.name);
    glBindTexture(GL_TEXTURE_2D, t.name);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Drivers work best with blue first; Mesa's software renderer then draws upright rectangles three times faster.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, t.width, t.height, 0, GL_BGRA, GL_UNSIGNED_BYTE, nullptr);
    if (pixels)
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, t.width, t.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    t.device = graphics_device();
}

// The size of a lazy texture is 0 x 0 until this has run. A failure is remembered, so
// texture_name() then returns 0 at once and doesn't read again.
bool read_texture(texture& t)
{
    image picture = t.read();
    t.failed = !picture;
    if (t.failed)
        return false;
    t.width = picture.width;
    t.height = picture.height;
    premultiply(picture.pixels.get(), std::size_t(t.width) * t.height);
    create_on_device(t, picture.pixels.get());
    return true;
}

}

texture_id create_texture(int width, int height, sampling how)
{
    texture t;
    t.width = width;
    t.height = height;
    t.how = how;
    t.pixels.resize(std::size_t(width) * height * 4);
    return add(std::move(t));
}

texture_id create_lazy_texture(std::function<image()> read, sampling how)
{
    texture t;
    t.how = how;
    t.read = std::move(read);
    return add(std::move(t));
}

texture_id create_target_texture(int width, int height)
{
    texture t;
    t.width = width;
    t.height = height;
    t.target = true;
    return add(std::move(t));
}

void write_texture(texture_id id, int left, int top, int width, int height, const std::uint8_t* pixels)
{
    texture* t = find(id);
    if (!t || left < 0 || top < 0 || width <= 0 || height <= 0 || left + width > t->width || top + height > t->height)
        return;
    // In a texture 10 wide, a piece at left 2 and top 3 starts at byte (3 * 10 + 2) * 4 = 128. A
    // target keeps no copy, so the loop doesn't run for it.
    for (int row = 0; row < height && !t->target; ++row)
        std::memcpy(t->pixels.data() + (std::size_t(top + row) * t->width + left) * 4, pixels + std::size_t(row) * width * 4,
            std::size_t(width) * 4);
    // Elsewhere the copy is enough: texture_name() uploads all of it later.
    if (!graphics_ready() || !t->name || t->device != graphics_device())
        return;
    flush_quads();
    glBindTexture(GL_TEXTURE_2D, t->name);
    glTexSubImage2D(GL_TEXTURE_2D, 0, left, top, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

void free_texture(texture_id id)
{
    texture* t = find(id);
    // The white pixel stays. A second call while the slot is empty ends here too, or its index
    // would be in the free list twice and two textures would share it.
    if (!t || id.index == 0)
        return;
    if (t->name && graphics_ready() && t->device == graphics_device()) {
        flush_quads();
        glDeleteTextures(1, &t->name);
    }
    *t = texture();
    texture_register().free.push_back(id.index);
}

GLuint texture_name(texture_id id)
{
    texture* t = find(id);
    if (!t || t->failed)
        return 0;
    if (t->name && t->device == graphics_device())
        return t->name;
    if (t->read)
        return read_texture(*t) ? t->name : 0;
    create_on_device(*t, t->target ? nullptr : t->pixels.data());
    return t->name;
}

bool load_texture(texture_id id) { return !graphics_ready() || texture_name(id) != 0; }

bool texture_loaded(texture_id id)
{
    const texture* t = find(id);
    return t && t->name && t->device == graphics_device();
}

void premultiply(std::uint8_t* pixels, std::size_t count)
{
    // Colour 200 at alpha 128 gives (25600 * 257 + 32768) >> 16 = 100. Alpha itself stays, so a
    // second pass would darken the colours again.
    for (std::uint8_t* p = pixels; count--; p += 4)
        for (int channel = 0; channel < 3; ++channel)
            p[channel] = std::uint8_t((p[channel] * p[3] * 257 + 32768) >> 16);  // divided by 255, to the nearest
}
