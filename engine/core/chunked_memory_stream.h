// Bytes in memory whose number nobody knows beforehand. They lie in chunks of one size: growing copies nothing that was
// written, and needs no large block.
//     ChunkedMemoryStream bytes;
//     while (const auto part = NextPart()) bytes.Write(*part);
#pragma once
#include <iosfwd>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace DeduzUrazod {

class ChunkedMemoryStream {
  public:
    explicit ChunkedMemoryStream(size_t chunkSize = 65536) : chunkSize_(chunkSize) {}

    size_t Length() const { return length_; }
    size_t Position() const { return position_; }
    void Seek(size_t position);     // up to the end; throws std::out_of_range beyond it
    void SetLength(size_t length);  // drops what lies behind; throws std::out_of_range for more than there is

    size_t Read(std::span<char> target);  // how many there were
    void Write(std::string_view bytes);   // over what is there, and on from its end

    std::string ToArray() const;
    void WriteTo(std::ostream& target) const;

  private:
    // Calls `use` for each piece of the content that lies in one chunk.
    template <class F>
    void ForEachPiece(size_t from, size_t to, F&& use) const;

    const size_t chunkSize_;
    std::vector<std::unique_ptr<char[]>> chunks_;
    size_t length_ = 0, position_ = 0;
};

}  // namespace DeduzUrazod
