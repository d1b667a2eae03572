/*
 * Keeps one block from `malloc`, or none, and passes it between buffers and callers that use
 * `free`. Copies allocate afresh, while moves and hand-overs only pass the pointer on. Pointer and
 * size are changed together: no memory goes with size 0, so the size alone tells an empty buffer.
 */
#include "engine/base/ByteBuffer.h"

#include <cstdlib>
#include <cstring>
#include <new>
#include <utility>

namespace engine {

namespace {
uint8_t nothing[1] = {0};
}

ByteBuffer::ByteBuffer(const void* bytes, size_t size) {
    if (size == 0) return;
    _bytes = static_cast<uint8_t*>(std::malloc(size + 1));
    if (!_bytes) throw std::bad_alloc();
    if (bytes)
        std::memcpy(_bytes, bytes, size);
    else
        std::memset(_bytes, 0, size);
    _bytes[size] = 0;
    _size = size;
}

ByteBuffer::ByteBuffer(const ByteBuffer& other) : ByteBuffer(other._bytes, other._size) {}

ByteBuffer::ByteBuffer(ByteBuffer&& other) noexcept
    : _bytes(std::exchange(other._bytes, nullptr)), _size(std::exchange(other._size, 0)) {}

// The parameter takes the old block with it and frees it on return, which also makes
// self-assignment harmless.
ByteBuffer& ByteBuffer::operator=(ByteBuffer other) noexcept {
    std::swap(_bytes, other._bytes);
    std::swap(_size, other._size);
    return *this;
}

ByteBuffer::~ByteBuffer() { std::free(_bytes); }

void ByteBuffer::takeOver(void* bytes, size_t size) {
    // The held block may come back with another size; clearing first would free it.
    if (bytes != _bytes) clear();
    if (!bytes || size == 0) {
        std::free(bytes);
        _bytes = nullptr;
        _size = 0;
        return;
    }
    _bytes = static_cast<uint8_t*>(bytes);
    _size = size;
}

uint8_t* ByteBuffer::handOut() {
    _size = 0;
    return std::exchange(_bytes, nullptr);
}

void ByteBuffer::clear() {
    std::free(std::exchange(_bytes, nullptr));
    _size = 0;
}

uint8_t* ByteBuffer::bytes() { return _bytes ? _bytes : nothing; }
const uint8_t* ByteBuffer::bytes() const { return _bytes ? _bytes : nothing; }

}  // namespace engine
