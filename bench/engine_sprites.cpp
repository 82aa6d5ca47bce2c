// 10,000 sprites of a room: what the processor does for them, and the whole picture beside SDL's own renderer.

#include "core/files.h"
#include "core/random.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/images.h"
#include "engine/graphics/presentation.h"
#include "engine/system/window.h"
#include "engine/world/depth_order.h"
#include "measure.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <ctime>
#include <filesystem>

namespace {

// Draws the same 10,000 disks with the engine and with SDL's renderer. The engine's calls are
// timed alone first, by processor time and with nothing rasterised; then whole pictures of both
// are set against each other. Both sides sort through deepest_first, so the sorting is in either
// time. The page of disks is made once in memory and reaches the engine by way of files, the peer
// as a texture.
constexpr int sprite_total = 10'000, size = 16, columns = 16, width = 480, height = 270;

struct thing {
    double depth, x, y;
    int frame;
};
struct drawn_thing {
    std::uint64_t order;
    const thing* what;
};

// Places are whole pixels, and the size is taken off the range so that each disk lies fully within
// the picture.
std::vector<thing> scatter()
{
    random_source random(1);
    std::vector<thing> things(sprite_total);
    for (thing& t : things)
        t = {random.real(-270, 0), std::floor(random.real(width - size)), std::floor(random.real(height - size)),
            int(random.whole(0, columns * columns - 1))};
    return things;
}

// As the frame does it with the instances of a room.
const std::vector<drawn_thing>& deepest_first(const std::vector<thing>& things)
{
    // Kept between calls, so that after the first picture the lists need not grow again. The
    // result is valid until the next call, and it points into things, which has to outlive it.
    static std::vector<drawn_thing> order, spare;
    order.clear();
    for (const thing& t : things)
        order.push_back({depth_order(t.depth, 0, std::uint64_t(&t - things.data())), &t});
    sort_by_depth(order, spare);
    return order;
}

// Disks of one colour each, with a soft rim.
image make_page()
{
    random_source random(2);
    image page = make_image(size * columns, size * columns);
    for (int frame = 0; frame < columns * columns; ++frame) {
        const auto tint = colour(random.next());
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                // Distance from the middle of the pixel to the edge of the disk, positive inside.
                // Pixel (0, 7) lies 7.52 from the centre, which leaves 0.48 and an alpha of 123;
                // the corner is beyond the edge and gets 0.
                const double rim = size / 2.0 - distance({x + 0.5, y + 0.5}, {size / 2.0, size / 2.0});
                // Frames run along the rows of the page: frame 17 is column 1, row 1, and starts
                // at pixel (16, 16). The frame list in load_page and the source rectangle of the
                // peer use the same sum and have to change with it.
                std::uint8_t* p = page.at(frame % columns * size + x, frame / columns * size + y);
                p[0] = red(tint);
                p[1] = green(tint);
                p[2] = blue(tint);
                p[3] = std::uint8_t(std::clamp(rim, 0.0, 1.0) * 255);
            }
    }
    return page;
}

sprite_id load_page(const image& page)
{
    const std::string folder = (std::filesystem::temp_directory_path() / "morvast_bench_sprites").string();
    std::filesystem::create_directories(folder);
    save_image(folder + "/page.png", page.width, page.height, page.pixels.get());
    std::string frames;
    for (int i = 0; i < columns * columns; ++i)
        frames += (i ? ",[" : "[") + std::to_string(i % columns * size) + "," + std::to_string(i / columns * size) + "]";
    write_file(folder + "/sprites.json",
        R"({"groups":{"g":{"pages":["page.png"]}},"sprites":{"s_disk":{"group":"g","page":0,"size":[16,16],
        "origin":[0,0],"frames":[)"
            + frames + "]}}}");
    load_sprites(folder + "/sprites.json");
    // The page has to be fetched before the folder is deleted below.
    prefetch_sprite("s_disk");
    std::filesystem::remove_all(folder);
    return "s_disk";
}

// Counts only the time that this thread is running, so waiting and the work of other threads stay
// out.
double processor_milliseconds()
{
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return now.tv_sec * 1e3 + now.tv_nsec * 1e-6;
}

struct peer_renderer {
    explicit peer_renderer(const image& page)
    {
        window = SDL_CreateWindow("peer", 0, 0, width, height, SDL_WINDOW_OPENGL);
        renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
        // On a little-endian machine this format lies in memory as red, green, blue, alpha, the
        // order in which make_page writes its bytes.
        texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, page.width, page.height);
        SDL_UpdateTexture(texture, nullptr, page.pixels.get(), page.width * 4);
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    }

    void draw(const std::vector<thing>& things) const
    {
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        for (const auto& [order, t] : deepest_first(things)) {
            const SDL_Rect from{t->frame % columns * size, t->frame / columns * size, size, size};
            const SDL_FRect to{float(t->x), float(t->y), size, size};
            SDL_RenderCopyF(renderer, texture, &from, &to);
        }
        std::uint32_t pixel;  // waits for the picture
        const SDL_Rect corner{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
    }

    SDL_Window* window;
    SDL_Renderer* renderer;
    SDL_Texture* texture;
};

void draw_things(sprite_id sprite, const std::vector<thing>& things)
{
    for (const auto& [order, t] : deepest_first(things)) {
        // The depth is part of the drawing state and not an argument, so it is set before each
        // sprite.
        drawing().depth = t->depth;
        draw_sprite(sprite, t->frame, {t->x, t->y}, 1, 1);
    }
}

}

int main()
{
    begin_benchmark();
    open_window({.width = width, .height = height, .mode = display_mode::headless});
    const image page = make_page();
    const sprite_id sprite = load_page(page);
    const std::vector<thing> things = scatter();

    const auto submit = [&] {
        begin_room_drawing({0, 0, width, height});
        draw_things(sprite, things);
        begin_window_drawing();
    };
    begin_picture();
    present_main_surface(false);
    // OpenGL still takes all the calls but drops the shapes before any pixel is filled, which
    // leaves the cost of issuing them.
    glEnable(GL_RASTERIZER_DISCARD);
    double least = 1e9;
    for (int i = 0; i < 200; ++i) {
        const double start = processor_milliseconds();
        submit();
        // Disturbances can only add time, so the least of 200 runs comes closest to the work
        // itself.
        least = std::min(least, processor_milliseconds() - start);
    }
    glDisable(GL_RASTERIZER_DISCARD);
    print_figure("engine.sprites", least, "ms of processor time");

    present_main_surface(true);
    // Taken before the peer exists, because creating its renderer may make another context
    // current.
    SDL_GLContext context = SDL_GL_GetCurrentContext();
    const auto ours = [&] {
        // The peer draws in between with a context of its own, so the engine's has to be made
        // current again for each picture.
        SDL_GL_MakeCurrent(window_handle(), context);
        begin_picture();
        submit();
        end_picture();
        // Waits until the picture is really done, as the peer does by reading a pixel back.
        glFinish();
    };
    const peer_renderer peer(page);
    print_ratio(
        "engine.sprites", ours, [&] { peer.draw(things); }, 21);
}
