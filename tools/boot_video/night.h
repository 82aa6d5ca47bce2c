#pragma once
// A man with a lamp at the edge of the forest, until the lamp goes out.

#include "pictures.h"

#include "core/random.h"

class night {
public:
    static constexpr int width = 480, height = 270;
    static constexpr double seconds = 6;  // the game fades the title in during the last one, so that one is dark

    explicit night(const sprite_album& album);
    std::vector<std::uint8_t> picture_at(double time);  // red, green, blue

private:
    struct thing {
        picture look;
        double x, foot, pace;
        light haze;
        double haziness;
    };  // `pace`: how far it moves with the camera

    void plant_row(const sprite_album& album, int count, double foot, double pace, light haze, double haziness, double scale);
    void draw_sky(double time);
    void draw_plant(double time);
    void draw_ground(double camera);
    void draw(const picture& look, double x, double foot, light haze, double haziness);
    void draw_eyes(double time);
    void draw_ash(double time);

    std::vector<thing> behind_, before_;
    std::vector<picture> walk_, stand_;
    std::vector<light> surface_, shine_;  // what takes light, and what gives it
    random_source random_{1986};
};
