#pragma once
// The kinds of containers that have a behaviour of their own.

#include "inventory/containers/container.h"

// Its contents rot until a player comes near.
class air_drop_crate : public container {
public:
    static void list_fields(field_table& fields);
    void on_create() override;
    void on_timer(int number) override;

    double current_time_spawned = 0;      // ms of unpaused_milliseconds()
    double time_to_delete_items = 30000;  // ms for each pass over the contents
    bool items_deleted = false;

private:
    void rot_when_found();
};

// Half of them turn into boxes of attachments.
class common_weapon_box : public container {
public:
    void on_create() override;
};

// Holds something else once the ring has been brought back.
class ring_container : public container {
public:
    void on_create() override;
    void on_timer(int number) override;
};

// Marks a place of a template without a container, and removes itself.
class no_container : public container {
public:
    void on_create() override;
};

class dead_scientist : public container {
public:
    void on_create() override;
};

class hidden_stash : public container {
public:
    void on_create() override;
};

// The way to the stash in the hub. It is no container: it has no type and no contents of its own.
class stash_box : public instance {
public:
    void on_create() override;
};

// For developers: shows a place on the screen for a second.
class inventory_test_marker : public instance {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_draw() const override {}
    void on_gui_draw() const override;
};
