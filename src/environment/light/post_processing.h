#pragma once
// The shaders that change the finished picture of the room before the interface is drawn: the grain of radiation, night vision,
// the tint of an emission and the weather's colours. A pass that would change nothing is left out.

#include "engine/graphics/surfaces.h"
#include "engine/world/instance.h"

#include <array>
#include <string_view>
#include <vector>

bool night_vision_in_use();  // it is switched on, and such a headset is worn

class shader_controller : public instance {
public:
    struct pass {
        std::string_view shader;
        std::vector<std::pair<std::string_view, double>> uniforms;
    };

    void on_create() override;
    void on_step() override;
    void on_end_step() override;
    void on_draw_end() const override;
    void on_post_draw() const override;

    std::vector<pass> passes() const;  // of this frame, in their order

    double radiation_amount = 0;  // builds up towards the exposure, and shows as grain

private:
    mutable std::array<owned_surface, 2> canvases_;  // the passes draw into them in turns
};
