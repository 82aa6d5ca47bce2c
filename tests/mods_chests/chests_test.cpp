// Types of containers that mods make by script or by file, seen by what the containers then hold and do.

#include "core/json.h"
#include "engine/audio/audio.h"
#include "engine/graphics/images.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container.h"
#include "looter.h"
#include "modder.h"
#include "player/local_player.h"
#include "player/player.h"
#include "scene.h"
#include "world/families.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <set>

namespace {

// Three frames pass before the container is returned, so that it has been filled when a test looks
// into it. It belongs to the game, and the reference ends with it.
container& filled_chest(running_game& game, const std::string& type)
{
    container& chest = container_create(local_player()->position(), key(type));
    game.step(3);
    return chest;
}

// Each item once, in the order of the alphabet.
std::string items_in(const container& chest)
{
    // The set sorts the names and drops repeated ones, so the random order and number of stacks
    // don't matter. Each name is followed by a space: three stacks of nails and one of bread give
    // "bread nail ".
    std::set<std::string> items;
    for (const ref<array> stacks = container_get_items(chest); const value& stack : stacks->items)
        items.insert(loot(stack).item().str());
    std::string text;
    for (const std::string& item : items)
        text += item + " ";
    return text;
}

// Starts from a complete new type, so that a test names just what differs. The field in lacking is
// taken out last, and would be missing even if it were among the changes.
std::string entry(std::initializer_list<std::pair<std::string_view, value>> changes, std::string_view lacking = {})
{
    const ref<record> type = chest_new_type();
    for (const auto& [name, content] : changes)
        type->set(name, content);
    type->erase(lacking);
    return json_write_compact(type);
}

std::string chest_file(const std::string& entries) { return R"({"version": 0, "usage": "chests", "data": {)" + entries + "}}"; }

}

TEST_CASE("a container holds what the script of its type says, and wrong rows are passed over")
{
    // clang-format off
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},
        {R"(ChestSetItemCount(c 3 3) ChestAddItem(c "nail") ChestAddItem(c "vodka" "rare"))", "nail "},
        {R"(ChestSetItemCount(c 3 3) ChestAddItem(c "nail" "epic") ChestAddItem(c "vodka" "legendary") ChestSetItemDropChance(c 0 0 100 0))", "vodka "},
        {R"(ChestSetItemCount(c 3 3) ChestAddItem(c "nail" "epic") ChestAddItem(c "vodka" "legendary") ChestSetItemDropChance(c 0 0 0 100))", "nail "},
        {R"(ChestAddSpecialItem(c "bread") ChestAddSpecialItem(c "vodka" 0))", "bread "},
        {R"(ChestSetItemCount(c 3 3) ChestAddItem(c "nail") ChestSetItemsPreset(c "{nothing}"))", "nail "},
        {R"(ChestSetItemCount(c 3 3) ChestAddItem(c "moonbeam") ChestAddItem(c, [], 7) ChestAddItem(c) ChestAddItem(c "nail" ""))", "nail "},
        {R"(ChestSetItemCount(c "{many}", []) ChestAddItem(c "nail") ChestAddSpecialItem(c, {}) ChestSetSoundType(c 7) ChestSetSprite(c 99999999))", ""},
        {R"(ChestSetItemCount(c 9999999999 9999999999 * 9999999999) ChestAddItem(c "nail") ChestSetName(c) ChestSetItemDropChance(c "a"))", "nail "},
    };
    // clang-format on
    modder mods;
    scene room("P");
    for (int number = 0; const auto& [script, held] : cases) {
        INFO(std::string(script));
        // Each row gets an id of its own, since a mod can't create the same one twice. The script
        // finds it in c. In the rows with drop chances the 100 picks the rarity: in third place it
        // yields the legendary vodka, in fourth the epic nail.
        const std::string type = "chest_" + std::to_string(number++);
        mods.eval("let c = \"" + type + "\" ChestCreate(c) " + script);
        CHECK(items_in(filled_chest(room, type)) == held);
        CHECK(mods.errors() == "");
    }

    mods.eval(R"(ChestCreate("stash") ChestSetItemsPreset("stash" "{hidden_stash}") ChestSetItemCount("stash" 5 5))");
    container& stash = filled_chest(room, "stash");
    CHECK(items_in(stash) != "");
    // A type that doesn't exist is not kept: after one frame the container has its former type
    // again.
    set_field(stash, key("tipo"), "unheard of");
    room.step();
    CHECK(stash.tipo == "stash");

    // Unlike the wrong rows above, a repeated or unknown id is reported as an error of the mod.
    // The other calls go on, so both messages are there at once.
    mods.eval(R"(ChestCreate("bag") ChestSetName("unheard of" "x"))");
    CHECK(mods.errors()
        == "Mod \"test\" already has a chest with the ID \"bag\"\nMod \"test\" doesn't have a chest with the ID \"unheard of\"\n");
    CHECK_FALSE(mods.eval(R"(ChestExists("unheard of"))").truthy());
}

TEST_CASE("a container of a mod looks, sounds and ends as it was told")
{
    modder mods;
    mods.add("tin", R"(
        let c = "tin"
        ChestCreate(c) ChestSetName(c "Old tin") ChestSetSprite(c "s_chest_bag") ChestSetSoundType(c "bag")
        ChestAddSpecialItem(c "bread") ChestSetDestroyWhenEmpty(c true)
        c = "body"
        ChestCreate(c) ChestSetIsDrop(c true) ChestSetFromEnemy(c true) ChestSetAlwaysSeen(c false)
        c = "damp"
        ChestCreate(c) ChestAddSpecialItem(c "bread") ChestSetItemsDecay(c true)

        EventAssignFunction("loot_generated", function (container, type) {
            if type == "wood_box" {
                let box = InstanceCreate(container.x, container.y + 20, container.kind)
                box.tipo = "tin"
            }
        }))");
    looter game;
    game.go_out();
    container& tin = filled_chest(game, "tin");
    // The id is kept because the reference must not be used once the container has been destroyed.
    const instance_id tin_id = tin;
    CHECK(tin.name() == "Old tin");
    CHECK(tin.sprite() == sprite_by_name("s_chest_bag"));
    CHECK(chest_get_open_sound(tin.tipo) == chest_get_open_sound(key("bag")));
    game.open(tin);
    // The bread is the one thing in the tin, so moving it leaves the tin empty, and it must be
    // gone after it is closed.
    game.quick_move(loot(container_get_items(tin)->at(0)));
    game.close();
    CHECK(is_gone(tin_id));

    // The mod's function answers this box by placing a tin 20 below it. The first tin no longer
    // exists, so exactly one is counted, and the new one causes no further tins because its type
    // isn't "wood_box".
    filled_chest(game, "wood_box");
    game.step(3);
    int made_by_the_script = 0;
    for (const instance& one : each(family::chest_general))
        made_by_the_script += dynamic_cast<const container&>(one).tipo == "tin";
    CHECK(made_by_the_script == 1);

    // Not made by filled_chest, because the weapon has to be set before the frames in which the
    // container is filled.
    container& body = container_create(local_player()->position(), key("body"));
    body.arma_drop = "akm";
    game.step(3);
    CHECK(items_in(body) == "akm ");
    CHECK_FALSE(container_get_items(body)->at(0)["seen"].truthy());
    CHECK(chest_is_from_enemy(body.tipo));

    // Decay is a matter of chance, so one container would prove nothing. Among sixty, exactly two
    // different contents must turn up.
    std::set<std::string> found;
    for (int i = 0; i < 60; ++i)
        found.insert(items_in(filled_chest(game, "damp")));
    CHECK(found.size() == 2);
    CHECK(mods.errors() == "");
}

TEST_CASE("chest files add and replace types, and what is wrong in them is only logged")
{
    // The 7 is not a struct and must be passed over, so that a container with this list holds just
    // bread.
    const value bread = json_parse(R"([{"item": "bread"}, 7])").content;
    modder mods;
    mods.add("a", R"(SpriteLoad("crate" "crate.png") ChestCreate("shared"))");
    // The unusual width of 21 is what later shows that the container uses this picture and not a
    // substitute.
    save_image(mods.folder_of("a") + "/crate.png", 21, 9, make_image(21, 9).pixels.get());
    mods.write("a", "gamedata/chest.json",
        chest_file(R"("seven": 7, "nameless": )" + entry({}, "name") + R"(, "odd": )" + entry({{"items", "{odd}"}})
            + R"(, "crate": )" + entry({{"sprite", "crate"}, {"items", "{hidden_stash}"}, {"item_min", 4}, {"item_max", 4}})
            + R"(, "shared": )" + entry({})));
    // The file begins with a UTF-8 byte order mark, which must not keep it from being read.
    mods.write("b", "gamedata/chest.json",
        "\xEF\xBB\xBF" + chest_file(R"("shared": )" + entry({{"sprite", "crate"}, {"special_items", bread}})));
    mods.write("c", "gamedata/chest.json", "{");
    mods.write("d", "gamedata/chest.json", R"({"version": false, "usage": "chests", "data": {}})");
    mods.write("e", "gamedata/chest.json", R"({"version": 0, "usage": "chests", "data": []})");
    mods.write("off", "gamedata/chest.json", chest_file(R"("unwanted": )" + entry({})));
    for (const char* mod : {"b", "c", "d", "e", "off"})
        mods.add(mod, "");
    // Switched off before the scene starts, as chest files are read at the start of the game.
    mods.switch_mod("off", false);
    scene room("P");

    std::string told;
    // Keeps the lines about chest files and cuts off their common beginning. A line break goes
    // before each, which is why the expected text starts with one.
    for (const std::string& line : room.log)
        if (constexpr std::string_view start = "mods_autoload_chests: mod "; line.starts_with(start))
            told += "\n" + line.substr(start.size());
    // The mods are read in the order in which they were added. "shared" is first made by the
    // script of "a", then replaced by its file, then by "b", to which the sprite of "a" is
    // unknown.
    CHECK(told == R"(
"a" chest "seven" is not a struct; skipping entry
"a" chest "nameless" missing required field "name"; skipping entry
"a" chest "odd" has unknown items preset "{odd}"; skipping entry
"a" is overwriting existing chest "shared"
"b" chest "shared" has unresolvable sprite "crate"; falling back to s_vuoto
"b" is overwriting existing chest "shared"
"c" has an unparseable "gamedata/chest.json"; skipping file
"d" chest.json has a bad header (need version 0, usage "chests"); skipping file
"e" chest.json has no "data" struct; skipping file)");
    CHECK(mods.errors() == "");

    const container& crate = filled_chest(room, "crate");
    CHECK(sprite_info(crate.sprite()).width == 21);
    CHECK(items_in(crate) != "");
    // The last entry for "shared" wins, and its list holds the bread and the 7.
    CHECK(items_in(filled_chest(room, "shared")) == "bread ");
    for (const char* type : {"nameless", "odd", "unwanted"})
        CHECK_FALSE(chest_type_exists(key(type)));
}
