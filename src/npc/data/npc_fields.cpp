/*
 * Turns the macro list of NPC fields into an array of interned keys, so that a field's enum value
 * is also the index of its key.
 */
#include "npc/data/npc_fields.h"

namespace {

std::span<const key> all_fields()
{
#define X(name) key(#name),
    static const key names[] = {MORVAST_NPC_FIELDS(X)};
#undef X
    return names;
}

}

key npc_field_name(npc_field field) { return all_fields()[static_cast<std::size_t>(field)]; }

std::span<const key> __npc_data_fields() { return all_fields(); }

std::span<const key> __npc_data_shared_fields()
{
    static const key names[] = {key("alert_visual_distance_h"), key("recoil_crosshair_speed"), key("recoil_crosshair_speed_max"),
        key("recoil_radius_decrease")};
    return names;
}
