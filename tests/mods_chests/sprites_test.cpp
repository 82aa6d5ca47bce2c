// Sprites that mods load, and the recipes they add.

#include "core/files.h"
#include "crafting/recipes.h"
#include "craftsman.h"
#include "engine/graphics/images.h"
#include "goods.h"
#include "modder.h"
#include "scene.h"

#include <doctest/doctest.h>

#include <filesystem>

namespace {

// Tests tell these pictures apart by their size alone, which they read back through the widths of
// the sprites.
void write_picture(const std::string& file, int width, int height)
{
    save_image(file, width, height, make_image(width, height).pixels.get());
}

}

TEST_CASE("each mod finds its own sprites before the game's, and no file outside its folder")
{
    modder mods;
    mods.add("other", R"(SpriteLoad("s_vuoto", "wide.png"))");
    write_picture(mods.folder_of("other") + "/wide.png", 40, 8);
    write_picture(mods.folder_of("test") + "/strip.png", 48, 12);
    mods.write("test", "words.png", "no picture");
    // The link itself lies inside the folder of "test" but leads out of it, which the loop over
    // refused paths relies on.
    std::filesystem::create_symlink(mods.folder_of("other") + "/wide.png", mods.folder_of("test") + "/link.png");
    scene room("P.a");

    // The mod "test" has loaded no s_vuoto, so the name falls through to the game's sprite, while
    // "other" gets its own picture, 40 wide, under the same name.
    CHECK(sprite_id(mods.eval(R"(SpriteGet("s_vuoto"))").asset()) == sprite_by_name("s_vuoto"));
    const sprite_id wide = mods.eval(R"(SpriteGet("s_vuoto"))", "other").asset();
    CHECK(sprite_info(wide).width == 40);

    // The strip is cut into 3 frames, so 48 by 12 pixels become 16 by 12. The last two arguments
    // are the origin, whose 5 moves the top of the bounding box to 5 above the instance.
    CHECK(mods.eval(R"(SpriteLoad("strip", "strip.png", 3, false, 2, 5))").text() == "strip");
    CHECK(to_text(mods.eval(R"([SpriteGetWidth("strip"), SpriteGetHeight("strip")])")) == "[16,12]");
    instance& shown = room.put("mod_generic", 'a');
    shown.set_sprite(mods.eval(R"(SpriteGet("strip"))").asset());
    CHECK(shown.bounding_box().top == shown.y() - 5);
    mods.eval(R"(SpriteSetSpeed("strip", 0.25) SpriteSetOrigin("strip", 0, 9))");
    // At 0.25 frames a step, 8 steps lead from frame 0 to frame 2.
    room.step(8);
    CHECK(shown.frame == 2);
    CHECK(shown.bounding_box().top == shown.y() - 9);
    CHECK(mods.errors() == "");

    // All three paths lead to a picture that exists, so the answer "File not found." comes from
    // the limit to the mod's own folder: once for a step upwards, once for a link and once for a
    // full path.
    for (const std::string& path :
        {std::string("../other/wide.png"), std::string("link.png"), mods.folder_of("other") + "/wide.png"}) {
        CHECK(mods.eval("SpriteLoad(\"a\", \"" + path + "\")") == value(""));
        CHECK(mods.errors() == "Mod \"test\" failed to load sprite: \"" + path + "\"\n\nFile not found.\n");
    }
    CHECK(mods.eval(R"(SpriteLoad("a", "words.png"))") == value(""));
    CHECK(mods.errors().ends_with("not a readable image.\n"));
    CHECK(mods.eval(R"(SpriteGet("snd_drink"))") == value(false));
    CHECK(mods.errors() == "Mod \"test\" and Morvast both do not have a sprite named \"snd_drink\"\n");
    // Unlike SpriteGet, this looks among the mod's own sprites only, so the game's s_vuoto doesn't
    // count.
    CHECK(mods.eval(R"(SpriteGetWidth("s_vuoto"))") == value(false));
    CHECK(mods.errors() == "Mod \"test\" does not have a sprite named \"s_vuoto\"\n");

    // The product is about 1e20, more than a 64-bit integer can hold, and the origins include a
    // list and a string. The calls may do little, but the frame has to stay within the strip.
    mods.eval(R"(SpriteSetSpeed("strip", 9999999999 * 9999999999) SpriteSetOrigin("strip", -9999999999 * 9999999999, [])
        SpriteLoad("crumbs", "strip.png", 9999999999, 1, "left"))");
    room.step(3);
    CHECK(shown.frame < 3);
    // However many frames a script asks for, a frame here is still one pixel wide and not zero.
    CHECK(mods.eval(R"(SpriteGetWidth("crumbs"))").number() == 1);

    // A script may load its sprite in every step, and sees a file that was painted anew.
    const int loaded = sprite_count();
    mods.eval(
        R"(let n = 0 while n < 100 { n += 1 SpriteLoad("strip", "strip.png", 3, false, 2, 5) SpriteSetOrigin("strip", 0, 3) })");
    // Loading an unchanged file again with the same arguments reuses the sprite, and the instance
    // that shows it follows the new origin.
    CHECK(sprite_count() == loaded);
    CHECK(shown.bounding_box().top == shown.y() - 3);
    std::filesystem::last_write_time(mods.folder_of("test") + "/strip.png", {});
    write_picture(mods.folder_of("test") + "/strip.png", 60, 12);
    // 60 pixels in three frames make 20, where a sprite kept from the earlier load would still
    // give 16.
    mods.eval(R"(SpriteLoad("strip", "strip.png", 3))");
    CHECK(mods.eval(R"(SpriteGetWidth("strip"))").number() == 20);

    // Two pictures by turns under one name, as in an animation.
    write_picture(mods.folder_of("test") + "/wide.png", 40, 8);
    const int before_both = sprite_count();
    mods.eval(R"(let n = 0 while n < 100 { n += 1 SpriteLoad("blink", "wide.png") SpriteLoad("blink", "strip.png") })");
    // Of 200 loads only one sprite for each of the two files remains. The strip counts as new
    // because it is loaded here as a single frame, and being loaded last it gives the width of 60.
    CHECK(sprite_count() == before_both + 2);
    CHECK(mods.eval(R"(SpriteGetWidth("blink"))").number() == 60);
}

TEST_CASE("a recipe with wrong arguments is refused with every reason")
{
    modder mods;
    scene room("P");
    const std::size_t built_in = crafting_recipes().size();
    const auto invalid = [](const std::string& what) {
        return "Mod \"test\" tried to create a crafting recipe with an invalid " + what + ".\n";
    };
    mods.eval(R"(CraftingRecipeCreate(11, -1, 0, [["nail", 1]], ["vodka", 1]))");
    CHECK(mods.errors() == invalid("crafting type"));
    // One call reports all its faults, in the order of the arguments, so a modder can mend them
    // together.
    mods.eval(R"(CraftingRecipeCreate(2, 0, 0, [], ["vodka"]))");
    CHECK(mods.errors() == invalid("module") + invalid("required item array") + invalid("output item array"));
    mods.eval(R"(CraftingRecipeCreate(2, 4, 3, [["nail", 1]], ["vodka", 2]))");
    CHECK(mods.errors() == "");

    // The list is built anew to take in the accepted recipe. A growth of exactly one shows that
    // the two refused calls left nothing behind.
    lista_craft();
    REQUIRE(crafting_recipes().size() == built_in + 1);
    CHECK(crafting_recipes().back().needs.module.kind == base_component::kitchen);
    CHECK(crafting_recipes().back().needs.module.level == 3);
}

TEST_CASE("a recipe with absurd amounts takes nothing from the player")
{
    modder mods;
    mods.add("greedy", R"(
        CraftingRecipeCreate(10, -1, 0, [["nail", 1]], ["vodka", Power(10, 300)])
        CraftingRecipeCreate(10, -1, 0, [["nail", Power(10, 300)]], ["bread", 1])
        CraftingRecipeCreate(10, -1, 0, [["nail", 1]], ["milk", 0.25])
        CraftingRecipeCreate(10, -1, 0, [["nail", 0.25]], ["bulb", 1.5]))");
    craftsman game;
    game.stash("nail", 3);
    game.open_workbench("extras");
    // A recipe may be missing from the list or fail when chosen. Either will do, as only the
    // untouched nails count.
    for (const item_id output : {"vodka", "bread", "milk"})
        if (game.pick(output))
            game.choose("craft");
    CHECK((goods_carried() + goods_in_stash()).text() == "3 nail; ");
    REQUIRE(game.pick("bulb"));
    REQUIRE(game.choose("craft"));
    // A need of 0.25 still takes a whole nail, and an output of 1.5 gives one bulb, so 3 nails
    // become 2.
    CHECK((goods_carried() + goods_in_stash()).text() == "1 bulb; 2 nail; ");
}
