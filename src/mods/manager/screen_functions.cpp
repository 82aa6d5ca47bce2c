/*
 * Gives the mod screens their functions to list, describe, switch, move, delete and reload mods. A
 * screen works with two numbers: a position in its list, and an index among all known mods, which
 * UiModMapIDtoOrder returns for a position. The functions made by of_mod take the index, find the
 * record and hand it to one of the small functions here. These read the live lists, so a change
 * shows in the next call.
 */
#include "mods/manager/screen_functions.h"

#include "core/log.h"
#include "core/random.h"
#include "core/text.h"
#include "engine/graphics/draw.h"
#include "engine/system/system.h"
#include "mods/manager/mod_deletion.h"
#include "mods/manager/mod_lists.h"
#include "mods/manager/mod_meta.h"
#include "mods/mod_data.h"
#include "mods/mod_runtime.h"
#include "mods/mod_warnings.h"
#include "mods/workshop/installed_mods.h"
#include "mods/workshop/uploader.h"
#include "ui/state.h"
#include "world/location.h"

namespace {

constexpr std::size_t longest_sub_header = 58;  // characters
constexpr colour failed_colour = rgb(210, 161, 161);
constexpr const char* workshop_page = "https://steamcommunity.com/sharedfiles/filedetails/?id=";

// Makes a function for screens that takes the index of a mod. For a wrong index, it returns undefined.
template <auto Function> value of_mod(const value&, arguments given)
{
    // The fallback -1 matches no mod. The reference keeps the record alive while the function
    // runs, which matters for delete_mod, as it takes the mod out of the map.
    const ref<ModData> mod(mod_at_index(argument(given, 0).whole(-1)));
    if (!mod)
        return {};
    // A void call can't be turned into a value, so such functions answer undefined.
    if constexpr (std::is_void_v<decltype(Function(*mod))>) {
        Function(*mod);
        return {};
    } else {
        return Function(*mod);
    }
}

// Returns the index of the mod at a position in the screen's list. Enabled mods come first, in their load order.
value index_at_position(int position)
{
    const known_mods& mods = mods_known();
    const auto enabled = std::ssize(mods.Mods_Order);
    if (position < 0 || position >= enabled + std::ssize(mods.Mods_Off))
        return {};
    // With 2 enabled and 3 disabled mods, position 1 is the second enabled one, position 3 is
    // Mods_Off[1], and position 5 is already out of range.
    return modding_utility_string_to_num(position < enabled ? mods.Mods_Order[position] : mods.Mods_Off[position - enabled]);
}

std::string name(const ModData& mod) { return mod.mod_name; }
// This and the next two use the texts kept by mod_meta_of, so repeated calls don't read the file
// again.
std::string author(const ModData& mod) { return mod_meta_of(mod).author; }
std::string description(const ModData& mod) { return mod_meta_of(mod).description; }
std::string version(const ModData& mod) { return mod_meta_of(mod).version; }
int order(const ModData& mod) { return mods_load_order_position(mod.mod_name); }
// Goes by the load order, not by the record's enabled flag.
bool is_on(const ModData& mod) { return order(mod) >= 0; }

std::string whole_error(const ModData& mod)
{
    if (!mod.failed_to_compile)
        return {};
    // A failed mod gives some text even when no message was stored.
    return mod.compile_error && !mod.compile_error->empty() ? *mod.compile_error : "error";
}

std::string sub_header(const ModData& mod)
{
    if (!mod.failed_to_compile)
        return author(mod);
    // Each inner call takes out one line break, so a third one would stay. "Code failure in:
    // a\nb\nc" ends as "Error:abc", and longer texts are cut to fit one row.
    const std::string joined = replace_first(replace_first(whole_error(mod), "\n", ""), "\n", "");
    return substring(replace_first(joined, "Code failure in: ", "Error:"), 0, longest_sub_header);
}

colour sub_header_colour(const ModData& mod) { return mod.failed_to_compile ? failed_colour : white; }

// A mod that is switched off and on again loses its old place and goes to the end of the order.
void toggle(const ModData& mod) { modding_utility_changeOn(mod.mod_name, !is_on(mod)); }
// For the first mod, 0 - 1 gives -1, which is clamped back to 0, so nothing moves and the answer
// is false. A disabled mod is refused before the position counts.
bool move_up(const ModData& mod) { return mods_load_order_move(mod.mod_name, order(mod) - 1); }
bool move_down(const ModData& mod) { return mods_load_order_move(mod.mod_name, order(mod) + 1); }
void delete_mod(const ModData& mod) { mod_delete(mod.mod_name); }

// Loads the mods again, but only in the main menu. During a paused game, this would clear tables that the next save needs, and
// free sprites that are on the screen.
void refresh()
{
    if (!is_in_menu())
        return trace("Mods can be reloaded in the main menu only.");
    trace("Assert: Refresh button has been clicked.");
    mods_reload_gamedata();
    // Cleared after the reload, so that a request made during it is covered too.
    uiGetData().set("modding_menu_needs_refresh", false);
}

value open_workshop_page(const value&, arguments given)
{
    // The argument is a workshop id and not a mod's index, so this function doesn't go through
    // of_mod. An id of 0 opens nothing.
    if (const workshop_item item = workshop_item_of(argument(given, 0)))
        open_url(workshop_page + std::to_string(item));
    return {};
}

value UiModGetSingleCreatorIsMe(const value&, arguments)
{
    constexpr const char* labels[] = {"You", "Anton", "Darya", "Fedir", "Ilse", "Marek", "Oksana"};
    // Picks a label at random and ignores the arguments. The 7 labels have the indices 0 to 6.
    return labels[cosmetic_random().whole(0, std::ssize(labels) - 1)];
}

value no_answer(const value&, arguments) { return {}; }

// clang-format off
constexpr ui_exposed_function rows[] = {
    {"ModsFailedToCompile", [](const value&, arguments) -> value { return mods_known().Mods_Failed_To_Compile; }},
    {"UiModGetAnyDirty", [](const value&, arguments) -> value { return mods_known().Mods_Is_Dirty; }},
    {"UiModGetCount", [](const value&, arguments) -> value { return mods_known().Mods_Data.size(); }},
    {"UiModMapIDtoOrder", call<index_at_position>},

    {"UiModGetSingleName", of_mod<name>},
    {"UiModGetSingleFolder", of_mod<name>},
    {"UiModGetSingleCreatorName", of_mod<author>},
    {"UiModGetSingleDescription", of_mod<description>},
    {"UiModGetSingleVersion", of_mod<version>},
    {"UiModGetSingleOn", of_mod<is_on>},
    {"UiModGetSingleOrder", of_mod<order>},
    {"UiModGetSingleError", of_mod<whole_error>},
    {"UiModGetSingleWarnings", of_mod<mods_warnings>},
    {"UiModGetSubHeader", of_mod<sub_header>},
    {"UiModGetSubHeaderColour", of_mod<sub_header_colour>},

    {"UiModSetSingleToggle", of_mod<toggle>},
    {"UiModSetSingleOrderUp", of_mod<move_up>},
    {"UiModSetSingleOrderDown", of_mod<move_down>},
    {"UiModDelete", of_mod<delete_mod>},
    {"UiModRefresh", call<refresh>},

    {"ugc_upload", call<ugc_upload>},
    {"UiModCloseUploadWindow", call<ugc_end_uploads>},
    {"UiModOpenWorkshop", open_workshop_page},

    // No screen of the game uses these.
    {"UiModSetSingleCreatorIsMe", UiModGetSingleCreatorIsMe},
    {"UiModGetSingleCreatorHashed", no_answer},
    {"UiModGetSingleVersionGame", no_answer},
    {"UiModGetSingleVersionModdingSystem", no_answer},
    {"UiModSetSingleOrder", no_answer},
};
// clang-format on

}

// The rows exist as long as the program runs, so the returned table may refer to them.
function_table mod_manager_functions() { return rows; }
