/*
 * Connects the script engine to the instances of the game. A value is first resolved to an
 * instance or a kind, then `mods_may_touch` shuts out the service kinds, and only then do
 * `mods_get_field` and `mods_set_field` apply their own rules. Closed instances behave like
 * missing ones: reads give an empty value, writes do nothing and `with` skips them.
 */
#include "mods/mod_host.h"

#include "core/lifetime.h"
#include "core/text.h"
#include "mods/mod_fields.h"

namespace {

constexpr std::string_view service_kinds =
    "logo_screen buffer_async platform_pump LootLocker news sprite_downloader warning_box cursor gamepad action_prompt ui mods "
    "ugc_steamworks_checker ugc_steamworks_installer ugc_steamworks_uploader";

struct closed_kinds {
    closed_kinds()
    {
        // Kinds derived from a listed one are closed too, hence the test of every kind against
        // each name.
        for (const std::string_view name : split_words(service_kinds))
            for (int kind = 0; kind < kind_count(); ++kind)
                closed[kind] = closed[kind] || is_a({kind}, kind_by_name(name));
    }
    std::vector<bool> closed = std::vector<bool>(kind_count());
};
run_state<closed_kinds> services;

bool is_open(const instance* object) { return object && mods_may_touch(object->kind()); }

// A script may name an object instead of an instance. Then it reads a field of the first instance, or writes it in all of them.
class instance_host final : public script_host {
public:
    bool get_field(const value& owner, key name, value& result) override
    {
        // Only an asset is taken for an object here; a plain number isn't, unlike in `instances`.
        // False means that the owner is neither an instance nor an object.
        const kind_id kind = owner.is_asset() ? mods_kind_of(owner) : kind_id{};
        if (!owner.is_instance() && !kind)
            return false;
        const instance* const object = kind ? first(kind) : find_instance(owner);
        result = is_open(object) ? mods_get_field(*object, name) : value();
        return true;
    }

    bool set_field(const value& owner, key name, const value& content) override
    {
        if (owner.is_instance()) {
            if (instance* const object = find_instance(owner); is_open(object))
                mods_set_field(*object, name, content);
            return true;
        }
        if (!owner.is_asset())
            return false;
        // The ids are collected before the first write, and each is looked up again when its turn
        // comes. An object without instances still returns true.
        for (const value& each : instances(owner))
            set_field(each, name, content);
        return bool(mods_kind_of(owner));
    }

    value_list instances(const value& named) override
    {
        value_list found;
        if (const kind_id kind = mods_kind_of(named)) {
            for (const instance& object : each(kind))
                if (is_open(&object))
                    found.push_back(object.id());
        } else if (is_open(find_instance(named))) {
            found.push_back(named);
        }
        return found;
    }

    bool exists(const value& object) override { return ::exists(object.instance()); }
};

}

script_host& mods_script_host()
{
    static instance_host host;
    return host;
}

kind_id mods_kind_of(const value& object)
{
    // The category matters, because a sprite with index 5 would otherwise pass for object 5.
    const int index = object.is_number()                 ? object.whole(-1)
        : is_asset(object.asset(), asset_category::kind) ? object.asset().index
                                                         : -1;
    return index >= 0 && index < kind_count() ? kind_id{index} : kind_id{};
}

bool mods_may_touch(kind_id kind)
{
    // A kind beyond the end of the table counts as open, and no kind at all as closed.
    return kind && (kind.index >= std::ssize(services->closed) || !services->closed[kind.index]);
}
