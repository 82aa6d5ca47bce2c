#pragma once
// Little-endian binary data.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Reads beyond the end give 0 or an empty text, and `ok` turns false for good.
class byte_reader {
public:
    explicit byte_reader(std::string_view bytes) : bytes_(bytes) {}

    std::uint8_t u8();
    std::uint16_t u16();
    std::uint32_t u32();
    std::uint64_t u64();
    double f64();
    std::string text();  // up to a zero byte, which is consumed
    std::string_view raw(std::size_t count);

    void seek(std::size_t position);
    std::size_t tell() const { return position_; }
    std::size_t size() const { return bytes_.size(); }
    bool ok() const { return ok_; }

private:
    std::string_view bytes_;
    std::size_t position_ = 0;
    bool ok_ = true;
};

// Writes at the end; `seek` back to patch what stands there.
class byte_writer {
public:
    void u8(std::uint8_t v);
    void u16(std::uint16_t v);
    void u32(std::uint32_t v);
    void u64(std::uint64_t v);
    void f64(double v);
    void text(std::string_view v);  // with its closing zero byte
    void raw(std::string_view v);

    void seek(std::size_t position);  // positions past the end grow the data with zeros
    std::size_t tell() const { return position_; }
    void trim() { bytes_.resize(position_); }
    const std::string& bytes() const { return bytes_; }

private:
    std::string bytes_;
    std::size_t position_ = 0;
};
