/*
 * Turns the script's tables into the shop's product groups and finds products by their sku.
 * ReadItems empties a group and fills it again through ReadContent, which returns null for a
 * record that can't be sold. A product starts without its counterpart in the device's store and
 * stays inactive until ShopPayments assigns one. Deals may be read without a reward, which
 * TryAssignReward sets later.
 */
#include "game/shop/product_groups.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/economy/lifetime_value.h"
#include "platform/base/texts.h"
#include "platform/lua/state.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("StoreContent");

template <class T>
bool Read(const LuaTable& table, const char* key, T& value) {
    return LuaScriptHelper::TryGetTableValue(table, key, value);
}

}  // namespace

// Looks for an equal sku first, and for one that contains the text only if there is none. With the
// products "pack_10" and "pack_1", a search for "PACK_1" finds the second one, although the first
// contains the text, too.
std::shared_ptr<StoreContent> FindProduct(const StoreContents& products, const std::string& sku) {
    // An empty text would otherwise match a product whose own sku is empty.
    if (sku.empty()) return nullptr;
    const auto isSame = [&](const auto& product) { return EqualIgnoringCase(product->Sku(), sku); };
    const auto holds = [&](const auto& product) {
        return !std::ranges::search(product->Sku(), sku, {}, LowerCase, LowerCase).empty();
    };
    auto found = std::ranges::find_if(products, isSame);
    if (found == products.end()) found = std::ranges::find_if(products, holds);
    return found == products.end() ? nullptr : *found;
}

// An empty reward is refused, and the product keeps the one it had.
bool StoreContent::TryAssignReward(const Game::Reward& reward) {
    if (reward.IsEmpty()) {
        log.Error("TryAssignReward. Reward is empty");
        return false;
    }
    reward_ = reward;
    return true;
}

bool StoreProductGroup::ReadItems(const LuaTable& group) {
    // Emptied before anything can fail, so a group whose list is missing has no products rather
    // than the old ones.
    contents_.clear();
    std::shared_ptr<LuaTable> items;
    if (!Read(group, "Items", items)) {
        const std::string type = EnumerationText(typeOf<ProductGroupType>, static_cast<int>(type_));
        log.Error("{}. Key \"Items\" is not found", type);
        return false;
    }
    for (const auto& [key, value] : items->GetData()) {
        int index = 0;
        std::shared_ptr<LuaTable> item;
        // The key has to be a number, but it doesn't decide the position: products are kept in the
        // order in which GetData returns them.
        if (!key.TryTo(index) || !value.TryTo(item)) {
            log.Error("TryCreate. Incorrect lua table record");
        } else if (auto content = ReadContent(*item)) {
            contents_.push_back(std::move(content));
        }
    }
    return true;
}

std::shared_ptr<StoreContent> StoreProductGroup::ReadContent(const LuaTable& item) const {
    const bool isDeal = type_ == ProductGroupType::BestDeals;
    std::string sku;
    // A deal without a Sku is left out without the error that other groups log.
    if (!LuaScriptHelper::TryGetTableValue(item, "Sku", sku, isDeal)) {
        if (!isDeal) log.Error("TryCreate. Can't read Sku field");
        return nullptr;
    }
    int price = 0;
    if (!Read(item, "Price", price)) {
        log.Error("{}. Key \"Price\" is not found", sku);
        return nullptr;
    }
    auto type = InAppProductType::Consumable;
    // The result is ignored because the type is optional: Consumable is the default.
    Read(item, "Type", type);
    Game::Reward reward("purchase");
    bool isWithout = false;
    if (isDeal) {  // their rewards are set by events
        Read(item, "NoReward", isWithout);
    } else {
        std::shared_ptr<LuaTable> content;
        // Content wins over NoReward, which isn't even read if there is a Content table. Without
        // Content, the product is accepted only with NoReward = true; if the flag is missing or
        // false, the item is left out, and the error tells which of the two it was.
        if (Read(item, "Content", content)) {
            reward = Game::Reward(content, "purchase");
            if (reward.IsEmpty()) return nullptr;
        } else if (const bool isSet = Read(item, "NoReward", isWithout); !isWithout) {
            const char* advice = isSet ? "Set NoReward flag to true" : "Set NoReward = true";
            log.Error("TryCreate. [{}] Content is null. {}", sku, advice);
            return nullptr;
        }
    }
    return std::make_shared<StoreContent>(sku, type, price, reward, isWithout);
}

// The starter pack is sold until the backend has validated one of its payments.
bool StoreProductGroup::IsActive() const {
    if (type_ != ProductGroupType::StarterPack) return true;
    const auto purchases = Container::Get<ILtvHelper>();
    // Compares whole skus, unlike FindProduct. One purchased product is enough to hide the whole
    // group.
    const auto isHere = [this](const std::string& sku) {
        return std::ranges::any_of(contents_,
                                   [&](const auto& content) { return EqualIgnoringCase(sku, content->Sku()); });
    };
    return std::ranges::none_of(purchases->PurchasedProducts(), isHere);
}

}  // namespace Game
