/*
 * Gives the player one step of behaviour in each call, chosen by his current state. The handlers
 * place him at the start of a raid, move him while he uses an item, or hold him still during a
 * scene or behind a screen. A handler may change the state itself, and the new state's handler
 * then runs in the next call. What comes after the switch therefore looks at the state again.
 */
#include "player/state_handlers.h"

#include "dialogue/end_game.h"
#include "items/item_getters.h"
#include "player/input/input_actions.h"
#include "player/interact/interaction_list.h"
#include "player/item_arms.h"
#include "player/local_player.h"
#include "player/movement.h"
#include "player/player.h"
#include "player/player_steps.h"
#include "player/quest_triggers.h"
#include "quests/quest_state.h"
#include "world/debug_mode.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/raid_map.h"

namespace {

constinit kind_ref way_out_kind{"indoor"};

bool starts_on_train(const map_generator& map)
{
    // On the power plant a completed quest decides; on other maps the generated plan does.
    return map_is(area_id::power_plant) ? quest_is_complete("watcher_headquarters") : map.plan.area_player_train_spawn;
}

// For a player who starts in an interior below the map: makes the map show the place where he will come out.
void show_way_up(point place)
{
    // If no way out is found, or the one found isn't an entrance, the cast gives null and the map
    // position stays as it was.
    if (const auto* const way = dynamic_cast<const entrance*>(nearest(way_out_kind, place, nullptr, who::asleep_too)))
        player_map_position() = way->arrival();
}

void player_state_start(player& self)
{
    static constinit kind_ref train_kind{"train"}, spawn_point_kind{"spawner_player_100"};
    self.visible = false;
    const map_generator* const map = raid_map();
    if (!map || exists(family::exit_screen))  // a player who has left stays where the raid ended
        return;
    const instance* const place = first(starts_on_train(*map) ? train_kind : spawn_point_kind, who::asleep_too);
    if (!place)
        return;
    // This is repeated in every frame of the start state, so the player stays on his spawn place
    // until other code changes the state.
    self.set_position(place->position());
    if (is_indoors(place->position()))
        show_way_up(place->position());
}

void player_state_consumable_animation(player& self)
{
    // Medicine decides by its own data how fast the player walks and whether he can walk at all.
    // With other items he moves at full speed.
    if (player_is_medicating(self)) {
        const item_id medicine = self.arms_holder->item_id;
        player_movement(self, item_med_get_speed_multiplier(medicine), item_med_get_can_move(medicine), false);
    } else if (self.arms_holder) {
        player_movement(self, 1, true, false);
    }
    player_all_quest_triggers(self);
}

void player_state_dummy(player& self)
{
    player_stand_still(self);
    // While the code word is being spelled, no interaction is chosen, so the typed letters can't
    // start one as well.
    const bool is_spelling = end_game_listen_for_code_word();
    player_reset_interactable();
    player_collect_interactable_end_game(self);
    if (!is_spelling)
        player_choose_interaction(self);
}

void player_state_free_camera(player& self)
{
    // The camera state belongs to debug mode. Once that is off, the next step makes the player
    // visible and returns him to normal play.
    if (general_debug())
        return self.move_by(held_direction() * (kb_hold(input_action::run) ? 3 : 1));
    self.visible = true;
    self.state = player_state::move;
}

}

void player_execute_state(player& self)
{
    switch (self.state) {
    case player_state::move: player_state_move(self); break;
    case player_state::start: player_state_start(self); break;
    case player_state::consumable_animation: player_state_consumable_animation(self); break;
    case player_state::cristallo_viola: player_state_cristallo_viola(self); break;
    case player_state::dummy: player_state_dummy(self); break;
    case player_state::dead: self.set_sprite(self.sprite_dead); break;
    case player_state::free_camera: player_state_free_camera(self); break;
    default: player_stand_still(self);  // behind a screen, or looking at the weapon
    }
    // Reads the state after its handler has run, so an action that leaves the move state also ends
    // aiming in the same frame.
    if (self.state != player_state::move)
        player_stop_aiming(self);
}
