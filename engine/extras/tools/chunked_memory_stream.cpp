/*
 * Maps a linear byte position to a chunk and an offset in it; reading, writing and copying all go
 * through ForEachPiece() for this. The position never exceeds the length, and the chunks cover at
 * least the length. Read() relies on both rules when it subtracts the position and accesses the
 * chunks.
 */
#include "engine/extras/tools/chunked_memory_stream.h"

#include <algorithm>
#include <ios>
#include <ostream>
#include <stdexcept>
#include <utility>

namespace DeduzUrazod {

// With chunks of 10 bytes, the range from 7 to 25 gives pieces of 3, 10 and 5 bytes; an empty
// range gives none. The chunks of the range must exist already. `use` gets writable memory
// although the method is const, which Write() needs.
template <class F>
void ChunkedMemoryStream::ForEachPiece(size_t from, size_t to, F&& use) const {
    while (from < to) {
        const size_t inside = from % chunkSize_, size = std::min(chunkSize_ - inside, to - from);
        use(chunks_[from / chunkSize_].get() + inside, size);
        from += size;
    }
}

ChunkedMemoryStream::ChunkedMemoryStream(size_t chunkSize) : chunkSize_(chunkSize) {
    if (chunkSize < 1 || chunkSize > 84999) throw std::out_of_range("The chunks of a stream have 1 to 84999 bytes");
}

void ChunkedMemoryStream::Seek(size_t position) {
    if (position > length_) throw std::out_of_range("Can't seek beyond the end of the stream");
    position_ = position;
}

void ChunkedMemoryStream::SetLength(size_t length) {
    if (length > length_) throw std::out_of_range("SetLength() can only truncate a stream");
    length_ = length;
    position_ = std::min(position_, length);
    // Rounds up: with chunks of 10 bytes, a length of 11 keeps two and a length of 0 keeps none.
    // The rest is freed.
    chunks_.resize((length + chunkSize_ - 1) / chunkSize_);
}

size_t ChunkedMemoryStream::Read(std::span<char> target) {
    const size_t end = std::min(position_ + target.size(), length_), count = end - position_;
    char* to = target.data();
    ForEachPiece(position_, end, [&](const char* piece, size_t size) { to = std::copy_n(piece, size, to); });
    position_ = end;
    return count;
}

void ChunkedMemoryStream::Write(std::string_view bytes) {
    // Chunks are added before the copy, as ForEachPiece() doesn't create them. They start
    // uninitialized, but Seek() can't leave a gap after the end, so the length covers written
    // bytes only.
    const size_t end = position_ + bytes.size();
    while (chunks_.size() * chunkSize_ < end) chunks_.push_back(std::make_unique_for_overwrite<char[]>(chunkSize_));
    const char* from = bytes.data();
    ForEachPiece(position_, end,
                 [&](char* piece, size_t size) { std::copy_n(std::exchange(from, from + size), size, piece); });
    position_ = end;
    // Overwriting bytes in the middle must not shorten the stream.
    length_ = std::max(length_, end);
}

std::string ChunkedMemoryStream::ToArray() const {
    std::string all;
    all.reserve(length_);
    ForEachPiece(0, length_, [&](const char* piece, size_t size) { all.append(piece, size); });
    return all;
}

void ChunkedMemoryStream::WriteTo(std::ostream& target) const {
    ForEachPiece(0, length_,
                 [&](const char* piece, size_t size) { target.write(piece, static_cast<std::streamsize>(size)); });
}

}  // namespace DeduzUrazod
