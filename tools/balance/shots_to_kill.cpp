/*
 * Arms the local player, puts one target at the given distance and shoots at it until the damage
 * reaches `health`, over and over with a restored target. The shots of all trials are averaged; a
 * trial that uses up its shots ends the measurement early without a number.
 */
#include "shots_to_kill.h"

#include "combat/bullets/bullet.h"
#include "combat/bullets/npc_damage.h"
#include "combat/weapons/recoil.h"
#include "combat/weapons/shoot.h"
#include "combat/weapons/shooting_range.h"
#include "engine/world/frame.h"
#include "game_ui/aim_cursor.h"
#include "gunnery.h"
#include "player/player.h"
#include "world/families.h"

namespace {

constexpr double health = 100;
constexpr int trials = 25, most_shots = 150;

void fire_once(player& shooter, const npc& target)
{
    shoot(shooter, direction(shooter.position(), target.position()), shooter.now_damage,
        spread_of_precision(shooter.now_precision));
    each_as<bullet>(family::bullet_parent, [&](bullet& fired) {
        fired.fin_x = target.x();
        fired.fin_y = target.y();
    });
    // The caller reads the damage right after this, so the bullets must be gone first, or it would
    // count shots too many.
    while (exists(family::bullet_parent))
        step_frame();
}

}

std::optional<double> shots_to_kill(item_id weapon, int armor_class, double range)
{
    player& shooter = *local_player();
    shooter.energy = 100;
    shooter.thirst = 100;
    shooter.hp = shooter.hp_max;
    arm_player(weapon);
    move_cursor_room(shooter.position() + point{range, 0});  // the muzzle depends on the way that the player faces
    step_frame();
    npc& target = put_target(shooter.position() + point{range, 0}, shooting_range_armor(armor_class));
    int total = 0;
    bool hopeless = false;
    for (int trial = 0; trial < trials && !hopeless; ++trial) {
        // Damage and worn armour would otherwise carry over and make later trials shorter.
        target.hp = target_hp;
        target.armor_dur = 100;
        int shots = 0;
        for (; damage_taken(target) < health && shots < most_shots; ++shots)
            fire_once(shooter, target);
        hopeless = shots == most_shots;
        total += shots;
    }
    npc_delete(target);
    // 60 shots in 25 trials give 2.4; the cast keeps the fraction.
    return hopeless ? std::nullopt : std::optional(double(total) / trials);
}
