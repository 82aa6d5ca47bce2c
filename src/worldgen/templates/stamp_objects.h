#pragma once
// Stamp objects make templates nest and vary: a frame after its creation in a raid, each stamps one template of its list, where
// it stands or as an interior.

#include "engine/world/instance.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace worldgen {

struct stamp_row {
    std::string_view kind;
    std::string_view stem;           // of its templates' names
    std::string_view endings = "-";  // parted by blanks, "-" for none; one that stands twice is twice as likely
    int indoor_w = 0, indoor_h = 0;  // in cells; without a size it stamps where it stands
    int lighting_type = 1;

    std::vector<std::string> array_room() const;
    bool dese_on_position() const { return indoor_w == 0; }
};
std::span<const stamp_row> stamp_rows();
const stamp_row* find_stamp_row(kind_id kind);  // null for other kinds

class stamp_object : public instance {
public:
    void on_create() override { set_timer(0, 1); }
    void on_timer(int) override;
};

}
