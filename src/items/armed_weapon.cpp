/*
 * Works out a weapon with its attachments once and keeps the result, from which the getters and
 * the drawing function read. armed() picks a cache slot and work_out() fills it again if the entry
 * no longer matches. work_out() starts from the bare weapon and lets mount() add each attachment's
 * stats, picture and effect on firing. Whatever a result depends on must be covered by
 * armed_weapon::is_for(), or callers will get stale values.
 */
#include "items/armed_weapon.h"

#include "items/attachments.h"
#include "items/mod_container.h"
#include "items/weapons.h"

#include <algorithm>
#include <array>

namespace {

using mounts::barrel, mounts::brake, mounts::handguard;
// The one place where lasers and torches are drawn mirrored; see mount().
const key last_point("att_4");

// One sprite of the assembled weapon, with its offset from the point where the weapon is drawn.
struct mounted_picture {
    sprite_id sprite;
    point at;
    bool mirrored = false;
};

struct armed_weapon {
    // The weapon, the attachments and the revisions for which all else was worked out. `mods` keeps the texts of the container
    // alive, so comparing their addresses is enough.
    key id;
    record::member_list mods;
    // Compared with the global counters. A change of either counter makes the entry stale.
    unsigned item_revision = 0, sprite_revision = 0;

    class_weapon_stats stats;
    int magazine = 0;
    bool can_fire = true, silenced = false;
    point brake_position;
    double overhang = 0;
    std::vector<mounted_picture> pictures;
    std::uint64_t look = 0;

    bool is_for(key weapon, const record::member_list& content) const
    {
        // The members are compared in order. The same attachments in another order only cause the
        // entry to be worked out again.
        return id == weapon && item_revision == ::item_revision() && sprite_revision == ::sprite_revision()
            && std::equal(mods.begin(), mods.end(), content.begin(), content.end(), same_member);
    }
    static bool same_member(const record::member& a, const record::member& b)
    {
        return a.name == b.name && a.content.as_text() == b.content.as_text();
    }
};

std::uint64_t mixed(std::uint64_t look, key id)
{
    // The order of mixing matters, so swapping two ids gives another number. It is built from the
    // address of the text, so it means something only within this run and must not be saved.
    return (look ^ reinterpret_cast<std::uintptr_t>(id.text())) * 0x9e3779b97f4a7c15u;
}

class_weapon_stats plain_stats(const weapon_part& weapon)
{
    return {.recoil = weapon.recoil,
        .ergo = weapon.ergo,
        .acc = weapon.precisione,
        .damage = weapon.damage,
        .reload_time = weapon.reload_time};
}

void add(class_weapon_stats& stats, const weapon_mod_part& attachment)
{
    stats.recoil += attachment.recoil;
    stats.ergo += attachment.ergo;
    stats.acc += attachment.acc;
    stats.damage += attachment.damage;
    stats.reload_speed += attachment.reload_speed;
    // The same frames go into both fields. A weapon with 60 frames and an attachment with 5 ends
    // with a reload_speed of 5 and a reload_time of 65.
    stats.reload_time += attachment.reload_speed;
}

// Finds the muzzle. With a barrel at x 40 whose sprite is 30 wide, it lies at x 70, on the
// barrel's own height.
point find_brake(item_id weapon, const ref<record>& mods)
{
    const point at_barrel = item_weapon_pos_get_offset(weapon, barrel);
    if (item_mod_get_type(loot_mod_cont_get(mods, barrel)) == barrel)
        return {at_barrel.x + item_mod_get_barrel_length(loot_mod_cont_get(mods, barrel)), at_barrel.y};
    // Without a mounted barrel, a weapon that takes barrels has no muzzle and gets the zero point.
    // One with a fixed barrel uses its own brake place.
    return item_weapon_pos_get_moddable(weapon, barrel) ? point{} : item_weapon_pos_get_offset(weapon, brake);
}

// Returns where an attachment is drawn, or nothing when the part that carries it is missing.
std::optional<point> find_place(item_id weapon, const ref<record>& mods, key position)
{
    // A moddable base is a part that can be taken off, so the weapon itself has no such place to
    // offer. With a fixed base the weapon's own offset counts.
    const auto on_weapon = [&](key base) -> std::optional<point> {
        if (item_weapon_pos_get_moddable(weapon, base))
            return std::nullopt;
        return item_weapon_pos_get_offset(weapon, position);
    };
    if (position == brake)
        return loot_mod_cont_exists(mods, barrel) ? find_brake(weapon, mods) : on_weapon(barrel);
    // Places other than the brake and the "att_" points sit directly on the weapon.
    if (!position.view().starts_with("att_"))
        return item_weapon_pos_get_offset(weapon, position);
    const key carrier = loot_mod_cont_get(mods, handguard);
    // The handguard's offset is relative to the handguard: (12, 3) on a handguard at (40, 10)
    // gives (52, 13).
    if (item_mod_handguard_pos_exists(carrier, position))
        return item_mod_get_handguard_offset(carrier, position) + item_weapon_pos_get_offset(weapon, handguard);
    return on_weapon(handguard);
}

void mount(armed_weapon& all, item_id weapon, const ref<record>& mods, key position)
{
    const item_id attachment = loot_mod_cont_get(mods, position);
    if (!item_exists(attachment)) {
        // An empty place stops the weapon from firing only if the weapon needs it. The &= keeps a
        // false that an earlier place has set.
        all.can_fire &= !item_weapon_pos_get_needed(weapon, position);
        return;
    }
    const weapon_mod_part* const part = item_get(attachment).part<weapon_mod_part>();
    if (!part)
        return;
    // The stats count even if the attachment is not drawn further down.
    add(all.stats, *part);
    // The position is mixed in as well, so the same attachment in another place gives another
    // look.
    all.look = mixed(mixed(all.look, position), attachment);
    // The magazine's size replaces the weapon's own and is not added to it.
    if (position == "magazine")
        all.magazine = part->magazine_size;
    if (position == brake)
        all.silenced = part->type == "silencer";
    const sprite_id picture = item_get_sprite_ingame(attachment);
    const std::optional<point> at = find_place(weapon, mods, position);
    if (!at || picture == sprite_by_name("s_item_undefined"))  // the placeholder is shown in inventories only
        return;
    const bool below = position == last_point && (part->type == "laser" || part->type == "torch");
    all.pictures.push_back({picture, *at, below});
}

double right_edge(const mounted_picture& picture)
{
    // The right edge in the weapon's coordinates. A picture at x 50 with its origin at 4 and its
    // box ending at 20 reaches 66.
    return picture.at.x - sprite_info(picture.sprite).origin.x + sprite_box(picture.sprite).right;
}

armed_weapon work_out(item_id weapon, const ref<record>& mods)
{
    armed_weapon all;
    all.id = weapon;
    all.item_revision = item_revision();
    all.sprite_revision = sprite_revision();
    if (mods)
        all.mods = mods->members();
    // Starting from the revision makes the look change whenever an item does.
    all.look = mixed(all.item_revision, weapon);
    all.can_fire = item_exists(weapon);
    // The body must come first: it is drawn beneath the attachments, and the overhang below is
    // measured from front().
    all.pictures.push_back({item_get_sprite_inv(weapon), {}});
    const weapon_part* const part = item_part_of_category<weapon_part>(weapon);
    // An item that is no weapon keeps zero stats and just this one picture.
    if (!part)
        return all;

    all.stats = plain_stats(*part);
    all.magazine = part->magazine;
    if (part->moddable) {
        all.brake_position = find_brake(weapon, mods);
        for (const key position : mod_positions())
            mount(all, weapon, mods, position);
        // The body is compared with itself first, which gives 0, so the overhang is never
        // negative. A body that ends at 80 with a brake that ends at 95 gives 15.
        for (const mounted_picture& picture : all.pictures)
            all.overhang = std::max(all.overhang, right_edge(picture) - right_edge(all.pictures.front()));
    }
    // Clamped only after the whole sum, so the order of the attachments does not matter. An ergo
    // of 95 with +10 and -8 gives 97; clamping at each step would give 92.
    all.stats.ergo = std::clamp(all.stats.ergo, 0.0, 100.0);
    all.stats.recoil = std::clamp(all.stats.recoil, 0.0, 300.0);
    all.stats.acc = std::clamp(all.stats.acc, 0.0, 100.0);
    return all;
}

// Looks the weapon up in a cache. The reference is valid until the next call.
const armed_weapon& armed(item_id weapon, const ref<record>& mods)
{
    // Each weapon has exactly one possible slot. Two that share a slot replace each other, which
    // costs time but gives no wrong result.
    static std::array<armed_weapon, 1024> known;
    static const record::member_list bare;
    // The container's address only picks the slot. Whether the entry is right is decided by
    // is_for().
    const std::uint64_t place = mixed(reinterpret_cast<std::uintptr_t>(mods.get()), weapon);
    // Takes the upper half of the product, where the multiplication has mixed the bits best.
    armed_weapon& entry = known[(place >> 32) % known.size()];
    if (!entry.is_for(weapon, mods ? mods->members() : bare))
        entry = work_out(weapon, mods);
    return entry;
}

}

// These getters return copies, so their results outlive the next call of armed().
class_weapon_stats item_weapon_get_modded_stats(item_id weapon, const ref<record>& mods) { return armed(weapon, mods).stats; }
int item_weapon_get_modded_magazine_size(item_id weapon, const ref<record>& mods) { return armed(weapon, mods).magazine; }
bool item_weapon_get_modded_silenced(item_id weapon, const ref<record>& mods) { return armed(weapon, mods).silenced; }
bool item_weapon_can_fire(item_id weapon, const ref<record>& mods) { return armed(weapon, mods).can_fire; }
point item_weapon_get_modded_brake_pos(item_id weapon, const ref<record>& mods) { return armed(weapon, mods).brake_position; }
double item_weapon_get_modded_overhang(item_id weapon, const ref<record>& mods) { return armed(weapon, mods).overhang; }
std::uint64_t item_weapon_look(item_id weapon, const ref<record>& mods) { return armed(weapon, mods).look; }

void item_weapon_draw_modded(item_id weapon, const ref<record>& mods, double x, double y, double scale, colour tint, double alpha)
{
    // Draws in the order of the list, so later attachments cover earlier ones. A negative vertical
    // scale turns a picture upside down.
    for (const mounted_picture& picture : armed(weapon, mods).pictures)
        draw_sprite(picture.sprite, 0, point{x, y} + picture.at, scale, picture.mirrored ? -scale : scale, 0, tint, alpha);
}
