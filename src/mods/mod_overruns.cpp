/*
 * Counts the overruns of each function by its address: after two it may still be called, after the
 * third it is given up until `mods_forget_overruns` clears the counts.
 */
#include "mods/mod_overruns.h"

#include "core/find.h"
#include "core/lifetime.h"

#include <map>

namespace {

struct overruns {
    ref<function> code;  // held, so that no new function can get the same address
    int count = 0;
};
run_state<std::map<const function*, overruns>> noted_overruns;

}

void mods_note_overrun(const ref<function>& code)
{
    overruns& noted = (*noted_overruns)[code.get()];
    noted.code = code;
    ++noted.count;
}

bool mods_is_given_up(const function& code)
{
    const auto* found = find_in(*noted_overruns, &code);
    return found && found->count >= most_overruns;
}

void mods_forget_overruns() { noted_overruns->clear(); }
