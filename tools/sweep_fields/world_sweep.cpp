/*
 * Sweeps the fields of the classes found in a running game. sweep_world asks for the subjects,
 * plans the assignments of each and plays them in groups, every group as a job of its own that
 * leaves this game as it was. A group that fails is halved until the smallest failing part is
 * found and printed. plan remembers the fields of earlier subjects, so it has to be called for
 * each subject in the same order, even for those that are skipped.
 */
#include "world_sweep.h"

#include "assignments.h"
#include "autopilot.h"
#include "jobs.h"
#include "modder.h"

#include "core/log.h"
#include "core/text.h"
#include "engine/input/input_feed.h"
#include "engine/world/sleep.h"
#include "foundation/helpers.h"
#include "game/saves/hub_savers.h"
#include "game/saves/save_slots.h"
#include "mods/mod_host.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "world/families.h"
#include "world/location.h"

#include <algorithm>
#include <iostream>
#include <random>
#include <set>

namespace {

// Also the number of built-in assignments that thin_out_built_in lets a class keep.
constexpr std::size_t assignments_of_a_case = 16;
constexpr unsigned seconds_of_patience = 20;

// An instance that is there, or else one that the script creates.
struct subject {
    kind_id kind;
    // Empty when none is there; play then creates one.
    instance_id present;
};

using assignment_list = std::span<const std::string>;

class world_sweep {
public:
    explicit world_sweep(bool on_raid)
    {
        if (on_raid)
            game_.depart(area_id::forest, 3);
        set_log_echo(false);
        set_drawing(true);  // what a first picture loads is then there for all cases
        game_.step(2);
        set_drawing(false);
    }

    // One for each set of fields; of the classes without fields of their own, one for each that is there.
    std::vector<subject> subjects() const
    {
        std::vector<subject> found;
        std::set<std::string> seen;
        // Kinds with an instance come first, so that one of them stands for a set of fields where
        // possible. A kind without an instance gets in only with a set not yet seen.
        for (const bool wants_present : {true, false})
            for (int index = 0; index < kind_count(); ++index) {
                const kind_id kind{index};
                const instance* const present = first_of_its_own(kind);
                if (!mods_may_touch(kind) || !facts_of(kind).behaviour || bool(present) != wants_present)
                    continue;
                const std::string fields = join(own_fields_of(kind), " ");
                // Without fields the name of the C++ class is the key, so several kinds of one
                // such class count once. The test of `present` comes first because typeid looks
                // into the instance.
                if ((present || !fields.empty()) && seen.insert(fields.empty() ? typeid(*present).name() : fields).second)
                    found.push_back({kind, present ? present->id() : instance_id{}});
            }
        return found;
    }

    // Asked for every subject in turn.
    std::vector<std::string> plan(const subject& who)
    {
        std::vector<std::string> all = assignments_for(who.kind);
        drop_inherited(who.kind, all);
        // Seeded by the kind, so a resumed sweep meets the same groups. It must come before the
        // thinning: built-in fields stand first in the list, and 16 unshuffled ones would be the
        // 13 values of x and 3 of y.
        std::ranges::shuffle(all, std::mt19937(who.kind.index));
        thin_out_built_in(who.kind, all);
        return all;
    }

    int sweep(const subject& who, assignment_list all)
    {
        int faults = 0;
        // 40 assignments make groups of 16, 16 and 8.
        for (std::size_t first = 0; first < all.size(); first += assignments_of_a_case)
            faults += narrow_down(who, all.subspan(first, std::min(assignments_of_a_case, all.size() - first)));
        return faults;
    }

private:
    static const instance* first_of_its_own(kind_id kind)
    {
        for (const instance& object : each(kind, who::asleep_too))
            if (object.kind() == kind)
                return &object;
        return nullptr;
    }

    static bool assigns(const std::string& assignment, const std::string& field)
    {
        // The closing backquote keeps `hp` from matching a longer name such as `hp_max`.
        return assignment.starts_with(".`" + field + "`");
    }

    // Every class has the built-in fields, so each takes only a sample of their assignments.
    static void thin_out_built_in(kind_id kind, std::vector<std::string>& assignments)
    {
        const std::vector<std::string> own = own_fields_of(kind);
        std::size_t kept = 0;
        std::erase_if(assignments, [&](const std::string& text) {
            const bool is_own = std::ranges::any_of(own, [&](const std::string& field) { return assigns(text, field); });
            return !is_own && ++kept > assignments_of_a_case;
        });
    }

    // A class whose fields include all those of an earlier one derives from it.
    void drop_inherited(kind_id kind, std::vector<std::string>& assignments)
    {
        const std::vector<std::string> own = own_fields_of(kind);
        // With {hp, state} swept earlier, a class with {armour, hp, state} keeps only the
        // assignments to armour out of its own fields.
        for (const std::vector<std::string>& earlier : swept_)
            if (std::ranges::includes(own, earlier))
                for (const std::string& field : earlier)
                    std::erase_if(assignments, [&](const std::string& text) { return assigns(text, field); });
        // Added after the loop, or the class would find its own list there and lose all its
        // fields.
        swept_.push_back(own);
    }

    static int report(const subject& who, assignment_list assignments)
    {
        std::cout << "FAULT " << facts_of(who.kind).name;
        for (const std::string& assignment : assignments)
            std::cout << " " << assignment;
        // Flushed at once, so that no waiting text is copied into the next job's process.
        std::cout << std::endl;
        return 1;
    }

    // Gives the number of faults printed. If a group fails but both halves pass, the fault needs
    // assignments from both, and the whole group is reported as one: with the 3rd and 12th of 16
    // to blame together, the line holds all 16. A single assignment has no half and is reported
    // directly.
    int narrow_down(const subject& who, assignment_list assignments)
    {
        if (is_sound(who, assignments))
            return 0;
        const std::size_t half = assignments.size() / 2;
        const int faults = half ? narrow_down(who, assignments.first(half)) + narrow_down(who, assignments.subspan(half)) : 0;
        return faults ? faults : report(who, assignments);
    }

    bool is_sound(const subject& who, assignment_list assignments)
    {
        job trial([&] {
            expect_progress(seconds_of_patience);
            play(who, assignments);
        });
        const std::string fault = trial.fault();
        // Larger groups keep quiet, or the same message would come back at each halving.
        if (!fault.empty() && assignments.size() <= 1)
            say("    " + fault);
        return fault.empty();
    }

    void play(const subject& who, assignment_list assignments)
    {
        // Read before the assignments, which may move the game elsewhere.
        const bool was_in_hub = is_in_hub();
        const instance_id changed = who.present.id
            ? who.present
            : mods_.eval(concat("InstanceCreate(player.x + 12, player.y, ", who.kind.index, ")")).instance();
        // What is gone as soon as it was created can't be tried, and the case passes.
        if (!find_instance(changed))
            return;
        // Subjects are also picked from sleeping instances.
        wake(changed);
        local_player()->set_position(find_instance(changed)->position());
        set_field(*local_player(), key("subject"), changed);
        for (const std::string& assignment : assignments)
            mods_.eval("player.subject" + assignment);

        game_.step(3);
        // Drawing is on just for the use of the instance, so that pictures too are made from the
        // changed fields.
        set_drawing(true);
        game_.tap(input_action::interact);
        game_.step(3);
        set_drawing(false);
        // A case in the hub ends with the reload; the shots and the NPC's death below belong to a
        // raid.
        if (was_in_hub)
            return load_again();
        feed_button(buttons::left, true);
        game_.step(10);
        if (npc* const actor = as_npc(find_instance(changed)))
            actor->hp = 0;
        game_.step(3);
    }

    void load_again()
    {
        // The assignments may have led out of the hub or to an exit screen, and then there is no
        // hub state to save.
        if (!is_in_hub() || exists(family::exit_screen))
            return;
        save_hub_state();
        if (!saveslot_load(slot_selected()))
            trace_error("The slot doesn't load");
        game_.step(5);
        if (!local_player() || exists(family::exit_screen))
            trace_error("The player doesn't live in the loaded slot");
    }

    modder mods_;
    autopilot game_;
    std::vector<std::vector<std::string>> swept_;
};

}

int sweep_world(bool on_raid, std::string_view first_object)
{
    world_sweep world(on_raid);
    int faults = 0;
    bool has_begun = first_object.empty();
    for (const subject& who : world.subjects()) {
        const std::string& name = facts_of(who.kind).name;
        // Planned even when skipped, so that drop_inherited knows the same earlier classes as in a
        // full sweep.
        const std::vector<std::string> assignments = world.plan(who);
        has_begun |= name == first_object;
        std::cerr << name << (has_begun ? "" : ": skipped") << std::endl;
        if (has_begun)
            faults += world.sweep(who, assignments);
    }
    return faults;
}
