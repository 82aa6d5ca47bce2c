/*
 * Finds the prompt of an interaction by using its code as an index into one table. The order of
 * the texts must therefore follow the enumerators exactly, including an empty text for the unused
 * code 33 between `end_rich` (32) and `end_immortal` (34). The assertion compares only the
 * lengths, so it notices a forgotten text but not two that are swapped.
 */
#include "world/interactions.h"

namespace {

// clang-format off
constexpr std::string_view prompts[] = {
    "",
    "difficulty.menu.loot", "ui.stash", "faction.inter.talk", "faction.inter.sleep", "faction.inter.enter",
    "faction.inter.interact", "crafting.menu.craft", "faction.inter.open", "faction.inter.investigate", "faction.inter.interact",
    "faction.inter.interact", "faction.inter.jam", "faction.inter.fix", "npc.name.mark", "faction.inter.place_analyzer",
    "faction.inter.activate_gps", "faction.inter.open_the_valve", "faction.inter.place_dynamite", "Place camera",
    "faction.inter.turn_on_lights",
    "faction.inter.read", "faction.inter.rip_out_the_tongue_and_eyes", "faction.inter.give_medkit", "faction.inter.switch_on_off",
    "faction.inter.change_color_1", "faction.inter.change_color_2", "faction.inter.change_mode", "faction.inter.change_timer",
    "faction.inter.give_milk", "faction.inter.interact",
    "faction.inter.interact", "misc.insert.i_want_to_be_rich", "", "misc.insert.i_want_to_be_immortal",
    "misc.insert.i_want_peace_with_everyone", "I want all this to end", "Leave this reality alone", "Destroy everything",
    "menu.endgame.resurrect_igor_and_mr_junk",
    "ui.button.reset", "faction.inter.no_armor", "faction.inter.class_1", "faction.inter.class_2", "faction.inter.class_3",
    "faction.inter.class_4", "faction.inter.class_5", "faction.inter.class_6",
    "faction.inter.turn_on", "faction.inter.turn_off", "faction.inter.volume_up", "faction.inter.volume_down",
    "faction.inter.next_track", "faction.inter.add_cassette", "faction.inter.enable_loop", "faction.inter.disable_loop",
    "faction.inter.track_info",
    "faction.inter.towards_npp", "faction.inter.npp_teleport_back", "faction.inter.open", "faction.inter.pick_up_letter_mv2",
};
// clang-format on
static_assert(std::size(prompts) == static_cast<std::size_t>(enum_p_int::count));

}

std::string_view p_int_text(enum_p_int code)
{
    // A negative code turns into a huge index, so this one comparison catches codes below the
    // range as well as `count` (61) and above. They get an empty text, as `none` and 33 do.
    const auto index = static_cast<std::size_t>(code);
    return index < std::size(prompts) ? prompts[index] : std::string_view();
}
