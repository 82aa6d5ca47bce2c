/*
 * Adds to the common monster what single kinds need: sounds, particles, lights, special sprites
 * and their own endings. The monsters' create and step handlers run the base handler first and
 * build on its result; the step handlers then stop if the base step has removed the monster. Where
 * a handler bypasses its base, it has to do the needed part of that work itself, as the crow does
 * with its sprite and its turning. The dead ghoul and the dying fire wraith at the end only serve
 * as remains.
 */
#include "npc/actors/monster_kinds.h"

#include "environment/effects/particle_registry.h"
#include "foundation/helpers.h"
#include "game_ui/hud/screen_fades.h"
#include "npc/actors/npc_presence.h"
#include "npc/actors/solid_movement.h"
#include "npc/spawning/spawning.h"
#include "npc/states/beast_mind.h"
#include "npc/states/monster_moves.h"
#include "player/local_player.h"
#include "quests/quest_state.h"
#include "world/location.h"

namespace monsters {
namespace {

void shed(particle_slot slot, const rectangle& region, emitter_shape shape)
{
    burst_particles(slot, region, particle_amount(slot), shape, emitter_spread::gaussian);
}

void become_wraith(monster& self, std::string_view light)
{
    self.red_blood = false;
    self.set_mask(sprite_by_name("s_wraith_mask"));
    create(kind_by_name(light), self.position());
}

}

void wolf::on_step()
{
    // Barking and panting share 50 / 81 percent a frame in the ratio 5 to 3: about 0.386 for the
    // bark in the table of habits and 0.231 here.
    constexpr double pant_percent = 50.0 / 81 * 3 / 8;
    monster::on_step();
    if (!has_gone() && cosmetic_random().chance(pant_percent) && is_alert())
        cry(*this, any_sound("snd_wolf_breath1"), 5);
}

void zombie_boar::list_fields(field_table& fields)
{
    monster::list_fields(fields);
    fields.compute<zombie_boar>(
        "sprite_frenata", [](const zombie_boar& self) { return asset_id(self.sprite_frenata); },
        [](zombie_boar& self, const value& v) { self.sprite_frenata = v.asset(); });
}

void zombie_boar::on_create()
{
    monster::on_create();
    sprite_frenata = sprite_by_name("s_boar_zombie_frenata");
    sprite_pawing_ = sprite_by_name("s_boar_zombie_raspare");
    beast->frenata_step_max = 45;
}

void zombie_boar::on_end_step()
{
    // In this state the base handler is bypassed, so that the sprite set below stands. turn() then
    // has to be called here, or the boar would no longer face the way it slides.
    if (state != npc_state::boar_frenata)
        return monster::on_end_step();
    set_sprite(sprite_frenata);
    turn();
}

sprite_id zombie_boar::shown_sprite() const
{
    return state == npc_state::boar_raspare && sprite_pawing_ ? sprite_pawing_ : monster::shown_sprite();
}

void boar::list_fields(field_table& fields)
{
    zombie_boar::list_fields(fields);
    fields.add("sound_attack_timer", &boar::sound_attack_timer);
    fields.add("sound_attack_timer_max", &boar::sound_attack_timer_max);
}

void boar::on_create()
{
    // Goes past zombie_boar::on_create(), so its frenata_step_max of 45 isn't set here. The empty
    // pawing sprite makes shown_sprite() fall back to the monster's choice.
    monster::on_create();
    sprite_frenata = sprite_by_name("s_boar_frenata");
    sprite_pawing_ = {};
}

void boar::on_step()
{
    constexpr double charging_grunt_percent = 1.667;
    monster::on_step();
    const bool charges = state == npc_state::boar_carica;
    if (has_gone() || !(charges || is_alert()))
        return;
    if (charges && cosmetic_random().chance(charging_grunt_percent))
        call_out();
    // Counts only frames in which the boar charges or is alert, and keeps its value in between.
    // These grunts come on top of the random ones, after a new wait of 60 to 110 such frames.
    if (++sound_attack_timer < sound_attack_timer_max)
        return;
    call_out();
    sound_attack_timer = 0;
    sound_attack_timer_max = static_cast<int>(cosmetic_random().whole(60, 110));
}

void rabbit::on_create()
{
    monster::on_create();
    damage_on_hit = false;
}

void crow::on_create()
{
    monster::on_create();
    damage_on_hit = false;
}

void crow::on_end_step()
{
    constexpr double above_the_trees = 128;
    const bool flies = state == npc_state::crow_escape || state == npc_state::crow_move_to_target;
    casts_shadow_ = !flies;
    // The step sets the depth afresh, so the subtraction doesn't add up from frame to frame. A
    // crow with a depth of -300 is drawn at -428, in front of what stands below it.
    if (flies)
        depth -= above_the_trees;
    npc_choose_sprite(*this);
    turn();
}

npc_key ghoul::definition() const
{
    constexpr double greater_percent = 10;
    // monster::on_create() asks once, so the draw holds for the ghoul's whole life. Outside a raid
    // nothing is drawn and the plain definition is used.
    return is_in_raid() && chance(greater_percent) && quest_is_complete("clear_swamp") ? npc_key("ghoul_2") : npc_key("ghoul");
}

void ghoul::on_step()
{
    monster::on_step();
    if (!has_gone() && beast->ghoul_buffed_timer > 0 && beast->ghoul_buffed_timer % 5 == 0)
        create_particle(particle_slot::buff_flare, position() + point{7 * x_scale(), -2});
}

void spider::on_step()
{
    monster::on_step();
    // The draw comes before the line of sight, so that the costlier test runs in only about a
    // quarter of the frames.
    if (!has_gone() && cosmetic_random().chance(25) && instance_line_of_sight(position(), player_get_local()))
        burst_particles(particle_slot::spider_trail, square_around(position(), 5), 1);
}

void big::on_create()
{
    monster::on_create();
    emitter_talk.move(position());
    play_sound(any_sound("snd_devourer_breath1"), 5, true, 1, 1, &emitter_talk);
}

void port_nest::on_create()
{
    monster::on_create();
    spawn_scattered(common_ghoul, position(), static_cast<int>(game_random().whole(2, 4)), 16);
}

void electric_wraith::on_create()
{
    monster::on_create();
    become_wraith(*this, "light_wraith_electricity");
}

void electric_wraith::on_step()
{
    static const asset_id hum = any_sound("snd_poltergeist");
    monster::on_step();
    if (has_gone())
        return;
    shed(particle_slot::wraith_crackle, square_around(position(), 8), emitter_shape::rectangle);
    shed(particle_slot::wraith_flicker, square_around(position(), 20), emitter_shape::rectangle);
    // Asks about the sound itself and not about this wraith's voice, so several wraiths together
    // share one hum instead of piling them up.
    if (!is_playing(hum))
        cry(*this, hum, 10);
}

void fire_wraith::on_create()
{
    monster::on_create();
    become_wraith(*this, "light_wraith_fire");
}

void fire_wraith::on_step()
{
    monster::on_step();
    if (has_gone())
        return;
    shed(particle_slot::wraith_smoke, square_around(position(), 16), emitter_shape::ellipse);
    shed(particle_slot::wraith_flames, square_around(position(), 16), emitter_shape::ellipse);
}

void fire_wraith::on_destroy()
{
    monster::on_destroy();
    create(kind_by_name("wraith_fire_dead"), position());
    create(kind_by_name("light_wraith_fire_dead"), position());
}

void violet_crystal::on_create()
{
    monster::on_create();
    red_blood = false;
    beast->prob_attack1 = 2;
}

void violet_crystal::on_step()
{
    monster::on_step();
    if (!has_gone())
        shed(particle_slot::crystal_glitter, area_around(position(), 32, 64), emitter_shape::diamond);
}

// The white-out completes a quest, so only a real death brings it.
void violet_crystal::on_destroy()
{
    // The base handler isn't called, so no carcass is left.
    if (!delete_npc)
        show_outer_deity_fade(hud_outer_deity::way_back);
}

void ghoul_dead::on_create()
{
    set_sprite(sprite_by_name("s_ghoul_dead_lighthouse"));
    depth = -y() + 6;
    set_scale(cosmetic_random().chance(50) ? -1 : 1, 1);
    set_timer(0, 60);
}

void ghoul_dead::on_timer(int)
{
    constexpr int most = 40;
    // The next test comes after 45 to 75 steps. The random part spreads out bodies that fell
    // together, so that they don't all find the limit exceeded at the same moment and vanish at
    // once. Which body goes depends on whose timer runs out first, not on age.
    set_timer(0, static_cast<double>(60 + cosmetic_random().whole(-15, 15)));
    if (count(kind()) > most)
        destroy(id());
}

void wraith_fire_dead::on_step() { shed(particle_slot::wraith_death, square_around(position(), 12), emitter_shape::ellipse); }

}
