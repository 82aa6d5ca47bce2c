#pragma once
// How a body lights up when it is hit.

#include "core/value.h"
#include "engine/graphics/shaders.h"
#include "engine/graphics/sprites.h"

enum class hit_flash { none, normal, glance, normal_blocked, glance_blocked };

// Scripts see the names, from "BULLET_HIT_NONE" to "BULLET_HIT_SHADER_GLANCE_BLOCKED".
value field_value(hit_flash look);
void read_field(const value& from, hit_flash& into);

// While an object of this class exists, everything is drawn with the flash.
class hit_flash_scope {
public:
    hit_flash_scope(hit_flash look, sprite_id body, double frame);

private:
    shader_scope shader_;
};
