/*
 * Gives the behaviour tests a scene on a text map with NPCs that are ready to act: each gets the
 * built-in profile with its idle routines switched off, so that a case turns on what it is about.
 * A case puts an NPC on a map mark, plants what it knows of the player, then lets frames pass
 * until its execution record shows the awaited state.
 */
#pragma once

#include "ai/core/execution.h"
#include "ai/core/preparation.h"
#include "npc/actors/npc_setup.h"
#include "npc/people_scene.h"

// People with the built-in profile and middling traits, whatever their definition says.
class behaviour_scene : public people_scene {
public:
    using people_scene::people_scene;

    ai::execution_record& driven(char mark, npc_key id = "bandit_skilled", double looking = 180)
    {
        npc& self = npc_create_by_id(id, place(mark));
        self.state = npc_state::human_general;
        self.weapon_pointing_direction = looking;
        self.grenade_amount_max = 0;
        ai_human_prepare(self);
        REQUIRE(self.ai_execution);
        ai::execution_record& e = *self.ai_execution;
        // The record comes with ai_human_prepare, so the profile is replaced after it; whatever a
        // case changes must follow this reset.
        e.profile = {};
        e.profile.config.pursuit.direct_chase_chance = 1;
        e.profile.config.routines.wander_chance = 0;
        e.profile.config.routines.leisure_chance = 0;
        e.combat.weapon_range = 160;
        // Seeds run 48271, 96542 and so on by order of creation.
        e.rng = {48271 * ++people_};
        return e;
    }

    // It has seen the player there a moment ago.
    static void lose_player_at(ai::execution_record& e, point where)
    {
        REQUIRE(ai_perception_observe(e, hero(), where, ai::contact_source::sight, e.now));
        // The contact with its place stays; only the sight of him ends.
        e.knowledge.visible = false;
    }

    bool watch_for(const ai::execution_record& e, ai::action action, int frames)
    {
        return watch([&] { return e.running() == action; }, frames);
    }

    static player& hero() { return *local_player(); }

private:
    std::int64_t people_ = 0;
};

constexpr std::string_view open_field = R"(
    ........................
    ........................
    ........................
    ........................
    ........................
    ........................
    ....P.....c...a..b......
    ........................
    ........................
    ........................
    ........................
    ........................
    ........................)";
