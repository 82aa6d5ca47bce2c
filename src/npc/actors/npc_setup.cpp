/*
 * Fills an NPC from the definition that its id names, and renames existing NPCs when the language
 * changes. npc_setup() comes first: it settles which definition counts and stores its id, from
 * which npc_setup_weapon() then finds the weapon, attachments and ammunition. npc_create_by_id()
 * runs the two in that order. Mounting random attachments reseeds the game's shared random source,
 * so it also affects what is drawn afterwards.
 */
#include "npc/actors/npc_setup.h"

#include "core/find.h"
#include "core/json.h"
#include "foundation/helpers.h"
#include "inventory/containers/container.h"
#include "items/armed_weapon.h"
#include "items/item_lookups.h"
#include "items/mod_container.h"
#include "items/random_attachments.h"
#include "items/weapons.h"
#include "mods/mod_errors.h"
#include "npc/data/npc_names.h"

namespace {

struct fixed_attachment {
    std::string_view npc_id, position, item;
};

// The guns of these two bosses always have the same attachments.
// clang-format off
constexpr fixed_attachment fixed_attachments[] = {
    {"killa",   "stock",     "mod_rpk_stock"},
    {"killa",   "grip",      "mod_rpk_grip"},
    {"killa",   "handguard", "mod_rpk_handguard_1"},
    {"killa",   "magazine",  "mod_rpk_magazine"},
    {"killa",   "scope",     "mod_scope_mrs"},
    {"killa",   "att_1",     "mod_foregrip_1"},
    {"killa",   "att_2",     "mod_torch_2"},
    {"killa",   "att_4",     "mod_laser_rosso"},
    {"phantom", "handguard", "mod_m1a_handguard_ghillie"},
    {"phantom", "magazine",  "mod_m1a_magazine_30"},
    {"phantom", "scope",     "mod_scope_leupold"},
    {"phantom", "brake",     "mod_silencer_762x51_ghillie"},
    {"phantom", "att_1",     "mod_foregrip_1"},
};
// clang-format on

npc_key id_after_override(const npc& self, npc_key id)
{
    if (self.npc_override.is_undefined())
        return id;
    // An override with an unknown id is reported, and the NPC keeps the definition that the caller
    // asked for.
    if (const npc_key wanted = self.npc_override.text(); npc_get_exists(wanted))
        return wanted;
    mods_trace_error(concat("NPC \"", self.npc_override, "\" not recognised"));
    return id;
}

// `sprite_of_armor` is the armour's getter for standing, running or dead, and is used when the
// definition defers to the armour. Otherwise the definition gives a sprite by name or as an asset.
template <typename ArmorSprite> sprite_id body_sprite(const value& named, item_id armor, ArmorSprite sprite_of_armor)
{
    if (named.text() == use_armor) {
        if (!item_exists(armor))
            trace_error("Armor \"", armor, "\" doesn't exist");
        return sprite_of_armor(armor);
    }
    const sprite_id sprite = named.is_text() ? sprite_by_name(named.text()) : sprite_id(named.asset());
    if (!sprite_exists(sprite))
        trace_error("Sprite \"", named, "\" does not exist");
    return sprite;
}

// Returns false for an NPC without rows in the table, which tells npc_setup_weapon() to draw
// attachments instead.
bool mount_fixed_attachments(npc& self)
{
    if (!contains(fixed_attachments, self.npc_id.view(), &fixed_attachment::npc_id))
        return false;
    // The container comes with the weapon's default attachments. They go first, so that a position
    // without a row, such as "brake" for "killa", doesn't keep a default.
    loot_mod_cont_clear(*self.mod_container);
    for (const fixed_attachment& row : fixed_attachments)
        if (self.npc_id == row.npc_id)
            loot_mod_cont_set(*self.mod_container, key(row.position), row.item);
    return true;
}

void mount_random_attachments(npc& self)
{
    // Seeded so that the same seed, weapon and level give the same attachments again.
    game_random().seed(self.weapon_seed);
    const int level = static_cast<int>(npc_get_attachment_value(self.npc_id));
    item_possible_mod_data(self.arma_now).Generate(level).ChooseAll(self.mod_container);
    trace("Generating weapon ...\nid = ", self.id(), "\nnpc_id = ", self.npc_id, "\narma_now = ", self.arma_now,
        "\nweapon_seed = ", self.weapon_seed, "\n", json_write_pretty(self.mod_container));
}

}

void npc_setup(npc& self, npc_key id)
{
    // Must come first, because the lookups below go by this id.
    id = id_after_override(self, id);
    self.npc_id = id;
    self.npc_name = npc_generate_name(id);
    self.npc_speaker_id = npc_get_speaker_id(id, true);
    self.armor_id = npc_get_armor(id);
    self.backpack_now = npc_set_backpack(id);
    self.faction = npc_get_faction(id);
    self.hp = npc_get_hp(id);
    self.state = npc_get_state_patrol(id);

    // Needs `armor_id` from above, since a definition can leave its sprites to the armour.
    self.sprite_idle = npc_set_sprite_idle(id, self.armor_id);
    self.sprite_move = npc_set_sprite_move(id, self.armor_id);
    self.sprite_dead = npc_set_sprite_dead(id, self.armor_id);
    self.set_sprite(self.sprite_idle);

    self.grenade_amount_max = static_cast<int>(npc_get_grenade_amount(id));
    self.reflexes_minimum = npc_get_reflexes_minimum(id);
    self.reflexes_angle_min = npc_get_reflexes_angle_min(id);
    self.reflexes_angle_max = npc_get_reflexes_angle_max(id);
    self.reflexes_distance_min = npc_get_reflexes_distance_min(id);
    self.reflexes_distance_max = npc_get_reflexes_distance_max(id);
    self.angle_increase_for_target = npc_get_rotating_angle(id);
    self.riflessi_max = self.reflexes_distance_max + self.reflexes_angle_max;
    self.NPCrecoil = class_npcr_recoil(id, self);
}

void npc_translate_names_over(const std::function<void()>& change_language)
{
    // These pointers are used again after `change_language`, which therefore mustn't destroy any
    // NPC.
    std::vector<npc*> translated, generated;
    for (npc& person : each_npc(who::asleep_too)) {
        // Decided while the old language is still active, because a translated name would no
        // longer match the one that the person bears. A person whose id has no definition counts
        // as having a generated name.
        const bool by_definition = npc_get_exists(person.npc_id.view()) && person.npc_name == npc_get_name(person.npc_id);
        (by_definition ? translated : generated).push_back(&person);
    }
    // Also taken before the change, since npc_respell_name() needs the old spellings.
    const name_spellings before = generated.empty() ? name_spellings() : npc_name_spellings();
    change_language();
    for (npc* person : translated)
        person->npc_name = npc_get_name(person->npc_id);
    for (npc* person : generated)
        person->npc_name = npc_respell_name(person->npc_name, before);
}

void npc_setup_weapon(npc& self)
{
    self.arma_now = npc_get_weapon(self.npc_id);
    self.ammo_magazine = static_cast<int>(item_weapon_get_magazine(self.arma_now));
    // Holds for a weapon that can't be modded; otherwise the size with attachments replaces it
    // below. With a plain magazine of 20 and one of 30 mounted, `ammo_magazine` stays 20 and
    // `ammo_now` becomes 30.
    self.ammo_now = self.ammo_magazine;
    if (item_weapon_get_moddable(self.arma_now)) {
        loot_mod_cont_copy_from_default(*self.mod_container, self.arma_now);
        if (!mount_fixed_attachments(self))
            mount_random_attachments(self);
        // Only after mounting, since both values are computed from the attachments.
        self.recoil_arma = item_weapon_get_modded_stats(self.arma_now, self.mod_container).recoil;
        self.ammo_now = item_weapon_get_modded_magazine_size(self.arma_now, self.mod_container);
    }
    self.ai_equipment_ready = true;
}

npc& npc_create_by_id(npc_key id, point place)
{
    static constinit kind_ref mod_npc{"mod_npc"};
    npc& made = create_as<npc>(mod_npc, place);
    npc_setup(made, id);
    npc_setup_weapon(made);
    return made;
}

item_id npc_set_backpack(npc_key id)
{
    // Each call draws anew, so a second call for the same NPC can give another result.
    const item_id backpack = npc_get_backpack(id);
    return chance(backpack_get_chance_to_drop(backpack)) ? backpack : no_item;
}

sprite_id npc_set_sprite_idle(npc_key id, item_id armor)
{
    return body_sprite(npc_get_sprite_idle(id), armor, item_armor_get_s_idle);
}
sprite_id npc_set_sprite_move(npc_key id, item_id armor)
{
    return body_sprite(npc_get_sprite_move(id), armor, item_armor_get_s_run);
}
sprite_id npc_set_sprite_dead(npc_key id, item_id armor)
{
    return body_sprite(npc_get_sprite_dead(id), armor, item_armor_get_s_dead);
}
