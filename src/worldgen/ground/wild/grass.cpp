/*
 * Draws the grass of a raid from one vertex buffer per region of the map. The tufts are scattered
 * once, on creation, and drawing then works only from that store and the list of images. A
 * region's buffer is built when the region first comes into view, and it is dropped again when the
 * view has moved far enough away. Bare spots, dry drifts and pressed grass are applied while a
 * buffer is built, so a change to them shows only after the buffer has been discarded.
 */
#include "worldgen/ground/wild/grass.h"

#include "core/clock.h"
#include "core/find.h"
#include "devtools/debug_switches.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/space/masks.h"
#include "environment/weather/weather_runtime.h"
#include "foundation/settings.h"
#include "world/families.h"
#include "worldgen/ground/land/hills.h"
#include "worldgen/ground/swamp/bog_places.h"
#include "worldgen/ground/wild/high_grass.h"
#include "worldgen/ground/wild/valley_road.h"
#include "worldgen/ground/wild/wind.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <utility>
#include <vector>

using namespace worldgen;

namespace {

// All grass is drawn from one texture page. Sprites that are not on it are only logged.
void atlas_validate(std::string_view group, const std::vector<sprite_id>& sprites, int page_limit)
{
    load_texture_group(group);
    const std::vector<sprite_id> members = texture_group_sprites(group);
    int missing = 0;
    for (const sprite_id sprite : sprites) {
        // Empty sprite ids are passed over here, but still count in the `expected` number of the
        // log.
        if (!sprite || contains(members, sprite))
            continue;
        ++missing;
        trace("[ATLAS] ERROR: sprite '", sprite_name(sprite), "' is NOT on texture group '", group,
            "' -> it packs onto Default and will break the batch.");
    }
    const int pages = texture_group_pages(group);
    trace("[ATLAS] group '", group, "': expected=", sprites.size(), " missing=", missing, " pages=", pages);
    if (pages > page_limit)
        trace("[ATLAS] WARNING: group '", group, "' packs into ", pages, " pages but the batch handles only ", page_limit, ".");
}

// In the prologue, dry grass stands in drifts, and the soil between them is calm.
bool stands_in_a_drift(point foot)
{
    constexpr double from_drift_to_drift = 64, bare_below = 0.47, frayed = 0.12;
    const double little = hills(foot, 11, 35);
    // Shrinking x by 0.7 stretches the drifts sideways, to about 91 px for 64. The fine noise only
    // frays their edges: at 0.9 it adds 0.12 * 0.4 = 0.048, so a place with 0.43 still lies in a
    // drift.
    return hills({foot.x * 0.7, foot.y}, from_drift_to_drift, 36) + frayed * (little - 0.5) > bare_below;
}

// The regions whose grass can be seen. A tuft reaches over the right and lower edge of its region, and sways to both sides.
cell_area regions_in_view(const grass_regions& regions)
{
    constexpr double overhang = 16, sway = 8;
    const rectangle view = visible_area();
    const cell first = cell_at({view.left - overhang - sway, view.top - overhang}, grass_region_size);
    const cell last = cell_at({view.right + sway, view.bottom}, grass_region_size);
    // The view may reach past the map, and `buffer_of` dereferences what it finds for a region
    // without a check, so the range has to end at the last region.
    return {std::max(first.column, 0), std::max(first.row, 0), std::min(last.column, regions.columns() - 1),
        std::min(last.row, regions.rows() - 1)};
}

// Bodies, bags and the like press high grass down around them, or nobody would find them in it.
std::vector<rectangle> pressed_down_in(const rectangle& region)
{
    std::vector<rectangle> pressed;
    for (const instance& lying : each(family::chest_general, who::asleep_too)) {
        const rectangle picture = picture_area(lying);
        // The area reaches furthest down, because a tuft rooted just below the picture would still
        // rise in front of it.
        const rectangle feet{picture.left - 4, picture.top, picture.right + 4, picture.bottom + 9};
        if (feet.overlaps(region))
            pressed.push_back(feet);
    }
    return pressed;
}

}

void vertex_grass::on_create()
{
    images_ = grass_images();
    // One page is the limit because `on_draw` submits each buffer with the page of the first
    // image.
    atlas_validate("Dynamic_grass", images_, 1);
    weather_assign_wind_values();
    if (const map_generator* map = raid_map())
        regions_ = scatter_grass(*map);
}

void vertex_grass::on_draw() const
{
    if (settings_get(setting::amount_grass) <= 0)
        return;
    // The pressed grass is baked into the buffers, so when the count changes they are all built
    // anew. `std::exchange` stores the new count and hands back the old one for the comparison.
    if (const int lying = count(family::chest_general, who::asleep_too); std::exchange(lying_in_grass_, lying) != lying)
        buffers_.clear();
    const bool opaque = debug_switches().grass_opt;  // then tufts need no sorting
    const draw_scope scope;
    drawing().depth_test = true;
    drawing().depth_write = true;
    drawing().blending = opaque ? blending::off : blending::normal;
    const shader_scope shader("shd_grass");
    // Without blending, a pixel is either there or not, so the cut lies at half. With blending,
    // only practically empty pixels are dropped, which would otherwise write depth and hide the
    // grass behind them.
    set_uniform("alpha_cutoff", {opaque ? 0.5 : 0.001});
    if (settings_get(setting::dynamic_grass))
        set_wind_uniforms();

    const cell_area seen = regions_in_view(regions_);
    const texture_id page = sprite_place(images_.front(), 0).page;
    each_cell(seen, [&](cell region) { buffer_of(region.column, region.row).submit(page); });
    // The margin of two regions spares rebuilding when the view moves to and fro: with columns 4
    // to 7 in view, 2 to 9 are kept.
    std::erase_if(buffers_, [&](const auto& kept) { return !seen.grown(2).contains({kept.first.first, kept.first.second}); });
}

void vertex_grass::set_wind_uniforms() const
{
    const land_wind now = wind_over_the_land();
    // Still air has to leave here, as `slow` divides by the offset.
    if (now.offset == 0)
        return;
    set_uniform("time", {milliseconds()});
    set_uniform("wave_dist", {now.speed});
    set_uniform("slow", {200 / now.offset});
    set_uniform("wind_spd", {-4.5 * now.incline});
    set_uniform("patbool", {1.0});
    set_uniform("pattern", {now.pattern});
}

const vertex_buffer& vertex_grass::buffer_of(int column, int row) const
{
    // This adds an unbuilt buffer for a new region. References into a `std::map` stay valid while
    // others are added.
    vertex_buffer& buffer = buffers_[{column, row}];
    if (buffer.built())
        return buffer;
    buffer.begin(vertex_layout::scenery);
    std::vector<point> bare;  // the middles of places that are to be seen
    std::vector<bare_spot> bare_in_the_valley;
    const point corner{double(column) * grass_region_size, double(row) * grass_region_size};
    const rectangle region{corner.x, corner.y, corner.x + grass_region_size, corner.y + grass_region_size};
    const map_generator* const map = raid_map();
    const bool is_in_the_valley = map && map->area == area_id::prologue;
    if (map && map->area == area_id::swamp)
        bare = bog_places_in(*map, region);
    else if (is_in_the_valley)
        bare_in_the_valley = bare_spots_in(*map, region);
    // Tufts are stored by their upper left corner, so their feet can stand beyond the region's
    // right and lower edge.
    const std::vector<rectangle> pressed = pressed_down_in({region.left, region.top, region.right + 16, region.bottom + 16});
    static const sprite_id high("s_grass_high");
    for (const tuft& grown : *regions_.find(column, row)) {
        const sprite_facts& picture = sprite_info(images_[grown.kind]);
        const point foot{grown.left + picture.width / 2.0, double(grown.top + picture.height)};
        if (std::ranges::any_of(bare, [&](point middle) { return lies_on_bog_place(foot, middle); })
            || std::ranges::any_of(bare_in_the_valley, [&](const bare_spot& one) { return one.covers(foot); }))
            continue;
        // With 8 frames, 4 to 7 are withered. A picture with a single frame always counts as
        // withered.
        const bool is_withered = grown.frame >= picture.frames / 2;
        if (is_in_the_valley && is_withered && !stands_in_a_drift(foot))
            continue;
        // Only high grass gives way to what lies in it; short tufts stay.
        if (images_[grown.kind] == high
            && (!takes_high_grass(*map, foot)
                || std::ranges::any_of(pressed, [&](const rectangle& feet) { return feet.contains(foot); })))
            continue;
        const page_place on_page = sprite_place(images_[grown.kind], grown.frame);
        const float top = grown.top, bottom = top + float(picture.height);
        // Half a pixel wider on both sides, so that the rows of a leaning tuft have room to move.
        const float left = grown.left - 0.5f, right = left + float(picture.width) + 1;
        // The texture part grows by half a texel per side, just as the quad grew by half a pixel,
        // so the picture is not stretched: 16 px become 17 on both.
        const double margin = on_page.texel_width / 2;
        buffer.add_quad(left, top, right, bottom, 2 - bottom, float(on_page.part.left - margin), float(on_page.part.top),
            float(on_page.part.right + margin), float(on_page.part.bottom), (top + bottom) / 2);
    }
    buffer.end();
    buffer.freeze();
    return buffer;
}
