#pragma once
// The short message to the player at the lower right, over everything but the warning box. There is only one at a time: a new one
// replaces it. While an inventory screen is open, it stands at the top, because the screen has its controls at the lower right.

#include "engine/world/instance.h"

#include <string>

// `text` is a key of the language files or an English wording. Without `translate`, it is shown as it is.
void draw_text_with_box(const std::string& text, bool translate = true);
bool message_box_shown();

// The box of the message. It slides in, stays for three seconds and disappears. Places and sizes are in a GUI of 480 x 270.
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
