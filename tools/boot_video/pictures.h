#pragma once
// Pictures of the game, and the small screen on which the video is put together.

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

struct light {
    double red = 0, green = 0, blue = 0;
};
inline light operator*(light a, double f) { return {a.red * f, a.green * f, a.blue * f}; }
inline light operator*(light a, light b) { return {a.red * b.red, a.green * b.green, a.blue * b.blue}; }
inline light operator+(light a, light b) { return {a.red + b.red, a.green + b.green, a.blue + b.blue}; }
inline light blend(light a, light b, double share) { return a * (1 - share) + b * share; }
constexpr light rgb_light(int colour) { return {(colour >> 16) / 255.0, (colour >> 8 & 255) / 255.0, (colour & 255) / 255.0}; }

// One frame of a sprite; clear pixels are not drawn.
struct picture {
    int width = 0, height = 0;
    std::vector<std::uint8_t> rgba;
};

// Reads the art that the build has made.
class sprite_album {
public:
    explicit sprite_album(const std::string& folder);
    picture frame(const std::string& sprite, int index) const;
    int frames(const std::string& sprite) const { return int(sprites_.at(sprite).frames.size()); }
    std::string pixels() const;  // of all sprites that the video uses

private:
    struct sprite {
        std::string page;
        int width, height;
        std::vector<std::pair<int, int>> frames;
    };
    std::map<std::string, sprite> sprites_;
    std::map<std::string, picture> pages_;
};
