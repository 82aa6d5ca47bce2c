#pragma once
// The tuning keys by their names, for code that reads profiles from files. The AI itself reads the members of `ai::tuning`.

#include "ai/profile/tuning.h"
#include "core/value.h"

#include <span>
#include <vector>

namespace ai {

struct tuning_key {
    enum class accepts { yes_or_no, whole, number, positive };

    key name;
    accepts type;
    double fallback, lowest, highest;  // switches are 0 and 1
    double (*read)(const tuning& from);
    void (*write)(tuning& into, double amount);

    bool takes(const value& given) const;
};

struct tuning_group {
    key name;
    std::vector<tuning_key> keys;

    const tuning_key* find(key wanted) const;  // null for an unknown one
    void reset(tuning& into) const;
};

std::span<const tuning_group> tuning_groups();
const tuning_group* find_tuning_group(key name);  // null for an unknown one

}
