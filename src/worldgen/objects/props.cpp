/*
 * Gives scenery its small behaviours: fading, random looks, sounds, and things created beside it.
 * Most of the classes extend decor, so an on_create here calls the base first, and a timer handler
 * passes on the numbers that aren't its own; otherwise the setup in decor would be lost. The
 * tables are searched by the exact name of the kind. What happens on a timer is either a single
 * event, as with the manhole, or is armed again by its own handler, as with the snowy tree.
 */
#include "worldgen/objects/props.h"

#include "core/random.h"
#include "dialogue/story_actions.h"
#include "engine/space/collision.h"
#include "environment/effects/particle_registry.h"
#include "environment/light/light.h"
#include "game_ui/hud/speech_text.h"
#include "npc/spawning/spawning.h"
#include "player/local_player.h"
#include "player/player.h"
#include "world/families.h"

#include <algorithm>

namespace {

constinit kind_ref mouse{"mouse"}, flies{"flies_1"}, lone_body{"bodies_1x1"}, dead_scientist{"dead_scientist_all"};

// clang-format off
constexpr struct {
    std::string_view kind;
    double bake_z_offset;
} set_back_props[] = {
    {"bodies_1x1", 16}, {"bodies_cover_dx", 16}, {"mil_tower_no_solid", 350}, {"stairs_up", 48}, {"stairs_down", 48}, {"subway_stairs", 48}, {"floor_mattress", 24},
    {"tombino_city_subway", 150},
    {"tombino_mw_bunker", 100}, {"tombino_gears", 96}, {"mall_ghoul_entrance", 64}, {"quest_machinery_entrance", 0},
};

constexpr const char* crimson_corpses[] = {
    "s_cc_standard_0_dead", "s_cc_standard_1_dead", "s_cc_standard_2_dead", "s_cc_standard_3_dead", "s_cc_cyclops_dead"};
constexpr const char* scientist_corpses[] = {"s_pg_scientist_1_dead", "s_pg_scientist_2_dead", "s_pg_scientist_3_dead"};

constexpr struct {
    std::string_view marker;
    double percent;
    std::string_view container;
} chest_spawners[] = {
    {"spawner_chest_attachment", 20, "chest_attachment"},
    {"spawner_chest_bag", 20, "chest_bag"},
    {"spawner_chest_electronic_box", 20, "chest_electronic_box"},
    {"spawner_chest_medication_box", 25, "chest_medication_box"},
    {"spawner_chest_medication_box_endgame", 25, "chest_medication_box_endgame"},
    {"spawner_chest_safe", 25, "chest_safe"},
    {"spawner_chest_tool_box", 20, "chest_tool_box"},
    {"spawner_chest_weapon_box_ammo_2", 20, "weapon_box_ammo_2"},
    {"spawner_chest_weapon_box_common", 20, "weapon_box_common"},
};
// clang-format on

bool stands_on_something(const instance& tree)
{
    // The local player counts here as well, so a swamp tree fades over whoever overlaps it.
    return overlap(tree, {family::npc_parent, family::player_parent, family::chest_general}) != nullptr;
}

}

void outpost_wall::on_step()
{
    const player* seer = local_player();
    // Only a wall in front of the player fades: its y has to be the greater one, and the distance
    // below 32 px. With no local player it is opaque.
    alpha = seer && distance(seer->position(), position()) < 32 && y() > seer->y() ? 0.5 : 1;
}

void swamp_tree::on_step() { alpha = stands_on_something(*this) ? 0.5 : 1; }

void snowy_tree::on_create()
{
    decor::on_create();
    set_timer(timer_look, 60);
}

void snowy_tree::on_timer(int number)
{
    if (number != timer_look)
        return decor::on_timer(number);
    alpha = hides_something() ? 0.4 : 1;
    // Looking again after 13 to 23 frames saves the overlap tests that swamp_tree makes on each
    // step, and the random wait spreads the trees over different frames.
    set_timer(timer_look, static_cast<double>(cosmetic_random().whole(13, 23)));
}

bool snowy_tree::hides_something() const
{
    if (!player_exists_local())
        return false;
    const bool is_aimed_at = player_local_state_is(player_state::move) && overlap(*this, mouse);
    // A tree with something solid between it and the player stays opaque, even when the mouse is
    // on it.
    return (is_aimed_at || stands_on_something(*this)) && !blocked(position(), local_player()->position(), family::solid);
}

void set_back_prop::on_create()
{
    decor::on_create();
    // A kind without a row keeps the offset it has from decor.
    for (const auto& [name, offset] : set_back_props)
        if (name == facts_of(kind()).name)
            bake_z_offset = offset;
}

void fly_blown_bodies::on_create()
{
    set_back_prop::on_create();
    // A single body has an even chance of flies. The larger heap gets them for certain and uses up
    // no random number, since the test stops at its first half.
    if (!is_a(lone_body) || game_random().chance(50))
        create(flies, {x(), y() - 4}, 0);
}

void faction_corpse::list_fields(field_table& fields)
{
    decor::list_fields(fields);
    fields.add("corpse_sprite", &faction_corpse::corpse_sprite);
}

// decor::finish runs again when the map is complete, and would put the sprite of the row back.
void faction_corpse::on_timer(int number)
{
    decor::on_timer(number);
    // Chosen once and kept in corpse_sprite, so that later timers put back the same uniform
    // instead of drawing another.
    if (!sprite_id(corpse_sprite))
        corpse_sprite =
            sprite_id(is_a(dead_scientist) ? *game_random().pick(scientist_corpses) : *game_random().pick(crimson_corpses));
    set_sprite(corpse_sprite);
}

void junk_manhole::on_create()
{
    set_back_prop::on_create();
    set_timer(timer_mutter, 180);
}

void junk_manhole::on_timer(int number)
{
    constexpr int text_muttering = 143;
    // The timer isn't set again, so the muttering comes once, 180 frames after creation, and the
    // story is consulted only at that moment.
    if (number != timer_mutter)
        decor::on_timer(number);
    else if (!story_actions_done()[story_junk_trader_killed])
        draw_npc_text(*this, text_muttering);
}

void radio_tower::on_create()
{
    depth = -y();
    // All three get the depth of the tower, not one from their own y, which is 6 px greater.
    create(kind_by_name("chest_electronic_box"), {x() + 10, y() + 6}, depth);
    create(kind_by_name("chest_electronic_box"), {x() - 8, y() + 6}, depth);
    create(kind_by_name("enemy_anomaly_electric"), {x() + 2, y() + 6}, depth);
}

// The sprite stands on its lower left corner.
point campfire::hearth() const { return {bounding_box().centre().x, y()}; }

void campfire::on_create()
{
    depth = -y();
    create_light("fire_barrel", hearth()).depth = depth;
    // The emitter is a member because play_sound gets its address, which has to stay valid after
    // this call.
    crackling_ = sound_emitter(hearth() + point{0, -10}, {.reference = 32, .maximum = 128});
    play_sound(sound_by_name("snd_fire1"), 1, true, 1, 1, &crackling_);
}

void campfire::on_step()
{
    create_particle(particle_slot::fire_flames, hearth() + point{cosmetic_random().real(-1, 1), -5}, 2);
    create_particle(particle_slot::fire_smoke, hearth() + point{cosmetic_random().real(-4, 4), -15});
}

void chest_spawner::on_create()
{
    // Each marker has one row, so there is at most one roll, for instance at 25 percent for
    // spawner_chest_safe.
    for (const auto& [marker, percent, container] : chest_spawners)
        if (marker == facts_of(kind()).name)
            spawner_spawn(*this, percent, kind_by_name(container));
    // The marker goes two frames later, whether or not a container came of it.
    set_timer(0, 2);
}
