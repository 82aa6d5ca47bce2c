#pragma once
// The version that saves are marked with.

constexpr int version_major = 1;
constexpr int version_minor = 4;
constexpr int version_patch = 2;
constexpr const char* save_version = "1.4.2 development";
