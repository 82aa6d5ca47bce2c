#pragma once
// There is no squad object. People of one faction who stand near each other count as team-mates, tell each other what they see,
// and take turns at pushing and relocating.

#include "ai/core/bridge.h"
#include "ai/spatial/request.h"
#include "ai/tree/behaviour_tree.h"

namespace ai {

struct contact_packet {
    int serial = 0, frame = 0;
    double age = 0;  // of the sighting, at that frame
    handle<> target;
    point place;
};

struct reload_packet {
    handle<> target;
    point place;
    int frame = 0;
};

// A report that is passed on to the NPCs of the room, a few of them in each step.
template <typename Packet> struct report_round {
    std::optional<Packet> packet;
    int cursor = 0, remaining = 0;
};

struct received_packet {
    handle<npc> sender;
    int serial = 0, frame = 0;
    friend bool operator==(const received_packet&, const received_packet&) = default;
};

struct npc_at_frame {
    handle<::npc> npc;
    int frame = 0;
};

struct fire_note {
    handle<::npc> npc;
    handle<> target;
    int frame = 0, since_frame = 0;  // of the last shot, and of the first of this run
};

struct team_record {
    int last_step = -1;
    int scans = 0, delivered = 0;  // NPCs visited and packets delivered in this step

    report_round<contact_packet> contact_report;
    int serial = 0;
    double next_report = 0, next_callout = 0;
    report_round<reload_packet> reload_report;
    double reload_report_at = 0;

    std::optional<contact_packet> support;  // the last sighting that a mate reported
    std::vector<received_packet> received;  // the newest 16
    // NPCs of the older states that have reported, and the frame from which each may do so again.
    std::vector<npc_at_frame> legacy_received;

    handle<npc> nearby, fighting_ally;
    int nearby_cursor = 0;
    double nearby_next = 0;
    std::vector<npc_at_frame> approach_neighbors;  // mates lately seen on the same target

    int push_slot = -1;
    std::optional<fire_note> fired;
};

enum class lease_kind : std::uint8_t { advance, scatter };

constexpr std::size_t most_neighbors = 6;
constexpr int neighbor_frames = 60;  // for so long a mate counts as fighting the same target after it was last seen doing so
constexpr double friendly_standing = 250;  // of one faction towards another

}

// Null unless the tree drives the NPC at this moment, and it is free to work with others.
ai::execution_record* ai_team_execution(const npc* who);
ai::execution_record* ai_team_execution(handle<npc> who);
const value& ai_team_id(const npc& who);  // undefined without one
bool ai_team_members(const ai::execution_record& a, const ai::execution_record& b);
bool ai_team_same_target(const ai::execution_record& a, const ai::execution_record& b);
bool ai_team_can_fire(const ai::execution_record& execution);  // neither blind, nor reloading, nor empty

void ai_team_step(ai::execution_record& execution);
void ai_team_cancel(ai::execution_record& execution);  // drops its reports and its lease
void ai_team_reload_report(ai::execution_record& execution, handle<> target, point place);
bool ai_team_flash_share(const ai::execution_record& from, ai::execution_record& to);
ai::execution_record* ai_team_nearby_ally(const ai::execution_record& execution);
ai::execution_record* ai_team_combat_ally(const ai::execution_record& execution);  // who can support it in this fight

// A lease allows an NPC to push or to scatter. Leases limit how many do so against
// one target at once. A lease ends with its action.
bool ai_team_push_capacity(const ai::execution_record& execution, ai::lease_kind kind = ai::lease_kind::advance);
inline bool ai_team_can_push(const ai::execution_record& execution) { return ai_team_push_capacity(execution); }
bool ai_team_begin_push(ai::execution_record& execution, ai::bt_token token, ai::lease_kind kind = ai::lease_kind::advance);
void ai_team_renew(ai::execution_record& execution);
void ai_team_release(ai::execution_record& execution);
bool ai_team_advancing_ally(const ai::execution_record& execution);

int ai_team_relocation_wait_frame(const ai::execution_record& execution);
bool ai_team_relocation_begin(ai::execution_record& execution, ai::bt_token token);  // false when a mate has only just started
void ai_team_relocation_finish(ai::execution_record& execution, ai::bt_token token, bool moved);

std::vector<ai::approach_neighbor> ai_team_approach_neighbors(const ai::execution_record& execution);
void ai_team_note_fire(ai::execution_record& execution);
std::optional<ai::fire_note> ai_team_covering_fire(const ai::execution_record& execution);  // of the mate who fired last
// Returns the mate at whom a gun at that place points, and none when it points at this NPC.
handle<npc> ai_team_observed_aim_ally(const ai::execution_record& execution, point gun, double direction);
bool ai_team_needs_cover(const ai::execution_record& execution, handle<npc> ally);
ai::execution_record* ai_team_cover_recipient(const ai::execution_record& execution);

// While a mate has lately reported the target, this NPC goes on searching and chasing.
bool ai_team_support_active(const ai::execution_record& execution);
void ai_team_support_step(ai::execution_record& execution);
