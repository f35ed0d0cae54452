// Items are named by keys: the letters of their chain and their level. "ab3" is the third item of chain "ab".
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Game::MergeGames {

// Tells which items there are.
class IMergeGameBaseResourceManager {
  public:
    virtual ~IMergeGameBaseResourceManager() = default;
    virtual bool ValidateItem(std::string_view type, int level) const = 0;
    bool ValidateItem(std::string_view itemKey) const;

    // For those who only have a key, as rewards. Before there is any content, every key that reads is a good one.
    static bool IsKnown(std::string_view itemKey);
};

namespace DataMapper {
// A key is one to four letters and a level that fits 32 bits. Any other text is an error line and false.
bool TryParseBoardItemKey(std::string_view itemKey, std::string& type, int& level);
std::string ToKey(std::string_view type, int level);
}  // namespace DataMapper

// Which item it is; nothing about its state.
struct BoardItem {
    std::string Key;   // as it was given: "a007" stays "a007"; empty where there is no item
    std::string Type;  // the chain
    int Level = 0;

    bool IsActive() const { return !Key.empty(); }
    // Nothing for a key that doesn't read or that `resm` doesn't know.
    static std::optional<BoardItem> TryCreate(std::string_view itemKey, const IMergeGameBaseResourceManager& resm);
    std::string ToString() const { return Key; }
};

struct BoardItemCount : BoardItem {
    int Count = 0;

    // The count must be above 0.
    static std::optional<BoardItemCount> TryCreate(std::string_view itemKey, int count,
                                                   const IMergeGameBaseResourceManager& resm);
    // "ab3=2"; blanks around the number are allowed.
    static std::optional<BoardItemCount> Parse(std::string_view text, const IMergeGameBaseResourceManager& resm);
    std::string ToString() const;
};

}  // namespace Game::MergeGames
