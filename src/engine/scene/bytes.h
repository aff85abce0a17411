#pragma once
// Little-endian binary records: 4-byte integers and floats, 8-byte longs and doubles, 1-byte booleans and small
// unsigned integers, UTF-8 texts behind their length in 7-bit groups, and blocks nested behind a 4-byte length.
//
// One description serves both directions: write `template<class S> void fields(S& s) { s(hp); s(name); }` and call it
// with a ByteWriter or a ByteReader.
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

using Bytes = std::vector<std::uint8_t>;

// The bytes end too early or do not hold what was asked for.
struct BadBytes : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class ByteWriter {
public:
    static constexpr bool reading = false;
    template<class T>
    requires std::is_arithmetic_v<T>
    void write(T value) { append(&value, sizeof value); }
    template<class T>
    requires std::is_enum_v<T>
    void write(T value) { write(std::int32_t(value)); }
    void write(std::string_view text);
    void write(const char* text) { write(std::string_view(text)); }
    void write(const std::string& text) { write(std::string_view(text)); }
    void raw(std::span<const std::uint8_t> bytes) { append(bytes.data(), bytes.size()); }
    void block(const ByteWriter& contents); // its length, then its bytes

    template<class T> void operator()(const T& value) { write(value); }
    template<class T> void operator()(const std::vector<T>& values)
    {
        write(std::int32_t(values.size()));
        for (const T& v : values) (*this)(v);
    }

    [[nodiscard]] std::size_t size() const { return bytes_.size(); }
    [[nodiscard]] const Bytes& bytes() const { return bytes_; }
    [[nodiscard]] Bytes take() { return std::move(bytes_); }

private:
    void append(const void* data, std::size_t size);
    Bytes bytes_;
};

// Reads from bytes that outlive it. Whatever does not fit throws BadBytes; nothing is read beyond the end.
class ByteReader {
public:
    static constexpr bool reading = true;
    explicit ByteReader(std::span<const std::uint8_t> bytes) : bytes_(bytes) {}

    template<class T> [[nodiscard]] T read()
    {
        T value{};
        (*this)(value);
        return value;
    }
    [[nodiscard]] std::span<const std::uint8_t> raw(std::size_t size);
    [[nodiscard]] ByteReader block(); // the next nested block; this reader goes on behind it
    // A count of records that take at least so many bytes each: refused when the bytes left can't hold them.
    [[nodiscard]] int count(std::size_t leastSize = 1);

    template<class T> void operator()(T& value)
    {
        if constexpr (std::is_same_v<T, bool>)
            value = raw(1)[0] != 0;
        else if constexpr (std::is_arithmetic_v<T>)
            copy(&value, sizeof value);
        else if constexpr (std::is_enum_v<T>)
            value = static_cast<T>(read<std::int32_t>());
        else
            value = text();
    }
    template<class T> void operator()(std::vector<T>& values)
    {
        values.clear();
        for (int n = count(); n > 0; --n) (*this)(values.emplace_back()); // a false count must not take room beforehand
    }
    void operator()(std::vector<bool>& values) = delete;

    [[nodiscard]] std::size_t left() const { return bytes_.size() - position_; }
    [[nodiscard]] bool atEnd() const { return left() == 0; }

private:
    void copy(void* to, std::size_t size);
    std::string text();
    std::span<const std::uint8_t> bytes_;
    std::size_t position_ = 0;
};

}
