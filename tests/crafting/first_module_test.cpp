// The whole way from a heap of junk to the first delivery, by keys and clicks alone.

#include <doctest/doctest.h>

#include "craftsman.h"
#include "goods.h"

#include "inventory/inventory.h"
#include "player/input/key_bindings.h"
#include "player/player.h"
#include "progression/base_slots.h"
#include "progression/skills.h"

TEST_CASE_FIXTURE(craftsman, "a new player makes a kit, installs the module, uses the kit, collects the output and reads a book")
{
    // Puts the player beside the thing, lets 30 steps pass and then walks towards it with the key
    // held, so that F is pressed from where a player would stand.
    const auto walk_up_from = [&](point place) {
        local_player()->set_position(place);
        step(30);
        hold('W', 25);
    };
    // Takes the last stack in the list, which is the kit just made. It is looked up anew on each
    // call, so nothing else may be added to the pack in between.
    const auto carried = [] { return loot(inventory_get_items()->items.back()); };
    give_materials("base_forge_1");
    walk_up_from(first(kind_by_name("table_workbench_hub"))->position() + point{16, 30});
    press('F');
    REQUIRE(choose("modules_tier_1"));
    step(2);
    REQUIRE(pick("base_forge_1"));
    REQUIRE(choose("craft"));
    REQUIRE(choose("back"));
    step(5);

    open_inventory();
    // The first attempt must be refused without using up the kit, because the same kit is used
    // again once the module is in its slot.
    REQUIRE(act(carried(), "Use"));
    CHECK(was_told("You don't have this module installed"));
    close();
    hold(kb_now(input_action::device), 2);
    for (const char* button : {"pda.page.base", "module 8", "install"})
        REQUIRE(choose(button));
    REQUIRE(choose("close"));
    step(5);
    open_inventory();
    REQUIRE(act(carried(), "Use"));
    close();
    CHECK(base_module_get_level(base_component::forge) == 1);
    // The pack and the stash are both empty: the materials went into the kit, and the kit into the
    // module. Whatever is carried further down can therefore only come from the module.
    CHECK((goods_carried() + goods_in_stash()).text() == "");

    walk_up_from(first(kind_by_name("base_slot_2"))->position() + point{base_slot::side / 2, base_slot::side + 10});
    press('F');
    step(10);
    press('F');
    step(200);
    const std::vector<loot> output = stacks_in(placement::other_side);
    REQUIRE_FALSE(output.empty());
    quick_move(output.front());
    close();
    CHECK(goods_carried().text() != "");

    // The book is used through the handle that give returns, since by now the module's output lies
    // in the pack as well.
    const loot book = give("book_cardio", 1, 4, 4);
    open_inventory();
    REQUIRE(act(book, "Use"));
    CHECK(skill_get_level(legacy_skill::fitness) > 0);
}
