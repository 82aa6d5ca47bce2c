#include "environment/light/scenery_light.h"

#include "core/clock.h"
#include "core/find.h"
#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/space/masks.h"
#include "engine/world/frame.h"
#include "engine/world/scenery.h"
#include "world/families.h"
#include "worldgen/ground/props.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <iterator>

namespace {

using spots = std::vector<lit_spot> sprite_facts::*;

constexpr double farthest = 64;
constexpr colour on_the_ground = rgb(84, 56, 180);

void add_lights(std::vector<scenery_light>& found, spots which, sprite_id sprite, double frame, point place, double x_scale)
{
    const sprite_facts& picture = sprite_info(sprite);
    for (const lit_spot& spot : picture.*which)
        if (spot.frame == int(frame))
            found.push_back({place + point{(spot.middle.x - picture.origin.x) * x_scale, spot.middle.y - picture.origin.y},
                std::min(farthest, 16 + 3 * std::sqrt(spot.pixels))});
}

std::vector<scenery_light> lights_of_batched(const rectangle& area, spots which)
{
    const rectangle near = area.grown(farthest);
    std::vector<scenery_light> found;
    each_scenery_in(near,
        [&](const scenery_piece& piece) { add_lights(found, which, piece.sprite, piece.frame, piece.place, piece.x_scale); });
    return found;
}

// One sees the ground behind these between their struts or lines.
bool is_open_work(sprite_id sprite)
{
    static const std::array open_work{sprite_id("s_ferris_wheel"), sprite_id("s_tower_crane"), sprite_id("s_harbour_crane"),
        sprite_id("s_tower_radio_1"), sprite_id("s_tower_radio_2"), sprite_id("s_pipe_bridge"), sprite_id("s_washing_line")};
    return contains(open_work, sprite);
}

// The large houses of the city and the mall aren't batched. They are looked for among all that stands in the room, which takes
// too long for every frame: once a second, and when something was built or has gone.
struct large_houses {
    std::uint64_t next_look = 0;  // a frame
    int standing = 0;
    std::vector<rectangle> pictures;
    std::vector<scenery_light> windows, signs;
};
room_state<large_houses> houses;

const large_houses& houses_now()
{
    const int standing = count(family::decor_parent, who::asleep_too);
    if (frame_number() < houses->next_look && standing == houses->standing)
        return *houses;
    *houses = {frame_number() + frames_a_second, standing, {}, {}, {}};
    for (const instance& house : each(family::decor_parent, who::asleep_too)) {
        if (!house.visible || !house.sprite())
            continue;
        if (!is_open_work(house.sprite()))
            houses->pictures.push_back(picture_area(house));
        add_lights(houses->windows, &sprite_facts::windows, house.sprite(), house.frame, house.position(), house.x_scale());
        add_lights(houses->signs, &sprite_facts::signs, house.sprite(), house.frame, house.position(), house.x_scale());
    }
    return *houses;
}

}

std::vector<scenery_light> crystals_around(const rectangle& area) { return lights_of_batched(area, &sprite_facts::crystals); }

// Whoever steps out of a door looks for houses before they are awake.
std::vector<scenery_light> house_lights_around(const rectangle& area, spots which)
{
    const rectangle around = area.grown(farthest);
    std::vector<scenery_light> found = lights_of_batched(area, which);
    std::ranges::copy(which == &sprite_facts::signs ? houses_now().signs : houses_now().windows, std::back_inserter(found));
    std::erase_if(found, [&](const scenery_light& lit) { return !around.contains(lit.place); });
    return found;
}

bool is_hidden_by_scenery(point ground)
{
    constexpr double narrowest = 56;  // poles are narrower, and one sees past them
    constexpr double edge = 12;       // where one still sees some of a group of plants
    const auto hides = [&](const rectangle& picture) {
        return picture.width() >= narrowest && picture.grown(-edge).contains(ground);
    };
    bool is_hidden = std::ranges::any_of(houses_now().pictures, hides);
    each_scenery_in({ground.x, ground.y, ground.x, ground.y}, [&](const scenery_piece& piece) {
        is_hidden = is_hidden || (!is_tree(piece) && !is_open_work(piece.sprite) && hides(piece.area));
    });
    return is_hidden;
}

void draw_light_in_steps(point place, double reach, colour tint)
{
    const sprite_id light("s_floor_crystal_light");
    constexpr double by_day = 0.64;
    const int sizes = sprite_info(light).frames;
    const draw_scope scope;
    drawing().blending = blending::brighten;
    draw_sprite(light, std::clamp(sizes - std::round(reach / farthest * sizes), 0.0, sizes - 1.0), nearest_pixel(place), 1, 1, 0,
        tint, by_day);
}

void draw_crystal_light_on_ground()
{
    if (raid_map() && raid_map()->area == area_id::power_plant) {  // whose ground is calm enough for it
        constexpr double small = 30, large = 54;                   // only large ones outshine the day
        constexpr colour faint = rgb(38, 25, 81);
        for (const scenery_light& crystal : crystals_around(visible_area()))
            if (crystal.reach > small)
                draw_light_in_steps(crystal.place, crystal.reach, crystal.reach < large ? faint : on_the_ground);
        return;
    }
    const sprite_id glow("s_glow_128x128_2");
    const double radius = sprite_info(glow).width / 2.0;
    const draw_scope scope;
    drawing().blending = blending::brighten;
    for (const scenery_light& crystal : crystals_around(visible_area())) {
        const double scale = crystal.reach / radius;
        draw_sprite(glow, 0, crystal.place, scale, scale * 0.7, 0, on_the_ground, 1);
    }
}
