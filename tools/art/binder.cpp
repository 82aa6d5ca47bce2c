/*
 * Packs the frames of an album into one PNG page for each group, and writes sprites.json, which
 * records where the frames lie and what else is known of their sheets. `bind` first hands the
 * frames to their groups, then has the pages laid out and written in parallel, and builds the
 * records last. The records read the places that the packing found, so this order must stay.
 * Groups hold pointers to the album's canvases, so these must neither move nor change until `bind`
 * is done. A group that does not fit and a file that can't be written both end in an exception.
 */
#include "binder.h"

#include "core/files.h"
#include "core/json.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>
#include <numeric>
#include <stdexcept>

#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace {

constexpr int largest_page = 4096, gap = 1;

struct page_place {
    int x = 0, y = 0;
};

// The index that `add` returns counts for `pictures` and `places` alike, but `places` has no
// entries before `fill_page` has run.
struct group {
    std::vector<const canvas*> pictures;  // equal ones only once
    std::map<std::size_t, std::vector<std::size_t>> by_digest;
    std::vector<page_place> places;
    canvas page;

    std::size_t add(const canvas& picture);
    int lay_out(const std::vector<std::size_t>& order, int width);  // returns the height
    void fill_page(const std::string& name);
};

std::size_t group::add(const canvas& picture)
{
    const auto* bytes = reinterpret_cast<const char*>(picture.pixels().data());
    std::vector<std::size_t>& alike = by_digest[std::hash<std::string_view>()({bytes, picture.pixels().size() * sizeof(rgba)})];
    // The digest merely narrows the search, and the pixels decide. The width is compared too,
    // because 2 x 8 and 4 x 4 pixels of one colour have equal data.
    for (const std::size_t i : alike)
        if (pictures[i]->width() == picture.width() && pictures[i]->pixels() == picture.pixels())
            return i;
    alike.push_back(pictures.size());
    pictures.push_back(&picture);
    return alike.back();
}

// Each picture lies where the page is filled least. That is known for each stretch of its width, from the left to the right.
int group::lay_out(const std::vector<std::size_t>& order, int width)
{
    // The stretches touch each other and together cover the whole width, from the left to the
    // right. Both the search and the cut below rely on that.
    struct stretch {
        int x, width, filled;
    };
    // Each picture brings a gap on its right, and the last one may hang over the edge. So pictures
    // 4 and 5 wide fit on a page 10 wide: 5 + 6 = 11.
    std::vector<stretch> page_so_far{{0, width + gap, 0}};
    int height = 0;
    for (const std::size_t i : order) {
        const int wide = pictures[i]->width() + gap, high = pictures[i]->height() + gap;
        std::size_t best = 0;
        int top = std::numeric_limits<int>::max();
        // A picture may start where a stretch starts, and rests on the highest one below it. Of
        // equal places the leftmost wins. No picture may be wider than the page, or no place is
        // found; `fill_page` sees to that by starting at the widest.
        for (std::size_t first = 0; first < page_so_far.size() && page_so_far[first].x + wide <= width + gap; ++first) {
            int filled = 0;
            for (std::size_t next = first; next < page_so_far.size() && page_so_far[next].x < page_so_far[first].x + wide; ++next)
                filled = std::max(filled, page_so_far[next].filled);
            if (filled < top) {
                top = filled;
                best = first;
            }
        }
        const int x = page_so_far[best].x, end = x + wide;
        places[i] = {x, top};
        height = std::max(height, top + high - gap);
        // Stretches that end under the picture go, and the one that reaches beyond it loses its
        // left part. After a picture that takes 6 x 5 with its gaps, {0, 20, 0} becomes {0, 6, 5}
        // and {6, 14, 0}.
        std::size_t behind = best;
        while (behind < page_so_far.size() && page_so_far[behind].x + page_so_far[behind].width <= end)
            ++behind;
        if (behind < page_so_far.size()) {
            stretch& cut = page_so_far[behind];
            cut.width -= end - cut.x;
            cut.x = end;
        }
        page_so_far.erase(page_so_far.begin() + std::ptrdiff_t(best), page_so_far.begin() + std::ptrdiff_t(behind));
        page_so_far.insert(page_so_far.begin() + std::ptrdiff_t(best), {x, wide, top + high});
    }
    return height;
}

// The tallest picture comes first, on a page so wide that the least of it stays empty.
void group::fill_page(const std::string& name)
{
    std::vector<std::size_t> order(pictures.size());
    std::iota(order.begin(), order.end(), 0);
    // A stable sort keeps pictures of equal height in the order in which they were added, so the
    // same album gives the same page.
    std::stable_sort(
        order.begin(), order.end(), [&](std::size_t a, std::size_t b) { return pictures[a]->height() > pictures[b]->height(); });

    double area = 0;
    int widest = 1;
    for (const canvas* c : pictures) {
        area += double(c->width() + gap) * (c->height() + gap);
        widest = std::max(widest, c->width());
    }
    places.resize(pictures.size());
    const int side = int(std::sqrt(area));
    int width = 0, height = 0;
    // Tries widths around that of a square page with the same area. An area of 1000000 gives a
    // side of 1000, and so widths from 750 to 1500 in steps of 25. A `width` of 0 means that none
    // has fitted yet.
    for (int wide = std::max(widest, side * 3 / 4); wide <= std::min(largest_page, std::max(widest, side * 3 / 2));
         wide += std::max(4, side / 40))
        if (const int high = lay_out(order, wide);
            high <= largest_page && (!width || double(wide) * high < double(width) * height)) {
            width = wide;
            height = high;
        }
    if (!width)
        throw std::runtime_error("the pictures of " + name + " do not fit on one page: put some into another group");
    // `lay_out` overwrites `places` at each call, so it must run again for the best width before
    // anything is drawn.
    page = canvas(width, lay_out(order, width));
    for (std::size_t i = 0; i < pictures.size(); ++i)
        page.draw(*pictures[i], places[i].x, places[i].y);
}

value numbers(std::initializer_list<int> list)
{
    const ref<array> result = make_ref<array>();
    for (const int n : list)
        result->push(n);
    return result;
}

// Bright violet that is more than half opaque: blue leads red and red leads green, each by more
// than 20. So (120, 60, 200) counts and (60, 120, 200) does not.
bool is_lit_crystal(rgba c) { return c.a > 127 && c.b > 150 && c.b > c.r + 20 && c.r > c.g + 20; }

// What shines on the things around it. Pixels that lie farther `apart` belong to two lights.
struct shining {
    const char* name;  // in sprites.json
    bool (*is_lit)(rgba c);
    int apart;
    bool props_only = false;
};
// No frame on a page is wider or higher than `largest_page`, so all crystal pixels of a frame make
// one light. Windows and signs are known by their exact colours, and a pixel that was mixed with
// another colour afterwards may no longer count.
constexpr shining lights[] = {
    {"crystals", is_lit_crystal, largest_page, true},
    {"windows", [](rgba c) { return std::ranges::find(candle.steps, c) != candle.steps.end(); }, 22},
    {"signs", [](rgba c) { return c == neon; }, 32},
};

// Lists for each light its frame, its middle and how many pixels it has.
value lights_in(const std::vector<canvas>& frames, const shining& kind)
{
    constexpr int fewest = 6;
    struct spot {
        int x, y, lit = 0, x_sum = 0, y_sum = 0;
    };
    const ref<array> found = make_ref<array>();
    for (std::size_t frame = 0; frame < frames.size(); ++frame) {
        std::vector<spot> spots;
        for (int y = 0; y < frames[frame].height(); ++y)
            for (int x = 0; x < frames[frame].width(); ++x)
                if (kind.is_lit(frames[frame].get(x, y))) {
                    // `x` and `y` of a spot are its first pixel, not its middle. Rows are read
                    // downwards, so `y - s.y` can't be negative. With 22 `apart` and a first pixel
                    // at (10, 4), (31, 25) joins it and (32, 4) starts another light.
                    auto own = std::ranges::find_if(
                        spots, [&](const spot& s) { return std::abs(s.x - x) < kind.apart && y - s.y < kind.apart; });
                    // Inserting may move the vector's contents, so `own` has to be taken anew from
                    // `insert`.
                    if (own == spots.end())
                        own = spots.insert(own, {x, y});
                    ++own->lit;
                    own->x_sum += x;
                    own->y_sum += y;
                }
        for (const spot& s : spots)
            if (s.lit >= fewest)
                found->push(numbers({int(frame), s.x_sum / s.lit, s.y_sum / s.lit, s.lit}));
    }
    return found;
}

}

void write_png(const std::string& path, const canvas& picture)
{
    std::string bytes;
    // The encoder may hand over its output in several pieces, so they are appended.
    const auto take = [](void* to, void* data, int size) {
        static_cast<std::string*>(to)->append(static_cast<char*>(data), std::size_t(size));
    };
    // Four channels and rows of `width * 4` bytes: this needs `rgba` to be four bytes in that
    // order, without padding.
    if (!stbi_write_png_to_func(take, &bytes, picture.width(), picture.height(), 4, picture.pixels().data(), picture.width() * 4)
        || !write_file(path, bytes))
        throw std::runtime_error("can't write " + path);
}

void bind(const album& art, const std::string& folder)
{
    std::map<std::string, group> groups;
    // Finds a frame's index in its group by the frame's address; equal frames get the same index.
    std::map<const canvas*, std::size_t> where;
    for (const auto& [name, s] : art.sheets())
        for (const canvas& frame : s.frames)
            where[&frame] = groups[s.group].add(frame);

    const ref<record> group_records = make_ref<record>(), sprites = make_ref<record>();
    std::vector<std::pair<std::string, group*>> pages;
    for (auto& [name, g] : groups) {
        // A map doesn't move its elements, so these pointers stay good. Each job below has a group
        // and a file of its own.
        pages.emplace_back(name, &g);
        const ref<array> files = make_ref<array>();
        files->push(name + ".png");
        const ref<record> r = make_ref<record>();
        r->set("pages", files);
        group_records->set(name, r);
    }
    in_parallel(pages.size(), [&](std::size_t i) {
        pages[i].second->fill_page(pages[i].first);
        write_png(folder + "/" + pages[i].first + ".png", pages[i].second->page);
    });

    for (const auto& [name, s] : art.sheets()) {
        // A sheet that is the `same_as` another takes over its frames, but keeps its own size,
        // origin, mask and points. The name must be that of a sheet in the album.
        const sheet& shown = s.same_as.empty() ? s : *art.find(s.same_as);
        // This replaces the whole record of the borrowing group, so such a group can't have
        // pictures of its own as well.
        if (s.group != shown.group)  // a group that borrows another's page
            group_records->set(s.group, group_records->get(shown.group));
        const ref<array> frames = make_ref<array>();
        for (const canvas& frame : shown.frames) {
            const page_place at = groups[shown.group].places[where[&frame]];
            frames->push(numbers({at.x, at.y}));
        }
        const ref<record> r = make_ref<record>();
        r->set("group", s.group);
        // The list of pages made above has one file for each group, hence 0.
        r->set("page", 0);
        r->set("size", numbers({s.width, s.height}));
        r->set("origin", numbers({s.origin_x, s.origin_y}));
        r->set("frames", frames);
        if (const double speed = s.speed_in_game(); speed != 1)
            r->set("speed", speed);
        r->set("mask", s.precise ? "precise" : "box");
        if (s.mask)
            r->set("box", numbers({(*s.mask)[0], (*s.mask)[1], (*s.mask)[2], (*s.mask)[3]}));
        if (s.margins)
            r->set("slices", numbers({(*s.margins)[0], (*s.margins)[1], (*s.margins)[2], (*s.margins)[3]}));
        if (!s.points.empty()) {
            const ref<record> points = make_ref<record>();
            for (const auto& [what, at] : s.points)
                points->set(what, numbers({at[0], at[1]}));
            r->set("points", points);
        }
        // Lights are sought in the frames that are shown, so a borrowing sheet has them too, but
        // its own group decides whether crystals count. Kinds without a light are left out of the
        // record.
        for (const shining& kind : lights)
            if (!kind.props_only || s.group.starts_with("Dynamic_"))
                if (const value found = lights_in(shown.frames, kind); found.size() > 0)
                    r->set(kind.name, found);
        if (s.stand_in)
            r->set("stand_in", true);
        sprites->set(name, r);
    }
    const ref<record> all = make_ref<record>();
    all->set("groups", group_records);
    all->set("sprites", sprites);
    if (!write_file(folder + "/sprites.json", json_write_compact(all)))
        throw std::runtime_error("can't write " + folder + "/sprites.json");
}
