#pragma once
// The instances of the mod system.

#include "engine/world/instance.h"

// The one instance that stands for a load of the mods: creating it loads them.
class mods final : public instance {
public:
    void on_create() override;
    void on_step() override;
    void on_room_start() override;
};

// An object of a mod, solid or not. It does what its scripts do, and shows its sprite unless a script draws it.
class mod_generic final : public instance {
public:
    void on_create() override;
    void on_begin_step() override;
    void on_step() override;
    void on_end_step() override;
    void on_draw() const override;
    void on_draw_end() const override;
    void on_destroy() override;
    void on_clean_up() override;
};
