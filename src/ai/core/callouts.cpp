// Decides whether an NPC may speak now. If people shouted at everything they do, the text would hide the fight.

#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "core/random.h"
#include "engine/audio/audio.h"
#include "foundation/language.h"
#include "game_ui/hud/speech_text.h"
#include "npc/alert_barks.h"
#include "npc/states/manners.h"
#include "npc/states/monster_moves.h"
#include "quests/factions.h"

using namespace ai;

namespace {

bool is_free_to_speak(const npc& self, std::string_view kind)
{
    // An NPC without an execution record may also call out a contact from two of the older states.
    // One that has a record speaks only in `human_general`.
    const bool is_older_alarm =
        !self.ai_execution && kind == "contact" && (self.state == npc_state::human_alert || self.state == npc_state::human_shoot);
    return self.is_active() && self.can_talk && (self.state == npc_state::human_general || is_older_alarm);
}

bool ai_compat_legacy_callout(npc& self, std::string_view kind)
{
    constexpr double cooldown_seconds = 3;
    constexpr std::pair<std::string_view, npc_line> lines[] = {{"contact", npc_line::here}, {"reload_spotted", npc_line::here},
        {"push", npc_line::chasing}, {"reload", npc_line::reloading}, {"danger", npc_line::get_out},
        {"flash", npc_line::blinded}};
    for (const auto& [known, line] : lines)
        if (kind == known) {
            self.ai_callout_at = ai_world_frame_after(cooldown_seconds);
            draw_npc_text(self, static_cast<int>(line));
            return true;
        }
    // A kind without an entry stays silent and starts no cooldown.
    return false;
}

// Plays the voice that goes with a line of the kind "contact". No other kind has one.
void shout(const npc& self)
{
    constexpr double priority = 10;
    constexpr int variants = 3;
    static const std::pair<faction_id, const char*> shouts[] = {{factions::green_army, "snd_bark_green_army_"},
        {factions::crimson, "snd_bark_crimson_corporation_"}, {factions::loners, "snd_bark_loners_"},
        {factions::bandits, "snd_bark_bandits_"}};
    // A faction that is not in the table makes no sound; its text still appears.
    for (const auto& [faction, stem] : shouts)
        if (self.faction == faction)
            play_sound(any_sound(stem, variants), priority, false, 1, cosmetic_random().real(0.92, 1.08), &self.emitter_talk);
}

// False when the NPC has said the same lately, or a neighbour is saying it.
bool take_turn_to_say(npc& self, std::string_view kind)
{
    auto& said = self.ai_bark_kind_frames;
    const key kind_key(kind);
    const auto last = std::ranges::find(said, kind_key, &std::pair<key, int>::first);
    if (last != said.end()
        && ai_world_age(last->second) < ai_barks_speaking_rule(self.faction, &speaking_rules::same_kind_repeat_seconds))
        return false;
    if (bark_shown_near(kind, self.position(), ai_barks_speaking_rule(self.faction, &speaking_rules::squad_echo_radius_px)))
        return false;
    // Each kind has at most one entry, so the old one goes first. It has to go before the new one
    // is added, because adding could invalidate `last`. A refused call returns earlier and so
    // doesn't prolong the silence.
    if (last != said.end())
        said.erase(last);
    said.emplace_back(kind_key, ai_world_frame());
    return true;
}

}

void ai_compat_show_bark(npc& self, std::string_view kind, const std::string& language_key)
{
    // This line sets how fast the bubble writes and how long it stays. Its text is replaced below.
    speech_text* const bubble = draw_npc_text(self, static_cast<int>(npc_line::reloading));
    if (!bubble)
        return;
    bubble->say(language_get_string(language_key));
    // The kind marks the bubble as a bark. `ai_compat_callout` lets an urgent line replace only a
    // bubble that has one.
    bubble->bark_kind = kind;
    bubble->bark_heard_through_walls = ai_barks_is_heard_through_walls(self.faction, kind);
    bubble->bark_hearing_radius_px = ai_barks_speaking_rule(self.faction, &speaking_rules::hearing_radius_px);
    bubble->bark_unseen_alpha = ai_barks_speaking_rule(self.faction, &speaking_rules::unseen_alpha);
}

// The tests run from the NPC's state through the cooldown and the open bubble to the choice of a
// line. Nothing is recorded until they have passed.
bool ai_compat_callout(npc& self, std::string_view kind)
{
    if (!is_free_to_speak(self, kind))
        return false;
    const bool urgent = self.ai_execution && ai_barks_is_urgent(self.faction, kind);
    // An urgent kind gets past both the `npc_bark_get` switch and the cooldown.
    if (!urgent && (!npc_bark_get() || ai_world_frame() < self.ai_callout_at))
        return false;
    // Any open bubble silences an ordinary line. An urgent one gives way only to text that is not
    // a bark.
    if (const speech_text* const bubble = speech_text_of(self); bubble && (!urgent || bubble->bark_kind.empty()))
        return false;
    // NPCs without an execution record must leave here, because the cooldown below reads its
    // config.
    if (!self.ai_execution)
        return ai_compat_legacy_callout(self, kind);

    const bark_list& lines = ai_barks_lines(self.faction, kind);
    // The empty list is tested first, so that a kind without lines is not recorded as said. Urgent
    // lines skip the turn and are not recorded either.
    if (lines.empty() || (!urgent && !take_turn_to_say(self, kind)))
        return false;
    self.ai_bark_last_line = ai_barks_pick_line(lines, self.ai_bark_last_line);
    // With a cooldown of 4 s and a faction scale of 1.5, ordinary lines wait 6 s. An urgent line
    // starts this wait too.
    self.ai_callout_at = ai_world_frame_after(
        self.ai_execution->config().communication.callout_cooldown_seconds * ai_barks_cooldown_scale(self.faction));
    ai_compat_show_bark(self, kind, self.ai_bark_last_line);
    if (kind == "contact")
        shout(self);
    return true;
}
