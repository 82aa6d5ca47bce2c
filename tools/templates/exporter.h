#pragma once
// A template room, which is a template while it is being made, and the exporter that turns it into the template's file.

#include "core/value.h"
#include "engine/world/kinds.h"
#include "engine/world/tiles.h"

#include <map>
#include <string>
#include <vector>

inline constinit kind_ref way_out_kind{"indoor"};

struct template_room {
    struct thing {
        kind_id kind;
        point at;  // pixels
    };

    std::string name;
    int columns = 0, rows = 0;  // cells of 16 px
    std::vector<thing> things;

    // Made empty at its first use. Cells are of 96 px in "road", "parking" and "railroad", of 32 px in "grid_map", else of 16 px.
    grid<tile>& layer(const std::string& layer_name);
    std::map<std::string, grid<tile>, std::less<>> layers;
};

int layer_scale(std::string_view layer_name);  // cells of 16 px along one of its own

constexpr tile solid_tile = 1, see_through_tile = 2;  // of "solid_layer"

enum class export_mode { full, instances_only };

// The bytes of its file. What the file can't hold is a building error.
std::string building_serialize(const template_room& room, export_mode mode, const value& metadata);

// Writes each room to "templates/NAME.bin" below the folder, and the index of just these into the folder itself.
void export_templates(const std::vector<template_room>& rooms, const std::string& folder);
