/*
 * Stages one fight, NPCs against a scripted player or two NPC squads against each other, and
 * returns what the referee recorded. stage_fight picks the kind from the number and hands over to
 * a bout, whose constructor builds the map, enters it, clears it of people and finds an arena. The
 * bout then places its fighters, registers them with the referee and steps the game until a side
 * is down or time runs out. Its choices come from one stream seeded with the number, so an added
 * or moved draw changes those after it.
 */
#include "fights.h"

#include "core/find.h"
#include "engine/space/collision.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "engine/world/sleep.h"
#include "foundation/helpers.h"
#include "items/armed_weapon.h"
#include "items/item_getters.h"
#include "items/mod_container.h"
#include "items/weapons.h"
#include "npc/actors/npc_setup.h"
#include "player/camera.h"
#include "player/local_player.h"
#include "player/player.h"
#include "sparring_player.h"
#include "world/families.h"
#include "world/room_services.h"
#include "worldgen/raid_map.h"

namespace {

constexpr area_id battlefields[] = {area_id::forest, area_id::makeshift_camp, area_id::industrial_area, area_id::swamp,
    area_id::mall, area_id::city, area_id::power_plant};
// The second bandit doubles the chance of bandits against the player. between_squads draws from
// the first five, which have to differ from each other.
constexpr std::string_view families[] = {"bandit", "green_army", "crimson", "hunter", "watcher", "bandit"};
constexpr std::string_view tiers[] = {"rookie", "intermediate", "skilled", "expert", "veteran", "master"};
constexpr std::string_view specialists[] = {"bandit_boss", "arman", "killa", "phantom", "horizon_contractor",
    "horizon_contractor_sniper", "horizon_contractor_machine_gun", "loner_regular"};
constexpr std::string_view common_guns[] = {"ak_74", "akm", "mp5", "sks"};
constexpr std::string_view style_names[] = {"stands its ground", "ducks", "slips away"};

struct arena {
    point centre, far_side;
};

// Scales the draw to an index, so the draw has to stay below 1: 0.7 with 5 choices gives 3.5,
// hence index 3. A repeated entry serves as a weight.
template <typename T, std::size_t Count> const T& any_of(ai::random_stream& rng, const T (&choices)[Count])
{
    return choices[static_cast<std::size_t>(ai_profile_random(rng) * Count)];
}

bool is_free_ground(point place)
{
    constexpr double elbow_room_px = 10;
    return room_path_grid()->is_free_at(place) && !in_circle(place, elbow_room_px, {family::solid, family::solid_can_see});
}

// The fixed 16 px allow a small detour on very short ways: places 8 px apart may have a way of up
// to 28 px, places 100 px apart one of up to 166 px.
bool is_a_short_walk(point from, point to)
{
    path way;
    return is_free_ground(to) && room_path_grid()->search(from, to, way) && way.length() < 1.5 * distance(from, to) + 16;
}

// Casts a ray of 100 px for each 15 degrees. Fewer than 6 blocked means too open a place, more
// than 18 one that is too closed in.
bool has_some_cover(point place)
{
    constexpr int rays = 24, fewest_blocked = 6, most_blocked = 18;
    int met = 0;
    for (int ray = 0; ray < rays; ++ray)
        met += blocked(place, place + step_towards(ray * 360.0 / rays, 100), family::solid);
    return met >= fewest_blocked && met <= most_blocked;
}

// Two places in sight of each other, and far from where the player has arrived.
arena find_arena(ai::random_stream& rng)
{
    constexpr double rim_px = 500, seclusion_px = 800;
    for (int tries = 0; tries < 100000; ++tries) {
        const point centre{
            ai_random_range(rng, rim_px, room_width() - rim_px), ai_random_range(rng, rim_px, raid_map_height() - rim_px)};
        const point reach = step_towards(ai_random_range(rng, 0, 360), ai_random_range(rng, 130, 200));
        const point far_side = centre + point{reach.x, reach.y * 0.6};  // the view is wider than high
        if (player_distance_local(centre) > seclusion_px && is_free_ground(centre) && has_some_cover(centre)
            && !blocked(centre, far_side, family::solid) && is_a_short_walk(centre, far_side))
            return {centre, far_side};
    }
    trace_error("The map has no place for a fight.");
}

// After 50 misses the post itself is used, even if somebody stands there, so a crowded post still
// gets its fighter.
point place_near(ai::random_stream& rng, point post)
{
    for (int tries = 0; tries < 50; ++tries) {
        const point place = post + step_towards(ai_random_range(rng, 0, 360), ai_random_range(rng, 8, 48));
        if (is_a_short_walk(post, place) && !in_circle(place, 12, family::npc_parent))
            return place;
    }
    return post;
}

npc& enlist(ai::random_stream& rng, npc_key id, point post, point enemy)
{
    npc& fighter = npc_create_by_id(id, place_near(rng, post));
    fighter.ai_seed = std::floor(ai_random_range(rng, 1, 1e9));
    fighter.weapon_pointing_direction = direction(fighter.position(), enemy);
    return fighter;
}

// The default mods go into the container first, because the magazine size and the recoil are
// worked out from the gun together with them.
void hand_gun(npc& fighter, item_id gun)
{
    fighter.arma_now = gun;
    loot_mod_cont_copy_from_default(*fighter.mod_container, gun);
    fighter.ammo_magazine = static_cast<int>(item_weapon_get_magazine(gun));
    fighter.ammo_now = item_weapon_get_modded_magazine_size(gun, fighter.mod_container);
    fighter.recoil_arma = item_weapon_get_modded_stats(gun, fighter.mod_container).recoil;
}

// Whoever isn't in the story yet is destroyed, sleepers included, so fighters have to be added
// before the next call. In the bout's constructor the list is still empty and everybody goes.
void send_strangers_away(const fight_story& story)
{
    for (npc& person : each_npc(who::asleep_too))
        if (!contains(story.fighters, handle<npc>(person), &fighter_story::who)) {
            person.delete_npc = true;
            destroy(person);
        }
}

class bout {
public:
    // The members are set up before this body runs, so referee_ can already be used. The map has
    // to be entered before find_arena, which asks the room's path grid. The .0 keeps the seed's
    // product out of int, where it would overflow from number 20506.
    bout(map_survey& game, int number, int most_seconds)
        : game_(game), number_(number), most_frames_(most_seconds * frames_a_second), rng_(ai_profile_rng(number * 104729.0 + 7))
    {
        const area_id area = battlefields[number % std::size(battlefields)];
        game.build(area, static_cast<std::uint32_t>(number));
        game.go_in();
        send_strangers_away(referee_.story);
        place_ = find_arena(rng_);
        title_ = concat("fight ", number, ", map ", static_cast<int>(area), ": ");
    }

    fight_result against_the_player()
    {
        constexpr int longest_ride = 5000;
        const auto style = static_cast<sparring_style>(any_of(rng_, {0, 1, 1, 2}));
        if (!game_.until([] { return player_local_state_is(player_state::move); }, longest_ride))
            trace_error("The player never got off the train.");
        local_player()->set_position(place_.centre);
        camera_jump_to_player();
        game_.step(2 * frames_a_second);  // the camera follows, and the surroundings wake
        // Swept again, since people may have turned up during those two seconds. Their steps
        // bypass next_frame and so don't count towards the time of the fight.
        send_strangers_away(referee_.story);
        sparring_player sparrer(style, static_cast<std::uint32_t>(number_));

        const bool specialist = ai_random_chance(rng_, 0.2);
        const std::string id =
            specialist ? std::string(any_of(rng_, specialists)) : concat(any_of(rng_, families), "_", any_of(rng_, tiers));
        const int squad = specialist && !id.starts_with("horizon") ? 1 : any_of(rng_, {1, 2, 3, 3, 4});
        for (int i = 0; i < squad; ++i)
            referee_.add(enlist(rng_, npc_key(id), place_.far_side, place_.centre), 1);
        faction_set_rep_temp(npc_get_faction(npc_key(id)), factions::player, 0);

        // An arena may lie at an exit, and take the player out of the raid.
        while (goes_on() && referee_.standing(1) > 0 && !player_local_state_is(player_state::start)) {
            sparrer.play();
            next_frame();
        }
        // The player isn't among the referee's fighters and side 0 is empty here, so no winner is
        // named.
        return {fight_kind::against_the_player,
            concat(title_, squad, " ", id, " against a player who ", style_names[static_cast<int>(style)]), referee_.story,
            std::nullopt};
    }

    // Far from the player, on a patch that is kept awake.
    fight_result between_squads(fight_kind kind)
    {
        constexpr double patch_px = 700;
        set_controller_timer(timer_culling, timer_never);
        wake_inside(square_around(place_.centre, patch_px));

        // An offset of 1 to 4 modulo 5 can't lead back to the first family: first 3 with offset 4
        // gives 7 % 5, so second is 2.
        const std::size_t first = static_cast<std::size_t>(ai_profile_random(rng_) * 5),
                          second = (first + any_of(rng_, {1u, 2u, 3u, 4u})) % 5;
        const npc_key ids[] = {npc_key(concat(families[first], "_veteran")), npc_key(concat(families[second], "_rookie"))};
        const bool veterans_in_the_centre = ai_random_chance(rng_, 0.5);
        const int squad = any_of(rng_, {1, 2, 3, 4});
        const item_id gun = any_of(rng_, common_guns);
        const item_id armor = npc_get_armor(ids[1]);
        for (int i = 0; i < 2 * squad; ++i) {
            // The sides take turns in being created: number 6 begins with side 0, number 9 with
            // side 1. The side is also the index into ids.
            const int side = (i + number_) % 2;
            const bool in_the_centre = veterans_in_the_centre == (side == 0);
            npc& fighter = enlist(rng_, ids[side], in_the_centre ? place_.centre : place_.far_side,
                in_the_centre ? place_.far_side : place_.centre);
            // This has to come before referee_.add, which writes the gun in hand into the
            // fighter's name.
            hand_gun(fighter, gun);
            if (kind == fight_kind::skill_alone) {
                fighter.armor_id = armor;
                fighter.hp = npc_get_hp(ids[0]);
            }
            referee_.add(fighter, side);
        }
        faction_set_rep_temp(npc_get_faction(ids[0]), npc_get_faction(ids[1]), 0);

        while (goes_on() && referee_.standing(0) > 0 && referee_.standing(1) > 0)
            next_frame();
        // When time runs out the larger side wins: 2 against 1 gives side 0. Equal numbers, or
        // nobody left on either side, give no winner.
        const int lead = referee_.standing(0) - referee_.standing(1);
        return {kind, concat(title_, squad, " ", ids[0], " against ", ids[1]), referee_.story,
            lead == 0 ? std::nullopt : std::optional(lead > 0 ? 0 : 1)};
    }

private:
    bool goes_on() const { return referee_.story.frames < most_frames_; }

    // The step comes first, so that the referee sees the finished frame. The remainder 1 puts the
    // first sweep on the first frame, and then one on each second.
    void next_frame()
    {
        game_.step();
        referee_.watch();
        if (referee_.story.frames % frames_a_second == 1)
            send_strangers_away(referee_.story);
    }

    map_survey& game_;
    int number_, most_frames_;
    ai::random_stream rng_;
    arena place_;
    std::string title_;
    referee referee_;
};

}

// Of six numbers in a row four go to the player and one to each kind of squad fight. The result
// holds a copy of the story, so it outlives the bout and its referee.
fight_result stage_fight(map_survey& game, int number, int most_seconds)
{
    set_drawing(false);
    bout fight(game, number, most_seconds);
    switch (number % 6) {
    case 0: return fight.between_squads(fight_kind::veterans_against_rookies);
    case 3: return fight.between_squads(fight_kind::skill_alone);
    default: return fight.against_the_player();
    }
}
