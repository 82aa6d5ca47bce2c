/*
 * Decides once for an NPC whether it gets an execution record, and builds that record.
 * `ai_human_prepare` may be called repeatedly: while the world, the equipment, the state or the
 * weapon is not ready, it only notes the obstacle in `ai_status`. After that, `verdict_on`
 * resolves the profile from the preset and the NPC's own block, and `build_record` turns a valid
 * one into a record.
 */
#include "ai/core/preparation.h"

#include "ai/behaviours/human_tree.h"
#include "ai/core/execution.h"
#include "ai/profile/mod_files.h"
#include "ai/profile/registry.h"
#include "core/lifetime.h"
#include "foundation/difficulty.h"
#include "items/weapons.h"
#include "worldgen/raid_map.h"

using namespace ai;

namespace {

// Serves both as the one tree name accepted from a profile and as the status of an NPC that got
// its record.
constexpr std::string_view human_tree = "human_basic";

room_state<int> seeds_given;

// The seed comes from the place where the NPC was created and from how many seeds the room has given before. So a raid's seed
// gives the same people again. Instance ids would not do, as they keep growing while the program runs. Similar seeds begin with
// similar random numbers, so the first draws are thrown away.
double seed_of(const npc& self)
{
    constexpr int draws = 4;
    constexpr std::int64_t per_column = 7919, per_row = 104729;
    // The count goes up before it is used, so two NPCs created on one spot still differ. The first
    // NPC of a room, at cell (2, 3), gets 1 + 15838 + 314187 = 330026.
    const std::int64_t identity =
        ++*seeds_given + cell_of(self.original.x, 1) * per_column + cell_of(self.original.y, 1) * per_row;
    // Keeps the state between 1 and `modulus - 1`, so it is never 0.
    random_stream rng{1 + std::abs(identity) % (random_stream::modulus - 1)};
    for (int i = 0; i < draws; ++i)
        ai_profile_random(rng);
    return static_cast<double>(rng.state);
}

void build_record(npc& self, resolved_profile profile)
{
    const auto record = std::make_shared<execution_record>(self, std::move(profile));
    // The remainder spreads NPCs over the decision steps: seed 1003 with 10 steps gives 3.
    // `decision_steps` must not be 0.
    record->decision_phase = static_cast<int>(record->profile.seed % record->config().schedule.decision_steps);
    ai_human_combat_init(*record);
    // The context is part of the record, so it is given a plain pointer; a shared one stored there
    // would keep the record alive for good.
    record->tree_context = ai_bt_context(ai_human_basic_tree(), record.get());
    self.ai_execution = record;
    self.ai_controller_source = key("human_default");
}

std::string_view verdict_on(npc& self)
{
    constexpr int tiers_down_when_dull = 2;
    if (self.hp <= 0)
        return "ineligible_initial_state";
    const value preset_block = npc_get_ai_preset(self.npc_id), own_block = npc_get_ai_override(self.npc_id);
    if (!preset_block.is_record() && !own_block.is_record())
        return "missing_ai";
    const key weapon_type = item_weapon_get_type(self.arma_now);
    // `seed_of` runs only when no seed is set, so an NPC with a given seed does not raise the
    // room's count.
    resolved_profile profile =
        ai_profile_resolve(ai_profile_data(), preset_block, own_block, {}, self.ai_seed ? *self.ai_seed : seed_of(self),
            weapon_type.view(), difficulty_get(difficulty::smart_ai) ? 0 : tiers_down_when_dull);
    // Stored before the validity check, so the seed is known for a rejected profile too.
    self.ai_seed = static_cast<double>(profile.seed);
    if (!profile.valid) {
        for (const std::string& diagnostic : profile.diagnostics)
            trace(without_control_characters("AI profile " + self.npc_id.str() + ": " + diagnostic));
        return "invalid_profile";
    }
    if (profile.config.tree != human_tree)
        return "unsupported_tree";
    build_record(self, std::move(profile));
    return human_tree;
}

}

bool ai_human_supported(const npc& self)
{
    static const npc_key rotking{"rotking"};
    return self.ai_is_human && (self.faction != factions::mutants || self.npc_id == rotking);
}

// A room without a raid map is ready at once.
bool ai_human_world_ready() { return !raid_map() || raid_is_playable(); }

void ai_human_prepare(npc& self)
{
    static const key waiting_world{"waiting_world"}, waiting_setup{"waiting_setup"}, pending_scene{"pending_scene"},
        unarmed{"unarmed"};
    if (self.ai_prepared)
        return;
    if (!ai_human_supported(self)) {
        self.ai_prepared = true;
    } else if (!ai_human_world_ready()) {
        self.ai_status = waiting_world;
    } else if (!self.ai_equipment_ready) {
        self.ai_status = waiting_setup;
    } else if (self.state != npc_state::human_general) {
        self.ai_status = pending_scene;
    } else if (!item_fits_category(self.arma_now, "weapon")) {  // every tactic is reckoned from the gun's range
        self.ai_status = unarmed;
    } else {
        // Set before the verdict, so a refusal is as final as a success and is not tried again.
        self.ai_prepared = true;
        self.ai_status = key(verdict_on(self));
    }
}
