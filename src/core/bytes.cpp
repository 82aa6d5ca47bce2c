/*
 * Reads and writes numbers and texts as plain bytes. On both sides every typed call goes through
 * `raw`, which alone checks or extends the bounds and moves the position forward.
 */
#include "core/bytes.h"

#include <algorithm>
#include <bit>
#include <cstring>

// Numbers are copied byte for byte without swapping, so the format is only right on such a
// machine.
static_assert(std::endian::native == std::endian::little);

namespace {

template <typename T> T read_as(std::string_view bytes)
{
    // A failed `raw` returns no bytes; the size then differs and the result is 0.
    T v{};
    if (bytes.size() == sizeof v)
        std::memcpy(&v, bytes.data(), sizeof v);
    return v;
}

template <typename T> std::string_view bytes_of(const T& v) { return {reinterpret_cast<const char*>(&v), sizeof v}; }

}

std::string_view byte_reader::raw(std::size_t count)
{
    // Compares with the rest instead of adding to the position, as a huge `count` from damaged
    // data could overflow the sum. The position never exceeds the size, so the difference can't
    // wrap.
    if (!ok_ || count > bytes_.size() - position_) {
        ok_ = false;
        return {};
    }
    position_ += count;
    return bytes_.substr(position_ - count, count);
}

std::uint8_t byte_reader::u8() { return read_as<std::uint8_t>(raw(1)); }
std::uint16_t byte_reader::u16() { return read_as<std::uint16_t>(raw(2)); }
std::uint32_t byte_reader::u32() { return read_as<std::uint32_t>(raw(4)); }
std::uint64_t byte_reader::u64() { return read_as<std::uint64_t>(raw(8)); }
double byte_reader::f64() { return read_as<double>(raw(8)); }

std::string byte_reader::text()
{
    const std::size_t end = ok_ ? bytes_.find('\0', position_) : std::string_view::npos;
    // A text without its zero byte is a failure, not a text up to the end.
    if (end == std::string_view::npos) {
        ok_ = false;
        return {};
    }
    const std::string out(raw(end - position_));
    raw(1);
    return out;
}

void byte_reader::seek(std::size_t position)
{
    ok_ = ok_ && position <= bytes_.size();
    if (ok_)
        position_ = position;
}

void byte_writer::raw(std::string_view v)
{
    // Grows only by what is lacking, so after a `seek` back the bytes are overwritten in place.
    if (position_ + v.size() > bytes_.size())
        bytes_.resize(position_ + v.size());
    std::copy(v.begin(), v.end(), bytes_.begin() + position_);
    position_ += v.size();
}

void byte_writer::u8(std::uint8_t v) { raw(bytes_of(v)); }
void byte_writer::u16(std::uint16_t v) { raw(bytes_of(v)); }
void byte_writer::u32(std::uint32_t v) { raw(bytes_of(v)); }
void byte_writer::u64(std::uint64_t v) { raw(bytes_of(v)); }
void byte_writer::f64(double v) { raw(bytes_of(v)); }

void byte_writer::text(std::string_view v)
{
    // Cut at the first zero byte, where the reader would stop anyway.
    raw(v.substr(0, v.find('\0')));
    u8(0);
}

void byte_writer::seek(std::size_t position)
{
    if (position > bytes_.size())
        bytes_.resize(position);
    position_ = position;
}
