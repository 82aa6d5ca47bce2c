/*
 * Carries a container from its creation until its contents are stored, and fades it in and out
 * with the player's sight. on_create starts a timer; when it fires, generate_loot picks the
 * sprite, has the contents made, offers them to the mods and writes them to the database. Fields
 * that steer the loot therefore have to be set before that. on_step runs alongside: it may call a
 * crow to a body and then adjusts the opacity. The free functions make containers and piles, reach
 * the stored lists by instance id, and turn the difficulty into drop chances.
 */
#include "inventory/containers/container.h"

#include "core/lifetime.h"
#include "dialogue/prologue.h"
#include "engine/world/camera.h"
#include "engine/world/frame.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "foundation/language.h"
#include "foundation/save_database.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/loot_generation.h"
#include "inventory/placements.h"
#include "items/item_getters.h"
#include "mods/mod_stacks.h"
#include "npc/actors/npc.h"
#include "player/line_of_sight.h"
#include "player/local_player.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "world/families.h"
#include "world/kind_register.h"
#include "world/location.h"
#include "world/room_time.h"

#include <algorithm>

namespace {

constexpr const char* contents_database = "all loot";
// Has to stay longer than the one frame that ring_container waits before it changes its type,
// since generate_loot reads the type when this time is up.
constexpr int frames_until_filled = 2;
const key discard("discard");

void crow_call(point from, point landing)
{
    static constinit kind_ref crow_kind{"enemy_crow"};
    if (auto* const crow = dynamic_cast<npc*>(&create(crow_kind, from))) {
        crow->state = npc_state::crow_move_to_target;
        crow->move_point = landing;
    }
}

// Reading, writing and erasing contents all build the name here, so they meet in the same section:
// id 12 gives "chest_12".
std::string section_of(instance_id which) { return "chest_" + std::to_string(which.id); }

// Facts that all containers need in every frame, so they are worked out once for each.
struct sight_rules {
    std::uint64_t frame = 0;
    bool in_hub = false, sees_all = false, has_player = false;
    rectangle near_view;
    const instance* goal = nullptr;  // a container that a newcomer is told to search, so it stays in sight
};
room_state<sight_rules> sight;

// The first container that asks in a frame works the facts out, and the others get the same
// answer. The view is widened because fade() tests only a container's position, which may lie just
// outside while part of the container still shows.
const sight_rules& sight_now()
{
    constexpr double margin = 64;  // px; as large as the largest container
    if (sight->frame != frame_number()) {
        const rectangle view = camera_view();
        *sight = {frame_number(), is_in_hub(), sk_k(sk::see_chest) > 0 || skill_hunter_obtained("xrayview"),
            player_exists_local(), view.grown(margin), prologue_goal()};
    }
    return *sight;
}

// The lighthouse of the swamp is overrun by ghouls: their bodies would be an endless source of loot.
bool lies_by_lighthouse(const container& body)
{
    constexpr double reach = 300;
    static constinit kind_ref lighthouse{"faro"};
    // A lighthouse that is asleep counts too. Without one the answer is false, and the ghoul is
    // filled like any other body.
    const instance* const found = nearest(lighthouse, body.position(), nullptr, who::asleep_too);
    return found && distance(found->position(), body.position()) < reach;
}

// Holds the names of settings and not their values, so each call reads the current difficulty.
// Both class limits are inclusive.
struct armor_rule {
    int first_class, last_class;
    difficulty chance, least_durability, most_durability;
};
// clang-format off
constexpr armor_rule armor_rules[] = {
    {0, 3, difficulty::armor_class_03_chance, difficulty::armor_class_03_dur_min, difficulty::armor_class_03_dur_max},
    {4, 4, difficulty::armor_class_4_chance, difficulty::armor_class_4_dur_min, difficulty::armor_class_4_dur_max},
    {5, 5, difficulty::armor_class_5_chance, difficulty::armor_class_5_dur_min, difficulty::armor_class_5_dur_max},
    {6, 6, difficulty::armor_class_6_chance, difficulty::armor_class_6_dur_min, difficulty::armor_class_6_dur_max},
};
// clang-format on

const armor_rule* rule_for(item_id armor)
{
    const double armor_class = item_armor_get_class(armor);
    for (const armor_rule& rule : armor_rules)
        if (armor_class >= rule.first_class && armor_class <= rule.last_class)
            return &rule;
    // A class that no row covers, such as 7, gives null, which the callers take as a chance and a
    // durability of 100.
    return nullptr;
}

// Scripts may write anything, and a container of an unknown type would stop the game in its next step.
void set_type(container& chest, const value& type)
{
    if (const key named(type.text()); chest_type_exists(named))
        chest.tipo = named;
    else
        trace("Chest \"", type, "\" not recognised");
}

}

void container::list_fields(field_table& fields)
{
    // A write from a script passes through set_type, which keeps the old type if the new one is
    // unknown. C++ code that assigns `tipo` directly gets no such check.
    fields.compute<container>(
        "tipo", [](const container& c) { return value(c.tipo); }, set_type);
    fields.add("name_chest", &container::name_chest);
    // Reads as an asset number, but may be written either as a number or as the name of a sprite.
    fields.compute<container>(
        "chest_sprite", [](const container& c) { return static_cast<asset_id>(c.chest_sprite); },
        [](container& c, const value& v) { c.chest_sprite = v.is_text() ? sprite_by_name(v.text()) : sprite_id(v.asset()); });
    fields.add("already_looted", &container::already_looted);
    fields.add("loot_generation_started", &container::loot_generation_started);
    fields.add("create_item_in_chest", &container::create_item_in_chest);
    fields.add("arma_drop", &container::arma_drop);
    fields.add("ammo_drop", &container::ammo_drop);
    fields.add("armor_drop", &container::armor_drop);
    fields.add("backpack_drop", &container::backpack_drop);
    fields.add("armor_dur", &container::armor_dur);
    fields.add("mod_container", &container::mod_container);
    fields.add("extra_items", &container::extra_items);
    fields.add("strip_equipment", &container::strip_equipment);
    fields.add("strip_weapon", &container::strip_weapon);
    fields.add("strip_armor", &container::strip_armor);
    fields.add("strip_backpack", &container::strip_backpack);
    fields.add("chest_npc_id", &container::chest_npc_id);
    fields.add("chest_faction", &container::chest_faction);
    fields.add("id_of_the_killer", &container::id_of_the_killer);
    fields.add("crow_spawned", &container::crow_spawned);
    fields.add("timer_visible", &container::timer_visible);
    fields.add("timer_visible_max", &container::timer_visible_max);
    fields.add("a_gain", &container::a_gain);
}

void container::on_create()
{
    constexpr int longest_wait_for_crow = 60;  // seconds
    // A type that is already set stays. Otherwise chest_general starts as "general", and other
    // kinds use the name of their own record as the type.
    if (!tipo)
        tipo = key(kind() == family::chest_general ? "general" : record_of(kind()));
    set_frame_speed(0);
    depth = -y() + 1;
    crow_time_ = unpaused_milliseconds() + 1000.0 * double(game_random().whole(0, longest_wait_for_crow));
    set_timer(timer_generate, frames_until_filled);
}

void container::on_timer(int number)
{
    switch (number) {
    case timer_generate: return generate_loot();
    default: return instance::on_timer(number);
    }
}

void container::on_step()
{
    // The type may change at any time, so it is compared in each step, but the game data is asked
    // only after a change. Bodies of the types "crow" and "rabbit" draw no crows, whatever their
    // records say.
    if (resolved_type_ != tipo) {
        resolved_type_ = tipo;
        draws_crows_ = chest_is_from_enemy(tipo) && tipo != "crow" && tipo != "rabbit";
    }
    if (draws_crows_ && !crow_spawned)
        look_for_crow();
    fade();
}

void container::look_for_crow()
{
    constexpr double interiors_begin = 4800, percent = 50, flight = 300;
    constexpr point beside_body{7, 3};
    // These returns leave crow_spawned false, so the container tries again in the next step.
    if (y() >= interiors_begin || unpaused_milliseconds() < crow_time_ || !is_in_raid())
        return;
    // Set before the roll, so that a container gets one roll of 50 percent and not one in every
    // step.
    crow_spawned = true;
    if (!chance(percent))
        return;
    // Called once for x and once for y, so there are four landing places. For a body at (100, 100)
    // they are (107, 103), (93, 103), (107, 97) and (93, 97).
    const auto either_side = [] { return game_random().whole(0, 1) ? 1 : -1; };
    const point from = position() + step_towards(game_random().real(45, 135), flight);
    const point landing{x() + beside_body.x * either_side(), y() + beside_body.y * either_side()};
    crow_call(from, landing);
}

// No line of sight is traced for a container far from the view, where its opacity doesn't show.
void container::fade()
{
    const sight_rules& rules = sight_now();
    if (rules.in_hub)
        return;
    // Comes before the test for a player, so these containers are shown even while there is none.
    // Without a player the others keep the opacity they have.
    if (rules.sees_all || rules.goal == this) {
        alpha = 1;
    } else if (!rules.has_player) {
        return;
    } else if (rules.near_view.contains(position()) && player_line_of_sight(position())) {
        alpha = std::min(1.0, alpha + a_gain);
    } else {
        timer_visible = std::min(timer_visible + 1, timer_visible_max);
        // Fading out runs at half the speed of fading in: with a_gain at 0.1, about 10 frames to
        // appear and 20 to vanish.
        if (timer_visible >= timer_visible_max)
            alpha = std::max(0.0, alpha - a_gain / 2);
    }
}

void container::generate_loot()
{
    // The flag is raised before any work, so a second call does nothing. Whoever sets it
    // beforehand keeps the container from being filled.
    if (std::exchange(loot_generation_started, true))
        return;
    depth = -y() + 6;
    set_sprite(chest_sprite ? chest_sprite : chest_get_sprite(tipo));
    // Done before any contents are made, so nothing is stored for the body that is removed.
    if (tipo == "ghoul" && lies_by_lighthouse(*this)) {
        create(kind_by_name("ghoul_dead"), position(), depth);
        return destroy(*this);
    }
    // container_create_discard has stored the pile's stacks already, and generating would
    // overwrite them. The sprite is set above, so a pile still gets its own.
    if (tipo == discard)
        return;
    const ref<array> stacks = mods_offer_loot(*this, tipo, container_generate_contents(*this));
    // If the container is gone once the mods have had their turn, nothing is written, and no
    // section is left behind for it.
    if (!has_gone())
        container_set_items(*this, stacks);
}

void container::lie_as(sprite_id dead)
{
    // Kept in the field as well, because generate_loot sets the sprite again and would otherwise
    // go back to the type's. With a null sprite it does just that.
    chest_sprite = dead;
    if (dead)
        set_sprite(dead);
}

std::string container::name() const
{
    return language_get_string_iterative(name_chest.empty() ? chest_get_name(tipo) : name_chest);
}

container& container_create(point at, key type)
{
    container& made = create_as<container>(family::chest_general, at);
    // The type isn't checked here. It has to be a known one, as the getters in chest_types.h stop
    // the game for any other.
    made.tipo = type;
    return made;
}

container& container_create_discard(point at, ref<array> stacks)
{
    container& pile = container_create(at, discard);
    pile.depth = -at.y;
    container_set_items(pile, std::move(stacks));
    return pile;
}

container* container_drop_at_feet(const loot& stack)
{
    const instance* const player = find_instance(player_get_local());
    if (!player)
        return nullptr;
    // The stack is changed only after a player was found, so without one it stays as it was. It is
    // alone in the new pile, so the first cell is free.
    stack.move_to(0, 0, 0);
    stack.set_placement(placement::other_side);
    stack.set(loot_key::seen, true);
    return &container_create_discard(player->position(), ref<array>(new array{stack.data()}));
}

// These three go without the database's cursor, so that they may be called while another database is open.
ref<array> container_get_items(instance_id which)
{
    // The empty list made here isn't stored: what is added to it is lost unless
    // container_set_items writes it.
    const ref<array> stacks(db_read_ext(contents_database, section_of(which), "items").as_array());
    return stacks ? stacks : make_ref<array>();
}

void container_set_items(const instance& which, ref<array> stacks)
{
    const ref<record> section(new record{{"chest_x", which.x()}, {"chest_y", which.y()}, {"items", std::move(stacks)}});
    db_get_data(contents_database)->set(section_of(which), section);
}

void container_forget_items(instance_id which) { db_get_data(contents_database)->erase(key(section_of(which))); }

double armor_get_chance_to_drop(item_id armor)
{
    const armor_rule* const rule = rule_for(armor);
    return rule ? difficulty_get(rule->chance) : 100;
}

durability_range armor_get_durability_on_drop(item_id armor)
{
    const armor_rule* const rule = rule_for(armor);
    if (!rule)
        return {100, 100};
    return {difficulty_get(rule->least_durability), difficulty_get(rule->most_durability)};
}

double backpack_get_chance_to_drop(item_id backpack)
{
    // The cast drops any fraction, and a tier other than 1, 2 or 3 gives 100.
    switch (static_cast<int>(item_backpack_get_tier(backpack))) {
    case 1: return difficulty_get(difficulty::loot_backpack_tier1);
    case 2: return difficulty_get(difficulty::loot_backpack_tier2);
    case 3: return difficulty_get(difficulty::loot_backpack_tier3);
    default: return 100;
    }
}
