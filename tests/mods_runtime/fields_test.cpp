/*
 * Runs short mod scripts against a live scene or a running game and compares what they did to
 * fields with what the C++ side then holds. A script is either registered with mods.add before the
 * scene or game is made, so that its init code takes part in the load, or run at once with
 * mods.eval. Results come back as the value of eval, from the instance itself or from
 * mods.errors(). The helper near the end writes values into one field, and the last test compares
 * which of them survive a frame with the tables of the field reference.
 */
#include "assignments.h"
#include "autopilot.h"
#include "field_sweep.h"
#include "fixture.h"
#include "goods.h"
#include "gunnery.h"
#include "rings_on_purpose.h"
#include "scene.h"

#include "core/text.h"
#include "game/raid/departure.h"
#include "game/saves/save_slots.h"
#include "inventory/containers/container.h"
#include "items/item_getters.h"
#include "mods/field_reference.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "world/families.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/train.h"

TEST_CASE("scripts read and write instances by their fields, but not the game's services")
{
    modder mods;
    scene room("P.a.b");
    const npc& first_wolf = *as_npc(&room.put("enemy_wolf_brown", 'a'));
    const npc& second_wolf = *as_npc(&room.put("enemy_wolf_brown", 'b'));
    // The block runs once for each wolf but shares the outer n, so the wolves get hp 1 and 2 and
    // the script ends with n at 2.
    CHECK(mods.eval("let n = 0 with npc_parent { n += 1 self.hp = n } n").number() == 2);
    // 21 is 1 + 10 * 2, which also pins the order: the wolf that was put first is visited first.
    // The opposite order would give 12.
    CHECK(first_wolf.hp + 10 * second_wolf.hp == 21);
    // An assignment through the name of a kind must reach the second wolf as well, not only the
    // first instance found.
    CHECK(mods.eval("enemy_wolf_brown.hp = 9 enemy_wolf_brown.object_id").text() == "enemy_wolf_brown");
    CHECK(second_wolf.hp == 9);
    // The array starts with one element, so writing index 1 makes it grow. The infinity inside it
    // must raise no complaint, as the error check below shows.
    CHECK(mods.eval("player.own = [1 / 0] player.own[1] = 2 player.own[1]").number() == 2);

    // The id of the running mods service is planted in a player field from C++, which gives the
    // script a way to it. The write through that id must then change nothing, the read must give
    // undefined, and neither may log an error.
    set_field(*local_player(), key("service"), first(kind_by_name("mods"))->id());
    CHECK(mods.eval("player.service.persistent = false player.service.x").is_undefined());
    CHECK(first(kind_by_name("mods"))->persistent);
    CHECK(mods.errors() == "");

    const double hp = local_player()->hp;
    // The first value is NaN and the second is text for a number field. Both are refused, so hp
    // keeps the value read just before.
    mods.eval("player.hp = 0 / 0 player.hp = \"much\"");
    CHECK(local_player()->hp == hp);
    CHECK(mods.errors().starts_with("Mod \"test\" tried to give the field \"hp\" of \"player\" a value that it can't take.\n"));

    mods.eval("player.sprite_index = \"s_bread\" player.sprite_index = s_misspelt");
    CHECK(shown(mods.errors()) == doctest::Contains("it takes a sprite or its name"));
    // Text is accepted for a sprite field when it names a sprite that exists, and the field then
    // holds the sprite itself.
    mods.eval("player.sprite_index = \"s_item_bread\"");
    CHECK(local_player()->sprite() == sprite_id("s_item_bread"));
}

TEST_CASE("fields that name something take only what the game can follow")
{
    modder mods;
    scene room("P");
    constexpr std::pair<const char*, const char*> cases[] = {{"player", "torch_holder = player.id"},
        {"speaker_parent", "speaker_id = \"nobody\""}, {"trader", "trader_id = \"nobody\""},
        {"anomaly_fire_parent", "ano_id = 999"}};
    for (const auto& [name, assignment] : cases) {
        const kind_id kind = kind_by_name(name);
        // An instance that exists already, such as the player, is used again; otherwise one is
        // created. Its id goes into player.subject, so that one form of script line serves each
        // row, for example player.subject.torch_holder = player.id.
        set_field(*local_player(), key("subject"), (exists(kind) ? *first(kind) : create(kind, {400, 8})).id());
        mods.eval(join_text({"player.subject.", assignment}));
        CHECK(shown(mods.errors()) == doctest::Contains("a value that it can't take"));
    }
    // Plays some frames after the refused writes, so that the game's own code runs with whatever
    // these fields now hold.
    room.step(5);
}

TEST_CASE("a mod reads where the train stops and what was built, and slows the train down")
{
    modder mods;
    mods.add("test", R"(EventAssignFunction("map_generated", function (area map) {
        found = [map.train_start_x, map.train_stop_x, map.marker_array[0].x, map.makeshift_camp_outpost_w]
        GetInstanceOfObject("train").spd = 3
    }))");
    running_game game;
    game.enter_menu();
    saveslot_new();
    REQUIRE(game.reach(hub_room));
    go_to_map(area_id::forest);
    REQUIRE(game.reach(raid_room));
    // The speed is set while the map is generated, so the test waits until the raid is ready for
    // the key press before it looks at the train.
    REQUIRE(game.until([] { return raid_map()->state == map_generator::waiting_for_player; }));
    game.press(keys::space);
    game.step(2);
    const value found = variable("test", "found");
    // The train starts at a larger x than the one it stops at, so it travels to the left.
    CHECK(found.at(0).number() > found.at(1).number());
    CHECK(found.at(1).number() == raid_map()->train_stop_x);
    CHECK(found.at(2).number() > 0);
    CHECK(found.at(3).number() == 768);
    CHECK(the_train()->spd_now == 3);
    CHECK(mods.errors() == "");
}

TEST_CASE("what a mod makes of a container's loot can be taken out")
{
    const rings_on_purpose rings;
    modder mods;
    // The handler changes the list in place and returns nothing. It empties the list, then pushes
    // a bare number, an unknown item and a makarov that has NaN for ammunition, a bandage for a
    // scope and a reference to itself.
    mods.add("test", R"(EventAssignFunction("loot_generated", function (chest type stacks) {
        ArrayResize(stacks, 0)
        let ring = {item: "makarov", ammo_quantity: 0 / 0, mods: {scope: "bandage"}}
        ring.ring = ring
        ArrayPush(stacks, ring, 7, {item: "unknown", quantity: 1}, {item: "bandage", quantity: 2})
    }))");
    looter game;
    container& chest = container_create(local_player()->position(), key("wood_box"));
    game.open(chest);
    // The stacks are copied first, so that the loop doesn't walk the container's list while the
    // quick moves take things out of it.
    const std::vector<value> stacks(container_get_items(chest)->begin(), container_get_items(chest)->end());
    for (const value& stack : stacks)
        game.quick_move(loot(stack));
    game.close();
    CHECK(goods_carried().text() == "2 bandage; 1 makarov; ");
    CHECK(mods.errors() == "");
}

TEST_CASE("a mod that adds to a trader's goods or to a rich container's loot cuts no heap down to a full stack")
{
    modder mods;
    // Assigning the whole goods array back sends each of the trader's heaps through the field's
    // conversion, not only the new grenades. That is where a large heap of ammunition could be cut
    // down.
    mods.add("test", R"(
        EventAssignFunction("dialogue_started", function (npc) {
            let goods = npc.loot_array
            ArrayPush(goods, {item: "grenade_flash", quantity: 2})
            npc.loot_array = goods
        })
        EventAssignFunction("loot_generated", function (chest, type, stacks) {
            ArrayPush(stacks, {item: "nail", quantity: 700}, {item: "makarov", ammo_id: "ammo_9x18", ammo_quantity: 5000})
        }))");
    customer game;
    REQUIRE((game.trade_with("tradr_bar") && game.choose("page ammo")));
    CHECK(game.in_stock("ammo_9x18").quantity() > item_get_stack_max("ammo_9x18"));
    CHECK(game.in_stock("grenade_flash").quantity() == 2);
    game.close();
    game.leave_talk();

    container& chest = container_create(local_player()->position(), key("wood_box"));
    game.open(chest);
    const ref<array> found = container_get_items(chest);
    // Both checks below count from the end of the list, where the mod pushed its two stacks, and
    // size() - 2 would wrap around on a shorter list.
    REQUIRE(found->size() >= 2);
    CHECK(loot(found->at(found->size() - 2)).quantity() == 700);
    CHECK(loot(found->items.back()).ammo_quantity() == 999);  // the next shot would take away what is beyond
    CHECK(mods.errors() == "");
}

// The complaints are joined into one text, so that a failure prints all of them.
TEST_CASE("no value in a field stops the game") { CHECK(join(sweep_fields(499), "\n") == ""); }

namespace {

// Tries two or more values, each for a frame.
bool loses_what_is_written(modder& mods, running_game& game, instance& owner, const std::string& field)
{
    const value before = get_field(owner, key(field));
    // The values to try follow the type that the field has now: booleans, numbers, sprites, or
    // else two texts.
    std::vector<const char*> tries{"\"no_item\"", "\"backpack_un\""};
    if (before.is_boolean())
        tries = {"true", "false"};
    else if (before.is_number())
        tries = {"1", "2", "700"};
    else if (before.is_asset())
        tries = {"s_item_bread", "s_item_makarov"};
    // The first set collects what reads back directly after each write, the second what is there
    // one frame later.
    std::set<std::string> written, left;
    for (const char* content : tries) {
        mods.eval(join_text({facts_of(owner.kind()).name, ".", field, " = ", content}));
        written.insert(to_text(get_field(owner, key(field))));
        // When the timer itself is under test it must be left alone, or this line would replace
        // the value that the script has just written.
        if (field != "check_max_weight_timer")
            local_player()->check_max_weight_timer = 1000;  // the game weighs in this frame, not only twice a second
        game.step();
        left.insert(to_text(get_field(owner, key(field))));
        // Puts the old value back and plays a frame, so that the next try starts from the same
        // state.
        set_field(owner, key(field), before);
        game.step();
    }
    // More than one written value proves that the writes took at all, and a single value
    // afterwards that the game put its own there. If 1, 2 and 700 each turn into 50 the field is
    // overwritten; if all three stay, it is not.
    return written.size() > 1 && left.size() == 1;
}

}

TEST_CASE("the game overwrites the fields that the reference marks, and keeps what is written into the player's others")
{
    modder mods;
    autopilot game;
    game.depart(area_id::forest, 1);
    // Without other people around, nobody else changes the player's fields between a write and the
    // reading.
    destroy_all(family::npc_parent, farewell::quiet);
    arm_player("makarov");
    game.step(60);
    std::set<std::string> marked;
    for (const mod_overwritten_fields& row : mod_overwritten_player_fields)
        for (const std::string_view name : split_words(row.names))
            marked.emplace(name);
    // Marked names join the player's own fields, so a marked field is tested even if own_fields_of
    // doesn't list it.
    std::set<std::string> fields = marked;
    for (const std::string& own : own_fields_of(local_player()->kind()))
        fields.insert(own);
    for (const std::string& field : fields) {
        INFO(field);
        // The equality checks both directions: a marked field that keeps a value fails, and so
        // does an unmarked one that loses it.
        CHECK(loses_what_is_written(mods, game, *local_player(), field) == marked.contains(field));
    }

    // The game may overwrite a field only in one way of behaving, so an idle npc and an active one
    // are both tried, and one loss is enough. Unlike the player's, the unmarked fields of npcs are
    // not tested.
    instance& standing = create(kind_by_name("dummy"), local_player()->position() + point{60, 0});
    instance& walking = create(kind_by_name("loner_novice"), local_player()->position() + point{60, 60});
    game.step(20);
    for (const mod_overwritten_fields& row : mod_overwritten_npc_fields)
        for (const std::string& field : split(row.names, " ")) {
            INFO(field);
            CHECK((loses_what_is_written(mods, game, standing, field) || loses_what_is_written(mods, game, walking, field)));
        }
}
