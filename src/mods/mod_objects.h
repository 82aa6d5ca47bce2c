#pragma once
// The kinds of the mod system.

#include "mods/mod_events.h"
#include "worldgen/objects/decor.h"

// Creating an instance of this class loads the mods. There is only one at a time, and a new load replaces it.
class mods final : public instance {
public:
    void on_create() override;
    void on_step() override;
    void on_room_start() override;
};

// An object of a mod. Its handlers only run the scripts that the mod has set for them. Without a script for drawing,
// its sprite is shown.
template <typename Base> class mod_object final : public Base {
public:
    void on_create() override { run(object_event::create); }
    void on_begin_step() override { run(object_event::step_begin); }
    void on_step() override { run(object_event::step_normal); }
    void on_end_step() override { run(object_event::step_end); }
    void on_draw() const override
    {
        if (!run(object_event::draw_normal))
            this->draw_self();
    }
    void on_draw_end() const override { run(object_event::draw_end); }
    void on_destroy() override { run(object_event::destroy); }
    void on_clean_up() override { run(object_event::cleanup); }

private:
    bool run(object_event event) const { return mods_object_perform_event(*this, event); }
};

using mod_generic = mod_object<instance>;
using mod_generic_solid = mod_object<decor>;  // a plain wall, without the checks and the random looks of other scenery

bool mods_is_own_object(const instance& object);
void mods_destroy_own_objects();
