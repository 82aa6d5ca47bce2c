// Filling the containers of a map, and a frame of the fullest screen: the inventory beside a stash page, with a tooltip open.
// The frame is logic and draw calls, without pixels, and without what the hub costs by itself.

#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "items/item_getters.h"
#include "looter.h"
#include "measure.h"
#include "ui/layers.h"
#include "world/families.h"

namespace {

void fill_containers()
{
    static constexpr const char* kinds[] = {"chest_bag", "chest_map", "chest_cabinet", "chest_tool_box", "chest_safe",
        "weapon_box_rare", "chest_medication_box", "chest_wood_box", "chest_attachment", "chest_supermarket_shelves"};
    for (int i = 0; i < 300; ++i) {
        container& chest = create_as<container>(kind_by_name(kinds[i % std::size(kinds)]), {double(i), 0});
        chest.generate_loot();
        container_forget_items(chest);
        destroy(chest);
    }
}

// A counted stack on every cell is the most that a grid can cost.
void cover(array& stacks, key grid)
{
    for (int cell = 0; cell < inventory_columns * inventory_rows; ++cell)
        stacks.push(class_loot(cell % 2 ? "ammo_9x18" : "nail", 2 + cell % 9, cell % 8 * 16, cell / 8 * 16, 0, grid).data());
}

}

int main()
{
    begin_benchmark();
    looter game;
    print_figure("loot.fill", median_milliseconds(fill_containers), "ms");

    constexpr int frames = 100;
    const auto frame_time = [&] { return median_milliseconds([&] { game.step(frames); }) / frames; };
    const loot rifle = game.wear("ak_74", placement::weapon_1);
    const double hub_alone = frame_time();
    cover(*inventory_get_items(), placement::grid);
    const ref<array> page = make_ref<array>();
    cover(*page, placement::other_side);
    stash_set_page(0, page);
    game.open_stash();
    game.point_at(looter::place_of(rifle));
    game.step(30);
    print_figure("loot.frame", frame_time() - hub_alone, "ms");
    return uiDefaultOnion().LayerExists(key("tooltip")) ? 0 : 1;
}
