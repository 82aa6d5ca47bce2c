/*
 * Runs the senses of NPCs in a world where nothing else moves. `watcher` makes an NPC with its
 * mind and opens an endless action for it, and `think` then moves time on for all the minds
 * together. Tests get at the minds through the references handed out, or through `minds`.
 */
#pragma once

#include "ai/core/execution.h"
#include "player/local_player.h"
#include "player/player.h"
#include "scene.h"

#include <doctest/doctest.h>

#include <functional>
#include <list>

// People with the built-in profile whose senses run, but no tactics: each stands in one action that never ends.
class senses_scene : public scene {
public:
    using scene::scene;
    using tuning = std::function<void(ai::profile_config&)>;

    ai::execution_record& watcher(point place, double looking = 180, const tuning& tune = {})
    {
        static const ai::bt_tree standing = ai_bt_tree(ai_bt_action(
            "stand", nullptr, [](ai::bt_context&, ai::bt_slot&) { return ai::bt_status::running; }, nullptr));
        npc& self = parked("bandit_preset_rookie", place);
        self.weapon_pointing_direction = looking;
        ai::resolved_profile profile;
        profile.seed = static_cast<std::int64_t>(minds.size()) + 1;
        profile.random_state = 48271 * profile.seed;
        if (tune)
            tune(profile.config);
        ai::execution_record& made = minds.emplace_back(self, profile);
        ai_human_combat_init(made);
        made.tree_context = ai_bt_context(standing, &made);
        // The tick opens the action, so that tests find an active slot and its data.
        ai_bt_tick(made.tree_context, 0, true);
        ai_commands_begin(made, token);
        return made;
    }

    static npc& parked(std::string_view kind, point place)
    {
        npc& made = *as_npc(&create(kind_by_name(kind), place));
        made.state = npc_state::dummy;
        return made;
    }

    // The world stands still meanwhile.
    void think(int steps = 1)
    {
        for (; steps > 0; --steps) {
            // Begins the step once for all, since the budgets filled here are shared by the minds.
            ai_world_begin_step();
            for (ai::execution_record& mind : minds) {
                ++mind.step;
                mind.now += ai::step_seconds;
                ai_perception_step(mind);
                ai_hearing_step(mind);
            }
        }
    }

    static player& hero() { return *local_player(); }

    static constexpr ai::bt_token token = 1;
    // A list, because each tree context points back to its record, which must not move as others
    // are added.
    std::list<ai::execution_record> minds;
};
