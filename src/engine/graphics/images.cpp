/*
 * Reads and writes pictures through the stb libraries, which work here on memory only. File
 * contents go through read_file() and write_file(), and image_size() opens its own stream for a
 * first look at the header. Failed loads and saves leave a log line and come back as an empty
 * image or false.
 */
#include "engine/graphics/images.h"

#include "core/files.h"
#include "core/log.h"

#include <cstdlib>
#include <fstream>

#define STB_IMAGE_IMPLEMENTATION
#define STBI_NO_STDIO
#define STBI_FAILURE_USERMSG
// Pictures that claim to be wider or higher than this are refused by the decoder.
#define STBI_MAX_DIMENSIONS 16384
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>

namespace {

const stbi_uc* bytes_of(const std::string& content) { return reinterpret_cast<const stbi_uc*>(content.data()); }

}

// Fits both sources of pixels: calloc() in make_image() and stb's default malloc(). A different
// allocator for either needs a different release.
void image::release::operator()(std::uint8_t* pixels) const { std::free(pixels); }

image make_image(int width, int height)
{
    image made;
    made.width = width;
    made.height = height;
    made.pixels.reset(static_cast<std::uint8_t*>(std::calloc(std::size_t(width) * height, 4)));
    return made;
}

image load_image(const std::string& file)
{
    const auto content = read_file(file);
    if (!content) {
        trace("Picture missing: ", file);
        return {};
    }
    image loaded;
    int channels = 0;
    // The 4 has every format converted to RGBA, while `channels` receives the file's own count.
    loaded.pixels.reset(
        stbi_load_from_memory(bytes_of(*content), int(content->size()), &loaded.width, &loaded.height, &channels, 4));
    if (!loaded)
        trace("Picture damaged: ", file, ": ", stbi_failure_reason());
    return loaded;
}

std::optional<std::pair<int, int>> image_size(const std::string& file)
{
    // gcount() tells how many of these bytes are real. For a missing file it is 0, and the second
    // attempt then fails as well, which gives nullopt.
    std::string start(4096, '\0');
    std::ifstream stream(file, std::ios::binary);
    stream.read(start.data(), std::streamsize(start.size()));
    int width = 0, height = 0, channels = 0;
    if (stbi_info_from_memory(bytes_of(start), int(stream.gcount()), &width, &height, &channels))
        return std::pair(width, height);

    const std::string whole = read_file(file).value_or("");  // a photo may begin with pages of notes from its camera
    if (!stbi_info_from_memory(bytes_of(whole), int(whole.size()), &width, &height, &channels))
        return std::nullopt;
    return std::pair(width, height);
}

bool save_image(const std::string& file, int width, int height, const std::uint8_t* pixels)
{
    std::string content;
    // The encoder may deliver its output in several pieces, so each is added to the end.
    const auto append = [](void* into, void* data, int size) {
        static_cast<std::string*>(into)->append(static_cast<const char*>(data), std::size_t(size));
    };
    if (stbi_write_png_to_func(append, &content, width, height, 4, pixels, width * 4) && write_file(file, content))
        return true;
    trace("Picture not saved: ", file);
    return false;
}
