/*
 * Collects triangles as plain floats in memory and uploads them when they are first submitted, or
 * submitted to a new device. The order is begin(), add(), end(), submit(); without end() nothing
 * is drawn. Later submits draw the uploaded buffer as it is, so a change of content has to go
 * through begin(), which drops the old names.
 */
#include "engine/graphics/vertex_buffers.h"

#include "engine/graphics/graphics.h"
#include "engine/graphics/recording.h"

#include <utility>

namespace {

constexpr std::size_t numbers_of(vertex_layout layout) { return layout == vertex_layout::position ? 3 : 6; }

// Works on the vertex array and buffer that are bound, so submit() binds both first. A scenery
// vertex takes 24 bytes, with its last number at byte 20.
void describe(vertex_layout layout)
{
    const auto stride = GLsizei(numbers_of(layout) * sizeof(float));
    const auto attribute = [&](GLuint number, GLint count, std::size_t first) {
        glVertexAttribPointer(number, count, GL_FLOAT, GL_FALSE, stride, reinterpret_cast<const void*>(first * sizeof(float)));
        glEnableVertexAttribArray(number);
    };
    attribute(0, 3, 0);
    if (layout == vertex_layout::scenery) {
        attribute(1, 2, 3);
        attribute(3, 1, 5);
    }
}

}

vertex_buffer::vertex_buffer() = default;
vertex_buffer::~vertex_buffer() { free(); }

vertex_buffer::vertex_buffer(vertex_buffer&& other) noexcept { *this = std::move(other); }

// Swaps, so the old content of this buffer goes to the other one and is freed with it.
vertex_buffer& vertex_buffer::operator=(vertex_buffer&& other) noexcept
{
    std::swap(data_, other.data_);
    std::swap(layout_, other.layout_);
    std::swap(built_, other.built_);
    std::swap(frozen_, other.frozen_);
    std::swap(buffer_, other.buffer_);
    std::swap(array_, other.array_);
    std::swap(device_, other.device_);
    return *this;
}

void vertex_buffer::free()
{
    if (buffer_ && graphics_ready() && device_ == graphics_device()) {
        glDeleteBuffers(1, &buffer_);
        glDeleteVertexArrays(1, &array_);
    }
    buffer_ = array_ = 0;
    // The swap gives the memory back; clear() would keep it.
    std::vector<float>().swap(data_);
    built_ = frozen_ = false;
}

void vertex_buffer::begin(vertex_layout layout)
{
    free();
    layout_ = layout;
}

void vertex_buffer::end() { built_ = true; }
void vertex_buffer::freeze() { frozen_ = true; }

void vertex_buffer::submit(texture_id page) const
{
    if (!built_ || data_.empty())
        return;
    // Comes before the device is asked for, so a draw is recorded even if it can't be carried out.
    if (recording())
        record_draw({drawn::what::buffer, "buffer", double(vertices()), {}, {}, white, 1});
    if (!prepare_direct_draw(page))
        return;
    if (!buffer_ || device_ != graphics_device()) {
        glGenVertexArrays(1, &array_);
        glGenBuffers(1, &buffer_);
        glBindVertexArray(array_);
        glBindBuffer(GL_ARRAY_BUFFER, buffer_);
        glBufferData(
            GL_ARRAY_BUFFER, GLsizeiptr(data_.size() * sizeof(float)), data_.data(), frozen_ ? GL_STATIC_DRAW : GL_STREAM_DRAW);
        describe(layout_);
        device_ = graphics_device();
    }
    glBindVertexArray(array_);
    // This value belongs to the context and not to the vertex array, so it is set before each
    // draw.
    glVertexAttrib4f(2, 1, 1, 1, 1);  // no colours of their own
    glDrawArrays(GL_TRIANGLES, 0, GLsizei(vertices()));
}
