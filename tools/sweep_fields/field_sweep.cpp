/*
 * Tries assignments one at a time in a small test room. For each case the game begins anew, the
 * subject is made and stored in the player's field "subject", a script assigns the value through
 * that field, and play_on lets the game run. An exception during that play becomes a line of the
 * result; `before` is called ahead of it all, so its last message names a case that never came
 * back.
 */
#include "field_sweep.h"

#include "assignments.h"
#include "gunnery.h"
#include "modder.h"
#include "scene.h"

#include "combat/bullets/bullet.h"
#include "combat/weapons/grenade.h"
#include "engine/input/input_feed.h"
#include "inventory/containers/container.h"
#include "npc/actors/npc_setup.h"
#include "player/player.h"

namespace {

// For the player, make ignores the place and gives the one that is already there.
struct subject {
    const char* name;
    instance& (*make)(point place);
};

// clang-format off
constexpr subject subjects[] = {
    {"player",  [](point) -> instance& { return *local_player(); }},
    {"bandit",  [](point at) -> instance& { return npc_create_by_id("bandit_veteran", at); }},
    {"ghoul",   [](point at) -> instance& { return create(kind_by_name("enemy_ghoul"), at); }},
    {"bullet",  [](point at) -> instance& { return bullet_create(kind_by_name("bullet_regular"), at, 180, 8, 1, *local_player(), key("Bandits")); }},
    {"grenade", [](point at) -> instance& { return grenade_create("grenade_f1", at, 0, 30, 1); }},
    {"chest",   [](point at) -> instance& { return container_create(at, key("wood_box")); }},
};
// clang-format on

void play_on(scene& room, instance_id changed)
{
    room.step(2);
    feed_button(buttons::left, true);
    room.step(20);
    feed_button(buttons::left, false);
    // Looked up again by id, since the subject may have gone during the steps.
    if (npc* const actor = as_npc(find_instance(changed))) {
        actor->hp = 0;
        room.step(5);
    }
}

}

std::vector<std::string> sweep_fields(int one_in, const std::string& part, const std::function<void(const std::string&)>& before)
{
    modder mods;
    scene room("P....a ...... ......");
    std::vector<std::string> faults;
    const auto try_case = [&](const subject& who, const std::string& assignment) {
        if (before)
            before(who.name + assignment);
        room.begin_anew();
        room.log.clear();
        arm_player("makarov");
        local_player()->shooting = false;  // who has just arrived can't fire yet
        const instance_id changed = who.make(room.place('a'));
        set_field(*local_player(), key("subject"), changed);
        mods.eval("player.subject" + assignment);
        try {
            play_on(room, changed);
        } catch (const std::exception& fault) {
            faults.push_back(who.name + assignment + ": " + fault.what());
        }
    };
    int number = 0;
    for (const subject& who : subjects)
        for (const std::string& assignment : assignments_for(who.make(room.place('a')).kind()))
            if (assignment.find(part) != assignment.npos && ++number % one_in == 0)
                try_case(who, assignment);
    return faults;
}
