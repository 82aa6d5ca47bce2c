#include "player/player_upkeep.h"

#include "core/random.h"
#include "game_ui/hud/speech_text.h"
#include "inventory/carry_weight.h"
#include "player/local_player.h"
#include "player/player.h"
#include "world/families.h"
#include "world/location.h"
#include "world/raid_tally.h"

#include <limits>

namespace {

constexpr int vomiting_line = 35, nosebleed_line = 36;

// False while the player can't treat an illness: behind the loading screen, on the train, behind the result screen and in
// scenes. Random numbers that are drawn while the map is built would also change the map of a seed.
bool can_fall_sick(const player& who)
{
    return !is_out_of_world(who.state) && who.state != player_state::dummy && who.state != player_state::cristallo_viola
        && !exists(family::exit_screen);
}

void maybe_bleed(player& who, double chance, bool speaks)
{
    if (!game_random().chance(chance))
        return;
    who.bleed += 1;
    if (speaks)
        draw_npc_text(who, nosebleed_line);
}

void maybe_vomit(player& who, double chance)
{
    if (!game_random().chance(chance))
        return;
    who.energy -= 25;
    who.thirst -= 35;
    draw_npc_text(who, vomiting_line);
}

}

status_levels player_rate_statuses()
{
    const player* who = local_player();
    if (!who)
        return first_status_levels;
    return {get_status_state(player_status::fatigue, who->fatigue), get_status_state(player_status::hunger, who->energy),
        get_status_state(player_status::thirst, who->thirst),
        get_status_state(player_status::radiation, who->radiation_accumulata)};
}

void player_suffer_radiation(int level)
{
    constexpr double bleeding = 1 / 36.0, vomiting = 1 / 108.0, sudden_death = 1 / 360.0;  // percent in a frame
    player* const who = local_player();
    if (!who || level < 2 || !can_fall_sick(*who))
        return;
    maybe_bleed(*who, bleeding * (level == 2 ? 1 : level == 3 ? 1.5 : 2), level < 4);
    if (level > 2)
        maybe_vomit(*who, vomiting * (level == 3 ? 1 : 1.5));
    if (level == 4 && game_random().chance(sudden_death) && is_in_raid()) {
        raid_tally_now().last_damage_source = "instakill_void";
        player_damage_local(std::numeric_limits<double>::infinity());
    }
}

void player_check_weight()
{
    constexpr int period = 30;
    player* const who = local_player();
    if (!who)
        return;
    if (who->state == player_state::start) {
        // Weighs in the first frame of play: when the room began, the player's statuses weren't known yet.
        who->check_max_weight_timer = period - 1;
    } else if (who->state != player_state::move) {
        who->check_max_weight_timer = period - 2;  // soon after a screen was closed
        if (player_local_state_is(player_state::inventory, player_state::pda))
            inventory_check_weight();  // these screens show the weight, and injections and perks change the limit meanwhile
    } else if (++who->check_max_weight_timer >= period) {
        who->check_max_weight_timer = 0;
        inventory_check_weight();
    }
}
