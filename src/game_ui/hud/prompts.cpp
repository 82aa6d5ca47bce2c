// The texts around the player that tell him what he can do here, and with which control.

#include "ai/roaming/roaming.h"
#include "combat/weapons/reload.h"
#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "engine/text/text_layout.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/control_glyphs.h"
#include "game_ui/hud/hud_parts.h"
#include "game_ui/hud/look.h"
#include "game_ui/hud/panels_now.h"
#include "game_ui/hud/radial_menu.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/world_texts.h"
#include "inventory/containers/container.h"
#include "items/item_getters.h"
#include "player/input/gamepad.h"
#include "player/item_arms.h"
#include "player/loadout.h"
#include "player/player.h"
#include "quests/quest_state.h"
#include "ui/text_fitting.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_services.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/raid_map.h"

namespace {

constexpr double line_pitch = 16, half_a_line = 6;

struct prompt {
    std::string text;
    std::optional<colour> tint = {};  // replaces the colours that selected and other lines have
};

// How far the offers have made way, as `way_past_speech` returns it. They keep their place until none is left, since a list that
// jumps whenever somebody nearby speaks is hard to read.
room_state<double> offers_way;

// Returns the place of a line in a list. The first line is just above the player's head, and the others follow upwards.
point line_place(const player& who, int line)
{
    return world_space_to_gui_space(who.position()) + point{0, -15 - line_pitch * line} + language_font_offset();
}

// True when the HUD tells the player of a jammed gun. It doesn't during a reload, which clears the jam as well, and whose label
// is in the same place.
bool is_told_of_jam(const player& who)
{
    return who.state == player_state::move && !who.reloading && !item_is_null(who.arma_now)
        && player_loadout_get_jammed(who, who.weapon_slot_now);
}

// Returns how far the nearest line of a list of prompts has to move away from its place above the player's head, so that the list
// covers neither speech nor a panel. It goes below the player and the labels there. When there is no room, the result is
// negative, and the list goes above everything. A list that has made way before stays where it is as long as it can be read
// there.
double way_past_speech(const player& who, const std::vector<prompt>& prompts, double before = 0)
{
    constexpr double room_for_control = 16, to_below = 39, room_for_label = 6;
    std::vector<rectangle> taken = speech_areas();
    std::ranges::copy(hud_panels_now(), std::back_inserter(taken));
    double half = 0;
    for (const prompt& each_prompt : prompts)
        half = std::max(half, text_width(each_prompt.text) / 2 + room_for_control);
    const double height = line_pitch * (std::ssize(prompts) - 1) + 2 * half_a_line;
    const point usual = line_place(who, 0);
    const auto is_free = [&](double way) {
        const double top = usual.y + way + (way > 0 ? -half_a_line : half_a_line - height);
        const rectangle list{usual.x - half, top, usual.x + half, top + height};
        return list.top >= 0 && list.bottom <= hud_height
            && std::ranges::none_of(taken, [&](const rectangle& other) { return other.overlaps(list); });
    };
    const double below = to_below + (who.reloading || is_told_of_jam(who) ? room_for_label : 0);
    if ((before <= 0 || before >= below) && is_free(before))
        return before;
    if (before < 0 && is_free(0))
        return 0;
    for (double down = below; usual.y + down < hud_height; ++down)
        if (is_free(down))
            return down;
    for (double up = 0; usual.y - up > 0; ++up)
        if (is_free(-up))
            return -up;
    return 0;
}

// Returns the place of the first line of a list that has made way. The player may be at the upper edge of the view.
point first_line_place(const player& who, const std::vector<prompt>& prompts, double way)
{
    const point usual = line_place(who, 0);
    const double down = way > 0 ? way + line_pitch * (std::ssize(prompts) - 1) : way;
    return {usual.x, std::max(usual.y + down, half_a_line)};
}

// Returns the place for a single label: above the player, or below him while speech, a panel or a list is there.
point label_place(const player& who)
{
    constexpr double to_below = 31, half_width = 50;
    const speech_text* const speech = speech_text_of(who);
    const point at = world_space_to_gui_space(who.position());
    const rectangle above{at.x - half_width, at.y - 19, at.x + half_width, at.y - 9};
    const bool crowded = ammo_choice_now().change_ammo_now || !this_room().interactions.list.empty() || speech
        || speech_covers(above) || hud_panel_covers(above);
    const double past_hint = speech ? std::max(speech->draw_offset_y, 0.0) : 0;  // some hints are also written below the player
    return at + point{0, crowded ? to_below + past_hint : 0};
}

prompt loot_prompt(const container& chest, const std::string& text)
{
    if (ai_roaming_body_is_marked(chest))
        return {(ai_roaming_body_needs_warning(chest) ? "! " : "") + text, rgb(214, 106, 106)};
    return chest.already_looted ? prompt{text, rgb(108, 108, 108)} : prompt{text};
}

std::string wording_of(const interaction& offer, const player& who)
{
    if (offer.code == enum_p_int::enter && is_in_raid()) {
        const auto* way = dynamic_cast<const entrance*>(find_instance(offer.target));
        if (way && !way->custom_text.empty())
            return way->custom_text;
        if (is_indoors(who.position()))
            return "Exit";
    }
    if (offer.code == enum_p_int::quest_interact) {
        const auto task = quest_objective_at(offer.quest_slot, offer.objective);
        if (task && !task->objective->text_prompt.empty())
            return task->objective->text_prompt;
    }
    return std::string(p_int_text(offer.code));
}

bool shows_offers(const player& who)
{
    return !this_room().interactions.list.empty() && (who.state == player_state::move || who.state == player_state::dummy)
        && !ammo_choice_now().change_ammo_now && !speech_hides_prompts() && !radial_menu_is_open();
}

prompt prompt_for(const interaction& offer, const player& who)
{
    const std::string text = language_get_string(wording_of(offer, who));
    const auto* chest = offer.code == enum_p_int::loot ? dynamic_cast<const container*>(find_instance(offer.target)) : nullptr;
    return chest ? loot_prompt(*chest, text) : prompt{text};
}

std::vector<prompt> offered_prompts(const player& who)
{
    std::vector<prompt> prompts;
    for (const interaction& offer : this_room().interactions.list)
        prompts.push_back(prompt_for(offer, who));
    return prompts;
}

void draw_frame_around(const instance& thing)
{
    constexpr point margin{2, 2};
    const rectangle box = thing.bounding_box();
    const point corner = world_space_to_gui_space(point{box.left, box.top} - margin);
    const point opposite = world_space_to_gui_space(point{box.right, box.bottom} + margin);
    const draw_scope scope;
    drawing().colour = hud_selected;
    draw_rectangle(corner.x, corner.y, opposite.x, opposite.y, true);
}

}

void draw_ammo_choice(const player& who)
{
    const ammo_choice& choice = ammo_choice_now();
    if (who.state != player_state::move || !choice.change_ammo_now)
        return;
    use_hud_font(horizontal::centre, vertical::middle);
    std::vector<prompt> types;
    for (int i = 0; i < std::ssize(choice.list_ammo_id); ++i)
        types.push_back({item_get_name(choice.list_ammo_id[i]) + " (" + to_text(choice.list_ammo_qnt[i]) + ")"});
    const point start = first_line_place(who, types, way_past_speech(who, types));
    for (int i = 0; i < std::ssize(types); ++i) {
        const point at = start - point{0, line_pitch * i};
        draw_text_outlined(at, types[std::size_t(i)].text, i == choice.change_ammo_scelta ? hud_selected : white);
    }
}

void draw_jam_prompt(const player& who)
{
    if (!is_told_of_jam(who) || radial_menu_is_open())
        return;
    use_hud_font(horizontal::centre, vertical::top);
    const point at = label_place(who) - point{0, 19} + language_font_offset();
    draw_text_outlined_with_control(at, language_get_string("faction.inter.jam"), input_action::fix_jam);
}

void draw_reloading_label(const player& who)
{
    if (who.reloading && who.hp >= 0 && !exists(family::exit_screen) && !radial_menu_is_open())
        draw_text_sopra_character(label_place(who), language_get_string("player.text.reloading"));
}

void draw_grenade_aim(const player& who)
{
    constexpr double base_away = 8, half_base = 2;
    if (!who.arms_holder)
        return;
    const item_id grenade = who.arms_holder->item_id;
    if (!item_fits_category(grenade, "grenade") || item_grenade_get_throw_type(grenade) == "GRENADE_throw_no_move")
        return;
    const double way = direction(who.position(), aim_point());
    const double reach = std::min(std::max(distance(who.position(), aim_point()), item_grenade_get_throw_min(grenade)),
        item_grenade_get_throw_max(grenade));
    const point from = world_space_to_gui_space(who.position());
    const point base = from + step_towards(way, base_away), aside = step_towards(way + 90, half_base);
    const draw_scope scope;
    drawing().colour = white;
    drawing().alpha = 0.6;
    draw_triangle(base + aside, base - aside, from + step_towards(way, reach));
}

void move_interaction_prompts(const player& who)
{
    if (this_room().interactions.list.empty())
        *offers_way = 0;
    if (!shows_offers(who))
        return;
    const draw_scope scope;
    use_hud_font(horizontal::centre, vertical::middle);
    *offers_way = way_past_speech(who, offered_prompts(who), *offers_way);
}

void draw_interaction_prompts(const player& who)
{
    if (!shows_offers(who))
        return;
    const interaction_offer& offer = this_room().interactions;
    const std::vector<prompt> prompts = offered_prompts(who);
    use_hud_font(horizontal::centre, vertical::middle);
    // When several prompts have the same text, a frame shows which thing the selected one is about. It is drawn before the list,
    // so that it crosses none of its words.
    if (const auto chosen = std::size_t(offer.selected);
        chosen < prompts.size() && std::ranges::count(prompts, prompts[chosen].text, &prompt::text) > 1)
        if (const instance* const meant = find_instance(offer.list[chosen].target))
            draw_frame_around(*meant);
    const point start = first_line_place(who, prompts, *offers_way);
    // Of a list that is too long for the view, the lowest lines make way for the chosen one. After a fight with a nest, many
    // bodies lie together.
    const int lines_above = int((start.y - half_a_line) / line_pitch);
    const int lowest = std::max(0, offer.selected - lines_above);
    for (int i = lowest; i < std::ssize(prompts); ++i) {
        const bool selected = i == offer.selected;
        const prompt& shown = prompts[std::size_t(i)];
        const input_action control = selected || last_input_keyboard() ? input_action::interact
            : i < offer.selected                                       ? input_action::navigation_down
                                                                       : input_action::navigation_up;
        const point at = start - point{0, line_pitch * (i - lowest)};
        const controlled_text drawn = draw_text_outlined_with_control(at, shown.text, control,
            shown.tint.value_or(selected ? hud_selected : white), control == input_action::interact ? 1 : 0);
        if (selected && offer.list.size() > 1)
            draw_sprite("s_hud_selector", 0, {drawn.x - drawn.width / 2 - 5, drawn.y}, 1, 1, 0, hud_selected);
    }
}

bool is_stuck(const player& who) { return !is_out_of_world(who.state) && overlap(who, family::solid); }

void draw_stuck_notice(const player& who)
{
    if (!is_stuck(who))
        return;
    const char* const advice =
        last_input_keyboard() ? "misc.debug.you_are_stuck_hold_ctrl_and_press_wasd" : "misc.debug.you_are_stuck_flick_the_stick";
    use_hud_font(horizontal::centre, vertical::top);
    const std::string text = text_split(language_get_string(advice), 360, true);
    draw_text_outlined({hud_width / 2, 230 - (text_height(text) - text_height("M"))}, text, white);
}
