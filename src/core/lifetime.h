#pragma once
// State outside instances says by its type how long it lives. It is made at its first use and dropped when its time is over, so
// no module needs a reset function:
//
//     struct siren { int frames_left = 0; };
//     room_state<siren> state;                       // at namespace scope; state->frames_left
//
// Keep no pointer or reference to it between frames.

enum class lifetime {
    run,   // until the game is started up again
    slot,  // until a save slot is opened or a new game begins
    room,  // until the room ends, after the clean-up of its instances
};

// Destroys all state of that lifetime, the newest first. The end of a run ends the other two as well.
void drop_state(lifetime ended);

// For scoped_state alone.
void drop_at_end_of(lifetime span, void* state, void (*drop)(void* state));

template <typename T, lifetime Span> class scoped_state {
public:
    constexpr scoped_state() = default;
    scoped_state(const scoped_state&) = delete;

    T& operator*() { return content_ ? *content_ : make(); }
    T* operator->() { return &**this; }

private:
    T& make()
    {
        content_ = new T();
        drop_at_end_of(Span, this, [](void* state) {
            T*& content = static_cast<scoped_state*>(state)->content_;
            const T* const old = content;
            content = nullptr;
            delete old;
        });
        return *content_;
    }

    // Not freed at the program's exit: it may hold surfaces or voices, whose devices are gone by then.
    T* content_ = nullptr;
};

template <typename T> using run_state = scoped_state<T, lifetime::run>;
template <typename T> using slot_state = scoped_state<T, lifetime::slot>;
template <typename T> using room_state = scoped_state<T, lifetime::room>;
