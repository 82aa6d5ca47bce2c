/*
 * Turns the shared GLSL text and the entries of shader_programs() into device programs, and keeps
 * the wanted uniform values in memory until they are sent. A scope picks the current shader by its
 * number in drawing().shader, and set_uniform edits the stored numbers of that shader. bind_shader
 * then builds the program if needed, puts it into use and sends what has changed. Queued quads are
 * flushed before stored numbers change, so that they are still drawn with the old ones.
 */
#include "engine/graphics/shaders.h"

#include "core/log.h"
#include "engine/graphics/graphics.h"
#include "engine/graphics/shader_programs.h"

#include <algorithm>
#include <array>

namespace {

// The tint has to be the first output: Mesa's quick way for upright rectangles (see quad_queue.cpp) takes the first one for it.
constexpr std::string_view vertex_start = R"(#version 330 core
layout(location = 0) in vec3 room_position;
layout(location = 1) in vec2 page_position;
layout(location = 2) in vec4 vertex_colour;
layout(location = 3) in float extra;
uniform vec4 view;
out vec4 tint;
out vec2 at;
out vec3 room_place;
invariant gl_Position;
)";

// Maps the depths from -16100 (the nearest) to 400 onto -1 to 1.
constexpr std::string_view vertex_end = R"(
    at = page_position;
    tint = vertex_colour;
    room_place = place;
    gl_Position = vec4(place.xy * view.xy + view.zw, (place.z + 7850.0) / 8250.0, 1.0);
}
)";

// In under_snow the mark is how far the opacity lies below full: 254 of 255 gives 255.5 - 254 =
// 1.5, cut to 1, while full opacity gives 0 and takes no snow. Marks 1 to 4 turn white from a
// cover of 0.5, marks 5 to 9 already from 0.15. The tone is (mark - 1) & 3, so marks 5 to 8 reuse
// the four tones, and 9 only tints the picture.
constexpr std::string_view fragment_start = R"(#version 330 core
in vec4 tint;
in vec2 at;
in vec3 room_place;
uniform sampler2D page;
uniform bool replaces;
out vec4 result;
float grey(vec3 c) { return dot(c, vec3(0.299, 0.587, 0.114)); }
vec3 plain(vec4 c) { return c.a > 0.0 ? c.rgb / c.a : vec3(0.0); }
float inside(vec2 p, vec4 part) { return step(part.x, p.x) * step(part.y, p.y) * step(p.x, part.z) * step(p.y, part.w); }
float opacity_inside(vec2 p, vec4 part) { return texture(page, p).a * inside(p, part); }
float noise(vec2 p)
{
    vec3 q = fract(vec3(p.xyx) * 0.1031);
    q += dot(q, q.yzx + 33.33);
    return fract((q.x + q.y) * q.z);
}
// Pictures say in their opacity where snow may lie (tools/art/winter.cpp). `cover` is the share of the land under snow.
vec4 under_snow(vec4 picture, float cover)
{
    const vec3 tones[4] = vec3[4](vec3(0.74, 0.81, 0.86), vec3(0.64, 0.72, 0.79), vec3(0.54, 0.62, 0.71), vec3(0.41, 0.49, 0.60));
    int mark = int(255.5 - 255.0 * texture(page, at).a);
    if (mark < 1 || mark > 9 || cover < (mark < 5 ? 0.5 : 0.15))
        return picture;
    if (mark == 9)
        return vec4(mix(picture.rgb, vec3(0.95, 1.15, 1.25) * grey(picture.rgb), 0.55), picture.a);
    return vec4(tones[(mark - 1) & 3] * mix(tint.rgb, vec3(tint.a), 0.3) * texture(page, at).a, picture.a);
}
// A piece of scenery that stands there. What reaches up into the light is brighter and warmer than what is close to the ground.
vec4 standing(vec4 picture, float snow, float high_light)
{
    float height = clamp((-room_place.z - room_place.y) / 48.0, 0.0, 1.0);
    picture.rgb *= mix(vec3(1.0), mix(vec3(0.68, 0.78, 0.93), vec3(1.12, 1.06, 0.95), height), high_light);
    picture = under_snow(picture, snow);
    return replaces ? vec4(plain(picture), 1.0) : picture;
}
)";

// Holds the wanted values next to a record of what the device was last given, so that binding can
// skip what is already there.
struct shader {
    const shader_program* program = nullptr;
    std::vector<float> numbers;  // of all uniforms, one behind the other
    bool changed = true;         // not on the device yet
    int scopes = 0;              // that use it

    // 0 until build() has run; a name counts only for the device it was made on.
    GLuint name = 0;
    unsigned device = 0;
    std::vector<GLint> places;
    // -1 is also what OpenGL reports for a uniform that the linked program doesn't use.
    GLint view_place = -1, replaces_place = -1;
    rectangle shown_view;
    // Neither 0 nor 1 at first, so the first bind sends the value whichever it is.
    int replaces = -1;
};

// Remembers which program was last put into use and on which device.
struct shader_state {
    std::vector<shader> shaders;
    int bound = -1;
    unsigned bound_device = 0;
};

void set_numbers(shader& s, std::vector<float> numbers)
{
    s.numbers = std::move(numbers);
    s.changed = true;
}

// Each uniform ends up with exactly `count` numbers, which numbers_of and bind_shader rely on to
// find their way. With a count of 4 and resting values {1}, the list grows by 1, 0, 0, 0.
void rest(shader& s)
{
    std::vector<float> numbers;
    for (const shader_uniform& u : s.program->uniforms) {
        numbers.insert(numbers.end(), u.resting.begin(), u.resting.end());
        numbers.resize(numbers.size() + u.count - u.resting.size());
    }
    set_numbers(s, std::move(numbers));
}

// Returns the numbers of a uniform; nothing when the shader has none of that name.
std::span<float> numbers_of(shader& s, std::string_view name)
{
    // Uniforms lie behind one another in their declared order: after counts of 1 and 3, the third
    // starts at 4. The span points into s.numbers, so it must not be kept across set_numbers.
    std::size_t first = 0;
    for (const shader_uniform& u : s.program->uniforms) {
        if (u.name == name)
            return std::span(s.numbers).subspan(first, u.count);
        first += u.count;
    }
    return {};
}

// Filled on first use in the order of shader_programs(), so that the index found by number_of also
// finds the entry here. The entries keep pointers to the programs, which therefore have to stay
// where they are.
shader_state& shader_register()
{
    static shader_state s;
    if (s.shaders.empty())
        for (const shader_program& program : shader_programs()) {
            s.shaders.emplace_back().program = &program;
            rest(s.shaders.back());
        }
    return s;
}

// A count of 1 gives a float, 3 a vec3, and 6 a float array written as name[6]. send() has to make
// the same choice.
std::string declarations(const shader_program& program)
{
    std::string text;
    for (const shader_uniform& u : program.uniforms) {
        text += u.count == 1 || u.count > 4 ? "uniform float " : "uniform vec" + std::to_string(u.count) + " ";
        text += u.name + (u.count > 4 ? "[" + std::to_string(u.count) + "]" : std::string()) + ";\n";
    }
    return text;
}

GLuint compile(GLenum kind, const std::string& text, const char* program)
{
    const GLuint part = glCreateShader(kind);
    const char* source = text.c_str();
    glShaderSource(part, 1, &source, nullptr);
    glCompileShader(part);
    GLint well = 0;
    glGetShaderiv(part, GL_COMPILE_STATUS, &well);
    if (!well) {
        char message[2000] = {};
        glGetShaderInfoLog(part, sizeof message - 1, nullptr, message);
        trace("Shader ", program, " is refused by the graphics driver: ", message);
    }
    return part;
}

// The program's own text is placed in the middle of main(): the vertex part between the start of
// `place` and its projection, the fragment part between the reading of `picture` and the writing
// of `result`.
void build(shader& s)
{
    const shader_program& program = *s.program;
    const std::string uniforms = declarations(program);
    const std::string vertex = std::string(vertex_start) + uniforms + "void main()\n{\n    vec3 place = room_position;\n"
        + (program.vertex ? program.vertex : "") + std::string(vertex_end);
    const std::string fragment = std::string(fragment_start) + uniforms
        + "void main()\n{\n    vec4 picture = texture(page, at) * tint;\n"
        + program.fragment
        // Mesa's quick way also confuses the channels of a tint. Shaders that do more than multiply
        // are therefore kept out of it.
        + (*program.name ? "\n    result = max(picture, vec4(0.0));\n}\n" : "\n    result = picture;\n}\n");

    s.name = glCreateProgram();
    s.device = graphics_device();
    for (const GLuint part :
        {compile(GL_VERTEX_SHADER, vertex, program.name), compile(GL_FRAGMENT_SHADER, fragment, program.name)}) {
        glAttachShader(s.name, part);
        // The program keeps an attached part alive, so this only gives up our own hold on it.
        glDeleteShader(part);
    }
    glLinkProgram(s.name);
    // Locations exist only after linking. They are kept in the order of the uniforms, so that
    // bind_shader can walk both lists together.
    s.places.clear();
    for (const shader_uniform& u : program.uniforms)
        s.places.push_back(glGetUniformLocation(s.name, u.name));
    s.view_place = glGetUniformLocation(s.name, "view");
    s.replaces_place = glGetUniformLocation(s.name, "replaces");
    // A newly linked program has its uniforms at zero, so whatever was sent to an earlier one has
    // to be sent again.
    s.changed = true;
    s.shown_view = {};
    s.replaces = -1;
}

// Writes to the program in use, so glUseProgram has to come first.
void send(GLint place, std::span<const float> numbers)
{
    switch (numbers.size()) {
    case 1: glUniform1f(place, numbers[0]); break;
    case 2: glUniform2fv(place, 1, numbers.data()); break;
    case 3: glUniform3fv(place, 1, numbers.data()); break;
    case 4: glUniform4fv(place, 1, numbers.data()); break;
    default: glUniform1fv(place, GLsizei(numbers.size()), numbers.data());
    }
}

void send_view(shader& s)
{
    const rectangle& view = current_canvas().view;
    if (view == s.shown_view)
        return;
    s.shown_view = view;
    // Maps the view onto -1 to 1. With left 100 and width 200 the scale is 0.01 and the offset -2,
    // so x = 100 lands on -1 and x = 300 on 1.
    glUniform4f(s.view_place, float(2 / view.width()), float(2 / view.height()), float(-1 - 2 * view.left / view.width()),
        float(-1 - 2 * view.top / view.height()));
}

shader& current() { return shader_register().shaders[drawing().shader]; }

// Gives 0, the plain shader, for an empty name as well as an unknown one; callers that care have
// to look at the name too.
int number_of(std::string_view name)
{
    const auto programs = shader_programs();
    const auto found = std::find_if(programs.begin(), programs.end(), [&](const auto& p) { return p.name == name; });
    return found == programs.end() || name.empty() ? 0 : int(found - programs.begin());
}

}

shader_scope::shader_scope(std::string_view name) : before_(drawing().shader), number_(number_of(name))
{
    drawing().shader = number_;
    if (!number_ && !name.empty() && first_time("shader " + std::string(name)))
        trace("Unknown shader: ", name);
    shader& s = current();
    if (s.program->uniforms.empty())
        return;
    // Quads still waiting may belong to an earlier use of this shader and need its numbers.
    flush_quads();
    // An inner scope of the same shader would overwrite the values of the outer one, so they are
    // saved here and put back by the destructor. Scopes must therefore end in the reverse order of
    // their start.
    if (s.scopes++)
        outer_numbers_ = s.numbers;
    rest(s);
}

shader_scope::~shader_scope()
{
    drawing().shader = before_;
    shader& s = shader_register().shaders[number_];
    if (s.program->uniforms.empty())
        return;
    // The outermost scope leaves its numbers as they are, because the next one starts with rest().
    if (--s.scopes) {
        flush_quads();
        set_numbers(s, std::move(outer_numbers_));
    }
}

void set_uniform(std::string_view name, std::span<const float> numbers)
{
    shader& s = current();
    const std::span<float> now = numbers_of(s, name);
    if (now.empty()) {
        if (drawing().shader && first_time("uniform " + std::string(s.program->name) + "." + std::string(name)))
            trace("Shader ", s.program->name, " has no uniform ", name);
        return;
    }
    // Surplus numbers are dropped; if there are too few, the rest of the uniform keeps its values.
    numbers = numbers.first(std::min(numbers.size(), now.size()));
    // Setting the same values again must not break up the queue with a flush.
    if (std::equal(numbers.begin(), numbers.end(), now.begin()))
        return;
    flush_quads();
    std::copy(numbers.begin(), numbers.end(), now.begin());
    s.changed = true;
}

void set_uniform(std::string_view name, std::initializer_list<double> numbers)
{
    std::array<float, 16> floats;
    // Numbers beyond the sixteenth are dropped.
    const std::size_t count = std::min(numbers.size(), floats.size());
    std::copy_n(numbers.begin(), count, floats.begin());
    set_uniform(name, std::span(floats).first(count));
}

bool shader_exists(std::string_view name) { return number_of(name) != 0; }
std::string_view current_shader() { return current().program->name; }

double shader_contour()
{
    shader& s = current();
    // A contour_uniform has to name a uniform of its own program, since the first number is read
    // without a check.
    return s.program->contour_uniform ? numbers_of(s, s.program->contour_uniform)[0] : s.program->contour;
}

void set_frame_part(const rectangle& part)
{
    if (current().program->contour > 0)
        set_uniform("frame_part", {part.left, part.top, part.right, part.bottom});
}

void bind_shader(int number, bool replaces)
{
    shader_state& all = shader_register();
    shader& s = all.shaders[number];
    if (!s.name || s.device != graphics_device())
        build(s);
    // The number alone isn't enough: after a change of device the same shader has a new program
    // that isn't in use yet.
    if (all.bound != number || all.bound_device != s.device) {
        glUseProgram(s.name);
        all.bound = number;
        all.bound_device = s.device;
    }
    send_view(s);
    if (s.replaces_place >= 0 && s.replaces != int(replaces))
        glUniform1i(s.replaces_place, s.replaces = replaces);
    // Clears the mark as it reads it, so the numbers go out once per change.
    if (!std::exchange(s.changed, false))
        return;
    const float* numbers = s.numbers.data();
    for (std::size_t i = 0; i < s.places.size(); ++i) {
        const int count = s.program->uniforms[i].count;
        send(s.places[i], {numbers, std::size_t(count)});
        numbers += count;
    }
}
