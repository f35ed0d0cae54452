// Item keys: the letters of a chain and a level. "ab3" is the third item of the chain "ab".
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Game::MergeGames {

// Checks whether items exist in the content.
class IMergeGameBaseResourceManager {
  public:
    virtual ~IMergeGameBaseResourceManager() = default;
    virtual bool ValidateItem(std::string_view type, int level) const = 0;
    bool ValidateItem(std::string_view itemKey) const;

    // Looks up the item in the registered content service, for callers that only have a key. While there is none,
    // accepts every well-formed key.
    static bool IsKnown(std::string_view itemKey);
};

namespace DataMapper {
// A key is one to four letters and a level that fits into 32 bits. Logs an error and returns false for any other text.
bool TryParseBoardItemKey(std::string_view itemKey, std::string& type, int& level);
std::string ToKey(std::string_view type, int level);
}  // namespace DataMapper

// Identifies an item, without its state.
struct BoardItem {
    std::string Key;   // as passed to TryCreate(), including leading zeros ("a007"); empty if there is no item
    std::string Type;  // chain key
    int Level = 0;

    bool IsActive() const { return !Key.empty(); }
    // Returns nothing for a malformed key or an item that `resm` doesn't have.
    static std::optional<BoardItem> TryCreate(std::string_view itemKey, const IMergeGameBaseResourceManager& resm);
    std::string ToString() const { return Key; }
};

struct BoardItemCount : BoardItem {
    int Count = 0;

    // Returns nothing unless `count` is positive.
    static std::optional<BoardItemCount> TryCreate(std::string_view itemKey, int count,
                                                   const IMergeGameBaseResourceManager& resm);
    // Parses "ab3=2"; blanks around the number are allowed.
    static std::optional<BoardItemCount> Parse(std::string_view text, const IMergeGameBaseResourceManager& resm);
    std::string ToString() const;
};

}  // namespace Game::MergeGames
