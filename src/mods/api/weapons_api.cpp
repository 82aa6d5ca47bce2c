// The functions for weapons, their attachments and scripts, and for glance types.

#include "core/find.h"
#include "core/text.h"
#include "foundation/helpers.h"
#include "items/attachments.h"
#include "items/item_compiler.h"
#include "mods/api/item_editing.h"
#include "mods/api/mod_arguments.h"
#include "mods/api/sprites_api.h"
#include "mods/mod_errors.h"
#include "mods/mod_scripts.h"
#include "mods/mod_warnings.h"
#include "script/errors.h"
#include "world/gamedata.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::string_view missing_weapon = "a weapon that doesn't exist",
                           missing_attachment = "a weapon mod that doesn't exists";
// These defaults serve both a newly made attachment and a later configure call that leaves the
// argument out, so the two agree. The function list further down repeats them in its signatures
// and has to change with them.
constexpr const char *usual_silencer_sound = "snd_sil_556x45_1", *no_scope_image = "s_vuoto";
constexpr double usual_scope_leeway = 1.15, usual_scope_view = 1.25, usual_scope_range = 1.25;
// `set_choice` only warns about a value outside these lists and stores it all the same.
constexpr std::string_view fire_modes[] = {"automatic", "semi_automatic", "bolt_action"};
constexpr std::string_view reload_types[] = {"magazine", "shotgun_single", "sniper_single"};

// A deep copy, so that changing the new item's parts doesn't reach into the source.
ref<record> copy_of_item(item_id source) { return ref<record>(deep_copy(item_get_struct(source)).as_record()); }
// Looks into the record of the item at once, so the callers first make sure that there is such an
// item.
bool has_part(item_id id, std::string_view part) { return item_get_struct(id)->get(part).is_record(); }

// Writes straight into the record and does nothing else, which suits an item that isn't added yet.
// `set_mount` uses it on a stored weapon and therefore calls `item_compile` itself afterwards. The
// part has to be a record.
void set_all(const value& part, item_fields fields)
{
    for (const auto& [name, content] : fields)
        part.as_record()->set(name, content);
}

void add_to_own_category(item_id id, const ref<record>& item)
{
    // The category is read from the record, so a copy ends up in the category of its source.
    add_item_of_mod(id, item, item->get("basic")["category"].text());
}

// Turns a list of [name, x, y] into a record that has {x, y} for each name.
ref<record> points_by_name(const value& triples)
{
    const auto points = make_ref<record>();
    for (std::size_t i = 0; i < triples.size(); ++i) {
        // [["att_1", 10, 4]] becomes {att_1: {x: 10, y: 4}}. When a name occurs twice, the later
        // point replaces the earlier one.
        const value triple = triples.at(i);
        if (!triple.at(0).is_text())
            throw script_error("A point has to be a list of its name, x and y");
        points->set(triple.at(0).text(), record_of({{"x", triple.at(1)}, {"y", triple.at(2)}}));
    }
    return points;
}

ref<array> list_of(std::initializer_list<value> entries) { return ref<array>(new array(entries)); }

// Only warns, so the caller goes on with an unknown place. The names have to be a list already, as
// both callers ensure.
void expect_places(const value& names)
{
    const std::vector<key>& known = mod_positions();
    for (const value& name : names.as_array()->items)
        if (!contains(known, name.text(), &key::view))
            mods_warn(concat("no weapon has a place called \"", name, "\""));
}

void expect_weapons(const value& ids)
{
    for (std::size_t i = 0; i < ids.size(); ++i)
        mods_expect(mod_subject::item, ids.at(i));
}

// Weapons

enum class answer_type { number, flag, name };

value read_weapon_field(const value& id, std::string_view field, answer_type type)
{
    // An item that exists but may not be read gives `undefined`, whatever type of answer the query
    // has. This comes before the category check, which would otherwise answer with a 0 or false.
    if (item_exists(id) && !item_is_readable(id))
        return {};
    // The answer for something that is no weapon keeps to the type of the query: 0 for the damage,
    // false for `moddable`, `undefined` for the calibre.
    if (!item_fits_category(id, "weapon"))
        return type == answer_type::number ? value(0) : type == answer_type::flag ? value(false) : value();
    if (has_part(id, "weapon"))
        return stored_part(id, "weapon").get(field);
    // Reached by an item that has the category of a weapon but no `weapon` record.
    mods_trace_error(concat("Item \"", id, "\" has no .weapon data"));
    return {};
}

// The field is a template argument, so each query in the list below is a plain function of its
// own. `Type` matters only for the answer about an item that is no weapon; a stored field is
// returned as it is.
template <field_path Field, answer_type Type = answer_type::number> value get(const value&, arguments given)
{
    return read_weapon_field(argument(given, 0), Field.whole(), Type);
}

template <field_path Field> value set(const value&, arguments given)
{
    // `given[0]` may be used without a check from here on, since an item that passed as editable
    // was given as an argument. `set_id` and `set_choice` look at the value first and then end
    // here.
    if (item_is_editable(argument(given, 0), missing_weapon))
        write_fields(given[0], "weapon", {{Field.whole(), argument(given, 1)}});
    return {};
}

template <field_path Field, mod_subject Subject> value set_id(const value& self, arguments given)
{
    // The value is announced before the weapon is checked, and it is stored whatever comes of
    // that.
    mods_expect(Subject, argument(given, 1));
    return set<Field>(self, given);
}

// `Known` is bound by reference, which a template allows only for an object with static storage,
// such as the two lists at the top.
template <field_path Field, const auto& Known> value set_choice(const value& self, arguments given)
{
    if (const value chosen = argument(given, 1); !contains(Known, chosen.text()))
        mods_warn(
            concat("\"", chosen, "\" is none of ", join(std::vector<std::string>(std::begin(Known), std::end(Known)), ", ")));
    return set<Field>(self, given);
}

void set_weapon_type(const value& id, const value& type)
{
    // The three fields have to change together. Setting `type` alone would leave a weapon made
    // from "ak_74" with the effective range and the recoil range of its old type.
    if (item_is_editable(id, missing_weapon))
        write_fields(id, "weapon", {{"type", type}, {"type_effective_range", type}, {"type_effective_range_recoil", type}});
}

value create_weapon(const value&, arguments given)
{
    if (!item_id_is_free(argument(given, 0), "a weapon"))
        return {};
    mods_expect(mod_subject::item, argument(given, 3));
    mods_expect(mod_subject::caliber, argument(given, 4));
    // Starts from a complete weapon, so that every field without an argument here has a usable
    // figure.
    const ref<record> item = copy_of_item("ak_74");
    make_unnamed(*item);
    // The empty `mods` record drops the places for attachments that came with the copy.
    // `set_mount` adds new ones.
    set_all(item->get("weapon"),
        {{"moddable", argument(given, 2)}, {"ammo", argument(given, 3)}, {"caliber", argument(given, 4)},
            {"mods", make_ref<record>()}});
    // The item has to be added before its type is set, because `set_weapon_type` finds the weapon
    // by its ID and asks whether it is editable.
    add_to_own_category(given[0], item);
    set_weapon_type(given[0], argument_or(given, 1, "rifle"));
    // Scripts are kept by item ID and event, outside the item's record, so the deep copy doesn't
    // bring them along.
    mods_copy_weapon_scripts(key("ak_74"), item_id(given[0]));
    return {};
}

// Makes all attachments that fit the source fit the copy too. Otherwise the player could take a barrel off the copy, but
// not mount it again.
void fit_attachments_of(item_id source, item_id copy)
{
    for (const key id : item_ids()) {
        // Null for an item that is no attachment. `lists` is then false for the source, so the
        // code behind the check can use `part` freely.
        const weapon_mod_part* const part = item_get(id).part<weapon_mod_part>();
        const auto lists = [&](key weapon) { return part && contains(part->weapon_id, weapon); };
        // Skips an attachment that names the copy already, so no weapon is entered twice. One that
        // fits all weapons without naming the source needs no entry either.
        if (!lists(source) || lists(copy))
            continue;
        const auto weapons = make_ref<array>();  // not the stored one, since a mod may have stored something else than a list
        for (const key weapon : part->weapon_id)
            weapons->push(weapon);
        // With a source "ak_74" and a copy "my_ak", the list ["ak_74"] becomes ["ak_74", "my_ak"].
        // It is complete before the write, and `part` isn't read again after it.
        weapons->push(copy);
        write_fields(id, "weapon_mod", {{"weapon_id", weapons}});
    }
}

void copy_weapon(const value& id, const value& source)
{
    if (!item_id_is_free(id, "a weapon"))
        return;
    // Only asks whether the source exists, not whether it is a weapon, so other items can be
    // copied as well.
    if (!item_exists_in_db(source)) {
        report_attempt("copy an item that doesn't exists", source);
        return;
    }
    const ref<record> item = copy_of_item(source);
    make_unnamed(*item);
    // The copy is added under its own ID before its scripts and attachments are set up, as both of
    // these refer to it by that ID.
    add_to_own_category(id, item);
    mods_copy_weapon_scripts(item_id(source), item_id(id));
    fit_attachments_of(source, id);
}

value set_sounds(const value&, arguments given)
{
    if (!item_is_editable(argument(given, 0), missing_weapon))
        return {};
    // An item can be editable and still have no `weapon` record. It is turned away here, before
    // any sound is written.
    if (!has_part(given[0], "weapon"))
        return report_attempt("modify a weapon that is not a weapon, must use \"WeaponCreate()\"", given[0]);
    // All four sounds are written each time. A call that gives only the shot sound therefore sets
    // the other three back to their defaults, even if they had been changed before.
    write_fields(given[0], "weapon",
        {
            {"sound", argument_or(given, 1, "snd_ak_74")},
            {"sound_mag_in", argument_or(given, 2, "snd_ak_mag_in")},
            {"sound_mag_out", argument_or(given, 3, "snd_ak_mag_out")},
            {"sound_cocking", argument_or(given, 4, "snd_cocking")},
        });
    return {};
}

value record_in(record& holder, std::string_view name)
{
    // Replaces anything that isn't a record, so the caller can always write into the result. What
    // it writes ends up in the holder, since the value returned refers to the same record.
    if (!holder.get(name).is_record())
        holder.set(name, make_ref<record>());
    return holder.get(name);
}

value set_mount(const value&, arguments given)
{
    if (!item_is_editable(argument(given, 0), "a weapon mod that doesn't exist"))
        return {};
    // This is the weapon's stored record, and the changes below go directly into it.
    record& weapon = stored_part(given[0], "weapon");
    if (!argument(given, 1).is_text())
        throw script_error("The position of an attachment has to be a text");
    // The points are converted before anything is changed, because a malformed point throws. The
    // weapon then keeps its places as they were.
    const ref<record> points = points_by_name(argument(given, 6));
    expect_places(list_of({given[1]}));
    mods_expect(mod_subject::item, argument(given, 2));
    // Creates the `mods` record and the place in it as needed. A place that is there already is
    // updated: points that this call doesn't name stay.
    const value mount = record_in(*record_in(weapon, "mods").as_record(), given[1].text());
    set_all(mount,
        {{"default_id", argument(given, 2)}, {"needed", argument_or(given, 3, true)}, {"x", argument_or(given, 4, 0)},
            {"y", argument_or(given, 5, 0)}});
    // Each point becomes a field of the place itself, beside `x` and `y`, and not a list within
    // it.
    for (const record::member& point : points->members())
        mount.as_record()->set(point.name, point.content);
    // Compiled once, after all the direct changes, so that the compiled item matches its record.
    item_compile(given[0]);
    return {};
}

// Returns the scripts for an event of a weapon, or null after reporting a mistake. `verb` is for the report about
// an unknown event.
mod_scripts* scripts_of(const value& id, const value& event_name, std::string_view verb)
{
    if (!item_is_editable(id, missing_weapon))
        return nullptr;
    stored_part(id, "weapon");
    // The pointer leads to the stored scripts of this weapon and event, so the two callers change
    // them in place.
    if (const std::optional<weapon_event> event = weapon_event_by_name(event_name.text()))
        return &mods_weapon_scripts(item_id(id), *event);
    // `verb` starts the sentence: with "add" it reads "add a weapon script event that doesn't
    // exist for the item", followed by the ID and the event's name.
    report_attempt(
        concat(verb, " a weapon script event that doesn't exist for the item, \"", id, "\", the invalid event provided was"),
        event_name);
    return nullptr;
}

value set_weapon_script(const value&, arguments given)
{
    if (mod_scripts* const scripts = scripts_of(argument(given, 0), argument(given, 1), "modify")) {
        // The last argument says whether the weapon has a handler for this event now. It has to be
        // read before `mods_set_script` replaces that handler.
        expect_function(given, 2, bool(scripts->single.func));
        mods_set_script(*scripts, function_or_empty(argument(given, 2)));
    }
    return {};
}

value add_weapon_script(const value&, arguments given)
{
    if (mod_scripts* const scripts = scripts_of(argument(given, 0), argument(given, 1), "add")) {
        // Adding doesn't depend on a handler that is already set, so none is mentioned here.
        expect_function(given, 2);
        mods_add_script(*scripts, function_or_empty(argument(given, 2)));
    }
    return {};
}

// Attachments

// Reads a list of weapons. A script may also give a single weapon without a list.
value weapons_argument(arguments given, std::size_t index)
{
    const value weapons = argument_or(given, index, make_ref<array>());
    // "ak_74" becomes ["ak_74"], while a list passes through unchanged. An omitted argument gives
    // an empty list, which both callers take to mean every weapon.
    return weapons.text().empty() ? weapons : list_of({weapons});
}

void fit_out_by_type(record& item, std::string_view type, const value& handguard_points)
{
    // Refers to the same record as the item's field, so what is set here changes the item. A type
    // without a branch below, such as "grip" or "stock", keeps what `create_attachment` gave it.
    const value part = item.get("weapon_mod");
    if (type == "scope") {
        set_all(part,
            {{"scope_image", no_scope_image}, {"scope_glance_mouse_dis_mult", usual_scope_leeway},
                {"scope_extend_view", usual_scope_view}, {"scope_mult_eff_range", usual_scope_range}});
    } else if (type == "laser") {
        // The colour sits in a part of its own, beside `weapon_mod`. By the formula in
        // `configure_laser`, 255 is [0, 0, 255], full blue.
        item.set("laser", record_of({{"color", 255}}));
        // No place is called "laser", so the list with the type's name is replaced by the four
        // places that can hold one.
        set_all(part, {{"position", list_of({"att_1", "att_2", "att_3", "att_4"})}});
    } else if (type == "silencer") {
        // A silencer takes the place of the muzzle brake, so its position differs from its type,
        // too.
        set_all(part, {{"silencer_sound", usual_silencer_sound}, {"position", list_of({"brake"})}});
    } else if (type == "handguard") {
        set_all(part, {{"handguard", points_by_name(handguard_points)}});
    }
}

value create_attachment(const value&, arguments given)
{
    if (!item_id_is_free(argument(given, 0), "a weapon mod"))
        return {};
    const value type = argument_or(given, 1, "grip"), weapons = weapons_argument(given, 8);
    // Starts from a complete grip. The list below then overwrites its figures, its position and
    // its weapons.
    const ref<record> item = copy_of_item("mod_ak74_grip_s_3");
    // The position is first the type's own name, which is right for a type that is also a place,
    // such as "stock" or "barrel". `weapon_all` is true just when no weapons are listed.
    set_all(item->get("weapon_mod"),
        {
            {"type", type},
            {"acc", argument_or(given, 2, 0)},
            {"damage", argument_or(given, 3, 0)},
            {"ergo", argument_or(given, 4, 0)},
            {"recoil", argument_or(given, 5, 0)},
            {"reload_speed", argument_or(given, 6, 0)},
            {"scope_optic", argument_or(given, 7, false)},
            {"position", list_of({type})},
            {"handguard", make_ref<record>()},
            {"scope_extend_view", 1},
            {"value", 5},
            {"weapon_id", weapons},
            {"weapon_all", weapons.size() == 0},
        });
    // Has to follow the general fields, because it overrides some of them: a scope's view goes
    // from 1 to 1.25, and a laser or silencer gets other positions.
    fit_out_by_type(*item, type.text(), argument(given, 9));
    // Checked only now, when the position is final. Before the step above, a silencer would have
    // been warned about, as "silencer" is its type and not its place.
    expect_places(item->get("weapon_mod")["position"]);
    expect_weapons(weapons);
    // Added last, when all fields are set, so no later write to the stored item is needed.
    add_to_own_category(given[0], item);
    return {};
}

value set_capacity(const value&, arguments given)
{
    if (!item_is_editable(argument(given, 0), "a weapon magazine that doesn't exist"))
        return {};
    // Asks only for a `weapon_mod` part, of whatever type, whereas `configure_magazine` insists on
    // the type "magazine".
    if (!has_part(given[0], "weapon_mod"))
        return report_attempt("modify a weapon mod that is not a weapon mod, must use \"WeaponModCreate()\"", given[0]);
    write_fields(given[0], "weapon_mod", {{"magazine_size", argument_or(given, 1, 30)}});
    return {};
}

value configure_weapons(const value&, arguments given)
{
    const value weapons = weapons_argument(given, 1);
    if (!item_is_editable(argument(given, 0), missing_attachment))
        return {};
    expect_weapons(weapons);
    // Replaces the whole list and doesn't add to it, so a weapon that is left out no longer fits.
    // The two fields have to be written together: ["ak_74"] goes with false, and an empty list
    // with true.
    write_fields(given[0], "weapon_mod", {{"weapon_id", weapons}, {"weapon_all", weapons.size() == 0}});
    return {};
}

// Reports a mistake of the mod when it returns false.
bool is_attachment_of_type(const value& id, std::string_view type)
{
    if (!item_is_editable(id, missing_attachment))
        return false;
    // Compares with the type stored in the item. Each configure function below needs this, since
    // its fields belong to one type of attachment.
    if (stored_part(id, "weapon_mod").get("type").text() == type)
        return true;
    report_attempt(concat("configure a weapon mod as a ", type, " that is not a ", type), id);
    return false;
}

void configure_magazine(const value& id, const value& ergo, const value& size, const value& reload_speed)
{
    // None of the three has a default here, so a script has to give them all, including those that
    // it doesn't want to change.
    if (is_attachment_of_type(id, "magazine"))
        write_fields(id, "weapon_mod", {{"ergo", ergo}, {"magazine_size", size}, {"reload_speed", reload_speed}});
}

value configure_scope(const value&, arguments given)
{
    if (!is_attachment_of_type(argument(given, 0), "scope"))
        return {};
    const value optic = argument_or(given, 1, false), image = argument_or(given, 5, no_scope_image);
    // Written with or without an optic. An omitted factor goes back to its usual value and doesn't
    // keep the one set earlier.
    write_fields(given[0], "weapon_mod",
        {
            {"scope_optic", optic},
            {"scope_glance_mouse_dis_mult", argument_or(given, 2, usual_scope_leeway)},
            {"scope_extend_view", argument_or(given, 3, usual_scope_view)},
            {"scope_mult_eff_range", argument_or(given, 4, usual_scope_range)},
        });
    // The image matters only to an optic. Without one, neither the argument nor the stored
    // `scope_image` is touched.
    if (optic.truthy()) {
        // The sprite is registered under its name before the scope refers to it. `mods_sprite_get`
        // reports a missing one here, so the next line can use the silent lookup, which then
        // stores false.
        register_shared_sprite(sprite_map::weapon_scopes, image, mods_sprite_get(image));
        write_fields(given[0], "weapon_mod", {{"scope_image", mods_sprite_value(image)}});
    }
    return {};
}

value configure_silencer(const value&, arguments given)
{
    // A call without a sound sets the usual one again.
    if (is_attachment_of_type(argument(given, 0), "silencer"))
        write_fields(given[0], "weapon_mod", {{"silencer_sound", argument_or(given, 1, usual_silencer_sound)}});
    return {};
}

value configure_laser(const value&, arguments given)
{
    if (!is_attachment_of_type(argument(given, 0), "laser"))
        return {};
    const value rgb = argument_or(given, 1, list_of({255, 255, 255}));
    // Checked before the three entries are read. Any entries after the third are ignored.
    if (!rgb.is_array() || rgb.size() < 3)
        throw script_error("A colour has to be a list of red, green and blue");
    // Packs the colour into one number, with red as the highest byte and blue as the lowest: [255,
    // 128, 0] gives 255 * 65536 + 128 * 256 + 0 = 16744448, and white gives 16777215.
    write_fields(given[0], "laser", {{"color", rgb.at(0).number() * 65536 + rgb.at(1).number() * 256 + rgb.at(2).number()}});
    return {};
}

// Glance types

bool is_amount(const value& v) { return v.is_number() && std::abs(v.number()) <= largest_item_amount; }
// A point is a pair of distance and factor. Both have to be numbers within the allowed amount.
bool is_curve_point(const value& v) { return is_amount(v.at(0)) && is_amount(v.at(1)); }
// The size is tested separately because `all_of` is true for an empty list, which would then pass
// as a curve without points.
bool is_curve(const value& v) { return v.is_array() && v.size() > 0 && std::ranges::all_of(*v.as_array(), is_curve_point); }

// Changes a field of a glance type, which weapons and ammunition name. Shots read these records directly, so a value of another
// type is refused, and a list is copied.
void configure_glance(const value& type, const value& field, const value& content)
{
    // Null when there is no glance type of that name, and nothing is changed then.
    record* const entry = gamedata("weapon_glance_stats").records->get(item_id(type)).as_record();
    if (!entry) {
        report_attempt("modify a weapon glance type that doesn't exist", type);
        return;
    }
    const key name(to_text(field));
    // The value stored now decides what is allowed: a number can only be replaced by a number, and
    // a curve by a curve. For a field that holds 1.5, the list [[0, 1]] is reported and 1.5 stays.
    // A field that is neither, or that doesn't exist yet, takes any value.
    const value before = entry->get(name);
    if (is_amount(before) && !is_amount(content))
        report_attempt(concat("set the glance value \"", field, "\" to something that is not a usable number"), type);
    else if (is_curve(before) && !is_curve(content))
        report_attempt(
            concat("set the glance curve \"", field, "\" to something that is not a list of [distance, factor]"), type);
    else
        entry->set(name, deep_copy(content));
}

// clang-format off
constexpr mod_function weapon_functions[] = {
    {"WeaponCreate(id, type = \"rifle\", moddable, ammo, caliber)",
        "Makes a weapon with the figures of \"ak_74\" and no places for attachments. `ammo` is the id of its usual ammunition; without "
        "a `caliber` nothing fits it.", create_weapon},
    {"WeaponCopy(id, source_id)", "Makes a copy of a weapon, or of any other item, without its name, description and sprites. The "
        "attachments that fit the weapon now fit the copy, too.", mod_call<copy_weapon>},
    {"WeaponGetDamage(id)", "The damage of a shot, without attachments.", get<"damage">},
    {"WeaponGetCaliber(id)", "The id of its calibre.", get<"caliber", answer_type::name>},
    {"WeaponGetRateOfFire(id)", "The frames between two shots.", get<"rate_of_fire">},
    {"WeaponGetReloadTime(id)", "The frames of a reload, between its sounds.", get<"reload_time">},
    {"WeaponGetRecoil(id)", "The recoil, without attachments.", get<"recoil">},
    {"WeaponGetErgonomics(id)", "The ergonomics, without attachments.", get<"ergo">},
    {"WeaponGetPrecision(id)", "The precision, without attachments.", get<"precisione">},
    {"WeaponGetFireMode(id)", "Its fire mode.", get<"fire_mode", answer_type::name>},
    {"WeaponGetReloadType(id)", "How it is loaded.", get<"reload_type", answer_type::name>},
    {"WeaponGetWeaponType(id)", "Its type.", get<"type", answer_type::name>},
    {"WeaponIsModdable(id)", "Whether it takes attachments.", get<"moddable", answer_type::flag>},
    {"WeaponSetDamage(id, damage)", "The damage of a shot.", set<"damage">},
    {"WeaponSetCaliber(id, caliber)", "Ammunition of this calibre fits it.", set_id<"caliber", mod_subject::caliber>},
    {"WeaponSetAmmo(id, ammo)", "The id of the ammunition that a new one is set up for.", set_id<"ammo", mod_subject::item>},
    {"WeaponSetRateOfFire(id, frames)", "The time between two shots, at least 1.", set<"rate_of_fire">},
    {"WeaponSetReloadTime(id, frames)", "The time of a reload, between its sounds.", set<"reload_time">},
    {"WeaponSetRecoil(id, recoil)", "With its attachments it counts from 0 to 300.", set<"recoil">},
    {"WeaponSetErgonomics(id, ergonomics)", "With its attachments it counts from 0 to 100.", set<"ergo">},
    {"WeaponSetPrecision(id, precision)", "With its attachments it counts from 0 to 100.", set<"precisione">},
    {"WeaponSetFireMode(id, mode)", "\"automatic\", \"semi_automatic\" or \"bolt_action\".", set_choice<"fire_mode", fire_modes>},
    {"WeaponSetReloadType(id, type)", "\"magazine\", or round by round: \"shotgun_single\" or \"sniper_single\".", set_choice<"reload_type", reload_types>},
    {"WeaponSetModdable(id, flag)", "Whether it takes attachments.", set<"moddable">},
    {"WeaponSetWeaponType(id, type)",
        "\"pistol\", \"smg\", \"shotgun\", \"rifle\", \"dmr\" or \"sniper\": its mastery, its page at traders and its ranges. A type "
        "that the game doesn't know shoots like a rifle.", mod_call<set_weapon_type>},
    {"WeaponSetSounds(id, sound = \"snd_ak_74\", sound_mag_in = \"snd_ak_mag_in\", sound_mag_out = \"snd_ak_mag_out\", sound_cocking = \"snd_cocking\")",
        "The names of its sounds. A reload waits for each of its sounds to end.", set_sounds},
    {"WeaponSetWeaponModData(id, position, default_id, needed = true, x = 0, y = 0, points = [])",
        "Gives it a place for an attachment, in pixels on its inventory sprite: \"stock\", \"grip\", \"barrel\", \"handguard\", \"magazine\", "
        "\"scope\", \"brake\" or \"att_1\" to \"att_4\". A new weapon comes with `default_id` there, or with nothing for \"no_item\". It "
        "can't fire while a `needed` place is empty.", set_mount},
    {"WeaponSetScript(id, event, handler)",
        "Sets the weapon's one handler of \"bullet_spawn\" (called with the last bullet of a shot), \"weapon_fire\" (with the shooter) "
        "or \"weapon_reload\" (with the player), in place of any mod's earlier one.", set_weapon_script},
    {"WeaponAddScript(id, event, handler)", "Adds a handler that runs after the one of `WeaponSetScript` and those added before.", add_weapon_script},
    {"WeaponTypeGlanceConfigure(type, key, value)",
        "Changes a field of a glance type in weapon_glance_stats.json, for all weapons and ammunition that use it. A number stays a "
        "number, a curve a list of [distance, factor].", mod_call<configure_glance>},

    {"WeaponModCreate(id, type = \"grip\", acc = 0, damage = 0, ergo = 0, recoil = 0, reload_speed = 0, scope_optic = false, weapons = [], handguard_points = [])",
        "Makes an attachment: \"stock\", \"grip\", \"barrel\", \"handguard\", \"magazine\", \"scope\", \"brake\", \"silencer\" or \"laser\". The "
        "figures are added to the weapon's. It fits the listed `weapons`, or all. A handguard offers its points, each as [\"att_1\", x, y].",
        create_attachment},
    {"WeaponModCompatibleWeaponsConfigure(id, weapons = [])", "The ids of all weapons that an attachment fits, also of copies; none for every weapon.", configure_weapons},
    {"WeaponSetMagazineModCapacity(id, capacity = 30)", "The rounds that a magazine holds, up to 999.", set_capacity},
    {"WeaponModMagazineConfigure(id, ergo, magazine_size, reload_speed)",
        "A magazine's ergonomics, its rounds and the frames that it adds to a reload.", mod_call<configure_magazine>},
    {"WeaponModScopeConfigure(id, optic = false, glance_mouse_dis_mult = 1.15, extend_view = 1.25, mult_eff_range = 1.25, image = \"s_vuoto\")",
        "A scope's factors on the leeway of aiming, on the view and on the range. While the player aims, an `optic` shows "
        "the sprite `image`, such as \"s_scope_pso\", and black around it.",
        configure_scope},
    {"WeaponModSilencerConfigure(id, sound = \"snd_sil_556x45_1\")", "The name of the sound of a silenced shot.", configure_silencer},
    {"WeaponModLaserConfigure(id, rgb = [255, 255, 255])", "The colour of a laser's ray, as red, green and blue from 0 to 255.", configure_laser},
};
// clang-format on

}

// A constexpr object at this level is private to its file by default. `extern` makes it visible to
// the code that collects the families.
extern constexpr mod_api_family weapons_api{"Weapons and attachments",
    "Weapons and attachments are items: their names, prices and sprites are set as for any item. Asked about an item that is no "
    "weapon, the queries answer 0, false or undefined. Setters and creators answer nothing. `examples/nail_gun` is a whole weapon.\n\n"
    "The game's scopes, foregrips, lights and lasers fit every weapon that has a place for them. Its other attachments fit the weapons in "
    "their lists: a copy stands there beside its source, while for a weapon made by `WeaponCreate` a mod changes such a list or makes "
    "attachments of its own.",
    weapon_functions};
