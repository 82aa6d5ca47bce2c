#pragma once
// Through these functions the behaviours of one person ask its roaming group, and report to it.

class instance;
class npc;

// For a second the whole group knows of a player who has aimed at one of them.
void ai_roaming_group_report_aiming_player(const npc& member, const instance& player);
const instance* ai_roaming_group_aiming_player(const npc& member);

bool ai_roaming_npc_is_leaving(const npc& who);  // it has left its group, badly hurt, for an exit

double ai_roaming_route_speed(const npc& who, double speed);  // the speed of its present trip, or `speed` when that has none
