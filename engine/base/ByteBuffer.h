#pragma once

#include <cstddef>
#include <cstdint>

namespace engine {

// Owned bytes. Null means size 0. A buffer that the layer made has a 0 byte just past its size, so that text can be
// parsed in place.
class ByteBuffer {
public:
    ByteBuffer() = default;
    ByteBuffer(const void* bytes, size_t size);
    ByteBuffer(const ByteBuffer& other);
    ByteBuffer(ByteBuffer&& other) noexcept;
    ByteBuffer& operator=(ByteBuffer other) noexcept;
    ~ByteBuffer();

    // Adopts memory from `malloc` without copying; what was held before is freed.
    void takeOver(void* bytes, size_t size);
    // Gives the memory away, to be freed with `free`; null for a null buffer.
    uint8_t* handOut();
    void clear();

    // Never a null pointer: a null buffer points to a static 0 byte.
    uint8_t* bytes();
    const uint8_t* bytes() const;
    uint64_t size() const { return _size; }
    bool isNull() const { return _size == 0; }

private:
    uint8_t* _bytes = nullptr;
    uint64_t _size = 0;
};

}  // namespace engine
