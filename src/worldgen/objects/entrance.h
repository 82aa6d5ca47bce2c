#pragma once

#include "engine/world/instance.h"

#include <string>

// A way from one place to another in the same room: into a house, out of the bunker.
class entrance : public instance {
public:
    void on_create() override;
    void on_step() override;
    void on_end_step() override;
    void on_gui_draw() const override;
    static void list_fields(field_table& fields);

    double tele_x = 0, tele_y = 0;  // where it leads; 0, 0 is nowhere yet
    std::string custom_text;        // instead of "Enter"

private:
    bool offered() const;

    bool is_used_ = false;
};
