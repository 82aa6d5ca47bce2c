#pragma once
// How well a gun works at each distance, and when its hits glance, that is do only a part of their damage. Every gun
// and some ammunition names a glance type, a record of the game data's usage "weapon_glance_stats". A record without one of
// its fields stops the game. An item that names an unknown type gets a usual one when it is read.

#include "items/item_id.h"

#include <optional>
#include <vector>

class bullet;
class player;

struct range_point {
    double distance, factor;
    friend bool operator==(range_point, range_point) = default;
};
using range_curve = std::vector<range_point>;  // distances ascending

range_curve glance_get_eff_range(key type);
range_curve glance_get_eff_range_recoil(key type);

struct glance_getter {
    key field;
    double operator()(key type) const;
};
inline const glance_getter glance_get_mouse_dis_min{key("mouse_dis_min")}, glance_get_mouse_dis_max{key("mouse_dis_max")},
    glance_get_player_ignore_dis{key("player_ignore_dis")}, glance_get_player_ignore_mult_max{key("player_ignore_mult_max")},
    glance_get_scope_flat_amount{key("scope_flat_amount")}, glance_get_damage_glance_flat{key("damage_glance_flat")},
    glance_get_default_extend_view{key("default_extend_view")}, glance_get_mult_eff_range_aiming{key("mult_eff_range_aiming")},
    glance_get_recover_from_mouse_movement{key("recover_from_mouse_movement")},
    glance_get_npc_recoil_radius_multiplier{key("npc_recoil_radius_multiplier")},
    glance_get_npc_recoil_value_multiplier{key("npc_recoil_value_multiplier")};

// Returns the factor at a distance, linear between the points of the curve. Their distances are multiplied by
// `stretch` first. The factor is 1 before the first point, and beyond the last one it stays that of the last.
double range_curve_at(const range_curve& curve, double distance, double stretch = 1);

std::optional<range_curve> glance_return_range_array(item_id ammo, item_id weapon);  // none without ammunition

// Returns how well the gun works at that distance, 1 where it does so fully. `scope` stretches the curve while the local
// player looks through one. `mastery` adjusts the curve to the masteries and skills of the local player. The bonus for
// resting the cursor on an NPC is then that of the moment when `fired` left the gun, if there is such a bullet.
double glance_effective_range(
    item_id ammo, item_id weapon, double distance = 0, bool mastery = false, bool scope = true, const bullet* fired = nullptr);
range_curve glance_effective_range_get_mastery(range_curve curve, const bullet* fired = nullptr);
// A skill: the factor on the far end of the range, above 1 once the cursor has rested on an NPC for long enough.
double improvised_sniper_multiplier(const player& self);
double glance_effective_range_recoil(item_id weapon, double distance = 0);
bool glance_dis_is_beyond_max_range(item_id ammo, item_id weapon, double distance = 0);

// Returns the angle beyond which a hit by the local player glances. It is measured in degrees from the side that the target
// turns to the shooter, and is `sweet_angle` at best. `aim_distance` lies between the cursor and the target, in px.
double glance_angle(item_id ammo, item_id weapon, double sweet_angle = 30, double distance = 0, double aim_distance = 0,
    const bullet* fired = nullptr);

// The distances at which an NPC's weapon works fully (ok), and those just outside of them (bad), in px. Full
// range begins `lower` px closer; the bad range begins `below` px before it and ends `above` px behind it.
enum class range_band : int { ok, bad, neither };
struct range_bands {
    double ok_min = -1, ok_max = -1, bad_min = -1, bad_max = -1;
    range_band range_type = range_band::neither;  // the one that `distance` lies in
};
range_bands npc_ai_effective_range(item_id weapon, double distance, double below, double above, double lower);

bool& hud_glance_sysytem();  // a switch for developers: labels of hits and range rings outside the shooting range, too
