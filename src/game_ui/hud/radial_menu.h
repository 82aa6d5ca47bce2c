#pragma once
// The ring of eight quick actions that a gamepad opens with a shoulder button. Slot 0 lies to the right, the others follow
// counter-clockwise.

#include "engine/world/instance.h"
#include "items/loot.h"

#include <functional>
#include <string>
#include <vector>

struct RadialOption {
    std::function<void()> script_to_run;
    sprite_id icon_sprite = {};
    loot icon_struct = {};
    std::string text = {};     // translated; only shown with an icon sprite
    item_id arg_in = no_item;  // the ammunition that it loads
    double sprite_scale = 1;
    double sprite_x = 3, sprite_y = 3;  // subtracted from the icon's place
};

class radial_menu : public instance {
public:
    static constexpr int number_of_options = 8;
    static constexpr double angle_of_option = 360.0 / number_of_options;
    static constexpr double icon_scale = 0.4;  // multiplied with the option's `sprite_scale`

    void on_step() override;
    void on_gui_draw() const override;

    std::vector<RadialOption> options_data;
    int current_selected = -1;  // the slot pointed at; -1 for none

private:
    const RadialOption* selected() const;
};

void create_radial_menu(std::vector<RadialOption> options);  // replaces an open one; does nothing without a player
bool radial_menu_is_open();
std::optional<rectangle> radial_menu_area();  // in the HUD's GUI, with the option's name below it; none while closed
