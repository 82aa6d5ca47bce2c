#pragma once
// The seven squares of the hub that show the base. Each keeps its furniture in step with the module in its slot, and knows
// whether the day's output was taken.

#include "engine/world/instance.h"
#include "progression/hub_base.h"

class base_slot : public instance {
public:
    enum timer { timer_check, timer_read_flag, timer_shadows };
    static constexpr double side = 48;  // px, from its position to the right and down

    static void list_fields(field_table& fields);
    void on_create() override;
    void on_timer(int number) override;

    int slot = -1;
    base_component id_base = base_component::none;  // the last one seen, also after it was removed
    int lvl_now = 0;                                // the level of the module that the square shows; 0 for none
    bool preso = true;                              // "taken": today's output was fetched

private:
    void check();
    void destroy_base_decor();
    void make_way_for_player() const;
};

// Every square looks at its slot in the next frame.
void base_slots_check();

// The forge, the scavenger, the garden and the ammunition press fill a container once a day.
bool base_slot_has_output(const instance& square);
void take_base_output(instance& square, point where);
void base_slots_restock();  // called in the hub, after the flags of the day before were deleted

// Called for every container that was opened. A module's output is stored as taken only when its container was opened. An
// unopened container ends with the room, and the module offers the output again.
void note_container_opened(instance_id container);
