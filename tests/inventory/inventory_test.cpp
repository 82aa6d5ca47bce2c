/*
 * Runs the inventory code against a new pockets world for each case: a case lays out stacks, calls
 * an operation and then reads back stacks, totals, player fields or heaps on the ground. Two ways
 * of adding things matter here: put writes a stack into the array just as told, while
 * inventory_add_item looks for a place and so is itself under test. Cases that need a raid call
 * depart and come_back, which switch the database that the inventory functions work on. The last
 * two cases build a small screen by hand, hang it into the shared onion and clear that onion when
 * they end.
 */
#include "inventory/pockets.h"

#include "foundation/save_files.h"
#include "game_ui/screen_host.h"
#include "inventory/carry_weight.h"
#include "inventory/inventory_screen.h"
#include "inventory/loadouts.h"
#include "inventory/loot_actions.h"
#include "items/item_getters.h"
#include "items/mod_container.h"
#include "items/weapon_modding.h"
#include "player/equipment.h"
#include "player/new_game.h"
#include "ui/building.h"
#include "ui/host.h"
#include "ui/layers.h"

#include <doctest/doctest.h>

namespace {

void set_rule(difficulty rule, bool on) { difficulty_set(difficulty_get_internal_name(int(rule)), on); }

// Pushes the record without looking for room or merging, so it can build states that
// inventory_add_item would not, such as a bag with no free cell. The returned loot and the
// inventory share one record: cases change or read the stack through it later.
loot put(item_id item, double quantity, key where, double x = 0, double y = 0, double rotation = 0)
{
    const loot stack = class_loot(item, quantity, x, y, rotation, where);
    inventory_get_items()->push(stack.data());
    return stack;
}

// Leaves only so many free columns at the right.
void fill_grid(int free_columns)
{
    // One stack goes to each cell, its position being the cell index times loot_cell. What already
    // lies in the bag is neither removed nor avoided.
    for (int y = 0; y < inventory_rows; ++y)
        for (int x = 0; x < inventory_columns - free_columns; ++x)
            put("knife", 1, placement::grid, x * loot_cell, y * loot_cell);
}

// What the inventory screen shows a stack with.
class item_on_screen : public uiClassCommon {
public:
    // The type is local to this file, so the inventory code has to find the stack through these
    // registered names instead of the C++ type.
    static constexpr std::string_view class_name = "class_ui_item";
    static void list_members(ui_class& members)
    {
        // The inherited members have to be registered too, or the element would lose those that
        // screens read by name.
        uiClassCommon::list_members(members);
        members.add<&item_on_screen::stack>("loot");
    }
    value stack;
};

}

TEST_CASE_FIXTURE(
    pockets, "what finds no place in its slot goes to the grid, and what finds none there lies at the player's feet")
{
    // The slot is filled directly, so the grenade that asks for it next must be turned away to the
    // grid, and the call still counts as a success.
    put("vodka", 1, key("quick slot 1"));
    CHECK(inventory_add_item("grenade_rgd5", 1, 100, key("quick slot 1")));
    CHECK(inventory_find_loot(key("quick slot 1")).item() == "vodka");
    CHECK(inventory_find_loot(placement::grid).item() == "grenade_rgd5");

    // Both pistols ask for the same slot. A durability of 70 there shows that the first was not
    // displaced, and a total of 2 that the second was not lost.
    inventory_add_item("makarov", 1, 70, placement::weapon_1);
    inventory_add_item("makarov", 1, 30, placement::weapon_1);
    CHECK(inventory_find_loot(placement::weapon_1).durability() == 70);
    CHECK(inventory_get_total_of_item("makarov") == 2);

    // On a raid what finds no room falls to the ground. In the hub it would not be left lying
    // there, as the next case shows.
    depart();
    fill_grid(0);
    CHECK_FALSE(inventory_check_for_space("rope"));
    // False means that the bag did not take the ropes, not that they are gone: both must turn up
    // in a heap.
    CHECK_FALSE(inventory_add_item("rope", 2));
    CHECK(dropped("rope") == 2);
    const instance* heap = first(kind_by_name("chest_general"));
    REQUIRE(heap);
    CHECK(heap->position() == local_player()->position());
    CHECK(get_field(*heap, key("tipo")) == value("discard"));
}

TEST_CASE_FIXTURE(pockets, "what is taken off a gun in the bunker with a full bag waits in the stash, full or not")
{
    const loot rifle = put("mosin", 1, placement::weapon_1);
    fill_grid(0);
    for (const bool stash_is_full : {false, true}) {
        CAPTURE(stash_is_full);
        // The second round gives the first stash page a copy of the crammed bag, so neither has a
        // free cell. The copy is deep because otherwise bag and stash would share their records.
        if (stash_is_full)
            store("chest", "chest_0", "items", deep_copy(inventory_get_items()));
        loot_weapon_mod_attach(rifle, "mod_scope_pu", key("scope"));
        loot_action_execute(rifle, "Detach scope");
        CHECK_FALSE(loot_mod_cont_exists(rifle.mods(), key("scope")));
        // The scope is looked for after a trip survived, so wherever it was put in between, it has
        // to be in the stash by then.
        depart();
        come_back(true);
        CHECK(stash_get_total_of_item("mod_scope_pu") == 1);
        // Each round expects exactly one scope in the stash, so the one from this round has to go
        // first.
        inventory_and_stash_remove_item("mod_scope_pu", 1);
    }
}

TEST_CASE_FIXTURE(pockets, "worn things take no cells, and narrow room is used turned")
{
    // A turned rifle is as wide as it was high. With 8 columns and a height of 2, say, the free
    // strip would begin at column 6, and left is that column times loot_cell.
    const int height = loot_get_footprint("mosin").height, left = (inventory_columns - height) * loot_cell;
    // Were the rifle not wider than high, it would fit the strip unturned and the case would show
    // nothing.
    REQUIRE(height < loot_get_footprint("mosin").width);
    fill_grid(height);
    put("armor_bandit_1", 1, placement::armor, left, 0);  // a slot's own coordinates mean nothing in the grid
    CHECK(inventory_check_for_space("mosin"));
    inventory_add_item("mosin", 1);
    // Relies on a newly added stack being appended to the array.
    const loot rifle(inventory_get_items()->items.back());
    CHECK(rifle.rotation() == 90);
    CHECK(rifle.x() == left);
    CHECK(rifle.y() == 0);
}

TEST_CASE_FIXTURE(pockets, "room for a reward is counted once")
{
    fill_grid(0);
    // One knife lies in each cell, so taking one away opens a single cell.
    inventory_remove_item("knife", 1);
    const double most = item_get_stack_max("bandage");
    const auto reward = [](double first, double second) {
        return value(ref<array>(new array{ref<record>(new record{{"item", "bandage"}, {"amount", first}}),
            ref<record>(new record{{"item", "bandage"}, {"amount", second}})}));
    };
    // The two entries are of the same item and add up to one full stack, 1 + (most - 1), which the
    // single cell can hold. Counting them apart would ask for two cells.
    CHECK(inventory_check_for_space_for_quest(reward(1, most - 1)));
    // One bandage above a full stack needs a second cell, and there is none.
    CHECK_FALSE(inventory_check_for_space_for_quest(reward(most, 1)));
    // The factor scales the amounts before room is sought: a full stack of 5 would become 6 and no
    // longer fit.
    CHECK_FALSE(inventory_check_for_space_for_quest(reward(1, most - 1), 1.2));
}

TEST_CASE_FIXTURE(pockets, "a death costs what the difficulty says, and nothing of the story")
{
    struct {
        difficulty rule;
        const char* lost;
    } const rows[] = {
        {difficulty::hardcore_lose_equipment, "ak_74u_1"},
        {difficulty::hardcore_lose_equipment, "armor_bandit_1"},
        {difficulty::hardcore_lose_equipment, "backpack9"},
        {difficulty::hardcore_lose_ammo, "ammo_9x18"},
        {difficulty::hardcore_lose_medication, "bandage"},
        {difficulty::hardcore_lose_consumable, "vodka"},
        {difficulty::hardcore_lose_keys, "key_gears"},
        {difficulty::hardcore_lose_other, "rope"},
    };
    // Each row gets a round with its rule alone switched on. Rules stay set between rounds, so the
    // others are switched off first. The three equipment rows share a rule, and in each of their
    // rounds all three things must vanish.
    for (const auto& [rule, lost] : rows) {
        CAPTURE(lost);
        for (const auto& [other, item] : rows)
            set_rule(other, false);
        set_rule(rule, true);
        inventory_get_items()->items.clear();
        for (const auto& [other, item] : rows)
            inventory_add_item(item, 1);
        // A key of the story: it must come back even in the round that takes keys.
        inventory_add_item("key_laboratory_elevator", 1);
        local_player()->player_money = 100;
        depart();
        // Makes sure the thing was there at departure, or its absence later would prove nothing.
        CHECK(inventory_get_total_of_item(lost) == 1);
        // Ropes found on the raid must not come back. Afterwards the count is 1 or 0, never 6.
        inventory_add_item("rope", 5);
        // Money is not restored as things are: the player left with 100 and holds the 40 of the
        // raid's record after the death.
        store("raid", "stats", "money", 40);
        come_back(false);
        for (const auto& [other, item] : rows)
            CHECK(inventory_get_total_of_item(item) == (other != rule));
        CHECK(inventory_item_exists("key_laboratory_elevator"));
        CHECK(local_player()->player_money == 40);
    }
}

TEST_CASE_FIXTURE(pockets, "leaving the game on a raid costs what a death does")
{
    set_rule(difficulty::hardcore_lose_equipment, true);
    inventory_add_item("makarov", 1);
    inventory_add_item("rope", 1);
    depart();
    inventory_add_item("vodka", 1);
    // The game ends and starts again with no call to come_back, so the loss has to be worked out
    // from what was saved at departure.
    restart();
    inventory_set_target_db_to_pre_raid();
    CHECK(inventory_get_total_of_item("rope") == 1);
    // The pistol goes by the equipment rule, the vodka because it was found on the raid. Counts
    // are not negative, so a sum of zero means that both are gone.
    CHECK(inventory_get_total_of_item("makarov") + inventory_get_total_of_item("vodka") == 0);
}

TEST_CASE_FIXTURE(pockets, "every beginning has a place for everything")
{
    std::vector<std::string> days;
    for (const key id : gamedata("loadouts").ids) {
        CAPTURE(id.str());
        // Without this a complaint about one loadout would also fail those after it.
        log.clear();
        // The start reads the chosen loadout from here, so it must be stored before the items are
        // handed out.
        store("pre_raid", "loadout", "id", id);
        player_init_new_game_items();
        player_init_new_game_skills();
        CHECK_FALSE(logged("No room"));
        CHECK(db_read_ext("pre_raid", "stats", "money") == value(loadout_get_starting_money(id)));
        // The scope must be mounted on the rifle, which is checked below, and not lie in the bag
        // as a stack.
        CHECK_FALSE(inventory_item_exists("mod_scope_pu"));
        double loose_backpacks = 0;
        std::string day;
        for (const value& v : inventory_get_items()->items) {
            const loot stack(v);
            // A backpack in the grid is carried, not worn. The condition adds 1 for each of those.
            loose_backpacks += item_fits_category(stack.item(), "backpack") && stack.placement() == placement::grid;
            if (stack.item() == "mosin")
                CHECK(loot_mod_cont_get(stack.mods(), key("scope")) == "mod_scope_pu");
            if (item_fits_category(stack.item(), "weapon"))
                day = stack.item().str();
        }
        CHECK(loose_backpacks == 0);
        // Weapon and money together tell one beginning from the next. The check at the end
        // compares neighbours in the list, so the same pair may return further on.
        days.push_back(day + to_text(loadout_get_starting_money(id)));
        // As many stacks must have arrived as the loadout generates, so none was dropped or merged
        // on the way.
        CHECK(loadout_generate_loot(id, inventory_columns, inventory_rows)->size() == inventory_get_items()->size());
    }
    CHECK(days.size() >= 6);
    CHECK(std::ranges::adjacent_find(days) == days.end());
}

TEST_CASE_FIXTURE(pockets, "seasonal things wait in the stash")
{
    store("chest", "chest_0", "items", ref<array>(new array{class_loot("rope", 1).data()}));
    // No flag is set yet, so this call must leave the rope in the stash as it is.
    player_init_event_items();
    CHECK(stash_get_total_of_item("rope") == 1);
    for (const char* flag : {"santa ak", "santa armor", "santa backpack", "santa grenade"})
        store("shared settings", "Christmas event items", flag, true);
    player_init_event_items();
    CHECK(stash_get_unlocked_pages().front()->size() == 8);
    CHECK(stash_get_total_of_item("grenade_christmas") == 5);
}

TEST_CASE_FIXTURE(pockets, "the hub keeps changes without being asked")
{
    db_soft_saves_begin();
    inventory_add_item("rope", 3);
    // The three ropes are written here, but the removal comes after the flush. Finding 2 after the
    // restart shows that the later change was kept as well.
    db_force_save_flush_soft();
    inventory_and_stash_remove_item("rope", 1);
    db_soft_saves_end();
    restart();
    CHECK(inventory_get_total_of_item("rope") == 2);
}

TEST_CASE_FIXTURE(pockets, "armour and a gun that are paid with are no longer worn and held")
{
    inventory_add_item("armor_bandit_1", 1, 100, placement::armor);
    inventory_add_item("makarov", 1, 100, placement::weapon_1);
    // Takes what is worn and held over from the slots into the player's fields, which the removals
    // below must then reset.
    player_init_load_items();
    REQUIRE(local_player()->armor_now == "armor_bandit_1");
    REQUIRE(local_player()->arma_now == "makarov");
    // Armour and gun leave by different functions, and each has to update the player.
    inventory_and_stash_remove_item("armor_bandit_1", 1);
    inventory_remove_item("makarov", 1);
    CHECK(local_player()->armor_now == no_item);
    CHECK(local_player()->arma_now == no_item);
}

TEST_CASE_FIXTURE(pockets, "weapons in hand weigh nothing, a backpack lifts the limit")
{
    // Read before the backpack is worn, since wearing it raises the limit.
    const double limit = local_player()->max_weight;
    inventory_add_item("mosin", 1, 100, placement::weapon_1);
    inventory_add_item("rope", 2);
    inventory_add_item("backpack9", 1, 100, placement::backpack);
    inventory_check_weight();
    // The rifle in its slot is missing from the sum, while the backpack counts with its own weight
    // although it is worn.
    CHECK(local_player()->player_weight == doctest::Approx(2 * item_get_weight("rope") + item_get_weight("backpack9")));
    CHECK(local_player()->max_weight == doctest::Approx(limit + item_backpack_get_weight("backpack9")));
}

TEST_CASE_FIXTURE(pockets, "a screen that lacks some slots leaves them as they are")
{
    const loot worn = put("armor_bandit_1", 1, placement::armor), rope = put("rope", 1, placement::grid);
    put("vodka", 1, placement::grid);  // which the screen has taken away
    const ref<uiClassRoot> screen = uiOpen<uiClassRoot>();
    const auto grid = uiOpen<uiClassCommon>();
    // The identifier names the placement this element stands for. No element stands for the armour
    // slot, which is what protects the armour later.
    grid->identifier = value(placement::grid);
    const auto shown = uiCreate<item_on_screen>();
    shown->stack = rope.data();
    // Screen positions are four times those of the inventory: 64 becomes 16 and 128 becomes 32.
    shown->local = {64, 128, 127, 191};
    // Closes the grid, then the root. The item was created but not opened, so it needs no closing.
    uiClose();
    uiClose();
    uiDefaultOnion().LayerAddTop(screen.get(), key("inventory layer"));
    // Called outside a screen's callback, the function has no screen to read from and must leave
    // all three stacks alone.
    inventory_write_to_db();
    CHECK(inventory_get_items()->size() == 3);  // nobody's callback
    screen->CallbackSet(ui_slot::step, make_function("save", [](arguments) {
        inventory_write_to_db();
        return value();
    }));
    // Now the write runs inside the screen's own step. The vodka has no element in the grid and
    // goes, while the armour stays because its slot is not on the screen.
    uiDefaultOnion().Step();
    CHECK(inventory_get_items()->size() == 2);
    CHECK(inventory_find_loot(placement::armor) == worn);
    CHECK(inventory_find_loot(placement::grid) == rope);
    CHECK(rope.x() == 16);
    CHECK(rope.y() == 32);
    // The onion is shared, so a screen left in it would reach into the next case.
    uiDefaultOnion().Clear();
}

TEST_CASE_FIXTURE(pockets, "what is laid onto another stack until nothing is left is gone from the inventory and its screen")
{
    start_up_screens();
    const double most = item_get_stack_max("ammo_9x18");
    const loot lying = put("ammo_9x18", most - 10, placement::grid), moving = put("ammo_9x18", 15, placement::grid, 16);
    const ref<uiClassRoot> screen = uiOpen<uiClassRoot>();
    const auto below = uiCreate<item_on_screen>(), carried = uiCreate<item_on_screen>();
    below->stack = lying.data();
    carried->stack = moving.data();
    uiClose();
    uiDefaultOnion().LayerAddTop(screen.get(), key("inventory layer"));

    // The lower stack lacks 10, so it takes 10 of the 15. Five are left over, hence false, and the
    // carried element lives on.
    CHECK_FALSE(uiHost().merge_stacks(*carried, *below));
    CHECK(lying.quantity() == most);
    CHECK(moving.quantity() == 5);
    // With 1 lying there the remaining 5 fit, giving 6. The emptied stack must then leave both the
    // array and the screen.
    lying.set_quantity(1);
    CHECK(uiHost().merge_stacks(*carried, *below));
    CHECK(lying.quantity() == 6);
    CHECK(inventory_get_items()->size() == 1);
    CHECK(carried->destroyed());
    CHECK_FALSE(below->destroyed());
    uiDefaultOnion().Clear();
}
