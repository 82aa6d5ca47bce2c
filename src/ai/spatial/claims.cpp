/*
 * Keeps a table, shared by the NPCs of a room, of the places they have reserved, at most one claim
 * for each grid cell. A search result becomes a claim through `ai_spatial_claim`. While the NPC
 * uses the place, `ai_spatial_progress` calls `ai_spatial_status`, which checks that the result
 * still holds and renews the claim. A claim that isn't renewed lapses and is erased when a later
 * check comes across it.
 */
#include "ai/spatial/claims.h"

#include "ai/core/execution.h"
#include "ai/spatial/kinds.h"
#include "ai/spatial/places.h"
#include "core/find.h"
#include "core/lifetime.h"
#include "engine/space/paths.h"

#include <unordered_map>

namespace {

using ai::place_status;

constexpr double cell_size = path_grid::cell_size;
constexpr int claim_frames = 60;  // a claim lapses so long after its owner's last check
constexpr double patience_seconds = 0.35;

room_state<std::unordered_map<ai::claim_key, ai::claim>> claims;

// Column 3 and row 5 give 3 * 65536 + 5 = 196613. The casts matter for negative cells: a row of -1
// becomes 65535 instead of setting the bits of the column.
ai::claim_key key_of(int column, int row) { return ai::claim_key(std::uint16_t(column)) << 16 | std::uint16_t(row); }
ai::claim_key ai_spatial_key(point place) { return key_of(cell_of(place.x, cell_size), cell_of(place.y, cell_size)); }

bool has_lapsed(const ai::claim& held)
{
    const npc* const owner = held.owner.active();
    // The claim still holds in its last frame: made in frame 100, it lapses in 161. A dead or
    // vanished owner loses it at once.
    return ai_world_get().frame > held.expires || !owner || owner->hp <= 0;
}

// Null when the NPC holds none, or another NPC has taken the cell since.
ai::claim* own_claim(const ai::execution_record& execution)
{
    if (!execution.spatial.claim_key)
        return nullptr;
    ai::claim* const found = find_in(*claims, *execution.spatial.claim_key);
    return found && found->owner == execution.npc ? found : nullptr;
}

// True when what the NPC knows of the enemy still agrees with the search that found the place.
bool suits_knowledge(const ai::knowledge_record& knowledge, const ai::spatial_result& result)
{
    if (knowledge.valid && result.target != nullptr && knowledge.target != result.target)
        return false;
    // Unless the threat is fixed, any new revision of the knowledge makes the result stale, even
    // if the target is the same.
    return result.fixed_threat || (knowledge.valid && knowledge.revision == result.revision);
}

bool is_exposed(const ai::knowledge_record& knowledge, const ai::spatial_result& result, point place)
{
    // Tests against the contact's present place while it is in sight, and otherwise against the
    // threat that the search assumed.
    return ai_spatial_clear_line(place, knowledge.valid && knowledge.visible ? knowledge.place : result.threat);
}

}

const ai::claim* ai_spatial_claim_of(const ai::execution_record& execution)
{
    const ai::claim* const held = own_claim(execution);
    return held && !has_lapsed(*held) ? held : nullptr;
}

bool ai_spatial_claim_free(const ai::execution_record& execution, point place, double separation)
{
    constexpr int reach = 2;  // cells
    auto& table = *claims;
    const int column = cell_of(place.x, cell_size), row = cell_of(place.y, cell_size);
    // Looks up the 5 by 5 cells around the place, so claims farther off are never compared.
    // Erasing within the loop is possible because it goes by keys, not iterators. It may empty the
    // table, which ends the scan early.
    for (int dx = -reach; dx <= reach && !table.empty(); ++dx) {
        for (int dy = -reach; dy <= reach; ++dy) {
            const auto found = table.find(key_of(column + dx, row + dy));
            if (found == table.end())
                continue;
            const ai::claim& held = found->second;
            if (has_lapsed(held))
                table.erase(found);
            else if (held.owner != execution.npc
                && ((dx == 0 && dy == 0) || distance(place, held.place) < std::max(separation, held.separation)))
                return false;
        }
    }
    return true;
}

bool ai_spatial_claim(ai::execution_record& execution, const ai::spatial_result& result, ai::bt_token token)
{
    if (result.token != token || execution.now > result.expires || !ai_spatial_validate(execution, result))
        return false;
    // For a peek it is the cover that gets claimed, not the place to peek from.
    const ai::claim wanted{.owner = execution.npc,
        .token = token,
        .place = result.kind == ai::query_kind::peek ? result.cover : result.place,
        .separation = result.separation,
        .expires = ai_world_get().frame + claim_frames};
    if (!ai_spatial_free(execution, wanted.place, wanted.separation))
        return false;
    // Only now, after the last test, so a refused claim leaves the old one in force. It must also
    // precede the next line, because the release clears the key.
    ai_spatial_release(execution);
    execution.spatial.claim_key = ai_spatial_key(wanted.place);
    (*claims)[*execution.spatial.claim_key] = wanted;
    return true;
}

void ai_spatial_release(ai::execution_record& execution)
{
    // The cell may belong to another NPC by now, whose claim must stay. The key and the request
    // are cleared in either case.
    if (own_claim(execution))
        claims->erase(*execution.spatial.claim_key);
    execution.spatial.claim_key.reset();
    execution.spatial.request.reset();
}

place_status ai_spatial_status(const ai::execution_record& execution, const ai::spatial_result& result, bool cover_check)
{
    if (!result.found() || result.owner != execution.npc || !ai_commands_active(execution, result.token)
        || !ai_spatial_terms_hold(execution, result))
        return place_status::invalid;
    // A check of the cover skips this, so new knowledge of the enemy doesn't void it. Instead it
    // must be hidden and open to walk to, as tested below.
    if (!cover_check && !suits_knowledge(execution.knowledge, result))
        return place_status::invalid;

    const point place = cover_check ? result.cover : result.place;
    if (!ai_world_position_valid(execution, place))
        return place_status::invalid;
    if ((cover_check || rules_of(result.kind).hidden) && is_exposed(execution.knowledge, result, place))
        return place_status::invalid;
    if (cover_check && !ai_spatial_corridor(execution.npc.position(), place))
        return place_status::invalid;

    // An NPC without a claim passes. One with a claim must hold it under the same token, and each
    // check that gets here extends it by `claim_frames`, even if the place then proves busy.
    if (execution.spatial.claim_key) {
        ai::claim* const held = own_claim(execution);
        if (!held || held->token != result.token)
            return place_status::invalid;
        held->expires = ai_world_get().frame + claim_frames;
    }
    const bool taken = !ai_spatial_claim_free(execution, place, result.separation) || ai_spatial_occupied(execution, place);
    return taken ? place_status::busy : place_status::valid;
}

place_status ai_spatial_progress(
    ai::execution_record& execution, ai::bt_slot& slot, const ai::spatial_result& result, bool cover_check)
{
    const place_status status = ai_spatial_status(execution, result, cover_check);
    // Holds when the place was first found busy, or -1. Busy from 10.0 on, the NPC stands still
    // and waits until 10.35, when the caller is told `busy`. Any other status in between starts
    // the count afresh.
    double& busy_since = data_of(slot).busy_since;
    if (status != place_status::busy) {
        busy_since = -1;
        return status;
    }
    ai_commands_stop(execution, slot.token);
    if (busy_since < 0)
        busy_since = execution.now;
    return execution.now - busy_since < patience_seconds ? place_status::waiting : place_status::busy;
}
