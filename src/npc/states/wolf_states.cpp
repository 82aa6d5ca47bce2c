// The states of wolves. They doze, howl and eat the dead. They growl at prey, circle it, and leap by turns. A lone wolf flees.

#include "core/clock.h"
#include "foundation/helpers.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/beast_mind.h"
#include "npc/states/manners.h"
#include "npc/states/monster_moves.h"
#include "npc/states/monster_targets.h"
#include "npc/states/navigation.h"
#include "npc/states/shooting.h"
#include "npc/states/state_table.h"
#include "world/families.h"

namespace {

constexpr double nearby = 96;         // for mates, prey and food
constexpr double out_of_reach = 220;  // prey that is so far off has escaped

// Answers true on the call that brings the count to `tick_max`, and then starts again from 0.
// Frames in which a state doesn't ask aren't counted.
bool it_is_time_to_think(npc& self)
{
    if (++self.beast->tick < self.beast->tick_max)
        return false;
    self.beast->tick = 0;
    return true;
}

// Each mate for which `test` holds adds 1, since the bool converts to 0 or 1. The wolf itself is
// left out, so a limit of two means two others.
template <typename Test> int count_mates(const npc& self, Test test)
{
    int found = 0;
    for (const npc& mate : each_npc(brown_wolf))
        found += &mate != &self && test(mate);
    return found;
}

// Sends the wolf growling when `prey` isn't null. The result tells the caller that the state has
// changed, so that it skips its own choice of a next state.
bool startled(npc& self, const instance* prey)
{
    if (prey)
        stop_and_enter(self, npc_state::wolf_ringhio);
    return prey != nullptr;
}

bool startled_at_rest(npc& self) { return startled(self, look_for_prey(self, self.beast->wolf_alert_raggio2)); }

// A howl must begin here, because `wolf_ululato` relies on the counter and the length that are set
// for it. The length is in frames: at 60 frames a second, a howl of 2.5 seconds would take 150.
// The minimum of 1 covers a sound without length.
void enter(npc& self, npc_state next)
{
    if (next == npc_state::wolf_ululato) {
        // The howls differ in length, and the wolf stands still until its howl is over.
        const asset_id howl = sound_by_name(chance(50) ? "snd_wolf_howl1" : "snd_wolf_howl2");
        self.beast->wolf_ululato_max = std::max(1.0, sound_length(howl) * frames_a_second);
        self.beast->wolf_ululato = 0;
        bellow(self, howl, 20);
    }
    self.state = next;
}

// Of several chests in reach the last in the list wins, not the nearest. Mates who eat or are on
// their way count wherever they are, and with two of them this wolf finds nothing.
std::optional<point> find_food(const npc& self)
{
    constexpr int places_at_the_table = 2;
    std::optional<point> food;
    for (const instance& chest : each(family::chest_general))
        if (distance(self.position(), chest.position()) < nearby && chest_is_drop(static_cast<const container&>(chest).tipo))
            food = jittered(chest.position(), 10, 5);
    const auto eats = [](const npc& mate) {
        return mate.state == npc_state::wolf_eat || mate.state == npc_state::wolf_move_to_eat;
    };
    return food && count_mates(self, eats) < places_at_the_table ? food : std::nullopt;
}

void wolf_idle1(npc& self)
{
    roam(self);
    if (startled(self, look_for_prey(self)) || !it_is_time_to_think(self))
        return;
    // Later draws replace earlier ones, and food replaces them all. Without food, a thought leads
    // to a howl in 0.5% of cases, to sleep in 5% of the other 99.5%, which is about 5%, and to
    // `wolf_idle2` in about 7.6%.
    npc_state next = npc_state::wolf_idle1;
    if (chance(8))
        next = npc_state::wolf_idle2;
    if (chance(5))
        next = npc_state::wolf_sleep;
    if (chance(0.5))
        next = npc_state::wolf_ululato;
    if (const std::optional<point> food = find_food(self)) {
        next = npc_state::wolf_move_to_eat;
        head_for(self, *food);
    } else {
        wolf_decidi_attaccare(self);
    }
    enter(self, next);
}

void wolf_idle2(npc& self)
{
    if (!startled(self, look_for_prey(self)) && animation_end(self))
        self.state = npc_state::wolf_idle1;
}

void wolf_move_to_eat(npc& self)
{
    // An arrival with the path timer at 0 and no valid path isn't taken for reaching the food, so
    // the wolf goes idle instead of eating.
    if (!startled_at_rest(self) && enemy_has_arrived(self, 4))
        self.state = self.path_timer == 0 && !self.path_is_valid ? npc_state::wolf_idle2 : npc_state::wolf_eat;
    enemy_path(self);
}

void wolf_eat(npc& self)
{
    if (!startled_at_rest(self) && animation_end(self) && chance(12))
        self.state = npc_state::wolf_idle1;
    enemy_path(self);
}

void wolf_sleep(npc& self)
{
    if (startled_at_rest(self))
        self.frame = 0;
    else if (animation_end(self) && chance(20))
        self.state = npc_state::wolf_idle1;
}

void wolf_ringhio(npc& self)
{
    const instance* const prey = look_for_prey(self);
    halt(self);
    if (prey)
        self.target_for_image_scale = prey->x();
    // With prey, the growl lasts until the animation has ended and `wolf_decidi_attaccare` agrees.
    // Without prey the test stops before that call, and the wolf goes idle.
    if (animation_end(self) && (!prey || wolf_decidi_attaccare(self)))
        self.state = prey ? npc_state::wolf_alert : npc_state::wolf_idle1;
}

void call_mates(const npc& self, const instance& prey)
{
    for (npc& mate : each_npc(brown_wolf)) {
        // A mate that has a live target keeps it, so a call can't draw it off other prey. The call
        // sets targets only, and the mate's own state must act on them.
        if (&mate == &self || mate.target.active() || distance(self.position(), mate.position()) >= nearby)
            continue;
        mate.target = prey;
        mate.search_target_id = prey;
    }
}

point place_in_the_ring(const instance& prey, double radius)
{
    return prey.position() + step_towards(random_direction(), radius);
}

// The choices are made in rising order of rank: each later one replaces `next`, so an attack beats
// a growl and a howl beats both. `enter` comes after them, because a howl needs its setup there.
void choose_next_move(npc& self, const instance& prey)
{
    constexpr int most_attackers = 3, most_howlers = 2;
    constexpr double ring = 32, recovery = 60;
    const int attackers =
        count_mates(self, [&](const npc& mate) { return mate.state == npc_state::wolf_attack_1 && mate.target == self.target; });
    const int howlers = count_mates(self, [](const npc& mate) { return mate.state == npc_state::wolf_ululato; });
    const double away = distance(self.position(), prey.position());
    call_mates(self, prey);

    npc_state next = npc_state::wolf_alert;
    self.move_point = {};
    if (chance(30))
        head_for(self, place_in_the_ring(prey, ring));
    if (chance(5))
        next = npc_state::wolf_ringhio;
    if (away < ring && self.beast->can_attack && attackers < most_attackers) {
        spend_attack(self, recovery);
        lunge(self, prey, 2.5);
        next = npc_state::wolf_attack_1;
    }
    // With three attackers already, a howl comes in 12% of cases and in 2% of the rest, together
    // about 13.8%. Otherwise it is 2%.
    if (howlers < most_howlers && ((attackers >= most_attackers && chance(12)) || chance(2)))
        next = npc_state::wolf_ululato;
    if (away > nearby)
        self.move_point = place_in_the_ring(prey, ring);
    enter(self, next);
    wolf_decidi_attaccare(self);
}

void wolf_alert(npc& self)
{
    const instance* const prey = look_for_prey(self);
    if (!prey) {
        self.state = npc_state::wolf_idle1;
        const instance* const sought = self.search_target_id.active();
        if (sought && distance(self.position(), sought->position()) <= out_of_reach)
            mutant_target_not_in_sight(self);
        return;
    }
    self.stand_still();
    if (it_is_time_to_think(self))
        choose_next_move(self, *prey);
    // The new place lies 28 px from the prey, inside the 32 px from which `choose_next_move`
    // allows an attack.
    if (distance(self.position(), self.move_point) < 3) {
        head_for(self, place_in_the_ring(*prey, 28));
        wolf_decidi_attaccare(self);
    }
    follow_goal(self);
    if (distance(self.position(), prey->position()) > out_of_reach && !self.prologue_relentless)
        self.state = npc_state::wolf_idle1;
}

// The wolf crouches and aims, and then leaps in a straight line, so that the prey can escape by a step aside.
void wolf_attack_1(npc& self)
{
    constexpr double leaps_at_frame = 5, speed = 3;
    self.stop_path();
    const instance* const prey = self.target.active();
    if (!prey)
        return stop_and_enter(self, npc_state::wolf_idle1);
    // This test must precede the one for the leap: the end of the animation lies past frame 5 too,
    // and the leap would never end.
    if (animation_end(self))
        return stop_and_enter(self, npc_state::wolf_alert);
    // From frame 5 on the aim is no longer corrected, and the wolf keeps the course it got from
    // the last `lunge`.
    if (self.frame >= leaps_at_frame)
        return collision(self);
    lunge(self, *prey, speed);
    self.target_for_image_scale = prey->x();
}

void wolf_attack_2(npc& self)
{
    halt(self);
    if (animation_end(self))
        self.state = npc_state::wolf_alert;
}

// The mate may be running to this wolf in turn. They stop where they meet, or they would change places again and again.
void wolf_run_to_amico(npc& self)
{
    const auto is_beside = [&](const npc& mate) { return distance(self.position(), mate.position()) < nearby / 2; };
    enemy_path(self);
    if (enemy_has_arrived(self, 10) || count_mates(self, is_beside) > 0)
        self.state = npc_state::wolf_idle1;
}

void wolf_ululato(npc& self)
{
    // Prey doesn't cut the howl short. It only decides which state follows.
    const instance* const prey = look_for_prey(self);
    self.stop_path();
    // The frame is held at two below the count, 6 for a sprite of 8, so the pose stays until the
    // sound is over, however short the animation is.
    self.frame = std::min(self.frame, sprite_info(self.sprite()).frames - 2.0);
    if (++self.beast->wolf_ululato >= self.beast->wolf_ululato_max)
        stop_and_enter(self, prey ? npc_state::wolf_alert : npc_state::wolf_idle1);
}

// No other state leads into the next two, but game data and mods may name them.
void wolf_attack(npc& self)
{
    halt(self);
    if (shows_last_frames(self))
        self.state = npc_state::mutant_alert;
}

void wolf_attack2(npc& self)
{
    constexpr double ends_at_frame = 6;
    self.stop_path();
    const instance* const prey = self.target.active();
    if (!prey) {
        self.state = npc_state::mutant_patrol;
        return;
    }
    if (self.frame >= ends_at_frame) {
        head_for(self, jittered(prey->position(), 64));
        self.state = npc_state::mutant_alert;
    }
    collision(self);
}

}

npc_state_rows wolf_states()
{
    static constexpr npc_state_row rows[] = {
        {npc_state::wolf_idle1, wolf_idle1},
        {npc_state::wolf_idle2, wolf_idle2},
        {npc_state::wolf_move_to_eat, wolf_move_to_eat},
        {npc_state::wolf_eat, wolf_eat},
        {npc_state::wolf_sleep, wolf_sleep},
        {npc_state::wolf_ringhio, wolf_ringhio},
        {npc_state::wolf_alert, wolf_alert},
        {npc_state::wolf_attack_1, wolf_attack_1},
        {npc_state::wolf_attack_2, wolf_attack_2},
        {npc_state::wolf_run_to_amico, wolf_run_to_amico},
        {npc_state::wolf_ululato, wolf_ululato},
        {npc_state::wolf_attack, wolf_attack},
        {npc_state::wolf_attack2, wolf_attack2},
    };
    return rows;
}
