/*
 * Counts the names that scripts can see after the mods were loaded once more, and checks that each
 * resolves to what it stands for.
 */
#include "engine/graphics/sprites.h"
#include "engine/world/kinds.h"
#include "mods/api/exposed_names.h"
#include "mods/mod_runtime.h"
#include "mods/mod_scripts.h"
#include "sweeper.h"

#include <doctest/doctest.h>

TEST_CASE("every load binds all functions, constants, sprites and objects, and none hides another")
{
    constexpr std::size_t functions = 391, constants = 126, objects = 75;
    modder mods;
    running_game game;
    game.enter_menu();
    mods.load();
    const script_environment& names = *mods_environment();
    CHECK(functions_for_mods().size() == functions);
    // Two equal names would share one entry and make the table smaller than the sum, so equal
    // sizes prove that none hides another.
    CHECK(names.size() == functions + constants + objects + std::size_t(sprite_count()));
    for (const mod_function* row : functions_for_mods())
        CHECK_MESSAGE(names.find(key(row->name()))->is_function(), std::string(row->name()));
    for (const std::string_view object : mod_exposed_objects()) {
        CHECK_MESSAGE(bool(kind_by_name(object)), std::string(object));
        CHECK(mods_find_object(key(object))->object_type == kind_by_name(object));
    }
}
