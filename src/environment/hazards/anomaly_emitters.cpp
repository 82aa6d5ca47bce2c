/*
 * Turns contact with a patch of fire, gas or electricity into damage, sound, light and particles.
 * In a frame, on_step first looks for a contact, which makes the patch active for some frames and
 * hurts whoever touches it; particles follow if the view is near. The derived classes supply the
 * damage, the glow, the particles and who is spared. Harm to players goes through anomaly_damage,
 * which reaches just the local player. Patches of gas share one countdown for their hiss, which
 * anomaly_hiss_step has to lower in every frame.
 */
#include "environment/hazards/anomaly_emitters.h"

#include "combat/bullets/npc_damage.h"
#include "core/lifetime.h"
#include "core/random.h"
#include "dialogue/prologue.h"
#include "engine/audio/kept_sounds.h"
#include "engine/graphics/draw.h"
#include "engine/space/collision.h"
#include "engine/world/camera.h"
#include "environment/effects/particle_registry.h"
#include "environment/hazards/anomalies.h"
#include "environment/hazards/hazard_ranks.h"
#include "environment/light/light.h"
#include "game_ui/hud/overlays.h"
#include "inventory/placements.h"
#include "items/item_getters.h"
#include "mods/mod_reports.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/perks.h"
#include "world/families.h"
#include "world/raid_tally.h"

namespace {

constinit kind_ref bolt{"bolt"}, rat_v2{"rat_v2"}, boss_rotking{"boss_rotking"};

constexpr int frames_after_touch = 5, frames_after_bolt = 30;
constexpr int frames_a_place = 12;  // of the sprites of fire and gas
constexpr double particle_reach = 48;

// All patches of gas share one hiss. It ends this many frames after the last contact with any of them.
constexpr int frames_of_hiss = 2;
room_state<int> hiss_left;
asset_id gas_hiss() { return sound_by_name("snd_chemical_collision"); }

double perk_factor(hunter_perk perk, std::string_view field)
{
    // Without the perk the factor is 1, so callers can multiply by it untested.
    return skill_hunter_obtained(perk) ? skills_hunter_data(perk, field) : 1;
}

}

bool hazards_can_touch(const player& who) { return who.hp > 0 && !exists(family::exit_screen); }

void anomaly_damage(double amount)
{
    constexpr double wear = 0.03;
    const player* who = local_player();
    if (!who || is_out_of_world(who->state))
        return;
    if (item_exists_in_db(who->armor_now) && item_get_category(who->armor_now) == "armor") {
        // An armour value of 40 leaves 0.6 of the damage. Above 100 the difference would be
        // negative and heal, so it stops at 0.
        amount *= std::max(0.0, 1 - item_armor_get_anomaly(who->armor_now) / 100)
            * perk_factor("stalker", "damage_reduction_multiplier");
        player_loadout_set_durability(placement::armor,
            player_loadout_get_durability(*who, placement::armor) - wear * perk_factor("gearlover", "durability_decrease_rate"));
    }
    // Set before the damage is dealt, so that the cause is already known if this blow kills.
    raid_tally_now().last_damage_source = "anomaly";
    player_damage_local(amount);
}

void anomaly_hiss_step()
{
    // A contact sets the counter to 2 and the second step after it stops the sound. Lasting
    // contact sets it back in each frame, so it never runs out. At 0 nothing happens, which keeps
    // the stop to a single call.
    if (*hiss_left > 0 && --*hiss_left == 0)
        stop_sound(gas_hiss());
}

instance& create_anomaly_emitter(kind_id kind, point place, int life_frames)
{
    auto& patch = create_as<anomaly_emitter>(kind, place);
    patch.need_to_check = false;
    if (life_frames > 0) {
        patch.set_timer(anomaly_emitter::timer_life, life_frames);
        if (kind == anomaly_gas_kind)
            patch.set_sprite("s_spilt_gas");
    }
    return patch;
}

void anomaly_emitter::on_create()
{
    constexpr double below_walkers = 24;
    decor::on_create();
    bake_z_offset = below_walkers;
    if (!glow().empty())
        glow_ = create_light(glow(), position());
}

void anomaly_emitter::on_destroy()
{
    decor::on_destroy();
    destroy(glow_);
}

void anomaly_emitter::on_timer(int number)
{
    switch (number) {
    case timer_calm: active = false; return;
    case timer_life: return destroy(id());
    default: return decor::on_timer(number);
    }
}

void anomaly_emitter::on_step()
{
    // One test for all three groups comes first; which of them it was is sorted out just when
    // there is a contact.
    if (overlap(*this, {family::player_parent, family::npc_parent, bolt}))
        look_for_contact();
    if (square_around(position(), particle_reach).overlaps(camera_view()))
        emit_particles();
}

void anomaly_emitter::look_for_contact()
{
    each_as<player>(family::player_parent, [&](player& who) {
        if (!overlaps(*this, who) || !hazards_can_touch(who))
            return;
        activate(frames_after_touch);
        touched_by(who);
    });
    if (instance* npc = overlap(*this, family::npc_parent); npc && !spares(*npc)) {
        activate(frames_after_touch);
        npc_damage(*npc, damage().to_npc, this);
    }
    // Comes last, as each call of activate sets the same timer: a bolt gives 30 frames even if a
    // player or NPC has just set it to 5.
    if (overlap(*this, bolt)) {
        activate(frames_after_bolt);
        if (is_a(anomaly_fire_kind) || is_a(anomaly_gas_kind))
            prologue_bolt_found_anomaly();
    }
}

void anomaly_emitter::activate(int frames)
{
    active = true;
    set_timer(timer_calm, frames);
}

void anomaly_emitter::touched_by(player& who)
{
    // anomaly_damage hurts the local player whoever is passed here, so without this test another
    // player's contact would cost the local one health.
    if (!who.is_local())
        return;
    // Armour may take all of the damage, so the health is compared before a hit is shown.
    const double hp_before = who.hp;
    anomaly_damage(damage().to_player);
    if (who.hp < hp_before)
        show_lasting_hit();
}

// The sprite holds several places, each with its own frames: first those that fade and low ones, then three of the middle rank
// and last the one that leads. A sprite with too few places shows any of them.
int blocking_anomaly::look() const
{
    struct places {
        int first, count;
    };
    // With 6 places, last is 5, middle 2 and low 1, so the ranks get 1, 1, 3 and 1 places. With 5,
    // low would be 0 and the lowest rank would have no place, which means a division by zero
    // below. With 8 they get 2, 2, 3 and 1.
    constexpr int enough_for_ranks = 6;
    const int all = std::max(1, sprite_info(sprite()).frames / frames_a_place);
    const int last = all - 1, middle = last - 3, low = middle / 2;
    const places by_rank[] = {{0, low}, {low, middle - low}, {middle, 3}, {last, 1}};
    const auto [first, count] = all < enough_for_ranks ? places{0, all} : by_rank[std::size_t(rank_of_hazard(*this))];
    // Depends on the position and not on chance, so a patch shows the same place in every frame
    // while its rank stays. The absolute value covers cells left of or above zero.
    return first + std::abs(cell_of(x(), 1) + cell_of(y(), 1)) % count;
}

// Half of the places are mirrored, so that neighbours seldom look alike.
void blocking_anomaly::on_draw() const
{
    // Keeps the animation within one place: at frame 30 the moment is 6, and place 2 then draws
    // frame 2 * 12 + 6 = 30 of the sprite.
    const double moment = std::fmod(frame, frames_a_place), side = cell_of(x() + 2 * y(), 7) % 2 == 0 ? 1 : -1;
    draw_sprite(sprite(), look() * frames_a_place + moment, position(), side * x_scale(), y_scale(), angle(), tint, alpha);
}

void anomaly_fire::on_step()
{
    blocking_anomaly::on_step();
    // Read after the base step, which may just have made the patch active. A filled roar_ means
    // that the sound was started already, so it isn't started anew in each frame.
    if (!active)
        roar_.reset();
    else if (!roar_)
        play_sound(sound_by_name("snd_anomaly_fire_2"), 1, true, 1, 1, &roar_.emplace(position(), falloff{32, 128, 1}));
}

// The flame of a blaze is taller than the picture of its place.
void anomaly_fire::on_draw() const
{
    static const sprite_id blaze("s_tall_flame");
    blocking_anomaly::on_draw();
    if (rank_of_hazard(*this) == hazard_rank::leading)
        draw_sprite(blaze, std::fmod(frame, frames_a_place), {x(), y() + 4}, x_scale(), y_scale(), 0, tint, alpha);
}

void anomaly_fire::emit_particles() const
{
    if (active)
        create_particle(particle_slot::fire_anomaly_sparks, position(), particle_fire_amount);
    if (cosmetic_random().chance(0.2))
        create_particle(particle_slot::fire_anomaly_embers, position(), particle_fire_amount);
}

void anomaly_gas::touched_by(player& who)
{
    constexpr double healing = 0.2, hiss_priority = 10;
    *hiss_left = frames_of_hiss;
    keep_sound_playing(gas_hiss(), hiss_priority);
    // Healing takes the place of the damage, so this armour doesn't wear in gas either.
    if (who.is_local() && who.armor_now == "armor_rotking")
        mods_player_heal(who, healing);
    else
        blocking_anomaly::touched_by(who);
}

// Spared NPCs don't make the gas active either, as look_for_contact tests this before it calls
// activate.
bool anomaly_gas::spares(const instance& npc) const { return npc.is_a(rat_v2) || npc.is_a(boss_rotking); }

void anomaly_gas::emit_particles() const
{
    const auto now_and_then = [&](particle_slot slot, double chance) {
        if (cosmetic_random().chance(chance))
            burst_particles(slot, {x() - 4, y(), x() + 4, y()}, particle_amount(slot));
    };
    now_and_then(particle_slot::gas_bubble, 2);
    now_and_then(particle_slot::gas_droplets, 25);
    now_and_then(particle_slot::gas_bursts, 0.5);
    // These tries come on top of the ones above, so an active patch may emit two bursts of bubbles
    // in one frame.
    if (active) {
        now_and_then(particle_slot::gas_bursts, 10);
        now_and_then(particle_slot::gas_bubble, 20);
    }
}

void anomaly_electric::emit_particles() const
{
    constexpr particle_slot crackle = particle_slot::electric_crackle;
    burst_particles(crackle, {x() - 4, y(), x() + 4, y()}, particle_amount(crackle));
}
