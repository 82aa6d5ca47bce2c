#pragma once
// A raid with a player whom nothing harms, who watches the roaming groups: drops in on one now and then, makes noise, wounds
// somebody who is fighting, and goes away again.

#include "survey.h"

#include "ai/roaming/state.h"

#include <map>

class traffic_watch : public map_survey {
public:
    using map_survey::map_survey;

    void enter(area_id area, std::uint32_t seed);
    void wait(double seconds);  // where the player stands
    bool wait_until(const std::function<bool()>& done, double most_seconds);
    void tour(double minutes);

    void put_player(point near);
    void leave_for_the_far_side();  // of the map, as seen from where the player stands

    std::string report() const;
    // A group that got nowhere, a claim or a departure past its time, a slot that lost its NPC, somebody who woke inside a wall.
    std::vector<std::string> faults;

private:
    struct watched {
        point last_place;
        int moved_at = 0;
        bool was_asleep = false;
    };

    void next_frame();
    void check_member(const ai::roaming_group& group, const ai::roaming_member& member);
    void check_books();
    void drop_in();
    void fault(const std::string& what);

    std::map<std::uint64_t, watched> members_;
    double walked_px_ = 0;
};
