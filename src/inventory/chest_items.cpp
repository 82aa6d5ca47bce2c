/*
 * Both functions put a new, empty array into the field `items` of a container type.
 */
#include "inventory/chest_items.h"

#include "core/log.h"

void chest_setup_hidden_stash(record& type)
{
    NOT_BUILT("loot of hidden stashes");
    type.set("items", make_ref<array>());
}

void chest_setup_human_general(record& type)
{
    NOT_BUILT("loot that people carry");
    type.set("items", make_ref<array>());
}
