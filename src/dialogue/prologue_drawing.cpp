// The drawing of the prologue: the black screen at the beginning, and the banner that tells the player what to do next.

#include "core/text.h"
#include "dialogue/prologue.h"
#include "dialogue/prologue_director.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game_ui/control_glyphs.h"
#include "game_ui/hud/hud_parts.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/message_box.h"
#include "game_ui/minimap/map_page.h"
#include "game_ui/world_texts.h"
#include "inventory/inventory.h"
#include "player/input/gamepad.h"
#include "player/input/key_bindings.h"
#include "player/loadout.h"
#include "player/player.h"
#include "ui/drawing_helpers.h"
#include "world/debug_mode.h"
#include "world/families.h"
#include "worldgen/raid_map.h"

namespace {

using stage = prologue_director::stage;

// The rows of `looks` must be in the order of the stages, because the stage number is the index.
// Without an objective no banner shows. The name appears only in the debug lines.
struct stage_look {
    std::string_view name = {}, objective = {};
    input_action control = input_action::none;
    std::string_view objective_by_pad = {};  // for a gamepad, where that works differently
};

// clang-format off
constexpr stage_look looks[] = {
    {"black_screen"},
    {"text_wake_up_1"},
    {"text_wake_up_2"},
    {"fade_in"},
    {"npc_introduction"},
    {"wolves_growl"},
    {"npc_grab_a_gun",                    "tutorial.loot_the_chest_and_equip_a_gun"},
    {"",                                  "tutorial.equip_your_backpack"},
    {"reload_gun",                        "tutorial.to_reload", input_action::reload},
    {},
    {"wolves_attack_spawn_enemies"},
    {"check_if_wolves_alive"},
    {},
    {"npc_hit"},
    {"player_look_for_medical_box",       "tutorial.find_the_medical_box_up_north"},
    {"player_loot_medical_box",           "tutorial.loot_the_medical_box"},
    {"",                                  "tutorial.clear_weapon_jam", input_action::fix_jam},
    {"player_go_back_to_npc",             "tutorial.go_back_to_viktor"},
    {"player_give_medkit",                "tutorial.give_medkit_to_viktor"},
    {"npc_has_medkit"},
    {"player_heal",                       "tutorial.open_inventory_for_medkit", input_action::inventory, "tutorial.use_medkit_by_pad"},
    {"npc_after_player_heal"},
    {"player_trade",                      "tutorial.trade_with_viktor"},
    {"npc_says_find_letter"},
    {"",                                  "tutorial.to_open_the_device", input_action::device},
    {"player_open_map",                   "tutorial.click_on_the_map_icon"},
    {"player_add_marker",                 "tutorial.to_add_a_marker", input_action::inventory_quick_move},
    {"player_look_for_letter",            "tutorial.find_the_body_to_the_east"},
    {"",                                  "tutorial.loot_the_letter_from_the_body"},
    {"player_looted_body",                "tutorial.go_to_the_extraction_point"},
    {"player_throw_bolt"},
    {"player_throw_bolt_towards_anomaly", "tutorial.to_throw_a_bolt_at_the_anomaly", input_action::bolt, "tutorial.to_choose_the_bolt"},
    {"player_has_thrown_bolt"},
    {"player_avoid_anomalies",            "tutorial.avoid_the_anomalies"},
    {"player_go_to_extraction",           "tutorial.go_to_the_extraction_point"},
    {"last"},
};
// clang-format on
static_assert(std::size(looks) == stage::last + 1);

// Numbers outside the table give its first or last row: -3 gives the row of `black_screen`.
const stage_look& look_of(int state) { return looks[std::clamp<int>(state, 0, stage::last)]; }

// Starts from the row of the stage and replaces it where the player's situation calls for other
// advice. The order of the tests is their precedence: a missed speech, for example, comes before
// rounds left in a chest.
stage_look look_now(const prologue_director& story, const player& me)
{
    // This is a copy, because the objective may be changed below and the table is constant.
    stage_look look = look_of(story.state);
    // `chest_found` stays true once the player has been at the chest, so this advice doesn't
    // return when he walks away.
    if (story.state == stage::npc_grab_a_gun && !story.chest_found)
        return {.objective = "tutorial.to_walk_to_the_bag", .control = input_action::up};
    if (story.misses_speech)
        return look_of(stage::player_go_back_to_npc);
    if (story.chest_with_rounds.living())
        return {.objective = "tutorial.retrieve_your_ammunition"};
    // These two stages need the map page. If the player has closed it, he is led back step by
    // step: to the map icon while the device is open, otherwise to the device itself.
    if ((story.state == stage::player_open_map || story.state == stage::player_add_marker) && !minimap_is_open())
        return look_of(me.state == player_state::pda ? stage::player_open_map : stage::player_open_device);
    if (!look.objective_by_pad.empty() && !last_input_keyboard())
        look.objective = look.objective_by_pad;
    if (story.state == stage::equip_backpack && story.backpack_in_chest)
        return {.objective = "tutorial.retrieve_your_backpack"};
    // With no backpack in the chest or the inventory there is nothing to equip, so the banner
    // stays away until the stage ends.
    if (story.state == stage::equip_backpack && !story.loadout_has_backpack)
        return {};
    // The gun may never have jammed, or be cleared already while the timer runs.
    if (story.state == stage::player_clear_jam && !player_loadout_get_jammed(me, me.weapon_slot_now))
        look = {};
    // These are the stages from 15 to 22 that ask nothing of the player at the moment, such as
    // `npc_has_medkit` or a jam that has just been cleared. The gap is used to remind him of a
    // backpack that he carries but doesn't wear.
    const bool has_a_moment =
        look.objective.empty() && story.state >= stage::player_loot_medical_box && story.state <= stage::player_trade;
    if (has_a_moment && !player_loadout_exists(me, placement::backpack) && inventory_category_exists("backpack"))
        return look_of(stage::equip_backpack);
    return look;
}

// Returns the text for a control that consists of several keys, a stick or a mouse button. Empty for a single key or button,
// which is drawn as a picture.
std::string spelled_out(input_action control)
{
    using enum input_action;
    // The four keys are joined without blanks, so W, A, S and D become "WASD".
    if (control == up && last_input_keyboard())
        return get_kb_string(up) + get_kb_string(left) + get_kb_string(down) + get_kb_string(right);
    if (control == up)
        return language_get_string("tutorial.left_stick");
    // On a gamepad this falls through to the empty text, and the button is drawn as a picture.
    if (control == inventory_quick_move && last_input_keyboard())
        return language_get_string("tutorial.right_mouse_button");
    return {};
}

// `banner_now` makes it, for drawing as well as for `prologue_banner_area`, so the reported area
// matches what is drawn.
struct banner {
    std::string text;
    input_action control = input_action::none;  // a key or button that is drawn as a picture
    rectangle inside = {};                      // of its frame
};

// Returns what the banner says at the moment, if it shows.
std::optional<banner> banner_now(const prologue_director& story)
{
    constexpr double middle = 240, height = 14, margins = 48, least_margins = 20;
    // The advice for a player who is stuck in a wall is in the same place as the banner.
    if (!player_local_state_is(player_state::move, player_state::pda) || is_stuck(*local_player()))
        return {};
    const stage_look look = look_now(story, *local_player());
    if (look.objective.empty())
        return {};
    const draw_scope scope;
    // The font must be set before the widths are measured, because they depend on it.
    language_set_font(0);
    const std::string prefix = spelled_out(look.control);
    banner shown{.text = (prefix.empty() ? "" : prefix + " ") + language_get_string(look.objective)};
    // A control that is spelled out in the text must not appear as a picture too.
    if (prefix.empty())
        shown.control = look.control;
    // Only the name of a key varies in width here. A gamepad button has to fit into the normal
    // margins.
    const bool has_key = shown.control != input_action::none && last_input_keyboard();
    const double key_width = has_key ? text_width(get_kb_string(shown.control)) : 0;
    // For a text 100 wide and a key name 10 wide, the margins stay 48, and half the width is 74:
    // the banner reaches from 166 to 314. A key name 40 wide needs 60, which makes half the width
    // 80.
    const double half = (text_width(shown.text) + std::max(margins, key_width + least_margins)) / 2;
    // On the map page the banner is at the top, because the lower edge has buttons and help. Elsewhere it is at the
    // bottom, above a message.
    const double top = minimap_is_open() ? 50 : message_box_shown() ? 218 : 230;
    shown.inside = {middle - half, top, middle + half, top + height};
    return shown;
}

void draw_banner(const banner& shown)
{
    // Looked up once, when the first banner is drawn.
    static const sprite_id box = sprite_by_name("s_box_prologue");
    draw_box(box, shown.inside.left, shown.inside.top, shown.inside.width(), shown.inside.height(), 0.9);
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::middle;
    // The height is 14, so the text is centred one unit below the middle.
    const point place{shown.inside.centre().x, shown.inside.top + 8};
    if (shown.control != input_action::none)
        draw_text_outlined_with_control(place, shown.text, shown.control);
    else
        draw_text_outlined(place, shown.text, white);
}

}

// Works the banner out anew at each call and adds 4 on each side for the frame. A banner from 166
// to 314 therefore gives an area from 162 to 318. There is none without a director or while no
// banner shows.
std::optional<rectangle> prologue_banner_area()
{
    constexpr double frame = 4;
    const prologue_director* const story = the_prologue();
    const std::optional<banner> shown = story ? banner_now(*story) : std::nullopt;
    return shown ? std::optional(shown->inside.grown(frame)) : std::nullopt;
}

void prologue_director::on_gui_draw() const
{
    if (!raid_is_playable() || exists(family::exit_screen))
        return;
    const gui_scope hud(hud_width, hud_height);
    const draw_scope scope;
    language_set_font(0);
    if (const std::optional<banner> shown = banner_now(*this))
        draw_banner(*shown);
    // This is outside the test for the banner, so the debug lines also appear in stages without
    // one.
    if (general_debug())
        draw_debug_lines();
}

void prologue_director::draw_debug_lines() const
{
    // The banner may have been drawn just before in the same scope and has left the text centred,
    // so both alignments are set again.
    drawing().align_x = horizontal::left;
    drawing().align_y = vertical::top;
    const std::string lines = "state : " + std::string(look_of(state).name)
        + join_text({"\ntimer_go : ", int(timer_go), "\ntimer : ", timer, "\ntimer_max : ", timer_max});
    draw_text({10, 150}, lines, {.separation = 10, .tint = white});
}

// The black cover stays complete until `fade_in` lowers the alpha, and at 0 nothing more is drawn.
void prologue_director::on_gui_end() const
{
    if (!raid_is_playable() || screen_alpha <= 0)
        return;
    const gui_scope hud(hud_width, hud_height);
    const draw_scope scope;
    drawing().colour = black;
    drawing().alpha = screen_alpha;
    // The rectangle goes 10 beyond each edge, so no strip of the picture stays visible at the
    // border.
    draw_rectangle(-10, -10, hud_width + 10, hud_height + 10);
    // `text_now` keeps the last line after these stages, so without this test it would still be
    // there during the fade.
    if (state != text_wake_up_1 && state != text_wake_up_2)
        return;
    language_set_font(0);
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::top;
    // Rounding up shows a letter as soon as its first half is counted: 0.5 and 1 give one letter,
    // 1.5 gives two.
    draw_text({hud_width / 2, hud_height / 2}, substring(text_now, 0, std::size_t(round_up(text_counter))),
        {.tint = white, .alpha = 1});
}
