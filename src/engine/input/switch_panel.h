#pragma once
// The keys or buttons of a device: what the device reports, and the snapshot of it that one frame sees.

#include <bitset>
#include <utility>

template <std::size_t count> class switch_panel {
public:
    void feed(int index, bool down)
    {
        if (index < 0 || index >= int(count) || down_[index] == down)
            return;
        down_[index] = down;
        if (!unheard_[index])
            (down ? went_down_ : went_up_)[index] = true;
        unheard_[index] = false;
    }

    // A tap between two frames is held for one of them.
    void next_frame()
    {
        pressed = std::exchange(went_down_, {});
        released = std::exchange(went_up_, {});
        held = (down_ & ~unheard_) | pressed;
    }

    // The key or button counts as up until it is released and pressed again.
    void forget(int index)
    {
        if (index < 0 || index >= int(count))
            return;
        held[index] = pressed[index] = released[index] = went_down_[index] = went_up_[index] = false;
        unheard_[index] = down_[index];
    }

    std::bitset<count> held, pressed, released;

private:
    std::bitset<count> down_, went_down_, went_up_, unheard_;
};
