// The game's own data, where one file has to agree with another.

#include "items/item_data.h"

#include "items/attachments.h"
#include "items/item_getters.h"
#include "items/item_lookups.h"
#include "items/loot_grid.h"
#include "items/weapons.h"

#include <doctest/doctest.h>

namespace {

// Loads the real content instead of made-up items, so a failure here points at the data.
struct game_content : item_data {
    game_content() : item_data(SOURCE_ROOT "/content") {}
};

std::vector<key> items_of(std::string_view category)
{
    std::vector<key> found;
    for (const key id : gamedata("item").ids)
        if (item_fits_category(id, category))
            found.push_back(id);
    return found;
}

}

TEST_CASE("every item has all that its category needs")
{
    game_content content;
    // Guards against a list that failed to load, over which the loop below would pass without
    // checking anything.
    CHECK(gamedata("item").ids.size() > 560);
    for (const key id : gamedata("item").ids)
        CHECK_MESSAGE(item_get(id).complete, id.str());
    CHECK_MESSAGE(!content.logged("lacks"), content.log);
}

TEST_CASE("weapons, ammunition, attachments and repair kits go together")
{
    game_content content;
    const std::vector<key> kits = items_of("repair_weapon"), attachments = items_of("w_mod");
    for (const key weapon : item_all_weapon_array()) {
        CAPTURE(weapon.str());
        CHECK(item_ammo_fits_weapon(item_weapon_get_ammo(weapon), weapon));
        // Exactly two repair kits must suit each weapon: none would leave it beyond repair, and a
        // third would mean that calibers overlap.
        CHECK(
            std::count_if(kits.begin(), kits.end(), [&](key kit) { return item_repair_caliber_fits_weapon(kit, weapon); }) == 2);
        for (const key position : mod_positions()) {
            // A position may have no default part; item_exists is then false and the fit is not
            // asked for.
            const key mounted = item_weapon_pos_get_default_id(weapon, position);
            if (item_exists(mounted))
                CHECK((item_mod_fits_weapon(mounted, weapon) && item_mod_fits_position(mounted, position)));
            // Holds in both directions: a needed position comes filled, and a position that comes
            // filled is a needed one.
            CHECK(item_weapon_pos_get_needed(weapon, position) == item_exists(mounted));  // it can fire as it comes
            const auto goes_there = [&](key attachment) {
                return item_mod_fits_weapon(attachment, weapon) && item_mod_fits_position(attachment, position);
            };
            if (item_weapon_pos_get_moddable(weapon, position))  // the workbench offers no place that nothing can fill
                CHECK_MESSAGE(std::ranges::any_of(attachments, goes_there), position.str());
        }
    }
    // The other way round: each attachment must go onto at least one weapon, or it would be of no
    // use to the player.
    for (const key attachment : attachments) {
        CAPTURE(attachment.str());
        const auto goes_on = [&](key weapon) {
            return item_mod_fits_weapon(attachment, weapon) && std::ranges::any_of(mod_positions(), [&](key position) {
                // Positions that begin with "att_" count even where the weapon itself offers no
                // such place, since they can belong to a mounted part such as a handguard.
                return item_mod_fits_position(attachment, position)
                    && (item_weapon_pos_get_moddable(weapon, position) || position.str().starts_with("att_"));
            });
        };
        CHECK(std::ranges::any_of(item_all_weapon_array(), goes_on));
    }
}

TEST_CASE("a starting loadout fits into the bag and holds what the first day needs")
{
    game_content content;
    REQUIRE(gamedata("loadouts").ids.size() >= 6);
    for (const key id : gamedata("loadouts").ids) {
        CAPTURE(id.str());
        // The items are placed one after another in the order of the data, so that order decides
        // whether they fit.
        class_loot_grid bag(8, 11);
        key weapon, rounds;
        bool medicine = false, food = false, water = false;
        const value items = gamedata("loadouts").records->get(id)["items"];
        for (std::size_t i = 0; i < items.size(); ++i) {
            const key item(items.at(i)["id"].text());
            CAPTURE(item.str());
            // An entry without a stack size counts as one.
            CHECK(items.at(i)["stack"].number(1) <= item_get_stack_max(item));
            const auto place = bag.TryPlace(item);
            // Must stop here on failure, since the place is read right after.
            REQUIRE(place);
            // Each item has to fit unturned.
            CHECK(place->rot == 0);
            bag.Place(*place, item);
            // The last weapon listed and the first ammunition are the pair compared below, so the
            // data has to list the matching rounds before others.
            weapon = item_fits_category(item, "weapon") ? item : weapon;
            rounds = item_fits_category(item, "ammo") && !rounds ? item : rounds;
            medicine |= item == key("medikit_long");
            // Food and water each need one single item that gives more than 9; smaller ones are
            // not added up.
            food |= item_fits_category(item, "consumable") && item_consumable_get_energy(item) > 9;
            water |= item_fits_category(item, "consumable") && item_consumable_get_thirst(item) > 9;
        }
        CHECK(item_ammo_fits_weapon(rounds, weapon));
        CHECK((medicine && food && water));
    }
}
