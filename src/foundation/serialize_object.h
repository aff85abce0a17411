#pragma once
// A record that saves itself. Inside another record it lies as one block behind its length, so bytes that it does not read
// are skipped.
#include "engine/scene/bytes.h"

#include <memory>

class SerializeObject {
public:
    virtual ~SerializeObject() = default;
    virtual void loadFromStream(engine::ByteReader& br) = 0;
    virtual void saveToStream(engine::ByteWriter& bw) const = 0; // one block; FileUtils::WriteDataToWriter ends it

    template<class T> [[nodiscard]] static T loadFromBinary(engine::ByteReader& brSrc)
    {
        engine::ByteReader block = brSrc.block();
        T record;
        record.loadFromStream(block);
        return record;
    }
};

// A list of such records, each in a block of its own.
template<class T> void saveRecords(engine::ByteWriter& out, const std::vector<std::shared_ptr<T>>& records)
{
    out.write(int(records.size()));
    for (const auto& record : records) record->saveToStream(out);
}
template<class T> void loadRecords(engine::ByteReader& in, std::vector<std::shared_ptr<T>>& records)
{
    for (int n = in.count(4); n > 0; --n) records.push_back(std::make_shared<T>(SerializeObject::loadFromBinary<T>(in)));
}
