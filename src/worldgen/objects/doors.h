#pragma once
// Locked doors. Each stands on a plain solid, which its key takes away for the rest of the raid.

#include "engine/world/instance.h"
#include "items/item_id.h"

class locked_door : public instance {
public:
    static void list_fields(field_table& fields);
    void on_create() override;

    item_id key_item() const;

    int id_door = 0;
    bool open = false;
};

// The local player tries the door.
void door_open(locked_door& door);
