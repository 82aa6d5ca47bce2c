#pragma once
// Instances: the objects of the world. A class derives from `instance`, overrides the handlers it needs and is named by the
// rows of kinds.h; a handler that a class does not override costs nothing in that phase.
//
//     class wolf : public npc {
//     public:
//         void on_step() override
//         {
//             npc::on_step();                        // the parent's work, only when asked for
//             move_by(step_towards(heading, pace));
//         }
//         double heading = 0, pace = 1;
//     };

#include "core/geometry.h"
#include "core/log.h"
#include "engine/world/fields.h"
#include "engine/world/kinds.h"

#include <memory>
#include <type_traits>

class path;
struct instance_timers;
struct path_walk;

constexpr std::uint64_t first_instance_id = 100000;  // ids grow from here for the whole run and are never reused
constexpr int timers_per_instance = 12;

// What the engine keeps about an instance. Only its own files write here, through core_of() in world_parts.h.
struct instance_core {
    enum class life : std::uint8_t { active, asleep, gone };

    instance_id id;
    kind_id kind;
    life state = life::active;
    bool moved = false;                        // since the start of the frame
    bool in_motion = false, animated = false;  // stands in the frame's list of those
    bool ending = false;                       // its last handlers run
    std::int8_t steer_side = 1;                // see steer_step
    std::int32_t slot = -1;                    // in the index of space
    std::int32_t layer = -1;
    point place, previous, velocity;
    double motion_direction = 0;
    sprite_id sprite, mask;
    double x_scale = 1, y_scale = 1, angle = 0, frame_speed = 1;
    std::unique_ptr<instance_timers> timers;
    std::unique_ptr<path_walk> walk;
    ref<record> spill;  // fields that no class lists
};

class instance {
public:
    instance();
    instance(const instance&) = delete;
    instance& operator=(const instance&) = delete;
    virtual ~instance();

    // Handlers. Called by the frame in this order, each for all instances before the next; see frame.h.
    virtual void on_create() {}  // the place, kind and given fields are set
    virtual void on_begin_step() {}
    virtual void on_timer(int) {}
    virtual void on_step() {}
    virtual void on_end_step() {}
    // Drawing changes no state of the game; surfaces and other caches are `mutable` members.
    virtual void on_draw() const {}       // in room pixels; a class without one draws its sprite
    virtual void on_draw_end() const {}   // a second pass over the room
    virtual void on_post_draw() const {}  // in window pixels
    virtual void on_gui_draw() const {}   // in GUI units
    virtual void on_gui_end() const {}
    virtual void on_animation_end() {}  // the sprite passed its last frame (or its first, running back)
    virtual void on_room_start() {}     // of persistent instances, when the new room stands
    virtual void on_room_end() {}
    virtual void on_game_end() {}
    virtual void on_destroy() {}   // by destroy(), not at the end of a room
    virtual void on_clean_up() {}  // exactly once, whatever ends the instance; its members go afterwards

    instance_id id() const { return core_.id; }
    operator instance_id() const { return core_.id; }
    kind_id kind() const { return core_.kind; }
    bool is_a(kind_id ancestor) const { return ::is_a(core_.kind, ancestor); }
    bool is_active() const { return core_.state == instance_core::life::active; }
    bool is_asleep() const { return core_.state == instance_core::life::asleep; }
    bool has_gone() const { return core_.state == instance_core::life::gone; }

    // The place. Setters tell the engine's index at once, so the next query sees the change.
    double x() const { return core_.place.x; }
    double y() const { return core_.place.y; }
    point position() const { return core_.place; }
    point previous_position() const { return core_.previous; }  // where it was at the start of the frame
    void set_position(point p)
    {
        if (!(p == core_.place))
            move_to(p);
    }
    void set_x(double x) { set_position({x, core_.place.y}); }
    void set_y(double y) { set_position({core_.place.x, y}); }
    void move_by(point step) { set_position(core_.place + step); }
    void move_by(double dx, double dy) { set_position({core_.place.x + dx, core_.place.y + dy}); }

    // Added to the position once a frame, in the motion phase, without looking for walls.
    point velocity() const { return core_.velocity; }
    void set_velocity(point v);
    double motion_speed() const { return std::hypot(core_.velocity.x, core_.velocity.y); }
    double motion_direction() const { return core_.motion_direction; }  // kept while the speed is 0
    void set_motion(double speed, double direction);

    // The sprite, whose opaque pixels or box are the mask unless another sprite is named.
    sprite_id sprite() const { return core_.sprite; }
    void set_sprite(sprite_id sprite);  // another one restarts at frame 0; the same one goes on
    sprite_id mask() const { return core_.mask; }
    void set_mask(sprite_id sprite);
    double x_scale() const { return core_.x_scale; }
    double y_scale() const { return core_.y_scale; }
    void set_scale(double x, double y);  // negative mirrors
    void set_scale(double both) { set_scale(both, both); }
    double angle() const { return core_.angle; }
    void set_angle(double degrees);
    double frame_speed() const { return core_.frame_speed; }  // times the sprite's own; 0 stands, negative runs back
    void set_frame_speed(double speed);
    rectangle bounding_box() const;  // of the mask; empty at the position without one
    bool has_mask() const;

    double frame = 0;  // rounded down and wrapped
    colour tint = 0xffffff;
    double alpha = 1;
    double depth = 0;         // smaller is nearer; created on a layer it begins with the layer's
    bool visible = true;      // off skips on_draw and on_draw_end only
    bool persistent = false;  // survives room changes while it is on

    void draw_self() const;  // what an instance without on_draw shows

    // 12 timers, 0 to 11. Set to n in one frame, a timer fires n frames later, before that frame's step, once. n is rounded
    // up and at least 1. Setting again replaces.
    //
    // A family of classes shares the twelve numbers, so its base class names them in one enum, and every override of on_timer
    // hands on what it doesn't know:
    //     switch (number) {
    //     case timer_howl: return howl();
    //     default: return npc::on_timer(number);
    //     }
    void set_timer(int number, double frames);
    void stop_timer(int number);
    int timer_left(int number) const;  // -1 when idle

    // Follows a copy of the path from its first point to its last, `speed` pixels a frame, then stops. See paths.h.
    void follow(const path& way, double speed);
    void stop_path();  // stays where it is
    bool is_following() const;
    double path_speed() const;
    void set_path_speed(double speed);  // 0 pauses
    double path_fraction() const;       // 0 to 1

    const std::string& layer() const;  // empty when it lies on none

private:
    friend instance_core& core_of(instance& i);
    void move_to(point p);

    instance_core core_;
};

// How a C++ class takes part in the frame; made by class_of<T>(), never by hand.
struct instance_class {
    std::unique_ptr<instance> (*make)();
    std::uint32_t handlers;  // bit n: overrides the handler of phase n
    field_table fields;
};

enum class handler : int {
    begin_step,
    step,
    end_step,
    draw,
    draw_end,
    post_draw,
    gui_draw,
    gui_end,
    animation_end,
    room_start,
    room_end,
    game_end,
    count
};

template <typename T> const instance_class& class_of()
{
    static_assert(std::is_base_of_v<instance, T>);
    // A member that is not overridden still names `instance` in its type.
    constexpr auto bit = []<typename M>(M, handler h) {
        return std::uint32_t(!std::is_same_v<M, void (instance::*)()> && !std::is_same_v<M, void (instance::*)() const>)
            << static_cast<int>(h);
    };
    static const instance_class description = [&] {
        instance_class c;
        c.make = []() -> std::unique_ptr<instance> { return std::make_unique<T>(); };
        c.handlers = bit(&T::on_begin_step, handler::begin_step) | bit(&T::on_step, handler::step)
            | bit(&T::on_end_step, handler::end_step) | bit(&T::on_animation_end, handler::animation_end)
            | bit(&T::on_draw, handler::draw) | bit(&T::on_draw_end, handler::draw_end)
            | bit(&T::on_post_draw, handler::post_draw) | bit(&T::on_gui_draw, handler::gui_draw)
            | bit(&T::on_gui_end, handler::gui_end) | bit(&T::on_room_start, handler::room_start)
            | bit(&T::on_room_end, handler::room_end) | bit(&T::on_game_end, handler::game_end);
        if constexpr (requires { T::list_fields(c.fields); })
            T::list_fields(c.fields);
        return c;
    }();
    return description;
}

// The object behind an id; null once it is gone. A pointer stays valid until the end of the frame in which its instance
// goes, so keep ids or handles between frames.
instance* find_instance(instance_id id);
inline instance* find_instance(const value& v) { return find_instance(v.instance()); }

// An instance to hold on to, under its class. What it names may sleep or be gone by the next frame, so every use asks first:
//     if (npc* prey = target.active()) ...
template <typename T = instance> class handle {
public:
    handle() = default;
    handle(std::nullptr_t) {}
    handle(const T* object) : id_(object ? object->id() : instance_id{}) {}
    handle(const T& object) : id_(object.id()) {}
    explicit handle(instance_id id) : id_(dynamic_cast<T*>(find_instance(id)) ? id : instance_id{}) {}

    T* living() const { return static_cast<T*>(find_instance(id_)); }  // active or asleep; null once it is gone
    T* active() const                                                  // null also while it sleeps
    {
        T* const object = living();
        return object && object->is_active() ? object : nullptr;
    }
    instance_id id() const { return id_; }
    operator instance_id() const { return id_; }
    friend bool operator==(const handle&, const handle&) = default;

private:
    instance_id id_;
};
template <typename T> value field_value(const handle<T>& h) { return field_value(h.id()); }
template <typename T> void read_field(const value& from, handle<T>& into) { into = handle<T>(from.instance()); }

// Three states: active; asleep (neither exists nor is gone); gone. What an instance owns follows is_gone.
bool exists(instance_id id);   // active only
bool is_gone(instance_id id);  // also true of no instance

// Sets `fields`, runs on_create to its end and returns. The creator may set more in the same frame. An instance that
// destroys itself in on_create is returned all the same, and gone. The kind must exist.
instance& create(kind_id kind, point at, const ref<record>& fields = {});
instance& create(kind_id kind, point at, double depth, const ref<record>& fields = {});
instance& create_on(std::string_view layer, kind_id kind, point at, const ref<record>& fields = {});
template <typename T> T& create_as(kind_id kind, point at)  // for kinds whose class is T or below it
{
    T* made = dynamic_cast<T*>(&create(kind, at));
    if (!made)
        trace_error("The kind ", facts_of(kind).name, " is of another class.");
    return *made;
}

// on_destroy, then on_clean_up, inside the call; quietly: clean-up only. Then the instance is gone for every query; its
// memory goes at the end of the frame. Destroying twice does nothing.
enum class farewell { full, quiet };
void destroy(instance_id id, farewell how = farewell::full);
void destroy_all(kind_id kind, farewell how = farewell::full);  // sleeping ones too

// Asking for a kind includes descendants, sees active instances only and works in the order of creation.
enum class who { active, asleep_too };
bool exists(kind_id kind, who seen = who::active);
int count(kind_id kind, who seen = who::active);
instance* nth(kind_id kind, int index, who seen = who::active);  // null outside 0 to count - 1
instance* first(kind_id kind, who seen = who::active);           // the oldest: "the" instance of a kind
template <typename T> T* first_as(kind_id kind, who seen = who::active) { return dynamic_cast<T*>(first(kind, seen)); }
// By the distance between origins; on a tie the older.
instance* nearest(kind_id kind, point to, const instance* except = nullptr, who seen = who::active);

// A snapshot to walk over: what is created meanwhile is not visited, what is destroyed or put to sleep meanwhile is skipped.
//     for (instance& n : each(npc_parent)) ...
class instance_walk {
public:
    instance_walk(kind_id kind, who seen);
    instance_walk(const instance_walk&) = delete;
    ~instance_walk();

    class iterator {
    public:
        iterator(const instance_walk* of, std::size_t at) : of_(of), at_(at) { skip(); }
        instance& operator*() const { return *of_->members_[at_]; }
        iterator& operator++()
        {
            ++at_;
            skip();
            return *this;
        }
        bool operator!=(const iterator& other) const { return at_ != other.at_; }

    private:
        void skip()
        {
            while (at_ < of_->members_.size() && !of_->takes_part(*of_->members_[at_]))
                ++at_;
        }
        const instance_walk* of_;
        std::size_t at_;
    };
    iterator begin() const { return {this, 0}; }
    iterator end() const { return {this, members_.size()}; }

private:
    bool takes_part(const instance& i) const { return seen_ == who::active ? i.is_active() : !i.has_gone(); }
    std::vector<instance*> members_;
    who seen_;
};
inline instance_walk each(kind_id kind, who seen = who::active) { return {kind, seen}; }

// The same with the objects under their class; others of the kind are skipped.
template <typename T, typename Visit> void each_as(kind_id kind, Visit visit)
{
    for (instance& i : each(kind))
        if (T* object = dynamic_cast<T*>(&i))
            visit(*object);
}

void set_timers(kind_id kind, int number, double frames);  // of every active instance of the kind

// Runs in every frame in which the masks of an active `self` and an active `other` overlap. A child's handler for the same
// `other` replaces its parent's.
void on_collision(kind_id self, kind_id other, void (*body)(instance& self, instance& other));
