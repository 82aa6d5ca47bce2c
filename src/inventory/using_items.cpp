/*
 * Carries out "Use" and "Consume" for a stack. loot_action_use_now() saves the inventory, then
 * looks for a handler in two tables, first by the item's category and then by its id. A handler
 * tests its conditions before it spends the item, and a refusal usually reaches the player as a
 * message. Items used with the hands go on to player_use_item(), while kits, books and containers
 * take effect here. Uses that change the hub also write the save.
 */
#include "inventory/using_items.h"

#include "ai/roaming/places.h"
#include "core/find.h"
#include "core/random.h"
#include "engine/world/layers.h"
#include "environment/light/holiday_lights.h"
#include "environment/weather/forecast.h"
#include "foundation/helpers.h"
#include "foundation/player_messages.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "game_ui/inventory/item_elements.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/minimap/markers.h"
#include "inventory/inventory.h"
#include "inventory/inventory_screen.h"
#include "inventory/stash_pages.h"
#include "items/weapons.h"
#include "mods/mod_events.h"
#include "player/item_use.h"
#include "player/local_player.h"
#include "progression/achievements.h"
#include "progression/base_module_table.h"
#include "progression/hub_base.h"
#include "progression/skills.h"
#include "progression/statistics.h"
#include "quests/quest_state.h"
#include "ui/layers.h"
#include "world/location.h"
#include "worldgen/free_spot.h"

#include <algorithm>

namespace {

constexpr const char* only_in_bunker = "You can only use this item in the bunker";
constexpr const char* stash_is_open = "Cannot upgrade storage while stash is open!";
constexpr const char* module_installed = "The module has been installed";
constexpr const char* already_installed = "You already have this module installed";

// A use with an arm animation closes the screen, so that the player sees it and can aim a grenade.
void use_with_hands(const loot& stack)
{
    // A refusal leaves the screen open and only shows the message.
    if (!player_use_item(stack))
        return tell_player("item.use.hands_busy");
    if (ui_inventory_root())
        ui_inventory_close_all();
}

// Unlike use_with_hands(), this leaves the inventory open after a successful use.
void inject(const loot& injector)
{
    if (!player_use_item(injector))
        tell_player("item.use.hands_busy");
}

void throw_grenade(const loot& grenade)
{
    // The hub is ruled out before the hands are asked, so a refused grenade starts no arm
    // animation.
    if (is_in_hub())
        return tell_player("You can not use this item in the bunker!");
    use_with_hands(grenade);
}

void take_out_of_container(const loot& box)
{
    if (box.container_amount() <= 0)
        return tell_player("This container is empty");
    // A box worn as equipment, or used with the inventory closed, gives nothing and shows no
    // message.
    if (!ui_inventory_root() || inventory_position_is_equipment(box.placement()))
        return;
    const item_id content = item_container_get_item_id(box.item());
    // One use takes out one full stack at most. With a stack limit of 60 and 150 in the box, three
    // uses give 60, 60 and 30.
    const double quantity = std::min<double>(item_get_stack_max(content), box.container_amount());
    const loot stack = class_loot(content, quantity, 0, 0, 0, box.placement());
    loot_set_from_chest(stack, true);
    // The box is reduced only after the new stack has found room, so a full inventory costs
    // nothing.
    if (ui_inventory_add_loot(stack, box.placement(), ui_item_class(), false))
        loot_decrement_container_amount(box, quantity);
    else
        tell_player("Not enough inventory space!");
}

// Repairs

struct repair_texts {
    // The messages for one kind of target, which let weapons and armor share repair().
    const char *no_fit, *done, *too_low, *too_high;
};

// Tests the fit, then the lower and the upper limit. The kit is spent only after these have
// passed, so a refusal never costs a kit.
void repair(const loot& kit, const loot& target, bool fits, const repair_texts& texts)
{
    if (!fits)
        return tell_player(texts.no_fit);
    const double before = target.durability();
    // Limits are compared with whole points. A condition of 39.7 counts as 39, so it is too low
    // for a minimum of 40 but still passes a maximum of 39.
    if (std::floor(before) < item_repair_get_condition_min(kit.item()))
        return tell_player(texts.too_low);
    // The separate test for 100 refuses a target in full condition even if the kit's own maximum
    // would admit it.
    if (std::floor(before) > item_repair_get_condition_max(kit.item()) || before >= 100)
        return tell_player(texts.too_high);
    // The gain is cut off at 100: a condition of 95 with a gain of 10 ends at 100, not 105.
    target.set_durability(std::clamp(before + item_repair_get_condition_gain(kit.item()), 0.0, 100.0));
    tell_player(texts.done);
    loot_decrement(kit);
    stat_increment("tot_items_repaired");
    steam_stat_increment("itemsrepaired");
    // Mods hear of a repair only if the condition really rose, and they get the values before and
    // after it.
    if (target.durability() > before)
        mods_perform_event("item_repaired", target.item(), before, target.durability(), "kit");
}

void repair_weapon(const loot& kit)
{
    // Works on the weapon in the first slot only. If that slot is empty, nothing happens and the
    // kit is kept.
    if (const loot weapon = inventory_find_loot(placement::weapon_1))
        repair(kit, weapon, item_repair_caliber_fits_weapon(kit.item(), weapon.item()),
            {"This repair kit doesn't match the weapon's caliber", "Weapon repaired",
                "The weapon's condition is too low for this repair kit",
                "The weapon's condition is too high for this repair kit"});
}

void repair_armor(const loot& kit)
{
    // Works on the armor that is worn. Without any, nothing happens and the kit is kept.
    if (const loot armor = inventory_find_loot(placement::armor))
        repair(kit, armor, repair_fits_armor(kit.item(), armor.item()),
            {"Armor class doesn't match with the repair kit", "Armor repaired",
                "The armor's condition is too low for this repair kit", "The armor's condition is too high for this repair kit"});
}

// Books

struct book_subject {
    // Pairs the book that teaches a skill with the one that takes its levels back, so both uses
    // share one table.
    std::string_view book, book_to_forget;
    legacy_skill skill;
};
// clang-format off
constexpr book_subject books[] = {
    {"book_cardio", "book_cardio_r", legacy_skill::fitness},
    {"book_style", "book_style_r", legacy_skill::style},
    {"book_shooting", "book_shooting_r", legacy_skill::shooting},
    {"book_charisma", "book_charisma_r", legacy_skill::charisma},
    {"book_medicine", "book_medicine_r", legacy_skill::medicine},
    {"book_cooking", "book_cooking_r", legacy_skill::cooking},
    {"book_gunsmith", "book_gunsmith_r", legacy_skill::gunsmith},
};
// clang-format on

void learn(const loot& book)
{
    const auto* subject = find_in(books, book.item().view(), &book_subject::book);
    // Asked before the level is touched, because a difficulty may grant nothing for the skill. The
    // book is kept then.
    if (subject && skill_gain(subject->skill, 1) <= 0)
        return tell_player("You learn nothing from this book on this difficulty");
    // level_up_skill() is a test and the change itself: once it returns true the level has risen,
    // so the book must be taken below.
    if (!subject || !level_up_skill(subject->skill, 1))
        return tell_player("You can't use this book: max level reached");
    const db_batch batch;  // no write of the slot may lack both the book and its level
    loot_decrement(book);
    // Skills are written at once only in the hub.
    if (is_in_hub())
        save_skill_and_base();
}

void unlearn(const loot& book)
{
    if (!is_in_hub())
        return tell_player(only_in_bunker);
    const auto* subject = find_in(books, book.item().view(), &book_subject::book_to_forget);
    // Groups the loss of the book with the changed skill, as in learn().
    const db_batch batch;
    // The book is spent only if respec_skill() reports success.
    if (subject && respec_skill(subject->skill))
        loot_decrement(book);
    save_skill_and_base();
}

// The hub

int stash_pages_of(item_id kit)
{
    // Starts at 1 because each level is measured against the one before it. If levels 0 to 2 had
    // 4, 6 and 9 pages, "base_storage_2" would add 3.
    for (std::size_t level = 1; level < std::size(stash_pages_at_level); ++level)
        if (kit.view() == concat("base_storage_", level))
            return stash_pages_at_level[level] - stash_pages_at_level[level - 1];
    // Kits for other modules end here, and 0 tells upgrade_module() to leave the stash alone.
    return 0;
}

// Raises an installed module by one level. All refusals come before the batch, so nothing is
// written or spent unless the upgrade goes ahead.
void upgrade_module(const loot& kit)
{
    if (!is_in_hub())
        return tell_player("You can install modules only in the bunker");
    // This holds for kits of other modules too, not only for those that enlarge the stash.
    if (ui_stash_is_open())
        return tell_player(stash_is_open);
    // An id that names no module becomes base_component::none, so that the calls below still get a
    // valid value.
    const base_component module = base_find_component(item_base_upgrade_get_id(kit.item()).view()).value_or(base_component::none);
    if (!base_module_get_installed(module))
        return tell_player("You don't have this module installed");
    const int level = base_module_get_level(module);
    // The kit names the level that the module has now, not the one it leads to. A kit that
    // requires 1 turns level 1 into 2 and is refused at level 2. At the highest level even a
    // matching kit is refused.
    if (level != item_base_upgrade_get_lvl_req(kit.item()) || level == base_module_get_max_level(module))
        return tell_player("Module and building kit levels do not match");
    const db_batch batch;  // writes the new level, the used kit and the quest together
    base_module_set_level(module, level + 1);
    save_skill_and_base();
    // Only storage kits give pages, and they give just the difference between the two levels.
    if (const int pages = stash_pages_of(kit.item()); pages > 0)
        increase_storage_slot(pages);
    tell_player(module_installed);
    loot_decrement(kit);
    complete_base_building_quest();
    quest_save();
    mods_perform_event("base_module_upgraded", base_component_to_name(module), level, level + 1);
}

// Adds a single page without touching the level of a module, unlike the storage kits in
// upgrade_module().
void add_stash_page(const loot& kit)
{
    if (!is_in_hub())
        return tell_player(only_in_bunker);
    // The number of pages must not change under a stash that is on screen.
    if (ui_stash_is_open())
        return tell_player(stash_is_open);
    loot_decrement(kit);
    increase_storage_slot(1);
    tell_player("Stash upgraded");
}

void hang_up_lights(const loot& kit)
{
    if (!is_in_hub())
        return tell_player(only_in_bunker);
    // The flag keeps a second kit from being spent on lights that already hang.
    if (luci_natale().built)
        return tell_player(already_installed);
    loot_decrement(kit);
    // The flag in memory, the entry in the save and the layer of the room must change together.
    // Without the layer the lights would count as built but stay hidden.
    luci_natale().built = true;
    db_write_ext("general", "Christman", "lights built", true);
    show_layer("Natale_luci", true);
}

void build_weather_station(const loot& kit)
{
    if (!is_in_hub())
        return tell_player(only_in_bunker);
    // Tested before the kit is taken, so a second kit is not lost.
    if (weather_get_kit_built())
        return tell_player(already_installed);
    loot_decrement(kit);
    weather_build_kit();
    tell_player(module_installed);
}

// Some of the swamp's ground lies across the water, and nobody can walk there.
std::optional<free_spot> free_spot_in_reach()
{
    constexpr int most_tries = 100;
    // This first draw counts as a try, so there are at most 100 draws. The limit keeps the loop
    // from running on where little ground can be reached. An empty result ends it at once and goes
    // to the caller.
    std::optional<free_spot> spot = get_random_free_spot();
    for (int tries = 1; tries < most_tries && spot && ai_roaming_is_cut_off({spot->x, spot->y}); ++tries)
        spot = get_random_free_spot();
    return spot;
}

// The minimap's marker lies near the stash, not on it.
void reveal_phantom_stash(const loot& paper)
{
    constexpr int marker_kind = 8;
    constexpr double vagueness = 10;  // cells
    if (!map_is(area_id::swamp))
        return tell_player("You can only use this item in the swamp");
    const std::optional<free_spot> spot = free_spot_in_reach();
    // The paper is still there at this point, so the player can try again.
    if (!spot)
        return tell_player("Failed to get a free spot. Please try again.");
    loot_decrement(paper);
    create(kind_by_name("chest_phantom_stash"), {spot->x, spot->y});
    // The marker is moved by a random distance of up to 10 cells in a random direction. The chest
    // itself stays at the spot that was found.
    const double away = game_random().real(vagueness);
    const point off = step_towards(game_random().real(360), away);
    // The offset is in cells, so it is added to the spot's cell coordinates gx and gy and not to x
    // and y, where the chest was created.
    minimap_add_interesting_marker(cell_of(spot->gx + off.x, 1), cell_of(spot->gy + off.y, 1), marker_kind);
    tell_player("Stash location added to the minimap.");
}

// Ties a name to its handler. The name is a category in by_category and an item id in by_item.
struct use_row {
    std::string_view name;
    void (*use)(const loot& stack);
};
// clang-format off
constexpr use_row by_category[] = {
    {"medication", use_with_hands},   {"injector", inject},           {"grenade", throw_grenade},
    {"repair_weapon", repair_weapon}, {"repair_armor", repair_armor}, {"container", take_out_of_container},
    {"book", learn},                  {"book_r", unlearn},
    {"upgrade_base_kit", upgrade_module}, {"base_storage_use", add_stash_page},
};
// For single items that need a handler of their own, whatever their category is.
constexpr use_row by_item[] = {
    {"natale_luci_kit", hang_up_lights}, {"weather_kit", build_weather_station}, {"paper_phantom", reveal_phantom_stash},
};
// clang-format on

void use_by(std::span<const use_row> rows, key name, const loot& stack)
{
    // A name without a row does nothing and shows no message.
    if (const auto* row = find_in(rows, name.view(), &use_row::name))
        row->use(stack);
}

}

void loot_action_consume_now(const loot& food)
{
    // Handed to player_use_item() as a callback. It captures the item's id by value, so it does
    // not depend on the stack still being there when it runs.
    const auto begun = [item = food.item()] {
        if (ui_inventory_root())
            ui_inventory_close_all();
        // The function is looked up when the callback runs. An item without a consumable part or
        // without a function just skips the call.
        const consumable_part* const part = item_get(item).part<consumable_part>();
        if (const ref<function> of_a_mod{part ? part->consume_function.as_function() : nullptr})
            (*of_a_mod)();
    };
    // Without a local player nothing happens, and no message is shown.
    if (player_exists_local() && !player_use_item(food, begun))
        tell_player("item.use.hands_busy");
}

void loot_action_use_now(const loot& stack)
{
    // Runs before the checks, so the inventory is written even if the use then comes to nothing.
    inventory_write_to_db();
    // Kept apart from the stack, because a handler of the first lookup may spend the stack while
    // the second lookup still needs the id.
    const item_id item = stack.item();
    if (!player_exists_local() || stack.quantity() <= 0)
        return;
    // The letter only opens its window. It returns before the tables and is not used up.
    if (item == "letter_mv2") {
        uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/modal_letter_mv2.ui", key("letter layer"));
        return;
    }
    // Both lookups run. An item with its category in one table and its id in the other would be
    // used twice, so avoid such a pair of rows.
    use_by(by_category, item_get_category(item), stack);
    use_by(by_item, item, stack);
}

bool repair_fits_armor(item_id kit, item_id armor)
{
    // A kit may serve several armor classes, and one match is enough.
    const auto classes = item_repair_get_armor_class(kit);
    return contains(classes, item_armor_get_class(armor));
}
