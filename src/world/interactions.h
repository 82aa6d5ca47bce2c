#pragma once
// The interactions that the player can have with things within reach. The codes must stay: a save holds that of the wish with
// which the story ended.

#include "core/value.h"

#include <string_view>
#include <vector>

enum class enum_p_int : int {
    none,
    loot,
    stash,
    talk,
    sleep,
    enter,
    interact,
    craft,
    open_door,
    investigate,
    quest_interact,
    base_module,
    jam,
    fix,
    mark,
    place_analyzer,
    activate_gps,
    open_valve,
    place_dynamite,
    place_camera,
    lighthouse,
    read,
    rip_out,
    give_medkit,
    lights_switch,
    lights_color_1,
    lights_color_2,
    lights_mode,
    lights_timer,
    give_milk,
    outer_deity,
    interactable,
    end_rich,
    end_immortal = 34,
    end_peace,
    end_all,
    end_leave,
    end_destroy,
    end_resurrect,
    range_reset,
    range_no_armor,
    range_class_1,
    range_class_2,
    range_class_3,
    range_class_4,
    range_class_5,
    range_class_6,
    radio_on,
    radio_off,
    radio_volume_up,
    radio_volume_down,
    radio_next,
    radio_cassette,
    radio_loop,
    radio_no_loop,
    radio_info,
    towards_npp,
    npp_teleport_back,
    npp_door,
    npp_letter,
    count
};

// The language key of the prompt; for four codes the English text itself. Empty for a code that is not in use.
std::string_view p_int_text(enum_p_int code);

struct interaction {
    enum_p_int code = enum_p_int::none;
    instance_id target;
    int quest_slot = -1, objective = 0;  // of the quest that asks for it
};

// The interactions that the player can choose from. The list is built anew in every frame.
struct interaction_offer {
    std::vector<interaction> list;
    int selected = 0;  // index into the list
};
