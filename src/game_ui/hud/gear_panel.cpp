// The HUD's column of rounds at the left, the sign for the fire mode beside it, and the six quick slots at the bottom.

#include "combat/weapons/scope.h"
#include "engine/text/text_layout.h"
#include "engine/world/camera.h"
#include "foundation/settings.h"
#include "game_ui/control_glyphs.h"
#include "game_ui/hud/hud_parts.h"
#include "game_ui/hud/look.h"
#include "game_ui/world_texts.h"
#include "inventory/inventory.h"
#include "items/item_definitions.h"
#include "player/input/gamepad.h"
#include "player/input/key_bindings.h"
#include "player/loadout.h"
#include "player/player.h"
#include "world/raid_tally.h"
#include "world/room_services.h"

#include <utility>

namespace {

constinit kind_ref fired_cartridge_kind{"ammo_counter_fired"};

constexpr double ground = 268, column_x = 2;
constexpr double column_top = 34;  // below the bars

// Holds where the rounds of the weapon in hand are drawn. Round 0 is the lowest, at `base`, and
// each higher one is `pitch` further up.
struct cartridge_column {
    explicit cartridge_column(const player& who);
    double y_of(int cartridge) const { return std::round(base - pitch * cartridge); }

    sprite_id cartridge{"s_ammo_counter_small"}, icon;
    int size, loaded;
    double icon_height = 0, base, pitch;
};

// Lays out the column of rounds at the left. The rounds of a large magazine are drawn closer together, so that all fit.
cartridge_column::cartridge_column(const player& who)
    : size(player_loadout_get_magazine_size(who, who.weapon_slot_now)),
      loaded(int(player_loadout_get_ammo(who, who.weapon_slot_now)))
{
    const item_id ammo = player_loadout_get_ammo_item(who, who.weapon_slot_now);
    if (settings_get(setting::show_ammo_icon) && item_exists(ammo)) {
        icon = item_get_sprite_inv(ammo);
        icon_height = sprite_info(icon).height;
    }
    const double height = sprite_info(cartridge).height;
    base = ground - icon_height - height - 2;
    // The inner max avoids a division by zero for a magazine of one round. With a sprite 5 high
    // and no icon, `base` is 261: 30 rounds give floor(227 / 29) = 7, cut to 4, and 100 rounds
    // give 2. The sprite has to be at least 2 high, or the bounds of std::clamp would cross.
    pitch = std::clamp(std::floor((base - column_top) / std::max(size - 1, 1)), 1.0, height - 1);
}

// Draws an item's picture into a square slot, made smaller if need be: a bottle, for instance, is two cells high.
void draw_fitted(sprite_id icon, point corner, double side)
{
    const sprite_facts& facts = sprite_info(icon);
    // The cap at 1 keeps small pictures at their own size, and the space left over is split
    // evenly. A picture of 16 x 32 in a slot of 16 gets scale 0.5 and moves 4 to the right.
    const double scale = std::min(side / std::max(facts.width, facts.height), 1.0);
    draw_sprite(icon, 0, corner + point{(side - facts.width * scale) / 2, (side - facts.height * scale) / 2}, scale, scale);
}

// Takes the middle of the slot as `x`. The keyboard branch leaves font and alignment changed, so
// the caller needs a draw_scope.
void draw_quick_slot_control(input_action action, double x)
{
    if (!last_input_keyboard())
        return draw_gamepad_action_button(action, x, 243, 1, 0, rgb(192, 192, 192));
    draw_set_font_language(language_resolve_font("font_quest"));
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::bottom;
    draw_text_outlined({x, 267}, get_kb_string(action), white, black, 0.5, 0.5, drawing().alpha);
}

}

void draw_ammunition(const player& who)
{
    static const key automatic("automatic");
    if (!player_loadout_exists(who, who.weapon_slot_now))
        return;
    const cartridge_column column(who);
    if (column.icon)
        draw_sprite(column.icon, 0, {0, ground - column.icon_height});
    const bool is_automatic = player_loadout_get_fire_mode(who, who.weapon_slot_now) == automatic;
    draw_sprite(is_automatic ? "s_hud_fire_mode_auto" : "s_hud_fire_mode_single", 0, {16, ground});
    // Filled places come first, so the empty ones are at the top. Rounds beyond the magazine's
    // size get no place.
    for (int i = 0; i < column.size; ++i)
        draw_sprite(column.cartridge, i < column.loaded ? 0 : 1, {column_x, column.y_of(i)});
}

void eject_fired_cartridge(const player& who, bool shown)
{
    // The exchange has to stay first, so that the flag is cleared even when `shown` is false.
    // Otherwise a shot fired while the column is hidden would throw out a cartridge later.
    if (!std::exchange(raid_tally_now().ammo_counter_i_fired, false) || !shown)
        return;
    const cartridge_column column(who);
    // `loaded` is the index of the lowest empty place, which the shot has just emptied: with 29
    // left of 30, the top one. A full column has no such place.
    if (column.loaded >= column.size)
        return;
    auto& fired = create_as<ammo_counter_fired>(fired_cartridge_kind, {camera_view().left, camera_view().top});
    fired.set_sprite("s_ammo_counter_fired_small");
    fired.dx = column_x;
    fired.dy = column.y_of(column.loaded);
}

void draw_quickbar()
{
    constexpr double left = 172, top = 250, pitch = 24, slot_size = 16;
    const draw_scope scope;
    drawing().alpha = this_room().show_quickbar_alpha;
    for (int slot = 0; slot < quick_slot_count; ++slot) {
        const loot stack = inventory_find_loot(loadout_slot(first_quick_slot_code + slot).placement());
        // An empty slot leaves a gap, as the others keep their places.
        if (item_is_null(stack.item()) || stack.quantity() <= 0)
            continue;
        const double x = left + pitch * slot;
        draw_sprite("s_hud_quickbar_slot", 0, {x, top});
        draw_fitted(item_get_sprite_inv(stack.item()), {x, top}, slot_size);
        // The addition needs the controls from `qs1` on to be consecutive, in the order of the
        // slots.
        draw_quick_slot_control(input_action(int(input_action::qs1) + slot), x + slot_size / 2);
    }
}
