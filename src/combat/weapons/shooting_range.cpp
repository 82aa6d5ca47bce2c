/*
 * Puts up dummies at the cursor in the shooting range. Once a frame the step checks the place, the
 * player's state and the key, then creates a dummy or shows a message. The armour class is kept
 * for the room and can be changed through the reference from sr_class_now; it affects the next
 * dummy, not those already standing.
 */
#include "combat/weapons/shooting_range.h"

#include "core/lifetime.h"
#include "engine/input/input.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/message_box.h"
#include "items/item_getters.h"
#include "npc/actors/npc_setup.h"
#include "player/input/gamepad.h"
#include "player/player.h"
#include "world/location.h"

namespace {

constexpr rectangle dummy_field{1278, 690, 1930, 835};
// The index is the armour class, so the order matters.
constexpr const char* armor_of_class[] = {
    "no_item", "armor_bandit_1", "armor_loner_0", "armor_loner_1", "armor_loner_2", "armor_loner_3", "armor_loner_cyclops"};

room_state<int> chosen_class;

void place_dummy(point place)
{
    npc& dummy = create_as<npc>(kind_by_name("dummy_bunker"), place);
    const item_id armor = shooting_range_armor(*chosen_class);
    dummy.armor_id = armor;
    // For "no_item" the item functions return the sprites of a player without armour.
    const bool bare = !item_exists(armor);
    dummy.sprite_idle = bare ? item_armor_get_s_idle(armor) : npc_set_sprite_idle(dummy.npc_id, armor);
    dummy.sprite_move = bare ? item_armor_get_s_run(armor) : npc_set_sprite_move(dummy.npc_id, armor);
    dummy.sprite_dead = bare ? item_armor_get_s_dead(armor) : npc_set_sprite_dead(dummy.npc_id, armor);
    // Needs sprite_idle, which the lines above choose.
    dummy.set_sprite(dummy.sprite_idle);
}

}

bool aims_at_dummy_field() { return is_in_shooting_range() && cursor_inside(dummy_field); }

void player_step_shooting_range(player& self)
{
    // Screens use the same keys: turning an item over in the bag must not put up a dummy behind it.
    if (!is_in_shooting_range() || self.state != player_state::move)
        return;
    // Only the device used last counts: after gamepad input the space bar does nothing here.
    if (!(last_input_keyboard() ? key_pressed(keys::space) : gamepad_get(gamepad_input::face_north).pressed))
        return;
    if (aims_at_dummy_field())
        place_dummy(aim_point());
    else
        draw_text_with_box("Invalid location");
}

int& sr_class_now() { return *chosen_class; }

item_id shooting_range_armor(int armor_class)
{
    // Classes out of range take the nearest entry: -1 gives "no_item", 9 the last armour.
    return armor_of_class[std::clamp<int>(armor_class, 0, std::size(armor_of_class) - 1)];
}
