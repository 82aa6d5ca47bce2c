/*
 * Delivers each event first to the listeners of the game's own code, then to the functions that
 * mods have set, in the order of loading. One flag per event says whether anyone listens, so that
 * callers can skip making the arguments. While a `held_mod_events` exists, dispatches wait in one
 * shared queue, and the last holder to go runs them in the order in which they came.
 */
#include "mods/mod_events.h"

#include "core/lifetime.h"
#include "foundation/helpers.h"
#include "mods/held_events.h"
#include "mods/mod_data.h"
#include "mods/mod_errors.h"

#include <algorithm>
#include <exception>
#include <optional>
#include <vector>

namespace {

struct hook {
    bool heard = false;  // there is a listener, or a mod has set a function for this event
    std::vector<mod_listener> listeners;
};
run_state<std::array<hook, std::size(mod_event_names)>> hooks;

struct waiting_events {
    int holders = 0;
    std::vector<std::function<void()>> calls;
};
run_state<waiting_events> waiting;

void call_listeners(mod_event event, std::span<const value> given, const instance_id* stop)
{
    const std::vector<mod_listener> listeners = (*hooks)[event.index].listeners;  // a listener may change the list
    for (const mod_listener& listener : listeners)
        if (!stop || !is_gone(*stop))
            listener(given);
}

// Also calls mods that were disabled or have failed since the last load.
void call_mods(mod_event event, std::span<const value> given, const instance_id* stop)
{
    const std::string_view name = mod_event_names[event.index];
    const std::string label = concat(name, " event");
    const std::vector<std::string>& order = mods_known().Mods_Data_Array;
    for (std::size_t place = 0; place < order.size() && (!stop || !is_gone(*stop)); ++place) {
        // The reference holds the mod's data while its function runs. The size of `order` is read
        // anew in each round, since a script may change the list.
        const ref<ModData> mod(mods_find(order[place]));
        if (!mod || !mod->event_functions[event.index])
            continue;
        if (const auto error = mods_run({mod->event_functions[event.index], mod}, label, given))
            mods_report_failure(mod.get(), label, concat("failed to run the event, \"", name, "\"."), *error);
    }
}

}

void mods_listen(mod_event event, mod_listener listener)
{
    hook& wanted = (*hooks)[event.index];
    wanted.heard = true;
    wanted.listeners.push_back(std::move(listener));
}

bool mods_are_listening(mod_event event) { return (*hooks)[event.index].heard; }

void mods_forget_listeners()
{
    for (hook& each : *hooks)
        each.listeners.clear();
    mods_note_event_functions();
}

// Works out the flags from both sources. It has to run after a mod's functions change, or
// `mods_perform_event` goes on using the old flag.
void mods_note_event_functions()
{
    for (std::size_t event = 0; event < hooks->size(); ++event) {
        const auto has_function = [event](const auto& entry) { return bool(entry.second->event_functions[event]); };
        hook& each = (*hooks)[event];
        each.heard = !each.listeners.empty() || std::ranges::any_of(mods_known().Mods_Data, has_function);
    }
}

void mods_dispatch(mod_event event, std::span<const value> given, const instance_id* stop)
{
    if (waiting->holders == 0) {
        call_listeners(event, given, stop);
        call_mods(event, given, stop);
        return;
    }
    // Copies the arguments and `stop`, because the caller's are gone when the call runs. Only then
    // is `stop` tested, so an event about an instance destroyed while waiting reaches nobody.
    waiting->calls.push_back(
        [event, kept = std::vector(given.begin(), given.end()), about = stop ? std::optional(*stop) : std::nullopt] {
            mods_dispatch(event, kept, about ? &*about : nullptr);
        });
}

held_mod_events::held_mod_events() { ++waiting->holders; }

held_mod_events::~held_mod_events() noexcept(false)
{
    if (--waiting->holders > 0)
        return;
    // The queue is emptied first, so events held anew during these calls gather in a fresh one.
    // During the unwinding of an exception, the waiting events are dropped.
    for (const auto& call : std::exchange(waiting->calls, {}))
        if (std::uncaught_exceptions() == 0)
            call();
}
