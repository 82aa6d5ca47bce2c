// The example mod with an item and a recipe, played.

#include "craftsman.h"
#include "goods.h"
#include "inventory/inventory.h"
#include "modder.h"
#include "player/local_player.h"
#include "player/player.h"

#include <doctest/doctest.h>

// One ingredient is carried and the other lies in the stash, so the recipe has to draw on both
// places.
TEST_CASE("pine tea is brewed at the workbench and drunk")
{
    modder mods;
    mods.copy(SOURCE_ROOT "/examples/pine_tea");
    craftsman game;
    REQUIRE(mods.errors() == "");

    game.give("water_bottle");
    game.stash("carbone");
    game.open_workbench("food");
    REQUIRE(game.pick("pine_tea_flask"));
    REQUIRE(game.choose("craft"));
    // An exact match also proves that the water bottle and the carbone were used up, which leaves
    // the tea as the first carried stack for the drinking below.
    REQUIRE((goods_carried() + goods_in_stash()).text() == "2 pine_tea_flask; ");
    game.close();

    local_player()->thirst = 20;
    game.open_inventory();
    REQUIRE(game.act(loot(inventory_get_items()->at(0)), "Consume"));
    CHECK(game.until([] { return local_player()->thirst > 50; }));
    CHECK(goods_carried().text() == "1 pine_tea_flask; ");
    CHECK(mods.errors() == "");
}
