#pragma once
// Declares what the files of engine/world share with each other and with engine/space. Outside the engine, only
// mods/mod_fields.cpp includes this.

#include "engine/world/instance.h"

#include <array>
#include <vector>

inline instance_core& core_of(instance& i) { return i.core_; }
inline const instance_core& core_of(const instance& i) { return core_of(const_cast<instance&>(i)); }

// kinds.cpp. Kinds are numbered once more in the order of the family tree, so that "is a" is one comparison.
struct kind_span {
    std::int32_t first = 0, last = -1;
    bool has(std::int32_t order) const { return first <= order && order <= last; }
};
struct kind_links {
    kind_span family;                   // itself and its descendants; `first` is its own number
    std::vector<std::int32_t> lineage;  // itself, its parent, and so on
};
const kind_links& links_of(kind_id kind);

// A list of instances by age. Removing one only marks its entry: `members()` then closes the gaps and restores the order.
class age_list {
public:
    struct entry {
        std::uint64_t id;
        instance* object;
    };

    void add(instance& i);
    void forget_sleepers() { stale_ = true; }  // some of its members are no longer active
    void remove(const instance& i);
    const std::vector<entry>& members();
    // Only `members()` drops the entries of instances that are gone or listed twice. If nobody calls it for long, this does.
    void tidy() { most_entries_ = 2 * members().size() + 64; }
    void tidy_if_grown()
    {
        if (entries_.size() > most_entries_)
            tidy();
    }
    const entry& at(std::size_t place) const { return entries_[place]; }  // as it stands, perhaps without an object

private:
    std::vector<entry> entries_;
    std::size_t ordered_ = 0;  // so many entries from the start are in order
    std::size_t most_entries_ = 64;
    bool stale_ = false, holes_ = false;
};

// instances.cpp
constexpr kind_id everybody{-2};  // for each(), count() and their like
struct kind_members {
    age_list active, living;       // descendants included; living counts sleepers too
    int barriers = 0, others = 0;  // numbers of living instances, by the grid of the spatial index that they are in
};
kind_members& members_of(kind_id kind);
void kinds_have_changed();
void set_asleep(instance& i, bool asleep);
void free_destroyed();                         // at the end of the frame
void clean_up_instances(bool persistent_too);  // without a destroy handler

// For each phase that calls handlers, a list of the instances that have one.
constexpr int collision_phase = static_cast<int>(handler::count);
constexpr int phase_lists = collision_phase + 1;
age_list& phase_members(int phase);
template <typename Visit> void each_in_phase(int phase, Visit visit)
{
    age_list& list = phase_members(phase);
    const std::size_t count = list.members().size();  // later ones take part from the next phase on
    for (std::size_t place = 0; place < count; ++place)
        if (instance& i = *list.at(place).object; i.is_active())
            visit(i);
}

// timers.cpp
void run_due_timers();
void stop_timers_of(instance& i);  // when it falls asleep: its timers stand still
void start_timers_of(instance& i);
void forget_timers();

// motion.cpp
void note_previous_positions();
void run_motion();
void advance_animations();
void join_motion(instance& i);  // if it moves or is animated
void drop_gone_movers();        // before their memory goes

// frame.cpp
bool timers_have_run();  // in this frame

// collision_rules.cpp
bool has_collision_rules(kind_id kind);
void forget_kind_handlers();
void run_collisions();

// draw_order.cpp
void draw_frame();

// layers.cpp
int layer_by_name(std::string_view name);  // -1 when there is none
double layer_depth(int layer);
bool layer_is_visible(int layer);
const std::string& layer_name(int layer);
void forget_layers();

// rooms.cpp, and what goes with a room
void change_room();  // if one was asked for
void leave_rooms();  // leaves the room without calling handlers, and enters none
void reset_camera();
const std::vector<std::unique_ptr<class tile_map>>& tile_maps();
void forget_tile_maps();
void forget_room_path_grid();
void forget_scenery();
