// What the player chooses in the menus is felt in the game, and the menus offer nothing else.

#include "combat/bullets/bullet.h"
#include "core/files.h"
#include "core/find.h"
#include "engine/audio/audio.h"
#include "engine/graphics/recording.h"
#include "engine/world/frame.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "foundation/language.h"
#include "foundation/settings.h"
#include "foundation/settings_table.h"
#include "gunnery.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container.h"
#include "inventory/prices.h"
#include "inventory/traders/trader_money.h"
#include "items/item_getters.h"
#include "npc/actors/npc.h"
#include "npc/actors/npc_setup.h"
#include "npc/states/shooting.h"
#include "player/input/key_bindings.h"
#include "player/interact/screen_actions.h"
#include "player/line_of_sight.h"
#include "player/local_player.h"
#include "player/player.h"
#include "scene.h"
#include "world/families.h"
#include "world/gamedata.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <functional>
#include <optional>
#include <set>

namespace {

// A closed strip with the player in the middle and the places a and b seven cells to his left and
// right. Drawing is off while it exists, and the destructor turns it on again for the tests that
// follow.
struct yard : scene {
    yard()
        : scene(R"(
            ##################
            #a......P......b.#
            ##################)")
    {
        set_drawing(false);
    }
    ~yard() { set_drawing(true); }

    // One of that kind, once the difficulty has been applied to it.
    double measure(std::string_view kind, double (*read)(const npc&))
    {
        npc& made = *as_npc(&put(kind, 'a'));
        step(3);
        // Read before the destruction, after which the reference is dead. The npc has to go so
        // that the next one measured finds the place as this one did.
        const double found = read(made);
        destroy(made);
        return found;
    }
};

// The first item in the order of the game's data that has the category, a value above 0 and
// whatever else the caller asks. If there is none, the test ends here instead of reading past the
// list.
item_id first_item(
    std::string_view category, const std::function<bool(item_id)>& suits = [](item_id) { return true; })
{
    const auto& ids = gamedata("item").ids;
    const auto found = std::ranges::find_if(
        ids, [&](key id) { return item_get_category(id).view() == category && item_get_value(id) > 0 && suits(id); });
    REQUIRE(found != ids.end());
    return *found;
}

// The stack of `wanted` on a dead man who had a rifle and that armour. Rifle and rounds take the place of two knives.
std::optional<loot> found_on_body(item_id wanted, item_id armor = no_item)
{
    const ref<record> type = chest_new_type();
    // Equal bounds take the chance out of the number of stacks, and the list below offers only
    // knives.
    type->set("item_min", 2);
    type->set("item_max", 2);
    type->set("is_drop", true);
    type->set("items", ref<array>(new array{ref<record>(new record{{"item", "knife"}})}));
    // This goes into the shared game data, where each call replaces the type that the last one
    // left.
    gamedata("chests").records->set("body", type);

    container& body = container_create({}, key("body"));
    body.arma_drop = "ak_74";
    body.ammo_drop = "ammo_545x39";
    body.armor_drop = armor;
    body.generate_loot();
    // Holding the array in the loop's own declaration keeps it alive for as long as its items are
    // walked.
    for (const ref<array> held = container_get_items(body); const value& stack : held->items)
        if (loot(stack).item() == wanted)
            return loot(stack);
    return std::nullopt;
}

// A screen that can't be read gives an empty text, in which no option is found, so the checks fail
// by name rather than by an exception.
std::string screen_text(const char* name) { return read_file(concat("ZU_vuvudad/ui/", name)).value_or(""); }
bool offers(const std::string& screen, std::string_view option)
{
    // Bracket, quotes and comma belong to the search, so that "trade_price" isn't found inside
    // "trade_price_ammo".
    return screen.find(concat("[\"", option, "\",")) != screen.npos;
}
bool offers_key(const std::string& screen, int action)
{
    // The space and comma keep action 1 from being found in 11. Numbers before the heading of the
    // controls don't count, and if the heading is missing, the inner search gives npos and the
    // outer one finds nothing.
    return screen.find(concat(" ", action, ","), screen.find("menu.settings.controls")) != screen.npos;
}

}

TEST_CASE_FIXTURE(yard, "the menus offer every key, and every setting and modifier but those that do nothing")
{
    // Names that must not be offered. The check works both ways: one of these turning up in a menu
    // fails, and so does any other name that is absent. A name that gains an effect has to leave
    // this list and enter its menu together.
    const std::set<std::string_view> only_stored{
        "heal_prompt", "item_overlay", "community_event", "lost_focus_pause", "loot_npc_drop_armor", "pro_quest_item"};
    const auto check = [&](const std::string& screen, std::string_view name) {
        CAPTURE(name);
        CHECK(offers(screen, name) != only_stored.contains(name));
    };
    const std::string settings = screen_text("mm_settings.ui"), modifiers = screen_text("mm_difficulty_custom.ui");
    for (const setting_definition& defined : settings_table)
        check(settings, defined.name);
    for (int place = 0; place < difficulty_count; ++place)
        check(modifiers, difficulty_get_internal_name(place));

    for (int action = 0; action < input_action_count; ++action) {
        // An empty label marks an action that the player can't bind. It must then be missing from
        // both the screen and the language file.
        const std::string label = kb_name(input_action{action}), text = concat("controls.action.", action);
        CAPTURE(text);
        CHECK(offers_key(settings, action) != label.empty());
        // A text without a translation comes back as its own key, so equality means that there is
        // none.
        CHECK((language_get_string(text) != text) != label.empty());
    }
}

TEST_CASE_FIXTURE(yard, "a modifier that is doubled doubles what it governs")
{
    // Gives a function, not a price, because the item has to be valued anew after each change of
    // the modifier. The price without durability is subtracted: if an item is worth 130 and 30 of
    // it is left at durability 0, the 100 between them is what has to double.
    const auto price = [](const char* category) {
        return [category] {
            const loot bare = class_loot(first_item(category), 1);
            const double whole = loot_get_value_per_unit_diff_multiplier(bare);
            bare.set_durability(0);  // leaves the attachments, which no modifier scales
            return whole - loot_get_value_per_unit_diff_multiplier(bare);
        };
    };
    const auto backpack_chance = [](int tier) {
        return [tier] {
            return backpack_get_chance_to_drop(
                first_item("backpack", [tier](item_id id) { return item_backpack_get_tier(id) == tier; }));
        };
    };
    // The stated return type lets this pass as the plain function pointer that measure takes,
    // whatever type hp has.
    const auto health = [](const npc& who) -> double { return who.hp; };
    const struct {
        const char* modifier;
        std::function<double()> governed;
    } rows[] = {
        {"trade_price_weapon", price("weapon")},
        {"trade_price_armor", price("armor")},
        {"trade_price_backpack", price("backpack")},
        {"trade_price_ammo", price("ammo")},
        {"trade_price_medication", price("medication")},
        {"trade_trader_money", trader_full_shared_money},
        {"loot_backpack_tier1", backpack_chance(1)},
        {"loot_backpack_tier2", backpack_chance(2)},
        {"loot_backpack_tier3", backpack_chance(3)},
        {"enemy_mutant_hp", [&] { return measure("enemy_boar", health); }},
    };
    for (const auto& row : rows) {
        CAPTURE(std::string(row.modifier));
        difficulty_set(row.modifier, 1);
        const double plain = row.governed();
        difficulty_set(row.modifier, 2);
        // Without this a modifier that governs nothing could pass, as twice 0 is 0 too.
        CHECK(plain > 0);
        CHECK(row.governed() == doctest::Approx(2 * plain));
    }

    const npc& bandit = *as_npc(&put("bandit_preset_skilled", 'a'));
    step(3);
    // Health is read from a new npc for each value of the modifier. The spread is asked of the
    // same bandit both times, so it must follow the modifier during his life.
    difficulty_set("enemy_human_aim_spread", 1);
    const double spread = npc_aim_spread(bandit);
    difficulty_set("enemy_human_aim_spread", 2);
    CHECK(spread > 0);
    CHECK(npc_aim_spread(bandit) == doctest::Approx(2 * spread));
}

TEST_CASE_FIXTURE(yard, "the difficulty says whether the dead leave their armour, and in what state")
{
    // Class 2 is governed by the modifiers of the group "03"; the other three classes have a group
    // each.
    const struct {
        int armor_class;
        const char* modifiers;
    } rows[] = {{2, "armor_class_03_"}, {4, "armor_class_4_"}, {5, "armor_class_5_"}, {6, "armor_class_6_"}};
    for (const auto& row : rows) {
        CAPTURE(row.armor_class);
        const item_id armor = first_item("armor", [&](item_id id) { return item_armor_get_class(id) == row.armor_class; });
        difficulty_set(concat(row.modifiers, "chance"), 100);
        // With both bounds alike the durability is exact. The class itself serves as the number,
        // so the rows expect 2, 4, 5 and 6, and a row that read another's modifiers would be
        // noticed.
        difficulty_set(concat(row.modifiers, "dur_min"), row.armor_class);
        difficulty_set(concat(row.modifiers, "dur_max"), row.armor_class);
        const std::optional<loot> left = found_on_body(armor, armor);
        REQUIRE(left.has_value());
        CHECK(left->durability() == row.armor_class);
        difficulty_set(concat(row.modifiers, "chance"), 0);
        // A chance of 0 must never leave the armour, just as 100 must always do so; anything
        // between would make the test depend on luck.
        CHECK_FALSE(found_on_body(armor, armor).has_value());
    }
}

TEST_CASE_FIXTURE(yard, "everybody in armour leaves it where the difficulty says that all do")
{
    // All four groups are set to certain, so one missing piece of armour is a failure and not bad
    // luck.
    for (const char* armor_class : {"03", "4", "5", "6"})
        difficulty_set(concat("armor_class_", armor_class, "_chance"), 100);
    difficulty_set("loot_item_amount", 1);
    for (const key id : gamedata("npc").ids)
        for (int i = 0; i < 5; ++i)
            npc_create_by_id(id, place('a'));
    step(2);  // until they have their rounds
    // Everyone is destroyed at once; the steps after it give the bodies time to appear as
    // containers and be filled.
    destroy_all(family::npc_parent);
    step(3);
    int in_armor = 0;
    each_as<container>(family::chest_general, [&](container& body) {
        // Bodies of those who wore no armour prove nothing and aren't counted.
        if (!item_exists(body.armor_drop))
            return;
        ++in_armor;
        const ref<array> held = container_get_items(body);
        CHECK_MESSAGE(contains(held->items, body.armor_drop, [](const value& stack) { return loot(stack).item(); }),
            body.chest_npc_id.str());
    });
    // Guards the loop above, which would pass without a single check if no bodies were found.
    CHECK(in_armor > 300);
}

TEST_CASE_FIXTURE(yard, "the difficulty says how worn the gun of the dead is, and how many rounds lie with it")
{
    // Equal bounds again, so the rifle's wear is exactly 17 and not merely within a range.
    difficulty_set("loot_weapon_dur_min", 17);
    difficulty_set("loot_weapon_dur_max", 17);
    CHECK(found_on_body("ak_74").value().durability() == 17);

    const double full = item_get_stack_max("ammo_545x39");
    // The two modifiers multiply. For a stack of 100, a product of 1 allows 8 to 26 rounds and a
    // product of 4 allows 32 to 104, no matter which of the two is the 4. If either is 0, one
    // round is still left.
    const struct {
        double of_the_dead, of_every_stack, least, most;
    } rows[] = {{0, 1, 1, 1}, {1, 0, 1, 1}, {1, 1, 0.08 * full, 0.25 * full + 1}, {4, 1, 0.32 * full, full + 4},
        {1, 4, 0.32 * full, full + 4}};
    for (const auto& row : rows) {
        difficulty_set("loot_npc_drop_ammo", row.of_the_dead);
        difficulty_set("loot_amount_single_item", row.of_every_stack);
        const double rounds = found_on_body("ammo_545x39").value().quantity();
        CHECK(rounds >= row.least);
        CHECK(rounds <= row.most);
    }
}

TEST_CASE_FIXTURE(yard, "a hit closes the inventory and the device only when the setting of that screen asks for it")
{
    const struct {
        bool (*open)();
        const char *own, *other;
    } screens[] = {{player_action_open_inventory, "close_inv", "close_pda"}, {player_action_open_pda, "close_pda", "close_inv"}};
    const npc& gunman = put_target(place('a'));
    for (const auto& screen : screens) {
        CAPTURE(std::string(screen.own));
        REQUIRE(screen.open());
        step(5);
        // The order matters: with false the screen stays open, so the second bullet still finds
        // it. The other way round it would be closed before the case that has to keep it open.
        // After true it is closed, and the next screen can be opened.
        for (const bool closes : {false, true}) {
            settings_set(screen.own, closes);
            // The other screen's setting always says the opposite, so mixing up the two settings
            // fails in both passes.
            settings_set(screen.other, !closes);
            bullet_create(bullet_kind::regular, gunman.position(), 0, 20, 1, gunman, factions::bandits);
            // Time for the bullet to cross the seven cells and for the hit to take effect.
            step(30);
            CHECK((local_player()->state == player_state::move) == closes);
        }
    }
}

TEST_CASE_FIXTURE(yard, "without the view cone the player sees behind as well")
{
    put("fog_setup", 'P');
    for (const bool has_cone : {true, false}) {
        settings_set("FOG FOW", has_cone);
        step(3);
        // The two places lie on opposite sides of the player, so a cone can't hold both, whichever
        // way he looks.
        CHECK((player_line_of_sight(place('a')) && player_line_of_sight(place('b'))) != has_cone);
    }
}

TEST_CASE_FIXTURE(yard, "what the player can't see is as dark as the setting says")
{
    put("fog_setup", 'P');
    // The fixture has turned drawing off, and without drawing there would be nothing to record.
    set_drawing(true);
    record_drawing(true);
    for (const double darkness : {0.3, 0.9}) {
        settings_set("fog of war alpha", darkness);
        step(2);
        // The exact comparison relies on the setting reaching the draw call unchanged. Two
        // different values are tried, so a fixed darkness can't pass.
        const auto is_shadow = [&](const drawn& call) { return call.kind == drawn::what::surface && call.alpha == darkness; };
        CHECK(std::ranges::count_if(recorded(), is_shadow) == 1);
    }
    record_drawing(false);
}

TEST_CASE_FIXTURE(yard, "each volume governs the sounds that it is named after")
{
    const struct {
        const char *volume, *sound;
    } rows[] = {{"main volume", "snd_accendino_1"}, {"radiation volume", "snd_radiation_high"}, {"heart volume", "snd_heart"},
        {"ui rad button volume", "snd_button_click_rad"}, {"ui PDA open sound", "snd_ui_pda_open"},
        {"ui PDA sound", "snd_ui_pda_click"}, {"grenade ear effect", "snd_grenade_ear_ringing"}};
    constexpr int dither = 1;  // the mixer's, also in silence
    start_up_audio(sound_output::mixed);
    load_sound_list("sounds/sounds.json");
    for (const char* group : {"main", "radiation", "heart", "rad buttons", "PDA opening", "PDA", "tinnitus"})
        load_sound_group(group);
    // The highest sample over 30 frames, taken after everything else has been stopped, so that a
    // sound from the previous check can't be mistaken for this one.
    const auto loudest = [](std::string_view sound) {
        stop_all_sounds();
        for (int frame = 0; frame < 3; ++frame)  // in which they fall silent
            start_audio_frame();
        play_sound(sound_by_name(sound));
        int most = 0;
        for (int frame = 0; frame < 30; ++frame) {
            start_audio_frame();
            most = std::max(most, std::abs(*std::max_element(mixed_samples(), mixed_samples() + 1600)));
        }
        return most;
    };
    for (const auto& off : rows) {
        // The rows are told apart by their addresses: one volume is 0 and the others are 1. All
        // seven sounds are then played for each of the seven volumes, which shows that a volume
        // silences its own sound and leaves the other six audible.
        for (const auto& row : rows)
            settings_set(row.volume, &row != &off);
        for (const auto& row : rows) {
            CAPTURE(std::string(off.volume));
            CAPTURE(std::string(row.sound));
            // Silence still measures up to 1 because of the dither, so a comparison with 0 would
            // take a muted sound for an audible one.
            CHECK((loudest(row.sound) > dither) == (&row != &off));
        }
    }
}
