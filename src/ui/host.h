#pragma once
// The questions that the framework of screens asks the game, because it knows no items, languages or settings itself. With the
// default answers given here it runs without the game.

#include "core/geometry.h"
#include "core/value.h"
#include "engine/text/fonts.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class uiClassCommon;

// A design font as the player's language has it.
struct ui_font {
    font_id font;
    point offset;             // added to where text is drawn
    double line_height = -1;  // below 0 the font's own
};

class ui_host {
public:
    virtual ~ui_host() = default;

    // Texts
    virtual std::string translate(std::string_view text) { return std::string(text); }
    virtual ui_font resolve_font(std::string_view design_font);     // the engine's font of that name, or its first
    virtual ref<record> languages() { return make_ref<record>(); }  // from their names to their records

    // Devices
    virtual bool plays_videos() { return true; }  // else sprites stand in for them
    virtual bool using_pad() { return false; }    // a gamepad gave the last input, not keyboard or mouse
    virtual point pad_scrolling() { return {}; }  // directions held: right minus left, down minus up
    virtual point pad_stick() { return {}; }      // the left one, the same way
    virtual bool take_cancel() { return false; }  // pressed in this frame; asking consumes the press

    // Carrying things
    virtual bool pad_may_carry() { return true; }  // false: pushes don't move what is carried
    // Lays as much of the element's stack as fits onto the other's, if they hold the same. True when nothing is left of it.
    virtual bool merge_stacks(uiClassCommon& /*element*/, uiClassCommon& /*onto*/) { return false; }
    virtual void placed(uiClassCommon& /*element*/) {}  // called when AutoPlace has put it into a grid

    // The player's mastery of a weapon type: the rank, the way from there to the next (0 to 1), and whether an ability is set on
    // a rank.
    struct mastery {
        double rank = 0, progress = 0;
        bool has_ability = false;
    };
    virtual mastery mastery_of(std::string_view /*name*/, int /*rank*/) { return {}; }

    virtual bool may_own_mod(const std::string& /*folder*/) { return true; }

    // Options
    double carry_step = 64;               // px that a push moves what is carried by pad: one cell of an inventory
    std::vector<value> centred_elements;  // identifiers on whose centre the pad's pointer goes, whatever the element says
    std::vector<value> shared_slots;      // identifiers and hover groups that the pad leaves out whenever it skips a group
};

ui_host& uiHost();
