// The states of traders, guards and others who keep their place and greet the player.

#include "dialogue/story_actions.h"
#include "game_ui/hud/speech_text.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/manners.h"
#include "npc/states/state_table.h"
#include "player/local_player.h"
#include "player/player.h"
#include "progression/achievements.h"
#include "quests/quest_state.h"
#include "world/location.h"

namespace {

// Near enough for the two traders to greet; they measure it from their own place to the local
// player.
constexpr double greeting_distance = 80;

bool player_is_within(const npc& self, double radius) { return player_distance_local(self.position()) < radius; }
bool sees_player(const npc& self) { return instance_line_of_sight(self.position(), player_get_local()); }
void watch_the_road(npc& self) { sway(self, -100, 15); }

// Without a local player the NPC goes on facing the way it did.
void face_player(npc& self)
{
    if (const player* const visitor = local_player())
        self.target_for_image_scale = visitor->x();
}

// Health is set again in every frame, so hits don't add up from one frame to the next. The point
// it faces lies 16 to the left of itself and moves along with it.
void dummy_bunker(npc& self)
{
    self.hp = npc_get_hp(self.npc_id);
    self.target_for_image_scale = self.x() - 16;
}

void tovmark_hub(npc& self) { self.target_for_image_scale = self.x() + 1; }

void unknown_sewer(npc& self)
{
    face_player(self);
    // A reference into the story's record, so the assignment below is what makes the next meeting
    // a silent one.
    bool& has_met_player = story_actions_done()[story_sewer_stranger_met];
    if (!has_met_player)
        say(self, npc_line::oh);
    has_met_player = true;
    shoot_at_enemies(self);
}

void forest_trader(npc& self)
{
    face_player(self);
    // Leaving before the flag is touched keeps the first greeting for later when the player is too
    // far off or the trader can't talk.
    if (!self.can_talk || !player_is_within(self, greeting_distance))
        return;
    bool& has_met_player = story_actions_done()[story_forest_trader_met];
    // The line is picked before the flag is set. The other way round, even a stranger would be
    // greeted as an acquaintance.
    say_once(self, has_met_player ? npc_line::oh_hello : npc_line::hey_you);
    has_met_player = true;
}

void junk_trader(npc& self)
{
    // This is a place in the room and not a direction: the trader faces left wherever he stands to
    // the right of x = 1.
    self.target_for_image_scale = 1;
    if (!self.can_talk || !player_is_within(self, greeting_distance))
        return;
    // Comes before the flag is looked at, so it also runs for a player who met the trader long
    // ago.
    onemanstrash_achievement();
    bool& has_met_player = story_actions_done()[story_junk_trader_met];
    say_once(self, has_met_player ? npc_line::hands_off_the_treasure : npc_line::startled);
    has_met_player = true;
}

// The guard makes one remark when the player passes on the way to his first raid, and one when he has come back from a raid. If
// he left by another way at first, both are due at once. The second then waits for the next visit.
void remark_on_newcomer(npc& self, const player& passing)
{
    // Remarks are due only in a narrow strip below the guard. With the guard at y = 200, a player
    // at 210 is in it, while one at 204 or 218 is not.
    const double below = passing.y() - self.y();
    if (!self.can_talk || below <= 4 || below >= 18 || !sees_player(self))
        return;
    auto& done = story_actions_done();
    if (!done[story_gate_guards_passed]) {
        done[story_gate_guards_passed] = true;
        say_once(self, npc_line::fresh_meat);
    } else if (done[story_first_extraction] && !done[story_gate_guards_surprised]) {
        done[story_gate_guards_surprised] = true;
        say_once(self, npc_line::no_way);
    }
}

void guardia_ingresso(npc& self)
{
    static constinit kind_ref first_guard{"guardia_ingresso_1"}, second_guard{"guardia_ingresso_2"};
    sway(self, 240, 300);
    self.face_aim();
    const player* const passing = local_player();
    // The guard has swayed and turned by now, so he looks alive even when there is no local
    // player.
    if (!passing)
        return;
    // Both guards run this state, but only the second has remarks to make.
    if (self.is_a(second_guard))
        remark_on_newcomer(self, *passing);
    // Asks about both guards, so each of them points at the player, whichever of the two the
    // speech goes on with.
    if (speech_continues_with(first_guard) || speech_continues_with(second_guard))
        point_at(self, passing->position());
}

void guardia_iniziale(npc& self)
{
    static constinit kind_ref barrier{"solid_bunker_green_army"};
    watch_the_road(self);
    // A barrier that is merely asleep still counts as standing. The guard changes his speaker id
    // only when it is really gone.
    if (!exists(barrier, who::asleep_too))
        self.npc_speaker_id = key("guardia_iniziale_posso_passare");
    // Two rings: until the quest is complete the guard stops anyone within 48, afterwards he
    // speaks only within 16. A player 30 away is thus stopped before the quest and left alone
    // after it.
    if (player_is_within(self, 48) && sees_player(self)) {
        if (!quest_is_complete("unlock_makeshift_camp")) {
            point_at(self, local_player()->position());
            say_once(self, npc_line::stop_right_there);
        } else if (player_is_within(self, 16)) {
            say_once(self, npc_line::make_no_mess);
        }
    }
    self.face_aim();
}

void guardia_iniziale_posso_passare(npc& self)
{
    watch_the_road(self);
    self.face_aim();
}

void crimson_ingresso_base(npc& self)
{
    watch_the_road(self);
    // The wider ring comes first: at a distance of 80 the guard already points at the player but
    // says nothing, and from less than 64 he also asks for the toll.
    if (player_is_within(self, 96))
        point_at(self, local_player()->position());
    if (player_is_within(self, 64) && !is_in_hub())  // the Corporation's corner of the bunker has no gate, and no toll
        say_once(self, npc_line::pay_to_pass);
    self.face_aim();
    shoot_at_enemies(self);
}

void crimson_leader(npc& self)
{
    bool& has_met_player = story_actions_done()[story_crimson_leader_met];
    // The flag is tested first, so once the two have met, the state does nothing more and doesn't
    // even measure the distance.
    if (has_met_player || !player_is_within(self, 128))
        return;
    has_met_player = true;
    say_once(self, npc_line::hey_hunter);
}

// clang-format off
constexpr npc_state_row post_rows[] = {
    {npc_state::dummy_bunker,                   dummy_bunker},
    {npc_state::human_no_move,                  face_player},
    {npc_state::tovmark_hub,                    tovmark_hub},
    {npc_state::unknown_sewer,                  unknown_sewer},
    {npc_state::forest_trader,                  forest_trader},
    {npc_state::junk_trader,                    junk_trader},
    {npc_state::guardia_ingresso,               guardia_ingresso},
    {npc_state::guardia_iniziale,               guardia_iniziale},
    {npc_state::guardia_iniziale_posso_passare, guardia_iniziale_posso_passare},
    {npc_state::crimson_ingresso_base,          crimson_ingresso_base},
    {npc_state::crimson_leader,                 crimson_leader},
    {npc_state::quest_swamp_leader_talk,        [](npc&) {}},
};
// clang-format on

}

// The rows are a constant of the whole program, so the span stays valid after the return. A state
// with nothing to do still needs its row, as the swamp leader's empty one shows, because
// npc_run_state() treats a missing step as an error.
npc_state_rows post_states() { return post_rows; }
