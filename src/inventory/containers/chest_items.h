#pragma once
// Two lists of items that many types of containers share. Each function puts its list into the field `items` of a
// type, as rows of {item, rarity}.

#include "core/value.h"

void chest_setup_hidden_stash(record& type);
void chest_setup_human_general(record& type);
