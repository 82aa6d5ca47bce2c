/*
 * Registers the game's widget classes with the framework under the names that screens use for
 * them. The template argument decides which class is built and the string which name asks for it,
 * so changing a string cuts off the screens that still use the old one. A new widget needs its
 * header included here and a line in the function.
 */
#include "game_ui/widgets/widgets.h"

#include "game_ui/inventory/grid.h"
#include "game_ui/inventory/item_slot.h"
#include "game_ui/minimap/map_page.h"
#include "game_ui/widgets/buttons.h"
#include "game_ui/widgets/meters.h"
#include "game_ui/widgets/slider.h"
#include "game_ui/widgets/text.h"
#include "game_ui/widgets/tooltip_rows.h"
#include "ui/environment.h"

void add_game_widgets()
{
    uiAddBoxType<class_ui_text>("UiText");
    uiAddBoxType<class_ui_text_action>("UiTextAction");
    uiAddBoxType<class_ui_version_text>("UiVersionText");
    uiAddBoxType<class_ui_modal_back>("UiModalBack");

    uiAddBoxType<class_ui_text_button>("UiTextButton");
    uiAddBoxType<class_ui_toggle_button>("UiToggleButton");
    uiAddBoxType<class_ui_context_menu_button>("UiContextMenuButton");
    uiAddBoxType<class_ui_icon_toggle_button>("UiIconToggleButton");
    uiAddBoxType<class_ui_sprite_button>("UiSpriteButton");

    // The box name need not resemble the class name: class_ui_inventory is known to screens as
    // UiDnDInventory.
    uiAddBoxType<class_ui_inventory>("UiDnDInventory");
    uiAddBoxType<class_ui_item_slot>("UiItemSlot");
    uiAddBoxType<class_ui_tooltip_meter>("UiTooltipMeter");
    uiAddBoxType<class_ui_tooltip_text>("UiTooltipText");

    uiAddBoxType<class_ui_pda_hp_bar>("UiPDAHpBar");
    uiAddBoxType<class_ui_pda_skill_bar>("UiPDASkillBar");
    uiAddBoxType<class_ui_pda_skill_specialize>("UiPDASkillSpecialize");
    uiAddBoxType<class_ui_reputation_bar>("UiReputationBar");
    uiAddBoxType<class_ui_geiger_counter_needle>("UiGeigerCounterNeedle");

    uiAddBoxType<class_ui_horizontal_slider>("UiHorizontalSlider");
    uiAddBoxType<class_ui_vertical_scrollbar>("UiVerticalScrollbar");

    // The minimap registers its boxes in a function of its own.
    add_minimap_widgets();
}
