#pragma once
// Shows a developer what a person's AI is doing. The debug menu has the switches for it; see npc_overlays.cpp.

#include "core/geometry.h"

#include <string>
#include <string_view>

class npc;
namespace ai {
struct execution_record;
}

std::string_view ai_human_debug_label(const ai::execution_record& execution);  // a word or two for the running action
std::string ai_human_debug_text(const ai::execution_record& execution);        // the text of the panel
colour ai_human_debug_contact_colour(const ai::execution_record& execution);
bool ai_human_debug_knows_contact(const ai::execution_record& execution);

void ai_human_debug_vision(const npc& self);
void ai_human_debug_way(const ai::execution_record& execution);  // its route and its goal
void ai_human_debug_details(const ai::execution_record& execution);
