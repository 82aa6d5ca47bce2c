/*
 * Runs a ring of options that the player points at with the left stick or the direction pad.
 * create_radial_menu replaces an open menu with a new one, whose step first reads the slot pointed
 * at and then closes the menu if the player can't act, has chosen or backs out. A choice also runs
 * the option's script. Drawing uses the slot stored by the last step, and the rest of the HUD asks
 * here whether a menu is open and which area it covers.
 */
#include "game_ui/hud/radial_menu.h"

#include "engine/graphics/shaders.h"
#include "engine/input/input.h"
#include "foundation/language.h"
#include "game_ui/hud/look.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/world_texts.h"
#include "items/loot_drawing.h"
#include "player/input/gamepad.h"
#include "player/loadout.h"
#include "player/player.h"
#include "world/room_services.h"
#include "worldgen/objects/train.h"

namespace {

constinit kind_ref menu_kind{"radial_menu"};

constexpr point centre{hud_width / 2, hud_height / 2};
constexpr double icon_radius = 31, label_below = 43;

bool stick_is_engaged() { return gamepad_get(gamepad_input::left_magnitude).value; }
double stick_angle() { return gamepad_get(gamepad_input::left_angle).decimal; }

// Slots count anticlockwise from 0 at the right, so up is 2 and left is 4; -1 means that nothing
// is pointed at. The stick goes before the direction pad.
int slot_pointed_at()
{
    // Adding 0.5 rounds to the nearest slot, and the remainder joins the end of the circle to its
    // start: at 45 degrees a slot, 350 becomes 8 and then 0.
    if (stick_is_engaged())
        return int(stick_angle() / radial_menu::angle_of_option + 0.5) % radial_menu::number_of_options;
    const bool left = gamepad_get(gamepad_input::dpad_left).value, right = gamepad_get(gamepad_input::dpad_right).value;
    if (gamepad_get(gamepad_input::dpad_up).value)
        return left ? 3 : right ? 1 : 2;
    if (gamepad_get(gamepad_input::dpad_down).value)
        return left ? 5 : right ? 7 : 6;
    return left ? 4 : right ? 0 : -1;
}

// Letting go of either control for the radial menu counts as a choice, so holding, pointing and
// releasing is enough.
bool player_chooses()
{
    return key_pressed(keys::enter) || button_pressed(buttons::left) || gamepad_get(gamepad_input::left_click).pressed
        || gamepad_get(gamepad_input::right_click).pressed || gamepad_get(gamepad_input::face_south).pressed
        || gamepad_get(input_action::radial_menu_left).released || gamepad_get(input_action::radial_menu_right).released;
}

// Start counts here when released, whereas on_step already blocks the pause when it is pressed.
bool player_backs_out()
{
    return key_pressed(keys::escape) || button_pressed(buttons::right) || gamepad_get(gamepad_input::start).released
        || gamepad_get(gamepad_input::select).released || gamepad_get(gamepad_input::face_east).released;
}

// True when the menu has to close because an option would interrupt a scene, the player's sleep or the raid's result.
bool player_cannot_act()
{
    const raid_train* train = the_train();
    return !player_local_state_is(player_state::move, player_state::consumable_animation)
        || (train && train->state != train_state::leaving);
}

// The check with item_exists keeps an option without an item from matching a weapon that has no
// ammo item.
bool is_loaded(const RadialOption& option)
{
    const player* who = local_player();
    return who && item_exists(option.arg_in) && option.arg_in == player_loadout_get_ammo_item(*who, who->weapon_slot_now);
}

// Turned by less than a quarter of a circle, pixels would no longer be upright. So the slots between have a picture of their own.
void draw_selected_slot(int slot)
{
    // Unturned, the straight picture belongs to slot 2 (up) and the diagonal one to slot 1. So
    // slot 0 is turned by -90, slot 4 by 90 and slot 7 by 270.
    const bool is_diagonal = slot % 2 != 0;
    const int quarter = is_diagonal ? slot / 2 : slot / 2 - 1;
    draw_sprite(is_diagonal ? "s_radial_part_diagonal" : "s_radial_part", 0, centre, 1, 1, quarter * 90, rgb(255, 0, 0));
}

void draw_icon(const RadialOption& option, point at)
{
    constexpr double stack_size = 14;
    const shader_scope shader(is_loaded(option) ? "shd_grey" : "");
    if (is_loaded(option))
        set_uniform("amount", {1});
    const double scale = radial_menu::icon_scale * option.sprite_scale;
    if (sprite_exists(option.icon_sprite))
        draw_sprite(option.icon_sprite, 0, at - point{option.sprite_x, option.sprite_y}, scale, scale);
    if (option.icon_struct)
        loot_draw_in_area(option.icon_struct, at.x - stack_size / 2, at.y - stack_size / 2, stack_size, stack_size);
}

void draw_label(const RadialOption& option)
{
    if (option.text.empty() || !sprite_exists(option.icon_sprite))
        return;
    const draw_scope scope;
    use_hud_font(horizontal::centre, vertical::top);
    const std::string prefix = is_loaded(option) ? language_get_string("displaying_which_ammo_the.current") + " " : "";
    draw_text_outlined(centre + point{0, label_below}, prefix + option.text, hud_selected);
}

}

void radial_menu::on_step()
{
    player_follow_local(*this);
    current_selected = slot_pointed_at();
    if (key_pressed(keys::escape) || gamepad_get(gamepad_input::start).pressed)
        this_room().can_pause = false;  // this press only closes the menu
    if (player_cannot_act())
        return destroy(*this);
    if (player_chooses()) {
        // The option is read after this call, so destroy has to leave the object usable for the
        // rest of the step. A choice goes before backing out when both come in one step.
        destroy(*this);
        if (const RadialOption* option = selected(); option && option->script_to_run)
            option->script_to_run();
    } else if (player_backs_out()) {
        destroy(*this);
    }
}

// Returns null for -1 and for a slot without an option, such as slot 5 of a menu with three.
// Choosing there just closes the menu.
const RadialOption* radial_menu::selected() const
{
    return current_selected >= 0 && current_selected < std::ssize(options_data) ? &options_data[current_selected] : nullptr;
}

void radial_menu::on_gui_draw() const
{
    const gui_scope hud(hud_width, hud_height);
    // The part's picture points up, hence the 90 taken off. The dark part follows the stick's
    // exact angle, while the red one jumps from slot to slot.
    const auto draw_slot = [](double angle, colour tint, double opacity) {
        draw_sprite("s_radial_part", 0, centre, 1, 1, angle - 90, tint, opacity);
    };
    draw_sprite("s_radial_bg", 0, centre, 1, 1, 0, rgb(128, 128, 128), 0.7);
    if (stick_is_engaged())
        draw_slot(stick_angle(), black, 0.2);
    if (current_selected >= 0)
        draw_selected_slot(current_selected);
    if (const RadialOption* option = selected())
        draw_label(*option);
    for (int slot = 0; slot < std::ssize(options_data); ++slot)
        draw_icon(options_data[slot], centre + step_towards(slot * angle_of_option, icon_radius));
}

void create_radial_menu(std::vector<RadialOption> options)
{
    if (!player_any_exists())
        return;
    destroy_all(menu_kind);
    // Options past the last slot are dropped, since nothing could point at them.
    if (options.size() > radial_menu::number_of_options)
        options.resize(radial_menu::number_of_options);
    auto& menu = create_as<radial_menu>(menu_kind, {});
    player_follow_local(menu);
    menu.options_data = std::move(options);
}

bool radial_menu_is_open() { return exists(menu_kind); }

std::optional<rectangle> radial_menu_area()
{
    constexpr double radius = 47, label_height = 9;
    if (!radial_menu_is_open())
        return {};
    // The area reaches further down than up, 52 against 47, to take in the label below the ring.
    return rectangle{centre.x - radius, centre.y - radius, centre.x + radius, centre.y + label_below + label_height};
}
