#include "mods/mod_events.h"

#include "core/lifetime.h"
#include "mods/held_events.h"

#include <exception>
#include <map>
#include <optional>
#include <vector>

namespace {

using listeners = std::vector<mod_listener>;
template <typename Event> using listeners_by_id = std::map<std::pair<const shared_text*, Event>, listeners>;

struct hooks {
    std::array<listeners, std::size(mod_event_names)> events;
    listeners_by_id<object_event> objects;
    listeners_by_id<weapon_event> weapons;
};
run_state<hooks> state;

struct waiting_events {
    int holders = 0;
    std::vector<std::function<void()>> calls;
};
run_state<waiting_events> waiting;

// Takes a copy of the list, since a listener may change it. True when one was called.
bool call_listeners(listeners list, std::span<const value> given, const instance_id* stop)
{
    bool called = false;
    for (const mod_listener& listener : list) {
        if (stop && is_gone(*stop))
            break;
        called = true;
        listener(given);
    }
    return called;
}

}

void mods_listen(mod_event event, mod_listener listener) { state->events[event.index].push_back(std::move(listener)); }
bool mods_are_listening(mod_event event) { return !state->events[event.index].empty(); }
void mods_forget_listeners() { *state = {}; }

void mods_dispatch(mod_event event, std::span<const value> given, const instance_id* stop)
{
    if (waiting->holders == 0) {
        call_listeners(state->events[event.index], given, stop);
        return;
    }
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
    for (const auto& call : std::exchange(waiting->calls, {}))
        if (std::uncaught_exceptions() == 0)
            call();
}

bool mods_object_perform_event(const instance& self, object_event event)
{
    if (state->objects.empty())
        return false;
    static const key object_id("object_id");
    const instance_id id = self.id();
    const value own = get_field(id, object_id);
    const key name(own.is_text() ? own.text() : facts_of(self.kind()).name);
    const auto found = state->objects.find({name.text(), event});
    return found != state->objects.end() && call_listeners(found->second, std::array{value(id)}, &id);
}

void mods_listen_to_object(key object_id, object_event event, mod_listener listener)
{
    state->objects[{object_id.text(), event}].push_back(std::move(listener));
}

void mods_weapon_perform_event(key weapon, weapon_event event, instance_id argument)
{
    if (const auto found = state->weapons.find({weapon.text(), event}); found != state->weapons.end())
        call_listeners(found->second, std::array{value(argument)}, nullptr);
}

void mods_listen_to_weapon(key weapon, weapon_event event, mod_listener listener)
{
    state->weapons[{weapon.text(), event}].push_back(std::move(listener));
}
