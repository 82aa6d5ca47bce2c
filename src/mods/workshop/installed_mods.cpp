/*
 * Keeps the list of workshop items as compact JSON, and turns the ids and folders in it into forms
 * that can be compared. Changes go through a full read and a full write, so a caller that holds an
 * older list would overwrite newer entries.
 */
#include "mods/workshop/installed_mods.h"

#include "core/files.h"
#include "core/json.h"
#include "core/log.h"
#include "core/text.h"
#include "mods/load_order.h"

#include <charconv>

namespace {

// This is 2 to the power of 53. Above it a double can't hold every whole number, so the id might
// be that of another item.
constexpr double largest_exact_number = 9007199254740992.0;

std::string list_path() { return mods_list_path(mods_installed_file); }

// "mods/5/" and "mods/5" both give "mods/5". A text of separators alone gives an empty one.
std::string_view without_last_separator(std::string_view folder) { return folder.substr(0, folder.find_last_not_of("/\\") + 1); }

}

ref<array> installed_mods_read() { return ref<array>(json_read(list_path()).content.as_array()); }

void installed_mods_write(const ref<array>& entries)
{
    const std::string text = json_write_compact(entries);
    // An unchanged list isn't written again, which matters because the checker calls this
    // repeatedly.
    if (read_file(list_path()) != text && !write_file(list_path(), text))
        trace("Mods: could not write \"installed_mods.json\".");
}

workshop_item installed_item_in(std::string_view folder)
{
    workshop_item found = 0;
    if (const ref<array> entries = installed_mods_read())
        for (const value& entry : *entries)
            if (without_last_separator(entry["folder"].text()) == without_last_separator(folder))
                found = workshop_item_of(entry["workshop_id"]);
    return found;
}

void installed_mods_remove(workshop_item item)
{
    const ref<array> entries = installed_mods_read();
    if (!entries)
        return;
    std::erase_if(entries->items, [item](const value& entry) { return workshop_item_of(entry["workshop_id"]) == item; });
    installed_mods_write(entries);
}

workshop_item workshop_item_of(const value& written)
{
    if (written.is_number()) {
        const double number = written.number();
        return number >= 1 && number <= largest_exact_number ? static_cast<workshop_item>(number) : 0;
    }
    const std::string_view digits = trim(written.text());
    const char* const last = digits.data() + digits.size();
    workshop_item item = 0;
    const auto [end, error] = std::from_chars(digits.data(), last, item);
    // The whole text has to be digits: "12a" stops before the end and gives 0, as does a number
    // too large for the type.
    return error == std::errc() && end == last ? item : 0;
}
