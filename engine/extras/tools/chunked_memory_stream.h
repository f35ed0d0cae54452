// A byte stream in memory whose final size isn't known beforehand. Its data lies in chunks of equal size, so growing
// neither copies existing bytes nor needs one large allocation.
//     ChunkedMemoryStream bytes;
//     while (const auto part = NextPart()) bytes.Write(*part);
#pragma once
#include <cstddef>
#include <iosfwd>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace DeduzUrazod {

class ChunkedMemoryStream {
  public:
    explicit ChunkedMemoryStream(size_t chunkSize = 65536);  // throws std::out_of_range unless 1 to 84999

    size_t Length() const { return length_; }
    size_t Position() const { return position_; }
    void Seek(size_t position);     // throws std::out_of_range beyond the end
    void SetLength(size_t length);  // truncates the stream; throws std::out_of_range if `length` exceeds its length

    size_t Read(std::span<char> target);  // returns the number of bytes read
    void Write(std::string_view bytes);   // overwrites from the position on, and extends the stream as needed

    std::string ToArray() const;
    void WriteTo(std::ostream& target) const;

  private:
    // Calls `use(char*, size_t)` for each contiguous piece of the range.
    template <class F>
    void ForEachPiece(size_t from, size_t to, F&& use) const;

    const size_t chunkSize_;
    std::vector<std::unique_ptr<char[]>> chunks_;
    size_t length_ = 0, position_ = 0;
};

}  // namespace DeduzUrazod
