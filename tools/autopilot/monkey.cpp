/*
 * Plays at random in rounds of 600 frames. Each round begins with a jump beside something, feeds
 * random input frame by frame and counts where the time went; then all keys are released, the
 * player is brought back on foot and now and then changes maps. The release must come first, or
 * held keys would mix with those that lead out of a screen. Every choice is drawn from the one
 * dice_, so adding or moving a draw changes all that follows for the same seed.
 */
#include "monkey.h"

#include "engine/input/input_feed.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "game/raid/raid_result.h"
#include "game/saves/save_slots.h"
#include "player/interact/interact.h"
#include "player/player.h"
#include "ui/layers.h"
#include "world/families.h"
#include "worldgen/raid_map.h"

namespace {

// The loops give up when tries > most_tries, which allows 201 attempts. The 600 frames are also
// the longest wait for the result screen in move_on.
constexpr int frames_between_checks = 600, most_tries = 200;

// clang-format off
constexpr int game_keys[] = {
    'W', 'A', 'S', 'D', 'W', 'A', 'S', 'D', 'F', 'F', 'F', 'R', 'T', 'L', 'J', 'M', 'G', 'B', 'N', 'Y', 'K', 'H', 'V',
    '1', '2', '3', '4', '5', '6', '7', '8', '9', keys::tab, keys::left_shift, keys::left_control, keys::space, keys::backspace,
};
// clang-format on

bool is_on_foot() { return player_local_state_is(player_state::move) && !uiDefaultOnion().HasInputReceiver(); }
bool result_shows() { return exists(family::exit_screen, who::asleep_too); }

}

monkey::monkey(std::uint32_t seed) : dice_(seed) {}

void monkey::play(int frames)
{
    // The end is counted in the game's frames, so the ones spent between rounds use up the time
    // too. It is only looked at between rounds: play(1000) runs a second full round unless getting
    // back on foot took the other 400 frames.
    const std::uint64_t end = frame_number() + std::uint64_t(frames);
    while (frame_number() < end) {
        jump();
        for (int frame = 0; frame < frames_between_checks; ++frame) {
            twitch();
            step();
            ++frames_played;
            ++frames_in[std::string(current_room_name())];
            // Each frame is counted under its room and, if there is a player with a state, once
            // more under that state. The sum of frames_in is therefore larger than frames_played.
            if (const auto state = player_get_local_state())
                ++frames_in[std::string(player_state_name(*state))];
        }
        if (game_has_ended())
            trace_error("The game has ended");
        let_go();
        get_back_on_foot();
        move_on();
    }
}

// Escape is only tapped twice: in the pause's menu a stray click would end the game or change its keys.
void monkey::twitch()
{
    // Keys listed more than once in game_keys come up more often: F has 3 of the 37 entries. The
    // second draw decides between down and up, so a key can stay held over many frames.
    if (dice_.chance(25))
        feed_key(*dice_.pick(game_keys), dice_.chance(35));
    if (dice_.chance(15))
        feed_button(dice_.chance(75) ? buttons::left : buttons::right, dice_.chance(45));
    if (dice_.chance(15))
        feed_pointer({dice_.real(window_size().x), dice_.real(window_size().y)});
    if (dice_.chance(2))
        feed_wheel(dice_.chance(50) ? 1 : -1);
    // Half a percent a frame, about three times a round. Everything is released first, so that no
    // held button acts on the pause's menu.
    if (dice_.chance(0.5)) {
        let_go();
        hold(keys::escape, 2);
        leave_pause();
    }
}

void monkey::leave_pause()
{
    // Asks before each press, as one escape too many would open the pause again.
    for (int tries = 0; game_is_paused(); ++tries) {
        if (tries > most_tries)
            trace_error("No key leads out of the pause");
        hold(keys::escape, 2);
    }
}

// Releases every key and button that twitch may have pressed, pressed or not. The step at the end
// lets the game take in the releases before other input follows.
void monkey::let_go()
{
    for (const int key : game_keys)
        feed_key(key, false);
    feed_button(buttons::left, false);
    feed_button(buttons::right, false);
    step();
}

void monkey::jump()
{
    const kind_id sought[] = {family::npc_parent, family::chest_general, kind_by_name("indoor"), kind_by_name("chest_player")};
    std::vector<point> places;
    for (const instance& thing : each(*dice_.pick(sought), who::asleep_too))
        places.push_back(thing.position());
    // The pick is null when the room holds none of the chosen kind, and then nobody is moved. Nor
    // is anyone moved out of a menu or another state.
    if (const point* const place = dice_.pick(places); place && is_on_foot())
        player_arrive_at(*local_player(), *place);
}

void monkey::get_back_on_foot()
{
    for (int tries = 0; !is_on_foot() || result_shows(); ++tries) {
        if (tries > most_tries)
            trace_error("No key leads out of the state ",
                player_state_name(player_get_local_state().value_or(player_state::start)), " with the screen ",
                uiDefaultOnion().GetTopLayer() ? uiDefaultOnion().GetTopLayer()->name : key("none"));
        // The result screen is dealt with first, as it can show in any state. Otherwise escape
        // closes whatever layer takes the input, and space is for states without one.
        if (result_shows())
            come_home();
        else
            hold(uiDefaultOnion().HasInputReceiver() ? keys::escape : keys::space, 2);
        step(15);
    }
}

void monkey::move_on()
{
    if (is_in_hub() && dice_.chance(20)) {
        leave_for(*dice_.pick(raid_maps), std::uint32_t(dice_.next()));
    } else if (is_in_raid() && dice_.chance(5)) {
        // Chance would hardly find the way out, so the player is set on an extraction point. If no
        // result shows in time, the raid simply goes on with the next round.
        player_arrive_at(*local_player(), first(kind_by_name("extraction_point"), who::asleep_too)->position());
        if (until(result_shows, frames_between_checks))
            come_home();
    }
}
