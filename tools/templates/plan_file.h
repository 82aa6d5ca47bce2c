#pragma once
// Plans: templates as text. docs/templates.md explains the lines. The kinds and sprites of the game must be known.

#include "exporter.h"

#include <string>
#include <string_view>
#include <vector>

// A mistake is a fatal error that names the file and the line.
std::vector<template_room> read_plans(const std::string& file, std::string_view text);
std::vector<template_room> read_plan_folder(const std::string& folder);  // every ".txt" in and below it
