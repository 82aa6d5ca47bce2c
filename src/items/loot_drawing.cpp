/*
 * Draws stacks on screens and keeps composed images of weapons with their attachments. A weapon
 * that takes attachments is drawn from such an image, and other items straight from their
 * inventory sprite. The images are found by the look of the weapon and by whether they have an
 * outline, so a changed attachment leads to another image and the old one ages until
 * surface_cache_prune drops it. A highlight draws the same stack several times, partly as a
 * silhouette, and an image may have to be composed in the middle of that.
 */
#include "items/loot_drawing.h"

#include "core/clock.h"
#include "engine/graphics/shaders.h"
#include "items/armed_weapon.h"
#include "items/weapons.h"
#include "ui/state.h"

#include <cmath>
#include <unordered_map>

namespace {

constexpr int image_width = 96, image_height = 32;
// Shifts for the outline: 2 px along the axes and 1 px on the diagonals, which rounds its corners.
constexpr point around[] = {{-2, 0}, {0, -2}, {2, 0}, {0, 2}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
constexpr double wash = 0.4;

struct cached_image {
    owned_surface surface;
    double last_time = 0;  // ms
};
struct image_key {
    std::uint64_t look;
    bool outline;
    friend bool operator==(image_key, image_key) = default;
};
struct image_hash {
    // The flag flips the lowest bit, so the two images of one look get different hashes.
    std::size_t operator()(image_key k) const { return k.look ^ k.outline; }
};

// Never destroyed, because the engine's surfaces end before static objects do.
auto& images()
{
    static auto& all = *new std::unordered_map<image_key, cached_image, image_hash>;
    return all;
}

class silhouette_scope : shader_scope {
public:
    explicit silhouette_scope(colour tint) : shader_scope("shd_silhouette")
    {
        set_uniform("colour", {red(tint) / 255.0, green(tint) / 255.0, blue(tint) / 255.0});
    }
};

void compose(surface_id image, item_id weapon, const ref<record>& mods, bool outline)
{
    const draw_scope before;  // the caller may be drawing a silhouette
    // Starts from the default state; otherwise the silhouette would be baked into an image that is
    // kept for later frames.
    drawing() = {};
    const target_scope target(image);
    clear_target(black, 0);
    if (outline) {
        // The border is laid down first, because the weapon drawn after it must cover its middle.
        const silhouette_scope border(black);
        for (const point offset : around)
            item_weapon_draw_modded(weapon, mods, offset.x, offset.y);
    }
    item_weapon_draw_modded(weapon, mods);
}

point picture_size(item_id item)
{
    const sprite_facts& picture = sprite_info(item_get_sprite_inv(item));
    return {double(picture.width), double(picture.height)};
}

double rotation_of(const loot& stack, const loot_look& look) { return look.rotation.value_or(stack.rotation()); }

}

void loot_draw(const loot& stack, double x, double y, const loot_look& look)
{
    const item_id item = stack.item();
    if (!item_exists(item))
        return;
    const double rotation = rotation_of(stack, look);
    // A sprite 96 px wide at scale 4 starts 384 px lower, so that its turned picture has its top
    // at the given y.
    if (rotation == 90)
        y += look.scale * picture_size(item).x;  // it turns upwards about its corner
    if (item_weapon_get_moddable(item))
        draw_surface(
            surface_cache_fetch_weapon(item, stack.mods(), false), {x, y}, look.scale, look.scale, rotation, white, look.alpha);
    else
        draw_sprite(item_get_sprite_inv(item), 0, {x, y}, look.scale, look.scale, rotation, look.tint, look.alpha);
}

void loot_draw_in_area(const loot& stack, double x, double y, double width, double height, loot_look look)
{
    // A sprite without size would make the divisions below fail.
    const point size = picture_size(stack.item());
    if (size.x <= 0 || size.y <= 0)
        return;
    // The smaller ratio fits both ways: 32 x 16 px in an area of 64 x 64 gives min(2, 4) = 2.
    look.scale = std::min(width / size.x, height / size.y);
    loot_draw(stack, x, y, look);
}

void loot_draw_highlight(const loot& stack, double x, double y, const loot_look& look)
{
    uiGetData().set("quest_reward_hover", true);  // shows the controls of rewards
    const double pixel = look.scale;
    // The tint stays white here, since the silhouettes bring the colour. This works for weapons
    // with attachments too, which ignore a tint.
    const loot_look plain{look.rotation, look.scale, white, look.alpha};
    {
        // The braces end this silhouette before the stack is drawn in its own colours.
        const silhouette_scope border(look.tint);
        for (const point offset : {point{-pixel, 0}, {0, -pixel}, {pixel, 0}, {0, pixel}})
            loot_draw(stack, x + offset.x, y + offset.y, plain);
    }
    loot_draw(stack, x, y, plain);
    // Lasts to the end of the function, so anything drawn after it would be a silhouette as well.
    const silhouette_scope over(look.tint);
    loot_draw(stack, x, y, {look.rotation, look.scale, white, look.alpha * wash});
}

point loot_get_sprite_size(const loot& stack, std::optional<double> rotation)
{
    const point size = item_exists(stack.item()) ? picture_size(stack.item()) : point{};
    return rotation.value_or(stack.rotation()) == 90 ? point{size.y, size.x} : size;
}

surface_id surface_cache_fetch_weapon(item_id weapon, const ref<record>& mods, bool outline)
{
    cached_image& image = images()[{item_weapon_look(weapon, mods), outline}];
    // Stamped at every fetch, not only when the image is made, so an image in use doesn't age.
    image.last_time = milliseconds();
    // Composes only when `ensure` reports a new surface; other fetches cost just the lookup.
    if (image.surface.ensure(image_width, image_height))
        compose(image.surface, weapon, mods, outline);
    return image.surface;
}

void surface_cache_prune(double max_age)
{
    const double now = milliseconds();
    std::erase_if(images(), [&](const auto& entry) {
        const cached_image& image = entry.second;
        // At the default age, an image last fetched at 5000 ms is still kept at 6000 and dropped
        // after that.
        return !image.surface.exists() || now - image.last_time > max_age;
    });
}
