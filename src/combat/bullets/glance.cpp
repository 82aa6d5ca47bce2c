/*
 * Works out how well a weapon performs at a distance and from what angle a hit by the local player
 * glances. Ammunition and weapon are first reduced to a glance type, whose record supplies a curve
 * of distances and factors. Masteries and skills may then move the points of that curve, and a
 * scope stretches it when the factor is read. The glance angle multiplies that factor by one for
 * the accuracy of the cursor, while the NPC bands are taken from the unadjusted curve.
 */
#include "combat/bullets/glance.h"

#include "combat/bullets/bullet.h"
#include "combat/weapons/scope.h"
#include "combat/weapons/trigger.h"
#include "core/lifetime.h"
#include "foundation/settings.h"
#include "items/attachments.h"
#include "items/weapons.h"
#include "player/input/gamepad.h"
#include "player/player.h"
#include "progression/gun_skills.h"
#include "progression/masteries.h"
#include "world/gamedata.h"

namespace {

// Ammunition whose range type is use_weapon leaves the choice to the weapon, see glance_type_of.
const key eff_range_field("eff_range"), eff_range_recoil_field("eff_range_recoil"), use_weapon("{use_weapon}");

run_state<bool> labels_everywhere;

[[noreturn]] void field_is_missing(key type, key field) { trace_error("Glance type \"", type, "\" has no .", field, " data"); }

// Mods change these records in place, so nothing that was read from them is kept.
value field_of(key type, key field)
{
    static const gamedata_table& types = gamedata("weapon_glance_stats");
    // An empty key is not looked up but ends in the same error as an unknown type. trace_error
    // does not return, so the code below it can rely on having a record.
    const value entry = type ? types.records->get(type) : value();
    if (!entry.is_record())
        trace_error("Glance type \"", type ? type.view() : "undefined", "\" not recognised");
    value content = entry.as_record()->get(field);
    if (content.is_undefined())
        field_is_missing(type, field);
    return content;
}

range_curve curve_of(key type, key field)
{
    const value points = field_of(type, field);
    // A field that is present but holds no array is reported as missing, too.
    if (!points.is_array())
        field_is_missing(type, field);
    range_curve curve;
    curve.reserve(points.as_array()->size());
    for (const value& pair : *points.as_array())
        curve.push_back({pair.at(0).number(), pair.at(1).number()});
    return curve;
}

// Returns the type of the ammunition or, when that has none of its own, of the weapon. Empty without ammunition.
key glance_type_of(item_id ammo, item_id weapon)
{
    // Callers must test for the empty key before they read a field with it, because field_of stops
    // the game on an empty type.
    if (!item_exists(ammo))
        return {};
    const key type = item_ammo_get_eff_range(ammo);
    return type == use_weapon ? item_weapon_get_type_effective_range(weapon) : type;
}

item_id mounted_scope() { return local_player() ? scope_in_hand(*local_player()) : no_item; }

double scope_stretch()
{
    const bool looks_through = local_player() && (local_player()->aiming || gamepad_get(input_action::scope_aiming).value);
    return looks_through && item_exists(mounted_scope()) ? item_mod_get_scope_mult_eff_range(mounted_scope()) : 1;
}

}

range_curve glance_get_eff_range(key type) { return curve_of(type, eff_range_field); }
range_curve glance_get_eff_range_recoil(key type) { return curve_of(type, eff_range_recoil_field); }
double glance_getter::operator()(key type) const { return field_of(type, field).number(); }

double range_curve_at(const range_curve& curve, double distance, double stretch)
{
    // Each segment includes its start and excludes its end, so two points at the same distance
    // form an empty segment that is skipped. With the points (100, 0.5) and (200, 1) and a stretch
    // of 2, the segment runs from 200 to 400, and a distance of 300 gives 0.75.
    for (std::size_t i = 0; i + 1 < curve.size(); ++i) {
        const double from = curve[i].distance * stretch, to = curve[i + 1].distance * stretch;
        if (from <= distance && distance < to)
            return map_value(distance, from, to, curve[i].factor, curve[i + 1].factor);
    }
    // The loop leaves out the last point itself, so a distance exactly on it is answered here.
    // Testing for an empty curve first keeps back() valid.
    return !curve.empty() && distance >= curve.back().distance * stretch ? curve.back().factor : 1;
}

std::optional<range_curve> glance_return_range_array(item_id ammo, item_id weapon)
{
    const key type = glance_type_of(ammo, weapon);
    return type ? std::optional(glance_get_eff_range(type)) : std::nullopt;
}

double glance_effective_range(item_id ammo, item_id weapon, double distance, bool mastery, bool scope, const bullet* fired)
{
    std::optional<range_curve> curve = glance_return_range_array(ammo, weapon);
    if (!curve)
        return 1;
    // The masteries move the points before the scope stretches them, so the scope multiplies the
    // improved range as well.
    if (mastery)
        curve = glance_effective_range_get_mastery(std::move(*curve), fired);
    return range_curve_at(*curve, distance, scope ? scope_stretch() : 1);
}

double improvised_sniper_multiplier(const player& self)
{
    // The bonus starts in the very frame in which the count reaches value_2.
    if (!skill_active("improvised_sniper") || self.hovering_enemy_frames < skills_data("improvised_sniper").value_2)
        return 1;
    return skills_data("improvised_sniper").value_1;
}

range_curve glance_effective_range_get_mastery(range_curve curve, const bullet* fired)
{
    const player* const self = local_player();
    if (!self)
        return curve;
    const key type = item_weapon_get_type(self->arma_now);
    // The settings are percentages: 20 for the minimum range turns a bonus of 1 into a factor of
    // 0.8, and 20 for the maximum range makes it 1.2.
    double near_factor = get_mastery_bonus(type, "min_range") * (1 - settings_get(setting::decrease_minimum_range) / 100);
    double far_factor = get_mastery_bonus(type, "max_range") * (1 + settings_get(setting::increase_maximum_range) / 100);
    if (skill_active("close_quarters_training"))
        near_factor *= skills_data("close_quarters_training").value_1;
    if (skill_active("shotgun_master") && player_has_slug_ammo())
        far_factor *= skills_data("shotgun_master").value_1;
    // A bullet in flight brings its own factor, so moving the cursor after the shot does not
    // change its range.
    far_factor *= fired ? fired->skill_improvised_sniper_range_max_multiplier : improvised_sniper_multiplier(*self);

    // The full zone grows at both ends; the fall-off behind it keeps its shape.
    auto point = curve.begin();
    // Scales the points up to and including the first full one, then leaves `point` on the one
    // behind it. Take distances 0, 100, 300 and 600 with factors 0.5, 1, 1 and 0.2, a near factor
    // of 0.8 and a far factor of 1.5: 100 becomes 80, and the shift of 300 * 0.5 = 150 makes 450
    // and 750 of the others.
    for (bool full = false; point != curve.end() && !full; ++point) {
        full = point->factor >= 1;
        point->distance *= near_factor;
    }
    // When no point is full, or only the last one is, nothing is left to shift and `point` must
    // not be read.
    const double shift = point == curve.end() ? 0 : point->distance * (far_factor - 1);
    for (; point != curve.end(); ++point)
        point->distance += shift;
    return curve;
}

double glance_effective_range_recoil(item_id weapon, double distance)
{
    const range_curve curve = glance_get_eff_range_recoil(item_weapon_get_type_effective_range_recoil(weapon));
    double stretch = 1;
    // While aiming without a scope, the weapon's own multiplier counts, or 1 if it has none.
    // Masteries play no part in recoil.
    if (local_player() && scope_input_held())
        stretch = item_exists(mounted_scope()) ? item_mod_get_scope_mult_eff_range(mounted_scope())
                                               : item_weapon_get_mult_eff_range_aiming(weapon).value_or(1);
    return range_curve_at(curve, distance, stretch);
}

bool glance_dis_is_beyond_max_range(item_id ammo, item_id weapon, double distance)
{
    const std::optional<range_curve> curve = glance_return_range_array(ammo, weapon);
    // Uses the plain curve, without masteries or scope. A distance exactly on the last point is
    // not yet beyond it, while a missing or empty curve counts as beyond at any distance.
    return !curve || curve->empty() || distance > curve->back().distance;
}

double glance_angle(item_id ammo, item_id weapon, double sweet_angle, double distance, double aim_distance, const bullet* fired)
{
    const key type = glance_type_of(ammo, weapon);
    if (!type)
        return 1;
    // With a skill, at close range and with a scope the player may aim less carefully.
    double leeway = skill_active("crosshair_myopia") ? skills_data("crosshair_myopia").value_1 : 1;
    if (const double close = glance_get_player_ignore_dis(type); distance < close)
        leeway *= mix(1, glance_get_player_ignore_mult_max(type), distance / close);
    if (item_exists(mounted_scope()))
        leeway *= item_mod_get_scope_glance_mouse_dis_mult(mounted_scope());
    const double careful = glance_get_mouse_dis_min(type) * leeway, careless = glance_get_mouse_dis_max(type) * leeway;

    double aim_factor = 1;
    // With limits of 20 and 60, an aim distance of 40 gives 0.5; a sweet angle of 30 and a range
    // factor of 0.8 then leave 12 degrees. Past the careless limit the angle is 0. When both
    // limits coincide, map_value is not reached with an empty interval.
    if (aim_distance > careful)
        aim_factor = aim_distance > careless ? 0 : map_value(aim_distance, careful, careless, 1, 0);
    return sweet_angle * aim_factor * glance_effective_range(ammo, weapon, distance, true, true, fired);
}

range_bands npc_ai_effective_range(item_id weapon, double distance, double below, double above, double lower)
{
    const range_curve curve = glance_get_eff_range(item_weapon_get_type_effective_range(weapon));
    range_bands bands;
    for (std::size_t i = 0; i < curve.size(); ++i) {
        if (curve[i].factor < 1)
            continue;
        const bool last = i + 1 == curve.size();
        // The end is tested before the start is set, so the point that opens the full zone cannot
        // close it in the same pass. With factors 0.5, 1, 1 and 0.2 at 0, 100, 300 and 600, the
        // zone is 100 to 300.
        if (bands.ok_min >= 0 && (last || curve[i + 1].factor != 1))
            bands.ok_max = curve[i].distance;
        if (bands.ok_min < 0 && !last)
            bands.ok_min = curve[i].distance;
    }
    // The bad band is measured from the already lowered start. For a zone of 100 to 300 with
    // `lower` 20, `below` 50 and `above` 100, ok runs from 80 to 300 and bad from 30 to 400.
    bands.ok_min = std::clamp(bands.ok_min - lower, 0.0, 1000.0);
    bands.bad_min = std::clamp(bands.ok_min - below, 0.0, 500.0);
    bands.bad_max = bands.ok_max + above;
    // The bad limits enclose the ok ones, so ok has to be tested first.
    if (bands.ok_min <= distance && distance <= bands.ok_max)
        bands.range_type = range_band::ok;
    else if (bands.bad_min <= distance && distance <= bands.bad_max)
        bands.range_type = range_band::bad;
    return bands;
}

bool& hud_glance_sysytem() { return *labels_everywhere; }
