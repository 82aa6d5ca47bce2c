/*
 * Cuts single frames out of the big pages on which the art is packed. The constructor reads from
 * sprites.json where the frames of every sprite lie, then decodes the pages that `used_sprites`
 * leads to. After that the files are no longer needed: `frame` copies its pixels out of the pages
 * in memory, and `pixels` strings such copies together.
 */
#include "pictures.h"

#include "core/files.h"
#include "core/json.h"

#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#include <stb/stb_image.h>

#include <stdexcept>

namespace {

constexpr const char* used_sprites[] = {"s_tree", "s_tree_dead", "s_pg1_idle", "s_pg1_run", "s_grass_forest"};

picture read_page(const std::string& path)
{
    picture page;
    // The 4 asks for four channels whatever the file has, which the copy below and all later
    // offsets rely on.
    std::uint8_t* pixels = stbi_load(path.c_str(), &page.width, &page.height, nullptr, 4);
    if (!pixels)
        throw std::runtime_error("cannot read " + path);
    page.rgba.assign(pixels, pixels + std::size_t(page.width) * page.height * 4);
    stbi_image_free(pixels);
    return page;
}

}

sprite_album::sprite_album(const std::string& folder)
{
    const json_result list = json_read(folder + "/sprites.json");
    const record* sprites = list.content["sprites"].as_record();
    if (!sprites)
        throw std::runtime_error("no sprites in " + folder);
    for (const record::member& member : sprites->members()) {
        const value& entry = member.content;
        // A sprite names its group and a page number; the group's list turns that number into a
        // file name.
        const value page = list.content["groups"][entry["group"].text()]["pages"].at(entry["page"].whole());
        sprite s{folder + "/" + std::string(page.text()), entry["size"].at(0).whole(), entry["size"].at(1).whole(), {}};
        const value frames = entry["frames"];
        for (std::size_t i = 0; i < frames.size(); ++i)
            s.frames.emplace_back(frames.at(i).at(0).whole(), frames.at(i).at(1).whole());
        sprites_.emplace(member.name.str(), std::move(s));
    }
    // Sprites can share a page, which is then decoded once. A listed sprite that is missing from
    // the JSON makes `at` throw.
    for (const char* used : used_sprites)
        if (const std::string& page = sprites_.at(used).page; !pages_.contains(page))
            pages_.emplace(page, read_page(page));
}

picture sprite_album::frame(const std::string& name, int index) const
{
    const sprite& s = sprites_.at(name);
    const picture& page = pages_.at(s.page);
    // The index wraps: with 4 frames, 5 gives frame 1. The sprite must have at least one.
    const auto [left, top] = s.frames[std::size_t(index) % s.frames.size()];
    picture out{s.width, s.height, {}};
    for (int y = 0; y < s.height; ++y) {
        // Rows are as long as the page, not the frame, so each row is copied by itself.
        const auto row = page.rgba.begin() + (std::size_t(top + y) * page.width + left) * 4;
        out.rgba.insert(out.rgba.end(), row, row + std::size_t(s.width) * 4);
    }
    return out;
}

// Holds no positions, so a sprite that just moves on its page leaves the result the same.
std::string sprite_album::pixels() const
{
    std::string all;
    for (const char* used : used_sprites)
        for (int i = 0; i < frames(used); ++i) {
            const picture one = frame(used, i);
            all.append(one.rgba.begin(), one.rgba.end());
        }
    return all;
}
