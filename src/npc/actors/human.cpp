/*
 * Adds to the general NPC what a person needs: a definition, a torch, a gun with its kick, and a
 * body to loot. Creation sets up the definition at once and leaves hit points and weapon type to a
 * timer one frame later. Drawing works out a single gun_hold and uses it for gun, body and hands,
 * so that they agree. On destruction the equipment passes to a container, unless the NPC is merely
 * being deleted. The small classes at the end adjust these steps for particular people.
 */
#include "npc/actors/human.h"

#include "ai/core/ai_human.h"
#include "ai/core/ai_signals.h"
#include "ai/roaming/loot_tier.h"
#include "ai/roaming/roaming.h"
#include "combat/weapons/armed_figure.h"
#include "combat/weapons/shoot.h"
#include "combat/weapons/weapon_in_hand.h"
#include "core/find.h"
#include "core/json.h"
#include "engine/graphics/draw.h"
#include "engine/world/sleep.h"
#include "environment/light/light.h"
#include "environment/light/light_controller.h"
#include "environment/light/walkers_shadow.h"
#include "foundation/difficulty.h"
#include "inventory/containers/container.h"
#include "items/weapons.h"
#include "npc/actors/gait.h"
#include "npc/actors/npc_overlays.h"
#include "npc/actors/npc_presence.h"
#include "npc/actors/npc_setup.h"
#include "npc/data/npc_tiers.h"
#include "npc/states/targets.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/kind_register.h"
#include "world/location.h"

#include <algorithm>

namespace {

struct tiered_kind {
    std::string_view kind, side;
};

// The kinds whose tier the raid draws.
// clang-format off
constexpr tiered_kind tiered_kinds[] = {
    {"enemy_human_bandit_novice", "Bandits"},
    {"crimson_soldier",           "Crimson Corporation"},
    {"green_army_soldier1",       "Green Army"},
    {"loner_enemy",               "Hunter"},
    {"loner_enemy2",              "Hunter"},
    {"watcher_general",           "Watcher"},
};
// clang-format on

// Returns no definition for a kind whose creator sets it up.
npc_key definition_of(kind_id kind)
{
    // These kinds get a definition chosen for their side. Every other kind uses the one named by
    // its record.
    if (const auto* tiered = find_in(tiered_kinds, facts_of(kind).name, &tiered_kind::kind))
        return preset_assign_to_npc(tiered->side);
    const std::string_view id = record_of(kind);
    return id.empty() || kind == family::npc_human_parent ? npc_key() : npc_key(id);
}

// Existence is tested first, so the category is never asked of a missing item.
bool is_weapon(item_id item) { return item_exists(item) && item_get_category(item) == "weapon"; }

bool aims_left(const npc& self)
{
    const double aside = self.aim_aside();
    // With no sideways aim, the side that the body faces decides.
    return aside != 0 ? aside < 0 : self.x_scale() < 0;
}

}

bool has_drawn_tier(kind_id kind) { return contains(tiered_kinds, facts_of(kind).name, &tiered_kind::kind); }

void human::on_create()
{
    static constinit kind_ref torch_kind{"light_enemy_torch"};
    npc::on_create();
    // Without this, an NPC that has already gone would still get a torch and a timer.
    if (has_gone())  // by a mod's handler
        return;
    ai_is_human = true;
    if (!is_in_hub()) {
        light_enemy_torch& torch = create_as<light_enemy_torch>(torch_kind, position());
        // The link runs both ways: the torch knows its bearer, and `torch_` lets the bearer wake
        // it and destroy it.
        torch.id_linked = *this;
        torch_ = torch;
    }
    // The one frame of delay gives a creator that does its own setup time to finish, so that hit
    // points and weapon type are taken from the final values.
    set_timer(timer_settle, 1);
    if (const npc_key definition = definition_of(kind())) {
        npc_setup(*this, definition);
        npc_setup_weapon(*this);
    }
}

void human::on_timer(int number)
{
    npc::on_timer(number);
    if (number != timer_settle)
        return;
    scale_hp_once(difficulty_get(difficulty::enemy_human_hp));
    if (is_weapon(arma_now))
        tipo_arma_equipped = item_weapon_get_type(arma_now);
}

void human::on_step()
{
    keep_torch_awake();
    npc::on_step();
}

// Culling puts the torch to sleep and wakes it apart from its bearer, who may have walked on off screen meanwhile.
void human::keep_torch_awake()
{
    instance* const torch = torch_.living();
    if (!torch || !torch->is_asleep())
        return;
    // Moved before it is woken, so that it doesn't come back at the place where it fell asleep.
    torch->set_position(position());
    wake(*torch);
}

void human::on_end_step()
{
    npc::on_end_step();
    // A target straight above or below, at the same x, counts as being on the right.
    set_scale(target_for_image_scale < x() ? -1 : 1, y_scale());
    if (kick.off_angle > 0 || kick.off_amount > 0)
        recover_from_kick();
}

// The faster a gun fires, the sooner it is back in its place.
void human::recover_from_kick()
{
    constexpr double most_tilt = 5, most_push = 3;
    // The lower limit of 1 prevents a division by zero. A value of 2 takes back 2 degrees and 1 px
    // in a frame; a value of 10 would give 0.4 and 0.2, which the clamps raise to 0.5 and 0.25.
    const double rate = std::max(1.0, item_weapon_get_rate_of_fire(arma_now));
    // The outer clamp also caps the kick itself: a tilt of 12 less 2 is 10, which becomes 5 in the
    // first frame. Stopping at 0 is what ends the calls from on_end_step.
    kick.off_angle = std::clamp(kick.off_angle - std::clamp(4 / rate, 0.5, 10.0), 0.0, most_tilt);
    kick.off_amount = std::clamp(kick.off_amount - std::clamp(2 / rate, 0.25, 10.0), 0.0, most_push);
}

void human::on_draw() const
{
    npc::on_draw();
    if (!on_screen)
        return;
    if (alpha > 0) {
        const draw_scope scope;
        drawing().share_seen = share_seen_by_night(position());
        const std::optional<gun_hold> gun = gun_in_hands();
        draw_walkers_shadow(*this);
        // A gun held to the left goes behind the body and one held to the right in front of it.
        // The hands come last, over both.
        if (gun && gun->mirrored)
            draw_gun(*gun);
        draw_body(gun);
        if (gun && !gun->mirrored)
            draw_gun(*gun);
        if (gun)
            draw_gripping_hands(*this, *gun);
    }
    // Outside the alpha test, so marks and readout appear for a fully transparent person too.
    npc_draw_skill_marks(*this);
    draw_human_readout(*this);
}

void human::on_draw_end() const
{
    npc::on_draw_end();
    draw_human_debug_overlays(*this);
}

// Some named people stand in a pose, without a gun in their hands, until there is an enemy.
std::optional<gun_hold> human::gun_in_hands() const
{
    if (!draw_weapon || !is_weapon(arma_now))
        return std::nullopt;
    if (armed_figure_of(sprite()).is_pose && !has_foe())
        return std::nullopt;
    const point grip = position() + point{0, weapon_drop} - step_towards(-kick.off_dir, kick.off_amount);
    const bool left = aims_left(*this);
    // A mirrored gun has its x scale negated, so half a turn is added to keep it on target, and
    // the kick changes sign to tilt it as a mirror image. With a tilt of 5, direction 0 gives 5,
    // and direction 180 gives 355.
    return gun_hold{arma_now, grip, weapon_pointing_direction + (left ? 180 - kick.off_angle : kick.off_angle), left};
}

// The tree AI keeps its enemy in a record of its own; the older states use `target`.
bool human::has_foe() const { return (ai_human_migrated(*this) && exists(ai_human_contact(*this).target)) || has_enemy(*this); }

void human::draw_gun(const gun_hold& gun) const
{
    const double scale = weapon_scale(arma_now);
    draw_held_weapon(arma_now, mod_container, gun.grip, gun.mirrored ? -scale : scale, scale, gun.angle, alpha);
}

void human::draw_body(const std::optional<gun_hold>& gun) const
{
    // Lives until the function returns, so backpack and body light up together. The gun is drawn
    // outside it and doesn't flash.
    const hit_flash_scope flash(shader_hit, sprite(), frame);
    // is_lowered adds as 0 or 1, which moves the backpack down by one pixel along with the upper
    // body.
    if (item_exists(backpack_now))
        draw_sprite(item_backpack_get_sprite(backpack_now), 0, {x(), y() + is_lowered(*this, sprite_idle)}, x_scale(), 1, 0,
            white, alpha);
    if (gun)
        return draw_armed_body(*this, *gun, alpha);
    // While a person eats or throws, `activity_arms` draws the arms. A pose would add two more, so only its body is drawn.
    const armed_figure figure = armed_figure_of(sprite());
    if (!draw_weapon && figure.is_pose && figure.body)
        draw_sprite(figure.body, frame, position(), x_scale(), y_scale(), angle(), tint, alpha);
    else
        draw_self();
}

void human::on_destroy()
{
    npc::on_destroy();
    // The torch is an instance of its own, so it must be destroyed here whether or not a body is
    // left.
    destroy(torch_);
    if (!delete_npc)
        leave_body();
}

void human::leave_body()
{
    container& body = container_create(position(), ai_loot_tier_get(*this));
    body.arma_drop = arma_now;
    body.ammo_drop = ammo_id_now;
    body.armor_drop = armor_id;
    body.armor_dur = armor_dur;
    body.backpack_drop = backpack_now;
    body.lie_as(sprite_dead);
    body.name_chest = npc_name;
    body.chest_faction = npc_get_faction(npc_id);
    body.id_of_the_killer = id_of_the_killer;
    body.chest_npc_id = npc_id;
    // The body takes over the loot, and the NPC is left with an empty array instead of a null
    // reference.
    body.extra_items = std::exchange(carried_loot, make_ref<array>());
    body.create_item_in_chest = create_item_in_chest;
    body.depth = -y() + 10;
    body.set_scale(x_scale(), 1);
    // The weapon's mods are copied into the container that the body already has, so the two don't
    // share one.
    loot_mod_cont_copy_to(*mod_container, *body.mod_container);
    trace("Dropping chest for ", id(), "\nnpc_id = ", npc_id, "\nnpc_name = ", npc_name, "\narma_now = ", arma_now,
        "\nweapon_seed = ", weapon_seed, "\ncreate_item_in_chest = ", create_item_in_chest, "\n",
        json_write_pretty(mod_container));

    // Comes after the equipment is filled in, because the roaming code receives the finished body.
    // With the flag set, that call is skipped and the NPC's own choices about stripping are passed
    // on instead.
    if (!roaming_strip_equipment)
        return ai_roaming_body_dropped(body, id_of_the_killer);
    body.armor_rolled = roaming_armor_rolled;
    body.strip_weapon = roaming_strip_weapon;
    body.strip_armor = roaming_strip_armor;
    body.strip_backpack = roaming_strip_backpack;
}

void human_boss::on_create()
{
    human::on_create();
    // Set after human::on_create, so that nothing in the general setup overwrites it. The same
    // order holds for the companion's fields below.
    alert_player_max_value = 10;
}

void mod_npc::on_create()
{
    human::on_create();
    set_timer(timer_supplies, 1);
}

void swamp_soldier::on_step()
{
    human::on_step();
    // Runs after the step, so the rounds fired in it are replaced at once: a magazine of 30 is
    // back at 29 in every frame.
    ammo_now = ammo_magazine - 1;
}

void prologue_companion::on_create()
{
    human::on_create();
    leash_to_spawn = true;
    leash_radius = 300;
    can_be_damaged = false;
    npc_speaker_id = key("no_speaker");  // until the lesson in trading
}

void prologue_companion::on_step()
{
    // Both values are put right before human::on_step, so the general step never works with hit
    // points below 1 or a running fade timer.
    hp = std::max(hp, 1.0);  // against bites and blasts
    timer_visible = 0;       // he must not fade: a new player who looks the other way wouldn't see who speaks
    human::on_step();
}

void forest_trader::on_create()
{
    human::on_create();
    // Tested at each creation, so the chest stands 20 px to his right whenever he appears with the
    // quest complete.
    if (quest_is_complete("igor_supplies"))
        create(kind_by_name("chest_forest_trader_regalo"), position() + point{20, 0});
}
