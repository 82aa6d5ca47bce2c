#pragma once
// The map of a raid. It stands alone in the raid's room, builds everything else step by step and then stays as its record.

#include "core/grid.h"
#include "engine/world/instance.h"
#include "world/location.h"

#include <cstdint>

class map_generator : public instance {
public:
    static constexpr int waiting_for_player = 20, playable = 21;  // below: the steps of building

    void on_create() override;
    void on_step() override;

    int state = 0;
    area_id area = area_id::forest;
    int airdrop_x = 0, airdrop_y = 0;  // cell of 16 px; 0: none was found

private:
    int pause_ = 0;  // frames until the next step
};

map_generator* raid_map();  // null outside a raid; also while it sleeps
bool raid_is_playable();
bool check_position_free(double x, double y);  // open ground that nothing stands on; outside a raid always
