#include "progression/skills.h"

#include "core/log.h"

namespace {

template <typename T> T without_skills(T answer)
{
    NOT_BUILT("skills");
    return answer;
}

}

std::optional<int> skill_get_index(const value& name) { return without_skills(name.whole()); }
std::string skill_get_name(int) { return without_skills(""); }
std::string skill_get_description_a(int) { return without_skills(""); }
double skill_get_level(int) { return without_skills(0); }
int skill_get_max_level(int) { return without_skills(0); }
bool skill_can_specialize(int) { return without_skills(false); }
int skill_get_specialization(int skill) { return without_skills(skill); }
bool level_up_skill(int, double) { return without_skills(false); }
bool respec_skill(int) { return without_skills(false); }
