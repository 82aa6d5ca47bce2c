/*
 * Keeps the scripts and listeners attached to object and weapon events, and runs them when such an
 * event is performed. An object event finds its `ObjectData` through the id of the instance, a
 * weapon event finds its scripts through the weapon's key, and both then go through `run_scripts`.
 * A script that fails is reported for the mod that set it, and doesn't stop the ones after it. The
 * tables last until `mods_forget_scripts`.
 */
#include "mods/mod_scripts.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "foundation/helpers.h"
#include "mods/mod_errors.h"

#include <algorithm>
#include <unordered_map>

namespace {

// clang-format off
constexpr std::string_view object_event_labels[] = {
    "create_event object event", "step_begin_event object event", "step_normal_event object event", "step_end_event object event",
    "draw_normal_event object event", "draw_end_event object event", "destroy_event object event", "cleanup_event object event",
};
// clang-format on
static_assert(std::size(object_event_names) == std::size_t(object_event::count));
// Names and labels are indexed by the same event number, so a new event needs an entry at the same
// place in both.
static_assert(std::size(object_event_labels) == std::size(object_event_names));
static_assert(std::size(weapon_event_names) == std::size_t(weapon_event::count));

constinit kind_ref plain_object{"mod_generic"};

using weapon_scripts = std::array<mod_scripts, std::size(weapon_event_names)>;

// Both maps keep their entries in place until the next load, so a running script may add objects and weapons.
struct attached_scripts {
    // Entries are found by the address of the key's text, which relies on equal keys sharing one
    // text.
    std::unordered_map<const shared_text*, ObjectData> Mods_Objects;
    std::unordered_map<const shared_text*, weapon_scripts> weapons;
    std::array<bool, std::size(object_event_names)> in_use{};  // true when any object has a script for the event
    instance_id running_for;                                   // the instance whose object script is running
};
run_state<attached_scripts> state;

template <typename Event> std::optional<Event> event_by_name(std::span<const std::string_view> names, std::string_view name)
{
    const auto found = std::ranges::find(names, name);
    return found == names.end() ? std::nullopt : std::optional(static_cast<Event>(found - names.begin()));
}

// Runs the scripts until `goes_on` returns false. Scripts that are added meanwhile don't run yet. Returns true
// when one has run.
template <typename Run, typename GoesOn> bool run_scripts(const mod_scripts& scripts, Run run, GoesOn goes_on)
{
    bool handled = false;
    if (scripts.single.func) {
        handled = true;
        run(scripts.single);
    }
    const std::size_t count = scripts.add_callbacks.size();
    // The count is taken before the first of these runs. With three callbacks, a fourth that one
    // of them adds waits for the next event; if the list shrinks to one meanwhile, the minimum
    // ends the loop before it reads past the end.
    for (std::size_t place = 0; place < std::min(count, scripts.add_callbacks.size()) && goes_on(); ++place) {
        handled = true;
        run(scripts.add_callbacks[place]);
    }
    return handled;
}

void mods_object_perform_callback(const mod_callback& code, object_event event, instance_id self, key object_id)
{
    const auto number = static_cast<std::size_t>(event);
    // Copied before the run: the script may add to the list that holds `code`, which can move the
    // entry, and the report below still needs the mod.
    const ref<ModData> mod = code.context;
    const value given[] = {self};
    // Scripts can nest. If a script of A sets off one of B, B counts as running until that one
    // ends, and then A does again.
    const instance_id before = std::exchange(state->running_for, self);
    const std::optional<std::string> error = mods_run(code, object_event_labels[number], given);
    state->running_for = before;
    if (error)
        mods_report_failure(mod.get(), object_event_labels[number],
            concat("failed to run the \"", object_event_names[number], "\" event on object \"", object_id.view(), "\"."), *error);
}

void mods_weapon_perform_callback(const mod_callback& code, weapon_event event, instance_id argument)
{
    const std::string_view name = weapon_event_names[static_cast<std::size_t>(event)];
    const std::string label = concat(name, " weapon event");
    const ref<ModData> mod = code.context;
    if (const auto error = mods_run(code, label, std::array{field_value(argument)}))
        mods_report_failure(mod.get(), label, concat("failed to run the \"", name, "\" weapon event."), *error);
}

mod_callback callback_of(mod_listener listener)
{
    // The context stays empty because a listener belongs to no mod. The wrapper lets listeners
    // stand in the same list as scripts.
    return {make_function("",
                [listener = std::move(listener)](arguments given) {
                    listener(given);
                    return value();
                }),
        {}};
}

key object_id_field()
{
    static const key name("object_id");
    return name;
}

}

std::optional<object_event> object_event_by_name(std::string_view name)
{
    return event_by_name<object_event>(object_event_names, name);
}
std::optional<weapon_event> weapon_event_by_name(std::string_view name)
{
    return event_by_name<weapon_event>(weapon_event_names, name);
}

void mods_set_script(mod_scripts& scripts, const value& code)
{
    scripts.single = {mods_as_function(code), ref<ModData>(mods_current())};
}

void mods_add_script(mod_scripts& scripts, const value& code)
{
    scripts.add_callbacks.push_back({mods_as_function(code), ref<ModData>(mods_current())});
}

ObjectData* mods_find_object(key object_id) { return find_in(state->Mods_Objects, object_id.text()); }

ObjectData& mods_add_object(key object_id, kind_id object_type)
{
    // Assigning in place keeps the entry's address valid for those who hold it, but drops the
    // scripts attached to the earlier object of that id.
    return state->Mods_Objects[object_id.text()] = {object_id, object_type ? object_type : plain_object, {}};
}

mod_scripts& mods_object_scripts(ObjectData& object, object_event event)
{
    // `mods_object_perform_event` skips events without this flag, so a script put straight into
    // `events` might never run.
    state->in_use[static_cast<std::size_t>(event)] = true;
    return object.events[static_cast<std::size_t>(event)];
}

instance& mods_spawn_object(const ObjectData& object, point place)
{
    const auto fields = make_ref<record>();
    fields->set(object_id_field(), object.object_id);
    return create(object.object_type, place, 0, fields);
}

key mods_object_id_of(const instance& self)
{
    const value own = get_field(self, object_id_field());
    // An instance that carries no id goes by the name of its kind, which is how scripts reach the
    // exposed objects.
    return own.is_text() ? key(own.as_text()) : key(facts_of(self.kind()).name);
}

instance* mods_context_instance(const value& self)
{
    return find_instance(self.is_instance() ? self.instance() : state->running_for);
}

bool mods_object_perform_event(const instance& self, object_event event)
{
    if (!state->in_use[static_cast<std::size_t>(event)] || self.has_gone())
        return false;
    const ObjectData* const object = mods_find_object(mods_object_id_of(self));
    return object
        && run_scripts(
            object->events[static_cast<std::size_t>(event)],
            [&](const mod_callback& code) { mods_object_perform_callback(code, event, self, object->object_id); },
            [&] { return !self.has_gone(); });
}

void mods_listen_to_object(key object_id, object_event event, mod_listener listener)
{
    ObjectData* const known = mods_find_object(object_id);
    // An unknown id is entered as a plain object, so that the listener has a list to join. A later
    // `mods_add_object` for this id drops the listener too.
    mods_object_scripts(known ? *known : mods_add_object(object_id), event)
        .add_callbacks.push_back(callback_of(std::move(listener)));
}

mod_scripts& mods_weapon_scripts(key weapon, weapon_event event)
{
    return state->weapons[weapon.text()][static_cast<std::size_t>(event)];
}

void mods_copy_weapon_scripts(key from, key to)
{
    // This replaces all scripts of `to`, with none if `from` has none. Later changes to one weapon
    // don't reach the other.
    const weapon_scripts copy = state->weapons[from.text()];
    state->weapons[to.text()] = copy;
}

void mods_weapon_perform_event(key weapon, weapon_event event, instance_id argument)
{
    const auto* found = find_in(state->weapons, weapon.text());
    if (!found)
        return;
    run_scripts((*found)[static_cast<std::size_t>(event)],
        [&](const mod_callback& code) { mods_weapon_perform_callback(code, event, argument); }, [] { return true; });
}

void mods_listen_to_weapon(key weapon, weapon_event event, mod_listener listener)
{
    mods_weapon_scripts(weapon, event).add_callbacks.push_back(callback_of(std::move(listener)));
}

// This also clears the `in_use` flags, which otherwise stay set once an event was used.
void mods_forget_scripts() { *state = {}; }
