#include "subjects.h"

// The build lists the files of subjects/ in subject_list.h, as SUBJECT(name).
// clang-format off
#define SUBJECT(name) namespace name { void draw(album& art); }
// clang-format on
#include "subject_list.h"
#undef SUBJECT

std::span<const subject> subjects()
{
#define SUBJECT(name) {#name, name::draw},
    static constexpr subject list[] = {
#include "subject_list.h"
    };
    return list;
}
