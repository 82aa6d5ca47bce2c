#include "fixture.h"
#include "gunnery.h"
#include "goods.h"
#include "looter.h"
#include "scene.h"

#include "combat/bullets/bullet.h"
#include "combat/weapons/grenade.h"
#include "core/json.h"
#include "core/text.h"
#include "engine/input/input_feed.h"
#include "inventory/containers/container.h"
#include "npc/actors/npc_setup.h"
#include "player/player.h"

#include <chrono>

using doctest::Contains;

TEST_CASE("scripts read and write instances by their fields, but not the game's services")
{
    modder mods;
    scene room("P.a.b");
    const npc& first_wolf = *as_npc(&room.put("enemy_wolf_brown", 'a'));
    const npc& second_wolf = *as_npc(&room.put("enemy_wolf_brown", 'b'));
    CHECK(mods.eval("let n = 0 with npc_parent { n += 1 self.hp = n } n").number() == 2);
    CHECK(first_wolf.hp + 10 * second_wolf.hp == 21);
    CHECK(mods.eval("enemy_wolf_brown.hp = 9 enemy_wolf_brown.object_id").text() == "enemy_wolf_brown");
    CHECK(second_wolf.hp == 9);
    CHECK(mods.eval("player.own = [1 / 0] player.own[1] = 2 player.own[1]").number() == 2);

    set_field(*local_player(), key("service"), first(kind_by_name("mods"))->id());
    CHECK(mods.eval("player.service.persistent = false player.service.x").is_undefined());
    CHECK(first(kind_by_name("mods"))->persistent);
    CHECK(mods.errors() == "");

    const double hp = local_player()->hp;
    mods.eval("player.hp = 0 / 0 player.hp = \"much\"");
    CHECK(local_player()->hp == hp);
    CHECK(mods.errors().starts_with("Mod \"test\" tried to give the field \"hp\" of \"player\" a value that it can't take.\n"));
}

TEST_CASE("what a mod makes of a container's loot can be taken out")
{
    modder mods;
    mods.add("test", R"(EventAssignFunction("loot_generated", function (chest type stacks) {
        ArrayResize(stacks, 0)
        let ring = {item: "makarov", ammo_quantity: 0 / 0, mods: {scope: "bandage"}}
        ring.ring = ring
        ArrayPush(stacks, ring, 7, {item: "unknown", quantity: 1}, {item: "bandage", quantity: 2})
    }))");
    looter game;
    container& chest = container_create(local_player()->position(), key("wood_box"));
    game.open(chest);
    const std::vector<value> stacks(container_get_items(chest)->begin(), container_get_items(chest)->end());
    for (const value& stack : stacks)
        game.quick_move(loot(stack));
    game.close();
    CHECK(goods_carried().text() == "2 bandage; 1 makarov; ");
    CHECK(mods.errors() == "");
}

TEST_CASE("no value in any field stops the game")
{
    constexpr const char* values[] = {"0 / 0", "1 / 0", "1000000000", "-1000000000", "-1", "0", "999", "\"nonsense\"", "undefined",
        "[7, \"x\", {item: \"y\"}]", "{scope: 3}", "player.id", "player"};
    constexpr const char* built_in = "x y depth speed direction sprite_index mask_index image_index image_speed image_xscale "
                                     "image_angle image_alpha image_tint persistent";
    const int frames = getenv("FRAMES") ? atoi(getenv("FRAMES")) : 2;
    const std::string only = getenv("ONLY") ? getenv("ONLY") : "";
    modder mods;
    scene room("P....a\n......\n......");
    const point place = room.place('a');
    const std::pair<const char*, std::function<instance_id()>> subjects[] = {
        {"player", [&] { return player_get_local(); }},
        {"bandit", [&] { return npc_create_by_id("bandit_veteran", place).id(); }},
        {"ghoul", [&] { return room.put("enemy_ghoul", 'a').id(); }},
        {"bullet", [&] { return bullet_create(kind_by_name("bullet_regular"), place, 180, 8, 1, *local_player(), key("Bandits")).id(); }},
        {"grenade", [&] { return grenade_create("grenade_f1", place, 0, 30, 1).id(); }},
        {"chest", [&] { return container_create(place, key("wood_box")).id(); }},
    };
    for (const auto& [subject, make] : subjects) {
        if (!only.empty() && only != subject)
            continue;
        std::vector<std::string> names = split(built_in, " ");
        for (const auto& field : facts_of(find_instance(make())->kind()).behaviour->fields.all())
            names.emplace_back(field.first->view());
        std::ranges::sort(names);
        for (const std::string& name : names)
            for (const char* content : values) {
                room.begin_anew();
                arm_player("makarov");
                const instance_id it = make();
                room.step(frames > 2 && (subject[1] == 'a') ? 20 : 0);
                set_field(*local_player(), key("subject"), it);
                mods.eval(join_text({"player.subject.`", name, "` = ", content}));
                if (mods.errors().find("can't take") != std::string::npos)
                    continue;
                const std::string what = join_text({subject, ".", name, " = ", content});
                write_file("/tmp/rt_now_" + only, what);
                const auto began = std::chrono::steady_clock::now();
                try {
                    room.step(2);
                    feed_button(buttons::left, true);
                    room.step(frames);
                    feed_button(buttons::left, false);
                    if (npc* actor = as_npc(find_instance(it))) {
                        actor->hp = 0;
                        room.step(5);
                    }
                } catch (const std::exception& fault) {
                    printf("FAULT %s: %.150s\n", what.c_str(), fault.what());
                }
                if (std::chrono::steady_clock::now() - began > std::chrono::seconds(1))
                    printf("SLOW %s\n", what.c_str());
                fflush(stdout);
                room.log.clear();
            }
    }
}
