#include "battlemode/action_record.h"

namespace {
// A value stands behind the code of its kind, in the order of ActionRecord::Kinds.
constexpr std::array<std::uint8_t, 14> codes{3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 18};

template<std::size_t I = 0> ActionRecord::Kinds emptyValue(std::uint8_t code)
{
    if constexpr (I == codes.size())
        throw engine::BadBytes("unkonw type");
    else
        return codes[I] == code ? ActionRecord::Kinds(std::in_place_index<I>) : emptyValue<I + 1>(code);
}

// In UTF-8, one to three bytes.
void letter(RecordWriter& s, char16_t code)
{
    const auto byte = [&s](int b) { s.note(std::uint8_t(b)); };
    if (code < 0x80) return byte(code);
    if (code < 0x800)
        byte(0xc0 | code >> 6);
    else
        byte(0xe0 | code >> 12), byte(0x80 | (code >> 6 & 0x3f));
    byte(0x80 | (code & 0x3f));
}
void letter(RecordReader& s, char16_t& code)
{
    int byte = 0;
    s.small(byte);
    const int more = byte < 0x80 ? 0 : byte < 0xe0 ? 1 : 2;
    int all = byte & (more == 0 ? 0x7f : more == 1 ? 0x1f : 0x0f);
    for (int i = 0; i < more; ++i) s.small(byte), all = all << 6 | (byte & 0x3f);
    code = char16_t(all);
}
}

template<class S> void ActionRecord::Value::fields(S& s)
{
    std::uint8_t code = codes[index()];
    s(code);
    if constexpr (S::reading) Kinds::operator=(emptyValue(code));
    std::visit(
        [&s](auto& value) {
            if constexpr (std::is_same_v<std::remove_cvref_t<decltype(value)>, char16_t>)
                letter(s, value);
            else
                s(value);
        },
        static_cast<Kinds&>(*this));
}
template void ActionRecord::Value::fields(RecordWriter&);
template void ActionRecord::Value::fields(RecordReader&);
