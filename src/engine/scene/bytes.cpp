/*
 * Writes values one after another into a growing buffer and reads them back in the same order.
 * Each read goes through raw(), which checks the bytes left before it moves on.
 */
#include "bytes.h"

#include <bit>
#include <cstring>

namespace engine {

// Numbers are copied just as they lie in memory.
static_assert(std::endian::native == std::endian::little, "files are little-endian");

void ByteWriter::append(const void* data, std::size_t size)
{
    const auto* from = static_cast<const std::uint8_t*>(data);
    bytes_.insert(bytes_.end(), from, from + size);
}

void ByteWriter::write(std::string_view text)
{
    std::uint32_t size = std::uint32_t(text.size());
    // Low groups come first, and the high bit says that more follow: 300 becomes AC 02.
    for (; size >= 0x80; size >>= 7) bytes_.push_back(std::uint8_t(size | 0x80));
    bytes_.push_back(std::uint8_t(size));
    append(text.data(), text.size());
}

void ByteWriter::block(const ByteWriter& contents)
{
    write(std::int32_t(contents.size()));
    raw(contents.bytes());
}

std::span<const std::uint8_t> ByteReader::raw(std::size_t size)
{
    // Compared with what is left, since a sum of position and size could overflow.
    if (size > left()) throw BadBytes("it ends too early");
    const auto part = bytes_.subspan(position_, size);
    position_ += size;
    return part;
}

void ByteReader::copy(void* to, std::size_t size) { std::memcpy(to, raw(size).data(), size); }

std::string ByteReader::text()
{
    std::uint32_t size = 0;
    for (int shift = 0;; shift += 7) {
        const std::uint8_t byte = raw(1)[0];
        // The fifth byte has room for three bits only, which keeps the length below 2^31.
        if (shift > 28 || (shift == 28 && byte > 7)) throw BadBytes("a text of impossible length");
        size |= std::uint32_t(byte & 0x7F) << shift;
        if (byte < 0x80) break;
    }
    const auto part = raw(size);
    return {part.begin(), part.end()};
}

ByteReader ByteReader::block() { return ByteReader(raw(std::size_t(count()))); }

int ByteReader::count(std::size_t leastSize)
{
    const auto n = read<std::int32_t>();
    // Refused before anyone loops over the records or makes room for them.
    if (n < 0 || std::size_t(n) * leastSize > left()) throw BadBytes("an impossible count: " + std::to_string(n));
    return n;
}

}
