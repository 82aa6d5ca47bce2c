/*
 * Counts down the timers of all mods in each step of play and calls the functions of those that
 * are due. They sit in one map by ascending handle, so timers due in the same step run in the
 * order of their creation. A function may create or cancel timers, so the step finds its place
 * again after each call.
 */
#include "mods/mod_timers.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "foundation/helpers.h"
#include "mods/mod_data.h"
#include "mods/mod_errors.h"
#include "player/local_player.h"
#include "world/families.h"
#include "worldgen/raid_map.h"

#include <algorithm>

namespace {

struct mod_timer {
    double remaining, interval;
    bool repeating;
    mod_callback code;
    std::string file;
};

struct timer_table {
    std::map<std::int64_t, mod_timer> Mods_Timers;
    std::int64_t Mods_Timer_Next_Id = 0;
};
run_state<timer_table> table;

// The last test refuses the data of a mod from an earlier load, which a callback may still hold.
bool may_have_timers(const ModData* mod)
{
    return mod && mod->enabled && !mod->failed_to_compile && mods_find(mod->mod_name) == mod;
}

// The label is the name of the current file with " timer" after it. A timer's function may create the next timer, so " timer"
// is only added once.
std::string timer_label()
{
    constexpr std::string_view ending = " timer";
    const std::string_view file = mods_current_file();
    return concat(file, file.ends_with(ending) ? "" : ending);
}

void fire(std::int64_t handle, const mod_timer timer)  // a copy: the function may cancel its timer
{
    // Erased before the run, a one-time timer no longer exists for its own function or counts
    // towards the mod's limit.
    if (!timer.repeating)
        table->Mods_Timers.erase(handle);
    const std::optional<std::string> error = mods_run(timer.code, timer.file, std::array{value(handle)});
    if (!error)
        return;
    // This ends a repeating timer too, so its failure is reported once; erasing a handle that is
    // gone does nothing.
    table->Mods_Timers.erase(handle);
    mods_report_failure(timer.code.context.get(), timer.file,
        concat("timer ", std::to_string(handle), " failed and was cancelled."), *error, false);
}

}

std::optional<std::int64_t> mods_timer_create(double frames, ref<function> func, bool repeating)
{
    ModData* const mod = mods_current();
    const auto is_own = [mod](const auto& entry) { return entry.second.code.context.get() == mod; };
    if (!may_have_timers(mod) || std::ranges::count_if(table->Mods_Timers, is_own) >= most_timers_of_a_mod)
        return std::nullopt;
    const std::int64_t handle = ++table->Mods_Timer_Next_Id;
    table->Mods_Timers[handle] = {frames, frames, repeating, {std::move(func), ref<ModData>(mod)}, timer_label()};
    return handle;
}

bool mods_timer_exists(std::int64_t handle)
{
    const auto* found = find_in(table->Mods_Timers, handle);
    // A handle of another mod counts as unknown, so mods can't cancel each other's timers.
    return found && found->code.context.get() == mods_current();
}

bool mods_timer_cancel(std::int64_t handle) { return mods_timer_exists(handle) && table->Mods_Timers.erase(handle) > 0; }

bool mods_timers_can_step()
{
    if (exists(family::main_menu) || exists(family::loading_map) || exists(family::exit_screen))
        return false;
    return player_exists_local() && player_get_local_hp() > 0 && (!raid_map() || raid_is_playable());
}

// Timers that are created during this step have higher handles. They don't count yet in this frame.
void mods_timers_step()
{
    auto& timers = table->Mods_Timers;
    if (timers.empty() || !mods_timers_can_step())
        return;
    const std::int64_t last = table->Mods_Timer_Next_Id;
    for (auto next = timers.begin(); next != timers.end() && next->first <= last;) {
        const std::int64_t handle = next->first;
        mod_timer& timer = next->second;
        if (!may_have_timers(timer.code.context.get())) {
            next = timers.erase(next);
        } else if (--timer.remaining > 0) {
            ++next;
        } else {
            // A repeating timer with an interval of 3 gets here in every third step, and one with
            // 0 or 1 in every step.
            timer.remaining = timer.interval;
            fire(handle, timer);
            // The function may have ended play; the timers after this one then keep their counts
            // until it goes on.
            if (!mods_timers_can_step())
                return;
            // The function may have erased any entry, so `next` is found again through the handle.
            next = timers.upper_bound(handle);
        }
    }
}

void mods_forget_timers() { table->Mods_Timers.clear(); }
