/*
 * Follows the fighters through a fight and writes the story of it. The referee keeps its own copy
 * of the human behaviour tree, in which the actions report their start and end, and add puts each
 * fighter on that copy. During a game step the reports reach action_ended, and after the step
 * watch compares positions, shots and bullets with what it noted before. story.fighters and notes_
 * share their indices, so they have to grow together.
 */
#include "referee.h"

#include "ai/behaviours/human_tree.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/core/preparation.h"
#include "combat/bullets/bullet.h"
#include "combat/weapons/grenade.h"
#include "core/find.h"
#include "engine/space/collision.h"
#include "foundation/helpers.h"
#include "player/local_player.h"
#include "player/player.h"
#include "world/families.h"

namespace {

constexpr int second = frames_a_second;
constexpr int longest_without_effect = 30 * second, longest_into_a_wall = 5 * second, most_shots_into_a_wall = 8;
constexpr int most_endings_a_second = 50;
constexpr double real_move_px = 8;

// Out of everybody's sight, the wounded have nothing better to do.
bool is_hiding(const ai::execution_record& e) { return e.withdrawal.active && !e.knowledge.visible; }

}

// Each hook keeps the node's former function and calls it after its own work. So the mark is taken
// before the action can do anything, and an ending is judged before the former exit can change the
// record. The hooks hold this, which is why a referee can't be copied.
referee::referee() : tree_(ai_human_basic_tree())
{
    for (ai::bt_node& node : tree_.nodes) {
        const auto action = static_cast<ai::action>(node.tag);
        if (node.kind != ai::bt_kind::action)
            continue;
        node.enter = [this, enter = node.enter](ai::bt_context& context, ai::bt_slot& slot) {
            const std::size_t index = index_of(execution_of(context).npc);
            notes_[index].action_began = mark_of(index);
            if (enter)
                enter(context, slot);
        };
        node.exit = [this, action, exit = node.exit](ai::bt_context& context, ai::bt_slot& slot, ai::bt_reason reason) {
            action_ended(execution_of(context), action, reason);
            if (exit)
                exit(context, slot, reason);
        };
    }
}

// The fighters point into tree_, which dies with the referee, so those still alive have to be
// pointed elsewhere first.
referee::~referee()
{
    for (const fighter_story& fighter : story.fighters)
        if (const npc* const self = fighter.who.living(); self && self->ai_execution)
            self->ai_execution->tree_context.tree = &ai_human_basic_tree();
}

// The fighter is entered in both lists before it gets the tree, because the hooks look up its
// index as soon as an action starts. The name is fixed here, with its number first, such as 2 for
// the second one added.
void referee::add(npc& fighter, int side)
{
    story.fighters.push_back(
        {fighter, concat(story.fighters.size() + 1, " ", fighter.npc_id, " ", fighter.arma_now), side, {}, {}});
    notes_.emplace_back();
    ai_human_prepare(fighter);
    if (!fighter.ai_execution)
        trace_error("No tree drives ", fighter.npc_id, ": ", fighter.ai_status);
    fighter.ai_execution->tree_context.tree = &tree_;
}

// Answers as of the last watch, which is where fell is set.
int referee::standing(int side) const
{
    return static_cast<int>(std::ranges::count_if(
        story.fighters, [&](const fighter_story& fighter) { return fighter.side == side && !fighter.fell; }));
}

// Gives the number of fighters for somebody unknown. watch_bullets relies on this to pass over the
// bullets of others.
std::size_t referee::index_of(instance_id fighter) const
{
    const auto found =
        std::ranges::find_if(story.fighters, [&](const fighter_story& known) { return known.who.id() == fighter; });
    return static_cast<std::size_t>(found - story.fighters.begin());
}

referee::mark referee::mark_of(std::size_t index) const
{
    const npc* const self = story.fighters[index].who.living();
    return {story.frames, self ? self->position() : point{}, notes_[index].shots, self ? self->grenade_amount_thrown : 0};
}

// A tactic that was chosen isn't counted yet, but kept for the action that carries it out. A
// prepare_advance that went well leaves it in place, so the next ending is counted under the
// tactic's name, and the exchange sees to it that this happens once. An ending without a tactic
// counts under the action's own name.
void referee::action_ended(ai::execution_record& e, ai::action action, ai::bt_reason reason)
{
    const std::size_t index = index_of(e.npc);
    notes& own = notes_[index];
    const bool went_well = reason == ai::reasons::success || reason == "grenade_committed" || reason == "reload_complete";
    if (action == ai::action::choose_tactic) {
        own.tactic = went_well ? std::optional(e.combat.tactic) : std::nullopt;
        return;
    }
    if (action == ai::action::prepare_advance && went_well)
        return;

    const mark& began = own.action_began;
    const bool moved = distance(e.npc.position(), began.place) >= real_move_px;
    // A shot of the current step isn't in own.shots yet, because watch runs after the step, so the
    // record is asked too.
    const bool fired = own.shots > began.shots || e.commands.last_fire_step == e.step;
    std::string ending(reason);
    // A thrown grenade decides the ending even when the action was broken off. Otherwise a failure
    // keeps its reason, and a success is named by the first that fits: an action that went 12 px
    // and fired is "fired".
    if (e.npc.grenade_amount_thrown > began.grenades)
        ending = "threw";
    else if (went_well)
        ending = fired ? "fired" : moved ? "moved" : story.frames - began.frame >= second / 2 ? "stood" : "came_to_nothing";

    const std::optional<ai::tactic> tactic = std::exchange(own.tactic, std::nullopt);
    const std::string name(tactic ? ai_tactic_name(*tactic) : name_of(action));
    ++(tactic ? story.tactics : story.actions)[name][ending];
    ++own.endings;
    write_down(e, concat(name, ": ", ending, " (", e.combat.decision_reason, ")"), began.frame);
}

void referee::write_down(const ai::execution_record& e, const std::string& what, int since_frame)
{
    const auto rounded = [](point place) { return concat(std::round(place.x), ",", std::round(place.y)); };
    std::string line =
        concat(since_frame, "-", story.frames, " #", index_of(e.npc) + 1, " ", what, " at ", rounded(e.npc.position()));
    if (e.knowledge.valid)
        line += concat(e.knowledge.visible ? ", sees " : ", knows ", rounded(e.knowledge.place));
    story.diary.push_back(line);
}

// The comparison leaves out the frame, so a fault that lasts is noted once for each fighter, with
// the frame where it first showed.
void referee::blame(std::size_t index, const std::string& fault)
{
    const std::string& name = story.fighters[index].name;
    const auto is_told = [&](const std::string& told) { return told.starts_with(name + " " + fault); };
    if (std::ranges::none_of(story.faults, is_told))
        story.faults.push_back(concat(name, " ", fault, " in frame ", story.frames));
}

void referee::watch_fighter(std::size_t index, npc& self)
{
    ai::execution_record& e = *self.ai_execution;
    fighter_story& fighter = story.fighters[index];
    notes& own = notes_[index];

    const point here = self.position();
    // Who is in a solid already was run over by the train.
    const kind_filter walls{family::solid, family::solid_can_see};
    // Has to come before the new place is added, as it tests the line from the last place to this
    // one.
    if (!fighter.trail.empty() && fighter.trail.back().place != here && !at_point(fighter.trail.back().place, walls)
        && blocked(fighter.trail.back().place, here, walls))
        blame(index, "walks through a wall");
    if (fighter.trail.empty() || fighter.trail.back().place != here)
        fighter.trail.push_back({story.frames, here, e.running()});

    const bool fired = std::exchange(own.last_fire_step, e.commands.last_fire_step) != e.commands.last_fire_step;
    if (fired) {
        ++own.shots;
        fighter.shots.push_back({here, e.commands.aim_point});
    }
    if (e.investigation.active && std::exchange(own.inquiry, e.investigation.reason) != e.investigation.reason)
        write_down(e, concat("  ", own.inquiry), story.frames);
    // Standing about counts through a change of action too, unless the NPC has decided to let the enemy come.
    const bool is_at_ease = !e.knowledge.valid && e.running() == ai::action::routine;
    // Holds once for each action begun: after the renewal below last_effect is no longer the older
    // one, and the 30 seconds run until another action starts.
    const bool lies_in_wait = ai_human_pursuit_refused(e) && own.action_began.frame > own.last_effect.frame;
    // The distance is taken from the last effect and not the last frame, so slow walking adds up
    // while shuffling about within 8 px doesn't count.
    if (fired || is_at_ease || lies_in_wait || is_hiding(e) || distance(here, own.last_effect.place) >= real_move_px)
        own.last_effect = mark_of(index);
    if (story.frames - own.last_effect.frame >= longest_without_effect)
        blame(index, "stands without effect for 30 s");
    if (story.frames % second == 0 && std::exchange(own.endings, 0) > most_endings_a_second)
        blame(index, "changes its mind in every frame");
}

// A bullet counts as shot into a wall if it flew less than half the way to its aim and a solid
// lies within one more step. With a range of 200 px that means gone before 100 px. The blame takes
// nine in a row, and more than 5 seconds since the first; one bullet that ends otherwise starts
// the row anew.
void referee::bullet_ended(const flight& flown)
{
    notes& own = notes_[flown.shooter];
    const bool fell_short = distance(flown.start, flown.place) < flown.range / 2;
    if (!fell_short || !blocked(flown.place, flown.place + flown.step, family::solid)) {
        own.shots_into_walls = 0;
        return;
    }
    if (own.shots_into_walls++ == 0)
        own.first_into_wall = story.frames;
    if (own.shots_into_walls > most_shots_into_a_wall && story.frames - own.first_into_wall > longest_into_a_wall)
        blame(flown.shooter, "keeps shooting into a wall");
}

// A bullet that is gone can't be asked where it ended, so its last place is noted in each frame.
// New bullets take their range from the shooter's latest shot, so watch_fighter has to run first.
void referee::watch_bullets()
{
    std::erase_if(flights_, [&](flight& flying) {
        if (const instance* const round = flying.bullet.active()) {
            flying.place = round->position();
            return false;
        }
        bullet_ended(flying);
        return true;
    });
    each_as<bullet>(family::bullet_parent, [&](const bullet& round) {
        const std::size_t shooter = index_of(round.shooter_id);
        if (shooter == notes_.size() || story.fighters[shooter].shots.empty()
            || contains(flights_, handle<>(round), &flight::bullet))
            return;
        flights_.push_back({round, shooter, round.start(), round.position(), {round.hspd, round.vspd},
            distance(round.start(), story.fighters[shooter].shots.back().to)});
    });
}

void referee::watch()
{
    ++story.frames;
    for (std::size_t index = 0; index < story.fighters.size(); ++index) {
        npc* const self = story.fighters[index].who.living();
        story.fighters[index].fell = !self || self->hp <= 0;
        // Time asleep doesn't count as standing about.
        if (self && self->is_asleep())
            notes_[index].last_effect = mark_of(index);
        else if (self && self->ai_execution)
            watch_fighter(index, *self);
    }
    watch_bullets();
    // The place is overwritten in each frame, so the last one seen remains once the grenade is
    // gone.
    each_as<grenade>(family::grenade_parent, [&](const grenade& thrown) {
        if (thrown.faction)
            story.grenades[thrown.id().id] = thrown.position();
    });
    if (const player* const self = local_player();
        self && (story.player_trail.empty() || story.player_trail.back() != self->position()))
        story.player_trail.push_back(self->position());
}
