// Items by category, such as medicine, armour and food. Each category has a function that creates an item. Most also have
// functions that set the fields of its part of the item's record.

#include "core/clock.h"
#include "engine/graphics/sprite_speed.h"
#include "foundation/helpers.h"
#include "mods/api/item_editing.h"
#include "mods/api/mod_arguments.h"
#include "mods/api/sprites_api.h"
#include "mods/mod_data.h"
#include "mods/mod_errors.h"
#include "mods/mod_warnings.h"

namespace {

constexpr const char* medikit_sound = "snd_medikit_1";
constexpr int armor_classes = 7;

// These add the category's part to a new item, from the arguments of the function that creates it. It has its `basic` already.
// clang-format off
void add_medicine(record& item, arguments given)
{
    item.set("medicine", record_of({
        {"hp", argument_or(given, 1, 0)}, {"radiation", 0}, {"wound", 0}, {"bleed", 0}, {"duration", 30}, {"can_move", false},
        {"speed_multiplier", 0.5}, {"animation", "s_arms_med1"}}));
    const value sound = argument_or(given, 2, medikit_sound);
    mods_expect(mod_subject::sound, sound);
    item.set("consumable", record_of({{"sound", sound}}));
}

void add_injector(record& item, arguments)
{
    item.set("injector", record_of({
        {"duration", 14400}, {"max_hp", 0}, {"stamina_max", 40}, {"rad_def", 0}, {"bleed_immune", false}, {"max_weight", 0},
        {"hp_regen", 0}, {"stamina_regen", 100}, {"rad_regen", 0}, {"hunger_regen", -10}, {"thirst_regen", -15}, {"bleed_rec", 0},
        {"hunger", -10}, {"thirst", -10}}));
}

void add_backpack(record& item, arguments)
{
    item.set("backpack", record_of({{"weight", 20}, {"movement_speed", 0}, {"ergonomic", 0}, {"sprite_game", "s_item_backpack_un_game"}}));
}

void add_grenade(record& item, arguments)
{
    item.set("grenade", record_of({
        {"animation", "s_arms_grenade_rgd"}, {"throw_min", 48}, {"throw_max", 210}, {"fuse_time", 120},
        {"throw_type", "GRENADE_throw_bounce"}, {"detonation_type", "GRENADE_detonation_explosion"}, {"detonation_duration", 0},
        {"damage_max", 150}, {"damage_min", 50}, {"radius_max_damage", 32}, {"radius_min_damage", 52}}));
    item.set("consumable", record_of({{"sound", medikit_sound}}));
}

void add_armor(record& item, arguments)
{
    item.set("armor", record_of({
        {"class", 1}, {"dur_damage", 2}, {"pierce", 0.1}, {"anomaly", 0}, {"radiation", 0},
        {"s_idle", "s_bandit_novice_idle"}, {"s_run", "s_bandit_novice_run"}, {"s_dead", "s_bandit_novice_dead"}}));
}

void add_consumable(record& item, arguments)
{
    item.set("consumable", record_of({
        {"energy", 0}, {"thirst", 0}, {"fatigue", 0}, {"radiation", 0}, {"animation", "s_arms_eat"}, {"sound", "snd_eating_1"}}));
}

void add_headset(record& item, arguments)
{
    item.set("headset", record_of({
        {"type", "torch"}, {"light_id", "headset_lamp_1"}, {"red", 1}, {"green", 1}, {"blue", 1}, {"brightness", 0}, {"contrast", 0},
        {"gamma", 1}, {"grain", 0}}));
}
// clang-format on

ref<record> repair_part_for(std::string_view what, const value& high, std::string_view list_name, const value& fitting)
{
    const value preset = concat("{", what, high.truthy() ? " high}" : " low}");
    return record_of({{"condition_gain", preset}, {"condition_min", preset}, {"condition_max", preset}, {list_name, fitting}});
}

void add_armor_repair(record& item, arguments given)
{
    const auto classes = make_ref<array>();
    for (int armor_class = 0; armor_class < armor_classes; ++armor_class)
        if (argument_or(given, 2 + armor_class, true).truthy())
            classes->push(armor_class);
    item.set("repair", repair_part_for("armor", argument_or(given, 1, 1), "armor_class", classes));
}

void add_weapon_repair(record& item, arguments given)
{
    item.set("repair", repair_part_for("weapon", argument_or(given, 1, 1), "caliber", argument_or(given, 2, make_ref<array>())));
}

void add_key(record& item, arguments given) { item.set("key", record_of({{"single_use", argument_or(given, 1, true)}})); }
void add_document(record& item, arguments given) { item.set("document", record_of({{"reputation", argument_or(given, 1, 1)}})); }
void add_nothing(record&, arguments) {}

struct item_creator {
    std::string_view category, scrap, sprite_inv;
    double stack_max, price, weight;
    std::string_view spawner_category;
    void (*add_parts)(record& item, arguments given);
    std::string_view sprite_ingame = sprite_inv;
};
// clang-format off
constexpr item_creator
    medicine     {"medication",    "none",     "s_item_medikit_1",          10, 0,     0.05, "medication", add_medicine},
    injector     {"injector",      "med",      "s_item_injector1",          3,  0,     0.1,  "medication", add_injector},
    backpack     {"backpack",      "none",     "s_item_backpack_un",        1,  25000, 0,    "armor",      add_backpack},
    grenade      {"grenade",       "ammo",     "s_item_grenade_f1",         1,  5000,  0.5,  "grenade",    add_grenade, "s_item_grenade_f1_game"},
    armor        {"armor",         "armor",    "s_item_armor_bandit_1",     1,  7000,  2,    "armor",      add_armor},
    consumable   {"consumable",    "food",     "s_item_bread",              1,  100,   0.3,  "consumable", add_consumable},
    headset      {"headset",       "material", "s_headset_lamp1",           1,  6000,  0.3,  "headset",    add_headset},
    barter       {"barter",        "material", "s_item_alchool",            5,  10,    0.1,  "barter",     add_nothing},
    armor_repair {"repair_armor",  "none",     "s_item_repair_armor_low",   1,  0,     4,    "consumable", add_armor_repair},
    weapon_repair{"repair_weapon", "none",     "s_item_repair_weapon2_low", 1,  0,     4,    "consumable", add_weapon_repair},
    door_key     {"key",           "none",     "s_item_undefined",          1,  0,     0.05, "book",       add_key},
    document     {"documents",     "none",     "s_item_undefined",          1,  0,     0.1,  "book",       add_document};
// clang-format on

void create_with(const item_creator& creator, arguments given)
{
    if (!item_id_is_free(argument(given, 0)))
        return;
    const ref<record> item = unnamed_item_record({creator.category, creator.scrap, creator.sprite_ingame, creator.sprite_inv,
        creator.stack_max, creator.price, creator.weight});
    creator.add_parts(*item, given);
    add_item_of_mod(given[0], item, creator.spawner_category);
}

template <const item_creator& Creator> value create(const value&, arguments given)
{
    create_with(Creator, given);
    return {};
}

template <field_path Path, sprite_map Map> value set_sprite(const value& self, arguments given)
{
    constexpr double frames_per_step = 15.0 / frames_a_second;
    if (set_item_field<Path>(self, given).is_undefined())
        return {};
    if (const sprite_id sprite = mods_sprite_get(argument(given, 1))) {
        register_shared_sprite(Map, given[1], sprite);
        if (mods_sprite_is_own(sprite))  // a sprite of the game keeps its speed, since other items use it too
            set_sprite_speed(sprite, frames_per_step);
    }
    return true;
}

value set_vision_values(const value&, arguments given)
{
    if (!item_is_editable(argument(given, 0)))
        return {};
    std::size_t place = 1;
    for (const std::string_view field : {"red", "green", "blue", "brightness", "contrast", "gamma", "grain"})
        write_fields(given[0], "headset", {{field, argument(given, place++)}});
    return true;
}

// Stores a function of the game that calls the mod's one. It catches an error of the mod, so that consuming the item goes on.
value set_consume_function(const value&, arguments given)
{
    if (!item_is_editable(argument(given, 0)))
        return {};
    expect_function(given, 1, stored_part(given[0], "consumable").get("consume_function").is_function());
    const mod_callback code{ref<function>(argument(given, 1).as_function()), ref<ModData>(mods_current())};
    const auto run = [code, id = given[0]](arguments) {
        constexpr std::string_view label = "consume item event";
        if (const std::optional<std::string> error = mods_run(code, label))
            mods_report_failure(
                code.context.get(), label, concat("failed to run the \"consume\" event on item \"", id, "\"."), *error);
        return value();
    };
    write_fields(given[0], "consumable", {{"consume_function", code.func ? value(make_function("consume", run)) : value()}});
    return {};
}

// clang-format off
constexpr mod_function item_category_functions[] = {
    {"ItemMedicalCreate(id, hp = 0, sound = \"snd_medikit_1\")", "Makes medicine that heals `hp` hit points in 30 frames.", create<medicine>},
    {"ItemMedicalSetAnimation(id, sprite)",
        "The arms while it is used: the name of one of the game's own sprites.", set_item_field<"medicine.animation">},
    {"ItemMedicalSetWound(id, amount)", "How much of the wounds it heals in all.", set_item_field<"medicine.wound">},
    {"ItemMedicalSetRadiation(id, amount)",
        "The radiation that it adds in all; a negative amount takes some away.", set_item_field<"medicine.radiation">},
    {"ItemMedicalSetMoveSpeedMultiplier(id, factor)",
        "The factor on the player's speed while it is used, from 0 to 10.", set_item_field<"medicine.speed_multiplier">},
    {"ItemMedicalSetDuration(id, frames)", "How long the use takes, before skills.", set_item_field<"medicine.duration">},
    {"ItemMedicalSetCanMove(id, flag)", "Whether the player may walk while it is used.", set_item_field<"medicine.can_move">},
    {"ItemMedicalSetBleed(id, amount)", "The bleeding that it stops when the use ends.", set_item_field<"medicine.bleed">},

    {"ItemInjectorCreate(id)", "Makes an injector that gives stamina for four minutes, at the cost of energy and water.", create<injector>},
    {"ItemInjectorSetDuration(id, frames)", "How long the injection works.", set_item_field<"injector.duration">},
    {"ItemInjectorSetMaxHp(id, amount)", "Added to the most hit points while it works.", set_item_field<"injector.max_hp">},
    {"ItemInjectorSetStaminaMax(id, amount)", "Added to the most stamina while it works.", set_item_field<"injector.stamina_max">},
    {"ItemInjectorSetRadDef(id, amount)", "How much radiation the counter and the screen leave out while it works. The player still takes the dose.", set_item_field<"injector.rad_def">},
    {"ItemInjectorSetMaxWeight(id, kilograms)", "Added to what the player can carry while it works.", set_item_field<"injector.max_weight">},
    {"ItemInjectorSetBleedImmune(id, flag)", "Whether no bleeding starts while it works.", set_item_field<"injector.bleed_immune">},
    {"ItemInjectorSetHunger(id, amount)", "Added to the player's energy at the injection.", set_item_field<"injector.hunger">},
    {"ItemInjectorSetThirst(id, amount)", "Added to the player's thirst value at the injection.", set_item_field<"injector.thirst">},
    {"ItemInjectorSetHpRegen(id, total)", "The hit points gained over the whole duration.", set_item_field<"injector.hp_regen">},
    {"ItemInjectorSetStaminaRegen(id, total)", "The stamina gained over the whole duration.", set_item_field<"injector.stamina_regen">},
    {"ItemInjectorSetRadRegen(id, total)", "The radiation taken away over the whole duration.", set_item_field<"injector.rad_regen">},
    {"ItemInjectorSetHungerRegen(id, total)", "The energy gained over the whole duration.", set_item_field<"injector.hunger_regen">},
    {"ItemInjectorSetThirstRegen(id, total)", "The change of the thirst value over the whole duration.", set_item_field<"injector.thirst_regen">},
    {"ItemInjectorSetBleedRec(id, total)", "The bleeding healed over the whole duration.", set_item_field<"injector.bleed_rec">},

    {"ItemBackpackCreate(id)", "Makes a backpack for 20 kilograms.", create<backpack>},
    {"ItemBackpackSetWeight(id, kilograms)", "Added to what the player can carry.", set_item_field<"backpack.weight">},
    {"ItemBackpackSetMovementSpeed(id, percent)",
        "Added to the speed of walking and running, from -100 to 900.", set_item_field<"backpack.movement_speed">},
    {"ItemBackpackSetErgonomic(id, amount)", "The backpack's ergonomics.", set_item_field<"backpack.ergonomic">},
    {"ItemBackpackSetSpriteGame(id, sprite)", "The sprite on the wearer's back.", set_sprite<"backpack.sprite_game", sprite_map::backpack>},

    {"ItemGrenadeCreate(id)", "Makes a bouncing grenade that explodes after two seconds.", create<grenade>},
    {"ItemGrenadeSetAnimation(id, sprite)", "The throwing arms: the name of one of the game's own sprites.", set_item_field<"grenade.animation">},
    {"ItemGrenadeSetThrowMin(id, pixels)", "The shortest throw.", set_item_field<"grenade.throw_min">},
    {"ItemGrenadeSetThrowMax(id, pixels)", "The longest throw; less than 1 counts as 1.", set_item_field<"grenade.throw_max">},
    {"ItemGrenadeSetFuseTime(id, frames)", "The time from the throw to the detonation.", set_item_field<"grenade.fuse_time">},
    {"ItemGrenadeSetThrowType(id, type)",
        "\"GRENADE_throw_bounce\", \"GRENADE_throw_no_bounce\", or \"GRENADE_throw_no_move\" for a mine.", set_item_field<"grenade.throw_type">},
    {"ItemGrenadeSetDetonationType(id, type)",
        "\"GRENADE_detonation_explosion\", \"GRENADE_detonation_flash\" or \"GRENADE_detonation_smoke\".", set_item_field<"grenade.detonation_type">},
    {"ItemGrenadeSetDetonationDuration(id, frames)", 
        "How long the smoke lasts, or a flash dazzles NPCs. An explosion does its damage again in each of these frames.", set_item_field<"grenade.detonation_duration">},
    {"ItemGrenadeSetDamageMax(id, damage)", "The damage inside the inner radius.", set_item_field<"grenade.damage_max">},
    {"ItemGrenadeSetDamageMin(id, damage)", "The damage at the outer radius.", set_item_field<"grenade.damage_min">},
    {"ItemGrenadeSetRadiusMaxDamage(id, pixels)", "The inner radius.", set_item_field<"grenade.radius_max_damage">},
    {"ItemGrenadeSetRadiusMinDamage(id, pixels)",
        "The outer radius; the damage falls evenly between the two.", set_item_field<"grenade.radius_min_damage">},

    {"ItemArmorCreate(id)", "Makes an armour of class 1.", create<armor>},
    {"ItemArmorSetClass(id, class)", "The armour class, from 0 to 6.", set_item_field<"armor.class">},
    {"ItemArmorSetFragility(id, factor)", "Scales the durability that a hit costs.", set_item_field<"armor.dur_damage">},
    {"ItemArmorSetPierce(id, share)", "The share of melee damage that it stops, from 0 to 1.", set_item_field<"armor.pierce">},
    {"ItemArmorSetAnomaly(id, amount)", "The protection against anomalies.", set_item_field<"armor.anomaly">},
    {"ItemArmorSetRadiation(id, amount)", "The protection against radiation.", set_item_field<"armor.radiation">},
    {"ItemArmorSetSpriteIdle(id, sprite)", "The wearer's body, standing.", set_sprite<"armor.s_idle", sprite_map::armor>},
    {"ItemArmorSetSpriteRun(id, sprite)", "The wearer's body, running.", set_sprite<"armor.s_run", sprite_map::armor>},
    {"ItemArmorSetSpriteDead(id, sprite)", "The wearer's body, dead.", set_sprite<"armor.s_dead", sprite_map::armor>},

    {"ItemConsumableCreate(id)", "Makes food or drink that has no effect yet.", create<consumable>},
    {"ItemConsumableSetEnergy(id, amount)", "Added to the player's energy.", set_item_field<"consumable.energy">},
    {"ItemConsumableSetThirst(id, amount)",
        "Added to the player's thirst value: a drink has a positive amount.", set_item_field<"consumable.thirst">},
    {"ItemConsumableSetFatigue(id, amount)", "Added to the player's fatigue value.", set_item_field<"consumable.fatigue">},
    {"ItemConsumableSetRadiation(id, amount)", "Added to the player's radiation.", set_item_field<"consumable.radiation">},
    {"ItemConsumableSetAnimation(id, sprite)",
        "The arms while it is consumed, which may be a sprite of the mod.", set_sprite<"consumable.animation", sprite_map::consumable_animation>},
    {"ItemConsumableSetSound(id, sound)", "The name of the sound of consuming it.", set_item_field<"consumable.sound">},
    {"ItemConsumableSetEvent(id, function)",
        "Calls the function, without arguments, when the player chooses \"Consume\" in the inventory. A quick slot doesn't call it. Answers undefined.", set_consume_function},

    {"ItemHeadsetCreate(id)", "Makes a head lamp.", create<headset>},
    {"ItemHeadsetSetType(id, type)", "\"torch\" or \"night_vision\"; any other does nothing.", set_item_field<"headset.type">},
    {"ItemHeadsetSetLightID(id, light)",
        "The light of a torch, such as \"headset_lamp_1\" or \"headset_lamp_2\".", set_item_field<"headset.light_id">},
    {"ItemHeadsetSetVisionValues(id, red, green, blue, brightness, contrast, gamma, grain)",
        "The picture of night vision. A new headset has 1, 1, 1, 0, 0, 1, 0.", set_vision_values},

    {"ItemBarterCreate(id)", "Makes goods for trade and crafting.", create<barter>},
    {"ItemArmourRepairCreate(id, high = 1, class0 = true, class1 = true, class2 = true, class3 = true, class4 = true, class5 = true, class6 = true)",
        "Makes a repair kit for the armour classes whose flags are true. A high kit adds 15 to a durability of 60 or more, a low one "
        "30 to one of up to 60.", create<armor_repair>},
    {"ItemArmorRepairCreate(id, high = 1, class0 = true, class1 = true, class2 = true, class3 = true, class4 = true, class5 = true, class6 = true)",
        "The same as `ItemArmourRepairCreate`.", create<armor_repair>},
    {"ItemWeaponRepairCreate(id, high = 1, calibers = [])",
        "Makes a repair kit for weapons of the listed calibres. A high kit adds 12 to a durability of 60 or more, a low one 35 to one "
        "of up to 60.", create<weapon_repair>},
    {"ItemKeyCreate(id, single_use = true)", 
        "Makes a key. Each of the game's doors has its own already, so a script has to say what this one opens.", create<door_key>},
    {"ItemDocumentCreate(id, reputation = 1)", 
        "Makes a document, for quests and trade. `reputation` is stored with it, but nobody in the game asks for it.", create<document>},
};
// clang-format on

}

extern constexpr mod_api_family item_categories_api{"Item categories",
    "Each creator makes a whole item that works at once; name, price and sprites are set as for any item. A setter works on every "
    "item of its category, also the game's own, and answers true. On an item of another category it is an error that ends the "
    "running script. A second has 60 frames. The sprites of armour, backpacks and eating are shared by their name among all items; "
    "those that the mod has loaded play at 15 frames a second from then on.",
    item_category_functions};
