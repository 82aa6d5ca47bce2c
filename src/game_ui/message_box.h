#pragma once
// The one short message to the player, at the lower right over everything. A new one replaces it. On an inventory screen, where
// the controls and the deal's button lie there, it stands at the top.

#include "engine/world/instance.h"

#include <string>

// `text` is a key or an English wording; without `translate` it is shown as it is.
void draw_text_with_box(const std::string& text, bool translate = true);
bool message_box_shown();

// The box slides in, stays for three seconds and is gone. Places and sizes are those of a GUI of 480 x 270.
class draw_something : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_draw() const override {}
    void on_gui_end() const override;

    std::string t;  // the text as it is shown
    double bb_w = 0, bb_h = 0;
    double draw_x = 0, draw_y = 0, draw_y_limit = 0;

private:
    void slide_in(bool at_top);

    bool at_top_ = false;
};
