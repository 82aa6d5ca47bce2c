/*
 * Puts armed fighters and the player into a small drawn map and runs the game until something
 * happens or the frames run out. A test first makes a fighter, may then change its profile, and
 * calls one of the watch functions, which all end in the same loop that keeps the player alive and
 * collects the actions seen. The random seeds are fixed by the order in which fighters are made,
 * so that order is part of a test.
 */
#pragma once

#include "ai/core/execution.h"
#include "ai/core/preparation.h"
#include "ai/spatial/places.h"
#include "items/armed_weapon.h"
#include "items/mod_container.h"
#include "npc/actors/npc_setup.h"
#include "player/local_player.h"
#include "player/player.h"
#include "scene.h"

#include <doctest/doctest.h>

#include <functional>
#include <set>

// Riflemen with the built-in profile and middling traits, against a player who outlives whatever happens.
class fight_scene : public scene {
public:
    using scene::scene;
    using tuning = std::function<void(ai::profile_config&)>;

    // Has to equal what arm() loads into an "akm" with default mods: tests take fewer rounds than
    // this as a sign that a shot was fired.
    static constexpr int magazine = 30;

    // The profile is reset only after arm() has prepared the fighter, and the tuning comes last,
    // so it overrides the defaults set here.
    ai::execution_record& fighter(char mark, const tuning& tune = {}, double looking = 180)
    {
        npc& self = *as_npc(&put("bandit_preset_skilled", mark));
        arm(self, "akm", looking);
        ai::execution_record& e = *self.ai_execution;
        e.profile = {};
        e.profile.config.routines.wander_chance = 0;
        e.profile.config.routines.leisure_chance = 0;
        if (tune)
            tune(e.profile.config);
        e.decision_phase = 0;
        // The first fighter gets 48271 and the second 96542, so a run can be repeated and two
        // fighters don't draw alike.
        e.rng = {48271 * ++fighters_};
        return e;
    }

    // With the profile that the game gives it.
    ai::execution_record& shipped(npc_key id, item_id gun, char mark)
    {
        npc& self = npc_create_by_id(id, place(mark));
        faction_set_rep_temp(self.faction, factions::player, 0);
        arm(self, gun, 180);
        return *self.ai_execution;
    }

    // As if it had seen the player just now.
    static void alert(ai::execution_record& e, bool visible = true)
    {
        // The sighting is recorded in either case. With visible false the fighter knows where the
        // player is but doesn't see him now.
        REQUIRE(ai_perception_observe(e, hero(), hero().position(), ai::contact_source::sight, e.now));
        e.knowledge.visible = visible;
    }

    // As `until`. Meanwhile the player is healed, and the actions of all fighters are noted.
    bool watch(const std::function<bool()>& done, int frames)
    {
        // Healing and noting are part of the condition and come before done(), which therefore
        // finds the player healed and the current actions already in the set.
        return until(
            [&] {
                hero().hp = hero().hp_max * health_share;
                hero().wound = 0;
                hero().bleed = 0;
                for (const npc& person : each_npc())
                    if (person.ai_execution)
                        actions.insert(person.ai_execution->running());
                return done();
            },
            frames);
    }
    bool watch(const ai::execution_record& e, ai::action action, int frames)
    {
        return watch([&] { return e.running() == action; }, frames);
    }
    bool watch_end(const ai::execution_record& e, int frames)  // of the running action
    {
        // Compares tokens and not actions, so a second action of the same kind also counts as the
        // end of the first.
        return watch([&, token = e.commands.token] { return e.commands.token != token; }, frames);
    }
    void watch(int frames)
    {
        watch([] { return false; }, frames);
    }

    static player& hero() { return *local_player(); }
    // Asks only whether the map blocks the line between them, not what the fighter has noticed.
    static bool is_hidden(const ai::execution_record& e) { return !ai_spatial_clear_line(e.npc.position(), hero().position()); }
    static double gap(const ai::execution_record& e) { return distance(e.npc.position(), hero().position()); }

    double health_share = 1;
    // Grows over all calls of watch() until the test clears it.
    std::set<ai::action> actions;

private:
    static void arm(npc& self, item_id gun, double looking)
    {
        self.arma_now = gun;
        // Gun and mods have to be in place first, as the size of the magazine follows from both.
        loot_mod_cont_copy_from_default(*self.mod_container, gun);
        self.ammo_now = item_weapon_get_modded_magazine_size(gun, self.mod_container);
        self.grenade_amount_max = 0;
        self.weapon_pointing_direction = looking;
        ai_human_prepare(self);
    }

    std::int64_t fighters_ = 0;
};

// It neither moves nor hides by its own choice.
inline void only_shoots(ai::profile_config& config)
{
    // Strafing and spacing lose their weight but stay enabled, so a test can bring back a single
    // move by raising its weight.
    config.tactics.cover_weight = 0;
    config.tactics.peek_weight = 0;
    config.strafe.weight = 0;
    config.spacing.weight = 0;
    config.engagement.flank_weight = 0;
    config.defensive_reposition.enabled = false;
    config.scatter.enabled = false;
}
