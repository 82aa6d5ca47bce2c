#pragma once
// Holds the data that one kind of AI keeps about an NPC. Most NPCs never need them, so they are made at the first access
// through an `npc` that isn't const. Until then a const access and `read()` give the defaults.

#include <memory>

template <typename Mind> class lazy_mind {
public:
    explicit operator bool() const { return made_ != nullptr; }

    const Mind& read() const
    {
        static const Mind defaults{};
        return made_ ? *made_ : defaults;
    }
    const Mind& operator*() const { return read(); }
    const Mind* operator->() const { return &read(); }

    Mind& operator*()
    {
        if (!made_)
            made_ = std::make_shared<Mind>();
        return *made_;
    }
    Mind* operator->() { return &**this; }

private:
    std::shared_ptr<Mind> made_;  // never shared; a unique_ptr would need the whole `Mind` wherever an NPC is made
};
