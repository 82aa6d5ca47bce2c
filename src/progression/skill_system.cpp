/*
 * Keeps named skills in a vector that is searched by name, and turns it into one JSON text and
 * back. Loading replaces the whole set and brings the numbers of each skill into range, so a
 * damaged skill or placement is dropped or mended alone while the readable rest stays. Reading and
 * changing a value go through `get_data`.
 */
#include "progression/skill_system.h"

#include "core/find.h"
#include "core/json.h"
#include "core/log.h"
#include "foundation/save_database.h"

#include <algorithm>

namespace {

double within(const value& stored, double least, double most, key skill)
{
    // For example, a stored `value_max` of 250 is taken as 100 and logged.
    const double taken = std::clamp(stored.number(least), least, most);
    if (!stored.is_number() || taken != stored.number())
        trace("Warning! The save's skill \"", skill.view(), "\" has ", stored, ", taken as ", taken);
    return taken;
}

skill_system_skill read_skill(key name, const value& stored)
{
    skill_system_skill skill{name};
    // The maximum has to be read first because it bounds the value: a stored 7 of 5 becomes 5 of
    // 5.
    skill.value_max = within(stored["value_max"], 1, most_skill_ranks, name);
    skill.value = within(stored["value"], 0, skill.value_max, name);
    const value placements = stored["meta_skill_mastery"];
    for (std::size_t i = 0; i < placements.size(); ++i) {
        const value placed = placements.at(i);
        // The fallback of -1 lies outside the range tested below, so it drops the placement.
        const int pip = placed["mastery_pip"].whole(-1);
        if (placed["gun_type"].is_text() && placed["mastery_type"].is_text() && pip >= 0 && pip < most_skill_ranks)
            skill.meta_skill_mastery.push_back({key(placed["gun_type"].text()), key(placed["mastery_type"].text()), pip});
        else
            trace("Warning! The save's skill \"", name.view(), "\" loses the damaged placement ", placed);
    }
    return skill;
}

ref<record> as_record(const skill_system_skill& skill)
{
    auto placements = make_ref<array>();
    for (const skill_placement& placed : skill.meta_skill_mastery)
        placements->push(ref(new record{
            {"gun_type", placed.gun_type}, {"mastery_type", placed.mastery_type}, {"mastery_pip", placed.mastery_pip}}));
    return ref(new record{
        {"name", skill.name}, {"value", skill.value}, {"value_max", skill.value_max}, {"meta_skill_mastery", placements}});
}

}

std::size_t skill_system::create(key skill, double value, double value_max)
{
    if (!get_data(skill))
        skill_data_.push_back({skill, value, std::clamp<double>(value_max, 1, most_skill_ranks)});
    // Looked up again after the insertion, which may have moved the elements. The distance from
    // the first element is the index.
    return get_data(skill) - skill_data_.data();
}

const skill_system_skill* skill_system::get_data(key skill) const
{
    return find_in(skill_data_, skill, &skill_system_skill::name);
}

skill_system_skill* skill_system::get_data(key skill)
{
    // The cast only takes away the const that `as_const` added. The object itself isn't const in
    // this overload.
    return const_cast<skill_system_skill*>(std::as_const(*this).get_data(skill));
}

double skill_system::get_value(key skill) const
{
    const skill_system_skill* found = get_data(skill);
    return found ? found->value : 0;
}

double skill_system::get_value_dec(key skill) const
{
    const skill_system_skill* found = get_data(skill);
    // `create` and `load` keep the maximum at 1 or more, so this doesn't divide by zero. A value
    // of 3 of 5 gives 0.6.
    return found ? found->value / found->value_max : 0;
}

bool skill_system::set(key skill, double value)
{
    skill_system_skill* found = get_data(skill);
    if (found)
        found->value = std::clamp(value, 0.0, found->value_max);
    return found != nullptr;
}

void skill_system::load(std::string_view name)
{
    skill_data_.clear();
    const value stored = json_parse(db_read_ext("general", "player", name, "{}").text()).content;
    // The set was cleared above, so it stays empty here.
    if (!stored.is_record())
        return trace("Warning! The save's \"", name, "\" can't be read, and begin anew");
    for (const auto& [id, skill] : stored.as_record()->members()) {
        if (skill.is_record())
            skill_data_.push_back(read_skill(id, skill));
        else
            trace("Warning! The save's skill \"", id.view(), "\" can't be read, and begins anew");
    }
}

void skill_system::save(std::string_view name) const
{
    auto by_id = make_ref<record>();
    // The member's key is what brings the name back, as `read_skill` doesn't look at the "name"
    // inside the record.
    for (const skill_system_skill& skill : skill_data_)
        by_id->set(skill.name, as_record(skill));
    db_write_ext("general", "player", name, json_write_compact(by_id));
}
