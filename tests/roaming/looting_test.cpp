// What an NPC takes from a body or from the loser of a fight, and that nothing is made or lost on the way.

#include <doctest/doctest.h>

#include "goods.h"
#include "looter.h"

#include "ai/roaming/loot_tier.h"
#include "ai/roaming/looting.h"
#include "ai/roaming/roaming_off_screen.h"
#include "ai/roaming/state.h"
#include "core/random.h"
#include "foundation/difficulty.h"
#include "inventory/containers/container.h"
#include "items/armed_weapon.h"
#include "items/attachments.h"
#include "items/mod_container.h"
#include "npc/actors/npc_setup.h"
#include "world/families.h"

namespace {

// Gives each test one bandit with a makarov and a config of its own. strip() plans and takes with
// that config, so a test that changes a limit in it changes the next strip().
struct body_robber : looter {
    ai::roaming_loot_config config = ai_roaming_config_defaults().loot;
    npc* robber = nullptr;

    body_robber()
    {
        go_out();
        difficulty_set("npc_loot_amount", 1);
        difficulty_set("npc_claim_bodies", true);
        robber = &person("bandit_master");
        robber->arma_now = "makarov";
    }

    static npc& person(const char* id) { return npc_create_by_id(id, {100, 100}); }

    void strip(const container& body, const char* rules = "")
    {
        // The plan is complete before anything is taken; each entry is then carried out against
        // the body as it is by then.
        for (const ai::loot_plan_entry& entry : ai_loot_body_plan(*robber, body, config, rules))
            ai_loot_body_take(*robber, body, entry);
    }
    std::string bag() const { return goods_of(robber->carried_loot).text(); }
};

}

TEST_CASE_FIXTURE(body_robber, "a looter takes by its faction's rules, the dearest first, as far as its budget goes")
{
    // A new chest for each call, since stripping empties the old one in part.
    const auto heap = [&]() -> container& {
        return put_chest({class_loot("ammo_9x18", 10), class_loot("ammo_545x39", 10), class_loot("bread", 1),
            class_loot("bandage", 2), class_loot("base_bed_1", 1), class_loot("letter_mv2", 1), class_loot("medikit_3", 1)});
    };
    const auto takes = [&](const char* rules) {
        robber->carried_loot = make_ref<array>();
        strip(heap(), rules);
        return bag();
    };
    // Without a faction the makarov's own 9x18 rounds are taken and the 5.45 ones left; bandits
    // take both, and Green Army leaves the bread. The bed and the letter stay in all three.
    CHECK(takes("") == "10 ammo_9x18; 2 bandage; 1 bread; 1 medikit_3; ");
    CHECK(takes("Bandits") == "10 ammo_545x39; 10 ammo_9x18; 2 bandage; 1 bread; 1 medikit_3; ");
    CHECK(takes("Green Army") == "10 ammo_9x18; 2 bandage; 1 medikit_3; ");

    // A budget of 1 is enough for the dearest item alone. The second heap adds nothing, because
    // what is already carried counts against the budget.
    ai_roaming_set_weight(config.budget_by_tier, "master", 1);
    CHECK(takes("") == "1 medikit_3; ");
    strip(heap());
    CHECK(bag() == "1 medikit_3; ");
    difficulty_set("npc_loot_amount", 0);
    CHECK(takes("scavenger") == "");
}

TEST_CASE_FIXTURE(body_robber, "a wounded looter heals itself once, and a plan takes nothing that has gone meanwhile")
{
    robber->hp = ai_roaming_full_hp(*robber) * 0.3;
    const double before = robber->hp;
    const container& body = put_chest({class_loot("medikit_1", 1), class_loot("medikit_2", 1), class_loot("bread", 1)});
    const ai::loot_plan plan = ai_loot_body_plan(*robber, body, config, "");
    // Takes the bread away between plan and execution, so its entry finds nothing and has to do
    // nothing.
    container_get_items(body)->items.pop_back();
    for (const ai::loot_plan_entry& entry : plan)
        ai_loot_body_take(*robber, body, entry);
    // medikit_1 is used up on the spot, with the gain capped at full health; medikit_2 goes into
    // the bag instead of healing a second time.
    CHECK(robber->hp == std::min(before + item_med_get_hp("medikit_1"), ai_roaming_full_hp(*robber)));
    CHECK(bag() == "1 medikit_2; ");
    CHECK(goods_of(container_get_items(body)).text() == "");
}

TEST_CASE_FIXTURE(body_robber, "a looter swaps its spare gun for the best, and strips the sight off one that it leaves")
{
    const auto pistol = [](double durability) { return class_loot("makarov", 1, 0, 0, 0, {}, durability); };
    ai_loot_bag(*robber).push(pistol(10).data());
    const loot rifle = class_loot("ak_74", 1);
    const auto sight = std::ranges::find_if(item_ids(),
        [](item_id item) { return item_mod_fits_weapon(item, "ak_74") && item_mod_fits_position(item, key("scope")); });
    loot_mod_cont_set(*rifle.mods(), key("scope"), *sight);
    const container& body = put_chest({pistol(50), pistol(90), rifle});
    const goods before = goods_of(container_get_items(body)) + goods_of(robber->carried_loot);

    strip(body);
    // Index 0 held the pistol with durability 10. It was exchanged for the one with 90, not for
    // the one with 50, and the unchanged total shows that the old one was left in the body.
    CHECK(loot(robber->carried_loot->at(0)).durability() == 90);
    CHECK(loot(robber->carried_loot->at(1)).item() == *sight);
    CHECK_FALSE(loot_mod_cont_exists(rifle.mods(), key("scope")));
    CHECK(goods_of(container_get_items(body)) + goods_of(robber->carried_loot) == before);
}

TEST_CASE_FIXTURE(body_robber, "the rounds in a magazine that a looter takes go with it")
{
    // No spare guns may be taken, so the looter is left with parts, and the magazine is what comes
    // off.
    config.rules.spare_equipment_max = 0;
    int magazines = 0;
    for (const item_id item : item_ids()) {
        const loot gun = item_fits_category(item, "weapon") ? class_loot(item, 1) : loot();
        if (gun && gun.mods())
            for (const item_id part : item_ids())
                if (item_mod_fits_position(part, key("magazine")) && item_mod_fits_weapon(part, item))
                    loot_mod_cont_set(*gun.mods(), key("magazine"), part);
        if (!gun || !ai_loot_mod_can_come_off(gun, key("magazine")))
            continue;
        CAPTURE(item.str());
        ++magazines;
        // Filled to the size that the fitted magazine allows, so that lost rounds would show in
        // the totals.
        gun.set_ammo_quantity(item_weapon_get_modded_magazine_size(item, gun.mods()));
        robber->carried_loot = make_ref<array>();
        const container& body = put_chest({gun});
        const goods before = goods_of(container_get_items(body));
        strip(body);
        CHECK_FALSE(loot_mod_cont_exists(gun.mods(), key("magazine")));
        CHECK((goods_of(container_get_items(body)) + goods_of(robber->carried_loot)).text() == before.text());
    }
    // Fails if the loop skipped each gun and so checked nothing.
    CHECK(magazines > 0);
}

TEST_CASE_FIXTURE(body_robber, "a looter takes no more than its own body will hold")
{
    config.rules.spare_equipment_max = 100;
    // Offers thirty rifles, one to a body. The limit on spares is out of the way at 100, so
    // something else has to stop the looter.
    for (int bodies = 0; bodies < 30; ++bodies)
        strip(put_chest({class_loot("ak_74", 1)}));
    const double rifles = goods_of(robber->carried_loot).units["ak_74"];
    CHECK(rifles > 2);

    destroy(*robber);
    // The looter's own body is the newest chest and so the last of its family.
    auto& body = static_cast<container&>(*nth(family::chest_general, count(family::chest_general) - 1));
    body.generate_loot();
    goods found = goods_of(container_get_items(body));
    CHECK(found.units["ak_74"] == rifles);
    CHECK(found.units.contains("makarov"));
}

TEST_CASE_FIXTURE(body_robber, "through a row of fights off screen every gun, pack and stack ends in exactly one body")
{
    constexpr const char* people[] = {
        "bandit_rookie", "green_army_veteran", "hunter_expert", "crimson_master", "watcher_skilled"};
    difficulty_set("loot_item_amount", 0.5);
    for (std::uint32_t seed = 1; seed <= 12; ++seed) {
        CAPTURE(seed);
        game_random().seed(seed);
        std::vector<npc*> fighters;
        goods expected;
        for (const char* id : people) {
            npc& who = *fighters.emplace_back(&person(id));
            ai_loot_bag(who).push(class_loot("gameboy", 1).data());
            for (const item_id item : {who.arma_now, who.backpack_now, item_id("gameboy")})
                if (item_exists(item))
                    expected.add(item, 1);
        }
        // Each fighter loses to the next: the first to the second, up to the fourth to the fifth.
        // Goods can thus pass through four fights before the bodies are counted.
        for (std::size_t loser = 0; loser + 1 < fighters.size(); ++loser)
            ai_roaming_kill_offscreen(*fighters[loser], *fighters[loser + 1]);

        goods found;
        for (npc* const who : fighters) {
            destroy(*who);
            auto& body = static_cast<container&>(*nth(family::chest_general, count(family::chest_general) - 1));
            item_id armor = who->armor_id;
            const bool keeps_armor = who->roaming_armor_rolled && !who->roaming_strip_armor && item_exists(armor);
            // Extra items come first in the generated stacks, so an index below this number marks
            // something carried.
            const std::size_t carried = body.extra_items->size();
            body.generate_loot();
            const ref<array> stacks = container_get_items(body);
            bool has_armor = false;
            for (std::size_t index = 0; index < stacks->size(); ++index) {
                const loot stack(stacks->at(index));
                has_armor |= stack.item() == armor && index >= carried;
                // Generated loot may by chance hold another gun or pack of the same name. A stack
                // therefore counts if it was carried or if it is the NPC's own gun or pack.
                const bool is_own = stack.item() == who->arma_now || stack.item() == who->backpack_now;
                if (expected.units.contains(stack.item().str()) && (index < carried || is_own))
                    found.add(stack.item(), stack.quantity());
            }
            // Armour that was rolled and not stripped must lie among the body's own loot; for the
            // others nothing is asked.
            CHECK((has_armor || !keeps_armor));
            destroy(body);
        }
        CHECK(found.text() == expected.text());
    }
}

TEST_CASE_FIXTURE(body_robber, "each win makes a richer body, up to the richest")
{
    robber->roaming_loot_tier = "bandit_skilled_low";
    std::string tiers;
    // The start itself isn't listed. Three bumps succeed, and the one at the richest tier returns
    // false and ends the loop.
    while (ai_loot_tier_bump(*robber))
        tiers += robber->roaming_loot_tier + " ";
    CHECK(tiers == "bandit_skilled_normal bandit_skilled_high bandit_skilled_very_high ");
}
