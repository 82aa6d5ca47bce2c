/*
 * Draws a small box of control hints in the HUD, each line with a key name or gamepad button and a
 * translated text. action_prompts_draw asks situation_now for the one situation that holds, takes
 * the rows of the table that match it and the device in use, measures them, and draws the box
 * unless it would cover an open tooltip. What it knows of quest rewards and tooltips comes from
 * the shared record behind uiGetData. action_prompts_begin_frame clears the two quest flags there,
 * so the reward hint appears only if both are set again between that call and the drawing.
 */
#include "game_ui/inventory/action_prompts.h"

#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "foundation/settings.h"
#include "game_ui/control_glyphs.h"
#include "game_ui/hud/look.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/inventory/item.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trade_screen.h"
#include "game_ui/widgets/look.h"
#include "player/input/gamepad.h"
#include "player/input/key_bindings.h"
#include "player/local_player.h"
#include "ui/building.h"
#include "ui/drawing_helpers.h"
#include "ui/environment.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/location.h"

#include <algorithm>

namespace {

constexpr double row_height = 12, glyph_column = 17;

enum class situation { none, inventory, carrying, trade, map, reward };

// One row of the table. Rows of the same situation appear from top to bottom in table order, and
// `text` is a key for language_get_string.
struct prompt {
    situation when;
    input_action action;
    const char* text;
    bool pad_only;
};
// clang-format off
constexpr prompt prompts[] = {
    {situation::carrying, input_action::inventory_rotate_item, "item.rotate", false},
    {situation::carrying, input_action::inventory_split, "controls.tooltip.split", false},
    {situation::inventory, input_action::inventory_quick_move, "item.quick_move", false},
    {situation::inventory, input_action::inventory_tooltip, "ui.popup.item_info", true},
    {situation::inventory, input_action::radial_menu_right, "item.context.use", true},
    {situation::trade, input_action::inventory_tooltip, "ui.popup.item_info", true},
    {situation::trade, input_action::interact, "item.quick_move", true},
    {situation::map, input_action::none, "map.navigate", true},
    {situation::map, input_action::inventory_quick_move, "Add/Remove Marker", true},
    {situation::reward, input_action::inventory_tooltip, "ui.popup.item_info", true},
};
// clang-format on

// Returns the left edge of the box. It usually stands in the lower right corner. With a stash or the map open there are buttons
// in that corner, so it stands in the middle. In a trade, the middle has the deal's button, so the box stands left of the tabs.
double left_edge(situation now, double width)
{
    constexpr double trader_tabs = 28;
    // Tested first, so a trade keeps its own place even when a stash counts as open too.
    if (ui_is_trading())
        return hud_width - trader_tabs - width;
    return ui_stash_is_open() || now == situation::map ? std::floor((hud_width - width) / 2) : hud_width - width;
}

bool points_at_open_map()
{
    uiClassCommon* const map = uiFindRelaxed(uiLayerGetRoot(key("pda layer")), "minimap scroll box");
    const uiClassCommon* const hovered = map ? map->GetHoverStruct() : nullptr;
    const ui_class* const marker = uiFindBoxType("UiMinimapCustomMarker");
    // Pointing at nothing inside the map also counts as open map; only a hovered custom marker
    // rules it out.
    return map && !(hovered && marker && hovered->GetType() == marker->name());
}

// True when a dialog or a menu over this screen takes its input. Its controls do nothing then, so no box is shown for them.
bool lies_under_dialog(key layer)
{
    // A layer that isn't open has no root and so counts as not covered, which lets the caller test
    // both layers without knowing which is open.
    const uiClassRoot* const screen = uiLayerGetRoot(layer);
    return screen && !uiDefaultOnion().reaches(*screen);
}

situation situation_now()
{
    static const key pda_layer("pda layer");
    if (lies_under_dialog(inventory_layer) || lies_under_dialog(pda_layer))
        return situation::none;
    if (player_local_state_is(player_state::inventory)) {
        // The item pressed last may no longer be dragged, so its dragging state decides. This
        // comes before the trade test, so a carried item gets its own hints during a trade as
        // well.
        const class_ui_item* const pressed = ui_item_last_pressed();
        if (pressed && pressed->GetDragging())
            return situation::carrying;
        return ui_is_trading() ? situation::trade : situation::inventory;
    }
    if (!uiDefaultOnion().HasInputReceiver())
        return situation::none;
    if (player_local_state_is(player_state::pda) && is_in_raid() && points_at_open_map())
        return situation::map;
    const record& shared = uiGetData();
    const bool at_reward = shared.get("quest_open").truthy() && shared.get("quest_reward_hover").truthy();
    return player_local_state_is(player_state::talk) && at_reward ? situation::reward : situation::none;
}

bool covers_tooltip(const rectangle& box)
{
    // Dividing by art_scale brings the tooltip's stored corners to the HUD's scale, in which the
    // box is given.
    const auto edge = [](const char* name) { return uiGetData().get(name).number() / art_scale; };
    return uiGetData().get("tooltip_open").truthy()
        && box.overlaps({edge("tooltip_tl_x"), edge("tooltip_tl_y"), edge("tooltip_br_x"), edge("tooltip_br_y")});
}

struct line {
    input_action action;
    std::string key_label, text;
};

void draw_line(const line& shown, point at, double key_column)
{
    const point text = at + language_font_offset();
    if (!last_input_keyboard()) {
        draw_gamepad_action_button(shown.action, at.x + 8, at.y + 5);
        return draw_text(text + point{key_column, 0}, shown.text);
    }
    // Key names are right-aligned and end 5 pixels before the texts. If the widest is 20,
    // key_column is 26, and a name 12 wide starts at 26 - 5 - 12 = 9.
    draw_text({text.x + key_column - 5 - text_width(shown.key_label), text.y}, shown.key_label, {.tint = hud_selected});
    draw_text(text + point{key_column, 0}, shown.text);
}

}

void action_prompts_begin_frame()
{
    // The flags may stay old while the setting is off, because action_prompts_draw then doesn't
    // ask for the situation.
    if (!settings_get(setting::display_ftue))
        return;
    uiGetData().set("quest_open", false);
    uiGetData().set("quest_reward_hover", false);
}

void action_prompts_draw()
{
    const situation now = settings_get(setting::display_ftue) ? situation_now() : situation::none;
    if (now == situation::none)
        return;
    const gui_scope hud(hud_width, hud_height);
    const draw_scope scope;
    // Has to come before the loop, so that the widths are measured in the font that is drawn.
    language_set_font(0);
    const bool by_pad = !last_input_keyboard();
    std::vector<line> lines;
    double widest_key = 0, widest_text = 0;
    for (const prompt& row : prompts) {
        if (row.when != now || (row.pad_only && !by_pad))
            continue;
        lines.push_back({row.action, by_pad ? "" : get_kb_string(row.action), language_get_string(row.text)});
        widest_key = std::max(widest_key, text_width(lines.back().key_label));
        widest_text = std::max(widest_text, text_width(lines.back().text));
    }
    // For a trade, the map and a reward every row is `pad_only`, so with keyboard and mouse
    // nothing is left to show.
    if (lines.empty())
        return;

    const double key_column = by_pad ? glyph_column : widest_key + 6;
    // Two lines with a key_column of 26 and a widest text of 60 give a width of 94 and a height of
    // 25.
    const double width = key_column + widest_text + 8, height = row_height * double(lines.size()) + 1;
    const point corner{left_edge(now, width), hud_height - height};
    // The box is 4 pixels smaller each way than the space reserved, so in the lower right corner
    // it ends 4 pixels before both screen edges.
    const rectangle box{corner.x, corner.y, corner.x + width - 4, corner.y + height - 4};
    if (covers_tooltip(box))
        return;
    draw_box("s_box_testo_pop_up", box.left, box.top, box.width(), box.height(), 1);
    for (std::size_t i = 0; i < lines.size(); ++i)
        draw_line(lines[i], corner + point{0, row_height * double(i)}, key_column);
}
