#pragma once
// A record that saves itself. Inside another record it lies as one block behind its length, so bytes that it does not read
// are skipped. record_stream.h gives both operations to a record that describes its fields.
#include "engine/scene/bytes.h"

class SerializeObject {
public:
    virtual ~SerializeObject() = default;
    virtual void loadFromStream(engine::ByteReader& br) = 0;
    virtual void saveToStream(engine::ByteWriter& bw) const = 0; // one block

    template<class T> [[nodiscard]] static T loadFromBinary(engine::ByteReader& brSrc)
    {
        engine::ByteReader block = brSrc.block();
        T record;
        record.loadFromStream(block);
        return record;
    }
};
