#pragma once
// The shaders that sprites and surfaces can be drawn through. While its uniforms have their resting values, a shader returns
// its input unchanged. The exceptions paint it in a single colour, make it opaque, lay snow on it, leave out pixels of little
// opacity, or paint water of their own.

#include <initializer_list>
#include <span>
#include <string_view>
#include <vector>

// Draws go through the shader while this lives; its uniforms start at their resting values. An empty name draws plainly; so
// does an unknown one, which is logged once.
//     shader_scope shader("shd_outline");
//     set_uniform("thick", {2});
class shader_scope {
public:
    explicit shader_scope(std::string_view name);
    ~shader_scope();
    shader_scope(const shader_scope&) = delete;
    shader_scope& operator=(const shader_scope&) = delete;

private:
    int before_, number_;
    std::vector<float> outer_numbers_;  // of the same shader in a scope further out
};

// Sets a uniform of the current shader for the draws that follow. An unknown name is ignored and logged once.
void set_uniform(std::string_view name, std::initializer_list<double> numbers);
void set_uniform(std::string_view name, std::span<const float> numbers);

bool shader_exists(std::string_view name);
std::string_view current_shader();  // empty for none
