#pragma once

#include "plan_file.h"

// The template's file, as its bytes.
inline std::string exported(std::string_view plan, export_mode mode = export_mode::full)
{
    return building_serialize(read_plans("plan", plan).front(), mode, make_ref<record>());
}
