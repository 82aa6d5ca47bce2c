// docs/modding.md tells the truth.

#include "combat/bullets/npc_damage.h"
#include "core/files.h"
#include "core/text.h"
#include "crafting/recipes.h"
#include "inventory/inventory.h"
#include "items/item_lookups.h"
#include "modder.h"
#include "mods/mod_data.h"
#include "mods/mod_warnings.h"
#include "player/local_player.h"
#include "player/player.h"
#include "quest_walker.h"
#include "reference.h"
#include "scene.h"

#include <algorithm>
#include <doctest/doctest.h>

namespace {

// A page that can't be read becomes an empty text, so the tests fail in their checks and not here.
std::string guide() { return read_file(SOURCE_ROOT "/docs/modding.md").value_or(""); }

// All blocks of code in that language before the reference, one after the other.
std::string code_in_guide(const std::string& language)
{
    // Splitting at the fences leaves prose and code in turn, and a code piece begins with its
    // language and a line break, which are cut off: "lua\nx\n" gives "x\n". Without the reference
    // heading, find returns npos and the whole page is searched.
    const std::string page = guide();
    std::string code;
    for (const std::string& piece : split(page.substr(0, page.find(mod_reference_heading)), "```"))
        if (piece.starts_with(language + "\n"))
            code += piece.substr(language.size() + 1);
    return code;
}

}

TEST_CASE("the first mod of the guide does what the guide says")
{
    modder mods;
    mods.write("mercy", "meta.ini", code_in_guide("ini"));
    mods.add("mercy", code_in_guide("lua"));
    scene room("P...Z");
    CHECK(mods.eval(R"(WeaponGetDamage("mercy") - WeaponGetDamage("makarov"))").number() == 10);
    // The recipes are listed anew here, and the mod's own is expected at the end of them.
    lista_craft();
    CHECK(crafting_recipes().back().output == item_id("mercy"));
    CHECK(std::ranges::any_of(
        item_debug_spawner_data(), [](const auto& group) { return std::ranges::count(group.second, key("mercy")) > 0; }));

    // Kills a fresh zombie with the given weapon in hand and returns the player's health. It is
    // set to 50 before each kill, so the calls don't build on one another.
    const auto health_after_kill_with = [&](const std::string& weapon) {
        instance& victim = room.put("enemy_zombie", 'Z');
        room.step(2);
        mods.eval("player.hp = 50 player.arma_now = \"" + weapon + "\"");
        npc_damage(victim, 10000, local_player());
        room.step(2);
        return mods.eval("player.hp").number();
    };
    // Below 51 rather than exactly 50 leaves room for a little healing over the frames; the
    // guide's pistol has to give at least 10.
    CHECK(health_after_kill_with("makarov") < 51);
    CHECK(health_after_kill_with("mercy") >= 60);
    // Two zombies died, but the count is 1, since the kill with the makarov isn't the mod's to
    // count.
    CHECK(mods.eval(R"(FileDataRead("kills"))", "mercy").number() == 1);
    CHECK(mods.errors() == "");
    CHECK(mods_warnings(*mods_find("mercy")) == "");
}

TEST_CASE("the nurse of the guide gives her quest and sells the pistol")
{
    modder mods;
    // The mod is added before the game starts, so its trader and quest are there from the
    // beginning.
    mods.add("mercy", code_in_guide("lua"));
    quest_walker game;
    game.open_offers("mod_npc");
    CHECK(game.accept("mercy_wolves"));
    game.leave_talk();

    game.money() = 500000;
    REQUIRE((game.trade_with("mod_npc") && game.choose("page pistol_smg")));
    game.click(game.place_of(game.in_stock("mercy")));
    game.choose("deal button");
    CHECK(inventory_get_total_of_item("mercy") == 1);
    CHECK(mods.errors() == "");
}

TEST_CASE("the reference for modders is that of the tables")
{
    const running_game game;
    const std::string page = guide();
    // Compared outside the check, because doctest prints both sides of a comparison that fails,
    // and these are whole pages.
    const bool is_fresh = page == with_mod_reference(page);
    CHECK_MESSAGE(is_fresh, "docs/modding.md is stale. Write it anew with: ninja -C build/release mod_reference");
}
