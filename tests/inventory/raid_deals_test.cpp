// Whatever is taken apart, loaded, found and sold on a raid, in whatever order: a death gives back exactly what the player set
// out with.

#include "inventory/pockets.h"

#include "core/json.h"
#include "core/random.h"
#include "inventory/loot_actions.h"
#include "items/weapon_modding.h"

#include <doctest/doctest.h>

namespace {

constexpr const char *rounds = "ammo_9x18", *box = "ammo_pack_9x18", *pistol = "makarov", *rifle = "mosin",
                     *scope = "mod_scope_pu";
constexpr const char* kit[] = {rounds, box, pistol, rifle, scope};
const key scope_rail("scope");

// One raid, from packing to death. The constructor packs and departs, deal does one random thing
// with the bag, and die compares the outcome with what was packed.
class dealings {
public:
    explicit dealings(std::uint32_t seed)
    {
        random_.seed(seed);
        for (const char* thing : kit)
            inventory_add_item(thing, thing == rounds ? 40 : 1);
        // A known filling, from which deal can take 30 rounds three times, leaving 10.
        carried(box).set(loot_key::container_amount, 100);
        carried(pistol).set_ammo_quantity(double(random_.whole(0, 8)));
        if (random_.whole(0, 1))
            loot_weapon_mod_attach(carried(rifle), scope, scope_rail);
        // Kept as text, which later changes to the records cannot touch. It must be taken before
        // departure.
        set_out_with_ = json_write_compact(inventory_get_items());
        game_.depart();
    }

    void deal()
    {
        // Looked up anew for each deal, because any of them may have been sold by now and is then
        // empty.
        const loot gun = carried(pistol), full_box = carried(box), long_gun = carried(rifle);
        const char* const thing = kit[random_.whole(0, std::size(kit) - 1)];
        // At most 8, and no more than there are, so that the payment below cannot fall short.
        const double loose = std::min<double>(8, inventory_get_total_of_item(rounds));
        switch (random_.whole(0, 6)) {
        case 0: inventory_add_item(thing, 1); return;
        case 1:
            if (gun)
                loot_action_unload_now(gun, true);
            return;
        case 2:
            if (gun && gun.ammo_quantity() == 0 && inventory_and_stash_remove_item(rounds, loose))
                gun.set_ammo_quantity(loose);
            return;
        case 3:
            if (full_box && full_box.container_amount() >= 30) {
                // Changes the box in place. A backup that shared its records would show the
                // smaller amount after the death.
                full_box.set(loot_key::container_amount, full_box.container_amount() - 30);
                inventory_add_item(rounds, 30);
            }
            return;
        case 4:
            if (long_gun && loot_mod_cont_exists(long_gun.mods(), scope_rail)) {
                // Reaches into the record nested in the rifle, so the backup has to be deep as
                // well.
                loot_mod_cont_delete(*long_gun.mods(), scope_rail);
                inventory_add_item(scope, 1);
            }
            return;
        // Both 5 and 6 end here, so selling comes up twice as often as each other deal.
        default:
            if (const loot sold = carried(thing))
                inventory_forget_stack(sold);
        }
    }

    void die()
    {
        game_.come_back(false);
        // Comparing the text covers the order of the stacks, their positions, ammunition and
        // attachments, not just totals.
        CHECK(json_write_compact(inventory_get_items()) == set_out_with_);
    }

private:
    // Takes the first stack that is not used up, or gives an empty loot.
    static loot carried(item_id thing)
    {
        for (const value& stack : inventory_get_items()->items)
            if (loot(stack).item() == thing && loot(stack).quantity() > 0)
                return loot(stack);
        return {};
    }

    pockets game_;
    random_source random_;
    std::string set_out_with_;
};

}

TEST_CASE("a death gives back exactly what the player set out with")
{
    for (std::uint32_t seed = 1; seed <= 60; ++seed) {
        CAPTURE(seed);
        dealings raid(seed);
        for (int i = 0; i < 10; ++i)
            raid.deal();
        raid.die();
    }
}
