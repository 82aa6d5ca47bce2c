#pragma once

// While one of these lives, the events for mods wait; they are told in order when the outermost one ends. A listener then
// never finds an exchange of goods half done.
class held_mod_events {
public:
    held_mod_events();
    ~held_mod_events() noexcept(false);
    held_mod_events(const held_mod_events&) = delete;
    held_mod_events& operator=(const held_mod_events&) = delete;
};
