/*
 * Holds the base as two arrays, the levels by kind of module and the contents by slot, and moves
 * them to and from the save database. A slot only names its module, so taking a module out doesn't
 * touch its level. Installing and uninstalling follow one path: test the place and the slot,
 * change the slot, run `base_slots_check`, then save. Setting a level takes a shorter path without
 * saving, so the new level reaches the save with the next `save_skill_and_base`.
 */
#include "progression/hub_base.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "foundation/helpers.h"
#include "foundation/language.h"
#include "foundation/save_database.h"
#include "game_ui/message_box.h"
#include "mods/mod_events.h"
#include "progression/base_module_table.h"
#include "progression/base_slots.h"
#include "progression/figures.h"
#include "progression/skill_factor_table.h"
#include "progression/skills.h"
#include "progression/stored_numbers.h"
#include "world/location.h"

#include <algorithm>
#include <array>

namespace {

enum class slot_use : int { free, locked, occupied };  // as saves have them

// The module is `none` unless the slot is occupied.
struct slot_content {
    slot_use use = slot_use::free;
    base_component module = base_component::none;
};

// A fresh value is already a valid new base, with the storage in slot 0 and the levels at 0.
// `base_reset` and `base_load` both start from it.
struct hub_base {
    std::array<int, base_module_count()> levels = {};
    std::array<slot_content, base_slot_count> slots = {{{slot_use::occupied, base_component::storage}}};
};
slot_state<hub_base> base;

// A wrong number must stop at the error, since the line after it indexes the array without another
// check.
slot_content& slot_at(int slot)
{
    if (slot < 0 || slot >= base_slot_count)
        trace_error("Slot index invalid (", slot, ")");
    return base->slots[slot];
}

// The table is asked first because `none` is -1 and would index before the array.
int& level_of(base_component module)
{
    base_module_table(module);  // stops the game for an unknown one
    return base->levels[static_cast<int>(module)];
}

// Leaves out `none` and `not_a_base`, so numbers 1 to 12 pass. The level functions are wider and
// also take `not_a_base`.
bool is_real(base_component module)
{
    return module > base_component::not_a_base && static_cast<int>(module) < base_module_count();
}

// Fills the figures in the text by name: `stash_pages` has its own table by level, and other names
// go to `module_figure`. The level is used as an index, and the callers pass 1 up to the maximum.
std::string description_of_level(base_component module, int level)
{
    return text_with_figures(base_module_table(module).level_descriptions[level], [=](std::string_view name) {
        return name == "stash_pages" ? stash_pages_at_level[level] : module_figure(module, level, name);
    });
}

// Returns false so that callers can show the reason and leave in one statement.
bool refuse(const char* why)
{
    draw_text_with_box(why);
    return false;
}

// Accepts an occupied slot only with a real module that no slot holds yet. If a save has the bed
// in slots 2 and 4, slot 2 keeps it and slot 4 comes out free. A missing module number is read as
// -1, which is `none`.
slot_content stored_slot(int slot)
{
    const std::string name = std::to_string(slot);
    const auto use = slot_use(stored_whole("Base slot occupato", name, 0, 0, static_cast<int>(slot_use::occupied)));
    const auto module = base_component(db_read_ext("general", "Base slot", name).whole(-1));
    if (use == slot_use::occupied && is_real(module) && !base_module_get_installed(module))
        return {use, module};
    if (use == slot_use::occupied || module != base_component::none)
        trace("Warning! The save's base slot ", slot, " can't hold module ", static_cast<int>(module), ", and is emptied");
    // A locked slot stays locked even if the save named a module for it; only the module is
    // dropped.
    return {use == slot_use::locked ? use : slot_use::free};
}

// Needs the database to be open already, which `save_skill_and_base` sees to.
void base_write()
{
    for (int kind = 0; kind < base_module_count(); ++kind)
        db_write("Base", std::to_string(kind), base->levels[kind]);
    for (int slot = 0; slot < base_slot_count; ++slot) {
        db_write("Base slot", std::to_string(slot), static_cast<int>(base->slots[slot].module));
        db_write("Base slot occupato", std::to_string(slot), static_cast<int>(base->slots[slot].use));
    }
}

}

// The search starts at number 0, so the name of `not_a_base` is found too. Callers that need a
// module to build must still rule it out.
std::optional<base_component> base_find_component(std::string_view name)
{
    for (int kind = 0; kind < base_module_count(); ++kind)
        if (base_component_to_name(base_component(kind)) == name)
            return base_component(kind);
    return std::nullopt;
}

std::string_view base_component_to_name(base_component module) { return base_module_table(module).kind_name; }

void base_reset() { *base = {}; }

void base_load()
{
    base_reset();
    for (int kind = 0; kind < base_module_count(); ++kind)
        base->levels[kind] = stored_whole("Base", std::to_string(kind), 0, 0, base_module_get_max_level(base_component(kind)));
    // The slots are filled in ascending order, because `stored_slot` looks for duplicates among
    // those already filled. Slot 0 isn't read: it keeps the storage from the reset, so a second
    // storage in a later slot is turned down.
    for (int slot = 1; slot < base_slot_count; ++slot)
        base->slots[slot] = stored_slot(slot);
}

// Skills and base go into the same database, so one opening and closing covers both.
void save_skill_and_base()
{
    db_open("general");
    skills_write();
    base_write();
    db_close();
}

bool base_install(base_component module, int slot, bool announce)
{
    if (!is_in_hub())
        return refuse("You can only install modules in the bunker");
    // With `announce` false this returns false without a message. The message about the bunker
    // above is shown either way.
    if (base_module_get_installed(module))
        return announce && refuse("Already installed!");
    // A locked slot isn't free either, so it is refused here without a word, like an unknown
    // module.
    if (!is_real(module) || !base_get_free(slot))
        return false;
    slot_at(slot) = {slot_use::occupied, module};
    base_slots_check();
    save_skill_and_base();
    // Sent last, so the slot is already filled and saved when mods hear of it.
    mods_perform_event("base_module_built", base_component_to_name(module), slot, base_module_get_level(module));
    return true;
}

bool base_uninstall(int slot)
{
    if (!is_in_hub())
        return refuse("You can only uninstall modules in the bunker");
    if (!base_get_occupied(slot))
        return false;
    // Goes by the module and not by the slot number.
    if (base_get_module(slot) == base_component::storage)
        return refuse("Storage module cannot be uninstalled");
    slot_at(slot) = {};
    base_slots_check();
    save_skill_and_base();
    return true;
}

base_component base_get_module(int slot) { return slot_at(slot).module; }
bool base_get_free(int slot) { return slot_at(slot).use == slot_use::free; }
bool base_get_occupied(int slot) { return slot_at(slot).use == slot_use::occupied; }

std::optional<int> base_find_slot(base_component module)
{
    for (int slot = 0; slot < base_slot_count; ++slot)
        if (base_get_occupied(slot) && base_get_module(slot) == module)
            return slot;
    return std::nullopt;
}

bool base_module_get_installed(base_component module) { return base_find_slot(module).has_value(); }
int base_module_get_level(base_component module) { return level_of(module); }
int base_module_get_max_level(base_component module) { return base_module_table(module).max_level; }

// Looks at levels only: a module at its highest level counts even while it isn't installed.
bool base_is_complete()
{
    for (int kind = 0; kind < base_module_count(); ++kind)
        if (base->levels[kind] < base_module_get_max_level(base_component(kind)))
            return false;
    return true;
}

// A level outside the range is pulled to its nearest end, so with a maximum of 3 a request for 5
// gives 3.
void base_module_set_level(base_component module, int level)
{
    level_of(module) = std::clamp(level, 0, base_module_get_max_level(module));
    base_slots_check();
}

std::string base_module_get_name(base_component module) { return language_get_string(base_module_table(module).name); }
sprite_id base_module_get_sprite(base_component module) { return sprite_id(base_module_table(module).sprite); }

std::string base_module_get_description(base_component module)
{
    return language_get_string(base_module_table(module).description);
}

// Level 0 has no text of its own, and tells the player to craft the kit instead. At level 1 of 3
// the result is the text of level 1, then the heading with 2 and the text of level 2. At the
// maximum nothing follows, which also keeps level + 1 within the table.
std::string base_module_get_description_level(base_component module)
{
    const int level = base_module_get_level(module);
    const std::string now = level == 0 ? language_get_string("base.module.desc.craft_the_corresponding_kit_to_built")
                                       : description_of_level(module, level);
    if (level == base_module_get_max_level(module))
        return now;
    return concat(
        now, "\n\n", language_get_string("ui.next_level"), ": ", level + 1, "\n", description_of_level(module, level + 1));
}
