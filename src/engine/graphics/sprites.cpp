/*
 * Keeps a register of sprites by name and number, and works out where a frame lies on its texture
 * page, which part of it is visible and which pixels its mask holds. load_sprites empties the
 * register, then reads the groups with their pages, then the sprites, which need those pages for
 * their texture coordinates. Pixels come later: loading a page's texture fills in masks and
 * visible parts, while asking for a precise mask can read the masks alone. load_sprite adds
 * sprites from single files, and free_sprite hands their page and number back for reuse.
 */
#include "engine/graphics/sprites.h"

#include "core/find.h"
#include "core/json.h"
#include "core/log.h"
#include "core/text_map.h"
#include "engine/graphics/graphics.h"
#include "engine/graphics/sprite_speed.h"

#include <bit>
#include <tuple>

namespace {

// Sprites refer to a page by its index, so a page is never erased from the middle of the list. An
// empty file name marks a slot that load_sprite may take again, and a width of 0 marks a page that
// can't be read.
struct page {
    std::string file;
    texture_id texture;
    int width = 0, height = 0;
    bool masks_read = false;
};

struct group {
    std::string name;
    // Indices into sprite_state::pages, in the order in which the list numbers the pages of this
    // group.
    std::vector<int> pages;
};

// The group and page are indices into the register, -1 for none. When places or filled isn't
// empty, it has one entry for each entry of frames, so a number from sprite_frame fits all of
// them.
struct sprite_record {
    sprite_facts facts;
    int group = -1, page = -1;
    std::vector<std::pair<int, int>> frames;  // top-left corners on the page
    std::vector<page_place> places;           // the same as drawing needs them; empty when the page can't be read
    std::vector<rectangle> filled;            // what isn't clear of each frame; empty until the page is read
    // Set when the list gives a box. The bounds of the pixels must not replace it then.
    bool box_given = false;
    rectangle box;
    sprite_mask mask;
};

struct sprite_state {
    std::vector<page> pages;
    std::vector<group> groups;
    std::vector<sprite_record> sprites;
    text_map<int> names;
    // Numbers of freed sprites. add_sprite takes the last one first.
    std::vector<int> free;
    unsigned revision = 0;
};

sprite_state& sprite_register()
{
    static sprite_state s;
    return s;
}

// A negative index becomes a huge one as std::size_t, so one comparison catches both no_sprite and
// numbers past the end. Both get an empty record with no name, no page and one frame.
const sprite_record& record_of(sprite_id sprite)
{
    static const sprite_record none;
    const auto& sprites = sprite_register().sprites;
    return std::size_t(sprite.index) < sprites.size() ? sprites[sprite.index] : none;
}

rectangle whole_frame(const sprite_facts& facts) { return {0, 0, double(facts.width), double(facts.height)}; }

// Sets the bits inside the box, with right and bottom exclusive. Fractions are cut off: a box from
// 2.5 to 5.9 fills columns 2, 3 and 4. The box must lie within the frame, which read_sprite
// ensures by clamping, or the writes would leave the row.
sprite_mask filled_mask(const sprite_facts& facts, const rectangle& box)
{
    sprite_mask mask{facts.width, facts.height, {}};
    mask.bits.resize(std::size_t(mask.words_per_row()) * mask.height);
    for (int y = int(box.top); y < int(box.bottom); ++y)
        for (int x = int(box.left); x < int(box.right); ++x)
            mask.bits[std::size_t(y) * mask.words_per_row() + x / 64] |= std::uint64_t(1) << (x % 64);
    return mask;
}

// Finds the smallest box around the set bits, with right and bottom one past the last pixel. Whole
// words are tested at once: if the lowest bit set in word 1 is bit 3, the left edge is 64 + 3 =
// 67. A mask without any bit gives an empty rectangle.
rectangle bounds_of(const sprite_mask& mask)
{
    int left = mask.width, top = mask.height, right = 0, bottom = 0;
    for (int y = 0; y < mask.height; ++y)
        for (int word = 0; word < mask.words_per_row(); ++word)
            if (const auto bits = mask.bits[std::size_t(y) * mask.words_per_row() + word]) {
                left = std::min(left, word * 64 + std::countr_zero(bits));
                right = std::max(right, word * 64 + 64 - std::countl_zero(bits));
                top = std::min(top, y);
                bottom = y + 1;
            }
    return right ? rectangle{double(left), double(top), double(right), double(bottom)} : rectangle{};
}

// Frame corners come from the list and need not fit the real picture, so this is checked before
// pixels are read through a pointer.
bool lies_on(const image& page, int left, int top, const sprite_facts& frame)
{
    return left >= 0 && top >= 0 && left + frame.width <= page.width && top + frame.height <= page.height;
}

// Joins the frames into one mask: a pixel is set when its alpha isn't 0 in at least one frame.
// Frames that don't fit on the picture add nothing.
void read_mask(sprite_record& sprite, const image& picture)
{
    const int width = sprite.facts.width, height = sprite.facts.height;
    sprite.mask = {width, height, {}};
    sprite.mask.bits.resize(std::size_t(sprite.mask.words_per_row()) * height);
    for (const auto& [left, top] : sprite.frames) {
        if (!lies_on(picture, left, top, sprite.facts))
            continue;
        for (int y = 0; y < height; ++y) {
            const std::uint8_t* pixel = picture.at(left, top + y);
            std::uint64_t* row = &sprite.mask.bits[std::size_t(y) * sprite.mask.words_per_row()];
            // Pixel 70 of a row goes to bit 6 of word 1. The comparison gives 0 or 1, so a clear
            // pixel leaves what earlier frames have set.
            for (int x = 0; x < width; ++x, pixel += 4)
                row[x / 64] |= std::uint64_t(pixel[3] != 0) << (x % 64);
        }
    }
    if (!sprite.box_given)
        sprite.box = bounds_of(sprite.mask);
}

// Returns the frame without the clear rows and columns around its picture.
rectangle filled_part(const image& picture, int left, int top, int width, int height)
{
    const auto is_clear = [&](int x, int y, int columns, int rows) {
        for (int row = y; row < y + rows; ++row)
            for (int column = x; column < x + columns; ++column)
                if (picture.at(left + column, top + row)[3])
                    return false;
        return true;
    };
    // Rows go first, over the full width, and columns are then tested only between the rows that
    // remain. If the visible pixels span columns 3 to 5 and rows 2 to 9, the result is 3, 2, 6,
    // 10. In a clear frame the edges meet and the part has no size.
    int x = 0, y = 0, right = width, bottom = height;
    while (y < bottom && is_clear(0, y, width, 1))
        ++y;
    while (bottom > y && is_clear(0, bottom - 1, width, 1))
        --bottom;
    while (x < right && is_clear(x, y, 1, bottom - y))
        ++x;
    while (right > x && is_clear(right - 1, y, 1, bottom - y))
        --right;
    return {double(x), double(y), double(right), double(bottom)};
}

// Goes through the whole register, since a page doesn't know its sprites. A frame that doesn't fit
// on the picture counts as wholly filled, which keeps the entries in step with the frame numbers.
void find_filled_parts(int number, const image& picture)
{
    for (sprite_record& sprite : sprite_register().sprites) {
        if (sprite.page != number)
            continue;
        const sprite_facts& facts = sprite.facts;
        sprite.filled.clear();
        for (const auto& [left, top] : sprite.frames)
            sprite.filled.push_back(lies_on(picture, left, top, facts)
                    ? filled_part(picture, left, top, facts.width, facts.height)
                    : whole_frame(facts));
    }
}

// Reads the masks of all precise sprites of a page at once, since its pixels are not kept. Without a
// picture, masks fill their box.
void read_masks(int number, const image& picture)
{
    auto& s = sprite_register();
    // Both the texture's loader and sprite_pixels come here. The flag is set before the work, so
    // whichever is second returns at once, and a picture that couldn't be read isn't tried again
    // for masks.
    if (std::exchange(s.pages[number].masks_read, true))
        return;
    for (sprite_record& sprite : s.sprites) {
        if (sprite.page != number || !sprite.facts.precise)
            continue;
        if (picture)
            read_mask(sprite, picture);
        else
            sprite.mask = filled_mask(sprite.facts, sprite.box);
    }
}

// Only the size is read here, and a lazy texture is made that loads the pixels when they are
// needed. A page that can't be read still gets its number, so the page numbers within its group
// don't shift.
int add_page(const std::string& file)
{
    auto& s = sprite_register();
    const int number = int(s.pages.size());
    page& made = s.pages.emplace_back();
    made.file = file;
    if (const auto size = image_size(file))
        std::tie(made.width, made.height) = *size;
    else
        trace("Texture page missing or damaged: ", file);
    made.texture = create_lazy_texture(
        [number, file] {
            image picture = load_image(file);
            read_masks(number, picture);
            find_filled_parts(number, picture);
            return picture;
        },
        sampling::nearest);
    return number;
}

// The revision is carried over and raised. If it began at 0 again, it could come to equal a number
// that somebody stored before, and outdated results would pass as current.
void forget_all()
{
    auto& s = sprite_register();
    for (const page& p : s.pages)
        free_texture(p.texture);
    const unsigned revision = s.revision + 1;
    s = {};
    s.revision = revision;
}

void read_groups(const value& groups, const std::string& folder)
{
    const record* members = groups.as_record();
    if (!members)
        return;
    for (const auto& [name, content] : members->members()) {
        group made{name.str(), {}};
        const value pages = content["pages"];
        for (std::size_t i = 0; i < pages.size(); ++i)
            made.pages.push_back(add_page(folder + std::string(pages.at(i).text())));
        sprite_register().groups.push_back(std::move(made));
    }
}

// A row holds the frame, x, y and the number of pixels: 2, 10.5, 7, 12 is a spot of 12 pixels
// around (10.5, 7) in frame 2.
std::vector<lit_spot> lit_spots(const value& rows)
{
    std::vector<lit_spot> spots;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const value row = rows.at(i);
        spots.push_back({row.at(0).whole(), {row.at(1).number(), row.at(2).number()}, row.at(3).whole()});
    }
    return spots;
}

// Makes a record from a row of the list without adding it. The groups must have been read before,
// since the sprite's page is looked up in them.
sprite_record read_sprite(std::string_view name, const value& row)
{
    sprite_record sprite;
    sprite_facts& facts = sprite.facts;
    facts.name = name;
    facts.width = std::clamp(row["size"].at(0).whole(), 0, 16384);
    facts.height = std::clamp(row["size"].at(1).whole(), 0, 16384);
    facts.origin = {row["origin"].at(0).number(), row["origin"].at(1).number()};
    facts.speed = row["speed"].number(1);
    facts.precise = row["mask"].text() == "precise";

    const value frames = row["frames"];
    for (std::size_t i = 0; i < frames.size(); ++i)
        sprite.frames.emplace_back(frames.at(i).at(0).whole(), frames.at(i).at(1).whole());
    // At least 1 even without any listed frame, because sprite_frame divides by it.
    facts.frames = std::max(1, int(sprite.frames.size()));

    if (const value slices = row["slices"]; slices.size() == 4) {
        facts.nine_slice = true;
        facts.slice_left = slices.at(0).whole();
        facts.slice_top = slices.at(1).whole();
        facts.slice_right = slices.at(2).whole();
        facts.slice_bottom = slices.at(3).whole();
    }

    facts.crystals = lit_spots(row["crystals"]);
    facts.windows = lit_spots(row["windows"]);
    facts.signs = lit_spots(row["signs"]);

    const rectangle whole = whole_frame(facts);
    const value box = row["box"];
    sprite.box_given = box.size() == 4;
    // Clamping to the frame keeps filled_mask within its rows. In a frame of 32 x 48, a box of -4,
    // 0, 40, 48 becomes 0, 0, 32, 48.
    sprite.box = !sprite.box_given
        ? whole
        : rectangle{std::clamp(box.at(0).number(), 0.0, whole.right), std::clamp(box.at(1).number(), 0.0, whole.bottom),
            std::clamp(box.at(2).number(), 0.0, whole.right), std::clamp(box.at(3).number(), 0.0, whole.bottom)};

    const auto& groups = sprite_register().groups;
    const auto found = std::find_if(groups.begin(), groups.end(), [&](const group& g) { return g.name == row["group"].text(); });
    // The list counts pages within the group, while the record keeps the number among all pages.
    // With an unknown group or a page out of range both stay -1, and the sprite exists but has no
    // place to draw from.
    const int page = row["page"].whole();
    if (found != groups.end() && page >= 0 && page < int(found->pages.size())) {
        sprite.group = int(found - groups.begin());
        sprite.page = found->pages[page];
    }
    return sprite;
}

// Turns pixel corners into texture coordinates: on a page 1024 wide, a frame 64 wide at 256 runs
// from 0.25 to 0.3125. A page of no size is left out, as it would mean dividing by zero, and
// find_picture then gives an empty place.
void find_places(sprite_record& sprite)
{
    const page& p = sprite_register().pages[sprite.page];
    if (!p.width || !p.height)
        return;
    const double x = 1.0 / p.width, y = 1.0 / p.height;
    for (const auto& [left, top] : sprite.frames)
        sprite.places.push_back(
            {p.texture, {left * x, top * y, (left + sprite.facts.width) * x, (top + sprite.facts.height) * y}, x, y});
}

// Stores the record under a freed number if there is one, else at the end, which may move all
// records and end references to them.
sprite_id add_sprite(sprite_record sprite)
{
    auto& s = sprite_register();
    if (sprite.page >= 0)
        find_places(sprite);
    ++s.revision;
    int index = int(s.sprites.size());
    if (s.free.empty()) {
        s.sprites.emplace_back();
    } else {
        index = s.free.back();
        s.free.pop_back();
    }
    // A name that is already known now leads to the new sprite, while the older one stays
    // reachable by its number. This must come before the record is moved from.
    s.names.insert_or_assign(sprite.facts.name, index);
    s.sprites[index] = std::move(sprite);
    return sprite_id(index);
}

const group* find_group(std::string_view name) { return find_in(sprite_register().groups, name, &group::name); }

// Pixels of the corner's colour become transparent.
void remove_corner_colour(image& picture)
{
    std::uint8_t corner[4];
    std::copy_n(picture.at(0, picture.height - 1), 4, corner);
    const std::size_t count = std::size_t(picture.width) * picture.height;
    for (std::uint8_t* p = picture.pixels.get(); p != picture.pixels.get() + count * 4; p += 4)
        if (std::equal(corner, corner + 4, p))
            std::fill_n(p, 4, std::uint8_t(0));
}

}

bool load_sprites(const std::string& file)
{
    // Done before reading, so a missing or damaged list leaves the register empty and not with the
    // old sprites.
    forget_all();
    const json_result list = json_read(file);
    if (!list.ok()) {
        trace("The list of sprites is missing or damaged: ", file, ": ", list.error_text());
        return false;
    }
    // Page files are named relative to the list: art/sprites.json gives the folder art/. Without a
    // slash, rfind gives npos, which plus 1 is 0, and the folder is empty.
    read_groups(list.content["groups"], file.substr(0, file.rfind('/') + 1));
    if (const record* sprites = list.content["sprites"].as_record())
        for (const auto& [name, row] : sprites->members())
            add_sprite(read_sprite(name.view(), row));
    return true;
}

sprite_id::sprite_id(std::string_view name) : index(sprite_by_name(name).index)
{
    if (index < 0 && !name.empty() && first_time("sprite " + std::string(name)))
        trace("Unknown sprite: ", name);
}

sprite_id sprite_by_name(std::string_view name)
{
    const int* found = find_in(sprite_register().names, name);
    return found ? sprite_id(*found) : no_sprite;
}

bool sprite_exists(sprite_id sprite) { return !record_of(sprite).facts.name.empty(); }
int sprite_count() { return int(sprite_register().sprites.size()); }
const sprite_facts& sprite_info(sprite_id sprite) { return record_of(sprite).facts; }

// Rounds down before wrapping: with 4 frames, 5.7 becomes 1 and -0.5 becomes -1 and then 3. For
// infinity and NaN, fmod gives NaN, which ends as frame 0.
int sprite_frame(const sprite_facts& facts, double frame)
{
    if (frame >= 0 && frame < facts.frames)
        return int(frame);
    const double wrapped = std::fmod(std::floor(frame), facts.frames);
    return std::isfinite(wrapped) ? int(wrapped < 0 ? wrapped + facts.frames : wrapped) : 0;
}

void set_sprite_origin(sprite_id sprite, double x, double y)
{
    // An unchanged origin must not raise the revision, or whatever was derived from sprites would
    // be made again for nothing.
    if (!sprite_exists(sprite) || sprite_info(sprite).origin == point{x, y})
        return;
    sprite_register().sprites[sprite.index].facts.origin = {x, y};
    ++sprite_register().revision;
}

void set_sprite_speed(sprite_id sprite, double frames_per_step)
{
    if (!sprite_exists(sprite) || sprite_info(sprite).speed == frames_per_step)
        return;
    sprite_register().sprites[sprite.index].facts.speed = frames_per_step;
    ++sprite_register().revision;
}

unsigned sprite_revision() { return sprite_register().revision; }

const rectangle& sprite_box(sprite_id sprite)
{
    const sprite_record& s = record_of(sprite);
    // Called for its effect: reading the mask also shrinks the box to the visible pixels, and s
    // refers to the record that is changed.
    if (s.facts.precise && !s.box_given)
        sprite_pixels(sprite);
    return s.box;
}

const sprite_mask& sprite_pixels(sprite_id sprite)
{
    const sprite_record& s = record_of(sprite);
    if (s.facts.precise && s.page >= 0 && !sprite_register().pages[s.page].masks_read)
        read_masks(s.page, load_image(sprite_register().pages[s.page].file));
    // Reached by sprites that aren't precise and by precise ones without a page. The mask is made
    // on the first call and kept.
    if (s.mask.bits.empty() && sprite_exists(sprite))
        sprite_register().sprites[sprite.index].mask = filled_mask(s.facts, s.box);
    return s.mask;
}

sprite_id load_sprite(const std::string& file, int frames, bool remove_background, bool smooth, point origin)
{
    image picture = load_image(file);
    if (!picture)
        return no_sprite;
    if (remove_background)
        remove_corner_colour(picture);
    // Comes after the background is removed, so that the corner's colour is compared as load_image
    // gave it and not scaled by alpha.
    premultiply(picture.pixels.get(), std::size_t(picture.width) * picture.height);

    auto& s = sprite_register();
    const auto unused = std::find_if(s.pages.begin(), s.pages.end(), [](const page& p) { return p.file.empty(); });
    const int number = int(unused - s.pages.begin());
    page& made = unused == s.pages.end() ? s.pages.emplace_back() : *unused;
    // The masks count as read because such a sprite isn't precise: its mask is the filled box.
    made = {file, create_texture(picture.width, picture.height, smooth ? sampling::linear : sampling::nearest), picture.width,
        picture.height, true};
    write_texture(made.texture, 0, 0, picture.width, picture.height, picture.pixels.get());

    sprite_record sprite;
    sprite.facts.name = file;
    // No more frames than columns, so each is at least one pixel wide. A picture 100 wide with 3
    // frames gives frames of 33, and the last column isn't used.
    sprite.facts.frames = std::clamp(frames, 1, picture.width);
    sprite.facts.width = picture.width / sprite.facts.frames;
    sprite.facts.height = picture.height;
    sprite.facts.origin = origin;
    sprite.page = number;
    sprite.box = whole_frame(sprite.facts);
    sprite.facts.loaded = true;
    for (int i = 0; i < sprite.facts.frames; ++i)
        sprite.frames.emplace_back(i * sprite.facts.width, 0);
    return add_sprite(std::move(sprite));
}

void free_sprite(sprite_id sprite)
{
    auto& s = sprite_register();
    if (!record_of(sprite).facts.loaded)
        return;
    sprite_record& gone = s.sprites[sprite.index];
    free_texture(s.pages[gone.page].texture);
    s.pages[gone.page] = {};
    // The name may lead to a newer sprite by now, and that entry has to stay.
    if (const auto name = s.names.find(gone.facts.name); name != s.names.end() && name->second == sprite.index)
        s.names.erase(name);
    // Clearing the record also clears its loaded mark, so freeing the same number twice does
    // nothing the second time and can't list it as free twice. The page and name above are needed
    // before this.
    gone = {};
    s.free.push_back(sprite.index);
    ++s.revision;
}

// The visible part is null until the page's texture has been loaded, and for sprites from
// load_sprite. Otherwise it points into the record, so it shouldn't be kept once sprites are added
// or freed.
sprite_picture find_picture(sprite_id sprite, double frame)
{
    static const page_place none;
    const sprite_record& s = record_of(sprite);
    const int number = sprite_frame(s.facts, frame);
    return {s.facts, s.places.empty() ? none : s.places[number], s.filled.empty() ? nullptr : &s.filled[number]};
}

page_place sprite_place(sprite_id sprite, double frame) { return find_picture(sprite, frame).place; }

// Stops at the first page that fails. A page of no size counts as failed without trying to load
// it.
bool load_texture_group(std::string_view name)
{
    const group* g = find_group(name);
    return g && std::all_of(g->pages.begin(), g->pages.end(), [](int page) {
        return sprite_register().pages[page].width && load_texture(sprite_register().pages[page].texture);
    });
}

// Without graphics, a group that exists counts as loaded, so waiting for it comes to an end.
bool texture_group_loaded(std::string_view name)
{
    const group* g = find_group(name);
    return g && std::all_of(g->pages.begin(), g->pages.end(), [](int page) {
        return !graphics_ready() || texture_loaded(sprite_register().pages[page].texture);
    });
}

// Freed numbers and sprites from load_sprite have no group and are passed over.
std::vector<sprite_id> texture_group_sprites(std::string_view name)
{
    std::vector<sprite_id> found;
    const auto& s = sprite_register();
    for (std::size_t i = 0; i < s.sprites.size(); ++i)
        if (s.sprites[i].group >= 0 && s.groups[s.sprites[i].group].name == name)
            found.emplace_back(int(i));
    return found;
}

int texture_group_pages(std::string_view name)
{
    const group* g = find_group(name);
    return g ? int(g->pages.size()) : 0;
}

void prefetch_sprite(sprite_id sprite)
{
    if (const int page = record_of(sprite).page; page >= 0)
        load_texture(sprite_register().pages[page].texture);
}
