#pragma once
// Draws snow over roads and rails, and over everything else that lies on them. It has four layers, so it is painted once, into
// the chunks of a room picture. While it lies, this also chooses the shader that shows it on whatever stands there.

#include "engine/graphics/room_pictures.h"
#include "engine/world/instance.h"

#include <memory>

class snow_draw : public instance {
public:
    void on_create() override;
    void on_draw() const override;
    ~snow_draw() override;

private:
    std::unique_ptr<room_picture> cover_;
};
