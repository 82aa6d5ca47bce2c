#include "modder.h"
#include "mods/mod_data.h"
#include "scene.h"

#include <doctest/doctest.h>

TEST_CASE("a mod is loaded at the start and hears an event")
{
    modder mods;
    mods.add("first", R"(EventAssignFunction("npc_spawned", function (npc) { npc.greeted = 7 }))");
    scene room("P.a");
    const instance_id wolf = room.put("enemy_wolf_brown", 'a');
    room.step(2);
    CHECK(get_field(wolf, key("greeted")).number() == 7);
    CHECK(mods.eval("1 + 2").number() == 3);
    CHECK(mods.errors() == "");
    mods.eval(R"(EventAssignFunction("init", function () {}))");
    CHECK(mods.errors() == "Mod \"test\" tried to assign a function to an event hook id that doesn't exist, \"init\"\n");
}
