/*
 * Shows the base in the hub and hands out what its modules produce. Each square compares the
 * module in its slot with what it last showed, and on a change it clears the old furniture and
 * builds the template for the new level. An output passes through two stages: take_base_output()
 * creates the container and notes it in memory, and note_container_opened() turns the note into
 * stored flags.
 */
#include "progression/base_slots.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "environment/light/static_shadows.h"
#include "foundation/helpers.h"
#include "foundation/save_database.h"
#include "player/player.h"
#include "progression/base_module_table.h"
#include "world/families.h"
#include "worldgen/steps/cells.h"
#include "worldgen/templates/building_templates.h"

#include <algorithm>
#include <vector>

using worldgen::tile_size;

namespace {

// Holds two sorts of keys, "slot_" with the number of the slot, and the name of the module. The
// readers and note_container_opened() must build them alike.
constexpr const char* taken_section = "Module preso";
constinit kind_ref base_parent{"base_parent"};

// Slot and module are copied when the container is created, so the right flags are written even if
// the module was moved before the container is opened.
struct unopened_output {
    instance_id container;
    int slot;
    base_component module;
};
room_state<std::vector<unopened_output>> unopened_outputs;

// Null for a module that produces nothing.
const char* output_container_of(base_component module)
{
    switch (module) {
    // Levels 2 and 3 of the forge share the second container.
    case base_component::forge: return base_module_get_level(module) > 1 ? "chest_material_2" : "chest_material";
    case base_component::scavenger: return "chest_scav";
    case base_component::garden: return "chest_garden";
    case base_component::ammo: return "chest_ammo";
    default: return nullptr;
    }
}

// The module has a flag beside that of its slot, or it would deliver again in each slot that it is moved to.
bool has_delivered_today(base_component module)
{
    // A container that waits unopened counts as delivered, so the module can't give a second one
    // in the same room. Once it is opened, the stored flag takes over.
    return contains(*unopened_outputs, module, &unopened_output::module)
        || db_read_ext("general", taken_section, base_component_to_name(module)).truthy();
}

}

void base_slot::list_fields(field_table& fields)
{
    fields.compute<base_slot>("slot", [](const base_slot& square) { return square.slot; });
    fields.compute<base_slot>("id_base", [](const base_slot& square) { return square.id_base; });
    fields.compute<base_slot>("lvl_now", [](const base_slot& square) { return square.lvl_now; });
    fields.add("preso", &base_slot::preso);
}

void base_slot::on_create()
{
    // The names count from 1 and the slots from 0, so "base_slot_3" gets slot 2. A kind without
    // such a name keeps -1, which check() treats as an empty slot.
    for (int number = 0; number < base_slot_count; ++number)
        if (facts_of(kind()).name == concat("base_slot_", number + 1))
            slot = number;
    set_scale(side / tile_size);
    set_timer(timer_check, 1);
    // Until this timer has run, preso keeps its initial true and the square offers no output.
    set_timer(timer_read_flag, 2);
}

void base_slot::on_timer(int number)
{
    switch (number) {
    case timer_check: return check();
    case timer_read_flag: preso = db_read_ext("general", taken_section, concat("slot_", slot), false).truthy(); return;
    case timer_shadows: return repaint_static_shadows();
    default: return instance::on_timer(number);
    }
}

void base_slot::check()
{
    // The test for a negative slot comes first, so base_get_occupied() isn't asked about -1.
    // Setting the level to 0 makes the same module count as a change when it comes back, and it is
    // built again.
    if (slot < 0 || !base_get_occupied(slot)) {
        destroy_base_decor();
        lvl_now = 0;
        return;
    }
    const base_component module = base_get_module(slot);
    const int level = base_module_get_level(module);
    // Must be worked out before the two fields are overwritten. At level 0 nothing is shown, so
    // another module at level 0 needs no rebuilding, while a change from one module to another at
    // level 2 does.
    const bool unchanged = level == lvl_now && (module == id_base || level == 0);
    id_base = module;
    lvl_now = level;
    if (unchanged)
        return;
    destroy_base_decor();
    // A module without furniture, such as the storage, still has the old pieces cleared away
    // above.
    if (const std::string_view furniture = base_module_table(module).furniture; level > 0 && !furniture.empty()) {
        building_deserialize(concat(furniture, level), cell_of(x(), tile_size), cell_of(y(), tile_size));
        set_timer(timer_shadows, 2);
        make_way_for_player();
    }
}

void base_slot::destroy_base_decor()
{
    // Pieces that are asleep have to be included, or they would stay behind under the new
    // furniture.
    for (instance& piece : each(family::decor_parent, who::asleep_too)) {
        // A piece belongs to the square by its position alone, with offsets from 0 to 48 px in
        // both directions and the edges included. Pieces of exactly the solid kind are left
        // standing.
        const point within = piece.position() - position();
        if (within.x >= 0 && within.x <= side && within.y >= 0 && within.y <= side && !is_exactly(piece.kind(), family::solid)) {
            destroy(piece);
            set_timer(timer_shadows, 2);
        }
    }
}

// Furniture that appears where the player stands would hold him fast. This moves
// him to the aisle below the square, which is always free.
void base_slot::make_way_for_player() const
{
    // Works only after the furniture was built, as it asks whether the player now touches
    // something solid. The test for this square keeps the others from moving him too.
    player* const builder = local_player();
    if (builder && overlap(*builder, base_parent) == this && overlap(*builder, family::solid))
        builder->set_position(position() + point{side / 2, side + tile_size / 2});
}

void base_slots_check() { set_timers(base_parent, base_slot::timer_check, 1); }

void base_slots_restock()
{
    // Without this, a module whose container was never opened would still count as delivered on
    // the new day.
    unopened_outputs->clear();
    set_timers(base_parent, base_slot::timer_read_flag, 1);
}

bool base_slot_has_output(const instance& square)
{
    // The cast isn't checked, so the caller must pass a base_slot. The saved data is read last,
    // only when the other tests have passed.
    const auto& place = static_cast<const base_slot&>(square);
    return place.lvl_now > 0 && !place.preso && output_container_of(place.id_base) && !has_delivered_today(place.id_base);
}

void take_base_output(instance& square, point where)
{
    // Asked again here, so a second call creates nothing, and the name of the container below
    // can't be null.
    if (!base_slot_has_output(square))
        return;
    auto& place = static_cast<base_slot&>(square);
    const instance& output = create(kind_by_name(output_container_of(place.id_base)), where);
    // This blocks the square, and the entry below blocks the module in any other square.
    place.preso = true;
    unopened_outputs->push_back({output, place.slot, place.id_base});
}

void note_container_opened(instance_id container)
{
    const auto found = std::ranges::find(*unopened_outputs, container, &unopened_output::container);
    // Most containers don't come from a module; for those the save isn't touched.
    if (found == unopened_outputs->end())
        return;
    db_open("general");
    db_write(taken_section, concat("slot_", found->slot), true);
    db_write(taken_section, base_component_to_name(found->module), true);
    db_close();
    // Has to come last, since the writes above still read the entry.
    unopened_outputs->erase(found);
}
