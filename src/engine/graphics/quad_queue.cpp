// Quads wait here until they have to be drawn, for example because the canvas or a uniform changes or the picture ends.
// They are sent to the device in one piece and drawn in runs. A run is a row of quads with the same page, shader,
// blending and depth settings.
#include "engine/graphics/graphics.h"

#include <bit>

namespace {

constexpr int most_quads = 16384;  // as many as indices of 16 bits reach
// Mesa's software renderer looks at 1024 indices at a time. When both triangles of a rectangle are among them, it
// recognises the rectangle and draws it several times faster. When it is told the range of the indices, it needn't look
// for shared corners either.
constexpr int quads_per_call = 170;
constexpr std::size_t quad_bytes = 4 * sizeof(quad_vertex);
constexpr std::size_t stream_bytes = 4 * most_quads * quad_bytes;

struct run_key {
    std::int32_t page;
    std::uint8_t shader;
    ::blending blending;
    bool depth_test, depth_write;
    friend bool operator==(run_key a, run_key b) { return std::bit_cast<std::uint64_t>(a) == std::bit_cast<std::uint64_t>(b); }
};

struct run {
    run_key key;
    int first;
    bool tinted;
};

struct queue_state {
    quad_vertex* vertices = nullptr;  // the device's own memory, while quads are written
    int count = 0, room = 0;          // in quads
    std::vector<run> runs;

    canvas where;
    GLuint array = 0, stream = 0;
    std::size_t stream_position = 0;
    bool depth_written = false;  // in this picture; until then every depth test passes
    bool depth_bound = false;
    bool state_known = false;  // true when the device has the settings in `set`
    run_key set{};
};

queue_state& queue()
{
    static queue_state q;
    return q;
}

void create_stream(queue_state& q)
{
    std::vector<std::uint16_t> indices;
    indices.reserve(6 * most_quads);
    for (int corner = 0; corner < 4 * most_quads; corner += 4)
        for (int offset : {0, 1, 2, 0, 2, 3})
            indices.push_back(std::uint16_t(corner + offset));

    GLuint index_buffer = 0;
    glGenVertexArrays(1, &q.array);
    glBindVertexArray(q.array);
    glGenBuffers(1, &index_buffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, index_buffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(std::uint16_t)), indices.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &q.stream);
    glBindBuffer(GL_ARRAY_BUFFER, q.stream);
    glBufferData(GL_ARRAY_BUFFER, stream_bytes, nullptr, GL_STREAM_DRAW);
    const auto at = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(quad_vertex), at(offsetof(quad_vertex, x)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(quad_vertex), at(offsetof(quad_vertex, u)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(quad_vertex), at(offsetof(quad_vertex, colour)));
    for (GLuint attribute : {0, 1, 2})
        glEnableVertexAttribArray(attribute);
    q.stream_position = 0;

    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_DEPTH_CLAMP);
    glDepthFunc(GL_LEQUAL);
}

// Quads are written behind those that the device may still be reading. When the buffer is full, a new one takes its place.
void begin_writing(queue_state& q)
{
    glBindBuffer(GL_ARRAY_BUFFER, q.stream);
    if (q.stream_position + most_quads * quad_bytes > stream_bytes) {
        glBufferData(GL_ARRAY_BUFFER, stream_bytes, nullptr, GL_STREAM_DRAW);
        q.stream_position = 0;
    }
    q.vertices = static_cast<quad_vertex*>(glMapBufferRange(GL_ARRAY_BUFFER, GLintptr(q.stream_position), most_quads * quad_bytes,
        GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT | GL_MAP_FLUSH_EXPLICIT_BIT));
    q.room = q.vertices ? most_quads : 0;
}

// Returns the number of the first vertex written.
GLint end_writing(queue_state& q)
{
    const std::size_t bytes = q.count * quad_bytes;
    glBindBuffer(GL_ARRAY_BUFFER, q.stream);
    glFlushMappedBufferRange(GL_ARRAY_BUFFER, 0, GLsizeiptr(bytes));
    glUnmapBuffer(GL_ARRAY_BUFFER);
    const auto first = GLint(q.stream_position / sizeof(quad_vertex));
    q.stream_position += bytes;
    return first;
}

void draw_quads(GLint first_vertex, int count)
{
    for (int quad = 0; quad < count; quad += quads_per_call) {
        const int some = std::min(quads_per_call, count - quad);
        glDrawRangeElementsBaseVertex(
            GL_TRIANGLES, 0, GLuint(4 * some - 1), 6 * some, GL_UNSIGNED_SHORT, nullptr, first_vertex + 4 * quad);
    }
}

void set_blending(blending how)
{
    switch (how) {
    case blending::normal: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
    case blending::additive: glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE); break;
    case blending::subtract: glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA); break;
    case blending::filter: glBlendFuncSeparate(GL_ZERO, GL_ONE_MINUS_SRC_COLOR, GL_ZERO, GL_ONE); break;
    case blending::brighten: glBlendFuncSeparate(GL_DST_COLOR, GL_ONE, GL_ZERO, GL_ONE); break;
    case blending::off: glBlendFunc(GL_ONE, GL_ZERO); break;
    }
}

void bind_framebuffer(queue_state& q, bool with_depth)
{
    q.depth_bound = with_depth;
    glBindFramebuffer(GL_FRAMEBUFFER, with_depth ? q.where.with_depth : q.where.framebuffer);
}

void begin_depth(queue_state& q)
{
    q.depth_written = true;
    bind_framebuffer(q, true);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    q.state_known = false;
}

// Sets the device up for a run. False when its page can't be read.
bool set_up(queue_state& q, run_key key)
{
    if (key.depth_write && !q.depth_written && q.where.with_depth)
        begin_depth(q);
    // Mesa's quick way for rectangles is closed while a depth buffer is bound.
    const bool needs_depth = q.depth_written && q.where.with_depth && (key.depth_test || key.depth_write);
    if (needs_depth != q.depth_bound)
        bind_framebuffer(q, needs_depth);
    const GLuint page = texture_name({key.page});
    if (!page)
        return false;
    glBindTexture(GL_TEXTURE_2D, page);
    bind_shader(key.shader, key.blending == blending::off);
    if (!q.state_known || key.blending != q.set.blending)
        set_blending(key.blending);
    if (!q.state_known || key.depth_test != q.set.depth_test)
        (key.depth_test ? glEnable : glDisable)(GL_DEPTH_TEST);
    if (!q.state_known || key.depth_write != q.set.depth_write)
        glDepthMask(key.depth_write);
    q.state_known = true;
    q.set = key;
    return true;
}

run_key key_for(texture_id page)
{
    const draw_state& now = drawing();
    const int shader = now.shader;
    // The vertices of additive quads have alpha 0, which gives the same picture under normal blending.
    const blending how = now.blending == blending::additive && !shader ? blending::normal : now.blending;
    return {page.index, std::uint8_t(shader || !now.depth_write ? shader : depth_writing_shader), how, now.depth_test,
        now.depth_write};
}

void bind_canvas(queue_state& q)
{
    const canvas& where = q.where;
    bind_framebuffer(q, false);
    glViewport(where.left, where.top, where.width, where.height);
    glScissor(where.left, where.top, where.width, where.height);
}

}

const canvas& current_canvas() { return queue().where; }

void set_canvas(const canvas& where)
{
    flush_quads();
    queue_state& q = queue();
    q.where = where;
    if (!graphics_ready())
        return;
    if (!q.array)
        create_stream(q);
    bind_canvas(q);
}

quad_vertex* queue_quad(texture_id page, bool tinted)
{
    queue_state& q = queue();
    if (q.count == q.room) {
        flush_quads();
        if (graphics_ready() && !q.where.lost)
            begin_writing(q);
        static quad_vertex nowhere[4];
        if (!q.room)
            return nowhere;
    }
    const run_key key = key_for(page);
    if (q.runs.empty() || q.runs.back().key != key)
        q.runs.push_back({key, q.count, false});
    q.runs.back().tinted |= tinted;
    return q.vertices + 4 * q.count++;
}

void flush_quads()
{
    queue_state& q = queue();
    if (!q.count)
        return;
    const GLint first = end_writing(q);
    glBindVertexArray(q.array);
    for (std::size_t i = 0; i < q.runs.size(); ++i) {
        const int from = q.runs[i].first, to = i + 1 < q.runs.size() ? q.runs[i + 1].first : q.count;
        run_key key = q.runs[i].key;
        if (!key.shader && !q.runs[i].tinted)
            key.shader = untinted_shader;
        if (set_up(q, key))
            draw_quads(first + 4 * from, to - from);
    }
    q.count = q.room = 0;
    q.runs.clear();
}

bool prepare_direct_draw(texture_id page)
{
    flush_quads();
    return graphics_ready() && !queue().where.lost && set_up(queue(), key_for(page));
}

void clear_canvas(colour tint, double alpha)
{
    flush_quads();
    if (!graphics_ready() || queue().where.lost)
        return;
    const float opaque = float(std::clamp(alpha, 0.0, 1.0));
    glClearColor(float(red(tint)) / 255 * opaque, float(green(tint)) / 255 * opaque, float(blue(tint)) / 255 * opaque, opaque);
    glClear(GL_COLOR_BUFFER_BIT);
}

void forget_depth() { queue().depth_written = false; }

void copy_framebuffer(GLuint from, int width, int height, GLuint to, const rectangle& part)
{
    flush_quads();
    const bool stretched = part.width() != width || std::abs(part.height()) != height;
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    glBlitFramebuffer(0, 0, width, height, GLint(part.left), GLint(part.top), GLint(part.right), GLint(part.bottom),
        GL_COLOR_BUFFER_BIT, stretched ? GL_LINEAR : GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
    bind_canvas(queue());
}

void forget_queue()
{
    queue_state& q = queue();
    q.count = q.room = 0;
    q.runs.clear();
    q.array = q.stream = 0;
    q.state_known = q.depth_written = q.depth_bound = false;
    q.where = {};
}
