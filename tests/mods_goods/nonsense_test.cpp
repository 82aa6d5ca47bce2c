// A value that makes no sense is stored without a word, so its harm would come later: when the item is shown, worn or used.

#include "modded_lane.h"

#include "combat/weapons/reload.h"
#include "combat/weapons/shoot.h"
#include "combat/weapons/weapon_lights.h"
#include "customer.h"
#include "engine/world/rooms.h"
#include "foundation/helpers.h"
#include "game_ui/inventory/screen.h"
#include "inventory/containers/container.h"
#include "inventory/loot_actions.h"
#include "inventory/prices.h"
#include "items/mod_container.h"
#include "mods/api/mod_api.h"
#include "player/item_use.h"
#include "rings_on_purpose.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/gamedata.h"
#include "world/location.h"

#include <cmath>

namespace {

// A new item of each category, and the beginning of the names of its setters.
struct sample {
    // The creator is script text in which id and x are variables that spoil_samples defines;
    // setters is a prefix that is matched against the names of the mod functions.
    std::string_view id, creator, setters;
};
// clang-format off
constexpr sample samples[] = {
    {"salve", "ItemMedicalCreate(id x x)", "ItemMedicalSet"},      {"shot", "ItemInjectorCreate(id)", "ItemInjectorSet"},
    {"sack", "ItemBackpackCreate(id)", "ItemBackpackSet"},         {"bomb", "ItemGrenadeCreate(id)", "ItemGrenadeSet"},
    {"vest", "ItemArmorCreate(id)", "ItemArmorSet"},               {"soup", "ItemConsumableCreate(id)", "ItemConsumableSet"},
    {"lamp", "ItemHeadsetCreate(id)", "ItemHeadsetSet"},           {"oil", "ItemWeaponRepairCreate(id x, [x])", "ItemSet"},
    {"paper", "ItemDocumentCreate(id x)", "ItemSet"},              {"thing", "ItemCreate(id x)", "ItemSet"},
    {"dart", "ItemCreateAmmo(id x x x x x x x x x)", "ItemSet"},   {"gun", "WeaponCreate(id x true x x)", "WeaponSet"},
    {"drum", "WeaponModCreate(id \"magazine\" x x x x x x x)", "WeaponModMagazine"},
    {"glass", "WeaponModCreate(id \"scope\")", "WeaponModScope"},  {"can", "WeaponModCreate(id \"silencer\")", "WeaponModSilencer"},
    {"part", "WeaponModCreate(id x)", "WeaponModCompatible"},
};
// clang-format on

void spoil_samples(modder& mods, std::string_view nonsense)
{
    // Each run is a script of its own, so it defines its variables anew. The ring is an array that
    // contains itself, and huge is 10 to the 300th: finite by itself, while huge * huge overflows
    // to infinity, and times 0 gives NaN.
    const auto run = [&](std::string_view id, std::string_view call) {
        mods.eval(concat("let ring = [] ring[0] = ring let huge = 1 let i = 0 while i < 300 { huge *= 10 i += 1 } let x = ",
            nonsense, " let id = \"", id, "\" ", call));
    };
    for (const sample& item : samples) {
        // The item has to exist before its setters run, or they would just report an unknown id.
        run(item.id, item.creator);
        // Walks the table of all mod functions instead of a written list, so a new setter with a
        // known prefix is tried without a change here. The general ItemSet functions are applied
        // to every sample, and x is passed seven times after the id to fill the parameters.
        for (const mod_api_family* family : mod_api_families())
            for (const mod_function& row : family->functions)
                if (row.name().starts_with(item.setters) || row.name().starts_with("ItemSet"))
                    run(item.id, concat(row.name(), "(id x x x x x x x)"));
    }
    for (const char* position : {"barrel", "scope", "magazine", "att_1"})
        run("gun", concat("WeaponSetWeaponModData(id \"", position, "\" x false x x)"));
    // The setters above have also put nonsense into these two fields. They get sensible values
    // again, so that the gun takes its attachments and the bomb explodes, and the other spoilt
    // fields are really used.
    run("gun", "WeaponSetModdable(id true) ItemGrenadeSetDetonationType(\"bomb\" \"GRENADE_detonation_explosion\")");
    // The tables of a weapon type are shared by its weapons, so this reaches the rifles of the
    // game as well as the sample.
    for (const char* field : {"eff_range", "eff_range_recoil", "mouse_dis_max", "default_extend_view", "damage_glance_flat"})
        run("rifle", concat("WeaponTypeGlanceConfigure(id \"", field, "\" x)"));
    // Throws away the reports that the nonsense has caused, since they are expected here.
    mods.errors();
}

void show_tooltip(running_game& game, const loot& stack)
{
    CAPTURE(stack.item().str());
    // A NaN or infinite field must not get through to the price.
    CHECK(std::isfinite(loot_get_value_sell(stack)));
    uiGetData().set("tooltip_loot", stack.data());
    // Whatever was logged earlier is dropped, so that an entry found below comes from building
    // this tooltip.
    game.log.clear();
    const key layer = uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/tooltip_item.ui");
    // Compares the first entry itself rather than the emptiness of the log, so a failure prints
    // the message.
    CHECK((game.log.empty() ? "" : game.log.front()) == "");
    uiDefaultOnion().LayerDelete(layer);
}

// Covers the way of the spoilt items through an NPC: held, worn, fired, dropped at death and then
// shown from the body.
void loot_armed_bandit(modded_lane& game)
{
    npc& bandit = *as_npc(&create(kind_by_name("bandit_preset_veteran"), game.ahead(50)));
    // The preset's own equipment is replaced after creation, and its attachments are cleared so
    // that they do not end up on the sample gun.
    bandit.arma_now = "gun";
    bandit.armor_id = "vest";
    bandit.backpack_now = "sack";
    loot_mod_cont_clear(*bandit.mod_container);
    game.step(5);
    shoot(bandit, 0, 1, 0);
    bandit.hp = 0;
    game.step(5);
    // Without this flag the test would also pass if the bandit left no body or an empty one.
    bool found_gun = false;
    for (const instance& body : each(family::chest_general))
        for (const ref<array> stacks = container_get_items(body); const value& stack : *stacks) {
            show_tooltip(game, loot(stack));
            found_gun |= loot(stack).item() == "gun";
        }
    CHECK(found_gun);
}

void use_samples(modded_lane& game)
{
    player& self = game.self();
    // Health is refilled before each step, so that the player outlives spoilt effects and the rest
    // of the samples still gets its turn.
    const auto play = [&](int frames) {
        for (; frames > 0; --frames) {
            self.hp = self.hp_max;
            game.step();
        }
    };
    // The target wears the vest, so the spoilt armour is also asked about bullets.
    put_target(game.ahead(60), "vest");
    dress_player("vest");
    game.carry("sack", 1, placement::backpack);
    game.carry("lamp", 1, placement::headset);
    player_action_toggle_headset();
    // The first round has a bare gun without ammunition of its own choice, the second has the
    // spoilt dart, drum, scope and silencer.
    for (const bool with_attachments : {false, true}) {
        const loot gun = arm_player("gun", 1, with_attachments ? "dart" : no_item);
        // The fire mode and the five rounds are set on the stack, so the trigger has something to
        // fire even if the weapon's own fields make no sense.
        gun.set(loot_key::weapon_fire_mode, "automatic");
        gun.set_ammo_quantity(5);
        for (const auto& [position, attachment] : {std::pair{"magazine", "drum"}, {"scope", "glass"}, {"brake", "can"}})
            loot_mod_cont_set(*gun.mods(), key(position), with_attachments ? attachment : no_item);
        feed_button(buttons::right, true);
        game.trigger(true);
        // Drawing is on for the first three frames of aiming and firing, which takes the spoilt
        // sprites and scope values through the drawing code; the other frames are played without
        // it.
        set_drawing(true);
        play(3);
        set_drawing(false);
        play(20);
        game.trigger(false);
        feed_button(buttons::right, false);
        game.press('R');
    }
    game.hold('S', 3);
    arm_player("akm");
    // The reload started by the last R could still hold the arms, and the items below need them
    // free.
    player_cancel_reload(self);
    for (const char* item : {"shot", "soup", "bomb", "salve"}) {
        player_use_item(game.carry(item));
        play(20);
    }
    game.hold('S', 3);
    // A single NaN or infinity spreads through sums into these values, so they are looked at once
    // after everything was used.
    for (const double number : {self.x(), self.y(), self.hp, self.energy, self.stamina, self.player_weight, self.recoil_total})
        CHECK(std::isfinite(number));
}

}

TEST_CASE("nonsense in every field of every item does no harm when it is shown, worn and used")
{
    // Declared before the game, so it is destroyed after it and covers the game's whole life.
    const rings_on_purpose rings;
    modded_lane game;
    // One value for each kind of trouble: no value, zero, both signs of a huge number, NaN, text
    // that names nothing, an item, a category, an array that contains itself, a sprite and a
    // function.
    for (const char* nonsense : {"undefined", "0", "-huge", "huge", "huge * huge * 0", "\"word\"", "\"bread\"", "\"weapon\"",
             "ring", "s_vuoto", "function () {}"}) {
        CAPTURE(std::string(nonsense));
        spoil_samples(game.mods, nonsense);
        for (const sample& item : samples)
            show_tooltip(game, class_loot(item.id, 1));
        loot_armed_bandit(game);
        use_samples(game);
        // Each value ends in the menu with the mods loaded again and a new game begun, so that the
        // next one does not start with this round's player and inventory.
        go_to_room(menu_room);
        game.step();
        game.mods.load();
        game.begin_anew();
        game.get_ready();
    }
}

// These items have a category but none of the data that the category's own creator would add, so
// every place that looks for that data has to cope without it.
TEST_CASE("a plain item that only claims a category can be shown, worn, acted on and sold")
{
    modder mods;
    customer game;
    // Turned on again at the end, because the setting outlives this game and would affect later
    // tests.
    set_drawing(false);
    for (const key category : gamedata("item_categories").ids) {
        const item_id item = concat("plain_", category.view());
        CAPTURE(item.str());
        mods.eval(concat("ItemCreate(\"", item.view(), "\", \"", category.view(), "\")"));
        show_tooltip(game, class_loot(item, 1));
        // Wears the item just where its category is accepted; other slots are not part of the
        // promise.
        for (const key slot : {placement::weapon_1, placement::armor, placement::backpack, placement::headset})
            if (inventory_position_takes(slot, category))
                game.wear(item, slot);
        // Five are given because the actions run one after another on the same stack, and some may
        // use one up.
        const loot stack = game.give(item, 5);
        for (const std::string_view action : loot_action_get_array(stack)) {
            // An action may close the inventory or start the arms moving, so it is opened afresh
            // for each one and the arms are awaited afterwards, for 100 frames at most.
            game.open_inventory();
            loot_action_execute(stack, action);
            ui_inventory_close_all();
            game.until([] { return !local_player()->arms_holder; }, 100);
        }
        empty_inventory();
    }
    REQUIRE(game.trade_with("tradr_bar"));
    game.close();
    // "bow" is no weapon type of the game, so the sale has to work for a weapon without the tables
    // of a type.
    mods.eval(R"(WeaponCreate("bow", "bow") ItemSetPriceValue("bow", 100))");
    const loot bow = game.give("bow");
    const double money = game.money();
    REQUIRE(game.trade_with("tradr_bar"));
    game.quick_move(bow);
    REQUIRE(game.choose("deal button"));
    // Asks for some gain and not for the price of 100, since the trader's share is not what is
    // tested.
    CHECK(game.money() > money);
    CHECK(mods.errors() == "");
    set_drawing(true);
}
