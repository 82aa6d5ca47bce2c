#pragma once
// What many kinds of containers can hold. Both fill the list `items` of a container type, rows of {item, rarity}.

#include "core/value.h"

void chest_setup_hidden_stash(record& type);
void chest_setup_human_general(record& type);
