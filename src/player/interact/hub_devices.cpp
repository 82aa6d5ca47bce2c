/*
 * Carries out what the player picks at a device: the shooting range, the radio, the festive lights
 * or the milk. use_hub_device() sorts by ranges of codes first and by single codes after that. The
 * handlers change state that lives elsewhere and answer with a text, speech or a sound. Changes to
 * the lights are also saved at once.
 */
#include "player/interact/hub_devices.h"

#include "combat/bullets/npc_damage.h"
#include "combat/weapons/shooting_range.h"
#include "core/lifetime.h"
#include "core/text.h"
#include "dialogue/seasonal_event.h"
#include "environment/light/holiday_lights.h"
#include "environment/sound/radio.h"
#include "foundation/helpers.h"
#include "foundation/language.h"
#include "foundation/save_database.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "player/player.h"
#include "progression/achievements.h"
#include "world/room_services.h"

namespace {

using code = enum_p_int;

constexpr int milk_thanks_line = 182, no_milk_line = 107, enough_milk_line = 181;
constexpr int light_colour_choices = 8, light_timer_choices = 5;

void switch_lights()
{
    // Flips the live switch and keeps the new value for the text and the save.
    const bool on = luci_natale().on = !luci_natale().on;
    draw_text_with_box(on ? "Lights ON" : "Lights OFF");
    db_write_ext("general", "Christman", "lights on", on);
}

// Moves the knob one position on, and from the last back to 0: with 8 positions, 6 becomes 7 and 7
// becomes 0. The knob is the live setting itself, so it has to change before it is saved and the
// lights restart.
void turn_lights_knob(int& knob, int positions, const char* saved_as, const char* label, const char* separator)
{
    knob = knob + 1 < positions ? knob + 1 : 0;
    db_write_ext("general", "Christman", saved_as, knob);
    luci_natale_restart();
    draw_text_with_box(concat(language_get_string(label), separator, knob), false);
}

void give_milk(const player& self)
{
    const kind_id santa = kind_by_name("santa_claus");
    // Asked before the inventory is searched, so once the milk is given no more of it is taken.
    if (santa2023_given_milk()) {
        draw_npc_text(santa, enough_milk_line);
    } else if (!inventory_item_exists("milk")) {
        // The player says this line; the other two are Santa's.
        draw_npc_text(self, no_milk_line);
    } else {
        inventory_remove_item("milk", 1);
        draw_npc_text(santa, milk_thanks_line);
        santa2023_given_milk() = true;
        set_controller_timer(timer_air_drop, 1);
        play_sound(sound_by_name("snd_natale2023_woosh"), 20);
    }
}

void use_radio(code knob)
{
    // This knob and the next return before the click that the others make.
    if (knob == code::radio_cassette)
        return radio_insert_cassette();
    if (knob == code::radio_info)
        return radio_track_name_pop_up(radio_struct().track_now);
    play_sound(sound_by_name("snd_laser_on"), 10, false, 1, cosmetic_random().real(0.95, 1.05));
    switch (knob) {
    case code::radio_on: radio_switch(true); return pirateradio_achievement();
    case code::radio_off: return radio_switch(false);
    case code::radio_volume_up: return radio_change_volume(1);
    case code::radio_volume_down: return radio_change_volume(-1);
    case code::radio_next: return radio_skip_track();
    // What is left of the radio's range is the loop switch: radio_loop turns it on, any other code
    // turns it off.
    default: return radio_set_loop(knob == code::radio_loop);
    }
}

void choose_dummy_armor(int armor_class)
{
    sr_class_now() = armor_class;
    // Class 0 stands for no armor and has a text of its own. The others put their number into the
    // translated one.
    if (armor_class == 0)
        return draw_text_with_box("No armor selected");
    draw_text_with_box(replace_all(language_get_string("message.armor_class_selected"), "[CLASS]", concat(armor_class)), false);
}

}

void use_hub_device(const player& self, enum_p_int what)
{
    // The class is the distance from range_no_armor, so these codes have to stay in a row and in
    // ascending order.
    if (what >= code::range_no_armor && what <= code::range_class_6)
        return choose_dummy_armor(int(what) - int(code::range_no_armor));
    // use_radio() takes a code it doesn't know for the loop switch, so only the radio's codes may
    // get there.
    if (what >= code::radio_on && what <= code::radio_info)
        return use_radio(what);
    // A reference, as the knobs below have to change the lights themselves and not a copy.
    holiday_switches& lights = luci_natale();
    switch (what) {
    case code::range_reset: npc_delete(kind_by_name("dummy_bunker")); return draw_text_with_box("All dummies resetted");

    case code::lights_switch: return switch_lights();
    case code::lights_color_1:
        return turn_lights_knob(lights.colore_1, light_colour_choices, "lights color 1", "ui.lights_1_color", " ");
    case code::lights_color_2:
        return turn_lights_knob(lights.colore_2, light_colour_choices, "lights color 2", "ui.lights_2_color", " ");
    case code::lights_mode: return turn_lights_knob(lights.mode, luci_natale_mode_count, "lights mode", "ui.lights_mode", " - ");
    case code::lights_timer: return turn_lights_knob(lights.timer, light_timer_choices, "lights timer", "ui.lights_timer", " - ");
    case code::give_milk: return give_milk(self);
    default: return;
    }
}
