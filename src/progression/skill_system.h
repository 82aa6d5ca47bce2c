#pragma once
// A set of named skills, each with a value between 0 and its own maximum. The slot keeps it as one JSON text.

#include "core/value.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

// A gun skill on a pip of a mastery. Pips count from 0.
struct skill_placement {
    key gun_type, mastery_type;
    int mastery_pip = 0;
};

struct skill_system_skill {
    key name;
    double value = 0, value_max = 1;
    std::vector<skill_placement> meta_skill_mastery = {};
};

// A skill that the set doesn't hold has the value 0, and changing it returns false.
class skill_system {
public:
    // Adds the skill unless it is there already. Returns its place in `all()`, which is valid until the next `load`.
    std::size_t create(key skill, double value = 0, double value_max = 1);
    std::span<const skill_system_skill> all() const { return skill_data_; }

    const skill_system_skill* get_data(key skill) const;
    skill_system_skill* get_data(key skill);
    double get_value(key skill) const;
    double get_value_dec(key skill) const;  // as a share of its maximum
    bool set(key skill, double value);

    // The set is stored under that name in "general"/"player". Damaged parts of the
    // stored text are left out or brought into range, and logged.
    void load(std::string_view name);
    void save(std::string_view name) const;

private:
    std::vector<skill_system_skill> skill_data_;
};

// The limit of ranks, which is more than any screen could show. Data and saves that ask for more get this many.
constexpr int most_skill_ranks = 100;
