/*
 * Switches instances between awake and asleep by area, by kind or singly; each way ends in
 * set_asleep(). Sleeping by area walks the list of active instances, while waking by area searches
 * the cells of the spatial index. Both ask outside(), so they agree on which instances belong to
 * an area.
 */
#include "engine/world/sleep.h"

#include "engine/space/space.h"
#include "engine/world/world_parts.h"

namespace {
bool outside(const space_entry& entry, const rectangle& area)
{
    return entry.has_mask ? !entry.box.overlaps(area) : !area.contains({entry.box.left, entry.box.top});
}

void wake_cells(space_grid& grid, const rectangle& area)
{
    space_index& index = space();
    for (int row = grid.row(area.top); row <= grid.row(area.bottom); ++row)
        for (int column = grid.column(area.left); column <= grid.column(area.right); ++column) {
            const space_cell& cell = grid.at(column, row);
            // Cells reach beyond the area, so each entry is tested against the area itself.
            for (int i = 0; i < cell.count(); ++i)
                if (const space_entry& entry = index.entries[cell.slot(i)]; !entry.active && !outside(entry, area))
                    set_asleep(*entry.object, false);
        }
}
}

void sleep_all()
{
    // members() is called once, before the loop, because it may close gaps and move the entries
    // being walked.
    for (const age_list::entry& member : members_of(everybody).active.members())
        set_asleep(*member.object, true);
}

void wake_all() { wake_kind(everybody); }

void sleep_outside(const rectangle& area, const instance* except)
{
    const space_index& index = space();
    for (const age_list::entry& member : members_of(everybody).active.members())
        if (member.object != except && outside(index.entries[core_of(*member.object).slot], area))
            set_asleep(*member.object, true);
}

void wake_inside(const rectangle& area)
{
    // Barriers and other instances are kept in separate grids, so both are searched.
    wake_cells(space().barriers, area);
    wake_cells(space().others, area);
}

void sleep(instance_id id)
{
    if (instance* i = find_instance(id))
        set_asleep(*i, true);
}

void wake(instance_id id)
{
    if (instance* i = find_instance(id))
        set_asleep(*i, false);
}

void sleep_kind(kind_id kind)
{
    for (instance& i : each(kind))
        set_asleep(i, true);
}

void wake_kind(kind_id kind)
{
    // Without `asleep_too` the walk would pass over the very instances to be woken.
    for (instance& i : each(kind, who::asleep_too))
        set_asleep(i, false);
}
