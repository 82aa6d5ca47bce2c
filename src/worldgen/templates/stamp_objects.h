#pragma once
// A stamp object is a thing in a template that stamps another template, so that templates can nest and vary. A frame after its
// creation in a raid, it draws a template from its list and stamps it where it stands, or as an interior that is entered there.

#include "engine/world/instance.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace worldgen {

struct stamp_row {
    std::string_view kind;
    std::string_view stem;           // the beginning of its templates' names
    std::string_view endings = "-";  // parted by blanks, "-" for none; one that is listed twice is twice as likely
    int indoor_w = 0, indoor_h = 0;  // in cells; without a size it stamps where it stands
    int lighting_type = 1;

    std::vector<std::string> array_room() const;
    bool dese_on_position() const { return indoor_w == 0; }
};
std::span<const stamp_row> stamp_rows();

class stamp_object : public instance {
public:
    void on_create() override { set_timer(0, 1); }
    void on_timer(int) override;
};

}
