/*
 * Objects that bring quests into the world: spawners, effects and obstacles. Most look at the
 * quest state when they are created or when a short timer ends, then create something, stamp a
 * building template or remove themselves. The table of spawners links the kind of a placed object
 * to the function that decides what appears there. A few keep watching instead, such as the ghoul
 * wave, which completes its quest once it is beaten, and the quest spot, which glints while its
 * objective is open.
 */
#include "quests/quest_objects.h"

#include "core/random.h"
#include "dialogue/story_actions.h"
#include "engine/graphics/draw.h"
#include "engine/space/collision.h"
#include "environment/effects/particle_registry.h"
#include "environment/hazards/anomalies.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/minimap/markers.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "npc/spawning/spawning.h"
#include "player/camera.h"
#include "player/local_player.h"
#include "player/player.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/location.h"
#include "world/raid_tally.h"
#include "worldgen/motion_grid.h"
#include "worldgen/objects/extraction_point.h"
#include "worldgen/steps/cells.h"
#include "worldgen/templates/building_templates.h"

#include <algorithm>
#include <limits>

namespace {

constinit kind_ref ghoul{"enemy_ghoul"}, swamp_leader{"green_quest_swamp_leader"};

// The kind is looked up only when it is due.
void bring_if(bool due, std::string_view kind, point at)
{
    if (due)
        create(kind_by_name(kind), at);
}

void stamp_if(bool due, std::string_view name, point at)
{
    // Templates are placed by tile, so the position is turned into cells first.
    if (due)
        building_deserialize(name, cell_of(at.x, worldgen::tile_size), cell_of(at.y, worldgen::tile_size));
}

void grow_nest(point at, const char* nest) { bring_if(!quest_is_complete("new_arrivals"), nest, at); }

void post_assassin(point at, const char* assassin)
{
    // An active quest isn't enough: the contract has to be open for this very kind.
    bring_if(quest_objective_contract_is_active("kill_assassins", kind_by_name(assassin)), assassin, at);
}

void store_supplies(point at, const char*)
{
    bring_if(quest_is_active("mall_unlock_equipment_ga"), "chest_quest_retrieve_equipment_ga", at);
    bring_if(quest_is_active("mall_unlock_equipment_cc"), "chest_quest_retrieve_equipment_cc", at);
}

void furnish_mall_base(point at, const char*)
{
    // The conditions are independent, and several templates can land on one spot in this order.
    // With target_ga_mall_base complete and kill_assassins active, the cc base is stamped first
    // and the target's template after it.
    stamp_if(quest_is_active("place_CCTV_mall"), "r_i_mall_quest_place_cctv", at);
    stamp_if(quest_is_active("target_ga_mall_base"), "r_i_mall_quest_kill_target_ga", at);
    stamp_if(quest_is_complete("target_ga_mall_base"), "r_i_mall_cc_base", at);
    stamp_if(quest_is_active("kill_assassins"), "r_i_mall_quest_kill_target_ga", at);
    stamp_if(quest_is_complete("kill_assassins"), "r_i_mall_ga_base", at);
}

void drop_equipment_bag(point at, const char* scene) { stamp_if(quest_is_active("equipment_bag"), scene, at); }

// clang-format off
constexpr struct {
    std::string_view kind;
    void (*act)(point at, const char* what);
    // Stays null for functions that choose their own kinds or templates.
    const char* what = nullptr;
} spawners[] = {
    {"quest_infestation_port_1",            grow_nest,          "enemy_infestation_port_1"},
    {"quest_infestation_port_2",            grow_nest,          "enemy_infestation_port_2"},
    {"quest_infestation_port_3",            grow_nest,          "enemy_infestation_port_3"},
    {"quest_mall_kill_target_cc_1",         post_assassin,      "crimson_soldier_quest_assassins_1"},
    {"quest_mall_kill_target_cc_2",         post_assassin,      "crimson_soldier_quest_assassins_2"},
    {"quest_mall_kill_target_cc_3",         post_assassin,      "crimson_soldier_quest_assassins_3"},
    {"quest_mall_retrieve_equipment",       store_supplies},
    {"quest_mall_ga_base",                  furnish_mall_base},
    {"quest_crimson_equipment_deserialize", drop_equipment_bag, "r_b_quest_crimson_equipment"},
};

constexpr struct {
    const char* kind;
    // Relative to the spawner: one at (100, 200) puts crimson_traders at (100, 227).
    point offset;
} trader_corner[] = {
    {"crimson_traders", {0, 27}}, {"cassa_armi_4", {32, 11}}, {"cassa_armi_4", {16, 11}}, {"cassa_armi_3", {0, 11}},
    {"solid", {32, 12}}, {"solid", {16, 12}}, {"solid", {0, 12}}, {"crimson_trader_bunker", {24, 27}},
};
// clang-format on

}

void quest_spawner::on_create()
{
    // Does nothing outside a raid. The object's kind name has to equal the row's, so a new kind
    // needs a row here.
    for (const auto& row : spawners)
        if (is_in_raid() && row.kind == facts_of(kind()).name)
            row.act(position(), row.what);
}

void quest_spot::on_create()
{
    visible = true;
    depth = -y() - 32;  // over the furniture that it belongs to
    set_timer(0, 1);
}

void quest_spot::on_timer(int)
{
    constexpr double short_reach = 24, frames_between_looks = 15;
    // Wanted while a held, open objective names this kind with a reach of at most 24. Objectives
    // with a longer reach get no glint.
    is_wanted_ = std::ranges::any_of(quest_objectives_held(), [&](const quest_objective_place& place) {
        return place.objective->object == kind() && place.objective->distance <= short_reach && place.is_open();
    });
    set_timer(0, frames_between_looks);
    ++looks_;
}

void quest_spot::on_draw() const
{
    static const sprite_id glint("s_quest_glint");
    // The picture moves on once per look, which is every 15 frames; a glint of 4 pictures would
    // take 60 frames to go round.
    if (is_wanted_)
        draw_sprite(glint, looks_ % sprite_info(glint).frames, position());
}

// Two bursts, the first at once and the second half way through; between them a ghoul every eight frames.
void swamp_ghoul_wave::on_timer(int)
{
    if (remaining <= 0)
        return;
    // remaining counts down by one per ghoul. Above 275 they come every frame, from 275 to 150
    // every eight frames, from 149 to 126 every frame again, and from 125 on every eight.
    const bool in_a_burst = remaining > 275 || (remaining > 125 && remaining < 150);
    set_timer(0, in_a_burst ? 1 : 8);
    const double across = double(game_random().whole(-32, 32));
    const double down = double(game_random().whole(0, 16));
    encounter_create_obj(position() + point{across, down}, ghoul, 1, true);
    --remaining;
}

void swamp_ghoul_wave::on_step()
{
    constexpr int stragglers = 2, cease_fire_line = 125;
    constexpr double cleared_radius = 160;
    // The wave can count as beaten with up to two ghouls still to come.
    if (done_ || remaining > stragglers)
        return;
    // Testing the nearest is enough, as all others are farther away. Sleeping ghouls count, or the
    // quest could end with some still close by.
    if (const instance* const near = nearest(ghoul, position(), nullptr, who::asleep_too);
        near && distance(position(), near->position()) <= cleared_radius)
        return;
    // This step runs again and again, so the flag keeps the lines and the completion to a single
    // time.
    done_ = true;
    for (const instance& leader : each(swamp_leader))
        draw_npc_text(leader, cease_fire_line);
    complete_quest("clear_swamp");
}

void bridge_exit_spawner::on_timer(int)
{
    if (is_in_raid() && quest_is_active("bridge_to_zazuz")) {
        create(extraction_point_kind, position());
        minimap_add_extraction_marker(position());
    }
    // Goes away whether or not an exit was made, so the quest is looked at just once.
    destroy(*this);
}

void crystal_path_block::on_step()
{
    // Waits, step after step, until the quest reaches state 2 or is complete.
    if (check_quest_in_corso("the_crystal") != 2 && !quest_is_complete("the_crystal"))
        return;
    create(family::solid_can_see, position());
    // The motion grid has to learn of the new solid too, or it would still show the cell as open.
    block_motion_cell(position());
    destroy(*this);
}

void glowing_crystal::on_create()
{
    decor::on_create();
    create(kind_by_name("light_cristallo_viola"), position());
}

void crystal_glitter::on_step()
{
    constexpr particle_slot slot = particle_slot::crystal_glitter;
    burst_particles(
        slot, area_around(position(), 24, 48), particle_amount(slot), emitter_shape::diamond, emitter_spread::gaussian);
}

void guitar_music::on_create()
{
    // Kept in a member, because play_sound is given its address.
    source_ = sound_emitter(position(), {.reference = 32, .maximum = 128});
    source_.set_gain(0.2);
    play_sound(sound_by_name("snd_radio_guitar"), 20, true, 1, 1, &source_);
}

void stopped_machinery::on_create()
{
    decor::on_create();
    set_timer(first_free_timer, 10);
}

void stopped_machinery::on_timer(int number)
{
    // Sets the picture back to the first one after 10 frames. Other timers belong to decor and are
    // passed on.
    if (number == first_free_timer)
        frame = 0;
    else
        decor::on_timer(number);
}

void way_to_the_npp::on_create()
{
    depth = -y() - 36;
    if (quest_is_complete("last_quest"))
        destroy(*this);
}

void sealed_letter::on_create()
{
    depth = -y() + 24;
    // Looks once, after 30 frames, and the timer isn't set again. A player who already has the
    // letter, carried or in the stash, doesn't find a second one.
    set_timer(0, 30);
}

void sealed_letter::on_timer(int)
{
    if (inventory_item_exists("letter_mv2") || stash_item_exists("letter_mv2"))
        destroy(*this);
}

void lair_fuse::list_fields(field_table& fields) { fields.add("fuse", &lair_fuse::fuse); }

void lair_fuse::on_step()
{
    if (fuse)
        create_particle(particle_slot::lair_fuse, position(), 3);
}

void lair_explosion::on_timer(int number)
{
    constexpr int frames_of_the_blast = 40;
    // timer_blow starts the blast, and any other timer ends it, such as timer_end 40 frames later.
    is_blowing_ = number == timer_blow;
    if (is_blowing_)
        set_timer(timer_end, frames_of_the_blast);
}

void lair_explosion::on_step()
{
    constexpr double deadly_radius = 128, shake = 3, priority = 14;
    if (!is_blowing_)
        return;
    create_particle(particle_slot::lair_debris, position(), 4);
    // on_step runs all through the blast, so without this test the sound would start anew in each
    // frame.
    if (const asset_id bang = sound_by_name("snd_grenade_explosion_1"); !is_playing(bang))
        play_sound(bang, priority);
    const player* const who = local_player();
    // At exactly 128 the player is spared.
    if (!who || !hazards_can_touch(*who) || distance(position(), who->position()) >= deadly_radius)
        return;
    // Set before the damage, so that the cause is known when the player dies of it.
    raid_tally_now().last_damage_source = "quest_explosion";
    player_damage_local(std::numeric_limits<double>::infinity());
    camera_shake(shake, double(cosmetic_random().whole(0, 360)));
}

void crimson_trader_spawner::on_timer(int)
{
    for (const auto& [kind, offset] : trader_corner)
        bring_if(story_actions_done()[story_crimson_bunker_taken], kind, position() + offset);
    // Without the story action nothing is built, but the spawner goes all the same.
    destroy(*this);
}
