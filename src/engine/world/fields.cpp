/*
 * Gives scripts access to an instance's fields by name. find_typed picks the accessor for a name,
 * and get_field, set_field and has_field all go through it before they touch the spill record, so
 * the three agree on where a name lives. A name that is typed for a class therefore never reads or
 * writes the spill record.
 */
#include "engine/world/fields.h"

#include "core/find.h"
#include "engine/world/world_parts.h"

namespace {
// Members in the instance's core go through its setters, not to the stored values, so a script's
// write also updates the space index and the motion list. Entries without a setter, such as id and
// kind, are read-only.
field_table make_built_in_fields()
{
    using self = instance;
    using in = const value&;
    field_table t;
    t.compute<self>("id", [](const self& i) { return i.id(); });
    t.compute<self>("kind", [](const self& i) { return asset_id(i.kind()); });
    t.compute<self>(
        "x", [](const self& i) { return i.x(); }, [](self& i, in v) { i.set_x(v.number()); });
    t.compute<self>(
        "y", [](const self& i) { return i.y(); }, [](self& i, in v) { i.set_y(v.number()); });
    t.compute<self>("previous_x", [](const self& i) { return i.previous_position().x; });
    t.compute<self>("previous_y", [](const self& i) { return i.previous_position().y; });
    t.add("depth", &self::depth);
    t.add("visible", &self::visible);
    t.add("persistent", &self::persistent);
    // The direction outlives a stop: after speed 0 at direction 90, writing speed 4 moves the
    // instance along 90 again.
    t.compute<self>(
        "speed", [](const self& i) { return i.motion_speed(); },
        [](self& i, in v) { i.set_motion(v.number(), i.motion_direction()); });
    t.compute<self>(
        "direction", [](const self& i) { return i.motion_direction(); },
        [](self& i, in v) { i.set_motion(i.motion_speed(), v.number()); });
    t.compute<self>(
        "x_speed", [](const self& i) { return i.velocity().x; },
        [](self& i, in v) {
            i.set_velocity({v.number(), i.velocity().y});
        });
    t.compute<self>(
        "y_speed", [](const self& i) { return i.velocity().y; },
        [](self& i, in v) {
            i.set_velocity({i.velocity().x, v.number()});
        });
    // Text makes the sprite_id from the string itself, any other value from its asset.
    t.compute<self>(
        "sprite_index", [](const self& i) { return asset_id(i.sprite()); },
        [](self& i, in v) { i.set_sprite(v.is_text() ? sprite_id(v.text()) : sprite_id(v.asset())); });
    t.compute<self>(
        "mask_index", [](const self& i) { return asset_id(i.mask()); },
        [](self& i, in v) { i.set_mask(v.is_text() ? sprite_id(v.text()) : sprite_id(v.asset())); });
    // Writing another sprite_index sets the frame to 0, so a script that changes both must write
    // image_index last.
    t.add("image_index", &self::frame);
    t.compute<self>(
        "image_speed", [](const self& i) { return i.frame_speed(); }, [](self& i, in v) { i.set_frame_speed(v.number()); });
    t.compute<self>(
        "image_xscale", [](const self& i) { return i.x_scale(); }, [](self& i, in v) { i.set_scale(v.number(), i.y_scale()); });
    t.compute<self>(
        "image_yscale", [](const self& i) { return i.y_scale(); }, [](self& i, in v) { i.set_scale(i.x_scale(), v.number()); });
    t.compute<self>(
        "image_angle", [](const self& i) { return i.angle(); }, [](self& i, in v) { i.set_angle(v.number()); });
    t.add("image_alpha", &self::alpha);
    t.add("image_tint", &self::tint);
    t.compute<self>("box_left", [](const self& i) { return i.bounding_box().left; });
    t.compute<self>("box_top", [](const self& i) { return i.bounding_box().top; });
    t.compute<self>("box_right", [](const self& i) { return i.bounding_box().right; });
    t.compute<self>("box_bottom", [](const self& i) { return i.bounding_box().bottom; });
    return t;
}

const field_table& built_in_fields()
{
    static const field_table table = make_built_in_fields();
    return table;
}

const field_table::field* find_typed(const instance& i, key name)
{
    // The class table comes first, so a class can list a built-in name and take it over. It must
    // belong to the class of `i`, because its accessors cast without a check.
    const field_table::field* own = facts_of(i.kind()).behaviour->fields.find(name);
    return own ? own : built_in_fields().find(name);
}
}

const field_table::field* field_table::find(key name) const { return find_in(fields_, name.text()); }

// Keys are pointers to shared text, so find works only because both sides get theirs from a key.
// The last entry for a name wins.
void field_table::add_field(std::string_view name, field f) { fields_.insert_or_assign(key(name).text(), std::move(f)); }

value get_field(instance_id of, key name)
{
    const instance* i = find_instance(of);
    if (!i)
        return {};
    if (const field_table::field* typed = find_typed(*i, name))
        return typed->get(*i);
    const record* spill = core_of(*i).spill.get();
    return spill ? spill->get(name) : value();
}

void set_field(instance_id of, key name, const value& v)
{
    instance* i = find_instance(of);
    if (!i)
        return;
    // A read-only name ends here too. In the spill record its value would never be read, since
    // get_field finds the typed field first.
    if (const field_table::field* typed = find_typed(*i, name)) {
        if (typed->set)
            typed->set(*i, v);
        return;
    }
    // Held by reference, so the record made on the first untyped write stays with the instance.
    ref<record>& spill = core_of(*i).spill;
    if (!spill)
        spill = make_ref<record>();
    spill->set(name, v);
}

bool has_field(instance_id of, key name)
{
    const instance* i = find_instance(of);
    return i && (find_typed(*i, name) || (core_of(*i).spill && core_of(*i).spill->has(name)));
}
