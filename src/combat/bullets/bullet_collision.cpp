/*
 * Flies a bullet through one step. The segment ahead is swept for walls, NPCs and players, the
 * nearest one that this bullet can hit is chosen, and the bullet is moved up to it before the
 * matching `bullet_hit_...` function takes over. With no target it flies the whole step. The list
 * of contacts is shared by all bullets and is filled anew by each sweep.
 */
#include "combat/bullets/bullet_collision.h"

#include "combat/bullets/glance.h"
#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "world/families.h"

namespace {

constexpr double short_of_contact = 1;  // px, so that sparks and blood lie on the surface

room_state<hit_list> contacts;

// Of two targets at the same distance, the bullet hits the one that comes first in this list.
enum class target_kind { solid, npc, player, none };

target_kind target_kind_of(const bullet& self, const instance& other)
{
    if (other.is_a(family::npc_parent)) {
        // The downcast in `bullet_check_for_collisions` relies on this test: an object of the NPC
        // family that is no `npc` counts as no target.
        const npc* const actor = dynamic_cast<const npc*>(&other);
        return actor && bullet_can_collide_with_npc(self, *actor) ? target_kind::npc : target_kind::none;
    }
    if (other.is_a(family::player_parent))
        return bullet_can_collide_with_player(self, static_cast<const player&>(other)) ? target_kind::player : target_kind::none;
    return target_kind::solid;
}

}

bool bullet_can_collide_with_npc(const bullet& self, const npc& other)
{
    // Shooters of one faction spare each other, except those of "All Enemy", who can hit their own
    // but not themselves.
    return other.is_active() && other.can_be_damaged && other.id() != self.shooter_id.id()
        && (self.shooter_faction != other.faction || self.shooter_faction == "All Enemy");
}

bool bullet_can_collide_with_player(const bullet& self, const player& other)
{
    return other.is_active() && other.hp > 0 && !is_out_of_world(other.state) && self.shooter_faction != other.faction;
}

void bullet_check_for_collisions(bullet& self)
{
    const point from = self.position(), step{self.hspd, self.vspd};
    hits_on_segment(from, from + step, {family::solid, family::npc_parent, family::player_parent}, *contacts);

    hit target{};
    target_kind kind = target_kind::none;
    for (const hit& contact : *contacts) {
        // Relies on contacts sorted by distance. With an NPC and then a wall at 12 px, the wall
        // replaces the NPC; a wall at 13 px ends the search.
        if (kind != target_kind::none && contact.distance > target.distance)
            break;
        if (const target_kind met = target_kind_of(self, *contact.object); met < kind) {
            target = contact;
            kind = met;
        }
    }
    if (kind == target_kind::none)
        return self.set_position(from + step);

    // At a speed of 10, a contact 6 px away moves the bullet by 5. One within 1 px leaves it in
    // place, as it would otherwise move backwards.
    if (target.distance > short_of_contact)
        self.set_position(from + step * ((target.distance - short_of_contact) / std::hypot(step.x, step.y)));
    if (kind == target_kind::solid)
        bullet_hit_solid(self, *target.object);
    else if (kind == target_kind::npc)
        bullet_hit_npc(self, static_cast<npc&>(*target.object));
    else
        bullet_hit_player(self, static_cast<player&>(*target.object), self.kind() == bullet_kind::regular);
}

double bullet_glanced_damage(const bullet& self, double distance)
{
    if (glance_dis_is_beyond_max_range(self.ammo_id_used, self.weapon_used, distance))
        return 0;
    return self.damage * item_weapon_get_damage_glance_flat(self.weapon_used).value_or(1);
}
