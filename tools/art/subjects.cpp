#include "subjects.h"

// The build lists the files of subjects/ in subject_list.h, as SUBJECT(name).
#define SUBJECT(name) void name(album& art);
#include "subject_list.h"
#undef SUBJECT

std::span<const subject> subjects()
{
#define SUBJECT(name) {#name, name},
    static constexpr subject list[] = {
#include "subject_list.h"
    };
    return list;
}
