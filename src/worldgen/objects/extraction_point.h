#pragma once
// An exit of a raid. The player leaves the raid alive by staying near its green smoke for five seconds.

#include "engine/world/instance.h"

#include <optional>
#include <string>

class player;

inline constinit kind_ref extraction_point_kind{"extraction_point"};

// Its position is the corner of a cell. It is never culled, so it sees the player leave, also through a door.
class extraction_point : public instance {
public:
    void on_create() override;
    void on_step() override;
    void on_gui_draw() const override;
    static void list_fields(field_table& fields);

    int timer_exit = 0, timer_exit_max = 300;  // frames in range without a break
    bool uscito = false;                       // it has fired, and never acts again
    double minimum_dis_exit = 96;              // px, how near the player has to be
    bool draw_timer = true, draw_smoke = true;

    std::string countdown() const;  // empty while nobody waits for it

private:
    point centre() const { return position() + point{8, 8}; }
    bool counts(const player& who) const;
    void fire(player& who);
};

std::optional<rectangle> extraction_countdown_area();  // in GUI units of 480 x 270; none while nobody waits for it
