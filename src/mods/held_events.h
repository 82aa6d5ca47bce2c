#pragma once

// Delays the events for mods while an object of this class exists. When the outermost one is destroyed, all of them are sent in
// their order. So a mod never sees a half-finished exchange of goods.
class held_mod_events {
public:
    held_mod_events();
    ~held_mod_events() noexcept(false);
    held_mod_events(const held_mod_events&) = delete;
    held_mod_events& operator=(const held_mod_events&) = delete;
};
