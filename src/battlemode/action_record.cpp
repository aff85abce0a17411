#include "battlemode/action_record.h"

#include "foundation/file_utils.h"

using engine::BadBytes;
using engine::ByteReader;
using engine::ByteWriter;

namespace {
// Behind its name a value has the code of its kind, in the order of ActionRecord::Value.
constexpr std::array<std::uint8_t, 14> codes{3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 18};

void write(ByteWriter& out, char16_t letter)
{
    const auto byte = [&](int b) { out.write(std::uint8_t(b)); };
    if (letter < 0x80) return byte(letter);
    if (letter < 0x800)
        byte(0xc0 | letter >> 6);
    else
        byte(0xe0 | letter >> 12), byte(0x80 | (letter >> 6 & 0x3f));
    byte(0x80 | (letter & 0x3f));
}
void write(ByteWriter& out, const ActionRecord::Decimal& parts)
{
    for (const std::uint32_t part : parts) out.write(part);
}
template<class T> void write(ByteWriter& out, const T& value) { out.write(value); }

void read(ByteReader& in, char16_t& letter)
{
    const int first = in.read<std::uint8_t>();
    const int more = first < 0x80 ? 0 : first < 0xe0 ? 1 : 2;
    int code = first & (more == 0 ? 0x7f : more == 1 ? 0x1f : 0x0f);
    for (int i = 0; i < more; ++i) code = code << 6 | (in.read<std::uint8_t>() & 0x3f);
    letter = char16_t(code);
}
void read(ByteReader& in, ActionRecord::Decimal& parts)
{
    for (std::uint32_t& part : parts) in(part);
}
template<class T> void read(ByteReader& in, T& value) { in(value); }

template<std::size_t I = 0> ActionRecord::Value readValue(ByteReader& in, std::uint8_t code)
{
    if constexpr (I == codes.size())
        throw BadBytes("unkonw type");
    else {
        if (codes[I] != code) return readValue<I + 1>(in, code);
        std::variant_alternative_t<I, ActionRecord::Value> value{};
        read(in, value);
        return ActionRecord::Value(std::in_place_index<I>, std::move(value));
    }
}
}

void ActionRecord::saveToStream(ByteWriter& bw) const
{
    ByteWriter out;
    out.write(std::uint8_t(m_type)), out.write(mTurnCount), out.write(isCmpt);
    out.write(int(mParams.size()));
    for (const auto& [key, value] : mParams) {
        out.write(key);
        out.write(codes[value.index()]);
        std::visit([&](const auto& v) { write(out, v); }, value);
    }
    FileUtils::WriteDataToWriter(bw, out);
}

void ActionRecord::loadFromStream(ByteReader& br)
{
    m_type = ActionType(std::int8_t(br.read<std::uint8_t>()));
    br(mTurnCount), br(isCmpt);
    for (int n = br.count(2); n > 0; --n) {
        const auto key = br.read<std::string>();
        mParams[key] = readValue(br, br.read<std::uint8_t>());
    }
}
