/*
 * Keeps the stash pages, their icons and the count of unlocked pages in one database of the slot.
 * A stack on its way in has its place settled first, by a search through the unlocked pages or by
 * force in the corner of the first. One shared helper then appends it to the page's list, writes
 * the page back and refreshes the screen if that page is open. Totals and searches go over the
 * lists of unlocked pages. Icons are one list indexed by page, and a page's title follows from its
 * icon.
 */
#include "inventory/stash_pages.h"

#include "core/log.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "inventory/inventory_screen.h"
#include "inventory/loot_arrays.h"
#include "inventory/placements.h"
#include "items/loot_grid.h"
#include "ui/state.h"
#include "world/location.h"

#include <algorithm>

namespace {

constexpr const char *database = "chest", *storage = "Storage";

// Page 3 becomes "chest_3". for_each_stash_page finds pages by the same prefix, so the two have to
// change together.
std::string section_of(int page) { return "chest_" + std::to_string(page); }

// The position in `pictures` is the number that the slot stores for a page, so a new order would
// change the icons of existing saves. `name` is what stash_get_title has translated, and icons may
// share one, as 2 and 3 do with "Ammo".
struct stash_picture {
    const char *name, *sprite;
};
// clang-format off
constexpr stash_picture pictures[stash_sprite_count] = {
    {"none", "s_stash_blank"},        {"Medications", "s_stash_medication"}, {"Ammo", "s_stash_ammo"},
    {"Ammo", "s_stash_ammo_2"},       {"Junk", "s_stash_junk"},              {"Food", "s_stash_food"},
    {"Scrap", "s_stash_scrap"},       {"Armors", "s_stash_armor"},           {"Weapons", "s_stash_weapon"},
    {"Keys", "s_stash_key"},          {"Grenades", "s_stash_grenade"},       {"Valuables", "s_stash_valuable"},
    {"Injectors", "s_stash_injector"},
};
// clang-format on

const stash_picture& picture_at(int picture)
{
    // 0 to 12 pass; 13 equals the count and is reported.
    if (picture < 0 || picture >= stash_sprite_count)
        trace_error("Stash sprite with index ", picture, " not recognized");
    return pictures[picture];
}

// The number of the icon of each page. This is the stored list itself, or a new one.
ref<array> chosen_pictures()
{
    // A new list holds 0, no icon, for 14 pages. It reaches the slot only when stash_sprite_set
    // writes it.
    constexpr int pages = 14;
    const ref<array> stored(db_read_ext(database, storage, "stash_sprite").as_array());
    return stored ? stored : make_ref<array>(value_list(pages, value(0)));
}

// Sets the placement but not the position, so the caller has to settle that beforehand.
void lay_on_page(int page, const ref<array>& stacks, const loot& stack)
{
    stack.set_placement(placement::other_side);
    stacks->push(stack.data());
    stash_set_page(page, stacks);
    if (uiGetData().get("stash_page") == value(page))
        inventory_screen_show(stack);
}

}

// Selects by the prefix of the section instead of counting, so gaps between page numbers do no
// harm, and "Storage" in the same database isn't taken for a page. A section without a list under
// "items" is passed over.
void for_each_stash_page(const std::function<void(const ref<array>& stacks, std::string_view section)>& visit)
{
    const ref<record> chest = db_get_data(database);
    for (const record::member& section : chest->members())
        if (section.name.view().starts_with("chest_"))
            if (const ref<array> stacks(section.content["items"].as_array()); stacks)
                visit(stacks, section.name.view());
}

// The clamp makes a stored 0 count as 1 and a stored 70 as 64, so loops over the pages run at
// least once.
int stash_get_unlocked() { return std::clamp(db_read_ext(database, storage, "slot now", 1).whole(1), 1, most_stash_pages); }

ref<array> stash_get_page(int page)
{
    // A new list isn't part of the database yet: what is pushed into it lasts only if
    // stash_set_page follows.
    const ref<array> stacks(db_read_ext(database, section_of(page), "items").as_array());
    return stacks ? stacks : make_ref<array>();
}

void stash_set_page(int page, ref<array> stacks)
{
    // Replaces the whole section with a record whose one key is "items", so another key kept there
    // would be lost.
    db_get_data(database)->set(section_of(page), ref<record>(new record{{"items", std::move(stacks)}}));
    if (is_in_hub())
        db_force_save_soft(database);
}

void increase_storage_slot(int pages)
{
    // The limit applies on reading, not here: 62 pages plus 5 stores 67, which stash_get_unlocked
    // gives back as 64.
    const int unlocked = stash_get_unlocked() + pages;
    db_open(database);
    db_write(storage, "slot now", unlocked);
    db_close();
}

// An index into the result is not a page number. If only pages 0 and 2 have lists, page 2 comes at
// index 1.
std::vector<ref<array>> stash_get_unlocked_pages()
{
    std::vector<ref<array>> pages;
    for (int page = 0; page < stash_get_unlocked(); ++page)
        if (const ref<array> stacks(db_read_ext(database, section_of(page), "items").as_array()); stacks)
            pages.push_back(stacks);
    return pages;
}

bool stash_put(const loot& stack)
{
    for (int page = 0; page < stash_get_unlocked(); ++page) {
        const ref<array> stacks = stash_get_page(page);
        // Which cells are taken isn't stored, so each try rebuilds the grid from the stacks of the
        // page.
        class_loot_grid grid(inventory_columns, inventory_rows);
        grid.PlaceFromInventoryLootArray(*stacks);
        if (!loot_grid_put(grid, stack))
            continue;
        lay_on_page(page, stacks, stack);
        return true;
    }
    return false;
}

void stash_squeeze_in(const loot& stack)
{
    // No grid is asked, which is why this can't fail for lack of room. Page 0 is always unlocked.
    stack.move_to(0, 0, 0);
    lay_on_page(0, stash_get_page(0), stack);
}

double stash_get_total_of_item(item_id item)
{
    double total = 0;
    for (const ref<array>& page : stash_get_unlocked_pages())
        total += loot_array_get_total_of_item(*page, item);
    return total;
}

bool stash_item_exists(item_id item)
{
    return std::ranges::any_of(
        stash_get_unlocked_pages(), [&](const ref<array>& page) { return loot_array_item_exists(*page, item); });
}

double stash_get_total_value()
{
    double total = 0;
    for (const ref<array>& page : stash_get_unlocked_pages())
        total += loot_array_get_total_value(*page);
    return total;
}

int stash_get_sprite_index(int page)
{
    // An unknown number in the slot, such as 13, becomes 0 here, so that the title never asks
    // picture_at for it.
    const int picture = chosen_pictures()->at(page).whole();
    return picture >= 0 && picture < stash_sprite_count ? picture : 0;
}

void stash_sprite_set(int page, int picture)
{
    if (page < 0 || page >= stash_get_unlocked())
        return;
    const ref<array> chosen = chosen_pictures();
    chosen->set(page, picture);
    db_open(database);
    db_write(storage, "stash_sprite", chosen);
    db_close(true);  // the hub saves it with everything else
    // Comes after the write, because stash_get_title reads the icon back from the slot.
    record& shown = uiGetData();
    if (shown.get("stash_page") == value(page))
        shown.set("loot_name", stash_get_title(page));
}

sprite_id stash_get_sprite_database(int picture) { return picture_at(picture).sprite; }
std::string_view stash_get_name(int picture) { return picture_at(picture).name; }

std::string stash_get_title(int page)
{
    // Page 2 with icon 3 gets the text for "Ammo"; without an icon it gets the text for "ui.stash"
    // and the number 3, as players count from 1.
    const int picture = stash_get_sprite_index(page);
    if (picture)
        return language_get_string(stash_get_name(picture));
    return language_get_string("ui.stash") + " " + std::to_string(page + 1);
}

void stash_sprite_sync() { uiGetData().set("stash_sprite_array", chosen_pictures()); }
