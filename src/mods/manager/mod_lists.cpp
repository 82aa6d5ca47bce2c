/*
 * Changes the lists of enabled and disabled mods in memory and then writes them to disk. The
 * record's enabled flag, the two name lists and the two files describe the same state, so
 * modding_utility_changeOn updates them together, while mods_load_order_move touches just the
 * order and its file. A failed write leaves the lists changed and warns the player.
 */
#include "mods/manager/mod_lists.h"

#include "core/files.h"
#include "core/find.h"
#include "core/json.h"
#include "core/log.h"
#include "engine/system/system.h"
#include "mods/load_order.h"
#include "mods/mod_data.h"

#include <algorithm>
#include <iterator>

namespace {

void mods_load_order_save()
{
    const auto names = make_ref<array>();
    for (const std::string& name : mods_known().Mods_Order)
        names->push(name);
    if (write_file(mods_list_path(mods_order_file), json_write_compact(names)))
        return;
    trace("Mods: could not write \"", mods_order_file, "\".");
    mods_warn_of_lost_change();
}

// Changes one entry of the file and keeps all others, also those of mods that no longer exist. If the file can't be read, it is
// written anew from the known mods.
void save_enabled(const std::string& name, bool on)
{
    ref<record> enabled(json_read(mods_list_path(mods_enabled_file)).content.as_record());
    if (!enabled) {
        enabled = make_ref<record>();
        for (const auto& [known, mod] : mods_known().Mods_Data)
            enabled->set(known, mod->enabled);
    }
    enabled->set(name, on);
    if (!mods_enabled_write(enabled))
        mods_warn_of_lost_change();
}

}

ModData* mod_at_index(int index)
{
    // The index follows the map's sorting by name, so switching or moving a mod doesn't change it.
    const auto& mods = mods_known().Mods_Data;
    return index >= 0 && index < std::ssize(mods) ? std::next(mods.begin(), index)->second.get() : nullptr;
}

// Searches enabled and disabled mods alike. The 0 for an unknown name is also the first mod's
// index, so the result alone doesn't show the failure.
int modding_utility_string_to_num(const std::string& name)
{
    auto& mods = mods_known().Mods_Data;
    if (const auto found = mods.find(name); found != mods.end())
        return static_cast<int>(std::distance(mods.begin(), found));
    error_box(
        "Error: inside modding_utility_string_to_num() we were given a string we couldnt match to a mod that was on. String: "
        + name);
    return 0;
}

int mods_load_order_position(const std::string& name)
{
    const std::vector<std::string>& order = mods_known().Mods_Order;
    const auto found = std::ranges::find(order, name);
    return found == order.end() ? -1 : static_cast<int>(found - order.begin());
}

bool mods_load_order_move(const std::string& name, int position)
{
    std::vector<std::string>& order = mods_known().Mods_Order;
    const int from = mods_load_order_position(name);
    if (from < 0)
        return false;
    // The name was found, so the list isn't empty and the upper bound isn't below 0, as std::clamp
    // requires.
    const int to = std::clamp(position, 0, static_cast<int>(order.size()) - 1);
    if (to == from)
        return false;
    std::string moved = std::move(order[from]);
    // The target counts in the finished list, so it needs no correction here: moving A to 2 in A,
    // B, C leaves B, C and then gives B, C, A.
    order.erase(order.begin() + from);
    order.insert(order.begin() + to, std::move(moved));
    mods_load_order_save();
    return true;
}

void modding_utility_changeOn(const std::string& name, bool on)
{
    if (ModData* mod = mods_find(name))
        mod->enabled = on;
    known_mods& mods = mods_known();
    // A mod that is already in its list keeps its place. The name must not refer to an element of
    // these lists, as the erasing below shifts them.
    std::vector<std::string>& joined = on ? mods.Mods_Order : mods.Mods_Off;
    if (!contains(joined, name))
        joined.push_back(name);
    std::erase(on ? mods.Mods_Off : mods.Mods_Order, name);
    save_enabled(name, on);
    mods_load_order_save();
}
