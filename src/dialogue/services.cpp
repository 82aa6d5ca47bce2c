/*
 * Sells food, drink, healing and repairs to the local player, hands out the free kit and takes the
 * prologue letter. The price functions work from the player's present state, and the matching
 * service asks for its price again when it is bought instead of taking one from the screen. Food,
 * drink and healing share serve(), which checks the money, charges, applies the effect and saves,
 * in that order. Repair has its own sequence because it can also be refused for the armour. The
 * free kit depends on a flag in the save database and on the player's wealth.
 */
#include "dialogue/services.h"

#include "dialogue/service_prices.h"
#include "dialogue/speakers.h"
#include "engine/audio/audio.h"
#include "foundation/difficulty.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/message_box.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/loot_arrays.h"
#include "inventory/stash_pages.h"
#include "inventory/traders/trader_money.h"
#include "items/item_getters.h"
#include "mods/mod_events.h"
#include "mods/mod_reports.h"
#include "npc/actors/npc.h"
#include "player/loadout.h"
#include "player/player.h"
#include "player/vitals.h"
#include "ui/layers.h"
#include "world/location.h"

#include <cmath>

namespace {

constexpr double well_fed = 100, whole = 100;
constexpr double repair_share_of_value = 0.7;
constexpr int best_class_repaired = 4;
// The message in dialogue_logic_give_prologue_letter_to_barman() spells out the reward as 10000,
// so the two have to change together.
constexpr double most_wealth_for_a_kit = 10000, reward_for_letter = 10000;

// The values go straight to draw_npc_text() as the number of the line to speak, so they can't be
// renumbered freely.
enum barman_line { too_rich = 174, kit_given = 176, heap_on_the_floor = 177, had_one_already = 179 };

constinit kind_ref barman{"tradr_bar"}, any_container{"chest_general"};

struct kit_entry {
    difficulty loss;  // the item is only given when this option takes such items at a death
    const char* item;
    double quantity;
};
// clang-format off
constexpr kit_entry free_kit[] = {
    {difficulty::hardcore_lose_equipment, "makarov", 1},
    {difficulty::hardcore_lose_equipment, "backpack9", 1},
    {difficulty::hardcore_lose_ammo, "ammo_9x18", 75},
    {difficulty::hardcore_lose_medication, "bandage", 4},
    {difficulty::hardcore_lose_medication, "medikit_long", 2},
    {difficulty::hardcore_lose_medication, "pills_anti_rad", 2},
    {difficulty::hardcore_lose_consumable, "water_bottle_rotten", 1},
    {difficulty::hardcore_lose_consumable, "water_bottle_rotten", 1},
    {difficulty::hardcore_lose_consumable, "water_bottle", 1},
    {difficulty::hardcore_lose_consumable, "tushonka_meat", 1},
    {difficulty::hardcore_lose_consumable, "tushonka_meat", 1},
    {difficulty::hardcore_lose_consumable, "bread", 1},
};
// clang-format on

// Hunger and thirst can be better than full. The points are negative then, and the price is 0.
double price_of(double points, double service_prices::*rate)
{
    // Rounds down in the player's favour: 39.5 missing points at 5 roubles cost 197, not 197.5.
    // `rate` selects which field of the current prices applies.
    return std::floor(std::max(points, 0.0) * (service_prices_now().*rate));
}

void click() { play_sound(sound_by_name("snd_dialogue_click"), 9); }

// Saves the player's money together with the effect that he has paid for.
void keep_in_slot()
{
    if (is_in_hub())
        save_player_status();
}

// Callers compute `price` before the effect runs, since afterwards the need is gone and the price
// would be 0. A price of 0 isn't refused: the effect and the message follow as usual. Having
// exactly the price is enough.
void serve(double price, const char* done, void (*effect)(player& guest))
{
    player* const guest = local_player();
    if (!guest)
        return;
    if (guest->player_money < price)
        return draw_text_with_box("Not enough roubles");
    trader_transfer_money({}, 0, price);
    effect(*guest);
    // Comes after both the payment and the effect, so that a save never holds one without the
    // other.
    keep_in_slot();
    draw_text_with_box(done);
    click();
}

loot worn_armour()
{
    const player* const who = local_player();
    const loot worn = who ? player_loadout_get_loot(*who, placement::armor) : loot();
    // Anything in the slot that isn't of the category "armor" is treated like an empty slot, so
    // that price, refusal and repair agree on what can be repaired.
    return worn && item_fits_category(worn.item(), "armor") ? worn : loot();
}

bool is_on(difficulty toggle) { return difficulty_get(toggle) != 0; }

double value_on_the_floor()
{
    double total = 0;
    // Sleeping containers are included, so a heap counts even when it is inactive at the moment.
    // Only those of type "discard" add to the sum.
    for (instance& heap : each(any_container, who::asleep_too))
        if (const auto* const chest = dynamic_cast<container*>(&heap); chest && chest->tipo == "discard")
            total += loot_array_get_total_value(*container_get_items(chest->id()));
    return total;
}

// The order decides which answer the player hears: a kit already taken comes before wealth, and
// wealth before the heap. Goods count at the selling rate. With 2000 roubles, goods worth 12000
// and a rate of 0.5, wealth is 8000, which passes; a heap worth 5000 adds 2500, and 10500 is over
// the limit. Exactly 10000 still earns a kit.
barman_line judge_request(const player& guest)
{
    if (!free_kit_is_due())
        return had_one_already;
    const double share = difficulty_get(difficulty::trade_sell_mult);
    const double wealth = guest.player_money + (inventory_get_total_value() + stash_get_total_value()) * share;
    if (wealth > most_wealth_for_a_kit)
        return too_rich;
    return wealth + value_on_the_floor() * share > most_wealth_for_a_kit ? heap_on_the_floor : kit_given;
}

void give_free_kit()
{
    for (const kit_entry& entry : free_kit) {
        // Cartridges are left out when the option for equipment is off, because the pistol they
        // belong to isn't given then either.
        const bool lacks_its_gun = entry.loss == difficulty::hardcore_lose_ammo && !is_on(difficulty::hardcore_lose_equipment);
        if (is_on(entry.loss) && !lacks_its_gun)
            inventory_add_item(entry.item, entry.quantity);
    }
    // Ends the right to a kit even if the options allowed just a part of it.
    set_free_kit_due(false);
}

}

// The default is true, so a save without this entry still grants the first kit.
bool free_kit_is_due() { return db_read_ext("general", "Can get free equipment", "value", true).truthy(); }
void set_free_kit_due(bool due) { db_write_ext("general", "Can get free equipment", "value", due); }

double npc_dialogue_get_food_price()
{
    const player* const guest = local_player();
    return guest ? price_of(well_fed - guest->energy, &service_prices::refill_hunger_k) : 0;
}

double npc_dialogue_get_drink_price()
{
    const player* const guest = local_player();
    return guest ? price_of(well_fed - guest->thirst, &service_prices::refill_thirst_k) : 0;
}

double npc_dialogue_get_heal_hp_price()
{
    const player* const guest = local_player();
    // Wounds are subtracted because they are paid for separately. With a total of 100, wounds of
    // 20 and 50 health, 30 points are charged.
    return guest ? price_of(guest->hp_max_total - guest->wound - guest->hp, &service_prices::heal_hp_k) : 0;
}

double npc_dialogue_get_heal_wound_price()
{
    const player* const guest = local_player();
    return guest ? price_of(guest->wound, &service_prices::heal_wound_k) : 0;
}

double npc_dialogue_get_heal_rad_price()
{
    const player* const guest = local_player();
    return guest ? price_of(guest->radiation_accumulata, &service_prices::heal_rad_k) : 0;
}

double npc_dialogue_get_repair_price()
{
    const loot armour = worn_armour();
    // Charges 70% of the value for the missing share of durability: armour worth 10000 at
    // durability 60 lacks 0.4 and costs 2800.
    return armour ? nearest_whole((1 - armour.durability() / whole) * item_get_value(armour.item()) * repair_share_of_value) : 0;
}

std::string npc_dialogue_get_repair_refusal()
{
    const loot armour = worn_armour();
    if (!armour)
        return "talk.repair.not_worn";
    // Class 4 is still accepted and class 5 is not. npc_dialogue_repair() tests the same limit
    // itself, so a screen that ignores this text can't get round it.
    return item_armor_get_class(armour.item()) > best_class_repaired ? "talk.repair.too_heavy" : "";
}

void npc_dialogue_feed()
{
    serve(npc_dialogue_get_food_price(), "You are no longer hungry", [](player& guest) { guest.energy = well_fed; });
}

void npc_dialogue_drink()
{
    serve(npc_dialogue_get_drink_price(), "You are no longer thirsty", [](player& guest) { guest.thirst = well_fed; });
}

void npc_dialogue_heal_hp()
{
    serve(npc_dialogue_get_heal_hp_price(), "You have been healed", [](player& guest) {
        mods_player_heal(guest.id(), guest.hp_max - guest.hp);
        guest.bleed = 0;
    });
}

void npc_dialogue_heal_wound()
{
    serve(npc_dialogue_get_heal_wound_price(), "You have been healed", [](player& guest) { guest.wound = 0; });
}

void npc_dialogue_heal_rad()
{
    serve(npc_dialogue_get_heal_rad_price(), "You have been healed", [](player& guest) { guest.radiation_accumulata = 0; });
}

void npc_dialogue_repair()
{
    if (!local_player())
        return;
    const loot armour = worn_armour();
    if (!armour)
        return draw_text_with_box("No armor in the slot");
    const double price = npc_dialogue_get_repair_price();
    if (local_player()->player_money < price)
        return draw_text_with_box("Not enough Roubles");
    if (item_armor_get_class(armour.item()) > best_class_repaired)
        return draw_text_with_box("Armor class is too high");

    // Must be read before the durability is set, since the event reports both values and is only
    // sent when the durability has risen.
    const double before = armour.durability();
    trader_transfer_money({}, 0, price);
    player_loadout_set_durability(placement::armor, whole);
    keep_in_slot();
    if (is_in_hub())
        db_force_save_soft("pre_raid");
    click();
    draw_text_with_box("Armor repaired");
    if (armour.durability() > before)
        mods_perform_event("item_repaired", armour.item(), before, armour.durability(), "trader");
}

void npc_dialogue_free_equipment()
{
    if (!local_player())
        return;
    // The option for ammunition isn't tested, because alone it would give an empty kit:
    // give_free_kit() skips cartridges without the pistol.
    if (!is_on(difficulty::hardcore_lose_equipment) && !is_on(difficulty::hardcore_lose_medication)
        && !is_on(difficulty::hardcore_lose_consumable))
        return draw_text_with_box("You can only receive equipment by activating hardcore difficulty options");
    const barman_line answer = judge_request(*local_player());
    // For the other answers the right to a kit stays, so a player who was too rich can ask again
    // later.
    if (answer == kit_given)
        give_free_kit();
    if (const key dialogue = uiOnionCurrentLayer())
        uiDefaultOnion().LayerDelete(dialogue);
    player_set_local_state(player_state::move);
    constexpr double above_others = 7;  // px: his picture stands that much higher, behind his counter
    // There may be no speech text to move, hence the test. A smaller offset is higher on the
    // screen.
    if (speech_text* const said = draw_npc_text(barman, answer))
        said->draw_offset_y -= above_others;
}

void dialogue_logic_give_prologue_letter_to_barman()
{
    player* const guest = local_player();
    if (guest && inventory_item_exists("prologue_letter")) {
        guest->player_money += reward_for_letter;
        inventory_remove_item("prologue_letter", 1);
        keep_in_slot();
        draw_text_with_box("You have received 10000 Roubles");
    }
    // Done even without a letter. The barman's stored facts may still say that the player carries
    // one, and his dialogue is built from those facts, so without a refresh he would go on
    // offering to take it.
    for (npc& host : each_npc(barman, who::asleep_too))
        host.speaker_tables = lista_text();
}
